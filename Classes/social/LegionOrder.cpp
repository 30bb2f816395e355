#include "Classes/social/LegionOrder.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/ui/Draft.h"
#include "Classes/ui/Refusal.h"

namespace {

constexpr char kNoGold[] = "Common_GoldNotEnough";

// What a status means. -1 is the same for all but a new name, and a status that is missing says nothing.
constexpr struct {
    int reply, status;
    const char* words;
} kMeanings[] = {
    {11705, 0, "LegionListNode_BuildSuccessful"},
    {11705, 1, "LegionListNode_CreateLegionLimitWithMedals500"},
    {11705, 2, "LegionListNode_LegioNameDuplication"},
    {11705, 3, "LegionListNode_LegioNameMT6"},
    {11705, 4, "LegionListNode_LegionNameIsEmpty"},
    {11705, 5, "LegionListNode_LegionDeclarationMT40"},
    {11705, 6, "LegionListNode_LegionDeclarationEmpty"},
    {11706, 0, "LegionListNode_WaitForAudit"},
    {11706, 1, "LegionListNode_JoinDeclarationEmpty"},
    {11706, 2, "LegionListNode_JoinDeclarationMT40"},
    {11706, 3, "LegionListNode_LegionChange"},
    {11707, 0, "LegionListNode_CancelSuccess"},
    {11707, 1, "LegionListNode_LegionChange"},
    {11708, 0, "LegionListNode_ExitSuccess"},
    {11708, 1, "LegionListNode_LegionChange"},
    {11708, 2, "LegionListNode_NoTransferre"},
    {11709, 0, "LegionDetailInfoNode_UpgradeSuccess"},
    {11709, 1, kNoGold},
    {11710, 0, "LegionMemberListNode_ModifiedSuccess"},
    {11711, 0, "LegionMemberListNode_PromotionSuccess"},
    {11711, 1, "LegionMemberListNode_ContributionLT1000"},
    {11711, 3, "LegionMemberListNode_LegionChange"},
    {11711, -2, "LegionMemberListNode_ContributionRankingNotEnough"},
    {11712, 0, "LegionTechnologyListNode_DonateSuccessAndReceive"}, // the contribution
    {11712, 1, "Common_SilverNotEnough"},
    {11712, 2, "LegionTechnologyListNode_DonateIsFull"},
    {11712, 3, "LegionTechnologyListNode_ExceedLegionLevel"},
    {11712, 4, "LegionTechnologyListNode_Full100"},
    {11712, 5, "LegionTechnologyListNode_LegionChange"},
    {11714, 0, "LegionApplicantListNode_PassApply"},
    {11714, 1, "LegionApplicantListNode_LegionIsFull"},
    {11714, 2, "LegionListNode_LegionChange"},
    {11715, 0, "LegionApplicantListNode_RefusedRequest"},
    {11715, 1, "LegionListNode_LegionChange"},
    {11716, 0, "LegionMemberListNode_KickedOutCorps"},
    {11716, 1, "LegionMemberListNode_LegionChange"},
    {11717, 0, "LegionMemberListNode_TransferSuccess"},
    {11717, 1, "LegionMemberListNode_LegionChange"},
    {11718, 0, "LegionDetailInfoNode_ModfySuccess"},
    {11718, 1, "LegionDetailInfoNode_LegionDeclarationEmpty"},
    {11718, 2, "LegionDetailInfoNode_LegionDeclarationMT40"},
    {11720, 0, "LegionMemberListNode_MailSentSuccess"},
    {11722, 0, "LegionDetailInfoNode_ModfyLegionNameSuccess"},
};

const char* wordsFor(int reply, int status) {
    constexpr int kRenamed = 11722;
    for (const auto& meaning : kMeanings) {
        if (meaning.reply == reply && meaning.status == status) return meaning.words;
    }
    if (reply == kRenamed) return "LegionDetailInfoNode_ModfyLegionNameFaile";
    return status == -1 ? "Common_IllegalOperate" : "";
}

} // namespace

LegionOrder::LegionOrder(int reply, const engine::Callback& done)
    : draft_("legion" + convertToString(reply)), done_(done), answer_(reply) {
    notify_.addObserver(reply, this, &LegionOrder::receive);
}

void LegionOrder::receive(SFActionEvent* event) {
    if (event->getArgument(0).isInt()) {
        const char* const words = wordsFor(event->getSourceMsgId(), event->getStatus());
        if (*words) FlyWordView::showFlyWord(text(words, json::integer(event->getArgument(1))));
        if (words == kNoGold) offerGold();
        if (event->getStatus() == 0) Draft::forget(draft_);
    }
    done_();
}
