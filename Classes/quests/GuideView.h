// A step of the tutorial over everything: a ring round what it speaks of, and the tutor, a bubble or a
// finger. A touch within the ring (anywhere without a ring) ends the step. One beside it makes the ring close
// in, as the back key does, and the next one puts the step aside and goes through. News let the first one
// through. What isn't a button can be dragged from the ring: the step waits for what comes of it.
#pragma once

#include "Classes/models/ModelGuide.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/CCWinForm.h"
#include "engine/input/touches.h"
#include "engine/scene/layer.h"
#include "engine/scene/sprite.h"

class SFActionEvent;

class GuideView : public engine::Layer {
public:
    static GuideView* create() { return engine::make<GuideView>(); }
    bool init() override;
    void onEnter() override;
    void show(const ModelGuideItem& step);

    const ModelGuideItem& getStep() const { return *step_; }
    bool isBuilt() const { return isBuilt_; }
    engine::Point getCentre() const { return centre_; } // of the ring
    float getRadius() const { return radius_; }         // 0: there is none

    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;
    bool keyBackClicked() override;

private:
    void ask();
    void cmd_handder(SFActionEvent* event);
    void giveUp();
    void delay();
    void showGuideView(engine::Point centre);
    void addSpeaker();
    void addBubble();
    void addFinger();
    void createClipView();
    void showTheWay();
    bool isBeside(const engine::Touch* touch) const;
    bool isLeftBy(const engine::Touch* touch) const;
    bool isRead() const;
    bool canBeDragged(const engine::Touch* touch) const;
    void watchFinger();
    void lookWhatCame();
    void addPicture();

    const ModelGuideItem* step_ = nullptr;
    engine::Ref<engine::Node> frame_; // as large as what can be seen
    engine::Ref<engine::Sprite> ring_;
    engine::Point centre_;
    float radius_ = 0;
    engine::Weak<CCWinForm> window_; // below it
    double builtAt_ = 0, shownTheWayAt_ = 0;
    bool isBuilt_ = false, isWaiting_ = false;
    engine::Ref<engine::Touch> finger_; // which holds what the step speaks of
    ViewNotify notify_;
};
