/*
 * Shows the stored gear as a grid of cells beside a panel for the chosen piece, and sends the
 * orders to sell, collect or enlarge. News from the model goes through refreshSoon to refresh,
 * which rebuilds the grid and then the panel; a tap on a cell changes just the marks and the
 * panel. The choice is kept as an id and looked up when needed, because the piece may vanish
 * between two messages. The server's answers put words on the screen but leave the rebuilding to
 * the model's news.
 */
#include "Classes/equipment/StoreHouseView.h"

#include "Classes/equipment/EquipmentCells.h"
#include "Classes/equipment/EquipmentInfo.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/Choice.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Purse.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/SFGridView.h"
#include "Classes/ui/SFScollArea.h"
#include "Classes/ui/Scenery.h"
#include "Classes/ui/TwoLines.h"
#include "rules/EquipmentRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(StoreHouseView);

namespace {

constexpr int kColumns = 4, kRowsInSight = 4;
constexpr float kSaleWidth = 356; // of the box that tells what one gets for it
constexpr Size kPlace{115, 105};

ModelEquipmentModelData* gear() {
    return gameWorld()->getModelEquipment();
}

// Decides what is sold without a question and what goes in the sale of many, so
// clickSellItemButton and getPlain must share it. The level counts beside the colour: a
// strengthened piece can be judged otherwise than a new one of the same kind.
bool isPlain(const ModelEquipmentData& item) {
    const ModelEquipmentRawData& row = item.getEquipmentRawData();
    return row.isGear() && equipment::isPlain(row.getColor(), item.getLevel());
}

// What fills the places first, then what waits for one.
ModelEquipmentModelData::Items getItems() {
    ModelEquipmentModelData::Items items = gear()->getEquipListCanUse();
    for (ModelEquipmentData& item : gear()->getEquipListStore()) {
        if (!item.isHeld()) items.push_back(std::move(item));
    }
    return items;
}

} // namespace

bool StoreHouseView::init() {
    if (!Layer::init()) return false;
    add(this, Scenery::create("place_store.webp"));
    gear();
    initPlaces();
    initItemPanel();
    notify_.addObserver(ModelEquipmentModelData::kNews, this, &StoreHouseView::refreshSoon);
    notify_.addObserver(messages.sellGear, this, &StoreHouseView::receiveSellEquipmentResponse);
    notify_.addObserver(messages.buyStorePlace, this, &StoreHouseView::receiveEquipmentEnlargeResponse);
    notify_.addObserver(messages.collectGear, this, &StoreHouseView::receiveDrawItemResponse);
    notify_.addObserver(messages.sellPlainGear, this, &StoreHouseView::receiveDegradeEquipmentResponse);
    return true;
}

void StoreHouseView::onEnter() {
    Layer::onEnter();
    // The same object can be entered again, so what the last visit left is cleared first: the
    // choice, the scrolling, the numbers and any blinking that still runs. refresh must come after
    // that, as it fills them anew.
    selected_ = -1;
    area_->scrollToTop();
    for (Label* number : {used_.get(), capacity_.get(), price_.get()}) {
        number->stopAllActions();
        number->setString(""); // so the next one is no change
    }
    refresh();
}

// --- what it shows

