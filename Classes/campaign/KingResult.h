// What the contest for the throne means for a player while it goes on and when it is over: up to three lines,
// and perhaps a button that collects his reward.
#pragma once

#include "rules/Calendar.h"

#include <string>

struct KingContest {
    std::string me, left, right, king; // names: the player's, the princes', the king's
    int stage = 0;                     // see ModelKingStage
    int betOn = -1, odds = 1;          // 1 the left prince, 2 the right one; 1 double, 2 fourfold
    bool isPaid = false;               // he has his reward
    calendar::Hour now;
    int days = 0; // since the server opened
};

struct KingResult {
    std::string lines[3] = {};
    bool hasButton = false, canClaim = false;

    bool isEmpty() const { return lines[0].empty(); }
};

KingResult getKingResult(const KingContest& contest);

std::string getOdds(int option); // of a bet, in words
