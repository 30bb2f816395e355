// What the player's legion has learned, and how much silver each technology still needs. Every member can
// give some, up to his measure of a day.
#pragma once

#include "Classes/social/LegionPage.h"
#include "rules/Messages.h"

// One technology, as it is shown.
struct LegionTechnologyInfo {
    int index = 0;
    std::string name, gain, description, requirement;
    int level = 0;
    int64_t contributed = 0, needed = 0; // silver, toward the next level; needed 0: nobody knows
};

class LegionTechnologyListNode;

class LegionTechnologyListCell : public LegionRow {
public:
    static LegionTechnologyListCell* legionTechnologyListCell(const LegionTechnologyInfo& technology,
                                                              LegionTechnologyListNode* page,
                                                              SFGrideTableView* list, int row) {
        return engine::make<LegionTechnologyListCell>(technology, page, list, row);
    }
    bool init(const LegionTechnologyInfo& technology, LegionTechnologyListNode* page, SFGrideTableView* list,
              int row);
    const LegionTechnologyInfo& getTechnology() const { return technology_; }

private:
    std::vector<Column> getColumns() override;
    void donate();

    LegionTechnologyInfo technology_;
    engine::Weak<LegionTechnologyListNode> page_;
};

class LegionTechnologyListNode : public LegionPage {
public:
    static LegionTechnologyListNode* node() { return engine::make<LegionTechnologyListNode>(); }
    LegionTechnologyListNode();
    bool init() override;

    void addDonateLayer(int technology);

private:
    std::vector<LegionRow*> createRows() override;
    void showChosen() override;
    void celebrate(); // what he has given for has risen

    engine::Ref<SFLabel> description_;
    int chosenArt_ = -1, levelThen_ = 0; // for which he has last given
    LegionOrder donation_{messages.donate, {this, &LegionTechnologyListNode::load}};
};
