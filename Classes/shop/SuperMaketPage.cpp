#include "Classes/shop/SuperMaketPage.h"

#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Screens.h"
#include "Classes/shop/SuperMarket.h"

REGISTER_SCREEN(SuperMaketPage);

bool SuperMaketPage::init() {
    if (!TabWindow::init()) return false;
    getTabs()->addTab("storeHouseView_titleName", screens::create("StoreHouseView"));
    getTabs()->addTab("SuperMarket_Tab", SuperMarket::create());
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
    if (open_) open_->closeCCWinForm();
    ActiveOption::openOver("SuperMaketPage");
}
