// What a hero wears, each piece in its place round him. He himself stands behind them.
#pragma once

#include "Classes/equipment/Fitting.h"
#include "engine/scene/node.h"

class HeroSlots : public engine::Node {
public:
    static constexpr engine::Size kSize{411, 380}, kSlot{84, 84};
    static constexpr float kScale = 0.69f; // of a picture in a slot

    static HeroSlots* create(const ModelHero& hero) { return engine::make<HeroSlots>(hero); }
    bool init(const ModelHero& hero);

    static engine::Point placeOf(int type); // of gear: the middle of its slot
    engine::Node* getPicture(int piece) const {
        return piece == fitting::kNone ? nullptr : getChildByTag(piece);
    }
    int getPieceUnder(const engine::Touch* touch) const; // fitting::kNone for nothing
};
