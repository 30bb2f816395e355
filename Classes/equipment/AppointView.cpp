/*
 * Shows the merchants of one kind, horses or cloaks, buys from them singly or several pieces at
 * once, calls one who is away and sells what was just brought. selectKind rebuilds the merchants'
 * area, while news about who is present recolours it and may move the choice. selected_ ties the
 * parts together: the frame, the price line and the purchases follow it, and select sets it.
 * Answers to purchases end in takeIn, which lists the new pieces in results_, and the sale button
 * draws from that list.
 */
#include "Classes/equipment/AppointView.h"

#include "Classes/equipment/EnhanceView.h"
#include "Classes/models/BetterGear.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelAppoint.h"
#include "Classes/models/ModelCD.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/CCSpriteEx.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Purse.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/SFCheckBox.h"
#include "Classes/ui/Scenery.h"
#include "Classes/ui/TipMgr.h"
#include "engine/input/touches.h"
#include "engine/system/settings.h"
#include "rules/EquipmentRules.h"
#include "rules/Messages.h"

#include <climits>

using namespace engine;
using namespace ui;

REGISTER_SCREEN(AppointView);

namespace {

constexpr float kFirst = 110, kWidth = 178, kHeight = 484; // of the merchants' places
constexpr float kCounter = 402;                            // before them, with their names
constexpr float kColumn = 842;                             // of the buttons beside them
constexpr int kNever = -1;                                 // the stored answer to whether to ask

// Asked anew at each use and not stored, so the functions below see the present state of the
// model.
const ModelAppoint* merchants() {
    return gameWorld()->getModelAppoint();
}

bool isPresent(int merchant) {
    return std::ranges::count(merchants()->getMerchantIdList(), merchant) > 0;
}

const ModelAppointMerchantRaw& rowOf(int merchant) {
    return ModelAppointMerchantRawMgr::shared()->getMerchantRawData(merchant);
}

int vipLevel() {
    return gameWorld()->getModelPlayerInfo()->getVipLevel();
}

// The chance that he brings something better than what the player's heroes have, and for whom; or from which
// level on a hero would be glad of it.
Label* tellUse(const ModelAppointMerchantRaw& merchant) {
    const std::vector<int>& wares = merchant.getCanGetEquipmentRawIds();
    const std::vector<double>& chances = merchant.getCanGetEquipmentRates();
    // The chances of all wares worth buying are added: 0.12 and 0.08 are told as 20 percent. The
    // hero named is the one found for the last of them. For wares worth awaiting the lowest
    // required level is kept, and INT_MAX means that there are none.
    double better = 0;
    int wearer = 0, level = INT_MAX;
    for (size_t i = 0; i < std::min(wares.size(), chances.size()); ++i) {
        if (isWorthBuying(wares[i])) {
            better += chances[i];
            wearer = findWearer(wares[i]);
        } else if (isWorthAwaiting(wares[i])) {
            level = std::min(level,
                             gameWorld()->getModelEquipment()->getEquipmentRaw(wares[i]).getRequireLevel());
        }
    }
    // A gain that is possible now takes precedence; a later level is mentioned only when no ware
    // is worth buying yet.
    if (better > 0)
        return label(text("AppointView_Better", int(std::lround(100 * better)),
                          gameWorld()->getModelGeneral()->getHeroRaw(wearer).getName()),
                     {.size = "size2", .colour = "green_1"});
    return label(level < INT_MAX ? text("AppointView_BetterLater", level) : text("AppointView_NothingBetter"),
                 {.size = "size2", .colour = "yellow_4"});
}

std::string tipSetting() {
    return gameWorld()->getModelPlayerInfo()->settingKey("tarroquin_AppointViewTip");
}

} // namespace

