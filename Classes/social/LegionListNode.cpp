/*
 * Lists the legions and offers the player what his standing allows: to found one, to apply, to
 * withdraw or to leave. That standing is read from two values of ModelLegion, his own legion and
 * the id from getLegionModelData, where -1 means no application. showChosen renews the words and
 * buttons below the list, on a new choice as well as on messages.legion. What he decides goes out
 * through an order, after a form or a question where one is needed.
 */
#include "Classes/social/LegionListNode.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/social/LegionDialogs.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Named.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {

bool isOwn(const LegionInfo& legion) {
    const LegionInfo* const own = legions()->getMyLegionInfo();
    return own && own->getId() == legion.getId();
}

// Membership is tested first, so a member never counts as waiting, whatever id is still stored.
bool isWaiting() { // for a legion's answer
    return !legions()->getMyLegionInfo() && legions()->getLegionModelData() != -1;
}

std::string tellOfApplication() {
    // The legion he applied to may not be among those loaded so far; dots then stand for its name.
    const LegionInfo* const legion = legions()->getLegionVec().find(legions()->getLegionModelData());
    return text("LegionListNode_Waiting", legion ? legion->getName() : "...");
}

} // namespace

// --- a row

bool LegionListCell::init(const LegionInfo& legion, SFGrideTableView* list, int row) {
    // Kept before the base is set up, because getColumns works from this copy.
    legion_ = legion;
    giveName(this, formatString("legion of kingdom %d", legion.getKingdom()));
    return LegionRow::init(legion.getId(), list, row);
}

std::vector<LegionRow::Column> LegionListCell::getColumns() {
    // Marks both the player's legion and the one he has applied to, and green then replaces the
    // usual colour in all six columns. They stand in the order of the titles given in the
    // constructor.
    const bool own = isOwn() || legions()->getLegionModelData() == legion_.getId(); // or soon will be
    const char* const colour = own ? "color_green1" : "yellow_2";
    return {{.words = legion_.getName(),
             .colour = own ? colour : "white_1",
             .sign = formatString("flag_%d.png", std::clamp(legion_.getKingdom(), 0, 2))},
            number(legion_.getLevel(), colour),
            number(legion_.getEmblemLevel(), colour),
            number(legion_.getMemberCount(), colour),
            {LegionInfo::kindomName(legion_.getKingdom()), colour},
            {legion_.getLeader(), own ? colour : "yellow_2", linkTo(legion_.getLeader())}};
}

bool LegionListCell::isOwn() const {
    // The leading :: picks the function above; without it the compiler would find only this
    // method, which takes no argument.
    return ::isOwn(legion_);
}

// --- the page

LegionListNode::LegionListNode()
    : LegionPage({.reply = messages.legions,
                  .titles = {{"legion_legionName", 5},
                             {"legion_legionLevel", 2},
                             {"legion_logoLevel", 3},
                             {"legion_legionMemberCount", 2},
                             {"legion_kindom", 2},
                             {"legion_legionLeader", 4}},
                  .request = &ModelLegion::requestLegion,
                  .clear = &ModelLegion::clearLegionInfoList,
                  .isOver = &ModelLegion::isLegionListOver,
                  .nothing = "legion_legionNobody"}) {}

bool LegionListNode::init() {
    if (!LegionPage::init()) return false;
    found_ = button(kRedButton, "legion_legionFound", {this, &LegionListNode::found});
    apply_ = button(kRedButton, "legion_legionApplyIn", {this, &LegionListNode::applyInCheck});
    cancel_ = button(kRedButton, "legion_legionApplyCancel", {this, &LegionListNode::cancelApplication});
    exit_ = button(kRedButton, "legion_legionExit", {this, &LegionListNode::showExitView});
    caption_ = label("legion_legionDeclaration", {.font = "font2", .colour = "yellow_1"});
    declaration_ = SFLabel::labelWithString("", {.box = {400, 76}});
    below_ = label("", {.size = "size2", .colour = "green"});
    add(this, {{caption_, {.at = {60, 94}, .anchor = UpLeft}},
               {declaration_, {{360, 56}}},
               {below_, startingAt(60, 30)},
               {line({found_, apply_, cancel_, exit_}, 16), {.at = {930, 54}, .anchor = MiddleRight}}});
    // Bound to showChosen and not just to the buttons, since the line about a pending application
    // changes with the same news.
    notify_.addObserver(messages.legion, this, &LegionListNode::showChosen);
    updateButtonInfo();
    return true;
}

