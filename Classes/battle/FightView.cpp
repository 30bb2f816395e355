/*
 * Leads one battle from its report to its result. The report, fetched or handed over, builds the
 * field behind a curtain; when that opens, the troops line up and play() begins the fight, unless
 * a story holds it back. From then on update() drives the field until it calls end(), which leads
 * to the result, and from there to a replay or away. isHeld_ says that the fight waits to begin,
 * and isSkipped_ that the player wants the result at once; most steps ask one of them. The view
 * must be in its scene before a report comes, since the scene's name decides whether there is a
 * result.
 */
#include "Classes/battle/FightView.h"

#include "Classes/advice/AdviceSearch.h"
#include "Classes/advice/NextBattle.h"
#include "Classes/battle/AfterBattle.h"
#include "Classes/battle/Errand.h"
#include "Classes/battle/FightCurtain.h"
#include "Classes/battle/FightMgr.h"
#include "Classes/battle/FightResult.h"
#include "Classes/battle/TroopBox.h"
#include "Classes/battle/UnseenBattle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/TouchPriority.h"
#include "engine/input/touches.h"
#include "engine/system/clock.h"
#include "engine/system/notices.h"
#include "engine/system/settings.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {

enum Tag { kSkip = 101, kResult = 130, kHint = 132, kInformation = 140 };
constexpr char kHints[] = "BATTLE_HINTS"; // a setting: in how many battles he has been told of haste
constexpr int kMostHints = 3;
constexpr int kPanel = 22; // z, over all that moves

void triggerGuide(int event) {
    hooks::GuideMgr::triggerGuideEvent(event);
}

} // namespace

// --- from the report to the first blow

bool FightView::init() {
    if (!Layer::init()) return false;
    setPosition(adapterGetLeftBottomOffset());
    setModal(TouchPriority::Results);
    // leave() starts the city's music again.
    AudioManager::shared()->stopMusic();
    notify_.addObserver(LocalMessage::Tutor, this, &FightView::cmd_handder, //
                        LocalMessage::TalkEnded, this, &FightView::endTalk);
    hooks::FightView::hold.observe({this, &FightView::hold});
    scheduleUpdate();
    return true;
}

void FightView::prepare(const std::string& address, bool isNews) {
    // Set before the request, because prepareWithContent reads it when the report is there.
    isNews_ = isNews;
    HttpAsynchronousMgr::shared()->getQuietly(address, {this, &FightView::httpRespond});
    FightCurtain::await({this, &FightView::giveUp});
}

void FightView::httpRespond() {
    if (const auto report = FightUtil::getFetchedDuel()) return prepareWithContent(*report);
    giveUp();
    FlyWordView::showFlyWord("FightMgr_NullTips");
}

void FightView::prepareWithContent(const FightDuel& report, bool isTutorial) {
    // Asks the parent scene, so the view must have been added to it by now. Tutorial and mine go
    // without advice, as they show no result to read it in.
    const bool hasResult = !isTutorial && !isOfMine(); // in which he would read how it has ended
    isTutorial_ = isTutorial;
    if (hasResult && isNews_ && report.armies[0].name == player()->getNickName()) unseen::remember(report);
    AdviceSearch::end(); // about the last one
    if (hasResult) advice_ = FightAdvice::create(report);
    if (advice_) askWhatHelps();
    showAllItems(report);
}

// Is a levy due, or a target reached?
void FightView::askWhatHelps() {
    for (const RequestId question : {messages.target, messages.taxes})
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(question);
}

// The battle counts all the same.
void FightView::giveUp() {
    FightCurtain::remove();
    if (!leaveWithoutResult()) back();
}

// The tutorial goes on by itself, and the mine shows what has come of the duel.
bool FightView::leaveWithoutResult() {
    // Copied first, since leave() takes the view off its scene and no member is read after that.
    // For other battles nothing happens, and false tells the caller to go on.
    const bool isTutorial = isTutorial_;
    if (!isTutorial && !isOfMine()) return false;
    leave();
    SFGameSimulator::sendLocal(LocalMessage::BattleLeft, 1);
    if (isTutorial) triggerGuide(lesson::RiderWatched);
    return true;
}

