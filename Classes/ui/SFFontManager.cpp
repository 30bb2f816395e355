/*
 * Fills three tables from one JSON file in initInstance and answers lookups through find, which
 * tries the name asked for, then the usual one, and last an empty value.
 */
#include "Classes/ui/SFFontManager.h"

#include "Classes/CommonFunction.h"

#include <charconv>

using namespace engine;

namespace {

template <class T>
const T& find(const NameMap<T>& styles, std::string_view name, std::string_view usual) {
    // Static because a reference to it is returned. If even the usual style is absent, a font name
    // is empty and a size is 0.
    static const T nothing{};
    auto style = styles.find(name);
    if (style == styles.end()) style = styles.find(usual);
    return style == styles.end() ? nothing : style->second;
}

Colour parseColour(const std::string& digits) { // RRGGBB
    unsigned value = 0;
    // "FF8000" gives 255, 128, 0. Text that doesn't start with a hexadecimal digit leaves the
    // value 0, which is black.
    std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    return {uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value)};
}

template <class Function>
void each(const Json::Value& styles, const Function& function) {
    // A section that isn't an object has no members to ask for and leaves its table empty.
    if (!styles.isObject()) return;
    for (const std::string& name : styles.getMemberNames()) function(name, json::member(styles, name));
}

} // namespace

void SFFontManager::initInstance() {
    const Json::Value styles = FileHelper::loadJson("font.json");
    each(json::at(styles, "fonts"),
         [&](const auto& name, const auto& font) { fonts_[name] = json::text(font); });
    each(json::at(styles, "colors"),
         [&](const auto& name, const auto& digits) { colours_[name] = parseColour(json::text(digits)); });
    each(json::at(styles, "sizes"), [&](const auto& name, const auto& size) {
        // Cut to whole pixels after scaling: 30.7 becomes 30.
        sizes_[name] = std::trunc(fontSizeScaleIphoneToIpad(float(json::integer(size))));
    });
}

const std::string& SFFontManager::getFontName(std::string_view style) const {
    return find(fonts_, style, "font1");
}

float SFFontManager::getFontSize(std::string_view style) const {
    return find(sizes_, style, "size1");
}

Colour SFFontManager::getFontColor(std::string_view style) const {
    return find(colours_, style, "color1");
}
