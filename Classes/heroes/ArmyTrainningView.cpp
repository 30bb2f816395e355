/*
 * Lets the player train his heroes, drill them for merit or gold, and have them reborn.
 * updateTrainning() is the one way to redraw: it empties the right panel and fills it for a hero
 * who waits or for one who trains. The buttons send requests, some after a question, and replies
 * and news come back through updateModel(), which tells the result and redraws. A drill during the
 * masters' rest first has the rest cleared and waits in waitingLeap_ for that reply. A series of
 * drills runs in routine_, which ends when another hero is chosen.
 */
#include "Classes/heroes/ArmyTrainningView.h"

#include "Classes/heroes/ArmyTrainningModeChoice.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/Pointing.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/Flourish.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Repeat.h"
#include "Classes/ui/SFCheckBox.h"
#include "Classes/ui/Scenery.h"
#include "Classes/ui/WayQuestion.h"
#include "engine/system/settings.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "rules/TrainingRules.h"

#include <functional>
#include <ranges>

using namespace engine;
using namespace ui;

REGISTER_SCREEN(ArmyTrainningView);

namespace {

constexpr Style kCaption{.font = "font2", .colour = "yellow_1"}, kValue{}, kDear{.colour = "red_1"},
    kPrice{.colour = "color3"};
constexpr Size kPanel{392, 537};
constexpr float kAside = 128;                   // where values begin
constexpr float kEdge = 14;                     // that they leave free
constexpr float kSmallWay = 0.85f;              // a button below the hero, where there is little room
constexpr Point kStart{164, 36};                // nothing stands there once he trains: a second tap is lost
constexpr ButtonLook kUnfit{"dis_btn_3_n.png"}; // it can be pressed all the same, and then says why

// Same order as training::kDurations. The number put into the text is the merit or the gold,
// whichever that duration takes.
constexpr const char* kDurations[std::size(training::kDurations)] = {
    "ArmyTrainningView_1HourFree", "ArmyTrainningView_8H", "ArmyTrainningView_12H",
    "ArmyTrainningView_48H10GoldCoins"};

// By the mode's number, as in training::kModes.
constexpr const char* kModes[std::size(training::kModes)] = {
    "ArmyTrainningView_NormalMode",   "ArmyTrainningView_EnhancedMode", "ArmyTrainningView_AdvancedMode",
    "ArmyTrainningView_PlatinumMode", "ArmyTrainningView_DiamondMode",  "ArmyTrainningView_ExtremeMode"};

int levelOf(buildings::Building building) {
    return gameWorld()->getModelMainCastle()->getBuilding(building).getLv();
}

// One for each hero within the player's own settings, for hero 14 HERO_LEVEL_14_. celebrate() and
// praisePupils() share it, so what one has told the other doesn't repeat.
std::string levelKey(int hero) { // which the player has seen
    return player()->settingKey(formatString("HERO_LEVEL_%d_", hero));
}

ModelTrain* trainees() {
    return gameWorld()->getModelTrain();
}

// How far he is to his next level, and in a fainter colour how far a drill would bring him.
Node* experience(const ModelHero& hero, int gain = 0) {
    constexpr float kWidth = 252;
    const int now = hero.getExp(), need = hero.getUpgradeNeedExp();
    // A hero who needs nothing more gets a full bar, which also avoids dividing by 0.
    const auto bar = [need](int filled) {
        ProgressBar* const bar = ProgressBar::create(picture("pbar_1_p.png"));
        bar->setPercentage(need > 0 ? 100 * float(filled) / float(need) : 100);
        return bar;
    };
    Sprite* const ground = picture("pbar_1_b.png");
    // Stops at the end of the bar: with 900 of 1000 and a gain of 300 it is full, while the number
    // beside it still says 300.
    ProgressBar* const after = bar(std::min(need, now + gain));
    after->setOpacity(110);
    Node* const all = Node::create();
    all->setContentSize({kWidth, ground->getContentSize().height});
    // The order is that of drawing: the bar of what he has lies over the fainter one, so that only
    // the gain looks out from under it.
    for (Node* const layer : std::initializer_list<Node*>{ground, after, bar(now)}) {
        layer->setScaleX(kWidth / ground->getContentSize().width);
        add(all, layer, {.from = Centre, .anchor = Centre});
    }
    std::vector<Node*> numbers{label(grouped(now) + "/" + grouped(need), {.outline = "color_black"})};
    if (gain > 0)
        numbers.push_back(label(formatString("+%'d", gain), {.colour = "green", .outline = "color_black"}));
    add(all, line(numbers, 10), {.from = Centre, .anchor = Centre});
    return all;
}

int secondsOfRest() { // of the masters who drill; 0 while they go on
    return CDInfoUtil::getRest(ModelCD::HardTrain);
}

// At once, one after the other: until the masters rest, his merit ends, or the pupil has caught up.
int countDrills(const ModelHero& hero) {
    // At least 1, like the price below, because both are divided by.
    const int gain = std::max(1, ModelTrain::getAddExp());
    return std::min({CDInfoUtil::countUntilRest(ModelCD::HardTrain),
                     player()->getJunGond() / std::max(1, ModelTrain::getCost()),
                     int((int64_t(ModelTrain::getRoom(hero)) + gain - 1) / gain)});
}

// Follows from the places he has now, so it changes once one is bought.
int placePrice() {
    return training::getBuyPositionCost(trainees()->getPositonNum());
}

// He can be reborn. All others wait for their lord.
bool isRipe(const ModelHero& hero) {
    return hero.getHeroLv() >= hero.getRebornLvCorrect();
}

// What he waits for once he has learned all that he can now.
const char* getLimit(const ModelHero& hero) {
    // He can rise as far as the Hall stands. With rebirth at 50, a hero of 30 and a Hall of 40 he
    // is told that he is complete for now; with a Hall of 55 the limit is his rebirth.
    const int reached = std::max(hero.getHeroLv(), levelOf(buildings::Hall));
    return reached < hero.getRebornLvCorrect() ? "ArmyTrainningView_Complete" : "ArmyTrainningView_Ripe";
}

// A drill will soon be worth several times as much.
bool isAcademyBehind() {
    return levelOf(buildings::Academy) < 1 || ModelTrain::getTimesWithAcademy() > 1;
}

// About a hero who may have left since the player was asked.
template <class... Arguments>
void request(RequestId id, int hero, const Arguments&... arguments) {
    // Checked when the request is sent, not when the question is asked, because the hero may go
    // while a dialog is open or a series runs.
    if (!gameWorld()->getModelGeneral()->isActiveHeroExist(hero))
        return FlyWordView::showFlyWord("Common_HeroHasLeft");
    SFGameSimulator::shared()->sendActionRequest(id, hero, arguments...);
}

} // namespace

