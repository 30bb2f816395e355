// Who may say how much in the chat, and how often. The chat room tells the player before he sends, and the
// server holds everybody to it.
#pragma once

#include "rules/ChatLines.h"

#include <cstdint>

namespace chat {

// The channels, as they are sent.
enum Channel { kSystem, kWhisper, kLegion, kRegion, kCountry, kWorld, kTeam };

inline constexpr int kLongest = 200; // characters in a line

// The seconds between two lines of a kind in a channel; 0: no limit, -1: he may not speak there.
constexpr int getPause(int line, int level, int vipLevel) {
    switch (line) {
    case kWhisper:
    case kLegion:
    case kCountry: return 5;
    case kRegion: return 10;
    case kWorld: return level < 1 ? -1 : vipLevel > 0 ? 5 : 10;
    case kTeam: return 1;
    }
    switch (getForm(line)) {
    case kItem:
    case kHero: return 5;
    case kRaidCall: return vipLevel > 0 ? 10 : 15;
    default: return 0;
    }
}

// More than the pause has to pass. Times are the server's, in whole seconds; 0 before the first line.
constexpr bool isTooFast(int pause, int64_t last, int64_t now) {
    return pause > 0 && now - last <= pause;
}

} // namespace chat
