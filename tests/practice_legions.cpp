// Legions on the practice server: players found and join them, lords come, give and go.
#include "practice/battles.h"
#include "practice/conquests.h"
#include "practice/deeds.h"
#include "practice/heroes.h"
#include "practice/lord_legions.h"
#include "practice/mails.h"
#include "practice/messages.h"
#include "practice/raids.h"
#include "practice/sieges.h"
#include "rules/LegionRules.h"
#include "rules/Messages.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

using namespace practice;

namespace {

// Checks how legions are founded, joined, financed and ended, mostly by calling Legions directly
// and comparing its answers with the JSON document of a World. The fixture holds both; the World
// comes first because Legions is built on it. A test usually adds players, calls a Legions method,
// lets time pass with wait() and then reads the result through the Player, the realm or the
// document. Tests that need an unusual state write it straight into the document. The sieges are
// tested on a bare World, and the last test sends requests from two clients to one server, to see
// what each of them is told.
struct Legionnaires {
    World world{still()};
    Legions legions{world};

    // Puts the new player into the document first and merges riches and a level 30 castle over
    // him, so that settle() works on the finished state. The Player returned is built after that.
    // The kingdom is written last and stands whatever newPlayer() has put there.
    Player add(int id, const char* name, int kingdom = 0) {
        Json::Value& state = world.document["players"][std::to_string(id)];
        state = newPlayer(world, id, name);
        merge(state, json::parse(R"({"playerInfo": {"gs": 3000, "jg": 600, "sl": 90000, "gl": 100},
                                   "castle": {"bl": [{"rid": 0, "lv": 30}]}})"));
        state["playerInfo"]["kid"] = kingdom;
        Player(world, id).settle();
        return {world, id};
    }
    // Moves on in steps of at most an hour with a pass() after each, so the legions get their
    // turns along the way and not just once at the end. The last step is the remainder: wait(300)
    // is one jump of 300 seconds and one pass. Waiting for 0 seconds does neither.
    void wait(int64_t seconds) {
        for (const int64_t end = world.now() + seconds; world.now() < end;) {
            world.clock.jump(double(std::min(kHour, end - world.now())));
            legions.pass();
        }
    }
    // Sets a level without any gift, so no silver is paid, no member gets credit for it, and the
    // limits that donate() keeps don't apply.
    void learn(int legion, legion::Art art, int level) {
        world.document["realm"]["legions"]["records"][std::to_string(legion)]["lv"][Json::ArrayIndex(art)] =
            level;
    }
    // The technology is an index into the list that technologiesOf() returns, and it isn't
    // checked. One that isn't discovered yet is in the list too, at level 0.
    int levelOf(int legion, size_t technology) { return legions.technologiesOf(legion)[technology].level; }
};

} // namespace

// Somebody has written into the file by hand.
TEST(Legions, LiveOnBesideOneThatHasNoNumber) {
    Legionnaires here;
    Player zhao = here.add(1001, "Zhao");
    ASSERT_EQ(here.legions.found(zhao, "Geese", "We"), FoundLegion::Done);
    // The keys of the records are legion numbers written as text. These have letters, leading
    // zeros, a minus sign or more than an int can hold, and pass() must get by all of them during
    // the day that follows.
    for (const char* const name : {"x", "", "7x", "007", "-1", "99999999999"})
        here.world.document["realm"]["legions"]["records"][name]["na"] = "Ghosts";
    here.wait(kDay);
    EXPECT_TRUE(here.world.realm.findLegion(zhao.info.legion));
}