// --- what it shows

bool ArmyTrainningView::init() {
    if (!Layer::init()) return false;
    add(this,
        Scenery::create("place_training.webp", Cloth(gameWorld()->getModelPlayerInfo()->getKindomId())));
    // Set before the parts are added, since some of them, like the help button, are placed from
    // the right edge.
    setContentSize(adapterGetWindowSize());
    for (const Rect& place : {Rect{{250, 146}, {274, 424}}, Rect{{528, 22}, {408, 548}}})
        add(this, listGround(place.size), {.at = place.origin, .anchor = DownLeft})->setOpacity(225);
    heroes_ = add(this, HeroColumn::create({this, &ArmyTrainningView::selectHero}), HeroColumn::kPlace);
    glow_ = add(this, Node::create());
    info_ = add(this,
                ArmyHeroInfo::create(ArmyHeroInfo::Narrow,
                                     ArmyHeroInfo::Head | ArmyHeroInfo::Name | ArmyHeroInfo::TroopLv |
                                         ArmyHeroInfo::Reborn,
                                     {this, &ArmyTrainningView::updateOtherInfo}),
                {.at = {256, 24}, .anchor = DownLeft});
    training_ = add(this, Node::create(), {540, 24});
    training_->setContentSize(kPanel);
    add(this, helpButton(1005), {.at = {-44, -90}, .from = UpRight});
    // Made for the replies to drills; drillOften() gives it its steps.
    routine_ = Routine::create({messages.drill});
    addChild(routine_.get());

    // All of these end in updateModel(), whether they answer a request of this screen or bring
    // news from elsewhere, so it has to look at the id.
    notify_.addObserver(ModelGeneral::kNews, this, &ArmyTrainningView::updateModel);
    notify_.addObserver(ModelTrain::kNews, this, &ArmyTrainningView::updateModel);
    notify_.addObserver({messages.train, messages.changeTraining, messages.endTraining, messages.drill,
                         messages.buyTrainingPlace, messages.rebirth, messages.trainingsChanged,
                         messages.cooldownChanged, messages.endCooldown, messages.legionArts,
                         messages.buildingChanged},
                        this, &ArmyTrainningView::updateModel);
    // A changed purse is no reply and has nothing to tell, so it goes straight to the redraw:
    // prices turn red or back, and the number of possible drills changes.
    for (const char* purse : {".playerInfo.jg", ".playerInfo.gl", ".playerInfo.rg"})
        notify_.attention(purse, this, &ArmyTrainningView::updateTrainning);
    notify_.attention(".playerInfo.sn", this, &ArmyTrainningView::showGaps);
    notify_.addObserver(LocalMessage::Tutor, this, &ArmyTrainningView::cmd_handder);
    return true;
}

// The column comes first, because the redraw asks it for the chosen hero. praisePupils() comes
// after the redraw: if celebrate() has just told of a rise, the new level is already stored and
// isn't told twice.
void ArmyTrainningView::onEnter() {
    Layer::onEnter();
    heroes_->update();
    updateTrainning();
    praisePupils();
    gameWorld()->getModelLegion()->requestTechnologyList(); // its drill masters help
    hooks::GuideMgr::triggerGuideEvent(lesson::TrainingOpened);
}

