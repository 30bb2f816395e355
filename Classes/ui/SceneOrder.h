// What lies over what on the running screen: the higher number, and among equals whoever has come later. All
// heights of windows, and of what lies over them, stand here; how a window orders its own parts is its
// matter.
#pragma once

struct SceneOrder {
    enum {
        Alarm = 10,      // the tutorial's, over the town itself
        PlayerBar = 111, // the castle's
        FunctionBar = 120,
        Windows = 120,     // and the chat's strip on the maps
        OverStrip = 121,   // where that would cover what is said, or be covered
        WarField = 125,    // of the kingdom war
        WarStrip = 130,    // the chat's, above that field's armies
        OverWindows = 135, // what a window leads to, panels of buildings, questions; and battles
        Curtain = 136,     // falls before a battle
        Lessons = 137,     // and the hero who has just come: they wait for one another
        Notices = 138,     // that nobody may miss
        Shows = 150,       // of the tutorial: no finger reaches what lies below
        Gifts = 161,
        Boards = 170, // the day's news, and what the tutorial gives
        Talks = 999,  // before and after a battle
        Busy = 1000,
        Celebrations = 2900,
        Words = 3000, // short ones, and what explains a thing that was tapped
    };

    // Over whatever screen is the running one.
    enum { OverScreens = 1, OverAll = 2 };
};
