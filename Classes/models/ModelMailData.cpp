/*
 * Fetches mails in rounds: ask() sends a request, processActionEvent() takes the answer, and
 * keepMails() stores it and asks again until nothing new comes. state_ ties these steps together.
 * Mails that the store didn't take stay Received, and the next canKeep() or requestMails() tries
 * them again before anything else is asked.
 */
#include "Classes/models/ModelMailData.h"

#include "Classes/models/MailStore.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "engine/system/clock.h"
#include "rules/Messages.h"

ModelMailData* SFGameWorld::getModelMailData() {
    return getModel<ModelMailData, "mailData">();
}

ModelMailData::ModelMailData() = default;
ModelMailData::~ModelMailData() = default;

MailStore& ModelMailData::getStore() {
    // A store that isn't open is replaced, which ends references to the old one.
    if (!store_ || !store_->isOpen())
        store_ = std::make_unique<MailStore>(gameWorld()->getModelPlayerInfo()->getPlayerId());
    return *store_;
}

bool ModelMailData::canKeep() {
    return getStore().isOpen() && keepMails();
}

void ModelMailData::requestMails(bool waits) {
    // canKeep() first stores what was left over. If that brought new mails it has already asked
    // for more, and isAwaited() ends the call here.
    if (!canKeep() || isAwaited()) return;
    isNewRound_ = true;
    ask(waits);
}

bool ModelMailData::isAwaited() const {
    constexpr double kGivenUp = 30; // seconds; then no answer comes any more
    return state_ == Asked && engine::clock::monotonic() - askedAt_ < kGivenUp;
}

void ModelMailData::ask(bool waits) {
    state_ = Asked;
    askedAt_ = engine::clock::monotonic();
    if (waits)
        SFGameSimulator::shared()->sendActionRequest(messages.mails);
    else
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.mails);
}

void ModelMailData::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() == messages.newMail && player()->getPlayerId() > 0) requestMails(false);
    if (event->getSourceMsgId() != messages.mails) return;
    // An answer without a list thus leaves the way free for the next request.
    if (state_ == Asked) state_ = Idle;
    load(event->getArgument(0));
    if (!json::member(event->getArgument(0), "ml").isArray()) return; // the list is the last answer's
    state_ = Received;
    keepMails();
}

bool ModelMailData::keepMails() {
    if (state_ != Received) return true;
    const std::optional<int> added = getStore().insert_mail(getCurrentPageMailList());
    if (!added) return false; // the next time that he asks
    // Has to come before ask(), which sets Asked.
    state_ = Idle;
    if (*added > 0) SFGameSimulator::sendLocal(LocalMessage::CountMail);
    // The first answer of a round may hold only mails that the store knows: 5 come, 0 are added,
    // and we still ask once more. If the next answer adds 0 too, the round ends, else it would go
    // on forever.
    if (*added > 0 || (isNewRound_ && !getCurrentPageMailList().empty())) ask(false);
    isNewRound_ = false;
    return true;
}
