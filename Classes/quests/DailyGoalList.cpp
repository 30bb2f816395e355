/*
 * Shows the player's tasks of the day and sends his orders about them. Whatever the server tells
 * goes into the model, whose notification runs show(): it rebuilds rows_, then the cells, then the
 * buttons. A press is checked here, often put as a question first, and sent through one of the
 * Answer members; the reply ends in settle(), which selects the first row or gives the reason and
 * asks for the list again. Orders carry a task's id and not its row, because rows_ is sorted
 * otherwise than the server's list.
 */
#include "Classes/quests/DailyGoalList.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/DailyQuestDataMgr.h"
#include "Classes/quests/MissionView.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Scenery.h"
#include "engine/input/touches.h"
#include "rules/DailyQuestRules.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(DailyGoalList);

namespace {

// The distance from one star's left edge to the next. starsInLine() takes the picture's width off
// it, so a picture 32 wide leaves a space of 8.
constexpr float kStar = 40;

const ModelDailyQuest* model() {
    return gameWorld()->getModelDailyQuest();
}

const ModelEquipmentRawData& gear(int id) {
    return gameWorld()->getModelEquipment()->getEquipmentRaw(id);
}

int vipLevel() {
    return gameWorld()->getModelPlayerInfo()->getVipLevel();
}

// Both things that cost gold have this one price, and having exactly that much is enough. On false
// the player has already been told, so callers just stop.
bool hasGold() {
    if (gameWorld()->getModelPlayerInfo()->getGold() >= daily::kPrice) return true;
    refuseForGold("DailyTaskView_GoldNotEnough");
    return false;
}

// The index is the quest's type, so the order must match kTexts in DailyQuestDataMgr.cpp: 0 is the
// levy, 8 the attack on players. A row left out at the end would compile and leave a null pointer
// for goThere() to call.
constexpr void (*kWays[daily::kKinds])() = { // to where a task is done
    ActiveOption::openTaxView,
    ActiveOption::openFoodMarketView,
    [] { hooks::EnhanceView::switchViewStrengthen(); },
    [] { hooks::EnhanceView::open(hooks::EnhanceView::Wash, 0, 0); },
    ActiveOption::openShop,
    ActiveOption::openBattleView,
    ActiveOption::goToFarms,
    ActiveOption::goToMines,
    [] { ActiveOption::openOver("FoeSeeker"); }};

// For 0 the loop adds nothing and an empty line comes back, which callers can place like any
// other.
Node* starsInLine(int number) {
    std::vector<Node*> stars;
    for (int i = 0; i < number; ++i) stars.push_back(picture("image_star.png"));
    return line(stars, kStar - picture("image_star.png")->getContentSize().width);
}

} // namespace

// --- a row

