// What helps against an army on the campaign's road? Here the heroes of usual lords, and of two beginners on
// their first evening, fight it in every order, as many men behind them as make that an even battle: which
// place brings most to which kind of hero? No player is told: for many a lord it is another one.
//
//     scout             all armies from the second map on
//     scout 2005        says more about one
//     scout map 2       what the armies of a map, from 0, cost a lord who is as strong as he should be, and
//                       stands as that has shown, or doesn't
//     scout forecast    whether nine victories of ten cost as many men as the game foretells, and how many
//                       battles are won that it foretold
#include "bench/retinues.h"
#include "practice/battles.h"
#include "rules/battle/FightControl.h"
#include "rules/battle/FightRanks.h"
#include "rules/battle/FightTrials.h"
#include "rules/battle/Stratagems.h"
#include "tests/players/beginner.h"

#include <atomic>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <numeric>
#include <random>
#include <string>
#include <thread>

using namespace practice;

namespace {

constexpr int kFirstMap = 1;
constexpr int kFights = 8; // of each order

// Gives the word for a hero that advice is keyed by. Scholars are sorted out first, so one whose
// skill reaches the last of a row is still no bowman. Helpers are found by a range, which relies
// on the order of the constants from kCheer to kGreatHeal.
const char* kindOf(const FightHero& hero) {
    const FightSoldier& soldier = hero.soldier;
    if (stratagems::isScholar(soldier))
        return soldier.actionEffectType >= stratagems::kCheer &&
                       soldier.actionEffectType <= stratagems::kGreatHeal
                   ? "helper"
                   : "planner";
    if (soldier.actionEffectRangeType == ranks::kLastOfRow) return "bowman";
    return soldier.soldierClass == 2 ? "rider" : "foot";
}

// Places other than 1, 4 and 7 share one name, so that advice doesn't tell one wing from another.
const char* nameOf(int place) { // of the cross, which every lord knows
    return place == 1 ? "front" : place == 4 ? "middle" : place == 7 ? "back" : "wing";
}

struct Sum {
    double won = 0, lost = 0; // battles, and the part of his men that fell
    int battles = 0;
    void operator+=(const Sum& more) {
        won += more.won;
        lost += more.lost;
        battles += more.battles;
    }
    // An empty sum gives 0 here instead of dividing by zero.
    double chance() const { return won / std::max(1, battles); }
    double losses() const { return lost / std::max(1, battles); }
};

// What one piece of advice, such as "bowman back", did for the lords who could try it. gain is a
// sum over lords, which bestOf divides; least starts at 1, as no difference of two chances is
// greater. with and without pool the battles of orders that follow it and of those that don't.
struct Advice {
    int lords = 0; // who have such a hero
    double gain = 0, least = 1;
    Sum with, without;
};
using Advices = std::map<std::string, Advice>;

// One lord's heroes against one army. heroes_ keeps them as they came, with their own places in
// fid, and fight() lines them up anew in a copy of duel_. The world is held by reference and has
// to outlive the field.
class Field {
public:
    Field(World& world, const Json::Value& attacker, const Json::Value& defender)
        : world_(world), duel_(duelOf(world, attacker, defender)) {
        for (const FightTroop& troop : duel_.armies[0].troops) {
            if (troop.fid >= 0) heroes_.push_back(troop);
        }
    }

