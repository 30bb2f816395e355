// The battlefield: shows one report as it is replayed, then the result, and replays it as often as the player
// likes.
//
//     FightView* battle = FightView::create();
//     scenes->getScene("fightView")->addChild(battle);
//     battle->prepare(address);                         // fetches the report
//
// It knows what happens. Where everybody stands, FightTroops.h knows, and how one watches it: FightPace.h,
// FightEye.h and FightHerald.h.
#pragma once

#include "Classes/battle/FightAdvice.h"
#include "Classes/battle/FightEffects.h"
#include "Classes/battle/FightEye.h"
#include "Classes/battle/FightGame.h"
#include "Classes/battle/FightHerald.h"
#include "Classes/battle/FightLeader.h"
#include "Classes/battle/FightPace.h"
#include "Classes/battle/FightTroops.h"
#include "Classes/battle/FightWonders.h"
#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/label.h"
#include "engine/scene/layer.h"
#include "engine/scene/menu.h"

class FightResult;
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
    void ccTouchEnded(engine::Touch*) override { pace_.release(); }
    void ccTouchCancelled(engine::Touch*) override { pace_.release(); }
    bool keyBackClicked() override;

private:
    using Point = engine::Point;

    // From the report to the first blow.
    void httpRespond();
    void giveUp();
    bool leaveWithoutResult();
    std::string getNodeName() const; // of the scene node in which the battle is shown
    bool isOfMine() const { return getNodeName() == "mineFightBattle"; }
    void showAllItems();
    void showBackground();
    void showTop();
    void showBattleSprites();
    void meetCommander(); // he lands among his men
    void doPlay();
    void play();
    void hold() { isHeld_ = true; }
    void playFightAfterWords();
    void endTalk();
    void withholdSkip();
    void offerSkip();
    void begin();
    void noteHaste();

    // What the player does.
    void skip();
    void replay();
    void calmDown();
    void back();
    void offerNext(FightResult* result, bool hasLesson);
    void meetNext(int army);                     // back on the map
    void goToFront();                            // the next map
    void visitTavern(engine::MenuItem* recruit); // who waits there
    void followAdvice();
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

    float mightOf(int army, int grid) const; // 1: he fells far more in this battle than others, 0: he doesn't
    void tellToll(int army, int grid);       // how many he has felled until now
    void showGreatness(int army, const std::vector<Point>& reached);
    void feelBlow(int army, int grid, float part);
    void fellCommander();
    void finishOff(int army, int grid); // the last blow
    void cheer();
    void shineOn(int winner);
    void showResult();
    void updateBlood(int army);
    bool isClear() const; // who will win
    const FightTroop& dataOf(int army, int grid) const;
    // Where they stand whom somebody reaches with what he does to a place of the other army.
    std::vector<Point> getReached(int army, int targetGrid, int range) const;
    bool isUnneededHelp(int army, int grid) const;

    GameFight fight_;
    std::unique_ptr<FightAdvice> advice_; // when it will be lost
    ViewNotify notify_;
    bool isNews_ = false; // he sees it for the first time
    bool isSkipped_ = false, isHeld_ = false, isTutorial_ = false;
    bool isDecided_ = false;                        // the last blow has been struck
    int actions_ = 0;                               // of the whole battle
    int stratagem_ = 0;                             // the kind of the present one; 0: a blow or a skill
    std::string arms_;                              // of who acts,
    float might_ = 0;                               // and his
    std::array<std::array<int, 9>, 2> felled_ = {}; // in the whole battle, by each of them

    engine::Ref<engine::Node> field_, ground_; // all, and what the eye comes nearer to: land, troops, effects
    std::array<engine::Ref<FightLeader>, 2> leaders_;
    FightTroops troops_;
    FightPace pace_;
    FightEye eye_;
    FightHerald herald_;
    engine::Ref<engine::BitmapLabel> bout_;
    engine::Ref<engine::MenuItem> skip_;
    engine::Ref<FightWonders> wonders_;
    engine::Ref<FightSkillSprite> skills_;
    engine::Ref<FightActionEffectSprite> blows_;
    engine::Ref<FightScoreEffectSprite> numbers_;
    engine::Ref<FightBloodRecoverSprite> recoveries_;
};
