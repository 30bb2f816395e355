// What players, legions and a king's reign may be called, and what stands on a lord's banner. Whoever reads a
// name sees all of it, and nobody can pass for somebody else by letters that are drawn alike or not at all.
#pragma once

#include <span>
#include <string>
#include <string_view>

namespace naming {

// A text in one line, with single blanks, without what nobody can see.
std::string clean(std::string_view text);

// The same for two names that readers can't tell apart.
std::u32string getLook(std::string_view name);

std::string getFirstLetter(std::string_view name); // stands on banners; empty when it is a sign

inline constexpr int kShortest = 4, kLongest = 12; // of a lord
int getLength(std::string_view name);              // Chinese letters and their like count twice
bool isForLord(std::string_view name);             // letters and digits of any alphabet, "." and "@"
// It holds one of the words, or is one of them in other capitals.
bool isForbidden(std::string_view name, std::span<const std::string> words);

} // namespace naming
