// What players write to one another, over their gates and to the help desk: how long it may be, and who may
// write at all. Each learns it before he sends, and the server holds everybody to it. The chat and the
// legions have limits of their own.
#pragma once

namespace writing {

inline constexpr int kLongestLetter = 500, kLongestQuestion = 500; // characters
inline constexpr int kLongestGreeting = 66;                        // bytes: accents take two

constexpr bool mayWriteLetters(int level) { // to whom he likes; anybody may answer
    return level >= 10;
}

} // namespace writing
