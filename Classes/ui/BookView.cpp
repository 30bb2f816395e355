#include "Classes/ui/BookView.h"

#include "Classes/ui/Layout.h"
#include "Classes/ui/SFSwallowsTouchesLayer.h"

using namespace engine;
using namespace ui;

bool BookView::init() {
    if (!CCWinForm::init()) return false;
    add(this, ColourLayer::create({0, 0, 0}, 160));
    add(this, SFSwallowsTouchesLayer::create());
    page_ = add(this, picture("bookBg.webp"), {.from = Centre});
    add(page_, button({"back_btn_a.png", "back_btn_b.png"}, {this, &CCWinForm::closeCCWinForm}),
        {.at = {-30, -30}, .from = UpRight});
    return true;
}
