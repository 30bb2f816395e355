// What grows round a house of the town: a wing, a wall, a watch-tower, lanterns... Each level of the house
// brings one thing. Whoever has all of them gets them once more, one by one, and better.
#pragma once

#include "engine/scene/sprite.h"

#include <algorithm>

namespace townyard {

inline constexpr int kThings = 12, kGrades = 5;

// The middle of a house over its picture's lower edge: what it gains in height it gains above.
constexpr float getFoot(int building) {
    return building == 0 ? 85 : 63; // the main hall
}

// How good it is there, from 0; -1 while there is none. Each house begins with another thing.
constexpr int getGrade(int building, int thing, int level) {
    const int first = 2 + (thing - building % kThings + kThings) % kThings;
    return level < first ? -1 : std::min((level - first) / kThings, kGrades - 1);
}

// All of it at that level, for a house drawn at `size` of its full one. Returns what is new since the last
// time.
std::vector<engine::Sprite*> dress(engine::Sprite* house, int building, int level, float size = 1);

// The sky's light on a house and all round it, and the lamps there.
void shineOn(engine::Sprite* house, engine::Colour sky, uint8_t lamps);

// Something new stands there: it rises, and a scaffold `wide` across falls to both sides, into the dust.
void raise(engine::Node* thing, float wide, float foot = 0);
void celebrate(engine::Sprite* thing); // one of a yard; it shines, too

} // namespace townyard
