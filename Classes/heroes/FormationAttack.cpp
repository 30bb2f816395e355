#include "Classes/heroes/FormationAttack.h"

#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/Named.h"

using namespace engine;
using namespace ui;

bool FormationAttack::init(FormationOrder* order) {
    order_ = order;
    button_ = add(this, button(kRedButton, "WarpathArmyView_Attack", {this, &FormationAttack::attack}));
    button_->setScale(0.8f);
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
}

void FormationAttack::attack() {
    if (order_->isInUse()) return begin();
    used_.ask({}, [this] { order_->use(); });
}

void FormationAttack::begin() {
    const Callback attack = attack_;
    if (!attack || !order_->isInUse()) return; // the server may have refused it
    hasBegun_ = true;
    static_cast<CCWinForm*>(CCWinForm::around(this))->closeCCWinForm();
    attack();
}
