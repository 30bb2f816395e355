// Mail on the practice server: letters between people, and what somebody finds who was away.
#include "practice/battles.h"
#include "practice/mails.h"
#include "practice/messages.h"
#include "practice/passing.h"
#include "rules/Messages.h"
#include "tests/full_disk.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <set>

using namespace practice;

namespace {

// Two players on one server.
struct Penfriends {
    // The order of these members matters: both clients are built on the server, and the account
    // comes from a call on li, so each must be declared after what it uses.
    Server server{still()};
    PracticeClient li{server}, zhao{server};
    Json::Value account = li.play("Li"); // Li's

    // Li stays at the level of a new player, while Zhao is raised to 10. IsWrittenByWhoeverMay
    // relies on this difference.
    Penfriends() {
        zhao.play("Zhao");
        setLevel("Zhao", 10);
    }
    void setLevel(const char* name, int level) {
        server.edit([&](Json::Value& document) {
            for (Json::Value& player : document["players"]) {
                if (player["playerInfo"]["nn"] == name) player["castle"]["bl"][0]["lv"] = level;
            }
        });
        // Both clients wait for an answer here, so each has made a full round with the server
        // since the edit before the test goes on.
        li.ask(messages.hour), zhao.ask(messages.hour);
    }
    // Sends the pair of addressee and text and hands back the status alone. In the tests below 0
    // means accepted, 1 that nobody has that name, and -1 that the letter is refused.
    static int write(PracticeClient& from, const std::string& to, const std::string& text) {
        Json::Value words;
        words.append(to);
        words.append(text);
        return from.ask(messages.writeMail, writeJson(words))[0].asInt();
    }
    // Logs in with the account that was kept from the first visit. ASSERT_EQ leaves just this
    // function, so a failed login is reported but the calling test runs on.
    void comeBack() {
        ASSERT_EQ(li.enter(account), 0);
        li.ask(messages.findRole, "[\"\"]");
    }
};

// The ids keep the order of the answer. An answer without a list gives an empty vector, which the
// tests read as "no more mail".
std::vector<int> idsOf(const Json::Value& answer) {
    std::vector<int> ids;
    for (const Json::Value& mail : answer[0]["ml"]) ids.push_back(mail["id"].asInt());
    return ids;
}

// A lord of Wei on a server without connections, who comes and goes as he likes.
struct Away {
    World world;
    explicit Away(int level, Options options = still()) : world(options) {
        Json::Value& state = world.document["players"]["1001"];
        state = newPlayer(world, 1001, "Zhang");
        // The numbers in the formation are the "rid" of heroes from the list above it, and -1 is
        // an empty place. All five heroes stand in it, so the castle is defended until a test
        // clears the formation.
        merge(state, json::parse(R"({
            "playerInfo": {"sn": 20000, "sl": 100000, "olv": 10, "kid": 0, "cid": 101},
            "general": {"agl": [{"rid": 1, "glv": 20}, {"rid": 43, "glv": 20}, {"rid": 37, "glv": 20},
                                {"rid": 42, "glv": 20}, {"rid": 36, "glv": 20}]},
            "formation": {"fl": [[-1, 1, -1, 43, 37, 42, -1, 36, -1]]},
            "science": {"scl": [20, 10, 20, 0, 20, 0, 20, 20, 0, 20, 0, 20]}})"));
        // The level differs from test to test, so it is set after the merge. Settling comes last,
        // when heroes, science and castle have their final values.
        state["castle"]["bl"][0]["lv"] = level;
        Player(world, 1001).settle();
    }
    // Jumps over the whole absence in one step. The world is brought up to date first and the
    // player after it, so that he meets a world which has already reached the new hour.
    Player comeBack(int64_t seconds) {
        world.clock.jump(double(seconds));
        passWorld(world);
        Player(world, 1001).pass();
        return {world, 1001};
    }
    // Picks the mails of type 1, which are news, of one kind; letters have type 2. The result
    // holds copies in the order of the mailbox, so it stays as it is when the mailbox changes
    // later.
    std::vector<Json::Value> news(News kind) {
        std::vector<Json::Value> found;
        for (const Json::Value& mail : world.document["players"]["1001"]["mails"]["in"]) {
            if (mail["tp"] == 1 && mail["tm"] == int(kind)) found.push_back(mail);
        }
        return found;
    }
};

} // namespace

