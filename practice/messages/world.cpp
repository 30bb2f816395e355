// The world map: its cities, the castles round them, and who attacks whom.
#include "practice/battles.h"
#include "practice/deeds.h"
#include "practice/foes.h"
#include "practice/goods.h"
#include "practice/mails.h"
#include "practice/messages.h"
#include "practice/passing.h"
#include "practice/sieges.h"
#include "rules/Messages.h"
#include "rules/NameRules.h"
#include "rules/RealmRules.h"
#include "rules/WritingRules.h"

namespace practice {

namespace {

constexpr int kMostProsperous = 30000; // a city

const Json::Value& cityRow(World& world, int city) {
    return world.table("ct_" + std::to_string(city));
}

int64_t hoursOf(const World& world) { // since it opened
    return std::max<int64_t>(0, world.now() - world.document["opened"].asInt64()) / kHour;
}

bool isOpen(const Player& p, const Json::Value& row) {
    return p.info.step >= 1000 * row["operablePreWarpathMapRawId"].asInt();
}

// Of his equals some have more in their stores today than others, and guard it against him: so many percent
// more.
int getTreasure(Player& p, int lord, int level) {
    constexpr int kNear = 10, kOneOf = 3, kLeast = 70, kSteps = 4; // levels; lords; percent, by tens
    const uint32_t luck = luckOf(lord, int(p.world.clock.day(p.now)));
    if (p.world.realm.isPlayed(lord) || std::abs(level - p.level()) > kNear || luck % kOneOf) return 0;
    return kLeast + 10 * int(luck / kOneOf % kSteps);
}

Army garrisonAgainst(Player& p, int lord, int level) {
    Army garrison = garrisonOf(p.world, lord);
    const int treasure = getTreasure(p, lord, level);
    if (treasure) garrison = guardsOf(p, garrison, "castle", treasure);
    p.world.realm.thinOut(garrison);
    return garrison;
}

// What a victor finds in a castle. Lords have as much as anybody can carry, but hide it from a player who
// robs all day, and a player keeps nine tenths of his silver, whatever happens.
int64_t lootOf(Player& p, int victim, int level) {
    const int64_t most = 2 * p.world.levyAt(level);
    if (!p.world.realm.isPlayed(victim))
        return most * realm::getLootPercent(p.state["robbed"].asInt()) / 100 *
               (100 + getTreasure(p, victim, level)) / 100;
    return std::min<int64_t>(most, p.world.realm.deeds(victim).json[kSilver].asInt() / 10);
}

// The first time that it has become little he hears why.
void countRobbery(Player& p) {
    constexpr int kLittle = 50; // percent
    Json::Value& robbed = p.state["robbed"];
    robbed = robbed.asInt() + 1;
    const auto isLittle = [](int victories) { return realm::getLootPercent(victories) <= kLittle; };
    if (isLittle(robbed.asInt()) && !isLittle(robbed.asInt() - 1))
        sendNews(
            p.world, p.id, p.now, News::Words,
            {{"ct",
              "Your name travels faster than your horse: lords bury their silver when they hear it. Each "
              "castle that you beat today brings less than the last. Tomorrow they will have forgotten."}});
}

// The player's castle has been attacked, perhaps for what he took from another lord: how it ended, and what
// he can do.
void tellOfRevenge(Player& p, int avenger, int robbed, const Outcome& outcome, int left, int64_t time) {
    const std::string who = p.world.realm.nameOf(avenger);
    std::string words =
        who + (avenger == robbed ? " wants his silver back. "
                                 : " has come for what you took from " + p.world.realm.nameOf(robbed) + ". ");
    if (outcome.grade > 0)
        words += "He carried off " + grouped(outcome.silver) +
                 " silver. For eight hours nobody else may come, unless you attack a lord yourself. Fill the "
                 "ranks of your default formation: it guards your castle.";
    else
        words += "Your guards had another opinion, and he left " + grouped(left) + " silver on his way out.";
    sendNews(p.world, p.id, time, News::Raid, {{"iap", false}, {"ct", words}, {"ba", outcome.report}});
}

// One attacks the castle of the other; either is the player. Somebody may come for a lord who was robbed.
void storm(Player& p, int attacker, int victim, int64_t time, int robbed = 0) {
    World& world = p.world;
    Realm& realm = world.realm;
    const int level = realm.record(victim).level;
    const Army defender =
        realm.isPlayed(victim) ? realm.callUp(victim, time) : garrisonAgainst(p, victim, level);
    const Outcome outcome =
        duel(world, attacker, defender, {.prestige = level, .silver = lootOf(p, victim, level)});
    const bool isWon = outcome.grade > 0;
    Info one = realm.deeds(attacker), other = realm.deeds(victim);
    one.safeUntil = 0; // whoever attacks gives up his own protection, and his white flag
    if (attacker == p.id) breakTruce(p);
    one.attacks += 1;
    other.attacked += 1;
    if (isWon) {
        one.enmity = std::min(100, one.enmity + 2);
        other.safeUntil = time + kProtection;
        if (realm.find(victim)) {
            world.chronicle.protect(victim, time + kProtection);
            countRobbery(p);
        }
    }
    world.chronicle.note({Event::Attack, time, attacker, victim, isWon, {}, outcome.report});

    int left = 0; // by lords on their flight
    if (!isWon && realm.find(attacker)) left = realm.gain(victim, kSilver, p.world.levyAt(level) / 2);
    if (robbed) return tellOfRevenge(p, attacker, robbed, outcome, left, time);
    for (const auto& [reader, other] : {std::pair(attacker, victim), {victim, attacker}})
        sendNews(world, reader, time, News::Battle,
                 {{"iap", reader == attacker},
                  {"iaw", isWon},
                  {"pn", realm.nameOf(other)},
                  {"gn", isWon ? outcome.silver : left},
                  {"ba", outcome.report}});
}

std::vector<int> findEquals(Player& p) {      // lords of the other kingdoms who dare attack him
    constexpr int kStronger = 2, kWeaker = 6; // levels
    std::vector<int> equals;
    for (const Lord& lord : p.world.realm.lords()) {
        if (lord.kingdom != p.info.kingdom && lord.level <= p.level() + kStronger &&
            lord.level >= p.level() - kWeaker)
            equals.push_back(lord.id);
    }
    return equals;
}

// Who marches against a player: one whom he has beaten of late, or else anybody of his strength; or nobody,
// 0.
int findAvenger(Player& p, uint32_t luck) {
    std::vector<int> avengers;
    const std::vector<int> others = findEquals(p);
    for (const Event& event : p.world.chronicle.notesOf(p.id)) {
        if (event.kind == Event::Attack && event.isWon && std::ranges::count(others, event.whom))
            avengers.push_back(event.whom);
    }
    const std::vector<int>& from = avengers.empty() || luck % 3 == 0 ? others : avengers;
    return from.empty() ? 0 : from[luck / 3 % from.size()];
}

// Some of those whom he has robbed don't sleep over it: the more of them, the sooner somebody comes, within
// the hour and one at a time. Whoever is too weak by now sends a friend from his own kingdom.
void passRevenge(Player& p, int64_t before) {
    constexpr int64_t kWatch = kHour / 4, kAnger = kHour, kSoonest = 300; // seconds
    constexpr int kEach = 15, kMost = 60;                                 // percent
    const int64_t end = std::min(p.now, before + kAnger), zone = p.world.clock.zone();
    for (int64_t watch = (before + zone) / kWatch; watch * kWatch - zone <= end; ++watch) {
        const uint32_t luck = luckOf(p.id + 1, int(watch));
        const int64_t time = watch * kWatch - zone + luck % kWatch;
        if (time <= before || time > end || p.info.safeUntil > time) continue;
        std::vector<int> angry;
        for (const Event& event : p.world.chronicle.notesOf(p.id)) {
            if (event.kind == Event::Attack && event.isWon && event.who == p.id &&
                event.time + kSoonest <= time && event.time + kAnger > time && p.world.realm.find(event.whom))
                angry.push_back(event.whom);
        }
        if (int(luck / kWatch % 100) >= std::min(kMost, kEach * int(angry.size()))) continue;
        const uint32_t choice = luckOf(int(luck), 1);
        const int robbed = angry[choice % angry.size()], kingdom = p.world.realm.find(robbed)->kingdom;
        std::vector<int> equals = findEquals(p);
        std::erase_if(equals, [&](int lord) { return p.world.realm.find(lord)->kingdom != kingdom; });
        if (equals.empty()) continue;
        const bool comesHimself = std::ranges::count(equals, robbed) > 0;
        storm(p, comesHimself ? robbed : equals[choice / 64 % equals.size()], p.id, time, robbed);
    }
}

Json::Value guardsOf(World& world) { // of each kingdom
    constexpr int kGrown = 60;
    Json::Value guards = Json::arrayValue;
    for (int kingdom = 0; kingdom < kKingdoms; ++kingdom) {
        guards.append(int(std::ranges::count_if(world.realm.lords(), [&](const Lord& lord) {
            return lord.kingdom == kingdom && lord.level >= kGrown;
        })));
    }
    return guards;
}

// --- what clients ask

ReplyTo<MoveCastle> moveCastle(Player& p, int city) {
    using enum MoveCastle;
    const Json::Value& row = cityRow(p.world, city);
    const bool isFirst = p.info.city == 1 && city == 2; // every beginner's, from village to village
    if (row.isNull() || p.info.city == city || (realm::kingdomOf(city) != p.info.kingdom && !isFirst))
        return Illegal;
    if (!isOpen(p, row)) return NotOpen;
    if (p.info.movesAgain > p.now) return Cooling;
    if (p.level() > row["levelLimit"].asInt()) return LevelTooHigh;
    p.info.city = city;
    if (!isFirst) p.info.movesAgain = p.now + realm::kHoursOfRest * kHour;
    return Done;
}

ReplyTo<Invest> invest(Player& p, int city, int times) { // prestige for its giver
    using enum Invest;
    const auto find = [&](int id) {
        const Json::Value& row = cityRow(p.world, id);
        return realm::City{id, row["levelLimit"].asInt(), row["type"].asInt()};
    };
    if (!std::ranges::count(realm::kInvestments, times) || cityRow(p.world, city).isNull() ||
        !realm::mayInvest(find(p.info.city), find(city)))
        return Illegal;
    const int before = prosperityOf(p.world, city);
    Json::Value& today = p.state["invested"];
    if (today.asInt() + times > realm::kInvestedADay) return NoneLeft;
    if (before >= kMostProsperous) return Complete;
    if (!p.pay(kSilver, realm::getInvestment(times, before))) return NoSilver;
    today = today.asInt() + times;
    did(p, Deed::Invest, times);
    Json::Value& given = p.world.document["realm"]["given"][std::to_string(city)];
    given = given.asInt() + 10 * times;
    p.gain(kPrestige, realm::getPrestige(times, p.level()));
    return Done;
}

// Whoever names a lord who lives there hears of the battle that he would fight with him now.
Reply showCastles(Player& p, int city, int page, const std::optional<int>& lord) {
    const std::vector<int> castles = p.world.realm.castles(city);
    const size_t size = Realm::kCastlesAPage, pages = std::max<size_t>(1, (castles.size() + size - 1) / size);
    const Army own = fullArmyOf(p);
    Json::Value shown;
    shown["lpl"] = Json::arrayValue;
    for (size_t i = 0; page >= 0 && i < size; ++i) {
        const size_t place = size_t(page) * size + i;
        if (place >= castles.size() || !castles[place]) continue;
        Json::Value& castle = shown["lpl"].append(p.world.realm.record(castles[place]).json);
        castle["lp"] = page;
        castle["lg"] = int(i);
        const int kingdom = castle["kid"].asInt();
        if (p.info.kingdom < 0 || kingdom < 0 || p.info.kingdom == kingdom || own.troops.empty()) continue;
        const Army garrison = garrisonAgainst(p, castles[place], castle["lv"].asInt());
        castle["vi"] = foretell(p.world, own, garrison);
        castle["ls"] = Json::Int64(lootOf(p, castles[place], castle["lv"].asInt()));
        if (lord != castles[place]) continue;
        shown["battle"] = battleAhead(p, garrison, FightDuel::Lords, *lord);
        shown["battle"]["bid"] = landOf(p.world, FightDuel::Lords, garrison);
    }
    return {city, int(pages), shown};
}

Reply changeBanner(Player& p, std::string flag) {
    if (flag.empty() || naming::getFirstLetter(flag) != flag || naming::clean(flag) != flag) return Illegal;
    p.info.banner = flag;
    return Done;
}

Reply changeGreeting(Player& p, std::string words) {
    if (words.size() > writing::kLongestGreeting) return Illegal;
    p.info.greeting = words;
    return Done;
}

// The last argument: he wants to be asked before his troops march out with gaps.
ReplyTo<AttackCastle> attackCastle(Player& p, int id, bool isCareful) {
    using enum AttackCastle;
    const Record foe = p.world.realm.record(id);
    if (!foe) return Gone;
    if (id == p.id || p.info.kingdom < 0 || foe.kingdom < 0 || foe.kingdom == p.info.kingdom)
        return IsNoEnemy;
    if (foe.safeUntil > p.now) return IsProtected;
    if (!realm::isWorthy(foe.level, p.level())) return IsTooWeak;
    if (const auto answer = marchOut<AttackCastle>(p, isCareful); answer != Done) return answer;
    did(p, Deed::AttackLord);
    storm(p, p.id, id, p.now);
    return Done;
}

} // namespace

// A city grows hour by hour with what its lords give, one faster than the other, and by what players do.
int prosperityOf(World& world, int city) {
    const int aDay = 25 + int(luckOf(city, 0) % 31); // 40 in the middle
    const int given = world.document["realm"]["given"].get(std::to_string(city), 0).asInt();
    return int(std::min<int64_t>(kMostProsperous,
                                 100 + 500 * (city / 100 > 0) + aDay * hoursOf(world) / 24 + given));
}

// Lords who come to a player's castle: one in eight hours at most, and the more often, the more of them he
// has beaten. They soon forget somebody who is never seen.
void passCastle(Player& p, int64_t before) {
    constexpr int64_t kWatch = 8 * kHour, kMemory = 3 * kDay;
    constexpr int kUsual = 20, kMost = 60; // percent
    if (p.info.kingdom < 0 || p.level() <= realm::kLastInPeace) return;
    passRevenge(p, before);
    const int64_t end = std::min(p.now, before + kMemory), zone = p.world.clock.zone();
    for (int64_t watch = (before + zone) / kWatch; watch * kWatch - zone <= end; ++watch) {
        const uint32_t luck = luckOf(p.id, int(watch));
        const int64_t time = watch * kWatch - zone + luck % kWatch;
        if (time <= before || time > end || p.info.safeUntil > time) continue;
        if (int(luck / kWatch % 100) >= std::min(kMost, kUsual + p.info.enmity)) continue;
        if (const int lord = findAvenger(p, luckOf(int(luck), 0))) storm(p, lord, p.id, time);
    }
}

// What a player knows of the map. It changes with his campaign, and every hour with what lords give.
void settleWorld(Player& p) {
    World& world = p.world;
    Json::Value state;
    state.append(p.info.step);
    state.append(Json::Int64(hoursOf(world)));
    state.append(world.document["realm"]["given"]);
    const Json::Value flags = siegeFlags(world), kingdoms = siegeKingdoms(world);
    state.append(flags);
    state.append(kingdoms);
    state.append(p.state["invested"]);
    Json::Value& map = p.state["world"];
    if (map["as"] == state) return;
    map["as"] = state;
    map["bln"] = flags;
    map["blk"] = kingdoms;
    map["iv"] = p.state["invested"].asInt();
    map["vcl"] = Json::arrayValue;
    for (int kingdom = -1; kingdom < kKingdoms; ++kingdom) {
        for (int city = 100 * (kingdom + 1) + 1; !cityRow(world, city).isNull(); ++city) {
            const Json::Value& row = cityRow(world, city);
            if (p.info.step < 1000 * row["visiblePreWarpathMapRawId"].asInt()) continue;
            Json::Value& shown = map["vcl"].append({});
            shown["rid"] = city;
            shown["opa"] = isOpen(p, row) ? 2 : 1;
            shown["pv"] = prosperityOf(world, city);
            shown["oki"] = kingdom;
            shown["cpr"] = 1;
        }
    }
}

void settleDown(Player& p) { // his castle finds its place among the others
    if (p.state["home"] == p.info.city) return;
    p.state["home"] = p.info.city;
    const std::vector<int> castles = p.world.realm.castles(p.info.city);
    const int place = int(std::ranges::find(castles, p.id) - castles.begin());
    p.info.page = place / Realm::kCastlesAPage;
    p.info.place = place % Realm::kCastlesAPage;
}

void tellGuards(Player& p) {
    p.push(messages.guardsChanged, {0, guardsOf(p.world)});
}

void addWorld(Messages& m) {
    m.on(messages.moveCastle, moveCastle);
    m.on(messages.invest, invest);
    m.on(messages.castlesOfCity, showCastles);
    m.on(messages.changeBanner, changeBanner);
    m.on(messages.changeGreeting, changeGreeting);
    m.on(messages.attackCastle, attackCastle);
    m.on(messages.guards, [](Player& p) -> Reply { return {Done, guardsOf(p.world)}; });
}

} // namespace practice
