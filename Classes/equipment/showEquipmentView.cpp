/*
 * Turns a record from outside into a piece of gear and shows it in a small window. The hook goes
 * from read() to getEquipmentInfoView() and so to init(); when read() gives nothing, no window
 * opens. getPage() builds the content without a window around it, and init() makes the form as
 * large as that content and a margin.
 */
#include "Classes/equipment/showEquipmentView.h"

#include "Classes/equipment/EquipmentInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/LabelExtensions.h"

using namespace engine;
using namespace ui;

namespace {

const auto answered = hooks::showEquipmentView::open.answer([](const Json::Value& record) {
    const auto item = showEquipmentView::read(record);
    if (!item) return;
    scenes()->getCurrentScene()->addChild(showEquipmentView::getEquipmentInfoView(*item),
                                          SceneOrder::OverWindows);
});

Json::Value fresh(int row) {
    Json::Value item;
    item["rid"] = row;
    item["lv"] = 1;
    item["pn"] = 0;
    item["egn"] = "";
    return item;
}

// A refined attribute is a pair of index and value. An index equal to REFINE_ATT_COUNT is already
// out of range.
bool isAttribute(const Json::Value& refined) {
    const Json::Value &attribute = json::element(refined, 0), &value = json::element(refined, 1);
    return attribute.isInt() && attribute >= 0 && attribute < ModelEquipmentDefine::REFINE_ATT_COUNT &&
           value.isInt();
}

} // namespace

std::optional<ModelEquipmentData> showEquipmentView::read(const Json::Value& record) {
    Json::Value item = record.isInt() ? fresh(record.asInt()) : record;
    for (const char* number : {"rid", "lv", "pn"}) {
        if (!json::member(item, number).isInt()) return {};
    }
    const int row = item["rid"].asInt();
    // A row that the table doesn't have shows by the id that comes back, which isn't the one asked
    // for.
    const bool isKnown = row > 0 && gameWorld()->getModelEquipment()->getEquipmentRaw(row).getId() == row;
    if (!isKnown || !json::member(item, "egn").isString()) return {};

    Json::Value attributes(Json::arrayValue);
    for (const Json::Value& refined : json::member(item, "rf")) {
        if (isAttribute(refined)) attributes.append(refined);
    }
    item["rf"] = attributes;
    ModelEquipmentData known;
    known.load(item);
    return known;
}

Node* showEquipmentView::getPage(const ModelEquipmentData& item, const Text& title) {
    constexpr int kMost = 3; // refined attributes for which the info leaves room
    constexpr float kRow = 32;
    const bool hasTitle = !title.shown.empty();
    EquipmentInfo* info = EquipmentInfo::create();
    info->show(item);
    const Size size = info->getContentSize();
    // With one refined attribute two of the three rows are empty, and 64 is cut from the height;
    // with three or more nothing is.
    const float spare = kRow * float(kMost - std::min(kMost, item.getRefineAttNum()));
    Node* page = Node::create();
    page->setContentSize({size.width, size.height - spare + (hasTitle ? kRow : 0)});
    // The title takes a row of 32 at the top, so the info moves down by as much as the page has
    // grown.
    add(page, info, {.at = {0, hasTitle ? -kRow : 0}, .from = UpLeft, .anchor = UpLeft});
    if (hasTitle)
        add(page, fitWidth(label(title, {.font = "font1", .colour = "yellow_1"}), size.width - 20),
            {.at = {10, 0}, .from = UpLeft, .anchor = UpLeft});
    return page;
}

bool showEquipmentView::init(const ModelEquipmentData& item) {
    Node* page = getPage(item, item.getEquipedGeneralName());
    const Size size = page->getContentSize();
    if (!SFForm::init({size.width + 56, size.height + 48}, {.type = FormLook::Tip})) return false;
    becomeWindow();
    add(getContainer(), page, {.from = Centre, .anchor = Centre});
    return true;
}

void showEquipmentView::ccTouchEnded(Touch* touch) {
    if (!getContainer()->holds(touch)) closeCCWinForm();
}
