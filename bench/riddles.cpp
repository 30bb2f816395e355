// Looks for companies that ask something of a lord: as he stands he is beaten by them, and with the right
// answer he wins. Tries many for each army that is named, with lords whom usual_road has written down, and
// prints the best ones as rows of RIDDLES in tools/tables/campaign_armies.py: riddles 4003 formation 4008
// heroes 4013 FILE...
//
// A word says what the answer to the armies behind it shall be: "places", as in the beginning, for the same
// heroes in another order; "formation" or "heroes" where no order of them is enough.
//
// Where places are the answer, an army gets as many men as make it one for most of the lords: name those who
// come early and late. The company that stands there now is tried, too, and marked "now".
//
// Behind each row stand the chances without the answer and with it, and those of the lord who fares worst
// with it. A commander leads men who strike, each of them; behind his row also stand how many times a
// captain's part of the men guards him (GUARDS there), what part of the blows the idlest of his captains
// strikes, and he himself.
#include "bench/answers.h"
#include "bench/often.h"
#include "rules/CampaignRules.h"
#include "rules/battle/Stratagems.h"

#include <array>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <numeric>
#include <random>
#include <set>
#include <span>
#include <string>
#include <thread>
#include <tuple>

using namespace practice;

namespace {

constexpr int kTries = 40;          // companies for each army
constexpr double kUsual = 0.25;     // the chance of somebody without the answer
constexpr double kPromising = 0.75; // with the answer; no other company is tried with all lords

using Felled = std::array<double, 9>; // by each of the foes, in sum

class Lord { // and the army before him
public:
    Lord(World& world, const Comer& lord, const Json::Value& foe)
        : world_(world), choices_(world, lord), duel_(duelOf(world, lord.own, foe)) {}

    double usually(double men, Felled* felled = nullptr) const { return chance(against(men), felled); }

    double without(Change answer, double men) const {
        return answer == Change::Places ? usually(men) : choices_.getChance(against(men), Change::Places);
    }
    double with(Change answer, double men) const { return choices_.getChance(against(men), answer); }

private:
    FightDuel against(double men) const {
        FightDuel duel = duel_;
        for (FightTroop& troop : duel.armies[1].troops)
            troop.soldiers = troop.maxSoldiers = int(std::lround(troop.soldiers * men));
        return duel;
    }

    double chance(const FightDuel& duel, Felled* felled) const {
        constexpr int kFights = 12;
        const auto look = [=](const FightDuel& end) {
            for (size_t place = 0; felled && place < felled->size(); ++place)
                (*felled)[place] += end.armies[1].troops[place].felled;
        };
        return fightOften(world_.fightTables, duel, kFights, look, 78);
    }