void FightView::leave() {
    // Asked before the removal: without its parent the view has no scene name, and the mine would
    // not hear that the duel has ended.
    const bool isMine = isOfMine();
    SFGameSimulator::shared()->getSceneMgr()->removeWith(getNodeName(), true);
    AudioManager::shared()->playMusic(sound::kCity, true);
    if (isMine) hooks::FightView::duelEnded();
}

std::string FightView::getNodeName() const {
    const auto* node = dynamic_cast<const SFGameScene*>(getParent());
    return node ? node->getContext() : "";
}

void FightView::showAllItems(const FightDuel& report) {
    ColourLayer* const black = ColourLayer::create({0, 0, 0}, 255, adapterGetScreenSize());
    // init() has moved the whole layer by this offset; moved back by as much, the black begins at
    // the corner of the screen.
    black->setPosition(adapterGetLeftBottomOffset() * -1);
    black->setCovering(true);
    addChild(black);
    field_ = FightField::create(report, {.isTutorial = isTutorial_, .isMine = isOfMine()},
                                {this, &FightView::end});
    addChild(field_);
    if (!isOfMine()) triggerGuide(lesson::BattleBegun);

    skip_ = button(kBlueButton, "FightView_Result", {this, &FightView::skip});
    giveName(skip_, "skip battle"); // words keep clear of it
    add(field_.get(), skip_.get(),
        {.at = {480, skip_->getContentSize().height / 2 + 5}, .tag = kSkip, .z = kPanel});

    // A tap on the curtain where the button now lies counts as a skip. It comes before the troops
    // stand, so begin() tells the field to skip once more.
    if (isTutorial_) // he has just read on by taps there
        setSkipping(false);
    else if (FightCurtain::wasTapped(skip_))
        skip();
    FightCurtain::open({this, &FightView::lineUp}, {this, &FightView::doPlay});
}

void FightView::lineUp() {
    field_->lineUp(!isSkipped_);
}

void FightView::doPlay() {
    // Who has skipped doesn't wait the half second.
    if (isSkipped_) return play();
    if (isTutorial_) withholdSkip();
    scheduleOnce({this, &FightView::play}, 0.5f);
}

// A story that is told before the battle calls hooks::FightView::hold, and sends LocalMessage::TalkEnded at
// its end.
void FightView::play() {
    // Cleared before the story is asked: if it has something to tell, it calls hold() during the
    // call below, and the check at the end finds that. Cleared afterwards, the fight would begin
    // under the talk.
    isHeld_ = false;
    if (!isSkipped_)
        hooks::StoryMgr::sceneFightView(field_->getFight().duelData());
    else if (field_->getFight().duelData().type == FightDuel::Campaign)
        hooks::FightView::skipped();
    if (!isHeld_) begin();
}

// Lets a held fight begin just once, whoever comes first. If the player skips 0.3 seconds into a
// replay, skip() begins it, and the timer at 0.8 seconds finds nothing held.
void FightView::playFightAfterWords() {
    if (std::exchange(isHeld_, false)) begin();
}

// A player who hurries through a talk goes on tapping where it stood. The button that skips the battle lies
// there, pale until he has stopped: but not for long, since by now he may mean it.
void FightView::endTalk() {
    // Other talks end too; only one that holds the fight matters here.
    if (!isHeld_) return;
    withholdSkip();
    playFightAfterWords();
}

void FightView::withholdSkip() {
    setSkipping(false);
    withheldAt_ = clock::monotonic();
    awaitCalm();
}

// Each tap on the pale button's watch starts the three seconds anew, but only during the first
// three. Taps after 1 and 2.5 seconds bring the button at 5.5; one after 4 seconds changes
// nothing, so it comes after 6 at the latest.
void FightView::awaitCalm() {
    constexpr float kCalm = 3; // without a tap: so long some read a line of a talk
    if (clock::monotonic() - withheldAt_ > kCalm) return;
    // Takes back the timer of the last tap, which would otherwise offer the button too early.
    unschedule({this, &FightView::offerSkip});
    scheduleOnce({this, &FightView::offerSkip}, kCalm);
}

