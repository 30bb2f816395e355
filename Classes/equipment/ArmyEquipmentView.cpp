#include "Classes/equipment/ArmyEquipmentView.h"

#include "Classes/equipment/EnhanceView.h"
#include "Classes/equipment/showEquipmentView.h"
#include "Classes/models/BetterGear.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/GearLevel.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFscalBoxNode.h"
#include "Classes/ui/Scenery.h"
#include "rules/EquipmentRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(ArmyEquipmentView);

namespace {

constexpr Point kHero{256, 20}, kStore{674, 20};
constexpr Size kStoreSize{272, 326}, kCell{120, 95};
constexpr size_t kInView = 6; // pieces of the store: more of them are scrolled
constexpr Size kSlot{84, 84};
constexpr float kWornScale = 0.69f; // of a picture in a slot

// The middles of the slots, by the type of what they hold.
constexpr Point kSlots[ModelEquipmentDefine::TYPE_COUNT] = {{56, 193},  {362, 193}, {133, 61},
                                                            {287, 325}, {286, 60},  {132, 325}};

constexpr uint8_t kLeft = 90; // opacity of what a lifted piece leaves behind

const ModelEquipmentModelData& gear() {
    return *gameWorld()->getModelEquipment();
}

bool canBeWorn(const ModelEquipmentData& item) {
    const int type = item.getEquipmentRawData().getType();
    return item.getPieceNum() == 0 && type >= 0 && type < ModelEquipmentDefine::TYPE_COUNT;
}

// "Attack +12, Critical -0.50%"
std::string tell(const ModelEquipmentData::Attributes& before, const ModelEquipmentData::Attributes& after) {
    std::string change;
    for (size_t i = 0; i < after.size(); ++i) {
        const double more = after[i] - before[i];
        if (more == 0) continue;
        if (!change.empty()) change += ", ";
        const bool isRate = i >= ModelEquipmentDefine::REFINE_ATT_CRITICAL;
        change += TarroShare::getRefineAttribute(int(i)) + "\u00a0" + // stays in its line
                  (isRate ? formatString("%+.2f%%", more / 100) : formatString("%+d", toInt(more)));
    }
    return change;
}

// What a finer piece would be worth once the smiths have done as much for it.
std::string tellPromise(const ModelEquipmentData& piece, const ModelEquipmentData& worn) {
    const int level = worn.getLevel();
    const int more = piece.getMainAttributeValue(level) - worn.getMainAttributeValue(level);
    return more > 0 ? "\n" + text("ArmyEquipmentView_Later", level, more) : "";
}

// The best ones shine.
Node* pictureOf(const ModelEquipmentData& item) {
    Node* shown = picture(TarroShare::getEquipmentImageFile(item.getRid()));
    shown->setCascadeOpacity(true);
    if (item.getEquipmentRawData().getColor() < equipment::Purple) return shown;
    Sprite* light = add(shown, Sprite::create(), {.from = Centre});
    light->setScale(1.25f);
    light->runAction(act::loop(Animation::create("purple_%d.png", 1, 30, 1.0f / 24)));
    return shown;
}

} // namespace

