/*
 * Keeps a register of named nodes and finds the one that the player can see. The register holds
 * weak references, so naming a node doesn't keep it alive. Looking isn't passive: reveal() scrolls
 * lists and moves maps on its way up through the parents, and both named() and tellPlace() go
 * through it.
 */
#include "Classes/ui/Named.h"

#include "Classes/runtime/Adapter.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/DraggedMap.h"
#include "Classes/ui/SFScollArea.h"
#include "engine/scene/director.h"

#include <map>

using namespace engine;

namespace {

std::multimap<std::string, Weak<Node>>& names() {
    static std::multimap<std::string, Weak<Node>> known;
    return known;
}

// Not below the bars and the card that lie over a map.
bool isClear(const Node* thing) {
    // In a view of 960 by 640 this leaves 400 by 380 in the middle.
    constexpr float kAside = 280, kBars = 130;
    const Size seen = adapterGetVisibleSize();
    return Rect(adapterGetdScnVisibleOrigin() + Point{kAside, kBars},
                {seen.width - 2 * kAside, seen.height - 2 * kBars})
        .contains(thing->getWorldBox().centre());
}

// Whether the player sees it now: the lists and the map around it move as far as needed.
bool reveal(const Node* thing) {
    if (!thing || !thing->isRunning() || !thing->isVisible()) return false;
    // Shrinks to what each clipping parent leaves. The list is scrolled before its box is cut out,
    // and the thing's box is read anew each time because it may just have moved.
    Rect sight(director().getVisibleOrigin(), director().getVisibleSize());
    for (Node* node = thing->getParent(); node; node = node->getParent()) {
        if (!node->isVisible()) return false;
        if (auto* const map = dynamic_cast<DraggedMap*>(node); map && !isClear(thing))
            map->lookAt(map->toLocal(thing->getWorldBox().centre()));
        if (auto* const list = dynamic_cast<SFScollArea*>(node)) {
            list->settle();
            const Point way = ui::wayInto(thing->getWorldBox(), list->getWorldBox());
            if (way != Point()) list->setContentOffset(list->getContentLayer()->getPosition() + way, false);
        }
        if (node->isClipping()) sight = sight.intersect(node->getWorldBox());
    }
    // Its centre decides; a thing cut off at the edge still counts as seen.
    return sight.contains(thing->getWorldBox().centre());
}

} // namespace

void ui::giveName(Node* thing, const std::string& name) {
    std::erase_if(names(), [](const auto& entry) { return !entry.second; }); // they have gone
    names().emplace(name, thing);
}

Node* ui::named(const std::string& name) {
    Node* uppermost = nullptr;
    // Several nodes may share a name. Each is tried, so even one that isn't returned may have been
    // scrolled to.
    const auto [first, last] = names().equal_range(name);
    for (auto entry = first; entry != last; ++entry) {
        Node* const thing = entry->second.get();
        if (reveal(thing) && (!uppermost || uppermost->isBehind(thing))) uppermost = thing;
    }
    return uppermost;
}

void ui::tellPlace(const Node* thing) {
    if (!reveal(thing)) return;
    const Point place = thing->getWorldBox().centre();
    SFGameSimulator::sendLocal(LocalMessage::Tutor, TutorOrder::ItIsThere, place.x, place.y);
}

Point ui::wayInto(const Rect& box, const Rect& room) {
    // A box that sticks out by 30 on the left gives x = 30, one by 20 on the right -20, one inside
    // 0.
    return {std::max(0.0f, room.left() - box.left()) - std::max(0.0f, box.right() - room.right()),
            std::max(0.0f, room.bottom() - box.bottom()) - std::max(0.0f, box.top() - room.top())};
}
