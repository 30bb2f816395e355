// A troop on the battlefield: a soldier who strikes, falls and cheers for all of them, with the hero's flag
// and two bars over his head.
//
// The troop's node stands at (0, 0) of the battlefield, and what belongs to it at places of the field: moving
// the node moves all of it.
#pragma once

#include "Classes/battle/FightEntrance.h"
#include "Classes/battle/FightSoldierSprite.h"
#include "rules/battle/FightDone.h"
#include "rules/battle/FightDuel.h"
#include "rules/battle/IFightView.h"

#include <array>

// What hides what on the ground of the battlefield.
struct FightOrder {
    static constexpr int kOfRow = 5; // what burns and flashes behind them, three columns, and their faces
    enum {
        Traces = 7,
        Dust,
        Rows,
        ShadedSigns = Rows + 3 * kOfRow, // while a hero has his moment
        Shade,
        Actor,
        Signs,
        Effects,
        Words
    };
    static int behind(engine::Point ground); // whoever stands there
};

enum class FightTitle { None, Name, Commander, CommanderInFront }; // over his head

class FightTroopSprites : public engine::Node {
public:
    static constexpr engine::Point kFeet{0, -52}; // where he stands, from the middle of his cell
    static constexpr float kLanding = 0.95f;      // seconds until a commander is there
    static constexpr float kPlans = 0.45f;        // from when he begins a stratagem until it works
    static constexpr int kTraces = 300;           // the tag of the node beside him on which their arms lie

    // The commander of his army is larger, stands in his own light under his name, and comes last.
    static FightTroopSprites* create(const FightTroop& troop, engine::Point cell, bool isLeft, Cloth cloth,
                                     Garb garb, FightEntrance entrance, FightTitle title = FightTitle::None) {
        return engine::make<FightTroopSprites>(troop, cell, isLeft, cloth, garb, entrance, title);
    }
    bool init(const FightTroop& troop, engine::Point cell, bool isLeft, Cloth cloth, Garb garb,
              FightEntrance entrance, FightTitle title);

    void visit() override;
    void visitInRank(FightPart part); // unless he has left it

    void updateSoldierNum(int soldiers);
    bool updateMormal(int morale); // whether it is more than before
    void updateStatus(int status, bool isShown);
    void playActionResult(int result, const FightDone& done); // a word, which goes wherever he goes
    void hideActionResult();
    // One of IFightView::Action. Who strikes without a step shoots as far as "aim".
    void playAction(engine::Point by, int action, const FightDone& done, engine::Point aim = {},
                    float pause = 0);
    void playSkillActionJumpBack();
    void playBeHit(const FightDone& done);
    void flash() { soldier_->flash(); }
    void setLight(engine::Colour light) { soldier_->setLight(light); } // of the day
    void playDie(int soldiersLeft, const FightDone& done);
    void playCheer();
    void hail() { soldier_->hail(); }         // their commander
    void playFlight();                        // he is seen no more
    void playStorm(float far, float seconds); // others of his men ride on when he has struck
    void resetAction() { soldier_->resetAction(); }
    engine::Rect getPlace() const; // on the field: all that his picture covers
    float getTop() const;          // of his flag and his name
    bool isCommander() const { return isCommander_; }
    const std::string& getMark() const { return soldier_->getMoves().mark; } // of his blow

    engine::Point getPlaceNow() const { return cell_ + getPosition(); } // the middle of it, as that of a cell

    // Where he stands when he strikes: his skill begins there.
    engine::Point getsoliderJumPos() const { return jumpPlace_; }
    void setsoliderJumPos(engine::Point place) { jumpPlace_ = place; }

private:
    enum Step { kLeap, kStrike, kShot, kStruck, kLeapBack, kSettle }; // of an action
    bool isReadBeside(const engine::Sprite& words) const;
    void after(float seconds, Step step);
    void takeStep();
    void leapTo(engine::Point place, float seconds, Step then);
    void move(engine::Action* way); // in place of the last one
    void playClash();
    bool isBehindFriends() const;
    void breakThrough(float seconds);
    float shoot(); // seconds until the arrows are there
    void shootOnce(engine::Point from, engine::Point to, float seconds, float high, float after);
    float partOf(int soldiers) const { return float(soldiers) / float(maxSoldiers_); }
    void raiseDust(engine::Point at);
    void raiseDustAt(float x) { raiseDust({x, 0}); }
    void raiseDustHere() { raiseDust(getPosition()); }
    void leaveArrow(engine::Point at, float after);
    void showStrength();
    void leaveArms(float lost);
    void plantBanner();
    void leave(engine::Node* trace, engine::Point at, float after); // until the battle's end

    void enter(FightEntrance entrance);
    void march(float after = 0);
    void stormAhead();
    void stepOutOfMist();
    void partMist();
    void awaitThem();
    void defy() { soldier_->playStrike(); }
    void charge();
    void land();
    void shine(); // on the ground under him
    void soliderMoveEnd();
    void addSigns(const std::string& name, FightTitle title);
    engine::ProgressBar* addBar(const char* picture, engine::Point place);

    engine::Point cell_, jumpPlace_;
    engine::Point by_, aim_; // how far he leaps or shoots
    int action_ = 0, row_ = 0, traces_ = 0;
    Step next_ = kLeap;
    FightDone done_;
    bool isLeft_ = true, isCommander_ = false;
    Cloth cloth_ = Cloth::Blue;
    float tall_ = 0;
    int maxSoldiers_ = 1, soldiers_ = 0;
    engine::Ref<FightSoldierSprite> soldier_;
    engine::Ref<engine::Node> signs_; // flag and bars
    engine::Sprite* flag_ = nullptr;
    std::string sign_; // on it
    engine::ProgressBar *soldierBar_ = nullptr, *moraleBar_ = nullptr;
    int morale_ = 0;
    std::array<engine::Sprite*, 4> statuses_ = {};
    engine::Weak<engine::Sprite> result_;
};