bool AppointView::init() {
    if (!Layer::init()) return false;
    add(this, {
                  {Scenery::create("appoint_back.webp")},
                  {panel("bg1.webp", {920, 240}), {{480, 136}}},
              });
    // Two separate holders: the merchants are rebuilt with the kind, the pieces brought with each
    // deal, and neither clears away the other.
    merchants_ = add(this, Node::create());
    brought_ = add(this, Node::create());
    initButtons();
    notify_.addObserver(messages.merchants, this, &AppointView::receiveMerchants);
    // One deal and five deals share a handler, which tells them apart by the shape of what was
    // brought.
    notify_.addObserver(messages.employMerchant, this, &AppointView::receiveAppoint);
    notify_.addObserver(messages.employFiveTimes, this, &AppointView::receiveAppoint);
    notify_.addObserver(messages.callMerchant, this, &AppointView::receiveCall);
    notify_.addObserver(messages.sellGear, this, &AppointView::receiveSale);
    notify_.addObserver(messages.endCooldown, this, &AppointView::receiveClearCD);
    notify_.addObserver(LocalMessage::Tutor, this, &AppointView::obey);
    notify_.attention(".playerInfo.rg", this, &AppointView::riseInVip);
    return true;
}

void AppointView::initButtons() {
    const auto choice = [](const char* caption) {
        return SFRadioButton::radioButtonWithLabel(label(caption, {.size = "size2", .colour = "color4"}),
                                                   picture("radio_select_f.png"),
                                                   picture("radio_select_t.png"));
    };
    // Kind is the index into this array, so the captions have to stand in its order.
    SFRadioButton* kinds[] = {choice("EmployView_Quikly_Horse"), choice("EmployView_Quikly_Cloak")};
    kinds_ = SFRadioButtonGroup::radionButtonGroupWith({kinds[Horses], kinds[Cloaks]});
    kinds_->alignItemsHorizontallyWithPadding(10);
    kinds_->setScale(0.9f);
    for (const Kind kind : {Horses, Cloaks})
        kinds[kind]->setTarget({this, &AppointView::selectKind, kind}); // not before it enters
    price_ = label("", {.size = "size2", .box = {200, 0}, .align = Align::Centre});
    employAll_ =
        button(kGreenButton, "EmployView_Quikly_Employ", {this, &AppointView::clickQuickAppointButton});
    sellAll_ = button(kBlueButton, "EmployView_Quikly_Sell", {this, &AppointView::clickDirectSellButton});
    add(this, {
                  {panel("bg1.webp", {212, 266}), {{kColumn, 394}}},
                  {helpButton(1008), {{912, 548}}},
                  {kinds_, {.at = {kColumn, 496}, .anchor = Centre}},
                  {employAll_, {{kColumn, 434}}},
                  {price_, {.at = {kColumn, 377}, .anchor = Centre}},
                  {sellAll_, {{kColumn, 320}}},
                  {Purse::create(), {{708, 615}}}, // in the title bar, behind five tabs
              });
}

void AppointView::onEnter() {
    Layer::onEnter();
    // Clears what an earlier visit has left, so the sale button starts without pieces, and puts up
    // the hint on how to buy.
    showAppointInfo({});
    kinds_->setSelected(Horses);
    // Reads items_, frame_ and call_, which are created in initLeftAreaNew; a kind therefore has
    // to be selected before this.
    updateAppointData();
    hooks::GuideMgr::triggerGuideEvent(lesson::MerchantsOpened);
}

// --- the merchants

void AppointView::selectKind(Kind kind) {
    kind_ = kind;
    // A choice made among the other kind must not survive, or updateAppointData would keep it and
    // look for nobody of this kind.
    isPreferred_ = false;
    initLeftAreaNew();
    updateAppointData();
    // Puts the choice on the third merchant although he is away; buying several pieces then leads
    // to the question whether to call him.
    if (canCall()) select(getThird()); // before those who are present
}

void AppointView::initLeftAreaNew() {
    // This also removes wares_, the frame and the call button, which hang on the same node. All of
    // them have to be made again below.
    merchants_->removeAllChildren();
    // showAppointInfo uses the same 134 and 173, so that each piece lands in its frame. Both
    // places must change together.
    for (float i = 0; i < kSlots; ++i) { // for what they bring
        add(merchants_, picture(kind_ == Horses ? "appoint_equip_bg.png" : "appoint_equip_bg1.png"),
            {{134 + 173 * i, 136}});
    }
    // Depth keeps the picture in order: merchants at 1, the counter with the names at 2 before
    // them, the selection frame and the call button at 3.
    add(merchants_, {{picture("green_bg.png"), {.at = {480, kCounter}, .z = 2}},
                     {panel("hr_line.png", {900, 6}), {.at = {480, kCounter - 23}, .z = 2}}});
    frame_ = add(merchants_, picture("appoint_select.png"), {.z = 3});
    frame_->setScale(0.88f, 0.72f);
    for (int i = 0; i < kMerchants; ++i) addMerchant(i);
    // The wares have a node of their own, so showWares can redraw them after a deal without
    // touching the merchants. It must exist before showWares runs.
    wares_ = add(merchants_, Node::create());
    showWares();
    // Over the third place, at 110 + 2 * 178 = 466. updateAppointData decides whether it can be
    // seen.
    call_ = add(merchants_, button({"click_call.png"}, {this, &AppointView::callMerchant}),
                {.at = {kFirst + 2 * kWidth, kHeight - 20}, .z = 3});
}

