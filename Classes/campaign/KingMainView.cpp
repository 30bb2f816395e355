/*
 * Keeps one page at a time over a common background and swaps it on a link, on the back key or on
 * a ShowThrone or ShowCourt message. The turnTo... methods build a page, give it its links and
 * hand it to turnTo, which replaces the old one. A page's tag tells which is shown. The small
 * panel layer at the end stands apart from this.
 */
#include "Classes/campaign/KingMainView.h"

#include "Classes/campaign/KingFightView.h"
#include "Classes/campaign/KingHistoryView.h"
#include "Classes/campaign/KingOffcialView.h"
#include "Classes/models/GameHour.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/Scenery.h"
#include "engine/input/touches.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(KingMainView);

namespace {

enum Page { Court = 100, Contest, PastKings }; // tags
constexpr int kHelp = 1011;

} // namespace

bool KingMainView::init() {
    if (!Layer::init()) return false;
    add(this, Scenery::create("place_offices.webp"));
    // Made before the first page, since turnTo sets its visibility; the high z keeps it above
    // pages added later.
    help_ = add(this, helpButton(kHelp), {.at = {906, 532}, .z = 1000});
    notify_.addObserver(LocalMessage::ShowThrone, this, &KingMainView::turnToFightView, //
                        LocalMessage::ShowCourt, this, &KingMainView::turnToOffcialRankView);

    if (calendar::throne::kCourt.hold(getGameHour()))
        turnToOffcialRankView();
    else
        turnToFightView();
    // Must follow the first turn, as turnTo clears it.
    isFirst_ = true;
    return true;
}

bool KingMainView::keyBackClicked() {
    // Without a turn so far, or on the contest, there is no page to go back to.
    if (isFirst_ || isShown(Contest)) return false;
    turnToFightView();
    return true;
}

void KingMainView::turnTo(Node* page, int tag, bool hasHelp) {
    if (page_) page_->removeFromParent();
    page_ = add(this, page, {.tag = tag});
    help_->setVisible(hasHelp);
    isFirst_ = false;
}

void KingMainView::turnToFightView() {
    // Keeps a ShowThrone message from rebuilding the contest while it is already on view.
    if (isShown(Contest)) return;
    KingFightView* const page = KingFightView::create();
    page->setClickOffcialCallBack({this, &KingMainView::turnToOffcialRankView});
    page->setClickHistoryCallBack({this, &KingMainView::turnToHistoryView});
    turnTo(page, Contest, true);
}

void KingMainView::turnToHistoryView() {
    KingHistoryView* const page = KingHistoryView::create();
    page->setClickOffcialCallBack({this, &KingMainView::turnToFightView});
    turnTo(page, PastKings, false);
}

void KingMainView::turnToOffcialRankView() {
    if (isShown(Court)) return;
    KingOffcialView* const page = KingOffcialView::create();
    page->setClickHistoryCallBack({this, &KingMainView::turnToHistoryView});
    page->setClickFightCallBack({this, &KingMainView::turnToFightView});
    turnTo(page, Court, false);
}

bool kingBgLayer::init() {
    constexpr Size kPanel{340, 80};
    if (!Layer::init()) return false;
    setContentSize(kPanel);
    add(this, panel("bg1.webp", kPanel), {.anchor = DownLeft});
    setTouchEnabled(true);
    return true;
}

void kingBgLayer::registerWithTouchDispatcher() {
    touches().add(this, TouchPriority::Buttons, true);
}
