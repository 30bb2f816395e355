/*
 * Turns a chest's row in the table into a Reward, with an amount that depends on its number, the
 * chest and the player's level.
 */
#include "Classes/shop/OnlineRewardRawMgr.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "battle/PresenceRules.h"

Reward OnlineRewardRawMgr::getReward(int chest) {
    const ModelOnlineRewardRawData& row = getOnlineRewardData(chest);
    const int level = gameWorld()->getModelPlayerInfo()->getLevel();
    const auto good = std::ranges::find(kGoods, row.getType(), &GoodNames::key);
    const bool isKnown = good != std::end(kGoods);
    // The position in kGoods serves as the kind of reward, so the third entry gives 2. An unknown
    // type counts as gold but keeps its raw type as the name.
    return {isKnown ? int(good - kGoods) : Reward::Gold,
            int(presence::getChestAmount(row.getNumber(), chest, level)), 0,
            isKnown ? text(good->text) : row.getType()};
}
