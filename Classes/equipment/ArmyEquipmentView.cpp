/*
 * Lets the player move pieces of gear between the store and the chosen hero, and shows what each
 * move would change. A touch gives the piece to the carrier; a drop on the right area, a double
 * tap, or a second tap on a piece already read about ends in request(). The server's answer comes
 * back through updateModel(), which rebuilds the pictures with refresh() and lets the waiting
 * piece fly to where it now belongs. The slots live only as long as the hero's info panel, so
 * refresh() makes both anew and then puts back the mark and the fading of a lifted piece.
 */
#include "Classes/equipment/ArmyEquipmentView.h"

#include "Classes/equipment/EnhanceView.h"
#include "Classes/equipment/Fitting.h"
#include "Classes/equipment/showEquipmentView.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFscalBoxNode.h"
#include "Classes/ui/Scenery.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(ArmyEquipmentView);

namespace {

constexpr Point kHero{256, 20}, kStore{674, 20};
constexpr float kSlotsUp = 12; // on the panel about the hero
constexpr uint8_t kLeft = 90;  // opacity of what a lifted piece leaves behind
// The words begin at x 684, 10 right of the store's edge at 674, so 16 less in width leaves 6 free
// on the other side.
constexpr Size kChange{GearStore::kSize.width - 16, 84};

const ModelEquipmentModelData& gear() {
    return *gameWorld()->getModelEquipment();
}

} // namespace

bool ArmyEquipmentView::init() {
    if (!Layer::init()) return false;
    add(this, Scenery::create("place_store.webp"));
    heroes_ = add(this, HeroColumn::create({this, &ArmyEquipmentView::showHero}), HeroColumn::kPlace);
    giveName(heroes_, "heroes to dress");
    add(this, panel("bg1.webp", {398, 136}), {.at = {264, 428}, .anchor = DownLeft});
    addFigure();
    // Its callback, updateOtherInfo(), is what fills slots_. refresh() counts on that happening
    // while the panel is being updated.
    info_ = add(this,
                ArmyHeroInfo::create(ArmyHeroInfo::Wide,
                                     ArmyHeroInfo::All & ~(ArmyHeroInfo::Reborn | ArmyHeroInfo::Soldier |
                                                           ArmyHeroInfo::AttributeKey),
                                     {this, &ArmyEquipmentView::updateOtherInfo}),
                {.at = kHero, .anchor = DownLeft});
    store_ = add(this, GearStore::create(), {.at = kStore, .anchor = DownLeft});

    add(this, button(kBlueButton, "ArmyEquipmentView_BtnEnhance", {this, &ArmyEquipmentView::openEnhance}),
        {.at = {674, 548}, .anchor = MiddleLeft});
    add(this, helpButton(1003), {.at = {916, 548}});
    add(this, panel("bg1.webp", {GearStore::kSize.width, 124}), {.at = {kStore.x, 518}, .anchor = UpLeft});
    name_ = label("");
    change_ = label("", {.size = "size10", .colour = "yellow_2", .box = kChange});
    add(this, column({name_, change_}, 6), {.at = {684, 508}, .anchor = UpLeft});
    // As a child of change_ it moves and shrinks with it, which is why showChange() sets its place
    // again.
    tooYoung_ = add(change_.get(), label("", {.size = "size10", .colour = "red_1"}),
                    {.from = UpLeft, .anchor = UpLeft}); // in its first line
    outlook_ = add(this, label("", {.size = "size16px", .colour = "yellow_2", .box = {140, 0}}),
                   {.at = {676, 370}, .anchor = MiddleLeft});
    // There may be no trial; whatever uses trial_ asks for it first. With one, the outlook is told
    // again whenever it has news.
    if ((trial_ = GearTrial::create())) {
        addChild(trial_);
        trial_->onTold({this, &ArmyEquipmentView::tellOutlook});
    }
    wearBest_ =
        add(this, button(kRedButton, "ArmyEquipmentView_WearBest", {this, &ArmyEquipmentView::wearBest}),
            {880, 371});
    wearBest_->setScale(0.8f);
    giveName(wearBest_, "wear the best");
    // It shares its place with wearBest_, and offerBest() decides which of the two is seen.
    dressAll_ =
        add(this, button(kRedButton, "ArmyEquipmentView_AllHeroes", {this, &ArmyEquipmentView::dressAll}),
            {880, 371});
    dressAll_->setScale(0.8f);
    giveName(dressAll_, "dress all");
    dresser_ = GearDresser::create({this, &ArmyEquipmentView::refreshSoon});
    addChild(dresser_.get());
    carrier_ = add(this, Carrier::create(), {.z = 2});
    // More than a layer for boxes: as long as it has children the player is reading about a piece,
    // and isPulledOut() and ccTouchEnded() act on that.
    boxes_ = add(this, Node::create(), {.z = 100});

    // The two marks have no parent yet. mark() hangs one of them on the touched piece and takes it
    // off again.
    wornMark_ = picture("select_equip1.png");
    storeMark_ = picture("1select_role.png");
    press_ = CheckLongPress::checkWithTarget({this, &ArmyEquipmentView::showEquipmentInfo});
    addChild(press_);
    setTouchEnabled(true);

    notify_.addObserver({messages.heroes, messages.putOn, messages.takeOff}, this,
                        &ArmyEquipmentView::updateModel);
    notify_.addObserver(ModelEquipmentModelData::kNews, this, &ArmyEquipmentView::refreshSoon);
    notify_.addObserver(messages.heroChanged, this, &ArmyEquipmentView::refreshSoon);
    notify_.addObserver(messages.heroChanged, this, &ArmyEquipmentView::checkGuide);
    notify_.addObserver(LocalMessage::WearTheBest, this, &ArmyEquipmentView::wearBest);
    return true;
}

