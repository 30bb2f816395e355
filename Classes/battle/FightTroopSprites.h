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

// A soldier's picture with his hero's head on it, among his men. He stands on the node's place.
class FightFigure : public engine::Node {
public:
    static FightFigure* create(AnimationsSoldier* moves, int head, bool isLeft) {
        return engine::make<FightFigure>(moves, head, isLeft);
    }
    bool init(AnimationsSoldier* moves, int head, bool isLeft);

    engine::Sprite* getBody() const { return body_; }
    void setMen(size_t count);
    void flee();           // to his side of the field, and out of sight
    void visit() override; // the head and the men go along with the frame that the body shows

private:
    engine::Ref<AnimationsSoldier> moves_;
    engine::Ref<engine::Sprite> body_, red_, head_; // on the right the second is seen, and the first leads it
    std::vector<engine::Ref<engine::Sprite>> men_;
    bool isLeft_ = true;
};

// What one sees of him while his troop moves. What takes time returns its seconds, and then he waits again.
class FightSoldierSprite : public engine::Node {
public:
    static FightSoldierSprite* create(int animationId, int head, bool isLeft) {
        return engine::make<FightSoldierSprite>(animationId, head, isLeft);
    }
    bool init(int animationId, int head, bool isLeft);
    void setHome(engine::Point home) { home_ = home; } // in his troop

    void playWaite();
    void playMarch(); // on the way to his place
    void arrive();
    float playChargeUp();        // a ring on the ground, until he leaps or strikes
    void playJump();             // until he does something else
    void playAim(float seconds); // he draws back for a blow
    float playStrike();          // until it lands; he holds it for a moment, and then ends it
    float playBeHit();
    void playCheer();
    void setMen(float part); // as many as he has left of them, 1: all
    // Some leave his ranks for good, with "force" from 0 to 1. How many men are left is told in the same way.
    void playLoss(float part, float force);
    void resetAction() { body_->stopAllActions(); }
    FightFigure* makeFigure() const; // another one of him, without men
    FightFigure* makeFallen() const; // a picture of his fall
    engine::Animation* getDust() const { return moves_->dust; }

private:
    float play(engine::Animation* animation);
    void loop(engine::Animation* animation);
    void pose(engine::Action* action); // of the whole picture, in place of the last one

    size_t countMen(float part) const;
    void recoil(float far, float high);
    void throwMan(engine::Point from, float force);

    engine::Ref<AnimationsSoldier> moves_;
    engine::Ref<FightFigure> figure_;
    engine::Ref<engine::Sprite> body_, chargeUp_;
    size_t men_ = 0;
    engine::Point home_;
    int head_ = 0;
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
    void playActionResult(int result, const FightDone& done); // a word, which goes wherever he goes
    void hideActionResult();
    // One of IFightView::Action. Who strikes without a step shoots as far as "aim".
    void playAction(engine::Point by, int action, const FightDone& done, engine::Point aim = {},
                    float pause = 0);
    void playSkillActionJumpBack();
    void playBeHit(const FightDone& done);
    void playDie(int soldiersLeft, const FightDone& done);
    void playCheer();
    void playFlight(); // he is seen no more
    void resetAction() { soldier_->resetAction(); }
    engine::Rect getPlace() const; // on the field: all that his picture covers

    engine::Point getPlaceNow() const { return cell_ + away_; } // the middle of it, as that of a cell

    // Where he stands when he strikes: his skill begins there.
    engine::Point getsoliderJumPos() const { return jumpPlace_; }
    void setsoliderJumPos(engine::Point place) { jumpPlace_ = place; }

private:
    enum Step { kLeap, kStrike, kShot, kStruck, kLeapBack, kSettle }; // of an action
    void after(float seconds, Step step);
    void takeStep();
    void leapTo(engine::Point place, Step then);
    float shoot(); // seconds until the arrows are there
    float partOf(int soldiers) const { return float(soldiers) / float(maxSoldiers_); }
    void raiseDust(engine::Point at);
    void dropFlag();

    void soliderMoveEnd();
    void addSigns(const std::string& name);
    engine::ProgressBar* addBar(const char* picture, engine::Point place);

    engine::Point cell_, jumpPlace_;
    engine::Point by_, away_; // how far he leaps, and how far he is from home, while he stands before a foe
    engine::Point aim_;
    int action_ = 0, row_ = 0;
    Step next_ = kLeap;
    FightDone done_;
    bool isLeft_ = true;
    float tall_ = 0;
    int maxSoldiers_ = 1, soldiers_ = 0;
    engine::Ref<FightSoldierSprite> soldier_;
    engine::Ref<engine::Node> signs_; // flag and bars
    engine::ProgressBar *soldierBar_ = nullptr, *moraleBar_ = nullptr;
    std::array<engine::Sprite*, 4> statuses_ = {};
    engine::Weak<engine::Node> result_;
};
