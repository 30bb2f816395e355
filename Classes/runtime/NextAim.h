// The next level that something has to reach: where whoever raises it by many orders thinks again.
#pragma once

#include <string_view>

struct Aim {
    int level = 0;          // 0: none
    const char* words = ""; // once it is reached: a text's key
};

// That the present target asks for: findAim("building 2", 7), findAim("hero", 12).
Aim findAim(std::string_view deed, int level);
Aim findBuildingAim(int building); // or as high as the main hall
