// The battle's screen: fetches a report, lets its field show it, then the result, and replays it as often as
// the player likes.
//
//     FightView* battle = FightView::create();
//     scenes->getScene("fightView")->addChild(battle);
//     battle->prepare(address);                         // fetches the report
#pragma once

#include "Classes/advice/FightAdvice.h"
#include "Classes/battle/FightField.h"
#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/layer.h"
#include "engine/scene/menu.h"

class FightResult;
class SFActionEvent;

class FightView : public engine::Layer {
public:
    static FightView* create() { return engine::make<FightView>(); }
    bool init() override;

    void prepare(const std::string& address, bool isNews = false); // or he only watches it again
    void prepareWithContent(const FightDuel& report, bool isTutorial = false);
    FightField* getField() const { return field_; } // nothing before there is a report
    void leave();                                   // takes the battle off the screen

    void update(float dt) override;
    void onExit() override;
    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch*) override;
    void ccTouchCancelled(engine::Touch* touch) override { ccTouchEnded(touch); }
    bool keyBackClicked() override;

private:
    // From the report to the first blow.
    void httpRespond();
    void giveUp();
    bool leaveWithoutResult();
    std::string getNodeName() const; // of the scene node in which the battle is shown
    bool isOfMine() const { return getNodeName() == "mineFightBattle"; }
    void askWhatHelps();
    void showAllItems(const FightDuel& report);
    void lineUp();
    void doPlay();
    void play();
    void hold() { isHeld_ = true; }
    void playFightAfterWords();
    void endTalk();
    void withholdSkip();
    void awaitCalm();
    void offerSkip();
    void setSkipping(bool isPossible);
    void begin();
    void noteHaste();

    // What the player does.
    void skip();
    void replay();
    void back();
    void cmd_handder(SFActionEvent* event); // the tutor
    void showTroopAt(engine::Point at);     // of the scene

    // How it ends, and where he can go from there.
    void end();
    void showResult();
    void offerNext(FightResult* result, bool hasLesson);
    void meetNext(int army);                     // back on the map
    void goToFront();                            // the next map
    void visitTavern(engine::MenuItem* recruit); // who waits there

    std::shared_ptr<FightAdvice> advice_; // when it will be lost
    ViewNotify notify_;
    bool isNews_ = false; // he sees it for the first time
    bool isSkipped_ = false, isHeld_ = false, isTutorial_ = false;
    double withheldAt_ = 0; // when the button to skip it turned pale
    engine::Ref<FightField> field_;
    engine::Ref<engine::MenuItem> skip_;
};
