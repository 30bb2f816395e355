/*
 * Runs the arena's screen: the rivals in a row, the player's past duels, his tries and his rest,
 * and the reward for his place. The model holds the data; onEnter() and askForChances() ask the
 * server, and its answer leads to refreshArenaView(), which reads the model anew. A duel goes from
 * a click through challenge() and, where chances are told, a RivalForm to requestDuel(). From then
 * on isFighting_ holds refreshes back until the battle has ended or the server has refused. The
 * cells keep fixed indices into enemies_ and records_, so these lists must match what is shown.
 */
#include "Classes/campaign/ArenaView.h"

#include "Classes/campaign/RivalForm.h"
#include "Classes/models/ArenaRewardRawDataMgr.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/OpenWindows.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Scenery.h"
#include "engine/input/touches.h"
#include "rules/ArenaRules.h"
#include "rules/Messages.h"
#include "rules/battle/FightDuel.h"

using namespace engine;
using namespace ui;

namespace {

// A rival's cell has 1000 plus his index in enemies_, so the first is 1001. The rival's form and
// the gold questions share the other tag, and so replace each other.
constexpr int kEnemies = 1000, kQuestion = 3000; // tags; the first one counts on
constexpr size_t kCells = 6;
constexpr Size kRecord{516, 40};
constexpr char kRankScreen[] = "RankListView";

// The arena entered last. Being weak, it turns null when that view is gone, which offerDuel()
// checks.
Weak<ArenaView> latest;

ModelArena* arenaOfPlayer() {
    return gameWorld()->getModelArena();
}

int secondsToRest() {
    return getSecondsUntil(arenaOfPlayer()->getNextChallengeData());
}

// Whether the player has had the gold for it; he hears it in either case.
bool isPaid(SFActionEvent* event, const char* words) {
    using enum answers::Pay;
    const auto answer = answers::Pay(event->getStatus());
    if (answer == Done)
        FlyWordView::showFlyWord(words);
    else
        showRefusal(answer, {});
    return answer == Done;
}

// He has not collected yet what his place at the end of the last year has brought.
bool isRewardWaiting() {
    return !arenaOfPlayer()->getIsGetReward() && arenaOfPlayer()->getLastRanking() > 0;
}

std::vector<Reward> lastReward() {
    ArenaRewardRawDataMgr* const rewards = ArenaRewardRawDataMgr::shared();
    // The place belongs to the year that has ended, so the reward is looked up for the year before
    // the present one.
    return rewards->getReward(arenaOfPlayer()->getLastRanking(), rewards->getYear() - 1);
}

} // namespace

bool ArenaView::init() {
    if (!Layer::init()) return false;
    add(this, Scenery::create("arenview_bg.webp"));
    // Asking for the last index makes all six cells now, not when the first answer comes.
    enemyCell(kCells - 1); // and all before it
    recordCell(kCells - 1);
    initChallengeLine();
    initRecords();
    initRewards();
    arenaOfPlayer(); // must be there to hear the answer
    notify_.addObserver(messages.arena, this, &ArenaView::receiveArenaUpdateResponse,                  //
                        messages.restForArena, this, &ArenaView::receiveAreanClearCdResponse,          //
                        messages.buyArenaFight, this, &ArenaView::receiveArenaBuyChallengeNumResponse, //
                        messages.claimArenaPrize, this, &ArenaView::receiveArenaDrawRewardResponse,    //
                        messages.fightInArena, this, &ArenaView::receiveArenaAttackEnemyResponse,      //
                        messages.formationChanged, this, &ArenaView::askForChances,                    //
                        messages.formations, this, &ArenaView::askForChances); // another one is in use
    // These may come in quick succession, hence the delayed request instead of one for each.
    notify_.addObserver({messages.raiseScience, messages.strengthen, messages.drill}, this,
                        &ArenaView::askSoon);
    // Both hooks end in the same method; the bound flag says whether the rival's form may be
    // skipped.
    hooks::ModelFormation::attackAgain.observe({this, &ArenaView::challengeAgain, false});
    hooks::ModelFormation::attackAtOnce.observe({this, &ArenaView::challengeAgain, true});
    hooks::FightView::ended.observe({this, &ArenaView::receiveBattlePlayEndResponse});
    alarms_.addAlarm(0, this, &ArenaView::updateSettlement); // a day less until then
    return true;
}

