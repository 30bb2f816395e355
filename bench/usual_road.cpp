// The road of usual lords, from their first day on: how each army was when they first stood before it, and
// what a lord who begins as a grown one has in their place.
//
//     usual_road play 1 20 FILE      plays 20 days with luck 1, and writes the meetings and the lords down
//     usual_road play 1 20 FILE 120  the same of a lord who begins as a grown one of that level
//     usual_road play 1 0 FILE half  only the first evening, of a lord who does half of what pays
//     usual_road FILE...             tells of the meetings, with the armies as the tables have them now
//     usual_road times FILE...       tells how long they stood before them
//     usual_road lords FILE...       compares the lords with grown ones
#include "bench/retinues.h"
#include "practice/battles.h"
#include "practice/gear.h"
#include "practice/grown.h"
#include "practice/heroes.h"
#include "rules/battle/FightControl.h"
#include "rules/battle/FightTrials.h"
#include "tests/players/beginner.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <fstream>
#include <map>
#include <random>
#include <string>
#include <thread>

using namespace practice;

namespace {

// Plays a beginner on a practice server and writes one JSON object per line; the reading modes
// tell the two kinds of line apart by their keys, "army" for a meeting and "lord" for a snapshot
// of the player. The recorded armies are fought again in simulation, and the recorded lords are
// set beside freshly made ones of the same level. Both go through fightOften for their odds, so
// chances from different modes are measured alike. The key names in play and in the readers have
// to change together. This constant holds the servers' clock still, so a run does not depend on
// when it is started.
const int64_t kStart = 1'800'000'000;

// --- playing

void play(uint32_t luck, int days, const char* path, const std::string& who) {
    constexpr int kEvening = 180, kNine = 9, kEveningHour = 18;
    const bool isEvening = !days;
    // A word that is no number, such as "half", gives 0 here and begins at the bottom. For a grown
    // lord the server is aged first: if daysUntil says 30, it has 29 days behind it and he arrives
    // on the thirtieth. The inner max keeps the count from falling below zero.
    const int grown = std::atoi(who.c_str()), before = grown ? std::max(1, daysUntil(grown)) - 1 : 0;
    Server server({.start = kNoon,
                   .hour = isEvening ? kEveningHour : kNine,
                   .days = before,
                   .clock = [] { return kStart; },
                   .seed = luck});
    // Has to come before the Beginner is made, since the level applies to newcomers.
    if (grown) server.setup([grown](Json::Value& setup) { setup["newcomersLevel"] = grown; });
    Beginner player(server, "Zhao",
                    who == "half" ? Beginner::Manner::HalfDiligent : Beginner::Manner::Diligent);
    std::ofstream file(path);
    size_t told = 0;
    int level = 0;
    const int steps = isEvening ? kEvening : days;
    // A step is one call of play(1) on the evening and one whole day otherwise, so lords are
    // looked at far more often on the first evening.
    for (int step = 1; step <= steps; ++step) {
        isEvening ? player.play(1) : player.playDays(1);
        bool hasWon = false;
        const auto& road = player.road();
        // Meetings go out in the order of the road, and an unbeaten one holds back those behind
        // it, because its fights and times still grow. With the second of three unbeaten, only the
        // first is written now. The last step writes whatever is left, beaten or not.
        for (; told < road.size() && (road[told].isBeaten || step == steps); ++told) {
            const Beginner::Meeting& meeting = road[told];
            Json::Value line;
            line["army"] = meeting.army;
            line["map"] = meeting.map;
            // Days count from 1: minute 1439 is still day 1, minute 1440 is day 2.
            line["day"] = 1 + meeting.minute / 1440;
            line["level"] = meeting.level;
            line["fights"] = meeting.fights;
            line["hours"] = meeting.minutes / 60;
            // Kept in seconds by the player and written as whole minutes, which is how tellTimes
            // prints it; "hours" above comes from minutes.
            line["played"] = meeting.played / 60;
            line["own"] = meeting.own;
            file << writeJson(line) << "\n";
            hasWon = true;
        }
        const Json::Value document = server.document(), &lord = *document["players"].begin();
        const int now = lord["playerInfo"]["lv"].asInt();
        // The exchange stands first so that the level is remembered at every step; behind another
        // condition it could be skipped. As the level starts at 0, the first step already writes a
        // lord. On the evening a win is enough too, so one level can have several snapshots.
        if (std::exchange(level, now) != now || (isEvening && hasWon) || step == steps) {
            Json::Value line;
            line["day"] = isEvening ? 1 : step;
            line["lord"] = lord;
            file << writeJson(line) << "\n";
        }
        // Keeps the finished steps readable on disk if a long run is stopped midway.
        file.flush();
    }
}

// A file that can't be opened gives an empty list, so the modes simply have nothing to tell of it.
std::vector<Json::Value> read(const char* path) {
    std::vector<Json::Value> entries;
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);) entries.push_back(json::parse(line));
    return entries;
}

