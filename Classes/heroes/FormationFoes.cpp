/*
 * Shows the foe's army as troops that can be tapped, and remembers which place is chosen. A new
 * army from show() replaces all the troops; fates and glows then go to those standing there, found
 * by place. A tap changes the choice first and then calls back, so that the listener can read the
 * new state from getChosen().
 */
#include "Classes/heroes/FormationFoes.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"

using namespace engine;
using namespace ui;

bool FormationFoes::init(const Callback& chosen) {
    onChosen_ = chosen;
    return true;
}

void FormationFoes::show(const ModelFormation::Line& foes) {
    if (foes == foes_) return; // a finger may lie on one of them
    foes_ = foes;
    removeAllChildren();
    troops_.clear();
    for (int place = 0; place < ranks::kAll; ++place) {
        const ModelFormation::Foe& foe = foes[size_t(place)];
        if (!foe.isThere()) continue;
        const ModelHeroRaw& row = gameWorld()->getModelGeneral()->getHeroRaw(foe.hero);
        FormationTroop* const troop = FormationTroop::create(foe.hero, FormationTroop::Foe, row.getarms());
        MenuItem* const item = MenuItem::create({this, &FormationFoes::choose, place});
        item->setContentSize(FormationTroop::kSize);
        add(item, troop, {.from = Centre});
        add(this, item,
            {.at = FormationTroop::placeOf(place, FormationTroop::Foe), .z = FormationTroop::depthOf(place)});
        troops_[place] = troop;
    }
    // The choice is a place, not a hero: it stays if the new army has somebody there, and is
    // dropped otherwise.
    if (!troops_.contains(chosen_)) chosen_ = -1;
    if (chosen_ >= 0) troops_[chosen_]->setChosen(true);
}

void FormationFoes::showFates(const std::function<Fate(int place)>& fateOf) {
    for (const auto& [place, troop] : troops_) fateOf ? troop->showFate(fateOf(place)) : troop->forgetFate();
}

void FormationFoes::glow(int place, bool isGood) {
    if (const auto troop = troops_.find(place); troop != troops_.end()) troop->second->glow(isGood);
}

void FormationFoes::forget() {
    if (chosen_ >= 0) troops_[chosen_]->setChosen(false);
    chosen_ = -1;
}

void FormationFoes::choose(int place) {
    // Kept because forget() clears chosen_. A second tap on the same foe thus ends the choice, and
    // the callback runs then too, with getChosen() at -1.
    const int last = chosen_;
    forget();
    if (last != place) {
        chosen_ = place;
        troops_[place]->setChosen(true);
    }
    onChosen_(this);
}
