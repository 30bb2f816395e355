// What he learns and builds: sciences, drills, the Barracks below their hall, and what the hall opens.
#include "Classes/advice/IdeaParts.h"
#include "Classes/advice/PlaceNames.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/FormationPlaces.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/LearningRules.h"
#include "rules/OpeningRules.h"
#include "rules/ScienceRules.h"
#include "rules/battle/FightDamage.h"

#include <cmath>

using namespace fightideas;

namespace {

// What the drill masters teach at once. Whose academy is far behind raises it first, as far as his silver
// reaches: the same merit is worth much more there.
struct Lesson {
    int experience = ModelTrain::getAddExp();
    Advice first = {};
    Means price = {};
};

// Compares a drill as it is now with one after raising the Academy as far as the hall and his
// means allow. The second is chosen only when it teaches at least twice as much, and its price
// then goes into every idea that uses the lesson.
Lesson findLesson(const Means& means) {
    constexpr int kMuch = 2; // times as much
    Lesson now, later;
    const ModelBuild& academy = gameWorld()->getModelMainCastle()->getBuilding(buildings::Academy);
    if (!academy.getLv() || ModelTrain::getTimesWithAcademy() < kMuch) return now;
    const int level = raise(academy, levelOf(buildings::Hall), means, later.price);
    later.experience = ModelTrain::getAddExp(level);
    // Whole numbers only: 750 against 300 gives 2 and is enough, while 590 against 300 gives 1 and
    // isn't. An Academy that can't be raised gives 1 as well.
    const int times = later.experience / std::max(1, now.experience);
    if (times < kMuch) return now;
    later.first = {Remedy::Academy, text("FightView_Tip_AcademyForDrills", level, later.price.silver, times)};
    return later;
}

int getLevelAfter(const ModelHero& hero, int drills, const Lesson& lesson) {
    const int highest = training::getHighestLevel(levelOf(buildings::Hall), hero.getRebornLv());
    // Widened before multiplying, so that many drills can't overflow an int.
    int64_t experience = hero.getExp() + int64_t(drills) * lesson.experience;
    int level = hero.getHeroLv();
    // Each level takes its need from the sum. At level 10 with 50 and three drills of 100 there
    // are 350: a need of 200 leaves 150, and a next need of 300 can't be met, so he ends at 11.
    // Whatever is left at the highest level is lost.
    while (level < highest && (experience -= gameWorld()->getModelGeneral()->getNeededExp(level)) >= 0)
        ++level;
    return level;
}

// What he builds, up to that level, what it costs, and what his troops gain.
Advice adviceToBuild(Remedy building, const char* words, int before, int level, const Means& price) {
    // Levels are added up, not compounded: two levels show twice the percentage of one.
    const int better = int(std::lround(100 * kStrengthOfALevel * (level - before)));
    return {building, text(words, level, price.silver, better)};
}

// Returns the level that can be reached, which may be below the one asked for, and adds its cost
// to price. Work is checked before a level is begun, so the last one may go beyond it: with 10 to
// spend and steps of 6, two levels are taken for 12. Silver is never exceeded.
int raiseHallTo(int highest, const ModelBuild& hall, const Means& means, Means& price) {
    int level = hall.getLv();
    for (; level < highest && price.work < means.work &&
           player()->getGameStep() >= opening::getStepAbove(level);
         ++level) {
        const Means step = getStepPrice(hall, level);
        if (price.silver + step.silver > means.silver) break;
        price.silver += step.silver;
        price.work += step.work;
    }
    return level;
}

FightArmy standingIn(const Places& places, const FightArmy& own) {
    FightArmy army = own;
    army.troops = {};
    for (size_t place = 0; place < places.size(); ++place) {
        // The places hold the numbers of heroes. Negative ones are sorted out below, since an
        // empty place could otherwise match a troop without a hero.
        const auto troop = std::ranges::find(own.troops, places[place], &FightTroop::gid);
        if (places[place] < 0 || troop == own.troops.end()) continue;
        army.troops[place] = *troop;
        // Other code here finds a troop by its fid as an index, so it must follow him to the new
        // place.
        army.troops[place].fid = int(place);
    }
    return army;
}

// So many drills for them in turn. Nothing when nobody comes further by it.
Ideas drillThem(const std::vector<const ModelHero*>& pupils, int drills, const Lesson& lesson,
                const FightArmy& own) {
    // The list must have at least one pupil. The price starts with that of the Academy, if the
    // lesson asks for it first.
    FightIdea idea = {.advice = {Remedy::Levels, "", pupils[0]->getRid()},
                      .army = own,
                      .price = lesson.price,
                      .first = lesson.first};
    std::string& words = idea.advice.words; // a list of them
    for (size_t i = 0; i < pupils.size(); ++i) {
        const ModelHero& hero = *pupils[i];
        // The drills are dealt out in turn, and the first ones get what is left over: 7 for three
        // pupils makes 3, 2 and 2.
        const int his = (drills + int(pupils.size() - i) - 1) / int(pupils.size());
        const int level = getLevelAfter(hero, his, lesson);
        // Whoever gains no level isn't named, and the merit for his share isn't counted.
        if (level == hero.getHeroLv()) continue;
        Attributes more = {};
        // Every level brings as many soldiers as his growth: 12 with three levels makes 36.
        more[Define::REFINE_ATT_SOLDIER_NUM] = hero.getHeroRaw().getGrowth() * (level - hero.getHeroLv());
        // The search isn't checked for failure, so each pupil must stand in own.
        strengthen(*std::ranges::find(idea.army.troops, hero.getRid(), &FightTroop::gid), more);
        idea.price.merit += int64_t(his) * std::max(1, ModelTrain::getCost());
        const std::string& name = nameOf(hero.getRid());
        if (pupils.size() == 1)
            words = text("FightView_Tip_Levels", name, level, idea.price.merit);
        else
            words += (words.empty() ? "" : ", ") + text("FightView_Tip_Pupil", name, level);
    }
    if (words.empty()) return {};
    // The total is known only after the last pupil, so the list of names is wrapped here.
    if (pupils.size() > 1) words = text("FightView_Tip_LevelsOfAll", words, idea.price.merit);
    return {idea};
}

} // namespace

