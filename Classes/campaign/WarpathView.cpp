/*
 * Shows one campaign map at a time inside a frame of title, orders, rest clock, arrows and chest,
 * and answers what happens on it. A chosen army, a message that names one and the tutorial all end
 * in openArmy, which puts up its window; the reply to the attack comes back to receiveChallenge.
 * What a battle brings is handled in two steps: noteDefeat, noteAdvice and noteReward store it
 * when it becomes known, and showAdvice and showReward take it out again when a later message says
 * that the moment has come. The map layer holds the current map number, which the frame, the
 * history and the tutorial ask for anew.
 */
#include "Classes/campaign/WarpathView.h"

#include "Classes/campaign/BattleReward.h"
#include "Classes/campaign/MapChest.h"
#include "Classes/campaign/WarpathArmyView.h"
#include "Classes/campaign/WarpathStrongView.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/NextOrders.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/Hint.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Refusal.h"
#include "engine/input/touches.h"
#include "engine/system/settings.h"
#include "rules/CampaignRules.h"
#include "rules/Messages.h"
#include "rules/battle/FightDuel.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(WarpathView);

namespace {

// The constant exists so that its initializer runs at program start and enters a screen name for
// each map number. Each inner function captures its number by value, so "WarpathView 3" asks for
// map 3; how far the player may really go is decided later, in init.
const bool registeredMaps = [] { // for whoever sends the player to one of them
    for (int map = 0; map <= ModelWarpath::kLastMap; ++map)
        screens::add(formatString("WarpathView %d", map), [map] { return WarpathView::create(map); });
    return true;
}();

// The unnumbered tags count on from kNext: kLast is 302, kOrders 303, kTitle 304 and kHistory 305.
// A tag put in between would shift those behind it.
enum Tags { kClock = 0, kCaption = 1, kClear = 30, kNext = 301, kLast, kOrders, kTitle, kHistory };
constexpr int kWindows = 10; // z

bool isStoryRead(int map) {
    return GuideProgressMgr::shared()->getIsFinish(convertToString(map), GuideProgressMgr::Story);
}

const CDinfo* cooldown() {
    return gameWorld()->getModelCD()->getCDInfo(ModelCD::Campaign, 0);
}

} // namespace

// The map layer must exist before buildFrame, because building ends with showMap, which asks it
// for the current map. The observers come last, so that their handlers find the labels and buttons
// in place.
bool WarpathView::init(int map) {
    if (!CCWinForm::init()) return false;
    gameWorld()->getModelWarpath()->forgetMaps();
    const int furthest = ModelWarpath::getFurthestMap();
    // If no map has been saved for this player, the furthest one is the default.
    if (map == kLastSeen) map = settings().getInt(player()->settingKey("WARPATH_MAP_ID"), furthest);
    // A number outside the open maps is moved to the nearest open one: with 3 as the furthest map,
    // 7 opens map 3 and a negative number opens map 0.
    map_ = add(this, Maplayer::create(std::clamp(map, 0, furthest), {this, &WarpathView::chanllage}));
    buildFrame();

    // A lost and a drawn battle share one handler, which tells them apart by the id of the
    // message.
    notify_.addObserver(messages.attackArmy, this, &WarpathView::receiveChallenge,       //
                        messages.armyBeaten, this, &WarpathView::tellStory,              //
                        messages.cooldowns, this, &WarpathView::updateCD,                //
                        messages.cooldownChanged, this, &WarpathView::updateCD,          //
                        messages.endCooldown, this, &WarpathView::receiveClearCD,        //
                        messages.claimMap, this, &WarpathView::noteReward,               //
                        LocalMessage::BattleLost, this, &WarpathView::noteDefeat,        //
                        LocalMessage::BattleDrawn, this, &WarpathView::noteDefeat,       //
                        LocalMessage::AdviceFound, this, &WarpathView::noteAdvice,       //
                        LocalMessage::AdviseAfterBattle, this, &WarpathView::showAdvice, //
                        LocalMessage::RewardAfterBattle, this, &WarpathView::showReward, //
                        LocalMessage::Tutor, this, &WarpathView::cmd_handder,            //
                        LocalMessage::ShowMap, this, &WarpathView::arrive,               //
                        LocalMessage::ShowArmy, this, &WarpathView::goTo,                //
                        LocalMessage::HistoryClosed, this, &WarpathView::historyClosed);
    notify_.attention(".playerInfo.jl", this, &WarpathView::showOrders, //
                      ".playerInfo.gs", this, &WarpathView::showMap);
    return true;
}

