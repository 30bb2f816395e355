/*
 * Builds the day's activeness tab: a scrolling list of tasks, a row of chests and a bar of points,
 * all filled from the player's activeness record. Entering the tab asks the server for the day,
 * and the news of it rebuilds the list and the chests as long as the tab is on screen. A tap on a
 * chest ends in ActiveView::claim, whose answer comes to receiveActiveRewardResponse; collectAll
 * makes the same claims one after another and shows the gains together. Each chest remembers from
 * its last show whether it is reached and claimed, and isWaiting, which decides what may be
 * claimed, rests on these two.
 */
#include "Classes/quests/ActiveView.h"

#include "Classes/models/ActiveRawMgr.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/MissionView.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Repeat.h"
#include "Classes/ui/SFFontManager.h"
#include "Classes/ui/SFRoll.h"
#include "Classes/ui/Scenery.h"
#include "engine/actions/action.h"
#include "engine/system/clock.h"
#include "rules/ActivenessRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(ActiveView);

namespace {

constexpr Size kList{880, 312}, kRow{880, 52};
constexpr float kLeft = 40, kBottom = 204;
constexpr float kColumns[] = {64, 440, 580, 772}; // all but the first are the middles of theirs
// The place in this table is the chest's index, which also picks its reward row and goes to the
// server with the claim.
constexpr const char* kChests[activeness::kChests] = {"active_gift_white.jpg", "active_gift_blue.jpg",
                                                      "active_gift_green.jpg", "active_gift_yellow.jpg",
                                                      "active_gift_red.jpg",   "active_gift_purple.jpg"};

int level() {
    return gameWorld()->getModelPlayerInfo()->getLevel();
}

const ModelActiveness* day() {
    return getActiveness();
}

// Null when no row has the key. Callers subtract kGoods from the result to get the index for a
// Reward, so it has to point into the table itself and not at a copy.
const GoodNames* findGood(const std::string& key) {
    const auto* const good = std::ranges::find(kGoods, key, [](const GoodNames& good) { return good.key; });
    return good == std::end(kGoods) ? nullptr : good;
}

// A count above the maximum is complete too, such as 6 of 5.
bool isComplete(int task, int times) {
    return times >= ActiveRawMgr::shared()->getActiveRawByIndex(task).getMaxComplete();
}

} // namespace

// --- a task

bool ActiveTaskCell::init(int task, int times, int index, const Callback& open) {
    const ModelActiveRaw& row = ActiveRawMgr::shared()->getActiveRawByIndex(task);
    const bool isDone = isComplete(task, times);
    const Style style{.colour = isDone ? "yellow_1" : "yellow_2"};
    setContentSize(kRow);
    Sprite* const sign = picture(row.getSign());
    // Brings the sign to a width of 36, so one of 72 is halved. The floor of 1 keeps a picture
    // without width from dividing by zero.
    sign->setScale(36 / std::max(1.0f, sign->getContentSize().width));
    // The condition starts at 64 and has 440 - 64 - 40 = 336 to fill, so it ends at 400 and leaves
    // 40 for the left half of the points, which are centred on 440.
    add(this,
        {
            {rowGround({kRow.width, kRow.height - 4}, index), {.from = Centre, .anchor = Centre}},
            {sign, {.at = {34, kRow.height / 2}, .anchor = Centre}},
            {fitWidth(label(row.getCondition(), style), kColumns[1] - kColumns[0] - 40),
             startingAt(kColumns[0], kRow.height / 2)},
            {label(formatString("+%d", row.getPerActive()), style), {.at = {kColumns[1], kRow.height / 2}}},
            {label(formatString("%d/%d", times, row.getMaxComplete()), style),
             {.at = {kColumns[2], kRow.height / 2}}},
        });
    const Place last{.at = {kColumns[3], kRow.height / 2}, .anchor = Centre};
    if (isDone) {
        add(this, picture("done.png"), last);
        return true;
    }
    MenuItem* const link = smallButton(row.getLinkName(), open, 170);
    // The name carries the task's index in the raw table, not its place in the list, so it stays
    // the same when finished tasks move down.
    giveName(link, formatString("task %d", task));
    add(this, link, last);
    return true;
}

