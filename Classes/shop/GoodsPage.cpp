/*
 * Runs a page of goods sorted by kind. Entering it asks for all kinds, choosing a kind asks for
 * that one, and the answer is sorted into known_ by the type that the equipment table gives each
 * item. After each step refresh() hands getGoods() to the list. The chosen kind_ is the index into
 * kKinds, buttons_ and known_ alike, so their order has to agree.
 */
#include "Classes/shop/GoodsPage.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelShopModelData.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Scenery.h"
#include "rules/MarketRules.h"

using namespace engine;
using namespace ui;

namespace {

constexpr struct {
    ButtonLook look, chosen;
    int type; // of its goods in the table
} kKinds[] = {
    // as GoodsPage::Kind
    {{"combat_btn_a.png"}, {"combat_btn_b.png"}, 11},
    {{"resource_btn_a.png"}, {"resource_btn_b.png"}, 12},
    {{"chest_btn_a.png"}, {"chest_btn_b.png"}, 13},
    {{"equip_btn_a.png"}, {"equip_btn_b.png"}, 0}, // comes from the table
};

constexpr Point kFirst{120, 490};
constexpr float kPitch = 134;

} // namespace

bool GoodsPage::init(Kind last, const GoodsList::CreateRow& createRow) {
    if (!Layer::init()) return false;
    add(this, Scenery::create("place_market.webp"));
    // The buttons go down from y = 490 in steps of 134: 490, 356, 222 and 88. The loop starts at
    // Fight, which is 0, so a button's index is its kind.
    for (int kind = Fight; kind <= last; ++kind) {
        buttons_.emplace_back(add(this,
                                  button(kKinds[kind].look, {this, &GoodsPage::menuItemCallBack, Kind(kind)}),
                                  {kFirst - Point{0, kPitch * float(kind)}}));
        giveName(buttons_.back(), formatString("shelf %d", kind));
    }
    arrow_ = add(this, picture("arrow.png"));
    arrow_->setRotation(-90);
    list_ = add(this, GoodsList::create({700, 500}, createRow), {.at = {220, 550}, .anchor = UpLeft});
    notify_.addObserver(offer_, this, &GoodsPage::getShopItemResp);
    return true;
}

void GoodsPage::onEnter() {
    Layer::onEnter();
    updateMenuItemBack();
    // All kinds come at once, so that a kind chosen later can show its goods while its own request
    // is under way.
    ask(market::kAll);
    hooks::GuideMgr::triggerGuideEvent(lesson::ShopOpened);
}

void GoodsPage::menuItemCallBack(Kind kind) {
    if (kind == kind_) return;
    kind_ = kind;
    updateMenuItemBack();
    list_->getScrollArea()->scrollToTop();
    // Gear is not asked for, and known_ has no place for it.
    if (kind_ == Gear)
        refresh();
    else
        request();
}

void GoodsPage::updateMenuItemBack() {
    for (int kind = Fight; kind < int(buttons_.size()); ++kind)
        setLook(buttons_[size_t(kind)], kind == kind_ ? kKinds[kind].chosen : kKinds[kind].look);
    arrow_->setPosition(buttons_[kind_]->getPosition() + Point{78, 0});
}

void GoodsPage::request() {
    ask(market::getShelf(kKinds[kind_].type));
}

void GoodsPage::ask(int code) {
    answer_.askOn({}, offer_, code);
    // Comes after the request, since refresh() leaves out the note while an answer is awaited: an
    // empty list isn't called empty too early.
    refresh();
}

void GoodsPage::getShopItemResp(SFActionEvent* event) {
    if (answer_.isAwaited()) return; // he has chosen something else meanwhile
    std::vector<Good> come[Gear];
    for (const Json::Value& source : json::list<Json::Value>(event->getArgument(0))) {
        ModelShopItemRawData row;
        row.load(source);
        const Good good = read(row);
        // The type is looked up by item, not read from the answer. A good whose type belongs to
        // none of the first three kinds is dropped.
        const int type = gameWorld()->getModelEquipment()->getEquipmentRaw(good.item).getType();
        for (int kind = Fight; kind < Gear; ++kind) {
            if (kKinds[kind].type == type) come[kind].push_back(good);
        }
    }
    for (int kind = Fight; kind < Gear; ++kind) { // those that weren't asked for stay known
        // The chosen kind takes over even an empty answer, so a shelf can become empty. If Fight
        // is chosen and only goods of type 12 come, Fight is emptied, Resources is replaced and
        // Chests keeps what it had.
        if (kind == kind_ || !come[kind].empty()) known_[kind] = come[kind];
    }
    refresh();
}

std::vector<Good> GoodsPage::getGoods() const {
    // Valid only for kinds before Gear; a page that offers Gear has to override this.
    return known_[kind_];
}

void GoodsPage::tellOrdered() {
    if (isOrdered()) FlyWordView::showFlyWord("SuperMarket_Wait");
}

void GoodsPage::tellOrderedSoon() {
    constexpr float kUnnoticed = 1; // second
    // tellOrdered() looks again when the second is over, so an order that was answered by then
    // brings no word.
    scheduleOnce({this, &GoodsPage::tellOrdered}, kUnnoticed);
}

void GoodsPage::refresh() {
    list_->show(getGoods(), answer_.isAwaited() ? nullptr : createNote());
}
