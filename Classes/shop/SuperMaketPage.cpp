#include "Classes/shop/SuperMaketPage.h"

#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Screens.h"
#include "Classes/shop/MyProductList.h"
#include "Classes/shop/SuperMarket.h"

REGISTER_SCREEN(SuperMaketPage);

static const auto answered = hooks::SuperMaketPage::seletIndex.answer(SuperMaketPage::setSeletIndex);

bool SuperMaketPage::init() {
    if (!TabWindow::init()) return false;
    getTabs()->addTab("storeHouseView_titleName", screens::create("StoreHouseView"));
    getTabs()->addTab("SuperMarket_Tab", SuperMarket::create());
    getTabs()->addTab("Myproduct_Tab", MyProductList::create());
    getTabs()->setSelect(seletIndex_);
    open_ = this;
    return true;
}

void SuperMaketPage::openMarket() {
    if (open_) open_->closeCCWinForm();
    setSeletIndex(Market);
    ActiveOption::openOver("SuperMaketPage");
}
