// Texts that a player reads, and how they look.
//
// A literal is the key of a text in the text table; numbers and std::strings are shown as they are:
//
//     label("CityPanelView_Highest")
//     label(text("CityPanelView_Price", silver), {.size = "size2", .colour = "gold"})
#pragma once

#include "Classes/CommonFunction.h"
#include "Classes/runtime/LangBundleMgr.h"

#include <concepts>

namespace ui {

struct Text {
    Text(const char* key) : shown(*key ? ::text(key) : "") {}
    Text(std::string words) : shown(std::move(words)) {}
    Text(std::integral auto number) : shown(convertToString(int64_t(number))) {}
    Text(std::floating_point auto number) : shown(convertToString(double(number))) {}

    std::string shown;
};

// The look of a text, by the names of "font.json". A box breaks it into lines at its width.
struct Style {
    const char* font = "font4";
    const char* size = "size1";
    const char* colour = "yellow_2";
    Size box = {};
    engine::Align align = engine::Align::Left;
    engine::VerticalAlign vertical = engine::VerticalAlign::Top;
    const char* outline = nullptr; // a colour
    float outlineWidth = 1.5f;
};

inline constexpr Style kButtonText{.size = "size2", .colour = "white_yellow"};
inline constexpr Style kFormTitle{
    .font = "font1", .size = "size12", .colour = "gold", .outline = "selFormLabStroke"};

engine::Label* label(const Text& text, const Style& style = {});

} // namespace ui
