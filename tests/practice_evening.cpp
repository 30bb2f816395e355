// A newcomer's first evening and first days, as bench/beginner_days.cpp tells them hour by hour. All prices
// and gains of the first levels come together here: when one of them changes, this says what it does to the
// game.
#include "tests/beginner.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

TEST(PracticeEvening, BringsSomethingEveryFewMinutes) {
    practice::Server server(still());
    Beginner player(server, "Zhao");
    player.play(60);
    const Beginner::Hour& hour = player.diary().back();
    EXPECT_GE(std::pair(hour.map, hour.armies), std::pair(0, 9));
    EXPECT_GT(hour.won, 3 * hour.lost);
}