// As far as his merit reaches.
Ideas fightideas::study(int science, const FightArmy& own, const Means& means) {
    constexpr int kOfBattle = 0; // their type
    ModelScience* const sciences = gameWorld()->getModelScience();
    const ModelScienceRaw& row = sciences->getScienceRaw(science);
    const int academy = levelOf(buildings::Academy);
    if (row.getType() != kOfBattle || player()->getGameStep() < opening::kSciences ||
        academy < row.getComeOutLevel())
        return {};
    const int now = sciences->getScienceLevelListItem(size_t(science));
    int level = now;
    Means price;
    // Goes on as long as the science has levels, the Academy is high enough for the next one and
    // the merit lasts. With 100 merit and needs of 40, 50 and 60, two levels are taken for 90.
    for (; level < row.getMaxLevel() && academy >= sciences->getUpgradeNeedJjcLevel(science, level);
         ++level) {
        const int merit = sciences->getUpgradeNeedJunGong(science, level);
        if (price.merit + merit > means.merit) break;
        price.merit += merit;
    }
    if (level == now) return {};
    Attributes more = {};
    // Every other science counts as 0 and this one only with its new levels, so the result is what
    // is gained, not what he already has.
    for (int attribute = 0; attribute <= Define::REFINE_ATT_SOLDIER_NUM; ++attribute)
        more[size_t(attribute)] = double(
            sciences::getStrength(attribute, [&](int other) { return other == science ? level - now : 0; }));
    FightArmy army = own;
    for (FightTroop& troop : army.troops) {
        if (isThere(troop)) strengthen(troop, more);
    }
    return {
        {{Remedy::Science, text("FightView_Tip_Science", row.getName(), level, int(price.merit)), science},
         army,
         price}};
}

// All drills until the teachers need a rest, for one hero, or for all who fight. Whoever is in training can
// be drilled, and an hour of that is free. With an Academy it is worth many times as much: he waits for it.
Ideas fightideas::drill(const FightArmy& own, const Means& means) {
    ModelTrain* const school = gameWorld()->getModelTrain();
    if (school->isNew() || levelOf(buildings::Academy) < 1) return {};
    // With 5 drills until the rest, 90 merit and a cost of 30, the merit allows only 3. The cost
    // counts as at least 1, which keeps the division from failing.
    const int drills = int(std::min<int64_t>(CDInfoUtil::countUntilRest(ModelCD::HardTrain),
                                             means.merit / std::max(1, ModelTrain::getCost())));
    std::vector<const ModelHero*> pupils, guests; // who has a place there, and who can have the next one
    for (const FightTroop& troop : own.troops) {
        const ModelHero* const hero = leaderOf(troop);
        if (!hero || ModelTrain::getRoom(*hero) == 0) continue;
        (school->isTrainning(troop.gid) ? pupils : guests).push_back(hero);
    }
    const int room = school->getPositonNum() - int(school->getTaskList().size());
    // With no free place, nobody outside can be drilled, not even alone.
    if (room <= 0) guests.clear();
    Ideas ideas;
    const Lesson lesson = findLesson(means);
    const auto add = [&](const std::vector<const ModelHero*>& some) {
        std::ranges::move(drillThem(some, drills, lesson, own), std::back_inserter(ideas));
    };
    // Each guest is offered alone, since any of them could take the next place. The list is
    // therefore cut only after this loop.
    for (const auto* some : {&pupils, &guests}) {
        for (const ModelHero* const hero : *some) add({hero});
    }
    // All together they need a place each: with two free places and four guests, the first two
    // join. A negative room would turn into a huge size, hence the 0.
    guests.resize(std::min(guests.size(), size_t(std::max(0, room))));
    pupils.insert(pupils.end(), guests.begin(), guests.end());
    // A single one has already been offered above.
    if (pupils.size() > 1) add(pupils);
    return ideas;
}

