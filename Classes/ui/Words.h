// Where a player reads, for what comes over it: bubbles of the tutorial and toasts.
#pragma once

#include "engine/scene/sprite.h"

#include <vector>

namespace ui {

// A picture that is read like a text: the name over a building.
class Sign : public engine::Sprite {
public:
    static Sign* create(std::string_view picture) {
        Sign* const sign = engine::make<Sign>();
        sign->setPicture(picture);
        return sign;
    }
};

// What can be seen of the texts in a part of the scene, but for those of another part.
std::vector<engine::Rect> wordsIn(const engine::Node* part, const engine::Node* other = nullptr);

// Buttons, and stars, medals and other pictures as small as letters, which are read like them.
std::vector<engine::Rect> signsIn(const engine::Node* part);

// One of the short messages of FlyWordView.h, or a reward: whoever has time speaks there later.
bool isToldAt(const engine::Rect& place);

// How much of some boxes another one hides, in pixels.
float hiddenBy(const engine::Rect& cover, const std::vector<engine::Rect>& boxes);

// How much higher a box hides the fewest of them, not far from its place.
float findRise(const engine::Rect& cover, const std::vector<engine::Rect>& boxes);

} // namespace ui
