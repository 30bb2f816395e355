/*
 * Shows the effects at work for the player as a list on one tab of a window. onEnter() asks the
 * server, and the answer rebuilds effects_ from nothing. show() then drops what is over and hands
 * the rest to the list. The rows get show() as their callback too, so the list can be renewed
 * without another request.
 */
#include "Classes/shop/BuffPage.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelShopModelData.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(BuffPage);

bool BuffListView::init() {
    if (!Layer::init()) return false;
    const auto createRow = [this](SFGrideTableView* list, int index, const Good& good) {
        return BuffCell::buffCell(list, index, good, {this, &BuffListView::show});
    };
    list_ = add(this, GoodsList::create({880, 500}, createRow), {.at = {40, 550}, .anchor = UpLeft});
    notify_.addObserver(messages.effects, this, &BuffListView::getBuffItemResp);
    return true;
}

void BuffListView::onEnter() {
    Layer::onEnter();
    answer_.askOn({}, messages.effects);
}

void BuffListView::getBuffItemResp(SFActionEvent* event) {
    effects_.clear();
    for (const Json::Value& source : json::list<Json::Value>(event->getArgument(0))) {
        ModelShopItemRawData row;
        row.load(source);
        // Rows whose equipment data has no positive id are left out.
        if (row.getEquipmentToolsNewsData().getId() > 0)
            effects_.push_back({row.getEquipmentIdNews(), row.getEffectiveTimes()});
    }
    show();
}

// Those that still run. The server tells when one has ended; a count-down that is over doesn't wait for it.
void BuffListView::show() {
    const int64_t now = gameWorld()->getModelGameInfo()->getCurrentServerTime();
    // The number is a moment in server time: at 1000 an effect with 1000 goes, one with 1001
    // stays.
    std::erase_if(effects_, [now](const Good& effect) { return effect.number <= now; });
    list_->show(effects_, GoodsList::wayToMarket());
}

bool BuffPage::init() {
    if (!TabWindow::init()) return false;
    getTabs()->addTab("MyBuffListView_Tab", BuffListView::create());
    return true;
}
