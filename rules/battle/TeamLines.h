// Who meets whom where many fight against many, on up to five lines at once. Whoever wins stays on his line
// until he has won as often as he may, or until the last foe has fallen.
//
//     TeamLines lines({attackers, defenders}, 3);
//     while (lines.next()) lines.settle(fight(lines.getFighter(0), lines.getFighter(1)));
#pragma once

#include <array>
#include <cstddef>
#include <vector>

// Of a victor's troop, in his next duel: where his legion has a hospital, a part of the fallen stands again.
constexpr int getMenNextTime(int before, int left, double recovery) {
    return left + int(recovery * (before - left));
}

class TeamLines {
public:
    struct Fighter {
        int mostWins, wins = 0;
    };
    using Roster = std::vector<Fighter>; // in the order in which they step in

    TeamLines(std::array<Roster, 2> rosters, int lines);

    bool next();             // the next duel; false when a side has nobody left
    void settle(int winner); // how it has ended: 0 for the attacker

    int getLine() const { return line_; }
    size_t getFighter(int side) const { return size_t(sides_[size_t(side)].onLine[size_t(line_)]); }
    const Roster& getRoster(int side) const { return sides_[size_t(side)].roster; }
    int getLeft(int side) const { return sides_[size_t(side)].left; } // who fight or wait

private:
    static constexpr int kNobody = -1;
    struct Side {
        Roster roster = {};
        std::array<int, 5> onLine = {kNobody, kNobody, kNobody, kNobody, kNobody};
        int next = 0; // of the roster
        int left = 0;
    };
    bool stepIn(int side);
    void stepOut(int side);

    std::array<Side, 2> sides_;
    int lines_, line_;
};
