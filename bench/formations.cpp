// Which formation is the best one against whom? Usual lords fight the armies of the campaign's road in all
// eight, their heroes in the best order that each has for them, as many men behind them as win every second
// battle in the Diamond. The sciences in tools/tables/make_heroes.py say what comes out.
//
//     formations        with five heroes
//     formations 4      with fewer, in the places that open first
//     formations 4 2 10 only against armies of the second to the tenth map
#include "bench/often.h"
#include "bench/retinues.h"
#include "practice/battles.h"
#include "rules/ModelScienceDefine.h"

#include <atomic>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <thread>

using namespace practice;
using Formations = ModelFormationDefine;

namespace {

// Measures how often each formation wins against each kind of foe. The main thread groups the
// armies by kind and picks a sample; worker threads then take one army at a time, find the
// strength at which formation 0 wins about half its battles, and let all formations fight with
// that same strength. Field does the fighting and looks for the best order of the heroes. Once the
// workers have ended, the chances are averaged by kind and printed as a table.
constexpr int kTries = 8, kFights = 200; // of each order, and of the best one
constexpr int kArmies = 40, kLords = 3;  // for each kind of foe

// Goes through the opening levels from low to high and stops adding once each hero has a place, so
// fewer heroes get the places that open first. Within a level, lower places come first.
std::vector<int> placesOf(int formation, size_t heroes) { // as they open
    std::vector<int> places;
    for (const int level : {1, 2, 5, 10}) {
        for (int place = 0; place < Formations::PLACES; ++place) {
            if (Formations::GRID_OPEN_LEVEL[formation][place] == level && places.size() < heroes)
                places.push_back(place);
        }
    }
    return places;
}

// One own army against one foe, to be refought in many line-ups. duel_ stays as it was built: each
// trial changes a copy. The World is held by reference and must outlive the Field.
class Field {
public:
    Field(World& world, const Json::Value& own, const Json::Value& foe)
        : world_(world), duel_(duelOf(world, own, foe)) {
        for (const FightTroop& troop : duel_.armies[0].troops) {
            if (troop.fid >= 0) heroes_.push_back(troop);
        }
    }

    // The chance of their best order in these places.
    double fightBest(const std::vector<int>& places, double strength, int tries = kTries,
                     int fights = kFights) const {
        std::vector<int> order = places, best;
        // next_permutation reports the end after the last order in ascending sequence, so only a
        // sorted start visits them all: 120 orders for five heroes.
        std::ranges::sort(order);
        double most = -1;
        do {
            const double chance = fight(order, strength, 1, tries);
            if (chance <= most) continue;
            most = chance;
            best = order;
        } while (std::ranges::next_permutation(order).found);
        // The highest of many short trials is partly luck, so the winner fights again, longer and
        // with another fate, and only that result is returned.
        return fight(best, strength, 1000, fights);
    }

private:
    double fight(const std::vector<int>& places, double strength, uint32_t fate, int times) const {
        FightDuel duel = duel_;
        // Empties all places first, or heroes would also remain where the duel had put them.
        for (FightTroop& troop : duel.armies[0].troops) troop = {};
        for (size_t i = 0; i < places.size(); ++i) {
            FightTroop& troop = duel.armies[0].troops[size_t(places[i])];
            // Hero i goes to places[i], so there may be no more places than heroes. His fid has to
            // follow him to the new place.
            troop = heroes_[i];
            troop.fid = places[i];
            // Never below one man, however small the strength: 100 men at 0.1 become 10, and 3 men
            // become 1 instead of 0.
            troop.soldiers = troop.maxSoldiers = std::max(1, int(std::lround(troop.soldiers * strength)));
        }
        double lead = 0; // in sum
        const auto look = [&](const FightDuel& end) {
            lead += double(end.armies[0].getAliveSoilderNum() - end.armies[1].getAliveSoilderNum()) /
                    double(duel.armies[0].getAliveSoilderNum());
        };
        const double won = fightOften(world_.fightTables, duel, times, look, fate);
        // Few fights often end in equal chances. The average lead then decides: 4 wins of 8 with a
        // lead of 0.3 give 0.503. Longer series return the bare chance, which the search for half
        // the battles relies on.
        return times <= kTries ? won + 0.01 * lead / times : won; // to tell orders apart
    }

