/*
 * Shows the heroes, what the chosen one wears and the details of one piece, and sends the requests
 * that strengthen or weaken it. News from the models leads through refreshSoon to refresh, which
 * brings lists, prices and buttons up to date, while the answer to a try is told at once. item_ is
 * the piece on show, smithed_ the one that was last sent to the smiths. Tries in turn are driven
 * by routine_, which takes piece after piece from round_ and sends each the way a tap does.
 */
#include "Classes/equipment/EuipUpdateList.h"

#include "Classes/equipment/EnhanceView.h"
#include "Classes/equipment/EquipmentCells.h"
#include "Classes/equipment/EquipmentInfo.h"
#include "Classes/models/BetterGear.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/Choice.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/Flourish.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Purse.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Repeat.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/Scenery.h"
#include "Classes/ui/WayQuestion.h"
#include "engine/actions/action.h"
#include "rules/EquipmentRules.h"
#include "rules/Messages.h"

#include <utility>

using namespace engine;
using namespace ui;

REGISTER_SCREEN(EuipUpdateList);

namespace {

constexpr ButtonLook kUseGold{"better_usegold_normal.png", "better_usegold_down.png",
                              "better_usegold_gray.png"};

ModelEquipmentModelData* gear() {
    return gameWorld()->getModelEquipment();
}

int goldPrice() {
    return equipment::getCertaintyPrice(gear()->getMagicValue());
}

bool maySpendGold() {
    return gameWorld()->getModelPlayerInfo()->getVipLevel() >= equipment::kCertaintyVipLevel;
}

bool isTooStrong(const ModelEquipmentData& item) { // for the smiths of his Armoury
    const int armoury = gameWorld()->getModelMainCastle()->getBuilding(buildings::Armoury).getLv();
    // The highest level itself counts as too strong: if the Armoury allows 20, a piece of level 19
    // may go on and one of 20 may not.
    return item.getLevel() >= equipment::getHighestLevel(armoury);
}

int secondsOfRest() { // of the smiths; 0 while they take more work
    return CDInfoUtil::getRest(ModelCD::Enhance);
}

void tellRest() {
    FlyWordView::showFlyWord(text("StrengthenView_Resting", TarroShare::getStandardTime(secondsOfRest())));
}

class WearerColumn : public HeroColumn {
    EnahceHeroCell* makeCell(int index) override {
        return UpdateEquipHeroCell::updateEquipHeroCell(this, index);
    }
};

} // namespace

bool EuipUpdateList::init() {
    if (!Layer::init()) return false;
    add(this, Scenery::create("place_smith.webp"));
    gear();
    frames().loadSheet("Enhance.plist");
    initLists();
    // It hears each answer before its routine, whose sum at the end is read last.
    notify_.addObserver(messages.strengthen, this, &EuipUpdateList::receiveEquipmentUpgradeResponse);
    initDetails();
    notify_.addObserver(ModelEquipmentModelData::kNews, this, &EuipUpdateList::refreshSoon);
    notify_.addObserver(ModelGeneral::kNews, this, &EuipUpdateList::refreshSoon);
    // What the buttons look like hangs on these too: the rest of the smiths comes from the
    // cooldowns, the highest level from the Armoury.
    notify_.addObserver({messages.cooldowns, messages.cooldownChanged, messages.buildingChanged}, this,
                        &EuipUpdateList::refreshSoon);
    for (const char* purse : {".playerInfo.sl", ".playerInfo.gl", ".playerInfo.rg"})
        notify_.attention(purse, this, &EuipUpdateList::refreshSoon);
    notify_.addObserver(messages.weaken, this, &EuipUpdateList::receiveEquipmentDegradeResponse);
    notify_.addObserver(LocalMessage::Tutor, this, &EuipUpdateList::obey);
    return true;
}

void EuipUpdateList::beginWith(int hero, int piece) {
    // Needs the column that init has made. The piece is only noted here; updateHeroEquipment looks
    // for it later among what the hero wears.
    heroes_->beginWith(hero);
    item_ = piece;
}

