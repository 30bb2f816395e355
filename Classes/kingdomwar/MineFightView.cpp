/*
 * Runs the screen of a timed battle: it asks the server to let the player in, turns the server's
 * messages into changes of the map, the panel and the bar, and sends what he taps as requests. An
 * accepted entry sets hasEntered_, and the first map update that finds his camp clears it. What a
 * duel brings about is gathered in outcome_ and applied in one go by duelPlayEnd, when the duel
 * has ended or when none has begun. The ways out meet in returnCity, while onExit tells the server
 * if he leaves by another road.
 */
#include "Classes/kingdomwar/MineFightView.h"

#include "Classes/kingdomwar/MineFightLayer.h"
#include "Classes/kingdomwar/MineFightPanel.h"
#include "Classes/kingdomwar/MineFightRewardView.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/ModelCD.h"
#include "Classes/models/ModelMineFightRewardRank.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Refusal.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(MineFightView);

namespace {

// The values are indices as well: into kTokens, the names, tokens_ and the flags that the server
// sends. A new token has to keep all of these in step.
enum Token { Conscript, Raid, Move, Disturb }; // the last three are modes of the map
constexpr ButtonLook kTokens[] = {{"btn_minefight_zheng_normal.png", "btn_minefight_zheng_down.png"},
                                  {"btn_minefight_xi_normal.png", "btn_minefight_xi_down.png"},
                                  {"btn_minefight_chi_normal.png", "btn_minefight_chi_down.png"},
                                  {"btn_minefight_rao_normal.png", "btn_minefight_rao_down.png"}};
constexpr Style kText{
    .font = "font2", .size = "size18px", .colour = "color4", .outline = "Stroke1", .outlineWidth = 2};
constexpr char kDuel[] = "mineFightBattle"; // the scene node

int fightSeconds() {
    return calendar::mines::kFight.getSecondsLeft(getGameHour());
}

void showRefusedMarch() { // of all reasons he can mend only this one
    if (player()->getSoldier() < 1) FlyWordView::showFlyWord("MineFight_TroopShort");
}

int levelOf(int spot) {
    return ModelMineFightRawMgr::shared()->getRawById(spot).getLevel();
}

} // namespace

bool MineFightView::init() {
    if (!CCWinForm::init()) return false;
    map_ = add(this, MineFightLayer::node());
    // The frame covers just the visible part of the screen, so whatever is placed from one of its
    // corners stays in sight on a screen of any shape.
    Node* const frame = add(this, Node::create(), {adapterGetdScnVisibleOrigin()});
    frame->setContentSize(adapterGetVisibleSize());
    initTokens(frame);
    initBar(frame);
    panel_ = add(frame, MineFightPanel::create(), {.at = {0, -MineFightPanel::kSize.height}, .from = UpLeft});
    buff_ = add(frame, Node::create(), {.at = {10, -MineFightPanel::kSize.height - 5}, .from = UpLeft});

    notify_.addObserver(messages.mineFight, this, &MineFightView::receiver_mineFight_mapUpdate_resp,       //
                        messages.enterMineFight, this, &MineFightView::receiver_mineFight_enter_resp,      //
                        messages.leaveMineFight, this, &MineFightView::returnCity,                         //
                        messages.moveToMine, this, &MineFightView::receiver_mineFight_move_resp,           //
                        messages.dig, this, &MineFightView::receiver_mineFight_mine_resp,                  //
                        messages.callMiners, this, &MineFightView::receiver_mineFight_conscription_resp,   //
                        messages.disturbMine, this, &MineFightView::receiver_mineFight_disturb_resp,       //
                        messages.mineBoosts, this, &MineFightView::receiver_mineFight_inspireUpdate_resp,  //
                        messages.scoutMines, this, &MineFightView::receiver_mineFight_detect_resp,         //
                        messages.attackMine, this, &MineFightView::receiver_mineFight_attack_resp,         //
                        messages.attackedAtMine, this, &MineFightView::receiver_mineFight_beAttack_resp,   //
                        messages.disturbedAtMine, this, &MineFightView::receiver_mineFight_beDisturb_resp, //
                        LocalMessage::OpenMineResults, this, &MineFightView::timeToExit);
    hooks::FightView::duelEnded.observe({this, &MineFightView::duelPlayEnd});
    hooks::MineFightView::ended.observe({this, &MineFightView::showNotice});
    // Asked last, when the children are built and the observers set, so that the answer finds its
    // handler and the handler finds the map and the panel.
    entry_.ask({this, &MineFightView::giveUpEntry}, messages.enterMineFight);
    return true;
}

