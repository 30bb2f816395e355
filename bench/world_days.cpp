// A month of the practice server's world on one page: how its lords grow, which legions thrive, who holds
// which city, how often they fight. Another number of days may be given.
#include "practice/messages.h"
#include "practice/passing.h"
#include "practice/raids.h"
#include "rules/Messages.h"

#include <cstdio>
#include <cstdlib>
#include <map>

using namespace practice;

namespace {

constexpr int kColumns = 7; // from the first day to the last

using Rows = std::vector<std::pair<std::string, std::string>>; // what it is, and how it stands

// The levels go from high to low, so place 1 is the strongest lord. Place 400 reads levels[399]:
// the realm must have at least 400 lords.
Rows levelsOf(World& world) {
    std::vector<int> levels;
    for (const Lord& lord : world.realm.lords()) levels.push_back(lord.level);
    std::ranges::sort(levels, std::greater());
    Rows rows;
    for (const size_t place : {1, 100, 250, 400})
        rows.emplace_back("lord " + std::to_string(place), std::to_string(levels[place - 1]));
    return rows;
}

Rows legionsOf(World& world) {
    Rows rows;
    for (const Legion& legion : world.realm.legions())
        rows.emplace_back(legion.name,
                          std::to_string(legion.level) + ", " + std::to_string(legion.members.size()));
    return rows;
}

// One row for each entry of the table "seige", in its order. A city whose holder findLegion()
// doesn't find shows "-".
Rows citiesOf(World& world) {
    Rows rows;
    for (const Json::Value& row : world.table("seige")) {
        const Json::Value& siege = world.document["realm"]["sieges"][row["id"].asString()];
        const auto holder = world.realm.findLegion(siege["ol"].asInt());
        rows.emplace_back(row["name"].asString(), holder ? holder->name : "-");
    }
    return rows;
}

// Against the hosts of the campaign: how many lords would come, and how many of twenty tries they win.
Rows raidsOf(World& world) {
    constexpr int kTries = 20;
    Rows rows;
    // The maps are numbered from 0 without a gap: the first missing table ends the loop. The host
    // is the last army of its map, so a table needs at least one army.
    for (int map = 0; !world.table("wm_" + std::to_string(map)).isNull(); ++map) {
        const Json::Value& armies = world.table("wm_" + std::to_string(map))["armyDatas"];
        const Json::Value& host = armies[armies.size() - 1];
        int lords = 0, won = 0;
        for (int i = 0; i < kTries; ++i) {
            bool isWon = false;
            // Each try writes lords anew, so the row shows the number of the last try, while won
            // adds up over all twenty.
            lords = lordsAgainst(world, host["id"].asInt(), isWon);
            won += isWon;
        }
        rows.emplace_back(std::to_string(map + 1) + ", level " + host["lev"].asString(),
                          std::to_string(won) + " by " + std::to_string(lords));
    }
    return rows;
}

} // namespace

int main(int count, char** words) {
    // At least 1, because the averages below divide by it. A word that is no number gives 0 in
    // atoi() and so becomes 1 day.
    const int days = std::max(1, count > 1 ? std::atoi(words[1]) : 30);
    // The clock function gives the same moment at each call. Time passes by the jumps below, not
    // by how long the run takes.
    World world({.start = kNoon, .clock = [] { return int64_t(1'800'000'000); }});
    const int64_t start = world.now();

    // One block of the page. look() runs once per column, and columns[c][r] is row r as it stood
    // then.
    struct Section {
        const char* title;
        Rows (*look)(World&);
        std::vector<Rows> columns = {};
    } sections[] = {{"Levels", levelsOf},
                    {"Legions: level, members", legionsOf},
                    {"Cities", citiesOf},
                    {"Hosts: won of twenty, by lords", raidsOf}};
    struct Events {
        int all = 0, won = 0;
    };
    std::map<Event::Kind, Events> events;
    std::printf("%-18s", "Day");
    for (int column = 0; column < kColumns; ++column) {
        // Whole days, rounded down: 30 days give 0, 5, 10 and so on to 30, but 10 days give 0, 1,
        // 3, 5, 6, 8, 10. The jump is counted from the start of the run, so rounding doesn't add
        // up. The first one is 0 long, and passWorld() still runs before the first look.
        const int64_t seen = world.now(), day = int64_t(days) * column / (kColumns - 1);
        world.clock.jump(double(start + day * kDay - seen));
        passWorld(world);
        // Asks for the stretch since the last column, so that the counts add up over the whole
        // run. seen must be read before the jump.
        for (const Event& event : world.chronicle.tell(seen, world.now())) {
            ++events[event.kind].all;
            events[event.kind].won += event.isWon;
        }
        for (Section& section : sections) section.columns.push_back(section.look(world));
        std::printf(" %-15d", int(day));
    }
    std::puts("");
    for (const Section& section : sections) {
        std::puts(section.title);
        // Titles and the number of rows come from the first column, and the others are matched by
        // index. A look function must therefore give the same rows in the same order on each day.
        for (size_t row = 0; row < section.columns[0].size(); ++row) {
            std::printf("  %-16s", section.columns[0][row].first.c_str());
            for (const Rows& column : section.columns) std::printf(" %-15s", column[row].second.c_str());
            std::puts("");
        }
    }

    constexpr std::pair<Event::Kind, const char*> kKinds[] = {
        {Event::Attack, "attacks on castles"}, {Event::City, "storms of cities"},
        {Event::Field, "fields and mines"},    {Event::Rank, "places in the arena"},
        {Event::Joined, "joined a legion"},    {Event::Left, "left one"}};
    std::puts("A day, and how many of them succeeded");
    // A kind that never happened gets an entry of zeros here, and the max() keeps its percentage
    // from dividing by 0. Over 30 days, 45 events with 9 won print as 1.5 and 20%.
    for (const auto& [kind, name] : kKinds)
        std::printf("  %-20s %7.1f %5d%%\n", name, double(events[kind].all) / days,
                    100 * events[kind].won / std::max(1, events[kind].all));

    std::vector<int> enmities;
    int safe = 0;
    for (const Lord& lord : world.realm.lords()) {
        const Chronicle::Fame fame = world.chronicle.fameOf(lord.id);
        enmities.push_back(fame.enmity);
        safe += fame.safeUntil > world.now();
    }
    // From high to low: the line below prints the highest, the middle and the lowest, and needs at
    // least one lord.
    std::ranges::sort(enmities, std::greater());
    std::printf("Enmity from %d over %d to %d, and %d castles under protection\n", enmities.front(),
                enmities[enmities.size() / 2], enmities.back(), safe);
}