void ArenaView::onEnter() {
    Layer::onEnter();
    latest = this;
    // Cleared before the request, since receiveArenaUpdateResponse() ignores answers while a duel
    // is on.
    isFighting_ = false;
    SFGameSimulator::shared()->sendActionRequest(messages.arena);
}

// --- what stands where

EnemyCell* ArenaView::enemyCell(size_t index) {
    // Cell 0 stands for enemies_[1], cell 1 for enemies_[2] and so on. The index is bound once,
    // and a click looks up whoever is at that index then, so a cell can be given another rival
    // without new callbacks.
    while (enemyCells_.size() <= index) {
        const size_t enemy = enemyCells_.size() + 1; // the first one is the player himself
        enemyCells_.emplace_back(EnemyCell::getEnemyCell({this, &ArenaView::clickEnemyHeadButton, enemy},
                                                         {this, &ArenaView::clickEnemyNameButton, enemy}));
    }
    return enemyCells_[index];
}

RecordCell* ArenaView::recordCell(size_t index) {
    // Rows are made once and used again; the bound index is that of the sorted records_, in which
    // clickRecordButton() looks.
    while (recordCells_.size() <= index)
        recordCells_.emplace_back(
            RecordCell::getRecordCell(kRecord, {this, &ArenaView::clickRecordButton, recordCells_.size()},
                                      {this, &ArenaView::clickRevengeButton}));
    return recordCells_[index];
}

void ArenaView::initChallengeLine() {
    constexpr float kMiddle = 368;
    const Style caption{.font = "font2", .colour = "yellow_1"};
    add(this, panel("scale2.png", {920, 48}), {{kWindowWidth / 2, kMiddle}});
    // When the count runs out it calls updateChallengeCdInfo(), which swaps this line for the
    // words in noneLeft_.
    rest_ = CountDownNode::countDownNode(0, {.colour = "red_1"}, {this, &ArenaView::updateChallengeCdInfo});
    SFMenuItemImage* const clear = button(kHourglass, {this, &ArenaView::clickClearCdButton});
    clear->setScale(0.8f);
    restLine_ = line({label("ArenaView_NextChallenge", caption), rest_, clear}, 10);
    noneLeft_ = label("ArenaView_NoChallenge", {.colour = "gold"});
    tries_ = label("", {.colour = "gold"});
    buy_ = button({"btn_buyjunling_normal.png", "btn_buyjunling_down.png"},
                  {this, &ArenaView::clickBuyChallengeTimesButton});
    Node* const formation = smallButton("SeigeCityForm_Lineup", {this, &ArenaView::cliclShowFormationView});
    formation_ = label("", {.colour = "gold"});
    showFormation();
    add(this,
        {{line({line({label("ArenaView_ChallengesViews", caption), tries_, buy_}, 10), restLine_, noneLeft_},
               40),
          {.at = {44, kMiddle}}},
         {line({formation_, formation}, 12), {.at = {916, kMiddle}, .anchor = MiddleRight}}});
}

// Shows the formation in use under the name of the science that belongs to it. An id outside the
// table leaves the label empty.
void ArenaView::showFormation() {
    const int formation = gameWorld()->getModelFormation()->getDefaultId();
    const bool isKnown = formation >= 0 && formation < int(std::size(ModelFormation::REFERENCE_SCIENCE_ID));
    const int science = isKnown ? ModelFormation::REFERENCE_SCIENCE_ID[formation] : 0;
    formation_->setString(isKnown ? gameWorld()->getModelScience()->getScienceRaw(science).getName() : "");
}

