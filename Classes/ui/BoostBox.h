// Before a battle of many: how far a player has encouraged his army, and the two ways to encourage it more,
// for gold or for merit, with their prices and chances.
//
//     boosts_ = BoostBox::create({this, ...}, {this, ...});
//     add(this, ordersBar(own, boosts_, {leave}));
//     boosts_->show(attack, defence, wins);
#pragma once

#include "Classes/ui/Layout.h"

class BoostBox : public engine::Node {
public:
    static BoostBox* create(const engine::Callback& forGold, const engine::Callback& forMerit) {
        return engine::make<BoostBox>(forGold, forMerit);
    }
    bool init(const engine::Callback& forGold, const engine::Callback& forMerit);

    void show(int attack, int defence, int wins); // how often he has encouraged them to what
    void showFull();                              // its buttons can still be pressed, and then say so

private:
    void payGold();

    engine::Callback forGold_;
    double tappedAt_ = -1; // to pay gold
    engine::Ref<engine::Label> effects_[3];
    engine::Ref<SFMenuItemImage> buttons_[2];
};

bool canPayBoost(bool byGold); // else the player reads why not
