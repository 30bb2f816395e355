#include "Classes/ui/Words.h"

#include "Classes/runtime/Adapter.h"
#include "engine/scene/label.h"

#include <functional>

using namespace engine;

std::vector<Rect> ui::wordsIn(const Node* part, const Node* other) {
    std::vector<Rect> words;
    const std::function<void(const Node*, Rect)> look = [&](const Node* node, Rect sight) {
        if (node == other || node->isHidden()) return;
        if (node->isClipping()) sight = sight.intersect(node->getWorldBox());
        const auto* const label = dynamic_cast<const Label*>(node);
        const Rect seen =
            label && !label->getString().empty() ? sight.intersect(node->getWorldBox()) : Rect();
        if (seen.size.width > 0 && seen.size.height > 0) words.push_back(seen);
        for (const Ref<Node>& child : node->getChildren()) look(child, sight);
    };
    look(part, {{}, adapterGetScreenSize()});
    return words;
}

float ui::hiddenBy(const Rect& cover, const std::vector<Rect>& boxes) {
    float hidden = 0;
    for (const Rect& box : boxes) {
        const Size part = box.intersect(cover).size;
        hidden += part.width * part.height;
    }
    return hidden;
}