// His name, himself, and what he asks for a piece of his wares.
void AppointView::addMerchant(int index) {
    // An id is ten times the kind plus the place: the second merchant of kind 1 is 11. select gets
    // the place back with the remainder by ten.
    const int merchant = 10 * kind_ + index;
    const ModelAppointMerchantRaw& row = rowOf(merchant);
    const std::string image = kind_ == Horses ? TarroShare::getAppointHorseImage(index + 1)
                                              : TarroShare::getAppointManteauImage(index + 1);
    const float x = kFirst + kWidth * float(index);
    items_[index] = button({image.c_str()}, {this, &AppointView::clickMerchant, merchant});
    items_[index]->setScale(0.75f);
    giveName(items_[index], formatString("merchant %d", merchant));
    // The tag tells updateAppointData whose button this is when it greys those who are away.
    add(merchants_, {{items_[index], {.at = {x, kHeight}, .tag = merchant, .z = 1}},
                     {fitWidth(label(row.getName(), {.size = "size2", .outline = "Stroke1"}), 166),
                      {.at = {x, kCounter}, .z = 2}},
                     {panel("bg1.webp", {kWidth - 6, 114}), {{x, 320}}},
                     {label(text("MainTargetView_Silver", row.getCost()), {.colour = "gold"}), {{x, 302}}}});
}

// What is worth buying depends on what the player owns, so takeIn calls this after each purchase
// to bring chances and shades up to date.
void AppointView::showWares() {
    wares_->removeAllChildren();
    for (int i = 0; i < kMerchants; ++i) {
        const ModelAppointMerchantRaw& row = rowOf(10 * kind_ + i);
        const float x = kFirst + kWidth * float(i);
        addWares(row, x);
        add(wares_, fitWidth(tellUse(row), 160), {.at = {x, 278}, .anchor = Centre});
    }
}

void AppointView::addWares(const ModelAppointMerchantRaw& row, float x) {
    constexpr float kWare = 41;
    const std::vector<int>& wares = row.getCanGetEquipmentRawIds();
    const std::vector<double>& chances = row.getCanGetEquipmentRates();
    // Centres the row on x: with 41 between them, three wares begin 41 to the left and two begin
    // 20.5 to the left.
    float at = x - kWare * float(wares.size() - 1) / 2;
    for (size_t i = 0; i < wares.size(); ++i) {
        CCSpriteTips* image = CCSpriteTips::getCCSpriteTips(TarroShare::getEquipmentImageFile(wares[i]));
        image->setType(CCSpriteTips::Item, wares[i]);
        image->setScale(0.4f);
        add(wares_, image, {{at, 352}});
        if (!isWorthBuying(wares[i])) image->setColor({90, 90, 90});
        // The list of chances may be shorter than that of the wares; a ware without one shows no
        // percentage.
        if (i < chances.size())
            add(wares_, label(formatString("%.0f%%", 100 * chances[i]), {.size = "size16px"}),
                {.at = {at, 325}, .anchor = Centre});
        at += kWare;
    }
}

void AppointView::receiveMerchants(SFActionEvent* event) {
    // News without mil does not say who is present and changes nothing here.
    if (!isRunning() || json::member(event->getArgument(0), "mil").isNull()) return;
    const int before = selected_;
    updateAppointData();
    if (selected_ != before) touches().surprise(); // another price
}