void StoreHouseView::initPlaces() {
    constexpr float kLeft = 40, kMark = 8; // the mark is wider than what it marks
    used_ = label("", {.colour = "color4"});
    capacity_ = label("", {.colour = "color4"});
    add(this,
        line({label("storeHouseView_storeHouse", {.font = "font1", .colour = "yellow_1"}),
              line({used_, label(std::string("/"), {.colour = "color4"}), capacity_})},
             10),
        {kLeft, 556});

    // The area starts 8 left of the heading and the grid is moved right by as much, so the cells
    // begin at 32 + 8 = 40, in line with it, and a mark has room to stick out. The height of 421
    // holds the four rows of 105 that kRowsInSight counts.
    area_ = SFScollArea::scrollAreaWithRect({kLeft - kMark, 110, 480, 421});
    area_->setLockHorizontal(true);
    places_ = SFGridView::gridViewWithGrids({.cell = kPlace, .columns = kColumns, .left = kMark});
    area_->addControl(places_, {0, area_->getContentSize().height});
    add(this, area_, {.at = area_->getPosition()});

    Node* box = panel("scale1.png", {110, 40});
    price_ = add(box, label("", {.colour = "gold"}), {.from = Centre, .anchor = Centre});
    add(this,
        line({box, button(kGreenButton, "storeHouseView_buyLocation",
                          {this, &StoreHouseView::clickBuyLocationButton})},
             16),
        {kLeft, 62});
    add(this, Purse::create(), {kLeft + 310, 62});
}

void StoreHouseView::initItemPanel() {
    Node* ground = add(this, panel("choujiang_scale.webp", {396, 500}), {.at = {736, 284}, .anchor = Centre});
    empty_ = add(ground, label("StoreHouseView_Empty", {.box = {340, 0}, .align = Align::Centre}),
                 {.from = Centre, .anchor = Centre});
    panel_ = add(ground, Node::create());
    panel_->setContentSize(ground->getContentSize());
    // Both stay hidden until updateEquipmentInfo knows whether something is chosen. While the
    // model has no data yet, refresh returns early, and to call the store empty would be
    // premature.
    panel_->setVisible(false);
    empty_->setVisible(false);

    info_ = add(panel_, EquipmentInfo::create(), {.at = {20, -20}, .from = UpLeft, .anchor = UpLeft});
    sale_ = label("", {.colour = "color4"});
    return_ = label("", {.colour = "color4", .align = Align::Centre});
    clock_ = CountDownNode::countDownNode(0, {.colour = "green"}, {this, &StoreHouseView::askWhatBecameOfIt});
    wait_ = line({clock_, label("StoreHouseView_AutoRecovery")}, 8);
    Node* box = add(panel_, panel("bg1.webp", {kSaleWidth, 100}), {.at = {0, 150}, .from = DownCentre});
    // return_ and wait_ share one spot. updateEquipmentInfo shows the first for held pieces only
    // and the second only for waiting ones, so they don't overlap.
    add(box, {{sale_, {.at = {0, 78}, .from = DownCentre, .anchor = Centre}},
              {return_, {.at = {0, 34}, .from = DownCentre, .anchor = Centre}},
              {wait_, {.at = {0, 34}, .from = DownCentre, .anchor = Centre}}});

    batchSell_ = button(kBlueButton, "storeHouseView_batchSell", {this, &StoreHouseView::clickDegradeButton});
    draw_ = button(kBlueButton, "Common_draw", {this, &StoreHouseView::clickDrawItemButton});
    add(panel_,
        line({button(kRedButton, "Common_sell", {this, &StoreHouseView::clickSellItemButton}), batchSell_,
              draw_},
             30),
        {.at = {0, 56}, .from = DownCentre, .anchor = Centre});
}

// Each refresh throws away the cells and builds new ones, so it is put off to the next frame
// instead of being run for each message.
void StoreHouseView::refreshSoon() {
    scheduleOnce({this, &StoreHouseView::refresh}, 0);
}

void StoreHouseView::refresh() {
    if (gear()->isNew()) return; // it is on its way
    updateStoreHouseCapacityInfo();
    updateEquipmentList();
}

void StoreHouseView::updateStoreHouseCapacityInfo() {
    const int capacity = gear()->getStoreCapacity();
    setStringAndBlink(used_, convertToString(gear()->getEquipListStoreSize()));
    setStringAndBlink(capacity_, convertToString(capacity));
    setStringAndBlink(price_,
                      TarroShare::getMoneyFormate(TarroShare::getBuyStoreHouseCapacityPrice(capacity), 2));
}

