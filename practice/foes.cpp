#include "practice/foes.h"

namespace practice {

Json::Value battleAhead(Player& p, const Json::Value& foe, int kind, int about) {
    Json::Value battle;
    battle["about"] = about;
    battle["tp"] = kind;
    battle["aad"] = fullArmyOf(p);
    battle["dad"] = foe;
    battle["rs"].append(0);
    return battle;
}

Json::Value garrisonOf(World& world, int id) {
    if (!world.realm.isPlayed(id)) return world.realm.armyOf(id);
    Player player(world, id);
    return fullArmyOf(player);
}

int countVictories(World& world, const Json::Value& own, const Json::Value& foe) {
    int won = 0;
    for (uint32_t fate = 1; fate <= 10; ++fate) won += fight(world, own, foe, false, fate).grade > 0;
    return won;
}

} // namespace practice