void AppointView::updateAppointData() {
    const std::vector<int>& all = merchants()->getMerchantIdList();
    // An empty list counts as not known yet: the whole screen stays hidden, and nothing is chosen.
    setVisible(!all.empty());
    if (all.empty()) return;
    for (const auto& item : items_) item->setColor(isPresent(item->getTag()) ? Colour{} : Colour{90, 90, 90});
    call_->setVisible(canCall());
    // Below the VIP level the two buttons merely look different. They can still be tapped, and
    // their handlers then explain what is lacking.
    setLook(employAll_, kGreenButton, vipLevel() >= equipment::kDealsVipLevel);
    setLook(sellAll_, kBlueButton, vipLevel() >= equipment::kDealsVipLevel);
    // The player's own choice stands as long as that merchant is present. Once he has left it is
    // forgotten, and a later return does not bring it back.
    isPreferred_ = isPreferred_ && isPresent(selected_);
    if (isPreferred_) return;
    // Without such a choice the last one of this kind in the list is taken: 0, 2 and 10 give 2 for
    // kind 0. If there is none, -1 clears the choice.
    int last = -1;
    for (const int merchant : all) {
        if (kindOf(merchant) == kind_) last = merchant;
    }
    select(last);
}

void AppointView::riseInVip() {
    if (!isRunning()) return;
    updateAppointData();
    // updateAppointData returns early when the player has chosen for himself. The price line
    // depends on the VIP level, so it is written again here.
    select(selected_);
}

// Without isKnown an empty list would look as if the third merchant were away, and he could be
// called before the first answer has come.
bool AppointView::canCall() const {
    const bool isKnown = !merchants()->getMerchantIdList().empty(); // who is present
    return isKnown && !isPresent(getThird()) && vipLevel() >= equipment::kCallVipLevel;
}

// Takes -1 for nobody: the frame is hidden and the price stays empty. Players below the VIP level
// for several deals read here which level they need, whoever is chosen.
void AppointView::select(int merchant) {
    selected_ = merchant;
    frame_->setVisible(merchant != -1);
    if (vipLevel() < equipment::kDealsVipLevel)
        price_->setString(text("AppointView_FromVip", equipment::kDealsVipLevel));
    else
        price_->setString(merchant == -1 ? "" : text("AppointView_FiveDeals", rowOf(merchant).getCost()));
    // Merchant 12 stands at place 2, so the frame moves to 110 + 2 * 178 = 466.
    if (merchant != -1) frame_->setPosition(kFirst + kWidth * float(merchant % 10), kHeight - 12);
}

// --- deals

void AppointView::clickMerchant(int merchant) {
    // Tested before anything is changed, so a tap on someone who is away leaves the choice as it
    // was.
    if (!isPresent(merchant)) return FlyWordView::showFlyWord("AppointView_Away");
    // One tap chooses and buys. The mark keeps later news from moving the choice to another
    // merchant as long as this one is present.
    isPreferred_ = true;
    select(merchant);
    clickAppointButton();
}

void AppointView::clickAppointButton() {
    if (canEmploy(1)) SFGameSimulator::shared()->sendActionRequest(messages.employMerchant, selected_);
}

void AppointView::clickQuickAppointButton() {
    if (vipLevel() < equipment::kDealsVipLevel) return FlyWordView::showFlyWord("AppointView_dialog_tips1");
    // While an answer is awaited, further taps do nothing. That is asked before canEmploy, which
    // may open a dialog.
    if (!deals_.isAwaited() && canEmploy(equipment::kDeals))
        deals_.ask({this, &AppointView::updateAppointData}, messages.employFiveTimes, selected_);
}

// Says whether the purchase may be sent, and otherwise opens the dialog that leads on: the
// question whether to call the merchant, or a warning about the equipment. With nobody chosen it
// refuses without a word.
bool AppointView::canEmploy(int deals) {
    if (!isPresent(selected_)) {
        if (selected_ != -1) callMerchant(); // he has to come first
        return false;
    }
    // Judges the count as it would be after the deals: 45 now and 5 deals are checked as 50.
    const char* const warning =
        EnhanceView::getWarning(gameWorld()->getModelEquipment()->getEquipListDeadSize() + deals);
    if (warning) openDialog(warning)->addButtonConfirm();
    return !warning;
}

void AppointView::callMerchant() {
    DialogueView* question = openDialog(text("AppointView_ComfirmCallShoper", equipment::kCallPrice));
    question->setAnswer(this, &AppointView::sendCall, kind_);
    question->addButtonCancel();
    question->addButtonConfirm();
}

