/*
 * Lists the cooldowns in a panel that waits outside the screen's left edge until a tab pulls it
 * in. Entering asks the model for its data; the answer rebuilds the rows, and a later change of
 * one cooldown is offered to the rows, of which the one with the same id redraws itself. A row
 * leads to the screen where its work is done, and its button asks before gold is spent. Open or
 * closed is one flag, which pull() turns and which steers the touches, the back key and both
 * slides.
 */
#include "Classes/city/CDLayer.h"

#include "Classes/city/TaxView.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/models/NextOrders.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/Worthwhile.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Repeat.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/actions/action.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(CDLayer);

namespace {

constexpr Size kPanel{400, 374}, kRow{400, 50};
constexpr float kBorder = 12; // above and below the list

// Where he does what a row tells of. Builders work anywhere in the town that lies beside the list.
void goTo(int type) {
    // ModelCD::Build and IncreaseBuilding have no case, so a tap on such a row changes nothing.
    switch (type) {
    case ModelCD::Levy: return ActiveOption::openTaxView();
    case ModelCD::HardTrain:
    case ModelCD::Train: return ActiveOption::openInForm("ArmyTrainningView", "ArmyView_Training");
    case ModelCD::Enhance: return hooks::EnhanceView::switchViewStrengthen();
    case ModelCD::Appoint: return hooks::EnhanceView::switchViewAppoint();
    case ModelCD::Campaign: return ActiveOption::openBattleView();
    case ModelCD::Conscription: return ActiveOption::openBrrackView();
    case ModelCD::Shop: return ActiveOption::openShop();
    }
}

} // namespace

// --- a row

bool CDItemCell::init(const CDinfo* cooldown, const Callback& clear) {
    // The id is kept, not the pointer; later steps look the cooldown up by it or are handed
    // another one.
    id_ = cooldown->getID();
    const bool isOffer = cooldown->getType() == ModelCD::IncreaseBuilding;
    const ButtonLook look = isOffer ? ButtonLook{"warn_add.png"} : kHourglass;
    tip_ = label("", {.size = "size2"});
    clock_ = CountDownNode::countDownNode(0, {}, {this, &CDItemCell::CountDownDone});

    constexpr float kButton = 100; // room for it
    setContentSize(kRow);
    add(this, picture(CDInfoUtil::getIcoImageName(cooldown)), {.at = {40, 0}, .from = MiddleLeft});
    add(this, line({label(CDInfoUtil::getCDNameText(cooldown), {.size = "size2"}), tip_, clock_}, 10),
        {.at = {72, 0}, .from = MiddleLeft});
    // The way to the screen covers 300 of the row's 400 points and leaves the rest to the button.
    MenuItem* const way = add(this, MenuItem::create({this, &CDItemCell::open}), {.anchor = DownLeft});
    way->setContentSize({kRow.width - kButton, kRow.height});
    button_ = add(this, button(look, clear), {.at = {-64, 0}, .from = MiddleRight});
    if (isOffer) giveName(button_, "more builders");
    if (cooldown->getType() == ModelCD::Levy) {
        constexpr float kWidth = 76; // beside the words
        levy_ = add(this, smallButton("TaxView_Levy", {this, &CDItemCell::levy}, kWidth),
                    {.at = {-48, 0}, .from = MiddleRight});
        giveName(levy_, "levy at once");
        notify_.addObserver(messages.taxes, this, &CDItemCell::showLevy);
    }
    // Comes after levy_ is made, because it also decides whether that button shows.
    updatItemCell(cooldown);
    if (cooldown->getType() == ModelCD::Train)
        notify_.addObserver(ModelTrain::kNews, this, &CDItemCell::updateTrain);
    return true;
}

