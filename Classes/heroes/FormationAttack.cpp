#include "Classes/heroes/FormationAttack.h"

#include "Classes/heroes/FormationButtons.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/Named.h"

using namespace engine;
using namespace ui;

bool FormationAttack::init(FormationOrder* order) {
    order_ = order;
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
    button_->setEnabled(order_->isInUse());
}

void FormationAttack::attack() {
    const Callback attack = attack_;
    if (!attack || !order_->isInUse()) return;
    hasBegun_ = true;
    static_cast<CCWinForm*>(CCWinForm::around(this))->closeCCWinForm();
    attack();
}
