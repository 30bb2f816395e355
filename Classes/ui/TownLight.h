// The light over the player's town and all the land: golden in the late afternoon, dim by night, when
// lanterns and windows shine. In autumn the green is no longer young.
#pragma once

#include "engine/draw/texture.h"
#include "engine/scene/node.h"
#include "rules/Calendar.h"

namespace townlight {

struct Light {
    bool operator==(const Light&) const = default;

    engine::Colour day; // what the sky gives: the colour of all that doesn't shine by itself
    uint8_t lamps = 0;  // how bright the others are: 0 while nobody lights them
    uint8_t low = 0;    // the sun, in the west: there it is warmer, and in the east the shade is blue

    engine::Colour at(float east) const; // on what stands there: 0 is the town's western edge, 1 its eastern
};

Light getLight(const calendar::Hour& now); // it changes each quarter of an hour
Light getLight();                          // now; full day as long as nobody has told the game's hour
engine::Colour overLand();                 // now, on maps: names and roads can be read by night, too
engine::Colour overSnow();                 // the same, with little of the sky's colour
// After dusk a house's lamps, on the ground round it.
void kindle(engine::Node* house, engine::Point at, float wide);

// The ground in that light, with its lamps, as one picture: a second one over it would cost time in each
// frame. Nothing when there is no such file.
engine::Texture* paint(const std::string& ground, const std::string& lamps, const Light& light);

} // namespace townlight
