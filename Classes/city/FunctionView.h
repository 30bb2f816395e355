// The bar at the castle's lower edge: the ways to the main screens, with a red badge where something waits,
// and the chat. Its buttons come as the player grows, each at a place of its own; a new one jumps. Each login
// makes one, which stays while castles come and go. It also calls the war events at their hours.
#pragma once

#include "Classes/runtime/AlarmClock.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/GoldOffer.h"
#include "engine/scene/layer.h"
#include "engine/scene/sprite.h"

class SFActionEvent;

class FunctionView : public engine::Layer {
public:
    static FunctionView* create() { return engine::make<FunctionView>(); }
    FunctionView();
    ~FunctionView() override;
    bool init() override;
    void onEnter() override;

private:
    void addFrame();
    void addDebugMenu();

    void showFunctionButtons(); // those that the player has by now
    void showBadges();
    void showWhisper(); // that he hasn't read
    void showFlame();
    void menuMainFuncCallBack(void (*open)());
    void openChat();
    void openTestView();
    void openFarmView();
    void cmd_handder(SFActionEvent* event); // the tutorial asks for a button

    void updateQuestState();
    void updateLargeActivity();
    void kindomDataUpdate();

    std::vector<engine::Ref<engine::Node>> cells_; // with the buttons in the row
    engine::Ref<engine::Node> world_, whisper_;
    engine::Ref<engine::Sprite> war_;
    GoldOffer gold_; // from each login on, on all screens
    ViewNotify notify_;
    AlarmClock alarms_;
};
