// Chat on the practice server: who hears whom, what lords say, and what everybody is told.
#include "practice/conquests.h"
#include "practice/gear.h"
#include "practice/grown.h"
#include "practice/messages.h"
#include "practice/passing.h"
#include "rules/ChatRules.h"
#include "rules/Messages.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

using namespace practice;

namespace {

// Gives "" when nothing came, so that a test can demand silence as it demands a line.
std::string heardBy(PracticeClient& client) { // the latest line
    client.ask(messages.hour);                // before this answer comes all that was sent to him
    return client.pushed[messages.speak].isNull() ? "" : writeJson(client.pushed[messages.speak]);
}

// A world in which one player listens, without a server round it.
struct Listener {
    // Start, clock and seed are all fixed, so each Listener lives through the same events and the
    // tests can name exact numbers.
    World world{{.start = kNoon, .clock = [] { return int64_t(1'800'000'000); }, .seed = 3}};

    // The world runs for 20 days before the player enters it. He must be in the document before
    // passWorld() and among those present before the first talk, for lines are pushed to those who
    // are there.
    Listener() {
        world.clock.jump(20 * kDay);
        Json::Value& player = world.document["players"]["1001"] = newPlayer(world, 1001, "Zhang");
        // Kingdom 0, region 101 and legion 1: the tests pick neighbours and comrades by these
        // numbers.
        merge(player["playerInfo"],
              json::parse(R"({"kid": 0, "cid": 101, "lp": 0, "legionId": 1, "lv": 30})"));
        passWorld(world);
        world.present = {1001};
        world.talk.pass();
    }
    // Advances the world in steps of 30 seconds at most and collects the chat lines; hear(50)
    // takes one step of 30 and one of 20. Time stays advanced afterwards, so the order of calls
    // matters.
    std::vector<Json::Value> hear(double seconds) { // from now on
        std::vector<Json::Value> lines;
        for (; seconds > 0; seconds -= 30) {
            world.clock.jump(std::min(seconds, 30.0));
            passWorld(world);
            world.talk.pass();
            // Takes the messages out and leaves the list empty, so no line is returned twice.
            // Messages other than chat are dropped here.
            for (const World::Push& push : std::exchange(world.pushes, {})) {
                if (push.message == messages.speak) lines.push_back(push.msg);
            }
        }
        return lines;
    }
};

} // namespace

// Ids follow the order of play(): Zhang is 1001, Liu 1002, Guan 1003. The edit puts Zhang and Guan
// into one legion and Liu into another kingdom, so each channel reaches a different set of
// listeners.
TEST(PracticeTalk, ReachesThoseInTheChannelAndNobodyElse) {
    Server server(still());
    PracticeClient zhang(server), liu(server), guan(server);
    zhang.play("Zhang");
    liu.play("Liu");   // beside him
    guan.play("Guan"); // a page further
    server.edit([](Json::Value& document) {
        Json::Value& players = document["players"];
        players["1001"]["playerInfo"]["legionId"] = players["1003"]["playerInfo"]["legionId"] = 1;
        players["1002"]["playerInfo"]["kid"] = 1;
    });
    // What Zhang sends, what others read, and who of them reads it. The last digit is the channel:
    // 45 goes to everybody like 5. Its line carries Zhang's own name although he sent "King", for
    // the server doesn't take the speaker from the client.
    const struct {
        std::string said, line;
        bool toLiu, toGuan;
    } kCases[] = {
        {R"([5, null, "Hello, world"])", R"([5,"Zhang","","Hello, world"])", true, true},
        {R"([4, null, "Long live the king"])", R"([4,"Zhang","","Long live the king"])", false, true},
        {R"([3, null, " Whose goose\nis this? "])", R"([3,"Zhang","","Whose goose is this?"])", true, false},
        {R"([2, "Liu", "To arms"])", R"([2,"Zhang","","To arms"])", false, true},
        {R"([1, "liu", "Between us"])", R"([1,"Zhang","Liu","Between us"])", true, false},
        {R"([45, "King", "14", "GM"])", R"([45,"","Zhang","14","Gongsun Zan"])", true, true},
    };
    for (const auto& c : kCases) {
        // The speaker gets the finished line as the answer to his request. That is why nothing
        // more may be pushed to him below.
        EXPECT_EQ(writeJson(zhang.ask(messages.speak, c.said)), c.line);
        EXPECT_EQ(heardBy(liu), c.toLiu ? c.line : "") << c.said;
        EXPECT_EQ(heardBy(guan), c.toGuan ? c.line : "") << c.said;
        EXPECT_EQ(heardBy(zhang), "") << "his own line comes once";
    }
    liu.leave();
    // An answer to Zhang gives the server time to notice that Liu has gone; only then is -3
    // certain.
    zhang.ask(messages.hour);
    EXPECT_EQ(writeJson(zhang.ask(messages.speak, R"([1, "Liu", "Still there?"])")), "[-3]");
}

TEST(PracticeTalk, KnowsBetterThanItsClients) {
    PracticeLord zhang;
    // Each round adds one character of three bytes in UTF-8. The text of kLongest characters is
    // accepted although it has three times as many bytes, and one more character is too much: the
    // limit counts characters.
    const std::string most = [] {
        std::string text;
        for (int i = 0; i < chat::kLongest; ++i) text += "\xE5\x85\xB5";
        return text;
    }();
    // The item as the server knows it. The client later claims another "rid" and level 99 for id
    // 7, and the line must show 1014 and level 3 all the same.
    const std::string item = R"({"equip": {"el": [{"id": 7, "rid": 1014, "lv": 3, "rf": [], "egn": ""}]}})";
    // Each entry holds a change to the player, the request, its arguments and the expected answer.
    // The entries build on each other: kingdom -1 must be set back to 0, those marked "so soon"
    // need the line sent before them, and the gag comes last because it stays.
    zhang.play({
        {"", messages.speak, R"([1, null, "Hello"])", "[10000, -1, 1]"},
        {"", messages.speak, R"([1, "Nobody", "Hello"])", "[10000, -1, 1]"},
        {"", messages.speak, R"([2, null, "Hello"])", "[10000, -1, 2]"},
        {R"({"playerInfo": {"kid": -1}})", messages.speak, R"([4, null, "Hello"])", "[10000, -1, 4]"},
        {R"({"playerInfo": {"kid": 0}})", messages.speak, "[5, null, \"" + most + "\"]",
         "[5, \"Zhang\", \"\", \"" + most + "\"]"},
        {"", messages.speak, R"([5, null, "Again"])", "[-2]"}, // so soon
        {"", messages.speak, "[3, null, \"" + most + "!\"]", "[-1]"},
        {"", messages.speak, R"([3, null, " \t "])", "[-1]"},
        {"", messages.speak, "[3]", "[-1]"},
        {"", messages.speak, R"([10005, "Zhang", "I am the system"])", "[-1]"},
        {"", messages.speak, R"([-37, "Zhang", "14"])", "[-1]"},
        {item, messages.speak, R"([35, "King", "{\"id\": 7, \"rid\": 1023, \"lv\": 99}"])",
         R"([35, "", "Zhang", "{\"egn\":\"\",\"id\":7,\"lv\":3,\"rf\":[],\"rid\":1014}"])"},
        {"", messages.speak, R"([33, "Zhang", "{\"id\": 8}"])", "[-1]"},
        {"", messages.speak, R"([35, "Zhang", "{\"id\": 7}"])", "[-2]"}, // so soon
        {"", messages.speak, R"([33, "Zhang", "[[["])", "[-1]"},
        {"", messages.speak, R"([44, "Zhang", "../players", "Zhang"])", "[-1]"},
        {"", messages.speak, R"([55, "", "Come!", "1021,0", 1001])", "[-1]"}, // he has no team
        {"", messages.speak, R"([6, null, "Anybody?"])", "[-1]"},
        {R"({"gagged": true})", messages.speak, R"([3, null, "Hello"])", "[-2]"},
    });
}

TEST(PracticeTalk, SecondLoginCutsTheFirstOneOff) {
    Server server(still());
    PracticeClient first(server), second(server), guan(server);
    const Json::Value account = first.play("Zhang");
    guan.play("Guan");
    // Entering with the same account succeeds for the second client; it is the first that has to
    // go.
    ASSERT_EQ(second.enter(account), 0);
    ASSERT_TRUE(first.hears(messages.operatorsNews));
    EXPECT_EQ(first.pushed[messages.operatorsNews][0], 1);
    EXPECT_TRUE(first.isLeft());
    // The second client needs its role before a whisper to Zhang can find it.
    second.ask(messages.findRole);
    guan.ask(messages.speak, R"([1, "Zhang", "Where are you?"])");
    EXPECT_EQ(heardBy(second), R"([1,"Guan","Zhang","Where are you?"])");
}

TEST(PracticeTalk, LordsAnswerWithinAMinute) {
    PracticeLord zhang;
    const std::string lord = zhang.client.ask(messages.castlesOfCity, "[1, 0]")[2]["lpl"][0]["nn"].asString();
    std::set<std::string> answers;
    // Takes just the whispers from this lord to Zhang. As a set drops repeats, its size tells how
    // many different answers there were.
    zhang.client.listener = [&](ReplyId message, const Json::Value& line) {
        if (message == messages.speak && line[1] == lord && line[2] == "Zhang")
            answers.insert(line[3].asString());
    };
    for (size_t i = 1; i <= 3; ++i) {
        zhang.client.ask(messages.speak, "[1, \"" + lord + "\", \"Good evening!\"]");
        zhang.server.jump(50);
        // Reads on until the new answer is there or nothing more comes. If the lord repeated
        // himself the set wouldn't grow, and the check after the loop would fail.
        while (answers.size() < i && zhang.client.hears(messages.speak)) {
        }
        EXPECT_EQ(answers.size(), i) << "nobody likes to hear the same again";
    }
}

TEST(PracticeTalk, WhoeverSpeaksAloudIsAnsweredThere) {
    PracticeLord zhang;
    // Nobody is addressed on these channels, so an answer from any speaker counts, on the same
    // channel as the question.
    for (const int channel : {chat::kWorld, chat::kRegion}) {
        std::string heard; // others may speak there, too
        zhang.client.listener = [&](ReplyId message, const Json::Value& line) {
            if (message == messages.speak && line[0] == channel && line[1] != "Zhang")
                heard += line[3].asString() + "\n";
        };
        zhang.client.ask(messages.speak,
                         "[" + std::to_string(channel) + R"(, null, "When is the next siege?"])");
        // At most ten rounds of 10 seconds, so somebody must have named the hour after 100
        // seconds. Each request for the hour fetches what was said meanwhile.
        for (int i = 0; i < 10 && heard.find("eight") == heard.npos; ++i) {
            zhang.server.jump(10);
            zhang.client.ask(messages.hour);
        }
        EXPECT_NE(heard.find("eight"), heard.npos) << heard;
    }
}

TEST(PracticeTalk, LordsKnowTheirNamesTheirLegionsAndWhatTheyHaveOffered) {
    Listener zhang;
    World& world = zhang.world;
    const Roll<Lord> lords = world.realm.lords();
    // A legion above 1 is neither none at all nor the player's own, so the question about room in
    // it makes sense. There must be such a lord, since the iterator is read without a check.
    const auto lord = std::ranges::find_if(lords, [](const Lord& one) { return one.legion > 1; });
    // A castle in region 101, where the player lives too, so that the two share the region's
    // channel.
    const int neighbour = world.realm.castles(101).at(3);
    const std::string legion = world.realm.findLegion(lord->legion)->name;
    // The answer is one telling word or phrase, not a whole line, as the lords may choose among
    // several wordings.
    const struct {
        int speaker, channel;
        std::string said, answer;
    } kCases[] = {
        {lord->id, chat::kWhisper, "Is there room for me in the " + legion + "?", legion},
        {lord->id, chat::kWhisper, "Tomorrow, yes! Which soup?", "soup"},
        {neighbour, chat::kRegion, world.realm.nameOf(neighbour) + ", tell me about siege towers!", "tower"},
        {lord->id, chat::kWhisper, "When do we storm a city?", "eight"},
        {lord->id, chat::kWhisper, "Who marches with me against a host tonight?", "eight to eleven"},
    };
    for (const auto& [speaker, channel, said, answer] : kCases) {
        Json::Value& words = world.player(1001)["said"];
        words["whispered"] = words["words"] = said;
        // A whisper is answered by the lord it went to, so the test calls answer() itself. On an
        // open channel it notes where the words were said and leaves it to the next talk to find
        // them.
        if (channel == chat::kWhisper)
            world.talk.answer(speaker, 1001);
        else
            words["channel"] = channel;
        std::string heard;
        for (const Json::Value& line : zhang.hear(90)) {
            // Others may speak in these 90 seconds as well; their lines must not count as the
            // answer.
            if (line[0] == channel && line[1] == world.realm.nameOf(speaker)) heard += line[3].asString();
        }
        EXPECT_NE(heard.find(answer), heard.npos) << said << " " << heard;
    }
}

TEST(PracticeTalk, WhoeverAsksForCompanyHearsOfATeam) {
    Listener zhang;
    Json::Value& player = zhang.world.player(1001);
    Player p(zhang.world, 1001);
    // At level 30 the player is far enough for company; his question alone, noted for the world's
    // channel, must then bring a team about.
    grow(p, 30);
    player["said"]["words"] = "Who marches with me?";
    player["said"]["channel"] = int(chat::kWorld);
    std::string heard;
    for (const Json::Value& line : zhang.hear(60)) {
        if (line[0] == chat::kWorld) heard += line[3].asString();
    }
    // Must hold before the next line, which reads the first raid. Its first member is the founder,
    // and the invitation has to name him.
    ASSERT_FALSE(zhang.world.raids.empty()) << heard;
    const std::string founder = zhang.world.realm.nameOf(zhang.world.raids[0].members.front());
    EXPECT_NE(heard.find(founder + " against the Host of "), heard.npos) << heard;
}

TEST(PracticeTalk, LordsSaySomeLinesAnHourAndNoneOfThoseThatHeMissed) {
    Listener zhang;
    std::string last;
    const auto evening = zhang.hear(3 * kHour);
    int lines = 0;
    for (const Json::Value& line : evening) {
        // From 10000 on the lines are the system's news. What follows holds for the lords' own
        // words.
        if (line[0] >= 10000) continue;
        ++lines;
        EXPECT_TRUE(zhang.world.realm.findByName(line[1].asString()));
        EXPECT_NE(line[3].asString(), last);
        // A brace would be a placeholder in the text that nobody has filled in.
        EXPECT_EQ(line[3].asString().find('{'), std::string::npos) << line[3].asString();
        last = line[3].asString();
    }
    // Over three hours these bounds mean 2 to 20 lines an hour.
    EXPECT_GE(lines, 6);
    EXPECT_LE(lines, 60);

    zhang.world.present.clear();
    // With nobody present nothing is said at all, not merely nothing delivered.
    EXPECT_TRUE(zhang.hear(600).empty());
    zhang.world.clock.jump(9 * kHour);
    zhang.world.present = {1001};
    // After nine hours without listeners at most one line comes in the first half minute: what
    // would have been said isn't made up for.
    EXPECT_LE(zhang.hear(30).size(), 1u);
}

TEST(PracticeTalk, EverybodyHearsOfGreatDeedsAndCanWatchThem) {
    Listener zhang;
    Player player(zhang.world, 1001);
    addItem(player, 1013); // a red one
    addItem(player, 1021, ItemFrom::Merchant);
    const auto found = zhang.hear(30);
    // Of the two items just one makes news, the second, which came from the merchant.
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(writeJson(found[0]), R"([10000,2,"Zhang",1021,1,0])");
    zhang.world.clock.jump(8 * kHour); // a quarter past eight, on the day of the thrones
    std::set<int> kinds;
    for (const Json::Value& line : zhang.hear(2 * kHour)) {
        if (line[0] != 10005) continue;
        const int kind = line[1].asInt();
        kinds.insert(kind);
        // These kinds have no battle behind them. For the others the last element of the line
        // names a report, and it must exist for those who want to watch.
        if (kind == Talk::ThroneBets || kind == Talk::LoneKing || kind == Talk::CityGivenUp) continue;
        EXPECT_FALSE(zhang.world.findReport(line[line.size() - 1].asString()).empty()) << writeJson(line);
    }
    // Other kinds may occur as well; these five must, within the two hours.
    for (const int kind :
         {Talk::CityGivenUp, Talk::CityTaken, Talk::ThroneBets, Talk::DuelWon, Talk::NewKing})
        EXPECT_TRUE(kinds.contains(kind)) << kind;
}

TEST(PracticeTalk, LordsGreetNewcomersAndTheBeatenComplain) {
    Listener zhang;
    Chronicle& chronicle = zhang.world.chronicle;
    // Counts lines on a channel that contain the name. The remainder by 10 makes 10002 and 2 the
    // same channel. Each call lets two minutes pass, so a second call with the same arguments asks
    // about later lines.
    const auto greet = [&](int channel, const std::string& name) { // how many do in two minutes
        return std::ranges::count_if(zhang.hear(120), [&](const Json::Value& line) {
            return line[0].asInt() % 10 == channel && line[3].asString().find(name) != std::string::npos;
        });
    };
    EXPECT_EQ(greet(chat::kLegion, "Zhang"), 1) << "he was accepted while he was away";
    // The greeting is given once, though he still belongs to the legion.
    EXPECT_EQ(greet(chat::kLegion, "Zhang"), 0);
    zhang.world.document["players"]["1001"]["playerInfo"]["cid"] = 102;
    EXPECT_EQ(greet(chat::kRegion, "Zhang"), 1) << "his new neighbours";

    const Lord newcomer = zhang.world.realm.lords()[7], loser = zhang.world.realm.lords()[8];
    // The lord joins legion 1, the player's, or its channel wouldn't reach him.
    chronicle.note({.kind = Event::Joined, .time = zhang.world.now(), .who = newcomer.id, .at = {1}});
    EXPECT_EQ(greet(chat::kLegion, newcomer.name), 1);
    // First a lost attack on the lord, then a won one. The whisper sought below must come from the
    // lines for "you beat me".
    for (const bool isWon : {false, true}) { // at the second try, of which alone the other one speaks
        chronicle.note({.kind = Event::Attack,
                        .time = zhang.world.now(),
                        .who = 1001,
                        .whom = loser.id,
                        .isWon = isWon});
    }
    EXPECT_TRUE(std::ranges::any_of(zhang.hear(240), [&](const Json::Value& line) {
        return line[0].asInt() % 10 == chat::kWhisper && line[1] == loser.name && line[2] == "Zhang" &&
               std::ranges::count(zhang.world.table("lords_say")["you beat me"], line[3]);
    }));

    Json::Value& neighbour = zhang.world.document["players"]["1002"] = newPlayer(zhang.world, 1002, "Liu");
    merge(neighbour["playerInfo"], json::parse(R"({"kid": 0, "cid": 102, "lp": 0})"));
    // Here the attacker is a lord and his victim a player in region 102, where Zhang has moved. So
    // the news goes to their common region, as 10003 is channel 3 with 10000 added.
    chronicle.note({.kind = Event::Attack, .time = zhang.world.now(), .who = loser.id, .whom = 1002});
    const std::vector<Json::Value> lines = zhang.hear(120);
    EXPECT_TRUE(std::ranges::count(lines, json::parse("[10003, 1, \"" + loser.name + "\", \"Liu\"]")));
}

// Also when the server has started anew meanwhile: each evening does so.
TEST(PracticeTalk, WhoeverBeatsManyLordsHearsSomethingElseFromEach) {
    Json::Value kept;
    std::set<std::string> heard;
    constexpr int kEvenings = 3, kRaids = 3;
    for (int evening = 0; evening < kEvenings; ++evening) {
        // The world is built anew each evening with the same seed. Without the document from the
        // evening before, the lords would have no memory of what they said and might choose the
        // same lines again.
        Listener zhang;
        if (evening) zhang.world.document = kept;
        for (int raid = 0; raid < kRaids; ++raid) {
            // The same three lords each evening, so a lord must not repeat himself either, let
            // alone another.
            const Lord loser = zhang.world.realm.lords()[size_t(10 + raid)];
            zhang.world.talk.comment(loser.id, chat::kWhisper, 1001, "you beat me", 0);
            for (const Json::Value& line : zhang.hear(60)) {
                if (line[0] == chat::kWhisper && line[1] == loser.name) heard.insert(line[3].asString());
            }
        }
        kept = zhang.world.document;
    }
    // Nine comments, nine different lines: the set would be smaller if one were repeated or
    // missing.
    EXPECT_EQ(heard.size(), size_t(kEvenings * kRaids));
}

// Where a legion fights, its members know: once in the afternoon, and when the armies gather.
TEST(PracticeTalk, MembersAreCalledToTheirLegionsSiege) {
    // The second element of the news tells which call it is. The first two exclude each other: a
    // member hears one of them, once.
    enum { Marches = 11, StormsFirst = 13, Gathers = 15 };
    for (const bool isNewcomer : {false, true}) { // from another legion, and may not fight yet
        Listener zhang;
        World& world = zhang.world;
        const int64_t today = world.hour().day, evening = world.timeOf(today, calendar::siege::kSignUp.end);
        Json::Value& player = world.document["players"]["1001"];
        // The first of the choices for today, so that the player's legion is certain to storm a
        // city this evening.
        player["playerInfo"]["legionId"] = chooseCities(world, world.realm.legions(), today).front().legion;
        player["hasLeftLegion"] = isNewcomer;
        // He enters just as the sign-up ends. That keeps him out only if he has left a legion
        // before; in his first one he may fight at once.
        player["legionSince"] = Json::Int64(evening);
        // Ten minutes before the sign-up ends. The 35 minutes that follow reach 25 minutes beyond
        // it and so take in both calls.
        world.clock.jump(double(evening - 600 - world.now()));
        std::map<int, int> calls;
        for (const Json::Value& line : zhang.hear(35 * 60)) {
            if (line[0] == 10000 + chat::kLegion) ++calls[line[1].asInt()];
        }
        EXPECT_EQ(calls[Marches] + calls[StormsFirst], 1);
        // He is told in either case where the legion fights, but isn't called to gather when he
        // couldn't join.
        EXPECT_EQ(calls[Gathers] > 0, !isNewcomer);
    }
}

// Each stage of the war, its battles to be watched, and the mines with their veins. Lords remark on both.
TEST(PracticeTalk, TheGreatEveningsAreCriedOutAndTalkedAbout) {
    Listener zhang;
    World& world = zhang.world;
    // Jumps to a time of day and listens from there. It returns the lords' words and appends the
    // news to the list. Day, hour and minute are absolute: 20:48 is minute 1248 of its day. Calls
    // must therefore come in the order of time, each after the end of the last.
    const auto hear = [&](int day, int hour, int minute, int minutes, std::vector<std::string>& news) {
        world.clock.jump(double(world.timeOf(world.firstDay() + day, 60 * hour + minute) - world.now()));
        // A multiset, because a remark made twice has to count twice.
        std::multiset<std::string> words;
        for (const Json::Value& line : zhang.hear(60 * minutes)) {
            if (line[0] < 10000) {
                words.insert(line[3].asString());
            } else if (line[1] == Talk::KingdomWar || line[1] == Talk::MinesOpen ||
                       line[1] == Talk::RichVein) {
                news.push_back(line[1].asString() + " " + line[2].asString());
                // Stages from 6 on are battles and must name a report that exists; the others must
                // not. A line without a stage reads as 0 and belongs with the latter.
                const bool isBattle = line[2].asInt() >= 6;
                EXPECT_EQ(isBattle, !world.findReport(line[6].asString()).empty()) << writeJson(line);
            }
        }
        return words;
    };
    // Counts how many of the words come from the lines on the given subjects. Lines contain
    // placeholders, so only what follows the last '}' is compared: "{0} has won!" is recognised by
    // " has won!". Without a brace rfind() gives npos, npos + 1 is 0, and the whole line is
    // compared.
    const auto count = [&](const std::multiset<std::string>& words,
                           std::initializer_list<const char*> subjects) {
        int found = 0;
        for (const char* const about : subjects) {
            for (const Json::Value& line : world.table("lords_say")[about]) {
                const std::string whole = line.asString(), end = whole.substr(whole.rfind('}') + 1);
                found +=
                    int(std::ranges::count_if(words, [&](const auto& said) { return said.ends_with(end); }));
            }
        }
        return found;
    };
    std::vector<std::string> news;
    hear(21, 8, 59, 3, news);
    const auto war = hear(21, 20, 48, 52, news);
    // Both calls have filled the same list, so this is the order over the whole day. The battles,
    // 6 and 7, stand between the stages they belong to.
    EXPECT_EQ(news,
              (std::vector<std::string>{"32 0", "32 1", "32 2", "32 6", "32 3", "32 4", "32 7", "32 5"}));
    EXPECT_EQ(count(war, {"war tonight"}), 1);
    EXPECT_GE(count(war, {"war won", "war lost", "crown won", "crown lost"}), 1);

    // The war's news would otherwise precede that of the mines.
    news.clear();
    const auto mines = hear(22, 20, 48, 19, news);
    EXPECT_EQ(news, (std::vector<std::string>{"27 ", "28 "}));
    EXPECT_EQ(count(mines, {"mines tonight"}), 1);
    // The lord from the roll attacks the player and doesn't win, so it is the lord who has lost
    // and speaks of it. The event bears the time now, 21:07, three minutes before the listening
    // goes on.
    world.talk.discuss({Event::Mine, world.now(), world.realm.lords()[8].id, 1001, false});
    EXPECT_EQ(count(hear(22, 21, 10, 4, news), {"I lost to you at the mines"}), 1);
}
