// How a team of lords fights a host of the campaign.
#pragma once

#include "rules/Calendar.h"
#include "rules/CampaignRules.h"

#include <cmath>

namespace raids {

// So many duels at a time: the first lords meet the first armies of the host. All others wait until somebody
// has fallen or may rest.
inline constexpr int kLines = 3;

// Whom a team takes, as its founder has chosen.
enum Restriction { ForAll, OwnKingdom, OwnLegion };

// So many times the merit of its row a host brings now, and as much more often it leaves something behind.
constexpr int getBounty(const calendar::Hour& now) {
    return calendar::find(calendar::kEliteHours, now) >= 0 ? 2 : 1;
}

// What a lord receives for so much merit and so many victories, and how much of it was the merit itself: one
// leads back to the other, in whole numbers.
inline int addStreak(int merit, int wins) {
    return int(std::ceil(merit * (1 + campaign::getStreakBonus(wins)) - 1e-6));
}
constexpr int getWithoutStreak(int reward, int wins) {
    return int(reward / (1 + campaign::getStreakBonus(wins)) + 1e-6);
}

} // namespace raids