// Places are offsets from the corner or edge named in "from", so the frame keeps its shape on wide
// and narrow screens. A negative y leads down from the top.
void WarpathView::buildFrame() {
    constexpr float kBar = 23;                 // the middle of the bar at the top
    const Rect kStraight{{300, 0}, {660, 64}}; // of its picture
    constexpr float kRightEnd = 185;
    Node* frame = add(this, Node::create(), {.at = adapterGetdScnVisibleOrigin()});
    frame->setContentSize(adapterGetVisibleSize());
    Sprite* const between = picture("lang_top_center.webp"); // on a long phone its two ends don't meet
    // Takes the part of the picture from x = 300 to x = 960 and leaves out its shaped ends. It
    // stops 185 before the right edge, where the right end piece takes over.
    between->setTextureRect(kStraight);
    add(frame, between, {.at = {-kRightEnd, 0}, .from = UpRight, .anchor = UpRight});
    add(frame, picture("lang_top_center.webp"), {.from = UpLeft, .anchor = UpLeft});
    add(frame, picture("k_top_right.png"), {.from = UpRight, .anchor = UpRight});

    title_ = add(frame, label("", {.font = "font2", .size = "size12", .colour = "gold"}),
                 {.at = {98, -kBar - 5}, .from = UpLeft, .anchor = Centre, .tag = kTitle});
    orders_ = label("", {.colour = "color4"});
    orders_->setTag(kOrders);
    add(frame, line({picture("tip_orders.png"), label("PlayerInfoView_OrderS"), orders_}, 6),
        {.at = {256, -kBar}, .from = UpLeft});
    showOrders();

    clock_ = CountDownNode::countDownNode(0, {}, {this, &WarpathView::updateCD});
    clock_->setTag(kClock);
    untilRest_ = label("", {.colour = "color4"});
    clear_ = button(kHourglass, {this, &WarpathView::askToClearCD});
    clear_->setTag(kClear);
    Node* const caption = underlined("WarpathView_bugles_CdLable", {this, &WarpathView::explainRest},
                                     {.font = "font2", .colour = "gold"});
    giveName(caption, "rest");
    rest_ = add(frame, line({caption, untilRest_, clock_, clear_}, 8),
                {.at = {450, -kBar}, .from = UpLeft, .tag = kCaption});
    // Not earlier: updateCD touches rest_, untilRest_, clock_ and clear_, and the last of them has
    // only just been made.
    updateCD();

    giveName(add(frame, button(kBackButton, {static_cast<CCWinForm*>(this), &CCWinForm::closeCCWinForm}),
                 {.at = {-40, -kBar - 10}, .from = UpRight}),
             "back");
    constexpr float kArrow = 0.75f; // so that they stand beside the armies
    next_ = add(frame, button({"right_arrow_A.png", "right_arrow_B.png"}, {this, &WarpathView::nextMap}),
                {.at = {-18, 0}, .from = MiddleRight, .tag = kNext});
    last_ = add(frame, button({"left_arrow_A.png", "left_arrow_B.png"}, {this, &WarpathView::lastMap}),
                {.at = {18, 0}, .from = MiddleLeft, .tag = kLast});
    giveName(last_, "last map");
    front_ = add(frame, button(kGreenButton, "WarpathView_ToFront", {this, &WarpathView::goToFront}),
                 {.at = {-90, 44}, .from = DownRight});
    next_->setScale(kArrow);
    last_->setScale(kArrow);
    history_ =
        add(frame,
            button({"btn_help_n.png", "btn_help_t.png", "btn_help_c.png"}, {this, &WarpathView::turnHistory}),
            {.at = {-110, -kBar}, .from = UpRight, .tag = kHistory});
    giveName(history_, "history");
    chest_ = add(frame, MapChest::create(), {.at = {-222, -kBar}, .from = UpRight}); // armies stand below
    // Comes last because it sets the title, both arrows, the button to the front and the chest.
    showMap();
}

// Leaves for the castle instead of merely taking this form away. goToFormation uses the same way
// out.
void WarpathView::closeCCWinForm() {
    hooks::ChatNodeView::removeChatNode();
    SFGameSimulator::sendLocal(LocalMessage::AskForQuests);
    ActiveOption::openCastleView();
}

void WarpathView::arrive() {
    showMap();
    tellHistory();
}