    void advise(Advices& advices, bool isEven) {
        std::vector<size_t> order(heroes_.size());
        std::iota(order.begin(), order.end(), 0);
        std::mt19937 random(1);
        // high becomes the factor on his men for the orders below. The geometric mean halves the
        // range on a logarithmic scale: the first try is 1, and after ten steps low and high are
        // less than one percent apart. Without isEven there is no search, and he keeps the men he
        // has.
        double low = 0.02, high = isEven ? 50 : 1;
        for (int i = 0; isEven && i < 10; ++i) {
            const double middle = std::sqrt(low * high);
            Sum sum;
            for (uint32_t fate = 1; fate <= 60; ++fate) {
                // Shuffled before each battle, so that the men are even for the average order and
                // not for one that happens to be good or bad.
                for (size_t left = order.size(); left > 1; --left)
                    std::swap(order[left - 1], order[random() % left]);
                sum += fight(order, middle, fate, 1);
            }
            (sum.chance() < 0.5 ? low : high) = middle;
        }
        // next_permutation goes through all orders only when it starts from the sorted one. Five
        // heroes have 120.
        std::ranges::sort(order);
        std::map<std::string, std::array<Sum, 2>> sums;
        std::vector<std::pair<std::vector<std::string>, Sum>> orders;
        do {
            auto& [places, sum] = orders.emplace_back();
            // Hero order[i] stands where hero i came from, and the label names both, such as "foot
            // front".
            for (size_t i = 0; i < order.size(); ++i)
                places.push_back(kindOf(heroes_[order[i]].hero()) + std::string(" ") +
                                 nameOf(heroes_[i].fid));
            // Who stands where, and where two of them do.
            const size_t heroes = places.size();
            // Only labels of single heroes are paired, hence the size taken beforehand. Comparing
            // with < gives a pair one spelling, "bowman back, foot front", and makes none of two
            // equal labels.
            for (size_t i = 0; i < heroes; ++i) {
                for (size_t other = 0; other < heroes; ++other) {
                    if (places[i] < places[other]) places.push_back(places[i] + ", " + places[other]);
                }
            }
            for (const std::string& place : places) sums[place];
            // Each order meets the same eight fates, 1000 to 1007, so that a difference comes from
            // who stands where and not from other luck. The search above used 1 to 60.
            sum = fight(order, high, 1000, kFights);
        } while (std::ranges::next_permutation(order).found);
        for (auto& [advice, sides] : sums) {
            // Side 1 takes the orders that follow the advice, side 0 the rest. Two heroes of a
            // kind can give the same label twice in one order, which must still count once.
            for (const auto& [places, sum] : orders) sides[std::ranges::count(places, advice) > 0] += sum;
            // If his heroes are all foot, "foot front" holds in every order, and there is nothing
            // to compare it with.
            if (!sides[0].battles) continue;
            Advice& known = advices[advice];
            const double gain = sides[1].chance() - sides[0].chance();
            ++known.lords;
            known.gain += gain;
            known.least = std::min(known.least, gain);
            known.without += sides[0];
            known.with += sides[1];
        }
    }

private:
    Sum fight(const std::vector<size_t>& order, double strength, uint32_t fate, int times) const {
        FightDuel duel = duel_;
        for (size_t i = 0; i < order.size(); ++i) {
            const int place = heroes_[i].fid;
            // A place is also the index among the troops. The copied hero brings his old place
            // along, so fid has to be set again.
            FightTroop& troop = duel.armies[0].troops[size_t(place)];
            troop = heroes_[order[i]];
            troop.fid = place;
            // maxSoldiers follows, so that the ranks count as full. One man at least remains: 20
            // men times 0.02 would round to 0.
            troop.soldiers = troop.maxSoldiers = std::max(1, int(std::lround(troop.soldiers * strength)));
        }
        const double men = double(duel.armies[0].getAliveSoilderNum());
        Sum sum{.battles = times};
        for (int i = 0; i < times; ++i) {
            std::mt19937 random(fate + uint32_t(i));
            // Dropping one of the 32 bits keeps the number from turning negative as an int.
            for (int& number : duel.randoms) number = int(random() >> 1);
            FightControl control(world_.fightTables);
            control.loadData(duel);
            control.replay();
            // Won means that none of the foes is left; any other end adds nothing.
            sum.won += control.duelData().armies[1].isDieAll();
            sum.lost += 1 - double(control.duelData().armies[0].getAliveSoilderNum()) / men;
        }
        return sum;
    }