TEST(PracticeMail, IsHandedOverUntilTheClientHasIt) {
    Penfriends two;
    // The dragon takes four bytes in UTF-8, so a letter has 500 characters but 2000 bytes, and
    // forty of them make 80000 bytes. That is meant to be too much for a single answer, so the
    // mail has to come in several parts.
    std::string longest;
    for (int i = 0; i < 500; ++i) longest += "\U0001F409";
    for (int i = 0; i < 40; ++i) ASSERT_EQ(two.write(two.zhao, "Li", longest), 0) << i;
    ASSERT_TRUE(two.li.hears(messages.newMail));

    // The connection breaks before he can keep the first ones. The same come again, and then the others.
    const std::vector<int> lost = idsOf(two.li.ask(messages.mails));
    EXPECT_GT(lost.size(), 5u);
    two.comeBack();
    // Asking again after a new login must bring the same part, because the first was never
    // confirmed. Within one connection it is the next request that confirms the part before it.
    std::vector<int> all = idsOf(two.li.ask(messages.mails));
    EXPECT_EQ(all, lost);
    EXPECT_EQ(all.front(), *std::ranges::max_element(all)) << "the latest first";
    // Each round confirms the last part and fetches the next, until an empty one comes. That last
    // request has confirmed everything, which is why nothing is left after the second return
    // below.
    for (std::vector<int> next; !(next = idsOf(two.li.ask(messages.mails))).empty();)
        all.insert(all.end(), next.begin(), next.end());
    EXPECT_EQ(all.size(), 40u);
    // The size alone would not notice one letter that came twice while another was missing; the
    // set rules that out.
    EXPECT_EQ(std::set<int>(all.begin(), all.end()).size(), 40u);
    two.comeBack();
    EXPECT_TRUE(idsOf(two.li.ask(messages.mails)).empty());
}

// Both have a mail of the same number.
TEST(PracticeMail, IsNotLostWhenAnotherLogsInOnTheSameConnection) {
    Penfriends two;
    PracticeClient guan(two.server);
    const Json::Value account = guan.play("Guan");
    for (const char* const name : {"Li", "Guan"}) ASSERT_EQ(two.write(two.zhao, name, "Hello"), 0);
    EXPECT_EQ(idsOf(two.li.ask(messages.mails)).size(), 1u);

    // The login is built by hand from Guan's account, because it has to go over the connection on
    // which Li is still logged in.
    Json::Value login;
    login.append("0");
    for (const char* const key : {"openid", "key", "timestamp"}) login.append(account[key]);
    ASSERT_EQ(two.li.ask(messages.logIn, writeJson(login))[0], Done);
    EXPECT_EQ(two.li.ask(messages.findRole, "[\"\"]")[0]["nn"], "Guan");
    // Li's letter was handed over but not yet confirmed when Guan logged in. If that open
    // confirmation outlived the change of player, this request would strike out Guan's letter,
    // which has the same number, before he had seen it.
    EXPECT_EQ(idsOf(two.li.ask(messages.mails)).size(), 1u);
}

