#include "rules/battle/TeamLines.h"

#include <algorithm>
#include <utility>

TeamLines::TeamLines(std::array<Roster, 2> rosters, int lines)
    : lines_(std::clamp(lines, 1, 5)), line_(lines_ - 1) {
    for (size_t side = 0; side < 2; ++side) {
        sides_[side].left = int(rosters[side].size());
        sides_[side].roster = std::move(rosters[side]);
    }
}

bool TeamLines::next() {
    while (sides_[0].left && sides_[1].left) {
        line_ = (line_ + 1) % lines_;
        if (stepIn(0) && stepIn(1)) return true;
    }
    return false;
}

// The next of the roster; after the last one, somebody who has no foe on his own line.
bool TeamLines::stepIn(int side) {
    Side& own = sides_[size_t(side)];
    int& place = own.onLine[size_t(line_)];
    if (place == kNobody && own.next < int(own.roster.size())) place = own.next++;
    for (size_t other = 0; place == kNobody && other < own.onLine.size(); ++other) {
        if (sides_[size_t(1 - side)].onLine[other] == kNobody) std::swap(place, own.onLine[other]);
    }
    return place != kNobody;
}

void TeamLines::stepOut(int side) {
    sides_[size_t(side)].onLine[size_t(line_)] = kNobody;
    --sides_[size_t(side)].left;
}

void TeamLines::settle(int winner) {
    Fighter& victor = sides_[size_t(winner)].roster[getFighter(winner)];
    stepOut(1 - winner);
    if (++victor.wins < victor.mostWins) return;
    if (sides_[size_t(1 - winner)].left)
        stepOut(winner);
    else
        victor.mostWins = victor.wins + 1; // he has beaten the last foe and stays: clients see it by this
}
