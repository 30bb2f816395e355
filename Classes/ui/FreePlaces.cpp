/*
 * Finds where a floating thing covers the least on the current scene. The constructor walks the
 * scene once and keeps two lists of boxes: words that can be read, and places that matter more.
 * hiddenAt() weighs a box against both, and findBest() tries a grid of positions with it, adding a
 * price for the distance from the wish. Nothing is measured again later, so the lists hold only
 * for the moment in which they were made.
 */
#include "Classes/ui/FreePlaces.h"

#include "Classes/runtime/Pointing.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/CCSpriteEx.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFTableView.h"
#include "Classes/ui/TroopFigure.h"
#include "Classes/ui/Words.h"
#include "engine/scene/editbox.h"

#include <algorithm>
#include <functional>

using namespace engine;

namespace ui {

// Its own text comes first, then that of its children, depth first and with nothing between them.
std::string textOf(const Node* thing) {
    const auto* const label = dynamic_cast<const Label*>(thing);
    std::string text = label ? label->getString() : "";
    for (const Ref<Node>& child : thing->getChildren()) text += textOf(child);
    return text;
}

namespace {

Node* currentScene() {
    return scenes()->getCurrentScene();
}

// The box is centred on the point. The air is 8 in all, so 4 on each side: a size of 72 gives a
// box of 80.
Rect boxOf(Size size, Point at) { // with some air
    constexpr float kAir = 8;
    size = {size.width + kAir, size.height + kAir};
    return {at - Point{size.width, size.height} * 0.5f, size};
}

bool isFloating(const Node* node) {
    const int tag = node->getTag();
    return tag == kWords || tag == kNews || tag == kRewards || tag == kAmounts || tag == kTally ||
           tag == kLesson;
}

// What lies over other words is read first: a window over the castle, a question over the window.
std::vector<Rect> wordsInSight() {
    // True for a form at any depth, but a hidden node ends the search below it. It is a
    // std::function because it calls itself.
    const std::function<bool(const Node*)> isWindow = [&](const Node* node) {
        return !node->isHidden() &&
               (dynamic_cast<const SFForm*>(node) || std::ranges::any_of(node->getChildren(), isWindow));
    };
    std::vector<Rect> words;
    const auto add = [&](const std::vector<Rect>& more) {
        words.insert(words.end(), more.begin(), more.end());
    };
    for (const Ref<Node>& part : currentScene()->getChildren()) {
        if (isFloating(part) || part->isHidden()) continue;
        // A part with a window throws away the words gathered from the parts before it, and keeps
        // only its own signs and words. Parts after it add to these.
        if (isWindow(part)) words = signsIn(part);
        add(wordsIn(part));
    }
    return words;
}

// What he must see whole: where the tutor points, a question, the field that a refusal is about, the tabs,
// the buttons, the goods and the troops of its window, what floats already, and whatever it names, with what
// stands beside the name.
std::vector<Rect> placesTaken(const Node* thing) {
    constexpr size_t kName = 5; // letters: shorter ones are words of any sentence
    constexpr float kBeside = 26;
    constexpr Size kTroop{72, 72}; // it stands round its middle
    std::vector<Rect> places;
    if (const Node* const place = named(pointing::kPlace)) places.push_back(place->getWorldBox());
    // The thing itself is left out, or it would avoid its own place. Amounts don't count, since
    // they are about to vanish.
    for (const Ref<Node>& other : currentScene()->getChildren()) {
        if (other != thing && isFloating(other) && other->getTag() != kAmounts)
            places.push_back(boxOf(other->getContentSize(), other->getPosition()));
    }
    // With a question uppermost, its container is all that is added to the boxes so far; the
    // window below it isn't searched.
    const CCWinForm* const window = CCWinForm::uppermost();
    if (const auto* const question = dynamic_cast<const DialogueView*>(window)) {
        places.push_back(question->getForm()->getContainer()->getWorldBox());
        return places;
    }
    const std::string words = textOf(thing);
    const std::function<void(const Node*)> look = [&](const Node* node) {
        if (node->isHidden() || isFloating(node)) return;
        const auto* const label = dynamic_cast<const Label*>(node);
        // The whole text of the label must occur in what the thing says. Its box then grows by 26
        // on each side, to take in what stands next to the name.
        if (label && label->getString().size() >= kName && words.find(label->getString()) != words.npos) {
            const Rect box = label->getWorldBox();
            places.push_back({box.origin - Point{kBeside, kBeside},
                              {box.size.width + 2 * kBeside, box.size.height + 2 * kBeside}});
        }
        if (dynamic_cast<const EditBox*>(node)) places.push_back(node->getWorldBox());
        if (auto* const tabs = dynamic_cast<const SFTableView*>(node)) places.push_back(tabs->getTabsBox());
        if (const auto* const button = dynamic_cast<const SFMenuItemImage*>(node);
            (button && button->isEnabled()) || dynamic_cast<const CCSpriteTips*>(node))
            places.push_back(node->getWorldBox());
        if (dynamic_cast<const TroopFigure*>(node))
            places.push_back(boxOf(kTroop, node->getWorldBox().centre()));
        for (const Ref<Node>& child : node->getChildren()) look(child);
    };
    look(window ? window : currentScene());
    return places;
}

} // namespace

FreePlaces::FreePlaces(const Node* thing) : words_(wordsInSight()), taken_(placesTaken(thing)) {}

float FreePlaces::hiddenAt(Point at, Size size) const {
    constexpr float kTaken = 100; // as bad as so many pixels of words
    const Rect cover = boxOf(size, at);
    return hiddenBy(cover, words_) + kTaken * hiddenBy(cover, taken_);
}

// Prices the wish first, then each grid point that fits on the screen: up to 16 steps of 20 to
// either side, over the full height in steps of 10. A place 40 away costs 60 for the way, so if it
// hides nothing it wins only where the wish hides more than 60.
FreePlaces::Found FreePlaces::findBest(Point wish, Size size) const {
    constexpr float kStep = 10, kSideways = 20, kDetour = 1.5f; // a pixel of the way, in pixels of words
    const Size half = size * 0.5f;
    const Rect screen(adapterGetdScnVisibleOrigin(), adapterGetVisibleSize());
    // The wish is moved inwards until the whole thing fits on the screen.
    wish.x = std::max(screen.left() + half.width, std::min(screen.right() - half.width, wish.x));
    wish.y = std::max(screen.bottom() + half.height, std::min(screen.top() - half.height, wish.y));
    Found best{wish, hiddenAt(wish, size)};
    for (float x = wish.x - kSideways * 16; x <= wish.x + kSideways * 16; x += kSideways) {
        if (x - half.width < screen.left() || x + half.width > screen.right()) continue;
        for (float y = screen.top() - half.height; y >= screen.bottom() + half.height; y -= kStep) {
            const float way = kDetour * (Point{x, y} - wish).length();
            // The way alone is already too dear, so what would be hidden there needn't be
            // measured.
            if (way >= best.price) continue;
            const float price = hiddenAt({x, y}, size) + way;
            // On equal prices the earlier find stays, and the wish is the earliest of all.
            if (price < best.price) best = {{x, y}, price};
        }
    }
    return best;
}

} // namespace ui
