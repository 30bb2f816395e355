// The game's calendar. A season lasts a day and a year four of them, from the hour at which the server
// opened; the hours of a day are those that players see. What happens at fixed hours stands here alone:
// screens and whoever decides ask the same line, and each gives its own clock's present.
//
//     if (calendar::siege::kSignUp.hold(now)) ...
//     const int battle = calendar::find(calendar::siege::kGatherings, now); // 0, 1, or -1 for none
//
// Where two limits differ by a minute, two rules of the game differ: each has its own name.
#pragma once

#include <cstddef>
#include <cstdint>

namespace calendar {

inline constexpr int64_t kDay = 86400, kYear = 4 * kDay; // seconds
inline constexpr int64_t kFirstYear = 500;               // as players count them

enum Season { Spring, Summer, Autumn, Winter };

constexpr int getSeason(int64_t sinceOpening) {
    return int((sinceOpening / kDay % 4 + 4) % 4);
}

struct Hour {
    int season = Spring;
    int hour = 0, minute = 0, second = 0;
    int64_t day = 0; // since 1970, as players count them

    constexpr int getMinuteOfDay() const { return 60 * hour + minute; }
    constexpr int getSecondOfDay() const { return 60 * getMinuteOfDay() + second; }
};

// The same moment by two clocks: seconds since the server opened, and since 1970 as players see them.
constexpr Hour getHour(int64_t sinceOpening, int64_t shown) {
    const int64_t day = (shown < 0 ? shown - kDay + 1 : shown) / kDay;
    const int second = int(shown - day * kDay);
    return {.season = getSeason(sinceOpening),
            .hour = second / 3600,
            .minute = second / 60 % 60,
            .second = second % 60,
            .day = day};
}

constexpr int at(int hour, int minute = 0) { // the minute of the day
    return 60 * hour + minute;
}

enum Seasons { InSpring = 1, InSummer = 2, InAutumn = 4, InWinter = 8, NotInWinter = 7, Daily = 15 };

// Some hours of a day, in some seasons.
struct Hours {
    int seasons;
    int begin, end; // minutes of the day; the last one is no longer theirs

    constexpr bool hold(const Hour& now) const { return !areOver(now) && begin <= now.getMinuteOfDay(); }
    constexpr bool areOver(const Hour& now) const { // for today, or in the wrong season
        return !(seasons >> now.season & 1) || now.getMinuteOfDay() >= end;
    }
    constexpr int getSecondsLeft(const Hour& now) const { // 0 when they are over, or not yet
        return hold(now) ? 60 * end - now.getSecondOfDay() : 0;
    }
};

template <size_t N>
constexpr int find(const Hours (&hours)[N], const Hour& now) { // the first that hold; -1 for none
    for (size_t i = 0; i < N; ++i) {
        if (hours[i].hold(now)) return int(i);
    }
    return -1;
}

// The hosts of the campaign bring twice as much.
inline constexpr Hours kEliteHours[] = {{Daily, at(13), at(14)}, {Daily, at(20), at(23)}};

// Legions sign up for a city. Two of them storm it in the evening, one after the other.
namespace siege {
inline constexpr Hours kSignUp{NotInWinter, at(12), at(20)};
inline constexpr Hours kGatherings[] = {{Daily, at(20), at(20, 15)}, {Daily, at(20, 20), at(20, 35)}};
inline constexpr Hours kTurns[] = {{Daily, at(20), at(20, 15)},
                                   {Daily, at(20, 15), at(20, 35)}}; // who is next
inline constexpr Hours kSecondWaits{Daily, at(20), at(20, 16)};      // and can't sign up again
inline constexpr Hours kEvening{Daily, at(20), at(21)};
inline constexpr Hours kNoLevy{Daily, at(20), at(20, 36)};
inline constexpr Hours kInvitations[] = {{NotInWinter, at(20), at(20, 16)}, // among the war events
                                         {NotInWinter, at(20, 20), at(20, 36)}};
} // namespace siege

// Each kingdom fights for its throne: lords for the princes' seats, then the princes.
namespace throne {
inline constexpr Hours kContest{InSpring, at(14), at(21, 50)};
inline constexpr Hours kChallenges{InSpring, at(14), at(21)};
inline constexpr Hours kBets{InSpring, at(21), at(21, 30)};
inline constexpr int kDuels[] = {at(21, 30), at(21, 35), at(21, 40)};
inline constexpr Hours kCourt{InSpring, at(21, 50), at(24)};  // the new king's
inline constexpr Hours kNotice{InAutumn, at(21), at(21, 30)}; // that there will be a contest
} // namespace throne

// The three kingdoms fight for the crown: two of them, then the victor against the third.
namespace war {
enum Phase { Peace, SignUp, Ready, FirstBattle, Truce, SecondBattle };
inline constexpr Hours kPhases[] = {{InSummer, at(9), at(20, 50)},
                                    {InSummer, at(20, 50), at(21)},
                                    {InSummer, at(21), at(21, 15)},
                                    {InSummer, at(21, 15), at(21, 20)},
                                    {InSummer, at(21, 20), at(21, 35)}};
constexpr Phase getPhase(const Hour& now) {
    return Phase(find(kPhases, now) + 1);
}

// Armies gather for a battle, and when their time is over it is fought. Meanwhile champions meet.
inline constexpr Hours kGatherings[] = {kPhases[FirstBattle - 1], kPhases[SecondBattle - 1]};
inline constexpr int kDuels = 6;
constexpr int getDuel(int battle, int number) { // when it begins
    return kGatherings[battle].begin + 2 * (number + 1);
}
inline constexpr int kLastClaim = at(22);                    // cheers are paid, also to those who didn't ask
inline constexpr Hours kField{InSummer, at(21), at(21, 36)}; // until the last battle has been told of
} // namespace war

// And for the silver mines.
namespace mines {
inline constexpr Hours kFight{InAutumn, at(21), at(21, 30)};
inline constexpr Hours kAftermath[] = {{InAutumn, at(21, 30), at(22)}, {InAutumn, at(0), at(6)}};
} // namespace mines

// The places of the arena are rewarded when the year's last evening strikes ten.
namespace arena {
inline constexpr Hours kLastDay{InWinter, at(0), at(22)};
} // namespace arena

// The war events of the day: while these hours hold, a badge calls players to them.
inline constexpr Hours kCalls[] = {
    {InSpring, at(12), at(21, 51)}, {InSummer, at(9), at(21, 50)}, {InAutumn, at(12), at(21, 30)}};

// All hours of such events. Whoever shows what is on looks again when some of them begin or end.
inline constexpr Hours kEvents[] = {siege::kSignUp,
                                    siege::kGatherings[0],
                                    siege::kGatherings[1],
                                    siege::kInvitations[0],
                                    siege::kInvitations[1],
                                    throne::kContest,
                                    throne::kCourt,
                                    war::kPhases[0],
                                    war::kPhases[1],
                                    war::kPhases[2],
                                    war::kPhases[3],
                                    war::kPhases[4],
                                    mines::kFight,
                                    kCalls[0],
                                    kCalls[1],
                                    kCalls[2]};

} // namespace calendar
