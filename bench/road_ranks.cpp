// Evens out the campaign's road. Who marches beside its leader makes an army stronger or weaker than its
// neighbours, so that some would be walls and others walkovers. Here each meets such retinues as players
// lead, and its ranks are filled until it is as hard to beat as armies of its place usually are. Writes them
// down for tools/tables/make_campaign.py.
#include "bench/retinues.h"
#include "practice/battles.h"

#include <cmath>
#include <cstdio>
#include <fstream>

using namespace practice;

namespace {

constexpr int kFirstMap = 2;     // before it lords are alone, or nearly so, and meet bands
constexpr int kFights = 8;       // of each retinue, for one look
constexpr int kSteps = 9;        // of halving
constexpr int kNeighbours = 20;  // on each side, among whom an army shall not stand out
constexpr double kGuards = 1.04; // so much harder are those with a flag of their own

struct Army {
    Json::Value row;
    double strength = 0; // the ranks of a retinue that wins every second battle against it, in percent
};

bool isBeaten(World& world, const Json::Value& row, double ranks) { // more often than not
    const Json::Value army = armyOnTheWay(world, row);
    const int level = row["lev"].asInt();
    int balance = 0;
    for (const Retinue& retinue : retinuesAt(world, level)) {
        const Json::Value challenger = armyOf(world, "", level, retinue, int(std::lround(ranks)));
        for (uint32_t fate = 1; fate <= kFights; ++fate)
            balance += fight(world, challenger, army, false, fate).grade > 0 ? 1 : -1;
    }
    return balance > 0;
}

template <class IsEnough>
double findLeast(double low, double high, IsEnough isEnough) {
    for (int i = 0; i < kSteps; ++i) {
        const double middle = std::sqrt(low * high);
        (isEnough(middle) ? high : low) = middle;
    }
    return std::sqrt(low * high);
}

double guardsOf(const Army& army) {
    return army.row["type"] == kOrdinary ? 1 : kGuards;
}

double usualAt(const std::vector<Army>& road, size_t place) {
    const size_t reach = std::min({size_t(kNeighbours), place, road.size() - 1 - place});
    double sum = 0;
    for (size_t i = place - reach; i <= place + reach; ++i)
        sum += std::log(road[i].strength / guardsOf(road[i]));
    return std::exp(sum / double(2 * reach + 1)) * guardsOf(road[place]);
}

} // namespace

int main() {
    World world({.project = SOURCE_FOLDER});
    std::vector<Army> road;
    for (int map = kFirstMap; !world.table("wm_" + std::to_string(map)).isNull(); ++map) {
        for (Json::Value row : world.table("wm_" + std::to_string(map))["armyDatas"]) {
            if (row["type"] == kLegion) continue;
            row["ranks"] = 100;
            road.push_back({row});
            road.back().strength =
                findLeast(5, 1000, [&](double ranks) { return isBeaten(world, row, ranks); });
        }
    }
    std::ofstream file(SOURCE_FOLDER "/tools/tables/road_ranks.txt");
    file << "# Written by bench/road_ranks: an army | how full its ranks are, in percent of what is usual at "
            "its "
            "level\n";
    for (size_t place = 0; place < road.size(); ++place) {
        Json::Value& row = road[place].row;
        const double usual = usualAt(road, place);
        const double ranks = findLeast(20, 400, [&](double ranks) {
            row["ranks"] = int(std::lround(ranks));
            return !isBeaten(world, row, usual);
        });
        file << row["id"].asInt() << " | " << std::lround(ranks) << "\n";
        std::printf("%d level %d %-30s %4.0f, usual %4.0f: %ld\n", row["id"].asInt(), row["lev"].asInt(),
                    row["nam"].asCString(), road[place].strength, usual, std::lround(ranks));
    }
}
