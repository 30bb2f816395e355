/*
 * Draws arrows between the two lines for one chosen troop: those it sends and those it receives.
 * show() keeps the field it was given, and the helpers read from it who stands where and which
 * places the words name. Each arrow is a row of small barbs along a bow, with gaps where words
 * stand.
 */
#include "Classes/heroes/FormationBlows.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Layout.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace engine;
using namespace ui;

namespace {

FormationTroop::Side otherThan(FormationTroop::Side side) {
    return side == FormationTroop::Own ? FormationTroop::Foe : FormationTroop::Own;
}

} // namespace

void FormationBlows::show(const Field& field) {
    // The same field again costs nothing. The default has place -1, so it fits a fresh node, which
    // has no arrows.
    if (field == field_) return;
    field_ = field;
    removeAllChildren();
    if (field.place < 0 || getHero(field.side, field.place) < 0) return;
    const Side other = otherThan(field.side);
    for (int place = 0; place < ranks::kAll; ++place) {
        if (isShown(field.side, field.place, place)) addArrow(field.side, field.place, place);
        if (isShown(other, place, field.place)) addArrow(other, place, field.place);
    }
}

bool FormationBlows::isShown(Side side, int from, int to) const {
    if (side == FormationTroop::Own || field_.named.empty()) return strikes(side, from, to);
    // Only blows of the foes come this far. With an own troop chosen the named places are those of
    // the strikers, so from is looked up; with a foe chosen they are those he hits, so to is.
    return std::ranges::count(field_.named, field_.side == FormationTroop::Own ? from : to) > 0;
}

int FormationBlows::getHero(Side side, int place) const {
    if (side == FormationTroop::Own)
        return size_t(place) < field_.own.size() ? field_.own[size_t(place)] : -1;
    const ModelFormation::Foe& foe = field_.foes[size_t(place)];
    return foe.isThere() ? foe.hero : -1;
}

bool FormationBlows::strikes(Side side, int from, int to) const {
    const int hero = getHero(side, from);
    if (hero < 0) return false;
    const ModelHeroRaw& row = gameWorld()->getModelGeneral()->getHeroRaw(hero);
    return ranks::strikes(row.getSoldierRaw().getActionEffectRangeType(), ranks::rowOf(from), to,
                          [&](int place) { return getHero(otherThan(side), place) >= 0; });
}

bool FormationBlows::isOverWords(Point at) const {
    for (const Side side : {FormationTroop::Own, FormationTroop::Foe}) {
        for (int place = 0; place < ranks::kAll; ++place) {
            if (getHero(side, place) >= 0 && FormationTroop::wordsOf(place, side).contains(at)) return true;
        }
    }
    return false;
}

// From man to man in a flat bow, so that two who strike each other have an arrow each.
void FormationBlows::addArrow(Side side, int from, int to) {
    constexpr Colour kOwn{255, 214, 92}, kTheirs{255, 84, 60};
    constexpr float kStep = 15, kBesides = 24, kBow = 0.16f;
    constexpr Point kBreast{0, 2};
    const float aside = side == FormationTroop::Own ? kBesides : -kBesides;
    const Point start = FormationTroop::placeOf(from, side) + kBreast + Point{aside, 0},
                end = FormationTroop::placeOf(to, otherThan(side)) + kBreast - Point{aside, 0},
                way = end - start;
    const float length = std::hypot(way.x, way.y);
    // At right angles to the way, and thus reversed for the blow in return, which bends to the
    // other side.
    const Point bow = Point{-way.y, way.x} * kBow;
    // A way of 150 gives 10 steps and so 11 barbs. At least 2 steps keep a barb in the middle of a
    // short arrow and a 0 out of the division below.
    const int count = std::max(2, int(length / kStep));
    for (int i = 0; i <= count; ++i) {
        // 4t(1 - t) lifts the bow from 0 to its full height at t = 0.5 and back; slope is its
        // derivative, which turns each barb along the curve.
        const float t = float(i) / float(count), slope = 4 * (1 - 2 * t);
        const Point at = start + way * t + bow * (4 * t * (1 - t)), ahead = way + bow * slope;
        if (isOverWords(at)) continue;
        Node* const barb = add(this, picture("blow.png"), {at});
        barb->setRotation(-std::atan2(ahead.y, ahead.x) * 180 / std::numbers::pi_v<float>);
        barb->setColor(side == FormationTroop::Own ? kOwn : kTheirs);
        barb->setOpacity(uint8_t(90 + 165 * t));
        barb->setScale(i == count ? 1.3f : 0.6f + 0.3f * t);
    }
}