// --- the armies

// Map by map, and the armies that held him up longest there.
void tellTimes(const char* path) {
    constexpr size_t kTold = 4;
    std::map<int, std::vector<Json::Value>> maps;
    for (const Json::Value& entry : read(path)) {
        if (entry.isMember("army")) maps[entry["map"].asInt()].push_back(entry);
    }
    for (auto& [map, armies] : maps) {
        int fights = 0, most = 0;
        for (const Json::Value& army : armies) {
            fights += army["fights"].asInt();
            most = std::max(most, army["fights"].asInt());
        }
        // Must be printed before the sort below: front() is the first army met only while the
        // entries are still in file order. Maps are numbered from 0 in the data and from 1 in
        // print.
        std::printf("Map %2d  from day %2d  armies %2d  fights %2d, at most %d for one  longest before",
                    map + 1, armies.front()["day"].asInt(), int(armies.size()), fights, most);
        // Longest time played first, then the longest hours; armies equal in both stay in the
        // order they were met.
        std::ranges::stable_sort(armies, std::greater(), [](const Json::Value& army) {
            return std::pair(army["played"].asInt(), army["hours"].asInt());
        });
        for (size_t i = 0; i < std::min(kTold, armies.size()); ++i)
            std::printf("  %d: %d min in %d h, %d fights", armies[i]["army"].asInt(),
                        armies[i]["played"].asInt(), armies[i]["hours"].asInt(), armies[i]["fights"].asInt());
        std::puts("");
    }
}

// Both are means over the fights, as fractions from 0 to 1. The losses count the fights he loses
// as well as those he wins.
struct Outcome {
    double chance = 0, lost = 0; // of his soldiers
};

// Puts the given army on side 0 of the duel and replays it with different luck each time. Winning
// 10 of 40 adds 1/40 ten times and gives a chance of 0.25. The army needs soldiers to begin with,
// since the losses are divided by their number.
Outcome fightOften(FightTables& tables, const FightDuel& duel, const FightArmy& army, int fights = 40) {
    Outcome outcome;
    FightControl control(tables);
    for (int i = 0; i < fights; ++i) {
        // Each fight gets its own copy, so nothing of the last one carries over.
        FightDuel fresh = duel;
        fresh.armies[0] = army;
        // The seeds depend on the number of the fight alone: 13, 7932, 15851 and so on. Two orders
        // of one army are therefore tried with the same seeds, and a repeated run draws them
        // again.
        drawLuck(fresh, uint32_t(7919 * i + 13));
        control.loadData(fresh);
        control.replay();
        const auto& armies = control.duelData().armies;
        outcome.chance += armies[1].isDieAll() ? 1.0 / fights : 0;
        outcome.lost += (1 - double(armies[0].getAliveSoilderNum()) / double(army.initialSoldiers)) / fights;
    }
    return outcome;
}

