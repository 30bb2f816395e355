/*
 * Copies the packages on offer when it opens and sets them out on a shelf, with prices, gold and a
 * newcomer's bonus. showPackages() replaces the whole shelf, so it also serves as the refresh
 * after an account is secured or the newcomer's days end. A tap goes through clickBuysBtn(), which
 * checks that the shop is open, that the amounts shown still hold and that the player is no guest,
 * before the purchase begins. isNewcomer_ keeps the state that the shelf was drawn with.
 */
#include "Classes/shop/VipShopView.h"

#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "Classes/shop/Purchase.h"
#include "Classes/ui/CCSpriteEx.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/GuestQuestion.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/TouchPriority.h"
#include "rules/StoreRules.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(VipShopView);

namespace {

constexpr float kFloor = 84;                       // where the packages stand
constexpr Size kPlace{160, 240}, kBoard{150, 126}; // of a package, and of its price
constexpr Style kOffer{.size = "size12", .colour = "color7"}, kBonus{.size = "size2", .colour = "green"};
constexpr float kInBoard = kPlace.width - 24;
constexpr size_t kMost = 6;    // packages
constexpr float kPrices = 196; // above the highest heap

// The middle of a place, counted from the shelf's left end: x is 80 for the first package, 240 for
// the second.
Point heapAt(int index) {
    return {(float(index) + 0.5f) * kPlace.width, 0};
}

bool isNewcomer() {
    return store::isNewcomer(gameWorld()->getModelPlayerInfo()->getCreate_Time(),
                             gameWorld()->getModelGameInfo()->getCurrentServerTime());
}

// How much more a newcomer gets, in per cent.
int getBonus(const PayChannel& package) {
    const int usual = package.getExchange(), gold = store::getGold(usual, package.getExchangeSpecil(), true);
    // If 1000 is usual and a newcomer gets 1500, this is 100 * 1500 / 1000 - 100 = 50. The 100.0
    // makes it a floating-point sum, and the lower bound of 1 prevents a division by zero.
    return toInt(100.0 * gold / std::max(1, usual) - 100);
}

} // namespace

bool VipShopView::init() {
    if (!Layer::init()) return false;
    setPosition(adapterGetdScnVisibleOrigin());
    setContentSize(adapterGetVisibleSize());
    setModal(TouchPriority::Buttons);
    giveName(this, "goldShop");

    Sprite* const hall = add(this, picture("vipshopview_bg.jpg"), {.from = Centre});
    hall->setScale(adapterGetCoverScale());
    hall->setCovering(true);
    add(this, button(kBackButton, {this, &CCWinForm::closeCCWinForm}),
        {.at = {-10, -10}, .from = UpRight, .anchor = UpRight, .z = 1});

    for (const PayChannel& channel : ServerConfigInfo::channelData) {
        // Cards are skipped before the count, so they take none of the six places. The index in
        // packages_ is from here on the number of the heap, its tag and the argument of a tap.
        if (channel.getLinkid() != store::kCard && packages_.size() < kMost) packages_.push_back(channel);
    }
    showPackages();
    scheduleOnce({this, &VipShopView::open}, 1); // who has tapped twice to come here has seen no price yet
    notify_.addObserver(LocalMessage::PaymentCredited, this, &CCWinForm::closeCCWinForm);
    hooks::QuovaLogin::accountSecured.observe({this, &VipShopView::showPackages});
    return true;
}

void VipShopView::open() {
    isOpen_ = true;
}

void VipShopView::showPackages() {
    // Taken once for the whole shelf, so that all packages are reckoned alike and a later tap can
    // be compared with it.
    isNewcomer_ = isNewcomer();
    if (shelf_) shelf_->removeFromParent();
    // The shelf begins half a window left of the centre, so the x of everything on it counts from
    // the window's left edge.
    shelf_ = add(this, Node::create(), {.at = {-kWindowWidth / 2, kFloor}, .from = DownCentre});
    const Point wall{kWindowWidth / 2, adapterGetVisibleSize().height / 2 + 60};
    if (packages_.empty()) {
        add(shelf_.get(), label("VipView_GetChannelFailure", {.size = "size12"}),
            {.at = wall, .anchor = Centre});
        return;
    }
    // A guest is asked to bind his account in the place where others read the invitation to
    // choose. Once accountSecured is heard, the shelf is drawn again and this is decided anew.
    if (isGuest())
        add(shelf_.get(),
            fitWidth(
                line({label("AccountViewMgr_GuestCanntSetPleaseBind", kFormTitle),
                      button(kGreenButton, "RechargeView_BindingNow", {this, &VipShopView::secureAccount})},
                     20),
                kWindowWidth - 40),
            {.at = wall + Point{0, 44}, .anchor = Centre});
    else
        add(shelf_.get(), label("VipShopView_Choose", kFormTitle),
            {.at = wall + Point{0, 40}, .anchor = Centre});
    int bonus = 0; // the best one
    for (int i = 0; i < int(packages_.size()); ++i) {
        showPackage(i);
        if (isNewcomer_) bonus = std::max(bonus, getBonus(packages_[size_t(i)]));
    }
    // The general offer appears when at least one package gives a newcomer more; packages without
    // a bonus show none of their own.
    if (bonus > 0) add(shelf_.get(), label("VipShopView_Newcomer", kOffer), {.at = wall, .anchor = Centre});
}