void StoreHouseView::updateEquipmentList() {
    const ModelEquipmentModelData::Items items = getItems();
    std::vector<int> ids;
    for (const ModelEquipmentData& item : items) ids.push_back(item.getId());
    // exchange stores the new order and hands over the former one, so followChoice has both to
    // tell where the choice stands now. A negative place means nothing is chosen, and ids must not
    // be indexed with it.
    const int place = followChoice(std::exchange(ids_, ids), selected_, ids);
    selected_ = place < 0 ? -1 : ids[size_t(place)];

    SFGridBase::Grids cells;
    for (const ModelEquipmentData& item : items) {
        EquipmentCell* cell = EquipmentCell::equipmentNewCell(
            item.getRid(), item.isHeld() ? EquipmentCell::Held : EquipmentCell::Awaiting);
        // menuItemCallBack compares this tag with the chosen id to move the mark without a
        // rebuild.
        cell->setTag(item.getId());
        cell->setCallback({this, &StoreHouseView::menuItemCallBack, item.getId()});
        cell->setSelectIsVisible(item.getId() == selected_);
        cells.push_back(cell);
    }
    // The rest is filled up to kMostPlaces. With a capacity of 12 and 10 pieces listed, two more
    // cells are open and those after them locked. Waiting pieces take up cells as well, so they
    // leave fewer to fill.
    while (cells.size() < equipment::kMostPlaces) {
        const bool isOpen = int(cells.size()) < gear()->getStoreCapacity();
        cells.push_back(EquipmentCell::equipmentNewCell(
            isOpen ? EquipmentCell::kOpen : EquipmentCell::kLocked, EquipmentCell::Empty));
    }
    places_->removeAll();
    places_->addGrids(cells);
    updateEquipmentInfo();
}

void StoreHouseView::updateEquipmentInfo() {
    const ModelEquipmentData* item = getSelected();
    panel_->setVisible(item);
    empty_->setVisible(!item);
    if (!item) return;
    info_->show(*item);
    sale_->setString(TarroShare::getSellEquipmentInfo(item->getEquipmentRawData().getSellPrice()));
    return_->setVisible(item->isHeld() && item->getLevel() > 1);
    return_->setString(TarroShare::getDegradeEquipmentInfo(item->getDegradeObtain()) +
                       text("StoreHouseView_WhenWorn"));
    fitLines(return_, {kSaleWidth - 16, 48});

    // A held piece of level 1 gives nothing back and has no clock, so its price stands alone at
    // 50, the middle of the box of 100. Otherwise it moves up to 78 and leaves 34 to the second
    // line.
    const bool isAlone = item->isHeld() && !return_->isVisible();
    sale_->setPosition(kSaleWidth / 2, isAlone ? 50 : 78);
    wait_->setVisible(!item->isHeld());
    // Reckoned by the server's time, not the device's. A deadline of 1000 leaves 60 seconds at
    // 940; at 1010 the difference is negative and the clock gets 0.
    const double left =
        item->getDrawDeadLine() - double(gameWorld()->getModelGameInfo()->getCurrentServerTime());
    if (!item->isHeld()) clock_->setSecond(std::max(0, toInt(left)));

    constexpr int kBatchSellLevel = 20;
    draw_->setVisible(!item->isHeld());
    // The sale of many is offered beside a held plain piece only, and from the player's level 20
    // on. For a waiting piece the button to collect it appears instead.
    batchSell_->setVisible(item->isHeld() && isPlain(*item) &&
                           gameWorld()->getModelPlayerInfo()->getLevel() >= kBatchSellLevel);
}

void StoreHouseView::menuItemCallBack(int item) {
    if (item == selected_) return;
    selected_ = item;
    // The list is still the same, so changing the marks is enough. The cast holds because
    // updateEquipmentList puts nothing but EquipmentCells into the grid; another kind of node
    // there would break it.
    for (const Ref<Node>& cell : places_->getGrids())
        static_cast<EquipmentCell*>(cell.get())->setSelectIsVisible(cell->getTag() == item);
    updateEquipmentInfo();
}