// In the best order that is found for those who stand there.
FightArmy arranged(FightTables& tables, const FightDuel& duel) {
    constexpr size_t kMost = 48;
    // Only the occupied places are shuffled; a negative fid marks an entry without a troop. The
    // fid also serves as the index into troops below.
    std::vector<int> places;
    for (const FightTroop& troop : duel.armies[0].troops) {
        if (troop.fid >= 0) places.push_back(troop.fid);
    }
    FightTrials trials(tables, duel, 0);
    std::vector<int> order = places;
    std::mt19937 random(1);
    for (size_t i = 0; i < kMost; ++i) {
        // A shuffle written out by hand over a fixed seed, so the same orders are tried on every
        // platform; std::shuffle may differ between libraries. Each round goes on from the order
        // before it.
        for (size_t left = order.size(); left > 1; --left) std::swap(order[left - 1], order[random() % left]);
        FightArmy army = duel.armies[0];
        for (size_t place = 0; place < places.size(); ++place) {
            FightTroop& troop = army.troops[size_t(places[place])];
            // Taken from the untouched duel, as the copy may already be overwritten at that place.
            // With places 0, 4, 7 and order 7, 0, 4, place 0 receives the troop that stood at 7.
            // The troop brings its old fid along, so that is set anew.
            troop = duel.armies[0].troops[size_t(order[place])];
            troop.fid = places[place];
        }
        trials.add(army);
    }
    // Each call carries the trials further; the best is asked for only once it reports that
    // nothing is left.
    while (trials.fight()) {
    }
    return trials.getArmy(trials.getBest());
}

// Pairs what was written down on the road with the army's present row in the tables. The numbers
// stay empty until a worker in tell has fought the duel.
struct Meeting {
    Json::Value entry, row;
    int place = 0;
    int64_t own = 0, foe = 0;
    Outcome first, better;
};

void tell(const char* path) {
    World world({});
    std::vector<Meeting> meetings;
    for (const Json::Value& entry : read(path)) {
        // Lords are passed over, and so are meetings without a recorded army, as there is nothing
        // to fight with.
        if (!entry.isMember("army") || entry["own"].isNull()) continue;
        int place = 0;
        for (const Json::Value& row : world.table("wm_" + entry["map"].asString())["armyDatas"]) {
            // Counts every row, met or not, so the printed place is the army's position on its
            // map. An army that has left the table since then drops out of the telling.
            ++place;
            if (row["id"] == entry["army"])
                meetings.push_back({.entry = entry, .row = row, .place = place, .first = {}, .better = {}});
        }
    }
    // Hands each index to exactly one worker, so no two write the same meeting and no lock is
    // needed. The list is complete by now and must not grow while they hold references into it.
    std::atomic<size_t> next = 0;
    {
        // The jthreads join when this block closes, which is what makes the results ready for the
        // printing below.
        std::vector<std::jthread> workers(4);
        for (std::jthread& worker : workers) {
            worker = std::jthread([&] {
                // One world for each worker, so that tables and fights are not shared between
                // threads.
                World own({});
                for (size_t i = next++; i < meetings.size(); i = next++) {
                    Meeting& meeting = meetings[i];
                    Json::Value army = meeting.entry["own"];
                    const FightDuel duel = duelOf(own, army, armyOnTheWay(own, meeting.row));
                    meeting.own = duel.armies[0].initialSoldiers;
                    meeting.foe = duel.armies[1].initialSoldiers;
                    meeting.first = fightOften(own.fightTables, duel, duel.armies[0]);
                    meeting.better = fightOften(own.fightTables, duel, arranged(own.fightTables, duel));
                }
            });
        }
    }
    struct Sum {
        int count = 0, fights = 0;
        double chance = 0, arranged = 0, lost = 0, least = 0;
    };
    // Index 0 gathers the ordinary armies and index 1 all other types, picked by isPeak.
    std::map<int, std::array<Sum, 2>> maps;
    for (const Meeting& meeting : meetings) {
        const bool isPeak = meeting.row["type"] != kOrdinary;
        std::printf("%2d-%02d %-32s %c day %3d  level %3d (%3d)  %7d men against %7d  chance %3.0f%%  loses "
                    "%3.0f%%  arranged %3.0f%%  loses %3.0f%%  fights %d in %d h\n",
                    meeting.entry["map"].asInt() + 1, meeting.place, meeting.row["nam"].asCString(),
                    isPeak ? '*' : ' ', meeting.entry["day"].asInt(), meeting.entry["level"].asInt(),
                    meeting.row["lev"].asInt(), int(meeting.own), int(meeting.foe),
                    100 * meeting.first.chance, 100 * meeting.first.lost, 100 * meeting.better.chance,
                    100 * meeting.better.lost, meeting.entry["fights"].asInt(),
                    meeting.entry["hours"].asInt());
        Sum& sum = maps[meeting.entry["map"].asInt()][isPeak];
        ++sum.count;
        sum.fights += meeting.entry["fights"].asInt();
        sum.chance += meeting.first.chance;
        sum.arranged += meeting.better.chance;
        sum.lost += meeting.first.lost;
        sum.least += meeting.better.lost;
    }
    for (const auto& [map, sums] : maps) {
        std::printf("Map %2d", map + 1);
        for (const Sum& sum : sums) {
            // Turns a sum of fractions into a mean in percent: four armies with chances adding up
            // to 3 give 25 * 3 = 75. The fights are no fraction, hence the extra division by 100.
            // An empty group prints zeros.
            const double share = 100.0 / std::max(1, sum.count);
            // Tells the groups apart by address, so the loop has to go by reference.
            std::printf("  %s %2d: chance %3.0f%%, arranged %3.0f%%, loses %3.0f%% or %3.0f%%, fights %.1f",
                        &sum == &sums[1] ? "peaks" : "others", sum.count, share * sum.chance,
                        share * sum.arranged, share * sum.lost, share * sum.least, share * sum.fights / 100);
        }
        std::puts("");
    }
}

