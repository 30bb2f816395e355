// Fights the duels of one line, one after another: lets the armies in, replays the duel, and sends away who
// has lost, or has won often enough.
//
//     line->init(duel, {attacker, defender}, {true, true});
//     line->startBattleLineFight();                          // tells its listener when it is over
#pragma once

#include "Classes/battle/BattleLineSprite.h"
#include "Classes/battle/FightGame.h"
#include "Classes/battle/MultiFightData.h"

class IDuelCtrListener {
public:
    virtual void battleLineDuelEnd() {} // the line is free for its next duel
    virtual void onBigBoutEnd() {}      // a bout begins on a line, or its duel is over
    virtual void onDuelBegin(const FightDuel&) {}
    virtual void onDuelWon(const FightDuel&, int) {} // by the attacker 0, or the defender 1

protected:
    ~IDuelCtrListener() = default;
};

class BattleLineCtr : public engine::Object, FightControlDelegate {
public:
    static BattleLineCtr* create(IDuelCtrListener* listener) { return engine::make<BattleLineCtr>(listener); }
    bool init(IDuelCtrListener* listener); // who lives longer than the line

    void init(const FightDuel& duel, std::array<MultiFightArmyInfo*, 2> armies, std::array<bool, 2> enters);
    void startBattleLineFight();
    void stop();  // the duel ends with its present bout
    void clear(); // nobody stands on the line any more

    BattleLineSprite* getBattleSprite() const { return sprite_; }
    bool isLogicRunning() const { return isRunning_; }
    bool isEmpty() const { return isEmpty_; }
    const FightDuel& duelData() const { return fight_.duelData(); }

    void update(float dt); // by itself

private:
    void fightDidEnd() override;
    void fightBoutEnd() override { listener_->onBigBoutEnd(); }
    void entered();
    void winPlayEnd();
    void exitPlayEnd();
    void rested();

    engine::Ref<BattleLineSprite> sprite_;
    GameFight fight_;
    IDuelCtrListener* listener_ = nullptr;
    std::array<MultiFightArmyInfo*, 2> infos_ = {}; // may be missing
    std::array<bool, 2> enters_ = {};
    int entering_ = 0, winner_ = 0;
    bool isRunning_ = false, isEmpty_ = true;
};
