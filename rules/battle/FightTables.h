// The columns of the game's tables that decide a battle. Whoever replays one says where the tables are:
//
//     FightTables tables([](const std::string& name) { return FileHelper::loadJson(name + ".json"); });
#pragma once

#include <json/value.h>

#include <functional>
#include <map>
#include <string>

struct FightSoldier { // "soldier_%d"
    int soldierClass = 0;
    int soldierType = 0; // 0 can have morale, 2 acts by stratagem
    int actionEffectType = 0;
    int actionEffectRangeType = 0;
    int actionEffectAnimId = 0;
    double damageIncreaseType = 0;
    double actDamageIndicial = 0, physicalDamageIndicial = 0, stratagemDamageIndicial = 0;
    double dodgeRate = 0, blockRate = 0, criticalRate = 0, counterattackRate = 0; // fractions
};

struct FightSkill { // "sk_%d"
    int id = 0;
    int extraEffect = 0; // bits
    int effectRangeType = 0;
    double damageCoefficient = 0;
};

struct FightHero {   // "gen_%d"
    int skillId = 0; // -1: he has none
    int leadership = 0, courage = 0, intelligence = 0;
    FightSoldier soldier;
    FightSkill skill;
};

class FightTables {
public:
    using Source = std::function<Json::Value(const std::string& name)>; // a row, null when there is none
    explicit FightTables(Source source) : source_(std::move(source)) {}

    const FightHero& hero(int id); // an unknown one has nothing but zeros
    const FightSoldier& soldier(int id);

private:
    FightSkill skill(int id) const;

    Source source_;
    std::map<int, FightHero> heroes_;
    std::map<int, FightSoldier> soldiers_;
};