bool DailyGoalCell::init(const SFGrideTableView* list, int index, const ModelDailyQuestData& quest,
                         DailyQuestStatus status) {
    if (!TouchableCellBase::init()) return false;
    const GridTableViewMargin& margin = list->getMargin();
    // The cell keeps the full size of its place in the table, while the visible ground is smaller
    // by the gap, so that neighbouring rows don't touch.
    const Size size{margin.cell.width - margin.gap.width, margin.cell.height - margin.gap.height};
    setContentSize(margin.cell);
    setAnchor(0.5f, 0.5f);
    setIndex(index);

    // This is how an offered task looks. An accepted one differs just in the colour of its words,
    // a finished one in all three.
    struct {
        const char *image, *words, *merit;
    } look{"active_gift_green.jpg", "yellow_1", "yellow_2"};
    if (status == DailyQuestStatus::Accepted) look.words = "yellow_2";
    if (status == DailyQuestStatus::Done)
        look = {"active_gift_purple.jpg", "color_questcomplete", "color_questcomplete"};

    constexpr float kLeft = 20, kText = 110;
    Node* const ground = add(this, rowGround(size, index), {.from = Centre, .anchor = Centre});
    Node* const image =
        add(ground, picture(look.image), {.at = {kLeft, 0}, .from = MiddleLeft, .anchor = MiddleLeft});
    image->setScale(0.8f);
    // 150 of 255, so that tasks not yet taken look paler than the accepted one.
    if (status == DailyQuestStatus::Offered) image->setOpacity(150);
    addSign(image, DailyQuestDataMgr::getSign(quest.getType()));

    std::string words = DailyQuestDataMgr::getDescription(quest.getType(), quest.getLevel());
    // Progress means something only once the task is accepted: with 2 of 5 done, " (2/5)" follows
    // the description.
    if (status != DailyQuestStatus::Offered)
        words += formatString(" (%d/%d)", quest.getFinishedTimes(),
                              daily::getRequireFinishTimes(quest.getLevel()));
    // The level comes from the server, so it is held within what a row can show before stars are
    // made from it.
    Node* const stars = starsInLine(std::clamp(quest.getLevel(), 0, daily::kMostStars));
    // What is left for the words between their left edge and the stars, with a margin on both
    // sides of those. In a row 880 wide with stars taking 200 it is 880 - 110 - 200 - 40 = 530;
    // longer words are fitted into that.
    const float room = size.width - kText - stars->getContentSize().width - 2 * kLeft;
    add(ground, {
                    {fitWidth(label(words, {.colour = look.words}), room),
                     {.at = {kText, -28}, .from = UpLeft, .anchor = MiddleLeft}},
                    {line({label("DailyTaskView_MilitaryMedals", {.font = "font2", .colour = "yellow_1"}),
                           label(grouped(daily::getMerit(quest.getType(), quest.getLevel())),
                                 {.colour = look.merit})},
                          10),
                     {.at = {kText, 28}, .anchor = MiddleLeft}},
                    {stars, {.at = {-kLeft, 0}, .from = MiddleRight, .anchor = MiddleRight}},
                });
    // 0 stands for no piece of gear. Otherwise its name appears beside the merit, in the colour
    // that belongs to the piece.
    if (const int item = daily::getEquipment(quest.getType(), quest.getLevel()))
        add(ground, label(gear(item).getName(), {.font = "font2"}),
            {.at = {kText + 220, 28}, .anchor = MiddleLeft})
            ->setColor(gear(item).getEquipmentColor());
    return true;
}

// --- the tab

bool DailyGoalList::init() {
    if (!Layer::init()) return false;
    add(this, Scenery::create("place_quests.webp"));
    table_ = SFGrideTableView::gridViewWithGrids({880, 400}, {.cell = {880, 100}});
    add(this, {
                  {table_, {.at = {40, 490}, .anchor = UpLeft}},
                  {label(text("DailyTaskView_CurrentBrushMaxNum", ServerConfigInfo::serverData.getTimeZone()),
                         {.size = "size12", .colour = "color4"}),
                   {.at = {480, 550}}},
                  {helpButton(1007), {.at = {916, 550}}},
                  {line({label("DailyTaskView_TodayCompleteTasks",
                               {.font = "font2", .size = "size2", .colour = "yellow_1"}),
                         count_ = label("", {.size = "size2", .colour = "color4"})},
                        10),
                   {.at = {30, 54}}},
              });
    // The buttons must exist before the first show(), which ends in updateButtonInfo() and uses
    // them without asking whether they are there.
    addButtons();
    notify_.addObserver(messages.dailyQuests, this, &DailyGoalList::show);
    show();
    return true;
}

// Accepting, giving up and drawing stand at the same x. updateButtonInfo() shows one of them at a
// time, by the status of the selected task.
void DailyGoalList::addButtons() {
    constexpr float kY = 54, kGo = 310, kRefresh = 480, kFinish = 660, kRight = 840;
    const auto place = [&](const char* name, const char* caption, float x, const Callback& pressed) {
        SFMenuItemImage* const item = add(this, button(kRedButton, caption, pressed), {.at = {x, kY}});
        giveName(item, name);
        return item;
    };
    place("other tasks", "DailyTaskView_RefreshTask", kRefresh,
          {this, &DailyGoalList::clickRefreshQuestListButton});
    finishButton_ = place("finish task", "DailyTaskView_CompletedImmediately", kFinish,
                          {this, &DailyGoalList::clickUseGoldButton});
    acceptButton_ =
        place("accept task", "DailyTaskView_AcceptTask", kRight, {this, &DailyGoalList::clickAcceptButton});
    giveUpButton_ =
        place("give up task", "ResourceInfoView_Btn_Quit", kRight, {this, &DailyGoalList::clickCancelButton});
    goButton_ = add(this, button(kGreenButton, "mainTaskView_Tofinish_Btn", {this, &DailyGoalList::goThere}),
                    {.at = {kGo, kY}});
    giveName(goButton_, "go there");
    drawButton_ =
        place("draw task", "DailyTaskView_ReceiveAwards", kRight, {this, &DailyGoalList::clickDrawButton});
}