// A running series belongs to the former hero and must not go on behind the new one. The choice of
// duration also goes back to the first.
void ArmyTrainningView::selectHero() {
    routine_->end();
    duration_ = 0;
    updateTrainning();
}

// Tells the result first, then brings the column up to date, sends what was waiting for this
// reply, and redraws last, when the chosen hero is settled.
void ArmyTrainningView::updateModel(SFActionEvent* event) {
    if (!tellWhatOpensMore(event)) FlyWordView::showFlyWord(event);
    const ReplyId id = event->getSourceMsgId();
    const bool isDone = event->getStatus() == 0;
    if (id == messages.heroes || id == messages.heroMoved) heroes_->update();
    if (id == messages.train && isDone) hooks::GuideMgr::triggerGuideEvent(lesson::Trained);
    // The list of trainings is asked for again, without making the player wait for it.
    if (id == messages.train && !isDone) // he may be in training already
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.training, heroes_->getHero());
    if (id == messages.endCooldown) {
        // Emptied before it is used, so that one reply starts one drill at the most. If the rest
        // could not be cleared, the drill is dropped with it.
        const std::optional<Leap> leap = std::exchange(waitingLeap_, std::nullopt);
        if (leap && isDone) request(messages.drill, leap->hero, leap->byGold);
    }
    // Before the redraw, because it may choose another hero.
    passDrillOn();
    updateTrainning();
}

// Handles the refusal of a hero who has learned all he can, and says whether it did; on false the
// caller shows the ordinary message. A ripe hero is pointed to his rebirth, another to the Hall.
// If the chosen hero has left, there is nobody to advise on.
bool ArmyTrainningView::tellWhatOpensMore(SFActionEvent* event) {
    const ReplyId id = event->getSourceMsgId();
    const bool hasLearnedAll =
        (id == messages.train && event->getAnswer(messages.train) == answers::Train::Complete) ||
        (id == messages.drill && event->getAnswer(messages.drill) == answers::Drill::Complete) ||
        (id == messages.changeTraining &&
         event->getAnswer(messages.changeTraining) == answers::ChangeTraining::Complete);
    const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(heroes_->getHero());
    if (!hasLearnedAll || !hero) return false;
    if (isRipe(*hero))
        FlyWordView::showFlyWord("ArmyTrainningView_RebirthFirst");
    else
        offerHall(this, "ArmyTrainningView_HallFirst");
    return true;
}

// Whoever keeps his finger on the drill goes on with the next pupil, once this one has caught up with his
// lord.
void ArmyTrainningView::passDrillOn() {
    const auto canLearnMore = [](int id) {
        const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(id);
        return hero && ModelTrain::getRoom(*hero) > 0;
    };
    if (!isHeld(messages.drill) || canLearnMore(heroes_->getHero())) return;
    // Takes the first trainee in the list who can still learn, not the one after the present hero.
    // If there is none, the choice stays as it is.
    for (const ModelTrainTask& task : trainees()->getTaskList()) {
        if (canLearnMore(task.getHeroId())) return heroes_->choose(task.getHeroId());
    }
}

// Everything in the panel is made anew, so no pointer to a part of it may be kept across a call.
// Without a hero the panel stays empty, but the levels in the column and the missing men are still
// brought up to date.
void ArmyTrainningView::updateTrainning() {
    training_->removeAllChildren();
    heroes_->showLevels();
    showGaps();
    const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(heroes_->getHero());
    if (!hero) return;
    info_->updateHeroInfoById(hero->getRid());
    celebrate(*hero);
    if (trainees()->isTrainning(hero->getRid()))
        updateTrainningFinish(*hero);
    else
        updateTrainningStart(*hero);
}

// Compares the hero with what was shown at the last redraw. It speaks up when the same hero now
// has a higher level; another hero only replaces the remembered state. The panel on the left must
// already show him, since the burst is placed on his portrait there.
void ArmyTrainningView::celebrate(const ModelHero& hero) {
    constexpr Point kBelowAll{387, 166}; // what is told of him: neither his face nor a number is hidden
    const Growth now{hero.getRid(), hero.getHeroLv(), hero.getSoldierNumMaxByCaclulateAtts()};
    const Growth before = std::exchange(shown_, now);
    // The words about the former hero would otherwise still stand beside the new one.
    if (before.hero != now.hero) removeChildByTag(Flourish::kGain);
    if (before.hero != now.hero || now.level <= before.level) return;
    // The rectangle is in the coordinates of info_, while the light is drawn in those of this
    // screen.
    const Point face = toLocal(info_->toWorld(info_->getHeroHeadImgRect().centre()));
    Flourish::burst(glow_, face);
    Flourish::tellGain(this, kBelowAll,
                       text("ArmyTrainningView_Risen", before.level, now.level, now.men - before.men));
    settings().setInt(levelKey(now.hero), now.level); // nobody tells him again what he has seen
}