// He reads at once what the piece would change.
void ArmyEquipmentView::beginWith(int hero, int piece) {
    heroes_->beginWith(hero);
    // Only remembered here. The refresh() in onEnter() ends with mark(marked_), and by then the
    // pictures exist.
    marked_ = piece > 0 ? piece : kNone;
}

// Behind the slots.
void ArmyEquipmentView::addFigure() {
    constexpr float kFigure = 0.86f;
    Node* const board =
        add(this, picture("bg_equip.png"), {.at = {kHero.x, kHero.y + kSlotsUp}, .anchor = DownLeft});
    figure_ = add(board, HeroFigure::create(), {.at = {0, 12}, .from = DownCentre, .anchor = DownCentre});
    figure_->setScale(kFigure);
}

void ArmyEquipmentView::onEnter() {
    Layer::onEnter();
    // updateModel() ignores what comes while the screen isn't running, so the heroes and the gear
    // are read afresh on entering.
    heroes_->update();
    refresh();
    hooks::GuideMgr::triggerGuideEvent(lesson::GearOpened);
}

void ArmyEquipmentView::onExit() {
    // Otherwise an open box, the landing frame or a faded picture would still be there at the next
    // entry.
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
    // At once, not soon: flyHome() below needs the new pictures to find where the piece belongs
    // after this answer.
    refresh();
    // While the answer was awaited the finger may have taken another piece, and that one must stay
    // in the hand.
    if (!carrier_->isHolding()) flyHome();
    FlyWordView::showFlyWord(event);
    // A refused order changes nothing, so its words are dropped before a later answer could show
    // them.
    if (event->getStatus() != 0) return asked_.outcome.clear();
    // If piece 40 was to be put on and the answer is about another one, 40 is still in the store:
    // false against true, and the words wait. Once 40 is worn they are shown, and the exchange
    // empties them so that they appear a single time.
    const bool isSo = isWorn(asked_.piece) == asked_.isPutOn; // else an order of the dresser's is answered
    if (isSo && !asked_.outcome.empty()) FlyWordView::showFlyWord(std::exchange(asked_.outcome, ""));
    if (event->getSourceMsgId() != messages.putOn) return;
    scenes()->getCurrentScene()->removeChildByTag(kArrow);
    hooks::GuideMgr::triggerGuideEvent(lesson::Mounted);
}

