/*
 * Builds armies from players, from plain lists of heroes and from campaign rows, lets them fight,
 * and writes down what came of it. An army is a snapshot: a fight works on copies, and a player's
 * heroes change only when keepSoldiers carries the numbers back. A duel goes from fight through
 * the losses and the spoils to a published report, and the order matters, as later steps read what
 * earlier ones have changed. Battles of teams string such fights together, carry each victor's
 * remaining men into his next one, and leave the soldiers of the players alone.
 */
#include "practice/battles.h"

#include "engine/base/json.h"
#include "practice/gear.h"
#include "practice/goods.h"
#include "practice/heroes.h"
#include "rules/CampaignRules.h"
#include "rules/CityRules.h"
#include "rules/Messages.h"
#include "rules/RankGaps.h"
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
Troop troopOf(World& world, int hero, int level, const Strength& strength) {
    // The first level is the starting number itself, so growth counts from the second on: 100 men
    // at first, 20 more for each level and 50 from gear make 50 + 100 + 20 * 9 = 330 at level 10.
    // The place stays -1 until the caller sets it.
    const Json::Value& row = world.table("gen_" + std::to_string(hero));
    const int soldiers =
        strength.soldiers + row["initalSoliderNum"].asInt() + row["growth"].asInt() * (level - 1);
    // Reports know one attack beside that of skills: the one with which a hero acts.
    const bool isScholar = stratagems::isScholar(world.fightTables.hero(hero).soldier);
    return {.hero = hero,
            .level = level,
            .soldiersLevel = level,
            .leadership = row["leadership"].asInt(),
            .courage = row["courage"].asInt(),
            .intelligence = row["intelligence"].asInt(),
            .soldiers = soldiers,
            .mostSoldiers = soldiers,
            .attack = isScholar ? strength.stratagemAttack : strength.attack,
            .skillAttack = strength.skillAttack,
            .defence = strength.defence,
            .skillDefence = strength.skillDefence,
            .stratagemDefence = strength.stratagemDefence};
}

// Both ways to build an army start here, so that players and lords strike with the same
// reductions. Whatever changes these three numbers later should add to them, as armyAgainst does,
// and not replace them.
Army emptyArmy(const std::string& name, int level) {
    Army army;
    army.name = name;
    army.level = level;
    // Many soft blows decide a battle: with a few hard ones luck would. The last one also says what
    // physicians heal, and troops that strike by stratagems make up for it (tools/tables/make_battle.py).
    army.physicalDamage = -0.55;
    army.skillDamage = -0.6;
    army.stratagemDamage = -0.75;
    return army;
}

} // namespace

// Both sides are written into the report first and the duel is set up from there, so it reckons
// with the very numbers that the report shows.
Battle fight(World& world, const Army& attacker, const Army& defender, bool isTutorial, uint32_t fate) {
    constexpr size_t kNumbers = 60;
    Battle battle = {.report = {}, .armies = {attacker, defender}, .grade = 0};
    Json::Value& report = battle.report;
    report["aad"] = attacker;
    report["dad"] = defender;
    FightDuel duel;
    duel.armies[0].init(report["aad"], world.fightTables);
    duel.armies[1].init(report["dad"], world.fightTables);
    // Counts on through all draws of this battle, so that a second call of draw with the same fate
    // gets new numbers instead of the first ones again.
    int drawn = 0;
    const auto draw = [&](FightDuel& next) {
        next.randoms.resize(kNumbers);
        for (int& number : next.randoms)
            number = fate ? int(luckOf(int(fate), drawn++) >> 1) : world.random(0, INT_MAX);
    };
    const luck::Fought fought = luck::fight(world.fightTables, duel, draw, isTutorial);
    // The numbers and losses come from the duel that was really fought, not from the one set up
    // above, whose randoms were never filled here.
    report["rs"] = json::make(fought.duel.randoms);
    report["al"] = fought.duel.lost[0];
    report["dl"] = fought.duel.lost[1];
    battle.grade = fought.duel.getGrade();
    for (size_t side = 0; side < 2; ++side) {
        for (Troop& troop : battle.armies[side].troops) {
            for (const FightTroop& left : fought.armies[side].troops) {
                // Troops are matched by their place, not by their order in the list, so places
                // within an army must differ. A troop that the fight doesn't list keeps the men
                // with whom it came.
                if (troop.place == left.fid) troop.soldiers = left.soldiers;
            }
        }
    }
    return battle;
}

