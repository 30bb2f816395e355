// What lists of cells share.
#pragma once

#include "engine/scene/node.h"

// Cells out of sight cost nothing to draw and take no taps. What stands in one may be higher than its place;
// one alone is always shown.
template <class GetSlot>
void showInSight(const std::vector<engine::Ref<engine::Node>>& cells, size_t count, const engine::Rect& sight,
                 const GetSlot& getSlot) {
    for (size_t i = 0; i < count; ++i) {
        const engine::Size seen = getSlot(i).unite(cells[i]->getBoundingBox()).intersect(sight).size;
        cells[i]->setScrolledAway(count > 1 && (seen.width <= 0 || seen.height <= 0));
    }
}
