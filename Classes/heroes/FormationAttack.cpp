/*
 * Offers a button that starts the battle, and holds the attack back until the order for the
 * formation in sight is ready. attack() may ask a question first; begin() then either closes the
 * window and attacks, or has the formation used and notes it in ordered_. A later update() finds
 * the order ready and schedules begin() again.
 */
#include "Classes/heroes/FormationAttack.h"

#include "Classes/heroes/FormationButtons.h"
#include "Classes/ui/HopelessBattle.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SceneOrder.h"
#include "rules/battle/FightDuel.h"

#include <utility>

using namespace engine;
using namespace ui;

bool FormationAttack::init(FormationOrder* order, Outlook* outlook) {
    order_ = order;
    outlook_ = outlook;
    button_ =
        add(this, formationButton(kRedButton, "WarpathArmyView_Attack", {this, &FormationAttack::attack}));
    giveName(button_.get(), "attack from here");
    update();
    return true;
}

void FormationAttack::offer(const Callback& attack) {
    attack_ = attack;
    update();
}

void FormationAttack::update() {
    button_->setVisible(bool(attack_));
    if (const bool isInUse = order_->isInUse(); std::exchange(saysInUse_, isInUse) != isInUse)
        writeOnFormationButton(button_.get(),
                               isInUse ? "WarpathArmyView_Attack" : "ArmyFormationView_UseAndAttack");
    if (order_->getFormation() != ordered_) ordered_ = -1; // he looks at another one
    if (ordered_ < 0 || !order_->isReady()) return;
    ordered_ = -1;
    // Scheduled rather than called, since begin() closes the window while the caller of update()
    // may still be at work in it.
    scheduleOnce({this, &FormationAttack::begin}, 0);
}

void FormationAttack::attack() {
    const ModelFormation::Battle& battle = gameWorld()->getModelFormation()->getBattle();
    const bool isOnTheWay = battle && battle->type == FightDuel::Campaign;
    Node* const question =
        isOnTheWay ? askBeforeHopeless(outlook_, {this, &FormationAttack::begin}) : nullptr;
    question ? CCWinForm::around(this)->addChild(question, SceneOrder::OverWindows) : begin();
}

void FormationAttack::begin() {
    // A copy, because closing the window may destroy this node and attack_ with it.
    const Callback attack = attack_;
    if (!attack) return;
    if (!order_->isReady()) {
        ordered_ = order_->getFormation();
        return order_->isInUse() ? void() : order_->use();
    }
    static_cast<CCWinForm*>(CCWinForm::around(this))->closeCCWinForm();
    attack();
}
