// How much a hero can still learn. Nobody is sold a lesson that would bring him nothing: the game shows what
// he can take of it, and whoever teaches him reckons with it.
#pragma once

#include "rules/TrainingRules.h"

namespace training {

// --- experience

inline constexpr int kLesson = 600; // seconds of training; a broken one is lost

constexpr int getHighestLevel(int hall, int rebornLevel) { // his lord's, or that of his next rebirth
    return std::min(hall, getRebornLvCorrect(rebornLevel));
}

// All that leads up to his highest level, and what he keeps for the one after it. Each level needs its own.
template <class Need>
constexpr int64_t getRoom(int level, int experience, int highest, const Need& need) {
    int64_t room = need(std::max(level, highest));
    for (int i = level; i < highest; ++i) room += need(i);
    return std::max<int64_t>(0, room - experience);
}

// --- education

struct Education { // a kind of it
    int gold;      // the first one takes merit instead
    int step;      // so far it can move an attribute
    int reach;     // per cent of the most that his level allows
};
inline constexpr Education kEducations[] = {{0, 3, 50}, {2, 4, 70}, {10, 7, 85}, {20, 12, 100}};

constexpr int getMostEducation(int heroLevel, const Education& kind) { // to which it raises an attribute
    return getMostEducation(heroLevel) * kind.reach / 100;
}

// Of leadership, courage and intelligence: what a hero strikes with. The others only shield him from what
// foes do by them.
constexpr bool isOfUse(int attribute, bool isScholar) {
    return (attribute == 2) == isScholar;
}

// Whoever is paid in gold looks at what the hero needs: it gains at least so much, if he can still take it.
constexpr int getLeastGain(const Education& kind, int room) {
    return std::min(room, kind.step / 4);
}

} // namespace training