void ArenaView::initRecords() {
    constexpr Size kBox{540, 316};
    Node* const box = add(this, panel("bg1.webp", kBox), {.at = {20, 18}, .anchor = DownLeft});
    SFScale9Sprite* const rule = panel("hr_line.png", {kRecord.width, 6});
    ring_ = picture("arena_ring.webp");
    ring_->setCovering(true);
    noRecords_ = label("ArenaView_NoDuels", {.colour = "white_2", .outline = "form_title_stroke"});
    // The ground is a child of the label itself, with z -1 to lie behind the words, so it shows
    // and hides with them.
    add(noRecords_.get(), listGround({noRecords_->getContentSize().width + 40, 40}),
        {.from = Centre, .z = -1});
    recordList_ = SFGrideTableView::gridViewWithGrids({kRecord.width, 256}, {.cell = kRecord});
    add(box, {{ring_, {.from = DownCentre, .anchor = DownCentre}},
              {label("ArenaView_MyWarReport", {.font = "font2", .colour = "yellow_1"}),
               {.at = {0, -24}, .from = UpCentre, .anchor = Centre}},
              {rule, {.at = {0, -46}, .from = UpCentre}},
              {recordList_, {.at = {12, 10}, .anchor = DownLeft}},
              {noRecords_, {.at = {0, 22}, .from = DownCentre, .anchor = Centre}}});
}

void ArenaView::initRewards() {
    constexpr Size kRank{366, 76}, kReward{366, 234};
    constexpr float kLeft = 574, kBottom = 18;
    Node* const rank = add(this, panel("scale1.png", kRank),
                           {.at = {kLeft, kBottom + kReward.height + 6}, .anchor = DownLeft});
    rank_ = label("ArenaView_MyRank", {.size = "size10", .colour = "gold"});
    add(rank, rank_, {.at = {20, 0}, .from = MiddleLeft, .anchor = MiddleLeft});
    // Without that screen there is no button, as clickLookRankListButton() would have nothing to
    // open.
    if (screens::has(kRankScreen)) {
        add(rank, button(kBlueButton, "ArenaView_ViewArmory", {this, &ArenaView::clickLookRankListButton}),
            {.at = {-12, 0}, .from = MiddleRight, .anchor = MiddleRight});
    }

    Node* const box = add(this, panel("scale2.png", kReward), {.at = {kLeft, kBottom}, .anchor = DownLeft});
    reward_ = label("", {.font = "font2", .colour = "yellow_1"});
    // Makes the label, hands it out through the reference for later updates, and returns it in a
    // line with its icon.
    const auto amount = [](const char* icon, Ref<Label>& shown) {
        shown = label("");
        return line({picture(icon), shown}, 6);
    };
    Node* const amounts =
        line({amount("jin.webp", gold_), amount("yin.webp", silver_), amount("wei.webp", prestige_)}, 22);
    better_ = label("");
    settlement_ = label("", {.colour = "green"});
    settlementClock_ =
        CountDownNode::countDownNode(0, {.size = "size1"}, {this, &ArenaView::updateMyRankInfo});
    settlementClock_->setColor({255, 84, 0});
    settlementClock_->setOutline({63, 24, 0}, 1.5f);
    SFMenuItemImage* const draw =
        button(kGreenButton, "ArenaView_BTN_GetReward", {this, &ArenaView::clickDrawRewardButton});
    draw->setScale(0.8f);
    year_ = label("", {.colour = "yellow_3"});
    drawLine_ = line({year_, draw}, 12);
    // The countdown and the line for collecting take the same spot; updateSettlement() shows one
    // or the other.
    add(box,
        {{reward_, {.at = {0, -34}, .from = UpCentre, .anchor = Centre}},
         {amounts, {.at = {0, -90}, .from = UpCentre, .anchor = Centre}},
         {better_, {.at = {0, -136}, .from = UpCentre, .anchor = Centre}},
         {line({settlement_, settlementClock_}, 8), {.at = {0, 60}, .from = DownCentre, .anchor = Centre}},
         {drawLine_, {.at = {0, 60}, .from = DownCentre, .anchor = Centre}}});
}

// --- what the server says

void ArenaView::refreshArenaView() {
    updateEnemyListInfo();
    updateRecordListInfo();
    updateChallengeCdInfo();
    updateMyRankInfo();
}

