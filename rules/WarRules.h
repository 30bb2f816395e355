// The war of the three kingdoms: what morale and anger add to an army, and what the war brings. The game
// shows it, and whoever decides the battles reckons with it.
#pragma once

#include <climits>
#include <cstdint>

namespace kingdomwar {

inline constexpr int kRoom = 50; // armies on a side, here as in a siege,
inline constexpr int kLines = 5; // and so many duels at once

// What the chat tells of an evening: the lists of volunteers, both battles, and who has won them.
enum News { Lists, ListsClosed, FirstBegins, FirstOver, SecondBegins, SecondOver, FirstWon, CrownWon };

// Up to so many points a side's armies are so much stronger, in percent.
struct Morale {
    int most, attack;
};
inline constexpr Morale kMorale[] = {{500, 0},   {1000, 1},  {1500, 3},  {2000, 5},  {2500, 7},    {3500, 9},
                                     {4500, 11}, {5500, 13}, {6500, 15}, {7500, 17}, {INT_MAX, 20}};

struct Anger {
    int most, attack, defence;
};
inline constexpr Anger kAnger[] = {{0, 0, 0},     {100, 2, 1},   {200, 6, 3},      {300, 10, 5},
                                   {400, 16, 8},  {500, 24, 12}, {600, 32, 16},    {700, 42, 21},
                                   {800, 52, 26}, {999, 64, 32}, {INT_MAX, 80, 40}};

constexpr auto& findBand(const auto& bands, int points) {
    const auto* band = bands;
    while (points > band->most) ++band;
    return *band;
}
constexpr int getMoraleBonus(int points) {
    return findBand(kMorale, points).attack;
}
constexpr int getAngerBonus1(int points) {
    return findBand(kAnger, points).attack;
}
constexpr int getAngerBonus2(int points) {
    return findBand(kAnger, points).defence;
}

// How a side comes by its points. Champions meet in duels: a victory lifts the others' hearts, and a defeat
// angers them. Encouragement and cheers do both, and waiting makes everybody angry. When the hour strikes
// both sides are a little short of the last band of anger, wherever the duels have gone: some more of either
// brings a side there. The help text tells the amounts (KindomFightHelpView_LeftContent).
struct Spirit {
    int morale = 0, anger = 0;
};
inline constexpr int kMoraleOfVictory = 900, kAngerOfDefeat = 20, kAngerOfMinute = 35;
inline constexpr Spirit kBoost{.morale = 10, .anger = 2}, kCheer{.morale = 200, .anger = 20};
constexpr Spirit getSpirit(int minutes, int victories, int defeats, int boosts, int cheers) {
    return {victories * kMoraleOfVictory + boosts * kBoost.morale + cheers * kCheer.morale,
            minutes * kAngerOfMinute + defeats * kAngerOfDefeat + boosts * kBoost.anger +
                cheers * kCheer.anger};
}

// What a battle brings whoever fought in it, by his level and his victories.
struct Reward {
    int64_t merit, silver;
};
constexpr Reward getReward(int64_t level, int wins, bool hasWon) {
    const double factor = wins <= 1 ? 1 : 1.1 + 0.05 * wins;
    const double merit = double((level + 20) * (hasWon ? 10 : 5)) * factor;
    // What falls short of a whole number by an error of the sum is whole.
    return {int64_t(merit + 1e-6), hasWon ? level * 150 + 15000 : level * 100 + 5000};
}

constexpr int getCheerReward(int level) { // in silver, when his side has won
    return level * 100 + 10000;
}

// Champions fight for honour, and a duel brings more of it than a battle.
constexpr int getDuelMerit(int level, bool hasWon) {
    return (level + 20) * (hasWon ? 50 : 20);
}

// What those who fought for the king's kingdom get of him, in levies at their levels: more for each boost, so
// that it pays to encourage one's men. Now and then he is generous.
constexpr int getKingsReward(int boosts, bool isGenerous) {
    return (45 + 3 * boosts) * (isGenerous ? 2 : 1);
}
inline constexpr int kGenerous = 20; // of a hundred

inline constexpr int kLongestTitle = 10; // characters

} // namespace kingdomwar