void CDItemCell::updatItemCell(const CDinfo* cooldown) {
    // The layer offers a changed cooldown to one row after the other, so a row has to pick out its
    // own.
    if (cooldown->getID() != id_) return;
    const enCDState state = CDInfoUtil::getCDStateByCDInfo(cooldown);
    // What still can be done needs no clock, and no gold.
    const bool isRunning = state == enCDState::Locked && cooldown->getType() != ModelCD::Train;
    // Tip and clock exclude each other. A Locked cooldown shows the clock and the button that
    // clears it; training keeps its tip even then, and the offer of another queue keeps its button
    // in each state.
    tip_->setString(CDInfoUtil::getCDTipText(cooldown));
    tip_->setColor(CDInfoUtil::getColorByState(state));
    tip_->setVisible(!isRunning);
    clock_->setColor(CDInfoUtil::getColorByState(state));
    clock_->setVisible(isRunning);
    if (isRunning) clock_->setSecond(CDInfoUtil::getCDTimeInSecond(cooldown));
    button_->setVisible(isRunning || cooldown->getType() == ModelCD::IncreaseBuilding);
    if (levy_) showLevy();
}

void CDItemCell::showLevy() {
    const int incident = gameWorld()->getModelTax()->getincidentRawId();
    levy_->setVisible(getLevyDue() > 0);
    // The button gets the levy as its order while it shows and no incident waits, otherwise an
    // empty one. An incident calls for a choice, so levy() opens the screen then instead of asking
    // the server.
    repeat(levy_, levy_->isVisible() && incident < 1 ? Order{messages.levy} : Order());
}

void CDItemCell::levy() {
    if (gameWorld()->getModelTax()->getincidentRawId() > 0) return open(); // it wants his word first
    levied_.askAgain(messages.levy);
}

void CDItemCell::tellOfLevy(SFActionEvent* event) {
    TaxView::tellOfLevy(event);
}

void CDItemCell::open() {
    goTo(CDInfoUtil::getTypeById(id_));
}

void CDItemCell::CountDownDone() {
    // Runs when the clock is down to zero. The cooldown is fetched anew, and the tip takes the
    // clock's place if its state is no longer Locked.
    updatItemCell(gameWorld()->getModelCD()->getCDInfoById(id_));
}

void CDItemCell::updateTrain() {
    // The news of training brings no cooldown along, so a passing one with this row's id is made.
    // The row stores no pointer to it.
    const CDinfo training(id_);
    updatItemCell(&training);
}

bool OrdersRow::init() {
    tip_ = label("CDItemCell_ManyOrders", {.size = "size2"});
    tip_->setColor(CDInfoUtil::getColorByState(enCDState::Free));
    clock_ = CountDownNode::countDownNode(0, {}, {this, &OrdersRow::show});
    clock_->setColor(CDInfoUtil::getColorByState(enCDState::Running));
    setContentSize(kRow);
    add(this, picture("tip_orders.png"), {.at = {40, 0}, .from = MiddleLeft});
    add(this, line({label("CDItemCell_NextOrder", {.size = "size2"}), tip_, clock_}, 10),
        {.at = {72, 0}, .from = MiddleLeft});
    show();
    notify_.attention(".playerInfo.jl", this, &OrdersRow::show, ".playerInfo.jlcd", this, &OrdersRow::show);
    return true;
}

void OrdersRow::show() {
    // The clock calls this again when it has run out, and so does a change of either watched
    // value. At 0 seconds the tip stands in its place.
    const int seconds = getSecondsUntilOrder();
    tip_->setVisible(!seconds);
    clock_->setVisible(seconds > 0);
    if (seconds) clock_->setSecond(seconds);
}

// --- the panel

