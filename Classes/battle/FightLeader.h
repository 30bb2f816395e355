// One of the two who lead the armies, in his corner of the battlefield: his portrait, his name, and how many
// of his soldiers are left.
#pragma once

#include "engine/scene/sprite.h"
#include "rules/battle/FightDuel.h"

class FightLeader : public engine::Node {
public:
    static bool hasPortrait(const FightArmy& army);
    // Nothing without one.
    static FightLeader* create(const FightArmy& army, bool isLeft, Cloth cloth) {
        return engine::make<FightLeader>(army, isLeft, cloth);
    }
    bool init(const FightArmy& army, bool isLeft, Cloth cloth);
    void count(const FightArmy& army); // his soldiers, again

private:
    int64_t initialSoldiers_ = 1;
    engine::Ref<engine::ProgressBar> blood_;
};
