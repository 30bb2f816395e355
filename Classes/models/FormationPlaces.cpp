/*
 * Answers which formations and places are open to the player, what the next ones cost, and how
 * heroes move from one formation to another. A formation's level is that of its science, found
 * through REFERENCE_SCIENCE_ID, while isOpen asks ModelFormation about single places. Places are a
 * list indexed by place that holds hero ids, with -1 for an empty one. takeOver brings the parts
 * together: it picks the strongest heroes, seats them as near as it can to where they stood, and
 * then restores who stands in front. It returns a new list and leaves the old one as it was.
 */
#include "Classes/models/FormationPlaces.h"

#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/FormationRules.h"
#include "rules/battle/FightRanks.h"

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <iterator>

namespace {

// The list may hold -1 for empty places and ids of heroes who are no longer active; both are
// refused.
bool isHis(int hero) {
    return hero >= 0 && gameWorld()->getModelGeneral()->getActiveList().has(hero);
}

// The same rank matters more than the same row.
int distance(int one, int other) {
    // One column away costs 2, as much as two rows in the same column; a column and a row together
    // cost 3.
    return 2 * std::abs(ranks::columnOf(one) - ranks::columnOf(other)) +
           std::abs(ranks::rowOf(one) - ranks::rowOf(other));
}

// Who leads more men comes first, and of equals who is better in a battle.
std::pair<int, int> strengthOf(const ModelHero& hero) {
    const ModelHeroRaw& row = hero.getHeroRaw();
    return {hero.getSoldierNumMaxByCaclulateAtts(),
            row.getLeadership() + std::max(row.getCourage(), row.getIntelligence())};
}

std::vector<int> findStrongest(const formations::Places& places, int count) {
    std::vector<int> heroes;
    std::ranges::copy_if(places, std::back_inserter(heroes), isHis);
    // Sorted from the strongest down. Being stable, it leaves equals in the order of their places,
    // so the same formation gives the same choice each time.
    std::ranges::stable_sort(heroes, std::greater(), [](int hero) {
        return strengthOf(gameWorld()->getModelGeneral()->getActiveHero(hero));
    });
    heroes.resize(std::min(heroes.size(), size_t(count)));
    return heroes;
}

// Whoever stood before somebody else isn't behind him now.
void keepRanks(formations::Places& taken, const formations::Places& before) {
    // Takes a hero, not a place as ranks::columnOf does, and tells where he stood before. He is
    // always found, since takeOver seats nobody who wasn't in the old list.
    const auto columnOf = [&](int hero) {
        return ranks::columnOf(int(std::ranges::find(before, hero) - before.begin()));
    };
    for (int front = 0; front < ModelFormation::PLACES; ++front) {
        for (int back = front + 1; back < ModelFormation::PLACES; ++back) {
            // References into the list, so a swap changes it at once and the next comparisons see
            // the new man in front. Both places are already taken and just trade their heroes, so
            // nobody gets into a closed place. Heroes within one column are left alone.
            int &first = taken[size_t(front)], &second = taken[size_t(back)];
            if (first >= 0 && second >= 0 && ranks::columnOf(front) < ranks::columnOf(back) &&
                columnOf(second) < columnOf(first))
                std::swap(first, second);
        }
    }
}

} // namespace

const ModelScienceRaw& formations::scienceOf(int formation) {
    return gameWorld()->getModelScience()->getScienceRaw(ModelFormation::REFERENCE_SCIENCE_ID[formation]);
}

int formations::levelOf(int formation) {
    const auto science = size_t(ModelFormation::REFERENCE_SCIENCE_ID[formation]);
    return gameWorld()->getModelScience()->getScienceLevelListItem(science);
}

bool formations::isOpen(int formation, int place) {
    return gameWorld()->getModelFormation()->isOpenIn(formation, place);
}

int formations::countPlaces(int formation) {
    int count = 0;
    for (int place = 0; place < ModelFormation::PLACES; ++place) count += isOpen(formation, place);
    return count;
}

