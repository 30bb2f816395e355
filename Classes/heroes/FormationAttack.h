// Who has come for a battle can begin it here: this button closes the formation's screen and does what its
// opener has handed over (ui/BattleScreen.h). His army fights as he sees it: when he looks at another
// formation, that one is used from then on. Where an army of the campaign would beat him he is asked first.
//
//     attack_ = add(this, FormationAttack::create(order_, outlook_), {placeOf(FormationButton::Attack)});
//     attack_->update(); // when its opener may have gone
#pragma once

#include "Classes/heroes/FormationOrder.h"
#include "Classes/ui/Layout.h"

class FormationAttack : public engine::Node {
public:
    static FormationAttack* create(FormationOrder* order, Outlook* outlook) {
        return engine::make<FormationAttack>(order, outlook);
    }
    bool init(FormationOrder* order, Outlook* outlook);

    void offer(const engine::Callback& attack);
    void update();

private:
    void attack();
    void begin();

    engine::Ref<FormationOrder> order_;
    engine::Ref<Outlook> outlook_; // of that battle; or nothing
    engine::Ref<SFMenuItemImage> button_;
    engine::Callback attack_; // nothing when he has come for something else
    int ordered_ = -1;        // the formation in which he wants to attack, until the server knows the order
    bool saysInUse_ = true;   // else the button says that it uses what he sees
};
