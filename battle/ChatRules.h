// Who may say how much in the chat, and how often. The chat room tells the player before he sends, and the
// server holds everybody to it.
#pragma once

#include <cstdint>
#include <string_view>

namespace chat {

// The channels, as they are sent.
enum Channel { kSystem, kWhisper, kLegion, kRegion, kCountry, kWorld, kTeam };

inline constexpr int kLongest = 200; // characters in a line

constexpr int countCharacters(std::string_view text) { // each is as long as its first byte says
    int count = 0;
    for (size_t at = 0; at < text.size(); ++count) {
        const auto first = uint8_t(text[at++]);
        for (const int longer : {0xC0, 0xE0, 0xF0, 0xF8, 0xFC}) at += first >= longer && first <= 0xFD;
    }
    return count;
}

// The seconds between two lines in a channel; 0: no limit, -1: he may not speak there.
constexpr int getPause(int channel, int level, int vipLevel) {
    switch (channel) {
    case kWhisper:
    case kLegion:
    case kCountry: return 5;
    case kRegion: return 10;
    case kWorld: return level < 1 ? -1 : vipLevel > 0 ? 5 : 10;
    case kTeam: return 1;
    default: return 0;
    }
}

// More than the pause has to pass. Times are the server's, in whole seconds; 0 before the first line.
constexpr bool isTooFast(int pause, int64_t last, int64_t now) {
    return pause > 0 && now - last <= pause;
}

} // namespace chat