// Follows one legion from its founding to its end. The steps build on each other: the lords
// accepted here give the gifts that are counted later, and they have to be expelled before the
// leader can leave.
TEST(Legions, AreFoundedGrowByWhatLordsGiveAndEndWithTheLastMember) {
    Legionnaires here;
    Legions& legions = here.legions;
    Player zhao = here.add(1001, "Zhao");
    // Each row must be refused for its own reason, though Zhao has the means to found a legion.
    // Names are compared by their looks: the fifth row has a Cyrillic letter, a space of no width
    // and a wide space in it.
    const struct {
        const char *name, *declaration;
        FoundLegion answer;
    } kRefused[] = {{"", "We", FoundLegion::NoName},
                    {"A name beyond all measure", "We", FoundLegion::NameTooLong},
                    {"Geese", "", FoundLegion::NoWords},
                    {"North Wind", "We", FoundLegion::NameTaken},
                    {"N\u043erth\u200b\u3000Wind", "We", FoundLegion::NameTaken}, // looks the same
                    {"\u3000\u200b", "We", FoundLegion::NoName},
                    {"龙龙龙龙龙龙龙龙龙龙龙龙龙", "We", FoundLegion::NameTooLong}};
    for (const auto& c : kRefused) EXPECT_EQ(legions.found(zhao, c.name, c.declaration), c.answer) << c.name;
    // The name has twelve characters of three bytes each in UTF-8. A limit counted in bytes would
    // see 36 and refuse it.
    EXPECT_EQ(legions.found(zhao, "龙龙龙龙龙龙龙龙龙龙龙龙", "We honk."), FoundLegion::Done)
        << "twelve letters, not bytes";
    // He came with 600 merit and founding takes 500. That 100 are left also shows that the
    // refusals before cost him nothing.
    EXPECT_EQ(zhao[kMerit], 100);
    // Whoever is in a legion already can't found another.
    EXPECT_EQ(legions.found(zhao, "Ducks", "We quack."), FoundLegion::Illegal);
    const int id = zhao.info.legion;
    ASSERT_TRUE(here.world.realm.findLegion(id));
    EXPECT_EQ(legions.leaderOf(id), 1001);
    EXPECT_GT(here.levelOf(id, 1), 0) << "what isn't listed nobody could give to";
    EXPECT_EQ(here.levelOf(id, 2), 0);

    // Lords come and wait for his word; whom he takes in belongs to it everywhere.
    here.wait(3 * kDay);
    // Time alone brings applicants but no members, as a player leads here and has to decide.
    EXPECT_EQ(legions.countMembers(id), 1);
    // A copy, so the numbers stay at hand while refuse() and accept() change the list of those who
    // wait.
    const std::vector<Applicant> applicants = legions.applicantsOf(id);
    ASSERT_GE(applicants.size(), 3u);
    EXPECT_EQ(legions.refuse(zhao, applicants[0].id), ManageLegion::Done);
    // Refusing has removed the application, so accepting it afterwards finds nothing and says that
    // things have changed.
    EXPECT_EQ(legions.accept(zhao, applicants[0].id), AcceptApplicant::Changed);
    for (size_t i = 1; i < applicants.size(); ++i)
        EXPECT_EQ(legions.accept(zhao, applicants[i].id), AcceptApplicant::Done);
    // Number 0 was refused, so the first lord taken in is number 1. The size checked above makes
    // sure that he exists.
    const int lord = applicants[1].id;
    EXPECT_EQ(here.world.realm.find(lord)->legion, id);
    EXPECT_EQ(here.world.realm.record(lord).legionName, here.world.realm.findLegion(id)->name);
    here.wait(10 * kDay);
    // Zhao hasn't given anything himself, so the hall has grown by the gifts of the lords he took
    // in.
    EXPECT_GT(here.levelOf(id, legion::kHall), 1);
    EXPECT_GT(legions.membersOf(id)[0].given, legion::kLeastGiven);
    // The level of a legion is the level of its hall, and the realm has to agree with the list of
    // technologies.
    EXPECT_EQ(here.world.realm.findLegion(id)->level, here.levelOf(id, legion::kHall));
    const auto countGiven = [&] {
        int given = 0;
        for (const Member& member : legions.membersOf(id)) given += member.given;
        return given;
    };
    // Three spans of eight hours make a whole day, and the sum has to rise in each of them. Gifts
    // that came all at once at one hour would leave two spans without any.
    for (int i = 0; i < 3; ++i) {
        const int before = countGiven();
        here.wait(8 * kHour);
        EXPECT_GT(countGiven(), before) << "they don't wait for the dawn";
    }

    EXPECT_EQ(legions.leave(zhao), LeaveLegion::IsLeader) << "he leads it";
    Player later(here.world, 1001);
    // Everyone but the leader can be put out: 0 is the answer for done, -1 for what isn't allowed,
    // here expelling himself.
    for (const Member& member : legions.membersOf(id)) {
        EXPECT_EQ(legions.expel(later, member.id), member.id == 1001 ? -1 : 0);
    }
    EXPECT_EQ(here.world.realm.find(lord)->legion, 0);
    // Gives the legion a city by hand, so that its end has something to release: the holder must
    // be 0 afterwards.
    here.world.document["realm"]["sieges"]["0"]["ol"] = id;
    Player qian = here.add(1002, "Qian"), sun = here.add(1003, "Sun");
    // Qian's application is still open when the legion ends below.
    EXPECT_EQ(legions.apply(qian, id, "Me!"), ApplyToLegion::Done);
    sun.state["application"]["to"] = 99; // one that ended before anybody was told
    // The same request was refused while others were there. Now he is the last member, so he may
    // go, and the legion ends with him.
    EXPECT_EQ(legions.leave(later), LeaveLegion::Done);
    // This would answer HasApplied if his application to the ended legion still counted.
    EXPECT_EQ(legions.apply(qian, 1, "Me, then!"), ApplyToLegion::Done) << "nobody keeps him waiting";
    EXPECT_NE(qian.state["mails"]["in"][0]["ct"].asString().find("dissolved"), std::string::npos);
    here.wait(kHour);
    // Sun's application pointed to a legion that doesn't exist. After an hour it no longer binds
    // him, and a single letter has told him so.
    EXPECT_EQ(legions.found(sun, "Ducks", "We quack."), FoundLegion::Done);
    EXPECT_EQ(sun.state["mails"]["in"].size(), 1u);
    EXPECT_FALSE(here.world.realm.findLegion(id));
    EXPECT_EQ(here.world.document["realm"]["sieges"]["0"]["ol"], 0);
}

