// The battlefield: shows one report as it is replayed, then the result, and replays it as often as the player
// likes.
//
//     FightView* battle = FightView::create();
//     scenes->getScene("fightView")->addChild(battle);
//     battle->prepare(address);                         // fetches the report
#pragma once

#include "Classes/battle/FightAdvice.h"
#include "Classes/battle/FightEffects.h"
#include "Classes/battle/FightEye.h"
#include "Classes/battle/FightGame.h"
#include "Classes/battle/FightTroopSprites.h"
#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/label.h"
#include "engine/scene/layer.h"
#include "engine/scene/menu.h"

class SFActionEvent;

class FightView : public engine::Layer, public IFightView {
public:
    static FightView* create() { return engine::make<FightView>(); }
    bool init() override;

    void prepare(const std::string& address, bool isNews = false); // or he only watches it again
    void prepareWithContent(const FightDuel& report, bool isTutorial = false);
    void leave(); // takes the battle off the screen

    void update(float dt) override;
    void onExit() override;
    bool ccTouchBegan(engine::Touch* touch) override;
    bool keyBackClicked() override;

private:
    using Point = engine::Point;
    static Point getTroopStartPoint(int army, int grid); // the middle of his cell
    static Point getGround(int army, int grid) {         // where he stands in it
        return getTroopStartPoint(army, grid) + FightTroopSprites::kFeet;
    }

    // From the report to the first blow.
    void httpRespond();
    void giveUp();
    bool leaveWithoutResult();
    std::string getNodeName() const; // of the scene node in which the battle is shown
    bool isOfMine() const { return getNodeName() == "mineFightBattle"; }
    void showAllItems();
    void showBackground();
    void showTop();
    void showLeader(int army);
    void callNextTroop();
    void showBattleSprites();
    void doPlay();
    void play();
    void hold() { isHeld_ = true; }
    void playFightAfterWords();

    // What the player does.
    void begin();
    void skip();
    void replay();
    void back();
    void cmd_handder(SFActionEvent* event); // the tutor
    void showInformationAt(Point at);       // of the ground
    void showTroopInformation(int army, int grid, Point at);

    // What the battle does.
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

    void hurry(float dt);
    void showResult();
    void watch(float seconds, float pace) { watching_ = seconds, pace_ = pace; }
    void seeTroops();
    void announce(int army, int grid); // a great hero's skill
    void brighten();
    void shake(float seconds, int shocks);
    void finishOff(int army, int grid); // the last blow
    void cheer();
    void updateBlood(int army);
    bool isUnneededHelp(int army, int grid) const;
    FightTroopSprites* troop(int army, int grid) const;
    Point getPlaceNow(int army, int grid) const; // the middle of his cell, or of what is one while he strikes

    GameFight fight_;
    std::unique_ptr<FightAdvice> advice_; // when it will be lost
    ViewNotify notify_;
    std::array<int64_t, 2> initialSoldiers_ = {}; // of each army
    std::array<engine::ProgressBar*, 2> blood_ = {};
    std::array<engine::Weak<FightTroopSprites>, 18> troops_; // by army and position
    std::vector<engine::Ref<AnimationsSoldier>> called_; // the moves of each, before and while he is there
    bool isNews_ = false;
    bool isSkipped_ = false, isHeld_ = false, isTutorial_ = false;
    int actions_ = 0;               // of the whole battle
    float watched_ = 0;             // seconds of it
    float shaken_ = 0;              // when it was the last time
    float watching_ = 0, pace_ = 1; // seconds that are worth a look, whatever the haste, and how fast they go
    float standing_ = 0;            // seconds for which nobody strikes
    std::array<std::vector<int>, 2> announced_; // heroes, by army
    int actor_ = 0;                             // by army and position
    bool isDecided_ = false;
    int stratagem_ = -1; // the skill that the present one looks like; none for blows

    engine::Ref<engine::Node> field_, ground_; // all, and what the eye comes nearer to: land, troops, effects
    FightEye eye_;
    engine::Ref<engine::ColourLayer> shade_; // on all but the hero whose moment it is
    engine::Ref<engine::BitmapLabel> bout_;
    engine::Ref<engine::MenuItem> skip_;
    engine::Ref<FightSkillSprite> skills_;
    engine::Ref<FightActionEffectSprite> blows_;
    engine::Ref<FightScoreEffectSprite> numbers_;
    engine::Ref<FightBloodRecoverSprite> recoveries_;
};
