// What do the armies of the campaign ask of the lord who has just come to them? Each meets lords whom
// usual_road has written down, as they first stood before it:
//
//     questions FILE...        all armies from the third map on
//     questions 4010 FILE...   only this one; a map by its number, from 0
//
// Of each army it tells how often the lords win as they stand, what else would help them, and what its
// captains do in the battle.
//
// What helps is the first that brings nine of ten: the same heroes in other places; another formation that
// they know or could learn, another hero of theirs who has caught up, or either; a piece of gear more for
// each. Behind it stands the chance that it brings.
#include "bench/answers.h"
#include "rules/CampaignRules.h"
#include "rules/battle/FightControl.h"

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <string>
#include <thread>

using namespace practice;

namespace {

constexpr double kSure = 0.85; // nine of ten, as the game tells it
constexpr int kFights = 60;

enum Answer { kNothing, kOrder, kFormation, kHero, kEither, kGear, kStrength, kAnswers };
constexpr const char* kNames[] = {"as he stands", "order", "formation", "hero", "either", "gear", "strength"};

struct Deeds { // of a captain, in sum
    double felled = 0, healed = 0, skills = 0;
};

struct Meeting {
    Json::Value row;
    std::vector<Comer> lords = {};
    double stands = 0;
    std::vector<std::pair<Answer, double>> answers = {}; // of each lord
    std::map<int, Deeds> deeds = {};                     // by place
};

double fightOften(World& world, const FightDuel& duel, std::map<int, Deeds>* deeds = nullptr) {
    FightControl control(world.fightTables);
    double won = 0;
    for (int fate = 1; fate <= kFights; ++fate) {
        FightDuel fresh = duel;
        drawLuck(fresh, uint32_t(fate * 7919));
        control.loadData(fresh);
        int turn = -1;
        for (control.play(); control.isRunning(); control.update(control.getBoutInterval())) {
            const FightArmy& foe = control.duelData().armies[1];
            if (turn == std::exchange(turn, foe.turn) || foe.turn < 0 || foe.turn >= 9 || !deeds) continue;
            const FightTroop& troop = foe.troops[size_t(foe.turn)];
            (*deeds)[troop.fid].skills += double(troop.isMorale() && !troop.chaos) / kFights;
        }
        won += control.duelData().armies[1].isDieAll();
        if (!deeds) continue;
        for (const FightTroop& troop : control.duelData().armies[1].troops) {
            if (troop.fid < 0) continue;
            (*deeds)[troop.fid].felled +=
                double(troop.felled) / double(duel.armies[0].initialSoldiers) / kFights;
            (*deeds)[troop.fid].healed +=
                double(troop.healed) / double(duel.armies[1].initialSoldiers) / kFights;
        }
    }
    return luck::getChance(won / kFights);
}

std::pair<Answer, double> answer(World& world, const FightDuel& duel, const Comer& lord) {
    const Choices choices(world, lord);
    const double order = choices.getChance(duel, Change::Places);
    if (order >= kSure) return {kOrder, order};
    const double formation = choices.getChance(duel, Change::Formation),
                 hero = choices.getChance(duel, Change::Heroes);
    if (std::min(formation, hero) >= kSure) return {kEither, std::min(formation, hero)};
    if (formation >= kSure) return {kFormation, formation};
    if (hero >= kSure) return {kHero, hero};

    constexpr double kPiece = 0.12;
    FightDuel better = duel;
    better.armies[0].damageRatio += kPiece;
    better.armies[0].reductionRatio += kPiece;
    const double chance = choices.getChance(better, Change::Places);
    return {chance >= kSure ? kGear : kStrength, chance};
}

void measure(World& world, Meeting& meeting) {
    const Json::Value foe = armyOnTheWay(world, meeting.row);
    for (const Comer& lord : meeting.lords) {
        const FightDuel duel = duelOf(world, lord.own, foe);
        const double chance = fightOften(world, duel, &meeting.deeds);
        meeting.stands += chance / double(meeting.lords.size());
        if (chance >= kSure) {
            meeting.answers.emplace_back(kNothing, chance);
            continue;
        }
        meeting.answers.push_back(answer(world, duel, lord));
    }
    for (auto& [place, deeds] : meeting.deeds) {
        for (double* sum : {&deeds.felled, &deeds.healed, &deeds.skills})
            *sum /= double(meeting.lords.size());
    }
}

void tell(World& world, const Meeting& meeting) {
    constexpr const char* kSigns[] = {" ", "*", "!"};
    std::printf("%d%s %-28s stands %3.0f%% ", meeting.row["id"].asInt(), kSigns[meeting.row["type"].asInt()],
                meeting.row["nam"].asCString(), 100 * meeting.stands);
    for (const auto& [what, chance] : meeting.answers) std::printf(" %s %.0f", kNames[what], 100 * chance);
    std::printf("\n      ");
    const Json::Value foe = armyOnTheWay(world, meeting.row);
    for (const Json::Value& troop : foe["trd"]) {
        const auto found = meeting.deeds.find(troop["fid"].asInt());
        const Deeds deeds = found == meeting.deeds.end() ? Deeds() : found->second;
        const Json::Value& hero = world.table("gen_" + troop["gid"].asString());
        std::printf(" %d %s %d: fells %.0f", troop["fid"].asInt(), hero["arms"].asCString(),
                    troop["gid"].asInt(), 100 * deeds.felled);
        if (deeds.healed > 0) std::printf(" heals %.0f", 100 * deeds.healed);
        if (deeds.skills > 0) std::printf(" skills %.1f", deeds.skills);
        std::printf(";");
    }
    std::puts("");
}

} // namespace

int main(int count, char** words) {
    constexpr int kFirstMap = 2;
    World tables({.project = SOURCE_FOLDER});
    int only = -1;
    std::map<int, std::vector<Comer>> lords; // by the army that they met
    for (int i = 1; i < count; ++i) {
        if (const int number = std::atoi(words[i]); number || words[i] == std::string("0")) {
            only = number;
            continue;
        }
        readComers(words[i], lords);
    }
    std::vector<Meeting> meetings;
    for (int map = only < 0 ? kFirstMap : 0; !tables.table("wm_" + std::to_string(map)).isNull(); ++map) {
        for (const Json::Value& row : tables.table("wm_" + std::to_string(map))["armyDatas"]) {
            const int id = row["id"].asInt();
            if (row["type"] != kLegion && lords.contains(id) && (only < 0 || only == map || only == id))
                meetings.push_back({.row = row, .lords = lords[id]});
        }
    }
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (std::jthread& worker : workers) {
        worker = std::jthread([&] {
            World world({.project = SOURCE_FOLDER});
            for (size_t i = next++; i < meetings.size(); i = next++) measure(world, meetings[i]);
        });
    }
    workers.clear();
    std::map<int, std::array<int, kAnswers>> maps;
    for (const Meeting& meeting : meetings) {
        tell(tables, meeting);
        for (const auto& [what, chance] : meeting.answers)
            ++maps[campaign::getMapOf(meeting.row["id"].asInt())][what];
    }
    for (const auto& [map, answers] : maps) {
        int all = 0;
        for (const int sum : answers) all += sum;
        std::printf("Map %2d ", map + 1);
        for (int what = 0; what < kAnswers; ++what)
            std::printf(" %s %.0f%%", kNames[what], 100.0 * answers[what] / all);
        std::puts("");
    }
}