// Compares the two kinds of leaders: a lord decides about an application by himself within one
// pass(), while a player's legion leaves it open until he answers.
TEST(Legions, LordsAnswerWithinMinutesAndPlayersWhenTheyPlease) {
    Legionnaires here;
    Legions& legions = here.legions;
    Player zhao = here.add(1001, "Zhao"), qian = here.add(1002, "Qian"), sun = here.add(1003, "Sun", 1);
    legions.pass();
    EXPECT_EQ(legions.apply(zhao, 1, ""), ApplyToLegion::NoWords);
    EXPECT_EQ(legions.apply(zhao, 1, std::string(41, 'x')), ApplyToLegion::WordsTooLong);
    EXPECT_EQ(legions.apply(zhao, 99, "Me!"), ApplyToLegion::Changed);
    EXPECT_EQ(legions.apply(sun, 1, "Me!"), ApplyToLegion::Illegal) << "of another kingdom";
    // None of the refused applications above may have left a trace, so there is nothing to
    // withdraw.
    EXPECT_EQ(legions.withdraw(zhao), ManageLegion::Changed);
    EXPECT_EQ(legions.apply(zhao, 1, "Me!"), ApplyToLegion::Done);
    // One application at a time, even to another legion.
    EXPECT_EQ(legions.apply(zhao, 2, "Me!"), ApplyToLegion::HasApplied);
    constexpr int64_t kSomeMinutes = 300;
    here.wait(kSomeMinutes);
    // Zhao is the same object as before the wait. What pass() changed shows through it, without
    // building a new Player.
    ASSERT_EQ(zhao.info.legion, 1);

    ASSERT_EQ(legions.donate(zhao, int(legion::kHall), 100), Donate::Done);
    // Kept so that the hall can be put back once Qian has been turned away for want of room.
    const int hall = here.levelOf(1, legion::kHall);
    here.learn(1, legion::kHall, -49); // one may serve there
    EXPECT_EQ(legions.apply(qian, 1, "Me!"), ApplyToLegion::Done);
    here.wait(kSomeMinutes);
    EXPECT_EQ(qian.info.legion, 0);
    // A refusal has to remove the application as well, or he would be stuck with HasApplied. He
    // applies to another legion further down.
    EXPECT_FALSE(qian.state["application"].isObject()) << "he may go elsewhere";
    const Json::Value& mails = qian.state["mails"]["in"];
    ASSERT_FALSE(mails.empty());
    EXPECT_NE(mails[mails.size() - 1]["ct"].asString().find("have room"), std::string::npos);
    EXPECT_EQ(mails[mails.size() - 1]["tp"], int(Letter::Private)) << "he can reply";
    here.learn(1, legion::kHall, hall);

    EXPECT_NE(legions.leaderOf(1), 1001);
    EXPECT_EQ(legions.accept(zhao, 1002), AcceptApplicant::Illegal) << "he has no office";
    EXPECT_EQ(legions.leave(zhao), LeaveLegion::Done);

    ASSERT_EQ(legions.found(zhao, "Geese", "We honk."), FoundLegion::Done);
    const int id = zhao.info.legion;
    EXPECT_EQ(legions.apply(qian, id, "Me!"), ApplyToLegion::Done);
    here.wait(kDay);
    // After a whole day he is still outside: nobody answers in place of a player who leads.
    EXPECT_EQ(qian.info.legion, 0);
    EXPECT_EQ(legions.accept(zhao, 1002), AcceptApplicant::Done);
    EXPECT_EQ(qian.info.legion, id);
    // An ordinary member can't rename the legion. The same call succeeds below, once he has been
    // handed the lead.
    EXPECT_EQ(legions.rename(qian, "Ducks"), RenameLegion::NameForbidden);
    EXPECT_EQ(legions.handOver(zhao, 1002), ManageLegion::Done);
    EXPECT_EQ(legions.leaderOf(id), 1002);
    EXPECT_EQ(legions.rename(qian, "Ducks"), RenameLegion::Done);
    EXPECT_EQ(here.world.realm.findLegion(id)->name, "Ducks");
    // The parts are exchanged now: the former leader can't expel anybody, but he can be expelled.
    EXPECT_EQ(legions.expel(zhao, 1002), ManageLegion::Illegal);
    EXPECT_EQ(legions.expel(qian, 1001), ManageLegion::Done);
    EXPECT_EQ(zhao.info.legion, 0);
    EXPECT_EQ(here.world.pushes.back().message, ReplyId(messages.expelled));

    // A lord whom a player has made the leader may go; somebody leads it all the same.
    const int lord = here.world.realm.findLegion(3)->members.front();
    here.world
        .document["realm"]["legions"]["records"][std::to_string(id)]["lords"][std::to_string(lord)]["given"] =
        0;
    // The lord was written into the record directly, so the realm has to drop what it knows before
    // it can find him among the members.
    here.world.realm.forget();
    EXPECT_EQ(legions.handOver(qian, lord), ManageLegion::Done);
    EXPECT_EQ(legions.leaderOf(id), lord);
    // Takes all lords out of the record, the leader among them. Qian is the one member left, so
    // the lead falls to him, and declare() below shows that he really has the office.
    here.world.document["realm"]["legions"]["records"][std::to_string(id)]["lords"] = Json::objectValue;
    here.world.realm.forget();
    EXPECT_EQ(legions.leaderOf(id), 1002);
    EXPECT_EQ(legions.declare(qian, "We are few."), DeclareLegion::Done);
}

