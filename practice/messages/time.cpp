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
double priceAt(int64_t halfHour, double low, double high) {
    const double swing =
        0.8 * std::sin(double(halfHour % 100000) * 0.37) + 0.2 * std::sin(double(halfHour % 100000) * 1.9);
    return std::round((low + (high - low) * (swing + 1) / 2) * 100) / 100;
}

void setPrice(auto& part, Saved<double>& price, int64_t halfHour, double low, double high) {
    price = priceAt(halfHour, low, high);
    part.isRising = priceAt(halfHour + 1, low, high) > price;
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

void tellOfWares(Player& p, int silver, int64_t dawn) {
    if (p.world.present.contains(p.id)) return p.push(messages.waresSold, {0, silver});
    sendNews(p.world, p.id, dawn, News::Words,
             {{"ct", "At dawn your workshop sold its wares for " + grouped(silver) + " silver."}});
}

void settleBuildings(Player& p) {
    if (p.info.step >= opening::kSciences && !p.building(buildings::Academy)) p.build(buildings::Academy);
    p.info.level = p.building(buildings::Hall);
    for (const int id : {buildings::FolkHouses, buildings::CountingHouse,
                         buildings::Treasury}) { // the town has no place for them
        if (p.building(id)) p.build(id, p.level());
    }
    const int64_t silver = city::getRoomForSilver(p.table("buildPar"), p.building(buildings::Treasury),
                                                  p.table("build_0")["upgradeCostSilverBase"].asInt());
    p.info.mostSilver = int(city::getRoomWithScience(silver, science(p, kStrongrooms)));
    p.info.mostFood = int(city::getRoomWithScience(city::getRoomForFood(p.building(buildings::Granary)),
                                                   science(p, kGranaries)));
    p.info.mostSoldiers = city::getRoomForSoldiers(p.building(buildings::Barracks));
}

// A larger granary trades more on the same day.
void settleMarket(Player& p, int64_t halfHour) {
    FoodMarket& market = p.market;
    const int most = trade::getFoodADay(p.info.mostFood);
    market.left = std::clamp(market.left + most - market.most, 0, most);
    market.most = most;
    setPrice(market, market.price, halfHour, 0.5, 2.0);
}

// How many strengthenings succeed, and whether that is rising. After each one that fails the smiths take more
// care, until one succeeds.
void settleSmiths(Player& p, int64_t halfHour) {
    constexpr int kCare = 15; // percent
    Json::Value& equip = p.state["equip"];
    const auto luck = [&](int64_t later) { return int(priceAt(halfHour + 80 + later, 50, 100)); };
    equip["mv"] = std::min(100, luck(0) + kCare * p.state["failedInARow"].asInt());
    equip["mt"] = luck(1) > luck(0);
}

// Clients also look for some of them in the parts to which they belong.
void settleCooldowns(Player& p) {
    constexpr std::pair<const char*, cooldowns::Kind> kParts[] = {{"tax", cooldowns::Levy},
                                                                  {"conscription", cooldowns::Conscription},
                                                                  {"equip", cooldowns::Enhance},
                                                                  {"appoint", cooldowns::Appoint},
                                                                  {"shop", cooldowns::Shop}};
    for (const auto& [name, id] : kParts) {
        const Wait cooldown = p.cooldown(id);
        Json::Value& part = p.state[name];
        part["cd"] = cooldown.end;
        if (part.isMember("cl")) part["cl"] = cooldown.isBlocking;
    }
}

} // namespace

// Where one of them stumbles, the others go on.
void passWorld(World& world) {
    attempt("legions", [&] { Legions(world).pass(); });
    attempt("sieges", [&] { passSieges(world); });
    attempt("thrones", [&] { passThrones(world); });
    attempt("war", [&] { passWar(world); });
    attempt("arena", [&] { passArena(world); });
    attempt("mines", [&] {
        world.mines.pass();
        world.mines.tellMap();
    });
}

void Player::pass() {
    const int64_t before = std::exchange(state["seen"], Json::Int64(now)).asInt64();
    const auto times = [&](int64_t period) { return std::max<int64_t>(0, now / period - before / period); };

    // Orders come back, and the fields by the castle yield food, as long as the granary isn't full.
    const int missing = std::max(0, city::kOrdersByThemselves - (*this)[kOrders]);
    gain(kOrders, std::min<int64_t>(times(city::kOrderTime), missing));
    info.nextOrder = (now / city::kOrderTime + 1) * city::kOrderTime;
    gain(kFood, std::min<int64_t>(times(kHour / 6) * foodInAnHour() / 6, room(kFood)));

    const int64_t forgotten = times(kHour / 2); // by the people
    taxes.loyalty = int(std::min<int64_t>(taxes.loyalty + forgotten, city::kMostLoyalty));

    passHeroes(*this);
    passGear(*this);
    passFields(*this, before);
    passCastle(*this, before);
    passEffects(*this);
    passContender(*this);
    passRaid(*this);
    passMails(*this);

    for (Wait& cooldown : cooldowns()) {
        if (cooldown.end <= now) cooldown.isBlocking = false;
    }

    if (world.clock.day(now) > world.clock.day(before)) {
        const int64_t dawn = world.clock.dawn(world.clock.day(before) + 1);
        emptyChests(*this, dawn);
        if (const int silver = sellWares(false)) tellOfWares(*this, silver, dawn);
        merge(state, world.table("new_day"));
        fillMarket(*this);
        taxes.left = city::kLeviesADay;
        market.left = market.most;
        settleTasks(*this);
        tellCard(*this);
        tellGuards(*this);
        const int64_t days = world.clock.day(now) - world.clock.day(before);
        info.enmity = int(std::max<int64_t>(0, info.enmity - days)); // his neighbours forget
        workshop.hot = int(world.clock.day(now) % 4);
    }
    countDay(*this);
    passPresence(*this, before);
}

void Player::settle() {
    settleBuildings(*this);
    taxes.hall = level();
    taxes.countingHouse = building(buildings::CountingHouse);
    taxes.taxOffice = Legions(world).artOf(id, legion::kTaxOffice);
    taxes.prosperity = prosperityOf(world, info.city);
    taxes.silver = levy();
    taxes.dearer = std::max(0, taxes.forced - vipLevel());

    const int64_t halfHour = (now + world.clock.zone()) / kHalfHour; // a morning is alike in every zone
    settleMarket(*this, halfHour);
    setPrice(workshop, workshop.priceLevel, halfHour + 40, 0.6, 1.4);
    workshop.level = building(buildings::Workshop);
    workshop.accountants = taxes.silver / kSilverAGrade;
    settleCooldowns(*this);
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
    const int level = building(buildings::Barracks);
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
    const int percent = 100 + building(buildings::FolkHouses) + building(buildings::CountingHouse) +
                        taxes.taxOffice + realm::getLevyBonus(taxes.prosperity) + science(*this, kFairTaxes);
    return int(world.levyAt(level()) * percent * city::getLevyPercent(taxes.loyalty) / 10000);
}

int Player::sellWares(bool isExport) {
    const double level = isExport ? trade::kForeignLevel : double(workshop.priceLevel);
    int64_t silver = 0;
    for (Ware& ware : listOf<Ware>(workshop.wares)) {
        silver += int64_t(trade::getWarePrice(ware.quality, ware.pieces, workshop.accountants,
                                              ware.id == workshop.hot, level));
        ware.pieces = 0;
    }
    return gain(kSilver, silver);
}

} // namespace practice
