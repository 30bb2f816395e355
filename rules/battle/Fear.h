// From the third map on most armies of the campaign fear one building of the lord who comes: before a good
// one he wins where another lord, just as strong, loses. Men from the Barracks stand longer there, blades of
// the Armoury bite deeper, and heroes of the Academy know more of their skills.
#pragma once

#include "rules/Buildings.h"

#include <algorithm>

struct Fear {
    int building = -1; // of the lord; -1: they fear nothing
    int level = 0;     // that it has
    int foes = 1;      // their own level

    struct Gain { // for his army's ratios
        double damage = 0, reduction = 0, skill = 0;
    };
    // A poor building gives them courage instead. A usual one is a little lower than they are.
    constexpr Gain getGain() const {
        constexpr double kPoor = 0.6, kUsual = 0.8, kGood = 1, kRate = 0.4;
        const double part = std::clamp(double(level) / std::max(1, foes), kPoor, kGood);
        const double gain = kRate * (part - kUsual);
        return {building == buildings::Armoury ? gain : 0, building == buildings::Barracks ? gain : 0,
                building == buildings::Academy ? gain : 0};
    }
};
