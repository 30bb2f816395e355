// A newcomer's first evening, played as one does who presses whatever shines. All prices and gains of the
// first levels come together here: when one of them changes, this says what it does to the evening.
#include "practice/messages.h"
#include "tests/practice_client.h"

#include <gtest/gtest.h>

using namespace practice;

namespace {

// What he would like next, the best first, and the seconds that it takes him.
struct Wish {
    int request;
    const char* arguments;
    int seconds;
    bool isOnce = false;
};
const std::vector<Wish> kWishes = {
    {804, "[1, 6]", 20, true}, // a recruit's spear and armour
    {804, "[1, 1]", 20, true},
    {807, "[14]", 30, true}, // Gongsun Zan, and a place for him
    {810, "[0, [-1, 1, -1, 14, -1, -1, -1, -1, -1]]", 20, true},
    {815, "[1]", 20, true}, // a third place, and Hua Tuo
    {807, "[26]", 30, true},
    {810, "[0, [-1, 1, -1, 14, 26, -1, -1, -1, -1]]", 20, true},
    {816, "[1, 0]", 20}, // training costs nothing
    {816, "[14, 0]", 20},
    {815, "[0]", 15}, // sciences and drills for merit, buildings for silver
    {815, "[6]", 15},
    {815, "[2]", 15},
    {819, "[1, false]", 15},
    {819, "[14, false]", 15},
    {1001, "[2]", 20},
    {1001, "[8]", 20},
    {1001, "[0]", 20},
    {1309, "[]", 10},
    {1901, "[0]", 15}, // the kingdom's gift ends the levy's cooldown
};

} // namespace

TEST(PracticeEvening, BringsSomethingEveryFewMinutes) {
    Server server({.clock = [] { return int64_t(1'800'000'000); }, .seed = 3});
    PracticeClient client(server);
    client.play("Zhao");
    constexpr int kArmies[] = {1001, 1002, 1003, 1004, 1007, 1008, 1009, 1014, 1015, 1016, 1019, 1020};
    std::vector<Wish> wishes = kWishes;
    std::vector<int> won; // when
    int now = 0, lastGain = 0, longestWait = 0, patience = 0;
    while (now < kHour && won.size() < std::size(kArmies)) {
        int taken = 0;
        bool isGain = false;
        const std::string army = "[0, " + std::to_string(kArmies[won.size()]) + ", false, false]";
        if (patience <= 0 && client.ask(601, army)[0] == 0) {
            taken = 90;
            isGain = client.ask(600, "[0]")[1]["dai"].size() > won.size();
            if (isGain) won.push_back(now);
            if (!isGain) patience = 5; // so many things he improves before he tries again
        }
        for (size_t i = 0; !taken && i < wishes.size(); ++i) {
            const Wish wish = wishes[i];
            if (client.ask(wish.request, wish.arguments, replyTo(wish.request))[0] != 0) continue;
            taken = wish.seconds;
            isGain = wish.request != 1309 && wish.request != 1901;
            patience -= isGain;
            if (wish.isOnce) wishes.erase(wishes.begin() + long(i));
        }
        client.ask(1301, "[2000]"); // soldiers, whenever some are missing
        if (!taken) taken = 60;
        server.jump(taken);
        now += taken;
        if (isGain) {
            longestWait = std::max(longestWait, now - lastGain);
            lastGain = now;
        }
    }
    ASSERT_GE(won.size(), 9u);
    EXPECT_LT(won[2], 5 * 60); // the first three armies fall at once
    EXPECT_GT(won[8], 10 * 60);
    EXPECT_EQ(client.ask(800)[0]["agl"].size(), 3);
    EXPECT_LT(longestWait, 5 * 60);
}
