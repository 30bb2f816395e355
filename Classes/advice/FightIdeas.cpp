/*
 * Lists what a player could change before his next fight, each with its words, the army after it
 * and its price. A caller runs an index from 0 up to countWays and gives it to find, which calls a
 * way from kWays or, past the table, study for one science, then drops what the means don't cover.
 * The ways here work on copies of the given army, so their ideas are alternatives and don't add
 * up. They read the live game world, so ideas grow stale when it changes.
 */
#include "Classes/advice/FightIdeas.h"

#include "Classes/advice/IdeaParts.h"
#include "Classes/advice/PlaceNames.h"
#include "Classes/advice/Trials.h"
#include "Classes/models/FormationPlaces.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/runtime/FoodSource.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Worthwhile.h"
#include "rules/OpeningRules.h"
#include "rules/ScienceRules.h"
#include "rules/battle/FightRanks.h"
#include "rules/battle/Stratagems.h"

#include <optional>

using namespace fightideas;

namespace {

Ideas fillRanks(const FightArmy& own, const Means&);
Ideas changePlaces(const FightArmy& own, const Means&);
Ideas callReserves(const FightArmy& own, const Means& means);
Ideas recruit(const FightArmy& own, const Means& means);

// All that can be tried. Behind these ways each science is one more.
constexpr Ideas (*kWays[])(const FightArmy& own, const Means& means) = {
    // what he does               what it costs             how it is said, after "FightView_Tip_"
    fillRanks,           // food                      Soldiers
    changePlaces,        // nothing                   Places, Front, Healer, Rank1 to Rank3
    callReserves,        // nothing; a place merit    Reserve, Better, Formation, Academy
    recruit,             // silver; a place merit     Heroes, FormationTavern, Academy
    wearWhatLiesInStore, // nothing                   Gear, GearOfAll
    buyGear,             // gold                      Shop, Outfit
    drill,               // merit                     Levels, LevelsOfAll
    raiseBarracks,       // silver, builders' time    Barracks
    raiseFeared,         // silver, builders' time    FearedArmoury, FearedAcademy
    openFormation,       // silver, builders' time    HallFormation
    strengthenGear,      // silver                    Smiths, SmithsAll
};

// --- soldiers and places

// As many as he has, as a free call brings, and as his food is enough for.
Ideas fillRanks(const FightArmy& own, const Means&) {
    if (!levelOf(buildings::Barracks)) return {};
    const int room = std::max(0, player()->getSoldierMax() - player()->getSoldier());
    const int waiting = countWaiting(own), free = countFreeMen();
    // A free call can bring more than there is room for. Then room - free is negative and takes
    // the surplus away again: with room for 100, a free call of 300 and plenty of food, this is
    // waiting + 300 - 200. Otherwise his food or the room that is left limits the paid recruits.
    int64_t soldiers = waiting + free + std::min<int64_t>(room - free, getRecruitsFor(player()->getFood()));
    FightArmy army = own;
    // Filled in the order of the places, so the later troops stay short when the men run out.
    for (FightTroop& troop : army.troops) {
        const int more = int(std::min<int64_t>(soldiers, troop.maxSoldiers - troop.soldiers));
        troop.soldiers += more;
        soldiers -= more;
    }
    const int64_t more = army.getAliveSoilderNum() - own.getAliveSoilderNum();
    if (more <= 0) return {};
    // Food is counted only for men beyond those who wait and those who come free: of 500 more,
    // with 200 waiting and a free call of 100, he pays for 200.
    const int64_t food = getFoodForRecruits(std::max<int64_t>(0, more - waiting - free));
    const Advice advice = !free ? Advice{Remedy::Soldiers, text("FightView_Tip_Soldiers", food)}
                          : !food
                              ? Advice{Remedy::FreeCall, text("FightView_Tip_FreeCall")}
                              : Advice{Remedy::FreeCall, text("FightView_Tip_FreeCallAndMore", free, food)};
    return {{.advice = advice, .army = army, .price = {.food = food}}};
}

Ideas changePlaces(const FightArmy& own, const Means&) {
    constexpr const char* kRanks[] = {"FightView_Tip_Rank1", "FightView_Tip_Rank2", "FightView_Tip_Rank3"};
    Ideas ideas;
    for (const auto& [from, to, army] : fightideas::findMoves(own)) {
        const FightTroop &one = own.troops[size_t(from)], &other = own.troops[size_t(to)];
        const std::string &name = nameOf(one.gid), &otherName = nameOf(other.gid);
        FightIdea& idea =
            ideas.emplace_back(FightIdea{.advice = {Remedy::Places, "", one.gid}, .army = army});
        if (!isThere(other)) {
            idea.advice.words = text(kRanks[ranks::columnOf(to)], name);
            continue;
        }
        idea.advice.words = text("FightView_Tip_Places", name, otherName);
        // findMoves gives an exchange once, with to > from. Somebody steps back only when to lies
        // in a higher column; otherwise the plain words stay and front remains -1.
        if (ranks::columnOf(to) <= ranks::columnOf(from)) continue;
        idea.front = from;
        idea.frontWords =
            text(stratagems::isHealer(one.hero().soldier) ? "FightView_Tip_Healer" : "FightView_Tip_Front",
                 name, placeInWords(from), otherName);
    }
    return ideas;
}

// --- other heroes

// What it takes to open a place of his formation.
struct Opening {
    int science = 0, academy = 0; // the levels that he needs; 0 for what is enough as it is
    Means price = {};
};

// Clamped because the result is an index into the tables of ModelFormation.
int getFormation() { // the one in which he fights
    return std::clamp(gameWorld()->getModelFormation()->getDefaultId(), 0, ModelFormation::COUNT - 1);
}

std::optional<Opening> findOpening(int place, const Means& means) { // nothing when he can't
    // An open place gives an Opening with science 0 and no price; by that 0 the callers know that
    // no study has to be advised.
    if (gameWorld()->getModelFormation()->isOpenNow(place)) return Opening();
    ModelScience* const sciences = gameWorld()->getModelScience();
    const int science = ModelFormation::REFERENCE_SCIENCE_ID[getFormation()];
    Opening way = {.science = ModelFormation::GRID_OPEN_LEVEL[getFormation()][place]};
    const ModelBuild& academy = gameWorld()->getModelMainCastle()->getBuilding(buildings::Academy);
    // A negative level in the table is taken as a place that no study opens. Without an academy,
    // or too early in the game, he can't study at all.
    if (way.science < 0 || !academy.getLv() || player()->getGameStep() < opening::kSciences) return {};
    if (formations::comesWithHall(getFormation(), way.science))
        return {}; // he would soon be sorry for his merit
    int needed = sciences->getScienceRaw(science).getComeOutLevel();
    // Adds up the merit of the missing levels and keeps the highest academy level asked for. From
    // level 2 to 4 it adds the steps from 2 and from 3; if these ask for 5 and 7, and the science
    // itself for 3, needed is 7.
    for (int level = sciences->getScienceLevelListItem(size_t(science)); level < way.science; ++level) {
        way.price.merit += sciences->getUpgradeNeedJunGong(science, level);
        needed = std::max(needed, sciences->getUpgradeNeedJjcLevel(science, level));
    }
    if (needed <= academy.getLv()) return way;
    way.academy = needed;
    // The price that raise gets already holds the merit of the study. If the academy can't come as
    // far as needed, the place isn't offered at all.
    return raise(academy, needed, means, way.price) < needed ? std::nullopt : std::optional(way);
}

// The academy comes first when it is too low: there stands what he can do at once. Who comes from the tavern
// has his price.
Advice inWords(const Opening& way, const std::string& hero, int recruitCost = 0) {
    const int science = ModelFormation::REFERENCE_SCIENCE_ID[getFormation()];
    const std::string& shape = gameWorld()->getModelScience()->getScienceRaw(science).getName();
    Advice advice = {Remedy::Formation,
                     recruitCost ? text("FightView_Tip_FormationTavern", shape, way.science, way.price.merit,
                                        hero, recruitCost)
                                 : text("FightView_Tip_Formation", shape, way.science, way.price.merit, hero),
                     science};
    if (way.academy) {
        advice.remedy = Remedy::Academy;
        advice.words = text("FightView_Tip_Academy", way.academy, way.price.silver) + " " + advice.words;
    }
    return advice;
}

// Those who could lead most soldiers come first, and only they are tried.
void keepBest(std::vector<ModelHero>& heroes) {
    constexpr size_t kTried = 3;
    // Stable, so equals keep the order in which they came: findRecruits puts his own heroes in
    // first, and they stay ahead of equally strong beginners.
    std::ranges::stable_sort(heroes, std::greater(), &ModelHero::getSoldierNumMaxByCaclulateAtts);
    if (heroes.size() > kTried) heroes.resize(kTried);
}

// Who sits at home, in a place that is free or can be opened, or in that of another.
Ideas callReserves(const FightArmy& own, const Means& means) {
    const std::vector<ModelHero> home = fightideas::findReserves(own);
    Ideas ideas;
    for (int place = 0; !home.empty() && place < int(own.troops.size()); ++place) {
        const FightTroop& other = own.troops[size_t(place)];
        // A taken place needs no opening, so the empty one stands for it: no science, no price.
        const std::optional<Opening> way = isThere(other) ? Opening() : findOpening(place, means);
        if (!way) continue;
        for (const ModelHero& hero : home) {
            const std::string& name = nameOf(hero.getRid());
            Advice advice = {Remedy::Reserve,
                             isThere(other) ? text("FightView_Tip_Better", name, nameOf(other.gid))
                                            : text("FightView_Tip_Reserve", name),
                             hero.getRid()};
            if (way->science) advice = inWords(*way, name);
            ideas.push_back({advice, with(own, troopOf(hero, place, own)), way->price});
        }
    }
    return ideas;
}

// Who waits in the tavern, where nobody stands. His own heroes come first.
Ideas recruit(const FightArmy& own, const Means& means) {
    // While somebody at home could fill an open place for nothing, no silver goes to the tavern;
    // callReserves has that case.
    if (hasRoomForReserves(own)) return {};
    const std::vector<ModelHero> tavern = fightideas::findRecruits(means);
    Ideas ideas;
    for (int place = 0; !tavern.empty() && place < int(own.troops.size()); ++place) {
        if (isThere(own.troops[size_t(place)])) continue;
        const std::optional<Opening> way = findOpening(place, means);
        if (!way) continue;
        for (const ModelHero& hero : tavern) {
            const std::string& name = nameOf(hero.getRid());
            const int cost = hero.getHeroRaw().getRecruitCost();
            const Advice advice =
                way->science
                    ? inWords(*way, name, cost)
                    : Advice{Remedy::Recruit, text("FightView_Tip_Heroes", name, cost), hero.getRid()};
            // A copy, since the heroes tried for this place share way->price. findRecruits has
            // held only the hero's cost against the silver, and the sum is checked in find: with
            // 1000 silver, a hero for 800 passes there, but with an academy for 400 the idea is
            // dropped at 1200.
            Means price = way->price;
            price.silver += cost;
            ideas.push_back({advice, with(own, troopOf(hero, place, own)), price});
        }
    }
    return ideas;
}

} // namespace