// When he has closed whatever he has opened on his way there.
void WarpathView::tellHistory() {
    // Each attempt asks for the current map again, so if he turns to another one while this waits,
    // that one's history counts. Once it has been read, the attempts end.
    if (isStoryRead(map_->getCurrentMap())) return;
    if (isHistoryOpen_ || touches().getUppermostWindow())
        return scheduleOnce({this, &WarpathView::tellHistory}, 0);
    openHistory();
}

void WarpathView::goToFront() {
    map_->turnTo(ModelWarpath::getFurthestMap());
}

void WarpathView::showMap() {
    constexpr float kPlate = 176;
    const int map = map_->getCurrentMap();
    // The text keys count from 1 and the maps from 0: map 0 has the title GameStepDefine_Force1.
    title_->setString(text(formatString("GameStepDefine_Force%d", map + 1)));
    fitWidth(title_, kPlate);
    // On the furthest map both ways forward vanish, on map 0 the way back does.
    next_->setVisible(map < ModelWarpath::getFurthestMap());
    last_->setVisible(map > 0);
    front_->setVisible(map < ModelWarpath::getFurthestMap());
    chest_->show(map);
}

// The label shows either a number or a waiting time. With 2 orders the seconds stay 0, the label
// reads 2 and the timer is taken off; with none and time still to wait, it shows that time and
// looks again every 5 seconds.
void WarpathView::showOrders() { // and when the next one comes, once he has none
    constexpr float kSeconds = 5;
    const int seconds = player()->getJunLing() < 1 ? getSecondsUntilOrder() : 0;
    orders_->setString(seconds ? text("WarpathView_NoOrders", CDInfoUtil::inMinutes(seconds))
                               : convertToString(player()->getJunLing()));
    if (seconds)
        schedule({this, &WarpathView::showOrders}, kSeconds);
    else
        unschedule({this, &WarpathView::showOrders});
}

// --- a challenge

void WarpathView::chanllage(Node* army) {
    // The tag of an army's node is its id, as openArmy needs it.
    openArmy(map_->getCurrentMap(), army->getTag());
}

void WarpathView::openArmy(int map, int army) {
    constexpr int kFirstRealFoe = 2004; // behind a tenth of his map
    const ModelWarpathMap& known = gameWorld()->getModelWarpath()->getMapById(map);
    // Compared by multiplying, so nothing is rounded: on a map of 50 armies this holds with
    // exactly 5 beaten, neither before nor after. On a map of 55 it could never hold.
    if (army == kFirstRealFoe &&
        10 * known.getDefeatedArmy().size() == known.getMapRaw().getArmyRawList().size())
        hooks::GuideMgr::triggerGuideEvent(lesson::FirstRealFoe);
    // The old window goes first, so that at most one carries this tag and the lookups in goTo and
    // receiveChallenge find the army opened last.
    removeChildByTag(WindowTag::Army);
    // An id that isn't on this map opens nothing, so callers must expect to find no window
    // afterwards.
    if (!gameWorld()->getModelWarpath()->getWarpathRaw(map).getArmyRawList().has(army)) return;
    WarpathArmyView* const window = WarpathArmyView::create();
    window->setInfo(map, army);
    addChild(window, kWindows, WindowTag::Army);
}

// The first argument is the army, the second whether to attack at once. The map is derived from
// the army, so it needn't be the one on display.
void WarpathView::goTo(SFActionEvent* event) {
    const int army = json::integer(event->getArgument(0));
    openArmy(campaign::getMapOf(army), army);
    auto* const window = getChildByTag<WarpathArmyView>(WindowTag::Army);
    if (window && event->getArgument(1).asBool()) window->attack();
}

// The window closes only when the attack has been accepted. After a refusal it stays, so that he
// can try again from there.
void WarpathView::receiveChallenge(SFActionEvent* event) {
    using enum answers::AttackArmy;
    const auto answer = event->getAnswer(messages.attackArmy);
    if (answer == Done) return removeChildByTag(WindowTag::Army); // the battle comes by itself
    if (answer == NoHeroes) return askForFormation();
    if (answer == HasGaps) {
        if (auto* const army = getChildByTag<WarpathArmyView>(WindowTag::Army))
            army->showChanllageConfirmView();
        return;
    }
    // There is no return here: he gets the screen for his soldiers and the refusal's text as well.
    if (answer == NoSoldiers) ActiveOption::openOver("MarchingMenView", SceneOrder::OverWindows);
    showRefusal(answer,
                {{NotOpen, "WarpathView_NotBeatArmy"},
                 {Cooling, "WarpathArmyView_CDCooling"},
                 {NoOrders, "WarpathArmyView_NotEnough"},
                 {NoGold, "WarpathArmyView_GoldNotEnough"},
                 {NoSoldiers, "WarpathView_PleaseAddSo"}},
                "TipMgr_IllegalOpt");
}

