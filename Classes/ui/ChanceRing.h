// How many of ten battles somebody would win: a ring of ten parts, of which as many shine.
#pragma once

#include "engine/scene/node.h"

namespace ui {

engine::Node* chanceRing(int won); // around "7 of 10"
engine::Node* emptyChanceRing(int won);

} // namespace ui
