// Two hours of the castle at a hundredfold speed, with all that eight days bring, and ten rounds of all that
// can be pressed: nothing may pile up, get stuck or go wrong. Says PASSED or FAILED.
#include "tests/players/resident.h"

#include <gtest/gtest.h>

#include <sys/resource.h>

TEST(CastleDays, leaveNothingBehind) {
    constexpr float kSpeed = 100, kDays = 2 * kSpeed / 24, kYear = 4;
    Resident player;
    player.live(kDays - 2 * kYear, kSpeed);
    for (int year = 0; year < 2; ++year) EXPECT_EQ(player.spendAYear(kSpeed), "");
}

TEST(CastleDays, everythingIsSeenTenTimes) {
    engine::Image::keepLoaded(0); // as the game does
    Resident player;
    EXPECT_EQ(player.seeEverythingAgain(8), "");
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    std::printf("%ld MB at most, with the practice server and the software renderer\n",
                used.ru_maxrss / 1024);
}
