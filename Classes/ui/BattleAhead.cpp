/*
 * Keeps the picture of one coming battle up to date. ask_ sends the request, receive picks the
 * answer that belongs to it, and hear spreads it: first to the scout, who makes the battle of it,
 * then to the lines of foes, to Formation and to the outlook. A changed army or a return from
 * another window starts the round again. Scout and outlook may be missing, so each use of them is
 * guarded.
 */
#include "Classes/ui/BattleAhead.h"

#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/BattleScreen.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"
#include "engine/input/touches.h"
#include "engine/scene/director.h"
#include "rules/Messages.h"
#include "rules/battle/FightDuel.h"

#include <utility>

using namespace engine;
using namespace ui;

bool BattleAhead::init(const Callback& heard) {
    heard_ = heard;
    scout_ = Scout::create();
    if (scout_) addChild(scout_.get());
    outlook_ = Outlook::create();
    // The outlook is not added here; it gets its parent in createForecast, where the window wants
    // it.
    if (outlook_) outlook_->onTold({this, &BattleAhead::hearOutlook});
    notify_.addObserver(messages.farms, this, &BattleAhead::receive,             // and mines
                        messages.castlesOfCity, this, &BattleAhead::receive,     //
                        messages.arena, this, &BattleAhead::receive,             //
                        messages.raidTeams, this, &BattleAhead::receive,         //
                        messages.throne, this, &BattleAhead::receive,            //
                        messages.siegeTeams, this, &BattleAhead::receive,        //
                        messages.formationChanged, this, &BattleAhead::askAgain, //
                        messages.formations, this, &BattleAhead::askAgain);      // another one is in use
    notify_.attention(".playerInfo.sn", this, &BattleAhead::askAgain);
    schedule({this, &BattleAhead::watchWindow}, 0);
    return true;
}

void BattleAhead::askAgain() {
    // The observers are there from init on, but nothing can be asked until the window has called
    // ask or askBy.
    if (ask_) ask_();
}

// Whoever comes back may have drilled his heroes, or dressed them. The old numbers pale before the server has
// answered.
void BattleAhead::watchWindow() {
    Node* const window = touches().getUppermostWindow();
    const bool isCovered = window && CCWinForm::around(window) != CCWinForm::around(this);
    // exchange gives the state of the last call, so only the step from covered to uncovered goes
    // on. Without an uppermost window it counts as uncovered.
    if (!std::exchange(isCovered_, isCovered) || isCovered) return;
    reckonAnew();
    askAgain();
}

void BattleAhead::reckonAnew() {
    if (outlook_) outlook_->show(getBattle(), gameWorld()->getModelFormation()->getDefaultFormation());
}

void BattleAhead::receive(SFActionEvent* event) {
    for (const Json::Value& shown : event->getArguments()) {
        const Json::Value& battle = json::member(shown, "battle"); // perhaps one of a window that has closed
        // One message may carry several battles. After ask(messages.mines, page, 7) about_ is 7,
        // and only a battle whose "about" is 7 is heard.
        if (ask_ && !battle.isNull() && json::integer(battle, "about") == about_) hear(battle);
    }
}

void BattleAhead::hear(const Json::Value& battle) {
    const Json::Value& foe = json::member(battle, "dad");
    ModelFormation* const formation = gameWorld()->getModelFormation();
    // He arranges his heroes against these, and not against those of another window.
    const bool isFaced = formation->isFacing() && formation->getFoes() == line_;
    line_ = {};
    men_ = 0;
    for (const auto& troop : json::list<Json::Value>(json::member(foe, "trd"))) {
        const int place = json::integer(troop, "fid"), men = std::max(0, json::integer(troop, "scn"));
        // A troop outside the ranks is left out of the line and of men_ alike; a negative number
        // of men has become 0 above.
        if (place < 0 || place >= ModelFormation::PLACES) continue;
        line_[size_t(place)] = {json::integer(troop, "gid"), men};
        men_ += men;
    }
    // The scout comes first, since getBattle below returns what he has made of the answer. Only a
    // window that seeks advice lets him ask; otherwise he just reads.
    if (scout_) advised_ ? scout_->ask(battle, {this, &BattleAhead::hearScout}) : scout_->read(battle);
    if (foes_) foes_->show(line_);
    if (kinds_) kinds_->show(line_, getBattle());
    if (isFaced) formation->face(line_, getBattle());
    reckonAnew();
    heard_();
}

// He may know by now what nobody could tell before.
void BattleAhead::hearScout() {
    ModelFormation* const formation = gameWorld()->getModelFormation();
    // line_ is already the new one here, so it can be compared directly. Formation is left alone
    // if it has turned to other foes meanwhile.
    if (formation->isFacing() && formation->getFoes() == line_) formation->face(line_, getBattle());
    reckonAnew();
    advised_();
}

FoeLine* BattleAhead::createLine(float cell) {
    foes_ = FoeLine::create(cell);
    return foes_.get();
}

Node* BattleAhead::createForecast() const {
    if (!outlook_) return nullptr;
    Node* const board = panel("scale2.png", Outlook::kBoard);
    add(board, outlook_.get(), {.from = Centre});
    return board;
}

void BattleAhead::openFormation(Node* over) {
    // Formation has to know the foes before its window opens.
    gameWorld()->getModelFormation()->face(line_, getBattle());
    ActiveOption::openInForm("ArmyFormationView", "ArmyView_Lineup", over);
    BattleScreen::offer(getAttack());
}

Callback BattleAhead::getAttack() const {
    MenuItem* const attack = attack_.get();
    // The button is judged at the moment of opening: if it is gone, hidden or disabled, Formation
    // is offered an empty callback.
    return attack && attack->isVisible() && attack->isEnabled() ? Callback(attack, &MenuItem::activate)
                                                                : Callback();
}

Node* BattleAhead::createHelp(Node* over) {
    helped_ = over;
    help_ = button(kGreenButton, "WarpathArmyView_Help", {this, &BattleAhead::openHelp});
    giveName(help_.get(), "help");
    // Hidden until hearOutlook has found the chance poor.
    help_->setVisible(false);
    return help_.get();
}

void BattleAhead::hearOutlook() {
    constexpr int kUnsure = 8; // of ten: the list has ideas for him
    // An exact 8 of ten shows the button, 9 does not, and neither does an estimate of 3. Nothing
    // here hides it again.
    if (help_ && outlook_->isExact() && outlook_->getChance() <= kUnsure) help_->setVisible(true);
    told_();
}

// The same list that he would read after a defeat.
void BattleAhead::openHelp() {
    // The foes are handed over before the window is created, so that they are there while it is
    // being built.
    remember();
    Node* const window = screens::create("DuelHelpView");
    if (!window) return;
    BattleScreen::offer(getAttack());
    helped_->addChild(window, 1);
}

void BattleAhead::remember() const {
    gameWorld()->getModelFormation()->remember(line_, getBattle());
}
