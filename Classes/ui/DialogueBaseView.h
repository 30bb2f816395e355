// The base of the screens that live in one framed form: a building's panel, conscription, the daily rewards.
// Their close button and the back key do the same.
#pragma once

#include "Classes/ui/SFForm.h"

class DialogueBaseView : public CCWinForm {
public:
    bool init() override { return initWH(kWindowWidth * 2 / 3, kWindowHeight * 5 / 7); }
    bool initWH(float width, float height, const FormLook& look = {});

    SFForm* getForm() const { return form_; }
    Node* getContainer() const { return form_->getContainer(); }

private:
    engine::Ref<SFForm> form_;
};
