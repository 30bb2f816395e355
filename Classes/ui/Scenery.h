// What a window over the whole screen shows behind everything else: mountains, or the place to which a view
// belongs, for as long as that is shown. All panels that stand there take the lacquer of the place.
//
//     add(this, Scenery::create("tavern.webp"));
#pragma once

#include "Classes/ui/Dye.h"
#include "engine/scene/node.h"

#include <string>

class Scenery : public engine::Node {
public:
    // In a smaller window only the lacquer tells of it. Soldiers in it wear their army's cloth.
    static Scenery* create(std::string_view picture, Cloth cloth = Cloth::Blue) {
        return engine::make<Scenery>(picture, cloth);
    }
    bool init(std::string_view picture, Cloth cloth);
    void onEnter() override;
    void onExit() override;

    static ui::Lacquer getLacquer(const engine::Node* thing); // of the place in which it stands

private:
    void show(std::string_view picture, Cloth cloth);

    std::string picture_;
    Cloth cloth_ = Cloth::Blue;
};
