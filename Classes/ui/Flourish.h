// A moment that deserves more than a line: a ribbon runs across the screen, with light behind it, and says
// what has been reached. It is in nobody's way: a tap means what it always does, and lets the ribbon go. What
// comes next while it is there only changes its words.
//
//     Flourish::show({.picture = "general_3.webp", .title = office, .words = {hero, next}});
#pragma once

#include "Classes/ui/Layout.h"
#include "engine/scene/layer.h"

class Flourish : public engine::Layer {
public:
    struct Moment {
        std::string picture;
        std::string title;
        std::vector<std::string> words; // short lines; empty ones are left out
        float high = 275;               // so far above the middle of the screen
    };
    static void show(const Moment& moment);
    static bool isShown();
    static void end(); // he looks at something else
    // A smaller one, for what happens often: light bursts out behind something that has grown, and sparks
    // before it.
    static void burst(engine::Node* around, engine::Point at, float size = 1);
    // What it has gained rises from there, in place of what it gained before.
    static constexpr int kGain = -10010021; // its tag
    static void tellGain(engine::Node* over, engine::Point at, const std::string& gain);
    bool init(const Moment& moment);

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(engine::Touch*) override { return true; }
    void ccTouchEnded(engine::Touch* touch) override;

private:
    void tell(const Moment& moment);
    void leave();

    engine::Ref<Node> ribbon_, words_;
    double cameAt_ = 0;
};
