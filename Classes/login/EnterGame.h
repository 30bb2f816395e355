// What the start screen and the name screen share.
#pragma once

#include "engine/base/json.h"
#include "engine/scene/node.h"

// The picture that both stand on, as large as the screen.
engine::Node* loginGround();

// The player's role is known: to the choice of a kingdom, or through the castle's door.
void enterGame(const Json::Value& role);
void enterCastle(); // he has a kingdom, too
