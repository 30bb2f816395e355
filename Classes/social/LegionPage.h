// What the pages of the legion's window share: a list with a title over each column, in which one row is
// chosen; its page has the room below the list for whatever the player can do with that.
//
// A page says in its constructor where its rows come from, makes them in createRows(), and shows in
// showChosen() what belongs to the chosen one. LegionListNode is an example of all that. Orders to the server
// are members, each with the function that shows what is true afterwards:
//
//     LegionOrder expel_{messages.expelMember, {this, &LegionMemberListNode::load}};
//
// The list is asked for whenever the page is shown and by load(), and goes on by itself when the player comes
// to its end. Whoever is chosen stays chosen, and the list stays where it was. When he has gone it is his
// neighbour, or nobody when that one is out of sight.
//
// A page is laid out like the whole window, 960 x 640 from its lower left corner: the list reaches down to
// 104, so texts go to x 60 and buttons to a middle line at y 54.
#pragma once

#include "Classes/social/LegionOrder.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/ProfileLink.h"
#include "Classes/ui/SFGrideTableView.h"
#include "Classes/ui/SFLabel.h"
#include "Classes/ui/TouchableCellBase.h"

#include <functional>

// A row. It keeps a copy of its record: the model's list is emptied and filled anew while the rows stand.
// What it shows is made when it is first seen. LegionListCell shows how one is written.
class LegionRow : public TouchableCellBase {
public:
    int getId() const { return id_; } // by which it is chosen again when the list has come anew
    void setProfile(ProfileLink* profile) { profile_ = profile; }

    void visit() override;

protected:
    struct Column {
        ui::Text words; // made smaller when there is no room for them
        const char* colour = "yellow_2";
        engine::Callback tapped = {}; // a button then
        std::string sign = {};        // a picture before the words
        float digits = 0;             // how wide a number may be: those of all rows end below one another
        float part = -1;              // of a bar behind the words; below 0 there is none
        std::string note = {};        // small, below words with a picture
    };
    static constexpr float kLevel = 28, kPoints = 56; // digits
    static Column number(int64_t amount, const char* colour = "yellow_2", float digits = kLevel) {
        return {ui::grouped(amount), colour, {}, {}, digits};
    }
    virtual std::vector<Column> getColumns() = 0;
    virtual bool isOwn() const { return false; } // the player, or what he belongs to
    // A lord's name that leads to his profile.
    engine::Callback linkTo(const std::string& lord);

    bool init(int id, SFGrideTableView* list, int row);

private:
    void fill(const SFGrideTableView& list);
    void fill(const Column& column, engine::Point middle, float room);
    void addBar(float part, engine::Point middle, float width);
    void openProfile();

    int id_ = 0;
    engine::Weak<SFGrideTableView> list_; // until the row is filled
    engine::Weak<ProfileLink> profile_;
    std::string lord_;
};

class LegionPage : public engine::Layer, public SFScollAreaDelegate {
public:
    bool init() override;
    void onEnter() override;

    void load(); // asks for the list anew

protected:
    struct List {
        ReplyId reply;                                  // that brings rows
        std::vector<ColumnTitle> titles;                // of what getColumns() gives
        std::function<void(ModelLegion*, int)> request; // that many rows more
        // For lists that come a page at a time.
        std::function<void(ModelLegion*)> clear = {};
        std::function<bool(const ModelLegion*)> isOver = {};
        ui::Text nothing = ""; // stands in an empty one
    };
    explicit LegionPage(List list);

    // Of all that the model has.
    virtual std::vector<LegionRow*> createRows() = 0;
    virtual void showChosen() = 0;

    // The usual rows: one for each record of a list, made by the row's own factory.
    template <class Row, class Record>
    std::vector<LegionRow*> rowsOf(const ModelList<Record>& records,
                                   Row* (*make)(const Record&, SFGrideTableView*, int)) {
        std::vector<LegionRow*> rows;
        for (const Record& record : records) rows.push_back(make(record, grid_, int(rows.size())));
        return rows;
    }
    template <class Row>
    Row* getChosen() const { // nothing in an empty list
        return static_cast<Row*>(chosen_.get());
    }
    SFGrideTableView* getList() const { return grid_; }
    engine::Ref<engine::Node> orders_; // buttons that mean the chosen one, without a question
    ViewNotify notify_;

private:
    // Asks for the list, which comes a part at a time: anew as far as it is shown, and on from there.
    class Fetch {
    public:
        explicit Fetch(const List& list) : list_(list), answer_(list.reply) {}
        void begin(size_t shown); // rows
        void goOn(size_t shown);
        bool isOld() const { return isOld_; } // the next answer: it was to begin anew meanwhile
        // A part that begins with this row, after which there are so many. False while more is on the way.
        bool receive(int first, size_t rows);
        bool lacksSome(size_t rows) const;

    private:
        void ask();
        bool isOver() const;

        const List& list_;
        Answer answer_;
        size_t wanted_ = 0, received_ = 0; // rows
        size_t known_ = 0;                 // when it asked last
        bool isOld_ = false;
    };

    void loadMore();
    void updateList(SFActionEvent* event);
    void choose(const std::vector<LegionRow*>& rows); // whoever was chosen, or else a neighbour
    void cellDidSelected(LegionRow* row);
    void scrollViewTouchMoving(SFScollArea*) override { isPulled_ = true; }
    void scrollViewDidEndDecelerating(SFScollArea*) override { loadMore(); }
    void scrollViewDidEndMoving(SFScollArea*) override { loadMore(); }

    const List list_;
    Fetch fetch_;
    bool isPulled_ = false; // by a finger
    ProfileLink profile_{ProfileLink::Legion};
    engine::Ref<SFGrideTableView> grid_;
    engine::Ref<engine::Node> foot_; // below the list, for what belongs to the chosen one
    engine::Ref<engine::Node> nothing_;
    engine::Ref<LegionRow> chosen_;
    int chosenId_ = 0;     // stays while the list comes anew, a part at a time
    std::vector<int> ids_; // of the rows
};
