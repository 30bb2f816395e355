/*
 * Keeps the player's items in one sorted list and answers questions about a single item or a
 * selection of them. The server's messages reach the list through processActionEvent. A full load
 * and the messages for changed, gone and new items each end in sortEquipmentList, so readers may
 * rely on the order. An item holds only its own state and looks up its table row through the game
 * world whenever quality, type or price matter. The selections are copies, so later changes to the
 * list do not touch them.
 */
#include "Classes/models/ModelEquipment.h"

#include "Classes/CommonFunction.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "rules/Messages.h"

// --- one item

void ModelEquipmentData::load(const Json::Value& source) {
    // Copied before the fields are read, because reading may overwrite them. Only a list with
    // entries replaces known refinements; an empty one cannot clear them.
    std::vector<std::vector<int>> known = getRefined();
    loadFields(source);
    if (getRefined().empty()) Refined_ = std::move(known); // an empty list says nothing
}

const ModelEquipmentRawData& ModelEquipmentData::getEquipmentRawData() const {
    return gameWorld()->getModelEquipment()->getEquipmentRaw(getRid());
}

std::vector<RefineAtt> ModelEquipmentData::getAllRefineAtts() const {
    std::vector<RefineAtt> atts;
    for (std::vector<int> values : getRefined()) {
        if (values.empty()) continue;
        // A short entry is filled up in two steps: {5, 40} becomes {5, 40, -1} and then {5, 40,
        // -1, 0}. The -1 lands in newAttribute, which hasAttForChange tests, so such an entry has
        // nothing to decide. Values beyond the fourth are cut off.
        if (values.size() < 3) values.resize(3, -1);
        values.resize(4);
        atts.push_back({values[0], values[1], values[2], values[3]});
    }
    return atts;
}

// The first entry with the attribute wins, whereas getAttributes adds up all of them: with {2, 10}
// and {2, 5} this gives 10 for attribute 2.
int ModelEquipmentData::getRefineAtt(int attribute) const {
    for (const RefineAtt& att : getAllRefineAtts()) {
        if (att.attribute == attribute) return att.value;
    }
    return 0;
}

int ModelEquipmentData::getRefineAttNum() const {
    const std::vector<RefineAtt> atts = getAllRefineAtts();
    const auto isUnused = [](const RefineAtt& att) { return att.attribute == -1; };
    // Counts up to the first unused place, so used places must come first: attributes 3, -1, 5
    // count as 1. Without an unused place the search ends at the end, and all of them count.
    return int(std::find_if(atts.begin(), atts.end(), isUnused) - atts.begin());
}

ModelEquipmentData::Attributes ModelEquipmentData::getAttributes(int level) const {
    using Define = ModelEquipmentDefine;
    Attributes sums = {};
    const int type = getEquipmentRawData().getType();
    // Goods beyond the slots have no main attribute, and only a slot's type may be used to look
    // one up.
    if (type >= 0 && type < Define::TYPE_COUNT)
        sums[size_t(Define::getMainAttribute(type))] += getMainAttributeValue(level);
    for (const RefineAtt& refined : getAllRefineAtts()) {
        // An unused place carries -1, which would turn into a huge index in the cast below.
        if (refined.attribute >= 0 && refined.attribute < Define::REFINE_ATT_COUNT)
            sums[size_t(refined.attribute)] += refined.value;
    }
    return sums;
}

int ModelEquipmentData::getLevelInsteadOf(const ModelEquipmentData& worn) const {
    const auto asPiece = [](const ModelEquipmentData& item) {
        const ModelEquipmentRawData& row = item.getEquipmentRawData();
        return ModelEquipmentDefine::Piece{row.getColor(), row.getType(), row.getInitialAttributeValue(),
                                           item.getLevel()};
    };
    // The exchange is played through on two copies, so neither item changes its level here; only
    // the level that this one would end up with is read back.
    ModelEquipmentDefine::Piece before = asPiece(worn), next = asPiece(*this);
    ModelEquipmentDefine::exchangeLevels(before, next);
    return next.level;
}

std::string ModelEquipmentData::getLevelName() const {
    return TarroShare::getLevelName(getLevel());
}

std::string ModelEquipmentData::getName(const char* beforeWearer) const {
    const ModelEquipmentRawData& row = getEquipmentRawData();
    // Scraps are tested first, so an item in pieces shows its count, such as (3/10), and never a
    // wearer.
    if (getPieceNum() > 0) {
        return formatString("%s%s(%d/%d)", row.getName(), text("Common_scrap"), getPieceNum(),
                            row.getPieceNum());
    }
    return isInStore() ? row.getName()
                       : formatString("%s%s(%s)", row.getName(), beforeWearer, getEquipedGeneralName());
}

