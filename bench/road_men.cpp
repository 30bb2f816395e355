// Counts the men of the armies on the campaign's road. Who leads them makes an army stronger or weaker than
// its neighbours, so that some would be walls and others walkovers. Here each meets such retinues as players
// lead, and gets as many men as make it as hard to beat as its place asks for. Writes them down for
// tools/tables/make_campaign.py; those of the second map are counted by beginner_road.
#include "bench/retinues.h"
#include "practice/battles.h"

#include <atomic>
#include <cmath>
#include <cstdio>
#include <fstream>
#include <random>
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
    const Json::Value army = armyOnTheWay(world, row);
    const int level = row["lev"].asInt(), ranks = int(std::lround(ranksAt(level) * harderBy(row)));
    std::mt19937 random(1);
    int balance = 0;
    for (const Retinue& retinue : retinuesAt(world, level)) {
        Json::Value challenger = armyOf(world, "", level, retinue, ranks);
        for (uint32_t fate = 1; fate <= kFights; ++fate) {
            std::array places = kCross;
            for (Json::ArrayIndex left = challenger["trd"].size(); left > 0; --left) {
                std::swap(places[left - 1], places[random() % left]);
                challenger["trd"][left - 1]["fid"] = places[left - 1];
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

int main() {
    World world({.project = SOURCE_FOLDER});
    std::vector<Json::Value> road;
    for (int map = kFirstMap; !world.table("wm_" + std::to_string(map)).isNull(); ++map) {
        for (const Json::Value& row : world.table("wm_" + std::to_string(map))["armyDatas"]) {
            if (row["type"] != kLegion) road.push_back(row);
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
    std::ofstream file(SOURCE_FOLDER "/tools/tables/road_men.txt");
    file << "# Written by bench/road_men: an army | its men\n";
    for (size_t i = 0; i < road.size(); ++i) {
        file << road[i]["id"].asInt() << " | " << men[i] << "\n";
        std::printf("%d level %d %-30s %6d men; before %6d\n", road[i]["id"].asInt(), road[i]["lev"].asInt(),
                    road[i]["nam"].asCString(), men[i], road[i]["men"].asInt());
    }
}