// What they have learned by their training while he was away.
void ArmyTrainningView::praisePupils() {
    constexpr int kMuch = 3; // levels; for fewer the light round his picture is enough
    constexpr size_t kLines = 3;
    constexpr float kHigh = 219; // under the tabs
    struct Pupil {
        const ModelHero* hero;
        int before;
        int countLevels() const { return hero->getHeroLv() - before; }
    };
    std::vector<Pupil> pupils;
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
        const std::string key = levelKey(hero.getRid());
        // A hero without a stored level counts as unchanged, so a new one isn't praised for the
        // levels he came with.
        const int level = hero.getHeroLv(), before = settings().getInt(key, level);
        // Stored even when the rise is too small to be told, so small rises over several visits
        // don't add up to one.
        settings().setInt(key, level);
        if (level > before) pupils.push_back({&hero, before});
    }
    std::ranges::sort(pupils, std::greater(), &Pupil::countLevels);
    // After sorting, the first has risen most, so he alone decides whether anything is shown. With
    // rises of 4, 1, 1 and 1 three lines appear, the small ones too; with 2, 2 and 2 none.
    if (pupils.empty() || pupils[0].countLevels() < kMuch) return;
    std::vector<std::string> words;
    for (const Pupil& pupil : pupils | std::views::take(kLines)) {
        const ModelHeroRaw& row = pupil.hero->getHeroRaw();
        words.push_back(text("ArmyTrainningView_HasLearned", row.getName(), pupil.before,
                             pupil.hero->getHeroLv(), row.getGrowth() * pupil.countLevels()));
    }
    Flourish::show({.picture = TarroShare::getGeneralHeadImage(pupils[0].hero->getHeroRaw().getHeadId()),
                    .title = text("ArmyTrainningView_WellDone"),
                    .words = words,
                    .high = kHigh});
}

// Who has risen leads more men. Until they have come his next battle may go worse than the one before.
void ArmyTrainningView::showGaps() {
    constexpr Size kBoard{274, 116}; // the hero's buttons end above it
    constexpr Point kMiddle{387, 85};
    const int missing = gameWorld()->getModelFormation()->countMissingMen();
    if (gaps_) gaps_->removeFromParent();
    // Cleared before the way out below. Otherwise it would go on holding a board that is no longer
    // on the screen.
    gaps_ = {};
    if (missing <= 0) return;
    gaps_ = add(this, listGround(kBoard), {kMiddle});
    Node* const call =
        button(kGreenButton, "WarpathArmyView_Conscription", {this, &ArmyTrainningView::callMen});
    giveName(call, "call up");
    call->setScale(kSmallWay);
    add(gaps_, {{label(text("ArmyTrainningView_Gaps", missing),
                       {.size = "size8", .colour = "red_2", .box = {kBoard.width - 24, 0}}),
                 {.at = {12, -8}, .from = UpLeft, .anchor = UpLeft}},
                {call, {.at = {0, 34}, .from = DownCentre}}});
}

void ArmyTrainningView::callMen() {
    ActiveOption::openOver("MissingMenView", SceneOrder::OverWindows);
}

// Called by the info panel to add what belongs to this screen: the places taken and below them the
// buttons. It works from the hero the panel shows, not from the column.
void ArmyTrainningView::updateOtherInfo(ArmyHeroInfo* panel) {
    const float middle = panel->getContentSize().width / 2 - 6; // of the ground behind it
    const int positions = trainees()->getPositonNum();
    const std::string places = formatString("%d/%d", int(trainees()->getTaskList().size()), positions);
    const Point next = panel->getNextPosition();
    add(panel, line({label("ArmyTrainningView_TrainingBits", kCaption), label(places, kValue)}, 6),
        {.at = next, .anchor = UpLeft});

    // Runs downwards. An offered place with its price takes 79, so the buttons below move up by as
    // much when there is none to buy.
    float below = next.y - 56;
    const auto put = [=](Node* way, float x, float y) {
        way->setScale(kSmallWay);
        add(panel, way, {x, y});
    };
    if (training::checkShowBuyPosition(positions, player()->getVipLevel())) {
        put(button(kRedButton, "ArmyTrainningView_PurchaseLocation",
                   {this, &ArmyTrainningView::configBuyPosition}),
            middle, below);
        add(panel, label(text("ArmyTrainningView_XGold", placePrice()), kPrice), {middle, below - 38});
        below -= 79;
    }
    const bool isReady = isRipe(gameWorld()->getModelGeneral()->getActiveHero(panel->getCrtHeroId())),
               canInherit = player()->getLevel() >= opening::kInheritance;
    // Two buttons stand 64 to either side of the middle; one alone stands in it.
    const float aside = isReady && canInherit ? 64 : 0;
    if (isReady)
        put(button(kRedButton, "ArmyTrainningView_Transfer", {this, &ArmyTrainningView::configReborn}),
            middle - aside, below);
    if (canInherit)
        put(button(kGreenButton, "InheritView_Inherit", {this, &ArmyTrainningView::openInheritance}),
            middle + aside, below);
}

void ArmyTrainningView::openInheritance() {
    ActiveOption::openInherit();
}