void ArmyEquipmentView::checkGuide(SFActionEvent* event) {
    const Json::Value& armour = json::at(json::at(event->getArgument(1), "ee"), 1);
    // A value that isn't a whole number, or is kNone, means that no armour is worn, and the guide
    // isn't told.
    if (armour.isInt() && armour != kNone) hooks::GuideMgr::triggerGuideEvent(lesson::ArmourPutOn);
}

void ArmyEquipmentView::refreshSoon() {
    // Put off with a delay of 0, so that whoever sends the news is done before the pictures are
    // replaced.
    scheduleOnce({this, &ArmyEquipmentView::refresh}, 0);
}

void ArmyEquipmentView::refresh() {
    // The store comes first, because offerBest() chooses from the pieces it shows.
    store_->show(hero());
    offerBest();
    // The old slots go with the children of info_. The update below makes new ones; without a hero
    // there is none, slots_ stays null and ccTouchBegan() refuses touches.
    slots_ = nullptr;
    figure_->show(heroes_->getHero());
    info_->removeAllChildren();
    if (heroes_->getHero() > 0) info_->updateHeroInfoById(heroes_->getHero());
    Node* const left = getPicture(getHeld()); // on its way to or from him it may be nowhere for a moment
    // The picture is new and fully opaque, so the trace of a lifted piece must be faded once more.
    if (left && carrier_->isInTheAir()) left->setOpacity(kLeft);
    // A piece that has vanished under the finger, or has no hero left to go to, can't be carried
    // on.
    if (!slots_ || (!left && carrier_->isHolding())) letGo();
    mark(marked_);
}

void ArmyEquipmentView::showHero() {
    FlyWordView::turnPage(); // what all of them wear now would lie over him
    letGo();                 // it was meant for the other one
    refresh();
}

void ArmyEquipmentView::updateOtherInfo() {
    slots_ = HeroSlots::create(hero());
    add(info_, slots_.get(), {.at = {0, kSlotsUp}, .from = DownCentre, .anchor = DownCentre});
}

void ArmyEquipmentView::wearBest() {
    // Checked here as well as by the look of the button, since LocalMessage::WearTheBest also
    // leads here.
    if (putOn_.isAwaited() || carrier_->isHolding()) return;
    if (findBetter() == kNone)
        return FlyWordView::showFlyWord(fitting::tellWhyNone(hero(), store_->getPieces()));
    dresser_->dress(heroes_->getHero());
    offerBest();
}

void ArmyEquipmentView::dressAll() {
    if (putOn_.isAwaited() || carrier_->isHolding()) return;
    dresser_->dressAll();
    offerBest();
}

// For him, and then in the same place for all others.
void ArmyEquipmentView::offerBest() {
    // While the dresser works both buttons are dull and neither changes place with the other.
    // After that there are three cases: something better for this hero lights wearBest_; nothing
    // for him but a move for somebody shows dressAll_; nothing at all leaves wearBest_ dull.
    const bool isBusy = dresser_->isBusy();
    setLook(dressAll_, kRedButton, !isBusy);
    if (isBusy) return setLook(wearBest_, kRedButton, false);
    const bool isBestWorn = findBetter() == kNone, isForAll = isBestWorn && findGearMove();
    setLook(wearBest_, kRedButton, !isBestWorn);
    wearBest_->setVisible(!isForAll);
    dressAll_->setVisible(isForAll);
}

int ArmyEquipmentView::findBetter() const {
    return fitting::findBetter(hero(), store_->getPieces());
}

// --- the piece that was touched last

Node* ArmyEquipmentView::getPicture(int item) const {
    if (item == kNone) return nullptr;
    // The answer may be null even for a real piece, if it is in neither place at the moment;
    // callers that can meet this check it.
    return isWorn(item) ? slots_->getPicture(item) : store_->getPicture(item);
}

