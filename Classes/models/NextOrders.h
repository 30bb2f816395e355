// When the next military orders come, without which nobody marches: by themselves, or out of the chest for
// time online.
#pragma once

#include <string>

struct NextOrders {
    int number = 0;  // 0: nobody knows
    int seconds = 0; // until then
    bool isInChest = false;

    std::string inWords() const;
};

NextOrders findNextOrders(); // the soonest
int getSecondsUntilOrder();  // until one comes by itself; 0 when none does
