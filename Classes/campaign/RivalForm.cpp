/*
 * Builds the window before a duel around a battle page and a forecast that is asked of the server,
 * and hands the decision to the callback it was given. A rank of zero stands for a prince's seat
 * and runs through the whole form: it drops the rank and the gain, and chooses another question
 * for the forecast. The duel button's visibility is shared state: rest() hides it, endRest()
 * brings it back, and challenge() obeys it.
 */
#include "Classes/campaign/RivalForm.h"

#include "Classes/models/ArenaRewardRawDataMgr.h"
#include "Classes/models/BaseValue.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Scenery.h"
#include "rules/Messages.h"
#include "rules/battle/Lands.h"

using namespace engine;
using namespace ui;

bool RivalForm::init(const ModelEnemy& rival, const Callback& challenge) {
    if (!SFForm::init(BattlePage::kForm, {})) return false;
    add(getContainer(), Scenery::create("arenview_bg.webp"));
    becomeWindow();
    id_ = rival.getPlayerId();
    rank_ = rival.getEnemyRanking();
    challenge_ = challenge;
    setTitle(text("ArenaView_SureDuel", rival.getEnemyName()));
    ground_ = add(getContainer(), BattlePage::create(lands::kArena, nullptr, this));
    std::vector<Node*> standing{label(TarroShare::getLevelName(rival.getEnemyLevel()))};
    if (rank_) standing.insert(standing.begin(), label(text("Common_Rank", rank_), {.colour = "gold"}));
    menAtHome_ = rival.getMenAtHome();
    ground_->showFacts({line(standing, 14), men_ = label("")});
    showGain();
    ahead_ = ground_->addBattle({this, &RivalForm::tellWhomHeSends});
    duel_ = add(getContainer(), button(kRedButton, "ArenaView_Duel", {this, &RivalForm::challenge}),
                {BattlePage::kAttack - Point{8, 0}});
    add(getContainer(), button(kGreenButton, "ArmyView_Lineup", {this, &RivalForm::openFormation}),
        {BattlePage::kFirst + Point{8, 0}});
    giveName(duel_.get(), "attack");
    ahead_->beginBy(duel_.get());
    if (rank_)
        ahead_->ask(messages.arena, id_);
    else // a prince
        ahead_->ask(messages.throne, gameWorld()->getModelPlayerInfo()->getKindomId(), id_);
    return true;
}

void RivalForm::showGain() {
    if (!rank_) return; // a prince
    std::vector<Node*> things = {
        label("WarpathArmyView_WinAward", {.font = "font2", .colour = "color1"}),
        label("+" + Reward{Reward::Prestige, BaseValue::shared()->getarena_reward_ww()}.inWords(),
              {.size = "size3"})};
    // A smaller number is the better rank, so a new place is shown only when the rival stands
    // ahead. From 50 against 20, the rewards of both ranks are compared by their second entry: 300
    // now and 450 then shows a gain of 150.
    const int own = gameWorld()->getModelArena()->getCurrentRanking();
    if (own > rank_) {
        ArenaRewardRawDataMgr* const rewards = ArenaRewardRawDataMgr::shared();
        const std::vector<Reward> now = rewards->getReward(own), then = rewards->getReward(rank_);
        things.push_back(label(text("Common_Rank", rank_), {.size = "size3", .colour = "gold"}));
        if (then[1].amount > now[1].amount)
            things.push_back(
                label(text("RivalForm_Gain", then[1].amount - now[1].amount), {.size = "size8"}));
    }
    ground_->showGain(things);
}

// On the map all of them would stand there.
void RivalForm::tellWhomHeSends() {
    men_->setString(text("LocalMapCityForm_Men", ahead_->getMen()));
    // Once spares_ is set, further calls renew the number of men but add no second notice. With
    // 5000 at home and 4200 sent, the notice appears; with 5000 sent it does not.
    if (spares_ || ahead_->getMen() >= menAtHome_) return;
    spares_ =
        label(text("RivalForm_Spares", ahead_->getMen(), menAtHome_), {.size = "size8", .box = {310, 0}});
    ground_->showConditions({spares_.get()});
}

// Needs init to have run, since the clock takes the place of the duel button. Zero or less leaves
// the button as it is.
void RivalForm::rest(int seconds) {
    if (seconds <= 0) return;
    CountDownNode* const clock =
        CountDownNode::countDownNode(seconds, {.colour = "red_1"}, {this, &RivalForm::endRest});
    constexpr float kRoom = 140; // of the button
    rest_ = add(getContainer(),
                fitWidth(column({label("ArenaView_NextChallenge", {.colour = "yellow_1"}), clock}, 2), kRoom),
                {.at = BattlePage::kAttack, .anchor = Centre});
    duel_->setVisible(false);
}

void RivalForm::endRest() {
    rest_->setVisible(false);
    duel_->setVisible(true);
}

void RivalForm::challenge() {
    // This method is public and can be reached without the button, so a hidden button has to stop
    // it here as well.
    if (!duel_->isVisible()) return;
    // The form leaves the screen before the callback runs, and the callback gets it as the sender,
    // with the id and rank of the rival.
    removeFromParent();
    challenge_(this);
}
