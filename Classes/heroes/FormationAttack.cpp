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
    button_->setVisible(false);
    return true;
}

void FormationAttack::onEnter() {
    Node::onEnter();
    scheduleOnce({this, &FormationAttack::look}, 0); // when its form stands over the other window
}

void FormationAttack::look() {
    Node* const attack = named("attack");
    const bool isBehind = attack && CCWinForm::around(attack) == CCWinForm::around(this)->getParent();
    behind_ = isBehind ? dynamic_cast<MenuItem*>(attack) : nullptr;
    update();
}

void FormationAttack::update() {
    button_->setVisible(behind_ && behind_->isEnabled());
}

void FormationAttack::attack() {
    if (order_->isInUse()) return begin();
    used_.ask({}, [this] { order_->use(); });
}

void FormationAttack::begin() {
    const Ref<MenuItem> behind = behind_.get();
    if (!behind || !order_->isInUse()) return; // the server may have refused it
    hasBegun_ = true;
    static_cast<CCWinForm*>(CCWinForm::around(this))->closeCCWinForm();
    behind->activate();
}
