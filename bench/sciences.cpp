// What is a science worth to whom? Grown lords, each time with other heroes, fight the armies of their part
// of the road, with as many foes as make it an even battle, and then again with some levels more of one
// science. In points of chance for 1000 merit; behind it, for how many of a hundred such battles it was the
// best of all. The costs in tools/tables/make_heroes.py keep them close together.
//
//     sciences 15 25 40
#include "bench/often.h"
#include "bench/retinues.h"
#include "practice/battles.h"
#include "practice/heroes.h"
#include "rules/ModelScienceDefine.h"
#include "rules/battle/Stratagems.h"
#include "tests/players/beginner.h"

#include <atomic>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <string>
#include <thread>

using namespace practice;

namespace {

constexpr int kMore = 4; // levels
constexpr int kFights = 200;
constexpr int kOfBattle = 0; // a science's type

struct Science {
    int id;
    std::string name;
    double merit;
};

struct Meeting {
    Retinue retinue;
    Json::Value foe;
    int scholars = 0;
    std::vector<double> gains = {}; // of each science
};

// How many times as many of them he beats in every second battle.
double getFoes(World& world, const FightDuel& duel) {
    double low = 0.02, high = 50;
    for (int step = 0; step < 14; ++step) {
        const double middle = std::sqrt(low * high);
        FightDuel more = duel;
        for (FightTroop& troop : more.armies[1].troops)
            troop.soldiers = troop.maxSoldiers = int(std::lround(troop.soldiers * middle));
        (fightOften(world.fightTables, more, kFights) > 0.5 ? low : high) = middle;
    }
    return high;
}

// Others stand in his heroes' places, with their gear and all that they have learned.
void lead(Player& lord, const Retinue& retinue) {
    Json::Value& formation = lord.state["formation"];
    Json::Value& places = formation["fl"][formation["df"].asUInt()];
    size_t next = 0;
    for (Json::Value& place : places) {
        const auto hero = lord.findHero(place.asInt());
        if (!hero || next == retinue.size()) continue;
        hero->json["rid"] = -2 - retinue[next]; // nobody is there twice meanwhile
        place = retinue[next++];
    }
    for (Json::Value& hero : lord.state["general"]["agl"])
        hero["rid"] = hero["rid"].asInt() < -1 ? -2 - hero["rid"].asInt() : 1000 + hero["rid"].asInt();
}

void measure(World& world, const Json::Value& state, const std::vector<Science>& sciences, Meeting& meeting) {
    world.document["players"]["1"] = state;
    Player lord(world, 1);
    if (!meeting.retinue.empty()) lead(lord, meeting.retinue);
    const Json::Value foe = armyOnTheWay(world, meeting.foe);
    const auto duel = [&] {
        Army own = armyOf(lord);
        fillRanks(own);
        return duelOf(world, own, foe);
    };
    const double usual = getFoes(world, duel());
    for (const Science& science : sciences) {
        Json::Value& level = lord.state["science"]["scl"][science.id];
        level = level.asInt() + kMore;
        const double more = 100 * (getFoes(world, duel()) / usual - 1);
        meeting.gains.push_back(more * 1000 / science.merit);
        level = level.asInt() - kMore;
    }
}

void measure(int level) {
    Server server({.start = kNoon, .clock = [] { return int64_t(1'800'000'000); }, .seed = 3});
    server.setup([level](Json::Value& setup) { setup["newcomersLevel"] = level; });
    Beginner newcomer(server, "Zhao");
    const Json::Value state = *server.document()["players"].begin();

    World world({.seed = 5});
    std::vector<Science> sciences;
    for (int id = 0; !world.table("sc_" + std::to_string(id)).isNull(); ++id) {
        const Json::Value& row = world.table("sc_" + std::to_string(id));
        if (row["type"] != kOfBattle || row["comeOutLevel"].asInt() > level) continue;
        double merit = 0;
        for (int more = 0; more < kMore; ++more)
            merit += ModelScienceDefine::getUpgradeNeedJunGong(row["requireLevelMultiplicand"].asInt(),
                                                               row["upgradeCostJunGongBase"].asInt(),
                                                               state["science"]["scl"][id].asInt() + more);
        sciences.push_back({id, row["name"].asString(), merit});
    }
    std::vector<Meeting> meetings;
    for (int map = 1; !world.table("wm_" + std::to_string(map)).isNull(); ++map) {
        for (const Json::Value& row : world.table("wm_" + std::to_string(map))["armyDatas"]) {
            if (row["type"] == kLegion || std::abs(row["lev"].asInt() - level) > 3) continue;
            const std::vector<Retinue> retinues = retinuesAt(world, level);
            meetings.push_back({.retinue = {}, .foe = row}); // his own heroes
            for (size_t i = row["id"].asUInt() % 3; i < retinues.size(); i += 3)
                meetings.push_back({.retinue = retinues[i], .foe = row});
        }
    }
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (std::jthread& worker : workers) {
        worker = std::jthread([&] {
            World own({.seed = 5});
            for (size_t i = next++; i < meetings.size(); i = next++)
                measure(own, state, sciences, meetings[i]);
        });
    }
    workers.clear();
    std::printf("Level %d, %zu battles\n", level, meetings.size());
    for (size_t i = 0; i < sciences.size(); ++i) {
        double gain = 0, best = 0;
        for (const Meeting& meeting : meetings) {
            gain += meeting.gains[i] / double(meetings.size());
            best += 100.0 * (std::ranges::max(meeting.gains) == meeting.gains[i]) / double(meetings.size());
        }
        std::printf("  %-16s %5.0f merit a level: %+6.1f, best for %3.0f\n", sciences[i].name.c_str(),
                    sciences[i].merit / kMore, gain, best);
    }
}

} // namespace

int main(int count, char** words) {
    for (int i = 1; i < count; ++i) measure(std::atoi(words[i]));
}
