// A screen from which he can begin the battle for which he has come: Formation, and the advice on it. How it
// begins knows only whoever opens the screen, and tells it at once:
//
//     ActiveOption::openInForm("ArmyFormationView", "ArmyView_Lineup", over);
//     BattleScreen::offer({attack, &MenuItem::activate});
#pragma once

#include "engine/base/callback.h"

class BattleScreen {
public:
    virtual void offerAttack(const engine::Callback& attack) = 0; // it closes itself before

    static void offer(const engine::Callback& attack) { // on the one that was made last
        if (latest_) latest_->offerAttack(attack);
    }

protected:
    BattleScreen() { latest_ = this; }
    ~BattleScreen() {
        if (latest_ == this) latest_ = nullptr;
    }

private:
    static inline BattleScreen* latest_ = nullptr;
};