bool ArmyEquipmentView::init() {
    if (!Layer::init()) return false;
    add(this, Scenery::create("place_store.webp"));
    frames().loadSheet("purple.plist");
    heroes_ = add(this, HeroColumn::create({this, &ArmyEquipmentView::showHero}), HeroColumn::kPlace);
    add(this, panel("bg1.webp", {398, 136}), {.at = {264, 428}, .anchor = DownLeft});
    info_ = add(this,
                ArmyHeroInfo::create(ArmyHeroInfo::Wide,
                                     ArmyHeroInfo::All & ~(ArmyHeroInfo::Reborn | ArmyHeroInfo::Soldier |
                                                           ArmyHeroInfo::AttributeKey),
                                     {this, &ArmyEquipmentView::updateOtherInfo}),
                {.at = kHero, .anchor = DownLeft});
    store_ = add(this, panel("bg1.webp", kStoreSize), {.at = kStore, .anchor = DownLeft});

    add(this, button(kBlueButton, "ArmyEquipmentView_BtnEnhance", {this, &ArmyEquipmentView::openEnhance}),
        {.at = {674, 548}, .anchor = MiddleLeft});
    add(this, helpButton(1003), {.at = {916, 548}});
    add(this, panel("bg1.webp", {kStoreSize.width + 8, 124}), {.at = {kStore.x - 8, 518}, .anchor = UpLeft});
    name_ = label("");
    change_ = label("", {.size = "size10", .colour = "yellow_2", .box = {kStoreSize.width - 16, 84}});
    add(this, column({name_, change_}, 6), {.at = {676, 508}, .anchor = UpLeft});
    tooYoung_ = add(change_.get(), label("", {.size = "size10", .colour = "red_1"}),
                    {.from = UpLeft, .anchor = UpLeft}); // in its first line
    outlook_ = add(this, label("", {.size = "size0", .colour = "yellow_2", .box = {140, 0}}),
                   {.at = {676, 370}, .anchor = MiddleLeft});
    if ((trial_ = GearTrial::create())) {
        addChild(trial_);
        trial_->onTold({this, &ArmyEquipmentView::tellOutlook});
    }
    wearBest_ =
        add(this, button(kRedButton, "ArmyEquipmentView_WearBest", {this, &ArmyEquipmentView::wearBest}),
            {880, 371});
    wearBest_->setScale(0.8f);
    giveName(wearBest_, "wear the best");
    carrier_ = add(this, Carrier::create(), {.z = 2});
    boxes_ = add(this, Node::create(), {.z = 100});

    wornMark_ = picture("select_equip1.png");
    storeMark_ = picture("1select_role.png");
    press_ = CheckLongPress::checkWithTarget({this, &ArmyEquipmentView::showEquipmentInfo});
    addChild(press_);
    setTouchEnabled(true);

    notify_.addObserver({messages.heroes, messages.putOn, messages.takeOff}, this,
                        &ArmyEquipmentView::updateModel);
    notify_.addObserver(
        {messages.gear, messages.gearChanged, messages.gearGone, messages.moreGear, messages.heroChanged},
        this, &ArmyEquipmentView::refreshSoon);
    notify_.addObserver(messages.heroChanged, this, &ArmyEquipmentView::checkGuide);
    notify_.addObserver(LocalMessage::WearTheBest, this, &ArmyEquipmentView::wearBest);
    return true;
}

void ArmyEquipmentView::onEnter() {
    Layer::onEnter();
    heroes_->update();
    refresh();
    hooks::GuideMgr::triggerGuideEvent(lesson::GearOpened);
}

void ArmyEquipmentView::onExit() {
    stopDressing();
    letGo();
    Layer::onExit();
}

// --- what there is

void ArmyEquipmentView::updateModel(SFActionEvent* event) {
    constexpr int kArrow = 1800; // of the tutorial
    if (!isRunning()) return;    // what has changed shows when it enters
    if (event->getSourceMsgId() == messages.heroes) {
        heroes_->update();
        return refreshSoon();
    }
    refresh();
    if (!carrier_->isHolding()) flyHome();
    FlyWordView::showFlyWord(event);
    const std::string outcome = std::exchange(outcome_, "");
    if (event->getStatus() != 0) return stopDressing();
    if (!outcome.empty()) FlyWordView::showFlyWord(outcome);
    if (event->getSourceMsgId() != messages.putOn) return;
    if (dressing_ != kNone) scheduleOnce({this, &ArmyEquipmentView::wearNext}, 0.1f);
    scenes()->getCurrentScene()->removeChildByTag(kArrow);
    hooks::GuideMgr::triggerGuideEvent(lesson::Mounted);
}

void ArmyEquipmentView::checkGuide(SFActionEvent* event) {
    const Json::Value& armour = json::at(json::at(event->getArgument(1), "ee"), 1);
    if (armour.isInt() && armour != kNone) hooks::GuideMgr::triggerGuideEvent(lesson::ArmourPutOn);
}

void ArmyEquipmentView::refreshSoon() {
    scheduleOnce({this, &ArmyEquipmentView::refresh}, 0);
}

void ArmyEquipmentView::refresh() {
    updateEquipment();
    markBetter();
    slots_ = nullptr;
    info_->removeAllChildren();
    if (heroes_->getHero() > 0) info_->updateHeroInfoById(heroes_->getHero());
    Node* const left = getPicture(getHeld()); // on its way to or from him it may be nowhere for a moment
    if (left && carrier_->isInTheAir()) left->setOpacity(kLeft);
    if (!slots_ || (!left && carrier_->isHolding())) letGo();
    mark(marked_);
}

void ArmyEquipmentView::showHero() {
    stopDressing();
    letGo(); // it was meant for the other one
    refresh();
}

