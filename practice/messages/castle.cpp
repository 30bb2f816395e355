// The castle: buildings, cooldowns, levies and their incidents, soldiers, offices.
#include "practice/beginnings.h"
#include "practice/court.h"
#include "practice/deeds.h"
#include "practice/heroes.h"
#include "practice/messages.h"
#include "rules/CityRules.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"

namespace practice {

namespace {

// The builders who will be free first, unless all have too much to do; -1 then.
int findBuilders(Player& p) {
    int best = -1;
    for (const Json::Value& cooldown : p.state["cd"]["cl"]) {
        const int id = cooldown["id"].asInt();
        if (id / 10 != kBuilders / 10 || p.isBlocked(id)) continue;
        if (best < 0 || p.secondsLeft(id) < p.secondsLeft(best)) best = id;
    }
    return best;
}

int countBuilders(const Player& p) {
    int count = 0;
    for (const Json::Value& cooldown : p.state["cd"]["cl"])
        count += cooldown["id"].asInt() / 10 == kBuilders / 10;
    return count;
}

// Luck with every levy: some gold, or an incident that waits for the player's word.
Reply collectTaxes(Player& p) {
    Json::Value& tax = p.state["tax"];
    const int silver = p.gain(kSilver, tax["sn"].asInt());
    const int gold = p.chance(5) ? p.gain(kGold, 10) : 0;
    if (tax["ii"].asInt() < 1 && p.chance(10)) {
        Json::Value& last = p.state["lastIncident"]; // the next one is another
        std::vector<int> possible;
        for (int id = 1; !p.table("ti_" + std::to_string(id)).isNull(); ++id) {
            if (id != last.asInt() &&
                p.table("ti_" + std::to_string(id))["comeoutLevel"].asInt() <= p.level())
                possible.push_back(id);
        }
        if (!possible.empty())
            tax["ii"] = last = possible[size_t(p.world.random(0, int(possible.size()) - 1))];
    }
    return {0, silver, gold, gold > 0};
}

void addTo(Json::Value& number, int64_t amount, int most) {
    number = int(std::clamp<int64_t>(number.asInt() + amount, 0, most));
}

void incident(Player& p, int type, int64_t amount) {
    if (type >= 1000) amount *= p.level();
    const auto change = [&](const char* good) {
        p.info[good] = int(std::clamp<int64_t>(p[good] + amount, 0, INT32_MAX));
    };
    Json::Value& tax = p.state["tax"];
    switch (type % 1000) {
    case 0: return addTo(tax["lo"], amount, city::kMostLoyalty);
    case 1: return change(kSilver);
    case 2: return change(kPrestige);
    case 3: return change(kGold);
    case 4: return addTo(tax["rt"], amount, std::max(50, tax["rt"].asInt()));
    case 5: return p.wait(kLevy, amount * 60);
    }
}

// --- what clients ask

Reply raiseBuilding(Player& p, int id) {
    const Json::Value& row = p.table("build_" + std::to_string(id));
    const int level = p.building(id);
    if (!level || level >= row["levelMax"].asInt()) return {-1, id};
    if (id != kHall && level >= p.building(kHall)) return {2, id};
    if (id == kHall && p.info.step < opening::getStepAbove(level)) return {5, id};

    const auto next = [&](const char* base, const char* factors) {
        return row[base].asInt64() * p.table("buildPar")[factors][level - 1].asInt64();
    };
    const int builders = findBuilders(p);
    if (builders < 0) return {3, id};
    if (!p.pay(kSilver, next("upgradeCostSilverBase", "upgrade_silver_par"))) return {1, id};
    p.build(id, level + 1);
    p.wait(builders, next("upgradeCostTimeBase", "upgrade_time_par"));
    openGrounds(p);
    return {0, id};
}

Reply endCooldown(Player& p, int id) { // for gold
    if (!p.findCooldown(id)) return -1;
    const int seconds = p.secondsLeft(id);
    if (!seconds) return 2;
    if (!p.pay(kGold, city::getClearCDPrice(seconds, p.cooldownRow(id)["clearCdTimePerGold"].asInt())))
        return 1;
    p.wait(id, -seconds);
    return 0;
}

Reply addBuilder(Player& p) {
    const int count = countBuilders(p);
    if (count >= city::getVipLevelBuyBuild(p.vipLevel())) return -1;
    if (!p.pay(kGold, city::getCreateBuildPrice(count))) return 1;
    p.cooldown(kBuilders + count);
    return 0;
}

Reply levy(Player& p) {
    Json::Value& left = p.state["tax"]["rt"];
    if (left.asInt() < 1) return 1;
    if (p.isBlocked(kLevy)) return 2;
    if (!p.room(kSilver)) return 3;
    left = left.asInt() - 1;
    p.wait(kLevy, p.cooldownRow(kLevy)["baseCostTime"].asInt());
    did(p, Deed::Levy);
    return collectTaxes(p);
}

Reply forceLevy(Player& p) { // it costs gold, and the people remember it
    Json::Value& tax = p.state["tax"];
    if (!p.room(kSilver)) return 2;
    if (!p.pay(kGold, city::getForcedLevyPrice(tax["fi"].asInt(), p.vipLevel()))) return 1;
    tax["fi"] = tax["fi"].asInt() + 1;
    addTo(tax["lo"], -1, city::kMostLoyalty);
    did(p, Deed::ForcedLevy);
    return collectTaxes(p);
}

Reply settleIncident(Player& p, int option) {
    const int id = std::exchange(p.state["tax"]["ii"], 0).asInt();
    const Json::Value& row = p.table("ti_" + std::to_string(id));
    if (row.isNull() || option < 0 || option > 1) return -1;
    const Json::Value& types = row[option ? "effectTyptList2" : "effectTyptList1"];
    const Json::Value& amounts = row[option ? "effectParameter2" : "effectParameter1"];
    for (Json::ArrayIndex i = 0; i < types.size(); ++i) incident(p, types[i].asInt(), amounts[i].asInt());
    return {0, option, id};
}

Reply conscript(Player& p, int soldiers) { // soldiers for food
    if (soldiers < 1 || soldiers > p.room(kSoldiers)) return 2;
    if (!p.pay(kFood, city::getFoodFor(soldiers, p.level(), science(p, kDryRations)))) return 1;
    did(p, Deed::Conscript);
    return {0, p.gain(kSoldiers, soldiers)};
}

Reply conscriptFreely(Player& p) {
    Json::Value& left = p.state["conscription"]["ft"];
    if (left.asInt() < 1) return 2;
    if (p.isBlocked(kConscription)) return 1;
    if (!p.room(kSoldiers)) return 3;
    left = left.asInt() - 1;
    p.wait(kConscription, p.cooldownRow(kConscription)["baseCostTime"].asInt());
    p.gain(kSoldiers, p.freeSoldiers());
    did(p, Deed::Conscript);
    return {0, 0}; // it took no food
}

Reply riseInOffice(Player& p) {
    const Json::Value& next = p.table("office").get(Json::ArrayIndex(p.info.office + 1), {});
    if (next.isNull()) return -1;
    if (p[kPrestige] < next["requireWeiWang"].asInt()) return 1;
    p.info.office = next["level"].asInt();
    p.gain(kSilver, 3 * next["salary"].asInt64());
    p.state["general"]["gm"] = next["canRecruitGeneralNum"];
    const Json::Value& hero =
        next["addCanRecruitGeneralRawId"].get(Json::ArrayIndex(std::max<int>(0, p.info.kingdom)), {});
    if (!hero.isNull()) offer(p, hero.asInt());
    return 0;
}

Reply drawSalary(Player& p) {
    if (!p.info.office) return -1;
    if (p.info.hasSalary) return 2;
    p.info.hasSalary = true;
    did(p, Deed::DrawSalary);
    p.gain(kSilver, salariesOf(p) * p.table("office")[p.info.office]["salary"].asInt64());
    return 0;
}

Reply buyOrder(Player& p) { // a military order for gold
    constexpr int kMost = 200;
    if (p.info.ordersBought >= city::kOrdersADay) return 1;
    if (p[kOrders] >= kMost) return 3;
    if (!p.pay(kGold, city::kOrderPrice)) return 2;
    p.info.ordersBought += 1;
    p.gain(kOrders, 1);
    return 0;
}

} // namespace

void openGrounds(Player& p) {
    for (const auto& [hall, id] : opening::kGrounds) {
        if (p.building(kHall) >= hall && !p.building(id)) p.build(id);
    }
}

void addCastle(Messages& m) {
    m.on(messages.raiseBuilding, raiseBuilding);
    m.on(messages.endCooldown, endCooldown);
    m.on(messages.addBuilder, addBuilder);
    m.on(messages.levy, levy);
    m.on(messages.forceLevy, forceLevy);
    m.on(messages.settleIncident, settleIncident);
    m.on(messages.conscript, conscript);
    m.on(messages.conscriptFreely, conscriptFreely);
    m.on(messages.riseInOffice, riseInOffice);
    m.on(messages.drawSalary, drawSalary);
    m.on(messages.buyOrder, buyOrder);
}

} // namespace practice
