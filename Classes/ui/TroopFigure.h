// A hero among his men, as they stand in the line of battle: his own look to the right, and foes to the left.
//
//     add(this, TroopFigure::create(hero, TroopFigure::Foe), {{480, 320}});
#pragma once

#include "engine/scene/node.h"
#include "rules/battle/Cloth.h"

class TroopFigure : public engine::Node {
public:
    enum Side { Own, Foe };
    static constexpr engine::Point kGround{0, -32}; // under their feet, from the middle

    // His own wear his kingdom's cloth, and foes red, unless it is known what they wear.
    static TroopFigure* create(int heroId, Side side, Cloth cloth = Cloth::None) {
        return engine::make<TroopFigure>(heroId, side, cloth);
    }
    bool init(int heroId, Side side, Cloth cloth);
    static void loadPictures(); // also of the ground

    void setDark(bool isDark); // they fall

private:
    engine::Ref<Node> men_;
};