void ArmyEquipmentView::updateOtherInfo() {
    const Size size = picture("bg_equip.png")->getContentSize();
    slots_ = Node::create();
    slots_->setContentSize(size);
    add(info_, slots_.get(), {.at = {0, 12}, .from = DownCentre, .anchor = DownCentre});
    for (const Point slot : kSlots) add(slots_, panel("bg1.webp", kSlot), {slot}); // shows through
    add(slots_, picture("bg_equip.png"), {.from = Centre});

    const std::vector<int>& worn = hero().getEquip();
    for (size_t slot = 0; slot < std::min(worn.size(), std::size(kSlots)); ++slot) {
        const ModelEquipmentData* item = gear().getEquipmentList().find(worn[slot]);
        if (!item) {
            add(slots_, shadowOf(slot), {kSlots[slot]})->setScale(kWornScale);
            continue;
        }
        Sprite* const piece = add(slots_, picture(TarroShare::getEquipmentImageFile(item->getRid())),
                                  {.at = kSlots[slot], .tag = item->getId()});
        piece->setScale(kWornScale);
        piece->setCascadeOpacity(true);
        addLevel(piece, item->getLevel());
        giveName(piece, "worn piece");
    }
}

void ArmyEquipmentView::updateEquipment() {
    auto items = gear().getEquipListCanUse();
    std::erase_if(items, [](const ModelEquipmentData& item) { return !canBeWorn(item); });
    if (roll_ && std::ranges::equal(items, stored_, {}, &ModelEquipmentData::getId)) return;
    const Point place = roll_ ? roll_->getRollPosition() : Point{0, kStoreSize.height};
    const Ref<SFRoll> before = roll_;
    if (before) before->removeFromParent(false); // the lights of the best ones go on
    roll_ = SFRoll::rollWithViewSize({kStoreSize.width, kStoreSize.height - 8});
    roll_->setCellSize(kCell);
    roll_->setGivesThings(true);
    stored_.clear();
    for (const ModelEquipmentData& item : items) {
        Ref<Node> shown = before ? before->getNode(item.getId()) : nullptr;
        if (!shown) giveName(shown = pictureOf(item), "piece");
        roll_->addNode(shown, 0, item.getId());
        stored_.push_back(item.getId());
    }
    roll_->setRollPosition(place);
    add(store_, roll_.get(), {.at = {0, 4}, .anchor = DownLeft});
}

void ArmyEquipmentView::markBetter() { // than what this hero wears
    enum { kBetter = 7, kGain };
    for (const int item : stored_) {
        Node* const shown = roll_->getNode(item);
        const ModelEquipmentData& piece = gear().getEquipment(item);
        for (const int tag : {kBetter, kGain}) shown->removeChildByTag(tag);
        const int type = piece.getEquipmentRawData().getType();
        const bool isBetter = isBetterFor(hero(), piece); // also by what else it has
        const int gain = getGainFor(hero(), piece);
        if (waitsForHim(item))
            addLock(shown, piece.getEquipmentRawData().getRequireLevel(), kGain);
        else if (isOfUse(hero(), ModelEquipmentDefine::getMainAttribute(type)) && (gain > 0 || !isBetter))
            addGain(shown, gain, kGain, isBetter);
        else if (!isBetter)
            addNoUse(shown, kGain);
        if (isBetter)
            add(shown, picture("arrow_up_news.png"),
                {.at = {-18, -18}, .from = UpRight, .tag = kBetter, .z = 2});
    }
    setLook(wearBest_, kRedButton, findBetter() != kNone);
}

int ArmyEquipmentView::findBetter() const {
    const auto found = std::ranges::find_if( // the best come first
        stored_, [this](int item) { return isBetterFor(hero(), gear().getEquipment(item)); });
    return found == stored_.end() ? kNone : *found;
}

void ArmyEquipmentView::wearBest() {
    if (putOn_.isAwaited() || carrier_->isHolding()) return;
    if (findBetter() == kNone) return FlyWordView::showFlyWord(tellWhyNone());
    dressing_ = kNone;
    wearNext();
}

// What lies there and looks better may still be nothing for him.
std::string ArmyEquipmentView::tellWhyNone() const {
    for (const int item : stored_) {
        const ModelEquipmentData& piece = gear().getEquipment(item);
        const ModelEquipmentRawData& row = piece.getEquipmentRawData();
        const ModelEquipmentData* const worn = getWorn(row.getType());
        if (waitsForHim(item))
            return text("ArmyEquipmentView_TooYoung", row.getName(), row.getRequireLevel());
        if (isOldEnough(item) && worn &&
            piece.getMainAttributeValue(worn->getLevel()) > worn->getMainAttributeValue(worn->getLevel()))
            return text("ArmyEquipmentView_Unforged", row.getName());
        if (isOldEnough(item) && getGainFor(hero(), piece) > 0)
            return text("ArmyEquipmentView_Plainer", row.getName());
    }
    return text("ArmyEquipmentView_WearsBest");
}