void VipShopView::showPackage(int i) {
    const PayChannel& package = packages_[size_t(i)];
    CCSpriteEx* const heap = CCSpriteEx::getCCSpriteEx(formatString("iron_%d.png", i + 1));
    heap->setSelectorWithTarget({this, &VipShopView::clickBuysBtn, i});
    // Uses the stored state instead of asking the clock again, or one package could be reckoned
    // differently from the one beside it.
    const int gold = store::getGold(package.getExchange(), package.getExchangeSpecil(), isNewcomer_);
    const Point top = heapAt(i) + Point{0, kPrices};
    MenuItem* const board = MenuItem::create({this, &VipShopView::clickBuysBtn, i}); // he may tap a price
    board->setContentSize(kBoard);
    add(board, panel("bg1.webp", kBoard), {.anchor = DownLeft});
    add(shelf_.get(), board, {.at = top + Point{0, 32}, .anchor = Centre});
    // The tag is how selected() finds the heap again. The gold and the price get z 1 to lie over
    // the board, which shares their part of the shelf.
    add(shelf_.get(),
        {{heap, {.at = heapAt(i), .anchor = DownCentre, .tag = i}},
         {fitWidth(line({picture("icon_gem.png"), BitmapLabel::create(grouped(gold), "txt_8.fnt")}, 4),
                   kInBoard),
          {.at = top, .anchor = Centre, .z = 1}},
         {fitWidth(priceTag(package), kInBoard), {.at = top + Point{0, 34}, .anchor = Centre, .z = 1}},
         {label(package.gettips(),
                {.size = "size2", .colour = "color7", .box = {kPlace.width - 30, 0}, .align = Align::Centre}),
          {.at = heapAt(i) - Point{0, 8}, .anchor = UpCentre}}});
    if (const int bonus = isNewcomer_ ? getBonus(package) : 0; bonus > 0)
        add(shelf_.get(), label(text("VipShopView_Bonus", bonus), kBonus),
            {.at = top + Point{0, 68}, .anchor = Centre});
}

// He buys what he sees. The first days may have ended since.
void VipShopView::clickBuysBtn(int package) {
    if (!isOpen_) return;
    // A newcomer's packages hold another amount of gold. If his state has changed since the shelf
    // was drawn, this tap buys nothing: he is told, sees the new amounts and must tap again.
    if (isNewcomer_ != isNewcomer()) {
        FlyWordView::showFlyWord("Common_PriceChanged");
        return showPackages();
    }
    // Comes before the guest check, so the heap hops for a guest too.
    selected(package);
    if (isGuest()) return refuseGuest();
    Purchase::shared()->begin(packages_[size_t(package)].getLinkid());
}

void VipShopView::refuseGuest() { // when his account is secured he still sees the prices
    DialogueView* const question = guestQuestion();
    question->setAnswer(this, &VipShopView::secureAccount);
    addChild(question, 10);
}

void VipShopView::secureAccount() {
    ActiveOption::openOver("AccountViewMgr", SceneOrder::OverWindows);
}

void VipShopView::selected(int package) {
    constexpr float kUp = 10;
    const Point home = heapAt(package);
    Node* const heap = shelf_->getChildByTag(package);
    // A second tap may come while the heap is still in the air. Stopping the old hop and starting
    // from home keeps two moves from running at once and the heap from drifting upwards.
    heap->stopAllActions();
    heap->setPosition(home);
    heap->runAction(act::sequence(act::moveTo(0.2f, home + Point{0, kUp}), act::moveTo(0.2f, home)));
}