Troop troopOf(Player& player, const Hero<>& hero) {
    using Define = ModelEquipmentDefine;
    const Json::Value& state = player.state;
    const Attributes values =
        valuesOf(player.world, state["science"]["scl"], state["equip"]["el"], hero.json);
    const auto value = [&](size_t attribute) {
        // Attributes are 64 bits wide. Half of INT_MAX as the upper limit leaves room for the men
        // that the hero's row adds to this value.
        return int(std::min<int64_t>(values[attribute], INT_MAX / 2));
    };
    const Strength strength = {.attack = value(Define::REFINE_ATT_NORMAL_DAM),
                               .skillAttack = value(Define::REFINE_ATT_SKILL_DAM),
                               .stratagemAttack = value(Define::REFINE_ATT_STG_DAM),
                               .defence = value(Define::REFINE_ATT_NORMAL_DEF),
                               .skillDefence = value(Define::REFINE_ATT_SKILL_DEF),
                               .stratagemDefence = value(Define::REFINE_ATT_STG_DEF),
                               .soldiers = value(Define::REFINE_ATT_SOLDIER_NUM)};
    Troop troop = troopOf(player.world, hero.id, hero.level, strength);
    troop.soldiersLevel = hero.soldiersLevel;
    // Takes each attribute from the critical one to the last, in the order of the enumeration; the
    // position in rates is what tells them apart.
    for (size_t rate = Define::REFINE_ATT_CRITICAL; rate < values.size(); ++rate)
        troop.rates.push_back(value(rate));
    // A hero may have more men on record than he can lead now. With 900 on record and room for 800
    // he marches with 800, so the gap that fullArmyOf reckons is never below 0.
    troop.soldiers = std::clamp<int>(hero.soldiers, 0, troop.mostSoldiers);
    int* const trained[] = {&troop.leadership, &troop.courage, &troop.intelligence};
    // Lessons come on top of the row's values; one that he hasn't begun counts as 0.
    for (Json::ArrayIndex i = 0; i < 3; ++i) *trained[i] += hero.learned().get(i, 0).asInt();
    return troop;
}

Army armyOf(Player& player, int64_t then) {
    const Json::Value& formation = player.state["formation"];
    // An index beyond the list gives an empty formation, and so an army without troops. The
    // reference keeps the returned copy alive until the end of the function.
    const Json::Value& places = formation["fl"].get(formation["df"].asUInt(), {});
    Army army = emptyArmy(player.info.name, player.level());
    army.lord = player.id;
    army.portrait = player.info.portrait;
    army.kingdom = player.info.kingdom;
    const int64_t time = then ? then : player.now;
    army.damage = effectOf(player, "attack", time) / 100.0;
    army.protection = effectOf(player, "defence", time) / 100.0;
    // The index in the list is the place in the formation. An entry without a hero is skipped, and
    // those after it still keep their own places.
    for (Json::ArrayIndex place = 0; place < places.size(); ++place) {
        attempt("a hero of " + army.name, [&] { // or nobody could fight him, or beside him
            const auto hero = player.findHero(places[place].asInt());
            if (hero) army.troops.emplace_back(troopOf(player, *hero)).place = int(place);
        });
    }
    return army;
}

Army armyOf(World& world, const std::string& name, int level, const std::vector<int>& heroes, int percent) {
    // They have studied and wear what a lord of their level usually has, but the first ones are farmers.
    // From level 60 on there is a second science for each attribute, and the first levels come quickly.
    const double sciences = std::max(0, level - 5) + 1.2 * std::max(0, level - 65);
    // The last factor lets gear begin after level 4 and count in full from level 54 on. At level
    // 29 it is 0.5, and gear is 0.6 * 29 * 1.377 * 0.5, about 12. Sciences are 24 there; at level
    // 70 they are 65 + 1.2 * 5 = 71.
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
    Army army = emptyArmy(name, level);
    if (!heroes.empty())
        army.portrait = world.table("gen_" + std::to_string(heroes.front()))["headId"].asInt();
    // Heroes beyond the number of places are left out without a word.
    for (size_t i = 0; i < std::min(heroes.size(), std::size(campaign::kPlaces)); ++i) {
        Troop& troop = army.troops.emplace_back(troopOf(world, heroes[i], level, strength));
        troop.place = campaign::kPlaces[i];
        // The percentage changes only how many men there are, not how hard they strike, and
        // fractions are dropped: 50 percent of 333 are 166.
        troop.soldiers = troop.mostSoldiers = troop.mostSoldiers * percent / 100;
    }
    return army;
}