    World& world_;
    FightDuel duel_;
    std::vector<FightTroop> heroes_;
};

// The soldiers whom most of its captains lead.
std::string kindOf(World& world, const Json::Value& row) {
    std::map<std::string, int> count;
    for (const Json::Value& captain : row["captains"])
        ++count[world.table("gen_" + std::to_string(captain.asInt()))["arms"].asString()];
    // On a tie the kind that comes first in the alphabet wins, since the map is sorted and
    // max_element keeps the first.
    return std::ranges::max_element(count, {}, [](const auto& kind) { return kind.second; })->first;
}

} // namespace

int main(int count, char** words) {
    const auto number = [&](int place, int usual) { return count > place ? std::atoi(words[place]) : usual; };
    const size_t heroes = size_t(number(1, 5));
    // Maps are counted from 1 on the command line and from 0 in the tables: "2 10" reads wm_1 to
    // wm_9. Without a last map, the first missing table ends the loop.
    const int first = number(2, 2) - 1, last = number(3, 99) - 1;
    World world({.project = SOURCE_FOLDER});
    std::map<std::string, std::vector<Json::Value>> foes;
    for (int map = first; map <= last && !world.table("wm_" + std::to_string(map)).isNull(); ++map) {
        for (const Json::Value& row : world.table("wm_" + std::to_string(map))["armyDatas"]) {
            if (row["type"] != 3) foes[kindOf(world, row)].push_back(row);
        }
    }
    std::vector<std::pair<std::string, Json::Value>> all;
    for (const auto& [kind, rows] : foes) {
        // Spreads the sample over the rows: 95 rows give a step of 2, so rows 0 to 78 are taken.
        // Up to 79 rows the step is 1 and the first 40 are taken.
        const size_t step = std::max<size_t>(1, rows.size() / kArmies);
        for (size_t i = 0; i < rows.size() && i / step < kArmies; i += step) all.emplace_back(kind, rows[i]);
    }
    std::vector<std::array<double, Formations::COUNT>> chances(all.size());
    // Hands each index to exactly one worker. As a worker writes only to chances[i] of its own
    // index, the results need no lock.
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (std::jthread& worker : workers) {
        worker = std::jthread([&] {
            // Each worker has its own World, so the threads do not share the one in main.
            World own({.project = SOURCE_FOLDER});
            for (size_t i = next++; i < all.size(); i = next++) {
                const Json::Value& row = all[i].second;
                const Json::Value foe = armyOnTheWay(own, row);
                const std::vector<Retinue> retinues = retinuesAt(own, row["lev"].asInt());
                // Counted, because the stride can yield more than kLords: 7 retinues give a stride
                // of 2 and the lords 0, 2, 4 and 6.
                int lords = 0;
                for (size_t lord = 0; lord < retinues.size();
                     lord += std::max<size_t>(1, retinues.size() / kLords)) {
                    Retinue led = retinues[lord];
                    led.resize(std::min(led.size(), heroes));
                    const Field field(own, armyOf(own, "", row["lev"].asInt(), led, 100), foe);
                    double low = 0.1, high = 20;
                    // Halves the range by ratio, not by difference: the first middle is the root
                    // of 0.1 * 20, about 1.41. After seven steps low and high are within about 4
                    // percent of each other. If no trial reaches half the wins, high stays at 20.
                    for (int step = 0; step < 7; ++step) {
                        const double middle = std::sqrt(low * high);
                        (field.fightBest(placesOf(0, led.size()), middle, 1, 40) < 0.5 ? low : high) = middle;
                    }
                    for (int formation = 0; formation < Formations::COUNT; ++formation)
                        chances[i][size_t(formation)] +=
                            field.fightBest(placesOf(formation, led.size()), high);
                    ++lords;
                }
                for (double& chance : chances[i]) chance /= lords;
            }
        });
    }
    // Destroying a jthread joins it, so all chances are complete before they are read below.
    workers.clear();
    std::printf("%-18s", "wins in percent");
    for (const int science : Formations::REFERENCE_SCIENCE_ID)
        std::printf("%13s", world.table("sc_" + std::to_string(science))["name"].asCString());
    for (const auto& [kind, rows] : foes) {
        std::printf("\n%-18s", kind.c_str());
        for (size_t formation = 0; formation < Formations::COUNT; ++formation) {
            double sum = 0;
            int armies = 0;
            for (size_t i = 0; i < all.size(); ++i) {
                if (all[i].first != kind) continue;
                sum += chances[i][formation];
                ++armies;
            }
            std::printf("%13.0f", 100 * sum / armies);
        }
    }
    std::printf("\n");
}
