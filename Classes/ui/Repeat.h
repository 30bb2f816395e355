// Whoever keeps his finger on a button that is pressed many times goes on giving its order, each once the
// server has answered the one before, and reads meanwhile what that has cost and brought:
//
//     ui::repeat(levy_, {messages.levy});
//     ui::repeat(levy_, {}); // for now a tap is all that it takes
//     ui::repeat(drill, {.reply = messages.drill, .about = hero, .price = {Reward::Merit, 20}});
//
// It ends when he lets go or slides off, when something opens over the button, when the server refuses, and
// when the button is about something else than before; and where he would think again: at the order's aim,
// when it costs twice as much as at the beginning, and when a large part of what he had is gone. That part
// ends taps in a row, too, and no tap pays more than the price that stood there when the finger came down.
// What costs gold is never repeated: its button isn't told here.
#pragma once

#include "Classes/runtime/NextAim.h"
#include "Classes/ui/Reward.h"
#include "engine/scene/menu.h"
#include "rules/MessageNumber.h"

#include <functional>

namespace ui {

struct Order {
    ReplyId reply{}; // none: it isn't repeated
    int about = 0;   // whom or what
    int failure = 0; // the status after which he tries again, besides success
    Reward price = {Reward::Silver};
    std::function<int()> level = {}; // that it raises
    Aim aim = {};
    bool isRefused = false; // for now: a finger that stays doesn't try again

    bool isLike(const Order& other) const {
        return reply == other.reply && about == other.about && failure == other.failure;
    }
};

void repeat(engine::MenuItem* button, const Order& order);
bool isRepeating();         // the order that is being given comes from a finger that stays
bool isHeld(ReplyId reply); // such a finger still lies on the button of that order

} // namespace ui