// Its row says who leads its troops, how many men they have together, how hard these strike, in percent of
// what is usual at their level, and how many times a captain's part of the men guards the commander.
Army armyOnTheWay(World& world, const Json::Value& row) {
    std::vector<int> captains;
    for (const Json::Value& captain : row["captains"]) captains.push_back(captain.asInt());
    Army army = armyOf(world, row["nam"].asString(), row["lev"].asInt(), captains, 100);
    if (row["type"].asInt() >= campaign::kCommander)
        army.portrait = row["headId"].asInt(); // else his first captain's
    army.cloth = clothOfChapter(campaign::getMapOf(row["id"].asInt()));
    // The row holds percent of the usual and the army what is added to it: 100 becomes 0, and 80
    // becomes -0.2.
    army.damage = row["strike"].asInt() / 100.0 - 1;
    // Each leads his part of them, as he leads more or fewer elsewhere.
    for (Troop& troop : army.troops) {
        // Only a weight for the sharing below, which then replaces it by the real number of men.
        if (row.isMember("guard") && troop.hero == row["leaderGeneralRawId"])
            troop.mostSoldiers *= row["guard"].asInt();
    }
    int64_t places = 0, men = row["men"].asInt();
    for (const Troop& troop : army.troops) places += troop.mostSoldiers;
    for (Troop& troop : army.troops) {
        // Each part is taken from what is left of men and places, so that rounding loses nobody:
        // 100 men for three equal troops become 33, 33 and 34. If no troop can lead anyone, the 1
        // prevents a division by zero and all get 0.
        const int64_t part = men * troop.mostSoldiers / std::max<int64_t>(1, places);
        places -= troop.mostSoldiers;
        men -= part;
        troop.soldiers = troop.mostSoldiers = int(part);
    }
    return army;
}

Army armyAgainst(Player& player, Army own, const Json::Value& row) {
    if (!row.isMember("fears")) return own;
    const int building = row["fears"].asInt();
    // The fear is kept beside its gains, so that the report can name the building, its level and
    // the level of the foes.
    own.fear = {building, player.building(building), row["lev"].asInt()};
    const auto [damage, reduction, skill] = own.fear.getGain();
    own.damage += damage;
    own.protection += reduction;
    own.skillDamage += skill;
    return own;
}

// Serves after a battle and after filling up alike: a hero who gets more men than he had loses
// none. With heroes going from 500 to 300 and from 400 to 400, before is 900 and lost is 200.
// Surgeons send a part of the lost back to the barracks, and loyalty changes only when somebody
// fell.
void keepSoldiers(Player& player, const Army& army) {
    int64_t before = 0, lost = 0;
    for (const Troop& troop : army.troops) {
        auto hero = player.findHero(troop.hero);
        if (!hero) continue;
        before += hero->soldiers;
        lost += std::max(0, hero->soldiers - troop.soldiers);
        hero->soldiers = troop.soldiers;
    }
    player.gain(kSoldiers, city::getSaved(lost, science(player, kSurgeons)));
    Saved<int>& loyalty = player.taxes.loyalty;
    if (lost) loyalty += city::getLoyaltyFor(loyalty, before, lost);
}

void bringHome(Player& attacker, Battle& battle) {
    // Read before the losses are booked, since "lec" is the difference that this battle has made
    // to the levy.
    const int levy = attacker.levy();
    keepSoldiers(attacker, battle.armies[0]);
    battle.report["lo"] = attacker.taxes.loyalty;
    battle.report["les"] = attacker.levy();
    battle.report["lec"] = attacker.levy() - levy;
}

// Soldiers from the barracks fill the gaps that the last battle has left.
Army fullArmyOf(Player& p) {
    // Only reckons: neither barracks nor heroes change. Earlier places are served first, so with
    // 300 men waiting and two gaps of 200, the first troop gets 200 and the second 100.
    Army army = armyOf(p);
    int waiting = p[kSoldiers];
    for (Troop& troop : army.troops) {
        const int found = std::min(troop.mostSoldiers - troop.soldiers, waiting);
        waiting -= found;
        troop.soldiers += found;
    }
    return army;
}