// --- a chest

bool ActiveGiftCell::init(const char* image, const Callback& claim) {
    // Only the pointer is kept, so the string has to outlive the cell, as the literals in kChests
    // do.
    image_ = image;
    claim_ = claim;
    chest_ = add(this, button({image}, {this, &ActiveGiftCell::clickCellCallBack}), {.anchor = DownLeft});
    // This has to come before the ribbon, whose width is taken from it.
    setContentSize(chest_->getContentSize());
    requirement_ = add(this, label("", {.colour = "yellow_1"}), {.at = {0, -16}, .from = DownCentre});
    ribbon_ = add(this, ColourLayer::create({0, 0, 0}, 180, {getContentSize().width - 10, 20}),
                  {.at = {0, 5}, .from = DownCentre, .anchor = DownCentre});
    holds_ = add(ribbon_, label("", {.size = "size16px"}), {.from = Centre, .anchor = Centre});
    return true;
}

// Can be called as often as the day changes. The level and the rate go into the contents, so the
// same chest may hold another amount next time.
void ActiveGiftCell::show(int chest, int points, bool isClaimed, double rate) {
    const ModelActiveRewardRaw& row = ActiveRewardRawMgr::shared()->getActiveRewardRawByIndex(chest);
    const activeness::Contents contents =
        activeness::getContents(chest, row.getRewardType(), row.getRewardValue(), level(), rate);
    const GoodNames* const good = findGood(contents.good);
    // An unknown good leaves this empty; the ribbon is then hidden, and a tap that comes too early
    // says nothing.
    contents_ = good ? text("ActiveView_ActiveNotEnough", contents.amount, text(good->text)) : "";
    holds_->setString(good ? Reward{int(good - kGoods), contents.amount}.inWords() : "");
    fitWidth(holds_.get(), ribbon_->getContentSize().width);
    ribbon_->setVisible(good && !isClaimed);
    // The time is taken only at the change from unclaimed to claimed, so later refreshes don't
    // move it. It must be done before isClaimed_ takes the new value.
    if (isClaimed && !isClaimed_) claimedAt_ = clock::monotonic();
    isClaimed_ = isClaimed;
    isReached_ = points >= row.getRequireActive();
    const int before =
        chest ? ActiveRewardRawMgr::shared()->getActiveRewardRawByIndex(chest - 1).getRequireActive() : 0;
    // The next chest is the one whose predecessor is reached while it is not itself. With chests
    // at 20 and 50 and a player at 30, the second one says that 20 are missing; those further on
    // give their full requirement. The first chest counts from 0.
    const bool isNext = !isReached_ && points >= before;
    requirement_->setString(isNext ? text("ActiveGiftCell_Next", row.getRequireActive() - points)
                                   : text("ActiveGiftCell_Active", row.getRequireActive()));
    requirement_->setColor(SFFontManager::shared()->getFontColor(isNext ? "color_green1" : "yellow_1"));
    setLook(chest_, {isClaimed ? "active_gift_disable.jpg" : image_});
    setLightVisibilty(isReached_ && !isClaimed);
}

// A claimed chest keeps the order too while any chest is waiting, since claim passes the tap on to
// that one. When none waits, the empty order ends it.
void ActiveGiftCell::letRepeat(bool areWaiting) {
    repeat(chest_, areWaiting && isReached_ ? Order{messages.openDayChest} : Order());
}

// Nothing happens when the light is already as wanted, so a refresh neither lays a second light
// over the first nor starts its animation again.
void ActiveGiftCell::setLightVisibilty(bool shines) {
    if (shines == bool(light_)) return;
    if (light_) light_->removeFromParent();
    light_ = shines ? add(this, picture("active_light_0.png"), {.from = Centre, .anchor = Centre, .z = 1})
                    : nullptr;
    if (light_) light_->runAction(act::loop(Animation::create("active_light_%d.png", 0, 3, 0.1f)));
}

