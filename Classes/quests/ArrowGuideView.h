// A finger that points at a button of a screen. It takes no touch: the step ends when the player has pressed
// the button, and the finger waits out of sight while a window lies over it.
#pragma once

#include "Classes/models/ModelGuide.h"
#include "engine/scene/sprite.h"

// The finger of a step, turned as its row says.
engine::Sprite* fingerOf(const ModelGuideItem& step);

class ArrowGuideView : public engine::Node {
public:
    static ArrowGuideView* create() { return engine::make<ArrowGuideView>(); }
    void show(const ModelGuideItem& step);

    void onEnter() override;
    void onExit() override;
    void update(float) override;
    bool ccTouchBegan(engine::Touch*) override { return true; }
    void ccTouchEnded(engine::Touch* touch) override;

private:
    const ModelGuideItem* step_ = nullptr;
    engine::Weak<engine::Node> button_;
    engine::Ref<engine::Sprite> finger_;
};