// The mines begin right of the panel. Below it, above the chat's lines, nothing else wants to be tapped.
void MineFightView::initTokens(Node* frame) {
    constexpr Point kFirst{46, 130};
    constexpr float kApart = 82, kScale = 0.8f;
    constexpr const char* kNames[] = {"conscript", "raid", "march", "disturb"};
    for (int token = Conscript; token <= Disturb; ++token) {
        // Conscription acts at once and needs no target. The other three hand their number to
        // clickToken, which switches a mode of the map.
        const Callback clicked = token == Conscript ? Callback(this, &MineFightView::conscript)
                                                    : Callback(this, &MineFightView::clickToken, token);
        tokens_[token] = add(frame, button(kTokens[token], clicked),
                             {.at = kFirst + Point{kApart * float(token), 0}, .tag = token});
        tokens_[token]->setScale(kScale);
        giveName(tokens_[token], kNames[token]);
        // Hidden until updateToken learns from the server which of them he has.
        tokens_[token]->setVisible(false);
    }
}

void MineFightView::initBar(Node* frame) {
    constexpr float kScale = 0.8f, kButton = 136, kGap = 30;
    // The offsets count from the lower right corner. The first button ends at 0, the second at
    // -136 - 30 = -166, to the left of it.
    const auto order = [&](const char* name, const char* look, float x, void (MineFightView::*clicked)()) {
        SFMenuItemImage* const item = button({look}, {this, clicked});
        item->setScale(kScale);
        giveName(item, name);
        add(frame, item, {.at = {x, 0}, .from = DownRight, .anchor = DownRight});
    };
    order("scout", "btn_minefight_blue_normal.png", 0, &MineFightView::detect);
    order("mine", "btn_minefight_red_normal.png", -kButton - kGap, &MineFightView::mine);
    add(frame, button(kBackButton, {this, &MineFightView::closeCCWinForm}),
        {.at = {-10, -10}, .from = UpRight, .anchor = UpRight});

    fightClock_ = CountDownNode::countDownNode(fightSeconds(), kText, {this, &MineFightView::fightTimeUp},
                                               CountDownNode::Minutes);
    mineClock_ =
        CountDownNode::countDownNode(0, {.size = kText.size, .colour = "color9", .outline = kText.outline},
                                     {this, &MineFightView::mineTimeUp}, CountDownNode::Minutes);
    people_ = label("", kText);
    people_->setAlign(Align::Right);
    // The mine clock is centred at -1.5 * 136 - 30 = -234, the middle of a button 136 wide that
    // ends at -166. The number of people ends at -312, ten to the left of that button.
    add(frame, {{line({label("MineFight_EndsIn", kText), fightClock_}, 8),
                 {.at = {-76, -37}, .from = UpRight, .anchor = MiddleRight}},
                {mineClock_, {.at = {-1.5f * kButton - kGap, 68}, .from = DownRight, .anchor = Centre}},
                {people_, {.at = {-2 * kButton - kGap - 10, 28}, .from = DownRight, .anchor = MiddleRight}}});
}

// --- the way in and out

