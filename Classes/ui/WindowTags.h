// The tags by which other screens find a window on the running one, or close it. One that nobody looks for
// has none: which is open, CCWinForm knows.
#pragma once

struct WindowTag {
    enum {
        Army = 50, // on the campaign's screen, like a raid
        Letters = 600,
        Raid = 1001,
        Campaign = 2800,
        Legion = 10001,
        Arena = 10006,
        Profile = 10007, // of a player
    };
};
