// A team battle on the screen: both sides wait in their corners, and duels are fought on up to five lines at
// once, until the result can be read.
//
//     MultiFightView* battle = MultiFightView::create();
//     scenes->getScene("multfFightView")->addChild(battle);
//     battle->prepare(address);                         // fetches the report and those of its duels
#pragma once

#include "Classes/battle/BattleLineCtr.h"
#include "Classes/battle/TeamAdvice.h"
#include "Classes/battle/TeamHerald.h"
#include "Classes/battle/WaitFieldSprite.h"
#include "engine/scene/layer.h"

#include <set>

class MultiFightView : public engine::Layer, IDuelCtrListener {
public:
    static MultiFightView* create() { return engine::make<MultiFightView>(); }
    bool init() override;

    // Without the duels there is only the result; from an old battle no advice leads on.
    void prepare(const std::string& address, bool hasDuels = true, bool isNews = false);
    void play();
    void stop();
    void replay();
    void back();
    void showResultView();
    const MultiFightData& getData() const { return battle_; }
    bool isNews() const { return isNews_; }
    const TeamAdvice* getAdvice() const { return advice_.get(); } // for who has lost; it may take a while

    void update(float dt) override;
    bool keyBackClicked() override;

private:
    void receiveBattle();
    void receiveDuel();
    void fetchDuels();
    void enterWhenReady();
    void noteSoldiers(const FightDuel& duel);
    void fetchNextSoldiers();
    void showNextCaptain();
    void seekAdvice();

    void battleLineDuelEnd() override;
    void onDuelBegin(const FightDuel& duel) override { herald_->announce(duel); }
    void onDuelWon(const FightDuel& duel, int winner) override;
    bool beginDuel(const MultiFightLineReportData& report);
    MultiFightArmyInfo* find(int side, const std::string& name);
    void setUp();
    void drawLines();
    void watchLastDuel();

    std::string address_; // of the report
    bool hasDuels_ = true, isNews_ = false;
    std::vector<std::pair<int, Cloth>> soldiers_;       // of which kinds, and what they wear
    std::vector<engine::Ref<AnimationsSoldier>> moves_; // of the first ones of them
    std::set<std::string> awaited_; // duels; those to come are fetched while the first ones are fought
    bool hasEntered_ = false;
    MultiFightData battle_;
    std::unique_ptr<TeamAdvice> advice_;
    bool isAdvised_ = false;                   // or needs no advice
    engine::Ref<engine::Node> ground_, frame_; // where they fight, and what stays before it
    engine::Ref<TeamHerald> herald_;
    std::vector<engine::Ref<BattleLineCtr>> lines_;
    std::array<engine::Ref<WaitFieldSprite>, 2> fields_;
    size_t next_ = 0;                         // duel
    bool isPlaying_ = false, isLast_ = false; // the last duel is fought
    float watched_ = 0;                       // seconds
};
