// The field of one battle: its land, both armies, and all that happens to them while the report is replayed.
//
//     field_ = FightField::create(report, {.isTutorial = false}, {this, &FightView::end});
//     field_->lineUp(true);
//     field_->begin();
//     field_->fightOn(dt); // each frame
//
// Where each troop stands is known to FightTroops.h; how the player watches it is decided by FightPace.h,
// FightEye.h and FightHerald.h.
#pragma once

#include "Classes/battle/FightEffects.h"
#include "Classes/battle/FightEye.h"
#include "Classes/battle/FightGame.h"
#include "Classes/battle/FightHerald.h"
#include "Classes/battle/FightLeader.h"
#include "Classes/battle/FightPace.h"
#include "Classes/battle/FightTroops.h"
#include "Classes/battle/FightWonders.h"
#include "engine/scene/label.h"

class FightField : public engine::Node, public IFightView {
public:
    using Point = engine::Point;
    struct Look {
        bool isTutorial = false; // all have their skill
        bool isMine = false;     // below the earth: no weather there
    };

    static FightField* create(const FightDuel& report, const Look& look, const engine::Callback& over) {
        return engine::make<FightField>(report, look, over);
    }
    bool init(const FightDuel& report, const Look& look, const engine::Callback& over);

    const GameFight& getFight() const { return fight_; }
    engine::Node* getGround() const { return ground_; }
    const FightTroop* findTroop(Point at) const; // at a place of the ground; null when it has fallen

    void lineUp(bool isWatched); // their commanders make an entrance then
    void begin();                // the first blow
    void fightOn(float dt);
    void skip();    // to the end
    void restart(); // all in their places again
    void stop() { fight_.clear(); }
    void honourVictors(); // unless all have seen them cheer

    void quicken() { pace_.press(); } // while a finger stays there
    void slowDown() { pace_.release(); }
    bool isHastened() const { return pace_.isHastened(); }

private:
    void showLand();
    void showEffects();
    void showTop();
    void meetCommander(); // who has just landed among his men
    void calmDown();

    void playTroopActionResult(int result, int army, int grid, FightDone done) override;
    void playSkill(int skillId, int army, int grid, int targetGrid, FightDone done) override;
    void playActionEffect(int effectId, int army, int grid, FightDone done) override;
    void playTroopAction(int army, int grid, FightDone done) override;
    void playTroopActionWithJump(int army, int grid, int targetArmy, int targetGrid, int effects, int action,
                                 int skillId, FightDone done) override;
    void playTroopBehitted(int army, int grid, FightDone done) override;
    void playTroopDie(int army, int grid, int soldiersLeft, FightDone done) override;
    void playTextGoUp(bool emphasised, const std::string& text, int army, int grid, bool isDamage) override;
    void updateTroopStatus(int army, int grid, int status, bool on) override;
    void updateTroopSoldierNum(int army, int grid, int soldiers) override;
    void updateTroopMormal(int army, int grid, int morale) override;
    void playWait(int, FightDone) override {}
    void playSkillActionJumpBack(int army, int grid) override;
    void playSkillName(int skillId, int army, int grid, int targetGrid) override;
    void resetAction(int army, int grid) override;
    void playBigBoutEnd(FightDone done) override;
    void boutBegin() override;

    float mightOf(int army, int grid) const; // of a hero, 0 to 1: how much more than others he fells in all
    void tellToll(int army, int grid);       // how many he has felled until now
    void showGreatness(int army, const std::vector<Point>& reached);
    void feelBlow(int army, int grid, float part);
    void fellCommander();
    void finishOff(int army, int grid); // the last blow
    void cheer();
    void shineOn(int winner);
    void updateBlood(int army);
    bool isClear() const; // that one side will win
    const FightTroop& dataOf(int army, int grid) const;
    // The places of all whom a hero reaches when he aims at that place of the other army. Whom his music
    // cheers is told only then, by their morale.
    std::vector<Point> getReached(int army, int targetGrid, int range) const;
    bool isUnneededHelp(int army, int grid) const;

    GameFight fight_;
    Look look_;
    engine::Callback over_;
    FightDuel end_;          // what will come of it: that decides what is worth a look
    bool isDecided_ = false; // the last blow has been struck
    int stratagem_ = 0;      // the kind of the present one; 0: a blow or a skill
    std::string mark_;       // of the blow of the hero who acts,
    float might_ = 0;        // and his might

    engine::Ref<engine::Node> ground_; // what the eye comes nearer to: land, troops, effects
    std::array<engine::Ref<FightLeader>, 2> leaders_;
    FightTroops troops_;
    FightPace pace_;
    FightEye eye_;
    FightHerald herald_;
    engine::Ref<engine::BitmapLabel> bout_;
    engine::Ref<FightWonders> wonders_;
    engine::Ref<FightSkillSprite> skills_;
    engine::Ref<FightActionEffectSprite> blows_;
    std::array<engine::Weak<engine::Sprite>, 18> marks_; // of blows that haven't been felt yet
    engine::Ref<FightScoreEffectSprite> numbers_;
    engine::Ref<FightBloodRecoverSprite> recoveries_;
};
