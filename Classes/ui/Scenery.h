// What a window over the whole screen shows behind everything else: mountains, or the place to which a view
// belongs, for as long as that is shown.
//
//     add(this, Scenery::create("tavern.webp"));
#pragma once

#include "engine/scene/node.h"

#include <string>

class Scenery : public engine::Node {
public:
    // In a smaller window it shows nothing.
    static Scenery* create(std::string_view picture) { return engine::make<Scenery>(picture); }
    bool init(std::string_view picture);
    void onEnter() override;
    void onExit() override;

private:
    void show(std::string_view picture);

    std::string picture_;
};