// While a held finger repeats, a claimed chest is not turned away here but goes on to claim_,
// which finds the next one waiting. A single tap on it gets the hint instead.
void ActiveGiftCell::clickCellCallBack() {
    constexpr double kGlad = 2; // seconds, in which he reads what it has brought
    if (isClaimed_ && !isRepeating()) {
        // Taps in the first two seconds after the claim are swallowed without a word, so the hint
        // doesn't cover the gains.
        if (clock::monotonic() - claimedAt_ > kGlad) FlyWordView::showFlyWord("ActiveGiftCell_PacksGetOnce");
        return;
    }
    if (isReached_) return claim_();
    if (!contents_.empty()) FlyWordView::showFlyWord(contents_);
}

// --- the day's points

bool ActiveProgressCell::init() {
    Sprite* const ground = add(this, picture("active_progress_bg.png"), {.at = {430, 16}, .anchor = Centre});
    bar_ = add(ground, picture("active_progress.png"), {.from = MiddleLeft, .anchor = MiddleLeft});
    label_ = add(ground, label("", {.colour = "color4", .outline = "color_black"}), {.from = Centre});
    updateProgress(0, 0);
    return true;
}

// The bar is anchored at its left end and so grows to the right: 60 of 150 gives a scale of 0.4.
// More than the maximum stays at 1, and a maximum of 0, as before the first answer, gives an empty
// bar instead of a division by zero. The label shows the numbers uncapped.
void ActiveProgressCell::updateProgress(int today, int most) {
    label_->setString(
        text("ActiveProgressCell_TodayActive", today, most, ServerConfigInfo::serverData.getTimeZone()));
    bar_->setScaleX(most > 0 ? std::min(1.0f, float(today) / float(most)) : 0);
}

// --- the tab

bool ActiveView::init() {
    if (!Layer::init()) return false;
    add(this, Scenery::create("place_quests.webp"));
    constexpr float kTitles = 44;
    // The ground is 44 higher than the list. Centred at 204 + 356 / 2 = 382, it shares the list's
    // foot and leaves the extra strip above it for the headings.
    add(this, listGround({kList.width, kList.height + kTitles}),
        {.at = {kLeft + kList.width / 2, kBottom + (kList.height + kTitles) / 2}, .anchor = Centre});
    add(this,
        headings(kRow.width, {{"ActiveView_ProjectContent", kColumns[0], MiddleLeft},
                              {"ActiveView_SingleActivity", kColumns[1]},
                              {"ActiveView_TimesNum", kColumns[2]},
                              {"ActiveView_InsideQuick", kColumns[3]}}),
        {.at = {kLeft, kBottom + kList.height + 4}, .anchor = DownLeft});
    add(this, panel("bg1.webp", {kRow.width, 168}), {.at = {kLeft, 30}, .anchor = DownLeft});
    tasks_ = add(this, SFRoll::rollWithViewSize(kList), {.at = {kLeft, kBottom}, .anchor = DownLeft});
    tasks_->setCellSize(kRow);
    for (int i = 0; i < activeness::kChests; ++i) {
        chests_.emplace_back(add(this,
                                 make<ActiveGiftCell>(kChests[i], Callback{this, &ActiveView::claim, i}),
                                 {.at = {100 + 134 * float(i), 60}, .anchor = DownLeft}));
        giveName(chests_.back(), formatString("chest %d", i));
    }
    progress_ = add(this, make<ActiveProgressCell>(), {.at = {50, 160}});
    routine_ = Routine::create({messages.openDayChest});
    addChild(routine_.get());
    notify_.addObserver(messages.activeness, this, &ActiveView::receiveActiveUpdateResponse);
    // The chests show at once what is known of the day; the task list and the bar wait for the
    // news.
    updateGiftList();
    return true;
}

void ActiveView::onEnter() {
    Layer::onEnter();
    day_.ask({this, &ActiveView::ask}, messages.activeness);
}

// A collecting run is ended before the layer leaves the screen.
void ActiveView::onExit() {
    routine_->end();
    Layer::onExit();
}

// A call that comes after the tab has left does nothing; onEnter asks afresh.
void ActiveView::ask() { // until the server has answered
    if (isRunning()) day_.askOn({this, &ActiveView::ask}, messages.activeness);
}

void ActiveView::receiveActiveUpdateResponse() {
    if (!isRunning()) return;
    updateTaskList();
    updateGiftList();
}