void EuipUpdateList::onEnter() {
    Layer::onEnter();
    // Comes before refresh, which reads the chosen hero from the column.
    heroes_->preferDressed();
    refresh();
    hooks::GuideMgr::triggerGuideEvent(lesson::SmithsOpened);
}

// --- what it shows

void EuipUpdateList::initLists() {
    constexpr Size kCell{270, 87};
    heroes_ = make<WearerColumn>(Callback(this, &EuipUpdateList::clickMenuSelectHero));
    add(this, heroes_, HeroColumn::kPlace);
    worn_ = SFGrideTableView::gridViewWithGrids({kCell.width, 520}, {.cell = kCell});
    add(this, worn_, {.at = {256, 560}, .anchor = UpLeft});
}

void EuipUpdateList::initDetails() {
    Node* ground = add(this, panel("choujiang_scale.webp", {396, 540}), {.at = {736, 298}, .anchor = Centre});
    nothing_ = add(ground, Node::create(), {.from = Centre});
    wear_ = add(nothing_, button(kBlueButton, "ArmyView_Equipment", {this, &EuipUpdateList::openSlots}),
                {{0, -80}});
    giveName(wear_, "wear something");
    add(nothing_,
        label("EuipUpdateList_NoneEquipment_Tips",
              {.colour = "color4", .box = {340, 0}, .align = Align::Centre}),
        {.anchor = Centre});
    details_ = add(ground, Node::create());
    details_->setContentSize(ground->getContentSize());
    // Both panels stay hidden until updateEquipInfo has decided between them, because refresh may
    // turn back while the models are still empty.
    details_->setVisible(false);
    nothing_->setVisible(false);

    constexpr float kLeft = 20;
    info_ = add(details_, EquipmentInfo::create(), {.at = {kLeft, -16}, .from = UpLeft, .anchor = UpLeft});
    chance_ = label("", {.colour = "color4", .box = {290, 0}});
    add(details_, chance_, startingAt(kLeft, 274));
    useGold_ = add(details_, button(kUseGold, {this, &EuipUpdateList::clickUseGoldButton}), {346, 268});
    useGold_->setScale(0.6f);

    silver_ = label("");
    silverToo_ = label("");
    gold_ = label("", {.colour = "gold"});
    returned_ = label("", {.colour = "green"});
    const auto way = [this](const ButtonLook& look, const char* caption, void (EuipUpdateList::*pressed)()) {
        SFMenuItemImage* const way = button(look, caption, {this, pressed});
        way->setScale(0.88f); // leaves some air between three of them
        return way;
    };
    strengthen_ = way(kRedButton, "strengthenView_strengthenUpgrade", &EuipUpdateList::clickUpgradeCallBack);
    giveName(strengthen_, "strengthen");
    certain_ = way(kBlueButton, "Common_upgrade", &EuipUpdateList::clickStrengthenUpgradeCallBack);
    rest_ = CountDownNode::countDownNode(0, {.colour = "red_1"}, {this, &EuipUpdateList::refreshSoon});
    more_ = label("", {.size = "size2", .colour = "color4"});
    // Each row sets a button beside what it costs or brings. In the first, rest_ and more_ share a
    // column and are never shown together.
    add(details_,
        table({.columns = {0, 148}, .row = 62},
              {{strengthen_, column({silver_, rest_, more_})},
               {certain_, column({silverToo_, gold_})},
               {way(kBlueButton, "Common_degrade", &EuipUpdateList::clickDegradeCallBack), returned_}}),
        {kLeft, 238});
    add(details_, Purse::create(Purse::Beside), {kLeft, 30});
    inTurn_ =
        add(details_, way(kRedButton, "EuipUpdateList_InTurn", &EuipUpdateList::askForRound), {314, 34});
    giveName(inTurn_, "strengthen all");
    routine_ = Routine::create({messages.strengthen}, int(answers::Strengthen::Failed));
    addChild(routine_.get());
}

