// The gift for the first recharge, and what a gift code looks like. The game shows the one and checks the
// other before it asks; whoever hands out gifts goes by the same lines.
#pragma once

#include <algorithm>
#include <string_view>

namespace activity {

// For the first gold that a player buys, whatever he pays.
inline constexpr int kFirstGold = 50, kFirstSilver = 10000, kFirstFood = 10000;
inline constexpr int kFirstItems[] = {13, 1011};

inline constexpr int kLoginDays = 7;

inline constexpr int kCodeLength = 8;

constexpr bool isGiftCode(std::string_view text) {
    return text.size() == kCodeLength && std::ranges::all_of(text, [](char letter) {
               return ('a' <= letter && letter <= 'z') || ('0' <= letter && letter <= '9');
           });
}

} // namespace activity