// Those that still bring points come first.
void ActiveView::updateTaskList() {
    std::vector<std::pair<int, int>> tasks; // and how often each was done
    int most = 0;
    for (int i = 0; i < ActiveRawMgr::shared()->getLength(); ++i) {
        const ModelActiveRaw& row = ActiveRawMgr::shared()->getActiveRawByIndex(i);
        if (level() < row.getRequireLevel()) continue;
        tasks.emplace_back(i, day()->getTimesItem(size_t(i)));
        // Only tasks open at the player's level count towards the most: one of 5 times 2 points
        // and one of 1 time 10 make 20.
        most += row.getMaxComplete() * row.getPerActive();
    }
    // Being stable, it keeps the order of the raw table within both groups, so rows don't jump
    // about between refreshes.
    std::ranges::stable_partition(tasks,
                                  [](const auto& task) { return !isComplete(task.first, task.second); });

    // Taken before the rows go and set again once the new ones are in, so a refresh doesn't scroll
    // the list away under the player.
    const Point place = tasks_->getRollPosition();
    tasks_->removeNodes();
    // The index follows the visible order, for the grounds of the rows, while the link gets the
    // task's index in the raw table.
    int index = 0;
    for (const auto& [task, done] : tasks)
        tasks_->addNode(make<ActiveTaskCell>(task, done, index++,
                                             Callback{this, &ActiveView::clickTaskCellButton, task}));
    tasks_->setRollPosition(place);
    progress_->updateProgress(day()->getPoints(), most);
}

// Two passes are needed: whether any chest is waiting is known only after all of them have taken
// the new state.
void ActiveView::updateGiftList() {
    for (size_t i = 0; i < chests_.size(); ++i)
        chests_[i]->show(int(i), day()->getPoints(), day()->getClaimedItem(i), day()->getRate());
    const bool areWaiting = std::ranges::any_of(chests_, &ActiveGiftCell::isWaiting);
    for (const Ref<ActiveGiftCell>& chest : chests_) chest->letRepeat(areWaiting);
}

// Once the window has been left, only the parameter is used and nothing of this view.
void ActiveView::clickTaskCellButton(int task) {
    MissionView::leave();
    ActiveOption::openPageByIndex(task);
}

// A finger that stays on an open chest is there for the next one.
void ActiveView::claim(int chest) {
    // A chest that isn't waiting hands the claim to the first from the left that is: a tap on
    // chest 2, already claimed, takes chest 1 if that waits, even when chest 3 does too. If none
    // waits, nothing is sent.
    if (!chests_[size_t(chest)]->isWaiting()) {
        const auto next = std::ranges::find_if(chests_, &ActiveGiftCell::isWaiting);
        if (next == chests_.end()) return;
        chest = int(next - chests_.begin());
    }
    claimed_.ask({this, &ActiveView::ask}, messages.openDayChest, chest);
}

void ActiveView::collectAll() {
    if (routine_->isBusy()) return;
    updateGiftList(); // he may have come just now
    gains_.clear();
    // Each step claims one chest and returns true, or false when none is left. With 0 and 3
    // waiting it claims these two, then next reaches the end. As next only rises, a chest that was
    // refused isn't tried again in the same run.
    routine_->begin(
        [this, next = size_t(0)]() mutable { // the server may tell only later which ones are open
            while (next < chests_.size() && !chests_[next]->isWaiting()) ++next;
            if (next == chests_.size()) return false;
            claim(int(next++));
            return true;
        },
        [this] {
            FlyWordView::playScoreAnimation(gains_);
            ask();
        });
}

void ActiveView::receiveActiveRewardResponse(SFActionEvent* event) {
    // After a refusal the chests on screen may be out of date, so the day is asked for again.
    if (event->getStatus() != 0) {
        showRefusal(event->getAnswer(messages.openDayChest), {});
        return ask();
    }
    const GoodNames* const good = findGood(json::text(event->getArgument(1)));
    if (!good) return;
    const Reward reward{int(good - kGoods), json::integer(event->getArgument(2))};
    // During a run the gains are only added up; its end shows them in one animation.
    if (routine_->isBusy()) return gather(gains_, {reward});
    FlyWordView::playScoreAnimation({reward});
}
