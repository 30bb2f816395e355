#include "Classes/models/ModelCJ.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/runtime/FileHelper.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/FlyWordView.h"

namespace {

// What a row leaves out is as in the row before.
template <class T>
std::vector<T> readRows(const char* file) {
    std::vector<T> rows;
    T row;
    const Json::Value table = FileHelper::loadJson(file);
    for (const Json::Value& source : table) {
        row.load(source);
        rows.push_back(row);
    }
    return rows;
}

} // namespace

std::vector<ModelCJPrize::Part> ModelCJPrize::getParts() const {
    std::vector<Part> parts = {{"gl", "Common_Gold", Reward::Gold, getGold()},
                               {"sl", "Common_Silver", Reward::Silver, getSilver()},
                               {"jg", "Common_jg", Reward::Merit, getJungong()},
                               {"ww", "Common_ww", Reward::Prestige, getWeiwang()},
                               {"jl", "Common_jl", Reward::Orders, getJunling()}};
    std::erase_if(parts, [](const Part& part) { return part.amount == 0; });
    return parts;
}

std::string ModelCJPrize::inWords(int item) const {
    const std::vector<Part> parts = getParts();
    std::string words;
    if (!parts.empty()) words = formatString("%d%s", parts[0].amount, text(parts[0].name));
    if (item) words += gameWorld()->getModelEquipment()->getEquipmentRaw(item).getName();
    return words;
}

ModelCJ* SFGameWorld::getModelCJ() {
    return getModel<ModelCJ>("ModelCJ");
}

bool ModelCJ::init() {
    items_ = readRows<ModelCJItem>("lottery.json");
    return true;
}

void ModelCJ::processActionEvent(SFActionEvent* event) {
    if (event->getSourceMsgId() != 13232) return;
    time_ = json::as<Count>(event->getArgument(0));
    remainTime_ = json::as<Count>(event->getArgument(1));
}

const ModelCJItem& ModelCJ::getListByID(int id) const {
    static const ModelCJItem nothing;
    const auto found = std::find_if(items_.begin(), items_.end(),
                                    [id](const ModelCJItem& item) { return item.getId() == id; });
    return found == items_.end() ? nothing : *found;
}

ModelCJRule* SFGameWorld::getModelCJRule() {
    return getModel<ModelCJRule>("ModelCJRule");
}

bool ModelCJRule::init() {
    rules_ = readRows<ModelCJRuleItem>("lotteryreward.json");
    return true;
}

std::vector<ModelCJRuleItem> ModelCJRule::getListByNum(int num) const {
    std::vector<ModelCJRuleItem> rules;
    std::copy_if(rules_.begin(), rules_.end(), std::back_inserter(rules),
                 [num](const ModelCJRuleItem& rule) { return rule.getNum() == num; });
    return rules;
}