void EuipUpdateList::openSlots() {
    EnhanceView::open(EnhanceView::Slots, heroes_->getHero());
}

void EuipUpdateList::refreshSoon() {
    scheduleOnce({this, &EuipUpdateList::refresh}, 0);
}

void EuipUpdateList::refresh() {
    // What is on the screen stays as it is until then. The news of both models is observed, so
    // refresh is called again when they have come.
    if (gear()->isNew() || gameWorld()->getModelGeneral()->isNew()) return; // on their way
    heroes_->update();
    updateHeroEquipment();
}

// A change of hero drops the chosen piece and ends a round that is under way. strengthenNext
// changes the hero as well, though, and without the first test the round could end itself there.
// It works because takeNext has already made that hero the wearer.
void EuipUpdateList::clickMenuSelectHero() {
    if (routine_->isBusy() && heroes_->getHero() == round_.getWearer())
        return; // the smiths have turned to him
    FlyWordView::turnPage();
    routine_->end();
    item_ = -1;
    worn_->getScrollArea()->scrollToTop();
    updateHeroEquipment();
}

// The rows stay while the hero wears the same, and show what has changed.
void EuipUpdateList::updateHeroEquipment() {
    const auto items = gameWorld()->getModelGeneral()->getActiveHero(heroes_->getHero()).getAllWorn();
    std::vector<int> before, ids;
    // The tags of the cells are the ids of their pieces, so the list itself remembers what it
    // showed last.
    for (const Ref<Node>& cell : worn_->getGrids()) before.push_back(cell->getTag());
    for (const ModelEquipmentData* item : items) ids.push_back(item->getId());
    // Gives a place in ids, or a negative number if there is nothing to choose. item_ is then -1,
    // and updateEquipInfo shows the other panel.
    const int place = followChoice(before, item_, ids);
    item_ = place < 0 ? -1 : ids[size_t(place)];
    // The order counts too: from {3, 5} to {5, 3} the cells are made anew, while {3, 5} again
    // keeps them, and only their contents are set below.
    if (ids != before) {
        SFGridBase::Grids cells;
        for (const ModelEquipmentData* item : items) {
            EquipNewCell* cell = EquipNewCell::equipNewCell(worn_, int(cells.size()));
            cell->setTag(item->getId());
            cell->addTargetWithActionForControlEvents({this, &EuipUpdateList::cellDidSelected, item->getId()},
                                                      SFControl::UpInside);
            cells.push_back(cell);
        }
        worn_->removeAll();
        worn_->addGrids(cells);
    }
    // Whether the cells were kept or made anew, they now stand in the order of items, so one index
    // serves both.
    for (size_t i = 0; i < items.size(); ++i) {
        const ModelEquipmentRawData& row = items[i]->getEquipmentRawData();
        auto* cell = static_cast<EquipNewCell*>(worn_->getGrids()[i].get());
        cell->setImageNew(TarroShare::getEquipmentImageFile(row.getId()));
        cell->setName(row.getName());
        cell->setColor(row.getEquipmentColor());
        cell->setManStr(convertToString(items[i]->getLevel()));
    }
    mark();
    updateEquipInfo();
}

void EuipUpdateList::cellDidSelected(int item) {
    FlyWordView::turnPage();
    // Whoever picks a piece himself stops the round, which would otherwise move on to another one.
    routine_->end();
    item_ = item;
    mark();
    updateEquipInfo();
}

void EuipUpdateList::mark() {
    // Goes through all cells, so that the mark also leaves the piece that had it before.
    for (const Ref<Node>& node : worn_->getGrids()) {
        auto* cell = static_cast<EquipNewCell*>(node.get());
        cell->setvisibleSelectSprite(cell->getTag() == item_);
        if (cell->getTag() == item_) worn_->cellDidSelected(cell->getIndex(), "select_equip_bg.png");
    }
}

