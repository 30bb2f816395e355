// What a window over the whole screen shows behind everything else: mountains, or the place to which a view
// belongs, for as long as that is shown.
//
//     add(this, Scenery::create("tavern.webp"));
#pragma once

#include "engine/scene/node.h"
#include "rules/battle/Cloth.h"

#include <string>

class Scenery : public engine::Node {
public:
    // In a smaller window it shows nothing. Soldiers in it wear their army's cloth.
    static Scenery* create(std::string_view picture, Cloth cloth = Cloth::Blue) {
        return engine::make<Scenery>(picture, cloth);
    }
    bool init(std::string_view picture, Cloth cloth);
    void onEnter() override;
    void onExit() override;

private:
    void show(std::string_view picture, Cloth cloth);

    std::string picture_;
    Cloth cloth_ = Cloth::Blue;
};
