#include "practice/battles.h"

#include "practice/gear.h"
#include "practice/goods.h"
#include "practice/heroes.h"
#include "rules/CityRules.h"
#include "rules/Messages.h"
#include "rules/battle/FightControl.h"
#include "rules/battle/Lands.h"
#include "rules/battle/Luck.h"
#include "rules/battle/Stratagems.h"
#include "rules/battle/TeamLines.h"

#include <climits>
#include <cmath>
#include <map>
#include <set>

namespace practice {

namespace {

// What sciences and gear add to a hero.
struct Strength {
    int attack, skillAttack, stratagemAttack, defence, skillDefence, stratagemDefence, soldiers;
};

// One who has just learned it leads soldiers of the same level.
Json::Value troopOf(World& world, int hero, int level, const Strength& strength) {
    const Json::Value& row = world.table("gen_" + std::to_string(hero));
    Json::Value troop;
    troop["gid"] = hero;
    troop["glv"] = troop["slv"] = level;
    troop["gcl"] = row["leadership"];
    troop["gcc"] = row["courage"];
    troop["gci"] = row["intelligence"];
    troop["smn"] = troop["scn"] =
        strength.soldiers + row["initalSoliderNum"].asInt() + row["growth"].asInt() * (level - 1);
    // Reports know one attack beside that of skills: the one with which a hero acts.
    const bool isScholar = stratagems::isScholar(world.fightTables.hero(hero).soldier);
    troop["adm"] = isScholar ? strength.stratagemAttack : strength.attack;
    troop["sdm"] = strength.skillAttack;
    troop["phd"] = strength.defence;
    troop["skd"] = strength.skillDefence;
    troop["std"] = strength.stratagemDefence;
    return troop;
}

Json::Value emptyArmy(World& world, const std::string& name, int level, int leader) {
    Json::Value army;
    army["idm"] = 0;
    army["nam"] = name;
    army["lev"] = level;
    army["hid"] = world.table("gen_" + std::to_string(leader))["headId"].asInt();
    army["trd"] = Json::arrayValue;
    // Many soft blows decide a battle: with a few hard ones luck would. The last one also says what
    // physicians heal, and troops that strike by stratagems make up for it (tools/tables/make_battle.py).
    army["pir"] = -0.55;
    army["kir"] = -0.6;
    army["sir"] = -0.75;
    return army;
}

// Before its next battle some of the fallen stand again, where there is a hospital.
void heal(Json::Value& army, const Json::Value& before) {
    for (Json::ArrayIndex i = 0; i < army["trd"].size(); ++i) {
        Json::Value& soldiers = army["trd"][i]["scn"];
        const int fallen = before["trd"][i]["scn"].asInt() - soldiers.asInt();
        soldiers = soldiers.asInt() + int(army["healed"].asDouble() * fallen);
    }
}

// An army loses no more than it had, whatever its physicians did.
int lostBy(const FightArmy& army) {
    return int(std::clamp<int64_t>(army.initialSoldiers - army.getAliveSoilderNum(), 0, INT_MAX));
}

// How well it went for the attacker: up to 1 he has only felled such a part of them, above it the rest of his
// own men came home.
using Try = std::pair<double, Battle>;

Try fightOnce(World& world, const Json::Value& attacker, const Json::Value& defender, bool isTutorial,
              uint32_t fate, int attempt) {
    constexpr int kNumbers = 60;
    Battle battle = {.report = {}, .armies = {attacker, defender}, .grade = 0};
    Json::Value& report = battle.report;
    report["aad"] = attacker;
    report["dad"] = defender;
    for (int i = 0; i < kNumbers; ++i)
        report["rs"].append(fate ? int(luckOf(int(fate), kNumbers * attempt + i) >> 1)
                                 : world.random(0, INT_MAX));

    FightDuel duel;
    duel.init(report, world.fightTables);
    FightControl control(world.fightTables);
    control.setShowFight(isTutorial);
    control.loadData(duel);
    control.replay();
    const auto& armies = control.duelData().armies;
    report["al"] = duel.lost[0] = lostBy(armies[0]);
    report["dl"] = duel.lost[1] = lostBy(armies[1]);
    battle.grade = duel.getGrade();

    for (size_t side = 0; side < 2; ++side) {
        for (Json::Value& troop : battle.armies[side]["trd"]) {
            for (const FightTroop& left : armies[side].troops) {
                if (troop["fid"] == left.fid) troop["scn"] = left.soldiers;
            }
        }
    }
    const auto getLost = [&](size_t side) {
        return double(duel.lost[side]) / double(std::max<int64_t>(1, duel.armies[side].initialSoldiers));
    };
    return {armies[1].isDieAll() ? 2 - getLost(0) : getLost(1), std::move(battle)};
}

} // namespace

Battle fight(World& world, const Json::Value& attacker, const Json::Value& defender, bool isTutorial,
             uint32_t fate) {
    if (isTutorial) return fightOnce(world, attacker, defender, true, fate, 0).second;
    std::vector<Try> tries;
    for (int attempt = 0; attempt < luck::kTries; ++attempt)
        tries.push_back(fightOnce(world, attacker, defender, false, fate, attempt));
    const auto middle = tries.begin() + luck::kTries / 2;
    std::ranges::nth_element(tries, middle, {}, &Try::first);
    return std::move(middle->second);
}

Json::Value troopOf(Player& player, const Json::Value& hero) {
    using Define = ModelEquipmentDefine;
    const Json::Value& state = player.state;
    const Attributes values = valuesOf(player.world, state["science"]["scl"], state["equip"]["el"], hero);
    const auto value = [&](size_t attribute) {
        return int(std::min<int64_t>(values[attribute], INT_MAX / 2));
    };
    const Strength strength = {.attack = value(Define::REFINE_ATT_NORMAL_DAM),
                               .skillAttack = value(Define::REFINE_ATT_SKILL_DAM),
                               .stratagemAttack = value(Define::REFINE_ATT_STG_DAM),
                               .defence = value(Define::REFINE_ATT_NORMAL_DEF),
                               .skillDefence = value(Define::REFINE_ATT_SKILL_DEF),
                               .stratagemDefence = value(Define::REFINE_ATT_STG_DEF),
                               .soldiers = value(Define::REFINE_ATT_SOLDIER_NUM)};
    Json::Value troop = troopOf(player.world, hero["rid"].asInt(), hero["glv"].asInt(), strength);
    troop["slv"] = hero["slv"];
    for (size_t rate = Define::REFINE_ATT_CRITICAL; rate < values.size(); ++rate)
        troop["rar"].append(Json::Int64(values[rate]));
    troop["scn"] = std::clamp(hero["scn"].asInt(), 0, troop["smn"].asInt());
    const char* const trained[] = {"gcl", "gcc", "gci"};
    for (Json::ArrayIndex i = 0; i < 3; ++i)
        troop[trained[i]] = troop[trained[i]].asInt() + hero["aa"].get(i, 0).asInt();
    return troop;
}

Json::Value armyOf(Player& player, int64_t then) {
    const Json::Value& formation = player.state["formation"];
    const Json::Value& places = formation["fl"].get(formation["df"].asUInt(), {});
    Json::Value army = emptyArmy(player.world, player.info["nn"].asString(), player.level(), -1);
    army["idm"] = player.info["pi"];
    army["hid"] = player.info["hi"];
    army["kid"] = player.info["kid"];
    const int64_t time = then ? then : player.now;
    army["dir"] = effectOf(player, "attack", time) / 100.0;
    army["drr"] = effectOf(player, "defence", time) / 100.0;
    for (Json::ArrayIndex place = 0; place < places.size(); ++place) {
        const Json::Value* const hero = player.findHero(places[place].asInt());
        if (hero) army["trd"].append(troopOf(player, *hero))["fid"] = int(place);
    }
    return army;
}

Json::Value armyOf(World& world, const std::string& name, int level, const std::vector<int>& heroes,
                   int percent) {
    // They have studied and wear what a lord of their level usually has, but the first ones are farmers.
    // From level 60 on there is a second science for each attribute, and the first levels come quickly.
    const double sciences = std::max(0, level - 5) + 1.2 * std::max(0, level - 65);
    const double gear = 0.6 * level * (1 + 0.013 * level) * std::clamp((level - 4) / 50.0, 0.0, 1.0);
    const auto both = [&](int science, int piece) { return int(science * sciences + piece * gear); };
    using Define = ModelEquipmentDefine;
    const auto& plain = Define::GROWTH[0]; // what each level adds to a piece
    const Strength strength = {.attack = both(10, plain[Define::WEAPOND_TYPE]),
                               .skillAttack = both(25, plain[Define::HORSE_TYPE]),
                               .stratagemAttack = both(12, plain[Define::BOOK_TYPE]),
                               .defence = both(7, plain[Define::ARMOR_TYPE]),
                               .skillDefence = both(18, plain[Define::MANTEAU_TYPE]),
                               .stratagemDefence = both(10, 0),
                               .soldiers = both(0, plain[Define::BING_FU_TYPE])};
    Json::Value army = emptyArmy(world, name, level, heroes.empty() ? -1 : heroes.front());
    for (size_t i = 0; i < std::min(heroes.size(), std::size(campaign::kPlaces)); ++i) {
        Json::Value& troop = army["trd"].append(troopOf(world, heroes[i], level, strength));
        troop["fid"] = campaign::kPlaces[i];
        troop["smn"] = troop["scn"] = troop["smn"].asInt() * percent / 100;
    }
    return army;
}

// Its row says who leads its troops, how many men they have together, how hard these strike, in percent of
// what is usual at their level, and how many times a captain's part of the men guards the commander.
Json::Value armyOnTheWay(World& world, const Json::Value& row) {
    std::vector<int> captains;
    for (const Json::Value& captain : row["captains"]) captains.push_back(captain.asInt());
    Json::Value army = armyOf(world, row["nam"].asString(), row["lev"].asInt(), captains, 100);
    if (row["type"].asInt() >= campaign::kCommander) army["hid"] = row["headId"]; // else his first captain's
    army["clo"] = int(clothOfChapter(row["id"].asInt() / 1000 - 1));
    army["dir"] = row["strike"].asInt() / 100.0 - 1;
    // Each leads his part of them, as he leads more or fewer elsewhere.
    for (Json::Value& troop : army["trd"]) {
        if (row.isMember("guard") && troop["gid"] == row["leaderGeneralRawId"])
            troop["smn"] = troop["smn"].asInt() * row["guard"].asInt();
    }
    int64_t places = 0, men = row["men"].asInt();
    for (const Json::Value& troop : army["trd"]) places += troop["smn"].asInt();
    for (Json::Value& troop : army["trd"]) {
        const int most = troop["smn"].asInt();
        const int64_t part = men * most / std::max<int64_t>(1, places);
        places -= most;
        men -= part;
        troop["smn"] = troop["scn"] = int(part);
    }
    return army;
}

Json::Value armyAgainst(Player& player, Json::Value own, const Json::Value& row) {
    if (!row.isMember("fears")) return own;
    const int building = row["fears"].asInt();
    const Fear fear = {building, player.building(building), row["lev"].asInt()};
    const auto [damage, reduction, skill] = fear.getGain();
    for (const auto& [ratio, more] : {std::pair{"dir", damage}, {"drr", reduction}, {"kir", skill}})
        own[ratio] = own[ratio].asDouble() + more;
    for (const int number : {fear.building, fear.level, fear.foes}) own["fea"].append(number);
    return own;
}

int64_t countSoldiers(const Json::Value& army) {
    int64_t soldiers = 0;
    for (const Json::Value& troop : army["trd"]) soldiers += troop["scn"].asInt();
    return soldiers;
}

void keepSoldiers(Player& player, const Json::Value& army) {
    int64_t before = 0, lost = 0;
    for (const Json::Value& troop : army["trd"]) {
        Json::Value* const hero = player.findHero(troop["gid"].asInt());
        if (!hero) continue;
        before += (*hero)["scn"].asInt();
        lost += std::max(0, (*hero)["scn"].asInt() - troop["scn"].asInt());
        (*hero)["scn"] = troop["scn"];
    }
    player.gain(kSoldiers, city::getSaved(lost, science(player, kSurgeons)));
    Json::Value& loyalty = player.state["tax"]["lo"];
    if (lost) loyalty = loyalty.asInt() + city::getLoyaltyFor(loyalty.asInt(), before, lost);
}

void bringHome(Player& attacker, Battle& battle) {
    const int levy = attacker.levy();
    keepSoldiers(attacker, battle.armies[0]);
    battle.report["lo"] = attacker.state["tax"]["lo"];
    battle.report["les"] = attacker.levy();
    battle.report["lec"] = attacker.levy() - levy;
}

// Soldiers from the barracks fill the gaps that the last battle has left.
Json::Value fullArmyOf(Player& p) {
    Json::Value army = armyOf(p);
    int waiting = p[kSoldiers];
    for (Json::Value& troop : army["trd"]) {
        const int found = std::min(troop["smn"].asInt() - troop["scn"].asInt(), waiting);
        waiting -= found;
        troop["scn"] = troop["scn"].asInt() + found;
    }
    return army;
}

// They do. Whether all are full again.
bool fillTroops(Player& p) {
    const Json::Value army = fullArmyOf(p);
    p.pay(kSoldiers, int(countSoldiers(army) - countSoldiers(armyOf(p))));
    keepSoldiers(p, army);
    return std::ranges::all_of(army["trd"], [](const auto& troop) { return troop["scn"] == troop["smn"]; });
}

March marchOut(Player& p, bool isCareful) {
    if (p.isBlocked(kCampaign)) return March::NeedsRest;
    if (armyOf(p)["trd"].empty()) return March::NoHeroes;
    const bool isFull = fillTroops(p);
    if (!countSoldiers(armyOf(p))) return March::NoSoldiers;
    if (isCareful && !isFull) return March::HasGaps;
    if (!p.pay(kOrders, 1)) return March::NoOrders;
    p.wait(kCampaign, p.cooldownRow(kCampaign)["baseCostTime"].asInt());
    return March::Ready;
}

void announce(Player& player, const std::string& report, int type) {
    player.push(messages.battleReport, {player.world.document["nextReport"], report, type});
    player.world.occupied[player["pi"]] = player.now;
}

int landOf(World& world, int kind, const Json::Value& defender) {
    if (kind == FightDuel::Farm) return lands::kHarvest;
    if (kind == FightDuel::Mine) return lands::kSilver;
    const int lord = defender["idm"].asInt();
    const Json::Value& city = world.table("ct_" + world.realm.record(lord)["cid"].asString());
    return lands::roundCity(city["land"].asString(), lord);
}

Outcome duel(World& world, int attacker, const Json::Value& defender, const Spoils& spoils, int kind) {
    Realm& realm = world.realm;
    Battle battle = fight(world, realm.armyOf(attacker), defender);
    if (realm.isPlayed(attacker)) {
        Player player(world, attacker);
        bringHome(player, battle);
    }
    realm.keepDefenders(defender, battle.armies[1]);
    Outcome outcome{.report = {}, .grade = battle.grade};
    battle.report["tp"] = kind;
    battle.report["bid"] = landOf(world, kind, defender);
    if (battle.grade > 0) {
        if (realm.pay(defender["idm"].asInt(), kSilver, spoils.silver))
            outcome.silver = realm.gain(attacker, kSilver, spoils.silver);
        battle.report["ww"] = realm.gain(attacker, kPrestige, spoils.prestige);
        battle.report["sl"] = outcome.silver;
        battle.report["fy"] = spoils.fieldYield;
    }
    outcome.report = world.publish(reports::kLords, battle.report);
    realm.announce(attacker, outcome.report, FightDuel::Lords);
    return outcome;
}

namespace {

using Armies = std::array<std::vector<Json::Value>, 2>; // the attackers, and the others

int winnerOf(const Battle& battle) { // whoever defends and cannot drive the attacker away has lost
    return countSoldiers(battle.armies[0]) > 0 ? 0 : 1;
}

// Until one side has nobody left; the armies are as they stand then. Each duel has a fate of its own, unless
// the first one is 0.
template <class Fought>
TeamLines fightDuels(World& world, Armies& armies, std::array<int, 2> mostWins, int lines, uint32_t fate,
                     const Fought& fought) {
    std::array<TeamLines::Roster, 2> rosters;
    for (const size_t side : {0, 1}) {
        for (const Json::Value& army : armies[side])
            rosters[side].push_back({.mostWins = army.get("mw", mostWins[side]).asInt()});
    }
    TeamLines duels(rosters, lines);
    while (duels.next()) {
        Json::Value& attacker = armies[0][duels.getFighter(0)];
        Json::Value& defender = armies[1][duels.getFighter(1)];
        Battle battle = fight(world, attacker, defender, false, fate ? fate++ : 0);
        fought(battle, duels);

        const int winner = winnerOf(battle);
        Json::Value& victor = winner ? defender : attacker;
        heal(battle.armies[size_t(winner)], victor);
        victor = std::move(battle.armies[size_t(winner)]);
        duels.settle(winner);
    }
    return duels;
}

} // namespace

TeamBattle teamFight(World& world, const Team& attackers, const Team& defenders, int lines, int type) {
    const auto meritOf = [](int level) { // once for each victory, and twice for having come
        return 25 * (level + 20) + level * level / 5;
    };
    Armies armies = {attackers.armies, defenders.armies};
    Json::Value report;
    report["ri"] = Json::arrayValue;
    std::array<std::map<size_t, std::string>, 2> victors; // of who has fallen
    const auto note = [&](const Battle& battle, const TeamLines& now) {
        Json::Value& entry = report["ri"].append({});
        entry["dd"] = world.publish(reports::kCampaign, battle.report);
        entry["ln"] = now.getLine();
        const int winner = winnerOf(battle);
        victors[size_t(1 - winner)][now.getFighter(1 - winner)] =
            armies[size_t(winner)][now.getFighter(winner)]["nam"].asString();
    };
    const TeamLines duels =
        fightDuels(world, armies, {attackers.mostWins, defenders.mostWins}, lines, 0, note);

    report["lc"] = std::clamp(lines, 1, 5);
    report["ty"] = report["type"] = type;
    report["aln"] = attackers.name;
    report["dln"] = defenders.name;
    for (const int side : {0, 1}) {
        Json::Value& roster = report["ai"].append(Json::arrayValue);
        for (size_t i = 0; i < armies[size_t(side)].size(); ++i) {
            const Json::Value& army = armies[size_t(side)][i];
            const auto& [mostWins, wins] = duels.getRoster(side)[i];
            Json::Value& entry = roster.append({});
            entry["na"] = army["nam"];
            entry["lv"] = army["lev"];
            entry["kid"] = army.get("kid", 0);
            entry["bn"] = army.get("bn", 0);
            entry["rt"] = 0;
            const bool isLord = army["idm"].asInt() > 0; // all others fight for their bread
            entry["rd"] = isLord ? meritOf(army["lev"].asInt()) * (2 + wins) : 0;
            entry["mw"] = mostWins;
            entry["wn"] = wins;
            if (const auto victor = victors[size_t(side)].find(i); victor != victors[size_t(side)].end())
                entry["by"] = victor->second;
            entry["rii"] = entry["rin"] = Json::arrayValue;
        }
    }
    return {report, duels.getLeft(0) > 0};
}

TeamChances chancesOf(World& world, const Team& attackers, const Team& defenders, int lines) {
    constexpr uint32_t kBattles = 10, kMostDuels = 1000;
    struct Duels {
        int fought = 0, won = 0; // the first one of each battle
    };
    std::vector<Duels> first(attackers.armies.size());
    TeamChances chances;
    for (uint32_t battle = 0; battle < kBattles; ++battle) {
        Armies armies = {attackers.armies, defenders.armies};
        std::set<size_t> met;
        const TeamLines end = fightDuels(
            world, armies, {attackers.mostWins, defenders.mostWins}, lines, battle * kMostDuels + 1,
            [&](const Battle&, const TeamLines& now) { met.insert(now.getFighter(0)); });
        chances.victories += end.getLeft(0) > 0;
        for (const size_t lord : met) {
            ++first[lord].fought;
            first[lord].won += end.getRoster(0)[lord].wins > 0;
        }
    }
    for (const auto& [fought, won] : first)
        chances.duels.push_back(fought ? (int(kBattles) * won + fought / 2) / fought : -1);
    return chances;
}

} // namespace practice
