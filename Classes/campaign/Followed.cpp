/*
 * Finds out whether the player has followed a piece of advice, by comparing numbers taken before
 * he left with the same numbers now. A table gives each traced way its counting function and its
 * words; the constructor counts once, isDone() counts again, and inWords() picks the sentence. The
 * numbers are read from the game's models each time, so the object must be made before he acts.
 */
#include "Classes/campaign/Followed.h"

#include "Classes/advice/FightIdeas.h"
#include "Classes/advice/KnownBattles.h"
#include "Classes/models/BetterGear.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"

#include <algorithm>

namespace {

using Numbers = std::vector<int>;

const auto& heroes() {
    return gameWorld()->getModelGeneral()->getActiveList();
}

template <int building>
Numbers levelOf() {
    return {gameWorld()->getModelMainCastle()->getBuilding(building).getLv()};
}

// Vectors compare from the front, so levels weigh most: {12, 900, 1} to {13, 100, 1} is progress
// although the experience fell. A training that has just begun shows only in the last number,
// while the others are equal.
Numbers countLessons() {
    int levels = 0, experience = 0;
    for (const ModelHero& hero : heroes()) {
        levels += hero.getHeroLv();
        experience += hero.getExp();
    }
    return {levels, experience, int(gameWorld()->getModelTrain()->getTaskList().size())};
}

Numbers countStudies() {
    int levels = 0;
    for (const int science : ModelScience::getScienceList())
        levels += gameWorld()->getModelScience()->getScienceLevelListItem(size_t(science));
    return {levels};
}

Numbers countSmithsWork() {
    int levels = 0;
    for (const ModelEquipmentData& piece : gameWorld()->getModelEquipment()->getEquipmentList())
        levels += piece.getLevel();
    return {levels};
}

// Of those who fight, and of all.
Numbers weighGear() {
    double fighters = 0, all = 0;
    for (const ModelHero& hero : heroes()) {
        const double worth = getWorthOfWorn(hero);
        // Giving a fighter what a hero in reserve wore raises the first number while the second
        // stays the same, and this counts as done.
        fighters += gameWorld()->getModelFormation()->doesFight(hero.getRid()) ? worth : 0;
        all += worth;
    }
    return {int(fighters), int(all)};
}

struct Trace {
    Way way;
    const char* words;
    Numbers (*count)();
    int building = -1; // that has risen
};
// Rows for buildings have no words, because inWords() names the building and its level instead.
// Ways that share a number, such as Levy and Targets, can't be told apart by it.
const Trace kTraces[] = {
    {Way::Formation, "Followed_Order",
     [] { return gameWorld()->getModelFormation()->getDefaultFormation(); }},
    {Way::Train, "Followed_Lessons", countLessons},
    {Way::Strengthen, "Followed_Smiths", countSmithsWork},
    {Way::Dress, "Followed_Gear", weighGear},
    {Way::Buy, "Followed_Shop",
     [] { return Numbers{int(gameWorld()->getModelEquipment()->getEquipmentList().size())}; }},
    {Way::CallUp, "Followed_Soldiers", [] { return Numbers{player()->getSoldier()}; }},
    {Way::FreeCall, "Followed_Soldiers", [] { return Numbers{player()->getSoldier()}; }},
    {Way::Recruit, "Followed_Recruit", [] { return Numbers{int(heroes().size())}; }},
    {Way::Study, "Followed_Study", countStudies},
    {Way::Barracks, "", levelOf<buildings::Barracks>, buildings::Barracks},
    {Way::Hall, "", levelOf<buildings::Hall>, buildings::Hall},
    {Way::Academy, "", levelOf<buildings::Academy>, buildings::Academy},
    {Way::Armoury, "", levelOf<buildings::Armoury>, buildings::Armoury},
    {Way::Orders, "Followed_Orders", [] { return Numbers{player()->getJunLing()}; }},
    {Way::Chest, "Followed_Orders", [] { return Numbers{player()->getJunLing()}; }},
    {Way::Food, "Followed_Food", [] { return Numbers{player()->getFood()}; }},
    {Way::Levy, "Followed_Levy", [] { return Numbers{player()->getSilver()}; }},
    {Way::Targets, "Followed_Targets", [] { return Numbers{player()->getSilver()}; }},
};

const Trace* find(Way way) { // null where nothing remains to be told
    const auto row = std::ranges::find(kTraces, way, &Trace::way);
    return row == std::end(kTraces) ? nullptr : row;
}

// Under Formation each order has been tried, unless he was in a hurry.
bool standBetterThan(const Numbers& places) {
    const ModelFormation* const formation = gameWorld()->getModelFormation();
    if (!formation->getLost()) return false;
    // Puts the given order into the battle he lost and looks up its result. Nothing is fought
    // here: an order that hasn't been tried gives null, and then no improvement is claimed.
    const auto recall = [&](const Numbers& order) {
        FightDuel duel = *formation->getLost();
        duel.armies[0] = fightideas::lineUp(duel, order);
        return KnownBattles::shared()->find(KnownBattles::numbersOf(duel));
    };
    const KnownBattles::Tried *const before = recall(places), *const now =
                                                                  recall(formation->getDefaultFormation());
    return before && now && now->record.getScore() > before->record.getScore();
}

} // namespace

Followed::Followed(Way way) : way_(way) {
    // A way without a row leaves the numbers empty, and isDone() stays false for it.
    if (const Trace* const row = find(way)) before_ = row->count();
}

bool Followed::isDone() const {
    const Trace* const row = find(way_);
    // An order of heroes has no more or less, so there any change counts. Elsewhere the numbers
    // must have grown: silver from 500 to 800 is done, from 500 to 300 is not.
    return row && (way_ == Way::Formation ? row->count() != before_ : row->count() > before_);
}

std::string Followed::inWords() const {
    // The row is used without a check, so this may be called only after isDone() has said true.
    const Trace& row = *find(way_);
    if (row.building >= 0) {
        const ModelBuild& building = gameWorld()->getModelMainCastle()->getBuilding(row.building);
        return text("Followed_Building", building.getBuildRaw().getName(), building.getLv());
    }
    return text(way_ == Way::Formation && standBetterThan(before_) ? "Followed_BetterOrder" : row.words);
}
