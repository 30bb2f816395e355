// The members of the player's legion: what they have given, which offices they hold, and what they have to
// say. What he can do about one of them follows from his own office.
#pragma once

#include "Classes/social/LegionPage.h"
#include "rules/Messages.h"

class LegionMemberListCell : public LegionRow {
public:
    static LegionMemberListCell* legionMemberListCell(const MemberInfo& member, SFGrideTableView* list,
                                                      int row) {
        return engine::make<LegionMemberListCell>(member, list, row);
    }
    bool init(const MemberInfo& member, SFGrideTableView* list, int row);
    const MemberInfo& getMember() const { return member_; }

private:
    std::vector<Column> getColumns() override;
    bool isOwn() const override;

    MemberInfo member_;
};

class LegionMemberListNode : public LegionPage {
public:
    static LegionMemberListNode* node() { return engine::make<LegionMemberListNode>(); }
    LegionMemberListNode();
    bool init() override;

private:
    std::vector<LegionRow*> createRows() override;
    void showChosen() override;
    void updateButtonInfo();
    void lookAgain();

    void mailToAll();
    void askForTransfer();
    void transfer(int member) { transfer_.give(&ModelLegion::requestLegionleader, member); }
    void kick(); // asks first
    void requestKick(int member) { kick_.give(&ModelLegion::requestKickOut, member); }
    void promote();
    void changeLeaveWord();

    // The buttons, by what they do.
    enum Action { Mail, Transfer, Kick, Promote, LeaveWord, kActions };
    engine::Ref<SFMenuItemImage> buttons_[kActions];
    engine::Ref<engine::Label> caption_, leaveWord_, wayUp_;
    LegionOrder mail_{messages.writeToLegion, {}},
        transfer_{messages.handOverLegion, {this, &LegionMemberListNode::lookAgain}},
        kick_{messages.expelMember, {this, &LegionMemberListNode::lookAgain}},
        promotion_{messages.riseInLegion, {this, &LegionMemberListNode::lookAgain}},
        leaveWordChange_{messages.leaveWord, {this, &LegionMemberListNode::lookAgain}};
};