void EuipUpdateList::updateEquipInfo() {
    // Null if nothing is chosen or the piece is gone from the list. Everything below the early
    // return may rely on it.
    const ModelEquipmentData* item = gear()->getEquipmentList().find(item_);
    details_->setVisible(item);
    nothing_->setVisible(!item);
    // Set before that return, since the button belongs to the panel for which there is no piece.
    wear_->setVisible(hasBetterGear(gameWorld()->getModelGeneral()->getActiveHero(heroes_->getHero())));
    if (!item) return;
    // The rising gain is taken away only when another piece comes on show. A refresh after a
    // success leaves it, so he can read it to the end.
    if (std::exchange(shown_, item_) != item_) info_->removeChildByTag(Flourish::kGain);
    info_->show(*item);
    // What the next level would add: 120 now and 132 then gives +12.
    info_->showGain(item->getMainAttributeValue(item->getLevel() + 1) -
                    item->getMainAttributeValue(item->getLevel()));
    constexpr int kSure = 100;
    const int chance = gear()->getMagicValue();
    const bool isRising = gear()->getMagicTrend();
    chance_->setString(
        text("strengthenView_successRate") + convertToString(chance) + text("Common_percentSign") +
        (isRising && chance >= kSure ? "" : text(isRising ? "strengthenView_rise" : "strengthenView_fall")) +
        text("strengthenView_changeInfo"));
    setLook(useGold_, kUseGold, maySpendGold());
    const bool isAtEnd = isTooStrong(*item);
    // This takes the place of the chance, which is of no use while the Armoury allows no further
    // level.
    if (isAtEnd)
        chance_->setString(
            text("EuipUpdateList_ArmouryFirst", equipment::getArmouryFor(item->getLevel() + 1)));
    const int rest = secondsOfRest();
    setLook(certain_, kBlueButton, maySpendGold() && rest == 0 && !isAtEnd);
    setLook(strengthen_, kRedButton, rest == 0 && !isAtEnd);
    // isAtEnd does not count here, because it speaks of the piece on show and a round goes through
    // the gear of the army.
    setLook(inTurn_, kRedButton, rest == 0);
    // Holds the id and not the piece, and looks it up at each call. So it gives the level of the
    // day, and of this piece even when item_ has moved on.
    const auto getLevel = [id = item_] { return gear()->getEquipment(id).getLevel(); };
    // Set again at each refresh, since cost and level change with every success. While the smiths
    // rest, or the Armoury sets the limit, it is an empty order.
    repeat(strengthen_, rest > 0 || isAtEnd ? Order()
                                            : Order{.reply = messages.strengthen,
                                                    .about = item_,
                                                    .failure = int(answers::Strengthen::Failed),
                                                    .price = {Reward::Silver, item->getUpgradeCost()},
                                                    .level = getLevel,
                                                    .aim = findAim("strengthen", getLevel())});
    rest_->setVisible(rest > 0);
    if (rest > 0) rest_->setSecond(rest);
    const bool isInTurn = routine_->isBusy();
    // During a round it counts the tries that are left, so it stays even for a piece that has
    // reached its limit.
    more_->setVisible(rest == 0 && (isInTurn || !isAtEnd));
    more_->setString(isInTurn
                         ? text("EuipUpdateList_TriesLeft", round_.getTimes())
                         : text("EuipUpdateList_UntilRest", CDInfoUtil::countUntilRest(ModelCD::Enhance)));
    fitWidth(more_, 200);

    const int cost = item->getUpgradeCost();
    // Just enough silver is enough. This only colours the cost; the button stays as it is, and a
    // lack of silver comes back as an answer of the server.
    const bool isRich = gameWorld()->getModelPlayerInfo()->getSilver() >= cost;
    for (Label* silver : {silver_.get(), silverToo_.get()}) {
        silver->setString(TarroShare::getSilver(cost));
        silver->setColor(SFFontManager::shared()->getFontColor(isRich ? "yellow_2" : "red_1"));
    }
    gold_->setString(
        text("ArmyTrainningView_XGold", goldPrice()) +
        (maySpendGold() ? "" : " " + text("EuipUpdateList_FromVip", equipment::kCertaintyVipLevel)));
    // At level 1 there is nothing to take back, so no sum is promised.
    returned_->setString(item->getLevel() > 1 ? "+" + TarroShare::getSilver(item->getDegradeObtain()) : "");
}

