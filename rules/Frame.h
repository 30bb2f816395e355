// How a message goes over the wire, in either direction: its length, all included, and its number with two
// bytes each, four empty ones, and four for the player's id, the lowest byte first. Then {"msg":
// [arguments]}.
#pragma once

#include <cstddef>

namespace frame {

inline constexpr size_t kHeader = 12;
inline constexpr size_t kLongest = 32767;
inline constexpr size_t kLongestRequest = 8191; // a game sends no more, though a server would take it

} // namespace frame
