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

// The builders who will be free first, unless all have too much to do.
std::optional<cooldowns::Id> findBuilders(const Player& p) {
    // Only builders that aren't blocked count, and the one with the fewest seconds left wins;
    // among equals it is the first in the list. An empty answer makes raiseBuilding say Cooling.
    std::optional<cooldowns::Id> best;
    for (const Wait& cooldown : p.cooldowns()) {
        const cooldowns::Id id(cooldown.id);
        if (id.getKind() != cooldowns::Build || p.isBlocked(id)) continue;
        if (!best || p.secondsLeft(id) < p.secondsLeft(*best)) best = id;
    }
    return best;
}

// Busy ones count too, for addBuilder takes its limit, its price and the next number from this.
int countBuilders(const Player& p) {
    return int(std::ranges::count_if(
        p.cooldowns(), [](const Wait& one) { return cooldowns::Id(one.id).getKind() == cooldowns::Build; }));
}

// Luck with every levy: some gold, or an incident that waits for the player's word.
template <class Answer>
ReplyTo<Answer> collectTaxes(Player& p) {
    const int silver = p.gain(kSilver, p.taxes.silver);
    const int gold = p.chance(5) ? p.gain(kGold, city::kFoundGold) : 0;
    if (p.taxes.incident < 1 && p.chance(10)) { // other than the last one
        std::vector<int> possible;
        // Rows are tried from 1 until one is missing, so their numbers must have no gap: without
        // row 4, row 5 would never come up.
        for (int id = 1; !p.table("ti_" + std::to_string(id)).isNull(); ++id) {
            if (id != p.taxes.lastIncident &&
                p.table("ti_" + std::to_string(id))["comeoutLevel"].asInt() <= p.level())
                possible.push_back(id);
        }
        // Nothing suits if the only row within his level is the last incident, and then there is
        // nothing to draw from. lastIncident outlives the player's answer, which clears incident
        // alone.
        if (!possible.empty())
            p.taxes.incident = p.taxes.lastIncident =
                possible[size_t(p.world.random(0, int(possible.size()) - 1))];
    }
    return {Done, silver, gold, gold > 0};
}

// The sum is made in 64 bits and clamped before it becomes an int again. Loyalty of 0 less 1 stays
// 0.
void addTo(Saved<int>& number, int64_t amount, int most) {
    number = int(std::clamp<int64_t>(number + amount, 0, most));
}

void changeByIncident(Player& p, int type, int amountInRow) {
    const int64_t amount = city::getIncidentAmount(type, amountInRow, p.level());
    const auto change = [&](const char* good) {
        p.info[good] = int(std::clamp<int64_t>(p[good] + amount, 0, INT32_MAX));
    };
    switch (city::getIncidentEffect(type)) {
    case city::Loyalty: return addTo(p.taxes.loyalty, amount, city::kMostLoyalty);
    case city::Silver: return change(kSilver);
    case city::Prestige: return change(kPrestige);
    case city::Gold: return change(kGold);
    // Whoever already has more than kLeviesADay left keeps them but gets none on top; a plain
    // limit of kLeviesADay would take some away.
    case city::Levies: return addTo(p.taxes.left, amount, std::max<int>(city::kLeviesADay, p.taxes.left));
    // The wait is in seconds, as in endCooldown, so this amount is in minutes: 5 become 300.
    case city::Rest: return p.wait(cooldowns::Levy, amount * 60);
    }
}

// --- what clients ask

ReplyTo<RaiseBuilding> raiseBuilding(Player& p, int id) {
    using enum RaiseBuilding;
    const Json::Value& row = p.table("build_" + std::to_string(id));
    const int level = p.building(id);
    // Level 0 is a building that he doesn't have yet, and this message can't put it up. An unknown
    // id has no row, so its levelMax reads as 0 and it is refused as well.
    if (!level || level >= row["levelMax"].asInt()) return {Illegal, id};
    // Nothing outgrows the Hall: with the Hall at 5, another building may go from 4 to 5 but not
    // from 5 to 6.
    if (id != buildings::Hall && level >= p.building(buildings::Hall)) return {BuildingTooLow, id};
    if (id == buildings::Hall && p.info.step < opening::getStepAbove(level)) return {NotOpen, id};

    const auto next = [&](const char* base, const char* factors) {
        // The factors begin with the step from level 1 to 2, at index 0, so level must be at least
        // 1 here. The product is made in 64 bits.
        return row[base].asInt64() * p.table("buildPar")[factors][level - 1].asInt64();
    };
    const auto builders = findBuilders(p);
    if (!builders) return {Cooling, id};
    // Paying comes last among the checks, so no refusal above costs him silver.
    if (!p.pay(kSilver, next("upgradeCostSilverBase", "upgrade_silver_par"))) return {NoSilver, id};
    // The new level holds at once; the wait only keeps the builders busy.
    p.build(id, level + 1);
    p.wait(*builders, next("upgradeCostTimeBase", "upgrade_time_par"));
    openGrounds(p);
    drillFormations(p);
    return {Done, id};
}

ReplyTo<EndCooldown> endCooldown(Player& p, int number) { // for gold
    using enum EndCooldown;
    const cooldowns::Id id(number);
    if (std::ranges::none_of(p.cooldowns(), [=](const Wait& one) { return one.id == id; })) return Illegal;
    const int seconds = p.secondsLeft(id);
    if (!seconds) return IsOver;
    if (!p.pay(kGold, city::getClearCDPrice(seconds, p.cooldownRow(id)["clearCdTimePerGold"].asInt())))
        return NoGold;
    p.wait(id, -seconds);
    return Done;
}

