// A troop on the battlefield: a soldier who strikes, falls and cheers for all of them, with the hero's flag
// and two bars over his head.
//
// The troop's node stands at (0, 0) of the battlefield, and what belongs to it at places of the field: moving
// the node moves all of it.
#pragma once

#include "battle/FightDone.h"
#include "battle/FightDuel.h"
#include "battle/IFightView.h"
#include "engine/scene/sprite.h"

#include <array>

struct AnimationsSoldier;

class FightSoldierSprite : public engine::Node {
public:
    static FightSoldierSprite* create(int animationId, bool isLeft) {
        return engine::make<FightSoldierSprite>(animationId, isLeft);
    }
    bool init(int animationId, bool isLeft);

    void playWaite();
    void playMarch(); // on the way to his place
    void arrive();
    void playAction(engine::Point by, int action, const FightDone& done); // one of IFightView::Action
    void playJumpBack();
    void playBeHit(const FightDone& done);
    void playDie(const FightDone& done);
    void playCheer();
    void resetAction() { body_->stopAllActions(); }

private:
    void leap();
    void strike();
    void struck();
    void leapTo(engine::Point place);
    float play(engine::Animation* animation); // once, then he waits; how long it takes
    void loop(engine::Animation* animation);
    void after(float seconds, void (FightSoldierSprite::*step)());

    const AnimationsSoldier* moves_ = nullptr;
    engine::Ref<engine::Sprite> body_, chargeUp_;
    engine::Point by_; // how far he leaps
    int action_ = 0;
    FightDone done_;
    bool isLeft_ = true;
};

class FightTroopSprites : public engine::Node {
public:
    static FightTroopSprites* create(const FightTroop& troop, engine::Point cell, bool isLeft) {
        return engine::make<FightTroopSprites>(troop, cell, isLeft);
    }
    bool init(const FightTroop& troop, engine::Point cell, bool isLeft);

    void updateSoldierNum(int soldiers);
    void updateMormal(int morale);
    void updateStatus(int status, bool isShown);
    void playActionResult(int result, const FightDone& done);
    void playDie(int soldiersLeft, const FightDone& done);
    FightSoldierSprite* getSoldier() const { return soldier_; }

    // Where he stands when he strikes: his skill begins there.
    engine::Point getsoliderJumPos() const { return jumpPlace_; }
    void setsoliderJumPos(engine::Point place) { jumpPlace_ = place; }

private:
    void soliderMoveEnd();
    engine::ProgressBar* addBar(const char* picture, engine::Point place);

    engine::Point cell_, jumpPlace_;
    bool isLeft_ = true;
    int maxSoldiers_ = 1;
    engine::Ref<FightSoldierSprite> soldier_;
    engine::Ref<engine::Node> signs_; // flag and bars
    engine::ProgressBar *soldierBar_ = nullptr, *moraleBar_ = nullptr;
    std::array<engine::Sprite*, 4> statuses_ = {};
    engine::Weak<engine::Node> result_;
};
