// What the kingdom war has brought those who fought for the king, to be collected once.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/SFForm.h"
#include "rules/Messages.h"

class SFActionEvent;

class KindomFightRewardView : public SFForm {
public:
    static KindomFightRewardView* create() { return engine::make<KindomFightRewardView>(); }
    bool init() override;

private:
    void refuse(const char* why, const ui::ButtonLook& look);
    void btnOkClicked();
    void receiveReward(SFActionEvent* event);

    Answer reward_{messages.claimWarReward};
    engine::Ref<SFMenuItemImage> collect_;
    engine::Ref<engine::Label> whyNot_;
    ViewNotify notify_;
};
