// Where the two sides of a siege gather: who is there, how long it still takes, and encouragement for gold or
// merit. When the server has decided the battle the room makes way for it.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/BoostBox.h"
#include "Classes/ui/CountDownNode.h"

class SFActionEvent;

class SeigeTeamView : public engine::Layer {
public:
    static void open(int city); // over the present screen
    static SeigeTeamView* seigeTeamWithId(int city) { return engine::make<SeigeTeamView>(city); }
    bool init(int city);
    ~SeigeTeamView() override;
    bool keyBackClicked() override;

private:
    void initTeamInfo();
    void time15SecondsUpdateSeigeTeamInfo();
    void timeEndCallBack();

    void updateBoostInfo();
    void updateTeamInfo();
    void boostForGold();
    void boostForMerit();
    bool isBoostFull();
    void quit();

    void receive_seige_boost_resp(SFActionEvent* event);
    void receive_level(SFActionEvent* event);
    void makeWay(SFActionEvent* event);

    int id_ = 0, boosts_ = 0;
    engine::Ref<engine::Node> field_, teamBox_;
    engine::Ref<BoostBox> boostBox_;
    engine::Ref<SFMenuItemImage> quit_;
    engine::Ref<engine::Label> names_[2], numbers_[2];
    ViewNotify notify_;
};

// Shines beside an army that has been encouraged, and goes.
class BoostAnimView : public engine::Node {
public:
    static BoostAnimView* create() { return engine::make<BoostAnimView>(); }
    bool init() override;
};
