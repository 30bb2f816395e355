// Two layers that go by themselves.
#pragma once

#include "Classes/ui/Layout.h"

// A text in the middle of a darkened screen, for some seconds; below 1 it stays until it is removed.
class TipLayer : public engine::ColourLayer {
public:
    static TipLayer* create(const ui::Text& text, int seconds);
};

// A picture that runs through a window, once or again and again.
class ScollDisplay : public engine::Node {
public:
    // The speed is in points a second, along one of the window's edges.
    static ScollDisplay* create(const engine::Rect& window, engine::Sprite* picture, engine::Point speed,
                                bool repeats);
};
