/*
 * Plays the events of many duels through one FightWonders, with a pause between them. What comes
 * from others during the pause is dropped and not kept for later.
 */
#include "Classes/battle/TeamWonders.h"

#include "Classes/battle/MultiFightGrouping.h"
#include "engine/actions/action.h"

using namespace engine;

bool TeamWonders::init(float size) {
    wonders_ = FightWonders::create({}); // no land: a light over all of it would be every lane's
    wonders_->setScale(size);
    keepShape(this);
    addChild(wonders_);
    return true;
}

void TeamWonders::play(FightWonders::Event event, bool isPlayers) {
    constexpr int kLast = 1; // an action's tag
    constexpr float kBetween = 0.6f, kAfter = 0.1f;
    if (getAction(kLast) && !isPlayers) return;
    // The tagged pause is itself the lock: while it runs, getAction finds it. The player's event
    // starts it anew.
    stopAction(kLast);
    Action* const pause = act::wait(kBetween);
    pause->setTag(kLast);
    runAction(pause);
    // Turned into the scaled node's coordinates, so that size doesn't shift the places.
    event.from = wonders_->toLocal(event.from);
    for (Point& place : event.places) place = wonders_->toLocal(place);
    wonders_->play(event, kAfter);
}
