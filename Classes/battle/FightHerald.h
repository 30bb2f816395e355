// Announces a great hero's skill: his picture, his name and that of the skill on a ribbon of his army's
// colour. It goes by itself.
#pragma once

#include "engine/scene/node.h"

class FightHerald : public engine::Node {
public:
    static constexpr float kSeconds = 0.8f;
    static constexpr int kGreat = 4; // stars

    static FightHerald* create(int hero, bool isLeft) { return engine::make<FightHerald>(hero, isLeft); }
    bool init(int hero, bool isLeft);
};
