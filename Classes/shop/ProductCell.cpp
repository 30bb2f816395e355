/*
 * Builds the rows of the goods lists. GoodsCell::init() lays out what they share and fits the
 * texts into the room that the node at the right end leaves. ProductCell and MyProductCell make
 * that node with order(), a button below some words; BuffCell passes a countdown and makes the
 * whole row selectable. Good::number means something else in each: a price, a count, or the time
 * at which an effect ends.
 */
#include "Classes/shop/ProductCell.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/WhyNot.h"

using namespace engine;
using namespace ui;

namespace {

// A button below what it is about.
Node* order(Node* words, const char* caption, const Good& good, const Callback& pressed) {
    SFMenuItemImage* const item = button(kBlueButton, caption, pressed);
    item->setScale(0.8f);
    item->setTag(good.item);
    sayWhyNot(item, good.isSoldOut ? "ShopView_SoldOut" : "");
    giveName(item, "good");
    Node* const made = Node::create();
    // The width is that of the scaled button, so it comes from the bounding box; GoodsCell::init()
    // subtracts it from the room for the texts. With a height of 0 the offsets count from the
    // row's middle: the button 18 below, the words 28 above.
    made->setContentSize({item->getBoundingBox().size.width, 0});
    add(made,
        {{item, {.at = {0, -18}, .from = Centre}},
         {fitWidth(words, made->getContentSize().width), {.at = {0, 28}, .from = Centre, .anchor = Centre}}});
    return made;
}

} // namespace

bool GoodsCell::init(SFGrideTableView* list, int index, const Good& good, Node* rightEnd) {
    if (!TouchableCellBase::init()) return false;
    constexpr float kText = 110, kRight = 20;
    const GridTableViewMargin& margin = list->getMargin();
    // The ground is smaller than the cell by the gap, which keeps neighbouring rows apart.
    const Size size{margin.cell.width - margin.gap.width, margin.cell.height - margin.gap.height};
    setContentSize(margin.cell);
    setAnchor(0.5f, 0.5f);
    setIndex(index);
    add(this, rowGround(size, index), {.from = Centre});
    Sprite* const image = add(this, picture(TarroShare::getEquipmentImageFile(good.item)),
                              {.at = {15, 0}, .from = MiddleLeft, .anchor = MiddleLeft});
    image->setScale(0.8f);
    if (good.isWanted)
        add(image, picture("arrow_up_news.png"), {.at = {-20, 22}, .from = DownRight, .z = 2})
            ->setScale(1.7f);
    add(this, rightEnd, {.at = {-kRight, 0}, .from = MiddleRight, .anchor = MiddleRight});

    const ModelEquipmentRawData& row = gameWorld()->getModelEquipment()->getEquipmentRaw(good.item);
    // The right end must have its final size by now. In a row 700 wide with a right end of 150,
    // 700 - 110 - 40 - 150 leaves 400.
    const float room = size.width - kText - 2 * kRight - rightEnd->getContentSize().width;
    Label* const name = label(row.getName(), {.colour = "color1"});
    Node* words = label(row.getDescription(), {.size = "size2", .box = {room, 0}});
    // Gear shows its required level and its own colour in the name, and its main attribute with
    // the initial value in place of the description.
    if (row.isGear()) {
        name->setString(text("SuperMarket_Gear", row.getName(), row.getRequireLevel()));
        name->setColor(row.getEquipmentColor());
        words =
            line({label("ArmyEquipmentView_MainAttr", {.size = "size2", .colour = "yellow_1"}),
                  label(formatString("%s +%'d", row.getMainAttributeName(), row.getInitialAttributeValue()),
                        {.size = "size2"})});
    }
    // The name is fitted only here, after gear may have made it longer. The words hang from their
    // upper edge, so further lines grow downwards and not into the name.
    add(this, {{fitWidth(name, room), {.at = {kText, 22}, .from = MiddleLeft, .anchor = MiddleLeft}},
               {words, {.at = {kText, 5}, .from = MiddleLeft, .anchor = UpLeft}}});
    return true;
}

bool ProductCell::init(SFGrideTableView* list, int index, const Good& good, const Callback& buy) {
    Sprite* const coin = picture("rwd_0.png");
    coin->setScale(0.4f);
    Node* const price = line({coin, label(TarroShare::getMoneyFormate(int(good.number), 2))}, 4);
    // A sold-out good says so where its price would stand.
    Node* const words = good.isSoldOut ? label("ShopView_SoldOut") : price;
    return GoodsCell::init(list, index, good, order(words, "SuperMarket_Buy", good, buy));
}

bool MyProductCell::init(SFGrideTableView* list, int index, const Good& good, const Callback& use) {
    Node* const number =
        line({label("SuperMarket_Number", {.font = "font2", .colour = "yellow_1"}), label(good.number)}, 6);
    return GoodsCell::init(list, index, good, order(number, "Myproduct_Apply", good, use));
}

bool BuffCell::init(SFGrideTableView* list, int index, const Good& good, const Callback& timeUp) {
    // Kept for select(), which tells the list which row was tapped.
    list_ = list;
    addTargetWithActionForControlEvents({this, &BuffCell::select}, UpInside);
    // The number is a moment on the server's clock: an end at 1000 with the clock at 940 leaves 60
    // seconds. This is worked out once, and the countdown goes on from there.
    const int64_t left = good.number - gameWorld()->getModelGameInfo()->getCurrentServerTime();
    return GoodsCell::init(
        list, index, good,
        CountDownNode::countDownNode(toInt(double(left)), {.size = "size3", .colour = "color2"}, timeUp));
}

void BuffCell::select() {
    // The index is the one given to init(), so it has to be the row's place in the list.
    list_->cellDidSelected(getIndex(), "gride_cell_bg_select.png");
}