// --- what the player does

// At another chance, which is another price, the server refuses.
void EuipUpdateList::strengthen(int item, int chance, bool isCertain) {
    // By the time the answer comes he may have chosen another piece; this tells which one it is
    // about.
    smithed_ = item;
    SFGameSimulator::shared()->sendActionRequest(messages.strengthen, item, chance, isCertain);
}

void EuipUpdateList::clickUpgradeCallBack() {
    // Goes out without a question or a test, for a tap, for the tutor and for each try of a round.
    // If the smiths rest or the Armoury is too low, the answer says so.
    strengthen(item_, gear()->getMagicValue(), false);
}

void EuipUpdateList::clickStrengthenUpgradeCallBack() {
    if (!maySpendGold()) return FlyWordView::showFlyWord("EuipUpdateList_updateByGold_Vip3");
    if (secondsOfRest() > 0) return tellRest();
    // The chance is read now, together with the price that the question names, and not when he
    // agrees. If it has moved by then, the answer is Changed.
    DialogueView::ask(this, TarroShare::getStrengthenUpgradeInfo(goldPrice()), &EuipUpdateList::strengthen,
                      item_, gear()->getMagicValue(), true);
}

void EuipUpdateList::clickDegradeCallBack() {
    SFGameSimulator::shared()->sendActionRequest(messages.weaken, item_);
}

void EuipUpdateList::askForRound() {
    // The same button stops a round that is running.
    if (routine_->isBusy()) return routine_->end();
    if (secondsOfRest() > 0) return tellRest();
    // Kept apart from round_ until he agrees. The round he is asked about is handed on as it is,
    // so its tries and silver are the ones he has read.
    const SmithsRound round = SmithsRound::ofArmy();
    if (!round.getTimes()) return FlyWordView::showFlyWord("EuipUpdateList_NothingInTurn");
    DialogueView::ask(this, text("EuipUpdateList_AskInTurn", round.getTimes(), round.getSilver()),
                      &EuipUpdateList::beginRound, round);
}

void EuipUpdateList::beginRound(SmithsRound round) {
    // Must be in place before the routine begins, since strengthenNext takes its first piece from
    // it.
    round_ = round;
    routine_->begin([this] { return strengthenNext(); }, [this] { endRound(); });
}

bool EuipUpdateList::strengthenNext() {
    const int piece = round_.takeNext();
    // Nothing is left to do; false tells the routine so.
    if (piece < 0) return false;
    // The hero comes before the piece, because refresh looks for item_ among what the chosen hero
    // wears.
    heroes_->choose(round_.getWearer());
    item_ = piece;
    refresh();
    clickUpgradeCallBack();
    return true;
}

void EuipUpdateList::endRound() {
    FlyWordView::showFlyWord(round_.inWords());
    // Puts back what the round had changed: more_ counts the tries until the rest again.
    refresh();
}

void EuipUpdateList::clickUseGoldButton() {
    FlyWordView::showFlyWord(maySpendGold() ? "StrengthenView_StrengthenProbability"
                                            : "StrengthenView_StrengthenProbabilityVip");
}

void EuipUpdateList::obey(SFActionEvent* event) {
    const bool isAsked = json::integer(event->getArgument(0)) == TutorOrder::Strengthen;
    // An order counts as a tap on the button, so it is passed over unless this view is on the
    // stage with a piece on show.
    if (isAsked && isRunning() && details_->isVisible()) clickUpgradeCallBack();
}

