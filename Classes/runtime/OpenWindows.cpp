/*
 * Finds the windows open over the current scene, to lay a new one no lower or to close them all.
 * Both work on the scene's direct children, even if the window itself lies one level deeper.
 */
#include "Classes/runtime/OpenWindows.h"

#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/CCWinForm.h"

#include <algorithm>

using namespace engine;

namespace {

// Some stand in a scene node of their own.
std::vector<Ref<Node>> findWindows() {
    const auto isWindow = [](const Node* node) {
        const auto* const form = dynamic_cast<const CCWinForm*>(node);
        return form && form->isWindow() && form->isShown();
    };
    // A list of its own, holding references: closeAll() changes the scene's children while it goes
    // through them.
    std::vector<Ref<Node>> windows;
    if (!scenes()->getCurrentScene()) return windows;
    for (const Ref<Node>& open : scenes()->getCurrentScene()->getChildren()) {
        const int z = open->getZOrder();
        if (z < SceneOrder::Windows || z > SceneOrder::OverWindows) continue;
        if (isWindow(open) || std::ranges::any_of(open->getChildren(), isWindow)) windows.push_back(open);
    }
    return windows;
}

} // namespace

int windows::getHeight(int z) {
    for (const Ref<Node>& open : findWindows()) z = std::max(z, open->getZOrder());
    return z;
}

void windows::closeAll() {
    for (const Ref<Node>& open : findWindows()) {
        const auto* const scene = dynamic_cast<const SFGameScene*>(open.get());
        // A scene node must leave through the scene manager, by its context; a plain window just
        // leaves its parent.
        scene ? scenes()->removeWith(scene->getContext(), true) : open->removeFromParent();
    }
}