// Makes a button for each duration that his VIP level opens, with the price and what he would
// learn in the lowest mode. What he can't pay for is red but can still be chosen.
SFRadioButtonGroup::Buttons ArmyTrainningView::offerDurations(const ModelHero& hero) {
    constexpr float kGain = 328; // what has room beside the box
    const int merit = player()->getJunGond(), gold = player()->getGold();
    SFRadioButtonGroup::Buttons durations;
    // What the duration before this one brings, the measure for whether a longer one is worth
    // more.
    int most = 0; // experience
    for (size_t i = 0; i < std::size(kDurations); ++i) {
        const training::Duration& duration = training::kDurations[i];
        const int lessons = ModelTrain::getLessons(hero, 0, 3600 * duration.hours);
        // Ends the list rather than skipping one, so that a button's position is also its index in
        // training::kDurations. That index goes to setTimeType() and from there to the server, so
        // the table has to rise by VIP level.
        if (player()->getVipLevel() < duration.vipLevel) break;
        // The exchange returns the former value and stores the new one. If 8 and 12 hours both
        // bring 3000, the 12 hours are in vain. A first duration that brings 0 is too, as most
        // begins at 0.
        const bool isInVain = lessons <= std::exchange(most, lessons);
        const int cost = training::getMerit(duration, player()->getLevel());
        const bool isDear = cost > merit || duration.gold > gold, isFree = duration.takesMerit && cost == 0;
        const std::string price = isFree ? text("ArmyTrainningView_HoursFree", duration.hours)
                                         : text(kDurations[i], duration.takesMerit ? cost : duration.gold);
        // The size is read before this button is added, so the first one gets 0.
        durations.push_back(SFRadioButton::radioButtonWithLabel(
            column(
                {label(price, isDear ? kDear : kValue),
                 isInVain
                     ? fitWidth(label(text("ArmyTrainningView_NoMore", text(getLimit(hero))), kDear), kGain)
                     : label(text(lessons < ModelTrain::getRoom(hero) ? "ArmyTrainningView_Lessons"
                                                                      : "ArmyTrainningView_AllLessons",
                                  lessons),
                             {.colour = "green"})}),
            {this, &ArmyTrainningView::setTimeType, int(durations.size())}));
    }
    return durations;
}

void ArmyTrainningView::updateTrainningStart(const ModelHero& hero) {
    const SFRadioButtonGroup::Buttons durations = offerDurations(hero);
    // Kept aside, because the buttons of the group write duration_, and the player's choice must
    // survive a redraw.
    const int chosen = duration_; // a new group begins with its first button
    SFRadioButtonGroup* const group = SFRadioButtonGroup::radionButtonGroupWith(durations);
    group->setSelected(chosen);

    // The list can be full while there is still a place for him; then the line at the end tells
    // that room is made. Without a place the button only changes its look.
    const bool isFull = int(trainees()->getTaskList().size()) >= trainees()->getPositonNum(),
               hasPlace = trainees()->hasPlace();
    Node* const start = button(!hasPlace || ModelTrain::getRoom(hero) == 0 ? kUnfit : kRedButton,
                               "ArmyTrainningView_StartTraining", {this, &ArmyTrainningView::requestStart});
    giveName(start, "train");
    add(training_, {
                       {table({.columns = {0, kAside}, .row = 44},
                              {{label("ArmyTrainningView_CurrentExperience", kCaption), experience(hero)},
                               {label("ArmyTrainningView_CurMilitaryMedals", kCaption),
                                label(grouped(player()->getJunGond()), kValue)},
                               {label("ArmyTrainningView_TrainingTime", kCaption)}}),
                        {.at = {0, -38}, .from = UpLeft}},
                       {group, {.at = {0, -172}, .from = UpLeft}},
                       {start, kStart},
                   });
    constexpr size_t kFew = 3; // more of them leave no room
    if (isFull && hasPlace && durations.size() <= kFew)
        add(training_, label("ArmyTrainningView_MakesRoom", {.size = "size8", .colour = "yellow_2"}),
            startingAt(0, 130));
}

