// The buttons of the bar below the castle, from its right end on, by the tags under which the tutorial asks
// for them (TutorOrder::WhereIsButton).
#pragma once

struct BarButton {
    enum Tag {
        None,
        World = 2,
        Campaign,
        Options,
        Legion,
        Events,
        Arena,
        Quests,
        Shop,
        Tavern,
        Gear,
        Heroes
    };
};