void MineFightView::receiver_mineFight_enter_resp(SFActionEvent* event) {
    const Json::Value& state = event->getArgument(1);
    using enum answers::EnterMines;
    switch (event->getAnswer(messages.enterMineFight)) {
    case Done:
        // Both flags are set before the map is asked for below: the next map update then takes him
        // to his camp, and from now on onExit owes the server a word.
        hasEntered_ = isThere_ = true;
        updateCD(state);
        panel_->updateBoostCD(json::as<ModelCD::Time>(json::member(state, "isc")));
        panel_->setCanBoost(json::boolean(state, "cis"));
        SFGameSimulator::shared()->sendActionRequest(messages.mineBoosts);
        SFGameSimulator::shared()->sendActionRequest(messages.mineFight);
        return;
    // First the way back, then the word, so that it isn't spoken on a screen that is being left.
    case NoHeroes: returnCity(); return FlyWordView::showFlyWord("MineFight_NoGeneral");
    case NotNow:
    case Illegal: return returnCity();
    }
}

void MineFightView::giveUpEntry() {
    returnCity();
    FlyWordView::showFlyWord("LoadingMgr_ObtainDataFail"); // once more: the first one went with this screen
}

void MineFightView::closeCCWinForm() {
    // A second tap replaces the open question instead of laying another one over it.
    if (question_) question_->removeFromParent();
    // While the fight lasts the server has to be told that he goes. Afterwards a yes leads
    // straight back to the city.
    question_ = calendar::mines::kFight.hold(getGameHour())
                    ? DialogueView::ask(this, "MineFight_ExitFightConfirm", &MineFightView::sendLeaveRequest)
                    : DialogueView::ask(this, "MineFight_ExitFightAndReturn", &MineFightView::returnCity);
}

// Whatever the answer is, or if there is none: nobody is kept here.
void MineFightView::sendLeaveRequest() {
    // Cleared before the request, or onExit would send a second one when the answer closes this
    // screen.
    isThere_ = false;
    leave_.ask({this, &MineFightView::returnCity}, messages.leaveMineFight);
}

// He may be led anywhere, as by a name in the chat. His men don't fight on without him.
void MineFightView::onExit() {
    // The exchange clears the flag whatever the hour is, so one entry leads to one message at
    // most, even if onExit should run again.
    if (std::exchange(isThere_, false) && calendar::mines::kFight.hold(getGameHour()))
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.leaveMineFight);
    CCWinForm::onExit();
}

void MineFightView::returnCity() {
    // The callback of leave_ and the observed message can both lead here for one departure. Once
    // the view is off the stage the second call does nothing.
    if (!isRunning()) return;
    SFGameSimulator::sendLocal(LocalMessage::RefreshFunctions);
    scenes()->removeWith(kDuel, true); // one that has just begun
    ActiveOption::openCastleView();
}

// The results come by themselves. Without them he is asked whether he wants to wait any longer.
void MineFightView::fightTimeUp() {
    constexpr float kPatience = 10; // seconds
    scheduleOnce({this, &MineFightView::missResults}, kPatience);
}

void MineFightView::missResults() {
    // Results that wait behind a duel count as arrived, since duelPlayEnd will show them.
    if (!results_ && !outcome_.hasResults) closeCCWinForm();
}

void MineFightView::timeToExit() {
    // The results may be announced again while they are open, and one window is enough.
    if (results_ || !isRunning()) return;
    // A duel on the stage, or words still to be told, put the results off. The flag leaves it to
    // duelPlayEnd to show them.
    outcome_.hasResults =
        scenes()->isSceneNodeExist(kDuel) || !outcome_.words.empty(); // or it is about to begin
    if (!outcome_.hasResults) showResults();
}

void MineFightView::showResults() {
    if (question_) question_->removeFromParent();
    MineFightRewardView* const results = MineFightRewardView::create();
    results->setCloseCallBack({this, &MineFightView::returnCity});
    // They hang beside this view and not in it, so the parent owns them and results_ merely
    // watches whether they are still there.
    getParent()->addChild(results, SceneOrder::OverWindows); // over whatever is open
    results_ = results;
}

// --- the map

