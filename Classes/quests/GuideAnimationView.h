// Shows the newcomer how something is dragged: three times a picture moves to its place, then the game does
// what the drag stands for. Nothing else can be touched meanwhile.
#pragma once

#include "engine/scene/layer.h"

class GuideAnimationView : public engine::Layer {
public:
    enum { Armour = 91002, SecondHero = 90084 };
    static constexpr int kArmour = 6, kSecondHero = 14; // what is dragged

    static GuideAnimationView* create() { return engine::make<GuideAnimationView>(); }
    bool init() override;
    void showAnimWithId(int id);
    bool keyBackClicked() override; // he has seen enough of it

private:
    void play();
    void animationEnd();

    int id_ = 0, runs_ = 0;
};
