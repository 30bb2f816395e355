#include "practice/foes.h"

#include "rules/battle/FightTrials.h"

#include <algorithm>
#include <cmath>
#include <ranges>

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

namespace {

constexpr double kLeast = 20; // percent of their men

int victoriesLeft(int yield) { // to him, of ten
    return std::clamp(14 - yield / 10, 4, 10);
}

Army guards(Army holders, double percent) {
    trainTo(holders, percent);
    return holders;
}

// Their percentage; null until he has met them. They hear of him once a day, and whenever his castle has
// grown. What he learns meanwhile helps him.
Json::Value& known(Player& p, const Army& holders, const std::string& land) {
    Json::Value& all = p.state["guards"];
    const int today = int(p.world.clock.day(p.now));
    if (all["day"] != today || all["level"] != p.level()) {
        all = Json::objectValue;
        all["day"] = today;
        all["level"] = p.level();
    }
    return all[land + " " + std::to_string(holders.lord)];
}

} // namespace

Army guardsOf(Player& p, const Army& holders, const std::string& land, int yield) {
    constexpr int kTried = 20, kSteps = 400, kBack = 5; // battles, and steps
    constexpr double kGrowth = 1.01;                    // from step to step
    Json::Value& percent = known(p, holders, land);
    if (percent.isNull()) {
        const Army own = fullArmyOf(p);
        const auto men = [](int step) { return kLeast * std::pow(kGrowth, step); };
        const auto leavesThem = [&](int step) {
            return foretell(p.world, own, guards(holders, men(step)), kTried) >= victoriesLeft(yield);
        };
        int step = *std::ranges::partition_point(std::views::iota(1, kSteps), leavesThem) - 1;
        // So few battles may flatter him, and from afar he has read that he would win so many.
        while (step > 0 && foretell(p.world, own, guards(holders, men(step))) < victoriesLeft(yield))
            step = std::max(0, step - kBack);
        percent = men(step);
    }
    return guards(holders, percent.asDouble());
}

SeenFromAfar guardsFromAfar(Player& p, const Army& holders, const std::string& land, int yield) {
    const Json::Value& percent = known(p, holders, land);
    if (percent.isNull()) return {guards(holders, kLeast), victoriesLeft(yield)};
    return {guards(holders, percent.asDouble())};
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