void ArmyEquipmentView::wearNext() {
    const int item = findBetter();
    if (item == kNone || item == dressing_) return;
    dressing_ = item;
    outcome_ = "";
    requestMount(heroes_->getHero(), item);
}

void ArmyEquipmentView::stopDressing() {
    unschedule({this, &ArmyEquipmentView::wearNext});
    dressing_ = kNone;
}

// --- the piece that was touched last

Node* ArmyEquipmentView::getPicture(int item) const {
    if (item == kNone) return nullptr;
    return isWorn(item) ? slots_->getChildByTag(item) : roll_->getNode(item);
}

int ArmyEquipmentView::getItemUnder(const Touch* touch) const {
    const auto isUnder = [&](const Node* picture) { return !picture->isHidden() && picture->holds(touch); };
    if (store_->holds(touch)) {
        for (const int item : stored_) {
            if (isUnder(roll_->getNode(item))) return item;
        }
    }
    for (const Ref<Node>& child : slots_ ? slots_->getChildren() : std::vector<Ref<Node>>()) {
        if (child->getTag() != Node::kNoTag && isUnder(child)) return child->getTag();
    }
    return kNone;
}

void ArmyEquipmentView::mark(int item) {
    Node* const shown = getPicture(item);
    marked_ = item;
    wornMark_->removeFromParent();
    storeMark_->removeFromParent();
    name_->setString("");
    tooYoung_->setString("");
    const bool isBestWorn = !stored_.empty() && findBetter() == kNone;
    change_->setString(isBestWorn ? tellWhyNone() : text("ArmyEquipmentView_Tips"));
    if (trial_) trial_->tryOn(item);
    tellOutlook();
    if (!shown || !slots_) return;
    if (isWorn(item))
        add(slots_, wornMark_.get(), {.at = shown->getPosition()});
    else
        add(shown, storeMark_.get(), {.from = Centre, .z = 1});

    const ModelEquipmentRawData& row = gear().getEquipment(item).getEquipmentRawData();
    name_->setString(row.getName() + " " +
                     text("ArmyTrainningModeChoice_Xlevel", gear().getEquipment(item).getLevel()));
    name_->setColor(row.getEquipmentColor());
    if (isWorn(item)) return change_->setString(tell({}, gear().getEquipment(item).getAttributes()));
    if (isOldEnough(item)) return change_->setString(tellChange(item));
    tooYoung_->setString(TarroShare::getWearCondition(row.getRequireLevel()));
    change_->setString("\n" + tellChange(item));
}

// How often they win the next battle as they are, and beside each of them, how much more often with it on
// him.
void ArmyEquipmentView::tellOutlook() {
    constexpr int kChance = 8, kLuck = 1;
    const int now = trial_ ? trial_->getChance() : -1;
    outlook_->setString(now < 0 ? "" : text("ArmyEquipmentView_Outlook", now));
    for (const Ref<Node>& row : heroes_->getGrids()) {
        row->removeChildByTag(kChance);
        const int chance = now < 0 ? -1 : trial_->getChance(row->getTag()), more = chance - now;
        if (chance < 0 || std::abs(more) <= kLuck) continue;
        add(row,
            label(formatString("%+d%%", more), {.size = "size0", .colour = more > 0 ? "green" : "red_1"}),
            {.at = {-14, 8}, .from = DownRight, .anchor = DownRight, .tag = kChance, .z = 3});
    }
}

const ModelHero& ArmyEquipmentView::hero() const {
    return gameWorld()->getModelGeneral()->getActiveHero(heroes_->getHero());
}

bool ArmyEquipmentView::isOldEnough(int item) const {
    return hero().getHeroLv() >= gear().getEquipment(item).getEquipmentRawData().getRequireLevel();
}

// It will be of use to him, once he is old enough.
bool ArmyEquipmentView::waitsForHim(int item) const {
    const ModelEquipmentData& piece = gear().getEquipment(item);
    const int use = ModelEquipmentDefine::getMainAttribute(piece.getEquipmentRawData().getType());
    return !isOldEnough(item) && isOfUse(hero(), use) && getGainFor(hero(), piece) > 0;
}