// Walks donate() through its refusals and then through one rise in level. Technology 0 is the
// hall, which limits the others.
TEST(Legions, GiftsRaiseTechnologiesWithinTheDaysMeasure) {
    Legionnaires here;
    Legions& legions = here.legions;
    Player zhao = here.add(1001, "Zhao");
    // He isn't in a legion yet.
    EXPECT_EQ(legions.donate(zhao, 0, 100), Donate::Changed);
    ASSERT_EQ(legions.found(zhao, "Geese", "We honk."), FoundLegion::Done);
    const int id = zhao.info.legion;
    EXPECT_EQ(legions.donate(zhao, 0, 0), Donate::Illegal);
    EXPECT_EQ(legions.donate(zhao, 2, 100), Donate::Illegal) << "not discovered yet";
    EXPECT_EQ(legions.donate(zhao, 1, 100), Donate::LegionTooLow) << "as high as the hall";
    // The day's measure depends on the castle, level 30 here. A gift one silver above it is
    // refused as a whole and not cut down to what is left.
    EXPECT_EQ(legions.donate(zhao, 0, legion::getMostGiven(30) + 1), Donate::NoneLeft);
    EXPECT_EQ(legions.donate(zhao, 0, legion::getMostGiven(30)), Donate::Done);
    EXPECT_EQ(legions.donate(zhao, 0, 1), Donate::NoneLeft);
    // He had 90000, so the measure is 6000 silver. The member's account grows by a tenth of that,
    // 600.
    EXPECT_EQ(zhao[kSilver], 84000);
    EXPECT_EQ(legions.membersOf(id)[0].given, 600);

    // The second level costs 20 * 2210.
    here.world.document["realm"]["legions"]["records"][std::to_string(id)]["cv"][0] = 44199;
    // The gift above has used up the day's measure, so it is set back to allow another on the same
    // day.
    zhao.state["givenToday"] = 0;
    // The hall was one silver short: 44199 + 11 = 44210, which pays the 44200 and leaves 10
    // towards the next level.
    EXPECT_EQ(legions.donate(zhao, 0, 11), Donate::Done);
    EXPECT_EQ(here.levelOf(id, 0), 2);
    EXPECT_EQ(legions.technologiesOf(id)[0].silver, 10);
    EXPECT_EQ(here.levelOf(id, 2), 1) << "a higher hall has more to offer";
    zhao.info[kSilver] = 5;
    // The hall is at level 2 now and technology 1 below it, so the height no longer stands in the
    // way and the empty purse is what refuses him.
    EXPECT_EQ(legions.donate(zhao, 1, 100), Donate::NoSilver);
    // His 100 gold pay for one step of the emblem but not for the next.
    EXPECT_EQ(legions.raiseEmblem(zhao), Pay::Done);
    EXPECT_EQ(legions.raiseEmblem(zhao), Pay::NoGold);
    EXPECT_EQ(here.world.realm.findLegion(id)->emblem, 2);

    // Into a legion of lords he brings his gifts without setting it back.
    Player qian = here.add(1002, "Qian");
    // Makes him a member without an application, as only the gift matters here.
    qian.info.legion = 2;
    const std::vector<Technology> before = legions.technologiesOf(2);
    EXPECT_EQ(legions.donate(qian, 0, 5000), Donate::Done);
    const std::vector<Technology> after = legions.technologiesOf(2);
    for (size_t i = 1; i < before.size(); ++i) EXPECT_EQ(after[i].level, before[i].level);
    // Pairs compare the level first and the silver second. A gift that completes a level may leave
    // less silver than before, and still counts as progress: (3, 10) is more than (2, 40000).
    EXPECT_GT(std::pair(after[0].level, after[0].silver), std::pair(before[0].level, before[0].silver));
}

