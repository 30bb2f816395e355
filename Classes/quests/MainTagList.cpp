/*
 * Lists the main quests and draws their rewards. Entering shows what is known and asks for news,
 * and each piece of news builds the list anew. A harvest goes round by way of the server: collect
 * claims one quest, receiveReward shows the gain and asks for the list, and updateQuestList claims
 * the next, until none is left. giveUp breaks the round after a refusal.
 */
#include "Classes/quests/MainTagList.h"

#include "Classes/models/MainTargetMgr.h"
#include "Classes/quests/ComonTag.h"
#include "Classes/quests/MissionView.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Scenery.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(MainTagList);

namespace {

const ModelMainQuestRawData& rowOf(int quest) {
    return MainQuestRawDataMgr::shared()->getMainQuestRawData(quest);
}

std::string wordsOf(const ModelMainQuestData& quest, const ModelMainQuestRawData& row) {
    // A count below zero is not shown, nor is that of a completed quest.
    if (quest.getIsCompleted() || quest.getTimesDone() < 0) return row.getExplain();
    const std::string& condition = row.getCondition1(); // "attack 20"
    // The goal is the last word: "attack 20" gives "20". Without a space rfind returns npos, the +
    // 1 wraps to 0 and the whole condition is taken.
    return row.getExplain() +
           text("MainTagList_Done", quest.getTimesDone(), condition.substr(condition.rfind(' ') + 1));
}

} // namespace

bool MainTagList::init() {
    if (!Layer::init()) return false;
    add(this, Scenery::create("place_quests.webp"));
    list_ = add(this, QuestList::create({this, &MainTagList::press}, messages.claimQuest), QuestList::kPlace);
    notify_.addObserver(messages.quests, this, &MainTagList::updateQuestList);
    return true;
}

void MainTagList::onEnter() {
    Layer::onEnter();
    updateQuestList(); // what is known
    sendUpdateMainQuestRequest();
}

void MainTagList::sendUpdateMainQuestRequest() {
    SFGameSimulator::shared()->sendActionRequest(messages.quests);
}

void MainTagList::updateQuestList() {
    std::vector<Quest> quests;
    for (const ModelMainQuestData& quest : gameWorld()->getModelMainQuest()->getMainQuestList()) {
        const ModelMainQuestRawData& row = rowOf(quest.getId());
        quests.push_back({.id = quest.getId(),
                          .state = quest.getIsCompleted() ? Quest::Reached : Quest::ToDo,
                          .title = row.getName(),
                          .words = wordsOf(quest, row),
                          .rewards = rewardsOf(row),
                          .sign = ComonTag::getSign(row.getOpenType(), row.getOpenId())});
    }
    // Returns the part that isn't reached, and only that is sorted by id; the reached ones keep
    // their order. 7 reached, 9 open, 4 reached, 2 open becomes 7, 4, 2, 9.
    const auto open = std::ranges::stable_partition(
        quests, [](const Quest& quest) { return quest.state == Quest::Reached; });
    std::ranges::sort(open, {}, &Quest::id);
    list_->show(std::move(quests));
    // Carries a harvest on: each new list brings the claim for the next quest.
    if (const Quest* const next = list_->getHarvest()) collect(*next);
}

void MainTagList::press(Node* button) {
    const Quest* const quest = list_->find(button);
    if (!quest) return;
    if (quest->state == Quest::Reached) {
        // The pressed quest is claimed first; the others follow as new lists come in.
        list_->beginHarvest();
        return collect(*quest);
    }
    const ModelMainQuestRawData& row = rowOf(quest->id);
    MissionView::leaveFor(row.getOpenType(), row.getOpenId());
}

void MainTagList::collectAll() {
    list_->beginHarvest();
    if (const Quest* const next = list_->getHarvest()) collect(*next);
}

void MainTagList::collect(const Quest& quest) {
    draw_.ask({this, &MainTagList::giveUp}, messages.claimQuest, quest.id);
}

void MainTagList::giveUp() {
    // Must come before the request: with the harvest still on, the new list would claim the
    // refused quest again, and so on without end.
    list_->endHarvest();
    sendUpdateMainQuestRequest();
}

void MainTagList::receiveReward(SFActionEvent* event) {
    if (event->getStatus() != 0) {
        showRefusal(event->getAnswer(messages.claimQuest), {});
        return giveUp();
    }
    // The argument is the quest's id; what it brings is read from its row.
    list_->gain(rewardsOf(rowOf(json::integer(event->getArgument(1)))));
    sendUpdateMainQuestRequest();
}
