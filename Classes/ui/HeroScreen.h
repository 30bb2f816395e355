// A screen on which one of the player's heroes is chosen, or one piece of what he wears or could wear.
// Whoever opens it may say with whom it begins.
#pragma once

class HeroScreen {
public:
    virtual void beginWith(int hero, int piece = 0) = 0; // before it enters; 0: whoever comes first

protected:
    ~HeroScreen() = default;
};
