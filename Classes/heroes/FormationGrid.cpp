/*
 * Draws the player's half of the field from one Line, which holds everything that is to be seen.
 * The method show() compares it with the last one, lays out the ground anew if the places have
 * changed, and then lines up the troops. A troop is kept by hero, not by place, so one who moves
 * glides there instead of being built again. While a hero is dragged, getPlaceUnder() and
 * setLanding() find and mark his goal, and drop() sets him where the glide to it starts.
 */
#include "Classes/heroes/FormationGrid.h"

#include "Classes/models/FormationPlaces.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Carrier.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/NextSteps.h"
#include "Classes/ui/Shade.h"
#include "rules/OpeningRules.h"

using namespace engine;
using namespace ui;

namespace {

constexpr int kPlaces = ModelFormation::PLACES;
constexpr Size kCell{95, 132}, kCellAlone{133, 133};
// Both tags are 1 but can't meet: this one is for actions on a troop, the other for children of a
// ground picture.
constexpr int kGlide = 1;   // the tag of his way
constexpr int kLanding = 1; // and of the ground's mark

bool knowsSciences() { // which open the places
    return player()->getGameStep() >= opening::kSciences;
}

} // namespace

Point FormationGrid::getPlace(int place) const {
    return line_.isFacing ? FormationTroop::placeOf(place, FormationTroop::Own)
                          : FormationTroop::placeAlone(place);
}

Node* FormationGrid::getTroop(int hero) const {
    const auto troop = troops_.find(hero);
    return troop == troops_.end() ? nullptr : troop->second.get();
}

// The nearest one, also for a finger that comes down a little beside it.
int FormationGrid::getPlaceUnder(const Touch* touch) const {
    constexpr float kReach = 0.75f; // of a cell; half of one would be its edge
    const Point at = toLocal(touch);
    const Size cell = line_.isFacing ? kCell : kCellAlone;
    int nearest = -1;
    // Distances are squared and measured in cells, so a wide cell reaches further sideways. In a
    // cell of 95 by 132, a finger 57 beside and 33 above the middle gives 0.36 + 0.0625 = 0.4225,
    // within the limit of 0.5625; at 66 above it gives 0.61 and misses. Each hit lowers the limit,
    // so the nearest place remains.
    float least = kReach * kReach;
    for (int place = 0; place < kPlaces && line_.formation >= 0; ++place) {
        // Below 0 the formation doesn't have this place at all. A closed one has a level and is
        // still found.
        if (ModelFormation::GRID_OPEN_LEVEL[line_.formation][place] < 0) continue;
        const Point away = at - getPlace(place);
        const float x = away.x / cell.width, y = away.y / cell.height;
        if (x * x + y * y >= least) continue;
        nearest = place;
        least = x * x + y * y;
    }
    return nearest;
}

void FormationGrid::show(const Line& line) {
    if (line == line_) return;
    const Line before = std::exchange(line_, line);
    // The places count here because the digits and the words on the ground depend on who stands
    // where. If merely the chosen or the lifted hero differs, the ground stays and lineUp() is
    // enough.
    if (before.formation != line.formation || before.level != line.level ||
        before.isFacing != line.isFacing || before.places != line.places)
        layOut();
    lineUp();
}

// --- the ground

void FormationGrid::layOut() {
    TroopFigure::loadPictures();
    if (ground_) ground_->removeFromParent();
    if (words_) words_->removeFromParent();
    ground_ = add(this, Node::create(), {.z = -1});
    words_ = add(this, Node::create(), {.z = ranks::kAll + 1}); // no helmet hides them
    grounds_.clear();
    int number = 0; // of the open ones
    for (int place = 0; place < kPlaces; ++place) {
        if (ModelFormation::GRID_OPEN_LEVEL[line_.formation][place] < 0) continue;
        const Point at = getPlace(place);
        const bool isOpen = formations::isOpen(line_.formation, place);
        Node* const spot = add(ground_, picture("place.png"), {at + FormationTroop::kGround});
        spot->setScale(line_.isFacing ? 0.8f : 0.95f);
        grounds_[place] = spot;
        if (!isOpen) {
            addClosed(place);
            continue;
        }
        // Counted for occupied places too, where the digit is just hidden, so that a free place
        // keeps its number whoever stands before it.
        BitmapLabel* const digit = BitmapLabel::create(convertToString(++number), "txt_4.fnt");
        digit->setScale(0.7f);
        digit->setVisible(line_.places[size_t(place)] < 0);
        add(ground_, digit, {.at = at + FormationTroop::kGround, .anchor = Centre});
        if (line_.isFacing) continue;
        add(words_, onShade(fitWidth(lotOf(place), kCellAlone.width - 16)),
            {.at = at + Point{0, FormationTroop::kWords}, .anchor = Centre});
    }
    // The mark went with the old ground. Without this, setLanding() would take the same place for
    // marked already and return.
    landing_ = -1;
}

void FormationGrid::addClosed(int place) {
    const int from = ModelFormation::GRID_OPEN_LEVEL[line_.formation][place];
    MenuItem* const spot = MenuItem::create({this, &FormationGrid::study});
    spot->setContentSize(line_.isFacing ? kCell : kCellAlone);
    grounds_[place]->setOpacity(120);
    Node* const lock = picture("lock_true.png");
    lock->setScale(0.5f);
    Label* const words = label(knowsSciences() ? text("ArmyFormationView_Opens", from) : "",
                               {.size = "size16px", .colour = "yellow_2", .outline = "color_black"});
    const Point middle = getPlace(place) + FormationTroop::kGround;
    add(ground_, {{spot, {getPlace(place)}},
                  {lock, {.at = middle + Point{0, 13}, .anchor = Centre}},
                  {words, {.at = middle - Point{0, 8}, .anchor = Centre}}});
}

