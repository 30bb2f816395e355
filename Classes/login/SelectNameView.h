// Where a new player says his name. The game server and the name service are both asked whether it is free;
// then the role is made.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/Layout.h"
#include "engine/scene/editbox.h"
#include "engine/scene/label.h"

class SFActionEvent;

class SelectNameView : public engine::Layer {
public:
    static SelectNameView* create() { return engine::make<SelectNameView>(); }
    bool init() override;
    void onEnter() override;
    void update(float) override;

private:
    void showForm();
    void showRules(const char* colour);
    void goNextStep();
    const char* validata() const; // what is wrong with the name; nothing when it will do
    void creatRoleCheckNameResponse(SFActionEvent* event);
    void getDataResult(); // of the name service
    void receiveCreateRoleResponse(SFActionEvent* event);
    void receiveRoleInfoResponse(SFActionEvent* event);

    engine::Ref<engine::EditBox> field_;
    engine::Ref<engine::Label> rules_; // for a name
    std::string name_;
    bool isAsked_ = false; // whether he may have it
    ViewNotify notify_;
};
