// What the attributes of gear are worth to whom. Scholars act by stratagem: neither sword nor horse is of use
// to them, and nobody else reads their books. `gear_worth` of bench/ tells how far each decides a battle.
#pragma once

#include "rules/ModelEquipmentDefine.h"

#include <array>

namespace gear {

using Attributes = std::array<double, ModelEquipmentDefine::REFINE_ATT_COUNT>;

// Of one point, by the attributes' numbers.
inline constexpr Attributes kFighters = {20, 10, 12, 11, 0, 2, 4, 0.4, 0.8, 0.4, 0.4},
                            kScholars = {0, 3, 0, 3, 11, 2, 1.5, 0, 0.2, 0.2, 0.1};

constexpr double getWorth(const Attributes& attributes, bool isScholar) {
    double sum = 0;
    for (size_t i = 0; i < attributes.size(); ++i)
        sum += attributes[i] * (isScholar ? kScholars : kFighters)[i];
    return sum;
}

constexpr bool isOfUse(int attribute, bool isScholar) {
    return (isScholar ? kScholars : kFighters)[size_t(attribute)] > 0;
}

} // namespace gear
