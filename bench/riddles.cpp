// Looks for companies against which the order of one's heroes decides: who stands as lords usually stand is
// beaten by them, and with the same heroes in the best places he wins. Tries many for each army that is
// named, with lords whom usual_road has written down, and prints the best ones as rows of RIDDLES in
// tools/tables/make_campaign.py: riddles 4003 4008 FILE...
//
// Behind each row stand the chances in both orders, and those of the lord who fares worst in the better one.
// A commander leads men who strike, each of them; behind his row also stand how many times a captain's part
// of the men guards him (GUARDS there), what part of the blows the idlest of his captains strikes, and he
// himself.
#include "bench/retinues.h"
#include "practice/battles.h"
#include "practice/heroes.h"
#include "rules/battle/FightControl.h"
#include "rules/battle/Stratagems.h"

#include <array>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <numeric>
#include <random>
#include <set>
#include <span>
#include <string>
#include <thread>

using namespace practice;

namespace {

constexpr int kTries = 400;     // companies for each army
constexpr double kUsual = 0.25; // the chance of somebody who stands there as always

using Felled = std::array<double, 9>; // by each of the foes, in sum

class Lord { // and the army before him
public:
    Lord(World& world, const Json::Value& own, const Json::Value& foe)
        : world_(world), duel_(duelOf(world, own, foe)) {
        for (const FightTroop& troop : duel_.armies[0].troops) {
            if (troop.fid >= 0) heroes_.push_back(troop);
        }
        for (size_t i = 0; i < heroes_.size(); ++i) usual_.push_back(i);
    }

    double usually(double men, Felled* felled = nullptr) const { return chance(usual_, men, 6, felled); }

    double atBest(double men) const {
        std::vector<size_t> order = usual_;
        std::vector<std::pair<double, std::vector<size_t>>> orders;
        std::mt19937 random(1);
        for (int i = 0; i < 40; ++i) {
            for (size_t left = order.size(); left > 1; --left)
                std::swap(order[left - 1], order[random() % left]);
            orders.emplace_back(chance(order, men, 3), order);
        }
        std::ranges::sort(orders, std::greater());
        double best = 0;
        for (int i = 0; i < 4; ++i) best = std::max(best, chance(orders[size_t(i)].second, men, 12));
        return best;
    }

private:
    double chance(const std::vector<size_t>& order, double men, int fights, Felled* felled = nullptr) const {
        FightDuel duel = duel_;
        for (size_t i = 0; i < order.size(); ++i) {
            FightTroop& troop = duel.armies[0].troops[size_t(heroes_[i].fid)];
            troop = heroes_[order[i]];
            troop.fid = heroes_[i].fid;
        }
        for (FightTroop& troop : duel.armies[1].troops)
            troop.soldiers = troop.maxSoldiers = int(std::lround(troop.soldiers * men));
        int won = 0;
        for (int fate = 1; fate <= fights; ++fate) {
            std::mt19937 random(uint32_t(fate) + 77);
            for (int& number : duel.randoms) number = int(random() >> 1);
            FightControl control(world_.fightTables);
            control.loadData(duel);
            control.replay();
            won += control.duelData().armies[1].isDieAll();
            for (size_t place = 0; felled && place < felled->size(); ++place)
                (*felled)[place] += control.duelData().armies[1].troops[place].felled;
        }
        return double(won) / fights;
    }