// --- what came of it

void EuipUpdateList::receiveEquipmentUpgradeResponse(SFActionEvent* event) {
    using enum answers::Strengthen;
    const auto answer = event->getAnswer(messages.strengthen);
    if (answer == Done || answer == DoneForGold) {
        const ModelEquipmentData& item = gear()->getEquipment(smithed_);
        // The model already holds the new level here, so the gain is reckoned backwards: from 4 to
        // 5 it is the value at 5 less the value at 4.
        const int gain =
            item.getMainAttributeValue(item.getLevel()) - item.getMainAttributeValue(item.getLevel() - 1);
        return praise(
            text("StrengthenView_UpgradeSuccess", item.getEquipmentRawData().getMainAttributeName(), gain),
            answer == DoneForGold);
    }
    if (answer == Failed && routine_->isBusy()) return; // the sum at its end tells enough
    info_->removeChildByTag(Flourish::kGain);           // of the try before
    // A failed try has been made and stays counted. With any other refusal there was no try, and
    // the round gets it back.
    if (answer != Failed) round_.takeBack();
    // These two need more than a word: one tells how long the rest lasts, the other leads to the
    // Armoury. What remains is looked up in the list.
    if (answer == Cooling) return tellRest();
    if (answer == BuildingTooLow) return offerArmoury(this);
    showRefusal(answer, {{NoSilver, "StrengthenView_SilverNotEnough"},
                         {Changed, "StrengthenView_SuccessRrateChanges"},
                         {Failed, "StrengthenView_StrengthenFail"}});
}

void EuipUpdateList::receiveEquipmentDegradeResponse(SFActionEvent* event) {
    using enum answers::Weaken;
    const auto answer = event->getAnswer(messages.weaken);
    if (answer == Done) return FlyWordView::showFlyWord("TarroShare_DowngradeSuccess");
    showRefusal(answer, {{NoRoom, "TarroShare_UpperLimitNotEnough"}, {IsLowest, "TarroShare_Reduced"}});
}

// The piece shines, and what it has gained rises from it.
void EuipUpdateList::praise(const std::string& gain, bool isGolden) {
    constexpr int kShine = 55;
    if (!isRunning() && routine_->isBusy()) return; // he reads the sum
    // Light and rising text belong to the picture of the piece that was strengthened. If he looks
    // at another one, or at another screen, the plain words must do.
    if (!isRunning() || smithed_ != item_) return FlyWordView::showFlyWord(gain);
    const Point piece = info_->getPictureCentre();
    FlyWordView::takeBack(); // the try before may have failed
    Flourish::burst(info_, piece, 0.7f);
    // With the centre of the picture at a height of 186 the text starts at 48, halfway across the
    // panel.
    Flourish::tellGain(info_, {info_->getContentSize().width / 2, piece.y - 138}, gain);

    const auto play = [](Node* over, Point at, float scale, Animation* animation) {
        // A second success may come while the light still plays; it replaces the first instead of
        // lying over it. The tag is looked for under one parent only, so the piece and the gold
        // button don't disturb each other.
        over->removeChildByTag(kShine); // of the last time
        Sprite* light = add(over, Sprite::create(), {.at = at, .tag = kShine, .z = 2});
        light->setScale(scale);
        light->runAction(act::sequence(act::animate(animation), act::removeSelf()));
    };
    play(info_, piece, 0.8f, Animation::create("enhance_%d.png", 1, 7, 1 / 24.0f));
    if (!isGolden) return;
    Animation* coins = Animation::create(0.3f);
    for (const int frame : {15, 24, 3, 24, 15}) coins->add(formatString("better_usegold_anim%d.png", frame));
    // The light becomes a child of the button, so the centre is reckoned in the button's own
    // measures and not in those of the panel.
    play(useGold_, Rect({}, useGold_->getContentSize()).centre(), 1, coins);
}
