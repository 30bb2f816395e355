// What soldiers cost the player, and where he gets food for them.
#pragma once

#include <cstdint>

int64_t getFoodForRecruits(int64_t soldiers); // at his level, with his studies
int64_t getRecruitsFor(int food);

struct FoodSource {
    enum Kind { None, Farm, Market, BlackMarket };
    Kind kind = None;
    int food = 0; // that it brings: at once, or a farm in a day
};
// The best one, once he can't call up another army any more: the market has some at once, a farm brings it by
// the hour, and the black market asks double.
FoodSource findFoodSource();
