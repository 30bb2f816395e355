// What is written over the picture of a piece of gear: its level, for plain ones are easily taken for empty
// places, or what it would bring its next wearer. And what an empty place is for.
#pragma once

#include "engine/scene/node.h"

namespace ui {
void addLevel(engine::Node* piece, int level);
void addGain(engine::Node* piece, int more, int tag, bool isBetter); // in all else, too
void addNoUse(engine::Node* piece, int tag);                         // to him
void addLock(engine::Node* piece, int level, int tag);               // which he must reach first
engine::Node* shadowOf(size_t type); // stands where he has nothing of that type
} // namespace ui
