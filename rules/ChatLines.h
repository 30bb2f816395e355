// What the numbers of the chat's lines mean. A line begins with its channel, and to it is added what it is
// besides plain words: 35 shows the world an item, 10005 brings it news.
#pragma once

namespace chat {

inline constexpr int kWords = 0, kOfficials = 10, kItem = 30, kHero = 40, kRaidCall = 50, kNews = 10000;

constexpr int getForm(int number) {
    return number >= kNews ? kNews : number - number % 10;
}

// What a speaker hears in place of his own line.
enum { kNotThere = -3, kGagged, kImpossible };

// The kinds of news, with their values behind them.
enum News {
    Unheard = -1, // only for a speaker: his words have found nobody: no such player, no legion, no kingdom
    Announcement = 0,
    CastleBeaten = 1,
    ItemFound = 2,
    HostBeaten = 3,
    NewSubject = 4,
    Joined = 5,
    NewLeader = 6,
    Left = 7,
    EmblemRaised = 8,
    ArenaPlace = 9,
    FirstVictory = 10,
    Marches = 11,
    PlaceTaken = 12,
    StormsFirst = 13,
    CityGivenUp = 14,
    Gathers = 15,
    CityTaken = 16,
    ThroneBets = 17,
    LoneKing = 18,
    ThroneOpen = 19,
    NewPrince = 21,
    DuelWon = 22,
    DuelEven = 23,
    NewKing = 24,
    BagOpened = 26,
    MinesOpen = 27,
    RichVein = 28,
    FirstPrince = 29,
    ThroneContest = 30,
    LotteryWon = 31,
    KingdomWar = 32,
    GoldBought = 33
};

// Of so many maps of the campaign everybody hears who was the first to win them.
inline constexpr int kMapsInNews = 15;

} // namespace chat
