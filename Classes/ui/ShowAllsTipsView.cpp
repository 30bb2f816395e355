/*
 * Builds a small panel from a title, a colour and a text. The three makers gather these from the
 * equipment table, from a piece of the player's gear or from a fixed list of resources, and init
 * sizes the panel to fit them. It stands in the middle until pointAt moves it beside a picture, so
 * that call needs a panel that init has made. A touch that ends outside the panel closes the whole
 * layer.
 */
#include "Classes/ui/ShowAllsTipsView.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/RefineConstant.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/SFFontManager.h"

#include <ranges>

using namespace engine;
using namespace ui;

ShowAllsTipsView* ShowAllsTipsView::forItem(int id) {
    const ModelEquipmentRawData& item = gameWorld()->getModelEquipment()->getEquipmentRaw(id);
    std::string about = text("ArmyEquipmentView_MainAttr") + item.getMainAttributeName() +
                        formatString(" +%'d", item.getInitialAttributeValue());
    // The condition is told only when not even the hero of the highest level fulfils it.
    if (item.getRequireLevel() > gameWorld()->getModelGeneral()->getHighestLevel())
        about += "\n" + TarroShare::getWearCondition(item.getRequireLevel());
    return make<ShowAllsTipsView>(item.getName(), item.getEquipmentColor(), about);
}

ShowAllsTipsView* ShowAllsTipsView::forPiece(int id) {
    const ModelEquipmentData& piece = gameWorld()->getModelEquipment()->getEquipment(id);
    const ModelEquipmentRawData& row = piece.getEquipmentRawData();
    std::string attributes = text("ArmyEquipmentView_MainAttr") + row.getMainAttributeName() +
                             formatString(" +%'d", piece.getMainAttributeValue(piece.getLevel()));
    // Reads as many extras as the piece counts, and fewer if the list is shorter: take stops at
    // its end.
    for (const RefineAtt& extra : piece.getAllRefineAtts() | std::views::take(piece.getRefineAttNum()))
        attributes += "\n" + RefineConstant::getLine(row.getColor(), extra.attribute, extra.value).text;
    return make<ShowAllsTipsView>(row.getName() + " " +
                                      text("ArmyTrainningModeChoice_Xlevel", piece.getLevel()),
                                  row.getEquipmentColor(), attributes);
}

ShowAllsTipsView* ShowAllsTipsView::forResource(int resource) {
    struct Tip {
        const char *title, *content;
    };
    constexpr Tip kTips[] = {
        {"Common_GoldCoin", "PlayerInfoView_GOLD_TIPS"},
        {"PlayerInfoView_SILVER_TITILES", "PlayerInfoView_SILVER_TIPS"},
        {"mcSubsystem_Food", "PlayerInfoView_FOOD_TIPS"},
        {"EquipmentDefine_TroopsNumber", "PlayerInfoView_HEALTH_TIPS"},
        {"Common_ww", "PlayerInfoView_WEIWANG_TIPS"},
        {"PlayerInfoView_JUNGONG_TITILES", "PlayerInfoView_JUNGONG_TIPS"},
        {"Common_jl", "PlayerInfoView_ORDER_TIPS"},
    };
    // The resource number is the row, so the order of the rows matters. Numbers outside are drawn
    // to the nearest end: -1 gives the first row, 9 the seventh.
    const Tip& tip = kTips[std::clamp(resource, 0, int(std::size(kTips)) - 1)];
    return make<ShowAllsTipsView>(tip.title, SFFontManager::shared()->getFontColor("gold"), tip.content);
}

bool ShowAllsTipsView::init(const Text& title, Colour colour, const Text& content) {
    constexpr float kWidth = 280, kMargin = 16, kGap = 6;
    if (!Layer::init()) return false;
    Label* name = label(TarroShare::Trim(title.shown), {.size = "size2"});
    // Wraps at 280 - 2 * 16 = 248. The height that results is read below, so the text must be set
    // before the panel is made.
    Label* about = label(content, {.size = "size2", .colour = "blue_1", .box = {kWidth - 2 * kMargin, 0}});
    name->setColor(colour);
    // How far the text starts below the panel's upper edge. A name 24 high gives 16 + 24 + 6 = 46,
    // and with a text 60 high the panel becomes 46 + 60 + 16 = 122.
    const float below = kMargin + name->getContentSize().height + kGap;
    panel_ = panel("guide_bg1.png", {kWidth, below + about->getContentSize().height + kMargin});
    add(panel_, name, {.at = {kMargin, -kMargin}, .from = UpLeft, .anchor = UpLeft});
    add(panel_, about, {.at = {kMargin, -below}, .from = UpLeft, .anchor = UpLeft});
    add(this, panel_, {.from = Centre});
    return true;
}

void ShowAllsTipsView::pointAt(const Rect& picture) {
    constexpr float kGap = 10;
    const Size half = panel_->getContentSize() * 0.5f;
    const Rect screen(adapterGetdScnVisibleOrigin(), adapterGetVisibleSize());
    // Both are heights for the panel's middle, with y growing upwards. For a picture from 420 to
    // 500 and a panel 120 high, above is 570 and below is 350. The panel would reach up to 630, so
    // it stands above on a screen that ends at 640, and below on one that ends at 620.
    const float above = picture.top() + kGap + half.height, below = picture.bottom() - kGap - half.height;
    panel_->setPosition(
        std::clamp(picture.centre().x, screen.left() + half.width, screen.right() - half.width),
        above + half.height <= screen.top() ? above : below);
}

void ShowAllsTipsView::ccTouchEnded(Touch* touch) {
    if (!panel_->holds(touch)) closeCCWinForm();
}
