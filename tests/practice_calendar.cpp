// The game's calendar, which its screens and the practice server share.
#include "practice/world.h"
#include "rules/Calendar.h"

#include <gtest/gtest.h>

using namespace calendar;

namespace {

// What is on at that time, in words.
std::string eventsAt(const Hour& now) {
    // The phase of the war is the index here, so the names have to stay in the order of the
    // phases, with the empty one for peace.
    constexpr const char* kWar[] = {"", "war sign-up ", "war soon ", "war 1 ", "war pause ", "war 2 "};
    // The words come out in the order of this list, and each ends with a space. The expected texts
    // below need the same order and the same space at their end.
    const std::pair<const char*, bool> kEvents[] = {
        {"elite ", find(kEliteHours, now) >= 0},
        {"siege sign-up ", siege::kSignUp.hold(now)},
        {"gathering 1 ", find(siege::kGatherings, now) == 0},
        {"gathering 2 ", find(siege::kGatherings, now) == 1},
        {"no levy ", siege::kNoLevy.hold(now)},
        {"contest ", throne::kContest.hold(now)},
        {"seats ", throne::kChallenges.hold(now)},
        {"bets ", throne::kBets.hold(now)},
        {"court ", throne::kCourt.hold(now)},
        {"notice ", throne::kNotice.hold(now)},
        {kWar[war::getPhase(now)], war::getPhase(now) != war::Peace},
        {"mines ", calendar::mines::kFight.hold(now)},
        {"mines over ", find(calendar::mines::kAftermath, now) >= 0},
    };
    std::string events;
    for (const auto& [name, isOn] : kEvents) events += isOn ? name : "";
    return events;
}

} // namespace

TEST(Calendar, KnowsTheHoursOfTheYear) {
    // Many rows stand in pairs on both sides of a change, such as 13:59 and 14:00 in spring, when
    // the contest and the seats begin.
    struct {
        int season, hour, minute;
        const char* events;
    } constexpr kHours[] = {
        {Spring, 11, 59, ""},
        {Spring, 12, 0, "siege sign-up "},
        {Spring, 13, 59, "elite siege sign-up "},
        {Spring, 14, 0, "siege sign-up contest seats "},
        {Spring, 19, 59, "siege sign-up contest seats "},
        {Spring, 20, 14, "elite gathering 1 no levy contest seats "},
        {Spring, 20, 15, "elite no levy contest seats "},
        {Spring, 20, 20, "elite gathering 2 no levy contest seats "},
        {Spring, 20, 35, "elite no levy contest seats "},
        {Spring, 20, 36, "elite contest seats "},
        {Spring, 21, 0, "elite contest bets "},
        {Spring, 21, 30, "elite contest "},
        {Spring, 21, 49, "elite contest "},
        {Spring, 21, 50, "elite court "},
        {Spring, 23, 59, "court "},
        {Summer, 8, 59, ""},
        {Summer, 9, 0, "war sign-up "},
        {Summer, 20, 49, "elite war sign-up "},
        {Summer, 20, 50, "elite war soon "},
        {Summer, 21, 14, "elite war 1 "},
        {Summer, 21, 15, "elite war pause "},
        {Summer, 21, 20, "elite war 2 "},
        {Summer, 21, 35, "elite "},
        {Autumn, 5, 59, "mines over "},
        {Autumn, 6, 0, ""},
        {Autumn, 21, 31, "elite mines over "},
        {Autumn, 22, 10, "elite "},
        {Winter, 15, 0, ""},
        {Winter, 21, 0, "elite "},
    };
    // Each time is tried at its 59th second. 13:59 is thus the very last second before 14:00, and
    // 20:14 shows that the first gathering lasts through that whole minute.
    for (const auto& [season, hour, minute, events] : kHours)
        EXPECT_EQ(eventsAt({season, hour, minute, 59}), events) << season << ", " << hour << ":" << minute;

    // From 15:00 to 22:00 there are 7 hours, or 25200 seconds. At the end, and in any other
    // season, the answer is 0 and not the time until the next last day.
    EXPECT_EQ(arena::kLastDay.getSecondsLeft({Winter, 15}), 25200);
    EXPECT_EQ(arena::kLastDay.getSecondsLeft({Winter, 21, 59, 59}), 1);
    EXPECT_EQ(arena::kLastDay.getSecondsLeft({Winter, 22}), 0);
    EXPECT_EQ(arena::kLastDay.getSecondsLeft({Autumn, 21}), 0);
}

// Seasons are counted from the opening, hours are the players'.
TEST(Calendar, ReadsBothClocks) {
    constexpr int64_t kZone = 8 * 3600;
    // The first clock gives the season, the second the day and the time. Seasons change daily and
    // come round after four days, so day 5 is a summer like day 1, while the hour and day 100 come
    // from the second clock.
    const Hour evening = getHour(5 * kDay + 20 * 3600, 100 * kDay + 20 * 3600 + 61);
    EXPECT_EQ(evening.season, Summer);
    EXPECT_EQ(evening.getSecondOfDay(), 20 * 3600 + 61);
    EXPECT_EQ(evening.day, 100);
    // Before zero both clocks round down: one second earlier is 23 o'clock of day -1, and two days
    // before the opening it was autumn.
    EXPECT_EQ(getHour(-2 * kDay, -1).day, -1);
    EXPECT_EQ(getHour(-2 * kDay, -1).hour, 23);
    EXPECT_EQ(getHour(-2 * kDay, kZone).season, Autumn);

    practice::World world({.hour = 21, .season = Autumn});
    // Days are counted from the opening and not from the autumn in which this world starts, so the
    // seventh day after the first is a winter.
    const Hour now = world.hourAt(world.timeOf(world.firstDay() + 7, at(9, 30)));
    EXPECT_EQ(now.season, Winter);
    EXPECT_EQ(now.getMinuteOfDay(), at(9, 30));
}

// The evenings that the server's --help names begin within the hour.
TEST(Calendar, BeginsBeforeTheGreatEvents) {
    const struct {
        Season season;
        int hour;
        Hours event;
    } kEves[] = {{Spring, 13, throne::kChallenges},
                 {Spring, 19, siege::kGatherings[0]},
                 {Summer, 20, war::kPhases[war::FirstBattle - 1]},
                 {Autumn, 20, calendar::mines::kFight}};
    for (const auto& [season, hour, event] : kEves) {
        practice::World world({.hour = hour, .season = season});
        EXPECT_FALSE(event.hold(world.hour())) << hour;
        // The hour must lead into the event and not past it. The first gathering and the first
        // battle of the war last only a quarter of an hour, so these worlds have to start early in
        // their hour.
        world.clock.jump(3600);
        EXPECT_TRUE(event.hold(world.hour())) << hour;
    }
}
