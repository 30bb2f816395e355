// Replays a battle report, bout by bout, with the report's own random numbers: the same report takes the same
// course on every machine, however long its pictures take. The practice server decides battles with it too.
//
//     FightControl fight(tables);
//     fight.setFightView(this);
//     if (!fight.loadData(text)) ...    // not a report
//     fight.play();
//     ...
//     fight.update(dt);                 // each frame: one step at most
//
// Its owner is the view itself, or outlives it.
#pragma once

#include "battle/FightDuel.h"
#include "battle/IFightView.h"

#include <functional>
#include <string_view>

class FightControlDelegate {
public:
    virtual ~FightControlDelegate() = default;
    virtual void fightWillBegin() {}
    virtual void fightDidBegin() {}
    virtual void fightWillEnd() {}
    virtual void fightDidEnd() {}  // and the view has shown it
    virtual void fightBoutEnd() {} // a bout begins, or the battle is over
};

class FightControl {
public:
    explicit FightControl(FightTables& tables) : tables_(tables) {}
    FightControl(const FightControl&) = delete;

    IFightView* getFightView() const { return view_; }
    void setFightView(IFightView* view) { view_ = view; }
    FightControlDelegate* getDelegate() const { return delegate_; }
    void setDelegate(FightControlDelegate* delegate) { delegate_ = delegate; }
    float getBoutInterval() const { return boutInterval_; } // seconds between two turns
    void setBoutInterval(float seconds) { boutInterval_ = seconds; }
    void setPlayEffect(std::function<void(const char* file)> play) { playEffect_ = std::move(play); }
    void setShowFight(bool isShown) { showFight_ = isShown; } // the tutorial's battle: all have their skill

    bool loadData(std::string_view report); // no: not a report that can be replayed, and nothing is loaded
    void loadData(const FightDuel& duel);
    const FightDuel& duelData() const { return duel_; } // the armies as they stand now

    void play();
    void reStart();        // from the beginning: the armies as they were loaded
    void stop();           // the next step ends the battle
    void clear();          // stands still from now on; what the view still shows has nobody who waits
    void pause();          // for the bout interval
    void goon();           // at once
    void update(float dt); // each frame
    void replay();         // play() to the end at once, without time or view

    bool isRunning() const { return isRunning_; } // from play() to the end
    bool isStopped() const { return isStopped_; } // stop() was called, or the battle is over
    int getBout() const { return bout_; }         // from 0; -1 before the first
    void setBout(int bout) { bout_ = bout; }
    bool getisMorale() const; // the acting troop has full morale

    // How clear the result is, by the report: 1 to 5 the attacker won, -1 to -5 he lost, 0 a draw.
    int getStartNum() const;
    const char* getResultName() const; // its picture
    int getRandom(int count);          // the next number, from 0 to count - 1

private:
    FightTables& tables_;
    IFightView* view_ = nullptr;
    FightControlDelegate* delegate_ = nullptr;
    std::function<void(const char* file)> playEffect_;
    FightDuel duel_, loaded_;
    FightSteps steps_;
    float boutInterval_ = 0.1f;
    int bout_ = -1;
    bool showFight_ = false, isRunning_ = false, isStopped_ = false;
};
