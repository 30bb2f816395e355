// A troop on the battlefield: a soldier who strikes, falls and cheers for all of them, with the hero's flag
// and two bars over his head.
//
// The troop's node stands at (0, 0) of the battlefield, and what belongs to it at places of the field: moving
// the node moves all of it.
#pragma once

#include "Classes/battle/FightAnimations.h"
#include "engine/scene/sprite.h"
#include "rules/battle/FightDone.h"
#include "rules/battle/FightDuel.h"
#include "rules/battle/IFightView.h"

#include <array>

// A soldier's picture with his hero's head on it. He stands on the node's place.
class FightFigure : public engine::Node {
public:
    static FightFigure* create(AnimationsSoldier* moves, int head, bool isLeft) {
        return engine::make<FightFigure>(moves, head, isLeft);
    }
    bool init(AnimationsSoldier* moves, int head, bool isLeft);

    engine::Sprite* getBody() const { return body_; }
    void visit() override; // the head goes along with the frame that the body shows

private:
    engine::Ref<AnimationsSoldier> moves_;
    engine::Ref<engine::Sprite> body_, red_, head_; // on the right the second is seen, and the first leads it
};

class FightSoldierSprite : public engine::Node {
public:
    static FightSoldierSprite* create(int animationId, int head, bool isLeft) {
        return engine::make<FightSoldierSprite>(animationId, head, isLeft);
    }
    bool init(int animationId, int head, bool isLeft);

    void playWaite();
    void playMarch(); // on the way to his place
    void arrive();
    void playAction(engine::Point by, int action, const FightDone& done); // one of IFightView::Action
    void playJumpBack();
    engine::Point getAway() const { return away_; } // from home, while he stands before a foe
    void playBeHit(const FightDone& done);
    void playDie(const FightDone& done);
    void playCheer();
    void resetAction() { body_->stopAllActions(); }

private:
    void leap();
    void strike();
    void struck();
    void leapTo(engine::Point place);
    void settle();                            // back in his row
    float play(engine::Animation* animation); // once, then he waits; how long it takes
    void loop(engine::Animation* animation);
    void after(float seconds, void (FightSoldierSprite::*step)());

    engine::Ref<AnimationsSoldier> moves_;
    engine::Ref<engine::Sprite> body_, chargeUp_;
    int head_ = 0;
    engine::Point by_, away_; // how far he leaps, and how far he is
    int action_ = 0, row_ = 0;
    FightDone done_;
    bool isLeft_ = true;
};

class FightTroopSprites : public engine::Node {
public:
    static constexpr engine::Point kFeet{0, -52}; // where he stands, from the middle of his cell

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
    engine::Rect getPlace() const; // on the field: all that his picture covers

    engine::Point getPlaceNow() const {
        return cell_ + soldier_->getAway();
    } // the middle of it, as that of a cell

    // Where he stands when he strikes: his skill begins there.
    engine::Point getsoliderJumPos() const { return jumpPlace_; }
    void setsoliderJumPos(engine::Point place) { jumpPlace_ = place; }

private:
    void soliderMoveEnd();
    void addSigns(const std::string& name);
    engine::ProgressBar* addBar(const char* picture, engine::Point place);

    engine::Point cell_, jumpPlace_;
    bool isLeft_ = true;
    float tall_ = 0;
    int maxSoldiers_ = 1;
    engine::Ref<FightSoldierSprite> soldier_;
    engine::Ref<engine::Node> signs_; // flag and bars
    engine::ProgressBar *soldierBar_ = nullptr, *moraleBar_ = nullptr;
    std::array<engine::Sprite*, 4> statuses_ = {};
    engine::Weak<engine::Node> result_;
};
