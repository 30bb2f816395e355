#include "Classes/heroes/FormationAttack.h"

#include "Classes/heroes/FormationButtons.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/ui/DialogueView.h"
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
    if (!battle || battle->type != FightDuel::Campaign || !isHopeless(outlook_)) return begin();
    DialogueView* const question = DialogueView::create();
    question->addMessage(text("WarpathArmyView_Hopeless", outlook_->getChance()));
    question->addButtonClose();
    question->addButtonCancel();
    question->addButtonConfirm({this, &FormationAttack::attackAllTheSame}, "WarpathArmyView_Attack");
    CCWinForm::around(this)->addChild(question, SceneOrder::OverWindows);
}

void FormationAttack::attackAllTheSame() {
    ModelWarpath* const campaign = gameWorld()->getModelWarpath();
    campaign->setWarnedOf(campaign->getRival()); // its own window needn't ask once more
    begin();
}

void FormationAttack::begin() {
    const Callback attack = attack_;
    if (!attack || !order_->isInUse()) return;
    hasBegun_ = true;
    static_cast<CCWinForm*>(CCWinForm::around(this))->closeCCWinForm();
    attack();
}