int ArmyEquipmentView::getItemUnder(const Touch* touch) const {
    const int stored = store_->getPieceUnder(touch);
    // The slots are asked only when the store has nothing under the finger; without slots the
    // answer is kNone.
    return stored != kNone || !slots_ ? stored : slots_->getPieceUnder(touch);
}

void ArmyEquipmentView::mark(int item) {
    Node* const shown = getPicture(item);
    // Kept even when the piece has no picture now, so a later refresh() can mark it again.
    marked_ = item;
    wornMark_->removeFromParent();
    storeMark_->removeFromParent();
    name_->setString("");
    tooYoung_->setString("");
    const std::vector<int>& stored = store_->getPieces();
    const bool isBestWorn = !stored.empty() && findBetter() == kNone;
    // What is read when no piece is marked. It is replaced below if one is shown.
    showChange(isBestWorn ? fitting::tellWhyNone(hero(), stored) : text("ArmyEquipmentView_Tips"));
    if (trial_) trial_->tryOn(shown ? item : kNone); // or he would read of a piece that he doesn't see
    tellOutlook();
    if (!shown || !slots_) return;
    if (isWorn(item))
        add(slots_, wornMark_.get(), {.at = shown->getPosition()});
    else
        add(shown, storeMark_.get(), {.from = Centre, .z = 1});

    const ModelEquipmentData& piece = gear().getEquipment(item);
    const ModelEquipmentRawData& row = piece.getEquipmentRawData();
    name_->setString(row.getName() + " " + text("ArmyTrainningModeChoice_Xlevel", piece.getLevel()));
    name_->setColor(row.getEquipmentColor());
    if (isWorn(item)) return showChange(fitting::tellAll(piece));
    const std::string change = fitting::tellChange(hero(), piece);
    if (fitting::isOldEnough(hero(), piece)) return showChange(change);
    tooYoung_->setString(TarroShare::getWearCondition(row.getRequireLevel()));
    // The empty first line is where tooYoung_ stands in red.
    showChange("\n" + change);
}

// Many words become smaller, so that all of them stay in their box.
void ArmyEquipmentView::showChange(const std::string& words) {
    setWords(change_, words, kChange);
    // If the words were shrunk to 0.8, the box becomes 1.25 times as large, 105 high instead of
    // 84, and at that scale it again covers 84 on the screen.
    change_->setBox(kChange * (1 / change_->getScale())); // they begin at its upper edge
    tooYoung_->setPosition(0, change_->getContentSize().height);
}

// How often they win the next battle as they are; and with it on him, beside each whom it would help, and
// beside the chosen one also when it wouldn't.
void ArmyEquipmentView::tellOutlook() {
    constexpr int kChance = 8;
    constexpr float kBesideFace = 116;
    const bool isKnown = trial_ && trial_->getChance() >= 0;
    const std::string now = isKnown ? trial_->tellNow() : "";
    outlook_->setString(now.empty() ? "" : text("ArmyEquipmentView_Outlook", now));
    for (const Ref<Node>& row : heroes_->getGrids()) {
        // The rows outlive this call, so the former label goes first or the two would lie on each
        // other.
        row->removeChildByTag(kChance);
        // A row's tag is its hero. A chance below 0 is not known yet and counts as no gain, so
        // nothing is written there.
        const int hero = row->getTag(),
                  gain = isKnown && trial_->getChance(hero) >= 0 ? trial_->getGain(hero) : 0;
        const bool isBetter = gain > 0, isWorse = gain < 0 && hero == heroes_->getHero();
        // Called with false too, which gives back the room once there is nothing to tell.
        static_cast<EnahceHeroCell*>(row.get())->makeRoom(isBetter || isWorse);
        if (!isBetter && !isWorse) continue;
        add(row,
            fitWidth(label(trial_->tellThen(hero), {.size = "size0", .colour = isBetter ? "green" : "red_1"}),
                     kBesideFace),
            {.at = {-14, 8}, .from = DownRight, .anchor = DownRight, .tag = kChance, .z = 3});
    }
}

