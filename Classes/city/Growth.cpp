/*
 * Puts into words what a rise of a building from one level to another brings, and what the lord's
 * next levels open. growth::tell picks a helper by the building; the helper gathers translated
 * phrases in a list, and names::inALine makes one string of them. An amount of growth is the
 * difference between a rule's results at the two levels. Nothing is kept between calls: science
 * levels, building parameters and the player's step are read from the game world, which therefore
 * has to be loaded before.
 */
#include "Classes/city/Growth.h"

#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/Names.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/CityRules.h"
#include "rules/DailyQuestRules.h"
#include "rules/EquipmentRules.h"
#include "rules/EventRules.h"
#include "rules/FormationRules.h"
#include "rules/LotteryRules.h"
#include "rules/ModelScienceDefine.h"
#include "rules/OpeningRules.h"
#include "rules/RealmRules.h"
#include "rules/ScienceRules.h"
#include "rules/TradeRules.h"
#include "rules/TrainingRules.h"
#include "rules/battle/FightDamage.h"

#include <cmath>

namespace {

using enum buildings::Building;

constexpr int kNewRoof = 10; // the last level of the hall at which what becomes dearer isn't worth a word

// The row with the highest level has to stand last, because findOpening ends its search there. For
// getOpened the order of the rows just decides the order of the phrases.
constexpr struct {
    int level; // of the lord
    const char* what;
} kOpenings[] = {
    {opening::kFields, "Growth_Farms"},
    {opening::kFoodMarket, "Growth_FoodMarket"},
    {opening::kArena, "Growth_Arena"},
    {formations::kDrillingHall, "Growth_FourPlaces"},
    {opening::kMerchants, "Growth_Merchants"},
    {opening::kMines, "Growth_Mines"},
    {opening::kOffices, "Growth_Offices"},
    {opening::kLegions, "Growth_Legions"},
    {lottery::kLevel, "Growth_Lottery"},
    {opening::kWarEvents, "Growth_Wars"},
    {opening::kInheritance, "Growth_Inheritance"},
    {events::kWar.level, "Growth_KingdomWar"},
    {opening::kWorkshop, "Growth_NewWorkshop"},
    {daily::kFirstLevel, "Growth_DailyQuests"},
};

ModelMainCastle* castle() {
    return gameWorld()->getModelMainCastle();
}

int64_t withScience(int64_t room, int science) {
    return city::getRoomWithScience(room, gameWorld()->getModelScience()->getScienceLevelListItem(science));
}

// The price is the base from the building's row and doesn't depend on the level handed in, so two
// calls for different levels differ by the level alone and can be subtracted.
int64_t getTreasury(int hall) {
    const int price = castle()->getBuildingRaw(Hall).getUpgradeCostSilverBase();
    return withScience(city::getRoomForSilver(castle()->getBuildPar(), hall, price), sciences::kStrongrooms);
}

int onLine(const char* line, int level) {
    return city::onLine(json::member(castle()->getBuildPar(), line), level, level);
}

using Words = std::vector<std::string>;

// Counts what lies above the first level and up to the second, the second included: from 4 to 6 it
// tells what opens at 5 and at 6. Ranges that follow each other thus neither skip nor repeat a
// level.
Words getOpened(int before, int now) {
    Words opened;
    for (const auto& [level, what] : kOpenings) {
        if (level > before && level <= now) opened.push_back(text(what));
    }
    // Formations whose science has a level above 0 are told here, those still at 0 by tellAcademy,
    // so the same one doesn't turn up for both buildings.
    for (const int id : ModelFormationDefine::REFERENCE_SCIENCE_ID) { // which his men know already
        const ModelScienceRaw& row = gameWorld()->getModelScience()->getScienceRaw(id);
        const bool isKnown = gameWorld()->getModelScience()->getScienceLevelListItem(size_t(id)) > 0;
        if (isKnown && row.getComeOutLevel() > before && row.getComeOutLevel() <= now)
            opened.push_back(text("Growth_Formation", row.getName()));
    }
    return opened;
}

// Openings push out the rest: heroes and silver are mentioned when nothing opens between the two
// levels, and silver not even then if the treasury doesn't grow.
Words tellHall(int before, int now) {
    Words gains = getOpened(before, now);
    if (!gains.empty()) return gains;
    if (now <= training::getRebornLvCorrect(0)) gains.push_back(text("Growth_Heroes", now)); // all of them
    const int64_t silver = getTreasury(now) - getTreasury(before);
    if (silver > 0) gains.push_back(text("Growth_Silver", silver));
    return gains;
}

// Whom it frightens, once he meets those who can be frightened.
void addFear(const char* whom, Words& gains) {
    if (gameWorld()->getModelPlayerInfo()->getGameStep() >= opening::kWorld) gains.push_back(text(whom));
}

Words tellBarracks(int before, int now) {
    // Rounded, because a plain cast would turn a product of 2.9999 into 2.
    Words gains = {text("Growth_Troops", int(std::lround(100 * kStrengthOfALevel * (now - before)))),
                   text("Growth_Soldiers", city::getRoomForSoldiers(now) - city::getRoomForSoldiers(before))};
    addFear("Growth_FearOfBarracks", gains);
    return gains;
}

Words tellGranary(int before, int now) {
    const auto getRoom = [](int level) {
        // The science is worked in before the subtraction, so the gain told is the one he gets
        // with his present level of it.
        return int(withScience(city::getRoomForFood(level), sciences::kGranaries));
    };
    const int room = getRoom(now), roomBefore = getRoom(before);
    return {text("Growth_Granary", room - roomBefore),
            text("Growth_FoodADay", trade::getFoodADay(room) - trade::getFoodADay(roomBefore))};
}

// Told by the new ceiling instead of a gain, so the old level isn't needed.
Words tellArmoury(int level) {
    Words gains = {text("Growth_Armoury", equipment::getHighestLevel(level))};
    addFear("Growth_FearOfArmoury", gains);
    return gains;
}

Words tellAcademy(int before, int now) {
    constexpr size_t kFew = 2; // sciences to be named
    Words gains;
    const int more = onLine("training_experience", now) - onLine("training_experience", before);
    if (more > 0) gains.push_back(text("Growth_Drills", more));
    Words sciences;
    for (const int id : ModelScience::getScienceList()) {
        const ModelScienceRaw& row = gameWorld()->getModelScience()->getScienceRaw(id);
        // Two limits apply and the higher one counts: with a come-out level of 12 and a first step
        // that needs 15, the science is told on the way from 14 to 15.
        const int first = ModelScienceDefine::getUpgradeNeedJjcLevel(row.getRequireLevelMultiplicand(), 0),
                  level = std::max(row.getComeOutLevel(), first);
        const bool isKnown = gameWorld()->getModelScience()->getScienceLevelListItem(size_t(id)) > 0;
        const bool isFormation = std::ranges::count(ModelFormationDefine::REFERENCE_SCIENCE_ID, id) > 0;
        if (isKnown || level <= before || level > now) continue;
        if (isFormation)
            gains.push_back(text("Growth_Formation", row.getName()));
        else
            sciences.push_back(text("Growth_Science", row.getName()));
    }
    // Two new sciences are named, three become one phrase with the number 3. Formations have gone
    // into the list already and don't count towards it.
    if (sciences.size() > kFew)
        gains.push_back(text("Growth_Sciences", sciences.size()));
    else
        gains.insert(gains.end(), sciences.begin(), sciences.end());
    addFear("Growth_FearOfAcademy", gains);
    return gains;
}

} // namespace

