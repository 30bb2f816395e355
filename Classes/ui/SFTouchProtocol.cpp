#include "Classes/ui/SFTouchProtocol.h"

#include "Classes/ui/SFForm.h"
#include "Classes/ui/SFSwallowsTouchesLayer.h"

#include <limits>

using namespace engine;

int formPriority(Node* node) {
    while ((node = node->getParent())) {
        if (auto* form = dynamic_cast<SFForm*>(node)) return form->getTouchPriority();
    }
    return std::numeric_limits<int>::max();
}

bool isInViewports(const Node* node, Point scene) {
    while ((node = node->getParent())) {
        const auto* viewport = dynamic_cast<const Viewport*>(node);
        if (viewport && !viewport->getViewport().contains(scene)) return false;
    }
    return true;
}

bool isBehindForm(const Node* node) {
    const auto isWithin = [node](const Node* form) {
        const Node* ancestor = node;
        while (ancestor && ancestor != form) ancestor = ancestor->getParent();
        return ancestor != nullptr;
    };
    const uint64_t order = touches().getOrder(node);
    return std::ranges::any_of(SFSwallowsTouchesLayer::onStage(), [&](const SFSwallowsTouchesLayer* blocker) {
        return touches().getOrder(blocker) > order && blocker->isShown() && !isWithin(blocker->getParent());
    });
}
