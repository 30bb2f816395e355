// An evening of sixty minutes for grown lords: what each could do every five minutes, and what his silver
// does. Levels may be given: grown_evening 24 38 45
#include "practice/grown.h"
#include "tests/players/beginner.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <string>
#include <vector>

using namespace practice;

namespace {

using Orders = std::map<std::string, int64_t>;

// Plays an hour for one lord per level and reports how he fared. spendEvening() sets up a server
// with a fixed clock and seed, lets a Beginner play in steps of five minutes and prints his state
// after each; his diary then feeds the ledgers and the totals. showLedger() nets income against
// the bills for one good, order by order over all hours: 500 earned and 200 paid show as +300, and
// a sum of 0 is left out. The income member and the good's key must therefore belong together.
void showLedger(const Beginner& player, const char* name, const char* good, Orders Beginner::Hour::*income) {
    Orders sums; // earned, and spent below 0
    for (const Beginner::Hour& hour : player.diary()) {
        for (const auto& [order, earned] : hour.*income) sums[order] += earned;
        const auto bills = hour.bills.find(good);
        if (bills == hour.bills.end()) continue;
        for (const auto& [order, paid] : bills->second) sums[order] -= paid;
    }
    std::printf("%s:", name);
    for (const auto& [order, sum] : sums)
        if (sum) std::printf(" %s %+lld", order.c_str(), static_cast<long long>(sum));
    std::printf("\n");
}

void spendEvening(int level) {
    constexpr int kMinutes = 60, kStep = 5;
    Server server({.start = kNoon,
                   .hour = 18,
                   .days = std::max(0, daysUntil(level) - 1),
                   .clock = [] { return int64_t(1'800'000'000); },
                   .seed = 3});
    // Set before the player is made, since it concerns newcomers.
    server.setup([level](Json::Value& setup) { setup["newcomersLevel"] = level; });
    Beginner player(server, "Zhao");
    const auto look = [&](const char* when) {
        // Read anew at each look, as play() changes the server's document in between.
        const Json::Value lord = *server.document()["players"].begin();
        int houses = 0, gear = 0;
        for (const Json::Value& building : lord["castle"]["bl"]) houses += building["lv"].asInt();
        for (const Json::Value& item : lord["equip"]["el"]) gear += item["lv"].asInt();
        std::printf("%6s  levels of houses %4d, of gear %5d  silver %8d  %s\n", when, houses, gear,
                    lord["playerInfo"][kSilver].asInt(), player.choices().c_str());
    };
    std::printf("Level %d\n", level);
    for (int minute = kStep; minute <= kMinutes; minute += kStep) {
        player.play(kStep);
        look((std::to_string(minute) + " min").c_str());
    }
    showLedger(player, "Silver", kSilver, &Beginner::Hour::silver);
    showLedger(player, "Food", kFood, &Beginner::Hour::food);
    int waits = 0, won = 0, lost = 0;
    for (const Beginner::Hour& hour : player.diary())
        waits += hour.waited(), won += hour.won, lost += hour.lost;
    // The waits are summed in seconds, and whole minutes are printed: 150 show as 2.
    std::printf("%d battles won, %d lost, %d minutes without anything to do\n\n", won, lost, waits / 60);
}

} // namespace

int main(int count, char** words) {
    std::vector<int> levels = {24, 38, 45};
    // Levels on the command line replace the usual three instead of joining them.
    if (count > 1) levels.clear();
    for (int i = 1; i < count; ++i) levels.push_back(std::atoi(words[i]));
    for (const int level : levels) spendEvening(level);
}