std::string growth::tell(int building, int before, int now) {
    // Both results become 64 bits wide before the subtraction, so that a narrow or unsigned type
    // can't wrap.
    const auto more = [=](auto&& room) { return int64_t(room(now)) - int64_t(room(before)); };
    switch (building) {
    case Hall: return names::inALine(tellHall(before, now));
    case Academy: return names::inALine(tellAcademy(before, now));
    case Barracks: return names::inALine(tellBarracks(before, now));
    case Armoury: return names::inALine(tellArmoury(now));
    case Granary: return names::inALine(tellGranary(before, now));
    case Workshop: return text("Growth_Workshop", more(trade::getRoom));
    default: return ""; // they rise with the hall
    }
}

// Speaks of a single step, from the last level in peace to the one above it.
std::string growth::tellPrice(int building, int level) {
    return building == Hall && level == realm::kLastInPeace + 1 ? text("Growth_NoPeace") : "";
}

std::string growth::tellUpkeep(int building, int level) {
    constexpr int kRecruits = 1000;
    // Level 10 still says nothing; at 11 the food for 1000 recruits is given for 11 and for 10,
    // with the same rations science in both.
    if (building != Hall || level <= kNewRoof) return "";
    const int rations = gameWorld()->getModelScience()->getScienceLevelListItem(sciences::kDryRations);
    const auto getFood = [=](int hall) { return int(city::getFoodFor(kRecruits, hall, rations)); };
    return text("Growth_Upkeep", kRecruits, getFood(level), getFood(level - 1));
}

growth::Opening growth::findOpening(int level) {
    // Goes up one level at a time, so that the first hit is the nearest: from 4 it asks what comes
    // with 5, then with 6. Past the last row of kOpenings it gives up, and a default Opening with
    // level 0 goes back.
    while (++level <= std::rbegin(kOpenings)->level) {
        if (const Words opened = getOpened(level - 1, level); !opened.empty())
            return {level, names::inALine(opened)};
    }
    return {};
}