// Each time the tab appears it starts from the first row and asks for a fresh list. What the model
// holds already stays on view until then.
void DailyGoalList::onEnter() {
    Layer::onEnter();
    selectFirst();
    list_.ask({this, &DailyGoalList::ask}, messages.dailyQuests);
}

void DailyGoalList::ask() { // until the server has answered
    // A tab that is off the stage stops repeating its question; onEnter() starts it anew.
    if (isRunning()) list_.askOn({this, &DailyGoalList::ask}, messages.dailyQuests);
}

// --- what is there

void DailyGoalList::show() {
    // The list has to be brought up to date before the cells, which are made from rows_ and
    // selected_.
    updateWeekStars();
    updateDailyQuestList();
    updateScollRightToolInfo();
}

// The accepted one, then the others by their stars. A question about tasks that have gone goes with them: at
// dawn there are others for nothing.
void DailyGoalList::updateDailyQuestList() {
    // What makes a task the same one. Its progress is left out on purpose: going from 1/3 to 2/3
    // must neither close a question nor move the selection.
    const auto task = [](const ModelDailyQuestData& quest) {
        return std::tuple(quest.getId(), quest.getType(), quest.getLevel());
    };
    // A copy, because getSelected() points into rows_, which is overwritten below. Without a
    // selection it is an empty task of level 0.
    const ModelDailyQuestData before = getSelected() ? *getSelected() : ModelDailyQuestData();
    const auto& offered = model()->getCurrentCanChoiceQuestList();
    // rows_ is sorted and the server's list isn't, so they are compared without regard to order.
    if (!std::ranges::is_permutation(rows_, offered, {}, task, task)) keepDialog(nullptr);
    rows_.assign(offered.begin(), offered.end());
    const auto rank = [this](const ModelDailyQuestData& quest) {
        // The accepted task outranks any number of stars. Of levels 3, 7 and 5 with the 3
        // accepted, the order becomes 3, 7, 5; equal ones keep the server's order.
        return quest.getId() == model()->getAcceptedQuestIndex() ? INT_MAX : quest.getLevel();
    };
    std::ranges::stable_sort(rows_, std::greater(), rank);
    const auto same = std::ranges::find(rows_, task(before), task);
    const int accepted = model()->getAcceptedQuestIndex();
    // Any change counts, also the one back to no accepted task after giving up or drawing. The
    // exchange stores the new index at once, so the next show() finds no change.
    const bool isNew = std::exchange(accepted_, accepted) != accepted; // then that one is meant
    // The selection follows its task to wherever sorting has put it, and falls back to the top row
    // when the task has gone or another was accepted.
    selected_ = isNew || same == rows_.end() ? 0 : int(same - rows_.begin());
    // Nothing has moved under the player's finger if his task is still selected, or if there was
    // none before, as with the first list.
    if ((same != rows_.end() && !isNew) || !before.getLevel()) return;
    touches().surprise(); // a button means another one now: let it be seen
    table_->getScrollArea()->scrollToTop();
}

void DailyGoalList::updateScollRightToolInfo() {
    std::vector<Node*> cells;
    for (const ModelDailyQuestData& quest : rows_) {
        // The cell's index is its place in rows_, which is what select() gets when the cell is
        // pressed.
        auto* const cell = make<DailyGoalCell>(table_, int(cells.size()), quest, getDailyQuestStatus(quest));
        cell->addTargetWithActionForControlEvents({this, &DailyGoalList::select, cell->getIndex()},
                                                  SFControl::UpInside);
        cells.push_back(cell);
    }
    table_->removeAll();
    table_->addGrids(cells);
    // The new cells carry no mark yet, so the selection is drawn again; this also brings the
    // buttons up to date.
    select(selected_);
}

void DailyGoalList::updateWeekStars() {
    // The line is made anew each time, so the old one has to go first or the stars would pile up.
    if (stars_) stars_->removeFromParent();
    stars_ = add(this, starsInLine(daily::getMostStars(model()->getWeekHightestLevel())),
                 {.at = {480, 515}, .anchor = Centre});
}