const ModelHero& ArmyEquipmentView::hero() const {
    return gameWorld()->getModelGeneral()->getActiveHero(heroes_->getHero());
}

// --- the finger that holds one

void ArmyEquipmentView::registerWithTouchDispatcher() {
    touches().addList(this, kWidgetPriority, 3, false); // ahead of the store's own scrolling
}

bool ArmyEquipmentView::ccTouchBegan(Touch* touch) {
    const int item = getItemUnder(touch);
    if (carrier_->isHolding() || item == kNone || !slots_) return false; // or nobody could wear it
    // Ends the way of an earlier piece that still waits for its answer or is flying home.
    letGo();
    carrier_->take(touch, item);
    // Must come before mark(), which overwrites marked_. Scrolling and a cancelled touch put this
    // one back.
    markedBefore_ = marked_;
    mark(item);
    press_->Pressed();
    return true;
}

// The store is scrolled from its pieces too. Who has read about one first wants to have it.
bool ArmyEquipmentView::isPulledOut(const Touch* touch) {
    const bool isWanted = isWorn(getHeld()) || !boxes_->getChildren().empty();
    const Carrier::State before = carrier_->getState();
    // For a worn piece, or one that has been read about, no store is handed over, so the movement
    // is not taken for scrolling it.
    const bool isPulled = carrier_->isPulledOut(touch, isWanted ? nullptr : store_.get(), store_->isLong());
    // True just in the move that turns into scrolling: the touch wasn't meant for the piece, so
    // the long press ends and the former mark returns.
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
        // 6 wider than the landing place on each side.
        landing_ = add(this, panel("select_equip_bg.png", {place.size.width + 12, place.size.height + 12}),
                       {.at = place.centre(), .z = 1});
        // A hero too young for the piece sees no frame; taking off needs no such condition.
        landing_->setVisible(isWorn(item) || fitting::isOldEnough(hero(), gear().getEquipment(item)));
    }
    if (!carrier_->isInTheAir()) return;
    carrier_->setPosition(toLocal(touch));
    landing_->setOpacity(getLandingArea()->holds(touch) ? 255 : 120);
}

void ArmyEquipmentView::ccTouchEnded(Touch* touch) {
    if (!carrier_->isHeldBy(touch)) return;
    if (!boxes_->getChildren().empty()) return letGo(); // he has read about it
    // Read before the carrier finishes and letGo() forgets the piece.
    const int item = getHeld();
    const Carrier::End end = carrier_->finish(touch);
    if (end == Carrier::Dropped) {
        std::exchange(landing_, nullptr)->removeFromParent();
        return getLandingArea()->holds(touch) ? request() : flyHome();
    }
    // Who has read what a piece would change for this hero means it with another tap, however late.
    const std::pair now(heroes_->getHero(), end == Carrier::Tapped && !isWorn(item) ? item : kNone);
    // The first tap on piece 40 for hero 3 stores (3, 40) and only reads; the next one finds the
    // same pair and is meant. Another hero or piece in between makes them differ. A worn piece or
    // a double tap stores kNone, which never counts.
    const bool isMeant = std::exchange(read_, now) == now && now.second != kNone;
    letGo();
    if (end != Carrier::TappedTwice && !isMeant) return;
    // letGo() has emptied the carrier, so the piece is lifted again from its own place and then
    // goes the same way as a dropped one.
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
    // A picture scrolled down to y -50 counts as lying at 20, the lower edge, so a piece never
    // flies beyond the store.
    return {place.x, std::clamp(place.y, kStore.y, kStore.y + GearStore::kSize.height)};
}

Node* ArmyEquipmentView::getLandingArea() const {
    // For putting on, the whole of the slots counts, though the frame shows just the one that fits
    // the type.
    return isWorn(getHeld()) ? static_cast<Node*>(store_.get()) : slots_.get();
}