bool CDLayer::init() {
    if (!Layer::init()) return false;
    gameWorld()->getModelTrain(); // one row tells of it

    // The panel waits beyond the screen's edge.
    const Point edge{adapterGetdScnVisibleOrigin().x, adapterGetScreenSize().height / 2};
    // The panel's lower left corner: with the edge at x 0 it lies at -400, and the layer's slide
    // of 400 in pull() brings it exactly to the edge.
    const Point corner = edge - Point{kPanel.width, kPanel.height / 2};
    const Size list{kPanel.width, kPanel.height - 2 * kBorder};
    add(this, panel("warn_bg.png", kPanel), {.at = corner, .anchor = DownLeft});
    list_ = SFScollArea::scrollAreaWithRect({corner + Point{0, kBorder}, list});
    list_->setLockHorizontal(true);
    list_->setShowsVerticalScrollIndicator(false);
    addChild(list_);
    tab_ = add(this, button({"warn_out_n.png", "warn_out_t.png"}, {this, &CDLayer::pull}),
               {.at = edge, .anchor = MiddleLeft});
    giveName(tab_, "cooldowns");
    doorstep_ = add(this, MenuItem::create({this, &CDLayer::pull}),
                    {.at = edge - Point{kPanel.width, 0}, .anchor = MiddleLeft});
    // It lies a panel's width left of the tab, so the same slide carries it to the spot where the
    // closed tab stood. It is as large as the tab for that reason.
    doorstep_->setContentSize(tab_->getContentSize());
    doorstep_->setTouchPriority(TouchPriority::Buttons - 1); // the rows lie there, too
    doorstep_->setVisible(false);

    notify_.addObserver(messages.cooldowns, this, &CDLayer::responseCdInfo);
    notify_.addObserver(messages.cooldownChanged, this, &CDLayer::responseCdInofUpdate);
    notify_.addObserver(messages.endCooldown, this, &CDLayer::responseClearCD);
    notify_.addObserver(messages.addBuilder, this, &CDLayer::responseAddBuildQueue);
    notify_.attention(".playerInfo.rg", this, &CDLayer::responseCdInfo); // his VIP level allows more builders
    setTouchEnabled(true);
    return true;
}

void CDLayer::onEnter() {
    Layer::onEnter();
    // Asked on each entry. Until the first answer rows_ is empty, and the handlers below allow for
    // that.
    gameWorld()->getModelCD()->requestModelData();
}

// The town behind it is out of reach, the buttons round the town aren't.
void CDLayer::registerWithTouchDispatcher() {
    // One step behind the buttons, so that they get a touch first. An open panel swallows what is
    // left; pull() changes this whenever the flag turns.
    touches().add(this, TouchPriority::Buttons + 1, isOpen_);
}

void CDLayer::ccTouchEnded(Touch* touch) {
    // The finger is judged where it lifts: beside the list it closes the panel, on the list it
    // does not.
    if (isOpen_ && !list_->holds(touch)) pull();
}

bool CDLayer::keyBackClicked() {
    if (isOpen_) pull();
    return true;
}

void CDLayer::pull() {
    constexpr float kSeconds = 0.2f;
    isOpen_ = !isOpen_;
    touches().surprise(this);             // who taps twice wants it once
    touches().setSwallows(this, isOpen_); // else it would seem to lie over the whole castle
    doorstep_->setVisible(isOpen_);
    // Ends a slide that is still under way, and with it the call of arrive() at its end. Both
    // slides go to fixed places, so a second pull in the middle adds no error.
    for (Node* const moving : {static_cast<Node*>(this), static_cast<Node*>(tab_)}) moving->stopAllActions();
    // The tab stands beside the panel while it is closed, and on its right end while it is open.
    const float width = tab_->getContentSize().width;
    // The tab moves with the layer, so in the layer's space it shifts by its own width alone. One
    // 40 wide, with the edge at 0, goes from 0 to -40 there, which is 360 on the screen: its right
    // end meets the panel's at 400.
    const Point place = tab_->getPosition();
    tab_->setNormal(picture(isOpen_ ? "warn_in_n.png" : "warn_out_n.png"));
    tab_->runAction(
        act::moveTo(kSeconds, {adapterGetdScnVisibleOrigin().x - (isOpen_ ? width : 0), place.y}));
    setKeypadEnabled(true); // also while it goes in
    runAction(act::sequence(act::moveTo(kSeconds, {isOpen_ ? kPanel.width : 0, 0}),
                            act::call({this, &CDLayer::arrive})));
}

