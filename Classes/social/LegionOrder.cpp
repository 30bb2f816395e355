/*
 * Tells the player how an order to the legion went. An order listens for its reply from its
 * construction on; receive finds the words by reply and status in one table, shows them, drops the
 * draft on success and calls the owner's callback last. A status without a row is passed over in
 * silence, apart from an illegal one and a failed renaming, so a new kind of order needs its rows
 * here.
 */
#include "Classes/social/LegionOrder.h"

#include "Classes/runtime/SFActionEvent.h"
#include "Classes/ui/Draft.h"
#include "Classes/ui/Refusal.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"

namespace {

using namespace answers;

// One row of the table. The statuses are kept as int so that answers of different types fit into
// one array.
struct Meaning {
    // The answer's type comes from the message alone, since type_identity_t keeps the second
    // argument out of the deduction. An ApplyToLegion value beside messages.foundLegion therefore
    // doesn't compile.
    template <class Answer>
    constexpr Meaning(const MessageWith<Answer>& message, std::type_identity_t<Answer> answer,
                      const char* words)
        : reply(message), status(int(answer)), words(words) {}
    constexpr Meaning(const Message& message, Plain answer, const char* words)
        : reply(message), status(int(answer)), words(words) {}

    ReplyId reply;
    int status;
    const char* words;
};

// The first row that fits is taken, so a second one for the same reply and status would never be
// reached. Both are compared because the numbers of the statuses repeat from one reply to the
// next.
constexpr Meaning kMeanings[] = {
    {messages.foundLegion, FoundLegion::Done, "LegionListNode_BuildSuccessful"},
    {messages.foundLegion, FoundLegion::NoMerit, "LegionListNode_CreateLegionLimitWithMedals500"},
    {messages.foundLegion, FoundLegion::NameTaken, "LegionListNode_LegioNameDuplication"},
    {messages.foundLegion, FoundLegion::NameTooLong, "LegionListNode_LegioNameMT6"},
    {messages.foundLegion, FoundLegion::NoName, "LegionListNode_LegionNameIsEmpty"},
    {messages.foundLegion, FoundLegion::WordsTooLong, "LegionListNode_LegionDeclarationMT40"},
    {messages.foundLegion, FoundLegion::NoWords, "LegionListNode_LegionDeclarationEmpty"},
    {messages.applyToLegion, ApplyToLegion::Done, "LegionListNode_WaitForAudit"},
    {messages.applyToLegion, ApplyToLegion::NoWords, "LegionListNode_JoinDeclarationEmpty"},
    {messages.applyToLegion, ApplyToLegion::WordsTooLong, "LegionListNode_JoinDeclarationMT40"},
    {messages.applyToLegion, ApplyToLegion::Changed, "LegionListNode_LegionChange"},
    {messages.applyToLegion, ApplyToLegion::HasApplied, "TipMgr_legion_apply_resp41"},
    {messages.withdrawApplication, ManageLegion::Done, "LegionListNode_CancelSuccess"},
    {messages.withdrawApplication, ManageLegion::Changed, "LegionListNode_LegionChange"},
    {messages.leaveLegion, LeaveLegion::Done, "LegionListNode_ExitSuccess"},
    {messages.leaveLegion, LeaveLegion::Changed, "LegionListNode_LegionChange"},
    {messages.leaveLegion, LeaveLegion::IsLeader, "LegionListNode_NoTransferre"},
    {messages.raiseEmblem, Pay::Done, "LegionDetailInfoNode_UpgradeSuccess"},
    {messages.raiseEmblem, Pay::NoGold, "Common_GoldNotEnough"},
    {messages.leaveWord, Plain::Done, "LegionMemberListNode_ModifiedSuccess"},
    {messages.riseInLegion, RiseInLegion::Done, "LegionMemberListNode_PromotionSuccess"},
    {messages.riseInLegion, RiseInLegion::GaveTooLittle, "LegionMemberListNode_ContributionLT1000"},
    {messages.riseInLegion, RiseInLegion::Changed, "LegionMemberListNode_LegionChange"},
    {messages.riseInLegion, RiseInLegion::OthersGaveMore,
     "LegionMemberListNode_ContributionRankingNotEnough"},
    {messages.donate, Donate::Done, "LegionTechnologyListNode_DonateSuccessAndReceive"}, // the contribution
    {messages.donate, Donate::NoSilver, "Common_SilverNotEnough"},
    {messages.donate, Donate::NoneLeft, "LegionTechnologyListNode_DonateIsFull"},
    {messages.donate, Donate::LegionTooLow, "LegionTechnologyListNode_ExceedLegionLevel"},
    {messages.donate, Donate::Complete, "LegionTechnologyListNode_Full100"},
    {messages.donate, Donate::Changed, "LegionTechnologyListNode_LegionChange"},
    {messages.acceptApplicant, AcceptApplicant::Done, "LegionApplicantListNode_PassApply"},
    {messages.acceptApplicant, AcceptApplicant::Full, "LegionApplicantListNode_LegionIsFull"},
    {messages.acceptApplicant, AcceptApplicant::Changed, "LegionListNode_LegionChange"},
    {messages.refuseApplicant, ManageLegion::Done, "LegionApplicantListNode_RefusedRequest"},
    {messages.refuseApplicant, ManageLegion::Changed, "LegionListNode_LegionChange"},
    {messages.expelMember, ManageLegion::Done, "LegionMemberListNode_KickedOutCorps"},
    {messages.expelMember, ManageLegion::Changed, "LegionMemberListNode_LegionChange"},
    {messages.handOverLegion, ManageLegion::Done, "LegionMemberListNode_TransferSuccess"},
    {messages.handOverLegion, ManageLegion::Changed, "LegionMemberListNode_LegionChange"},
    {messages.declareLegion, DeclareLegion::Done, "LegionDetailInfoNode_ModfySuccess"},
    {messages.declareLegion, DeclareLegion::NoWords, "LegionDetailInfoNode_LegionDeclarationEmpty"},
    {messages.declareLegion, DeclareLegion::WordsTooLong, "LegionDetailInfoNode_LegionDeclarationMT40"},
    {messages.writeToLegion, Plain::Done, "LegionMemberListNode_MailSentSuccess"},
    {messages.renameLegion, RenameLegion::Done, "LegionDetailInfoNode_ModfyLegionNameSuccess"},
};

const char* wordsFor(ReplyId reply, int status) {
    for (const Meaning& meaning : kMeanings) {
        if (meaning.reply == reply && meaning.status == status) return meaning.words;
    }
    // Stands before the check for Illegal, so a renaming refused as illegal gets this text too.
    if (reply == messages.renameLegion) return "LegionDetailInfoNode_ModfyLegionNameFaile";
    // The number is read as a Plain whatever the reply was. An answer type that used Illegal's
    // number for something else would need a row of its own above.
    return Plain(status) == Plain::Illegal ? "Common_IllegalOperate" : "";
}

} // namespace