// The request carries just the kind, not the id of a merchant.
void AppointView::sendCall(Kind kind) {
    SFGameSimulator::shared()->sendActionRequest(messages.callMerchant, int(kind));
}

// Keeps to one dialog at a time by removing the one before. The new one is already on the screen
// when it is returned; callers add the answer and the buttons they need, as it comes with nothing
// but the message and the button to close.
DialogueView* AppointView::openDialog(const Text& message, Size size) {
    if (dialog_) dialog_->removeFromParent();
    DialogueView* dialog = make<DialogueView>(size);
    dialog->addMessage(message);
    dialog->addButtonClose();
    addChild(dialog, 4);
    dialog_ = dialog;
    return dialog;
}

void AppointView::obey(SFActionEvent* event) {
    // The tutor's order takes the same way as a tap, with the same checks, and buys from whoever
    // is selected.
    if (isRunning() && json::integer(event->getArgument(0)) == TutorOrder::Employ) clickAppointButton();
}

void AppointView::tellRest() {
    // The rest may have run out by the time the refusal arrives; 0 minutes then get the general
    // text instead of a number.
    const int minutes = CDInfoUtil::inMinutes(CDInfoUtil::getRest(ModelCD::Appoint));
    FlyWordView::showFlyWord(minutes ? text("AppointView_Rest", minutes) : text("Common_CDNotCooling"));
}

void AppointView::receiveAppoint(SFActionEvent* event) {
    using enum answers::Employ;
    if (!isRunning()) return;
    const Json::Value& brought = event->getArgument(1);
    // Both purchases use the same set of answers, so the status is converted directly without
    // naming one message.
    const auto answer = answers::Employ(event->getStatus());
    if (answer == Done) return takeIn(brought);
    if (answer == NoSilver) return FlyWordView::showFlyWord("Common_SilverNotEnough");
    if (answer == Cooling) return tellRest();
    // Reasons not handled above are looked up under the single purchase, for five deals too. If
    // there is no text, nothing is shown.
    const std::string reason = TipMgr::getTip(messages.employMerchant, event->getArguments());
    if (!reason.empty()) FlyWordView::showFlyWord(reason);
}

void AppointView::receiveCall(SFActionEvent* event) {
    if (isRunning() && event->getAnswer(messages.callMerchant) == answers::Pay::NoGold) refuseForGold();
}

void AppointView::receiveClearCD(SFActionEvent* event) {
    using enum answers::EndCooldown;
    if (!isRunning()) return;
    const auto answer = event->getAnswer(messages.endCooldown);
    if (answer == Done) FlyWordView::showFlyWord("Common_CDClearSuccess");
    if (answer == NoGold) refuseForGold();
}

// --- what has been brought

// It may look like the last one.
void AppointView::takeIn(const Json::Value& brought) {
    showWares(); // he has more now
    // Several deals bring a list of ids, a single one just the id.
    if (brought.isArray()) {
        showAppointInfo(json::list<int>(brought));
        return FlyWordView::showFlyWord("StoreHouseView_ReceiveSuccess");
    }
    const int id = json::integer(brought);
    showAppointInfo({id});
    const auto& all = gameWorld()->getModelEquipment()->getEquipmentList();
    const ModelEquipmentData& item = all.get(id);
    // The count includes the piece just brought, which is already in the list. So 1 means that it
    // is the first of its sort, and with two owned before the message says 3.
    const auto like = std::ranges::count(all, item.getRid(), &ModelEquipmentData::getRid);
    FlyWordView::showFlyWord(
        like > 1 ? text("AppointView_Brought", item.getEquipmentRawData().getName(), int(like))
                 : text("StoreHouseView_ReceiveSuccess"));
}

