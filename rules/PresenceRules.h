// What the chests for time spent online hold. The game shows it, and whoever hands it out reckons with it.
#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <span>

namespace presence {

inline constexpr int kStageLevels = 20, kStages = 5; // of the player's level: up to 20, 40, 60, 80 and above

constexpr size_t getStage(int level) {
    return size_t(std::clamp((level - 1) / kStageLevels, 0, kStages - 1));
}

// By the chest's place, from 0, and the numbers of its row. Above the first stage the first three chests pay
// theirs once for every level.
constexpr int64_t getChestAmount(std::span<const int> numbers, int chest, int level) {
    constexpr int kByLevel = 3;
    const size_t stage = getStage(level);
    const int64_t number = stage < numbers.size() ? numbers[stage] : 0;
    return stage > 0 && chest < kByLevel ? level * number : number;
}

} // namespace presence