// Their level is that of his troops.
Ideas fightideas::raiseBarracks(const FightArmy& own, const Means& means) {
    const ModelBuild& now = gameWorld()->getModelMainCastle()->getBuilding(buildings::Barracks);
    if (!now.getLv()) return {};
    Means price;
    // The hall is the upper limit. The same level comes back when he can't afford the next one.
    const int level = raise(now, levelOf(buildings::Hall), means, price);
    if (level == now.getLv()) return {};
    FightArmy army = own;
    // The troops move by the difference and aren't set to the new level, so a troop that differs
    // from the Barracks keeps its distance.
    for (FightTroop& troop : army.troops) troop.starLevel += level - now.getLv();
    army.raise(buildings::Barracks, level);
    return {
        {adviceToBuild(Remedy::Barracks, "FightView_Tip_Barracks", now.getLv(), level, price), army, price}};
}

Ideas fightideas::raiseFeared(const FightArmy& own, const Means& means) {
    const int building = own.fear.building;
    if (building != buildings::Armoury && building != buildings::Academy) return {};
    const ModelBuild& now = gameWorld()->getModelMainCastle()->getBuilding(building);
    Means price;
    const int level = raise(now, own.fear.foes, means, price); // more doesn't frighten them
    // An unbuilt one isn't offered, nor one that stays where it is.
    if (!now.getLv() || level == now.getLv()) return {};
    FightArmy army = own;
    army.raise(building, level);
    const Advice advice =
        building == buildings::Armoury
            ? Advice{Remedy::FearedArmoury, text("FightView_Tip_FearedArmoury", level, price.silver)}
            : Advice{Remedy::FearedAcademy, text("FightView_Tip_FearedAcademy", level, price.silver)};
    return {{advice, army, price}};
}

// With the next levels of the hall comes another formation. The same heroes stand there as a tap under
// Formation would have them take it over, or two of them have changed their places.
Ideas fightideas::openFormation(const FightArmy& own, const Means& means) {
    const ModelBuild& hall = gameWorld()->getModelMainCastle()->getBuilding(buildings::Hall);
    Ideas ideas;
    for (int formation = 0; formation < ModelFormation::COUNT; ++formation) {
        const ModelScienceRaw& row = formations::scienceOf(formation);
        const int needed = row.getComeOutLevel();
        Means price;
        // Left out are formations the hall already allows, those without places, and those out of
        // reach. A hall that gets only part of the way opens nothing.
        if (hall.getLv() >= needed || !formations::countPlaces(formation) ||
            raiseHallTo(needed, hall, means, price) < needed)
            continue;
        const FightArmy army = standingIn(formations::takeOver(placesOf(own), formation), own);
        const Advice advice = {Remedy::Hall,
                               text("FightView_Tip_HallFormation", needed, price.silver, row.getName()),
                               ModelFormation::REFERENCE_SCIENCE_ID[formation]};
        ideas.push_back({advice, army, price});
        for (int from = 0; from < ModelFormation::PLACES; ++from) {
            // Starting after from takes each pair once. Five troops give ten exchanges beside the
            // plain order.
            for (int to = from + 1; to < ModelFormation::PLACES; ++to) {
                // Both places must be taken, so moving someone to an empty place isn't tried.
                if (isThere(army.troops[size_t(from)]) && isThere(army.troops[size_t(to)]))
                    ideas.push_back({advice, afterMove(army, from, to), price});
            }
        }
    }
    return ideas;
}

// Raises the hall and the Barracks together, level by level, and stops before the first level
// whose joint silver he lacks. The army is handed on unchanged, and what the troops gain stands in
// the words.
Ideas fightideas::raiseHall(const FightArmy& own, const Means& means) {
    const ModelBuild &hall = gameWorld()->getModelMainCastle()->getBuilding(buildings::Hall),
                     &barracks = gameWorld()->getModelMainCastle()->getBuilding(buildings::Barracks);
    Means price;
    int level = hall.getLv();
    if (barracks.getLv() < level) return {}; // these come first
    for (; level < hall.getBuildRaw().getLevelMax() && price.work < means.work &&
           player()->getGameStep() >= opening::getStepAbove(level);
         ++level) {
        // Both steps are priced at the level of the hall, so a hall going from 10 to 12 also pays
        // for two levels of the Barracks.
        const Means one = getStepPrice(hall, level), other = getStepPrice(barracks, level);
        if (price.silver + one.silver + other.silver > means.silver) break;
        price.silver += one.silver + other.silver;
        price.work += one.work + other.work;
    }
    if (level == hall.getLv()) return {};
    return {{adviceToBuild(Remedy::Hall, "FightView_Tip_Hall", hall.getLv(), level, price), own, price}};
}