void ArenaView::updateEnemyListInfo() {
    constexpr float kFirst = 128, kStep = 176, kMiddle = 486;
    const auto& list = arenaOfPlayer()->getEnemies();
    // The former list is kept for comparison, to tell at which places somebody else stands now.
    const std::vector<ModelEnemy> before = std::exchange(enemies_, {list.begin(), list.end()});
    // A negative number of victories means that the server hasn't told the chances for this rival.
    const auto isKnown = [](const ModelEnemy& enemy) { return enemy.getVictories() >= 0; };
    // Once chances have been told for anybody this stays set, and challenge() shows the form from
    // then on.
    areChancesTold_ |= std::ranges::any_of(enemies_, isKnown);
    bool hasNewcomer = false;
    // Starts at 1, because index 0 is the player, who gets no cell.
    for (size_t i = 1; i < enemies_.size(); ++i) {
        const bool isNew = i >= before.size() || before[i].getPlayerId() != enemies_[i].getPlayerId();
        hasNewcomer |= isNew && !isKnown(enemies_[i]);
        EnemyCell* const cell = enemyCell(i - 1);
        cell->updateEnemyCell(enemies_[i]);
        // Just where somebody stood before; a place that was empty can't be mistaken for another
        // man's.
        if (isNew && i < before.size()) touches().surprise(cell); // a finger on its way means who stood there
        if (cell->getParent()) continue;                          // under a finger, perhaps
        // The third rival, i = 3, comes to x = 128 + 176 * 2 = 480.
        add(this, cell, {.at = {kFirst + kStep * float(i - 1), kMiddle}, .tag = kEnemies + int(i)});
    }
    // Takes away the cells without a rival: with the player and three others, i runs from 4 to 6
    // and cells 3 to 5 go. An empty list has to start at 1 too, or i - 1 would wrap round. The
    // cells stay in enemyCells_ for a longer list.
    for (size_t i = std::max<size_t>(1, enemies_.size()); i <= enemyCells_.size(); ++i)
        enemyCells_[i - 1]->removeFromParent(false);
    // It can't go on asking for the same people: when the answer comes, they are in the former
    // list and no longer count as new.
    if (areChancesTold_ && hasNewcomer) askForChances();
}

void ArenaView::askSoon() { // once for a series
    constexpr float kSeries = 0.6f;
    // Each call starts the wait afresh, so the request goes out 0.6 seconds after the last change
    // of a series.
    unschedule({this, &ArenaView::askForChances});
    scheduleOnce({this, &ArenaView::askForChances}, kSeries);
}

void ArenaView::askForChances() {
    showFormation();
    // The formation's name is refreshed in any case, but the server is asked just while the view
    // is on the stage.
    if (isRunning()) SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.arena);
}

void ArenaView::updateRecordListInfo() {
    const auto& list = arenaOfPlayer()->getRecords();
    records_.assign(list.begin(), list.end());
    // Newest first. records_ itself is sorted, not a copy, so that a row's index also finds its
    // record on a click.
    std::ranges::stable_sort(records_, std::greater(), &ModelRecord::getBattleTime);
    SFGridBase::Grids rows;
    const ModelEnemy* victor = arenaOfPlayer()->findVictor();
    for (size_t i = 0; i < records_.size(); ++i) {
        RecordCell* const row = recordCell(i);
        // A duel in which the player was attacked by this man and lost. If the same man has beaten
        // him twice, just the newer row is marked.
        const bool isHis = victor && !records_[i].getIsAttack() && !records_[i].getIsWin() &&
                           records_[i].getEnemyName() == victor->getEnemyName();
        row->updateRecordCell(records_[i], isHis);
        if (isHis) victor = nullptr; // the others are older
        rows.push_back(row);
    }
    recordList_->removeAll();
    recordList_->addGrids(rows);
    noRecords_->setVisible(rows.empty());
    showRing(rows.size());
}

// The two who fight there stand below the title and the rows, as long as there is room for them.
void ArenaView::showRing(size_t rows) {
    constexpr Size kRing{540, 316};
    constexpr size_t kMostRows = 3;
    constexpr float kTitle = 32; // with the sky over their heads
    // Two rows hide 32 + 2 * 40 = 112 of the height of 316 and leave 204. Above three rows the
    // picture isn't shown at all.
    const float hidden = kTitle + kRecord.height * float(rows);
    ring_->setTextureRect({{0, 0}, {kRing.width, kRing.height - hidden}});
    ring_->setColor(rows ? Colour{150, 138, 130} : Colour{255, 255, 255}); // it isn't what he reads
    ring_->setVisible(rows <= kMostRows);
}

