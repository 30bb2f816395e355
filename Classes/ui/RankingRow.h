// One place of a ranking: its number, who holds it, and of which kingdom he is. With a function to call his
// name leads to him. What the place brings stands beside it.
#pragma once

#include "Classes/ui/Layout.h"

class RankingRow : public engine::Node {
public:
    struct Look {
        const char *ground, *colour;
    };
    static constexpr float kMiddles[] = {50, 200, 350}; // of the three columns
    static constexpr Size kName{190, 54};               // what reacts to a tap

    bool init(Size size, int place, const std::string& name, int kingdom, const Look& look,
              const engine::Callback& profile);
};
