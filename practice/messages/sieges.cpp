// The sieges of the evening. From noon to eight legions sign up for a city, two at most; the first storms it
// at a quarter past eight and the second twenty minutes later. Whoever wins holds the city and levies its
// silver. Where a player stands among them the battle is fought out; all others are settled when somebody
// asks.
#include "practice/battles.h"
#include "practice/messages.h"

#include <set>

namespace practice {

namespace {

constexpr int kWinter = 3, kChief = 1; // seasons; offices of a legion that may sign it up, and 0
constexpr int64_t kNoonOfDay = 12 * kHour, kEvening = 20 * kHour, kMinute = 60;
constexpr struct {
    int64_t gather, fight;
} kBattles[] = {{kEvening, kEvening + 15 * kMinute}, {kEvening + 20 * kMinute, kEvening + 35 * kMinute}};
constexpr int kTeam = 50, kTeamBattle = 300, kLines = 5, kMostWins = 3;
constexpr int kMostBoosts = 30, kBoostGold = 10;

struct Hour {
    int64_t day, second; // days since 1970 and seconds of the day, as players see them
};

Hour hourOf(const World& world) {
    const int64_t shown = world.now() + world.clock.zone();
    return {shown / kDay, shown % kDay};
}

int seasonOf(const World& world, int64_t day) {
    const int64_t opened = (world.document["opened"].asInt64() + world.clock.zone()) / kDay;
    return int(std::max<int64_t>(0, day - opened) % 4);
}

const Json::Value* cityRow(World& world, int city) {
    for (const Json::Value& row : world.table("seige")) {
        if (row["id"] == city) return &row;
    }
    return nullptr;
}

Json::Value& siegeOf(World& world, int city) {
    return world.document["realm"]["sieges"][std::to_string(city)];
}

// Who signed up for a day's sieges: players' legions, and those of lords who had the same idea by then.
std::vector<int> attackersOf(World& world, int city, const Hour& at) {
    std::vector<int> attackers;
    const Json::Value& siege = siegeOf(world, city);
    if (siege["signed"]["day"] == Json::Int64(at.day)) {
        for (const Json::Value& legion : siege["signed"]["by"]) attackers.push_back(legion.asInt());
    }
    if (seasonOf(world, at.day) == kWinter) return attackers;
    const auto& legions = world.realm.legions();
    for (int turn = 0; turn < 2 && attackers.size() < 2; ++turn) {
        // A legion storms one city a day: the day deals them out.
        const uint32_t luck = luckOf(int(at.day), 500 + turn);
        const Legion& legion = legions[(luck + uint32_t(city) * 5) % legions.size()];
        const int64_t decided = kNoonOfDay + luckOf(city, int(at.day) + turn) % (8 * kHour);
        const bool isFree = std::ranges::find(attackers, legion.id) == attackers.end();
        if (isFree && legion.level >= 10 && at.second >= decided && legion.id != siege["ol"].asInt())
            attackers.push_back(legion.id);
    }
    return attackers;
}

// Battles that nobody watched: the stronger side wins, unless luck has other plans.
void settleSiege(World& world, int city) {
    const Hour now = hourOf(world);
    Json::Value& siege = siegeOf(world, city);
    constexpr int64_t kLongAgo = 20;
    int64_t day = std::max(siege["day"].asInt64(), now.day - kLongAgo);
    int battle = siege["day"].asInt64() == day ? siege["battle"].asInt() : 0; // the next to be settled
    for (; day <= now.day; ++day, battle = 0) {
        for (; battle < 2; ++battle) {
            if (day == now.day && now.second < kBattles[battle].fight) break;
            const std::vector<int> attackers = attackersOf(world, city, {day, kBattles[0].gather});
            if (size_t(battle) >= attackers.size()) continue;
            const Legion* const attacker = world.realm.findLegion(attackers[size_t(battle)]);
            const Legion* const holder = world.realm.findLegion(siege["ol"].asInt());
            const int garrison = (*cityRow(world, city))["needGameStep"].asInt() / 250;
            const int luck = int(luckOf(city, int(day) * 2 + battle) % 11) - 5;
            if (attacker && attacker->level + luck > (holder ? holder->level : garrison))
                siege["ol"] = attacker->id;
        }
        if (day == now.day) break;
    }
    siege["day"] = Json::Int64(now.day);
    siege["battle"] = battle;
}

// The battle that gathers or is being fought now; -1 for none.
int battleOf(const Hour& now) {
    for (int battle = 0; battle < 2; ++battle) {
        if (now.second >= kBattles[battle].gather && now.second < kBattles[battle].fight) return battle;
    }
    return -1;
}

std::string nameOf(World& world, int legion) {
    const Legion* const found = world.realm.findLegion(legion);
    return found ? found->name : "";
}

// Who stands on a side: players who have joined, and lords, who come one by one.
struct Fighter {
    int id;
    std::string name;
    int boosts = 0;
};
std::vector<Fighter> teamOf(World& world, int city, int legion, const Hour& now, int battle) {
    std::vector<Fighter> team;
    for (const Json::Value& player : siegeOf(world, city)["team"]) {
        if (player["legion"] != legion || player["day"] != Json::Int64(now.day) || player["battle"] != battle)
            continue;
        const int boosts = player["aa"].asInt() + player["da"].asInt() + player["wa"].asInt();
        team.push_back({player["pi"].asInt(), player["na"].asString(), boosts});
    }
    const Legion* const found = world.realm.findLegion(legion);
    const int64_t passed = now.second - kBattles[battle].gather;
    for (size_t i = 0; found && i < found->members.size() && team.size() < size_t(kTeam); ++i) {
        const int id = found->members[i];
        if (int64_t(luckOf(id, int(now.day) + battle) % 840) > passed) continue; // still on his way
        team.push_back({id, world.realm.find(id)->name, int(luckOf(id, battle) % 8)});
    }
    return team;
}

Json::Value* findFighter(Player& p, int city) {
    const Hour now = hourOf(p.world);
    for (Json::Value& fighter : siegeOf(p.world, city)["team"]) {
        if (fighter["pi"] == p["pi"] && fighter["day"] == Json::Int64(now.day)) return &fighter;
    }
    return nullptr;
}

void boost(Json::Value& army, double attack, double defence) {
    for (Json::Value& troop : army["trd"]) {
        for (const char* power : {"adm", "sdm", "gcl", "gcc", "gci"})
            troop[power] = int(troop[power].asInt() * (1 + attack / 100));
        for (const char* guard : {"phd", "skd", "std"})
            troop[guard] = int(troop[guard].asInt() * (1 + defence / 100));
    }
}

std::vector<Json::Value> armiesOf(World& world, int city, const std::vector<Fighter>& team) {
    std::vector<Json::Value> armies;
    for (const Fighter& fighter : team) {
        if (const Lord* const lord = world.realm.find(fighter.id)) {
            armies.push_back(world.realm.armyOf(lord->id));
            boost(armies.back(), fighter.boosts, fighter.boosts);
            continue;
        }
        Player player(world, fighter.id);
        fillTroops(player);
        armies.push_back(armyOf(player));
        if (const Json::Value* const own = findFighter(player, city))
            boost(armies.back(), (*own)["aa"].asInt(), (*own)["da"].asInt());
    }
    return armies;
}

// The garrison is the force of a campaign map.
std::vector<Json::Value> garrisonOf(World& world, const Json::Value& row) {
    constexpr int kForTeams = 3;
    std::vector<Json::Value> armies;
    const Json::Value& map = world.table("wm_" + std::to_string(row["npcCropsId"].asInt()));
    for (const Json::Value& army : map["armyDatas"]) {
        if (army["type"] != kForTeams && armies.size() < size_t(kTeam))
            armies.push_back(armyOnTheWay(world, army));
    }
    return armies;
}

void fightOut(World& world, int city, int battle, const Hour& now, const std::vector<int>& attackers) {
    const Json::Value& row = *cityRow(world, city);
    Json::Value& siege = siegeOf(world, city);
    const int attacker = attackers[size_t(battle)], holder = siege["ol"].asInt();
    const std::vector<Fighter> teams[] = {teamOf(world, city, attacker, now, battle),
                                          teamOf(world, city, holder, now, battle)};
    const Outcome outcome =
        teamFight(world, {nameOf(world, attacker), armiesOf(world, city, teams[0]), kMostWins},
                  {holder ? nameOf(world, holder) : row["npcCropsName"].asString(),
                   holder ? armiesOf(world, city, teams[1]) : garrisonOf(world, row), kMostWins},
                  kLines, kTeamBattle);
    if (outcome.grade > 0) siege["ol"] = attacker;
    siege["day"] = Json::Int64(now.day);
    siege["battle"] = battle + 1;
    for (const auto& team : teams) {
        for (const Fighter& fighter : team) {
            if (world.realm.find(fighter.id)) continue;
            Player player(world, fighter.id);
            announce(player, outcome.report, kTeamBattle);
            player.gain(kMerit, (player.level() + 20) * 5);
        }
    }
}

Json::Value cityOf(Player& p, int city) {
    World& world = p.world;
    settleSiege(world, city);
    const Json::Value& siege = siegeOf(world, city);
    const std::vector<int> attackers = attackersOf(world, city, hourOf(world));
    Json::Value shown;
    shown["rid"] = city;
    shown["ol"] = nameOf(world, siege["ol"].asInt());
    for (size_t i = 0; i < 2; ++i) {
        const Legion* const legion = i < attackers.size() ? world.realm.findLegion(attackers[i]) : nullptr;
        shown["an"].append(legion ? legion->name : "");
        shown["al"].append(legion ? legion->level : -1);
    }
    const bool isHolder = p["legionId"] > 0 && siege["ol"] == p["legionId"];
    shown["tm"] = isHolder ? 1 : 0;
    shown["tn"] = isHolder && !p.state["siegeLevied"].asBool() ? 1 : 0;
    shown["has"] = false;
    shown["apn"] = Json::arrayValue;
    return shown;
}

} // namespace

void passSieges(World& world) {
    const Hour now = hourOf(world);
    if (now.second < kBattles[0].fight || now.second > kBattles[1].fight + kHour) return;
    Json::Value& sieges = world.document["realm"]["sieges"];
    for (const std::string& name : sieges.getMemberNames()) {
        const int city = std::stoi(name);
        for (int battle = 0; battle < 2; ++battle) {
            const Json::Value& team = sieges[name]["team"];
            const bool isWatched = std::any_of(team.begin(), team.end(), [&](const Json::Value& player) {
                return player["day"] == Json::Int64(now.day) && player["battle"] == battle;
            });
            const bool isOver =
                sieges[name]["day"] == Json::Int64(now.day) && sieges[name]["battle"].asInt() > battle;
            if (!isWatched || isOver || now.second < kBattles[battle].fight) continue;
            const Hour then{now.day, kBattles[battle].fight - 1};
            fightOut(world, city, battle, then, attackersOf(world, city, then));
        }
    }
}

void addSieges(Messages& m) {
    m.on(2800, [](Player& p, int city) -> Reply {
        if (city < 0) city = int(hourOf(p.world).day % 10); // the siege of the day
        if (!cityRow(p.world, city)) return -1;
        return {0, cityOf(p, city)};
    });

    m.on(2801, [](Player& p, int city, bool givesUp) -> Reply { // sign the legion up
        World& world = p.world;
        const Json::Value* const row = cityRow(world, city);
        const Legion* const legion = world.realm.findLegion(p["legionId"]);
        const Hour now = hourOf(world);
        if (!legion) return 1;
        if (!row || p.state["legion"]["si"].get("lo", 9).asInt() > kChief || legion->level < 10 ||
            p["gs"] < (*row)["needGameStep"].asInt() || seasonOf(world, now.day) == kWinter ||
            now.second < kNoonOfDay || now.second >= kEvening)
            return -1;
        settleSiege(world, city);
        const std::vector<int> attackers = attackersOf(world, city, now);
        if (siegeOf(world, city)["ol"] == legion->id) return 8;
        if (std::ranges::find(attackers, legion->id) != attackers.end()) return 3;
        if (attackers.size() >= 2) return 7;
        for (const Json::Value& other : world.table("seige")) {
            const Json::Value& siege = siegeOf(world, other["id"].asInt());
            const Json::Value& by = siege["signed"]["by"];
            if (siege["signed"]["day"] == Json::Int64(now.day) &&
                std::find(by.begin(), by.end(), legion->id) != by.end())
                return 4;
            if (siege["ol"] == legion->id && !givesUp) return 9;
        }
        Json::Value& list = siegeOf(world, city)["signed"];
        if (list["day"] != Json::Int64(now.day)) list["by"] = Json::arrayValue;
        list["day"] = Json::Int64(now.day);
        list["by"].append(legion->id);
        return 0;
    });

    m.on(2802, [](Player& p, int city) -> Reply { // join the team
        World& world = p.world;
        const Hour now = hourOf(world);
        const int battle = battleOf(now);
        if (!cityRow(world, city) || p["legionId"] <= 0) return -1;
        if (battle < 0) return 2;
        settleSiege(world, city);
        const std::vector<int> attackers = attackersOf(world, city, now);
        const bool isHolder = siegeOf(world, city)["ol"] == p["legionId"];
        if (size_t(battle) >= attackers.size() || (!isHolder && attackers[size_t(battle)] != p["legionId"]))
            return -1;
        if (armyOf(p)["trd"].empty()) return -1;
        if (teamOf(world, city, p["legionId"], now, battle).size() >= size_t(kTeam)) return 3;
        if (Json::Value* const already = findFighter(p, city)) {
            (*already)["battle"] = battle;
            return 0;
        }
        Json::Value fighter;
        fighter["pi"] = p["pi"];
        fighter["na"] = p.info["nn"];
        fighter["legion"] = p["legionId"];
        fighter["day"] = Json::Int64(now.day);
        fighter["battle"] = battle;
        for (const char* kind : {"aa", "da", "wa"}) fighter[kind] = 0;
        siegeOf(world, city)["team"].append(fighter);
        return 0;
    });

    m.on(2803, [](Player& p, int city) -> Reply {
        if (!cityRow(p.world, city) || !findFighter(p, city)) return -1;
        Json::Value rest = Json::arrayValue;
        for (const Json::Value& fighter : siegeOf(p.world, city)["team"]) {
            if (fighter["pi"] != p["pi"]) rest.append(fighter);
        }
        siegeOf(p.world, city)["team"] = rest;
        return 0;
    });

    const auto boosts = [](Player& p, int city) {
        Json::Value shown;
        const Json::Value* const fighter = cityRow(p.world, city) ? findFighter(p, city) : nullptr;
        for (const char* kind : {"aa", "da", "wa"}) shown[kind] = fighter ? (*fighter)[kind] : 0;
        return shown;
    };
    m.on(2804, [boosts](Player& p, int city) -> Reply { return {0, boosts(p, city)}; });

    m.on(2805, [boosts](Player& p, int city, bool byGold) -> Reply {
        Json::Value* const fighter = cityRow(p.world, city) ? findFighter(p, city) : nullptr;
        if (!fighter) return -1;
        const int all = (*fighter)["aa"].asInt() + (*fighter)["da"].asInt() + (*fighter)["wa"].asInt();
        if (all >= kMostBoosts || !p.pay(byGold ? kGold : kMerit, byGold ? kBoostGold : 3 * p.level() + 100))
            return -1;
        constexpr const char* kKinds[] = {"aa", "da", "wa"};
        const int kind = byGold || p.chance(60) ? p.world.random(0, 2) : -1;
        if (kind >= 0) (*fighter)[kKinds[kind]] = (*fighter)[kKinds[kind]].asInt() + 1;
        p.push(12804, {0, boosts(p, city)});
        return {0, kind};
    });

    m.on(2806, [](Player& p, int city) -> Reply {
        World& world = p.world;
        const Json::Value* const row = cityRow(world, city);
        const Hour now = hourOf(world);
        if (!row) return -1;
        const Json::Value* const fighter = findFighter(p, city);
        const int battle = fighter ? (*fighter)["battle"].asInt() : std::max(0, battleOf(now));
        const std::vector<int> attackers = attackersOf(world, city, now);
        const int attacker = size_t(battle) < attackers.size() ? attackers[size_t(battle)] : 0;
        const int holder = siegeOf(world, city)["ol"].asInt();
        Json::Value shown;
        shown["rid"] = city;
        const auto side = [&](int legion, const char* name, const char* names, const char* counts,
                              const char* kingdom) {
            shown[name] = nameOf(world, legion);
            shown[names] = shown[counts] = Json::arrayValue;
            for (const Fighter& one : teamOf(world, city, legion, now, battle)) {
                shown[names].append(one.name);
                shown[counts].append(one.boosts);
            }
            shown[kingdom] = world.realm.findLegion(legion) ? world.realm.findLegion(legion)->kingdom : -1;
        };
        side(attacker, "aln", "an", "ab", "kfac");
        side(holder, "dln", "dn", "db", "kfdc");
        shown["nid"] = holder ? -1 : (*row)["npcCropsId"].asInt();
        return {0, shown};
    });

    m.on(2807, [](Player& p, int city) -> Reply { // the city's silver, once a day
        const Json::Value* const row = cityRow(p.world, city);
        const Hour now = hourOf(p.world);
        if (!row) return -1;
        settleSiege(p.world, city);
        if (p["legionId"] <= 0 || siegeOf(p.world, city)["ol"] != p["legionId"] ||
            p.state["siegeLevied"].asBool() ||
            (now.second >= kEvening && now.second < kEvening + 36 * kMinute))
            return 1;
        p.state["siegeLevied"] = true;
        return {0, p.gain(kSilver, (*row)["output"].asInt())};
    });
}

} // namespace practice
