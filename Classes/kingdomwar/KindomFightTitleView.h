// The king gives his reign a title, by which the land and its history remember it.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/SFForm.h"
#include "engine/scene/editbox.h"
#include "rules/Messages.h"

class SFActionEvent;

class KindomFightTitleView : public SFForm {
public:
    static KindomFightTitleView* create() { return engine::make<KindomFightTitleView>(); }
    bool init() override;

private:
    void btnOkClicked();
    void receiveTitle(SFActionEvent* event);
    void showTitle(const std::string& title);

    Answer answer_{messages.nameReign};
    std::string asked_;
    engine::Ref<engine::Label> present_;
    engine::Ref<engine::EditBox> title_;
    ViewNotify notify_;
};