    World& world_;
    Choices choices_;
    FightDuel duel_;
};

struct Company {
    std::vector<int> captains;
    int men = 0, strike = 0, guard = 1;
    double without = 1, with = 0, atWorst = 0, otherwise = 0;
    double worth = -10;            // as a riddle
    double idlest = 1, leader = 0; // parts of all that they fell
};

// How many times as many men an army needs to win three of four battles against a lord who stands as he
// always does, and against the same heroes in better places.
struct Bounds {
    double stands = 0, ordered = 0;
};

Bounds boundsOf(const Lord& lord) {
    constexpr double kMostWorth = 3; // of better places
    const auto find = [](double low, double high, int steps, const auto& isWon) {
        for (int i = 0; i < steps; ++i) {
            const double middle = std::sqrt(low * high);
            (isWon(middle) ? low : high) = middle;
        }
        return std::sqrt(low * high);
    };
    const double stands = find(0.1, 10, 7, [&](double men) { return lord.usually(men) > kUsual; });
    return {stands, find(stands, stands * kMostWorth, 5,
                         [&](double men) { return lord.with(Change::Places, men) >= kPromising; })};
}

// So many that most lords need better places, and nobody more than a step of strength besides. And how well
// the company does that.
std::pair<double, double> menForAll(const std::vector<Lord>& lords) {
    constexpr double kStep = 1.25, kRiddle = 3, kAfterStep = 2.4, kWall = -1, kClear = 1.5;
    std::vector<Bounds> bounds;
    double clear = 0;
    for (const Lord& lord : lords) {
        bounds.push_back(boundsOf(lord));
        clear += kClear * std::log(bounds.back().ordered / bounds.back().stands);
    }
    std::pair<double, double> best = {1, -10};
    for (const Bounds& one : bounds) {
        for (const double men : {one.ordered, one.ordered * kStep}) {
            double worth = clear;
            for (const auto& [stands, ordered] : bounds)
                worth += stands >= men            ? 0
                         : ordered >= men         ? kRiddle
                         : ordered * kStep >= men ? kAfterStep
                                                  : kWall;
            worth /= double(lords.size());
            if (worth > best.second) best = {men, worth};
        }
    }
    return best;
}

Company measure(World& world, Json::Value row, const std::vector<Comer>& comers, Change answer,
                Company company) {
    row["captains"].clear();
    for (const int captain : company.captains) row["captains"].append(captain);
    if (row["type"] == kCommander)
        row["guard"] = company.guard;
    else
        row["leaderGeneralRawId"] = company.captains[0];
    row["strike"] = company.strike;
    const Json::Value foe = armyOnTheWay(world, row);
    std::vector<Lord> lords;
    for (const Comer& comer : comers) lords.emplace_back(world, comer, foe);
    double low = 0.1, high = 10;
    if (answer == Change::Places) {
        std::tie(high, company.worth) = menForAll(lords);
    } else {
        for (int i = 0; i < 7; ++i) {
            const double middle = std::sqrt(low * high);
            (lords[0].without(answer, middle) > kUsual ? low : high) = middle;
        }
        if (lords[0].with(answer, high) < kPromising) return company;
    }
    company.men = int(std::lround(row["men"].asInt() * high));
    company.without = 0;
    company.atWorst = 1;
    Felled felled{};
    for (const Lord& lord : lords) {
        const double best = lord.with(answer, high);
        company.with += best / double(lords.size());
        company.without += lord.without(answer, high) / double(lords.size());
        company.atWorst = std::min(company.atWorst, best);
        if (answer != Change::Places) {
            const Change other = answer == Change::Heroes ? Change::Formation : Change::Heroes;
            company.otherwise += lord.with(other, high) / double(lords.size());
        }
        lord.usually(high, &felled);
    }
    if (answer != Change::Places)
        company.worth = company.with + 2 * company.atWorst - company.without - company.otherwise;
    const double all = std::max(1.0, std::accumulate(felled.begin(), felled.end(), 0.0));
    for (const Json::Value& troop : foe["trd"]) {
        const double part = felled[troop["fid"].asUInt()] / all;
        if (troop["gid"] == row["leaderGeneralRawId"])
            company.leader = part;
        else
            company.idlest = std::min(company.idlest, part);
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
        Change answer;
        std::vector<Comer> lords = {};
        std::vector<Company> found = std::vector<Company>(kTries);
    };
    World tables({.project = SOURCE_FOLDER});
    std::vector<Army> armies;
    std::map<int, std::vector<Comer>> lords;
    Change answer = Change::Places;
    const std::map<std::string, Change> answers = {
        {"places", Change::Places}, {"formation", Change::Formation}, {"heroes", Change::Heroes}};
    for (int i = 1; i < count; ++i) {
        if (const auto named = answers.find(words[i]); named != answers.end()) {
            answer = named->second;
            continue;
        }
        if (const int id = std::atoi(words[i])) {
            for (const Json::Value& row :
                 tables.table("wm_" + std::to_string(campaign::getMapOf(id)))["armyDatas"]) {
                if (row["id"] == id) armies.push_back({row, answer});
            }
            continue;
        }
        readComers(words[i], lords);
    }
    for (Army& army : armies) army.lords = lords[army.row["id"].asInt()];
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
                if (i % kTries == 0) { // as it is now
                    company.captains.clear();
                    for (const Json::Value& captain : army.row["captains"])
                        company.captains.push_back(captain.asInt());
                    company.guard = army.row.get("guard", 1).asInt();
                    company.strike = army.row["strike"].asInt();
                }
                army.found[i % kTries] = measure(world, army.row, army.lords, army.answer, company);
            }
        });
    }
    workers.clear();
    for (Army& army : armies) {
        const bool isCommander = army.row["type"] == kCommander;
        const std::vector<int> now = army.found.front().captains;
        std::ranges::sort(army.found, std::greater(), [&](const Company& found) {
            constexpr double kBusy = 0.08, kFelt = 0.25; // each of his captains, and he
            const double idle =
                std::max(0.0, kBusy - found.idlest) * 10 + std::max(0.0, kFelt - found.leader) * 2;
            return found.worth - (isCommander ? idle : 0);
        });
        for (const Company& best : std::span(army.found).first(8)) {
            std::printf("%d | %d | %d | ", army.row["id"].asInt(), best.men, best.strike);
            for (const int captain : best.captains)
                std::printf("%s%d", captain == best.captains[0] ? "" : ", ", captain);
            std::printf(" | without %.2f, with %.2f, one %.2f, otherwise %.2f", best.without, best.with,
                        best.atWorst, best.otherwise);
            if (isCommander)
                std::printf("; guard %d, idlest %.2f, he %.2f", best.guard, best.idlest, best.leader);
            std::puts(best.captains == now ? "; now" : "");
        }
    }
}