// Men whom the troops of own have beyond those their heroes lead in the model count as taken from
// the barracks. With 500 there, and troops of 300 and 200 under heroes who have 250 and 200, 450
// still wait. A troop smaller than its hero's gives nothing back, and the result never falls below
// 0.
int fightideas::countWaiting(const FightArmy& own) {
    int64_t waiting = player()->getSoldier();
    for (const FightTroop& troop : own.troops) {
        if (const ModelHero* const hero = leaderOf(troop))
            waiting -= std::max(0, troop.soldiers - hero->getSoldierNum());
    }
    return int(std::max<int64_t>(0, waiting));
}

// Copies the attacker's army and builds its troops anew. An id that isn't among the active heroes
// leaves its place empty. The sum of initialSoldiers has to wait until the troops have their men,
// from getMen or, with isFull, up to their maximum.
FightArmy fightideas::lineUp(const FightDuel& duel, const std::vector<int>& places) {
    FightArmy army = duel.armies[0];
    army.troops = {};
    const std::vector<int> men = gameWorld()->getModelFormation()->getMen(places);
    for (size_t place = 0; place < std::min(places.size(), army.troops.size()); ++place) {
        const ModelHero* const hero = gameWorld()->getModelGeneral()->getActiveList().find(places[place]);
        if (!hero) continue;
        FightTroop& troop = army.troops[place] = troopOf(*hero, int(place), army);
        troop.starLevel = hero->getSoldierLv();
        troop.soldiers = duel.isFull ? troop.maxSoldiers : men[place];
    }
    army.initialSoldiers = army.getAliveSoilderNum();
    army.raise(army.fear.building, levelOf(army.fear.building));
    return army;
}