// They do. Whether all are full again.
bool fillTroops(Player& p) {
    const Army army = fullArmyOf(p);
    // Must come before keepSoldiers. Once the heroes have their new men, armyOf would count these
    // too, and the difference to pay would be gone.
    p.pay(kSoldiers, int(countSoldiers(army) - countSoldiers(armyOf(p))));
    keepSoldiers(p, army);
    RankGaps gaps;
    for (const Troop& troop : army.troops) gaps.add(troop.soldiers, troop.mostSoldiers);
    return !gaps.count();
}

void announce(Player& player, const std::string& report, int type) {
    player.push(messages.battleReport, {player.world.document["nextReport"], report, type});
    player.world.occupied[player.id] = player.now;
}

Json::Value deathsAt(World& world, const Army& defender) {
    // The attackers stand first: all of their fallen are dead, while the defender's part depends
    // on who he is.
    return json::make(std::vector{1.0, world.realm.getDeaths(defender.lord)});
}

void setHonour(Json::Value& report, bool isFull) {
    report["deaths"] = json::make(std::vector{0.0, 0.0});
    report["full"] = isFull;
}

void setNextTime(Json::Value& report, const Army& defender) {
    for (Json::Value& troop : report["dad"]["trd"]) {
        // Matched by place again. A troop whose place will be empty next time gets no "next".
        const auto left = std::ranges::find(defender.troops, troop["fid"].asInt(), &Troop::place);
        if (left != defender.troops.end()) troop["next"] = left->soldiers;
    }
}

int landOf(World& world, int kind, const Army& defender) {
    if (kind == FightDuel::Farm) return lands::kHarvest;
    if (kind == FightDuel::Mine) return lands::kSilver;
    const Json::Value& city = world.table("ct_" + std::to_string(world.realm.record(defender.lord).city));
    return lands::roundCity(city["land"].asString(), defender.lord);
}

namespace {

// On a field others of a lord's men wait.
Army leftAtHome(World& world, Army defender, int kind) {
    // Works on its own copy. For a player the army is built anew from his heroes and barracks, so
    // his losses must have been booked before.
    if (world.realm.isPlayed(defender.lord)) {
        Player player(world, defender.lord);
        return fullArmyOf(player);
    }
    fillRanks(defender);
    if (kind == FightDuel::Lords) world.realm.thinOut(defender);
    return defender;
}

} // namespace

