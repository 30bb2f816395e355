// What a player hears when an order comes to nothing.
#pragma once

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/FlyWordView.h"

#include <algorithm>
#include <type_traits>
#include <utility>

// Whether it still costs or brings what a question named; else the player reads so.
inline bool isStill(int64_t named, int64_t price) {
    if (price != named) FlyWordView::showFlyWord("Common_PriceChanged");
    return price == named;
}

// His treasury holds no more silver.
inline void refuseForRoom(const char* words = "TaxView_MoreThanMaxTreasury") {
    FlyWordView::showFlyWord(text(words, gameWorld()->getModelPlayerInfo()->getSilverMax()));
}

inline void offerOrders() {
    SFGameSimulator::sendLocal(LocalMessage::OfferOrders);
}
inline void offerGold() { // the function bar opens the shop
    SFGameSimulator::sendLocal(LocalMessage::OfferGold);
}
inline void refuseForGold(const char* words = "Common_GoldNotEnough") {
    FlyWordView::showFlyWord(words);
    offerGold();
}

// Shows why the server refused, by its answer; an empty text says nothing. Where gold or orders are lacking
// he is offered some.
template <class Answer>
using Reasons = std::initializer_list<std::pair<std::type_identity_t<Answer>, const char*>>;
template <class Answer>
void showRefusal(Answer answer, Reasons<Answer> reasons, const char* otherwise = "Common_IllegalOperate") {
    const auto reason = std::ranges::find(reasons, answer, [](const auto& known) { return known.first; });
    const bool isKnown = reason != reasons.end();
    if constexpr (requires { Answer::NoGold; }) {
        if (answer == Answer::NoGold) return refuseForGold(isKnown ? reason->second : "Common_GoldNotEnough");
    }
    const char* const words = isKnown ? reason->second : otherwise;
    if (*words) FlyWordView::showFlyWord(words);
    if constexpr (requires { Answer::NoOrders; }) {
        if (answer == Answer::NoOrders) offerOrders();
    }
}