// Sets the whole line from the model, so it can be called after any change and when the countdown
// ends. The rest and the words exclude each other: the words appear once no seconds are left, and
// then depend on whether he has tries, and whether he has fought before.
void ArenaView::updateChallengeCdInfo() {
    const int seconds = secondsToRest(), tries = arenaOfPlayer()->getChallengeNumber();
    restLine_->setVisible(seconds > 0);
    if (seconds > 0) rest_->setSecond(seconds);
    noneLeft_->setString(text(tries < 1                               ? "ArenaView_NoChallenge"
                              : arenaOfPlayer()->getRecords().empty() ? "ArenaView_HowToDuel"
                                                                      : "ArenaView_OtherMen"));
    noneLeft_->setVisible(seconds <= 0);
    formation_->setVisible(seconds > 0 || tries > 0); // else there are words in its place
    tries_->setString(grouped(tries) + text("ArenaView_Times"));
    tries_->setVisible(tries > 0);
    // Buying is offered with no tries left, which receiveArenaBuyChallengeNumResponse() relies on.
    buy_->setVisible(tries < 1);
}

void ArenaView::updateMyRankInfo() {
    const int current = arenaOfPlayer()->getCurrentRanking(), last = arenaOfPlayer()->getLastRanking();
    rank_->setString(current > 0 ? text("ArenaView_RankDes", current) : text("ArenaView_MyRank"));
    // An uncollected reward goes before the present place: with a last place of 5 and a present
    // one of 12, the box shows what 5 has brought, until he collects it.
    const int rank = isRewardWaiting() ? last : current;
    reward_->setString(rank <= 0                    ? ""
                       : rank <= arena::kLastReward ? text("ArenaView_RankDesReward", rank)
                                                    : text("ArenaView_Rank300DesReward", arena::kLastReward));
    const std::vector<Reward> reward =
        isRewardWaiting() ? lastReward() : ArenaRewardRawDataMgr::shared()->getReward(rank);
    Label* const amounts[] = {gold_, silver_, prestige_};
    // The rewards come in the order gold, silver, prestige, the same as in the array above.
    for (size_t i = 0; i < reward.size(); ++i) amounts[i]->setString(grouped(reward[i].amount));
    // While a reward waits the box speaks of last year, so a 0 hides the hint about a better
    // place.
    showBetterPlace(isRewardWaiting() ? 0 : current);
    updateSettlement();
}

void ArenaView::showBetterPlace(int rank) {
    constexpr float kWidest = 326; // within the frame
    ArenaRewardRawDataMgr* const rewards = ArenaRewardRawDataMgr::shared();
    // 0 stands for no better place to name, and hides the line.
    const int better = rank > 0 ? rewards->findBetterPlace(rank) : 0;
    better_->setVisible(better);
    if (!better) return;
    const std::vector<Reward> now = rewards->getReward(rank), then = rewards->getReward(better);
    // Names what the better place brings on top, in silver (1) and prestige (2): with 500 silver
    // now and 800 there, it says 300.
    better_->setString(text("ArenaView_BetterPlace", better, then[1].amount - now[1].amount,
                            then[2].amount - now[2].amount));
    fitWidth(better_.get(), kWidest);
}

void ArenaView::updateSettlement() {
    const ModelGameInfo* const game = gameWorld()->getModelGameInfo();
    const bool waits = isRewardWaiting();
    const int season = game->getGameSeason();
    // Nonzero leads to a countdown. With 0 the season decides: in winter the settlement is over,
    // before that the text tells how many seasons are left until winter, one season ahead giving
    // 1.
    const int left = calendar::arena::kLastDay.getSecondsLeft(getGameHour());
    settlement_->setString(left ? text("ArenaView_DownCount")
                           : season == calendar::Winter
                               ? text("ArenaView_DownOver")
                               : text("ArenaView_DateLater", calendar::Winter - season));
    settlement_->setVisible(!waits);
    settlementClock_->setVisible(!waits && left);
    if (left) settlementClock_->setSecond(left);

    drawLine_->setVisible(waits);
    // The year before the present one, counted from the server's opening: in year 4 three years
    // are added to that time.
    year_->setString(
        text("ArenaView_ReceiveRankingReward",
             game->getYearNameWithOutSeasion(game->getOpenServerTime() +
                                             (ArenaRewardRawDataMgr::getYear() - 1) * calendar::kYear)));
}

