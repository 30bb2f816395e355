// The goods that are at work for the player, each with the time that it has left.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/shop/GoodsList.h"
#include "Classes/ui/TabWindow.h"
#include "rules/Messages.h"

class SFActionEvent;

class BuffListView : public engine::Layer {
public:
    static BuffListView* create() { return engine::make<BuffListView>(); }
    bool init() override;
    void onEnter() override;

private:
    void getBuffItemResp(SFActionEvent* event);
    void show();

    std::vector<Good> effects_;
    Answer answer_{messages.effects};
    engine::Ref<GoodsList> list_;
    ViewNotify notify_;
};

class BuffPage : public TabWindow {
public:
    static BuffPage* create() { return engine::make<BuffPage>(); }
    bool init() override;
};