// --- the lords

void describe(World& world, const char* who, const Json::Value& lord) {
    // Takes the place of whichever lord was described before; Player and armyOf then read him from
    // the document.
    world.document["players"]["1"] = lord;
    Player self(world, 1);
    const Army army = armyOf(self);
    int64_t men = 0;
    double levels = 0, gear = 0, pieces = 0, needs = 0, education = 0, stars = 0, attack = 0, defence = 0,
           reborn = 0;
    int refined = 0;
    for (const Troop& troop : army.troops) {
        men += troop.mostSoldiers;
        attack += troop.attack;
        defence += troop.defence;
        // Relies on each troop's hero being among the lord's own.
        const Hero hero = *self.findHero(troop.hero);
        levels += hero.level;
        reborn += hero.rebornLevel > 0;
        stars += world.table("gen_" + std::to_string(hero.id))["Lever"].asInt();
        for (Json::ArrayIndex i = 0; i < 3; ++i) education += hero.learned()[i].asInt();
        for (const Json::Value& id : hero.worn()) {
            const auto item = findItem(self, id.asInt());
            // A worn id without an item counts neither as a piece nor in the means.
            if (!item) continue;
            ++pieces;
            gear += item->level;
            needs += world.table("eq_" + std::to_string(item->row))["requireLevel"].asInt();
            refined += int(item->attributes().size());
        }
    }
    int sciences = 0;
    for (const Json::Value& science : lord["science"]["scl"]) sciences += science.asInt();
    // At least 1, so a lord without troops prints zeros instead of dividing by nothing. Most
    // figures are per hero, gear levels are per piece, and refined and sciences are plain totals:
    // two heroes with 9 pieces show 4.5.
    const double heroes = double(std::max<size_t>(1, army.troops.size()));
    std::printf("  %-6s level %3d  step %5d  office %2d  heroes %.0f of %zu at %5.1f (%.0f reborn), %.1f "
                "stars, educated %5.1f  "
                "gear %4.1f pieces at %5.1f for level %5.1f, %d refined  sciences %4d  academy %3d  men %7d  "
                "attack %6.0f  "
                "defence %6.0f\n",
                who, lord["playerInfo"]["lv"].asInt(), lord["playerInfo"]["gs"].asInt(),
                lord["playerInfo"]["olv"].asInt(), heroes, size_t(lord["general"]["agl"].size()),
                levels / heroes, reborn, stars / heroes, education / heroes / 3, pieces / heroes,
                gear / std::max(1.0, pieces), needs / std::max(1.0, pieces), refined, sciences,
                self.building(buildings::Academy), int(men), attack / heroes, defence / heroes);
}

