// The named text styles of "font.json": fonts, sizes and colours. An unknown name gives the first style of
// its kind.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "engine/base/geometry.h"
#include "engine/base/names.h"

class SFFontManager : public Singleton<SFFontManager> {
public:
    void initInstance() override;

    const std::string& getFontName(std::string_view style) const; // "font1"
    float getFontSize(std::string_view style) const;              // "size1", in pixels
    engine::Colour getFontColor(std::string_view style) const;    // "color1"

private:
    engine::NameMap<std::string> fonts_;
    engine::NameMap<float> sizes_;
    engine::NameMap<engine::Colour> colours_;
};
