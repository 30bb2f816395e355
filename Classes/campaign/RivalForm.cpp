#include "Classes/campaign/RivalForm.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/LabelExtensions.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

namespace {
constexpr float kButtons = -156, kAside = 180; // from the middle
constexpr Place kDuel{.at = {-kAside, kButtons}, .from = Centre, .anchor = Centre};
} // namespace

bool RivalForm::init(const ModelEnemy& rival, const Callback& challenge) {
    constexpr float kTroop = 62;
    if (!SFForm::init({600, 400}, {})) return false;
    becomeWindow();
    id_ = rival.getPlayerId();
    rank_ = rival.getEnemyRanking();
    challenge_ = challenge;
    setTitle(text("ArenaView_SureDuel", rival.getEnemyName()));
    Node* const box = getContainer();
    add(box, picture(TarroShare::getGeneralHeadImage(rival.getEnemyHeadId())),
        {.at = {-130, 46}, .from = Centre});
    std::vector<Node*> standing{label(TarroShare::getLevelName(rival.getEnemyLevel()))};
    if (rank_) standing.insert(standing.begin(), label(text("Common_Rank", rank_), {.colour = "gold"}));
    add(box, line(standing, 14), {.at = {-130, -42}, .from = Centre, .anchor = Centre});
    menAtHome_ = rival.getMenAtHome();
    spares_ = add(
        box, label("", {.size = "size16px", .colour = "yellow_2", .box = {250, 0}, .align = Align::Centre}),
        {.at = {-130, 119}, .from = Centre, .anchor = Centre});

    ahead_ = add(box, BattleAhead::create(Outlook::TwoLines, {this, &RivalForm::tellWhomHeSends}));
    add(box, ahead_->createLine(kTroop), {.at = {36, -50}, .from = Centre});
    add(box, ahead_->createHelp(this), {.at = {0, kButtons}, .from = Centre});
    if (Outlook* const outlook = ahead_->getOutlook()) add(box, outlook, {.at = {0, -90}, .from = Centre});
    duel_ = add(box, button(kRedButton, "ArenaView_Duel", {this, &RivalForm::challenge}), kDuel);
    add(box, button(kGreenButton, "ArmyView_Lineup", {this, &RivalForm::openFormation}),
        {.at = {kAside, kButtons}, .from = Centre});
    if (rank_)
        ahead_->ask(messages.arena, id_);
    else // a prince
        ahead_->ask(messages.throne, gameWorld()->getModelPlayerInfo()->getKindomId(), id_);
    return true;
}

// On the map all of them would stand there.
void RivalForm::tellWhomHeSends() {
    if (ahead_->getMen() < menAtHome_)
        spares_->setString(text("RivalForm_Spares", ahead_->getMen(), menAtHome_));
}

void RivalForm::rest(int seconds) {
    if (seconds <= 0) return;
    CountDownNode* const clock =
        CountDownNode::countDownNode(seconds, {.colour = "red_1"}, {this, &RivalForm::endRest});
    constexpr float kRoom = 190; // beside the help
    rest_ = add(getContainer(),
                fitWidth(line({label("ArenaView_NextChallenge", {.colour = "yellow_1"}), clock}, 10), kRoom),
                kDuel);
    duel_->setVisible(false);
}

void RivalForm::endRest() {
    rest_->setVisible(false);
    duel_->setVisible(true);
}

void RivalForm::challenge() {
    if (!duel_->isVisible()) return;
    removeFromParent();
    challenge_(this);
}
