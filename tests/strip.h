// Pictures of something that moves, side by side: what a single one doesn't show.
//
//     Strip strip(stage, {180, 100, 600, 400});
//     for (int i = 0; i < 8; ++i) strip.add(0.1f);
//     strip.save("thunder");                       // build/.../pictures/thunder.png: look at it
#pragma once

#include "tests/stage.h"

class Strip {
public:
    // A part of the screen, in its pixels (y from the top); drawn at half its size.
    Strip(Stage& stage, engine::Rect part, int columns = 4) : stage_(stage), part_(part), columns_(columns) {}

    void add(float secondsLater = 0);
    void save(const std::string& name) const;
    bool isMoving() const; // not all pictures are the same

private:
    Stage& stage_;
    engine::Rect part_;
    int columns_;
    std::vector<engine::Image> pictures_;
};
