// The campaign: its maps, and the armies that wait on them.
#include "practice/battles.h"
#include "practice/gear.h"
#include "practice/messages.h"

#include <cmath>

namespace practice {

namespace {

constexpr int kCampaign = 50; // the cooldown
constexpr int kLegion = 3;    // an army for teams

Json::Value& mapOf(Player& p, int map) {
    for (Json::Value& known : p.state["campaign"]) {
        if (known["mid"] == map) return known;
    }
    Json::Value untouched;
    untouched["mid"] = map;
    untouched["dai"] = Json::arrayValue;
    return p.state["campaign"].append(untouched);
}

const Json::Value* findArmy(const Json::Value& list, int id) {
    for (const Json::Value& army : list) {
        if (army["id"] == id) return &army;
    }
    return nullptr;
}

// Who marches with the leader: the further the way, the more there are, the better, and in fuller ranks.
Json::Value armyOnTheWay(World& world, const Json::Value& row) {
    const int level = row["lev"].asInt(), count = std::min(9, 1 + level / 4 + row["type"].asInt());
    std::vector<int> possible;
    for (int id = 1; !world.table("gen_" + std::to_string(id)).isNull(); ++id) {
        if (world.table("gen_" + std::to_string(id))["Lever"].asInt() <= 2 + level / 25)
            possible.push_back(id);
    }
    std::vector<int> heroes = {row["leaderGeneralRawId"].asInt()};
    for (int i = 1; i < count; ++i)
        heroes.push_back(possible[size_t(row["id"].asInt() + 3 * i) % possible.size()]);
    return armyOf(world, row["nam"].asString(), level, heroes, std::min(100, 25 + 5 * level));
}

// Soldiers from the barracks fill the gaps that the last battle has left. Whether all are full again.
bool fillTroops(Player& p) {
    Json::Value army = armyOf(p);
    bool isFull = true;
    for (Json::Value& troop : army["trd"]) {
        const int wanted = troop["smn"].asInt() - troop["scn"].asInt();
        const int found = std::min(wanted, p[kSoldiers]);
        p.pay(kSoldiers, found);
        troop["scn"] = troop["scn"].asInt() + found;
        isFull &= found == wanted;
    }
    keepSoldiers(p, army);
    return isFull;
}

// What an army leaves behind, now and then; 0 for nothing.
int takeSpoils(Player& p, const Json::Value& army) {
    const int item = army["dropItemId"].asInt();
    const bool isFound = item > 0 && p.world.random(1, 1000) <= army["dropRate"].asDouble() * 1000;
    return isFound && addItem(p, item) >= 0 ? item : 0;
}

// An army of one's own size brings most; one that is far beneath brings little.
int meritFor(int level, const Json::Value& army) {
    const int ahead = level - army["lev"].asInt();
    const double merit = army["rewardJunGong"].asInt();
    if (ahead > 18) return int(merit);
    if (ahead > 12) return int(merit * (10 - 0.5 * ahead));
    if (ahead > 0) return int(merit * 5);
    return int(merit * std::min(10.0, 5 - 0.25 * ahead));
}

// What a victory opens is told by the game step. Clients follow the same steps.
void advance(Player& p, int map, int army, bool isLast) {
    constexpr struct {
        int army, step;
    } kSteps[] = {{1001, 100}, {1002, 200}, {1003, 250}, {1004, 260},  {1008, 300},  {1009, 400},
                  {1014, 550}, {1015, 600}, {1019, 999}, {3004, 2900}, {3019, 3010}, {4017, 3200}};
    int step = isLast ? 1000 * (map + 1) : 0;
    for (const auto& known : kSteps) {
        if (known.army == army) step = std::max(step, known.step);
    }
    p.info["gs"] = std::max(p["gs"], step);
}

} // namespace

void addCampaign(Messages& m) {
    m.on(600, [](Player& p, int map) -> Reply {
        if (p.table("wm_" + std::to_string(map)).isNull()) return -1;
        return {map, mapOf(p, map)};
    });

    // The last argument: he wants to be asked before his troops march out with gaps.
    m.on(601, [](Player& p, int map, int id, bool, bool isCareful) -> Reply {
        const Json::Value& row = p.table("wm_" + std::to_string(map));
        const Json::Value* const army = findArmy(row["armyDatas"], id);
        if (!army || (*army)["type"] == kLegion) return -1;
        Json::Value& beaten = mapOf(p, map)["dai"];
        const int last = beaten.empty() ? 1000 * (map + 1) : beaten[beaten.size() - 1]["id"].asInt();
        if (map > p["gs"] / 1000 || last < (*army)["attackableKeyArmyId"].asInt()) return 1;
        if (p.isBlocked(kCampaign)) return 2;
        if (armyOf(p)["trd"].empty()) return 5;
        const bool isFull = fillTroops(p);
        if (!countSoldiers(armyOf(p))) return 6;
        if (isCareful && !isFull) return 7;
        if (!p.pay(kOrders, 1)) return 3;
        p.wait(kCampaign, p.cooldownRow(kCampaign)["baseCostTime"].asInt());

        Battle battle = fight(p.world, armyOf(p), armyOnTheWay(p.world, *army));
        keepSoldiers(p, battle.armies[0]);
        battle.report["tp"] = 0;
        battle.report["bid"] = map % 4;
        if (battle.grade > 0) {
            battle.report["jg"] = p.gain(kMerit, meritFor(p.level(), *army));
            battle.report["di"] = takeSpoils(p, *army);
            const bool isNew = !findArmy(beaten, id);
            Json::Value entry;
            entry["id"] = id;
            entry["sl"] = battle.grade;
            if (isNew) beaten.append(entry);
            advance(p, map, id, id == row["completeKeyArmyId"].asInt());
            p.push(10604, {map, id, entry, isNew ? 0 : 1});
        }
        announce(p, p.world.publish("t", battle.report), 0);
        return 0;
    });
}

} // namespace practice
