/*
 * Lists the present main target with the earlier ones of its chain below it, and claims rewards.
 * Entering draws what is known and asks for news, which runs show again. A press on a reached
 * target, or collectAll, begins a harvest; after that both show and receiveReward call harvest,
 * which claims the next target until there is none or a claim is refused. claimed_ keeps it from
 * asking twice for the same one.
 */
#include "Classes/quests/MainGoalList.h"

#include "Classes/models/MainTargetMgr.h"
#include "Classes/quests/ComonTag.h"
#include "Classes/quests/MissionView.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TextConstant.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Refusal.h"
#include "Classes/ui/Scenery.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(MainGoalList);

bool MainGoalList::init() {
    if (!Layer::init()) return false;
    add(this, Scenery::create("place_quests.webp"));
    list_ =
        add(this, QuestList::create({this, &MainGoalList::press}, messages.claimTarget), QuestList::kPlace);
    notify_.addObserver(messages.target, this, &MainGoalList::show, //
                        LocalMessage::Tutor, this, &MainGoalList::cmd_handder);
    return true;
}

void MainGoalList::onEnter() {
    Layer::onEnter();
    show(); // what is known
    refresh();
}

void MainGoalList::refresh() {
    SFGameSimulator::shared()->sendActionRequest(messages.target);
}

void MainGoalList::show() {
    const ModelMainTarget* const present = gameWorld()->getModelMainTarget();
    const std::vector<int>& chain = MainTargetIndexMgr::shared()->getIndexArray();
    const auto end = std::ranges::find(chain, present->getId());
    // A target that the chain doesn't know leaves the list as it was.
    if (end == chain.end()) return;
    std::vector<Quest> quests;
    // Goes back from the present target to the first: in a chain 3, 5, 8, 9 with 8 present it
    // gives 8, 5, 3. A reverse iterator points at the element before its base, hence the + 1.
    for (auto id = std::make_reverse_iterator(end + 1); id != chain.rend(); ++id) {
        const ModelMainTargetRawData& row = MainTargetMgr::shared()->getMainTargetRawDataByKey(*id);
        const std::string onCard = TextConstant::getTextBySpaceSign(row.getName())[0]; // of the castle
        // Only the present target has a state of its own; what stands before it in the chain is
        // done. The clamp below keeps the cast within the known states.
        const int state = *id == present->getId() ? present->getTargetState() : int(Quest::Done);
        quests.push_back({.id = *id,
                          .state = Quest::State(std::clamp(state, int(Quest::ToDo), int(Quest::Done))),
                          .title = row.getTitle() + (onCard == row.getTitle() ? "" : " (" + onCard + ")"),
                          .words = row.getDescription(),
                          .rewards = {{Reward::Silver, row.getRewardSilver()}},
                          .sign = ComonTag::getSign(row.getOpenType(), row.getOpenId())});
    }
    list_->show(std::move(quests));
    if (Node* const button = list_->getButton(present->getId())) giveName(button, "claim");
    harvest();
}

void MainGoalList::press(Node* button) {
    const Quest* const quest = list_->find(button);
    if (!quest) return;
    if (quest->state == Quest::Reached) return collectAll();
    const ModelMainTargetRawData& row = MainTargetMgr::shared()->getMainTargetRawDataByKey(quest->id);
    MissionView::leaveFor(row.getOpenType(), row.getOpenId());
}

// --- the reward

void MainGoalList::collectAll() {
    list_->beginHarvest();
    sendMainTargetRewardRequest();
}

void MainGoalList::sendMainTargetRewardRequest() {
    const ModelMainTarget* const present = gameWorld()->getModelMainTarget();
    if (present->getTargetState() != Quest::Reached)
        return FlyWordView::showFlyWord("MainTargetView_NotFinishTarget");
    // One claim at a time: a second press, or the tutor's order, does nothing while an answer is
    // due.
    if (claim_.isAwaited()) return;
    // Noted before sending, as harvest compares with it when the news overtakes the answer.
    claimed_ = present->getId();
    claim_.askOn({this, &MainGoalList::refresh}, messages.claimTarget, claimed_);
}

// The next target comes by itself, before the answer or after it.
void MainGoalList::harvest() {
    const Quest* const next = list_->getHarvest();
    // If the answer for 8 comes while the list still shows 8 as reached, nothing is sent; once 9
    // is shown as reached, show calls this again and 9 is claimed.
    if (next && next->id != claimed_) sendMainTargetRewardRequest();
}

void MainGoalList::receiveReward(SFActionEvent* event) {
    if (event->getStatus() != 0) {
        // Ended before the refresh, or the list that comes in could start the next claim.
        list_->endHarvest();
        showRefusal(event->getAnswer(messages.claimTarget),
                    {{answers::Claim::NotYet, "MainTargetView_NotFinishTarget"}});
        return refresh();
    }
    // Here the argument is the silver gained, not the number of a target.
    list_->gain({{Reward::Silver, json::integer(event->getArgument(1))}});
    harvest();
}

void MainGoalList::cmd_handder(SFActionEvent* event) {
    if (json::integer(event->getArgument(0)) == TutorOrder::ClaimTarget) sendMainTargetRewardRequest();
}
