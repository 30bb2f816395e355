#include "Classes/social/LegionOrder.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/ui/Draft.h"
#include "Classes/ui/Refusal.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"

namespace {

struct Meaning {
    ReplyId reply;
    int status;
    const char* words;
    bool isLackOfGold = false;
};

// -1 is the same for all but a new name, and a status that is missing says nothing.
constexpr Meaning kMeanings[] = {
    {messages.foundLegion, 0, "LegionListNode_BuildSuccessful"},
    {messages.foundLegion, 1, "LegionListNode_CreateLegionLimitWithMedals500"},
    {messages.foundLegion, 2, "LegionListNode_LegioNameDuplication"},
    {messages.foundLegion, 3, "LegionListNode_LegioNameMT6"},
    {messages.foundLegion, 4, "LegionListNode_LegionNameIsEmpty"},
    {messages.foundLegion, 5, "LegionListNode_LegionDeclarationMT40"},
    {messages.foundLegion, 6, "LegionListNode_LegionDeclarationEmpty"},
    {messages.applyToLegion, 0, "LegionListNode_WaitForAudit"},
    {messages.applyToLegion, 1, "LegionListNode_JoinDeclarationEmpty"},
    {messages.applyToLegion, 2, "LegionListNode_JoinDeclarationMT40"},
    {messages.applyToLegion, 3, "LegionListNode_LegionChange"},
    {messages.withdrawApplication, 0, "LegionListNode_CancelSuccess"},
    {messages.withdrawApplication, 1, "LegionListNode_LegionChange"},
    {messages.leaveLegion, 0, "LegionListNode_ExitSuccess"},
    {messages.leaveLegion, 1, "LegionListNode_LegionChange"},
    {messages.leaveLegion, 2, "LegionListNode_NoTransferre"},
    {messages.raiseEmblem, 0, "LegionDetailInfoNode_UpgradeSuccess"},
    {messages.raiseEmblem, 1, "Common_GoldNotEnough", true},
    {messages.leaveWord, 0, "LegionMemberListNode_ModifiedSuccess"},
    {messages.riseInLegion, 0, "LegionMemberListNode_PromotionSuccess"},
    {messages.riseInLegion, 1, "LegionMemberListNode_ContributionLT1000"},
    {messages.riseInLegion, 3, "LegionMemberListNode_LegionChange"},
    {messages.riseInLegion, -2, "LegionMemberListNode_ContributionRankingNotEnough"},
    {messages.donate, 0, "LegionTechnologyListNode_DonateSuccessAndReceive"}, // the contribution
    {messages.donate, 1, "Common_SilverNotEnough"},
    {messages.donate, 2, "LegionTechnologyListNode_DonateIsFull"},
    {messages.donate, 3, "LegionTechnologyListNode_ExceedLegionLevel"},
    {messages.donate, 4, "LegionTechnologyListNode_Full100"},
    {messages.donate, 5, "LegionTechnologyListNode_LegionChange"},
    {messages.acceptApplicant, 0, "LegionApplicantListNode_PassApply"},
    {messages.acceptApplicant, 1, "LegionApplicantListNode_LegionIsFull"},
    {messages.acceptApplicant, 2, "LegionListNode_LegionChange"},
    {messages.refuseApplicant, 0, "LegionApplicantListNode_RefusedRequest"},
    {messages.refuseApplicant, 1, "LegionListNode_LegionChange"},
    {messages.expelMember, 0, "LegionMemberListNode_KickedOutCorps"},
    {messages.expelMember, 1, "LegionMemberListNode_LegionChange"},
    {messages.handOverLegion, 0, "LegionMemberListNode_TransferSuccess"},
    {messages.handOverLegion, 1, "LegionMemberListNode_LegionChange"},
    {messages.declareLegion, 0, "LegionDetailInfoNode_ModfySuccess"},
    {messages.declareLegion, 1, "LegionDetailInfoNode_LegionDeclarationEmpty"},
    {messages.declareLegion, 2, "LegionDetailInfoNode_LegionDeclarationMT40"},
    {messages.writeToLegion, 0, "LegionMemberListNode_MailSentSuccess"},
    {messages.renameLegion, 0, "LegionDetailInfoNode_ModfyLegionNameSuccess"},
};

Meaning meaningOf(ReplyId reply, int status) {
    for (const Meaning& meaning : kMeanings) {
        if (meaning.reply == reply && meaning.status == status) return meaning;
    }
    if (reply == messages.renameLegion) return {reply, status, "LegionDetailInfoNode_ModfyLegionNameFaile"};
    return {reply, status, status == -1 ? "Common_IllegalOperate" : ""};
}

} // namespace

LegionOrder::LegionOrder(ReplyId reply, const engine::Callback& done)
    : draft_("legion" + convertToString(int(reply))), done_(done), answer_(reply) {
    notify_.addObserver(reply, this, &LegionOrder::receive);
}

void LegionOrder::receive(SFActionEvent* event) {
    if (event->getArgument(0).isInt()) {
        const Meaning meaning = meaningOf(event->getSourceMsgId(), event->getStatus());
        const int number = event->getSourceMsgId() == messages.foundLegion
                               ? legion::kFoundingMerit
                               : json::integer(event->getArgument(1));
        if (*meaning.words) FlyWordView::showFlyWord(text(meaning.words, number));
        if (meaning.isLackOfGold) offerGold();
        if (event->getStatus() == 0) Draft::forget(draft_);
    }
    done_();
}
