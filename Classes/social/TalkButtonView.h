// The button that is held to talk. After a second the voice kit records until the finger lets go; whoever
// drags off the button first has said nothing. A finger that is taken away, by a call or because the room
// closes, never sends anything.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/layer.h"

class TalkButtonView : public engine::Layer {
public:
    static TalkButtonView* create() { return engine::make<TalkButtonView>(); }
    bool init() override;

    void registerWithTouchDispatcher() override;
    void onExit() override;
    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchMoved(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;
    void ccTouchCancelled(engine::Touch* touch) override;

private:
    void startTalk();
    void letGo();
    void playAction();
    void stopAction();

    engine::Ref<engine::Node> normal_, pressed_, recording_;
    uint64_t finger_ = 0;
    bool hasTried_ = false, isTalking_ = false; // since this finger came; now
    ViewNotify notify_;
};
