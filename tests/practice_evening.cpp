// A newcomer's first evening and first days, as bench/beginner_days.cpp tells them hour by hour. All prices
// and gains of the first levels come together here: when one of them changes, this says what it does to the
// game.
#include "tests/players/beginner.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

namespace {

practice::Options morning() {
    practice::Options options = still();
    options.hour = 9;
    return options;
}

} // namespace

TEST(PracticeEvening, LeadsThroughTheFirstMap) {
    int lost = 0;
    for (const uint32_t luck : {1, 3}) {
        practice::Options options = morning();
        options.seed = luck;
        practice::Server server(options);
        Beginner player(server, "Zhao");
        player.play(60);
        const Beginner::Hour& hour = player.diary().back();
        EXPECT_GE(hour.map, 1) << luck;
        EXPECT_GE(hour.level, 7);
        lost += hour.lost;
        EXPECT_GT(hour.won, hour.lost);
        EXPECT_LT(hour.waited(), 10 * 60);
    }
    EXPECT_GE(lost, 1) << "there is something to come back for";
}

// Whether he does all that pays or half of it: no army stops him for long, and in the end the world is open.
TEST(PracticeEvening, EndsBeforeTheOpenWorld) {
    constexpr int kEvening = 120, kStep = 10, kMostFights = 6, kMostMinutes = 20;
    for (const auto manner : {Beginner::Manner::Diligent, Beginner::Manner::HalfDiligent}) {
        practice::Server server(morning());
        Beginner player(server, "Zhao", manner);
        for (int minutes = 0; minutes < kEvening && player.diary().back().map < 2; minutes += kStep)
            player.play(kStep);
        EXPECT_GE(player.diary().back().map, 2) << int(manner);
        for (const Beginner::Meeting& meeting : player.road()) {
            EXPECT_LE(meeting.fights, kMostFights) << meeting.name;
            EXPECT_LE(meeting.minutes, kMostMinutes) << meeting.name;
        }
    }
}

// Not with any luck: on two first evenings of eight he wins each raid, on one he is through within minutes.
TEST(PracticeEvening, MakesHimComeBack) {
    practice::Options options = morning();
    options.seed = 3;
    practice::Server server(options);
    Beginner player(server, "Zhao");
    player.playDays(3);
    EXPECT_EQ(player.faults(), std::vector<std::string>());
    EXPECT_GE(player.diary().back().level, 18);
    EXPECT_GE(player.diary().back().map, 2) << "the gates of the world are open";
}
