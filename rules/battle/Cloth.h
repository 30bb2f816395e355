// What the men of an army wear. Kingdoms come first, by their numbers. Foes on the campaign's road wear what
// is lighter or darker than all three: so they stay apart for everybody's eyes.
#pragma once

#include <array>

enum class Cloth { None = -1, Blue, Green, Red, Yellow, Black, White, Count };

// By the chapter of the road, from 0: yellow turbans, the black riders of the west, ghosts in white...
constexpr Cloth clothOfChapter(int map) {
    using enum Cloth;
    constexpr Cloth kCloths[] = {Yellow, Black,  White,  Yellow, Black, Yellow, White, Black, Yellow,
                                 White,  Yellow, Yellow, White,  Black, White,  White, Black};
    return map >= 0 && map < int(std::size(kCloths)) ? kCloths[map] : Red;
}

// As both wear it against one another: who has none gets one, and never the other's.
constexpr std::array<Cloth, 2> clothsFor(Cloth attacker, Cloth defender) {
    using enum Cloth;
    if (attacker == None) attacker = defender == Blue ? Green : Blue;
    if (defender == None) defender = attacker == Blue ? Red : Black;
    if (attacker == defender) defender = attacker == Black ? White : Black;
    return {attacker, defender};
}
