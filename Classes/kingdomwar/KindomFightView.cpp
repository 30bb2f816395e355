/*
 * Keeps the screen of a war battle up to date and carries out what the player does there. It asks
 * for the teams on opening, every 15 seconds, and after a boost or a battle has changed something;
 * the answer leads to showTeams(), which hands the model's data to the field, the sides and either
 * the boosts or the cheers. Battles arrive by a message of their own and are played through
 * hooks::FightMgr. The red button and the back key both go through quit(), which asks before it
 * lets him leave.
 */
#include "Classes/kingdomwar/KindomFightView.h"

#include "Classes/kingdomwar/KindomTeamInfoModelData.h"
#include "Classes/models/GameHour.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FieldBars.h"
#include "Classes/ui/Refusal.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(KindomFightView);

namespace {

constexpr char kScene[] = "kindomFightView";

// Filled by the answers to messages.warTeams. Until the first of them both kingdoms are -1, so
// isFighter() is false.
const KindomTeamInfoModelData* war() {
    return gameWorld()->getKindomTeamInfoModelData();
}

} // namespace

bool KindomFightView::init() {
    if (!CCWinForm::init()) return false;
    constexpr float kEvery = 15; // seconds
    setModal(TouchPriority::Buttons);
    hooks::ChatNodeView::addChatNodeByLayer(SceneOrder::WarStrip);

    field_ = screens::create("MultiFightGrouping");
    // The screen also works without the field, so whatever touches field_ has to test it first.
    if (field_) {
        addChild(field_);
        hooks::MultiFightGrouping::updateGrouping(*field_, ModelSeigeTeamInfo()); // nobody yet
    }
    add(this, sidesBar(Node::create(), Node::create(), Node::create()));
    sides_ = add(this, KindomFightSides::create());
    sides_->setVisible(false); // until the server says who fights
    // An empty place in the bar, which updateBoostAndCheerVisible() fills once it is known whether
    // he fights.
    deeds_ = Node::create();
    tip_ = label("KindomFight_Meanwhile", {.size = "size2", .box = {230, 0}});
    formation_ = button(kGreenButton, "ArmyView_Lineup", {this, &KindomFightView::openFormation});
    for (Node* const forFighters : {tip_.get(), formation_.get()}) forFighters->setVisible(false);
    add(this, ordersBar(tip_.get(), deeds_.get(),
                        {formation_.get(),
                         button(kRedButton, "SeigeTeamView_Quit", {this, &KindomFightView::quit})}));

    // The observers are in place before the first request goes out, so that its answer finds them.
    notify_.addObserver(messages.warTeams, this, &KindomFightView::showTeams,    //
                        messages.boostWar, this, &KindomFightView::receiveBoost, //
                        messages.leaveWar, this, &KindomFightView::receiveLeave, //
                        messages.warBattle, this, &KindomFightView::receiveBattle);
    requestTeams();
    schedule({this, &KindomFightView::time15SecondsUpdate}, kEvery);
    return true;
}

// Whichever way it goes, also with the scene that it lies over.
void KindomFightView::onExit() {
    CCWinForm::onExit();
    hooks::ChatNodeView::returnToItsLayer();
    SFGameSimulator::sendLocal(LocalMessage::HideWayBack);
    scenes()->removeWith(kScene, true);
}

// --- what the server says

void KindomFightView::requestTeams() {
    SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.warTeams);
}

// Closes the screen when the hours of the war are over, but never while a battle is still playing:
// then it goes on asking for the teams, and the next call, 15 seconds later, looks again.
void KindomFightView::time15SecondsUpdate() {
    bool isBattleShown = false;
    hooks::FightMgr::isBusy(isBattleShown);
    if (!calendar::war::kField.hold(getGameHour()) && !isBattleShown) return closeCCWinForm();
    requestTeams();
}

void KindomFightView::showTeams() {
    // The model replaces the empty teams from init(), and the sides, hidden until now, can be seen
    // from the first answer on.
    if (field_) hooks::MultiFightGrouping::updateGrouping(*field_, *war());
    sides_->setVisible(true);
    sides_->show();
    updateBoostAndCheerVisible();
}

