// What a battle looks like: FightControl tells a view each thing that happens, and the view lets it go on
// when it has shown it.
//
// Armies are 0 (attacker) and 1 (defender), positions 0 to 8. Given, but called by nobody: playTroopAction,
// playWait, resetAction and fightEnd.
#pragma once

#include "rules/battle/FightDone.h"

#include <string>

class IFightView {
public:
    enum Result { kDodge, kBlock, kCritical, kCounterAttack, kFailure };
    enum Action { kNormal, kSkill, kStratagem };
    enum Status { kChaos, kMorale, kDense, kGuard }; // kMorale: it is full

    virtual ~IFightView() = default;

    virtual void playTroopActionResult(int result, int army, int grid, FightDone done) = 0;
    virtual void playSkill(int skillId, int army, int grid, int targetGrid, FightDone done) = 0;
    virtual void playActionEffect(int effectId, int army, int grid, FightDone done) = 0;
    virtual void playTroopAction(int army, int grid, FightDone done) = 0;
    // The movement of an attack. effects: how many troops the action before this one reached.
    virtual void playTroopActionWithJump(int army, int grid, int targetArmy, int targetGrid, int effects,
                                         int action, int skillId, FightDone done) = 0;
    virtual void playTroopBehitted(int army, int grid, FightDone done) = 0;
    virtual void playTroopDie(int army, int grid, int soldiersLeft, FightDone done) = 0; // after every hit
    virtual void playTextGoUp(bool emphasised, const std::string& text, int army, int grid,
                              bool isDamage) = 0;
    virtual void updateTroopStatus(int army, int grid, int status, bool on) = 0;
    virtual void updateTroopSoldierNum(int army, int grid, int soldiers) = 0;
    virtual void updateTroopMormal(int army, int grid, int morale) = 0;
    virtual void playWait(int time, FightDone done) = 0;
    virtual void playSkillActionJumpBack(int army, int grid) = 0;
    virtual void playSkillName(int skillId, int army, int grid, int targetGrid) = 0;
    virtual void resetAction(int army, int grid) = 0;
    virtual void playBigBoutEnd(FightDone done) = 0; // and once more at the battle's end: isStopped() then
    virtual void boutBegin() {}
    virtual void fightEnd() {}
};
