// The window of the market, over the whole screen: the store house, the market and what the player owns of
// its goods, each a tab. It opens on the market, and as "GearMarket" where that sells what heroes wear.
#pragma once

#include "Classes/shop/MyProductList.h"
#include "Classes/shop/SuperMarket.h"
#include "Classes/ui/TabWindow.h"

class SuperMaketPage : public TabWindow {
public:
    enum Tab { Store, Market, Mine };

    static SuperMaketPage* create() { return engine::make<SuperMaketPage>(); }
    bool init() override;
    void showGear() { market_->showGear(); } // what the market sells of it

    static void openMarket();  // in place of the window that is open, if any
    static void use(int item); // of what he owns, and shows it there

private:
    static inline engine::Weak<SuperMaketPage> open_;
    engine::Ref<SuperMarket> market_;
    engine::Ref<MyProductList> own_;
};
