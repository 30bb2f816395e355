// Do forecasts come true? A battle foretold as usual is fought again with other luck: how often is it won,
// and does each victory cost as many men as nine of ten should?
#include "bench/retinues.h"
#include "practice/battles.h"
#include "rules/battle/FightTrials.h"

#include <cmath>
#include <cstdio>
#include <map>
#include <string>

using namespace practice;

namespace {

// Checks FightTrials against battles fought afterwards. Chosen armies of three maps each meet an
// own army in five sizes; the trials give a chance and a range of losses, then practice::fight
// fights the same pair 200 times. The outcomes are summed by foretold chance, and one line is
// printed for each chance that occurred.
constexpr int kFirstMap = 1;

// By how sure he is to win: battles won, foretold and real, and victories that kept to the foretold losses.
void testForecasts(World& world) {
    constexpr int kFresh = 200;
    // Each order meets the same 200 seeds, 50,000,000 to 50,000,199, so orders differ by their
    // armies and not by their seeds.
    constexpr uint32_t kOtherLuck = 50'000'000;
    struct Row {
        int orders = 0, victories = 0, kept = 0, fewer = 0;
        double foretold = 0, won = 0, middle = 0, lost = 0;
    };
    std::map<int, Row> rows;
    for (int map = kFirstMap; map < kFirstMap + 3; ++map) {
        for (const Json::Value& row : world.table("wm_" + std::to_string(map))["armyDatas"]) {
            if (row["type"] == kLegion || row["id"].asInt() % 3) continue;
            const int level = row["lev"].asInt();
            for (const int percent : {60, 80, 100, 130, 180}) {
                Army own = armyOf(world, "", level, retinuesAt(world, level)[0],
                                  int(std::lround(percent / 100.0 * ranksAt(level))));
                for (size_t i = 0; i < own.troops.size(); ++i) own.troops[i].place = kCross[i];
                const Army foe = armyOnTheWay(world, row);
                FightTrials trials(world.fightTables, duelOf(world, own, foe), 0);
                // The body is empty because fight() does the work; the record is read once it
                // returns false.
                while (trials.fight()) {
                }
                const FightTrials::Record& record = trials.getRecord(0);
                const int chance = inTen(record.getChance());
                const auto [least, most] = record.getLosses();
                Row& sum = rows[chance];
                ++sum.orders;
                sum.foretold += chance;
                for (int fight = 0; fight < kFresh; ++fight) {
                    const Battle battle =
                        practice::fight(world, own, foe, false, kOtherLuck + uint32_t(fight));
                    // Losses are compared for victories only, but a battle below grade 1 still
                    // counts among the 200 by which won is divided.
                    if (battle.grade < 1) continue;
                    const double lost = battle.report["al"].asDouble() / double(countSoldiers(own));
                    // In men of ten, like the foretold range: 60 lost of 400 make 1.5.
                    const double fallen = 10 * std::max(0.0, lost);
                    ++sum.victories;
                    sum.kept += fallen >= least && fallen <= most;
                    sum.fewer += fallen < least;
                    sum.middle += (least + most) / 2.0;
                    sum.lost += 10 * lost;
                }
                // Worked out anew from the running totals: 450 victories in 3 orders give 10 * 450
                // / 600 = 7.5.
                sum.won = 10.0 * sum.victories / (sum.orders * kFresh);
            }
        }
    }
    for (const auto& [chance, sum] : rows) {
        // A chance without a single victory would otherwise divide by zero.
        const double all = std::max(1, sum.victories);
        std::printf("%2d of 10: %3d orders won %4.1f; of the victories %3.0f%% kept to the losses, %2.0f%% "
                    "cost less; foretold %.1f of 10 men, fallen %.1f\n",
                    chance, sum.orders, sum.won, 100 * sum.kept / all, 100 * sum.fewer / all,
                    sum.middle / all, sum.lost / all);
    }
}

} // namespace

int main() {
    World world({.project = SOURCE_FOLDER});
    testForecasts(world);
}
