// What scroll areas and roll lists share.
#pragma once

#include "engine/scene/director.h"

using engine::kTapReach;

// What a finger drags. Buttons in it hear of the release too, but after a drag it is no tap for them.
class DraggedContent : public engine::Node {
public:
    // Until the touches of this frame are through no finger finds anything in it: the release falls outside.
    void evade() {
        setScale(0);
        engine::director().later({this, &DraggedContent::comeBack});
    }

private:
    void comeBack() { setScale(1); }
};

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
