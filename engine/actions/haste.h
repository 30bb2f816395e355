// Time that runs faster for a part of the stage:
//
//     hasten(field, 2);   // the actions of the field, and of all below it, twice as fast; 1: as usual
//
// One part at a time: another one ends the haste of the last.
#pragma once

#include "engine/scene/node.h"

namespace engine {

void hasten(Node* node, float times);

} // namespace engine
