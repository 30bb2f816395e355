// Seven days of a sensible beginner, hour by hour: the designer's view of the tables. Another number of days,
// and another luck, may be given.
#include "tests/players/beginner.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <string>
#include <utility>

namespace {

// Both the table of losses and the long run start from here, at the same hour and with a constant
// clock, so that only the seed tells one world from another.
practice::Options worldOf(uint32_t seed) {
    return {
        .start = practice::kNoon, .hour = 9, .clock = [] { return int64_t(1'800'000'000); }, .seed = seed};
}

// What the soldiers cost whom he loses in his first ninety minutes.
void showLosses(uint32_t seed, Beginner::Manner manner) {
    constexpr int kMinutes = 90, kStep = 15;
    practice::Server server(worldOf(seed));
    Beginner player(server, "Zhao", manner);
    std::printf("Minute  level  won  lost  soldiers lost  food for new ones  food left  loyalty  levy\n");
    for (int minute = kStep; minute <= kMinutes; minute += kStep) {
        player.play(kStep);
        // Summed again from the first page of the diary for each row, so won, lost and spent are
        // totals since the start, not those of the last fifteen minutes. Only these three fields
        // of the sum are filled; level, food left and levy come from the last page.
        Beginner::Hour sum;
        for (const Beginner::Hour& hour : player.diary()) {
            sum.won += hour.won;
            sum.lost += hour.lost;
            for (const auto& [good, amount] : hour.spent) sum.spent[good] += amount;
        }
        const Beginner::Hour& last = player.diary().back();
        // The loyalty is not in the diary. It is read from the first player in the server's
        // document, which suffices while he is the only one who joined.
        const Json::Value document = server.document();
        std::printf("%6d  %5d  %3d  %4d  %13d  %17d  %9d  %7d  %4d\n", minute, last.level, sum.won, sum.lost,
                    int(sum.spent[practice::kSoldiers]), int(sum.spent[practice::kFood]),
                    last.goods.at(practice::kFood), (*document["players"].begin())["tax"]["lo"].asInt(),
                    last.levy);
    }
}

} // namespace

int main(int count, char** words) {
    // A word that is no number counts as 0 and so becomes one day.
    const int days = count > 1 ? std::max(1, std::atoi(words[1])) : 7;
    const uint32_t seed = count > 2 ? uint32_t(std::atoi(words[2])) : 3;
    // Each manner plays on a server of its own with the same seed, and the long run below gets a
    // fresh one, so nothing done here carries over into it.
    for (const auto manner : {Beginner::Manner::Diligent, Beginner::Manner::HalfDiligent})
        showLosses(seed, manner);
    practice::Server server(worldOf(seed));
    Beginner player(server, "Zhao");
    player.playDays(days);
    int day = -1, number = 0, minutes = 0, won = 0, lost = 0;
    std::map<int, std::pair<int, int>> raids;                            // by map: won, and all
    std::map<std::string, std::map<int, int>> gold;                      // by purpose and day
    std::map<std::string, std::map<int, Beginner::Hour::Income>> income; // by event and day
    std::map<std::string, std::map<int, int64_t>> silver;                // by order and day
    std::map<int, int64_t> allSilver;
    for (const Beginner::Hour& hour : player.diary()) {
        // Pages of days 5, 5 and 6 print "Day 1" before the first and "Day 2" before the third.
        // This has to come before the sums below, because number is their key, and later the count
        // of columns.
        if (std::exchange(day, hour.day) != hour.day) std::printf("Day %d\n", ++number);
        std::printf("  %s\n", hour.text().c_str());
        // Whole minutes are added page by page, and the rest of each is dropped: 3000 seconds with
        // 100 of waiting give 2900 / 60, which is 48.
        minutes += (hour.seconds - hour.waited()) / 60;
        for (const auto& [purpose, amount] : hour.gold) gold[purpose][number] += amount;
        for (const auto& [event, earned] : hour.income) income[event][number] += earned;
        for (const auto& [order, amount] : hour.silver) {
            silver[order][number] += amount;
            allSilver[number] += amount;
        }
        won += hour.won;
        lost += hour.lost;
        raids[hour.map].first += hour.raidsWon;
        raids[hour.map].second += hour.raids;
    }
    std::printf("Silver and merit by days\n");
    // Inside this loop days means the amounts by day and hides the number of days asked for. The
    // columns run to number instead, the days that the diary really has.
    for (const auto& [event, days] : income) {
        std::printf("  %-12s", event.empty() ? "at home" : event.c_str());
        for (int i = 1; i <= number; ++i) {
            const auto found = days.find(i);
            // Looked up with find, as the map is const here and a day without this event has no
            // entry. The blank is 15 wide, as are the two figures with their space: 9 + 1 + 5.
            if (found == days.end())
                std::printf("%15s", "");
            else
                std::printf("%9d %5d", int(found->second.silver), int(found->second.merit));
        }
        std::printf("\n");
    }
    std::printf("Silver by what brought it, in percent of the day's\n");
    for (const auto& [order, days] : silver) {
        std::printf("  %-20s", order.c_str());
        for (int i = 1; i <= number; ++i) {
            const auto found = days.find(i);
            // The shares are cut, not rounded, so a column may end below 100: three orders that
            // bring a third each show 33, 33 and 33. The product is taken in 64 bits, before the
            // division.
            std::printf("%5d", found == days.end() ? 0 : int(100 * found->second / allSilver[i]));
        }
        std::printf("\n");
    }
    const Beginner::Hour& last = player.diary().back();
    std::printf("In %d days: level %d, army %d of map %d, %d battles won and %d lost, %d minutes at play\n",
                number, last.level, last.armies, last.map + 1, won, lost, minutes);
    std::printf("Raids won, by the map that he had reached:");
    for (const auto& [map, count] : raids) std::printf("  %d: %d of %d", map + 1, count.first, count.second);
    std::printf("\nGold by days\n");
    for (const auto& [purpose, days] : gold) {
        int sum = 0;
        std::printf("  %-20s", purpose.c_str());
        for (int i = 1; i <= number; ++i) {
            const auto found = days.find(i);
            const int amount = found == days.end() ? 0 : found->second;
            std::printf("%6d", amount);
            sum += amount;
        }
        std::printf("  = %d\n", sum);
    }
    std::printf("Targets and quests: hours until they were done, and levies that they paid\n");
    for (const Beginner::Goal& goal : player.goals()) {
        // Hours are counted from the start of the first goal in the list, not from that of the
        // server. A goal that began 7200 seconds after it shows 2.0.
        const auto hours = [&](int64_t time) { return double(time - player.goals().front().since) / 3600; };
        std::printf("  %-7s%-32s from %6.1f h, level %2d", goal.isTarget ? "target" : "quest",
                    goal.title.c_str(), hours(goal.since), goal.levels[0]);
        // A time of 0 means that he has not reached it, and the line then ends with its beginning.
        // Otherwise the hours run from the goal's own start, and the second level is printed
        // beside them.
        if (goal.reached)
            std::printf("  in %5.1f h, level %2d  %5.1f levies", double(goal.reached - goal.since) / 3600,
                        goal.levels[1], goal.levies);
        std::printf("\n");
    }
    // Faults don't change the exit code, which stays 0. Whoever runs this from a script has to
    // look for these lines.
    for (const std::string& fault : player.faults()) std::printf("FAULT %s\n", fault.c_str());
}