// Another formation must have more open places, not as many, so a tie keeps the one in use and the
// player isn't sent elsewhere for nothing.
int formations::findRoomiest() {
    const ModelFormation* const all = gameWorld()->getModelFormation();
    int best = all->getDefaultId();
    for (int formation = 0; formation < ModelFormation::COUNT; ++formation) {
        if (all->isOffered(formation) && countPlaces(formation) > countPlaces(best)) best = formation;
    }
    return best;
}

std::optional<formations::Opening> formations::findNextOpening(int formation) {
    std::optional<Opening> next;
    // Looks for the lowest level above the present one; the places can be counted only once that
    // is settled. With levels 0, 0, 5, 10 and -1 and the science at 3, the next is 5 and three
    // places are open from then on. Negative levels are never counted.
    for (const int level : ModelFormation::GRID_OPEN_LEVEL[formation]) {
        if (level > levelOf(formation) && (!next || level < next->level)) next = {level, 0};
    }
    if (!next) return next;
    next->places = int(std::ranges::count_if(ModelFormation::GRID_OPEN_LEVEL[formation],
                                             [&](int level) { return level >= 0 && level <= next->level; }));
    return next;
}

int64_t formations::getMeritFor(int formation, int level) {
    int64_t merit = 0;
    // Each step is priced by the level it starts from: going from 3 to 5 adds the costs at 3 and
    // at 4. A level already reached costs 0.
    for (int from = levelOf(formation); from < level; ++from)
        merit += gameWorld()->getModelScience()->getUpgradeNeedJunGong(
            ModelFormation::REFERENCE_SCIENCE_ID[formation], from);
    return merit;
}

bool formations::comesWithHall(int formation, int level) {
    return levelOf(formation) < kDrilledLevel && level >= kDrilledLevel &&
           gameWorld()->getModelMainCastle()->getBuilding(buildings::Hall).getLv() < kDrillingHall;
}

int formations::findNextFormation() {
    const int hall = gameWorld()->getModelMainCastle()->getBuilding(buildings::Hall).getLv();
    int next = -1;
    for (int formation = 0; formation < ModelFormation::COUNT; ++formation) {
        const int needed = scienceOf(formation).getComeOutLevel();
        // Formations without any open place are passed over. Of the rest that the hall is still
        // too low for, the one needing the lowest hall wins, and the earlier one if two need the
        // same.
        if (hall < needed && countPlaces(formation) &&
            (next < 0 || needed < scienceOf(next).getComeOutLevel()))
            next = formation;
    }
    return next;
}

int formations::countHeroes(const Places& places, int formation) {
    int count = 0;
    for (size_t place = 0; place < places.size(); ++place)
        count += isOpen(formation, int(place)) && isHis(places[place]);
    return count;
}

// Heroes anywhere in the list are passed over, even in places that aren't open. Of equals, the
// first in the roster is kept.
const ModelHero* formations::findBestAtHome(const Places& places) {
    const ModelHero* best = nullptr;
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
        if (std::ranges::count(places, hero.getRid())) continue;
        if (!best || strengthOf(hero) > strengthOf(*best)) best = &hero;
    }
    return best;
}

formations::Places formations::takeOver(const Places& places, int formation) {
    const std::vector<int> strongest = findStrongest(places, countPlaces(formation));
    Places taken(ModelFormation::PLACES, -1);
    // The permitted distance grows from 0, so first everyone whose own place is open keeps it, and
    // the others then share what is left, nearest first. Seating each hero finally in a single
    // pass would let an early one take a place that a later one could have kept.
    for (int farthest = 0; farthest <= 2 * ranks::kSide; ++farthest) {
        for (int from = 0; from < int(places.size()); ++from) {
            const int hero = places[size_t(from)];
            // Skips empty places and heroes too weak to come along, neither of whom are among the
            // strongest, and those seated in an earlier round.
            if (!std::ranges::count(strongest, hero) || std::ranges::count(taken, hero)) continue;
            for (int to = 0; to < ModelFormation::PLACES; ++to) {
                if (taken[size_t(to)] >= 0 || !isOpen(formation, to) || distance(from, to) > farthest)
                    continue;
                taken[size_t(to)] = hero;
                break;
            }
        }
    }
    // Must come last: the search for near places looks at distance alone and can put a hero behind
    // one he used to stand before.
    keepRanks(taken, places);
    return taken;
}
