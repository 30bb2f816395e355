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
// The view owns it, or goes first.
#pragma once

#include "rules/battle/FightDamage.h"
#include "rules/battle/FightDuel.h"
#include "rules/battle/IFightView.h"

#include <functional>
#include <optional>
#include <string_view>

// Given, but called by nobody: fightWillBegin, fightDidBegin and fightWillEnd.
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
    static constexpr int kBouts = 30; // then nobody has won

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
    const FightDuel& duelData() const { return duel_; }    // the armies as they stand now
    const FightDuel& getReport() const { return loaded_; } // as they stood before it
    FightDuel getEnd() const; // as they will stand after it, or would if nobody had stopped it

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
    int getStartNum() const { return duel_.getGrade(); }
    const char* getResultName() const; // its picture
    int getRandom(int count);          // the next number, from 0 to count - 1

private:
    struct Place {
        int army, grid;
        bool operator==(const Place&) const = default;
    };
    enum Step { kTurn, kAct, kStrike, kStruck, kCast, kLanded, kAgain, kPlanned, kTurnEnd };

    // The course of a battle.
    bool isOver() const;
    void takeStep();
    void beginBout();
    void end();
    void beginTurn();
    void endTurn();
    bool findTarget();
    void reach(int range); // chooses whom an action reaches

    void next(Step step) { step_ = step; }
    void rest(Step step = kTurnEnd); // first the bout interval
    FightDone then(Step step);       // first the view
    FightDone thenRest(Step step);

    // What a troop does in its turn: FightActions.cpp.
    void act();
    void attack();
    void strike();
    void struck();
    void parried();
    void castSkill();
    void skillStart();
    void skillLanded();
    void skillEffects(Place place, int killed);
    void skillAgain();
    bool canTriggerReskillAction();
    void stratagem();
    void planned();
    void heal(int kind);
    void cheer();
    void drum();
    void plan(int kind);
    void strikeBack(bool isTargetHit);

    int64_t skillDamage(Place place);
    int64_t damage(Place place, int64_t soldiers);
    void showEffects(int effect);
    bool rolls(double armyRate, double soldierRate, int more);
    bool isDodging();
    bool isCriticalHit();
    bool succeeds(int kind, Place place);
    int hit(Place place, int64_t soldiers, bool canBeHeavy = true);
    void gainMorale(Place place, int more);
    void setMorale(Place place, int morale);
    void showMorale(Place place, int morale);
    void changeSoldiers(Place place, int more);
    void setStatus(Place place, int status, bool on);
    void showResult(int result, Place place, FightDone done = {});

    FightArmy& army(Place place) { return duel_.armies[size_t(place.army)]; }
    FightSide side(Place place) { return {troop(place), army(place)}; }
    FightTroop& troop(Place place) { return army(place).troops[size_t(place.grid)]; }
    bool hasSkillEffect(int effect) { return troop(actor_).hero().skill.extraEffect & effect; }
    IFightView& view() const;
    void playEffect(const char* file) const;

    FightTables& tables_;
    IFightView* view_ = nullptr;
    FightControlDelegate* delegate_ = nullptr;
    std::function<void(const char* file)> playEffect_;
    FightDuel duel_, loaded_;
    FightSteps steps_;
    float boutInterval_ = 0.1f;
    bool showFight_ = false;

    bool isRunning_ = false, isStopped_ = false;
    bool goOn_ = false;          // else the view is waited for, or
    std::optional<float> pause_; // so many seconds are left
    int bout_ = -1, draws_ = 0;

    int owner_ = 0; // the army whose turn it is
    Step step_ = kTurn;
    Place actor_ = {}, target_ = {1, 0}; // change places when the target strikes back
    bool isCounterAttack_ = false;
    int skills_ = 0; // cast in this turn
    bool isDodged_ = false, isBlocked_ = false, isCritical_ = false;
    int reachedArmy_ = 1;
    std::vector<int> reached_; // grids
};
