// What an army of the campaign wears besides its cloth. The game has a sheet of its soldiers in each garb.
#pragma once

#include <iterator>

enum class Garb { Plain, Turban, Furs, Hood, Straw, Pheasant, Count };

// By the chapter of the road, from 0: Yellow Turbans, men of the west, looters in the snow, boatmen of the
// south, the plumes of Lu Bu... Ghosts wear hoods.
constexpr Garb garbOfChapter(int map) {
    using enum Garb;
    constexpr Garb kGarbs[] = {Turban, Furs,   Hood,  Straw, Pheasant, Plain, Plain, Straw, Plain,
                               Furs,   Turban, Straw, Hood,  Hood,     Hood,  Hood,  Hood};
    return map >= 0 && map < int(std::size(kGarbs)) ? kGarbs[map] : Plain;
}