void AppointView::showAppointInfo(const std::vector<int>& items) {
    results_.clear();
    brought_->removeAllChildren();
    const ModelEquipmentModelData* equipment = gameWorld()->getModelEquipment();
    for (const int id : items) {
        // The number of pieces shown so far is also the next slot: 0, 1 and 2 give 134, 307 and
        // 480. An id the player does not own ends the list, and the pieces after it are not shown.
        if (results_.size() == kSlots || !equipment->isEquipmentExist(id)) break;
        const ModelEquipmentData& item = equipment->getEquipment(id);
        const ModelEquipmentRawData& row = item.getEquipmentRawData();
        const float x = 134 + 173 * float(results_.size());
        Label* name = label(item.getEquipmentName(), {.size = "size2"});
        name->setColor(row.getEquipmentColor());
        // Measured by the highest level among the heroes; a level equal to the required one is
        // enough.
        const bool isWearable = row.getRequireLevel() <= gameWorld()->getModelGeneral()->getHighestLevel();
        Label* condition = isWearable ? label("AppointView_CanWear", {.size = "size2", .colour = "green_1"})
                                      : label(TarroShare::getWearCondition(row.getRequireLevel()),
                                              {.size = "size2", .colour = "red_1"});
        add(brought_, {
                          {picture(TarroShare::getEquipmentImageFile(row.getId())), {{x, 176}}},
                          {fitWidth(name, 142), {{x, 112}}},
                          {fitWidth(condition, 142), {{x, 84}}},
                      });
        results_.push_back(id);
    }
    if (!results_.empty()) return;
    Label* const hint = label("AppointView_HowToBuy", {.size = "size2", .colour = "yellow_2"});
    // The ground is a child of the hint, behind it and 40 wider than its text, so both move
    // together.
    add(hint, listGround({hint->getContentSize().width + 40, 40}), {.from = Centre, .z = -1});
    add(brought_, hint, {.at = {480, 60}, .anchor = Centre}); // below the frames' silhouettes
}

std::vector<int> AppointView::getItemsToSell() const {
    std::vector<int> items;
    for (const int id : results_) {
        // results_ can be older than the equipment, for a piece may have left it by another way.
        // Such ids are passed over instead of being read.
        const ModelEquipmentData* item = gameWorld()->getModelEquipment()->getEquipmentList().find(id);
        // Depends on the order of the colours: those that rank above Green are left out and stay
        // with the player.
        if (item && item->getEquipmentRawData().getColor() <= equipment::Green) items.push_back(id);
    }
    return items;
}

void AppointView::clickDirectSellButton() {
    if (vipLevel() < equipment::kDealsVipLevel) return FlyWordView::showFlyWord("AppointView_dialog_tips1");
    const std::vector<int> items = getItemsToSell();
    if (items.empty()) return FlyWordView::showFlyWord("AppointView_NothingToSell");
    // Whoever has ticked the box sells at once. The emptiness was tested before, so no request
    // goes out without pieces.
    if (settings().getInt(tipSetting()) == kNever) return sendSellEquipmentRequest(items);

    int silver = 0;
    for (const int id : items)
        silver += gameWorld()->getModelEquipment()->getEquipment(id).getEquipmentRawData().getSellPrice();
    DialogueView* question =
        openDialog(text("AppointView_tips") + "\n" + TarroShare::getSellEquipmentInfo(silver), {480, 384});
    // The answer gets the very pieces whose silver was added up above, not those in results_,
    // which another deal may have replaced by then.
    question->setAnswer(this, &AppointView::sendSellEquipmentRequest, items);
    question->addButtonConfirm();
    SFCheckBox* never = SFCheckBox::checkBox("InheritView_CheckNever");
    never->setClickCallBack({this, &AppointView::keepAnswer});
    add(question->getForm()->getContainer(), never, {.at = {0, 122}, .from = DownCentre, .anchor = Centre});
}

// Stored as soon as the box is tapped, so it counts even if the question is closed without a sale.
// Unticking stores 0, and the question comes again.
void AppointView::keepAnswer(SFCheckBox* never) {
    settings().setInt(tipSetting(), never->getIsSelected() ? kNever : 0);
}

void AppointView::sendSellEquipmentRequest(std::vector<int> items) {
    SFGameSimulator::shared()->sendActionRequest(messages.sellGear, json::make(items));
}

void AppointView::receiveSale(SFActionEvent* event) {
    const int status = event->getStatus();
    if (!isRunning()) return;
    if (status != 0) return FlyWordView::showFlyWord(TarroShare::getFailSellInfo(status));
    FlyWordView::showFlyWord(TarroShare::getSuccessSellInfo(json::integer(event->getArgument(1))));
    // Clears the whole display, including pieces that were too good to be offered; these remain in
    // the equipment.
    showAppointInfo({});
}
