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
    battle["deaths"] = deathsAt(p.world, foe);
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
    constexpr int kTried = 20, kSteps = 2000, kNear = 15; // battles, and steps
    constexpr double kGrowth = 1.002;                     // from step to step
    Json::Value& percent = known(p, holders, land);
    if (percent.isNull()) {
        const Army own = fullArmyOf(p);
        const int left = victoriesLeft(yield);
        const auto men = [](int step) { return kLeast * std::pow(kGrowth, step); };
        const auto leavesThem = [&](int step) {
            return wins(p.world, own, guards(holders, men(step)), left, kTried);
        };
        int step = *std::ranges::partition_point(std::views::iota(1, kSteps), leavesThem) - 1;
        // So few battles may deceive, and from afar he has read how often he would win.
        int low = 0, high = kSteps; // steps at which he wins too often, and too seldom
        for (;;) {
            const int won = foretell(p.world, own, guards(holders, men(step)));
            if (won == left) break;
            (won > left ? low : high) = step;
            if (high - low < 2) break;
            step = won > left ? std::min(step + kNear, (step + high) / 2)
                              : std::max(step - kNear, (low + step) / 2);
        }
        percent = men(left == 10 ? std::max(0, step - kNear) : step); // sure is sure
    }
    return guards(holders, percent.asDouble());
}

int foretellGuards(Player& p, const Army& holders, const std::string& land, int yield) {
    const Json::Value& percent = known(p, holders, land);
    const Army own = fullArmyOf(p);
    return percent.isNull() ? std::min(victoriesLeft(yield), foretell(p.world, own, guards(holders, kLeast)))
                            : foretell(p.world, own, guards(holders, percent.asDouble()));
}

namespace {

// One after the other, at most as many as tell it well.
FightTrials::Record fightUntil(World& world, const Army& own, const Army& foe, const auto& isKnown) {
    Json::Value report;
    report["aad"] = own;
    report["dad"] = foe;
    report["rs"].append(0); // it draws its own luck
    FightDuel duel;
    duel.init(report, world.fightTables);
    FightTrials trials(world.fightTables, duel, 0);
    while (!isKnown(trials.getRecord(0)) && trials.fight()) {
    }
    return trials.getRecord(0);
}

} // namespace

int foretell(World& world, const Army& own, const Army& foe) {
    constexpr size_t kMost = 10'000; // remembered
    constexpr int kClear = 60;       // where so many end alike, the others would, too
    const auto isClear = [](const FightTrials::Record& record) {
        return record.fights >= kClear && (!record.won || record.won == record.fights);
    };
    const size_t armies = std::hash<std::string>()(writeJson(own) + writeJson(foe));
    if (const auto known = world.foretold.find(armies); known != world.foretold.end()) return known->second;
    if (world.foretold.size() >= kMost) world.foretold.clear();
    return world.foretold[armies] = inTen(fightUntil(world, own, foe, isClear).getChance());
}

bool wins(World& world, const Army& own, const Army& foe, int victories, int battles) {
    const auto isEnough = [=](int won) { return inTen(luck::getChance(double(won) / battles)) >= victories; };
    const auto isKnown = [&](const FightTrials::Record& record) {
        return isEnough(record.won) || !isEnough(record.won + battles - record.fights);
    };
    return isEnough(fightUntil(world, own, foe, isKnown).won);
}

} // namespace practice
