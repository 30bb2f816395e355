// Who has come for a battle can begin it here: this button closes the formation's screen and does what its
// opener has handed over (ui/BattleScreen.h). It is grey while he only looks at another formation than the
// one in which his army would fight.
//
//     attack_ = add(this, FormationAttack::create(order_), {placeOf(FormationButton::Attack)});
//     attack_->update(); // when its opener may have gone
#pragma once

#include "Classes/heroes/FormationOrder.h"
#include "Classes/ui/Layout.h"

class FormationAttack : public engine::Node {
public:
    static FormationAttack* create(FormationOrder* order) { return engine::make<FormationAttack>(order); }
    bool init(FormationOrder* order);

    void offer(const engine::Callback& attack);
    void update();
    bool hasBegun() const { return hasBegun_; }

private:
    void attack();

    engine::Ref<FormationOrder> order_;
    engine::Ref<SFMenuItemImage> button_;
    engine::Callback attack_; // nothing when he has come for something else
    bool hasBegun_ = false;
};