const ModelEquipmentData* ArmyEquipmentView::getWorn(int type) const {
    const std::vector<int>& worn = hero().getEquip();
    return size_t(type) < worn.size() ? gear().getEquipmentList().find(worn[size_t(type)]) : nullptr;
}

// What becomes of the hero when the piece changes its place.
std::string ArmyEquipmentView::tellChange(int item) const {
    const ModelEquipmentData& piece = gear().getEquipment(item);
    if (isWorn(item)) return tell(piece.getAttributes(), {});
    const ModelEquipmentData* const worn = getWorn(piece.getEquipmentRawData().getType());
    if (!worn) return tell({}, piece.getAttributes());
    const int level = piece.getLevelInsteadOf(*worn);
    const std::string change = tell(worn->getAttributes(), piece.getAttributes(level));
    if (level != piece.getLevel()) return text("ArmyEquipmentView_TakesOver", level, change);
    if (level < worn->getLevel())
        return text("ArmyEquipmentView_StaysAt", level, change) + tellPromise(piece, *worn);
    return change.empty() ? change : text("ArmyEquipmentView_Change", change); // not all that it has
}

// --- the finger that holds one

void ArmyEquipmentView::registerWithTouchDispatcher() {
    touches().addList(this, kWidgetPriority, 3, false); // ahead of the store's own scrolling
}

bool ArmyEquipmentView::ccTouchBegan(Touch* touch) {
    const int item = getItemUnder(touch);
    if (carrier_->isHolding() || item == kNone || !slots_) return false; // or nobody could wear it
    letGo();
    carrier_->take(touch, item);
    markedBefore_ = marked_;
    mark(item);
    press_->Pressed();
    return true;
}

// The store is scrolled from its pieces too. Who has read about one first wants to have it.
bool ArmyEquipmentView::isPulledOut(const Touch* touch) {
    const bool isWanted = isWorn(getHeld()) || !boxes_->getChildren().empty();
    const Carrier::State before = carrier_->getState();
    const bool isPulled =
        carrier_->isPulledOut(touch, isWanted ? nullptr : store_.get(), stored_.size() > kInView);
    if (carrier_->getState() == Carrier::Scrolling && before != Carrier::Scrolling) {
        press_->Unpress();
        mark(markedBefore_);
    }
    return isPulled;
}

void ArmyEquipmentView::ccTouchMoved(Touch* touch) {
    if (!carrier_->isHeldBy(touch)) return;
    if (isPulledOut(touch)) {
        const int item = getHeld();
        press_->Unpress();
        boxes_->removeAllChildren();
        if (marked_ != item) mark(item);
        lift(item, toLocal(touch));
        const Rect place = getLanding();
        landing_ = add(this, panel("select_equip_bg.png", {place.size.width + 12, place.size.height + 12}),
                       {.at = place.centre(), .z = 1});
        landing_->setVisible(isWorn(item) || isOldEnough(item));
    }
    if (!carrier_->isInTheAir()) return;
    carrier_->setPosition(toLocal(touch));
    landing_->setOpacity(getLandingArea()->holds(touch) ? 255 : 120);
}

void ArmyEquipmentView::ccTouchEnded(Touch* touch) {
    if (!carrier_->isHeldBy(touch)) return;
    if (!boxes_->getChildren().empty()) return letGo(); // he has read about it
    const int item = getHeld();
    const Carrier::End end = carrier_->finish(touch);
    if (end == Carrier::Dropped) {
        std::exchange(landing_, nullptr)->removeFromParent();
        return getLandingArea()->holds(touch) ? request() : flyHome();
    }
    // Who has read what a piece would change for this hero means it with another tap, however late.
    const std::pair now(heroes_->getHero(), end == Carrier::Tapped && !isWorn(item) ? item : kNone);
    const bool isMeant = std::exchange(read_, now) == now && now.second != kNone;
    letGo();
    if (end != Carrier::TappedTwice && !isMeant) return;
    lift(item, placeOf(item));
    request();
}

void ArmyEquipmentView::ccTouchCancelled(Touch* touch) {
    if (!carrier_->isHeldBy(touch)) return;
    letGo();
    mark(markedBefore_);
}

// --- the way of a piece

// Where its picture stands. What has been scrolled away in the store lies at its edge.
Point ArmyEquipmentView::placeOf(int item) const {
    const Point place = toLocal(getPicture(item)->getWorldBox().centre());
    if (isWorn(item)) return place;
    return {place.x, std::clamp(place.y, kStore.y, kStore.y + kStoreSize.height)};
}

