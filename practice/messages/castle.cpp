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
    for (const Wait& cooldown : p.cooldowns()) {
        const int id = cooldown.id;
        if (id / 10 != kBuilders / 10 || p.isBlocked(id)) continue;
        if (best < 0 || p.secondsLeft(id) < p.secondsLeft(best)) best = id;
    }
    return best;
}

int countBuilders(const Player& p) {
    return int(
        std::ranges::count_if(p.cooldowns(), [](const Wait& one) { return one.id / 10 == kBuilders / 10; }));
}

// Luck with every levy: some gold, or an incident that waits for the player's word.
Reply collectTaxes(Player& p) {
    const int silver = p.gain(kSilver, p.taxes.silver);
    const int gold = p.chance(5) ? p.gain(kGold, city::kFoundGold) : 0;
    if (p.taxes.incident < 1 && p.chance(10)) { // other than the last one
        std::vector<int> possible;
        for (int id = 1; !p.table("ti_" + std::to_string(id)).isNull(); ++id) {
            if (id != p.taxes.lastIncident &&
                p.table("ti_" + std::to_string(id))["comeoutLevel"].asInt() <= p.level())
                possible.push_back(id);
        }
        if (!possible.empty())
            p.taxes.incident = p.taxes.lastIncident =
                possible[size_t(p.world.random(0, int(possible.size()) - 1))];
    }
    return {0, silver, gold, gold > 0};
}

void addTo(Saved<int>& number, int64_t amount, int most) {
    number = int(std::clamp<int64_t>(number + amount, 0, most));
}

void incident(Player& p, int type, int64_t amount) {
    if (type >= 1000) amount *= p.level();
    const auto change = [&](const char* good) {
        p.info[good] = int(std::clamp<int64_t>(p[good] + amount, 0, INT32_MAX));
    };
    switch (type % 1000) {
    case 0: return addTo(p.taxes.loyalty, amount, city::kMostLoyalty);
    case 1: return change(kSilver);
    case 2: return change(kPrestige);
    case 3: return change(kGold);
    case 4: return addTo(p.taxes.left, amount, std::max<int>(city::kLeviesADay, p.taxes.left));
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
    if (std::ranges::none_of(p.cooldowns(), [=](const Wait& one) { return one.id == id; })) return -1;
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
    if (p.taxes.left < 1) return 1;
    if (p.isBlocked(kLevy)) return 2;
    if (!p.room(kSilver)) return 3;
    p.taxes.left -= 1;
    p.wait(kLevy, p.cooldownRow(kLevy)["baseCostTime"].asInt());
    did(p, Deed::Levy);
    return collectTaxes(p);
}

Reply forceLevy(Player& p) { // it costs gold, and the people remember it
    if (!p.room(kSilver)) return 2;
    if (!p.pay(kGold, city::getForcedLevyPrice(p.taxes.forced, p.vipLevel()))) return 1;
    p.taxes.forced += 1;
    addTo(p.taxes.loyalty, -1, city::kMostLoyalty);
    did(p, Deed::ForcedLevy);
    return collectTaxes(p);
}

Reply settleIncident(Player& p, int option) {
    const int id = p.taxes.incident;
    p.taxes.incident = 0;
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
    if (p.conscription.left < 1) return 2;
    if (p.isBlocked(kConscription)) return 1;
    if (!p.room(kSoldiers)) return 3;
    p.conscription.left -= 1;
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
    p.gain(kSilver, city::kSalariesAtOnce * next["salary"].asInt64());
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