const ModelEquipmentData* StoreHouseView::getSelected() const {
    return gear()->getEquipmentList().find(selected_);
}

// The server takes back what waits too long. Its clock may be behind ours: then it still lists the item, and
// to ask again would change nothing.
void StoreHouseView::askWhatBecameOfIt() {
    const ModelEquipmentData* item = getSelected();
    // emplace reports whether this pair of item and deadline is new, so one request goes out for
    // each pair, however often the clock runs out. The checks before it keep pairs from being
    // noted when nothing chosen is waiting.
    if (item && !item->isHeld() && overdue_.emplace(selected_, item->getDrawDeadLine()).second)
        SFGameSimulator::shared()->sendActionRequest(messages.gear);
}

// --- what the player does

void StoreHouseView::clickSellItemButton() {
    const ModelEquipmentData* item = getSelected();
    if (!item) return;
    const std::string name = item->getEquipmentName();
    const bool isStrong = item->getLevel() > 1;
    // Three ways to sell: from Red upwards the player must type his consent, a plain piece goes at
    // once, and for the others he confirms a question. The colour is asked first, so Red can't
    // slip through as plain. A piece above level 1 gets a text that also names what its levels
    // give back.
    if (item->getEquipmentRawData().getColor() >= equipment::Red) {
        // Kept so that sellPreciousItemCallBack can read what was typed. The reference is weak; as
        // a child of this layer the dialog is held by the scene.
        question_ = DialogueView::getDialogueWithTextInput(
            isStrong ? text("StoreHouseView_SellStrongTips", name, item->getDegradeObtain())
                     : text("StoreHouseView_SellTips", name),
            {this, &StoreHouseView::sellPreciousItemCallBack, selected_});
        add(this, question_.get());
        return;
    }
    if (isPlain(*item)) return sendSellItemRequest(selected_);
    DialogueView::ask(this,
                      isStrong ? text("TarroShare_ReducedTo1Sell", name, item->getDegradeObtain())
                               : text("TarroShare_ConfirmSell", name),
                      &StoreHouseView::sendSellItemRequest, selected_);
}

void StoreHouseView::sellPreciousItemCallBack(int item) {
    // Read before the dialog closes, as the text belongs to it. Just a single y or Y sells; "yes",
    // a blank or an empty field cancels. What is sold is the item handed in, not whatever
    // selected_ names by now.
    const std::string answer = question_->getTextFieldString();
    question_->closeCCWinForm();
    if (answer == "y" || answer == "Y") return sendSellItemRequest(item);
    FlyWordView::showFlyWord("StoreHouseView_InputErrorAndSellCancle");
}

void StoreHouseView::sendSellItemRequest(int item) {
    // The piece may have gone while the question was open, so it is looked for once more. The
    // request takes a list of ids, here with one entry: item 812 is sent as [812].
    if (!gear()->isEquipmentExist(item)) return FlyWordView::showFlyWord("TipMgr_equipment_sell_resp21");
    SFGameSimulator::shared()->sendActionRequest(messages.sellGear, json::make(std::vector{item}));
}

StoreHouseView::Plain StoreHouseView::getPlain() {
    Plain plain;
    // Waiting pieces don't count, as the loop runs over the usable ones alone. Three plain pieces
    // at 200 give a count of 3 and 600 silver.
    for (const ModelEquipmentData& item : gear()->getEquipListCanUse()) {
        if (!isPlain(item)) continue;
        ++plain.count;
        plain.silver += item.getEquipmentRawData().getSellPrice();
    }
    return plain;
}

void StoreHouseView::clickDegradeButton() {
    const Plain plain = getPlain();
    // The sum the player reads goes along to sendBatchSellItemRequest, which reckons it anew. If
    // plain gear has come or gone in between, isStill has both sums to compare, and the order goes
    // out only if it agrees.
    DialogueView::ask(this, text("storeHouseView_batchSellInfo", plain.count, plain.silver),
                      &StoreHouseView::sendBatchSellItemRequest, plain.silver);
}

