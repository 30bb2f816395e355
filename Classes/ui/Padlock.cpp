/*
 * Darkens a node and hangs a lock on it, or takes both away.
 */
#include "Classes/ui/Padlock.h"

#include "Classes/ui/Layout.h"

using namespace engine;

void setLocked(Node* thing, bool isLocked) {
    constexpr int kLock = 0x10C4; // a tag
    constexpr float kScale = 0.7f;
    constexpr Colour kDark{130, 122, 112};
    // Removed in either case, so that repeated calls don't pile up locks.
    thing->removeChildByTag(kLock);
    thing->setColor(isLocked ? kDark : Colour());
    if (!isLocked) return;
    ui::add(thing, ui::picture("lock_true.png"),
            {.at = {16, -12}, .from = Centre, .anchor = Centre, .tag = kLock, .z = 1})
        ->setScale(kScale);
}
