// How a team of lords fights a host of the campaign.
#pragma once

namespace raids {

// So many duels at a time: the first lords meet the first armies of the host. All others wait until somebody
// has fallen or may rest.
inline constexpr int kLines = 3;

// Whom a team takes, as its founder has chosen.
enum Restriction { ForAll, OwnKingdom, OwnLegion };

} // namespace raids
