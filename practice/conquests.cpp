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

} // namespace

int64_t defenceOf(World& world, const std::vector<Legion>& legions, int city) {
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

std::vector<Campaign> chooseCities(World& world, const std::vector<Legion>& legions, int64_t day) {
    std::vector<const Legion*> order; // each day others are first
    for (const Legion& legion : legions) {
        if (legion.level >= legion::kStorms && world.realm.find(Legions(world).leaderOf(legion.id)))
            order.push_back(&legion);
    }
    std::ranges::sort(order, {}, [day](const Legion* legion) { return luckOf(legion->id, int(day)); });

    struct Prize {
        int city, holder, silver;
        int64_t defence;
    };
    std::vector<Prize> prizes;
    for (const Json::Value& row : world.table("seige")) {
        const int city = row["id"].asInt();
        prizes.push_back(
            {city, holderOf(world, city), row["output"].asInt(), defenceOf(world, legions, city)});
    }
    std::ranges::sort(prizes, std::greater(), &Prize::silver);

    std::vector<Campaign> chosen;
    for (const Legion* const legion : order) {
        const int64_t hope = legion->force * (75 + luckOf(legion->id, kCourage + int(day)) % 31) / 100;
        const auto own = std::ranges::find(prizes, legion->id, &Prize::holder);
        const auto isFree = [&](const Prize& prize, int rivals) {
            return std::ranges::count(chosen, prize.city, &Campaign::city) <= rivals;
        };
        auto best = own;
        for (int rivals = 0; rivals < 2 && best == own; ++rivals) { // better without one at the gates
            best = std::find_if(prizes.begin(), own, [&](const Prize& prize) {
                return prize.defence < hope && isFree(prize, rivals);
            });
        }
        if (best == prizes.end()) { // they have nothing to lose, and try the poorest
            const auto last = std::find_if(prizes.rbegin(), prizes.rend(),
                                           [&](const Prize& prize) { return isFree(prize, 1); });
            if (last != prizes.rend()) best = std::prev(last.base());
        }
        if (best != own) chosen.push_back({legion->id, best->city});
    }
    return chosen;
}

} // namespace practice