    World& world_;
    FightDuel duel_;
    std::vector<FightTroop> heroes_;
    std::vector<size_t> usual_;
};

struct Company {
    std::vector<int> captains;
    int men = 0, strike = 0, guard = 1;
    double usually = 0, atBest = 0, atWorst = 1;
    double idlest = 1, leader = 0; // parts of all that they fell
};

Company measure(World& world, Json::Value row, const std::vector<Json::Value>& own, Company company) {
    row["captains"].clear();
    for (const int captain : company.captains) row["captains"].append(captain);
    if (row["type"] == kCommander)
        row["guard"] = company.guard;
    else
        row["leaderGeneralRawId"] = company.captains[0];
    row["strike"] = company.strike;
    const Json::Value foe = armyOnTheWay(world, row);
    std::vector<Lord> lords;
    for (const Json::Value& army : own) lords.emplace_back(world, army, foe);
    const auto usually = [&](double men) {
        double sum = 0;
        for (const Lord& lord : lords) sum += lord.usually(men);
        return sum / double(lords.size());
    };
    double low = 0.1, high = 10;
    for (int i = 0; i < 7; ++i) {
        const double middle = std::sqrt(low * high);
        (usually(middle) > kUsual ? low : high) = middle;
    }
    company.men = int(std::lround(row["men"].asInt() * high));
    company.usually = usually(high);
    Felled felled{};
    for (const Lord& lord : lords) lord.usually(high, &felled);
    const double all = std::max(1.0, std::accumulate(felled.begin(), felled.end(), 0.0));
    for (const Json::Value& troop : foe["trd"]) {
        const double part = felled[troop["fid"].asUInt()] / all;
        if (troop["gid"] == row["leaderGeneralRawId"])
            company.leader = part;
        else
            company.idlest = std::min(company.idlest, part);
    }
    for (const Lord& lord : lords) {
        const double best = lord.atBest(high);
        company.atBest += best / double(lords.size());
        company.atWorst = std::min(company.atWorst, best);
    }
    return company;
}

bool strikes(World& world, int captain) {
    const FightSoldier& soldier = world.fightTables.hero(captain).soldier;
    const int act = soldier.actionEffectType;
    return !stratagems::isScholar(soldier) ||
           (act != stratagems::kConfuse && (act < stratagems::kCheer || act > stratagems::kGreatHeal));
}

// Whom one can meet at that level, each with a face of his own; round a commander only who strikes.
std::vector<int> gather(World& world, int level, int commander, size_t count, std::mt19937& random) {
    constexpr int kFirst = 101, kLast = 193;
    std::vector<int> captains;
    std::set<int> faces;
    if (commander) captains.push_back(commander);
    while (captains.size() < count) {
        const int captain = kFirst + int(random() % (kLast - kFirst + 1));
        const Json::Value& row = world.table("gen_" + std::to_string(captain));
        const bool isKnown = std::max(level, 25) >= 25 * (row["Lever"].asInt() - 2);
        if (commander && !strikes(world, captain)) continue;
        if (isKnown && faces.insert(row["headId"].asInt()).second) captains.push_back(captain);
    }
    std::swap(captains.front(), captains[random() % count]);
    return captains;
}

} // namespace

int main(int count, char** words) {
    struct Army {
        Json::Value row;
        std::vector<Json::Value> lords = {};
        std::vector<Company> found = std::vector<Company>(kTries);
    };
    World tables({.project = SOURCE_FOLDER});
    std::vector<Army> armies;
    for (int i = 1; i < count; ++i) {
        if (const int id = std::atoi(words[i])) {
            for (const Json::Value& row : tables.table("wm_" + std::to_string(id / 1000 - 1))["armyDatas"]) {
                if (row["id"] == id) armies.push_back({row});
            }
            continue;
        }
        std::ifstream file(words[i]);
        for (std::string line; std::getline(file, line);) {
            const Json::Value entry = parseJson(line);
            for (Army& army : armies) {
                if (entry["army"] == army.row["id"]) army.lords.push_back(entry["own"]);
            }
        }
    }
    std::erase_if(armies, [](const Army& army) { return army.lords.empty(); });
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (std::jthread& worker : workers) {
        worker = std::jthread([&] {
            World world({.project = SOURCE_FOLDER});
            for (size_t i = next++; i < armies.size() * kTries; i = next++) {
                Army& army = armies[i / kTries];
                std::mt19937 random(unsigned(army.row["id"].asInt() * kTries) + unsigned(i % kTries));
                Company company;
                const bool isCommander = army.row["type"] == kCommander;
                const int commander = isCommander ? army.row["leaderGeneralRawId"].asInt() : 0;
                company.captains =
                    gather(world, army.row["lev"].asInt(), commander, 4 + random() % 3, random);
                if (isCommander) company.guard = 1 + int(random() % 3);
                company.strike = 60 + 40 * int(random() % 5);
                army.found[i % kTries] = measure(world, army.row, army.lords, company);
            }
        });
    }
    workers.clear();
    for (Army& army : armies) {
        const bool isCommander = army.row["type"] == kCommander;
        std::ranges::sort(army.found, std::greater(), [&](const Company& found) {
            constexpr double kBusy = 0.08, kFelt = 0.25; // each of his captains, and he
            const double idle =
                std::max(0.0, kBusy - found.idlest) * 10 + std::max(0.0, kFelt - found.leader) * 2;
            return found.atBest + 2 * found.atWorst - found.usually - (isCommander ? idle : 0);
        });
        for (const Company& best : std::span(army.found).first(8)) {
            std::printf("%d | %d | %d | ", army.row["id"].asInt(), best.men, best.strike);
            for (const int captain : best.captains)
                std::printf("%s%d", captain == best.captains[0] ? "" : ", ", captain);
            std::printf(" | usually %.2f, at best %.2f, one %.2f", best.usually, best.atBest, best.atWorst);
            if (isCommander)
                std::printf("; guard %d, idlest %.2f, he %.2f", best.guard, best.idlest, best.leader);
            std::puts("");
        }
    }
}