TEST(PracticeMail, IsWrittenByWhoeverMay) {
    Penfriends two;
    // This character takes three bytes in UTF-8, so 500 of them are 1500 bytes. They are accepted
    // and one more character is not: the limit counts characters, not bytes.
    std::string letters;
    for (int i = 0; i < 500; ++i) letters += "\u9f99";
    // The rows are sent in this order, and the last one must remain an accepted letter to Li,
    // because the check after the loop reads the newest mail. The 4000 bytes of 0x81 are
    // continuation bytes without a beginning, so they are no valid UTF-8 and have to be refused.
    const struct {
        const char* to;
        std::string text;
        int status;
    } cases[] = {{"Nobody at all", "Hello", 1}, {"Li", "", -1},         {"Li", " \n\t", -1},
                 {"Li", letters + "!", -1},     {"Li", letters, 0},     {"Li", std::string(4000, '\x81'), -1},
                 {"Zhao", "Buy rope", 0},       {"Li", "%s' OR 1=1", 0}};
    for (const auto& c : cases)
        EXPECT_EQ(two.write(two.zhao, c.to, c.text), c.status) << c.to << " " << c.text;

    const Json::Value mail = two.li.ask(messages.mails)[0]["ml"][0];
    EXPECT_TRUE(holds(mail, json::parse(R"({"tp": 2, "sn": "Zhao", "ct": "%s' OR 1=1"})")))
        << writeJson(mail);
    EXPECT_EQ(mail["st"], two.li.ask(messages.hour)[0]["sst"]) << "the hour that his clock shows";

    // Li is too young to write to strangers, but not to answer.
    EXPECT_EQ(two.write(two.li, "Zhao", "Thank you"), 0);
    // Nobody but Zhao has written to Li, so a letter to himself is no answer and his low level
    // counts. Zhao, at level 10, could write to himself in the table above.
    EXPECT_EQ(two.write(two.li, "Li", "Thank you"), -1);
}

TEST(PracticeMail, LettersLeaveRoomForNews) {
    Away away(30);
    World& world = away.world;
    // A reference into the document, not a copy, so the sizes below show what sendMail and
    // sendNews have done since.
    const Json::Value& mails = world.document["players"]["1001"]["mails"]["in"];
    int letters = 0;
    while (letters < 300 && sendMail(world, 1001, 1, "Buy my geese!")) ++letters;
    // The loop ends at the first refusal, and the 300 is there just to stop it if none comes.
    // Letters may fill 100 places.
    EXPECT_EQ(letters, 100);
    for (int item = 1; item <= 150; ++item) sendNews(world, 1001, world.now(), News::Goods, {{"ei", item}});
    // A hundred letters and 150 news would be 250, but the box holds 200, so fifty news must give
    // way. Index 99 is still the last letter, and the newest news, item 150, stands at the end.
    EXPECT_EQ(mails.size(), 200u);
    EXPECT_EQ(mails[99]["tp"], 2) << "no letter is lost";
    EXPECT_EQ(mails[199]["ei"], 150);
}

TEST(PracticeMail, LordsAnswerWithinTheHourAndKnowWithWhomTheySpeak) {
    Away away(30);
    World& world = away.world;
    const Roll<Lord> lords = world.realm.lords();
    // Gives the id of the first lord who fits. There must be one, since the iterator is read
    // without a look at the end. The same condition always finds the same lord, so later searches
    // have to exclude the lords who already have a part.
    const auto find = [&](auto isSo) { return std::ranges::find_if(lords, isSo)->id; };
    const auto isNear = [](const Lord& lord) { return std::abs(lord.level - 30) < 15; };
    const int member = find([](const Lord&lord) { return lord.legion > 0; }),
              legion = world.realm.find(member)->legion;
    // Zhang joins the legion of the chosen member as of now, which makes that lord his comrade.
    world.document["players"]["1001"]["playerInfo"]["legionId"] = legion;
    world.document["players"]["1001"]["legionSince"] = Json::Int64(world.now());
    const int beaten = find([&](const Lord&lord) { return lord.kingdom == 1 && lord.id != member; }),
              victor = find([&](const Lord&lord) { return lord.kingdom == 2 && lord.id != member; });
    // In an event "who" is the one who acts and "whom" the one who suffers it. Zhang attacks the
    // one lord and is attacked by the other, so the two should answer differently.
    world.chronicle.note({.kind = Event::Attack, .time = world.now(), .who = 1001, .whom = beaten});
    world.chronicle.note({.kind = Event::Attack, .time = world.now(), .who = victor, .whom = 1001});
    const int digger =
        find([&](const Lord& lord) { return lord.kingdom == 2 && lord.id != member && lord.id != victor; });
    world.chronicle.note(
        {.kind = Event::Field, .time = world.now(), .who = 1001, .whom = digger, .at = {101, 0, 1}});
    // Leaves out everybody with a history with Zhang, so that level and kingdom alone decide the
    // answer of the remaining four. Zhang is level 30 of kingdom 0: near him are the levels 16 to
    // 44, and a lord of kingdom 0 counts as a friend.
    const auto isStranger = [&](const Lord& lord) {
        return lord.legion != legion && lord.id != beaten && lord.id != victor && lord.id != digger;
    };
    const std::map<std::string, int> cases = {
        {"answer of a comrade", member},
        {"answer of the beaten", beaten},
        {"answer of the victor", victor},
        {"answer after a lost mine", digger},
        {"answer of the small", find([&](const Lord& lord) { return isStranger(lord) && lord.level < 10; })},
        {"answer of the mighty", find([&](const Lord& lord) { return isStranger(lord) && lord.level > 50; })},
        {"answer of a friend",
         find([&](const Lord& lord) { return isStranger(lord) && isNear(lord) && !lord.kingdom; })},
        {"answer of a stranger",
         find([&](const Lord& lord) { return isStranger(lord) && isNear(lord) && lord.kingdom; })}};
    // Two letters go to each lord, so that the check below can prove that the second one brings no
    // second answer.
    for (const auto& [group, lord] : cases) {
        EXPECT_TRUE(sendMail(world, lord, 1001, "Good morning!"));
        EXPECT_TRUE(sendMail(world, lord, 1001, "Are you there?"));
    }
    away.comeBack(60);
    const Json::Value& mails = world.document["players"]["1001"]["mails"]["in"];
    EXPECT_EQ(mails.size(), 0u) << "nobody writes so fast";
    away.comeBack(kHour);
    std::map<int, std::string> answers;
    for (const Json::Value& mail : mails) {
        if (mail["tp"] != 2) continue;
        // The map is keyed by sender, so emplace reports false when the same lord has answered
        // before.
        EXPECT_TRUE(answers.emplace(mail["si"].asInt(), mail["ct"].asString()).second)
            << "one answer is enough";
        EXPECT_EQ(mail["sn"], world.realm.find(mail["si"].asInt())->name);
        // The texts in the table have places for names in braces. A brace that is left over means
        // that one was not filled in.
        EXPECT_EQ(mail["ct"].asString().find('{'), std::string::npos) << mail["ct"].asString();
    }
    for (const auto& [group, lord] : cases) { // its longest stretch without a name
        const auto isFrom = [&](const Json::Value& text) {
            const std::string words = text.asString();
            // Compares what follows the last placeholder. For "Well met, {name}, come again!" that
            // is ", come again!". Without a placeholder rfind gives npos, and adding 1 wraps it to
            // 0, so the whole text is compared.
            return answers[lord].ends_with(words.substr(words.rfind('}') + 1));
        };
        EXPECT_TRUE(std::ranges::any_of(world.table("letters")[group], isFrom))
            << group << ": " << answers[lord];
    }
}

TEST(PracticeMail, TellsOfAttacksOnTheCastleWhichRuinNobody) {
    int attacks = 0, lost = 0;
    for (const int level : {11, 20}) {
        Away away(level);
        for (int day = 0; day < 20; ++day) {
            const int64_t left = away.world.now();
            const int before = Player(away.world, 1001)["sl"];
            // The box is emptied each morning, so the news found in the evening are those of this
            // day alone.
            away.world.document["players"]["1001"]["mails"]["in"] = Json::arrayValue;
            const Player player = away.comeBack(kDay);
            const std::vector<Json::Value> news = away.news(News::Battle);
            EXPECT_LE(news.size(), level < 12 ? 0u : 3u);
            // A raid takes a tenth at most, and three are allowed in a day: 1000 silver would
            // shrink to 900, 810 and 729, which is still above seven tenths.
            EXPECT_GE(player["sl"], before * 7 / 10);
            int64_t safe = 0;
            for (const Json::Value& mail : news) {
                const int64_t time = mail["st"].asInt64();
                EXPECT_TRUE(time > left && time <= away.world.now()) << "the hour of the attack";
                EXPECT_GT(time, safe);
                // "iaw" says that the attacker has won. After a defeat the castle must be left
                // alone for eight hours, so the next attack has to be later than this. After a
                // successful defence the next may come at any later time.
                if (mail["iaw"].asBool()) safe = time + 8 * kHour;
                EXPECT_EQ(mail["iap"], false);
                // The mail carries just the name of the report. Looking it up shows that the
                // battle was kept and that attacker and defender are on the right sides.
                const Json::Value report = json::parse(away.world.findReport(mail["ba"].asString()));
                EXPECT_EQ(report["aad"]["nam"], mail["pn"]);
                EXPECT_EQ(report["dad"]["nam"], "Zhang");
                const Lord lord = *away.world.realm.findByName(mail["pn"].asString());
                EXPECT_NE(lord.kingdom, 0);
                EXPECT_LE(std::abs(lord.level - level), 7);
                ++attacks;
                lost += mail["iaw"].asBool();
            }
        }
    }
    EXPECT_GT(attacks, 3);
    // At level 11 no attack is allowed at all, so the 4 to 29 attacks must come from the twenty
    // days at level 20.
    EXPECT_LT(attacks, 30);
    EXPECT_LT(lost, attacks) << "who has heroes is not helpless";

    Away forgotten(20);
    forgotten.comeBack(60 * kDay);
    // At three a day, sixty days could bring 180 attacks. The low bound shows that they die away
    // during a long absence.
    EXPECT_LE(forgotten.news(News::Battle).size(), 9u) << "soon nobody thinks of him any more";
}

TEST(PracticeMail, TellsPlayersWhatOthersDoToThem) {
    Away zhang(20);
    World& world = zhang.world;
    // Li belongs to another kingdom than Zhang and can be attacked; Zhao shares his kingdom and
    // can be appointed. Both begin as copies of Zhang and get their own id, name and kingdom.
    for (const auto& [id, name, kingdom] : {std::tuple(1002, "Li", 1), {1003, "Zhao", 0}}) {
        Json::Value& other = world.document["players"][std::to_string(id)];
        other = std::as_const(world.document)["players"]["1001"];
        other["playerInfo"]["pi"] = id;
        other["playerInfo"]["nn"] = name;
        other["playerInfo"]["kid"] = kingdom;
        other["playerInfo"]["sl"] = 5000;
        other["formation"]["fl"][0] = Json::arrayValue; // helpless
    }
    // Calls the handler directly, without a connection, and always in the name of Zhang. The first
    // element of the answer is the status.
    const auto ask = [&, messages = Messages()](RequestId request, const char* arguments) {
        Client client{.world = world, .player = 1001};
        return (*messages.find(int(request)))(client, json::parse(arguments)).msg[0].asInt();
    };
    // These read the world's document itself, so the same objects show the silver and mails after
    // each command.
    Player attacker(world, 1001), victim(world, 1002), friendly(world, 1003);

    const int before = attacker["sl"];
    ASSERT_EQ(ask(messages.attackCastle, "[1002, false]"), 0);
    EXPECT_EQ(victim["sl"], 4500) << "nobody takes more than a tenth";
    EXPECT_EQ(attacker["sl"], before + 500);
    const Json::Value expected =
        json::parse(R"({"tp": 1, "tm": 0, "iap": false, "iaw": true, "pn": "Zhang", "gn": 500, "bid": -1})");
    const Json::Value& mail = victim.state["mails"]["in"][0];
    EXPECT_TRUE(holds(mail, expected)) << writeJson(mail);
    EXPECT_TRUE(
        holds(attacker.state["mails"]["in"][0], json::parse(R"({"iap": true, "iaw": true, "gn": 500})")))
        << "he finds it among his attacks";
    EXPECT_EQ(ask(messages.attackCastle, "[1002, false]"), 5) << "he is protected now";

    // Makes Zhang the king of kingdom 0 with all other offices free, so that he has the right to
    // appoint somebody. Office 3 returns as "op" in Zhao's mail.
    Json::Value& throne = world.document["realm"]["thrones"]["0"];
    throne = json::parse(R"({"kings": [{"id": 1001, "kn": "Zhang"}], "isDecided": true,
                           "court": [1001, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0]})");
    ASSERT_EQ(ask(messages.appoint, R"([3, "Zhao", 0])"), 0);
    const Json::Value& appointment = friendly.state["mails"]["in"][0];
    EXPECT_TRUE(holds(appointment, json::parse(R"({"tp": 1, "tm": 5, "kn": "Zhang", "op": 3})")))
        << writeJson(appointment);
}

TEST(PracticeMail, TellsOfFieldsWithTheHourOfTheEvent) {
    Away away(20);
    const int64_t left = away.world.now();
    Json::Value& fields = away.world.document["realm"]["fields"]["101"];
    // All sixteen mines start now and are finished after exactly one day. The key in the map and
    // the last number of "at" name the same place.
    for (int grid = 0; grid < 16; ++grid) {
        Json::Value& mine = fields["0." + std::to_string(grid)];
        mine = json::parse(R"({"pi": 1001, "farm": false, "ir": false, "at": [101, 0]})");
        mine["at"].append(grid);
        mine["since"] = Json::Int64(left);
        mine["ft"] = Json::Int64(left + kDay);
    }
    away.world.document["players"]["1001"]["formation"]["fl"][0] = Json::arrayValue; // nobody guards them
    away.comeBack(3 * kDay);
    int held = 0;
    std::multiset<int64_t> taken, told;
    // A mine that was taken has the hour of its capture in "since", which must be the hour in the
    // mail about it. Multisets are used because two mines can fall in the same second.
    for (const Json::Value& mine : fields) {
        if (mine["pi"] == 1001)
            ++held;
        else
            taken.insert(mine["since"].asInt64());
    }
    for (const Json::Value& mail : away.news(News::Field)) {
        EXPECT_EQ(mail["rt"], 1);
        EXPECT_GT(mail["gn"].asInt(), 0);
        if (mail["ihtf"].asBool()) {
            EXPECT_EQ(mail["st"], Json::Int64(left + kDay));
            // Every mine still in his name needs one mail about its completion, so the count has
            // to come down to exactly zero. A missing mail leaves it above, a double one below.
            --held;
        } else {
            told.insert(mail["st"].asInt64());
        }
    }
    EXPECT_EQ(held, 0);
    EXPECT_FALSE(taken.empty());
    EXPECT_EQ(told, taken);
}

TEST(PracticeMail, TellsOfSiegesToThoseWhoServedThere) {
    Away away(20);
    // He joins two days from now. Sieges before that may be in the chronicle, but he must not be
    // told of them, so the expected list starts at the same hour.
    away.world.document["players"]["1001"]["legionSince"] = Json::Int64(away.world.now() + 2 * kDay);
    int strongest = 0;
    for (const Legion& legion : away.world.realm.legions()) {
        if (!strongest || legion.force > away.world.realm.findLegion(strongest)->force) strongest = legion.id;
    }
    away.world.document["players"]["1001"]["playerInfo"]["legionId"] = strongest;
    const int64_t left = away.world.now();
    away.comeBack(6 * kDay);
    std::vector<Event> sieges;
    for (const Event& event : away.world.chronicle.tell(left + 2 * kDay, away.world.now())) {
        if (event.kind == Event::City && (event.who == strongest || event.whom == strongest))
            sieges.push_back(event);
    }
    const std::vector<Json::Value> news = away.news(News::Siege);
    // The loop reads both lists with the same index, so it may not start unless they are equally
    // long.
    ASSERT_EQ(news.size(), sieges.size());
    EXPECT_FALSE(news.empty());
    for (size_t i = 0; i < news.size(); ++i) {
        EXPECT_EQ(news[i]["st"], Json::Int64(sieges[i].time));
        // The mail says whether his own legion attacked, but "ialw" is whether the attackers won:
        // if his legion defends and it is true, his side has lost.
        EXPECT_EQ(news[i]["ial"], sieges[i].who == strongest);
        EXPECT_EQ(news[i]["ialw"], sieges[i].isWon);
        EXPECT_EQ(news[i]["dc"], sieges[i].at[0]);
        EXPECT_NE(news[i]["ln"], "");
    }
}

TEST(PracticeMail, KeepsItsBattlesWhenTheServerEnds) {
    // An array and not a pointer to the literal, because mkdtemp writes the final name over the
    // X's.
    char folder[] = "/tmp/practice_mail_XXXXXX";
    ASSERT_TRUE(mkdtemp(folder));
    Options options = still();
    options.save = std::string(folder) + "/players.json";
    std::string single, team;
    {
        World world(options);
        world.document["players"]["1001"] = newPlayer(world, 1001, "Zhang");
        const Army army = armyOf(world, "Zhang", 20, {1, 43}), other = armyOf(world, "Li", 20, {37});
        single = world.publish("p", fight(world, army, other).report);
        team = world.publish("mfd", teamFight(world, {"Wei", {army}}, {"Wu", {other}}, 1, 3).report);
        {
            const FullDisk disk; // what can't be kept now is kept the next time
            for (const std::string& report : {single, team}) world.keepReport(report);
        }
        for (const std::string& report : {single, team})
            sendNews(world, 1001, world.now(), News::Raid, {{"ba", report}});
        // The disk has room again, as FullDisk ended with its block. This world ends with the next
        // brace, so the one after it can know the battles just from what was kept on disk.
        world.save();
    }
    World world(options);
    EXPECT_EQ(json::parse(world.findReport(single))["aad"]["nam"], "Zhang");
    // A team report lists its single battles, and each "dd" is the name of a further report.
    // Keeping the team report must therefore keep these as well.
    const Json::Value battles = json::parse(world.findReport(team))["ri"];
    ASSERT_EQ(battles.size(), 1u);
    EXPECT_EQ(json::parse(world.findReport(battles[0]["dd"].asString()))["dad"]["nam"], "Li");
    // The name of a report is not followed as a path: these two find nothing, although
    // players.json exists.
    EXPECT_EQ(world.findReport("../players"), "");
    EXPECT_EQ(world.findReport(".."), "");

    // A server that begins anew gives no battle the number of an old one.
    std::filesystem::remove(options.save);
    World next(options);
    EXPECT_NE(next.publish("p", {}), single);
    EXPECT_NE(next.findReport(single), "");
    // Moves the counter far ahead instead of fighting thousands of battles. Saving then drops the
    // old report, which a fresh world confirms by not finding it.
    next.document["nextReport"] = 100000;
    next.save();
    EXPECT_EQ(World(options).findReport(single), "") << "after thousands of others";
    std::filesystem::remove_all(folder);
}
