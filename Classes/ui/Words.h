// Where a player reads, for what comes over it: bubbles of the tutorial and toasts.
#pragma once

#include "engine/scene/node.h"

#include <vector>

namespace ui {

// What can be seen of the texts in a part of the scene, but for those of another part.
std::vector<engine::Rect> wordsIn(const engine::Node* part, const engine::Node* other = nullptr);

// Buttons, and stars, medals and other pictures as small as letters, which are read like them.
std::vector<engine::Rect> signsIn(const engine::Node* part);

// How much of some boxes another one hides, in pixels.
float hiddenBy(const engine::Rect& cover, const std::vector<engine::Rect>& boxes);

} // namespace ui
