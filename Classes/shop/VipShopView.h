// The gold shop: up to six packages of gold, for money. It closes when one has been paid, so that the player
// is where he lacked the gold.
#pragma once

#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/CCWinForm.h"

class VipShopView : public CCWinForm {
public:
    static VipShopView* create() { return engine::make<VipShopView>(); }
    bool init() override;

private:
    void open();
    void showPackages();
    void showPackage(int i);
    void clickBuysBtn(int package);
    void refuseGuest();
    void secureAccount();
    void selected(int package);

    std::vector<PayChannel> packages_; // as he sees them, whatever is on offer by now
    engine::Weak<engine::Node> shelf_;
    bool isNewcomer_ = false, isOpen_ = false;
    ViewNotify notify_;
};