// Lets a newcomer enter a fresh server set to that level and returns a copy of his entry, which
// outlives the server. The setup must come before he plays.
Json::Value grown(int level) {
    Server server({.start = kNoon, .clock = [] { return kStart; }});
    server.setup([level](Json::Value& setup) { setup["newcomersLevel"] = level; });
    PracticeClient client(server);
    client.play("Zhang");
    return *server.document()["players"].begin();
}

// How hard the next armies are for him, up to the second peak.
void lookAhead(World& world, const Json::Value& lord) {
    // Set again here, so this works whether or not describe ran just before.
    world.document["players"]["1"] = lord;
    Player self(world, 1);
    const Army own = fullArmyOf(self);
    std::printf(" %d men", int(countSoldiers(own)));
    int peaks = 0;
    for (int map = 0; !world.table("wm_" + std::to_string(map)).isNull(); ++map) {
        for (const Json::Value& row : world.table("wm_" + std::to_string(map))["armyDatas"]) {
            // After two unbeaten peaks the rest is only skipped, and the walk still runs to the
            // last map. The second peak itself is shown, because it is counted after its fight.
            if (row["type"] == kLegion || self.hasBeaten(row["id"].asInt()) || peaks > 1) continue;
            const FightDuel duel = duelOf(world, own, armyOnTheWay(world, row));
            const bool isPeak = row["type"] != kOrdinary;
            const double chance = fightOften(world.fightTables, duel, duel.armies[0]).chance;
            std::printf(" %s%d %.0f%%", isPeak ? "*" : "", row["id"].asInt(), 100 * chance);
            peaks += isPeak;
        }
    }
    std::puts("");
}

void compare(int count, char** paths) {
    World world({});
    // Gathers the lords of all the files by level, so several runs stand together under one
    // heading.
    std::map<int, std::vector<std::pair<int, Json::Value>>> lords;
    for (int i = 0; i < count; ++i) {
        for (const Json::Value& entry : read(paths[i])) {
            if (entry.isMember("lord"))
                lords[entry["lord"]["playerInfo"]["lv"].asInt()].emplace_back(entry["day"].asInt(),
                                                                              entry["lord"]);
        }
    }
    // Only these levels are compared. A lord who went from 11 to 13 within one step has no entry
    // for 12, and then the grown one stands there alone.
    for (const int level :
         {12, 15, 20, 22, 24, 25, 30, 35, 40, 50, 60, 70, 80, 90, 100, 110, 120, 130, 140, 150}) {
        std::printf("Level %d\n", level);
        // The comma makes both calls the body of the loop, so each lord's prospects follow right
        // after his own line.
        for (const auto& [day, lord] : lords[level])
            describe(world, ("day " + std::to_string(day)).c_str(), lord), lookAhead(world, lord);
        const Json::Value lord = grown(level);
        describe(world, "grown", lord);
        lookAhead(world, lord);
    }
}

} // namespace

int main(int count, char** words) {
    const std::string what = count > 1 ? words[1] : "";
    if (what == "play" && count > 4)
        play(uint32_t(std::atoi(words[2])), std::atoi(words[3]), words[4], count > 5 ? words[5] : "");
    else if (what == "times")
        for (int i = 2; i < count; ++i) tellTimes(words[i]);
    else if (what == "lords")
        compare(count - 2, words + 2);
    else
        for (int i = 1; i < count; ++i) tell(words[i]);
}
