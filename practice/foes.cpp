#include "practice/foes.h"

#include "rules/battle/FightTrials.h"

namespace practice {

Json::Value battleAhead(Player& p, const Army& foe, int kind, int about) {
    Json::Value battle;
    battle["about"] = about;
    battle["tp"] = kind;
    battle["aad"] = fullArmyOf(p);
    battle["dad"] = foe;
    battle["rs"].append(0);
    return battle;
}

Army garrisonOf(World& world, int id) {
    if (!world.realm.isPlayed(id)) return world.realm.armyOf(id);
    Player player(world, id);
    return fullArmyOf(player);
}

int countVictories(World& world, const Army& own, const Army& foe) {
    int won = 0;
    for (uint32_t fate = 1; fate <= 10; ++fate) won += fight(world, own, foe, false, fate).grade > 0;
    return won;
}

int foretell(World& world, const Army& own, const Army& foe, int battles) {
    Json::Value report;
    report["aad"] = own;
    report["dad"] = foe;
    report["rs"].append(0); // it draws its own luck
    FightDuel duel;
    duel.init(report, world.fightTables);
    FightTrials trials(world.fightTables, duel, 0);
    for (bool goesOn = true; goesOn && battles > 0; --battles) goesOn = trials.fight();
    return inTen(trials.getRecord(0).getChance());
}

} // namespace practice
