/*
 * Shows the members as rows and, below them, the buttons that the player's office and the chosen
 * row allow. The page base fetches the list, has createRows build the rows and then calls
 * showChosen, which shows the chosen member's words and lets updateButtonInfo lay out the buttons
 * anew. A button opens a form, asks a question first or gives its order at once. The answer to an
 * order other than the mail ends in lookAgain, which asks for the model's data and the list again.
 */
#include "Classes/social/LegionMemberListNode.h"

#include "Classes/social/LegionMemberDialogs.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {

legion::Promotion getPromotion(const MemberInfo& own) {
    return legion::getPromotion(own.getOffice(), own.getContribution(), own.getRank());
}

// What the next office takes.
std::string tellWayUp(const MemberInfo& own) {
    switch (getPromotion(own)) {
    case legion::Promotion::Highest: return "";
    case legion::Promotion::Possible: return text("LegionMemberListNode_MayRise");
    case legion::Promotion::GivenTooLittle:
        return text("LegionMemberListNode_GiveToRise", legion::kLeastGiven, own.getContribution(),
                    legion::kSilverAPoint);
    case legion::Promotion::OthersGaveMore: break;
    }
    // The index is the office less one, so office 3 reads kPlaces[2]. Office 0, the leader's,
    // would read before the table, so getPromotion must not answer OthersGaveMore for it.
    return text("LegionMemberListNode_ClimbToRise", MemberInfo::nextOfficeName(own.getOffice()),
                legion::kPlaces[own.getOffice() - 1], own.getRank());
}

} // namespace

// --- a row

bool LegionMemberListCell::init(const MemberInfo& member, SFGrideTableView* list, int row) {
    // A copy, because a new fetch calls clearLegionMemberList on the model while the old rows
    // still stand in the grid.
    member_ = member;
    return LegionRow::init(member.getPlayerId(), list, row);
}

std::vector<LegionRow::Column> LegionMemberListCell::getColumns() {
    const char* const colour = member_.getIsOnline() ? "color_green1" : "yellow_2";
    const Text rank = member_.getRank() > 0 ? Text(member_.getRank()) : Text(std::string("-"));
    // The columns follow the order of the titles in the page's constructor. The picture's number
    // is held within 0 and 6, so an office of 8 would show office_6.png.
    return {{member_.getName(), colour, linkTo(member_.getName())},
            number(member_.getLevel(), colour),
            {.words = member_.officeName(),
             .colour = colour,
             .sign = formatString("office_%d.png", std::clamp(member_.getOffice(), 0, 6))},
            number(member_.getContribution(), colour, kPoints),
            {.words = rank, .colour = colour, .digits = kLevel}};
}

bool LegionMemberListCell::isOwn() const {
    // Until the model has the player's own member info, no row counts as his.
    const MemberInfo* const own = legions()->getMyMemberInfo();
    return own && own->getPlayerId() == member_.getPlayerId();
}

// --- the page

LegionMemberListNode::LegionMemberListNode()
    : LegionPage({.reply = messages.legionMembers,
                  .titles = {{"legion_memberName", 5},
                             {"legion_memberLevel", 2},
                             {"legion_memberOffice", 4},
                             {"legion_memberContribution", 3},
                             {"legion_memberRank", 2}},
                  .request = &ModelLegion::requestMemberInfo,
                  .clear = &ModelLegion::clearLegionMemberList,
                  .isOver = &ModelLegion::isLegionMemberListOver}) {}

bool LegionMemberListNode::init() {
    if (!LegionPage::init()) return false;
    // In the order of the enum Action, since the index here becomes the index in buttons_:
    // Transfer is 1 in both.
    constexpr struct {
        const char* caption;
        void (LegionMemberListNode::*act)();
    } kButtons[kActions] = {{"legion_memberMailToAll", &LegionMemberListNode::mailToAll},
                            {"legion_memberTransfer", &LegionMemberListNode::askForTransfer},
                            {"legion_memberKick", &LegionMemberListNode::kick},
                            {"legion_memberPromote", &LegionMemberListNode::promote},
                            {"legion_memberModifyLW", &LegionMemberListNode::changeLeaveWord}};
    for (int i = 0; i < kActions; ++i)
        buttons_[i] = add(this, button(kRedButton, kButtons[i].caption, {this, kButtons[i].act}));
    caption_ = label(text("legion_memberLeaveWord") + ":", {.font = "font1", .colour = "yellow_1"});
    leaveWord_ = label("");
    wayUp_ = label("", {.size = "size2", .colour = "green", .box = {560, 0}});
    add(this, {{caption_, {.at = {60, 94}, .anchor = UpLeft}},
               {leaveWord_, {.at = {72 + caption_->getContentSize().width, 94}, .anchor = UpLeft}},
               {wayUp_, {.at = {60, 46}, .anchor = MiddleLeft}}});
    notify_.addObserver(messages.legion, this, &LegionMemberListNode::updateButtonInfo);
    // Nothing is chosen yet, so this hides the buttons until a list has come.
    showChosen();
    return true;
}

std::vector<LegionRow*> LegionMemberListNode::createRows() {
    return rowsOf(legions()->getLegionMemberVec(), &LegionMemberListCell::legionMemberListCell);
}