// What the table says of each, at level 50.
TEST(Legions, TechnologiesBringWhatTheyPromise) {
    const auto levy = [](Player& p) {
        p.settle();
        return p.state["tax"]["sn"].asDouble();
    };
    // Returns a function that gives him a grid, lets its time run out and counts what it pays.
    // Page -1 is a farm with food, page 0 a mine with silver.
    const auto harvest = [](int page, const char* good) { // of a grid that is his for one more minute
        return [=](Player& p) {
            const Json::Value own = json::parse(R"({"pi": 1001, "since": 0, "ir": false})");
            Json::Value& grid = p.world.document["realm"]["fields"]["1"][std::to_string(page) + ".0"] = own;
            grid["ft"] = Json::Int64(p.now + 60);
            grid["farm"] = page < 0;
            for (const int part : {1, page, 0}) grid["at"].append(part);
            // Lifts the limit on his food far out of the way, so that it can't cut the harvest and
            // spoil the comparison.
            p.info.mostFood = 1'000'000'000;
            p.world.clock.jump(120);
            Player later(p.world, 1001);
            // Counted on the new Player just before pass(), so the difference is only what pass()
            // has paid.
            const int before = later[good];
            later.pass();
            return double(later[good] - before);
        };
    };
    // The hero must be his already; the loop below gives him number 43. The clock jumps exactly to
    // the end of the five hours, and pass() then credits the training.
    const auto training = [](Player& p) {
        Json::Value task;
        task["gi"] = 43;
        task["tt"] = 0;
        task["last"] = Json::Int64(p.now);
        task["ft"] = Json::Int64(p.now + 5 * kHour);
        p.state["train"]["tl"].append(task);
        p.world.clock.jump(5 * kHour);
        Player later(p.world, 1001);
        later.pass();
        return double(later.findHero(43)->experience);
    };
    // Sends Zhao with the first four lords above level 20 and has the raid decided at once.
    const auto raid = [](Player& p) {
        std::vector<int> team = {1001};
        for (const Lord& lord : p.world.realm.lords()) {
            if (lord.level > 20 && team.size() < 5) team.push_back(lord.id);
        }
        p.world.raids.push_back({1, 1021, team, {}, 0, -1, 0, p.now + kDay, p.now});
        passRaids(p.world);
        // Takes off the 100 merit left from the founding. Otherwise raids paying 100 and 150 would
        // compare as 200 and 250, which is 1.25 and not 1.5.
        return p[kMerit] - 100.0;
    };
    const struct {
        legion::Art art;
        std::function<double(Player&)> measure;
    } kPromises[] = {{legion::kTaxOffice, levy},
                     {legion::kSharedFields, harvest(-1, kFood)},
                     {legion::kSharedMines, harvest(0, kSilver)},
                     {legion::kDrillMasters, training},
                     {legion::kChronicle, raid}};
    for (const auto& [art, measure] : kPromises) {
        double brings[2] = {};
        // Each level gets a world of its own, so the second measurement doesn't start with what
        // the first one brought.
        for (const int level : {0, 50}) {
            Legionnaires here;
            Player zhao = here.add(1001, "Zhao");
            zhao.state["general"]["agl"].append(newHero(here.world, 43))["glv"] = 30;
            zhao.state["formation"]["fl"][0][0] = 43;
            zhao.state["castle"]["bl"].append(json::parse(R"({"rid": 8, "lv": 30})"));
            ASSERT_EQ(here.legions.found(zhao, "Geese", "We honk."), FoundLegion::Done);
            here.learn(zhao.info.legion, art, level);
            // The index is 0 for level 0 and 1 for level 50.
            brings[level > 0] = measure(zhao);
        }
        // Without this a measure that brings nothing would divide by zero below, and say little
        // about the technology.
        EXPECT_GT(brings[0], 0) << art;
        EXPECT_NEAR(brings[1] / brings[0], 1.5, 0.02) << art;
    }
}