void MineFightView::receiver_mineFight_mapUpdate_resp(SFActionEvent* event) {
    // The time comes from the calendar and not from the message, so even a failed update sets the
    // clock right. With nothing left the clock isn't touched.
    if (const int left = fightSeconds()) fightClock_->setSecond(left);
    if (event->getStatus() != 0) return;
    const int twice = json::integer(event->getArgument(4));
    map_->updateStatus(event->getArgument(1));
    map_->updateAlliance(event->getArgument(2));
    updateWeakBuff(event->getArgument(3));
    if (twice) map_->showDouble(twice);
    // A zero leaves the number of people as it stands.
    if (json::integer(event->getArgument(5))) updateMinePeopleNum(event->getArgument(5));
    // If no camp is found the flag stays set and the next update tries again. Once it is found,
    // later updates leave his token and the view alone.
    if (hasEntered_) hasEntered_ = !goToCamp();
}

// Used on entry and after he has been driven back. The modes, the scouts' numbers and the mark in
// outcome_ are cleared even if no camp turns up, but the view moves only when there is one.
bool MineFightView::goToCamp() {
    outcome_.isDrivenBack = false;
    for (const int mode : {Raid, Move, Disturb}) endMode(mode);
    map_->hiddenNumberFromDetect();
    if (map_->initPlayerId() < 0) return false;
    lookAtToken();
    // Has to follow initPlayerId, because the text depends on the spot where the map has him now.
    updateMinePeopleNum(0);
    return true;
}

// When the whole map can almost be seen its mines lie beside the panel, not below it.
void MineFightView::lookAtToken() {
    constexpr float kAlmost = 100;
    // The focus comes first, since the correction below keeps its height and replaces only the
    // horizontal position.
    map_->requestFocusFromPlayerView();
    const Size map = map_->getContentSize() * map_->getScale();
    // With a screen 1024 wide, a map that measures 1100 after scaling has 76 to spare and is laid
    // against the left edge. One of 1200 has 176 and keeps the focus.
    if (map.width - adapterGetVisibleSize().width < kAlmost)
        map_->setPosition(adapterGetdScnVisibleOrigin().x, map_->getPosition().y);
}

void MineFightView::updateMinePeopleNum(const Json::Value& count) {
    constexpr const char* kCrowds[] = {"MineFight_Rich", "MineFight_Normal", "MineFight_Crowd",
                                       "MineFight_HugeCrowd"};
    const int spot = map_->getPlayerAtMineId();
    // A negative spot means that he has no place on the map yet, so there is nothing to count.
    if (spot < 0) return;
    const int people = json::as<json::Within<0, 10'000>>(count), level = levelOf(spot),
              room = mines::getRoom(level);
    // A spot without room shows a text instead of numbers, and the crowd isn't worked out for it.
    // Elsewhere getCrowd has to give 0 to 3, an index into kCrowds.
    people_->setString(room ? text("MineFight_TotalPeople") + formatString("%d/%d", people, room) +
                                  text(kCrowds[mines::getCrowd(people, level)])
                            : text("MineFight_LeaveCamp"));
}

void MineFightView::updateWeakBuff(const Json::Value& kingdoms) {
    constexpr struct {
        const char *icon, *name;
    } kBuffs[] = {{"minefight_buff_tcdk.png", "MineFight_FightTogether"},
                  {"minefight_buff_bsyz.png", "MineFight_LastStand"},
                  {"minefight_buff_pfcz.png", "MineFight_BurnOnesBoats"}};
    const int buff = readStatus(json::element(kingdoms, size_t(player()->getKindomId())));
    // Emptied before the number is tested, so that a buff which has ended disappears.
    buff_->removeAllChildren();
    // The numbers 0 to 2 pick a buff, and the same index picks its bonus. Others show nothing. The
    // test for negative ones must come before the cast, which would make them huge.
    if (buff < 0 || size_t(buff) >= std::size(kBuffs)) return;
    add(buff_, column({line({picture(kBuffs[buff].icon),
                             label(formatString("+%d%%", mines::kBonuses[size_t(buff)]), kText)},
                            8),
                       label(text("MineFight_AttackDefence") + text(kBuffs[buff].name), kText)},
                      4));
}