// Shows the time left, the next drill and the way out for a hero in training. It needs his task,
// so the caller asks isTrainning() first.
void ArmyTrainningView::updateTrainningFinish(const ModelHero& hero) {
    const ModelTrainTask& task = trainees()->getTrainHero(hero.getRid());
    const size_t type = size_t(task.getTrainType());
    // Server time, as the finish is given in it too. It can fall below 0 before the end of his
    // training is reported, so the clock gets at least 0.
    const int64_t left = task.getFinishTime() - gameWorld()->getModelGameInfo()->getCurrentServerTime();
    const int merit = player()->getJunGond(), cost = ModelTrain::getCost(),
              gain = std::min(ModelTrain::getAddExp(), ModelTrain::getRoom(hero));
    const float right = kPanel.width - 80;
    Label* const price =
        gain > 0 ? label(text("ArmyTrainningView_Experience", cost, gain), cost > merit ? kDear : kValue)
                 : label(getLimit(hero), kDear);
    add(training_,
        {
            {table({.columns = {0, 72}, .row = 44},
                   {{label("ArmyTrainningView_CurrentMode", kCaption),
                     label(type < std::size(kModes) ? kModes[type] : "", kValue)},
                    {label("ArmyTrainningView_TrainingTime", kCaption),
                     CountDownNode::countDownNode(toInt(double(std::max<int64_t>(0, left))))}}),
             {0, 496}},
            {button(kBlueButton, "ArmyTrainningView_ChangeMode", {this, &ArmyTrainningView::modeChoice}),
             {right, 452}},
            {table({.columns = {0, kAside}, .row = 40},
                   {{label("ArmyTrainningView_CurrentExperience", kCaption), experience(hero, gain)},
                    {label("ArmyTrainningView_CurMilitaryMedals", kCaption), label(grouped(merit), kValue)},
                    {label("ArmyTrainningView_MilitaryMedalsSuddenFly", kCaption),
                     fitWidth(price, kPanel.width - kAside - kEdge)}}),
             {0, 406}},
            {button(kBlueButton, "ArmyTrainningView_EndTraining", {this, &ArmyTrainningView::configFinish}),
             {right, 36}},
        });
    if (isAcademyBehind()) add(training_, tellGain(), startingAt(0, 260));
    addDrill(gain > 0);
}

// Whose academy is far behind is led there: it makes a drill worth more for the same merit.
Node* ArmyTrainningView::tellGain() {
    constexpr Style kWarning{.size = "size8", .colour = "color8"};
    // Without an Academy there is nowhere to lead him, so this is a plain label and not a link.
    if (levelOf(buildings::Academy) < 1) return label("ArmyTrainningView_AcademyComes", kWarning);
    return underlined(text("ArmyTrainningView_AcademyFirst", ModelTrain::getTimesWithAcademy()),
                      {this, &ArmyTrainningView::visitAcademy}, kWarning);
}

void ArmyTrainningView::visitAcademy() {
    // Opened first, so that the pointer finds its button in the view.
    ActiveOption::openAcademyView();
    pointing::pointAt("shengji");
}

// Its cooldown, whether that is always to be cleared, and the buttons.
void ArmyTrainningView::addDrill(bool isOfUse) {
    // Draws either the clock of the rest or the number of drills until it, then the box and the
    // drill buttons. Drilling all at once is offered only while nobody rests.
    const int rest = secondsOfRest();
    const bool mustRest = rest > 0; // else it hinders nobody
    if (mustRest) {
        // Its callback redraws the panel and so reads the rest again; once that is over, the clock
        // gives way to the drills.
        CountDownNode* const clock = CountDownNode::countDownNode(
            rest, {.colour = "red_1"}, {this, &ArmyTrainningView::updateTrainning});
        MenuItem* const clear = button(kHourglass, {this, &ArmyTrainningView::clearCD});
        add(training_, line({label("ArmyTrainningView_NextDrill", kCaption), clock, clear}, 12), {0, 208});
    } else {
        const int more = CDInfoUtil::countUntilRest(ModelCD::HardTrain);
        add(training_, label(text("ArmyTrainningView_UntilRest", more), {.colour = "color4"}),
            startingAt(0, 208));
        offerDrills();
    }
    SFCheckBox* const always = SFCheckBox::checkBox(
        picture("chkbox_unselect.png"), picture("chkbox_select.png"), "ArmyTrainningView_AutoClearCDTime");
    // The box is new at each redraw, so its state comes from the member.
    always->setIsSelected(clearsAlways_);
    always->setClickCallBack({this, &ArmyTrainningView::openComfirm});
    add(training_, always, {.at = {0, 164}, .anchor = MiddleLeft});

    // A rest doesn't count against the drill when it is always cleared, since leap() then clears
    // it first.
    const bool isFit = isOfUse && (!mustRest || clearsAlways_);
    SFMenuItemImage* const drill = add(training_,
                                       button(isFit ? kRedButton : kUnfit, "ArmyTrainningView_LeapsBounds",
                                              {this, &ArmyTrainningView::drill}),
                                       {kPanel.width - 80, 102});
    giveName(drill, "drill");
    drill->setPressedFast(!clearsAlways_); // again and again, as long as it costs no gold
    const auto getLevel = [hero = heroes_->getHero()] {
        return gameWorld()->getModelGeneral()->getActiveHero(hero).getHeroLv();
    };
    // Held down, the button goes on by itself, but not when a rest would be bought off with gold
    // along the way.
    if (isFit && !clearsAlways_)
        repeat(drill, {.reply = messages.drill,
                       .price = {Reward::Merit, ModelTrain::getCost()},
                       .level = getLevel,
                       .aim = findAim("hero", getLevel())});
    // Below this line stands what needs the VIP level; anything meant for everybody has to be
    // added above it.
    if (player()->getVipLevel() < training::kGoldDrillVipLevel) return;
    add(training_,
        button(isFit ? kBlueButton : kUnfit, "ArmyTrainningView_GoldByLeaps",
               {this, &ArmyTrainningView::requestTuFeiByGold}),
        {80, 102});
    add(training_, label(text("ArmyTrainningView_20GoldCoins", training::kGoldDrillPrice), kPrice), {80, 56});
}

