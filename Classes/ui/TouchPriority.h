// Who is asked first about a finger: the lower number. All of the game's priorities stand here.
//
// Most widgets need none: they are asked like buttons, and what stands in a window comes with the window at
// the latest (see engine/input/touches.h).
#pragma once

#include "engine/scene/layer.h"

struct TouchPriority {
    enum {
        BusyOverlay = -1128,
        Sparkles = -1028, // hear of every tap and take none
        Dialogs = -228,
        Results = -138,    // of battles and conscriptions
        TalkButton = -133, // over the chat's lines
        ChatStrip = -131,  // over the castle and the maps
        Buttons = engine::kWidgetPriority,
        ButtonLights = Buttons + 1, // lie over a button that is to be pressed
        TownMap = -125,             // and the other maps
        TownPeople = -118,
    };
};
