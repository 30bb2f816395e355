/*
 * Works out when the player next gets military orders, and puts it into words. The order that
 * comes by itself is compared with the chest for time online, and the sooner one wins; a chest
 * that holds something else doesn't count.
 */
#include "Classes/models/NextOrders.h"

#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/OnlineRewardRawMgr.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/CityRules.h"

int getSecondsUntilOrder() {
    const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
    const int64_t now = gameWorld()->getModelGameInfo()->getCurrentServerTime();
    if (player->getJunLing() >= city::kOrdersByThemselves || player->getJunLingCD() <= 0) return 0;
    // The lower bound of 1 keeps an overdue order apart from 0, which means that none comes: a
    // time 5 seconds past gives -5, and so 1.
    return int(
        std::clamp<int64_t>(player->getJunLingCD() - now, 1, city::kOrderTime)); // it may be on its way
}

NextOrders findNextOrders() {
    const int seconds = getSecondsUntilOrder();
    const NextOrders byThemselves = {.number = seconds ? 1 : 0, .seconds = seconds};
    const ModelOnlineRewardData* const chest = gameWorld()->getModelOnlineRewardData();
    if (!chest->isThere()) return byThemselves;
    const Reward reward = OnlineRewardRawMgr::shared()->getReward(chest->getIndex());
    // If no order comes by itself, the chest wins however long it takes. At equal times the order
    // that comes by itself wins.
    const bool isSooner = !seconds || chest->getSecondsLeft() < seconds;
    if (reward.kind != Reward::Orders || !isSooner) return byThemselves;
    return {.number = int(reward.amount), .seconds = chest->getSecondsLeft(), .isInChest = true};
}

std::string NextOrders::inWords() const {
    const int minutes = CDInfoUtil::inMinutes(seconds);
    if (number < 1) return text("NextOrders_Unknown");
    if (!isInChest) return text("NextOrders_One", minutes);
    // In a chest 0 seconds means that it can be opened now; the unknown case, which has 0 seconds
    // too, has been dealt with by its number.
    return seconds ? text("NextOrders_Chest", minutes, number) : text("NextOrders_OpenChest", number);
}