// The given army decides who sits at home, not the formation in the model, so it also works for an
// army that is only being tried.
std::vector<ModelHero> fightideas::findReserves(const FightArmy& own) {
    std::vector<ModelHero> home;
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
        const auto isHe = [&](const FightTroop& troop) {
            return isThere(troop) && troop.gid == hero.getRid();
        };
        if (std::ranges::none_of(own.troops, isHe)) home.push_back(hero);
    }
    keepBest(home);
    return home;
}

bool fightideas::hasRoomForReserves(const FightArmy& own) {
    if (findReserves(own).empty()) return false;
    for (int place = 0; place < int(own.troops.size()); ++place) {
        if (!isThere(own.troops[size_t(place)]) && gameWorld()->getModelFormation()->isOpenNow(place))
            return true;
    }
    return false;
}

std::vector<ModelHero> fightideas::findRecruits(const Means& means) {
    const ModelGeneral* const general = gameWorld()->getModelGeneral();
    if (player()->getGameStep() < opening::kTavern ||
        int(general->getActiveList().size()) >= general->getMaxNum())
        return {};
    std::vector<ModelHero> tavern;
    for (const ModelHero& hero : general->getRecruitedList()) tavern.push_back(hero);
    for (const int id : general->getCanRecruiteRawList()) {
        if (general->findHero(id)) continue;
        // These are known by id alone, so a hero with glv 1 is built from it, to be compared with
        // the others.
        Json::Value beginner;
        beginner["rid"] = id;
        beginner["glv"] = 1;
        tavern.emplace_back().load(beginner);
    }
    // Done before keepBest, or heroes whom he can't pay would use up its three places.
    std::erase_if(tavern,
                  [&](const ModelHero& hero) { return hero.getHeroRaw().getRecruitCost() > means.silver; });
    keepBest(tavern);
    return tavern;
}