DailyQuestStatus DailyGoalList::getDailyQuestStatus(const ModelDailyQuestData& quest) const {
    // The model knows one accepted index, so at most one row can be anything but offered.
    if (quest.getId() != model()->getAcceptedQuestIndex()) return DailyQuestStatus::Offered;
    return quest.isDone() ? DailyQuestStatus::Done : DailyQuestStatus::Accepted;
}

// The row isn't checked here. With an empty list select(0) is harmless to the buttons, as
// getSelected() then returns null.
void DailyGoalList::select(int row) {
    selected_ = row;
    table_->cellDidSelected(row, "gride_cell_bg_select.png");
    updateButtonInfo();
}

const ModelDailyQuestData* DailyGoalList::getSelected() const {
    return selected_ >= 0 && selected_ < int(rows_.size()) ? &rows_[size_t(selected_)] : nullptr;
}

void DailyGoalList::updateButtonInfo() {
    using enum DailyQuestStatus;
    count_->setString(formatString("%d/%d", model()->getTodayCompletedNum(), daily::kLimit));
    // Without a selection the buttons stand as for an offered task, and clickAcceptButton()
    // ignores the press.
    const DailyQuestStatus status = getSelected() ? getDailyQuestStatus(*getSelected()) : Offered;
    // This must be asked before the visibility changes below, since it compares the old state with
    // the new one.
    if (drawButton_->isVisible() != (status == Done) || giveUpButton_->isVisible() != (status == Accepted))
        touches().surprise(); // they stand in one place
    acceptButton_->setVisible(status == Offered);
    setLook(acceptButton_, kRedButton, model()->getAcceptedQuestIndex() < 0);
    giveUpButton_->setVisible(status == Accepted);
    goButton_->setVisible(status == Accepted);
    finishButton_->setVisible(status == Accepted && vipLevel() >= daily::kFinishVip);
    drawButton_->setVisible(status == Done);
}

void DailyGoalList::goThere() {
    const int kind = getSelected() ? getSelected()->getType() : -1;
    // kWays has no entry outside this range, and -1 stands for no selection.
    if (kind < 0 || kind >= daily::kKinds) return;
    MissionView::leave();
    kWays[kind]();
}

// --- orders

// The list comes by itself; after a refusal he reads why, and sees what is true.
template <class Answer>
void DailyGoalList::settle(Answer answer, Reasons<Answer> reasons) {
    // The reply may be here before the new list, and the accepted or finished task will be on top
    // or gone, so the first row is the one to look at.
    if (answer == Answer::Done) return selectFirst();
    showRefusal(answer, reasons);
    ask();
}

// Whatever question was open is closed, so two never lie over each other; nullptr just closes.
void DailyGoalList::keepDialog(DialogueView* dialog) {
    if (dialog_) dialog_->removeFromParent();
    dialog_ = dialog;
}

bool DailyGoalList::isDayOver() const {
    return model()->getTodayCompletedNum() >= daily::kLimit;
}

void DailyGoalList::clickAcceptButton() {
    if (!getSelected()) return;
    // The day's limit is looked at before the accepted task: giving that one up wouldn't help
    // somebody who has none left.
    if (isDayOver()) {
        DialogueView* const dialog = DialogueView::create();
        dialog->addMessage(text("DailyTaskView_DailyTasksOver", convertToString(daily::kLimit),
                                convertToString(daily::kLimit)));
        dialog->addButtonClose();
        dialog->addButtonConfirm();
        keepDialog(dialog);
        return addChild(dialog, 10);
    }
    if (model()->getAcceptedQuestIndex() >= 0)
        return FlyWordView::showFlyWord("DailyTaskView_GiveUpAndTryAgain");
    // The id is the task's place in the server's list, whereas selected_ is its place in the
    // sorted rows.
    accept_.ask({this, &DailyGoalList::ask}, messages.acceptDailyQuest, getSelected()->getId());
}

void DailyGoalList::receiveAccept(SFActionEvent* event) {
    settle(event->getAnswer(messages.acceptDailyQuest),
           {{answers::AcceptDailyQuest::NoneLeft, "DailyTaskView_DailyNumOver"}});
}

void DailyGoalList::clickCancelButton() {
    if (!getSelected()) return;
    // The id is fixed when the question is put. Should the tasks change meanwhile,
    // updateDailyQuestList() closes the question, so a confirmed id still means the task he was
    // asked about.
    keepDialog(DialogueView::ask(this, "DailyTaskView_ComfirmGiveUpCurrentTasks",
                                 &DailyGoalList::sendDailyQuestGiveUpRequest, getSelected()->getId()));
}

