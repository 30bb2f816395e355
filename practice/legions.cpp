/*
 * Answers what a legion is, and carries out what players order in it. A legion without a saved
 * record is read from the realm, its levels and silver computed from the days gone by; the first
 * change through changed() writes these down, and from then on the record counts. Lords'
 * membership comes from the realm, players' from their own state, so counts, lists and leaders are
 * put together from both. Orders check first, then take payment where there is a price, then
 * write; tellMembers() makes the realm forget and marks the players concerned as touched.
 */
#include "practice/legions.h"

#include "engine/base/characters.h"
#include "practice/deeds.h"
#include "practice/legion_levels.h"
#include "practice/lord_legions.h"
#include "practice/mails.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"
#include "rules/NameRules.h"

#include <cmath>
#include <ranges>

namespace practice {

using engine::countCharacters;

namespace {

// A smaller number is a higher office. Whoever has none stored, as after release(), counts as a
// private.
int officeOf(const Json::Value& player) {
    return player["legion"]["si"].get("lo", legion::kPrivate).asInt();
}

} // namespace

// --- what is

const Json::Value& Legions::saved(int legion) const {
    return std::as_const(world_.document)["realm"]["legions"]["records"][std::to_string(legion)];
}

// From now on it lives by what its members do.
Json::Value& Legions::changed(int id) {
    Json::Value& record = world_.document["realm"]["legions"]["records"][std::to_string(id)];
    if (!record.isNull()) return record;
    // Callers must pass a legion that the realm knows.
    const Legion legion = *world_.realm.findLegion(id);
    // Filled aside and stored last: technologiesOf() looks for the record, and has to find none in
    // order to compute the silver with which it begins.
    Json::Value begun;
    begun["na"] = legion.name;
    begun["ki"] = legion.kingdom;
    begun["ll"] = legion.emblem;
    begun["dc"] = legion.declaration;
    begun["fn"] = legion.founder;
    begun["ft"] = Json::Int64(legion.founded);
    for (const Technology& technology : technologiesOf(id)) {
        begun["lv"].append(technology.level);
        begun["cv"].append(Json::Int64(technology.silver));
    }
    return record = begun;
}

// The whole part of levelOf() is the level, the rest is the way to the next one: 3.25 at a price
// of 400 means level 3 with 100 silver. Where a record exists, the silver saved there counts
// instead.
std::vector<Technology> Legions::technologiesOf(int legion) {
    std::vector<Technology> technologies;
    const Json::Value& record = saved(legion);
    const int64_t days = daysAt(world_, world_.clock.day(world_.now()));
    Json::Value levels;
    std::vector<double> progress;
    // All levels are needed before the first price, since priceOf() also looks at the builders'
    // level.
    for (Json::ArrayIndex i = 0; i < world_.table("lg_sc").size(); ++i) {
        progress.push_back(levelOf(world_, legion, i, days));
        levels.append(int(progress.back()));
    }
    for (Json::ArrayIndex i = 0; i < levels.size(); ++i) {
        const double way = progress[i] - std::floor(progress[i]);
        technologies.push_back({levels[i].asInt(), record.isNull()
                                                       ? int64_t(way * double(priceOf(world_, levels, i)))
                                                       : record["cv"][i].asInt64()});
    }
    return technologies;
}

std::vector<Member> Legions::membersOf(int id) {
    std::vector<Member> members;
    const auto legion = world_.realm.findLegion(id);
    if (!legion) return members;
    // days and the since of estimated lords count from the opening day, so first is added wherever
    // the clock is asked for a dawn.
    const int64_t opened = world_.document["opened"].asInt64(), first = world_.clock.day(opened),
                  days = daysAt(world_, world_.clock.day(world_.now()));
    for (const int lord : legion->members) {
        // A lord who came through join() has his date and points in the record; for the others
        // both are estimated below.
        const Json::Value& taken = saved(id)["lords"][std::to_string(lord)];
        if (!taken.isNull()) {
            members.push_back({lord, legion::kPrivate, taken["since"].asInt64(), taken["given"].asInt(), 0});
            continue;
        }
        const Lord record = *world_.realm.find(lord);
        // He can't have joined before he was far enough for it, so the later of the two days
        // counts.
        const int64_t since =
            std::max<int64_t>(stayOf(record, days).since, world_.realm.whenReached(lord, kLordJoins).day);
        // Full days first, then today's hours up to now: since day 4 on day 10 makes six days'
        // gifts and those given since dawn.
        int64_t gifts = (days - since) * kLordsGiftsADay;
        for (int64_t time = world_.clock.dawn(first + days); time <= world_.now(); time += kHour)
            gifts += givesAt(lord, world_.hourAt(time).hour);
        const int64_t given = gifts * giftOf(record) / legion::kSilverAPoint;
        // The date isn't set before the opening, nor the points below 0.
        members.push_back({lord, legion::kPrivate, std::max(opened, world_.clock.dawn(first + since)),
                           int(std::max<int64_t>(0, given)), 0});
    }
    for (const Json::Value& player : std::as_const(world_.document)["players"]) {
        const Info info(player["playerInfo"]);
        if (info.legion != id) continue;
        const Json::Value& member = player["legion"]["si"];
        members.push_back(
            {info.id, officeOf(player), player["legionSince"].asInt64(), member["co"].asInt(), 0});
    }

    // Lords take the offices that their gifts open, players ask for them.
    std::ranges::stable_sort(members, std::greater(), &Member::given);
    // The sort above is stable: among equals lords stay before players, as they were added.
    const int leader = leaderOf(id);
    for (size_t i = 0; i < members.size(); ++i) {
        Member& member = members[i];
        // Whoever has given nothing keeps place 0.
        if (member.given > 0) member.place = int(i) + 1;
        // A player's office stays as stored until he asks promote(), however much he has given.
        if (member.given > legion::kLeastGiven && world_.realm.find(member.id))
            member.office = legion::getOfficeAt(member.place);
        // Comes last, so that leadership outweighs the office that gifts would open.
        if (member.id == leader) member.office = legion::kLeader;
    }
    return members;
}

std::string Legions::wordsOf(int member) {
    if (world_.realm.find(member)) return wordsOfLord(member);
    const Json::Value& players = std::as_const(world_.document)["players"];
    return players[std::to_string(member)]["legion"]["si"]["lw"].asString();
}

int Legions::countMembers(int id) {
    const auto legion = world_.realm.findLegion(id);
    const Json::Value& players = std::as_const(world_.document)["players"];
    return int(legion ? legion->members.size() : 0) +
           int(std::count_if(players.begin(), players.end(), [id](const Json::Value& player) {
               return Info(player["playerInfo"]).legion == id;
           }));
}

// A player with the leader's office comes first, then the lord whom a player named, then the first
// lord on the list, and without lords the player of the highest office. So a deputy doesn't lead
// while a lord is there.
int Legions::leaderOf(int id) {
    const auto legion = world_.realm.findLegion(id);
    if (!legion) return 0;
    // One beyond private, so that even a private is taken when nobody ranks above him; among
    // equals the first one found stays.
    int first = 0, highest = legion::kPrivate + 1; // of the players
    for (const Json::Value& player : std::as_const(world_.document)["players"]) {
        const Info info(player["playerInfo"]);
        if (info.legion != id || officeOf(player) >= highest) continue;
        first = info.id;
        highest = officeOf(player);
    }
    if (highest == legion::kLeader) return first;
    const int named = saved(id)["leader"].asInt(); // by a player who led it before
    // A named lord who has left the legion no longer counts.
    if (std::ranges::count(legion->members, named)) return named;
    return legion->members.empty() ? first : legion->members.front();
}

std::vector<Applicant> Legions::applicantsOf(int legion) {
    std::vector<Applicant> applicants;
    // Lords wait in the legion's record, while players carry the application in their own state.
    const Json::Value& lords = saved(legion)["applicants"];
    for (const int id : numbersIn(lords)) {
        const Json::Value& lord = lords[std::to_string(id)];
        applicants.push_back({id, lord["at"].asInt64(), lord["lw"].asString()});
    }
    for (const Json::Value& player : std::as_const(world_.document)["players"]) {
        const Json::Value& application = player["application"];
        if (application["to"] == legion)
            applicants.push_back(
                {Info(player["playerInfo"]).id, application["at"].asInt64(), application["lw"].asString()});
    }
    // Earliest first, so that answer(), which walks this list, fills free seats in the order of
    // asking.
    std::ranges::stable_sort(applicants, {}, &Applicant::time);
    return applicants;
}

// Two names with the same getLook() count as one, even if they are written differently.
bool Legions::isNameFree(const std::string& name) {
    const std::u32string look = naming::getLook(name);
    return std::ranges::none_of(world_.realm.legions(),
                                [&](const Legion& legion) { return naming::getLook(legion.name) == look; });
}

int Legions::legionOf(int who) {
    if (const auto lord = world_.realm.find(who)) return lord->legion;
    return Info(std::as_const(world_.document)["players"][std::to_string(who)]["playerInfo"]).legion;
}

// Gives 0 also for those who serve without leading, which join() and leave() pass on to tell() as
// a sign that no legion needs a new leader.
int Legions::ledBy(int who) {
    const int legion = legionOf(who);
    return leaderOf(legion) == who ? legion : 0;
}

int Legions::artOf(int who, legion::Art art) {
    const int legion = legionOf(who);
    return world_.realm.findLegion(legion) ? technologiesOf(legion)[art].level : 0;
}

// Damage and protection are added to what the army has, while healed is replaced. Without a legion
// the army stays as it is.
void Legions::arm(Army& army, int legion) {
    if (!world_.realm.findLegion(legion)) return;
    const std::vector<Technology> learned = technologiesOf(legion);
    army.damage += legion::kMoreDamage * learned[legion::kSteel].level;
    army.protection += legion::kLessDamage * learned[legion::kShields].level;
    army.healed = legion::kHealed * learned[legion::kHospital].level;
}

void Legions::tellMembers(int legion) {
    // Forgotten first, since callers such as tell() ask for the leader right after.
    world_.realm.forget();
    for (const Json::Value& player : std::as_const(world_.document)["players"]) {
        if (const Info info(player["playerInfo"]); info.legion == legion) world_.touched.insert(info.id);
    }
}

bool Legions::hasRoom(int id) {
    const int level = technologiesOf(id)[legion::kHall].level;
    // The legion must exist, as its emblem is read here. A legion exactly at its limit has no
    // room.
    return countMembers(id) < legion::getMostMembers(level, world_.realm.findLegion(id)->emblem);
}

bool Legions::mayDecide(const Player& p) const {
    // Offices count downwards, so this admits the deputies and whoever stands above them.
    return p.info.legion > 0 && officeOf(p.state) <= legion::kDeputy;
}

// --- what players do

answers::FoundLegion Legions::found(Player& p, const std::string& givenName,
                                    const std::string& givenDeclaration) {
    using enum answers::FoundLegion;
    const std::string name = naming::clean(givenName), declaration = tidy(givenDeclaration);
    if (p.info.legion > 0 || p.info.kingdom < 0 || p.info.step < legion::kFoundingStep) return Illegal;
    if (name.empty()) return NoName;
    if (countCharacters(name) > legion::kLongestName) return NameTooLong;
    if (declaration.empty()) return NoWords;
    if (countCharacters(declaration) > legion::kLongestWords) return WordsTooLong;
    if (!isNameFree(name)) return NameTaken;
    // Paid after all the checks, so a refused founding costs nothing.
    if (!p.pay(kMerit, legion::kFoundingMerit)) return NoMerit;

    Json::Value& all = world_.document["realm"]["legions"];
    // Numbers above kOfLords belong to legions that players founded. The counter only grows, so
    // the number of a dissolved one isn't given again.
    const int id = all.get("next", kOfLords + 1).asInt();
    all["next"] = id + 1;
    Json::Value& record = all["records"][std::to_string(id)];
    record["na"] = name;
    record["ki"] = p.info.kingdom;
    record["ll"] = 1;
    record["dc"] = declaration;
    record["fn"] = p.info.name;
    record["ft"] = Json::Int64(p.now);
    // Both arrays get a place for each row of the table; discover() then lifts to 1 whatever a
    // hall of level 1 allows.
    for (Json::ArrayIndex i = 0; i < world_.table("lg_sc").size(); ++i) {
        record["lv"].append(i == legion::kHall ? 1 : 0);
        record["cv"].append(0);
    }
    discover(world_, record["lv"]);
    join(p.id, id, p.now);
    // Has to follow join(), which enters everybody as a private.
    p.state["legion"]["si"]["lo"] = legion::kLeader;
    return Done;
}

answers::ApplyToLegion Legions::apply(Player& p, int id, const std::string& given) {
    using enum answers::ApplyToLegion;
    const std::string words = tidy(given);
    const auto legion = world_.realm.findLegion(id);
    if (words.empty()) return NoWords;
    if (countCharacters(words) > legion::kLongestWords) return WordsTooLong;
    if (!legion) return Changed;
    if (p.info.legion > 0 || legion->kingdom != p.info.kingdom) return Illegal;
    // Asking for the key can leave an empty entry behind, so isObject() tells a real application
    // from none. A player has one at a time.
    if (p.state["application"].isObject()) return HasApplied;
    Json::Value& application = p.state["application"];
    application["to"] = id;
    application["at"] = Json::Int64(p.now);
    application["lw"] = words;
    tellMembers(id);
    return Done;
}

answers::ManageLegion Legions::withdraw(Player& p) {
    using enum answers::ManageLegion;
    if (!p.state["application"].isObject()) return Changed;
    // Read before the removal, as tellMembers() still has to reach that legion.
    const int id = p.state["application"]["to"].asInt();
    p.state.removeMember("application");
    tellMembers(id);
    return Done;
}

answers::LeaveLegion Legions::leave(Player& p) {
    using enum answers::LeaveLegion;
    const int id = p.info.legion;
    if (!world_.realm.findLegion(id)) return Changed;
    // A leader with others around him has to hand over first. Alone he may go, and the leave()
    // below then dissolves the legion if players founded it.
    if (leaderOf(id) == p.id && countMembers(id) > 1) return IsLeader;
    leave(p.id, p.now);
    return Done;
}

answers::Donate Legions::donate(Player& p, int technology, int silver) {
    using enum answers::Donate;
    const int id = p.info.legion;
    if (!world_.realm.findLegion(id)) return Changed;
    const std::vector<Technology> technologies = technologiesOf(id);
    if (silver < 1 || technology < 0 || size_t(technology) >= technologies.size()) return Illegal;
    const int level = technologies[size_t(technology)].level;
    if (level < 1) return Illegal;
    if (level >= legion::kHighest) return Complete;
    // The hall bounds the rest: with a hall at 4, another art at 4 takes no more silver until the
    // hall rises.
    if (technology != int(legion::kHall) && level >= technologies[legion::kHall].level) return LegionTooLow;
    Json::Value& today = p.state["givenToday"];
    // A gift must fit whole into what is left for today; a larger one is refused, not cut.
    if (silver > legion::getMostGiven(p.level()) - today.asInt()) return NoneLeft;
    if (!p.pay(kSilver, silver)) return NoSilver;
    today = today.asInt() + silver;
    did(p, Deed::Donate, legion::countGifts(silver, p.level()));
    Json::Value& given = p.state["legion"]["si"]["co"];
    // Rounded down for each gift: if a point cost 100, 250 silver would bring 2 points, though all
    // 250 go to the art.
    given = given.asInt() + silver / legion::kSilverAPoint;
    // For a legion of lords this may be the first change, which turns its computed levels into a
    // record before the silver is added.
    invest(world_, changed(id), Json::ArrayIndex(technology), silver);
    tellMembers(id);
    return Done;
}

answers::RiseInLegion Legions::promote(Player& p) {
    using enum answers::RiseInLegion;
    const std::vector<Member> members = membersOf(p.info.legion);
    const auto own = std::ranges::find(members, p.id, &Member::id);
    if (own == members.end()) return Changed;
    // Place and points come from the sorted list, so he can be held back by what others gave even
    // when his own gifts suffice.
    switch (legion::getPromotion(own->office, own->given, own->place)) {
    case legion::Promotion::Highest: return Illegal;
    case legion::Promotion::GivenTooLittle: return GaveTooLittle;
    case legion::Promotion::OthersGaveMore: return OthersGaveMore;
    case legion::Promotion::Possible: break;
    }
    p.state["legion"]["si"]["lo"] = legion::getOfficeAt(own->place);
    return Done;
}

answers::Pay Legions::raiseEmblem(Player& p) {
    using enum answers::Pay;
    const auto legion = world_.realm.findLegion(p.info.legion);
    if (!legion || legion->emblem >= legion::kFinestEmblem) return Illegal;
    // Emblems count from 1 and the table from 0, so emblem 1 reads the price in kEmblems[0].
    if (!p.pay(kGold, legion::kEmblems[legion->emblem - 1].price)) return NoGold;
    Json::Value& emblem = changed(legion->id)["ll"];
    emblem = emblem.asInt() + 1;
    tellMembers(p.info.legion);
    world_.talk.cryFrom(p.id, chat::kLegion, {Talk::EmblemRaised, p.info.name, emblem});
    return Done;
}

answers::AcceptApplicant Legions::accept(Player& p, int applicant) {
    using enum answers::AcceptApplicant;
    const int id = p.info.legion;
    if (!mayDecide(p)) return Illegal;
    // join() doesn't ask whether somebody applied; without this check it would take him out of the
    // legion where he serves now.
    if (!std::ranges::count(applicantsOf(id), applicant, &Applicant::id)) return Changed;
    if (!hasRoom(id)) return Full;
    welcome(applicant, id, p.now);
    return Done;
}

answers::ManageLegion Legions::refuse(Player& p, int applicant) {
    using enum answers::ManageLegion;
    const int id = p.info.legion;
    if (!mayDecide(p)) return Illegal;
    if (!std::ranges::count(applicantsOf(id), applicant, &Applicant::id)) return Changed;
    // A lord's request is an entry in the record. A player's lies in his own state, so withdraw()
    // removes it, and he gets a letter.
    if (world_.realm.find(applicant)) {
        changed(id)["applicants"].removeMember(std::to_string(applicant));
    } else {
        Player other(world_, applicant);
        withdraw(other);
        sendMail(world_, applicant, p.id, "We have no place for you.");
    }
    return Done;
}

answers::ManageLegion Legions::expel(Player& p, int who) {
    using enum answers::ManageLegion;
    const std::vector<Member> members = membersOf(p.info.legion);
    // Looked up in the full list, because a lord's office isn't stored but follows from his gifts
    // and place.
    const auto member = std::ranges::find(members, who, &Member::id);
    if (!mayDecide(p) || who == p.id) return Illegal;
    if (member == members.end()) return Changed;
    if (!legion::mayExpel(officeOf(p.state), member->office)) return Illegal;
    leave(who, p.now);
    // The push and the letter are for players; with a lord, leave() has done everything.
    if (world_.realm.find(who)) return Done;
    p.push(who, messages.expelled, {0});
    sendMail(world_, who, p.id, "You are no longer one of us.");
    return Done;
}

answers::ManageLegion Legions::handOver(Player& p, int who) {
    using enum answers::ManageLegion;
    const int id = p.info.legion;
    if (id <= 0 || leaderOf(id) != p.id || who == p.id) return Illegal;
    if (!std::ranges::count(membersOf(id), who, &Member::id)) return Changed;
    // He must step down first: leaderOf() prefers a player who holds the leader's office, and a
    // lord named below wouldn't count beside him.
    p.state["legion"]["si"]["lo"] = legion::kDeputy;
    if (world_.realm.find(who)) {
        // Lords have no stored office, so the record names the new leader, and leaderOf() heeds it
        // as long as he is a member.
        changed(id)["leader"] = who;
    } else {
        Player(world_, who).state["legion"]["si"]["lo"] = legion::kLeader;
    }
    tellMembers(id);
    world_.talk.cryFrom(who, chat::kLegion, {Talk::NewLeader, world_.realm.nameOf(who)});
    return Done;
}

answers::DeclareLegion Legions::declare(Player& p, const std::string& given) {
    using enum answers::DeclareLegion;
    const std::string declaration = tidy(given);
    if (p.info.legion <= 0 || leaderOf(p.info.legion) != p.id) return Illegal;
    if (declaration.empty()) return NoWords;
    if (countCharacters(declaration) > legion::kLongestWords) return WordsTooLong;
    changed(p.info.legion)["dc"] = declaration;
    tellMembers(p.info.legion);
    return Done;
}

answers::RenameLegion Legions::rename(Player& p, const std::string& given) {
    using enum answers::RenameLegion;
    const std::string name = naming::clean(given);
    // All refusals share one answer here, where found() tells them apart.
    if (p.info.legion <= 0 || leaderOf(p.info.legion) != p.id || name.empty() ||
        countCharacters(name) > legion::kLongestName || !isNameFree(name))
        return NameForbidden;
    changed(p.info.legion)["na"] = name;
    tellMembers(p.info.legion);
    return Done;
}

answers::Plain Legions::leaveWord(Player& p, const std::string& given) {
    using enum answers::Plain;
    const std::string words = tidy(given);
    // Empty words are allowed, and clear what he said before.
    if (p.info.legion <= 0 || countCharacters(words) > legion::kLongestWords) return Illegal;
    p.state["legion"]["si"]["lw"] = words;
    return Done;
}

answers::Plain Legions::writeToAll(Player& p, const std::string& words) {
    using enum answers::Plain;
    // tidy() serves only the test for emptiness; length is measured on the words as given, and so
    // they are sent.
    if (!mayDecide(p) || tidy(words).empty() || countCharacters(words) > legion::kLongestMail) return Illegal;
    bool isSent = false;
    for (const Member& member : membersOf(p.info.legion)) {
        // With |= sendMail() is called for each player even after a success, where || would stop
        // at the first. One letter sent is enough for Done.
        if (world_.realm.isPlayed(member.id))
            isSent |= sendMail(world_, member.id, p.id, words, Letter::ToLegion);
    }
    return isSent ? Done : Illegal;
}

} // namespace practice