void CDLayer::arrive() {
    // The key is given up once a closed panel has gone in, and kept while it is open.
    setKeypadEnabled(isOpen_);
}

// --- gold for time

void CDLayer::clearButtonClicked(int cooldown) {
    constexpr int kQuestion = 1028;
    const int type = CDInfoUtil::getTypeById(cooldown);
    const bool isOffer = type == ModelCD::IncreaseBuilding;
    // Worked out when the button is tapped, from the seconds left or the queues owned at that
    // moment. The request that follows a yes names no price.
    const int price = isOffer
                          ? CDInfoUtil::getCreateBuildPrice(gameWorld()->getModelCD()->getBuildingCount())
                          : CDInfoUtil::getClearCDPrice(type, CDInfoUtil::getCDTimeInSecondById(cooldown));
    DialogueView* question = DialogueView::create();
    question->addMessage(text(isOffer ? "CDItemCell_SpendBuild" : "CDItemCell_SpendClearCD", price));
    question->addButtonClose();
    question->addButtonCancel({}, "CDItemCell_Cancel");
    question->addButtonConfirm();
    if (isOffer)
        question->setAnswer(this, &CDLayer::buyQueue);
    else
        question->setAnswer(this, &CDLayer::clear, cooldown);
    SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->addChild(question, SceneOrder::OverWindows,
                                                                          kQuestion);
}

// --- what the server says

void CDLayer::responseCdInfo() {
    SFGridView::Grids cells;
    for (const Ref<CDinfo>& cooldown : gameWorld()->getModelCD()->getShowCdList()) {
        cells.push_back(
            CDItemCell::cdItemCell(cooldown, {this, &CDLayer::clearButtonClicked, cooldown->getID()}));
    }
    // The row of the orders goes on top, but an empty list of cooldowns stays empty.
    if (!cells.empty()) cells.insert(cells.begin(), OrdersRow::create());
    // The old grid has to leave before rows_ is overwritten, or both would lie in the list.
    if (rows_) rows_->removeFromParent();
    rows_ = SFGridView::gridViewWithGrids({.cell = kRow}, cells);
    list_->addControl(rows_, {0, list_->getContentSize().height});
}

void CDLayer::responseCdInofUpdate(SFActionEvent* event) {
    const CDinfo* cooldown =
        gameWorld()->getModelCD()->getCDInfoById(json::integer(event->getArgument(0), "id"));
    if (!rows_) return;
    for (const Ref<Node>& row : rows_->getGrids()) {
        // The cast passes over the OrdersRow, which stands for no cooldown.
        if (auto* const cell = dynamic_cast<CDItemCell*>(row.get())) cell->updatItemCell(cooldown);
    }
}

void CDLayer::responseClearCD(SFActionEvent* event) {
    using enum answers::EndCooldown;
    const auto answer = event->getAnswer(messages.endCooldown);
    // A success redraws nothing here; the rows follow the messages about the cooldowns.
    if (answer != Done)
        showRefusal(answer, {{NoGold, "CDLayer_GoldNotEnough"}, {IsOver, "CDLayer_CDEnd"}},
                    "TipMgr_IllegalOpt");
}

void CDLayer::responseAddBuildQueue(SFActionEvent* event) {
    using enum answers::Pay;
    const auto answer = event->getAnswer(messages.addBuilder);
    if (answer != Done) return showRefusal(answer, {{NoGold, "CDLayer_GoldNotEnough"}}, "TipMgr_IllegalOpt");
    responseCdInfo(); // with the new one
    FlyWordView::showFlyWord("CDLayer_BuySuccess");
}
