// What it takes to raise a science, and which places of the formations the sciences open. The game shows it,
// and the practice server goes by it.
#pragma once

class ModelScienceDefine {
public:
    // From a level to the next. kind: the row's "requireLevelMultiplicand", how fast its costs grow.
    static int getUpgradeNeedJunGong(int kind, int base, int level); // military merit
    static int getUpgradeNeedJjcLevel(int kind, int level);          // the level of the academy
};

class ModelFormationDefine {
public:
    // The science of each formation, and its level from which a place is open. -1 never is.
    static constexpr int COUNT = 8, PLACES = 9;
    static constexpr int REFERENCE_SCIENCE_ID[COUNT] = {1, 3, 5, 8, 10, 12, 14, 15};
    static constexpr int GRID_OPEN_LEVEL[COUNT][PLACES] = {
        {-1, 1, -1, 1, 2, 10, -1, 5, -1}, {1, -1, -1, 5, 1, -1, -1, 10, 2}, {5, 1, 10, -1, 1, -1, -1, 2, -1},
        {-1, 1, 5, 1, -1, 2, 10, -1, -1}, {-1, 1, -1, 2, -1, 1, 5, -1, 10}, {1, -1, -1, 2, 5, 10, -1, -1, 1},
        {1, -1, 2, -1, 5, -1, 10, -1, 1}, {1, -1, 2, 5, -1, 10, -1, 1, -1},
    };
    static constexpr bool isOpen(int formation, int place, int scienceLevel) {
        const int from = GRID_OPEN_LEVEL[formation][place];
        return from >= 0 && scienceLevel >= from;
    }
};
