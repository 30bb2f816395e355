// The fields round the player's city, or the silver mines below it: sixteen grids that lords take from one
// another. A tap on one shows its yield and what can be done with it.
#pragma once

#include "Classes/models/ModelResource.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/DraggedMap.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"

class SFActionEvent;
class SFMenuItemImage;

enum enResType { Farmland, SilverMine };

// Nothing when nobody holds it.
const ResGridInfo* holdingOf(enResType type, int grid);
std::string gridPicture(enResType type, int grid);
int64_t yieldOf(enResType type, int page, int grid); // in a day
engine::Sprite* bannerOf(const ResGridInfo& holding);
bool mayHoldMore(enResType type);    // the player, as far as his office goes
std::string limitOf(enResType type); // and which office lets him; "" for none
int mostOf(enResType type);          // that his office lets him hold
// While he has none: the richest of those here that he surely wins, or -1. Lords of his own kingdom count
// only where nobody else is left.
int findBestPrize(enResType type);

class ResourceCell : public engine::Node {
public:
    static ResourceCell* resourceCell(enResType type, int grid) {
        return engine::make<ResourceCell>(type, grid);
    }
    bool init(enResType type, int grid);

    int getGrid() const { return grid_; }
    void update();                                // from the model
    engine::Node* createWords(double rate) const; // what the player's effects add to a yield of 1
    bool isAt(engine::Point place) const {
        return picture_->getBoundingBox().contains(place - getPosition());
    }
    static std::string outputWords(bool isRushed, double rate);

private:
    enResType type_ = Farmland;
    int grid_ = 0;
    engine::Ref<engine::Sprite> picture_;
};

class ResourceMap : public DraggedMap {
public:
    // The cell that is tapped is the sender.
    static ResourceMap* create(enResType type, const engine::Callback& tapped) {
        return engine::make<ResourceMap>(type, tapped);
    }
    bool init(enResType type, const engine::Callback& tapped);
    void update(double rate);

private:
    void addMills();
    void addCarts();
    void tapOnCityItem(engine::Point place) override;

    enResType type_ = Farmland;
    std::vector<engine::Ref<ResourceCell>> cells_;
    engine::Ref<engine::Node> words_; // no picture covers them
    engine::Callback tapped_;
};

class ResourceView : public CCWinForm {
public:
    static ResourceView* resourceViewWithType(enResType type) { return engine::make<ResourceView>(type); }
    bool init(enResType type);
    void closeCCWinForm() override { ActiveOption::openCastleView(); }

private:
    void turn(SFActionEvent* event);
    void updateToType(enResType type);
    void switchType() { updateToType(type_ == Farmland ? SilverMine : Farmland); }
    void lastPage();
    void nextPage();
    void getBuffItemResp(SFActionEvent* event);
    void responseResourceDataUpdate();
    void askForGrids(); // unseen
    void showLegend();
    void showOwn(); // how many farms he holds, of how many, and what they bring

    struct Holding {
        int grid = -1, page = 0, holder = -1;
        bool isRushed = false;
        bool operator==(const Holding&) const = default;
    };
    Holding see(int grid) const;
    void gridClick(ResourceCell* cell) { openGrid(cell->getGrid()); }
    void openGrid(int grid);
    void attackAgain(bool isAtOnce); // where he has just lost
    void closeGrid();
    void responseAttack(SFActionEvent* event);
    void tellOfVictory(); // when he comes back from the battle
    void responseGiveUpAndHarvest(SFActionEvent* event);
    void requestAttack(bool isCareful); // asks him first about gaps in his ranks

    enResType type_ = Farmland;
    Holding seen_;              // of the grid that was tapped last, when its form opened
    int food_ = 0, silver_ = 0; // what the player had then
    bool isFighting_ = false;   // for it
    double rate_ = 0;
    engine::Ref<engine::Node> content_; // all that belongs to one of the two
    engine::Ref<ResourceMap> map_;
    engine::Ref<engine::Label> page_;
    engine::Ref<engine::Node> legend_, own_;
    engine::Weak<CCWinForm> form_;
    ViewNotify notify_;
};