void MineFightView::updateCD(const Json::Value& ends) {
    // One end of waiting goes to the map and to the panel, so that both agree on when he may act.
    const int64_t action = json::as<ModelCD::Time>(json::member(ends, "mvc"));
    map_->updateMoveCD(action);
    panel_->updateMoveCD(action);
    updateMineCD(json::as<ModelCD::Time>(json::member(ends, "mic")));
}

// Kept apart from updateCD because a disturbance by an enemy changes this wait alone. The server
// gives the moment when it ends, and the clock wants the seconds that are left.
void MineFightView::updateMineCD(int64_t end) {
    map_->updateMineCD(end);
    panel_->updateMineCD(end);
    mineClock_->setSecond(getSecondsUntil(end));
}

void MineFightView::mineTimeUp() {
    mineClock_->setString("");
}

// --- tokens

void MineFightView::updateToken(const Json::Value& flags) {
    // The flags lie in the order of Token, and 1 means that he has it: 1, 0, 1, 0 shows
    // conscription and march and hides the other two. A token that is gone takes its mode with it,
    // or the mode would stay on without a button to end it.
    for (int token = Conscript; token <= Disturb; ++token) {
        const bool has = json::integer(flags, size_t(token)) == 1;
        tokens_[token]->setVisible(has);
        if (!has) endMode(token);
    }
}

void MineFightView::conscript() {
    // With full ranks the request isn't sent, so the token isn't spent for nothing.
    if (player()->getSoldier() >= player()->getSoldierMax())
        return FlyWordView::showFlyWord("MineFight_TroopsFull");
    conscription_.ask({}, messages.callMiners);
}

void MineFightView::clickToken(int token) {
    // Remembered now, as endMode changes it. If he taps the march while a raid is on, the raid
    // ends and the march begins. If he taps the march again, it ends and the comparison below
    // stops there.
    const int before = map_->getMode();
    // During the wait the tap is refused before anything changes, so a mode that is on stays on.
    if (!map_->canMove()) return FlyWordView::showFlyWord("MineFight_ActionCoolingdown");
    endMode(before);
    if (token == before) return;
    // The map may find no target for this token. Then the button keeps its normal look and he is
    // told why.
    const bool isOfUse = map_->showTokenFromId(token);
    // The pressed picture serves as the normal one while the mode is on. endMode puts the usual
    // pair back.
    if (isOfUse) setLook(tokens_[token], {kTokens[token].pressed});
    FlyWordView::showFlyWord(isOfUse ? MineFightLayer::getOrder(token) : "MineFight_NoEnemyAround");
}

bool MineFightView::endMode(int mode) {
    // Conscription is no mode of the map, so updateToken can pass every token without a test of
    // its own. The result tells callers whether a token was really in use.
    if (mode == Conscript || map_->getMode() != mode) return false;
    map_->hiddenTokenFromId(mode);
    setLook(tokens_[mode], kTokens[mode]);
    return true;
}

// The first of these is requested on entry, and its flags bring the tokens into sight.
void MineFightView::receiver_mineFight_inspireUpdate_resp(SFActionEvent* event) {
    if (event->getStatus() != 0) return;
    panel_->initBoost(event->getArgument(1));
    updateToken(event->getArgument(2));
    panel_->updateDefineContinuous(json::integer(event->getArgument(3)));
}

void MineFightView::receiver_mineFight_conscription_resp(SFActionEvent* event) {
    if (event->getStatus() != 0) return;
    updateToken(event->getArgument(1));
    FlyWordView::showFlyWord("MineFight_TroopRestored");
}

// --- moves and attacks

