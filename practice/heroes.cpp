#include "practice/heroes.h"

#include "practice/battles.h"
#include "rules/LearningRules.h"
#include "rules/ModelScienceDefine.h"

#include <climits>

namespace practice {

namespace {

using training::kLesson;

int need(const Player& player, int level) {
    return player.table("experience").get(Json::ArrayIndex(level), INT_MAX).asInt();
}

int highestLevel(const Player& player, const Json::Value& hero) {
    return training::getHighestLevel(player.building(kHall), hero["rnl"].asInt());
}

} // namespace

Json::Value newHero(World& world, int id) {
    Json::Value hero;
    hero["rid"] = id;
    hero["glv"] = hero["slv"] = 1;
    hero["scn"] = world.table("gen_" + std::to_string(id))["initalSoliderNum"];
    hero["rnl"] = hero["exp"] = hero["ihi"] = hero["ihia"] = 0;
    for (int i = 0; i < 6; ++i) hero["aa"].append(i < 3 ? 0 : -1); // nothing is waiting to be decided
    for (int i = 0; i < 6; ++i) hero["ee"].append(-1);
    return hero;
}

void offer(Player& player, int id) {
    Json::Value& offered = player.state["general"]["crl"];
    if (std::find(offered.begin(), offered.end(), id) == offered.end()) offered.append(id);
}

void teach(Json::Value& hero, int64_t experience) {
    hero["exp"] = int(std::clamp<int64_t>(hero["exp"].asInt() + experience, 0, INT_MAX));
}

int nextRebirth(const Json::Value& hero) {
    return training::getRebornLvCorrect(hero["rnl"].asInt());
}

bool hasLearnedAll(const Player& player, const Json::Value& hero) {
    return training::getRoom(hero["glv"].asInt(), hero["exp"].asInt(), highestLevel(player, hero),
                             [&](int level) { return need(player, level); }) == 0;
}

int drillOf(const Player& player) {
    const int academy = player.building(kAcademy);
    return player.onLine("training_experience", academy, academy);
}

int science(const Player& player, int id) {
    return player.state["science"]["scl"].get(Json::ArrayIndex(id), 0).asInt();
}

bool isOpen(const Player& player, int formation, int place) {
    const int id = ModelFormationDefine::REFERENCE_SCIENCE_ID[formation];
    return player.building(kHall) >= player.table("sc_" + std::to_string(id))["comeOutLevel"].asInt() &&
           ModelFormationDefine::isOpen(formation, place, science(player, id));
}

Attributes valuesOf(World& world, const Json::Value& levels, const Json::Value& gear,
                    const Json::Value& hero) {
    using Define = ModelEquipmentDefine;
    Attributes values = {};
    const auto levelOf = [&](int id) { return levels.get(Json::ArrayIndex(id), 0).asInt(); };
    for (int i = 0; i <= Define::REFINE_ATT_SOLDIER_NUM; ++i)
        values[size_t(i)] = sciences::getStrength(i, levelOf);
    for (Json::ArrayIndex slot = 0; slot < Define::TYPE_COUNT; ++slot) {
        const int id = hero["ee"].get(slot, -1).asInt();
        const auto item =
            std::ranges::find_if(gear, [&](const Json::Value& piece) { return piece["id"] == id; });
        if (item == gear.end()) continue;
        const Json::Value& row = world.table("eq_" + (*item)["rid"].asString());
        values[size_t(Define::getMainAttribute(int(slot)))] +=
            Define::getMainAttributeValue(row["color"].asInt(), row["type"].asInt(),
                                          row["initialAttributeValue"].asInt(), (*item)["lv"].asInt());
        for (const Json::Value& refined : (*item)["rf"]) {
            const size_t attribute = refined[0].asUInt();
            if (attribute < values.size()) values[attribute] += refined[1].asInt();
        }
    }
    return values;
}

void passHeroes(Player& player) {
    const int drill = drillOf(player);
    const int masters =
        science(player, kDrillGround) + Legions(player.world).artOf(player["pi"], legion::kDrillMasters);
    Json::Value going = Json::arrayValue;
    for (Json::Value& task : player.state["train"]["tl"]) {
        const int64_t end = task["ft"].asInt64(), last = task["last"].asInt64();
        const int64_t lessons = std::max<int64_t>(0, std::min(end, player.now) - last) / kLesson;
        const auto brings = [&](int64_t lessonsLeft) { // so that all of them bring what was promised
            return training::getExperience(drill, masters, task["tt"].asInt(), lessonsLeft * kLesson);
        };
        const int64_t left = (end - last) / kLesson;
        if (Json::Value* const hero = player.findHero(task["gi"].asInt()); hero && lessons)
            teach(*hero, brings(left) - brings(left - lessons));
        task["last"] = Json::Int64(last + lessons * kLesson);
        if (end > player.now) going.append(task);
    }
    player.state["train"]["tl"] = going;
}

void settleHeroes(Player& player) {
    for (Json::Value& hero : player.state["general"]["agl"]) {
        int level = hero["glv"].asInt(), experience = hero["exp"].asInt();
        const int most = highestLevel(player, hero);
        for (; level < most && experience >= need(player, level); hero["glv"] = ++level)
            experience -= need(player, level);
        hero["exp"] = level < most ? experience : std::min(experience, need(player, level));

        hero["slv"] = std::max(1, player.building(kBarracks));
        const Json::Value troop = troopOf(player, hero);
        // Who can lead fewer than before sends the others home.
        player.gain(kSoldiers, hero["scn"].asInt() - troop["scn"].asInt());
        hero["scn"] = troop["scn"];
    }
}

} // namespace practice
