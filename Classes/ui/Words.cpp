/*
 * Finds the boxes on the screen that a player reads, and how far something laid over them should
 * move up to hide less. wordsIn() and signsIn() differ only in the test they hand to findIn(),
 * which walks the scene. Their boxes are meant for hiddenBy() and findRise(), which do plain
 * arithmetic on them.
 */
#include "Classes/ui/Words.h"

#include "Classes/ui/SFForm.h"
#include "engine/scene/label.h"
#include "engine/scene/menu.h"
#include "engine/scene/sprite.h"

#include <algorithm>
#include <functional>

using namespace engine;

namespace {

template <class Reads>
std::vector<Rect> findIn(const Node* part, const Node* other, const Reads& isRead) {
    std::vector<Rect> found;
    // sight is passed by value, so a clipping node narrows it for itself and its children but not
    // for its siblings.
    const std::function<void(const Node*, Rect)> look = [&](const Node* node, Rect sight) {
        if (node == other || node->isHidden()) return;
        if (const auto* const window = dynamic_cast<const SFForm*>(node)) { // hides what lies behind it
            const Rect frame = window->getContainer()->getWorldBox();
            // Only boxes found so far are dropped, those whose centre the window covers. Its own
            // words come later in the walk and stay, so this must happen before the children are
            // visited.
            std::erase_if(found, [frame](const Rect& box) { return frame.contains(box.centre()); });
        }
        if (node->isClipping()) sight = sight.intersect(node->getWorldBox());
        const Rect seen = isRead(node) ? sight.intersect(node->getWorldBox()) : Rect();
        if (seen.size.width > 0 && seen.size.height > 0) found.push_back(seen);
        for (const Ref<Node>& child : node->getChildren()) look(child, sight);
    };
    look(part, {adapterGetdScnVisibleOrigin(), adapterGetVisibleSize()});
    return found;
}

} // namespace

std::vector<Rect> ui::wordsIn(const Node* part, const Node* other) {
    return findIn(part, other, [](const Node* node) {
        const auto* const label = dynamic_cast<const Label*>(node);
        return (label && !label->getString().empty()) || dynamic_cast<const Sign*>(node);
    });
}

std::vector<Rect> ui::signsIn(const Node* part) {
    constexpr float kLetter = 32;
    return findIn(part, nullptr, [](const Node* node) {
        if (dynamic_cast<const MenuItem*>(node)) return true;
        const Size size = node->getWorldBox().size;
        // Measured in the world, after scaling: a star of 30 x 20 counts, a bar of 40 x 10
        // doesn't.
        return dynamic_cast<const Sprite*>(node) && std::max(size.width, size.height) <= kLetter;
    });
}

// Boxes that overlap each other are counted once each, so shared pixels weigh more.
float ui::hiddenBy(const Rect& cover, const std::vector<Rect>& boxes) {
    float hidden = 0;
    for (const Rect& box : boxes) {
        const Size part = box.intersect(cover).size;
        hidden += part.width * part.height;
    }
    return hidden;
}

// If 600 pixels are hidden in place and 100 at a rise of 20, that rise costs 100 + 12 * 20 = 340
// and wins; a rise of 30 that hides nothing costs 360 and loses. On a tie the smaller rise stays,
// and a box that hides nothing doesn't move.
float ui::findRise(const Rect& cover, const std::vector<Rect>& boxes) {
    constexpr float kStep = 10, kMost = 160, kDetour = 12; // a pixel of the way, in pixels of words
    float best = 0, least = hiddenBy(cover, boxes);
    for (float rise = kStep; rise <= kMost; rise += kStep) {
        const float price = hiddenBy({cover.origin + Point{0, rise}, cover.size}, boxes) + kDetour * rise;
        if (price >= least) continue;
        best = rise;
        least = price;
    }
    return best;
}
