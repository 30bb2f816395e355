// One place of a ranking: its number or medal, who holds it, and of which kingdom he is. With a function to
// call his name leads to him. What the place brings stands beside it.
#pragma once

#include "Classes/ui/Listing.h"

class RankingRow : public engine::Node {
public:
    struct Look {
        int index = 0; // in the list
        bool isOwn = false;
    };
    static constexpr float kMiddles[] = {50, 200, 350}; // of the three columns
    static constexpr float kName = 200;                 // the width of a button with one

    bool init(Size size, int place, const std::string& name, int kingdom, const Look& look,
              const engine::Callback& profile);
};
