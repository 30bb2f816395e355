/*
 * Builds the market's window from its three tabs and lets other code reach the one that is open.
 * The tabs are added in the order of Tab, whose values setSelect takes. init notes the window in
 * open_, through which use and openMarket find it.
 */
#include "Classes/shop/SuperMaketPage.h"

#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Screens.h"

REGISTER_SCREEN(SuperMaketPage);

static const bool registeredGear = screens::add("GearMarket", [] {
    SuperMaketPage* const page = SuperMaketPage::create();
    page->showGear();
    return static_cast<engine::Node*>(page);
});

bool SuperMaketPage::init() {
    if (!TabWindow::init()) return false;
    getTabs()->addTab("storeHouseView_titleName", screens::create("StoreHouseView"));
    market_ = SuperMarket::create();
    getTabs()->addTab("SuperMarket_Tab", market_.get());
    own_ = MyProductList::create();
    getTabs()->addTab("Myproduct_Tab", own_.get());
    getTabs()->setSelect(Market);
    open_ = this;
    return true;
}

void SuperMaketPage::use(int item) {
    if (!open_) return;
    open_->getTabs()->setSelect(Mine);
    open_->own_->use(item, false);
}

void SuperMaketPage::openMarket() {
    // The old window goes first; init of the new one then sets open_.
    if (open_) open_->closeCCWinForm();
    ActiveOption::openOver("SuperMaketPage");
}
