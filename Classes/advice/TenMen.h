// What a battle costs, as ten little men around their middle: the red ones of them fall, the yellow ones
// perhaps.
#pragma once

#include "Classes/ui/Layout.h"

constexpr int kTooManyFallen = 2; // of them, for all stars of a victory

inline engine::Node* createTenMen(int fallen, int mostFallen) {
    constexpr float kStep = 12.5f;
    constexpr engine::Colour kFallen{182, 60, 46}, kMayFall{236, 178, 84}, kStands{139, 219, 107};
    engine::Node* const men = engine::Node::create();
    for (int man = 0; man < 10; ++man) {
        const int fallenWithHim = 10 - man;
        ui::add(men, ui::picture("chance_man.png"), {{kStep * (float(man) - 4.5f), 0}})
            ->setColor(fallenWithHim <= fallen       ? kFallen
                       : fallenWithHim <= mostFallen ? kMayFall
                                                     : kStands);
    }
    return men;
}
