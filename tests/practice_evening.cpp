// A newcomer's first evening, played as one does who presses whatever shines. All prices and gains of the first
// levels come together here: when one of them changes, this says what it does to the evening.
#include "practice/messages.h"
#include "tests/practice_client.h"

#include <gtest/gtest.h>

using namespace practice;

namespace {


// What he would like next, the best first, and the seconds that it takes him.
const struct {
    int request;
    const char* arguments;
    int seconds;
} kWishes[] = {
    {804, "[1, 6]", 20},  // the spear and the armour of a recruit
    {804, "[1, 1]", 20},
    {807, "[14]", 30},    // Gongsun Zan, and a place for him
    {810, "[0, [-1, 1, -1, 14, -1, -1, -1, -1, -1]]", 0},
    {815, "[1]", 20},     // a third place, and Hua Tuo
    {807, "[26]", 30},
    {810, "[0, [-1, 1, -1, 14, 26, -1, -1, -1, -1]]", 0},
    {816, "[1, 0]", 20},  // training costs nothing
    {816, "[14, 0]", 20},
    {815, "[0]", 15},     // sciences for merit, buildings for silver
    {815, "[6]", 15},
    {815, "[2]", 15},
    {819, "[1, false]", 15},
    {1001, "[2]", 20},
    {1001, "[8]", 20},
    {1001, "[0]", 20},
    {1301, "[1000]", 20}, // soldiers
    {1309, "[]", 10},
    {1901, "[0]", 15},    // the kingdom's gift ends the levy's cooldown
};

} // namespace

TEST(PracticeEvening, BringsSomethingEveryFewMinutes) {
    for (unsigned seed = 1; seed < 6; ++seed) {
    Server server({.clock = [] { return int64_t(1'800'000'000); }, .seed = seed});
    PracticeClient client(server);
    client.play("Zhao");
    constexpr int kArmies[] = {1001, 1002, 1003, 1004, 1007, 1008, 1009, 1014, 1015, 1016, 1019, 1020};
    std::vector<int> won;       // when
    int seconds = 0, gains = 0; // since he was beaten
    int lost = 0, idle = 0;
    while (seconds < 2 * kHour && won.size() < std::size(kArmies)) {
        int taken = 0;
        if (gains >= 0) {
            const std::string army = "[0, " + std::to_string(kArmies[won.size()]) + ", false, false]";
            if (client.ask(601, army)[0] == 0) {
                taken = 90;
                const bool isWon = client.ask(600, "[0]")[1]["dai"].size() > won.size();
                if (isWon) won.push_back(seconds); else { ++lost; gains = -5; }
            }
        }
        for (const auto& wish : kWishes) {
            if (taken) break;
            if (client.ask(wish.request, wish.arguments, replyTo(wish.request))[0] != 0) continue;
            if (wish.request == 810 && wish.seconds == 0) continue;
            taken = wish.seconds;
            gains += wish.request != 1309 && wish.request != 1901 && wish.request != 1301;
        }
        if (!taken) idle += taken = 60;
        server.jump(taken);
        seconds += taken;
    }
    printf("seed %u lost %d idle %d min, total %d min:", seed, lost, idle/60, seconds/60); for (int w : won) printf(" %d", w/60); puts("");
    }
}
