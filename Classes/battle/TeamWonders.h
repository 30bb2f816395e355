// The skills and stratagems of a team battle's duels, as small events over their lines. One comes after
// another, so that the eye knows where to look; those of the player's own duel don't wait.
//
//     wonders_->play({FightWonders::Fire, from, places, isLeft}, isPlayers);    // places on the screen
#pragma once

#include "Classes/battle/FightWonders.h"

class TeamWonders : public engine::Node {
public:
    static TeamWonders* create(float size) {
        return engine::make<TeamWonders>(size);
    } // 1: as in a single battle
    bool init(float size);

    void play(FightWonders::Event event, bool isPlayers);

private:
    engine::Ref<FightWonders> wonders_;
};