TEST(Legions, TechnologiesCountInBattle) {
    Legionnaires here;
    Player zhao = here.add(1001, "Zhao");
    ASSERT_EQ(here.legions.found(zhao, "Geese", "We honk."), FoundLegion::Done);
    const Army strong = armyOf(here.world, "Strong", 40, {43, 37, 42}),
               weak = armyOf(here.world, "Weak", 20, {48, 51, 1});
    // Adds up the soldiers one side loses over forty battles that differ only in their fate. Side
    // 0 is the army, side 1 the foe.
    const auto lost = [&](const Army& army, const Army& foe, size_t side) {
        int64_t lost = 0;
        for (uint32_t fate = 1; fate <= 40; ++fate) { // one battle may go either way
            const Battle battle = fight(here.world, army, foe, false, fate);
            lost += countSoldiers(side ? foe : army) - countSoldiers(battle.armies[side]);
        }
        return lost;
    };
    // Arms a copy of the strong army with one technology at level 100 and the two others at 0. The
    // levels stay in the legion's record until the next call.
    const auto armed = [&](legion::Art art) {
        for (const legion::Art other : {legion::kSteel, legion::kShields, legion::kHospital})
            here.learn(zhao.info.legion, other, other == art ? 100 : 0);
        Army army = strong;
        here.legions.arm(army, zhao.info.legion);
        return army;
    };
    EXPECT_LT(lost(strong, armed(legion::kShields), 1), lost(strong, strong, 1));
    EXPECT_GT(lost(armed(legion::kSteel), strong, 1), lost(strong, strong, 1));
    Army twice = armed(legion::kSteel); // they add to what works for an army already
    // Relies on the call just before, which has left steel as the one technology in force.
    here.legions.arm(twice, zhao.info.legion);
    EXPECT_DOUBLE_EQ(twice.damage, 2 * armed(legion::kSteel).damage);

    // Whoever meets two of them one after the other has some of the fallen back for the second.
    const TeamBattle battle =
        teamFight(here.world, {"Geese", {armed(legion::kHospital)}}, {"Ducks", {weak, weak}}, 1, 0);
    ASSERT_EQ(battle.report["ri"].size(), 2u);
    // The team's report holds just the number of each duel's own report, which has to be looked up
    // and parsed.
    const auto armyIn = [&](Json::ArrayIndex duel) {
        return json::parse(here.world.findReport(battle.report["ri"][duel]["dd"].asString()));
    };
    const Json::Value first = armyIn(0), second = armyIn(1);
    // Those who are still standing after the first duel: all who entered it less the fallen.
    const int64_t fallen = first["al"].asInt64(), still = countSoldiers(Army(first["aad"])) - fallen;
    // At level 100 three tenths of the fallen return. If 1000 enter and 200 fall, 800 stand and
    // about 860 meet the second army.
    EXPECT_NEAR(double(countSoldiers(Army(second["aad"])) - still), 0.3 * double(fallen), 3);
}

