/*
 * Stores the shop's state from the server and joins it with the local table of goods. The table
 * says which goods exist and from which level they show; the server's list says how many are left
 * of each.
 */
#include "Classes/models/ModelShopModelData.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"

const ModelEquipmentRawData& ModelShopItemRawData::look(int id) {
    return gameWorld()->getModelEquipment()->getEquipmentRaw(id);
}

ModelShopModelData* SFGameWorld::getModelShopModelData() {
    return getModel<ModelShopModelData, "shop">();
}

void ModelShopModelData::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != messages.gearShop) return;
    learn(event->getArgument(0));
}

std::vector<ModelShopItemData> ModelShopModelData::getVisibleShopItemList(int level) {
    // The server's counts follow ascending equipment ids, not the table's order. The ids of hidden
    // goods must be in here too, or the places of those after them would shift.
    std::vector<int> ids;
    for (const ModelShopItemRawData& good : goods_.getRows()) ids.push_back(good.getEquipmentRawId());
    std::sort(ids.begin(), ids.end());

    std::vector<ModelShopItemData> visible;
    for (const ModelShopItemRawData& good : goods_.getRows()) {
        if (good.getComeOutLevel() > level) continue;
        // With table ids 30, 10, 20 the sorted list is 10, 20, 30, so good 30 takes count 2,
        // counted from 0.
        const auto place = size_t(std::ranges::lower_bound(ids, good.getEquipmentRawId()) - ids.begin());
        // A place beyond the server's list makes the good uncounted, and isSoldOut then stays
        // false whatever the number.
        visible.emplace_back(good, getShopItemNumListItem(place), place < getShopItemNumList().size());
    }
    return visible;
}