ReplyTo<Pay> addBuilder(Player& p) {
    const int count = countBuilders(p);
    if (count >= city::getVipLevelBuyBuild(p.vipLevel())) return Illegal;
    if (!p.pay(kGold, city::getCreateBuildPrice(count))) return Pay::NoGold;
    // The old count is the newcomer's number: with two builders the third gets 2. That needs
    // numbers from 0 without gaps.
    p.cooldown({cooldowns::Build, count});
    return Done;
}

ReplyTo<Levy> levy(Player& p) {
    using enum Levy;
    if (p.taxes.left < 1) return NoneLeft;
    if (p.isBlocked(cooldowns::Levy)) return Cooling;
    // Checked before the levy is spent, so that a full store doesn't use one up.
    if (!p.room(kSilver)) return NoRoom;
    p.taxes.left -= 1;
    p.wait(cooldowns::Levy);
    did(p, Deed::Levy);
    return collectTaxes<Levy>(p);
}

ReplyTo<ForceLevy> forceLevy(Player& p) { // it costs gold, and the people remember it
    using enum ForceLevy;
    if (!p.room(kSilver)) return NoRoom;
    if (!p.pay(kGold, city::getForcedLevyPrice(p.taxes.dearer))) return NoGold;
    p.taxes.forced += 1;
    addTo(p.taxes.loyalty, -1, city::kMostLoyalty);
    did(p, Deed::ForcedLevy);
    return collectTaxes<ForceLevy>(p);
}

Reply settleIncident(Player& p, int option) {
    const int id = p.taxes.incident;
    p.taxes.incident = 0;
    const Json::Value& row = p.table("ti_" + std::to_string(id));
    if (row.isNull() || option < 0 || option > 1) return Illegal;
    // Option 0 reads the first pair of lists, option 1 the second. Type and amount at the same
    // index belong together.
    const Json::Value& types = row[option ? "effectTyptList2" : "effectTyptList1"];
    const Json::Value& amounts = row[option ? "effectParameter2" : "effectParameter1"];
    for (Json::ArrayIndex i = 0; i < types.size(); ++i)
        changeByIncident(p, types[i].asInt(), amounts[i].asInt());
    return {Done, option, id};
}

ReplyTo<Conscript> conscript(Player& p, int soldiers) { // soldiers for food
    using enum Conscript;
    // The room is checked against the whole number, so he doesn't pay food for soldiers who won't
    // fit.
    if (soldiers < 1 || soldiers > p.room(kSoldiers)) return NoRoom;
    if (!p.pay(kFood, city::getFoodFor(soldiers, p.level(), science(p, kDryRations)))) return NoFood;
    did(p, Deed::Conscript);
    return {Done, p.gain(kSoldiers, soldiers)};
}

ReplyTo<ConscriptFreely> conscriptFreely(Player& p) {
    using enum ConscriptFreely;
    if (p.conscription.left < 1) return NoneLeft;
    if (p.isBlocked(cooldowns::Conscription)) return Cooling;
    if (!p.room(kSoldiers)) return NoRoom;
    p.conscription.left -= 1;
    p.wait(cooldowns::Conscription);
    p.gain(kSoldiers, p.freeSoldiers());
    did(p, Deed::Conscript);
    return {Done, 0}; // it took no food
}

ReplyTo<RiseInOffice> riseInOffice(Player& p) {
    // Beyond the highest office, get returns the null default, which ends in Illegal. Offices are
    // found by index, yet the new one is taken from the row's level, so the two must agree, here
    // and in drawSalary.
    const Json::Value& next = p.table("office").get(Json::ArrayIndex(p.info.office + 1), {});
    if (next.isNull()) return Illegal;
    if (p[kPrestige] < next["requireWeiWang"].asInt()) return RiseInOffice::NoPrestige;
    p.info.office = next["level"].asInt();
    p.gain(kSilver, city::kSalariesAtOnce * next["salary"].asInt64());
    p.state["general"]["gm"] = next["canRecruitGeneralNum"];
    // A kingdom below 0 counts as 0; cast to unsigned as it is, it would become a huge index.
    const Json::Value& hero =
        next["addCanRecruitGeneralRawId"].get(Json::ArrayIndex(std::max<int>(0, p.info.kingdom)), {});
    if (!hero.isNull()) offer(p, hero.asInt());
    return Done;
}

ReplyTo<DrawSalary> drawSalary(Player& p) {
    if (!p.info.office) return Illegal;
    if (p.info.hasSalary) return DrawSalary::Had;
    p.info.hasSalary = true;
    did(p, Deed::DrawSalary);
    p.gain(kSilver, salariesOf(p) * p.table("office")[p.info.office]["salary"].asInt64());
    return Done;
}

ReplyTo<BuyOrder> buyOrder(Player& p) { // a military order for gold
    using enum BuyOrder;
    constexpr int kMost = 200;
    if (p.info.ordersBought >= city::kOrdersADay) return NoneLeft;
    if (p[kOrders] >= kMost) return NoRoom;
    if (!p.pay(kGold, city::kOrderPrice)) return NoGold;
    p.info.ordersBought += 1;
    p.gain(kOrders, 1);
    return Done;
}

} // namespace

void openGrounds(Player& p) {
    // A ground is built only where its level is still 0, so this may run after every rise and
    // leaves raised buildings alone.
    for (const auto& [hall, id] : opening::kGrounds) {
        if (p.building(buildings::Hall) >= hall && !p.building(id)) p.build(id);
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
