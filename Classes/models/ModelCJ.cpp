/*
 * Reads the two lottery tables, turns a prize into goods and words, and takes in the counts of
 * draws that the server sends. The tables come from local files in fetch, the counts from a
 * message, so neither has to wait for the other.
 */
#include "Classes/models/ModelCJ.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/runtime/FileHelper.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/Messages.h"

namespace {

// What a row leaves out is as in the row before.
template <class T>
std::vector<T> readRows(const char* file) {
    std::vector<T> rows;
    // One row serves the whole loop, since load leaves absent fields alone: after
    // {"ID":1,"Gold":50}, a row {"ID":2} has 50 gold too, and needs "Gold":0 to have none.
    T row;
    const Json::Value table = FileHelper::loadJson(file);
    for (const Json::Value& source : table) {
        row.load(source);
        rows.push_back(row);
    }
    return rows;
}

} // namespace

std::vector<Reward> ModelCJPrize::getGoods() const {
    std::vector<Reward> goods = {{Reward::Gold, getGold()},
                                 {Reward::Silver, getSilver()},
                                 {Reward::Merit, getJungong()},
                                 {Reward::Prestige, getWeiwang()},
                                 {Reward::Orders, getJunling()}};
    std::erase_if(goods, [](const Reward& good) { return good.amount == 0; });
    return goods;
}

std::string ModelCJPrize::inWords(int item) const {
    const std::vector<Reward> goods = getGoods();
    // Goods of amount 0 are gone by now, so with no gold, 500 silver and 20 merit the words tell
    // of the silver alone.
    std::string words = goods.empty() ? "" : goods[0].inWords();
    if (item) words += gameWorld()->getModelEquipment()->getEquipmentRaw(item).getName();
    return words;
}

ModelCJ* SFGameWorld::getModelCJ() {
    return getModel<ModelCJ, "ModelCJ">();
}

void ModelCJ::fetch() {
    items_ = readRows<ModelCJItem>("lottery.json");
    // The lottery message doesn't set this flag, so it stands for the table alone.
    setModifty();
}

void ModelCJ::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != messages.lottery) return;
    time_ = json::as<Count>(event->getArgument(0));
    remainTime_ = json::as<Count>(event->getArgument(1));
}

const ModelCJItem& ModelCJ::getListByID(int id) const {
    static const ModelCJItem nothing;
    const auto found = std::find_if(items_.begin(), items_.end(),
                                    [id](const ModelCJItem& item) { return item.getId() == id; });
    // The reference points into items_, so it holds only until the next fetch replaces the rows.
    return found == items_.end() ? nothing : *found;
}

ModelCJRule* SFGameWorld::getModelCJRule() {
    return getModel<ModelCJRule, "ModelCJRule">();
}

void ModelCJRule::fetch() {
    rules_ = readRows<ModelCJRuleItem>("lotteryreward.json");
    setModifty();
}

std::vector<ModelCJRuleItem> ModelCJRule::getListByNum(int num) const {
    std::vector<ModelCJRuleItem> rules;
    std::copy_if(rules_.begin(), rules_.end(), std::back_inserter(rules),
                 [num](const ModelCJRuleItem& rule) { return rule.getNum() == num; });
    return rules;
}