// --- all items

constinit const std::initializer_list<ReplyId> ModelEquipmentModelData::kNews = {
    messages.gear, messages.gearChanged, messages.gearGone, messages.moreGear};

ModelEquipmentModelData* SFGameWorld::getModelEquipment() {
    return getModel<ModelEquipmentModelData, "equip">();
}

void ModelEquipmentModelData::init() {
    initWithFile("initEquipment.json");
}

void ModelEquipmentModelData::fetch() {
    request(messages.gear);
}

void ModelEquipmentModelData::load(const Json::Value& source) {
    loadFields(source);
    sortEquipmentList();
}

void ModelEquipmentModelData::processActionEvent(SFActionEvent* event) {
    const Json::Value& first = event->getArgument(0);
    switch (event->getSourceMsgId()) {
    case messages.gear: learn(first); break;
    case messages.gearChanged:
        // Even a change to a single item can move it in the order, since putting it on or off
        // changes its score.
        getEquipmentList().upsert(*this, event->getArgument(1), json::as<Id>(first));
        sortEquipmentList();
        break;
    case messages.gearGone:
        getEquipmentList().remove(json::as<Id>(first));
        sortEquipmentList();
        break;
    case messages.moreGear:
        // Anything but an array adds nothing. Here each item brings its own id, while a changed
        // item has it in a separate argument.
        if (first.isArray()) {
            for (const Json::Value& item : first) {
                getEquipmentList().upsert(*this, item, getEquipmentList().idOf(item));
            }
        }
        sortEquipmentList();
        break;
    }
}

namespace {

// Copies in the order of the list, so each selection is also sorted with the best first.
template <class Fits>
std::vector<ModelEquipmentData> pick(const ModelList<ModelEquipmentData>& items, Fits fits) {
    std::vector<ModelEquipmentData> picked;
    std::copy_if(items.begin(), items.end(), std::back_inserter(picked), fits);
    return picked;
}

bool canUse(const ModelEquipmentData& item) {
    return item.isInStore() && item.isHeld();
}

} // namespace

ModelEquipmentModelData::Items ModelEquipmentModelData::getEquipListValid() const {
    return pick(getEquipmentList(), [](const auto& item) { return item.isHeld(); });
}

ModelEquipmentModelData::Items ModelEquipmentModelData::getEquipListStore() const {
    return pick(getEquipmentList(), [](const auto& item) { return item.isInStore(); });
}

ModelEquipmentModelData::Items ModelEquipmentModelData::getEquipListCanUse() const {
    return pick(getEquipmentList(), canUse);
}

// Counts what getEquipListCanUse would return, without copying it. Worn items and those waiting to
// be claimed take no room in the store.
int ModelEquipmentModelData::getEquipListStoreSize() const {
    return int(std::count_if(getEquipmentList().begin(), getEquipmentList().end(), canUse));
}

int ModelEquipmentModelData::getEquipListDeadSize() const {
    return int(std::count_if(getEquipmentList().begin(), getEquipmentList().end(),
                             [](const auto& item) { return !item.isHeld(); }));
}

// The row is asked of this model itself: the registry does not know it yet while it reads its first values.
int64_t ModelEquipmentModelData::getScore(const ModelEquipmentData& item) {
    const ModelEquipmentRawData& row = getEquipmentRaw(item.getRid());
    // Each part outweighs all that follow it, as long as types stay within 0 to 9 and required
    // levels below 1000. A worn item of quality 3, type 2 and required level 40 gets 300,000,000 +
    // 10,000,000 + 7,000,000 + 40,000 = 317,040,000; in store it gets 307,040,000. Lower types
    // come first. The 64-bit factors keep high qualities from overflowing an int.
    return row.getColor() * 100'000'000ll + (item.isInStore() ? 0 : 10'000'000) +
           (9ll - row.getType()) * 1'000'000 + row.getRequireLevel() * 1000ll;
}

void ModelEquipmentModelData::sortEquipmentList() {
    // Level and refinements do not count in the score, so ties are common; a stable sort keeps
    // such items from changing places on every update.
    std::stable_sort(getEquipmentList().begin(), getEquipmentList().end(),
                     [this](const auto& a, const auto& b) { return getScore(a) > getScore(b); });
}
