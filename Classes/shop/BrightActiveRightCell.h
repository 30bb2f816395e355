// What the activities' window tells of the chosen one. Some have a page of their own, by their ids: the
// founder's offer, the gift for the first recharge, and gift codes. All others are told in words. Where the
// document names a place of this game, a clock says when it goes on there again, and a button leads there.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/Layout.h"
#include "engine/scene/editbox.h"
#include "rules/Messages.h"

class ModelBrightActive;

class BrightActiveRightCell : public engine::Node {
public:
    enum Page { Offer = 1, FirstRecharge = 2, LoginDays = 3, Recharges = 4, GiftCode = 7 };
    struct Event;
    static constexpr engine::Size kSize{692, 540};

    static BrightActiveRightCell* getBrightActiveRightCell(const ModelBrightActive& activity) {
        return engine::make<BrightActiveRightCell>(activity);
    }
    bool init(const ModelBrightActive& activity);

private:
    float addDescription(const ModelBrightActive& activity); // its lower end
    void addWords(const ModelBrightActive& activity);
    void addEvent(const Event& event);
    void showClock();
    void goThere();
    void addOffer();
    void addFirstRecharge(const ModelBrightActive& activity);
    void addGiftCode(const ModelBrightActive& activity);

    void updateTime();
    void gotoVipShop();
    void getPriBtnDown();

    const Event* event_ = nullptr; // if it is one
    engine::Ref<engine::Node> time_;
    engine::Ref<engine::Label> over_;
    engine::Ref<engine::EditBox> code_;
    Answer redeemed_{messages.redeemCode}; // the window tells what it says
};
