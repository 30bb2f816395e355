// The ways to the buttons behind which the sensible beginner's orders stand. He gives none that has no way,
// or whose way isn't open to him yet, and a test walks them all in the game: an order can't outlive its
// button.
//
//     if (const Way* const way = findWay(messages.levy); way && way->opening.isFor(lord)) ...
#pragma once

#include "rules/Calendar.h"
#include "rules/EventRules.h"
#include "rules/Messages.h"

#include <span>
#include <string>
#include <vector>

struct Way {
    struct Passer {
        events::Lord lord;
        int step; // of the campaign
        calendar::Hour now;
    };
    struct Opening {
        int level = 0, step = 0; // of the player
        events::Entry event = {};
        std::span<const calendar::Hours> hours = {}; // none: always

        bool isFor(const Passer& passer) const;
    };

    RequestId order = {}; // the request that the last tap sends
    // From the castle on: the names of buttons (ui/Named.h) and the keys of their texts.
    const char* taps = "";
    Opening opening = {};

    std::vector<std::string> getSteps() const; // one for each tap
};

std::span<const Way> ways();
std::span<const RequestId> askedByTheGame(); // without a tap
const Way* findWay(RequestId order);         // null for an order that nobody can give
