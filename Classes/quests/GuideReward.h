// The gifts of the tutorial: a box that opens with a tap. One that has not been opened comes back with the
// next visit to the castle, however the player left it; one that the server refuses, with the next start.
#pragma once

#include "Classes/models/ModelGuide.h"
#include "Classes/runtime/Answer.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/Reward.h"
#include "rules/Messages.h"

namespace guide {

// The gift of a step that has closed. False when it brings none, or when it has been opened before.
bool openReward(const ModelGuideItem& step);

} // namespace guide

class GuideReward : public CCWinForm {
public:
    static GuideReward* guideRewardNode(int gift) { return engine::make<GuideReward>(gift); }
    static std::vector<Reward> getReward(int gift);

    bool init(int gift);
    void ccTouchEnded(engine::Touch* touch) override;
    void closeCCWinForm() override; // opens it
    bool keyBackClicked() override; // only a tap does

private:
    void receive(SFActionEvent* event);
    void fall();
    void hop();
    void open();
    void putAside();
    void leave();

    int gift_ = 0;
    bool isOpen_ = false;
    engine::Ref<engine::Node> box_, invitation_;
    Answer claimed_{messages.openLessonGift, {this, &GuideReward::receive}};
    Answer reported_{messages.earnLessonGift, {this, &GuideReward::receive}};
};
