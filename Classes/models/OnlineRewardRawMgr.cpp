/*
 * Turns a chest's table row into a reward that can be shown. The amount comes from the row's
 * number, the chest and the player's level, the kind and its name from the row's short type code.
 */
#include "Classes/models/OnlineRewardRawMgr.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/PresenceRules.h"

Reward OnlineRewardRawMgr::getReward(int chest) {
    constexpr struct {
        std::string_view type;
        Reward::Kind kind;
        const char* name;
    } kKinds[] = {{"gl", Reward::Gold, "OnlineRewardIcon_Gold"},
                  {"sl", Reward::Silver, "OnlineRewardIcon_Silver"},
                  {"jg", Reward::Merit, "OnlineRewardIcon_JG"},
                  {"jl", Reward::Orders, "OnlineRewardIcon_JL"}};
    const ModelOnlineRewardRawData& row = getOnlineRewardData(chest);
    const int level = gameWorld()->getModelPlayerInfo()->getLevel();
    // Gold with the bare code as its name is the fallback: a type that isn't in kKinds keeps both,
    // while "jl" becomes Orders, the kind that findNextOrders looks for.
    Reward reward{Reward::Gold, int(presence::getChestAmount(row.getNumber(), chest, level)), 0,
                  row.getType()};
    for (const auto& [type, kind, name] : kKinds) {
        if (type != row.getType()) continue;
        reward.kind = kind;
        reward.name = text(name);
    }
    return reward;
}
