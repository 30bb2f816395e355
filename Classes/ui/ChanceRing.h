// A ring of ten parts around its middle: as many of them shine as battles of ten would be won.
#pragma once

#include "engine/scene/node.h"

namespace ui {

engine::Node* chanceRing(int victories);

} // namespace ui
