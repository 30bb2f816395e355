/*
 * Darkens the whole screen and lays a page over its middle. Background and back button hang on one
 * centred node, the same that getPage() hands to subclasses.
 */
#include "Classes/ui/BookView.h"

#include "Classes/ui/Layout.h"
#include "Classes/ui/TouchPriority.h"

using namespace engine;
using namespace ui;

bool BookView::init(float size) {
    if (!CCWinForm::init()) return false;
    setModal(TouchPriority::Buttons);
    add(this, ColourLayer::create({0, 0, 0}, 160));
    page_ = add(this, Node::create(), {.from = Centre, .anchor = Centre});
    // With size 0.5 the page is half the window wide and half as high.
    page_->setContentSize(adapterGetWindowSize() * size);
    add(page_, picture("bookBg.webp"), {.from = Centre})->setScale(size);
    add(page_, button(kBackButton, {this, &CCWinForm::closeCCWinForm}), {.at = {-30, -30}, .from = UpRight});
    return true;
}
