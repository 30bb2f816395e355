// The campaign: its maps, and the armies that wait on them.
#include "practice/campaign.h"
#include "practice/battles.h"
#include "practice/contender.h"
#include "practice/deeds.h"
#include "practice/foes.h"
#include "practice/goods.h"
#include "practice/heroes.h"
#include "practice/lists.h"
#include "practice/messages.h"
#include "practice/records.h"
#include "practice/recruits.h"
#include "rules/CampaignRules.h"
#include "rules/Messages.h"

namespace practice {

namespace {

Json::Value& mapOf(Player& p, int map) {
    for (Json::Value& known : p.state["campaign"]) {
        if (known["mid"] == map) return known;
    }
    Json::Value untouched;
    untouched["mid"] = map;
    untouched["dai"] = Json::arrayValue;
    return p.state["campaign"].append(untouched);
}

template <class List> // as it is in a map's table, or beaten by a player
auto* findArmy(List& list, int id) {
    const auto army = std::ranges::find(list, Json::Value(id), [](const auto& army) { return army["id"]; });
    return army == list.end() ? nullptr : &*army;
}

// What an army leaves behind; 0 for nothing. Some find it. Whoever has beaten all of them, for the first time
// with all stars, had the leisure to look for it.
int takeSpoils(Player& p, const Json::Value& army, bool hasTime) {
    const int item = army["dropItemId"].asInt();
    const bool isFound =
        item > 0 && (hasTime || p.world.random(1, 1000) <= army["dropRate"].asDouble() * 1000);
    return isFound && addItem(p, item) >= 0 ? item : 0;
}

int meritFor(const Player& p, const Json::Value& army) {
    return campaign::getMerit(army["rewardJunGong"].asInt(), p.level() - army["lev"].asInt(),
                              science(p, kChronicle));
}

int starsAgainst(Player& p, int map, const Json::Value& army) { // of his best victory
    const Json::Value* const beaten = findArmy(mapOf(p, map)["dai"], army["id"].asInt());
    return beaten ? (*beaten)["sl"].asInt() : 0;
}

// What a victory opens is told by the game step. Clients take their tutorial's steps from the same table.
void advance(Player& p, int map, const Json::Value& army, bool isLast) {
    const int step =
        std::max(campaign::getStepAfter(army["id"].asInt()), isLast ? campaign::getStepBefore(map) : 0);
    p.info.step = std::max<int>(p.info.step, step);
    if (army["id"] == campaign::kLastRebel) offer(p, campaign::kPhysician);
    // Whoever has lost with honour looks for a better lord.
    if (army["type"] == kCommander) offer(p, army["leaderGeneralRawId"].asInt());
}

// What the end of a map's road is worth, once. He reads what it was, for whoever has lost the connection sees
// no chest.
bool payForMap(Player& p, int map) {
    const Json::Value &row = p.table("wm_" + std::to_string(map)),
                      &reward = p.table("clearance")[Json::ArrayIndex(map)];
    Json::Value& paid = p.state["paidMaps"];
    if (!findArmy(mapOf(p, map)["dai"], row["completeKeyArmyId"].asInt()) || has(paid, map)) return false;
    paid.append(map);
    Json::Value gift;
    for (const auto& [good, field] : {std::pair{kGold, "gold"},
                                      {kSilver, "silver"},
                                      {kFood, "food"},
                                      {kMerit, "meadls"},
                                      {kPrestige, "weiwang"},
                                      {kOrders, "bugle"}})
        gift[good] = reward[field];
    if (reward["equip"].asInt() > 0) putInto(gift, reward["equip"]);
    sendGift(p.world, p.id, p.now, "Campaign won: " + row["name"].asString() + ".", gift);
    return true;
}

// Of days in which a player had to ask for it, and did not always come to that.
void payForOldMaps(Player& p) {
    std::vector<int> maps;
    for (const Json::Value& known : p.state["campaign"]) maps.push_back(known["mid"].asInt());
    for (const int map : maps) payForMap(p, map);
}

// Of days in which he came behind the third battle: nobody can win the second one alone any more.
void bringFirstComrade(Player& p) {
    constexpr int kFirstBeaten = 100, kThirdBeaten = 250; // game steps
    if (p.info.step >= kFirstBeaten && p.info.step < kThirdBeaten) takeIn(p, campaign::kFirstComrade);
}

campaign::Veil getVeil(Player& p, int map, const Json::Value& army) {
    const bool hasLost = std::as_const(p.state)["gaps"].isMember(army["id"].asString());
    return campaign::getVeil(army["id"].asInt(), army["type"].asInt(), hasLost || starsAgainst(p, map, army));
}

Army armyWithGaps(Player& p, const Json::Value& row) {
    Army army = armyOnTheWay(p.world, row);
    const int missing = std::as_const(p.state)["gaps"][row["id"].asString()].asInt(); // percent
    for (Troop& troop : army.troops) troop.soldiers = troop.soldiers * (100 - missing) / 100;
    return army;
}

void keepGaps(Player& p, const Json::Value& row, const Battle& battle) {
    const std::string id = row["id"].asString();
    if (battle.grade > 0) return void(p.state["gaps"].removeMember(id));
    const int64_t all = countSoldiers(armyOnTheWay(p.world, row)),
                  soldiers = countSoldiers(Army(battle.report["dad"]));
    p.state["gaps"][id] = campaign::getGapNextTime(all, soldiers, soldiers - countSoldiers(battle.armies[1]));
}

} // namespace

bool isOnTheWay(Player& p, int map, const Json::Value& army) {
    const Json::Value& beaten = mapOf(p, map)["dai"];
    const int last = beaten.empty() ? campaign::getStepBefore(map) : beaten[beaten.size() - 1]["id"].asInt();
    return map <= p.info.step / 1000 && last >= army["attackableKeyArmyId"].asInt();
}

void conquer(Player& p, int map, const Json::Value& army, int stars) {
    Json::Value &beaten = mapOf(p, map)["dai"], *entry = findArmy(beaten, army["id"].asInt());
    const bool isNew = !entry;
    if (isNew) entry = &beaten.append({});
    (*entry)["id"] = army["id"];
    (*entry)["sl"] = std::max(stars, (*entry)["sl"].asInt()); // his best day counts
    const bool isLast = army["id"] == p.table("wm_" + std::to_string(map))["completeKeyArmyId"];
    advance(p, map, army, isLast);
    p.push(messages.armyBeaten, {map, army["id"], *entry, isNew ? 0 : 1});
    if (payForMap(p, map)) p.push(messages.claimMap, {0, map}); // before a client can ask for it
}

namespace {

// Whoever names an army as well hears of the battle that he would fight there now.
Reply showMap(Player& p, int map, const std::optional<int>& about) {
    const Json::Value& row = p.table("wm_" + std::to_string(map));
    if (row.isNull()) return Illegal;
    Json::Value known = mapOf(p, map);
    known["gaps"] = Json::arrayValue;
    const Json::Value& gaps = std::as_const(p.state)["gaps"];
    for (const std::string& id : gaps.getMemberNames()) {
        if (!findArmy(row["armyDatas"], std::stoi(id))) continue;
        Json::Value& gap = known["gaps"].append({});
        gap["id"] = std::stoi(id);
        gap["ms"] = gaps[id];
    }
    const Json::Value* const foe = about ? findArmy(row["armyDatas"], *about) : nullptr;
    Json::Value& battle = known["battle"];
    if (foe && (*foe)["type"] != kLegion) {
        battle = battleAhead(p, armyWithGaps(p, *foe), FightDuel::Campaign, *about);
        battle["aad"] = armyAgainst(p, fullArmyOf(p), *foe);
        battle["vd"] = getVeil(p, map, *foe);
        setScene(battle, *foe);
    }
    return {map, known};
}

// What a victory brings, and what the report says of it.
void reward(Player& p, int map, const Json::Value& army, Battle& battle, bool isWhole) {
    did(p, Deed::CampaignVictory);
    noteVictory(p, army, battle.report);
    const int known = starsAgainst(p, map, army), merit = meritFor(p, army),
              forStars = campaign::getMeritForStar(merit) * std::max(0, battle.grade - known);
    battle.report["jg"] = p.gain(kMerit, merit + forStars);
    battle.report["jgs"] = forStars;
    const bool isFlawless = isWhole && battle.grade == campaign::kAllStars && known < campaign::kAllStars;
    battle.report["di"] = takeSpoils(p, army, isFlawless);
    const Json::Value& offered = p.state["general"]["crl"];
    const Json::ArrayIndex before = offered.size();
    conquer(p, map, army, battle.grade);
    if (!known) meetOnRoad(p, army);
    if (!known && army["id"] == campaign::kFirstBand) takeIn(p, campaign::kFirstComrade);
    for (Json::ArrayIndex i = before; i < offered.size(); ++i) battle.report["rec"].append(offered[i]);
}

// The last argument: he wants to be asked before his troops march out with gaps.
ReplyTo<AttackArmy> attack(Player& p, int map, int id, bool, bool isCareful) {
    using enum AttackArmy;
    const Json::Value* const army = findArmy(p.table("wm_" + std::to_string(map))["armyDatas"], id);
    if (!army || (*army)["type"] == kLegion) return Illegal;
    if (!isOnTheWay(p, map, *army)) return NotOpen;
    if (const auto answer = marchOut<AttackArmy>(p, isCareful); answer != Done) return answer;
    Battle battle = fight(p.world, armyAgainst(p, armyOf(p), *army), armyWithGaps(p, *army));
    bringHome(p, battle);
    const campaign::Veil veil = getVeil(p, map, *army);
    const bool isWhole = !p.state["gaps"].isMember((*army)["id"].asString());
    keepGaps(p, *army, battle);
    setNextTime(battle.report, armyWithGaps(p, *army));
    battle.report["tp"] = FightDuel::Campaign;
    battle.report["vd"] = veil;
    setScene(battle.report, *army);
    if (battle.grade > 0) reward(p, map, *army, battle, isWhole);
    announce(p, p.world.publish(reports::kCampaign, battle.report), FightDuel::Campaign);
    return Done;
}

} // namespace

void addCampaign(Messages& m) {
    m.on(messages.campaignMap, showMap);
    m.on(messages.attackArmy, attack);

    m.on(messages.armyRecords, [](Player& p, int map, int id) -> Reply {
        const Json::Value* const army = findArmy(p.table("wm_" + std::to_string(map))["armyDatas"], id);
        if (!army || (*army)["type"] == kLegion) return Illegal;
        return recordsOf(p.world, *army);
    });

    m.on(messages.claimMap, [](Player& p, int player, int map) -> Reply {
        if (player != p.id || p.table("wm_" + std::to_string(map)).isNull()) return Illegal;
        if (!payForMap(p, map)) return Illegal;
        return {Done, map};
    });
    m.also(messages.target, payForOldMaps);
    m.also(messages.target, bringFirstComrade);
}

} // namespace practice
