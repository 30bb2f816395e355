// The level of a piece of gear, written over its picture: plain ones are easily taken for empty places.
#pragma once

#include "engine/scene/node.h"

namespace ui {
void addLevel(engine::Node* piece, int level);
}
