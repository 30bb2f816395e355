// What a place of a formation is for. A troop strikes along its own row first, and the nearest foe in it; so
// whoever stands first in a row is struck, and bows reach the last one there.
//
//     getLot(4, [&](int place) { return army.troops[place].isAlive(); }).blows
#pragma once

namespace ranks {

inline constexpr int kAll = 9, kSide = 3; // a row has three places; the first one faces the foe
constexpr int rowOf(int place) {
    return place % kSide;
}
constexpr int columnOf(int place) {
    return place / kSide;
}

// Whom a foe strikes who stands in that row himself; -1: nobody is left.
template <class IsThere>
constexpr int findTarget(int row, const IsThere& isThere) {
    constexpr int kRows[kSide][kSide] = {{0, 1, 2}, {1, 0, 2}, {2, 1, 0}};
    for (const int next : kRows[row]) {
        for (int place = next; place < kAll; place += kSide) {
            if (isThere(place)) return place;
        }
    }
    return -1;
}

// Whom a troop reaches with what it does: the "actionEffectRangeType" of soldiers, and the "effectRangeType"
// of skills.
enum Range {
    kTarget,
    kLine, // all who stand as far from the foe
    kRow,
    kNeighbours,
    kWholeArmy,
    kLastOfRow,
    kOwn, // from here on it doesn't matter who the target is
    kOwnToCheer,
    kFoesWithMorale,
    kOwnOthers,
};

// Whether what a troop does to its target reaches a place, too.
template <class IsThere>
constexpr bool reaches(int range, int target, int place, const IsThere& isThere) {
    const int rows = rowOf(place) - rowOf(target), columns = columnOf(place) - columnOf(target);
    switch (range) {
    case kLine: return columns == 0;
    case kRow: return rows == 0;
    case kNeighbours: return (rows < 0 ? -rows : rows) + (columns < 0 ? -columns : columns) <= 1;
    case kWholeArmy: return true;
    case kLastOfRow: // over the heads of those in front
        for (int behind = place + kSide; behind < kAll; behind += kSide) {
            if (isThere(behind)) return false;
        }
        return rows == 0;
    default: return place == target;
    }
}

// Whether the first blow of a troop in that row falls on a place, too.
template <class IsThere>
constexpr bool strikes(int range, int row, int place, const IsThere& isThere) {
    const int target = findTarget(row, isThere);
    return range < kOwn && target >= 0 && isThere(place) && reaches(range, target, place, isThere);
}

struct Lot { // of the foe's three rows, so many
    int blows = 0, arrows = 0;
};
template <class IsThere>
constexpr Lot getLot(int place, const IsThere& isThere) {
    Lot lot;
    for (int row = 0; row < kSide; ++row) {
        const int first = findTarget(row, isThere);
        if (first < 0 || rowOf(first) != rowOf(place)) continue;
        int last = first;
        for (int next = first; next < kAll; next += kSide) {
            if (isThere(next)) last = next;
        }
        lot.blows += first == place;
        lot.arrows += last == place;
    }
    return lot;
}

} // namespace ranks
