// What opens only later, on a bar where all else does something: dark, with a padlock. It can be pressed all
// the same, and then says when.
//
//     setLocked(world_, player->getGameStep() < opening::kWorld);
#pragma once

#include "engine/scene/node.h"

void setLocked(engine::Node* thing, bool isLocked);
