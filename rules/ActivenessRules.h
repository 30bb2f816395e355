// The points of a day's activeness, and what the chests hold that they open. The game shows it, and whoever
// hands it out goes by the same lines.
#pragma once

#include "engine/base/json.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace activeness {

inline constexpr int kChests = 6;

constexpr int getPoints(int times, int most, int each) { // of one task
    return std::clamp(times, 0, most) * each;
}

struct Contents {
    std::string good; // by its name in the player's record; empty for one that no chest holds
    int amount = 0;
};

// By the chest's place, and the kind and value of its row. A day may be worth more than others.
inline Contents getContents(int chest, const std::string& kind, const Json::Value& value, int level,
                            double rate) {
    constexpr int kSilverChest = 3;
    const auto times = [rate](double amount) {
        constexpr double kMost = 2e9;
        return int(std::min(kMost, std::max(0.0, std::trunc(amount * rate)))); // 0 for no number, too
    };
    if (chest == kSilverChest) {
        const int64_t square = int64_t(level) * level, part = json::integer(value, 0u);
        if (!part) return {"sl", 0};
        return {"sl", times(double(square / part) * json::integer(value, 1u) + json::integer(value, 2u))};
    }
    const double base = json::integer(value);
    if (kind == "jg" || kind == "ww") return {kind, times(base * level)};
    if (kind == "jl" || kind == "gl") return {kind, times(base)};
    return {};
}

} // namespace activeness