void ArenaView::receiveArenaUpdateResponse(SFActionEvent* event) {
    // During a duel the new list and rank would show before the battle has been watched. The model
    // has them all the same, and the refresh after the battle catches up.
    if (event->getStatus() == 0 && isRunning() && !isFighting_) refreshArenaView();
}

// --- duels

void ArenaView::clickEnemyHeadButton(size_t index) {
    const ModelEnemy& enemy = enemies_[index];
    if (enemy.getEnemyName() == gameWorld()->getModelPlayerInfo()->getNickName())
        return FlyWordView::showFlyWord("ArenaView_CanNotChallengeSelf");
    challenge(enemy);
}

// Where the server tells the chances he sees whom he would meet before he risks anything, also while he
// can't.
void ArenaView::challenge(const ModelEnemy& enemy) {
    if (!areChancesTold_) return requestDuel(enemy.getPlayerId(), enemy.getEnemyRanking());
    showRival(enemy);
}

void ArenaView::showRival(const ModelEnemy& enemy) {
    // Also removes an open gold question, so there is one question at a time.
    removeChildByTag(kQuestion);
    RivalForm* const form = RivalForm::create(enemy, {this, &ArenaView::acceptRival});
    form->rest(secondsToRest());
    add(this, form, {.tag = kQuestion, .z = 2});
}

void ArenaView::acceptRival(RivalForm* form) {
    // Takes id and rank from the form, not from enemies_, which may have changed while he was
    // reading.
    requestDuel(form->getId(), form->getRank());
}

void ArenaView::requestDuel(int enemy, int rank) {
    // Set before asking, so that no answer in between redraws the screen. Both ranks as the player
    // has seen them go along; the refusals RivalMoved and PlayerMoved tell him when one no longer
    // holds.
    isFighting_ = true;
    duel_.ask({this, &ArenaView::receiveBattlePlayEndResponse}, messages.fightInArena, enemy, rank,
              arenaOfPlayer()->getCurrentRanking());
}

void ArenaView::challengeAgain(bool isAtOnce) {
    const ModelFormation::Battle& lost = gameWorld()->getModelFormation()->getLost();
    if (!isRunning() || lost->type != FightDuel::Lords) return;
    // The rival is the second army of the lost battle and is found by name. If he has left the
    // list, nothing happens.
    const auto enemy = std::ranges::find(enemies_, lost->armies[1].name, &ModelEnemy::getEnemyName);
    if (enemy == enemies_.end()) return;
    // Who has asked there what helps needn't be asked again. It closes itself.
    const Ref<RivalForm> open = dynamic_cast<RivalForm*>(getChildByTag(kQuestion));
    if (open && open->getId() == enemy->getPlayerId()) return open->challenge();
    // Straight to the duel just when no rest is left; otherwise the form opens, also for the
    // flag's sake.
    if (isAtOnce && secondsToRest() <= 0) return requestDuel(enemy->getPlayerId(), enemy->getEnemyRanking());
    challenge(*enemy);
}

// False means that no arena is on the stage. With one there it is true even if the rival isn't
// listed, and then no form opens.
bool ArenaView::offerDuel(int rival) {
    if (!latest || !latest->isRunning()) return false;
    const auto enemy = std::ranges::find(latest->enemies_, rival, &ModelEnemy::getPlayerId);
    if (enemy != latest->enemies_.end()) latest->showRival(*enemy);
    return true;
}

void ArenaView::clickEnemyNameButton(size_t enemy) {
    profile_.open(enemies_[enemy].getEnemyName());
}

void ArenaView::receiveArenaAttackEnemyResponse(SFActionEvent* event) {
    using enum answers::FightInArena;
    const auto answer = event->getAnswer(messages.fightInArena);
    if (answer == Done) return; // the battle comes by itself
    // Cleared before the refresh: no battle will come whose end could do it, and later answers
    // must get through again.
    isFighting_ = false;
    refreshArenaView(); // somebody may have come in between
    showRefusal(answer, {{Cooling, "ArenaView_CDCooling"},
                         {NoneLeft, "ArenaView_NoChallenge"},
                         {RivalMoved, "ArenaView_TargetRankingChanges"},
                         {PlayerMoved, "ArenaView_RankChanges"},
                         {NoHeroes, "WarpathView_PleaseGoDivision"}});
}

