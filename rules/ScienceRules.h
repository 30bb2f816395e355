// What the levels of sciences bring. The game shows it, and whoever decides battles and pays rewards reckons
// with it.
#pragma once

#include <cstdint>

namespace sciences {

// Those that work outside of battle, by their rows.
enum Science {
    kIrrigation = 16,
    kDeepShafts = 17,
    kFairTaxes = 18,
    kDryRations = 19,
    kGranaries = 20,
    kStrongrooms = 21,
    kDrillGround = 28,
    kSurgeons = 29,
    kChronicle = 30
};

// What the others add to an attribute of every hero, from ModelEquipmentDefine's REFINE_ATT_NORMAL_DAM to
// REFINE_ATT_SOLDIER_NUM. The function tells the level of a science.
template <class LevelOf>
constexpr int64_t getStrength(int attribute, LevelOf levelOf) {
    constexpr struct {
        int science, eachLevel;
    } kSciences[][2] = {{{0, 10}, {22, 10}}, {{6, 7}, {23, 7}},    {{4, 25}, {24, 25}}, {{7, 18}, {25, 18}},
                        {{9, 12}, {26, 12}}, {{11, 10}, {27, 10}}, {{2, 10}, {13, 20}}};
    int64_t strength = 0;
    for (const auto& [science, eachLevel] : kSciences[attribute])
        strength += int64_t(levelOf(science)) * eachLevel;
    return strength;
}

} // namespace sciences
