// The bar at the castle's lower edge: the ways to the main screens, with a red badge where something waits,
// and the chat. Its buttons come as the player grows; a new one jumps. Each login makes one, which stays
// while castles come and go. It also calls the war events at their hours.
#pragma once

#include "Classes/runtime/AlarmClock.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/GoldOffer.h"
#include "engine/scene/layer.h"
#include "engine/scene/sprite.h"

class SFActionEvent;
class SFGrideTableView;
class SFMenuItemImage;

class FunctionView : public engine::Layer {
public:
    static FunctionView* create() { return engine::make<FunctionView>(); }
    FunctionView();
    ~FunctionView() override;
    bool init() override;
    void onEnter() override;
    void update(float) override; // the arrows beside the row of buttons

private:
    void addFrame();
    void addDebugMenu();

    void showFunctionButtons(); // those that the player has by now
    void showBadges();
    void showFlame();
    void menuMainFuncCallBack(void (*open)());
    void openChat();
    void openTestView();
    void openFarmView();
    void showFirst(); // of the buttons that have no room beside each other
    void showLast();
    void comeBackSoon(); // to the first ones
    void comeBack();
    void cmd_handder(SFActionEvent* event); // the tutorial asks for a button

    void updateQuestState();
    void updateLargeActivity();
    void kindomDataUpdate();

    std::vector<int> shown_; // the tags of the buttons in the row
    engine::Ref<SFGrideTableView> grid_;
    engine::Ref<engine::Sprite> war_;
    engine::Ref<SFMenuItemImage> left_, right_;
    float leftAt_ = 0; // where the row stood when it was last moved for the player
    GoldOffer gold_;   // from each login on, on all screens
    ViewNotify notify_;
    AlarmClock alarms_;
};
