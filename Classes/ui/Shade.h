// Words that can be read on grass and among people, too.
#pragma once

#include "Classes/ui/Layout.h"

inline engine::Node* onShade(engine::Label* words) {
    const engine::Size size = words->getContentSize() * words->getScale();
    engine::Node* const shade = ui::panel("name_ribbon.png", {size.width + 12, size.height + 2});
    ui::add(shade, words, {.from = Centre, .anchor = Centre});
    return shade;
}
