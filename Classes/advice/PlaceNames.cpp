/*
 * Turns orders of battle into words and into the forms that the models use. Armies are read place
 * by place, and the sentences name those who stand elsewhere than in an earlier order.
 * withPlacesAtOnce builds on this to make one step out of several that move heroes.
 */
#include "Classes/advice/PlaceNames.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelScience.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"

#include <algorithm>

namespace {

// The index is the place, the value the hero, and a negative one means nobody. From {7, -1} to
// {-1, 7} only one entry results, hero 7 at place 1. An empty before names everybody.
std::vector<std::string> inWords(const Places& places, const Places& before) { // who has stood elsewhere
    std::vector<std::string> moves;
    for (size_t place = 0; place < places.size(); ++place) {
        const int hero = places[place];
        if (hero < 0 || (place < before.size() && before[place] == hero)) continue;
        moves.push_back(gameWorld()->getModelGeneral()->getHeroRaw(hero).getName() + " " +
                        placeInWords(int(place)));
    }
    return moves;
}

std::string inALine(const std::vector<std::string>& moves) {
    std::string all;
    for (const std::string& move : moves) all += (all.empty() ? "" : ", ") + move;
    return all;
}

} // namespace

std::string placeInWords(int place) {
    constexpr const char* kNames[] = {"FightPlace_0", "FightPlace_1", "FightPlace_2",
                                      "FightPlace_3", "FightPlace_4", "FightPlace_5",
                                      "FightPlace_6", "FightPlace_7", "FightPlace_8"};
    // The modulo keeps the index within the names: 9 becomes 0.
    return text(kNames[size_t(place) % std::size(kNames)]);
}

Places placesOf(const FightArmy& army) {
    Places places;
    // An empty place is told by its negative fid and still gets an entry, so that the indices
    // remain those of the army.
    for (const FightTroop& troop : army.troops) places.push_back(troop.fid < 0 ? -1 : troop.gid);
    return places;
}

ModelFormation::Line lineOf(const FightArmy& army) {
    ModelFormation::Line line;
    for (size_t place = 0; place < line.size(); ++place) {
        // The army needs at least as many troops as the line has places, for the size isn't
        // checked here. Whoever isn't alive leaves the line's own default in his place.
        const FightTroop& troop = army.troops[place];
        if (troop.isAlive()) line[place] = {troop.gid, troop.soldiers};
    }
    return line;
}

std::vector<std::string> movesInWords(const Places& places) {
    return inWords(places, gameWorld()->getModelFormation()->getDefaultFormation());
}

std::string movesInALine(const Places& places) {
    return inALine(movesInWords(places));
}

std::string orderInWords(const Places& places, int formation) {
    if (formation == gameWorld()->getModelFormation()->getDefaultId())
        return text("FightView_Tip_AllPlaces", movesInALine(places));
    const int science = ModelFormation::REFERENCE_SCIENCE_ID[formation];
    // Nobody stands in that formation yet, so all are named and not just those who change.
    return text("FightView_Tip_Shape", gameWorld()->getModelScience()->getScienceRaw(science).getName(),
                inALine(inWords(places, {})));
}

std::vector<Advice> withPlacesAtOnce(std::vector<Advice> steps, const Places& places) {
    const auto isChange = [](const Advice& step) { return step.remedy == Remedy::Places; };
    const auto moves = [&](const Advice& step) { return isChange(step) || step.remedy == Remedy::Reserve; };
    const auto last = std::find_if(steps.rbegin(), steps.rend(), isChange);
    // A reserve counts as a move but keeps his own step. With one reserve and one change of
    // places, the change gets the sentence about all places and the reserve stays as he is.
    if (last == steps.rend() || std::ranges::count_if(steps, moves) < 2) return steps;
    const std::string all = movesInALine(places);
    if (all.empty()) { // one of them undoes the other
        std::erase_if(steps, isChange);
        return steps;
    }
    last->words = text("FightView_Tip_AllPlaces", all);
    // This must be a copy: erase_if shifts the steps while it compares, and last would soon lead
    // to another one.
    const Advice together = *last;
    std::erase_if(steps, [&](const Advice& step) { return isChange(step) && step.words != together.words; });
    return steps;
}