void ArenaView::receiveBattlePlayEndResponse() {
    // Reached both from duel_ and from the hook for any battle's end. The exchange lets the first
    // call refresh and makes the others, such as after a replay, do nothing.
    if (std::exchange(isFighting_, false)) refreshArenaView();
}

void ArenaView::clickRecordButton(size_t record) {
    // The record's own number names the report, not its row: player 7 and report 12 give
    // "arena/7/12".
    const int report = records_[record].getBattleRankingIndex();
    hooks::FightMgr::playRecord(
        formatString("arena/%d/%d", gameWorld()->getModelPlayerInfo()->getPlayerId(), report));
}

void ArenaView::clickRevengeButton() {
    // Looked up at the click, since the button carries no index; without a victor nothing happens.
    if (const ModelEnemy* const victor = arenaOfPlayer()->findVictor()) challenge(*victor);
}

// --- what gold can do

void ArenaView::ask(const Text& question, const Callback& confirmed) {
    removeChildByTag(kQuestion);
    DialogueView* const dialogue = DialogueView::create();
    dialogue->addMessage(question);
    dialogue->addButtons(confirmed);
    add(this, dialogue, {.tag = kQuestion, .z = 2});
}

void ArenaView::clickClearCdButton() {
    // The price follows from the seconds left when the question opens; the request itself carries
    // no price.
    ask(text("ArenaView_ClearCDWithGold", arena::getClearCdPrice(secondsToRest())),
        {this, &ArenaView::clearCd});
}

void ArenaView::clearCd() {
    SFGameSimulator::shared()->sendActionRequest(messages.restForArena);
}

void ArenaView::receiveAreanClearCdResponse(SFActionEvent* event) {
    if (!isPaid(event, "ArenaView_ClearCD")) return;
    // The model is set here without asking for the whole arena again, then the line is drawn from
    // it.
    arenaOfPlayer()->setNextChallengeData(0);
    updateChallengeCdInfo();
}

void ArenaView::clickBuyChallengeTimesButton() {
    ask(text("ArenaView_BuyChallengeWithGold", arena::getTryPrice(arenaOfPlayer()->getBuyChallengeNumber())),
        {this, &ArenaView::buyChallenge});
}

void ArenaView::buyChallenge() {
    SFGameSimulator::shared()->sendActionRequest(messages.buyArenaFight);
}

void ArenaView::receiveArenaBuyChallengeNumResponse(SFActionEvent* event) {
    if (!isPaid(event, "Common_BuySuccess")) return;
    // The button shows when there are no tries, so after buying one the number is 1.
    arenaOfPlayer()->setChallengeNumber(1);
    updateChallengeCdInfo();
}

// --- the year's reward

void ArenaView::clickDrawRewardButton() {
    if (arenaOfPlayer()->getIsGetReward()) return FlyWordView::showFlyWord("ArenaView_AreadyReceivingAward");
    SFGameSimulator::shared()->sendActionRequest(messages.claimArenaPrize);
}

void ArenaView::receiveArenaDrawRewardResponse(SFActionEvent* event) {
    using enum answers::Claim;
    const auto answer = event->getAnswer(messages.claimArenaPrize);
    if (answer != Done) return showRefusal(answer, {{NotYet, "ArenaView_SettleReward"}});
    // Shown before the model is marked. After that isRewardWaiting() is false, and
    // updateMyRankInfo() turns to the present place and the countdown.
    FlyWordView::playScoreAnimation(lastReward());
    arenaOfPlayer()->setIsGetReward(1);
    updateMyRankInfo();
}

// --- other screens

void ArenaView::clickLookRankListButton() {
    scenes()->openOver(ActiveOption::kRankings, kRankScreen, windows::getHeight(SceneOrder::Windows));
}

void ArenaView::cliclShowFormationView() {
    ActiveOption::openInForm("ArmyFormationView", "ArmyView_Lineup", this);
}
