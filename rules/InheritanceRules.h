// What one hero passes on to another, and for how much. The heir never loses anything by it. The game shows
// it beforehand, and whoever carries it out reckons with it. Who would gain nothing inherits nothing.
#pragma once

#include "rules/TrainingRules.h"

#include <array>

namespace inheritance {

enum Kind { Normal, Special }; // for silver, and for gold

constexpr int getAfterInheritLev(Kind kind, int given, int own) {
    return std::max(own, (given * (kind == Special ? 9 : 8) + 5) / 10);
}

constexpr int getAfterInheritZHLev(Kind kind, int given, int own) { // of the next rebirth
    constexpr int kFirst = training::getRebornLvCorrect(0);
    return std::max({own, kFirst, (given - kFirst) * (kind == Special ? 9 : 8) / 10 + kFirst});
}

constexpr int getFosterValueEnd(Kind kind, int given, int own) { // an attribute's education
    return std::max(own, int(int64_t(given) * (kind == Special ? 8 : 5) / 10));
}

struct Growth {                 // what one can pass on
    int level, rebornLevel;     // the level of the next rebirth
    std::array<int, 3> bonuses; // by education

    bool operator==(const Growth&) const = default;
    constexpr int getSum() const { return level + rebornLevel + bonuses[0] + bonuses[1] + bonuses[2]; }
};

constexpr Growth getHeir(Kind kind, bool withEducation, const Growth& given, const Growth& own) {
    Growth heir{getAfterInheritLev(kind, given.level, own.level),
                getAfterInheritZHLev(kind, given.rebornLevel, own.rebornLevel), own.bonuses};
    for (size_t i = 0; withEducation && i < own.bonuses.size(); ++i)
        heir.bonuses[i] = getFosterValueEnd(kind, given.bonuses[i], own.bonuses[i]);
    return heir;
}

constexpr int getCostSivler(int playerLevel, int level, int rebornLevel) { // of the normal kind
    return playerLevel * 800 + level * 700 + training::getRebornLvCorrect(rebornLevel) * 2000 - 102000;
}

inline constexpr int kGold = 500; // for the special kind, and as much for the education

constexpr int getTotalGold(Kind kind, bool withEducation) {
    return kGold * ((kind == Special) + withEducation);
}

} // namespace inheritance