void FightView::offerSkip() {
    setSkipping(true);
}

// The button stays in sight while it is off, and ccTouchBegan reads from isEnabled() whether it is
// being withheld.
void FightView::setSkipping(bool isPossible) {
    constexpr uint8_t kPale = 120;
    skip_->setEnabled(isPossible);
    skip_->setOpacity(isPossible ? 255 : kPale);
}

void FightView::begin() {
    field_->begin();
    if (isSkipped_) return field_->skip(); // he didn't wait for it
    const int hints = settings().getInt(kHints);
    // Counted when it is shown, in three fights at most, and not twice while one still stands
    // there.
    if (hints >= kMostHints || field_->getChildByTag(kHint)) return;
    settings().setInt(kHints, hints + 1);
    constexpr Point kBelowHisName{248, 541}; // no troop's name comes up there
    add(field_.get(),
        label("FightView_Hasten", {.size = "size8", .colour = "white_1", .outline = "color_black"}),
        {.at = kBelowHisName, .anchor = Centre, .tag = kHint, .z = kPanel});
}

// He knows it from now on.
void FightView::noteHaste() {
    Node* const hint = field_->getChildByTag(kHint);
    if (!hint || !field_->isHastened()) return;
    hint->removeFromParent();
    settings().setInt(kHints, kMostHints);
}

void FightView::update(float dt) {
    // The advice is worked out in small steps beside the fight, and five times as fast once the
    // result is up.
    const int haste = getChildByTag(kResult) ? 5 : 1; // nothing else moves below it
    for (int i = 0; advice_ && i < haste; ++i) advice_->update();
    if (!field_) return;
    noteHaste();
    if (field_->isHastened()) removeChildByTag(kInformation); // he waits for the end, not for words
    field_->fightOn(dt);
}

// Reached by whatever way the view leaves the scene, so the hook is told here and not in leave().
void FightView::onExit() {
    Layer::onExit();
    notices().ignoreAll(this);
    hooks::FightView::ended();
}

// --- what the player does

void FightView::skip() {
    // Set first: begin(), which the next line may call, looks at it to pass over the hint and go
    // straight to the end.
    isSkipped_ = true;
    playFightAfterWords(); // it has not even begun
    field_->skip();
}

// Holds the fight itself until the troops stand, and doesn't go through play(), so the story is
// not told again. end() had hidden the button, and it may still be pale from the first time.
void FightView::replay() {
    removeChildByTag(kResult);
    isSkipped_ = false;
    isHeld_ = true;
    field_->restart();
    skip_->setVisible(true);
    setSkipping(true);
    scheduleOnce({this, &FightView::playFightAfterWords}, 0.8f); // when they have taken their places
}

// Between the end of the fight and the result the button is hidden, and the key does nothing.
bool FightView::keyBackClicked() { // nobody leaves a battle before its result
    if (getChildByTag(kResult))
        back();
    else if (skip_ && skip_->isVisible())
        FlyWordView::showFlyWord("FightView_Stay");
    return true;
}

void FightView::back() {
    // Everything needed afterwards is copied or moved out before leave(), because the view may not
    // outlive its removal. The advice is moved, so that its search can go on without the view.
    const FightDuel duel = field_ ? field_->getFight().duelData() : FightDuel();
    std::shared_ptr<FightAdvice> advice = std::move(advice_);
    const bool isNews = isNews_;
    if (field_) field_->stop();
    leave();
    goOnAfterBattle(duel, std::move(advice), isNews);
}

void FightView::cmd_handder(SFActionEvent* event) {
    constexpr Point kShown{608, 248}; // on the ground
    const int command = json::integer(event->getArguments(), 0);
    // The point is one of the ground, while showTroopAt wants one of the scene.
    if (command == TutorOrder::ShowTroop && field_) showTroopAt(field_->getGround()->toWorld(kShown));
    if (command == TutorOrder::LeaveBattle) back();
}

