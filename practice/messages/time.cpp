// What time does to a player, and what follows from the rest of his state.
#include "practice/arena.h"
#include "practice/contender.h"
#include "practice/court.h"
#include "practice/gear.h"
#include "practice/goods.h"
#include "practice/heroes.h"
#include "practice/mails.h"
#include "practice/messages.h"
#include "practice/passing.h"
#include "practice/sieges.h"
#include "practice/store.h"
#include "practice/war.h"
#include "rules/CityRules.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "rules/RealmRules.h"
#include "rules/TradeRules.h"

#include <cmath>

namespace practice {

namespace {

constexpr int64_t kHalfHour = kHour / 2;

// A price that swings between two values and changes every half hour.
double price(int64_t halfHour, double low, double high) {
    const double swing =
        0.8 * std::sin(double(halfHour % 100000) * 0.37) + 0.2 * std::sin(double(halfHour % 100000) * 1.9);
    return std::round((low + (high - low) * (swing + 1) / 2) * 100) / 100;
}

void setPrice(Json::Value& part, const char* name, int64_t halfHour, double low, double high) {
    part[name] = price(halfHour, low, high);
    part["pt"] = price(halfHour + 1, low, high) > part[name].asDouble();
}

// The workshop's accountants have a grade for so much of a levy. So a day's ten free productions bring about
// as much as seven.
constexpr int kSilverAGrade = 26;

// The day's chests are closed at its end, but nobody loses what he has earned.
void emptyChests(Player& p, int64_t dawn) {
    Json::Value left;
    emptyOnlineChest(p, left);
    emptyTaskChests(p, left);
    if (!left.isNull())
        sendGift(p.world, p.id, dawn, "You had earned more chests than you opened yesterday.", left);
}

void settleBuildings(Player& p) {
    if (p.info.step >= opening::kSciences && !p.building(kAcademy)) p.build(kAcademy);
    p.info.level = p.building(kHall);
    for (const int id : {kFolkHouses, kCountingHouse, kTreasury}) { // the town has no place for them
        if (p.building(id)) p.build(id, p.level());
    }
    const int64_t silver = city::getRoomForSilver(p.table("buildPar"), p.building(kTreasury),
                                                  p.table("build_0")["upgradeCostSilverBase"].asInt());
    p.info.mostSilver = int(city::getRoomWithScience(silver, science(p, kStrongrooms)));
    p.info.mostFood =
        int(city::getRoomWithScience(city::getRoomForFood(p.building(kGranary)), science(p, kGranaries)));
    p.info.mostSoldiers = city::getRoomForSoldiers(p.building(kBarracks));
}

// A larger granary trades more on the same day.
void settleMarket(Player& p, int64_t halfHour) {
    Json::Value& market = p.state["foodmarket"];
    const int most = trade::getFoodADay(p.info.mostFood);
    market["tv"] = std::clamp(market["tv"].asInt() + most - market["tvm"].asInt(), 0, most);
    market["tvm"] = most;
    setPrice(market, "pr", halfHour, 0.5, 2.0);
}

// How many strengthenings succeed, and whether that is rising. After each one that fails the smiths take more
// care, until one succeeds.
void settleSmiths(Player& p, int64_t halfHour) {
    constexpr int kCare = 15; // percent
    Json::Value& equip = p.state["equip"];
    const auto luck = [&](int64_t later) { return int(price(halfHour + 80 + later, 50, 100)); };
    equip["mv"] = std::min(100, luck(0) + kCare * p.state["failedInARow"].asInt());
    equip["mt"] = luck(1) > luck(0);
}

} // namespace

void passWorld(World& world) {
    Legions(world).pass();
    passSieges(world);
    passThrones(world);
    passWar(world);
    passArena(world);
    world.mines.pass();
    world.mines.tellMap();
}

void Player::pass() {
    const int64_t before = std::exchange(state["seen"], Json::Int64(now)).asInt64();
    const auto times = [&](int64_t period) { return std::max<int64_t>(0, now / period - before / period); };

    // Orders come back, and the fields by the castle yield food, as long as the granary isn't full.
    const int missing = std::max(0, city::kOrdersByThemselves - (*this)[kOrders]);
    gain(kOrders, std::min<int64_t>(times(city::kOrderTime), missing));
    info.nextOrder = (now / city::kOrderTime + 1) * city::kOrderTime;
    gain(kFood, std::min<int64_t>(times(kHour / 6) * foodInAnHour() / 6, room(kFood)));

    Json::Value& loyalty = state["tax"]["lo"]; // people forget
    loyalty = int(std::min<int64_t>(loyalty.asInt() + times(kHour / 2), city::kMostLoyalty));

    passHeroes(*this);
    passGear(*this);
    passFields(*this, before);
    passCastle(*this, before);
    passEffects(*this);
    passContender(*this);
    passMails(*this);

    for (Json::Value& cooldown : state["cd"]["cl"]) {
        if (cooldown["ft"].asInt64() <= now) cooldown["lc"] = false;
    }

    if (world.clock.day(now) > world.clock.day(before)) {
        emptyChests(*this, world.clock.dawn(world.clock.day(before) + 1));
        if (const int silver = sellWares(false)) push(messages.waresSold, {0, silver});
        merge(state, world.table("new_day"));
        state["foodmarket"]["tv"] = state["foodmarket"]["tvm"];
        settleTasks(*this);
        tellCard(*this);
        tellGuards(*this);
        const int64_t days = world.clock.day(now) - world.clock.day(before);
        info.enmity = int(std::max<int64_t>(0, info.enmity - days)); // his neighbours forget
        state["workShop"]["hid"] = int(world.clock.day(now) % 4);
    }
    countDay(*this);
    passPresence(*this, before);
}

void Player::settle() {
    settleBuildings(*this);
    Json::Value& tax = state["tax"];
    tax["fl"] = level(); // shown as the main hall's
    tax["ch"] = building(kCountingHouse);
    tax["ll"] = Legions(world).artOf(id, legion::kTaxOffice);
    tax["pv"] = prosperityOf(world, info.city);
    tax["sn"] = levy();
    tax["cd"] = cooldown(kLevy)["ft"];
    tax["cl"] = cooldown(kLevy)["lc"];

    state["conscription"]["cd"] = cooldown(kConscription)["ft"];
    const int64_t halfHour = (now + world.clock.zone()) / kHalfHour; // a morning is alike in every zone
    settleMarket(*this, halfHour);
    setPrice(state["workShop"], "pl", halfHour + 40, 0.6, 1.4);
    state["workShop"]["wlv"] = building(19);
    state["workShop"]["alv"] = tax["sn"].asInt() / kSilverAGrade;
    settleHeroes(*this);
    settleSmiths(*this, halfHour);
    settleGear(*this);
    settleLegion(*this);
    settleVip(*this);
    settleTasks(*this);
    settleThrone(*this);
    joinLadder(*this);
    settleArena(*this);
    settleShop(*this);
    settleLottery(*this);
    settleWorld(*this);
    settleDown(*this);
    judgeQuests(*this);
}

int Player::onLine(const char* line, int level, int amount) const {
    return city::onLine(table("buildPar")[line], level, amount);
}

int Player::freeSoldiers() const {
    const int level = building(kBarracks);
    return onLine("free_soldiers", level, level);
}

// Enough for whoever has no market yet. Later they feed half of the men who fall in careful battles, and
// whoever fights more needs farms.
int Player::foodInAnHour() const {
    const int plenty = 120 + 5 * level();
    return level() < opening::kFoodMarket ? plenty : std::min(plenty, level() * level() / 10);
}

// Folk houses, clerks, the legion's art and a rich city make it richer, and loyal people pay all they owe.
int Player::levy() const {
    const Json::Value& tax = state["tax"];
    const int percent = 100 + building(kFolkHouses) + building(kCountingHouse) + tax["ll"].asInt() +
                        realm::getLevyBonus(tax["pv"].asInt()) + science(*this, kFairTaxes);
    return int(world.levyAt(level()) * percent * city::getLevyPercent(tax["lo"].asInt()) / 10000);
}

int Player::sellWares(bool isExport) {
    Json::Value& shop = state["workShop"];
    const double level = isExport ? trade::kForeignLevel : shop["pl"].asDouble();
    int64_t silver = 0;
    for (Json::Value& ware : shop["wl"]) {
        silver += int64_t(trade::getWarePrice(ware["wq"].asInt(), ware["rn"].asInt(), shop["alv"].asInt(),
                                              ware["id"] == shop["hid"], level));
        ware["rn"] = 0;
    }
    return gain(kSilver, silver);
}

} // namespace practice
