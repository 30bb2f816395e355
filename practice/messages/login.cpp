// The way in: login, role, name, kingdom; and what a player says about himself.
#include "practice/accounts.h"
#include "practice/beginnings.h"
#include "practice/grown.h"
#include "practice/heroes.h"
#include "practice/messages.h"
#include "practice/passing.h"
#include "rules/CityRules.h"
#include "rules/Messages.h"
#include "rules/NameRules.h"
#include "rules/RealmRules.h"

#include <algorithm>

namespace practice {

namespace {

// Nobody can speak as the game or its operator, or give himself an office.
bool isName(World& world, const std::string& name) {
    return naming::getLength(name) <= naming::kLongest && naming::isForLord(name) &&
           !naming::isForbidden(name, json::list<std::string>(world.table("name_sensitive")));
}

// Whoever lets fate choose gets all of his kingdom's gift, bit by bit.
void giveWelcome(Player& p, bool isRandom) {
    const int silver = realm::getKingdomGift(p.world.age());
    if (isRandom) promiseGifts(p, silver / realm::kGiftDays, realm::kGiftDays - 1);
    const double share = p.table("baseValue")["choose_country_param"].asDouble();
    p.gain(kSilver, isRandom ? silver / realm::kGiftDays : int64_t(silver * share));
}

// The first hero comes with the kingdom, at the head of his soldiers.
void addHero(Player& p, int id) {
    p.state["general"]["agl"].append(newHero(p.world, id));
    p.state["general"]["rgl"].append(id);
    p.state["formation"]["fl"][0][1] = id;
}

Json::Value record(const Player& p) {
    Json::Value record = p.info.json;
    record["guide_data"] = p.state["guide"];
    return record;
}

// --- what clients ask

// Login type, open id, key, time stamp; channel, version and device do not matter here.
ReplyTo<LogIn> logIn(Client& c, Json::Value, std::string openId, std::string key, std::string stamp) {
    using enum LogIn;
    c.openId.clear();
    c.player = 0;
    c.mailsTaken = 0; // the next one's begin anew
    c.leaves = true;
    const Json::Value* const account = findByKey(c.world, openId, key + stamp);
    if (!account) return {WrongAccount, 0, "Please log in again."};
    if ((*account)["banned"].asBool()) return Banned;
    c.openId = openId;
    c.leaves = false;
    return Done;
}

// Of days in which his office let fewer heroes serve.
void makeRoomForHeroes(Player& p) {
    Json::Value& most = p.state["general"]["gm"];
    most = std::max(most.asInt(), p.table("office")[p.info.office]["canRecruitGeneralNum"].asInt());
}

// Who asks is known from the login: what he says about it here does not count.
Reply findRole(Client& c) {
    Json::Value* const state = c.openId.empty() ? nullptr : c.world.findPlayer(c.server, c.openId);
    if (!state) return Json::Value(Json::objectValue);
    c.player = Info((*state)["playerInfo"]).id;
    passWorld(c.world);
    Player p(c.world, c.player);
    p.pass();
    p.settle();
    makeRoomForHeroes(p);
    p.info.seen = p.now;
    return record(p);
}

ReplyTo<CheckName> checkName(Client& c, std::string name) { // may a player be called so?
    if (c.openId.empty() || name.empty()) return Illegal;
    if (!isName(c.world, name)) return CheckName::NameForbidden;
    if (c.world.realm.isTaken(name)) return CheckName::NameTaken;
    return Done;
}

Reply createRole(Client& c, std::string name) {
    World& world = c.world;
    if (c.openId.empty() || !isName(world, name) || world.realm.isTaken(name) ||
        world.findPlayer(c.server, c.openId)) {
        return {"", CreateRole::Illegal};
    }
    const int id = world.document["nextPlayer"].asInt();
    world.document["nextPlayer"] = id + 1;
    Json::Value state = newPlayer(world, id, name);
    state["server"] = c.server;
    state["openid"] = c.openId;
    world.addPlayer(id, state);
    if (world.setup["skipsTutorial"].asBool()) {
        Player player(world, id);
        skipTutorial(player);
    }
    return {"", CreateRole::Done};
}

ReplyTo<JoinKingdom> joinKingdom(Player& p, int kingdom) {
    if (p.info.kingdom >= 0 || kingdom < -1 || kingdom > 2) return Illegal;
    const bool isRandom = kingdom < 0;
    if (isRandom) kingdom = p.world.random(0, 2);
    p.info.kingdom = kingdom;
    p.info.portrait = city::kLordsPortrait + kingdom;
    giveWelcome(p, isRandom);
    addHero(p, kingdom + 1);
    if (const int level = p.world.setup["newcomersLevel"].asInt(); level > 1) {
        grow(p, level);
        awaitStories(p);
    }
    p.world.talk.cry(p.now, {Talk::NewSubject, p.info.name, kingdom});
    return isRandom ? JoinKingdom::DoneByFate : JoinKingdom::Done;
}

ReplyTo<Find> lookUpPlayer(Player& p, std::string name) { // as others may see him
    const int id = p.world.realm.findAnybody(name);
    if (!id) return Find::Unknown;
    Json::Value record = p.world.realm.record(id).json;
    Info shown(record);
    const std::vector<int> castles = p.world.realm.castles(shown.city);
    const int place = int(std::ranges::find(castles, id) - castles.begin());
    shown.page = place / Realm::kCastlesAPage;
    shown.place = place % Realm::kCastlesAPage;
    return {Done, record};
}

Reply choosePortrait(Player& p, int portrait) {
    const bool isHero = p.table("gen_" + std::to_string(portrait))["headId"] == portrait; // and no captain
    if (!isHero || !p.pay(kGold, city::kPortraitPrice)) return Illegal;
    p.info.portrait = portrait;
    return Done;
}

Reply tellHour(Client& c) {
    Json::Value clock;
    clock["lst"] = Json::Int64(c.world.now());
    clock["sst"] = Json::Int64(c.world.now() + c.world.clock.zone());
    clock["ost"] = c.world.document["opened"];
    clock["osot"] = Json::Int64(clock["ost"].asInt64() + c.world.clock.zone()); // as mails are dated
    return clock;
}

} // namespace

void addLogin(Messages& m) {
    m.on(messages.logIn, logIn);
    m.on(messages.findRole, findRole);
    m.on(messages.checkName, checkName);
    m.on(messages.createRole, createRole);
    m.on(messages.joinKingdom, joinKingdom);
    m.on(messages.player, [](Player& p) -> Reply { return record(p); });
    m.on(messages.lookUpPlayer, lookUpPlayer);
    m.on(messages.choosePortrait, choosePortrait);
    m.on(messages.stillHere, [](Client&) -> Reply { return Reply::none(); });
    m.on(messages.hour, tellHour);
}

} // namespace practice
