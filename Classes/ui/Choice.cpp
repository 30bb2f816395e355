/*
 * Looks for the chosen id in the new list, then for its old neighbours downwards, then upwards.
 */
#include "Classes/ui/Choice.h"

#include "engine/input/touches.h"
#include "engine/scene/director.h"

#include <algorithm>

int followChoice(const std::vector<int>& before, int chosen, const std::vector<int>& now) {
    const auto placeOf = [&now](int id) {
        const auto found = std::ranges::find(now, id);
        return found == now.end() ? -1 : int(found - now.begin());
    };
    if (const int place = placeOf(chosen); place >= 0) return place;
    const auto gone = std::ranges::find(before, chosen);
    // Nobody known was chosen, so no finger can mean an old one and touches go on counting.
    if (gone == before.end()) return now.empty() ? -1 : 0;
    engine::touches().surprise();
    for (auto below = gone; below != before.end(); ++below) {
        if (const int place = placeOf(*below); place >= 0) return place;
    }
    // From 1, 2, 3, 4 with 3 chosen to 1, 2: neither 3 nor 4 is left, so 2 is taken, at place 1.
    for (auto above = gone; above != before.begin();) {
        if (const int place = placeOf(*--above); place >= 0) return place;
    }
    return now.empty() ? -1 : 0;
}
