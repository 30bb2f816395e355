#include "practice/conquests.h"

#include "practice/world.h"
#include "rules/LegionRules.h"

#include <algorithm>

namespace practice {

namespace {

constexpr int kCourage = 850; // luck

int holderOf(const World& world, int city) {
    return world.document["realm"]["sieges"][std::to_string(city)]["ol"].asInt();
}

struct Prize {
    int city, holder, silver;
    int64_t defence;
};

// What a legion wants that hopes to beat such a force, when others have chosen already; null for nothing. The
// prizes begin with the richest one. With a player in its ranks it doesn't ask for more than it must.
const Prize* choose(const std::vector<Prize>& prizes, int legion, int64_t hope, bool hasPlayer,
                    const std::vector<Campaign>& chosen) {
    constexpr int kMostRivals = 1;
    const auto rivalsAt = [&](const Prize& prize) {
        return std::ranges::count(chosen, prize.city, &Campaign::city);
    };
    const Prize *best = nullptr, *quiet = nullptr, *poorest = nullptr, *weakest = nullptr;
    for (const Prize& prize : prizes) {
        if (prize.holder == legion) return best; // the others are worth less than its own
        if (rivalsAt(prize) > kMostRivals) continue;
        poorest = &prize;
        if (!weakest || prize.defence < weakest->defence) weakest = &prize;
        if (!quiet && !rivalsAt(prize)) quiet = &prize;
        if (prize.defence < hope && (!best || rivalsAt(prize) < rivalsAt(*best))) best = &prize;
    }
    // Without a city they have nothing to lose, and no holder sleeps in peace.
    return best ? best : hasPlayer ? weakest : quiet ? quiet : poorest;
}

} // namespace

int64_t defenceOf(World& world, std::span<const Legion> legions, int city) {
    constexpr int kForTeams = 3;      // the kind of army that is no garrison
    constexpr double kDiscord = 1.15; // a garrison fights a little worse than its levels say
    const auto holder = std::ranges::find(legions, holderOf(world, city), &Legion::id);
    if (holder != legions.end()) return holder->force;
    double force = 0;
    for (const Json::Value& row : world.table("seige")) {
        if (row["id"] != city) continue;
        const std::string map = "wm_" + row["npcCropsId"].asString();
        for (const Json::Value& army : world.table(map)["armyDatas"])
            force += army["type"] == kForTeams ? 0 : army["lev"].asInt() * army["lev"].asInt() / kDiscord;
    }
    return int64_t(force);
}

std::vector<Campaign> chooseCities(World& world, std::span<const Legion> legions, int64_t day) {
    std::vector<const Legion*> order; // each day others are first
    for (const Legion& legion : legions) {
        if (legion.level >= legion::kStorms && world.realm.find(Legions(world).leaderOf(legion.id)))
            order.push_back(&legion);
    }
    std::ranges::sort(order, {}, [day](const Legion* legion) { return luckOf(legion->id, int(day)); });

    std::vector<Prize> prizes;
    for (const Json::Value& row : world.table("seige")) {
        const int city = row["id"].asInt();
        prizes.push_back(
            {city, holderOf(world, city), row["output"].asInt(), defenceOf(world, legions, city)});
    }
    std::ranges::sort(prizes, std::greater(), &Prize::silver);

    std::vector<int> playersLegions;
    for (const Json::Value& player : std::as_const(world.document)["players"])
        playersLegions.push_back(Info(player["playerInfo"]).legion);

    std::vector<Campaign> chosen;
    for (const Legion* const legion : order) {
        const int64_t hope = legion->force * (75 + luckOf(legion->id, kCourage + int(day)) % 31) / 100;
        const bool hasPlayer = std::ranges::count(playersLegions, legion->id) > 0;
        if (const Prize* const prize = choose(prizes, legion->id, hope, hasPlayer, chosen))
            chosen.push_back({legion->id, prize->city});
    }
    return chosen;
}

} // namespace practice