void ArmyTrainningView::offerDrills() {
    const int times = countDrills(gameWorld()->getModelGeneral()->getActiveHero(heroes_->getHero()));
    // For a single drill the ordinary button is enough. Without an Academy drill() first asks
    // whether he wouldn't rather wait, and a series would pass that question by.
    if (times < 2 || levelOf(buildings::Academy) < 1) return;
    Node* const all = button(kRedButton, text("ArmyTrainningView_Drills", times, ModelTrain::getCost()),
                             {this, &ArmyTrainningView::drillOften, times});
    all->setScale(0.88f);
    giveName(all, "drill all");
    add(training_, all, {kPanel.width - 80, 208});
}

// --- training

void ArmyTrainningView::setTimeType(int duration) {
    duration_ = duration;
}

void ArmyTrainningView::requestStart() {
    // The column gives 0 while nobody is chosen. A refusal by the server is told in updateModel().
    if (!heroes_->getHero()) return;
    request(messages.train, heroes_->getHero(), duration_);
}

void ArmyTrainningView::modeChoice() {
    const int hero = heroes_->getHero();
    // The button exists only for a trainee, but the tutor can call this at any time, and the
    // dialog needs his task.
    if (!trainees()->isTrainning(hero)) return;
    add(this,
        ArmyTrainningModeChoice::trainningModeChoice(hero, {this, &ArmyTrainningView::requestChangeMode}),
        {.z = 10});
}

// The hero is the one the dialog was opened for, whoever is chosen in the column by now.
void ArmyTrainningView::requestChangeMode(ArmyTrainningModeChoice* choice) {
    request(messages.changeTraining, choice->getHero(), choice->getMode());
}

// The hero goes along with the question, so the answer applies to him even if another is chosen
// meanwhile. The other questions about a hero work in the same way.
void ArmyTrainningView::configFinish() {
    DialogueView::ask(this, "ArmyTrainningView_SureEndTraining", &ArmyTrainningView::requestFinish,
                      heroes_->getHero());
}

void ArmyTrainningView::requestFinish(int hero) {
    request(messages.endTraining, hero);
}

void ArmyTrainningView::configBuyPosition() {
    // The price he was shown is handed on, to be compared with the one that holds when he agrees.
    DialogueView::ask(this, text("ArmyTrainningView_SureBuyPosition", placePrice()),
                      &ArmyTrainningView::requestBuyPosition, placePrice());
}

void ArmyTrainningView::requestBuyPosition(int price) {
    // If the price has changed while he was thinking, his agreement was to another one and nothing
    // is bought.
    if (isStill(price, placePrice())) SFGameSimulator::shared()->sendActionRequest(messages.buyTrainingPlace);
}

// --- rebirth

void ArmyTrainningView::configReborn() {
    constexpr int kRoom = 7; // levels that he could rise again, at the least
    const ModelHero& hero = gameWorld()->getModelGeneral()->getActiveHero(heroes_->getHero());
    const int hall = gameWorld()->getModelMainCastle()->getBuilding(buildings::Hall).getLv();
    // With rebirth at 50, a Hall of 58 gives 8 and leads straight to the last question. A Hall of
    // 57 gives 7, and he is first warned that he could rise only a little.
    if (hall - hero.getRebornLvCorrect() > kRoom) return configReborn2(hero.getRid());
    DialogueView::ask(this, "ArmyTrainningView_Less8TransferTip", &ArmyTrainningView::configReborn2,
                      hero.getRid());
}

void ArmyTrainningView::configReborn2(int hero) {
    DialogueView::ask(this, "ArmyTrainningView_TransferTip", &ArmyTrainningView::requestReborn, hero);
}

void ArmyTrainningView::requestReborn(int hero) {
    request(messages.rebirth, hero);
}

// --- drills and their cooldown

void ArmyTrainningView::leap(int hero, bool byGold) {
    // No rest is bought off for a drill that the server refuses.
    const bool isOfUse = ModelTrain::getRoom(gameWorld()->getModelGeneral()->getActiveHero(hero)) > 0;
    // With no rest the drill goes out at once. It also does for a hero without room: the server's
    // refusal then leads to the advice in tellWhatOpensMore().
    if (!secondsOfRest() || !isOfUse) return request(messages.drill, hero, byGold);
    if (!clearsAlways_) return FlyWordView::showFlyWord("ArmyTrainningView_LeapsCDCooling");
    // In this order, because requestClearCD() empties waitingLeap_. Set before it, the drill would
    // be forgotten and the rest cleared for nothing.
    requestClearCD();
    waitingLeap_ = {hero, byGold};
}