void MineFightView::receiver_mineFight_move_resp(SFActionEvent* event) {
    map_->hiddenNumberFromDetect();
    using enum answers::MarchToMine;
    switch (event->getAnswer(messages.moveToMine)) {
    case Done:
        // A march by token costs him the token, so new flags are read only if that mode was on. An
        // ordinary move leaves the tokens as they are.
        if (endMode(Move)) updateToken(event->getArgument(2));
        outcome_.isDrivenBack = false; // he has left the camp since
        // The spot is set before the people are counted, because updateMinePeopleNum asks the map
        // where he stands.
        map_->updatePlayerId(readStatus(event->getArgument(4)));
        updateCD(event->getArgument(1));
        return updateMinePeopleNum(event->getArgument(3));
    case TooLate:
        // The mode ends, but no flags are read: the token is still his.
        endMode(Move);
        return FlyWordView::showFlyWord(
            std::string("Oops, somebody has been there. Please pick another mine. "));
    case Illegal: break;
    }
    // Any answer other than the two that return above ends up here.
    showRefusedMarch();
}

void MineFightView::receiver_mineFight_attack_resp(SFActionEvent* event) {
    map_->hiddenNumberFromDetect();
    // Has to come before the general test of the status, which knows nothing of a target that has
    // gone.
    if (event->getAnswer(messages.attackMine) == answers::MarchToMine::TooLate) {
        endMode(Raid);
        return FlyWordView::showFlyWord( // the spelling is given, too
            std::string("Oops, your target has gone. Please choose another target to attck."));
    }
    if (event->getStatus() != 0) return showRefusedMarch();
    const bool hasWon = json::integer(event->getArgument(5)) == 1;
    tellAfterDuel(text(hasWon ? "MineFight_ExpelBackToCamp" : "MineFight_FailedInAttack",
                       json::line(event->getArgument(4))));
    if (endMode(Raid)) updateToken(event->getArgument(3));
    // The waits count from now, while the new spot is held back until the duel is over.
    updateCD(event->getArgument(1));
    outcome_.isDrivenBack = false; // he has left the camp since
    // tellAfterDuel has merely started a timer, so there is still time to fill these in. A spot
    // that isn't null tells duelPlayEnd that he has moved.
    outcome_.spot = event->getArgument(2);
    outcome_.people = event->getArgument(6);
}

void MineFightView::receiver_mineFight_beAttack_resp(SFActionEvent* event) {
    const bool hasLost = json::integer(event->getArgument(0)) == 1,
               isBack = json::boolean(event->getArgument(1));
    const std::string attacker = json::line(event->getArgument(3));
    // Set but not cleared here: a later attack that he withstands must not undo an earlier one
    // that drove him off.
    if (isBack) outcome_.isDrivenBack = true;
    if (hasLost)
        tellAfterDuel(isBack ? text("MineFight_LoseAndBackToCamp", attacker) : "");
    else
        tellAfterDuel(isBack ? text("MineFight_FullDefence")
                             : attacker + text("MineFight_AttackYouAndFailed"));
    panel_->updateDefineContinuous(json::integer(event->getArgument(2)));
    updateToken(event->getArgument(4));
}

// The end of a duel that is shown is told. One that comes while he watches another one is never seen, and
// some have no report. What has come of them counts all the same.
void MineFightView::tellAfterDuel(const std::string& words) {
    // The break goes only between two texts: "A" and then "B" give two lines, "A" and then nothing
    // stays "A".
    outcome_.words += (outcome_.words.empty() || words.empty() ? "" : "\n") + words;
    awaitDuel();
}

void MineFightView::awaitDuel() {
    constexpr float kUntilItBegins = 3; // seconds; longer while its report is fetched
    scheduleOnce({this, &MineFightView::tellIfNoneComes}, kUntilItBegins);
}

void MineFightView::tellIfNoneComes() {
    // A duel on the stage reports its own end through the hook, so the timer has no more to do.
    if (scenes()->isSceneNodeExist(kDuel)) return;
    // Stays false unless the hook sets it. If a duel is being prepared, another three seconds are
    // waited, as often as needed.
    bool isAboutToBegin = false;
    hooks::FightMgr::isBusy(isAboutToBegin);
    if (isAboutToBegin)
        awaitDuel();
    else
        duelPlayEnd();
}

