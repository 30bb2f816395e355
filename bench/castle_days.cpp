// Two hours of the castle at a hundredfold speed, with all that eight days bring: nothing may pile up, get
// stuck or go wrong. Says PASSED or FAILED.
#include "tests/resident.h"

#include <gtest/gtest.h>

TEST(CastleDays, leaveNothingBehind) {
    constexpr float kSpeed = 100, kDays = 2 * kSpeed / 24, kYear = 4;
    Resident player;
    player.live(kDays - 2 * kYear, kSpeed);
    for (int year = 0; year < 2; ++year) EXPECT_EQ(player.spendAYear(kSpeed), "");
}
