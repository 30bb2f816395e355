// The window of the market, over the whole screen: the store house, the market and what the player owns of
// its goods, each a tab.
#pragma once

#include "Classes/shop/MyProductList.h"
#include "Classes/ui/TabWindow.h"

class SuperMaketPage : public TabWindow {
public:
    enum Tab { Store, Market, Mine };

    static SuperMaketPage* create() { return engine::make<SuperMaketPage>(); }
    bool init() override;

    static void openMarket();                                 // in place of the window that is open, if any
    static void use(int item);                                // of what he owns, and shows it there
    static void setSeletIndex(int tab) { seletIndex_ = tab; } // for the next window, and those after it

private:
    static inline int seletIndex_ = Store;
    static inline engine::Weak<SuperMaketPage> open_;
    engine::Ref<MyProductList> own_;
};
