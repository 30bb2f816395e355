// How lords like to fight: whom each of them leads, and where they stand. Every manner has its weakness, and
// neighbours in the arena never share one. `manners` of bench/ tells how they fare.
#pragma once

#include "rules/battle/Manner.h"

#include <vector>

namespace practice {

struct Lineup {
    struct Post {
        int place;                 // in the formation
        std::vector<int> soldiers; // of "soldier_%d": one who leads such men
    };
    int men;                 // in percent of those whom his heroes could lead, so that all manners fare alike
    std::vector<Post> posts; // in the order in which he finds his heroes
};

Manner mannerOf(int lord);
const Lineup& lineupOf(Manner manner);

} // namespace practice
