// Before a battle of many: how far a player has encouraged his army, and the two ways to encourage it more,
// for gold or for merit.
//
//     boosts_ = add(this, BoostBox::create(BoostBox::kBelow, {this, ...}, {this, ...}), {.from = UpLeft});
//     boosts_->show(attack, defence, wins, wins / 5);
#pragma once

#include "Classes/ui/Layout.h"

class BoostBox : public engine::Node {
public:
    struct Look {
        Size size;
        Point first, step, effect; // of the icons; of an effect from its icon
        Point offers[2];           // the prices; their buttons stand below
    };
    static constexpr Look kBelow{{560, 220}, {40, 162}, {0, -52}, {90, 0}, {{350, 136}, {480, 136}}};
    static constexpr Look kBeside{{460, 220}, {36, 182}, {148, 0}, {-24, -38}, {{120, 104}, {340, 104}}};

    static BoostBox* create(const Look& look, const engine::Callback& forGold,
                            const engine::Callback& forMerit) {
        return engine::make<BoostBox>(look, forGold, forMerit);
    }
    bool init(const Look& look, const engine::Callback& forGold, const engine::Callback& forMerit);

    // The third one makes an army last longer; what that comes to differs.
    void show(int attack, int defence, int wins, const ui::Text& endurance);
    void showFull(); // its buttons can still be pressed, and then say so

private:
    engine::Ref<engine::Label> counts_[3], effects_[3];
    engine::Ref<SFMenuItemImage> buttons_[2];
};
