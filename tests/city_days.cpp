// Days in the castle leave nothing behind. bench/castle_days.cpp takes its time for it.
#include "tests/players/resident.h"

#include <gtest/gtest.h>

TEST(CityDays, leaveNothingBehind) {
    constexpr float kAMinuteAFrame = 3600;
    Resident player;
    player.live(0.3f, kAMinuteAFrame); // until he has seen everything once
    EXPECT_EQ(player.spendAYear(kAMinuteAFrame), "");
}

// Taps at random on all screens; another seed is another monkey, with other mishaps.
TEST(CityDays, surviveAMonkey) {
    constexpr int kTaps = 150;
    Resident player;
    EXPECT_EQ(player.monkeyAbout(kTaps, uint32_t(GTEST_FLAG_GET(random_seed))), "");
}