Outcome duel(World& world, int attacker, const Army& defender, const Spoils& spoils, int kind) {
    Realm& realm = world.realm;
    Battle battle = fight(world, realm.armyOf(attacker), defender);
    if (realm.isPlayed(attacker)) {
        Player player(world, attacker);
        bringHome(player, battle);
    }
    // Before setNextTime, because leftAtHome has to see the defender as this battle leaves him.
    realm.keepDefenders(defender, battle.armies[1]);
    Outcome outcome{.report = {}, .grade = battle.grade};
    battle.report["tp"] = kind;
    battle.report["deaths"] = deathsAt(world, defender);
    setNextTime(battle.report, leftAtHome(world, defender, kind));
    battle.report["bid"] = landOf(world, kind, defender);
    if (battle.grade > 0) {
        // The attacker gets silver only if the defender could pay it; otherwise "sl" says 0.
        // Prestige doesn't depend on that. After a draw or a defeat none of these entries are
        // written.
        if (realm.pay(defender.lord, kSilver, spoils.silver))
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

using Armies = std::array<std::vector<Army>, 2>; // the attackers, and the others

// The result is an index into the armies. Whatever isn't judged a victory of the attackers goes to
// the defenders, so each duel has exactly one winner, as settle needs.
int winnerOf(const Battle& battle) {
    return judge(FightDuel::None, battle.grade) > 0 ? 0 : 1;
}

// Until one side has nobody left; the armies are as they stand then. Each duel has a fate of its own, unless
// the first one is 0.
template <class Fought>
TeamLines fightDuels(World& world, Armies& armies, std::array<int, 2> mostWins, int lines, uint32_t fate,
                     const Fought& fought) {
    std::array<TeamLines::Roster, 2> rosters;
    for (const size_t side : {0, 1}) {
        // An army's own limit of victories goes before that of its team.
        for (const Army& army : armies[side])
            rosters[side].push_back({.mostWins = army.mostWins.value_or(mostWins[side])});
    }
    TeamLines duels(rosters, lines);
    while (duels.next()) {
        Army& attacker = armies[0][duels.getFighter(0)];
        Army& defender = armies[1][duels.getFighter(1)];
        Battle battle = fight(world, attacker, defender, false, fate ? fate++ : 0);
        // Called before settle and before the victor's men are updated, so that the callback still
        // sees the two who have just fought.
        fought(battle, duels);

        const int winner = winnerOf(battle);
        Army& victor = winner ? defender : attacker;
        const Army& left = battle.armies[size_t(winner)];
        // The army after the battle is a copy of the one before, so the same index means the same
        // troop. Only the victor is updated, with those of his men who are healed in between.
        for (size_t i = 0; i < left.troops.size(); ++i) {
            int& soldiers = victor.troops[i].soldiers;
            soldiers = getMenNextTime(soldiers, left.troops[i].soldiers, victor.healed);
        }
        duels.settle(winner);
    }
    return duels;
}

} // namespace

TeamBattle teamFight(World& world, const Team& attackers, const Team& defenders, int lines, int type) {
    const auto meritOf = [](int level) { // once for each victory, and twice for having come
        return 25 * (level + 20) + level * level / 5;
    };
    // Copies, because fightDuels changes the men of each victor while the teams must stay as they
    // were given.
    Armies armies = {attackers.armies, defenders.armies};
    Json::Value report;
    report["ri"] = Json::arrayValue;
    std::array<std::map<size_t, std::string>, 2> victors; // of who has fallen
    const auto note = [&](Battle& battle, const TeamLines& now) {
        battle.report["tp"] = FightDuel::None;
        setHonour(battle.report);
        Json::Value& entry = report["ri"].append({});
        entry["dd"] = world.publish(reports::kCampaign, battle.report);
        entry["ln"] = now.getLine();
        const int winner = winnerOf(battle);
        // Filed under the side and number of the loser, with the name of the one who beat him.
        victors[size_t(1 - winner)][now.getFighter(1 - winner)] =
            armies[size_t(winner)][now.getFighter(winner)].name;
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
            const Army& army = armies[size_t(side)][i];
            // Roster, armies and victors share one numbering, so i means the same fighter in all
            // three.
            const auto& [mostWins, wins] = duels.getRoster(side)[i];
            Json::Value& entry = roster.append({});
            entry["na"] = army.name;
            entry["lv"] = army.level;
            entry["kid"] = std::max(0, army.kingdom);
            entry["bn"] = army.boosts;
            entry["rt"] = 0;
            // At level 50 the merit is 25 * 70 + 500 = 2250; with 3 victories he gets five times
            // that, 11250. Armies that belong to nobody get 0.
            entry["rd"] = army.lord ? meritOf(army.level) * (2 + wins) : 0;
            entry["mw"] = mostWins;
            entry["wn"] = wins;
            // Only those who were beaten have an entry "by".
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
        // The battles begin with the fates 1, 1001, 2001 and so on, so up to 1000 duels each never
        // share one. The 1 added keeps the first from being 0, which would mean random numbers and
        // another forecast each time.
        const TeamLines end = fightDuels(
            world, armies, {attackers.mostWins, defenders.mostWins}, lines, battle * kMostDuels + 1,
            [&](const Battle&, const TeamLines& now) { met.insert(now.getFighter(0)); });
        chances.victories += end.getLeft(0) > 0;
        chances.beaten += int(defenders.armies.size()) - end.getLeft(1);
        // A lord counts once for each battle in which he fought, however many duels he had there.
        for (const size_t lord : met) {
            ++first[lord].fought;
            first[lord].won += end.getRoster(0)[lord].wins > 0;
        }
    }
    // A whole number of foes for one battle, rounded down: 37 in ten battles give 3.
    chances.beaten /= int(kBattles);
    for (const auto& [fought, won] : first)
        chances.duels.push_back(fought ? (int(kBattles) * won + fought / 2) / fought : -1);
    return chances;
}

} // namespace practice
