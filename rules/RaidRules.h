// How a team of lords fights a host of the campaign.
#pragma once

#include "rules/Calendar.h"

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

} // namespace raids
