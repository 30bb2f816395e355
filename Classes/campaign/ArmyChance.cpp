/*
 * Shows a small plate on the map with how many fights of ten he would win against one army. A
 * question goes out at creation and again when his formation, the player's data or a covering
 * window changes, and the answer comes to hear(), which takes over the new duel and chooses how to
 * go on. A half-veiled duel passes through a riddle first, an open one goes straight to the
 * trials. Both run in slices from scheduled steps, so stop() has to end the old steps before a new
 * duel is worked on.
 */
#include "Classes/campaign/ArmyChance.h"

#include "Classes/advice/FightIdeas.h"
#include "Classes/advice/KnownBattles.h"
#include "Classes/advice/KnownSteps.h"
#include "Classes/advice/Trials.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Scout.h"
#include "engine/input/touches.h"
#include "engine/scene/director.h"
#include "rules/CampaignRules.h"
#include "rules/Messages.h"

#include <utility>

using namespace engine;
using namespace ui;

bool ArmyChance::init(int army) {
    army_ = army;
    notify_.addObserver(messages.campaignMap, this, &ArmyChance::hear,     //
                        messages.formationChanged, this, &ArmyChance::ask, //
                        messages.formations, this, &ArmyChance::ask);      // another one is in use
    notify_.attention(".playerInfo.sn", this, &ArmyChance::ask);
    scheduleUpdate();
    ask();
    return true;
}

void ArmyChance::update(float) {
    // Compares this frame with the last one, so that the question goes out once, when the window
    // has gone, and not in each frame after it.
    const bool wasCovered = std::exchange(wasCovered_, isCovered());
    if (wasCovered && !wasCovered_) ask();
}

void ArmyChance::ask() {
    isAsked_ = true;
    ModelWarpath::askAbout(army_);
}

void ArmyChance::hear(SFActionEvent* event) {
    const Json::Value& known = event->getArgument(1);
    if (json::integer(event->getArgument(0)) != campaign::getMapOf(army_) || !known.isObject()) return;
    const Json::Value& battle = json::member(known, "battle");
    // The flag falls with the first answer about this map. An answer to his own question that
    // holds no battle isn't asked about again, or question and answer would go round without end.
    if (!std::exchange(isAsked_, false) && battle.isNull()) return ask(); // they may be fewer now
    if (json::integer(battle, "about") != army_ || !duel_.init(battle, fightTables())) return;
    stop();
    if (duel_.veil == campaign::kThick) return veil();
    duel_.armies[0] = fightideas::lineUp(duel_, gameWorld()->getModelFormation()->getDefaultFormation());
    // With nobody able to stand in his line-up there is no chance to tell, so an older plate goes
    // too.
    if (duel_.armies[0].isDieAll()) return removeAllChildren();
    if (duel_.veil == campaign::kOpen) return foretell();
    riddle_.emplace(duel_);
    schedule({this, &ArmyChance::seekVictory}, 0);
}

void ArmyChance::stop() {
    unschedule({this, &ArmyChance::seekVictory});
    unschedule({this, &ArmyChance::work});
    unschedule({this, &ArmyChance::seekSteps});
}

void ArmyChance::seekVictory() {
    // True from fightForAMoment means that work is left, so the next frame goes on with it.
    if (isCovered() || fightForAMoment([this] { return riddle_->seek(); })) return;
    stop();
    // A riddle that can be solved leaves no plate at all; only the others go on to the trials.
    riddle_->isSolvable() ? removeAllChildren() : foretell();
}

void ArmyChance::foretell() {
    trials_.emplace(fightTables(), duel_, 0);
    schedule({this, &ArmyChance::work}, 0);
}

void ArmyChance::veil() {
    // The veiled plate tells no number. This one merely picks its colour.
    constexpr int kOpen = 5; // of ten
    removeAllChildren();
    addLine(text("ArmyChance_Veiled"), kOpen);
}

bool ArmyChance::isCovered() const {
    const Node* const window = touches().getUppermostWindow();
    return window && isBehind(window);
}

// The army's window may lie above, and try the same: then nothing is left to do.
void ArmyChance::work() {
    if (isCovered()) return;
    const KnownBattles::Numbers numbers = KnownBattles::numbersOf(duel_);
    // A result kept under the same numbers spares the fights. His own result is kept there in
    // turn, before it is shown.
    const KnownBattles::Tried* known = KnownBattles::shared()->find(numbers);
    if (!known && fightForAMoment([this] { return trials_->fight(); })) return;
    if (!known)
        known = &KnownBattles::shared()->keep(numbers, duel_.armies[1].name,
                                              {trials_->getArmy(0), trials_->getRecord(0)});
    stop();
    tell(known->record);
}

void ArmyChance::tell(const FightTrials::Record& record) {
    const int chance = inTen(record.getChance());
    removeAllChildren();
    addLine(text("ArmyChance_YouWin", chance), chance);
    KnownSteps::shared()->seek(duel_);
    schedule({this, &ArmyChance::seekSteps}, 0);
}

// So whoever asks what would help needn't wait for it.
void ArmyChance::seekSteps() {
    if (!isCovered() && !touches().isTouched() && !KnownSteps::shared()->goOn())
        unschedule({this, &ArmyChance::seekSteps});
}

// Legible on any land.
void ArmyChance::addLine(const std::string& words, int chance) {
    constexpr Size kPlate{136, 23};
    SFScale9Sprite* const plate = panel("name_ribbon.png", kPlate);
    add(plate, fitWidth(label(words, {.size = "size8", .colour = chancesColour(chance)}), kPlate.width - 10),
        {.from = Centre, .anchor = Centre});
    add(this, plate, {.anchor = Centre});
}
