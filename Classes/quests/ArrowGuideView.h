// A finger that points at a button of a screen. It takes no touch: the step ends when the player has pressed
// the button, and the finger waits out of sight while a window lies over it.
#pragma once

#include "Classes/models/ModelGuide.h"
#include "Classes/ui/CCWinForm.h"
#include "engine/scene/sprite.h"

// A finger that points at a place, from below, left, above or right.
engine::Sprite* fingerOf(int side);
// The usual side, unless the hand hides fewer words of the window below it from another one.
int sideOfFinger(int usual, engine::Point place, const std::vector<engine::Rect>& words);
// Those of the screen without a window, or with none but a main one; the guide's own don't count.
std::vector<engine::Rect> wordsOf(const CCWinForm* window, const engine::Node* guide);
bool canBePressed(const engine::Node* thing); // else nobody points at it

class ArrowGuideView : public engine::Node {
public:
    static ArrowGuideView* create() { return engine::make<ArrowGuideView>(); }
    void show(const ModelGuideItem& step);
    void show(const std::string& button); // outside of a lesson, as soon as it is there
    bool isOnlyAt(const std::string& button) const { return !step_ && name_ == button; } // in no lesson

    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    bool ccTouchBegan(engine::Touch*) override { return true; }
    void ccTouchEnded(engine::Touch* touch) override;

private:
    void point(int side);

    const ModelGuideItem* step_ = nullptr; // none outside of a lesson
    std::string name_;
    float patience_ = 2;   // seconds, until the button comes
    bool hasStep_ = false; // that comes before the road
    engine::Weak<engine::Node> button_;
    engine::Ref<engine::Sprite> finger_;
    int side_ = 0; // from which it usually points
};
