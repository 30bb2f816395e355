// What a window over the whole screen shows behind everything else: mountains, or a picture of the view that
// is shown.
//
//     ui::showScenery(getParent(), "tavern.webp");
#pragma once

#include "engine/scene/node.h"

#include <string_view>

namespace ui {

// In the container of a form; a smaller one has none.
void showScenery(engine::Node* container, std::string_view picture = "window_scenery.webp");

} // namespace ui
