// The legions of the realm, with what a lord can do about them: found one, apply to one and withdraw that
// again, or leave his own.
#pragma once

#include "Classes/social/LegionPage.h"
#include "rules/Messages.h"

class LegionListCell : public LegionRow {
public:
    static LegionListCell* legionListCell(const LegionInfo& legion, SFGrideTableView* list, int row) {
        return engine::make<LegionListCell>(legion, list, row);
    }
    bool init(const LegionInfo& legion, SFGrideTableView* list, int row);
    const LegionInfo& getLegion() const { return legion_; }

private:
    std::vector<Column> getColumns() override;
    bool isOwn() const override;

    LegionInfo legion_;
};

class LegionListNode : public LegionPage {
public:
    static LegionListNode* node() { return engine::make<LegionListNode>(); }
    LegionListNode();
    bool init() override;

private:
    std::vector<LegionRow*> createRows() override;
    void showChosen() override;
    void updateButtonInfo();
    const LegionInfo* getChosenLegion() const;

    void found();
    void applyInCheck();
    void cancelApplication();
    void showExitView();
    void leave();
    void lookAgain();

    engine::Ref<engine::Label> caption_, below_; // what there is to know beside the legion's own words
    engine::Ref<SFLabel> declaration_;
    engine::Ref<SFMenuItemImage> found_, apply_, cancel_, exit_;
    LegionOrder founding_{messages.foundLegion, {this, &LegionListNode::lookAgain}},
        application_{messages.applyToLegion, {this, &LegionListNode::lookAgain}},
        withdrawal_{messages.withdrawApplication, {this, &LegionListNode::lookAgain}},
        farewell_{messages.leaveLegion, {this, &LegionListNode::lookAgain}};
};