std::vector<LegionRow*> LegionListNode::createRows() {
    const ModelList<LegionInfo>& all = legions()->getLegionVec();
    // Raised only for a list with legions in it, so the guide's event does not come from an empty
    // page.
    if (!all.empty()) hooks::GuideMgr::triggerGuideEvent(lesson::LegionsListed);
    return rowsOf(all, &LegionListCell::legionListCell);
}

// The pointer leads into the chosen row and must not be kept beyond it; null means that no row is
// chosen.
const LegionInfo* LegionListNode::getChosenLegion() const {
    const LegionListCell* const row = getChosen<LegionListCell>();
    return row ? &row->getLegion() : nullptr;
}

void LegionListNode::showChosen() {
    const LegionInfo* const legion = getChosenLegion();
    caption_->setVisible(legion);
    declaration_->setString(legion ? legion->getDeclaration() : "");
    // A pending application comes before news of the chosen legion's leader, as both share this
    // one line.
    below_->setString(isWaiting() ? tellOfApplication()
                      : legion && legion->getIsLeaderAwake()
                          ? text("LegionListNode_LeaderAwake", legion->getLeader())
                          : "");
    updateButtonInfo();
}

// At most one standing applies. A free player sees the button to found and, with a row chosen, the
// one to apply; a waiting one only the button to cancel; a member only the one to leave, and that
// while his own legion is chosen.
void LegionListNode::updateButtonInfo() {
    const LegionInfo* const chosen = getChosenLegion();
    const bool isMember = legions()->getMyLegionInfo(), isFree = !isMember && !isWaiting();
    found_->setVisible(isFree);
    apply_->setVisible(isFree && chosen);
    cancel_->setVisible(isWaiting());
    exit_->setVisible(isMember && chosen && isOwn(*chosen));
}

// Requests the player's own standing and the list, because the buttons depend on the first and the
// rows on the second.
void LegionListNode::lookAgain() {
    legions()->requesetModelData();
    load();
}

// --- what the player can do

void LegionListNode::found() {
    // isAllowed itself tells the player what he lacks, so nothing is said here.
    if (LegionFoundLayer::isAllowed())
        add(this, LegionFoundLayer::create(&founding_), {.z = LegionDialog::kOverPage});
}

void LegionListNode::applyInCheck() {
    const LegionInfo* const legion = getChosenLegion();
    const int kingdom = gameWorld()->getModelPlayerInfo()->getKindomId();
    if (!legion) return FlyWordView::showFlyWord("LegionListNode_Selectegion");
    // Tested before the kingdoms are compared: -1 would also differ from the legion's kingdom, and
    // he would read the wrong reason.
    if (kingdom == -1) return FlyWordView::showFlyWord("LegionListNode_JoinNational");
    if (kingdom != legion->getKingdom())
        return FlyWordView::showFlyWord("LegionListNode_ApplyLegionInSaveCountry");
    add(this, LegionApplyInLayer::create(&application_, *legion), {.z = LegionDialog::kOverPage});
}

void LegionListNode::cancelApplication() {
    withdrawal_.give(&ModelLegion::requestLegionApplyCancel);
}

void LegionListNode::showExitView() {
    const LegionInfo* const own = legions()->getMyLegionInfo();
    // With one member left, leaving ends the legion, so the question is a different one. Without a
    // legion the ordinary question is chosen.
    const bool isLast = own && own->getMemberCount() <= 1;
    DialogueView::ask(this,
                      isLast ? "LegionListNode_ComfirmDismissLegion" : "LegionListNode_comfirmOutLegion",
                      &LegionListNode::leave);
}

// Reached through the question in showExitView, so it asks nothing more.
void LegionListNode::leave() {
    farewell_.give(&ModelLegion::requestLegionExit);
}
