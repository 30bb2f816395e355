// What a field or a mine yields in an hour, and for how long. The game shows it, and whoever pays it out
// reckons with it.
#pragma once

class ResourceUtil {
public:
    static constexpr int GRIDS = 16;               // round a city, and on each page of its mines
    static constexpr int HOURS = 24;               // a lord holds one, unless he is driven out
    static constexpr int TOO_LATE_TO_RUSH = 13800; // seconds before the end of a harvest
    static constexpr int RUSH_PRICE = 20;          // gold

    // The bases stand in baseValue.json.
    static int getFarmlandGridOutPut(int base, int city, int grid);
    static int getSliverMineGridOutPut(int base, int city, int page, int grid);
    static int getCitySliverMinePageNum(int city);
    static int compareLand(int city, int home); // by so many percent all of them yield more there
};