void WarpathView::askForFormation() {
    DialogueView* question = DialogueView::create();
    question->addMessage("WarpathView_PleaseGoDivision");
    question->addButtonClose();
    question->addButtonCancel();
    question->addButtonConfirm({this, &WarpathView::goToFormation}, "WarpathView_Embattle");
    // At 20 the question lies above the army's window, which has 10.
    addChild(question, 2 * kWindows);
}

void WarpathView::goToFormation() {
    closeCCWinForm();
    hooks::ArmyView::switchTableViewFormation();
}

// --- the army's rest

void WarpathView::updateCD() {
    const CDinfo* const rest = cooldown();
    const int seconds = CDInfoUtil::getCDTimeInSecond(rest);
    const enCDState state = CDInfoUtil::getCDStateByCDInfo(rest);
    rest_->setVisible(seconds > 0 && player()->getJunLing() > 0); // else he waits for an order
    const bool isResting = state == enCDState::Locked;
    // Count and clock exclude each other: while the state is Locked he sees the clock and the
    // button that ends the rest, otherwise the number of battles until it.
    untilRest_->setVisible(!isResting); // he may fight: no clock that he would wait for
    const int more = CDInfoUtil::countUntilRest(ModelCD::Campaign);
    untilRest_->setString(more == 1 ? text("WarpathView_LastBattle") : text("WarpathView_UntilRest", more));
    clock_->setVisible(isResting);
    clear_->setVisible(isResting);
    clock_->setColor(CDInfoUtil::getColorByState(state));
    // Without seconds left the line is hidden anyway, and the clock keeps its old value.
    if (seconds > 0) clock_->setSecond(seconds);
}

void WarpathView::explainRest() {
    const int more = CDInfoUtil::countUntilRest(ModelCD::Campaign);
    showHint(more > 0 ? text("WarpathView_RestSoon", more) : text("WarpathView_RestNow"));
}

void WarpathView::askToClearCD() {
    constexpr int kQuestion = 100;
    // Reckoned from the seconds left at this moment. clearCD sends just the cooldown's id, so the
    // price here serves to inform him.
    const int price =
        CDInfoUtil::getClearCDPrice(ModelCD::Campaign, CDInfoUtil::getCDTimeInSecond(cooldown()));
    DialogueView* question = DialogueView::create();
    question->addMessage(text("WarpathView_SureConsumeClearCD", price));
    question->addButtonClose();
    question->addButtonCancel({}, "WarpathView_Btn_Cancel");
    question->addButtonConfirm({this, &WarpathView::clearCD});
    scenes()->getCurrentScene()->addChild(question, 0, kQuestion);
}

// Changes nothing on the screen itself; the line is renewed in receiveClearCD when the reply
// reports success.
void WarpathView::clearCD() {
    gameWorld()->getModelCD()->requestClearCD(cooldown()->getID());
}

void WarpathView::receiveClearCD(SFActionEvent* event) {
    using enum answers::EndCooldown;
    const auto answer = event->getAnswer(messages.endCooldown);
    if (answer == Done) {
        FlyWordView::showFlyWord("WarpathView_ClearSuccess");
        return updateCD();
    }
    showRefusal(answer, {{NoGold, "WarpathView_NotEnoughGold"}, {IsOver, "WarpathView_CDEnd"}},
                "TipMgr_IllegalOpt");
}

// --- battles

void WarpathView::noteReward(SFActionEvent* event) {
    if (event->getStatus() != 0) return;
    reward_ = gameWorld()->getModelWarpath()->getPassReward(size_t(json::integer(event->getArgument(1))));
}

// When the beaten commander has said his farewell.
void WarpathView::showReward() {
    // While a window is open it tries again later, and reward_ stays untouched until then.
    if (touches().getUppermostWindow()) return scheduleOnce({this, &WarpathView::showReward}, 0);
    const ModelPassRewardItem box = std::exchange(reward_, {});
    const int coins[] = {box.getGold(), box.getSilver(), box.getWeiwang(), box.getMeadls(), box.getFood()};
    // Compares the number of zeros with the number of coins: 200 silver and nothing else gives 4
    // zeros of 5, so the box is shown. With 5 zeros it isn't, even if it has a bugle or equipment.
    if (std::ranges::count(coins, 0) == std::ssize(coins)) return; // the rest alone is no box
    scenes()->getCurrentScene()->addChild(
        BattleReward::BattleRewardNode(box.getGold(), box.getSilver(), box.getWeiwang(), box.getMeadls(),
                                       box.getFood(), box.getBugle(), box.getEquip()),
        SceneOrder::Gifts);
}

