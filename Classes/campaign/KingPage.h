// What the pages of the throne share.
#pragma once

#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"

inline constexpr ui::Style kTitleOfKing{.size = "size2", .colour = "gold", .outline = "oringe_2"};

inline engine::MenuItemLabel* underlined(const ui::Text& words, const engine::Callback& callback,
                                         const ui::Style& style = {}) {
    engine::MenuItemLabel* const link = ui::textButton(words, callback, style);
    setUnderline(static_cast<engine::Label*>(link->getNormal()));
    return link;
}
