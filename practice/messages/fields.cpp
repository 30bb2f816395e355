// The fields round a city and the silver mines below it: who holds them, what they yield, and who drives whom
// out. Lords of the neighbourhood take what is free from day to day; only what players do is saved.
#include "practice/battles.h"
#include "practice/deeds.h"
#include "practice/foes.h"
#include "practice/goods.h"
#include "practice/heroes.h"
#include "practice/mails.h"
#include "practice/messages.h"
#include "practice/passing.h"
#include "rules/Messages.h"
#include "rules/ResourceUtil.h"

namespace practice {

namespace {

constexpr int64_t kHolding = ResourceUtil::HOURS * kHour, kShelter = kHour / 2; // seconds

struct Grid {
    int city, page, grid;
    bool isFarm() const { return page == kFarm; }
    int kind() const { return isFarm() ? 0 : 1; } // in mails
    std::string name() const { return std::to_string(page) + "." + std::to_string(grid); }
    std::string land() const { return std::to_string(city) + "/" + name(); }
};

// What is saved of it: null until a player has held it.
const Json::Value& savedOf(const World& world, const Grid& at) {
    return world.document["realm"]["fields"][std::to_string(at.city)][at.name()];
}

Json::Value& changed(World& world, const Grid& at) {
    return world.document["realm"]["fields"][std::to_string(at.city)][at.name()];
}

// Who holds it: {"pi": his number, "ft": until when, "ir": the harvest is rushed}; null for nobody.
Json::Value holdingOf(World& world, const Grid& at) {
    const Json::Value& taken = savedOf(world, at);
    if (taken["ft"].asInt64() > world.now()) return taken;

    const auto [lord, since] = world.chronicle.holderOf(at.city, at.page, at.grid, world.now());
    if (!lord || since < taken["ft"].asInt64()) return {};
    Json::Value holding;
    holding["pi"] = lord;
    holding["ft"] = Json::Int64(since + kHolding);
    holding["ir"] = false;
    return holding;
}

int yieldOf(World& world, const Grid& at) { // in an hour
    const Json::Value& base = world.table("baseValue");
    return at.isFarm()
               ? ResourceUtil::getFarmlandGridOutPut(base["farmlandOutputBase"].asInt(), at.city, at.grid)
               : ResourceUtil::getSliverMineGridOutPut(base["silverOutputBase"].asInt(), at.city, at.page,
                                                       at.grid);
}

// What a player's grid has brought up to then. It stays there until somebody takes it, or its time is up.
int64_t grownBy(int64_t then, Player& holder, const Grid& at, const Json::Value& holding) {
    const int percent =
        100 + science(holder, at.isFarm() ? kIrrigation : kDeepShafts) +
        Legions(holder.world).artOf(holder.id, at.isFarm() ? legion::kSharedFields : legion::kSharedMines);
    // What works for him counts for the hours that it has worked.
    const int64_t end = holding["ft"].asInt64(), from = end - kHolding, until = std::clamp(then, from, end),
                  seconds =
                      until - from + effectOver(holder, at.isFarm() ? "farm" : "mine", from, until) / 100;
    const int64_t yield = int64_t(yieldOf(holder.world, at)) * percent * seconds / (100 * kHour);
    return holding["ir"].asBool() ? 2 * yield : yield;
}

// The harvest up to then goes to its holder, when he is a player who has not had it yet.
int harvest(World& world, const Grid& at, const Json::Value& holding, int64_t then) {
    const int id = holding["pi"].asInt();
    if (holding["over"].asBool() || !world.realm.isPlayed(id)) return 0;
    Player holder(world, id);
    const int gained = holder.gain(at.isFarm() ? kFood : kSilver, grownBy(then, holder, at, holding));
    const int64_t end = holding["ft"].asInt64();
    if (then >= end)
        sendNews(world, id, end, News::Field,
                 {{"rt", at.kind()}, {"ihtf", true}, {"idr", holding["ir"]}, {"gn", gained}});
    return gained;
}

// One attacks the field of another, or of bandits: true when it is his from then on.
bool storm(World& world, const Grid& at, int attacker, const Json::Value& holding, const Army& army,
           int64_t time) {
    const Outcome outcome = duel(world, attacker, army, {.fieldYield = 24 * yieldOf(world, at)},
                                 at.isFarm() ? FightDuel::Farm : FightDuel::Mine);
    const bool isWon = outcome.grade > 0;
    const int holder = holding["pi"].asInt();
    world.chronicle.note(
        {Event::Field, time, attacker, holder, isWon, {at.city, at.page, at.grid}, outcome.report});
    sendNews(world, attacker, time, News::Field, // also for who was cut off before its end
             {{"rt", at.kind()}, {"iap", true}, {"iaw", isWon}, {"pn", army.name}, {"ba", outcome.report}});
    if (!holder) return isWon;
    const int gained = isWon ? harvest(world, at, holding, time) : 0;
    sendNews(world, holder, time, News::Field,
             {{"rt", at.kind()},
              {"iap", false},
              {"iaw", isWon},
              {"idr", holding["ir"]},
              {"pn", world.realm.nameOf(attacker)},
              {"gn", gained},
              {"ba", outcome.report}});
    return isWon;
}

// Every grid that a player holds, or whose harvest he has not had yet.
template <class F>
void forEachOf(Player& p, F use) {
    for (Json::Value& city : p.world.document["realm"]["fields"]) {
        for (const std::string& name : city.getMemberNames()) {
            if (city[name]["pi"] == p.id && !city[name]["over"].asBool()) use(city[name]);
        }
    }
}

int countOwn(Player& p, bool isFarm) { // those of a city that he has left are out of his sight
    int own = 0;
    forEachOf(p, [&](const Json::Value& field) {
        own += field["farm"].asBool() == isFarm && field["at"][0] == p.info.city;
    });
    return own;
}

Json::Value listOf(Player& p, int page) {
    Json::Value list = Json::arrayValue;
    for (int grid = 0; grid < ResourceUtil::GRIDS; ++grid) {
        const Grid at{p.info.city, page, grid};
        Json::Value holding = holdingOf(p.world, at);
        if (holding.isNull()) continue;
        if (holding["pi"] == p.id) holding["gr"] = Json::Int64(grownBy(p.now, p, at, holding));
        holding["id"] = grid;
        holding["pi"] = p.world.realm.record(holding["pi"].asInt()).json;
        list.append(holding);
    }
    return list;
}

constexpr int kBandit = 83;                 // his portrait
constexpr int kGuanHai = 248, kLeiBo = 161; // who serve nobody

// Bandits where nobody else is: the better the field, the stronger.
Army banditsOf(Player& p, const Grid& at) {
    const int level = std::clamp(p.level() - 2 - at.grid / 2, 1, 150);
    Army army = armyOf(p.world, "Bandits", level, {kGuanHai, kLeiBo}, 60);
    army.portrait = kBandit;
    return army;
}

// In the villages nobody has much to defend, and players defend theirs with all their men.
bool isGuarded(Player& p, const Grid& at, const Json::Value& holding) {
    constexpr int kLastVillage = 2;
    return at.city > kLastVillage && !p.world.realm.isPlayed(holding["pi"].asInt());
}

Army holdersOf(Player& p, const Grid& at, const Json::Value& holding) {
    const int holder = holding["pi"].asInt();
    return holder ? garrisonOf(p.world, holder) : banditsOf(p, at);
}

int worthOf(World& world, const Grid& at) { // in percent of the best
    return 100 * yieldOf(world, at) / yieldOf(world, {at.city, std::min(at.page, 0), 0});
}

// Whom he meets there.
Army defendersOf(Player& p, const Grid& at, const Json::Value& holding) {
    const Army holders = holdersOf(p, at, holding);
    return isGuarded(p, at, holding) ? guardsOf(p, holders, at.land(), worthOf(p.world, at)) : holders;
}

int foretellAt(Player& p, const Grid& at, const Json::Value& holding) {
    const Army holders = holdersOf(p, at, holding);
    return isGuarded(p, at, holding) ? foretellGuards(p, holders, at.land(), worthOf(p.world, at))
                                     : foretell(p.world, fullArmyOf(p), holders);
}

// How many of ten attacks he would win at each grid; -1 where he is at home.
Json::Value chancesAt(Player& p, int page) {
    const bool isAnybodyThere = !armyOf(p).troops.empty();
    Json::Value chances = Json::arrayValue;
    for (int grid = 0; isAnybodyThere && grid < ResourceUtil::GRIDS; ++grid) {
        const Grid at{p.info.city, page, grid};
        const Json::Value holding = holdingOf(p.world, at);
        chances.append(holding["pi"] == p.id ? -1 : foretellAt(p, at, holding));
    }
    return chances;
}

Reply show(Player& p, int page) {
    Json::Value shown;
    if (page == kFarm) {
        shown["fgl"] = listOf(p, kFarm);
        shown["fvi"] = chancesAt(p, kFarm);
    } else {
        shown["csp"] =
            std::clamp(page, 0, std::max(0, ResourceUtil::getCitySliverMinePageNum(p.info.city) - 1));
        shown["sgl"] = listOf(p, shown["csp"].asInt());
        shown["svi"] = chancesAt(p, shown["csp"].asInt());
        shown["sh"] = countOwn(p, false);
    }
    return shown;
}

void tell(Player& p, int page) { // the map after a change
    p.push(messages.farms, {show(p, page).msg[0]});
}

bool isThere(const Grid& at) {
    return at.grid >= 0 && at.grid < ResourceUtil::GRIDS && at.page >= kFarm &&
           at.page < std::max(1, ResourceUtil::getCitySliverMinePageNum(at.city));
}

// Whoever names a grid as well hears of the battle that he would fight there now.
Reply showWithFoes(Player& p, int page, const std::optional<int>& grid) {
    const Grid at{p.info.city, page, grid.value_or(-1)};
    const Json::Value holding = isThere(at) ? holdingOf(p.world, at) : Json::Value();
    if (!isThere(at) || holding["pi"] == p.id) return show(p, page);
    const int kind = at.isFarm() ? FightDuel::Farm : FightDuel::Mine;
    const Army foe = defendersOf(p, at, holding);
    Reply shown = show(p, page);
    Json::Value& battle = shown.msg[0]["battle"];
    battle = battleAhead(p, foe, kind, at.grid);
    battle["bid"] = landOf(p.world, kind, foe);
    return shown;
}

ReplyTo<TakeField> occupy(Player& p, const Grid& at, bool isCareful) {
    using enum TakeField;
    World& world = p.world;
    const Json::Value holding = isThere(at) ? holdingOf(world, at) : Json::Value();
    if (!isThere(at) || holding["pi"] == p.id) return Illegal;
    const Json::Value& office = p.table("office").get(Json::ArrayIndex(p.info.office), {});
    if (countOwn(p, at.isFarm()) >=
        office[at.isFarm() ? "canOccupyFarmlandNum" : "canOccupySilverMineNum"].asInt())
        return HasMost;
    if (holding["since"].asInt64() + kShelter > p.now) return IsProtected;
    if (const auto answer = marchOut<TakeField>(p, isCareful); answer != Done) return answer;

    const int holder = holding["pi"].asInt();
    const Army army = world.realm.isPlayed(holder) ? world.realm.callUp(holder) : defendersOf(p, at, holding);
    if (storm(world, at, p.id, holding, army, p.now)) {
        did(p, at.isFarm() ? Deed::TakeFarm : Deed::TakeMine);
        Json::Value& taken = changed(world, at);
        if (taken["ft"].asInt64() <= p.now) harvest(world, at, taken, p.now); // somebody who is away since
        taken = Json::objectValue;
        taken["pi"] = p.id;
        taken["since"] = Json::Int64(p.now);
        taken["ft"] = Json::Int64(p.now + kHolding);
        taken["ir"] = false;
        taken["farm"] = at.isFarm();
        taken["at"] = Json::arrayValue;
        for (const int part : {at.city, at.page, at.grid}) taken["at"].append(part);
    }
    tell(p, at.page);
    return Done;
}

Json::Value* findOwn(Player& p, const Grid& at) {
    const Json::Value& taken = savedOf(p.world, at);
    return taken["pi"] == p.id && taken["ft"].asInt64() > p.now ? &changed(p.world, at) : nullptr;
}

ReplyTo<RushField> rush(Player& p, const Grid& at) {
    using enum RushField;
    Json::Value* const own = findOwn(p, at);
    if (!own) return Gone;
    if ((*own)["ir"].asBool() || (*own)["ft"].asInt64() - p.now <= ResourceUtil::TOO_LATE_TO_RUSH)
        return TooLate;
    if (!p.pay(kGold, ResourceUtil::RUSH_PRICE)) return NoGold;
    (*own)["ir"] = true;
    tell(p, at.page);
    return Done;
}

ReplyTo<LeaveField> giveUp(Player& p, const Grid& at) {
    Json::Value* const own = findOwn(p, at);
    if (!own) return LeaveField::Gone;
    harvest(p.world, at, *own, p.now);
    (*own)["ft"] = Json::Int64(p.now);
    (*own)["over"] = true;
    tell(p, at.page);
    return Done;
}

} // namespace

// Harvests that have come in, and neighbours who want a player's field, one an hour at most.
void passFields(Player& p, int64_t before) {
    forEachOf(p, [&](Json::Value& own) {
        const Grid at{own["at"][0].asInt(), own["at"][1].asInt(), own["at"][2].asInt()};
        const int64_t end = std::min(p.now, own["ft"].asInt64()), zone = p.world.clock.zone();
        for (int64_t time = (before + zone) / kHour * kHour + kHour - zone; time < end; time += kHour) {
            const uint32_t luck = luckOf(at.grid * 1000 + at.city, int((time + zone) / kHour));
            if (luck % 12 || own["since"].asInt64() + kShelter > time) continue;
            const std::vector<int> castles = p.world.realm.castles(at.city);
            if (castles.empty()) continue;
            const auto lord = p.world.realm.find(castles[luck / 12 % castles.size()]);
            if (!lord || lord->level > p.level() + 10) continue;
            if (!storm(p.world, at, lord->id, own, p.world.realm.callUp(p.id, time), time)) continue;
            own["pi"] = lord->id;
            own["since"] = Json::Int64(time);
            own["ft"] = Json::Int64(time + kHolding);
            own["ir"] = false;
            return;
        }
        if (own["ft"].asInt64() > p.now) return;
        harvest(p.world, at, own, p.now);
        own["over"] = true;
    });
}

void addFields(Messages& m) {
    m.on(messages.farms,
         [](Player& p, const std::optional<int>& grid) -> Reply { return showWithFoes(p, kFarm, grid); });
    m.on(messages.takeFarm, [](Player& p, int grid, bool isCareful) {
        return occupy(p, {p.info.city, kFarm, grid}, isCareful);
    });
    m.on(messages.rushFarm, [](Player& p, int grid) { return rush(p, {p.info.city, kFarm, grid}); });
    m.on(messages.leaveFarm, [](Player& p, int grid) { return giveUp(p, {p.info.city, kFarm, grid}); });

    m.on(messages.mines, [](Player& p, int page, const std::optional<int>& grid) -> Reply {
        return showWithFoes(p, std::max(0, page), grid);
    });
    m.on(messages.takeMine, [](Player& p, int page, int grid, bool isCareful) -> ReplyTo<TakeField> {
        if (page < 0) return Illegal;
        return occupy(p, {p.info.city, page, grid}, isCareful);
    });
    m.on(messages.rushMine, [](Player& p, int page, int grid) { return rush(p, {p.info.city, page, grid}); });
    m.on(messages.leaveMine, [](Player& p, int page, int grid) {
        return giveUp(p, {p.info.city, page, grid});
    });
}

} // namespace practice