// Warns once that drills will be worth far more with a better Academy. After that, or when there
// is little to gain, a press goes straight to the drill.
void ArmyTrainningView::drill() {
    constexpr int kMany = 3;
    const int times = ModelTrain::getTimesWithAcademy();
    const bool isAcademyToCome = levelOf(buildings::Academy) < 1;
    // The flag is reached only when a warning is due: at 2 times with an Academy he drills and it
    // stays unset, at 4 he is warned and it is set for the next press.
    if ((times < kMany && !isAcademyToCome) || std::exchange(knowsBetter_, true)) return requestTuFei();
    if (isAcademyToCome)
        return void(DialogueView::ask(this,
                                      text("ArmyTrainningView_BeforeAcademy",
                                           gameWorld()->getModelWarpath()->getKeeperOf(opening::kSciences)),
                                      &ArmyTrainningView::requestTuFei));
    // Neither button of this dialog drills: one leads to the Academy, the other just closes it. To
    // drill all the same he presses again.
    DialogueView* const warning = DialogueView::create();
    warning->addMessage(text("ArmyTrainningView_AcademyPays", times));
    warning->addButtonCancel();
    warning->addButtonConfirm({this, &ArmyTrainningView::visitAcademy}, "WarpathStrongView_Academy");
    add(this, warning, {.z = 10});
}

void ArmyTrainningView::drillOften(int times) {
    // A second press must not start another series while the first is running.
    if (routine_->isBusy()) return;
    const int hero = heroes_->getHero(), before = player()->getJunGond();
    const auto getLevel = [=] { return gameWorld()->getModelGeneral()->getActiveHero(hero).getHeroLv(); };
    routine_->begin(
        [=, left = times]() mutable {
            // The count falls on every call, including the last: from 2 it sends at 2 and at 1,
            // then finds 0, falls to -1 and ends the series, after two drills. It sends past
            // leap(), as countDrills() stops at the rest.
            if (left-- > 0) request(messages.drill, hero, false);
            return left >= 0;
        },
        [=, level = getLevel()] {
            // The merit spent is what he had before less what he has now, and the level from the
            // start is set against the present one.
            FlyWordView::showFlyWord(text("ArmyTrainningView_Drilled", before - player()->getJunGond(),
                                          gameWorld()->getModelGeneral()->getHeroRaw(hero).getName(), level,
                                          getLevel()));
        });
}

void ArmyTrainningView::requestTuFeiByGold() {
    // Asked before the question, so that he doesn't agree to a price for nothing. leap() looks at
    // the rest again, as it may begin while the dialog is open.
    if (secondsOfRest() && !clearsAlways_)
        return FlyWordView::showFlyWord("ArmyTrainningView_LeapsCDCooling");
    DialogueView::ask(this, text("ArmyTrainningView_TuFeiByGold", training::kGoldDrillPrice),
                      &ArmyTrainningView::leap, heroes_->getHero(), true);
}

// The box is ticked once he has agreed to the price.
void ArmyTrainningView::openComfirm(SFCheckBox* box) {
    constexpr int kMostGold = 14;
    if (box->getIsSelected()) {
        // The tap has already ticked it. It is unticked until he agrees; then clearAlways()
        // redraws and the new box is ticked from clearsAlways_. If he declines, nothing has
        // changed.
        box->setIsSelected(false);
        DialogueView::ask(this, text("ArmyTrainningView_ClearCDTip", kMostGold),
                          &ArmyTrainningView::clearAlways);
        return;
    }
    // Giving it up costs nothing and needs no question. The redraw changes the look of the drill
    // buttons and their repeat.
    clearsAlways_ = false;
    updateTrainning();
}

void ArmyTrainningView::clearAlways() {
    clearsAlways_ = true;
    updateTrainning();
}

// It becomes cheaper while he thinks about it.
void ArmyTrainningView::clearCD() {
    const int price = CDInfoUtil::getClearCDPrice(ModelCD::HardTrain, secondsOfRest());
    DialogueView::ask(this, text("ArmyTrainningView_SureSpendClearCD", price),
                      &ArmyTrainningView::requestClearCD);
}

void ArmyTrainningView::requestClearCD() {
    // The player may be clearing the rest for its own sake, and an older drill that still waited
    // would go out with the reply. leap() sets its own after this call.
    waitingLeap_.reset();
    clearing_.ask({this, &ArmyTrainningView::forgetLeap}, messages.endCooldown,
                  CDConfigs::getCdId(ModelCD::HardTrain, 0));
}

// Drops the waiting drill but not the wish to clear rests always, so a later reply to a clearing
// can't set off an old drill.
void ArmyTrainningView::forgetLeap() {
    waitingLeap_.reset();
}

// --- others

void ArmyTrainningView::cmd_handder(SFActionEvent* event) {
    switch (json::integer(event->getArgument(0))) {
    case TutorOrder::StartTraining: return requestStart();
    // Not through drill(), whose question about the Academy would stand in the way of the lesson.
    case TutorOrder::Drill: return requestTuFei();
    case TutorOrder::ChooseTraining: return modeChoice();
    case TutorOrder::ChooseFirstHero: return heroes_->choose(14);
    case TutorOrder::ChooseSecondHero: return heroes_->choose(26);
    // Without the question to the player; the price is taken now and so agrees with itself.
    case TutorOrder::BuyTrainingPlace: return requestBuyPosition(placePrice());
    }
}
