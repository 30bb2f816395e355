// What has the player's attention in his town: a lesson of the tutorial and the town's own news wait for one
// another.
#pragma once

namespace attention {

inline bool isOnLesson = false; // or on a finger that points, or on what goes on at once
inline bool isOnTown = false;

} // namespace attention