void FormationGrid::study() {
    if (!knowsSciences())
        return FlyWordView::showFlyWord(
            text("ComonTag_CampaignFirst", gameWorld()->getModelWarpath()->getKeeperOf(opening::kSciences)));
    hooks::WarpathStrongView::follow(Remedy::Formation,
                                     ModelFormation::REFERENCE_SCIENCE_ID[line_.formation]);
}

// What a place is for, while nobody stands opposite. Of a free one: what somebody would have to expect there.
Label* FormationGrid::lotOf(int place) const {
    // The place itself counts as taken even when it is free, which gives the lot of somebody who
    // would stand there. Heroes on closed places don't count, just as lineUp() doesn't show them.
    const auto [blows, arrows] = ranks::getLot(place, [&](int other) {
        return other == place ||
               (line_.places[size_t(other)] >= 0 && formations::isOpen(line_.formation, other));
    });
    // The first match wins: two blows and no arrows give the second text, one blow with arrows the
    // third, neither the last. From two blows on, the words are red.
    const char* const lot = blows > 1 && arrows ? "ArmyFormationView_MostAndArrows"
                            : blows > 1         ? "ArmyFormationView_Most"
                            : blows && arrows   ? "ArmyFormationView_SomeAndArrows"
                            : blows             ? "ArmyFormationView_Some"
                            : arrows            ? "ArmyFormationView_Arrows"
                                                : "ArmyFormationView_Sheltered";
    return label(lot, {.size = "size16px", .colour = blows > 1 ? "red_2" : "yellow_2"});
}

void FormationGrid::setLanding(int place) {
    if (place == landing_) return;
    if (const auto last = grounds_.find(landing_); last != grounds_.end())
        last->second->removeChildByTag(kLanding);
    // Remembered even if there is no ground at that place, so that -1 simply takes the last mark
    // away.
    landing_ = place;
    const auto spot = grounds_.find(place);
    if (spot == grounds_.end()) return;
    Node* const mark = add(spot->second.get(), picture("place_here.png"), {.from = Centre, .tag = kLanding});
    mark->setScale(0.8f);
    mark->runAction(act::easeOut(act::scaleTo(0.12f, 1.12f), 2));
}

// --- who stands there

void FormationGrid::lineUp() {
    // First those leave who no longer stand on an open place. For a hero who isn't in the line,
    // find() gives the end, so his index equals the size and the test stops before isOpen() is
    // asked.
    std::erase_if(troops_, [this](const auto& known) {
        const auto& [hero, troop] = known;
        const auto place = std::ranges::find(line_.places, hero) - line_.places.begin();
        const bool stands =
            size_t(place) < line_.places.size() && formations::isOpen(line_.formation, int(place));
        if (!stands) troop->removeFromParent();
        return !stands;
    });
    for (int place = 0; place < kPlaces; ++place) {
        const int hero = line_.places[size_t(place)];
        if (hero < 0 || !formations::isOpen(line_.formation, place)) continue;
        const Point at = getPlace(place);
        // An empty entry means a newcomer. He is created right at his place, so the check further
        // down finds nothing to do and he doesn't glide.
        Ref<FormationTroop>& troop = troops_[hero];
        if (!troop) {
            const ModelHeroRaw& row = gameWorld()->getModelGeneral()->getHeroRaw(hero);
            troop = add(this, FormationTroop::create(hero, FormationTroop::Own, row.getName()), {at});
            giveName(troop, "hero in the line");
        }
        troop->setZOrder(FormationTroop::depthOf(place));
        troop->setChosen(hero == line_.chosen);
        troop->setOpacity(hero == line_.lifted ? 110 : 255);
        // An earlier glide has to end before the position is compared, or it would go on towards
        // its old goal. The new one starts from wherever he is now.
        troop->stopAction(kGlide);
        if (troop->getPosition() == at && troop->getScale() == 1) continue;
        troop
            ->runAction(act::easeOut(
                act::together(act::moveTo(Carrier::kGlide, at), act::scaleTo(Carrier::kGlide, 1)), 2))
            ->setTag(kGlide);
    }
}

void FormationGrid::drop(int hero, Point at, float scale) {
    const auto troop = troops_.find(hero);
    if (troop == troops_.end()) return;
    troop->second->stopAction(kGlide);
    troop->second->setPosition(at);
    troop->second->setScale(scale);
    // No Line for lifting nobody or a hero has this number, so the next show() sees a difference
    // even if the same line comes again, and lineUp() sends him from here to his place.
    line_.lifted = -2; // he isn't where he was shown
}

void FormationGrid::showFates(const std::function<Fate(int place)>& fateOf) {
    for (int place = 0; place < kPlaces && line_.formation >= 0; ++place) {
        // A free place holds a number below 0, for which there is no troop, so it is skipped here.
        const auto troop = troops_.find(line_.places[size_t(place)]);
        if (troop == troops_.end()) continue;
        fateOf ? troop->second->showFate(fateOf(place)) : troop->second->forgetFate();
    }
}

void FormationGrid::glow(int hero, bool isGood) {
    if (const auto troop = troops_.find(hero); troop != troops_.end()) troop->second->glow(isGood);
}
