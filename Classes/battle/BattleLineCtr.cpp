/*
 * Plays a duel as a chain of callbacks: the armies enter, the last to arrive starts the replay,
 * its end names the winner, and after his cheer, and perhaps his march away, rested() tells the
 * listener. isRunning_ holds for the whole chain, and stop() breaks it by clearing the flag that
 * the later links test. The duel has to be loaded with init before startBattleLineFight. LoneDuel
 * wraps such a line for a single report that it fetches itself.
 */
#include "Classes/battle/BattleLineCtr.h"

#include "Classes/battle/FightMgr.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "engine/scene/scheduler.h"

using namespace engine;

namespace {

// One duel by itself, for a screen of another folder.
class LoneDuel : public Node, IDuelCtrListener {
public:
    bool init(const std::string& report, const Callback& ended) {
        ended_ = ended;
        line_ = BattleLineCtr::create(this);
        addChild(line_->getBattleSprite());
        HttpAsynchronousMgr::shared()->getQuietly(FightUtil::getBattleReportURL(report),
                                                  {this, &LoneDuel::receive});
        return true;
    }

private:
    void receive() {
        const auto duel = FightUtil::getFetchedDuel();
        // Without a duel the caller still hears the end, or he would wait for it.
        if (!duel) return ended_();
        line_->init(*duel, {}, {true, true});
        line_->startBattleLineFight();
    }
    void battleLineDuelEnd() override { ended_(); }

    Ref<BattleLineCtr> line_;
    Callback ended_;
};

// The variable exists for its initialiser, which registers the answer when the program starts.
const auto answered =
    hooks::BattleLineCtr::create.answer([](Node*& line, const std::string& report, const Callback& ended) {
        line = make<LoneDuel>(report, ended);
    });

} // namespace

bool BattleLineCtr::init(IDuelCtrListener* listener) {
    listener_ = listener;
    sprite_ = BattleLineSprite::create();
    fight_.setFightView(sprite_);
    fight_.setDelegate(this);
    fight_.setBoutInterval(0);
    fight_.setPlayEffect({}); // the line has a sound of its own for each clash
    scheduler().everyFrame({this, &BattleLineCtr::update});
    return true;
}

void BattleLineCtr::init(const FightDuel& duel, std::array<MultiFightArmyInfo*, 2> armies,
                         std::array<bool, 2> enters) {
    infos_ = armies;
    enters_ = enters;
    isEmpty_ = false;
    fight_.loadData(duel);
    const auto boosts = [&](size_t army) { return armies[army] ? armies[army]->getboostNum() : 0; };
    sprite_->setDuel(duel, enters, {boosts(0), boosts(1)});
    for (const int army : {0, 1}) {
        if (const MultiFightArmyInfo* info = armies[size_t(army)]) sprite_->updateWinNum(army, info->wins);
    }
}

void BattleLineCtr::startBattleLineFight() {
    isRunning_ = true;
    listener_->onDuelBegin(duelData());
    // Counted before the first march begins, so that an early arrival can't start the fight: two
    // go in, and the count falls from 2 to 1 to 0.
    entering_ = enters_[0] + enters_[1];
    for (const int army : {0, 1}) {
        if (enters_[size_t(army)]) sprite_->playEnter(army, {this, &BattleLineCtr::entered});
    }
    if (entering_ == 0) fight_.play();
}

void BattleLineCtr::entered() {
    // Whoever was stopped on the way in arrives without a fight.
    if (--entering_ == 0 && isRunning_) fight_.play();
}

// Only the ends of bouts are shown, so what lies between them takes no time.
void BattleLineCtr::update(float dt) {
    constexpr int kSteps = 40;
    if (!sprite_->isRunning()) return;
    // The first step takes the frame's time and up to 39 more take none, until the replay is over.
    for (int i = 0; i < kSteps && fight_.isRunning(); ++i) fight_.update(i == 0 ? dt : 0);
}

void BattleLineCtr::stop() {
    isRunning_ = false;
    fight_.stop();
}

void BattleLineCtr::clear() {
    isEmpty_ = true;
    fight_.clear();
    sprite_->clear();
}

void BattleLineCtr::fightDidEnd() {
    if (!isRunning_) return; // stopped
    // If neither has men left, the defender wins.
    winner_ = duelData().armies[0].getAliveSoilderNum() > 0 ? 0 : 1;
    sprite_->playDefeat(1 - winner_);
    // Counted before the listener is told, so he reads the new number.
    if (MultiFightArmyInfo* info = infos_[size_t(winner_)]) sprite_->updateWinNum(winner_, ++info->wins);
    listener_->onDuelWon(duelData(), winner_);
    sprite_->playWin(winner_, {this, &BattleLineCtr::winPlayEnd});
}

void BattleLineCtr::winPlayEnd() {
    const MultiFightArmyInfo* info = infos_[size_t(winner_)];
    // With a limit of 3, the third win sends him away. Without info he stays.
    if (info && info->wins >= info->getMaxWinNum())
        sprite_->playExit(winner_, {this, &BattleLineCtr::exitPlayEnd});
    else
        rested();
}

void BattleLineCtr::exitPlayEnd() {
    sprite_->hideDieArmy(winner_);
    rested();
}

void BattleLineCtr::rested() {
    // Cleared before the listener is called, as he may start the next duel from there; a stopped
    // duel tells him nothing.
    if (!std::exchange(isRunning_, false)) return;
    listener_->battleLineDuelEnd();
}
