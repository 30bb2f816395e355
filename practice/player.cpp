/*
 * Reads and changes one player's saved state, a JSON tree that belongs to the world. A Player
 * holds references into that tree, so a change by build(), pay() or gain() is at once a change of
 * the record, with no step to save it. All its waiting is measured against `now`, taken once at
 * construction. Cooldowns pile up through wait(), which finally sees to it that levy, drill and
 * smiths aren't all blocked. complete() and newPlayer() build whole states from the tables of
 * defaults.
 */
#include "practice/player.h"

#include "engine/base/json.h"
#include "practice/deeds.h"
#include "practice/mails.h"
#include "rules/NameRules.h"
#include "rules/StoreRules.h"

#include <algorithm>
#include <array>
#include <climits>
#include <utility>

namespace practice {

namespace {

// Goods with a store, each with the member that holds its capacity. Only room() looks here; gain()
// may go beyond it.
constexpr std::pair<std::string_view, const char*> kCapacities[] = {
    {kSilver, "slm"}, {kFood, "fdm"}, {kSoldiers, "snm"}};

// What somebody has changed by hand so that nobody could read it becomes what a new player has.
void mend(Json::Value& value, const Json::Value& fresh, const std::string& name = "player") {
    // A number of any size passes for a number. isConvertibleTo() would turn down one too large
    // for an int where the default is a small one, and a time in 64 bits would be lost.
    const auto isNumber = [](const Json::Value& one) { return one.isNumeric() || one.isBool(); };
    if (value.isNull() || fresh.isNull()) return;
    if (isNumber(fresh) ? !isNumber(value) : !value.isConvertibleTo(fresh.type())) {
        log("%s can't be %s", name.c_str(), writeJson(value).c_str());
        value = fresh;
    } else if (fresh.isObject()) {
        // Only members that a new player has are compared, and lists are not entered: their
        // entries stay as they are. The name grows into a path for the log, such as
        // player.playerInfo.
        for (auto part = fresh.begin(); part != fresh.end(); ++part)
            mend(value[part.name()], *part, name + "." + part.name());
    }
}

} // namespace

Player::Player(World& world, int id)
    : world(world), id(id), now(world.now()), state(world.player(id)), info(state["playerInfo"]) {}

int Player::vipLevel() const {
    // It counts the gold he has bought, not what he holds, so spending doesn't lower the level.
    return store::getVipLevel(json::list<int>(world.table("vipconv")), info.goldBought);
}

bool Player::mayEnter(const events::Entry& event) const {
    return event.admits({.kingdom = info.kingdom, .level = level(), .days = world.age()});
}

Json::Value* Player::findBuilding(int id) const {
    for (Json::Value& building : state["castle"]["bl"]) {
        if (building["rid"] == id) return &building;
    }
    return nullptr;
}

std::optional<Hero<>> Player::findHero(int id) const {
    for (const Hero<>& hero : heroes()) {
        if (hero.id == id) return hero;
    }
    return {};
}

std::vector<Hero<>> Player::heroes() const {
    return listOf<Hero<>>(state["general"]["agl"]);
}

bool Player::hasBeaten(int army) const {
    for (const Json::Value& map : state["campaign"]) {
        for (const Json::Value& beaten : map["dai"]) {
            if (beaten["id"] == army) return true;
        }
    }
    return false;
}

int Player::building(int id) const {
    const Json::Value* const building = findBuilding(id);
    return building ? (*building)["lv"].asInt() : 0;
}

// Sets the level outright rather than raising it, and adds the building when he has none with that
// id.
void Player::build(int id, int level) {
    Json::Value* building = findBuilding(id);
    if (!building) {
        building = &state["castle"]["bl"].append({});
        (*building)["rid"] = id;
    }
    (*building)["lv"] = level;
}

bool Player::pay(const char* good, int64_t amount) {
    // A negative amount is refused, as it would otherwise add to his goods. Zero succeeds and
    // counts as no deed.
    if (amount < 0 || (*this)[good] < amount) return false;
    info.json[good] = Json::Int((*this)[good] - amount);
    if (amount && good == std::string_view(kGold)) did(*this, Deed::SpendGold);
    return true;
}

int Player::room(const char* good) const {
    for (const auto& [name, capacity] : kCapacities) {
        // gain() can fill a store past its capacity: with 6200 in a store for 5000 the room is 0,
        // not -1200.
        if (name == good) return std::max(0, (*this)[capacity] - (*this)[good]);
    }
    return INT_MAX - (*this)[good];
}

int Player::gain(const char* good, int64_t amount) {
    // Holding INT_MAX - 10, he gets 10 out of 50. A negative amount brings 0.
    const int gained = int(std::clamp<int64_t>(amount, 0, INT_MAX - (*this)[good]));
    info.json[good] = (*this)[good] + gained;
    return gained;
}

std::vector<Wait> Player::cooldowns() const {
    return listOf<Wait>(state["cd"]["cl"]);
}

std::optional<Wait> Player::findCooldown(cooldowns::Id id) const {
    for (const Wait& known : cooldowns()) {
        if (known.id == id) return known;
    }
    return {};
}

int Player::secondsLeft(cooldowns::Id id) const {
    const auto known = findCooldown(id);
    return known ? int(std::max<int64_t>(0, known->end - now)) : 0;
}

bool Player::isBlocked(cooldowns::Id id) const {
    const auto known = findCooldown(id);
    // The flag isn't cleared when time runs out, so the end has to be checked as well.
    return known && known->end > now && known->isBlocking;
}

// The Wait writes through to the saved entry: wait() changes what it gets from here and stores
// nothing itself. A new one ends at 0, long over.
Wait Player::cooldown(cooldowns::Id id) {
    if (const auto known = findCooldown(id)) return *known;
    Json::Value& added = state["cd"]["cl"].append({});
    Wait fresh(added);
    fresh.id = id;
    fresh.end = 0;
    fresh.isBlocking = false;
    return fresh;
}

const Json::Value& Player::cooldownRow(cooldowns::Id id) const {
    for (const Json::Value& row : world.table("cd")) {
        // Rows go by kind, so ids of one kind share a row. Without a row the null value reads as 0
        // for both its time and its limit.
        if (row["type"] == id.getKind()) return row;
    }
    return Json::Value::nullSingleton();
}

void Player::wait(cooldowns::Id id) {
    wait(id, cooldownRow(id)["baseCostTime"].asInt());
}

void Player::wait(cooldowns::Id id, int64_t seconds) {
    Wait cooldown = this->cooldown(id);
    // Time is added to what is left, or to now when that is over. At 1000, with an end of 1300,
    // 600 more seconds give 1900: 900 are left, which blocks at a limit of 900 but not of 1800.
    // Negative seconds shorten the wait, though never to before now.
    const int64_t end = std::max<int64_t>(now, cooldown.end) + seconds;
    cooldown.end = std::max(now, end);
    cooldown.isBlocking = end > now && end - now >= cooldownRow(id)["lockTime"].asInt64();
    // Must come last, since it reads the end and the flag just written.
    keepSomebodyAtWork(id);
}

// While the people rest, silver or merit has a use: masters or smiths go on, whoever would be back first. But
// those who have just tired do rest: he has read after how much work.
void Player::keepSomebodyAtWork(cooldowns::Id tired) {
    constexpr std::array kWorkers = {cooldowns::HardTrain, cooldowns::Enhance};
    const auto isResting = [this](auto kind) { return isBlocked(kind); };
    if (!isResting(cooldowns::Levy) || !std::ranges::all_of(kWorkers, isResting)) return;
    // false sorts before true, so the one who has just tired comes second whatever his time: drill
    // with 1800 seconds left, just tired, loses to smiths with 3000. After a levy both are false,
    // and the shorter wait decides.
    Wait first = cooldown(std::ranges::min(
        kWorkers, {}, [&](auto kind) { return std::pair(kind == tired.getKind(), secondsLeft(kind)); }));
    first.end = now;
    first.isBlocking = false;
    // The news goes out only the first time; the mark is kept in his state.
    if (std::exchange(state["knowsEarlyRisers"], true).asBool()) return;
    const char* const who =
        cooldowns::Id(first.id).getKind() == cooldowns::HardTrain ? "drill masters" : "smiths";
    sendNews(world, this->id, now, News::Words,
             {{"ct",
               "Levy, drill masters and smiths were all at rest, and you had nothing left to do. So your " +
                   std::string(who) +
                   " got up early: they are ready for you now. Whenever all three rest, somebody will do you "
                   "that favour."}});
}

void Player::push(int player, ReplyId message, std::initializer_list<Json::Value> msg) {
    World::Push& push = world.pushes.emplace_back(World::Push{player, message, Json::arrayValue});
    for (const Json::Value& value : msg) push.msg.append(value);
}

Json::Value complete(World& world, const Json::Value& player) {
    Json::Value fresh = world.table("new_day");
    merge(fresh, world.table("new_player"));
    // `fresh` stays untouched by the player's own values, because mend() needs the plain defaults
    // to compare with.
    Json::Value state = fresh;
    merge(state, player);
    mend(state, fresh);
    return state;
}

Json::Value newPlayer(World& world, int id, const std::string& name) {
    Json::Value state = complete(world, Json::objectValue);
    // Info writes into `state`, which is only returned: it is up to the caller to put it among the
    // players.
    Info info(state["playerInfo"]);
    info.id = id;
    info.name = name;
    info.banner = naming::getFirstLetter(name);
    info.created = info.seen = world.now();
    state["seen"] = Json::Int64(world.now());
    return state;
}

} // namespace practice
