// How far luck decides battles, and how far the player does. Armies of the campaign meet usual heroes of
// their level, as many soldiers behind them as it takes. For each map, and for all:
//
//     luck       how many times as many soldiers it takes to win nine fights of ten instead of one
//     losses     how far apart those of the middle half of such victories lie, in points of a hundred
//     order      how many points of chance lie between a good and a bad order of the same heroes
//     blows      in an even battle, skills and stratagems among them
//     undecided  even battles after the last bout, in percent
//
// battle_luck [last map [armies]], from 0; 9 when it isn't said. With a second word it also tells the same of
// each army.
#include "bench/retinues.h"
#include "practice/battles.h"
#include "rules/battle/FightControl.h"
#include "rules/battle/FightTrials.h"

#include <cmath>
#include <cstdio>
#include <numeric>
#include <random>

using namespace practice;

namespace {

constexpr int kFights = 100; // for one chance
constexpr int kSteps = 8;    // of halving

struct Outcome {
    bool isWon = false, isOver = false;
    double lost = 0; // of the attacker's soldiers
    int blows = 0;
};

class Battles {
public:
    Battles(World& world, const Json::Value& attacker, const Json::Value& defender)
        : world_(world), duel_(duelOf(world, attacker, defender)) {}

    Outcome fight(double strength, uint32_t fate) const {
        FightDuel duel = duel_;
        std::mt19937 random(fate);
        for (int& number : duel.randoms) number = int(random() >> 1);
        for (FightTroop& troop : duel.armies[0].troops) {
            if (troop.fid < 0) continue;
            troop.soldiers = troop.maxSoldiers = std::max(1, int(std::lround(troop.soldiers * strength)));
        }
        const double soldiers = double(duel.armies[0].getAliveSoilderNum());
        FightControl control(world_.fightTables);
        control.loadData(duel);
        const auto& armies = control.duelData().armies;
        Outcome outcome;
        std::array<int, 2> turns = {-1, -1};
        for (control.play(); control.isRunning();) {
            control.update(control.getBoutInterval());
            for (size_t side = 0; side < 2; ++side) {
                const int turn = armies[side].turn;
                outcome.blows += turn != std::exchange(turns[side], turn) && turn >= 0 && turn < 9;
            }
        }
        outcome.isWon = armies[1].isDieAll();
        outcome.isOver = outcome.isWon || armies[0].isDieAll();
        outcome.lost = 1 - double(armies[0].getAliveSoilderNum()) / soldiers;
        return outcome;
    }

    double getChance(double strength, int fights = kFights, uint32_t fate = 1) const {
        int won = 0;
        for (int i = 0; i < fights; ++i) won += fight(strength, fate + uint32_t(i)).isWon;
        return luck::getChance(double(won) / fights);
    }

    double findStrength(double chance) const {
        double low = 0.02, high = 50;
        for (int i = 0; i < kSteps + 4; ++i) {
            const double middle = std::sqrt(low * high);
            (getChance(middle) < chance ? low : high) = middle;
        }
        return high;
    }

    // Between the best and the worst of some orders, each tried again with other luck.
    double getWorthOfOrder(double strength) const {
        constexpr int kOrders = 24, kTrials = 20;
        Battles other = *this;
        std::vector<size_t> places;
        for (size_t i = 0; i < 9; ++i) {
            if (duel_.armies[0].troops[i].fid >= 0) places.push_back(i);
        }
        std::vector<std::pair<double, std::vector<size_t>>> orders;
        std::vector<size_t> order = places;
        std::mt19937 random(1);
        const auto stand = [&] {
            for (size_t i = 0; i < places.size(); ++i) {
                FightTroop& troop = other.duel_.armies[0].troops[places[i]];
                troop = duel_.armies[0].troops[order[i]];
                troop.fid = int(places[i]);
            }
        };
        for (int i = 0; i < kOrders; ++i) {
            stand();
            orders.emplace_back(other.getChance(strength, kTrials), order);
            for (size_t left = order.size(); left > 1; --left)
                std::swap(order[left - 1], order[random() % left]);
        }
        const auto [worst, best] = std::ranges::minmax_element(orders);
        order = best->second;
        stand();
        const double most = other.getChance(strength, kFights, 1000);
        order = worst->second;
        stand();
        return most - other.getChance(strength, kFights, 1000);
    }

private:
    World& world_;
    FightDuel duel_;
};

struct Figures {
    int armies = 0;
    double luck = 0, losses = 0, order = 0, blows = 0, undecided = 0; // sums; the first one of logarithms

    void operator+=(const Figures& more) {
        armies += more.armies;
        luck += more.luck;
        losses += more.losses;
        order += more.order;
        blows += more.blows;
        undecided += more.undecided;
    }
    void print(const char* what) const {
        std::printf("%-20s %3d armies: luck %.2f, losses %4.1f, order %2.0f, blows %3.0f, undecided %4.1f\n",
                    what, armies, std::exp(luck / armies), 100 * losses / armies, 100 * order / armies,
                    blows / armies, 100 * undecided / armies);
        std::fflush(stdout);
    }
};

Figures measure(const Battles& battles) {
    const double often = battles.findStrength(0.9), even = battles.findStrength(0.5);
    Figures figures = {.armies = 1, .luck = std::log(often / battles.findStrength(0.1))};
    FightTrials::Record victories;
    victories.fights = kFights;
    for (uint32_t fate = 1; fate <= kFights; ++fate) {
        const Outcome victory = battles.fight(often, fate), usual = battles.fight(even, fate);
        if (victory.isWon) victories.left.push_back(1 - victory.lost);
        figures.blows += double(usual.blows) / kFights;
        figures.undecided += double(!usual.isOver) / kFights;
    }
    victories.won = int(victories.left.size());
    figures.losses = victories.getLeft(0.75) - victories.getLeft(0.25);
    figures.order = battles.getWorthOfOrder(even);
    return figures;
}

} // namespace

int main(int count, char** arguments) {
    constexpr size_t kEach = 2; // armies of a map
    const int last = count > 1 ? std::atoi(arguments[1]) : 9;
    World world({.project = SOURCE_FOLDER});
    Figures all;
    for (int map = 0; map <= last; ++map) {
        const Json::Value& row = world.table("wm_" + std::to_string(map));
        Figures figures;
        for (Json::ArrayIndex place = 1; place + 1 < row["armyDatas"].size(); place += kEach) {
            const Json::Value& army = row["armyDatas"][place];
            const int level = army["lev"].asInt();
            const std::vector<Retinue> retinues = retinuesAt(world, level);
            const Retinue& retinue = retinues[army["id"].asUInt() % retinues.size()];
            const Figures one =
                measure({world, armyOf(world, "", level, retinue), armyOnTheWay(world, army)});
            if (count > 2) one.print(army["nam"].asCString());
            figures += one;
        }
        figures.print(row["name"].asCString());
        all += figures;
    }
    all.print("All");
}