void StoreHouseView::sendBatchSellItemRequest(int64_t silver) {
    if (isStill(silver, getPlain().silver))
        SFGameSimulator::shared()->sendActionRequest(messages.sellPlainGear);
}

void StoreHouseView::clickDrawItemButton() {
    // The button is visible only while a waiting piece is chosen, so selected_ holds an id here.
    // Whether there is room is left to the answer.
    SFGameSimulator::shared()->sendActionRequest(messages.collectGear, selected_);
}

void StoreHouseView::clickBuyLocationButton() {
    const int capacity = gear()->getStoreCapacity();
    const int price = TarroShare::getBuyStoreHouseCapacityPrice(capacity);
    // With all places open there is nothing to buy, so the player gets a mere notice, with no
    // request behind its buttons.
    if (capacity < equipment::kMostPlaces) {
        DialogueView::ask(this, TarroShare::getBuyLocationDialogInfo(price),
                          &StoreHouseView::sendBuyLocationRequest, price);
        return;
    }
    DialogueView* notice = DialogueView::create();
    notice->addMessage("StoreHouseView_WareHouseMaxNum");
    notice->addButtonClose();
    notice->addButtonConfirm();
    addChild(notice);
}

void StoreHouseView::sendBuyLocationRequest(int price) {
    // The price depends on the capacity, which may have changed since the question. It is reckoned
    // from the present one and held against the price he agreed to.
    if (isStill(price, TarroShare::getBuyStoreHouseCapacityPrice(gear()->getStoreCapacity())))
        SFGameSimulator::shared()->sendActionRequest(messages.buyStorePlace);
}

// --- what came of it; the list itself follows the model

void StoreHouseView::receiveSellEquipmentResponse(SFActionEvent* event) {
    // init registers the observers once, and they stay while the screen is away. An answer that
    // arrives then must not put words over another screen; the other handlers begin with the same
    // check.
    if (!isRunning()) return;
    if (event->getStatus() != 0)
        return FlyWordView::showFlyWord(TarroShare::getFailSellInfo(event->getStatus()));
    FlyWordView::playStringAnimation({{Reward::Silver, json::integer(event->getArgument(1))}});
}

void StoreHouseView::receiveDegradeEquipmentResponse(SFActionEvent* event) {
    if (!isRunning()) return;
    if (event->getStatus() != 0)
        return FlyWordView::showFlyWord(TarroShare::getFailSellInfo(event->getStatus()));
    FlyWordView::showFlyWord(TarroShare::getSuccessSellInfo(json::integer(event->getArgument(1))));
}

void StoreHouseView::receiveDrawItemResponse(SFActionEvent* event) {
    if (!isRunning()) return;
    using enum answers::Stow;
    const auto answer = event->getAnswer(messages.collectGear);
    // A full store has words of its own here; the other refusals are left to showRefusal.
    if (answer != Done) return showRefusal(answer, {{NoRoom, "StoreHouseView_WareHouseIsFull"}});
    FlyWordView::showFlyWord("StoreHouseView_ReceiveSuccess");
}

void StoreHouseView::receiveEquipmentEnlargeResponse(SFActionEvent* event) {
    if (!isRunning()) return;
    using enum answers::Pay;
    const auto answer = event->getAnswer(messages.buyStorePlace);
    if (answer != Done) return showRefusal(answer, {});
    FlyWordView::showFlyWord("StoreHouseView_BuyPositionSuccess");
    // Rounds up to whole rows: 17 places make (17 + 3) / 4 = 5 rows, so the area scrolls to row 1
    // and the last open row comes into sight. With 16 it is 4 rows and nothing moves.
    const int rows = (gear()->getStoreCapacity() + kColumns - 1) / kColumns;
    if (rows > kRowsInSight) area_->srollToCell(rows - kRowsInSight, kPlace.height);
}
