// Proposes how many men the armies on the campaign's road should have. Who leads them makes an army stronger
// or weaker than its neighbours, so that some would be walls and others walkovers. Here each meets such
// retinues as players lead, and is given as many men as make it as hard to beat as its place asks for.
//
//     road_men           where tools/tables/campaign_men.txt says much less or more
//     road_men 4003 ...  only these, whatever it says: for armies that are new
//
// It changes nothing: the numbers there have since been weighed by what players met on the whole road.
#include "bench/retinues.h"
#include "practice/battles.h"

#include <atomic>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <random>
#include <set>
#include <thread>

using namespace practice;

namespace {

constexpr int kFirstMap = 2;
constexpr int kFights = 8; // of each retinue, for one look
constexpr int kSteps = 10; // of halving

// So much harder are picked men, and those with a flag of their own.
double harderBy(const Json::Value& row) {
    return row["type"] == kElite ? 1.3 : row["type"] == kCommander ? 1.4 : 1;
}

// More often than not, by lords who stand in the cross, in any order.
bool isBeaten(World& world, const Json::Value& row) {
    const Army army = armyOnTheWay(world, row);
    const int level = row["lev"].asInt(), ranks = int(std::lround(ranksAt(level) * harderBy(row)));
    std::mt19937 random(1);
    int balance = 0;
    for (const Retinue& retinue : retinuesAt(world, level)) {
        Army challenger = armyOf(world, "", level, retinue, ranks);
        for (uint32_t fate = 1; fate <= kFights; ++fate) {
            std::array places = kCross;
            for (size_t left = challenger.troops.size(); left > 0; --left) {
                std::swap(places[left - 1], places[random() % left]);
                challenger.troops[left - 1].place = places[left - 1];
            }
            balance += fight(world, challenger, army, false, fate).grade > 0 ? 1 : -1;
        }
    }
    return balance > 0;
}

int menFor(World& world, Json::Value row) {
    double low = 100, high = 4'000'000;
    for (int i = 0; i < kSteps; ++i) {
        const double middle = std::sqrt(low * high);
        row["men"] = int(std::lround(middle));
        (isBeaten(world, row) ? low : high) = middle;
    }
    return int(std::lround(std::sqrt(low * high)));
}

} // namespace

int main(int count, char** words) {
    constexpr double kMuch = 1.5; // times
    std::set<int> only;
    for (int i = 1; i < count; ++i) only.insert(std::atoi(words[i]));
    World world({.project = SOURCE_FOLDER});
    std::vector<Json::Value> road;
    for (int map = kFirstMap; !world.table("wm_" + std::to_string(map)).isNull(); ++map) {
        for (const Json::Value& row : world.table("wm_" + std::to_string(map))["armyDatas"]) {
            if (row["type"] != kLegion && (only.empty() || only.contains(row["id"].asInt())))
                road.push_back(row);
        }
    }
    std::vector<int> men(road.size());
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (std::jthread& worker : workers) {
        worker = std::jthread([&] {
            World own({.project = SOURCE_FOLDER});
            for (size_t i = next++; i < road.size(); i = next++) men[i] = menFor(own, road[i]);
        });
    }
    workers.clear();
    for (size_t i = 0; i < road.size(); ++i) {
        const double now = std::max(1, road[i]["men"].asInt()), times = men[i] / now;
        if (only.empty() && times < kMuch && times > 1 / kMuch) continue;
        std::printf("%d | %d | now %d, %.1f times as many: %s, level %d\n", road[i]["id"].asInt(), men[i],
                    int(now), times, road[i]["nam"].asCString(), road[i]["lev"].asInt());
    }
}