void DailyGoalList::sendDailyQuestGiveUpRequest(int id) {
    giveUp_.ask({this, &DailyGoalList::ask}, messages.giveUpDailyQuest, id);
}

void DailyGoalList::receiveGiveUp(SFActionEvent* event) {
    settle(answers::Plain(event->getStatus()));
}

void DailyGoalList::clickDrawButton() {
    if (getSelected()) draw(getSelected()->getId());
}

void DailyGoalList::collectAll() { // he can accept only one
    draw(model()->getAcceptedQuestIndex());
}

void DailyGoalList::draw(int id) {
    // The reward is noted just when the order has gone out. By the time the reply comes, the model
    // may hold other tasks under the same ids.
    if (draw_.ask({this, &DailyGoalList::ask}, messages.claimDailyQuest, id)) remember(id);
}

void DailyGoalList::clickUseGoldButton() {
    if (!getSelected()) return;
    keepDialog(DialogueView::ask(
        this, text("DailyTaskView_ComfirmCompleteSpendGold", convertToString(daily::kPrice)),
        &DailyGoalList::sendDailyQuestImmediatelyFinishRequest, getSelected()->getId()));
}

void DailyGoalList::sendDailyQuestImmediatelyFinishRequest(int id) {
    // Gold is looked at when he confirms, not when he is asked, because it may have changed in
    // between. Too little of it sends nothing.
    if (hasGold() && finish_.ask({this, &DailyGoalList::ask}, messages.finishDailyQuest, id)) remember(id);
}

void DailyGoalList::remember(int id) {
    // Taken from the model's list, where the id is the index; in rows_ the same index could be
    // another task.
    const ModelDailyQuestData& quest = model()->getCurrentCanChoiceQuestList().at(size_t(id));
    reward_ = {{Reward::Merit, daily::getMerit(quest.getType(), quest.getLevel())}};
    if (const int item = daily::getEquipment(quest.getType(), quest.getLevel()))
        reward_.push_back({Reward::Item, 1, item, gear(item).getName()});
}

void DailyGoalList::receiveReward(SFActionEvent* event) {
    // Emptied whatever the reply says, so that a refused order leaves nothing for a later one to
    // show.
    const std::vector<Reward> reward = std::exchange(reward_, {});
    if (event->getStatus() == 0) FlyWordView::playScoreAnimation(reward);
    // Drawing and finishing both end here, but each message has its own type of answer, so
    // settle() is called separately for each.
    if (event->getSourceMsgId() == messages.claimDailyQuest)
        settle(event->getAnswer(messages.claimDailyQuest));
    else
        settle(event->getAnswer(messages.finishDailyQuest));
}

void DailyGoalList::clickRefreshQuestListButton() {
    // He is warned with other words if a task of 9 stars or more would be lost; one of 8 doesn't
    // count.
    const bool hasHighLevelQuest =
        std::ranges::any_of(rows_, [](const ModelDailyQuestData& quest) { return quest.getLevel() > 8; });
    keepDialog(DialogueView::ask(this,
                                 text(hasHighLevelQuest ? "DailyTaskView_TaskListRefreshComfirm"
                                                        : "DailyTaskView_ComfirmRefreshSpendGold",
                                      convertToString(daily::kPrice)),
                                 &DailyGoalList::sendDailyQuestRefreshRequest));
}

void DailyGoalList::sendDailyQuestRefreshRequest() {
    // All this is checked after he has confirmed. Gold comes last, so that he isn't told of it
    // when something else stands in the way anyway.
    if (vipLevel() < daily::kRefreshVip)
        return FlyWordView::showFlyWord("DailyGoalList_RefreshDailyView_None_Vip");
    if (isDayOver())
        return FlyWordView::showFlyWord(text("DailyTaskView_DailyTasksOver", convertToString(daily::kLimit),
                                             convertToString(model()->getTodayCompletedNum())));
    if (model()->getAcceptedQuestIndex() >= 0)
        return FlyWordView::showFlyWord("DailyTaskView_GiveUpAndTryAgain");
    if (hasGold()) refresh_.ask({this, &DailyGoalList::ask}, messages.changeDailyQuests);
}

void DailyGoalList::receiveRefresh(SFActionEvent* event) {
    settle(event->getAnswer(messages.changeDailyQuests));
}
