// What scroll areas and roll lists share: both show, and let fingers through to, only what lies inside them.
#pragma once

#include "Classes/ui/SFTouchProtocol.h"
#include "engine/draw/canvas.h"
#include "engine/scene/director.h"

inline constexpr float kTapReach = 10; // a finger that stays within it taps, one that leaves it drags

// While it stands, all that is drawn is cut off at the node's edges: for its visit().
class Clip {
public:
    explicit Clip(const engine::Node* node) {
        // By the canvas, not by the scene: a panel may be drawn into a texture.
        const engine::Transform space = engine::canvas().getTransform() * node->getTransform();
        engine::canvas().pushClip(space.boundsOf({{}, node->getContentSize()}));
    }
    ~Clip() { engine::canvas().popClip(); }
    Clip(const Clip&) = delete;
    Clip& operator=(const Clip&) = delete;
};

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

// Cells out of sight are hidden: they cost nothing to draw and take no taps. One alone may exceed its place.
template <class GetSlot>
void showInSight(const std::vector<engine::Ref<engine::Node>>& cells, size_t count, const engine::Rect& sight,
                 const GetSlot& getSlot) {
    for (size_t i = 0; i < count; ++i) {
        const engine::Size seen = getSlot(i).intersect(sight).size;
        cells[i]->setVisible(count == 1 || (seen.width > 0 && seen.height > 0));
    }
}

// For getViewport(): nothing behind an open form, also for rows that the list has got since.
inline engine::Rect openPart(const engine::Node* list) {
    return isBehindForm(list) ? engine::Rect() : list->getWorldBox();
}
