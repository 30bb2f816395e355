// Whoever keeps his finger on a button that is pressed many times goes on giving its order, each once the
// server has answered the one before:
//
//     ui::repeat(levy_, {messages.levy});
//     ui::repeat(drill, {messages.drill, hero}); // each answer may make the button anew
//     ui::repeat(levy_, {});                     // for now a tap is all that it takes
//
// It ends when he lets go or slides off, when something opens over the button, when the server refuses, and
// when the button is about something else than before. What costs gold is never repeated: its button isn't
// told here.
#pragma once

#include "engine/scene/menu.h"
#include "rules/MessageNumber.h"

namespace ui {

struct Order {
    ReplyId reply{}; // none: it isn't repeated
    int about = 0;   // whom or what
    int failure = 0; // the status after which he tries again, besides success
    bool operator==(const Order&) const = default;
};

void repeat(engine::MenuItem* button, const Order& order);
bool isRepeating();         // the order that is being given comes from a finger that stays
bool isHeld(ReplyId reply); // such a finger still lies on the button of that order

} // namespace ui
