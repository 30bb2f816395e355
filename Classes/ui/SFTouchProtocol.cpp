/*
 * Answers questions about touches by walking the tree of nodes: upwards for the form or the
 * viewports around a node, and down two paths from the root to find which of two nodes is drawn
 * later.
 */
#include "Classes/ui/SFTouchProtocol.h"

#include "Classes/ui/SFForm.h"
#include "Classes/ui/SFSwallowsTouchesLayer.h"

#include <limits>

using namespace engine;

int formPriority(Node* node) {
    while ((node = node->getParent())) {
        if (auto* form = dynamic_cast<SFForm*>(node)) return form->getTouchPriority();
    }
    // No priority is greater, so WithTouchProtocol::onEnter changes nothing outside a form.
    return std::numeric_limits<int>::max();
}

bool isInViewports(const Node* node, Point scene) {
    while ((node = node->getParent())) {
        const auto* viewport = dynamic_cast<const Viewport*>(node);
        if (viewport && !viewport->getViewport().contains(scene)) return false;
    }
    return true;
}

namespace {

std::vector<const Node*> pathTo(const Node* node) {
    std::vector<const Node*> path;
    for (; node; node = node->getParent()) path.insert(path.begin(), node);
    return path;
}

// Both stand on the stage, and neither in the other.
bool isDrawnBefore(const Node* node, const Node* other) {
    const std::vector<const Node*> a = pathTo(node), b = pathTo(other);
    // The first nodes in which the paths differ are siblings: for root/a/x and root/b/y these are
    // a and b, and their order among the children decides. No difference at the root means one
    // tree; a path that ends first belongs to a node that holds the other, or is it.
    const auto [branchA, branchB] = std::ranges::mismatch(a, b);
    if (branchA == a.begin() || branchA == a.end() || branchB == b.end()) return false;
    for (const Ref<Node>& child : (*branchA)->getParent()->getChildren()) {
        if (child == *branchA) return true;
        if (child == *branchB) return false;
    }
    return false;
}

} // namespace

bool isBehindForm(const Node* node) {
    return std::ranges::any_of(SFSwallowsTouchesLayer::onStage(), [&](const SFSwallowsTouchesLayer* blocker) {
        return blocker->isShown() && isDrawnBefore(node, blocker->getParent());
    });
}
