// The sieges of the evening. From noon to eight legions sign up for a city, two at most; the first storms it
// at a quarter past eight and the second twenty minutes later. Whoever wins holds the city, gives up the one
// that he held before, and levies its silver. Where a player stands among them the battle is fought out; all
// others cost no more than a look at the dice.
#include "practice/battles.h"
#include "practice/conquests.h"
#include "practice/messages.h"

#include <optional>

namespace practice {

namespace {

constexpr int kWinter = 3, kChief = 1; // seasons; offices of a legion that may sign it up, and 0
constexpr int64_t kNoonOfDay = 12 * kHour, kEvening = 20 * kHour, kMinute = 60;
constexpr struct {
    int64_t gather, fight;
} kBattles[] = {{kEvening, kEvening + 15 * kMinute}, {kEvening + 20 * kMinute, kEvening + 35 * kMinute}};
constexpr int kTeam = 50, kSiegeReport = 3, kSiegeNews = 300, kLines = 5, kMostWins = 3;
constexpr int kMostBoosts = 30, kBoostGold = 10, kBoostsAWin = 5;
constexpr int kLegionLevel = 10; // that dares to storm a city
constexpr const char* kBoosts[] = {"aa", "da", "wa"};

struct Hour {
    int64_t day, second; // days since 1970 and seconds of the day, as players see them
};

Hour hourOf(const World& world, int64_t time) {
    const int64_t shown = time + world.clock.zone();
    return {shown / kDay, shown % kDay};
}

Hour hourOf(const World& world) {
    return hourOf(world, world.now());
}

int seasonOf(const World& world, const Hour& at) { // a day each, from the hour at which the server opened
    const int64_t time = at.day * kDay + at.second - world.clock.zone();
    return int(std::max<int64_t>(0, time - world.document["opened"].asInt64()) / kDay % 4);
}

const Json::Value* cityRow(World& world, int city) {
    for (const Json::Value& row : world.table("seige")) {
        if (row["id"] == city) return &row;
    }
    return nullptr;
}

// A city's {"ol": the legion that holds it, 0 for the garrison, "signed": {"day", "by"}: whom players signed
// up, "tonight": {"day", "by"}: who storms it, "team": players who stand there}.
Json::Value& siegeOf(World& world, int city) {
    return world.document["realm"]["sieges"][std::to_string(city)];
}

std::vector<int> listOf(const Json::Value& legions, int64_t day) {
    std::vector<int> list;
    if (legions["day"] != Json::Int64(day)) return list;
    for (const Json::Value& legion : legions["by"]) list.push_back(legion.asInt());
    return list;
}

void keepList(Json::Value& legions, int64_t day, const std::vector<int>& list) {
    legions["day"] = Json::Int64(day);
    legions["by"] = Json::arrayValue;
    for (const int legion : list) legions["by"].append(legion);
}

// For which city players have signed their legion up; -1 for none.
int targetOf(World& world, int legion, int64_t day) {
    for (const Json::Value& row : world.table("seige")) {
        const int city = row["id"].asInt();
        const std::vector<int> by = listOf(siegeOf(world, city)["signed"], day);
        if (std::ranges::find(by, legion) != by.end()) return city;
    }
    return -1;
}

// Players' legions, and those of lords who have decided by then. At eight it is settled.
std::vector<int> attackersOf(World& world, int city, const Hour& at, const std::vector<Campaign>& plans) {
    const Json::Value& siege = siegeOf(world, city);
    if (siege["tonight"]["day"] == Json::Int64(at.day)) return listOf(siege["tonight"], at.day);
    std::vector<int> attackers = listOf(siege["signed"], at.day);
    for (const Campaign& plan : plans) {
        const int64_t decided = kNoonOfDay + luckOf(plan.legion, int(at.day)) % (8 * kHour);
        if (plan.city == city && attackers.size() < 2 && at.second >= decided &&
            seasonOf(world, {at.day, decided}) != kWinter && targetOf(world, plan.legion, at.day) < 0)
            attackers.push_back(plan.legion);
    }
    return attackers;
}

std::vector<int> attackersOf(World& world, int city, const Hour& at) {
    return attackersOf(world, city, at, chooseCities(world, world.realm.legions(), at.day));
}

std::string nameOf(World& world, int legion) {
    const Legion* const found = world.realm.findLegion(legion);
    return found ? found->name : "";
}

int64_t timeOf(const World& world, const Hour& at) {
    return at.day * kDay + at.second - world.clock.zone();
}

void decide(World& world, int city, int legion, bool isWon, int64_t time, const std::string& report) {
    world.chronicle.note(
        {Event::City, time, legion, siegeOf(world, city)["ol"].asInt(), isWon, {city}, report});
    if (!isWon) return;
    for (const Json::Value& row : world.table("seige")) {
        Json::Value& holder = siegeOf(world, row["id"].asInt())["ol"];
        if (holder == legion) holder = 0;
    }
    siegeOf(world, city)["ol"] = legion;
}

// The battle that gathers now; -1 for none.
int battleOf(const Hour& now) {
    for (int battle = 0; battle < 2; ++battle) {
        if (now.second >= kBattles[battle].gather && now.second < kBattles[battle].fight) return battle;
    }
    return -1;
}

// Who stands on a side: players who have joined, and lords, who come one by one.
struct Fighter {
    int id;
    std::string name;
    int boosts = 0;
};

int boostsOf(const Json::Value& player) {
    int all = 0;
    for (const char* kind : kBoosts) all += player[kind].asInt();
    return all;
}

std::vector<Fighter> teamOf(World& world, int city, int legion, const Hour& now, int battle) {
    std::vector<Fighter> team;
    for (const Json::Value& player : siegeOf(world, city)["team"]) {
        if (player["legion"] == legion && player["battle"] == battle)
            team.push_back({player["pi"].asInt(), player["na"].asString(), boostsOf(player)});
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

// What the evening knows of him: it stays when he leaves, so that he keeps what he has paid for.
Json::Value* findFighter(World& world, int city, int player) {
    for (Json::Value& fighter : siegeOf(world, city)["team"]) {
        if (fighter["pi"] == player) return &fighter;
    }
    return nullptr;
}

void leaveTeams(Player& p) {
    for (const Json::Value& row : p.table("seige")) {
        if (Json::Value* const fighter = findFighter(p.world, row["id"].asInt(), p["pi"]))
            (*fighter)["battle"] = -1;
    }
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
        int attack = fighter.boosts, defence = fighter.boosts, wins = 0;
        if (world.realm.find(fighter.id)) {
            armies.push_back(world.realm.armyOf(fighter.id));
        } else {
            Player player(world, fighter.id);
            fillTroops(player);
            armies.push_back(armyOf(player));
            const Json::Value& own = *findFighter(world, city, fighter.id);
            attack = own["aa"].asInt();
            defence = own["da"].asInt();
            wins = own["wa"].asInt() / kBoostsAWin;
        }
        boost(armies.back(), attack, defence);
        armies.back()["bn"] = fighter.boosts;
        armies.back()["mw"] = kMostWins + wins;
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

void fightOut(World& world, int city, int battle, const Hour& at, int attacker) {
    const Json::Value& row = *cityRow(world, city);
    const int holder = siegeOf(world, city)["ol"].asInt();
    const std::vector<Fighter> teams[] = {teamOf(world, city, attacker, at, battle),
                                          teamOf(world, city, holder, at, battle)};
    const TeamBattle fought =
        teamFight(world, {nameOf(world, attacker), armiesOf(world, city, teams[0]), kMostWins},
                  {holder ? nameOf(world, holder) : row["npcCropsName"].asString(),
                   holder ? armiesOf(world, city, teams[1]) : garrisonOf(world, row), kMostWins},
                  kLines, kSiegeReport);
    const std::string report = world.publish("k", fought.report);
    decide(world, city, attacker, fought.isWon, timeOf(world, at), report);
    for (Json::ArrayIndex side = 0; side < 2; ++side) {
        for (Json::ArrayIndex i = 0; i < teams[side].size(); ++i) {
            if (world.realm.find(teams[side][i].id)) continue;
            Player player(world, teams[side][i].id);
            announce(player, report, kSiegeNews);
            player.gain(kMerit, fought.report["ai"][side][i]["rd"].asInt());
        }
    }
}

void storm(World& world, int city, int battle, const Hour& at, const std::vector<Legion>& legions) {
    const std::vector<int> attackers = attackersOf(world, city, at, {});
    if (size_t(battle) >= attackers.size()) return;
    const Json::Value& team = siegeOf(world, city)["team"];
    const bool isWatched = std::any_of(team.begin(), team.end(),
                                       [&](const Json::Value& player) { return player["battle"] == battle; });
    const int attacker = attackers[size_t(battle)];
    if (isWatched) return fightOut(world, city, battle, {at.day, at.second - 1}, attacker);

    // The stronger side wins, unless luck has other plans.
    const auto own = std::ranges::find(legions, attacker, &Legion::id);
    const int64_t luck = 85 + luckOf(city, int(at.day) * 2 + battle) % 31;
    const bool isWon = own != legions.end() && own->force * luck / 100 > defenceOf(world, legions, city);
    decide(world, city, attacker, isWon, timeOf(world, at), "");
}

// Whoever joined his legion less than six hours before its latest evening has no part in what it holds.
bool isNewcomer(const Player& p, const Hour& now) {
    const int64_t latest = timeOf(p.world, {now.day - (now.second < kEvening), kEvening});
    return p.state["legionSince"].asInt64() + 6 * kHour > latest;
}

Json::Value cityOf(Player& p, int city) {
    World& world = p.world;
    const Json::Value& siege = siegeOf(world, city);
    const Hour now = hourOf(world);
    const bool isOver = now.second >= kBattles[1].fight; // nobody stands before the walls any more
    const std::vector<int> attackers = isOver ? std::vector<int>() : attackersOf(world, city, now);
    Json::Value shown;
    shown["rid"] = city;
    shown["ol"] = nameOf(world, siege["ol"].asInt());
    for (size_t i = 0; i < 2; ++i) {
        const Legion* const legion = i < attackers.size() ? world.realm.findLegion(attackers[i]) : nullptr;
        shown["an"].append(legion ? legion->name : "");
        shown["al"].append(legion ? legion->level : -1);
    }
    const bool isHolder = p["legionId"] > 0 && siege["ol"] == p["legionId"];
    shown["tm"] = !isHolder ? 0 : isNewcomer(p, now) ? -1 : 1;
    shown["tn"] = isHolder && !p.state["siegeLevied"].asBool() ? 1 : 0;
    shown["has"] = false;
    shown["apn"] = Json::arrayValue;
    return shown;
}

} // namespace

// What has happened since somebody looked last, hour by hour and in all cities, so that it never matters who
// looks or when: at eight it is settled who storms, then come the two battles.
void passSieges(World& world) {
    constexpr int64_t kHours[] = {kEvening, kBattles[0].fight, kBattles[1].fight};
    constexpr int kBefore = 20; // evenings, so that cities have masters when the server opens
    const Hour now = hourOf(world);
    const int64_t due =
        now.day * 3 + std::ranges::count_if(kHours, [&](int64_t h) { return h <= now.second; });
    Json::Value& passed = world.document["realm"]["siegeHours"];
    int64_t next = passed.asInt64();
    if (passed.isNull()) next = 3 * (hourOf(world, world.document["opened"].asInt64()).day - kBefore);
    if (next >= due) return;
    passed = Json::Int64(due);
    std::optional<Realm> then; // the legions as they are on that day
    for (; next < due; ++next) {
        const Hour at{next / 3, kHours[next % 3]};
        const int battle = int(next % 3) - 1;
        if (battle < 0 || !then) then.emplace(world, timeOf(world, at));
        const std::vector<Legion>& legions = then->legions();
        std::vector<Campaign> plans;
        if (battle < 0) plans = chooseCities(world, legions, at.day);
        for (const Json::Value& row : world.table("seige")) {
            const int city = row["id"].asInt();
            if (battle < 0) {
                siegeOf(world, city)["team"] = Json::arrayValue;
                keepList(siegeOf(world, city)["tonight"], at.day, attackersOf(world, city, at, plans));
            } else {
                storm(world, city, battle, at, legions);
            }
        }
    }
}

Json::Value siegeFlags(World& world) {
    Json::Value flags = Json::arrayValue;
    for (const Json::Value& row : world.table("seige"))
        flags.append(firstLetter(nameOf(world, siegeOf(world, row["id"].asInt())["ol"].asInt())));
    return flags;
}

void addSieges(Messages& m) {
    m.on(2800, [](Player& p, int city) -> Reply {
        passSieges(p.world);
        if (city < 0) city = int(hourOf(p.world).day % p.table("seige").size()); // the siege of the day
        if (!cityRow(p.world, city)) return -1;
        return {0, cityOf(p, city)};
    });

    m.on(2801, [](Player& p, int city, bool givesUp) -> Reply { // sign the legion up
        World& world = p.world;
        passSieges(world);
        const Json::Value* const row = cityRow(world, city);
        const Legion* const legion = world.realm.findLegion(p["legionId"]);
        const Hour now = hourOf(world);
        if (!legion) return 1;
        if (!row || p.state["legion"]["si"]["lo"].asInt() > kChief || legion->level < kLegionLevel ||
            p["gs"] < (*row)["needGameStep"].asInt() || seasonOf(world, now) == kWinter ||
            now.second < kNoonOfDay || now.second >= kEvening)
            return -1;
        const std::vector<int> attackers = attackersOf(world, city, now);
        if (siegeOf(world, city)["ol"] == legion->id) return 8;
        if (std::ranges::find(attackers, legion->id) != attackers.end()) return 3;
        if (targetOf(world, legion->id, now.day) >= 0) return 4;
        if (attackers.size() >= 2) return 7;
        for (const Json::Value& other : world.table("seige")) {
            if (siegeOf(world, other["id"].asInt())["ol"] == legion->id && !givesUp) return 9;
        }
        std::vector<int> by = listOf(siegeOf(world, city)["signed"], now.day);
        by.push_back(legion->id);
        keepList(siegeOf(world, city)["signed"], now.day, by);
        return 0;
    });

    m.on(2802, [](Player& p, int city) -> Reply { // join the team
        World& world = p.world;
        passSieges(world);
        const Hour now = hourOf(world);
        const int battle = battleOf(now);
        if (!cityRow(world, city) || p["legionId"] <= 0) return -1;
        if (battle < 0) return 2;
        const std::vector<int> attackers = attackersOf(world, city, now);
        const bool isHolder = siegeOf(world, city)["ol"] == p["legionId"];
        if (size_t(battle) >= attackers.size() || (!isHolder && attackers[size_t(battle)] != p["legionId"]))
            return -1;
        if (armyOf(p)["trd"].empty()) return -1;
        if (p.state["legionSince"].asInt64() + 2 * kHour > p.now) return 4;
        leaveTeams(p); // nobody stands in two places
        if (teamOf(world, city, p["legionId"], now, battle).size() >= size_t(kTeam)) return 3;
        Json::Value* fighter = findFighter(world, city, p["pi"]);
        if (!fighter) {
            fighter = &siegeOf(world, city)["team"].append({});
            (*fighter)["pi"] = p["pi"];
            for (const char* kind : kBoosts) (*fighter)[kind] = 0;
        }
        (*fighter)["na"] = p.info["nn"];
        (*fighter)["legion"] = p["legionId"];
        (*fighter)["battle"] = battle;
        return 0;
    });

    m.on(2803, [](Player& p, int city) -> Reply {
        if (!cityRow(p.world, city)) return -1;
        leaveTeams(p);
        return 0;
    });

    const auto boosts = [](Player& p, int city) {
        Json::Value shown;
        const Json::Value* const fighter =
            cityRow(p.world, city) ? findFighter(p.world, city, p["pi"]) : nullptr;
        for (const char* kind : kBoosts) shown[kind] = fighter ? (*fighter)[kind] : 0;
        return shown;
    };
    m.on(2804, [boosts](Player& p, int city) -> Reply { return {0, boosts(p, city)}; });

    m.on(2805, [boosts](Player& p, int city, bool byGold) -> Reply {
        Json::Value* const fighter = cityRow(p.world, city) ? findFighter(p.world, city, p["pi"]) : nullptr;
        const int battle = battleOf(hourOf(p.world));
        if (!fighter || battle < 0 || (*fighter)["battle"] != battle || boostsOf(*fighter) >= kMostBoosts ||
            !p.pay(byGold ? kGold : kMerit, byGold ? kBoostGold : 3 * p.level() + 100))
            return -1;
        const int kind = byGold || p.chance(60) ? p.world.random(0, 2) : -1;
        if (kind >= 0) (*fighter)[kBoosts[kind]] = (*fighter)[kBoosts[kind]].asInt() + 1;
        p.push(12804, {0, boosts(p, city)});
        return {0, kind};
    });

    m.on(2806, [](Player& p, int city) -> Reply {
        World& world = p.world;
        passSieges(world);
        const Json::Value* const row = cityRow(world, city);
        const Hour now = hourOf(world);
        if (!row) return -1;
        const int battle = now.second < kBattles[1].gather ? 0 : 1;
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
        passSieges(p.world);
        const Json::Value* const row = cityRow(p.world, city);
        const Hour now = hourOf(p.world);
        if (!row) return -1;
        if (p["legionId"] <= 0 || siegeOf(p.world, city)["ol"] != p["legionId"] ||
            p.state["siegeLevied"].asBool() || isNewcomer(p, now) ||
            (now.second >= kEvening && now.second < kEvening + 36 * kMinute))
            return 1;
        p.state["siegeLevied"] = true;
        return {0, p.gain(kSilver, (*row)["output"].asInt())};
    });
}

} // namespace practice
