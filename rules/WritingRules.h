// What players write to one another, over their gates and to the help desk: how long it may be, and who may
// write at all. Each learns it before he sends, and the server holds everybody to it. The chat and the
// legions have limits of their own.
#pragma once

#include <cstdint>
#include <string_view>

namespace writing {

constexpr int countCharacters(std::string_view text) { // each is as long as its first byte says
    int count = 0;
    for (size_t at = 0; at < text.size(); ++count) {
        const auto first = uint8_t(text[at++]);
        for (const int longer : {0xC0, 0xE0, 0xF0, 0xF8, 0xFC}) at += first >= longer && first <= 0xFD;
    }
    return count;
}

inline constexpr int kLongestLetter = 500, kLongestQuestion = 500; // characters
inline constexpr int kLongestGreeting = 66;                        // bytes: accents take two

constexpr bool mayWriteLetters(int level) { // to whom he likes; anybody may answer
    return level >= 10;
}

} // namespace writing