// The second battle may find him on the other side of the fence.
void KindomFightView::updateBoostAndCheerVisible() {
    // Runs at each answer and must work in both directions. After it exactly one of boosts_ and
    // cheer_ is set, and that one has been given the latest state.
    const bool isFighter = war()->isFighter();
    for (Node* const forFighters : {tip_.get(), formation_.get()}) forFighters->setVisible(isFighter);
    if (isFighter) {
        // The member is emptied first, so that a later change back builds a new node; the local
        // reference holds the old one while it is taken out of its parent.
        if (const auto cheer = std::exchange(cheer_, nullptr)) cheer->removeFromParent();
        if (!boosts_)
            boosts_ = add(deeds_.get(),
                          BoostBox::create({this, &KindomFightView::boostForGold},
                                           {this, &KindomFightView::boostForMerit}),
                          {.anchor = Centre});
        boosts_->show(war()->getAttackAddNum(), war()->getDefendAddNum(), war()->getLianShengAddNum());
    } else {
        if (const auto boosts = std::exchange(boosts_, nullptr)) boosts->removeFromParent();
        if (!cheer_) cheer_ = add(deeds_.get(), KindomFightCheer::create(), {.anchor = Centre});
        cheer_->show();
    }
}

// Tells the two kinds of fight apart by the form of the argument: an object is a duel, with its
// report under "ad", while a plain text is itself the report of a great battle. A bad status or an
// empty report only shows a tip, and the teams aren't asked for again.
void KindomFightView::receiveBattle(SFActionEvent* event) {
    const Json::Value& battle = event->getArgument(1); // a duel is an object
    const std::string report = battle.isObject() ? json::text(battle, "ad") : json::text(battle);
    if (event->getStatus() != 0 || report.empty())
        return FlyWordView::showFlyWord("KindomFightView_battleTips1");
    if (battle.isObject())
        hooks::FightMgr::playWarDuel(report);
    else
        hooks::FightMgr::playWarBattle(report, !sides_->isSavingData());
    requestTeams(); // it has changed something
}

// --- what a fighter does for his men

void KindomFightView::boostForGold() {
    // The last argument says how he pays: 0 is gold, 1 in boostForMerit() is merit.
    boosted_.ask({}, messages.boostWar, 0);
}

void KindomFightView::boostForMerit() {
    boosted_.ask({}, messages.boostWar, 1);
}

void KindomFightView::receiveBoost(SFActionEvent* event) {
    using enum answers::BoostWar;
    const auto answer = event->getAnswer(messages.boostWar);
    // Nothing is counted up here. The new levels come with the teams and reach the boosts through
    // updateBoostAndCheerVisible().
    if (answer == Done) return requestTeams(); // his army shows it
    showRefusal(answer, {{HasMost, "KindomFightView_BoostTips1"},
                         {Failed, "SeigeTeamView_EncouragedFailure"},
                         {NoMerit, "KindomFightView_BoostTips3"},
                         {NoGold, "KindomFightView_BoostTips4"}});
}

void KindomFightView::openFormation() {
    ActiveOption::openInForm("ArmyFormationView", "ArmyView_Lineup", this);
}

// --- leaving

void KindomFightView::quit() {
    const auto& [first, second] = calendar::war::kGatherings;
    // A fighter is told when the present gathering ends, or the next one if he asks between them.
    // If the first ended at minute 1200 of the day, 1199 would still name it, and 1200 already the
    // second.
    const int end = getGameHour().getMinuteOfDay() < first.end ? first.end : second.end;
    const Text question = war()->isFighter() ? text("KindomFight_AwayConfirm", clockAt(end))
                                             : text("KindomFight_ExitWatchConfirm");
    DialogueView::ask(this, question, &KindomFightView::leave);
}

void KindomFightView::leave() {
    // Asked again and not carried over from quit(), since a new answer may have changed his part
    // while the question was open. A fighter has to wait for the server, a watcher can go at once.
    if (war()->isFighter())
        left_.ask({}, messages.leaveWar);
    else
        closeCCWinForm();
}

bool KindomFightView::keyBackClicked() {
    quit();
    return true;
}

void KindomFightView::receiveLeave(SFActionEvent* event) {
    // After a refusal the screen stays open, as he still belongs to the battle.
    if (event->getStatus() == 0) closeCCWinForm();
}
