// Announces the first skills of great heroes: his picture, his name and that of the skill on a ribbon of his
// army's colour, which goes by itself. From then on until he strikes it is dark around him. A commander who
// enters the field has a ribbon, too.
//
//     if (FightHerald::isGreat(hero)) herald_.announce(hero, 0, 4);
//     const float pause = herald_.isSpeaking() ? FightHerald::kSeconds : 0;
#pragma once

#include "engine/scene/layer.h"
#include "rules/battle/Cloth.h"

#include <array>
#include <vector>

class FightHerald {
public:
    static constexpr float kSeconds = 0.8f; // that a ribbon stays
    static bool isGreat(int hero);

    FightHerald() = default;
    FightHerald(engine::Node* field, engine::Node* ground, engine::Rect land, std::array<Cloth, 2> cloths);

    void welcome(int hero, int army);
    bool announce(int hero, int army, int grid); // with each of their skills; no: not this one
    bool isSpeaking() const { return ribbon_; }
    bool isDark() const { return shade_->isVisible(); }
    bool brighten();                // whether it was dark, around a hero
    void forget() { skills_ = {}; } // for a replay

private:
    engine::Weak<engine::Node> field_, ribbon_, welcome_;
    engine::Weak<engine::ColourLayer> shade_; // on all but the hero whose moment it is
    std::array<Cloth, 2> cloths_ = {};
    std::array<std::vector<int>, 2> skills_; // of great heroes: whose they were, by army
};
