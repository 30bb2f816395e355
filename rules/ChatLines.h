// What the numbers of the chat's lines mean. A line begins with its channel, and to it is added what it is
// besides plain words: 35 shows the world an item, 10005 brings it news.
#pragma once

namespace chat {

inline constexpr int kWords = 0, kOfficials = 10, kItem = 30, kHero = 40, kRaidCall = 50, kNews = 10000;

constexpr int getForm(int number) {
    return number >= kNews ? kNews : number - number % 10;
}

// What a speaker hears in place of his own line.
inline constexpr int kImpossible = -1, kGagged = -2, kNotThere = -3;

// The kind of news that tells him that his words have found nobody: no such player, no legion, no kingdom.
inline constexpr int kUnheard = -1;

// Of so many maps of the campaign everybody hears who was the first to win them.
inline constexpr int kMapsInNews = 15;

} // namespace chat
