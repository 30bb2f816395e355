// Buttons that others point at have a name: the tutorial shows them to a newcomer, tests tap them, and a tool
// reads their places off the screens for the tutorial's table.
//
//     attack_ = add(box, button(kRedButton, "WarpathArmyView_Attack", ...), {802, 116});
//     giveName(attack_, "attack");
//
//     if (const Node* button = ui::named("attack")) finger->setPosition(button->getWorldBox().centre());
#pragma once

#include "engine/scene/node.h"

#include <string>

namespace ui {

void giveName(engine::Node* thing, const std::string& name);

// The uppermost one of that name that the player sees, scrolled into view; or nothing.
engine::Node* named(const std::string& name);

// The answer to the tutorial's question where something is. None comes from who is off the stage.
void tellPlace(const engine::Node* thing);

// How far a box must move to lie within a room.
engine::Point wayInto(const engine::Rect& box, const engine::Rect& room);

} // namespace ui
