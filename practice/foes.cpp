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

// They hear of him once a day, and whenever his castle has grown. What he learns meanwhile helps him.
Army guardsOf(Player& p, const Army& holders, const std::string& land, int yield) {
    constexpr int kTried = 20, kSteps = 400;                // battles
    constexpr double kLeast = 20, kGrowth = 1.01;           // percent, and from step to step
    const int chances = std::clamp(14 - yield / 10, 4, 10); // that they leave him, of ten
    const auto guards = [&](double percent) {
        Army army = holders;
        trainTo(army, percent);
        return army;
    };
    Json::Value& known = p.state["guards"];
    const int today = int(p.world.clock.day(p.now));
    if (known["day"] != today || known["level"] != p.level()) {
        known = Json::objectValue;
        known["day"] = today;
        known["level"] = p.level();
    }
    Json::Value& percent = known[land + " " + std::to_string(holders.lord)];
    if (percent.isNull()) {
        const Army own = fullArmyOf(p);
        const auto men = [](int step) { return kLeast * std::pow(kGrowth, step); };
        const auto leavesThem = [&](int step) {
            return foretell(p.world, own, guards(men(step)), kTried) >= chances;
        };
        percent = men(*std::ranges::partition_point(std::views::iota(1, kSteps), leavesThem) - 1);
    }
    return guards(percent.asDouble());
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