bool FightView::ccTouchBegan(Touch* touch) {
    if (!field_) return true;
    const bool isRunning = field_->getFight().isRunning();
    // A tap while the button is pale may still belong to the talk, so the wait begins again.
    if (skip_ && !skip_->isEnabled() && isRunning) awaitCalm();
    showTroopAt(touch->getLocation());
    // Lasts as long as the finger is down: ccTouchEnded slows the field, and a cancelled touch
    // goes there too.
    if (isRunning) field_->quicken();
    return true;
}

void FightView::ccTouchEnded(Touch*) {
    if (field_) field_->slowDown();
}

void FightView::showTroopAt(Point at) {
    // The old box goes before anybody is looked for, so a tap on empty ground just closes it.
    removeChildByTag(kInformation);
    const FightTroop* const troop = field_ ? field_->findTroop(field_->getGround()->toLocal(at)) : nullptr;
    if (!troop) return;
    Node* const box = add(this, troopBox(*troop), {.at = toLocal(at), .anchor = UpLeft, .tag = kInformation});
    const Rect screen(adapterGetdScnVisibleOrigin(), adapterGetVisibleSize());
    // Near an edge the box would reach beyond the visible screen, so it is pushed back in.
    box->setPosition(box->getPosition() + wayInto(box->getWorldBox(), screen));
}

void FightView::end() {
    // A fight can end while the button is still pale; the timer must not switch it on once it is
    // hidden.
    unschedule({this, &FightView::offerSkip});
    skip_->setVisible(false);
    if (Node* const hint = field_->getChildByTag(kHint)) hint->removeFromParent();
    if (isSkipped_) return showResult();
    field_->honourVictors();
    scheduleOnce({this, &FightView::showResult}, 0.5f);
}

void FightView::showResult() {
    // When this is true the view has left its scene, and nothing more may be done with it.
    if (leaveWithoutResult()) return;
    removeChildByTag(kInformation);
    FightResult* const result = FightResult::create(field_->getFight(), advice_, isNews_,
                                                    {this, &FightView::back}, {this, &FightView::replay});
    addChild(result, kPanel, kResult);
    bool hasLesson = false;
    attention::hasLesson(hasLesson);
    // Who only watches again gets the bare result. Of the offers below, help is for any new
    // battle, tavern and next army for the campaign alone, and a lesson takes the place of help
    // and tavern.
    if (!isNews_) return;
    if (!hasLesson) result->offerHelp({this, &FightView::back}); // there it is told
    if (field_->getFight().duelData().type != FightDuel::Campaign) return;
    if (!hasLesson) result->offerTavern({this, &FightView::visitTavern});
    if (field_->getFight().getStartNum() > 0) offerNext(result, hasLesson);
}

// A lesson leads him on by itself.
void FightView::offerNext(FightResult* result, bool hasLesson) {
    ModelWarpath* const campaign = gameWorld()->getModelWarpath();
    const int map = campaign->getRivalMap(), next = findNextArmy();
    const int front = ModelWarpath::getFurthestMap();
    if (hasLesson)
        result->offerNext(text("FightView_GoOn"), {this, &FightView::back});
    else if (next)
        result->offerNext(
            text("FightView_Next", campaign->getWarpathRaw(map).getArmyRawList().get(next).getName()),
            {this, &FightView::meetNext, next});
    else if (front > map)
        result->offerNext(text("FightView_Next", text(formatString("GameStepDefine_Force%d", front + 1))),
                          {this, &FightView::goToFront});
}

// The errand comes after back(), when the battle is off the screen. The number was passed by value
// and outlasts the view.
void FightView::meetNext(int army) {
    back();
    Errand::meetArmy(army);
}

void FightView::goToFront() {
    back();
    Errand::goToFront();
}

void FightView::visitTavern(MenuItem* recruit) {
    // Read before back(), which takes away the result and this item with it.
    const int hero = recruit->getTag();
    back();
    Errand::meetRecruit(hero);
}