// The army comes by value, so the caller's stays as it was. After the swap fid has to follow the
// new place; an empty troop is left alone.
FightArmy fightideas::afterMove(FightArmy army, int from, int to) {
    std::swap(army.troops[size_t(from)], army.troops[size_t(to)]);
    for (const int place : {from, to}) {
        FightTroop& troop = army.troops[size_t(place)];
        if (isThere(troop)) troop.fid = place;
    }
    return army;
}

std::vector<fightideas::Move> fightideas::findMoves(const FightArmy& own) {
    std::vector<Move> moves;
    const int places = int(own.troops.size());
    for (int from = 0; from < places; ++from) {
        if (!isThere(own.troops[size_t(from)])) continue;
        for (int to = 0; to < places; ++to) {
            const bool isTaken = isThere(own.troops[size_t(to)]);
            // An exchange is the same both ways, so a taken place counts only when it is the later
            // one, which rules out from itself, too. An empty one may lie on either side but must
            // be open. With troops in 0 and 4, and only 7 free and open, the moves are 0 to 4, 0
            // to 7 and 4 to 7.
            if (isTaken ? to <= from : !gameWorld()->getModelFormation()->isOpenNow(to)) continue;
            moves.push_back({from, to, afterMove(own, from, to)});
        }
    }
    return moves;
}

size_t fightideas::countWays() {
    return std::size(kWays) + ModelScience::getScienceList().size();
}

// way must be below countWays(). The table has 11 entries, so way 11 is the first science of the
// list.
std::vector<FightIdea> fightideas::find(size_t way, const FightArmy& own, const Means& means) {
    constexpr size_t kSciences = std::size(kWays);
    Ideas ideas = way < kSciences ? kWays[way](own, means)
                                  : study(ModelScience::getScienceList()[way - kSciences], own, means);
    // The ways may return ideas beyond his means, as here the whole price is checked. Food doesn't
    // count in that, so fillRanks isn't dropped for it.
    std::erase_if(ideas, [&](const FightIdea& idea) { return !means.isEnoughFor(idea.price); });
    return ideas;
}
