// The bar at the top of the castle: who the player is and what he owns, the day in the game's calendar, and
// the way to mails, events, gifts and the shop. Each login makes one, which stays while castles come and go.
#pragma once

#include "Classes/city/WaitingThings.h"
#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/label.h"
#include "engine/scene/layer.h"
#include "engine/scene/sprite.h"

#include <set>

class CityAction;
class SFActionEvent;
class SFMenuItemImage;

class PlayerInfoView : public engine::Layer {
public:
    static PlayerInfoView* create() { return engine::make<PlayerInfoView>(); }
    PlayerInfoView();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float) override;
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(engine::Touch*) override { return true; }
    void ccTouchEnded(engine::Touch*) override;

    void refresh(); // for each new castle
    static void callHelpView(int topic);

private:
    void addValues();
    void addOrders(engine::Label* number, engine::Point place);
    void addButtons();
    void addSparkles();
    SFMenuItemImage* getButton(int tag) const;
    void setBadge(int tag, int number);
    void mark(int tag, bool isWaiting);

    // Who he is and what he owns.
    void showKingdom();
    void showValues();
    void settle(engine::Label* label);
    void buyJunLing();
    void sendBuyJunLing();
    void reciver_buy_junling(SFActionEvent* event);

    // The calendar.
    void showTime();

    // What waits for him.
    void showWaiting();
    void shouwCjIcon();
    void showVipBag(SFActionEvent* event);
    void playgiftAction();
    void shouGiftIcons();

    // Gear for which the store house has no room.
    void receiveGear(SFActionEvent* event);
    void tellWhereGearWaits();

    void markOffice();
    void openWindow(ptrdiff_t door);
    void openOffice();
    void openNotice();
    void openCommunity();
    void openHelp();

    engine::Ref<engine::Label> year_, clock_;
    engine::Ref<engine::Sprite> emblem_, season_; // the emblem leads to his office
    std::vector<engine::Ref<CityAction>> sparkles_;
    std::vector<engine::Ref<engine::Node>> underCrosses_; // of windows and of buildings
    bool hasSeenEvents_ = false;                          // since he came
    bool hasWindow_ = false;
    double touchedAt_ = -60; // when the latest finger was lifted, wherever it was
    bool isCardOpen_ = false;
    std::set<int> waitingGear_; // of which he has heard
    WaitingThings waiting_{{this, &PlayerInfoView::showWaiting}};
    ViewNotify notify_;
};
