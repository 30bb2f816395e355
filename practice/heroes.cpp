/*
 * Makes heroes, turns the time they train into experience and that into levels, and adds up what
 * sciences and gear do for them. A Hero is a view of its JSON, so setting a member changes the
 * record behind it. passHeroes() only adds experience, through teach(); levels and soldiers follow
 * in settleHeroes(), which has to run afterwards for the lessons to show.
 */
#include "practice/heroes.h"

#include "practice/battles.h"
#include "rules/LearningRules.h"
#include "rules/ModelScienceDefine.h"

#include <climits>

namespace practice {

namespace {

using training::kLesson;

int need(const Player& player, int level) {
    // A level beyond the table costs INT_MAX.
    return player.table("experience").get(Json::ArrayIndex(level), INT_MAX).asInt();
}

int highestLevel(const Player& player, const Hero<>& hero) {
    return training::getHighestLevel(player.building(buildings::Hall), hero.rebornLevel);
}

} // namespace

Json::Value newHero(World& world, int id) {
    Json::Value json;
    Hero hero(json);
    hero.id = id;
    hero.level = hero.soldiersLevel = 1;
    hero.soldiers = world.table("gen_" + std::to_string(id))["initalSoliderNum"].asInt();
    hero.rebornLevel = hero.experience = 0;
    hero.hasGiven = hero.hasInherited = 0;
    for (int i = 0; i < 6; ++i) hero.learned().append(i < 3 ? 0 : -1); // nothing is waiting to be decided
    // -1 is an empty slot.
    for (int i = 0; i < 6; ++i) hero.worn().append(-1);
    return json;
}

void offer(Player& player, int id) {
    Json::Value& offered = player.state["general"]["crl"];
    // Offering the same hero twice leaves one entry.
    if (std::find(offered.begin(), offered.end(), id) == offered.end()) offered.append(id);
}

void teach(Hero<> hero, int64_t experience) {
    // The sum is made in 64 bits and then clamped, so a large gain stops at INT_MAX and does not
    // wrap round.
    hero.experience = int(std::clamp<int64_t>(hero.experience + experience, 0, INT_MAX));
}

int nextRebirth(const Hero<>& hero) {
    return training::getRebornLvCorrect(hero.rebornLevel);
}

bool hasLearnedAll(const Player& player, const Hero<>& hero) {
    return training::getRoom(hero.level, hero.experience, highestLevel(player, hero),
                             [&](int level) { return need(player, level); }) == 0;
}

int drillOf(const Player& player) {
    const int academy = player.building(buildings::Academy);
    return player.onLine("training_experience", academy, academy);
}

int science(const Player& player, int id) {
    return player.state["science"]["scl"].get(Json::ArrayIndex(id), 0).asInt();
}

bool isOpen(const Player& player, int formation, int place) {
    // The formation is an index here and is not checked. Its science counts twice: the main hall
    // must have reached the level at which it comes out, and its own level opens the places.
    const int id = ModelFormationDefine::REFERENCE_SCIENCE_ID[formation];
    return player.building(buildings::Hall) >=
               player.table("sc_" + std::to_string(id))["comeOutLevel"].asInt() &&
           ModelFormationDefine::isOpen(formation, place, science(player, id));
}

// Takes plain JSON, not a Player: the levels of sciences by id, the list of pieces, and one hero.
// Sciences set the first values, then each worn piece adds its main attribute and those from
// washing.
Attributes valuesOf(World& world, const Json::Value& levels, const Json::Value& gear,
                    const Json::Value& hero) {
    using Define = ModelEquipmentDefine;
    Attributes values = {};
    const auto levelOf = [&](int id) { return levels.get(Json::ArrayIndex(id), 0).asInt(); };
    for (int i = 0; i <= Define::REFINE_ATT_SOLDIER_NUM; ++i)
        values[size_t(i)] = sciences::getStrength(i, levelOf);
    for (Json::ArrayIndex slot = 0; slot < Define::TYPE_COUNT; ++slot) {
        const int id = Hero(hero).worn().get(slot, -1).asInt();
        const auto piece =
            std::ranges::find_if(gear, [&](const Json::Value& piece) { return Item(piece).id == id; });
        // A slot whose id isn't found in gear, as with the -1 of an empty one, adds nothing.
        if (piece == gear.end()) continue;
        const Item item(*piece);
        const Json::Value& row = world.table("eq_" + std::to_string(item.row));
        values[size_t(Define::getMainAttribute(int(slot)))] += Define::getMainAttributeValue(
            row["color"].asInt(), row["type"].asInt(), row["initialAttributeValue"].asInt(), item.level);
        for (const Json::Value& refined : item.attributes()) {
            const size_t attribute = refined[0].asUInt();
            // The number comes from stored data, so one outside the array is passed over.
            if (attribute < values.size()) values[attribute] += refined[1].asInt();
        }
    }
    return values;
}

void passHeroes(Player& player) {
    const int drill = drillOf(player);
    const int masters =
        science(player, kDrillGround) + Legions(player.world).artOf(player.id, legion::kDrillMasters);
    Json::Value going = Json::arrayValue;
    for (Training& task : listOf<Training>(player.trainings.present)) {
        const int64_t end = task.end, last = task.taughtUntil;
        // Whole lessons since the last visit, up to the end of the training. If now lies before
        // taughtUntil there are none.
        const int64_t lessons = std::max<int64_t>(0, std::min(end, player.now) - last) / kLesson;
        const auto brings = [&](int64_t lessonsLeft) { // so that all of them bring what was promised
            return training::getExperience(drill, masters, task.mode, lessonsLeft * kLesson);
        };
        const int64_t left = (end - last) / kLesson;
        // Taking the difference of two totals keeps rounding from adding up: 4 of 10 lessons bring
        // brings(10) - brings(6), and the other 6 bring brings(6) - brings(0). If the hero is
        // gone, the training runs on and teaches nobody.
        if (const auto hero = player.findHero(task.hero); hero && lessons)
            teach(*hero, brings(left) - brings(left - lessons));
        // Moves on by whole lessons only: after two and a half, the half counts next time. It must
        // be set before the task is appended below, which copies it.
        task.taughtUntil = last + lessons * kLesson;
        if (end > player.now) going.append(task.json);
    }
    player.trainings.present = going;
}

void settleHeroes(Player& player) {
    for (Hero hero : player.heroes()) {
        int level = hero.level, experience = hero.experience;
        const int most = highestLevel(player, hero);
        // Pays for one level after the other. With 250 experience and needs of 100, 120 and 150 he
        // rises two levels and keeps 30.
        for (; level < most && experience >= need(player, level); hero.level = ++level)
            experience -= need(player, level);
        // At his highest level he saves up no more than the next one costs. Once the limit rises,
        // a full store lifts him one level at once.
        hero.experience = level < most ? experience : std::min(experience, need(player, level));

        hero.soldiersLevel = std::max(1, player.building(buildings::Barracks));
        // Asked for after both levels are set, so that it sees the new ones.
        const Troop troop = troopOf(player, hero);
        // Who can lead fewer than before sends the others home.
        player.gain(kSoldiers, hero.soldiers - troop.soldiers);
        // Comes after the gain, which needs the old number: of 500 men where 420 are allowed, 80
        // go home.
        hero.soldiers = troop.soldiers;
    }
}

} // namespace practice
