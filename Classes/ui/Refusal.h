// What a player hears when an order comes to nothing.
#pragma once

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/FlyWordView.h"

// Shows why the server refused: the texts of the statuses 1, 2 and so on, else the one of all others.
inline void showRefusal(int status, std::initializer_list<const char*> reasons,
                        const char* otherwise = "Common_IllegalOperate") {
    const bool isKnown = status > 0 && size_t(status) <= reasons.size();
    FlyWordView::showFlyWord(isKnown ? reasons.begin()[status - 1] : otherwise);
}

// Whether it still costs or brings what a question named; else the player reads so.
inline bool isStill(int64_t named, int64_t price) {
    if (price != named) FlyWordView::showFlyWord("Common_PriceChanged");
    return price == named;
}

// His treasury holds no more silver.
inline void refuseForRoom(const char* words = "TaxView_MoreThanMaxTreasury") {
    FlyWordView::showFlyWord(text(words, gameWorld()->getModelPlayerInfo()->getSilverMax()));
}

inline void offerGold() { // the function bar opens the shop
    SFGameSimulator::sendLocal(LocalMessage::OfferGold);
}
inline void refuseForGold(const char* words = "Common_GoldNotEnough") {
    FlyWordView::showFlyWord(words);
    offerGold();
}