void MineFightView::duelPlayEnd() {
    touches().surprise(); // a second tap on "Skip" means no mine
    // Takes the words out of outcome_, so it has to run before the rest is moved away.
    showNotice();
    // The hook and the timer can both arrive here for the same duel. As the outcome is emptied
    // before it is applied, the second call finds nothing to do.
    const Outcome outcome = std::exchange(outcome_, {});
    if (!outcome.spot.isNull()) {
        map_->updatePlayerId(readStatus(outcome.spot));
        updateMinePeopleNum(outcome.people);
    }
    // After the spot, so that the camp has the last word. A successful attack clears this mark, so
    // if it is set along with a spot he was driven back after that attack.
    if (outcome.isDrivenBack) goToCamp();
    if (outcome.hasResults) showResults();
}

// Also called when the battle ends, so words that are waiting are told then. The exchange keeps
// them from being told twice.
void MineFightView::showNotice() {
    if (!outcome_.words.empty()) FlyWordView::showNews(std::exchange(outcome_.words, ""));
}

// --- silver

void MineFightView::mine() {
    const int spot = map_->getPlayerAtMineId();
    if (spot < 0) return;
    // Tested before the wait, so that at a spot of level 0 he learns the real reason and doesn't
    // wait in vain.
    if (levelOf(spot) == 0) return FlyWordView::showFlyWord("MineFight_Unmineable");
    if (!map_->canMine()) return FlyWordView::showFlyWord("MineFight_MineCoolingdown");
    mine_.ask({}, messages.dig);
}

void MineFightView::receiver_mineFight_mine_resp(SFActionEvent* event) {
    if (event->getStatus() != 0) return;
    updateCD(event->getArgument(1));
    FlyWordView::playStringAnimation({{Reward::Silver, json::integer(event->getArgument(2))}});
}

void MineFightView::receiver_mineFight_disturb_resp(SFActionEvent* event) {
    if (event->getStatus() != 0) return;
    endMode(Disturb);
    updateToken(event->getArgument(1));
    FlyWordView::showFlyWord(text("MineFight_DisturbSucceeded", json::line(event->getArgument(2))));
}

void MineFightView::receiver_mineFight_beDisturb_resp(SFActionEvent* event) {
    if (event->getStatus() != 0) return;
    // He loses time for digging only. His wait for moves is left as it was.
    updateMineCD(json::as<ModelCD::Time>(event->getArgument(2)));
    FlyWordView::showNews(text("MineFight_DisturbYouAndCooldown", json::line(event->getArgument(1))));
}

// --- scouts

void MineFightView::detect() {
    if (player()->getGold() < mines::kScoutsPrice) return refuseForGold("SeigeTeamView_GoldShortage");
    if (question_) question_->removeFromParent();
    // The spot is tied to the question, because the battle goes on while he thinks it over.
    question_ = DialogueView::ask(this, text("MineFight_CostForInvestigating", mines::kScoutsPrice),
                                  &MineFightView::sendDetectRequest, map_->getPlayerAtMineId());
}

void MineFightView::sendDetectRequest(int spot) {
    // If he was asked at spot 12 and stands at 15 when he agrees, nothing is sent or paid. He may
    // also have been driven off in a duel whose end the map doesn't show yet, so the mark is
    // looked at too.
    const bool isStillThere = spot == map_->getPlayerAtMineId() && !outcome_.isDrivenBack;
    if (isStillThere) detection_.ask({}, messages.scoutMines);
}

void MineFightView::receiver_mineFight_detect_resp(SFActionEvent* event) {
    // The numbers stay until an answer to a move or an attack, or the way to the camp, hides them.
    if (event->getStatus() == 0) map_->showNumberFromDetect(event->getArgument(1));
}
