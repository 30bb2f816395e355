// What becomes of legions hour by hour, and of those who come and go: the part of Legions that no player
// orders.
#include "practice/legion_levels.h"
#include "practice/legions.h"
#include "practice/lord_legions.h"
#include "practice/mails.h"

#include <optional>
#include <set>

namespace practice {

namespace {

constexpr int kAlone = 10; // days that a lord is his own master after players' legions

// A lord who leads doesn't keep players waiting: who has applied, and when he is answered.
std::vector<std::pair<int, int64_t>> findAnswersDue(World& world) {
    constexpr int kSoonest = 60, kLatest = 240; // seconds
    std::vector<std::pair<int, int64_t>> due;
    // This only collects. pass() welcomes or turns away afterwards, since both change the player
    // records that are read here.
    for (const Json::Value& player : std::as_const(world.document)["players"]) {
        const Json::Value& application = player["application"];
        // Where a player leads, the applicant waits for accept() or refuse() instead.
        if (!world.realm.find(Legions(world).leaderOf(json::integer(application, "to")))) continue;
        const int who = Info(player["playerInfo"]).id;
        const int64_t asked = json::integer64(json::member(application, "at"));
        // The wait is 60 to 239 seconds. It hangs on the applicant and the moment of asking, so
        // later passes find the same time: with a luck of 400, 400 % 180 = 40 makes 100 seconds.
        const int64_t time = asked + kSoonest + luckOf(who, int(asked)) % (kLatest - kSoonest);
        if (time <= world.now()) due.emplace_back(who, time);
    }
    return due;
}

} // namespace

// Serves lords and players alike, whether a player accepts them or the hours do. The letter comes
// after join(), so its sender is whoever leads with the newcomer in the ranks; lords get none.
void Legions::welcome(int applicant, int id, int64_t time) {
    join(applicant, id, time);
    if (world_.realm.isPlayed(applicant))
        sendMail(world_, applicant, leaderOf(id),
                 "Welcome! You are one of us now. Give silver to our arts when you have some: then all of us "
                 "levy more. Sieges gather at eight in the evening, never in winter. Supper is earlier.",
                 Letter::Private, time);
}

// Somebody, lord or player, serves there from now on.
void Legions::join(int who, int id, int64_t time) {
    // Asked before release(), which takes him from his old legion: afterwards it couldn't be told
    // that he led it.
    const int led = ledBy(who);
    // This strikes a lord from the lists of all records, the new legion's too, so it must come
    // before he is written down there.
    release(who, time);
    if (world_.realm.find(who)) {
        Json::Value& member = changed(id)["lords"][std::to_string(who)];
        // membersOf() takes both values from here instead of estimating them, and passDay()
        // reckons his stay from this one.
        member["since"] = Json::Int64(time);
        member["given"] = 0;
    } else {
        Player p(world_, who);
        p.info.legion = id;
        Json::Value& member = p.state["legion"]["si"];
        member["lo"] = legion::kPrivate;
        member["co"] = 0;
    }
    tell({.kind = Event::Joined, .time = time, .who = who, .at = {id}}, led);
}

void Legions::leave(int who, int64_t time) {
    // Both have to be known before release() clears them.
    const int id = legionOf(who), led = ledBy(who);
    release(who, time);
    if (world_.realm.find(who)) {
        Json::Value& away = world_.document["realm"]["legions"]["away"];
        // The last day on which he stays away: if he leaves on day 5 this is 15, and answer()
        // strikes it on day 16.
        away[std::to_string(who)] = Json::Int64(world_.clock.day(time) + kAlone);
    }
    tell({.kind = Event::Left, .time = time, .who = who, .at = {id}}, led);
    // Legions up to kOfLords remain even when empty. The count comes after release(), so that the
    // one who leaves isn't in it.
    if (id > kOfLords && !countMembers(id)) dissolve(id, time);
}

// He is on nobody's list any more, and waits at no door.
void Legions::release(int who, int64_t time) {
    if (world_.realm.find(who)) {
        // A lord's membership and requests lie in the legions' records, a player's in his own
        // state.
        for (Json::Value& record : world_.document["realm"]["legions"]["records"]) {
            record["applicants"].removeMember(std::to_string(who));
            record["lords"].removeMember(std::to_string(who));
        }
        return;
    }
    Player p(world_, who);
    if (p.info.legion) p.state["hasLeftLegion"] = true;
    p.info.legion = 0;
    // When release() is called by join(), this is the time of joining, which membersOf() reads;
    // otherwise it is the time of leaving.
    p.state["legionSince"] = Json::Int64(time);
    p.state["legion"]["si"] = Json::nullValue;
    p.state.removeMember("application");
}

// Of somebody who has come or gone, and of who leads the legion that he led.
void Legions::tell(const Event& change, int led) {
    world_.chronicle.note(change);
    tellMembers(change.at[0]);
    world_.talk.tellNow(change);
    // led is 0 unless he led a legion. Its next leader can be found only now that he is gone and
    // tellMembers() has made the realm forget.
    const int next = leaderOf(led);
    if (next && world_.talk.isNews(change.time))
        world_.talk.cryFrom(next, chat::kLegion, {Talk::NewLeader, world_.realm.nameOf(next)});
}

// The last one has left.
void Legions::dissolve(int id, int64_t time) {
    Json::Value record;
    // The record is kept aside, as its name is still needed for the letters and the cries below.
    world_.document["realm"]["legions"]["records"].removeMember(std::to_string(id), &record);
    // Lords who waited were listed in the record and went with it, so only players are left to
    // tell.
    releaseApplicants(id, time, record["na"].asString());
    Json::Value& sieges = world_.document["realm"]["sieges"];
    for (const Json::Value& row : world_.table("seige")) {
        Json::Value& holder = sieges[row["id"].asString()]["ol"];
        if (holder != id) continue;
        holder = 0;
        world_.talk.cry(time, {Talk::CityGivenUp, record["na"], row["name"]});
    }
    world_.realm.forget();
}

// Whoever still waits at the door of a legion that is no more is free to go elsewhere.
void Legions::releaseApplicants(int id, int64_t time, const std::string& name) {
    // The list is a copy, so applications can be removed while it is walked. answer() passes no
    // name, as it meets legions that are already gone.
    for (const Applicant& applicant : applicantsOf(id)) {
        Player(world_, applicant.id).state.removeMember("application");
        sendNews(
            world_, applicant.id, time, News::Words,
            {{"ct", (name.empty() ? "The legion" : name) + " was dissolved before it could answer you. "
                                                           "You can apply elsewhere, or start your own."}});
    }
}

void Legions::pass() {
    for (const auto& [who, time] : findAnswersDue(world_)) {
        const int id =
            std::as_const(world_.document)["players"][std::to_string(who)]["application"]["to"].asInt();
        // Asked again for each one, since the welcome before may have taken the last seat.
        if (hasRoom(id)) {
            welcome(who, id, time);
            continue;
        }
        std::string others; // that would take him
        for (const Legion& legion : world_.realm.legions()) {
            if (legion.kingdom == world_.realm.findLegion(id)->kingdom && hasRoom(legion.id))
                others += (others.empty() ? "" : ", ") + legion.name;
        }
        Player player(world_, who);
        // This ends his application; otherwise the next pass would answer him again.
        withdraw(player);
        sendMail(
            world_, who, leaderOf(id),
            "Every seat at our table is taken, and two of us are standing. " +
                (others.empty() ? "Ask again when somebody has left." : "These have room: " + others + "."),
            Letter::Private, time);
    }
    Json::Value& passed = world_.document["realm"]["legionHours"];
    // Hours are numbered in local time. With a zone of 3600, the time 7300 gives 10900 / 3600 = 3,
    // and below, 3 * 3600 - 3600 = 7200 is the moment at which that hour began.
    const int64_t zone = world_.clock.zone(), now = (world_.now() + zone) / kHour;
    // The very first pass only sets the mark: the loop then has no hour to do.
    if (passed.isNull()) passed = Json::Int64(now);
    std::optional<Realm> then; // as all of them are on that day
    for (int64_t hour = passed.asInt64() + 1; hour <= now; ++hour) {
        // Marked before the work, so an hour that breaks off isn't done a second time.
        passed = Json::Int64(hour);
        const int64_t time = hour * kHour - zone;
        const bool isDawn = world_.clock.day(time) != world_.clock.day(time - kHour);
        // Built for the first hour and again at each dawn, so the hours between share one picture
        // of the realm; passDay() refreshes it when lords have left.
        if (isDawn || !then) then.emplace(world_, time);
        const Json::Value& records = std::as_const(world_.document)["realm"]["legions"]["records"];
        for (const int id : numbersIn(records)) {
            collect(*then, id, time);
            if (isDawn) passDay(*then, id, time);
            // passDay() may have dissolved the legion, and then changed() would have nothing to
            // start from.
            if (id > kOfLords && records.isMember(std::to_string(id))) receive(*then, id, time);
        }
        answer(time);
    }
    if (then) world_.realm.forget(); // halls have risen
}

// Lords give what they can spare.
void Legions::collect(Realm& then, int id, int64_t time) {
    const int hour = int((time + world_.clock.zone()) / kHour % 24);
    Json::Value& record = changed(id);
    int64_t silver = 0;
    for (const int lord : then.findLegion(id)->members) {
        if (!givesAt(lord, hour)) continue;
        const int gift = giftOf(*then.find(lord));
        // The silver of all givers goes to the arts, but points are kept only for lords on the
        // record's list; for the others membersOf() estimates them.
        silver += gift;
        if (!record["lords"].isMember(std::to_string(lord))) continue; // he came without a player's word
        Json::Value& given = record["lords"][std::to_string(lord)]["given"];
        given = given.asInt() + gift / legion::kSilverAPoint;
    }
    if (!silver) return;
    investWisely(world_, record, silver);
    tellMembers(id);
}

// Some say farewell.
void Legions::passDay(Realm& then, int id, int64_t time) {
    // Gathered first, since leave() strikes names from the list read here and may remove the whole
    // record.
    std::vector<int> leaving;
    const Json::Value& lords = saved(id)["lords"];
    for (const int lord : then.findLegion(id)->members) {
        if (!lords.isMember(std::to_string(lord))) continue;
        const int64_t since = lords[std::to_string(lord)]["since"].asInt64();
        // A stay lasts 30 to 119 days, fixed by the lord and the time he joined: a luck of 200
        // gives 30 + 200 % 90 = 50. He goes at the first dawn after more than that.
        if (time - since > (30 + luckOf(lord, int(since)) % 90) * kDay) leaving.push_back(lord);
    }
    for (const int lord : leaving) leave(lord, time);
    if (!leaving.empty()) then.forget();
}

// Lords without a legion come to those that players have founded, and wait for an answer some days.
void Legions::receive(Realm& then, int id, int64_t time) {
    constexpr int kADay = 3;
    constexpr int64_t kPatience = 3 * kDay;
    constexpr const char* kWords[] = {"My spear is yours.",        "I have heard good things of you.",
                                      "I cook, and I fight.",      "My heroes are bored.",
                                      "Together we are stronger.", "I won't stay long, but I give much."};
    Json::Value& waiting = changed(id)["applicants"];
    // The names are a copy, so entries can be removed on the way.
    for (const std::string& name : waiting.getMemberNames()) {
        if (waiting[name]["at"].asInt64() + kPatience <= time) waiting.removeMember(name);
    }
    const uint32_t luck = luckOf(id, int((time + world_.clock.zone()) / kHour));
    // Three of 24 remainders pass, so about three hours a day may bring a lord.
    if (luck % 24 >= kADay) return;
    const int kingdom = then.findLegion(id)->kingdom;
    const auto& lords = then.lords();
    const Json::Value& away = std::as_const(world_.document)["realm"]["legions"]["away"];
    for (size_t i = 0; i < lords.size(); ++i) {
        // The search starts at a place given by luck and goes round once; the first suitable lord
        // ends it. With a luck of 49, 49 % 24 = 1 passes, the lord at 49 / 24 = 2 is tried first,
        // and kWords[2] is the greeting.
        const Lord& lord = lords[(luck / 24 + i) % lords.size()];
        if (lord.legion || lord.level < kLordJoins || lord.kingdom != kingdom) continue;
        const std::string name = std::to_string(lord.id);
        if (waiting.isMember(name) || away.isMember(name)) continue;
        waiting[name]["at"] = Json::Int64(time);
        waiting[name]["lw"] = kWords[luck / 24 % std::size(kWords)];
        return;
    }
}

// Where a lord leads, other lords who have asked hear within the hour.
void Legions::answer(int64_t time) {
    Json::Value& all = world_.document["realm"]["legions"];
    for (const std::string& lord : all["away"].getMemberNames()) {
        if (all["away"][lord].asInt64() < world_.clock.day(time)) all["away"].removeMember(lord);
    }
    // The records alone wouldn't do: players may also wait at legions that live without one, or
    // that are gone.
    std::set<int> asked = numbersIn(all["records"]);
    for (const Json::Value& player : std::as_const(world_.document)["players"])
        asked.insert(json::integer(player["application"], "to"));
    for (const int legion : asked) {
        if (!world_.realm.findLegion(legion)) releaseApplicants(legion, time);
        if (!world_.realm.find(leaderOf(legion))) continue;
        for (const Applicant& applicant : applicantsOf(legion)) {
            // Room is asked for each time, as every welcome takes a seat. Whoever finds none keeps
            // waiting; a lord's request runs out in receive().
            if (applicant.time <= time && hasRoom(legion)) welcome(applicant.id, legion, time);
        }
    }
}

} // namespace practice