// The draft's name is made from the number of the reply: 1234 would give "legion1234". Two orders
// for the same reply thus share one draft, and a page built anew finds the old one.
LegionOrder::LegionOrder(ReplyId reply, const engine::Callback& done)
    : draft_("legion" + convertToString(int(reply))), done_(done), answer_(reply) {
    notify_.addObserver(reply, this, &LegionOrder::receive);
}

void LegionOrder::receive(SFActionEvent* event) {
    // Without a status no words are shown and the draft stays, but the callback still runs.
    if (event->getArgument(0).isInt()) { // else it says nothing
        const ReplyId reply = event->getSourceMsgId();
        const char* const words = wordsFor(reply, event->getStatus());
        // The number is meant for texts that name one: the merit from the rules when founding,
        // otherwise the answer's second argument, such as the contribution after a donation.
        const int number =
            reply == messages.foundLegion ? legion::kFoundingMerit : json::integer(event->getArgument(1));
        if (*words) FlyWordView::showFlyWord(text(words, number));
        // The reply is compared first, because only for this message may the status be read as a
        // Pay.
        if (reply == messages.raiseEmblem && event->getAnswer(messages.raiseEmblem) == Pay::NoGold)
            offerGold();
        if (event->getStatus() == 0) Draft::forget(draft_);
    }
    // Last and outside the condition, so that the owner is told after refusals and empty answers
    // as well, when the draft has been dealt with.
    done_();
}
