// Tries what a formation is worth against a foe, with his heroes as they would stand there; and, if they may
// move, with any two of them in each other's places, since he would soon have found that out himself. It
// works a little in each frame, as a child of whoever has asked; it is made in the battle's folder.
//
//     judge_ = ShapeJudge::create();
//     if (judge_) judge_->judge(battle, orders, true, {this, &FormationChances::hear});
#pragma once

#include "Classes/runtime/Screens.h"
#include "Classes/ui/Scout.h"

class ShapeJudge : public engine::Node {
public:
    using Places = ModelFormation::Places;
    static ShapeJudge* create() { return dynamic_cast<ShapeJudge*>(screens::create("FightShapeJudge")); }

    // The function is called once; what was asked before is forgotten.
    virtual void judge(const ModelFormation::Battle& battle, const std::vector<Places>& orders, bool mayMove,
                       const engine::Callback& told) = 0;
    virtual void forget() = 0;
    virtual const Places& getPlaces() const = 0; // the best of them
    virtual const Prospect& getProspect() const = 0;
};