Node* ArmyEquipmentView::getLandingArea() const {
    return isWorn(getHeld()) ? store_ : slots_;
}

// Where the piece that is held may go: the whole store, or its slot.
Rect ArmyEquipmentView::getLanding() const {
    if (isWorn(getHeld())) return {kStore, kStoreSize};
    const int type = gear().getEquipment(getHeld()).getEquipmentRawData().getType();
    return {toLocal(slots_->toWorld(kSlots[type])) - Point{kSlot.width / 2, kSlot.height / 2}, kSlot};
}

// What it leaves behind shows where it came from.
void ArmyEquipmentView::lift(int item, Point finger) {
    Node* const left = getPicture(item);
    left->setOpacity(kLeft);
    Node* const shown = picture(TarroShare::getEquipmentImageFile(gear().getEquipment(item).getRid()));
    shown->setScale(left->getScale());
    carrier_->lift(item, shown, placeOf(item), finger);
}

// Put on, it waits in its slot for the server's answer; taken off, where it is.
void ArmyEquipmentView::request() {
    const int hero = heroes_->getHero(), item = getHeld();
    outcome_ = tellChange(item);
    stopDressing();
    if (isWorn(item)) {
        requsetUnmount(hero, item);
        return carrier_->land(carrier_->getPosition(), Carrier::kScale);
    }
    requestMount(hero, item);
    carrier_->land(getLanding().centre(), kWornScale);
}

// To wherever it belongs now.
void ArmyEquipmentView::flyHome() {
    const Node* const home = getPicture(getHeld());
    if (!home || !carrier_->isInTheAir()) return letGo();
    carrier_->land(placeOf(getHeld()), home->getScale(), {this, &ArmyEquipmentView::letGo});
}

void ArmyEquipmentView::letGo() {
    press_->Unpress();
    boxes_->removeAllChildren();
    if (const Ref<Node> landing = std::exchange(landing_, nullptr)) landing->removeFromParent();
    const int item = getHeld();
    carrier_->letGo();
    if (Node* const left = getPicture(item)) left->setOpacity(255);
}

void ArmyEquipmentView::requestMount(int hero, int item) {
    putOn_.ask({this, &ArmyEquipmentView::flyHome}, messages.putOn, hero, item);
}

void ArmyEquipmentView::requsetUnmount(int hero, int item) {
    takenOff_.ask({this, &ArmyEquipmentView::flyHome}, messages.takeOff, hero, item);
}

// --- all about one

void ArmyEquipmentView::showEquipmentInfo() {
    const int item = getHeld();
    if (!gear().isEquipmentExist(item)) return;
    const Node* const beside = isWorn(item) ? getPicture(item) : store_.get();
    std::vector<Node*> boxes = {showEquipmentInfoById(item)};
    const ModelEquipmentData* const worn = getWorn(gear().getEquipment(item).getEquipmentRawData().getType());
    if (worn && !isWorn(item)) boxes.push_back(showEquipmentInfoById(worn->getId()));
    Node* all = column(boxes, 6);
    const Rect box{toLocal(beside->getWorldBox().origin), beside->getWorldBox().size};
    const float width = all->getContentSize().width, half = all->getContentSize().height / 2;
    const bool isLeft = box.left() >= width + 10;
    add(boxes_, all,
        {.at = {isLeft ? box.left() - 6 : box.right() + 6,
                std::clamp(box.centre().y, half + 4, kWindowHeight - half - 4)},
         .anchor = isLeft ? MiddleRight : MiddleLeft});
}

Node* ArmyEquipmentView::showEquipmentInfoById(int item) {
    const ModelEquipmentData& piece = gear().getEquipment(item);
    Node* page = showEquipmentView::getPage(piece, piece.isInStore() ? "" : "ArmyEquipmentView_CurEquipment");
    const Size size = page->getContentSize();
    Node* box = SFscalBoxNode::create({size.width + 52, size.height + 40});
    add(box, page, {.from = Centre, .anchor = Centre});
    return box;
}

void ArmyEquipmentView::openEnhance() {
    const int hero = heroes_->getHero(); // this may close with its window
    for (Node* around = getParent(); around; around = around->getParent()) {
        auto* const window = dynamic_cast<CCWinForm*>(around);
        if (!window || !window->isWindow()) continue; // the tabs are a part of theirs
        window->closeCCWinForm();
        break;
    }
    EnhanceView::open(EnhanceView::Strengthen, hero);
}
