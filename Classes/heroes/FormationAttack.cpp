#include "Classes/heroes/FormationAttack.h"

#include "Classes/heroes/FormationButtons.h"
#include "Classes/ui/HopelessBattle.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SceneOrder.h"
#include "Classes/ui/WhyNot.h"
#include "rules/battle/FightDuel.h"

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
    sayWhyNot(button_, order_->isInUse() ? "" : "ArmyFormationView_UseFirst");
}

void FormationAttack::attack() {
    const ModelFormation::Battle& battle = gameWorld()->getModelFormation()->getBattle();
    const bool isOnTheWay = battle && battle->type == FightDuel::Campaign;
    Node* const question =
        isOnTheWay ? askBeforeHopeless(outlook_, {this, &FormationAttack::begin}) : nullptr;
    question ? CCWinForm::around(this)->addChild(question, SceneOrder::OverWindows) : begin();
}

void FormationAttack::begin() {
    const Callback attack = attack_;
    if (!attack || !order_->isInUse()) return;
    hasBegun_ = true;
    static_cast<CCWinForm*>(CCWinForm::around(this))->closeCCWinForm();
    attack();
}
