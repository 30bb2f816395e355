// Are commanders the hardest armies of their stretch of the road? Each, and the five armies before him, meet
// the lords whom usual_road has written down nearest to him, as these stand:
//
//     peaks FILE...
//
// It tells how many times as hard he is as the hardest of the five, by how many men each of them would need
// for an even battle; and how many times as many the same lords could beat in better places.
#include "bench/answers.h"
#include "bench/often.h"
#include "rules/CampaignRules.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <thread>

using namespace practice;

namespace {

constexpr size_t kBefore = 5, kLords = 5;

struct Peak {
    size_t place; // on the road
    std::vector<Comer> lords = {};
    double harder = 0, better = 0; // logarithms, in sum
};

// So many times as many men it takes until he no longer wins more often than not.
double findEven(const FightDuel& duel, const std::function<double(const FightDuel&)>& chanceAgainst) {
    constexpr int kSteps = 9;
    double low = 0.02, high = 50;
    for (int i = 0; i < kSteps; ++i) {
        const double middle = std::sqrt(low * high);
        FightDuel tried = duel;
        for (FightTroop& troop : tried.armies[1].troops)
            troop.soldiers = troop.maxSoldiers = int(std::lround(troop.soldiers * middle));
        (chanceAgainst(tried) > 0.5 ? low : high) = middle;
    }
    return std::sqrt(low * high);
}

void measure(World& world, const std::vector<Json::Value>& road, Peak& peak) {
    for (const Comer& lord : peak.lords) {
        const auto duelAt = [&](size_t place) {
            return duelOf(world, lord.own, armyOnTheWay(world, road[place]));
        };
        constexpr int kFights = 12;
        const auto stands = [&](const FightDuel& duel) {
            return fightOften(world.fightTables, duel, kFights);
        };
        const FightDuel duel = duelAt(peak.place);
        const double own = findEven(duel, stands);
        double least = INFINITY;
        for (size_t i = 1; i <= kBefore; ++i)
            least = std::min(least, findEven(duelAt(peak.place - i), stands));
        const Choices choices(world, lord);
        const double ordered =
            findEven(duel, [&](const FightDuel& tried) { return choices.getChance(tried, Change::Places); });
        peak.harder += std::log(least / own) / double(peak.lords.size());
        peak.better += std::log(ordered / own) / double(peak.lords.size());
    }
}

} // namespace

int main(int count, char** paths) {
    World tables({.project = SOURCE_FOLDER});
    std::vector<Json::Value> road;
    for (int map = 0; !tables.table("wm_" + std::to_string(map)).isNull(); ++map) {
        for (const Json::Value& row : tables.table("wm_" + std::to_string(map))["armyDatas"]) {
            if (row["type"] != kLegion) road.push_back(row);
        }
    }
    std::map<int, std::vector<Comer>> met;
    for (int i = 1; i < count; ++i) readComers(paths[i], met);

    std::vector<Peak> peaks;
    for (size_t place = kBefore; place < road.size(); ++place) {
        if (road[place]["type"] != kCommander) continue;
        Peak& peak = peaks.emplace_back(Peak{place});
        for (size_t away = 0; away < road.size() && peak.lords.size() < kLords; ++away) {
            for (const size_t near : {place - away, place + away}) { // a place before the first is none
                if (near >= road.size() || (near == place && away)) continue;
                for (const Comer& lord : met[road[near]["id"].asInt()]) {
                    if (peak.lords.size() < kLords) peak.lords.push_back(lord);
                }
                if (!away) break;
            }
        }
    }
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (std::jthread& worker : workers) {
        worker = std::jthread([&] {
            World own({.project = SOURCE_FOLDER});
            for (size_t i = next++; i < peaks.size(); i = next++) measure(own, road, peaks[i]);
        });
    }
    workers.clear();
    for (const Peak& peak : peaks) {
        const Json::Value& row = road[peak.place];
        std::printf("%d | %d | %s: %.2f times as hard; in better places %.2f times as many men\n",
                    row["id"].asInt(), row["men"].asInt(), row["nam"].asCString(), std::exp(peak.harder),
                    std::exp(peak.better));
    }
}
