// Who has come from a window that offers a battle can begin it here: this button closes the formation's
// screen and presses the one of that window, so that both ask and refuse alike.
//
//     attack_ = add(this, FormationAttack::create(), {{868, 466}});
//     attack_->update(isInUse); // again whenever something has changed
#pragma once

#include "Classes/ui/Layout.h"

class FormationAttack : public engine::Node {
public:
    static FormationAttack* create() { return engine::make<FormationAttack>(); }
    bool init();
    void onEnter() override;

    void update(bool isInUse); // he fights in the formation in use, so it waits for that
    bool hasBegun() const { return hasBegun_; }

private:
    void look();
    void attack();

    engine::Ref<SFMenuItemImage> button_;
    engine::Weak<engine::MenuItem> behind_; // nothing when he has come for something else
    bool isInUse_ = false, hasBegun_ = false;
};
