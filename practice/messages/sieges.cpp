// The sieges of the evening. From noon to eight legions sign up for a city, two at most; the first storms it
// at a quarter past eight and the second twenty minutes later. Whoever wins holds the city, gives up the one
// that he held before, and levies its silver. While somebody plays, who can watch them, the battles are
// fought out; all others cost no more than a look at the dice.
#include "practice/sieges.h"
#include "practice/battles.h"
#include "practice/conquests.h"
#include "practice/deeds.h"
#include "practice/foes.h"
#include "practice/mails.h"
#include "practice/messages.h"
#include "practice/muster.h"
#include "rules/ChatRules.h"
#include "rules/EncouragementRules.h"
#include "rules/Messages.h"
#include "rules/NameRules.h"
#include "rules/battle/TeamKind.h"

#include <optional>

namespace practice {

namespace {

using namespace calendar::siege;
using calendar::Hour;

// Also the most armies that a garrison puts on the walls.
constexpr int kTeam = Muster::kRoom;

// Null for a city that isn't in the table. Handlers check this before they touch siegeOf, which
// would add an entry to the document for whatever number a client sends.
const Json::Value* cityRow(World& world, int city) {
    for (const Json::Value& row : world.table("seige")) {
        if (row["id"] == city) return &row;
    }
    return nullptr;
}

// A city's {"ol": the legion that holds it, 0 for the garrison, "signed": {"day", "by"}: whom players signed
// up, "tonight": {"day", "by"}: who storms it, "team": players who stand there}.
Json::Value& siegeOf(World& world, int city) {
    // Creates the entry on first use. A city that nobody has taken has a null "ol", which reads as
    // 0 and so means the garrison.
    return world.document["realm"]["sieges"][std::to_string(city)];
}

std::vector<int> listOf(const Json::Value& legions, int64_t day) {
    std::vector<int> list;
    // A list of another day counts as empty, so nobody has to clear the lists overnight.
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
    // Looks at the players' lists only. What lords plan is not in "signed", so a legion that
    // merely plans a storm gives -1 here.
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
    // passSieges writes "tonight" from this very function. Until then it bears an older day, and
    // the list is worked out afresh on each call; from then on, plans and late changes no longer
    // count.
    if (siege["tonight"]["day"] == Json::Int64(at.day)) return listOf(siege["tonight"], at.day);
    std::vector<int> attackers = listOf(siege["signed"], at.day);
    for (const Campaign& plan : plans) {
        // Each lord's legion has its own minute of decision, taken from legion and day instead of
        // the dice, so that repeated looks agree. If signing up runs from minute 720 to 1200, a
        // luck of 1000 gives 1000 % 480 = 40, so it decides at minute 760.
        const int decided =
            kSignUp.begin + int(luckOf(plan.legion, int(at.day)) % (kSignUp.end - kSignUp.begin));
        // Players' legions are already in the list, so lords get only the places left over, and in
        // winter none. A legion that its players have signed up anywhere is passed over, or it
        // could storm two cities or stand twice in one list.
        if (plan.city == city && attackers.size() < 2 && at.getMinuteOfDay() >= decided &&
            at.season != calendar::Winter && targetOf(world, plan.legion, at.day) < 0)
            attackers.push_back(plan.legion);
    }
    return attackers;
}

// Works out the plans of all legions for a single city. Loops over the cities should make the
// plans once and pass them to the overload above.
std::vector<int> attackersOf(World& world, int city, const Hour& at) {
    return attackersOf(world, city, at, chooseCities(world, world.realm.legions(), at.day));
}

// Where the player's legion is about to storm, else which city it holds; without either, the city of the day.
int cityFor(const Player& p) {
    World& world = p.world;
    const int legion = p.info.legion;
    const Hour now = world.hour();
    const Json::Value& cities = p.table("seige");
    // Changes daily: on day 7 with five cities it is the one at index 2. It stays the answer for
    // players without a legion and for legions that neither storm nor hold a city.
    int held = cities[Json::ArrayIndex(now.day % cities.size())]["id"].asInt();
    if (legion <= 0) return held;
    const std::vector<Campaign> plans = chooseCities(world, world.realm.legions(), now.day);
    for (const Json::Value& row : cities) {
        const int city = row["id"].asInt();
        const std::vector<int> attackers = attackersOf(world, city, now, plans);
        // The place in the list is also the number of the battle. A legion that isn't in it gets
        // the list's size, which the check below turns down.
        const size_t battle = size_t(std::ranges::find(attackers, legion) - attackers.begin());
        if (battle < attackers.size() && now.getMinuteOfDay() < kGatherings[battle].end) return city;
        // Only remembered, not returned, because a later row may be a city that the legion is
        // still to storm, and that goes first.
        if (siegeOf(world, city)["ol"] == legion) held = city;
    }
    return held;
}

std::string nameOf(World& world, int legion) {
    const auto found = world.realm.findLegion(legion);
    return found ? found->name : "";
}

// Players hear of it who served in either legion then; whoever stood there has his share of merit.
void decide(World& world, int city, int legion, const Hour& at, bool isWon, const std::string& report = "",
            const std::map<int, int>& merits = {}) {
    const int64_t time = world.timeOf(at.day, at.getMinuteOfDay());
    // Copied before the city changes hands at the end, since the news and the chronicle speak of
    // the holder who was attacked.
    const int holder = siegeOf(world, city)["ol"].asInt();
    world.chronicle.note({Event::City, time, legion, holder, isWon, {city}, report});
    for (const Json::Value& player : world.document["players"]) {
        const Info info(player["playerInfo"]);
        const int id = info.id, own = info.legion;
        // Only members of the two legions hear of it, and nobody who joined after the battle. This
        // matters when old battles are caught up on later.
        if (own <= 0 || (own != legion && own != holder) || player["legionSince"].asInt64() > time) continue;
        const auto merit = merits.find(id);
        // The foe as the reader sees it: the holder's members read the attacker's name, the
        // attackers read the holder's or, if there is none, the garrison's.
        const std::string foe = own != legion ? nameOf(world, legion)
                                : holder      ? nameOf(world, holder)
                                              : (*cityRow(world, city))["npcCropsName"].asString();
        sendNews(world, id, time, News::Siege,
                 {{"ial", own == legion},
                  {"ialw", isWon},
                  {"ln", foe},
                  {"dc", city},
                  {"gr", merit == merits.end() ? 0 : merit->second},
                  {"ba", report}});
    }
    // A lost storm changes nothing about who holds what.
    if (!isWon) return;
    for (const Json::Value& row : world.table("seige")) {
        // Every city of the winner is freed before the new one is given to him, which keeps a
        // legion to one city. The other way round, the loop would free the city just won.
        Json::Value& holder = siegeOf(world, row["id"].asInt())["ol"];
        if (holder != legion) continue;
        holder = 0;
        world.talk.cry(time, {Talk::CityGivenUp, nameOf(world, legion), row["name"]});
    }
    siegeOf(world, city)["ol"] = legion;
}

// Who stands before a city and on its walls for the evening's first or second battle.
Muster musterAt(World& world, int city, const Hour& now, int battle) {
    // A city has one team list for both sides and both battles; who stands on which side follows
    // from the members that sideOf names.
    return {world, siegeOf(world, city)["team"], kGatherings[battle], now};
}

// A legion that can't be found gives a side without members, so nobody from the team is counted
// for it.
Muster::Side sideOf(World& world, int legion) {
    const auto found = world.realm.findLegion(legion);
    return {legion, found ? found->members : std::vector<int>()};
}

// The garrison is the force of a campaign map.
std::vector<Army> garrisonOf(World& world, const Json::Value& row) {
    std::vector<Army> armies;
    std::vector<std::string> names;
    // The map's table is named after the garrison: an npcCropsId of 12 reads "wm_12".
    const Json::Value& map = world.table("wm_" + std::to_string(row["npcCropsId"].asInt()));
    for (const Json::Value& army : map["armyDatas"]) {
        // Legion armies of the map don't defend the city, and those beyond the team's room are
        // left out.
        if (army["type"] == kLegion || armies.size() >= size_t(kTeam)) continue;
        armies.push_back(armyOnTheWay(world, army));
        names.push_back(army["nam"].asString());
    }
    // Names are replaced for the whole list at once, after the armies have been chosen. The new
    // list must have a name for each army, in the same order.
    names = campaign::getGarrisonNames(names);
    for (size_t i = 0; i < armies.size(); ++i) armies[i].name = names[i];
    return armies;
}

// Who meets whom: the attackers and the city's holder, or its garrison. Whoever comes later marches behind.
struct Sides {
    // Index 0 is the attacker and 1 the defender, here and in the teams made from it. A defender
    // of 0 is the garrison, which has no lords.
    std::array<int, 2> legions;
    std::array<std::vector<Fighter>, 2> lords;
};

Sides sidesAt(World& world, int city, const Muster& muster, int attacker) {
    const int holder = siegeOf(world, city)["ol"].asInt();
    Sides sides{{attacker, holder}, {muster.who(sideOf(world, attacker)), muster.who(sideOf(world, holder))}};
    // Those who came at the same time keep the muster's order. The order counts: fightOut finds
    // each lord's result by his index, and showSiegeTeams finds his first foe by it.
    for (std::vector<Fighter>& lords : sides.lords) std::ranges::stable_sort(lords, {}, &Fighter::came);
    return sides;
}

// Their armies, as `call` musters them.
template <class Call>
std::array<Team, 2> teamsOf(World& world, int city, const Sides& sides, const Call& call) {
    // The city must be in the table, as the row is used without a check.
    const Json::Value& row = *cityRow(world, city);
    std::array<Team, 2> teams;
    for (const size_t side : {0, 1}) {
        const int legion = sides.legions[side];
        // Only the defending side can be a garrison. An attacker of 0 means that nobody has signed
        // up yet, and gives a team without a name.
        const bool isGarrison = side == 1 && !legion;
        teams[side].name = isGarrison ? row["npcCropsName"].asString() : nameOf(world, legion);
        // The caller decides how lords become armies: fightOut asks for those that fight,
        // showSiegeTeams for those that are ahead.
        teams[side].armies = isGarrison ? garrisonOf(world, row) : call(sides.lords[side]);
        for (Army& army : teams[side].armies) {
            // What a legion adds to its members' armies is not for the garrison.
            if (!isGarrison) Legions(world).arm(army, legion);
        }
    }
    return teams;
}

void fightOut(World& world, int city, const Muster& muster, int attacker, const Hour& at) {
    const Sides sides = sidesAt(world, city, muster, attacker);
    const auto [attackers, defenders] =
        teamsOf(world, city, sides, [&](const auto& lords) { return muster.armies(lords); });
    const TeamBattle fought = teamFight(world, attackers, defenders, kingdomwar::kLines, TeamRaid);
    const std::string report = world.publish(reports::kTeams, fought.report);
    std::map<int, int> merits;
    // The report lists the armies of each side in the order of the lords, so the same two indexes
    // lead from a lord to his merit. With a garrison on the walls the second side has no lords and
    // is skipped.
    for (Json::ArrayIndex side = 0; side < 2; ++side) {
        for (Json::ArrayIndex i = 0; i < sides.lords[side].size(); ++i) {
            const int id = sides.lords[side][i].id;
            world.realm.announce(id, report, reports::Siege);
            did(world, id, Deed::FightBesideLegion);
            // The news that decide sends shows what gain returns, not the bare number of the
            // report.
            merits[id] = world.realm.gain(id, kMerit, fought.report["ai"][side][i]["rd"].asInt());
        }
    }
    decide(world, city, attacker, at, fought.isWon, report, merits);
}

void storm(World& world, int city, int battle, const Hour& at, std::span<const Legion> legions) {
    // No plans are needed: the evening's list was settled in an earlier step of passSieges, and
    // attackersOf returns it before it looks at plans.
    const std::vector<int> attackers = attackersOf(world, city, at, {});
    // With a single attacker there is no second battle, and with none no battle at all.
    if (size_t(battle) >= attackers.size()) return;
    const int attacker = attackers[size_t(battle)];
    const Muster muster = musterAt(world, city, at, battle);
    if (muster.isWatched() || world.talk.isNews(world.timeOf(at.day, at.getMinuteOfDay())))
        return fightOut(world, city, muster, attacker, at);

    // The stronger side wins, unless luck has other plans.
    const auto own = std::ranges::find(legions, attacker, &Legion::id);
    // A percentage from 85 to 115. A force of 1000 at 90 counts as 900 and loses to a defence of
    // 950, at 100 it would win; a tie goes to the defender. Doubling the day gives each battle its
    // own number: day 10 has 20 and 21, day 11 starts at 22.
    const int64_t luck = 85 + luckOf(city, int(at.day) * 2 + battle) % 31;
    decide(world, city, attacker, at,
           own != legions.end() && own->force * luck / 100 > defenceOf(world, legions, city));
}

// Whoever joined his legion less than six hours before its latest evening has no part in what it holds.
bool isNewcomer(const Player& p, const Hour& now) {
    // Before the evening begins, the latest one is yesterday's. If it began at 20:00, whoever
    // joined at 14:00 has his part, as six hours later is not after 20:00; whoever joined at 15:00
    // has none.
    const bool isToday = now.getMinuteOfDay() >= kEvening.begin;
    const int64_t latest = p.world.timeOf(now.day - !isToday, kEvening.begin);
    return p.state["legionSince"].asInt64() + 6 * kHour > latest;
}

// For his legion. Whoever changes from one to another waits, or he would storm two cities in an evening.
bool mayFight(const Json::Value& player, int64_t time) {
    // Whoever has never left a legion may fight at once. For the others the wait is over after
    // exactly two hours.
    return !player["hasLeftLegion"].asBool() || player["legionSince"].asInt64() + 2 * kHour <= time;
}

Json::Value cityOf(Player& p, int city) {
    World& world = p.world;
    const Json::Value& siege = siegeOf(world, city);
    const Hour now = world.hour();
    const bool isOver = now.getMinuteOfDay() >= kGatherings[1].end; // nobody stands before the walls any more
    const std::vector<int> attackers = isOver ? std::vector<int>() : attackersOf(world, city, now);
    Json::Value shown;
    shown["rid"] = city;
    shown["ol"] = nameOf(world, siege["ol"].asInt());
    // Always two entries, so that the client can tell the battles apart by their place; an open
    // one has an empty name and level -1.
    for (size_t i = 0; i < 2; ++i) {
        const auto legion = i < attackers.size() ? world.realm.findLegion(attackers[i]) : nullptr;
        shown["an"].append(legion ? legion->name : "");
        shown["al"].append(legion ? legion->level : -1);
    }
    const bool isHolder = p.info.legion > 0 && siege["ol"] == p.info.legion;
    // 0 for those whose legion doesn't hold the city, -1 for its newcomers, 1 for members with a
    // full part in it.
    shown["tm"] = !isHolder ? 0 : isNewcomer(p, now) ? -1 : 1;
    shown["tn"] = isHolder && !p.state["siegeLevied"].asBool() ? 1 : 0;
    shown["has"] = false;
    shown["apn"] = Json::arrayValue;
    return shown;
}

// --- what clients ask

Reply showSiege(Player& p, int city) {
    // Battles that are due are settled before anything is read, or the answer could name a holder
    // who has already lost the city. The other handlers that depend on holders or attackers do the
    // same.
    passSieges(p.world);
    // A negative city asks for the one that concerns the player most.
    if (city < 0) city = cityFor(p);
    if (!cityRow(p.world, city)) return Illegal;
    return {Done, cityOf(p, city)};
}

ReplyTo<SignUpForSiege> signUpForSiege(Player& p, int city, bool givesUp) {
    using enum SignUpForSiege;
    World& world = p.world;
    passSieges(world);
    const Json::Value* const row = cityRow(world, city);
    const auto legion = world.realm.findLegion(p.info.legion);
    const Hour now = world.hour();
    if (!legion) return NoLegion;
    if (!row || p.state["legion"]["si"]["lo"].asInt() > legion::kDeputy || !p.mayEnter(events::kSiege) ||
        legion->level < legion::kStorms || p.info.step < (*row)["needGameStep"].asInt() || !kSignUp.hold(now))
        return Illegal;
    // Taken before signing, both for the checks and to see below whose place is lost. It includes
    // lords' legions that have decided by now, so these can fill a city too.
    const std::vector<int> attackers = attackersOf(world, city, now);
    if (siegeOf(world, city)["ol"] == legion->id) return HoldsIt;
    // Must come before the question about other cities, since targetOf would also find this one
    // and give the wrong answer.
    if (std::ranges::find(attackers, legion->id) != attackers.end()) return HasSignedUp;
    if (targetOf(world, legion->id, now.day) >= 0) return StormsOther;
    if (attackers.size() >= 2) return Full;
    for (const Json::Value& other : world.table("seige")) {
        // Holding another city is no bar, but the player has to agree to give it up. It is given
        // up only when the storm is won, in decide.
        if (siegeOf(world, other["id"].asInt())["ol"] == legion->id && !givesUp) return HoldsOther;
    }
    // Starts from the players' list and not from the attackers, or the choice of a lord would be
    // written down as if players had signed him up.
    std::vector<int> by = listOf(siegeOf(world, city)["signed"], now.day);
    by.push_back(legion->id);
    keepList(siegeOf(world, city)["signed"], now.day, by);
    // Asked again because the list has just changed. If lord 7 was alone and legion 3 signs up,
    // the list turns from 7 into 3, 7: the lord loses the first battle, and both legions hear of
    // it.
    if (!attackers.empty() && attackersOf(world, city, now).front() != attackers.front()) { // of lords
        const int other = attackers.front();
        for (const int who : {p.id, Legions(world).leaderOf(other)})
            world.talk.cryFrom(who, chat::kLegion, {Talk::PlaceTaken, legion->name, nameOf(world, other)});
    }
    return Done;
}

ReplyTo<JoinSiege> joinSiege(Player& p, int city) {
    using enum JoinSiege;
    World& world = p.world;
    passSieges(world);
    const Hour now = world.hour();
    const int battle = calendar::find(kGatherings, now);
    if (!cityRow(world, city) || p.info.legion <= 0) return Illegal;
    if (battle < 0) return NotNow;
    const std::vector<int> attackers = attackersOf(world, city, now);
    const bool isHolder = siegeOf(world, city)["ol"] == p.info.legion;
    // The holder defends in both battles, an attacker fights only in his own. Before a battle
    // without an attacker, even the holder's members have nothing to join.
    if (size_t(battle) >= attackers.size() || (!isHolder && attackers[size_t(battle)] != p.info.legion))
        return Illegal;
    if (armyOf(p).troops.empty()) return Illegal;
    if (!mayFight(p.state, p.now)) return IsNewcomer;
    // Joining comes before leaving the other cities, so a player who finds this one full keeps the
    // place he has elsewhere.
    if (!musterAt(world, city, now, battle).join(p.id, sideOf(world, p.info.legion))) return Full;
    leaveSieges(world, p.id, city); // nobody stands in two places
    return Done;
}

Reply leaveSiege(Player& p, int city) {
    if (!cityRow(p.world, city)) return Illegal;
    // The city asked for only has to exist; he is taken out wherever he stands.
    leaveSieges(p.world, p.id);
    return Done;
}

Reply showSiegeBoosts(Player& p, int city) {
    if (!cityRow(p.world, city)) return Illegal;
    return {Done, musterAt(p.world, city, p.world.hour(), 0).boostsOf(p.id)};
}

Reply boostSiege(Player& p, int city, bool byGold) {
    const Hour now = p.world.hour();
    const int battle = calendar::find(kGatherings, now);
    if (!cityRow(p.world, city) || battle < 0) return Illegal;
    Muster muster = musterAt(p.world, city, now, battle);
    // Only those who stand before the city or on its walls can boost, and only up to the limit per
    // player.
    if (!muster.has(p.id) || muster.countBoosts(p.id) >= encouragement::kMost) return Illegal;
    const std::optional<int> kind = muster.encourage(p, byGold);
    if (!kind) return Illegal;
    // The reply tells only which boost it was, so the new counts are sent beside it.
    p.push(messages.siegeBoosts, {0, muster.boostsOf(p.id)});
    return {Done, *kind};
}

// How many of ten such battles the attackers would win. Clients ask again and again, but it only changes with
// the armies.
int foretell(World& world, int city, const std::array<Team, 2>& teams) {
    // The armies' whole text serves as the key, so any change of troops, names or boosts that
    // shows in it brings a new forecast. If the hash came out differently after a restart, that
    // would only cost one more reckoning.
    std::string all;
    for (const Team& team : teams) {
        for (const Army& army : team.armies) all += writeJson(army);
    }
    const Json::UInt64 armies = std::hash<std::string>()(all);
    // Kept with the city, so all who look at the same armies share one result. Only the latest is
    // kept.
    Json::Value& known = siegeOf(world, city)["forecast"];
    if (known["armies"] != armies) {
        known["armies"] = armies;
        known["vi"] = chancesOf(world, teams[0], teams[1], kingdomwar::kLines).victories;
    }
    return known["vi"].asInt();
}

Reply showSiegeTeams(Player& p, int city) {
    World& world = p.world;
    passSieges(world);
    const Json::Value* const row = cityRow(world, city);
    const Hour now = world.hour();
    if (!row) return Illegal;
    // Up to the start of the second gathering the first battle is shown, even if it has already
    // been fought.
    const int battle = now.getMinuteOfDay() < kGatherings[1].begin ? 0 : 1;
    const std::vector<int> attackers = attackersOf(world, city, now);
    const int attacker = size_t(battle) < attackers.size() ? attackers[size_t(battle)] : 0;
    const Muster muster = musterAt(world, city, now, battle);
    const Sides sides = sidesAt(world, city, muster, attacker);
    const std::array<Team, 2> teams =
        teamsOf(world, city, sides, [&](const auto& lords) { return muster.armiesAhead(lords); });
    constexpr struct {
        const char *name, *names, *counts, *levels, *portraits, *kingdom, *men;
    } kSides[] = {{"aln", "an", "ab", "alv", "ahi", "kfac", "amn"},
                  {"dln", "dn", "db", "dlv", "dhi", "kfdc", "dmn"}};
    Json::Value shown;
    shown["rid"] = city;
    for (const size_t side : {0, 1}) {
        const auto& name = kSides[side];
        const auto legion = world.realm.findLegion(sides.legions[side]);
        // Set up before the loop, so that a side without lords shows empty lists instead of
        // missing ones.
        for (const char* list : {name.names, name.counts, name.levels, name.portraits})
            shown[list] = Json::arrayValue;
        for (const Fighter& one : sides.lords[side]) {
            const Record lord = world.realm.record(one.id);
            shown[name.names].append(one.name);
            shown[name.counts].append(one.countBoosts());
            shown[name.levels].append(lord.level);
            shown[name.portraits].append(lord.portrait);
        }
        int64_t men = 0;
        for (const Army& army : teams[side].armies) men += countSoldiers(army);
        shown[name.men] = Json::Int64(men);
        shown[name.name] = legion ? legion->name : "";
        shown[name.kingdom] = legion ? legion->kingdom : -1;
    }
    // The garrison's number only while no legion holds the city, else -1.
    shown["nid"] = sides.legions[1] ? -1 : (*row)["npcCropsId"].asInt();
    shown["vi"] = foretell(world, city, teams);
    Reply reply{0, shown};
    const auto isOwn = [&](const Fighter& one) { return one.id == p.id; };
    // His place among the attackers is also his line: the second to come meets the second
    // defender. Whoever isn't among them gets the number of lords, which lies past the last army
    // and fails the check below.
    const size_t place = size_t(std::ranges::find_if(sides.lords[0], isOwn) - sides.lords[0].begin());
    if (place < std::min({teams[0].armies.size(), teams[1].armies.size(), size_t(kingdomwar::kLines)})) {
        Json::Value duel; // his first one: all who march later meet whoever is left by then
        duel["battle"] = battleAhead(p, teams[1].armies[place], FightDuel::None, city);
        // Put in place of what battleAhead chose, so that his own army is the one the legion has
        // armed. The honour is set after that, when both sides are final.
        duel["battle"]["aad"] = teams[0].armies[place];
        setHonour(duel["battle"]);
        reply.msg.append(duel);
    }
    return reply;
}

ReplyTo<LevyCity> levyCity(Player& p, int city) { // the city's silver, once a day
    passSieges(p.world);
    const Json::Value* const row = cityRow(p.world, city);
    if (!row) return Illegal;
    // All of these give the same answer: he isn't of the holding legion, has levied already, came
    // too late for the latest evening, or asks in the hours when levies are closed.
    if (p.info.legion <= 0 || siegeOf(p.world, city)["ol"] != p.info.legion ||
        p.state["siegeLevied"].asBool() || isNewcomer(p, p.world.hour()) || kNoLevy.hold(p.world.hour()))
        return LevyCity::NotAllowed;
    // Kept with the player, not the city, so changing legions doesn't bring a second levy.
    p.state["siegeLevied"] = true;
    return {Done, p.gain(kSilver, (*row)["output"].asInt())};
}

} // namespace

void leaveSieges(World& world, int player, int except) {
    for (const Json::Value& row : world.table("seige")) {
        // The city given as an exception is spared, which lets joinSiege clear all other places
        // after the new one is taken.
        if (row["id"] != except) musterAt(world, row["id"].asInt(), world.hour(), 0).leave(player);
    }
}

// What has happened since somebody looked last, hour by hour and in all cities, so that it never matters who
// looks or when: at eight it is settled who storms, then come the two battles.
void passSieges(World& world) {
    constexpr int kSteps[] = {kSignUp.end, kGatherings[0].end, kGatherings[1].end};
    constexpr int kBefore = 20; // evenings, so that cities have masters when the server opens
    const Hour now = world.hour();
    // Steps are numbered through, three a day. On day 10, with two of the three hours past, due is
    // 32: steps 30 and 31 are done, and 32, the second battle, is still to come.
    const int64_t due =
        now.day * 3 + std::ranges::count_if(kSteps, [&](int step) { return step <= now.getMinuteOfDay(); });
    Json::Value& passed = world.document["realm"]["siegeHours"];
    // The very first call starts with a settlement, as the number is a multiple of three. No
    // battle therefore comes before its list of attackers.
    int64_t next = passed.isNull() ? 3 * (world.firstDay() - kBefore) : passed.asInt64();
    std::optional<Realm> then; // the legions as they are on that day
    for (; next < due; ++next) {
        // Counted before it is worked on, so that a call of passSieges from inside a step would go
        // on behind it instead of repeating it.
        passed = Json::Int64(next + 1);
        const Hour at = world.hourAt(world.timeOf(next / 3, kSteps[next % 3]));
        // Step 31 is 31 / 3 = day 10 and 31 % 3 = 1, which makes battle 0. The settlement has -1.
        const int battle = int(next % 3) - 1;
        // Made anew at each settlement and kept for the two battles after it. If this call starts
        // in the middle of an evening there is none yet, and it is made for the battle at hand.
        if (battle < 0 || !then) then.emplace(world, world.timeOf(next / 3, kSteps[next % 3]));
        const Roll<Legion> legions = then->legions();
        std::vector<Campaign> plans;
        // Only the settlement needs plans; the battles read the list it leaves behind.
        if (battle < 0) plans = chooseCities(world, legions, at.day);
        for (const Json::Value& row : world.table("seige")) {
            const int city = row["id"].asInt();
            if (battle < 0) {
                // Yesterday's fighters are dismissed here, before the first gathering lets anybody
                // join.
                siegeOf(world, city)["team"] = Json::arrayValue;
                // The time is the end of signing up, and every lord's minute of decision lies
                // before it, so all have decided by now.
                keepList(siegeOf(world, city)["tonight"], at.day, attackersOf(world, city, at, plans));
            } else {
                storm(world, city, battle, at, legions);
            }
        }
    }
}

// Those who play read in their legion's channel that it storms a city tonight, once each. When the armies
// begin to gather, both sides are called.
void callToSieges(World& world, int64_t before, int64_t until) {
    const Hour now = world.hourAt(until);
    const int battle = calendar::find(kGatherings, now);
    // True when a gathering is open now that wasn't at the earlier time. If each call starts where
    // the last one ended, both sides are called once per battle.
    const bool begins = battle >= 0 && calendar::find(kGatherings, world.hourAt(before)) != battle;
    std::map<int, int> members; // who is to hear of it, with their legions
    for (const int player : world.present) {
        // Read through a const document, as a plain lookup would add an empty entry for a player
        // who isn't in it.
        const Json::Value& state = std::as_const(world.document)["players"][std::to_string(player)];
        const int legion = Info(state["playerInfo"]).legion;
        const bool knows = state["calledOn"] == Json::Int64(now.day);
        // At a gathering only those are called who may fight at this hour. At other times it is
        // for those who haven't been told today, while signing up is open.
        if (legion > 0 && (begins ? mayFight(state, until) : kSignUp.hold(now) && !knows))
            members[player] = legion;
    }
    // Usually there is nobody to tell, which spares working out all the plans.
    if (members.empty()) return;

    const std::vector<Campaign> plans = chooseCities(world, world.realm.legions(), now.day);
    for (const Json::Value& row : world.table("seige")) {
        const int city = row["id"].asInt(), holder = siegeOf(world, city)["ol"].asInt();
        const std::vector<int> attackers = attackersOf(world, city, now, plans);
        for (const auto& [player, legion] : members) {
            const auto call = [&](std::initializer_list<Json::Value> news) {
                world.talk.tellNews({player}, chat::kLegion, news);
            };
            // For a legion that doesn't storm this city it equals the number of attackers, which
            // both branches take as no place.
            const int place = int(std::ranges::find(attackers, legion) - attackers.begin());
            if (begins) {
                // Called are the attacker of this battle and the holder, but not the legion that
                // storms in the other one.
                if (battle < int(attackers.size()) && (place == battle || legion == holder))
                    call({Talk::Gathers, nameOf(world, attackers[size_t(battle)]), row["name"]});
            } else if (place < int(attackers.size())) {
                if (place)
                    call({Talk::Marches, nameOf(world, legion), row["name"]});
                else
                    call({Talk::StormsFirst, row["name"]});
                // Noted only once there was something to tell. A player whose legion has no target
                // yet is looked at again next time and hears of it if it signs up later.
                world.player(player)["calledOn"] = Json::Int64(now.day);
            }
        }
    }
}

Json::Value siegeFlags(World& world) {
    Json::Value flags = Json::arrayValue;
    for (const Json::Value& row : world.table("seige")) {
        const int city = row["id"].asInt();
        // The city's id is the index, not its row, so ids missing from the table leave null
        // entries between the others. A garrison has no legion name to take a letter from.
        flags[city] = naming::getFirstLetter(nameOf(world, siegeOf(world, city)["ol"].asInt()));
    }
    return flags;
}

Json::Value siegeKingdoms(World& world) {
    Json::Value kingdoms = Json::arrayValue;
    for (const Json::Value& row : world.table("seige")) {
        const int city = row["id"].asInt();
        const auto holder = world.realm.findLegion(siegeOf(world, city)["ol"].asInt());
        // Indexed by the city's id like the flags, so the two lists match; -1 where no legion is
        // found.
        kingdoms[city] = holder ? holder->kingdom : -1;
    }
    return kingdoms;
}

void addSieges(Messages& m) {
    m.on(messages.siege, showSiege);
    m.on(messages.signUpForSiege, signUpForSiege);
    m.on(messages.joinSiege, joinSiege);
    m.on(messages.leaveSiege, leaveSiege);
    m.on(messages.siegeBoosts, showSiegeBoosts);
    m.on(messages.boostSiege, boostSiege);
    m.on(messages.siegeTeams, showSiegeTeams);
    m.on(messages.levyCity, levyCity);
}

} // namespace practice