// Leaves defeat_ in one of two states: without advice while it is still sought, or with an empty
// Counsel when none will come. showAdvice tells them apart to decide whether its screen has to
// wait.
void WarpathView::noteDefeat(SFActionEvent* event) {
    const ModelFormation::Battle& lost = gameWorld()->getModelFormation()->getLost();
    // If no lost battle is on record, the defeat is still noted.
    if (lost && lost->type != FightDuel::Campaign) return; // a duel, while the arena lay over the map
    defeat_ = {.isDrawn = event->getSourceMsgId() == ReplyId(LocalMessage::BattleDrawn)};
    if (json::integer(event->getArgument(0)) == 0) defeat_->advice = Counsel(); // nobody seeks any
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting( // who has held out there, but is fewer now
        messages.campaignMap, map_->getCurrentMap());
}

// It may take longer than he looks at the battle's result. Meanwhile he may have lost a duel in the arena.
void WarpathView::noteAdvice(SFActionEvent* event) {
    if (AdviceFor(json::integer(event->getArgument(1))) != AdviceFor::Defeat) return;
    const Counsel advice = Counsel::read(event->getArgument(0));
    if (defeat_) defeat_->advice = advice;
    if (advice_) advice_->hear(advice);
}

void WarpathView::showAdvice() {
    // Taking the defeat out means that a repeated message finds none and opens no second screen.
    const std::optional<Defeat> defeat = std::exchange(defeat_, std::nullopt);
    if (!defeat) return;
    if (advice_) advice_->removeFromParent();
    advice_ = WarpathStrongView::initWarpathStrongView(defeat->advice.value_or(Counsel()));
    if (defeat->isDrawn) advice_->getForm()->setTitle("WarpathStrongView_Drawn");
    // An empty Counsel has been passed in both when none is sought and when it is still on its
    // way. This call marks the second case, in which noteAdvice will deliver it.
    if (!defeat->advice) advice_->await();
    advice_->followHim();
    addChild(advice_.get(), kWindows);
}

void WarpathView::tellStory() {
    ModelWarpath* campaign = gameWorld()->getModelWarpath();
    const int army = campaign->getLastestDefeatedArmyId();
    // Reset before the story is told, so that the same army isn't reported again by a later
    // message.
    campaign->setLastestDefeatedArmyId(0);
    hooks::StoryMgr::defeated(army, "Warpath");
}

// Reached from the button and from tellHistory; the flag keeps a second call from opening it
// twice.
void WarpathView::openHistory() {
    if (isHistoryOpen_) return;
    isHistoryOpen_ = true;
    // On a first reading the button is disabled, so turnHistory can't close the story early.
    // historyClosed enables it again.
    history_->setEnabled(isStoryRead(map_->getCurrentMap())); // the first time he reads to the end
    hooks::HistortContentView::open(map_->getCurrentMap());
}

void WarpathView::historyClosed() {
    isHistoryOpen_ = false;
    history_->setEnabled(true);
}

// Closing is merely requested here. The flag falls in historyClosed, when the message about it
// arrives.
void WarpathView::turnHistory() {
    if (isHistoryOpen_)
        SFGameSimulator::sendLocal(LocalMessage::CloseHistory);
    else
        openHistory();
}

// --- the tutorial

void WarpathView::cmd_handder(SFActionEvent* event) {
    // Orders other than these two are ignored.
    switch (json::integer(event->getArgument(0))) {
    case TutorOrder::OpenSeventhArmy: return openArmy(map_->getCurrentMap(), 1007);
    case TutorOrder::OpenNextArmy:
        // The next army is looked up on map 0, so on another map the order does nothing.
        if (map_->getCurrentMap() != 0) return;
        const ModelWarpathMap& map = gameWorld()->getModelWarpath()->getMapById(0);
        // getNextPlace gives a position in the map's list, which must first be turned into the
        // army's id.
        openArmy(0, map.getMapRaw().getArmyRawListItem(map.getNextPlace()).getId());
    }
}
