// A ribbon of an army's colour across the whole field: one of its heroes from the belt up, and beside him
// what is told of him. It goes by itself.
//
//     add(field, FightRibbon::create(hero, isLeft, cloth, words, 1.6f), {.at = {480, 68}});
#pragma once

#include "engine/scene/node.h"
#include "rules/battle/Cloth.h"

class FightRibbon : public engine::Node {
public:
    static constexpr float kHigh = 96;

    // The words lie around their node's place, from 0 to the ribbon's height. "aside": how far from the
    // middle he stands.
    static FightRibbon* create(int hero, bool isLeft, Cloth cloth, engine::Node* words, float seconds,
                               float aside = 270) {
        return engine::make<FightRibbon>(hero, isLeft, cloth, words, seconds, aside);
    }
    bool init(int hero, bool isLeft, Cloth cloth, engine::Node* words, float seconds, float aside);

private:
    void addGround(Cloth cloth);
    void addHero(int id, float aside);

    float ahead_ = 1; // where he charges: 1 to the right, -1 to the left
    float seconds_ = 0;
};
