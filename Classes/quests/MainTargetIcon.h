// The present main target in the castle's upper bar: what is to be done and what it brings. It shines while
// the reward waits, and a tap opens the list of targets.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/Layout.h"

class SFActionEvent;

class MainTargetIcon : public engine::Node {
public:
    static MainTargetIcon* create() { return engine::make<MainTargetIcon>(); }
    bool init() override;
    void onEnter() override;

private:
    void show();
    void open();

    engine::Ref<engine::Label> condition_, reward_;
    engine::Ref<engine::Sprite> shine_;
    ViewNotify notify_;
};