// Where the piece that is held may go: the whole store, or its slot.
Rect ArmyEquipmentView::getLanding() const {
    if (isWorn(getHeld())) return {kStore, GearStore::kSize};
    const int type = gear().getEquipment(getHeld()).getEquipmentRawData().getType();
    const Size slot = HeroSlots::kSlot;
    // placeOf() gives the slot's centre in the slots' own coordinates; half the size is taken off
    // to reach the lower left corner of the rectangle.
    return {toLocal(slots_->toWorld(HeroSlots::placeOf(type))) - Point{slot.width / 2, slot.height / 2},
            slot};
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
    const int item = getHeld();
    // The change is worded now, while the old piece is still worn. After the answer the new one
    // would be compared with itself.
    asked_ = {item, !isWorn(item), fitting::tellChange(hero(), gear().getEquipment(item))};
    // The player's own choice goes first; the dresser might otherwise order something against it.
    dresser_->stop();
    if (isWorn(item)) {
        requsetUnmount(heroes_->getHero(), item);
        return carrier_->land(carrier_->getPosition(), Carrier::kScale);
    }
    requestMount(heroes_->getHero(), item);
    carrier_->land(getLanding().centre(), HeroSlots::kScale);
}

void ArmyEquipmentView::giveUp() {
    asked_.outcome.clear();
    flyHome();
}

// To wherever it belongs now.
void ArmyEquipmentView::flyHome() {
    const Node* const home = getPicture(getHeld());
    // With no picture to fly to, or nothing in the air, it ends at once. Otherwise letGo() waits
    // for the landing, so that the trace stays faded during the flight.
    if (!home || !carrier_->isInTheAir()) return letGo();
    carrier_->land(placeOf(getHeld()), home->getScale(), {this, &ArmyEquipmentView::letGo});
}

void ArmyEquipmentView::letGo() {
    press_->Unpress();
    boxes_->removeAllChildren();
    if (const Ref<Node> landing = std::exchange(landing_, nullptr)) landing->removeFromParent();
    // Asked before the carrier forgets it, since its picture must get back its full opacity. With
    // nothing held this is kNone and the rest does no harm, so letGo() may be called at any time.
    const int item = getHeld();
    carrier_->letGo();
    if (Node* const left = getPicture(item)) left->setOpacity(255);
}

void ArmyEquipmentView::requestMount(int hero, int item) {
    // wearBest() and dressAll() ask putOn_ whether an answer is still due, and do nothing until it
    // has come.
    putOn_.ask({this, &ArmyEquipmentView::giveUp}, messages.putOn, hero, item);
}

void ArmyEquipmentView::requsetUnmount(int hero, int item) {
    takenOff_.ask({this, &ArmyEquipmentView::giveUp}, messages.takeOff, hero, item);
}

// --- all about one

void ArmyEquipmentView::showEquipmentInfo() {
    const int item = getHeld();
    // The finger has rested for a while, and the piece may be gone by now.
    if (!gear().isEquipmentExist(item)) return;
    // For a stored piece the box stands beside the whole store, so that it covers none of the
    // others.
    const Node* const beside = isWorn(item) ? getPicture(item) : store_.get();
    std::vector<Node*> boxes = {showEquipmentInfoById(item)};
    const ModelEquipmentData* const worn =
        hero().getWorn(gear().getEquipment(item).getEquipmentRawData().getType());
    // The worn piece of the same type comes below it for comparison.
    if (worn && !isWorn(item)) boxes.push_back(showEquipmentInfoById(worn->getId()));
    Node* all = column(boxes, 6);
    const Rect box{toLocal(beside->getWorldBox().origin), beside->getWorldBox().size};
    const float width = all->getContentSize().width, half = all->getContentSize().height / 2;
    // The left side is preferred if the box fits with its gap of 6 and 4 more to the window's
    // edge. Beside the store at 674 a box 400 wide would end at 668 and begin at 268.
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
    // Leaves a border of 26 at the sides and 20 above and below the page.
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
        // The loop must end here: its next step would ask a closed window for its parent.
        break;
    }
    EnhanceView::open(EnhanceView::Strengthen, hero);
}
