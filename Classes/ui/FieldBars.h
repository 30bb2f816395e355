// The two strips of a field on which armies gather: above it both sides and what they wait for, below it what
// the player can do meanwhile. The field between them stays free.
//
//     above_ = add(this, sidesBar(attackers, middle, defenders), {.z = 10});
//     below_ = add(this, ordersBar(own, boosts, {formation, leave}), {.z = 10});
#pragma once

#include "Classes/ui/Layout.h"

namespace ui {

inline constexpr float kSidesBar = 96, kOrdersBar = 112; // how high they are

// Each of them around its own middle.
Node* sidesBar(Node* attackers, Node* middle, Node* defenders);

// What concerns the player's own army stands on the left, and the buttons on the right, the first one on top.
Node* ordersBar(Node* own, Node* middle, const std::vector<Node*>& buttons);

} // namespace ui
