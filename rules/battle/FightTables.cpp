/*
 * Turns JSON rows, fetched by name through source_, into the plain structs with which a battle is
 * reckoned. A hero is read together with the soldier and the skill that his row names, so whoever
 * holds him has all three at hand. Heroes and soldiers are kept by id, and their rows are fetched
 * when an id is first asked for; a skill is kept only inside its hero.
 */
#include "rules/battle/FightTables.h"

#include "engine/base/json.h"

namespace {
std::string name(const char* table, int id) {
    return table + std::to_string(id);
}
} // namespace

const FightHero& FightTables::hero(int id) {
    // The entry is made first and filled below. Meanwhile soldier() adds to another map, and map
    // nodes do not move anyway, so references given out earlier stay good while new heroes come
    // in.
    const auto [hero, isNew] = heroes_.try_emplace(id);
    if (isNew) {
        const Json::Value row = source_(name("gen_", id));
        hero->second = {.skillId = json::integer(row, "skillId"),
                        .leadership = json::integer(row, "leadership"),
                        .courage = json::integer(row, "courage"),
                        .intelligence = json::integer(row, "intelligence"),
                        .soldier = soldier(json::integer(row, "soldierId")),
                        .skill = skill(json::integer(row, "skillId"))};
    }
    return hero->second;
}

const FightSoldier& FightTables::soldier(int id) {
    const auto [soldier, isNew] = soldiers_.try_emplace(id);
    if (!isNew) return soldier->second;
    const Json::Value row = source_(name("soldier_", id));
    soldier->second = {.soldierClass = json::integer(row, "soldierClass"),
                       .soldierType = json::integer(row, "soldierType"),
                       .actionEffectType = json::integer(row, "actionEffectType"),
                       .actionEffectRangeType = json::integer(row, "actionEffectRangeType"),
                       .actionEffectAnimId = json::integer(row, "actionEffectAnimId"),
                       .damageIncreaseType = json::real(row, "damageIncreaseType"),
                       .actDamageIndicial = json::real(row, "actDamageIndicial"),
                       .physicalDamageIndicial = json::real(row, "physicalDamageIndicial"),
                       .stratagemDamageIndicial = json::real(row, "stratagemDamageIndicial"),
                       .dodgeRate = json::real(row, "dodgeRate"),
                       .blockRate = json::real(row, "blockRate"),
                       .criticalRate = json::real(row, "criticalRate"),
                       .counterattackRate = json::real(row, "counterattackRate")};
    return soldier->second;
}

FightSkill FightTables::skill(int id) const {
    // A hero without a skill has -1: no row is asked for, and the struct keeps its zeros.
    if (id < 0) return {};
    const Json::Value row = source_(name("sk_", id));
    return {.id = json::integer(row, "id"),
            .extraEffect = json::integer(row, "extraEffect"),
            .effectRangeType = json::integer(row, "effectRangeType"),
            .damageCoefficient = json::real(row, "damageCoefficient")};
}
