/*
 * Gathers what the buttons of the bar have to show and calls `changed_` after each piece of news,
 * so that its owner can read the getters again. Counts and the state of the card are kept here,
 * while the other gifts are read from their models at each question. Requests go out when the
 * player arrives, when a new day of gifts begins and after the news in the table; the answers come
 * back through the observers set in the constructor.
 */
#include "Classes/city/WaitingThings.h"

#include "Classes/models/MailStore.h"
#include "Classes/models/ModelBrightActiveMgr.h"
#include "Classes/models/ModelCJ.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Calendar.h"
#include "rules/Messages.h"
#include "rules/StoreRules.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

// After which news something may be free no longer, or only now. A window that has claimed something may be
// closed before the answer.
constexpr struct {
    // No news here is the answer to a request in this table, or that answer would ask again
    // without end.
    ReplyId news;
    RequestId request;
} kAskedAfter[] = {
    {messages.claimLoginDay, messages.loginDays},
    {messages.claimRecharge, messages.recharges},
    {messages.claimCard, messages.card},
    {messages.drawLottery, messages.lottery},
    {messages.buyDraws, messages.lottery},
    {messages.drawsLeft, messages.lottery},
    {ReplyId(LocalMessage::PaymentCredited), messages.recharges},
    {ReplyId(LocalMessage::PurchaseEnded), messages.card},
};

int countMailsHere() { // on this device
    return gameWorld()->getModelMailData()->getStore().getUnReadEmailNum();
}

} // namespace

WaitingThings::WaitingThings(const Callback& changed) : changed_(changed) {
    notify_.addObserver(messages.newMail, this, &WaitingThings::receiveMail,             //
                        messages.countMails, this, &WaitingThings::receiveMailsAtServer, //
                        LocalMessage::CountMail, this, &WaitingThings::countMails,       //
                        messages.effects, this, &WaitingThings::receiveEffects,          //
                        messages.card, this, &WaitingThings::receiveCard);
    for (const auto& [news, request] : kAskedAfter) notify_.addObserver(news, this, &WaitingThings::askAgain);
    // The answer about the card isn't among them: its status is kept nowhere but here, so
    // receiveCard() takes it.
    notify_.addObserver({messages.loginDays, messages.recharges, messages.lottery}, this,
                        &WaitingThings::receiveGifts);
}

void WaitingThings::ask() {
    SFGameSimulator::shared()->sendActionRequest(messages.effects);
    askForGifts();
}

bool WaitingThings::isThere(Gift gift) const {
    switch (gift) {
    case LoginDay: return gameWorld()->getModelBrightActiveMgr()->isDayWaiting();
    case ActivityTier: return gameWorld()->getModelBrightActiveMgr()->isTierWaiting();
    case LotteryDraw: return gameWorld()->getModelCJ()->getcj_time() > 0;
    case CardGold: return card_ == store::Claim;
    }
    return false;
}

bool WaitingThings::isCardOpen() const {
    // -1 means that the server hasn't told yet, and then the card isn't offered.
    return card_ >= 0 && card_ != store::Claimed;
}

// --- mails and effects

void WaitingThings::countMails() { // some may have come while he was away, or while he read the others
    // The server's share is left out until its answer comes: with 3 unread here and 2 there, the
    // bar shows 3 and then 5.
    mails_ = countMailsHere();
    changed_();
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.countMails);
}

void WaitingThings::receiveMail() {
    mails_ = countMailsHere() + 1; // until the server has said how many
    changed_();
    SFGameSimulator::shared()->sendActionRequest(messages.countMails);
}

void WaitingThings::receiveMailsAtServer(SFActionEvent* event) {
    // Counts the mails here anew, for some may have been read since the request. It replaces the
    // guess of receiveMail() instead of adding to it.
    mails_ = countMailsHere() + json::integer(json::parse(event->getSourceMsg().getBody()), "num");
    changed_();
}

void WaitingThings::receiveEffects(SFActionEvent* event) { // only some of his items last for a time
    const auto items = json::list<Json::Value>(event->getArgument(0));
    effects_ = int(std::ranges::count_if(
        items, [](const Json::Value& item) { return json::integer64(json::member(item, "time")) > 0; }));
    changed_();
}

// --- gifts

void WaitingThings::heedTime() {
    // The day changes at 5:01, a minute after the hour, so that a request isn't sent too early. A
    // time of 0 gives day 0 as well, since the division cuts towards zero, and so counts as
    // unknown.
    constexpr int64_t kBegins = 5 * 3600 + 60; // at five, by whatever clock
    const int64_t day = (gameWorld()->getModelGameInfo()->getCurShowServerTime() - kBegins) / calendar::kDay;
    const int64_t before = std::exchange(day_, day);
    // The first known day only sets the mark, as ask() sends the requests on arrival. Any other
    // day counts, even an earlier one after the clock was set back.
    if (before && before != day) askForGifts();
}

void WaitingThings::askForGifts() {
    for (const RequestId request : {messages.loginDays, messages.recharges, messages.card, messages.lottery})
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(request);
}

void WaitingThings::askAgain(SFActionEvent* event) {
    // One observer serves all the rows, so the news has to be looked up again to find its request.
    for (const auto& [news, request] : kAskedAfter) {
        if (news == event->getSourceMsgId())
            SFGameSimulator::shared()->sendActionRequestWithoutWaiting(request);
    }
}

void WaitingThings::receiveGifts() { // the models know them by now
    changed_();
}

void WaitingThings::receiveCard(SFActionEvent* event) {
    // Kept as a plain number, which isThere() and isCardOpen() compare with the states of the
    // store's rules.
    card_ = event->getStatus();
    changed_();
}
