// The heroes with whom lords meet the armies of the campaign.
#pragma once

#include "practice/world.h"
#include "rules/OpeningRules.h"
#include "rules/battle/FightDuel.h"

#include <algorithm>
#include <array>

using Retinue = std::vector<int>;

// A lord's first hero and the best whom he finds in the tavern at that level. Once he has more than he can
// lead, one or two of them are away.
inline std::vector<Retinue> retinuesAt(practice::World& world, int level) {
    constexpr size_t kLed = 5, kKnown = 7;
    // Before there are offices the campaign brings them, and commanders who have lost with honour.
    constexpr struct { int level, hero; } kComrades[] = {{2, 15}, {4, 14}, {11, 26}, {11, 49}, {14, 48}};
    std::vector<Retinue> retinues;
    for (int kingdom = 0; kingdom < practice::kKingdoms; ++kingdom) {
        Retinue known = {1 + kingdom}; // his first one
        for (const auto& [from, hero] : kComrades) {
            if (level >= from && level < opening::kOffices) known.push_back(hero);
        }
        for (int office = 0; level >= opening::kOffices && office <= level / 3; ++office) {
            const Json::Value& heroes = world.table("office")[office]["addCanRecruitGeneralRawId"];
            const Json::Value& hero = heroes[Json::ArrayIndex(heroes.size() > 1 ? kingdom : 0)];
            if (hero.isInt()) known.push_back(hero.asInt());
        }
        const auto row = [&](int hero) -> const Json::Value& {
            return world.table("gen_" + std::to_string(hero));
        };
        std::ranges::stable_sort(known, std::greater(), [&](int hero) {
            return row(hero)["growth"].asInt() *
                   (row(hero)["leadership"].asInt() + row(hero)["courage"].asInt() +
                    row(hero)["intelligence"].asInt());
        });
        known.resize(std::min(known.size(), kKnown));
        for (size_t away = 0; away < known.size(); ++away) {
            Retinue retinue = known;
            if (known.size() > kLed) retinue.erase(retinue.begin() + std::ptrdiff_t(away));
            retinue.resize(std::min(retinue.size(), kLed));
            std::ranges::stable_partition(retinue, [&](int hero) { // who fights stands in front
                const std::string type = row(hero)["HeroType"].asString();
                return type == "Might" || type == "Skill";
            });
            retinues.push_back(std::move(retinue));
        }
    }
    return retinues;
}

// Two armies before their battle. Whoever fights it draws the luck.
inline FightDuel duelOf(practice::World& world, const Json::Value& attacker, const Json::Value& defender) {
    constexpr size_t kNumbers = 60;
    Json::Value report;
    report["aad"] = attacker;
    report["dad"] = defender;
    report["rs"].append(0);
    FightDuel duel;
    duel.init(report, world.fightTables);
    duel.randoms.resize(kNumbers);
    return duel;
}

// The places of the formation that every lord knows, as they open.
inline constexpr std::array kCross = {1, 3, 4, 7, 5};

// How full the ranks of a retinue are that wins every second battle there, in percent of what its lord could
// lead, by his level. Players grow slowly between the gates of the world and their first rebirth; on the last
// three maps their heroes have learned and wear far more than a retinue does.
inline constexpr struct {
    double level, ranks;
} kRoad[] = {{18, 31},   {22, 34},   {30, 49},   {38, 69},    {46, 81},   {54, 79},   {62, 62},
             {66, 69},   {70, 92},   {78, 126},  {84, 137},   {102, 147}, {106, 140}, {114, 116},
             {124, 115}, {130, 130}, {140, 450}, {146, 2000}, {150, 5000}};

inline double ranksAt(double level) {
    const auto* next = std::begin(kRoad) + 1;
    while (next + 1 != std::end(kRoad) && next->level < level) ++next;
    const auto& [end, high] = *next;
    const auto& [start, low] = *(next - 1);
    return low + (high - low) * std::clamp((level - start) / (end - start), 0.0, 1.0);
}