// Keeps its own account of who holds what and checks each attack in the chronicle against it, day
// by day for forty days.
TEST(Legions, OfLordsHoldTheCitiesAndNeverChangeARichOneForAPoorOne) {
    World world(still());
    const Json::Value& cities = world.table("seige");
    std::map<int, int> own; // by legion: the silver of its city
    int held = 0, conquered = 0, most = 0;
    std::set<int> contested; // the days on which somebody had to defend the richest city that is held
    int64_t seen = world.now();
    passSieges(world);
    for (const Json::Value& city : cities)
        own[world.document["realm"]["sieges"][city["id"].asString()]["ol"].asInt()] = city["output"].asInt();
    constexpr int kDays = 40;
    for (int day = 0; day < kDays; ++day) {
        // Taken before the clock moves, so it is the richest city held when the day's fights
        // begin. Number 0 stands for nobody and doesn't count.
        most = 0;
        for (const auto& [legion, silver] : own) most = std::max(most, legion ? silver : 0);
        world.clock.jump(kDay);
        passSieges(world);
        // Reads just what has happened since the last look. An event told twice would be compared
        // with holdings that it has already changed.
        for (const Event& event : world.chronicle.tell(seen, world.now())) {
            if (event.kind != Event::City) continue;
            const int silver = cities[Json::ArrayIndex(event.at[0])]["output"].asInt();
            if (silver == most) contested.insert(day);
            // A legion without a city has 0 here, so any city that yields silver is a gain for it.
            EXPECT_GT(silver, own[event.who]) << event.who << " on day " << day;
            if (!event.isWon) continue;
            own[event.whom] = 0;
            // A legion has one entry, so the new city takes the place of the one it held before.
            own[event.who] = silver;
            ++conquered;
        }
        seen = world.now();
        // Adds the cities held on each day, so the sum after 40 days must be above 120, more than
        // three a day on average.
        for (const Json::Value& city : world.document["realm"]["sieges"]) held += city["ol"].asInt() > 0;
    }
    EXPECT_GT(held, 3 * kDays) << "of the five within their reach";
    EXPECT_GT(conquered, kDays / 2) << "and they change hands";
    EXPECT_GT(int(contested.size()), kDays / 3) << "and the strongest has to defend its own";

    // Where a player leads, nobody else decides.
    Json::Value& player = world.document["players"]["1001"];
    player = newPlayer(world, 1001, "Zhao");
    player["playerInfo"]["legionId"] = 5;
    // Being a member isn't enough for this: the office of leader is what takes the decision from
    // the lords.
    player["legion"]["si"]["lo"] = legion::kLeader;
    for (int day = 0; day < 8; ++day) {
        for (const Campaign& campaign : chooseCities(world, world.realm.legions(), day))
            EXPECT_NE(campaign.legion, 5);
    }
}

// Puts a player without office into each legion of lords, and looks at the campaigns against
// cities that are far too strong for them.
TEST(Legions, StormTheWeakestCityWhenTheyCanTakeNoneAndAPlayerIsAmongThem) {
    World world(still());
    for (int legion = 1; legion <= kOfLords; ++legion) {
        Json::Value& player = world.document["players"][std::to_string(1000 + legion)];
        player = newPlayer(world, 1000 + legion, "Zhao");
        player["playerInfo"]["legionId"] = legion;
    }
    const Roll<Legion> legions = world.realm.legions();
    int hopeless = 0;
    for (int day = 0; day < 8; ++day) {
        std::map<int, int> rivals;
        for (const auto& [legion, city] : chooseCities(world, legions, day)) {
            const int64_t defence = defenceOf(world, legions, city);
            // Counts as hopeless when the defence is more than twice the legion's force. Such a
            // campaign must go to the weakest city, unless two or more legions have chosen that
            // one already.
            if (defence > 2 * world.realm.findLegion(legion)->force) {
                ++hopeless;
                for (const Json::Value& other : world.table("seige"))
                    EXPECT_TRUE(rivals[other["id"].asInt()] > 1 ||
                                defenceOf(world, legions, other["id"].asInt()) >= defence);
            }
            // Counted after the check, so a campaign doesn't count itself among the rivals for its
            // city.
            ++rivals[city];
        }
    }
    // Makes sure that the check above has run at all.
    EXPECT_GT(hopeless, 0);
}

// Only the clock moves here and pass() isn't called, so what a lord has given has to grow with the
// time alone, also across midnight.
TEST(Legions, NobodyTakesBackWhatHeHasGiven) {
    World world(still());
    std::map<std::pair<int, int>, int> given; // by legion and lord
    for (int hour = 0; hour < 48; ++hour, world.clock.jump(kHour)) {
        for (int legion = 1; legion <= kOfLords; ++legion) {
            for (const Member& member : Legions(world).membersOf(legion)) {
                // Starts at 0 when a lord is first seen, and then holds his account of the hour
                // before.
                int& before = given[{legion, member.id}];
                EXPECT_GE(member.given, before) << member.id << " at " << world.hour().hour;
                before = member.given;
            }
        }
    }
}

