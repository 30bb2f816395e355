/*
 * Draws a line of foes as a square of portrait buttons, with one cell for each place; the place is
 * bound into its button, so that a tap finds its foe in the kept copy of the line.
 */
#include "Classes/ui/FoeLine.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/TroopWords.h"
#include "rules/battle/FightRanks.h"

using namespace engine;
using namespace ui;

bool FoeLine::init(float cell) {
    cell_ = cell;
    setContentSize({ranks::kSide * cell, ranks::kSide * cell});
    return true;
}

void FoeLine::show(const ModelFormation::Line& foes) {
    constexpr float kGap = 4;
    if (foes == foes_) return; // a finger may lie on one of them
    removeAllChildren();
    foes_ = foes;
    for (int place = 0; place < ranks::kAll; ++place) {
        const ModelFormation::Foe& foe = foes[size_t(place)];
        if (!foe.isThere()) continue;
        const ModelHeroRaw& row = gameWorld()->getModelGeneral()->getHeroRaw(foe.hero);
        Node* const portrait =
            button({TarroShare::getGeneralHeadImage(row.getHeadId()).c_str()}, {this, &FoeLine::tell, place});
        // Fitted by width, which leaves a gap of 4 between neighbours.
        portrait->setScale((cell_ - kGap) / portrait->getContentSize().width);
        // Rows count from the top but y grows upwards, hence the flip: with cells of 50, column 1
        // of the last row has its middle at (75, 25).
        const Point steps{float(ranks::columnOf(place)), float(ranks::kSide - 1 - ranks::rowOf(place))};
        add(this, portrait, {.at = (steps + Point{0.5f, 0.5f}) * cell_, .tag = place});
    }
}

void FoeLine::tell(int place) {
    const ModelFormation::Foe& foe = foes_[size_t(place)];
    FlyWordView::showFlyWord(troops::tell(foe.hero, foe.soldiers));
}