void LegionMemberListNode::showChosen() {
    const LegionMemberListCell* const row = getChosen<LegionMemberListCell>();
    leaveWord_->setString(row ? row->getMember().getLeaveWord() : "");
    for (const auto& words : {caption_, leaveWord_}) words->setVisible(!leaveWord_->getString().empty());
    updateButtonInfo();
}

void LegionMemberListNode::updateButtonInfo() {
    constexpr int kNone = -1, kPlaces = 3;
    constexpr float kRight = 856, kStep = 156, kMiddle = 54;
    // By the player's office: leader, deputy and all others.
    constexpr int kAboutHimself[][kPlaces] = {
        {kNone, LeaveWord, Mail}, {kNone, Mail, LeaveWord}, {kNone, LeaveWord, Promote}};
    constexpr int kAboutOthers[][kPlaces] = {
        {Mail, Transfer, Kick}, {kNone, Mail, Kick}, {kNone, kNone, kNone}};

    // Hidden first, because the return below must leave no button of the last choice behind, and
    // the loop only ever shows some.
    for (SFMenuItemImage* const button : buttons_) button->setVisible(false);
    const LegionMemberListCell* const row = getChosen<LegionMemberListCell>();
    const MemberInfo* const own = legions()->getMyMemberInfo();
    // The line speaks of the player himself, so it is emptied while another member is chosen.
    // isAlone below relies on that to give the member's words more height.
    wayUp_->setString(own && (!row || row->getId() == own->getPlayerId()) ? tellWayUp(*own) : "");
    if (!row || !own) return;
    // Offices from 2 upwards share the last line of both tables: 5 is read as 2.
    const int office = std::clamp(own->getOffice(), 0, 2);
    const auto& actions = (row->getId() == own->getPlayerId() ? kAboutHimself : kAboutOthers)[office];
    // Only a leader who has chosen somebody else has a button in the first place, and it takes
    // width from the words.
    const float room = actions[0] == kNone ? 430 : 290;
    const bool isAlone = wayUp_->getString().empty(); // else one line is left for it
    leaveWord_->setBox(isAlone ? Size{room, 76} : Size{});
    fitWidth(leaveWord_, room);
    // Places count from the left and the last stands at 856, so place 1 comes to 856 - 156 = 700
    // and place 0 to 544.
    for (int place = 0; place < kPlaces; ++place) {
        if (actions[place] == kNone) continue;
        buttons_[actions[place]]->setVisible(true);
        buttons_[actions[place]]->setPosition(kRight - kStep * float(kPlaces - 1 - place), kMiddle);
    }
    setLook(buttons_[Promote], kRedButton, getPromotion(*own) == legion::Promotion::Possible);
    buttons_[Promote]->setItemString(text("legion_memberPromote") +
                                     MemberInfo::nextOfficeName(own->getOffice()));
}

void LegionMemberListNode::lookAgain() {
    // An order can change the player's own office as well as the rows, and the buttons depend on
    // both.
    legions()->requesetModelData();
    load();
}

// --- what the player can do

void LegionMemberListNode::mailToAll() {
    add(this, LegionMailToAllLayer::create(&mail_), {.z = LegionDialog::kOverPage});
}

void LegionMemberListNode::changeLeaveWord() {
    add(this, LegionLeaveWordLayer::create(&leaveWordChange_), {.z = LegionDialog::kOverPage});
}

void LegionMemberListNode::askForTransfer() {
    // Needs a chosen row, without which updateButtonInfo shows no button. The question carries the
    // id of the member it names, so a yes still means him if the list has been rebuilt and another
    // row chosen meanwhile.
    const MemberInfo member = getChosen<LegionMemberListCell>()->getMember();
    DialogueView::ask(this, text("LegionMemberListNode_SwitchLeaderTip", member.getName()),
                      &LegionMemberListNode::transfer, member.getPlayerId());
}

void LegionMemberListNode::kick() {
    const MemberInfo& member = getChosen<LegionMemberListCell>()->getMember();
    const MemberInfo* const own = legions()->getMyMemberInfo();
    // The tables show Kick to a leader or deputy whoever else is chosen, even to a deputy who has
    // chosen the leader. So the two offices are compared here, before the question is asked.
    if (!own || !legion::mayExpel(own->getOffice(), member.getOffice()))
        return FlyWordView::showFlyWord("Common_IllegalOperate");
    DialogueView::ask(this, text("LegionMemberListNode_KickTip", member.getName()),
                      &LegionMemberListNode::requestKick, member.getPlayerId());
}

void LegionMemberListNode::promote() {
    using enum legion::Promotion;
    const MemberInfo* const own = legions()->getMyMemberInfo();
    // Missing member info counts as GivenTooLittle, so that nothing is sent without knowing the
    // player's standing.
    switch (own ? getPromotion(*own) : GivenTooLittle) {
    case Highest: return FlyWordView::showFlyWord("LegionMemberListNode_LegionCanNotUpgrade");
    case GivenTooLittle: return FlyWordView::showFlyWord("LegionMemberListNode_ContributionLT1000");
    case OthersGaveMore: return FlyWordView::showFlyWord("LegionMemberListNode_RankingInsufficient");
    case Possible: promotion_.give(&ModelLegion::requestPromote);
    }
}
