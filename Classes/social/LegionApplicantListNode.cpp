/*
 * Shows the people who have applied to join the legion and lets its leading members answer them.
 * LegionPage gets pointers to ModelLegion methods for requesting and clearing the list and for
 * asking whether it is over; createRows turns the model's applicants into rows. Choosing a row
 * shows that applicant's words and, together with the player's own office, decides whether the two
 * answer buttons are seen. Each button sends the chosen row's id through a LegionOrder of its own.
 */
#include "Classes/social/LegionApplicantListNode.h"

#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/GameStepDefine.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

// --- a row

bool LegionApplicantListCell::init(const LegionApplicantInfo& applicant, SFGrideTableView* list, int row) {
    // Copied before the base is set up, so that getColumns finds its data whenever LegionRow asks
    // for it.
    applicant_ = applicant;
    return LegionRow::init(applicant.getPlayerId(), list, row);
}

// The five columns stand in the order of the titles that the constructor hands to LegionPage; a
// column moved or added here needs the same change there.
std::vector<LegionRow::Column> LegionApplicantListCell::getColumns() {
    return {{applicant_.getName(), "yellow_2", linkTo(applicant_.getName())},
            number(applicant_.getLevel()),
            {GameStepDefine::getCompletedMapName(applicant_.getGameStep())},
            number(applicant_.getPrestige(), "yellow_2", kPoints),
            {gameWorld()->getModelGameInfo()->getYearName(applicant_.getApplyTime())}};
}

// --- the page

LegionApplicantListNode::LegionApplicantListNode()
    : LegionPage({.reply = messages.legionApplicants,
                  .titles = {{"legion_legionApplyName", 5},
                             {"legion_legionApplyLevel", 2},
                             {"legion_legionApplyWarProgress", 4},
                             {"LegionApplicantListNode_Honor", 3},
                             {"legion_legionApplyDate", 4}},
                  .request = &ModelLegion::requestApplicantList,
                  .clear = &ModelLegion::clearLegionApplicantList,
                  .isOver = &ModelLegion::isLegionApplicantListOver,
                  .nothing = "legion_legionApplyNobody"}) {}

bool LegionApplicantListNode::init() {
    if (!LegionPage::init()) return false;
    orders_ =
        line({button(kRedButton, "legion_legionApplyAgree", {this, &LegionApplicantListNode::agree}),
              button(kRedButton, "legion_legionApplyUnAgree", {this, &LegionApplicantListNode::reject})},
             16);
    words_ = SFLabel::labelWithString("", {.box = {560, 76}});
    add(this, {{words_, {{340, 56}}}, {orders_, {.at = {930, 54}, .anchor = MiddleRight}}});
    notify_.addObserver(messages.legion, this, &LegionApplicantListNode::updateButtons);
    updateButtons();
    return true;
}

std::vector<LegionRow*> LegionApplicantListNode::createRows() {
    return rowsOf(legions()->getLegionApplicantVec(), &LegionApplicantListCell::legionApplicantCell);
}

void LegionApplicantListNode::showChosen() {
    const LegionApplicantListCell* const row = getChosen<LegionApplicantListCell>();
    // With his name: he may have been scrolled out of sight.
    words_->setString(row ? row->getApplicant().getName() + ": " + row->getApplicant().getLeaveWord() : "");
    updateButtons();
}

// Offices are compared as numbers, so kDeputy and whatever lies below it may answer. This runs on
// a new choice and on messages.legion, since either can change the outcome.
void LegionApplicantListNode::updateButtons() {
    const MemberInfo* const own = legions()->getMyMemberInfo();
    orders_->setVisible(own && own->getOffice() <= legion::kDeputy && getChosen<LegionRow>());
}

// Takes the chosen row without a test, as reject does: updateButtons shows the buttons only with a
// row chosen.
void LegionApplicantListNode::agree() {
    acceptance_.give(&ModelLegion::requestApplicantAgree, getChosen<LegionRow>()->getId());
}

void LegionApplicantListNode::reject() {
    refusal_.give(&ModelLegion::requestApplicantReject, getChosen<LegionRow>()->getId());
}
