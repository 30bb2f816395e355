// The legions, as players see them: their own, all the others, and who and what is in it. Lists come by the
// page, from the first row to the last one that was asked for.
#include "practice/messages.h"
#include "practice/passing.h"
#include "practice/sieges.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"

namespace practice {

namespace {

Json::Value shown(World& world, const Legion& legion) {
    Legions legions(world);
    Json::Value record;
    record["id"] = legion.id;
    record["na"] = legion.name;
    record["lv"] = legion.level;
    record["ll"] = legion.emblem;
    record["mn"] = legions.countMembers(legion.id);
    record["ki"] = legion.kingdom;
    const Record leader = world.realm.record(legions.leaderOf(legion.id));
    record["ln"] = leader.name;
    // A seen of -1 is a mark and not a time. The rows for members use the same test.
    record["la"] = leader.seen == -1;
    record["dc"] = legion.declaration;
    record["fn"] = legion.founder;
    record["ft"] = Json::Int64(legion.founded);
    return record;
}

Json::Value shown(World& world, const Member& member) {
    const Record record = world.realm.record(member.id);
    Json::Value row;
    row["pi"] = member.id;
    row["na"] = record.name;
    row["lw"] = Legions(world).wordsOf(member.id);
    row["lo"] = member.office;
    row["co"] = member.given;
    row["rk"] = member.place;
    row["lv"] = record.level;
    row["ol"] = record.seen == -1;
    return row;
}

Json::Value shown(World& world, const Applicant& applicant) {
    const Record record = world.realm.record(applicant.id);
    // Read through a const document on purpose: operator[] on one that can be changed would add an
    // empty entry for each applicant who has none under "players".
    const Json::Value& player = std::as_const(world.document)["players"][std::to_string(applicant.id)];
    Json::Value row;
    row["ai"] = applicant.id;
    row["na"] = record.name;
    row["lv"] = record.level;
    row["lw"] = applicant.words;
    // Whoever has no state of his own gets a prestige made from his office: office 3 shows as
    // 3000.
    row["ww"] = player.isNull() ? 1000 * record.office : player["playerInfo"][kPrestige].asInt();
    row["at"] = Json::Int64(applicant.time);
    row["mi"] = record.step;
    return row;
}

// Serves legions, members and applicants alike, each through its own overload of shown.
template <class T>
Reply page(World& world, const std::vector<T>& all, int first, int last) {
    constexpr int kMost = 50;
    Json::Value rows = Json::arrayValue;
    // Rows count from 1 and last is included. Of 120 rows, a request for 101 to 200 gives 101 to
    // 120, and one for 1 to 100 stops after 50. Beyond the end, rows is an empty array and not
    // null.
    const int begin = std::max(1, first), end = std::min(last, int(all.size()));
    for (int i = begin; i <= end && i - begin < kMost; ++i) rows.append(shown(world, all[size_t(i) - 1]));
    // The bounds go back as they were asked for, not as they were cut, together with the full
    // number of rows.
    return {0, first, last, int(all.size()), rows};
}

// Whoever looks finds himself first, and the others by what they have given.
std::vector<Member> comradesOf(Player& p) {
    std::vector<Member> members = Legions(p.world).membersOf(p.info.legion);
    const auto own = std::ranges::find(members, p.id, &Member::id);
    // Rotating moves him to the front and keeps the order of the rest: A, B, C becomes C, A, B
    // when he is C. Sorting or swapping would disturb it.
    if (own != members.end()) std::rotate(members.begin(), own, own + 1);
    return members;
}

Json::Value artsOf(Player& p) {
    Json::Value arts;
    // These values are the whole answer for someone without a legion: no technology stands first,
    // and both lists are empty arrays instead of null.
    arts["di"] = -1;
    arts["lv"] = arts["cv"] = Json::arrayValue;
    arts["td"] = p.state["givenToday"];
    if (!p.world.realm.findLegion(p.info.legion)) return arts;
    arts["di"] = int(legion::kHall); // stands first
    // Levels and silver go into two parallel lists, so the same index in both means the same
    // technology.
    for (const Technology& technology : Legions(p.world).technologiesOf(p.info.legion)) {
        arts["lv"].append(technology.level);
        arts["cv"].append(Json::Int64(technology.silver));
    }
    return arts;
}

// Its members hear who stands at the door, who serves beside them and what others have given: whatever is no
// longer as they know it.
void tellLists(Player& p, const std::vector<Member>& members) {
    constexpr int kFirstPage = 50;
    // Compares with what he was last told and remembers the new value in the same step, so each
    // change is pushed once. At first the known value is null, which differs even from an empty
    // array, so the first call sends all three lists.
    const auto isNews = [&p](const char* list, const Json::Value& now) {
        Json::Value& known = p.state[list];
        return known != now && (known = now, true);
    };
    const std::vector<Applicant> applicants = Legions(p.world).applicantsOf(p.info.legion);
    // Short digests stand for the lists: applicants 7 and 9 become 7, words, 9, words. Only what
    // is in them can set off a push, so a member's new level or his coming online does not.
    Json::Value waiting = Json::arrayValue, serving = Json::arrayValue;
    for (const auto& [id, time, words] : applicants) {
        waiting.append(id);
        waiting.append(words);
    }
    for (const Member& member : members) {
        serving.append(member.id);
        serving.append(member.office);
        serving.append(member.given);
    }
    const Json::Value arts = artsOf(p);
    if (isNews("applicants", waiting))
        p.world.pushes.push_back(
            {p.id, messages.legionApplicants, page(p.world, applicants, 1, kFirstPage).msg});
    // The digest covers all members but the message only the first page, so a change further down
    // sends that page again.
    if (isNews("comrades", serving))
        p.world.pushes.push_back({p.id, messages.legionMembers, page(p.world, members, 1, kFirstPage).msg});
    if (isNews("arts", arts)) p.world.pushes.push_back({p.id, messages.legionArts, Reply(arts).msg});
}

} // namespace

// Which legion he is in stands in his record; his office and what he has given, in the legion's part.
void settleLegion(Player& p) {
    Json::Value& part = p.state["legion"];
    const auto legion = p.world.realm.findLegion(p.info.legion);
    // An open application is an object that names its legion; anything else counts as none and
    // gives -1.
    part["ai"] = p.state["application"].isObject() ? p.state["application"]["to"].asInt() : -1;
    p.info.legionName = legion ? legion->name : "";
    const std::vector<Member> members = comradesOf(p);
    // Comes before the return for players without a legion, so that whoever has left hears about
    // his changed lists too.
    tellLists(p, members);
    if (!legion) {
        part["ji"] = part["si"] = Json::nullValue;
        return;
    }
    part["ji"] = shown(p.world, *legion);
    // Relies on the legion counting him among its members whenever his record names an existing
    // one; the result is used without a check.
    const auto own = std::ranges::find(members, p.id, &Member::id);
    Json::Value& member = part["si"];
    member["pi"] = own->id;
    member["na"] = p.info.name;
    // Keeps the words already stored here, and turns a missing value into an empty string, so that
    // the field has the same type each time.
    member["lw"] = member["lw"].asString(); // what he has to say
    member["lo"] = own->office;
    member["co"] = own->given;
    member["rk"] = own->place;
    member["lv"] = p.level();
    member["ol"] = true;
}

void addLegions(Messages& m) {
    m.on(messages.legions, [](Player& p, int, int first, int last) -> Reply {
        const Roll<Legion> all = p.world.realm.legions();
        // Sorted in a copy, since the order depends on who asks.
        std::vector<Legion> legions(all.begin(), all.end());
        std::ranges::stable_sort(legions, std::greater(),
                                 [&](const Legion& legion) { // his own first, then those of his kingdom
                                     // Tuples compare from left to right and true is the greater,
                                     // so with std::greater a level 3 legion of his kingdom comes
                                     // before a level 9 one of another. Legions equal in all three
                                     // keep the realm's order.
                                     return std::tuple(legion.id == p.info.legion,
                                                       legion.kingdom == p.info.kingdom, legion.level);
                                 });
        return page(p.world, legions, first, last);
    });
    m.on(messages.legionMembers, [](Player& p, int, int first, int last) -> Reply {
        return page(p.world, comradesOf(p), first, last);
    });
    m.on(messages.legionApplicants, [](Player& p, int, int first, int last) -> Reply {
        // The legion is the player's own, whatever number the client sends in the unnamed
        // argument.
        return page(p.world, Legions(p.world).applicantsOf(p.info.legion), first, last);
    });
    m.on(messages.legionArts, [](Player& p) -> Reply { return artsOf(p); });

    using Text = std::string;
    m.on(messages.foundLegion,
         [](Player& p, Text name, Text declaration) { return Legions(p.world).found(p, name, declaration); });
    m.on(messages.applyToLegion,
         [](Player& p, int legion, Text words) { return Legions(p.world).apply(p, legion, words); });
    m.on(messages.withdrawApplication, [](Player& p) { return Legions(p.world).withdraw(p); });
    m.on(messages.leaveLegion, [](Player& p) {
        const LeaveLegion answer = Legions(p.world).leave(p);
        // Only a leave that succeeded takes him out of the sieges; after a refusal he is still a
        // member and stays in them.
        if (answer == LeaveLegion::Done) leaveSieges(p.world, p.id);
        return answer;
    });
    m.on(messages.raiseEmblem, [](Player& p) { return Legions(p.world).raiseEmblem(p); });
    m.on(messages.leaveWord, [](Player& p, Text words) { return Legions(p.world).leaveWord(p, words); });
    m.on(messages.riseInLegion, [](Player& p) -> ReplyTo<RiseInLegion> {
        return {Legions(p.world).promote(p), p.info.name};
    });
    m.on(messages.donate, [](Player& p, int technology, int silver) -> ReplyTo<Donate> {
        const Donate answer = Legions(p.world).donate(p, technology, silver);
        // Whole points only, as the division drops the remainder. A refused gift reports 0.
        return {answer, answer == Donate::Done ? silver / legion::kSilverAPoint : 0};
    });
    m.on(messages.acceptApplicant, [](Player& p, int who) { return Legions(p.world).accept(p, who); });
    m.on(messages.refuseApplicant, [](Player& p, int who) { return Legions(p.world).refuse(p, who); });
    m.on(messages.expelMember, [](Player& p, int who) -> ReplyTo<ManageLegion> {
        const ManageLegion answer = Legions(p.world).expel(p, who);
        // As with leaving, but it is the expelled member who has to go from the sieges, not the
        // one who expels him.
        if (answer == ManageLegion::Done) leaveSieges(p.world, who);
        return {answer, p.world.realm.nameOf(who)};
    });
    m.on(messages.handOverLegion, [](Player& p, int who) { return Legions(p.world).handOver(p, who); });
    m.on(messages.declareLegion, [](Player& p, Text words) { return Legions(p.world).declare(p, words); });
    m.on(messages.writeToLegion,
         [](Player& p, Text, Text words) { return Legions(p.world).writeToAll(p, words); });
    m.on(messages.renameLegion, [](Player& p, Text name) { return Legions(p.world).rename(p, name); });
}

} // namespace practice