// Two players at one server. Whatever one of them does to their legion the other one hears at once.
TEST(Legions, TellTheirMembersAndNobodyElseDecides) {
    PracticeLord zhang;
    PracticeClient li(zhang.server);
    li.play("Li");
    // Done after Li has joined, so that it reaches both. They need the same kingdom, or his
    // application would be refused, and 500 merit is just the price of founding.
    zhang.server.edit([](Json::Value& document) {
        for (Json::Value& player : document["players"])
            merge(player,
                  json::parse(R"({"playerInfo": {"gs": 3000, "jg": 500, "sl": 9000, "gl": 100, "kid": 0},
                                        "castle": {"bl": [{"rid": 0, "lv": 30}]}})"));
    });
    const auto asks = [&](PracticeClient& who, RequestId request, const std::string& arguments = "[]") {
        const Json::Value answer = who.ask(request, arguments);
        return answer[0].asInt();
    };
    // Throws away the last message about the legion before asking for the hour, so an old one
    // can't pass for news. If none arrives the field is null and the comparison fails.
    const auto hears = [&](const char* part, const char* field) {
        li.pushed.erase(messages.legion);
        li.ask(messages.hour);
        return li.pushed[messages.legion][0][part][field];
    };
    const auto news = [&] { return writeJson(li.pushed[messages.speak]); }; // the latest
    // The name is tidied before it is kept: the outer spaces go, and the line break with the space
    // after it becomes one space.
    EXPECT_EQ(asks(zhang.client, messages.foundLegion, R"(["  Wild\n Geese ", "We honk."])"), 0);
    const std::string id = zhang.state()["playerInfo"]["legionId"].asString();
    EXPECT_EQ(asks(li, messages.applyToLegion, "[" + id + R"(, "Me!"])"), 0);
    EXPECT_EQ(asks(li, messages.acceptApplicant, "[1002]"), -1) << "nobody lets himself in";
    EXPECT_EQ(asks(zhang.client, messages.acceptApplicant, "[1002]"), 0);
    EXPECT_EQ(hears("ji", "na"), "Wild Geese");
    EXPECT_EQ(news(), R"([10002,5,"Li"])");
    EXPECT_EQ(asks(zhang.client, messages.renameLegion, R"(["Ducks"])"), 0);
    EXPECT_EQ(hears("ji", "na"), "Ducks");
    EXPECT_EQ(asks(zhang.client, messages.declareLegion, R"(["We quack."])"), 0);
    EXPECT_EQ(hears("ji", "dc"), "We quack.");
    EXPECT_EQ(asks(zhang.client, messages.raiseEmblem), 0);
    EXPECT_EQ(hears("ji", "ll"), 2);
    EXPECT_EQ(news(), R"([10002,8,"Zhang",2])");

    // The answer names the credit, a tenth of the silver given, while the technology below shows
    // all 6000.
    EXPECT_EQ(zhang.client.ask(messages.donate, "[0, 6000]"), json::parse("[0, 600]"));
    li.ask(messages.hour);
    EXPECT_EQ(li.pushed[messages.legionArts][0]["cv"][0], 6000);
    EXPECT_EQ(li.pushed[messages.legionMembers][4][0]["na"], "Li") << "he finds himself first";
    EXPECT_EQ(li.pushed[messages.legionMembers][4][1]["co"], 600);
    EXPECT_EQ(zhang.state()["deeds"]["ever"][Json::ArrayIndex(Deed::Donate)], 3) << "all that a day allows";
    EXPECT_EQ(zhang.client.ask(messages.donate, "[0, 1]")[0], Donate::NoneLeft);
    EXPECT_EQ(asks(li, messages.riseInLegion), 1);
    EXPECT_EQ(asks(li, messages.leaveWord, "[\"" + std::string(41, 'x') + "\"]"), -1);
    EXPECT_EQ(asks(li, messages.leaveWord, R"(["Ready."])"), 0);
    EXPECT_EQ(zhang.client.ask(messages.legionMembers, "[0, 1, 50]")[4][1]["lw"], "Ready.");
    // A page and a size as large as an int can be would overflow when multiplied as ints. The
    // answer must be an empty list.
    EXPECT_TRUE(zhang.client.ask(messages.legionMembers, "[0, 2147483647, 2147483647]")[4].empty());
    EXPECT_EQ(asks(li, messages.writeToLegion, R"(["Hello", "All"])"), -1) << "he has no office";
    for (const RequestId request : {messages.expelMember, messages.handOverLegion})
        EXPECT_EQ(asks(li, request, "[1001]"), -1);

    EXPECT_EQ(asks(zhang.client, messages.handOverLegion, "[1002]"), 0);
    EXPECT_EQ(hears("si", "lo"), 0);
    EXPECT_EQ(news(), R"([10002,6,"Li"])");
    EXPECT_EQ(li.ask(messages.expelMember, "[1001]"), json::parse(R"([0, "Zhang"])"));
    EXPECT_TRUE(zhang.client.hears(messages.expelled));
    // The one who is expelled also gets a message about his legion, in which nothing is left of
    // it.
    EXPECT_TRUE(zhang.client.pushed[messages.legion][0]["ji"].isNull());
    // Li leads but is alone by now, so he may leave.
    EXPECT_EQ(asks(li, messages.leaveLegion), 0);
}