    World& world_;
    FightDuel duel_;
    std::vector<FightTroop> heroes_;
};

// Whom beginners lead on the second map.
std::vector<Json::Value> beginners() {
    // Both manners are looked at after 30, 45 and 65 minutes of play, which gives six armies.
    // Clock and seed are fixed, so that runs can be compared.
    std::vector<Json::Value> armies;
    for (const auto manner : {Beginner::Manner::Diligent, Beginner::Manner::HalfDiligent}) {
        practice::Server server(
            {.start = kNoon, .hour = 18, .clock = [] { return int64_t(1'800'000'000); }, .seed = 3});
        Beginner player(server, "Zhao", manner);
        for (const int minutes : {30, 15, 20}) {
            player.play(minutes);
            armies.push_back(player.army());
        }
    }
    return armies;
}

// With ranks 0 the men of each lord are scaled until the battle is even. Otherwise he fights with
// just the ranks given. The advice of all lords adds up in one map.
Advices adviceAgainst(World& world, const Json::Value& row, const std::vector<Json::Value>& beginners,
                      double ranks = 0) {
    const Army foe = armyOnTheWay(world, row);
    Advices advices;
    for (const Retinue& retinue : retinuesAt(world, row["lev"].asInt())) {
        Army own = armyOf(world, "", row["lev"].asInt(), retinue, ranks > 0 ? int(std::lround(ranks)) : 100);
        for (size_t i = 0; i < own.troops.size(); ++i) own.troops[i].place = kCross[i];
        Field(world, own, foe).advise(advices, ranks == 0);
    }
    // The thousands of an id tell the map: 2005 / 1000 is 2. Beginners join only there, and only
    // for even battles.
    if (ranks == 0 && row["id"].asInt() / 1000 == kFirstMap + 1) {
        for (const Json::Value& own : beginners) Field(world, own, foe).advise(advices, ranks == 0);
    }
    return advices;
}

// Most lords must be able to follow it. Against picked men one place is not enough.
std::string bestOf(const Advices& advices, bool isForTwo) {
    int lords = 0;
    for (const auto& [name, advice] : advices) lords = std::max(lords, advice.lords);
    std::string best;
    double most = 0;
    for (const auto& [name, advice] : advices) {
        // The mean gain, lessened by the root of the share of lords who can follow: 0.20 for half
        // of them weighs 0.14 and loses to 0.15 for all. As most starts at 0, advice that doesn't
        // help is passed over, and the name can stay empty.
        const double worth = advice.gain / advice.lords * std::sqrt(double(advice.lords) / lords);
        // A comma in the name marks advice for two heroes.
        if ((name.find(',') != name.npos) != isForTwo || advice.lords * 2 < lords || worth <= most) continue;
        best = name;
        most = worth;
    }
    return best;
}

void tell(const std::string& name, const Advice& advice) {
    // The last number is the gain of the lord whom it helped least, in points; below zero it
    // harmed him.
    std::printf(
        "%-15s %2d lords: %2.0f%% instead of %2.0f%%, losses %2.0f%% instead of %2.0f%%, at least %+3.0f\n",
        name.c_str(), advice.lords, 100 * advice.with.chance(), 100 * advice.without.chance(),
        100 * advice.with.losses(), 100 * advice.without.losses(), 100 * advice.least);
}

// By how sure he is to win: battles won, foretold and real, and victories that kept to the foretold losses.
void testForecasts(World& world) {
    constexpr int kFresh = 200;
    // The battles that test a forecast have the fates from here to 50,000,199, the same for each
    // order.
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
            // Percent of the ranks usual at this level, spread widely so that poor chances and
            // good ones both come up.
            for (const int percent : {60, 80, 100, 130, 180}) {
                Army own = armyOf(world, "", level, retinuesAt(world, level)[0],
                                  int(std::lround(percent / 100.0 * ranksAt(level))));
                for (size_t i = 0; i < own.troops.size(); ++i) own.troops[i].place = kCross[i];
                const Army foe = armyOnTheWay(world, row);
                FightTrials trials(world.fightTables, duelOf(world, own, foe), 0);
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
                    if (battle.grade < 1) continue;
                    const double lost = battle.report["al"].asDouble() / double(countSoldiers(own));
                    // In tenths of his men, like the forecast: 250 fallen of 1000 are 2.5, which
                    // keeps to a forecast of 2 to 4. A loss below zero counts as none here, while
                    // sum.lost takes it as it is.
                    const double fallen = 10 * std::max(0.0, lost);
                    ++sum.victories;
                    sum.kept += fallen >= least && fallen <= most;
                    sum.fewer += fallen < least;
                    sum.middle += (least + most) / 2.0;
                    sum.lost += 10 * lost;
                }
                // Worked out again after each order, on the same scale of ten as chance: 900
                // victories in 5 orders of 200 battles are 9.0.
                sum.won = 10.0 * sum.victories / (sum.orders * kFresh);
            }
        }
    }
    for (const auto& [chance, sum] : rows) {
        const double all = std::max(1, sum.victories);
        std::printf("%2d of 10: %3d orders won %4.1f; of the victories %3.0f%% kept to the losses, %2.0f%% "
                    "cost less; foretold %.1f of 10 men, fallen %.1f\n",
                    chance, sum.orders, sum.won, 100 * sum.kept / all, 100 * sum.fewer / all,
                    sum.middle / all, sum.lost / all);
    }
}

} // namespace

int main(int count, char** words) {
    // Has to come before the number is read: atoi would make 0 of this word, and 0 stands for all
    // armies.
    if (count == 2 && words[1] == std::string("forecast")) {
        World world({.project = SOURCE_FOLDER});
        testForecasts(world);
        return 0;
    }
    const std::string what = count > 2 ? words[1] : "";
    const int only = count == 2 ? std::atoi(words[1]) : 0, onlyMap = what == "map" ? std::atoi(words[2]) : -1;
    World world({.project = SOURCE_FOLDER});
    std::vector<Json::Value> road;
    for (int map = kFirstMap; !world.table("wm_" + std::to_string(map)).isNull(); ++map) {
        for (const Json::Value& row : world.table("wm_" + std::to_string(map))["armyDatas"]) {
            const int id = row["id"].asInt();
            if (row["type"] != kLegion && (!only || id == only) && (onlyMap < 0 || onlyMap == map))
                road.push_back(row);
        }
    }
    // adviceAgainst uses them only against ids in the two thousands, so a later map is scouted
    // without playing their evenings.
    const std::vector<Json::Value> newcomers = onlyMap > kFirstMap ? std::vector<Json::Value>() : beginners();
    std::vector<Advices> found(road.size()), usual(road.size());
    // Hands each index to one worker, who alone writes found and usual there. Both have their full
    // size beforehand, so no lock is needed.
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (std::jthread& worker : workers) {
        worker = std::jthread([&] {
            constexpr double kReserve = 1.8; // nobody attacks when it is even
            World own({.project = SOURCE_FOLDER});
            for (size_t i = next++; i < road.size(); i = next++) {
                found[i] = adviceAgainst(own, road[i], newcomers);
                if (onlyMap >= 0)
                    usual[i] = adviceAgainst(own, road[i], {}, kReserve * ranksAt(road[i]["lev"].asInt()));
            }
        });
    }
    // Destroying a jthread waits for its end. Until then the results are still being written.
    workers.clear();
    if (only) {
        for (const auto& [name, advice] : found.at(0)) tell(name, advice);
        return 0;
    }
    for (size_t i = 0; i < road.size(); ++i) {
        const std::string best = bestOf(found[i], road[i]["type"] != kOrdinary);
        std::printf("%d type %d %-30s ", road[i]["id"].asInt(), road[i]["type"].asInt(),
                    road[i]["nam"].asCString());
        // The advice was chosen in even battles. From map 2 on, its figures are those of the lord
        // with kReserve times the usual ranks.
        tell(best, (onlyMap <= kFirstMap ? found : usual)[i][best]);
    }
}
