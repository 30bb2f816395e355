// What teams have fought for, by the number in the report of their battle. The game reckons itself what the
// first two kinds bring; for a raid the report says it. So does the practice server's for a siege, which
// therefore has a raid's number, and more lines.
#pragma once

enum TeamKind { TeamSiege = 1, TeamWar, TeamRaid };
