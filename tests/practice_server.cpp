/*
 * Plays against a practice server as a client does, over its web forms and its game messages, and
 * checks the answers, what is pushed before them, and what is left in the save. Most tests start a
 * Server, let a client play a new lord, bend the document with edit() or the time with jump(), and
 * then ask. Some work on a World or Player directly, where no connection is needed. Tables of
 * cases run from top to bottom on one server, so a row often depends on what the rows before it
 * have done. Tests of the save start a second server or world from the same file or from what was
 * left of it.
 */
#include "practice/player.h"
#include "rules/EquipmentRules.h"
#include "rules/Messages.h"
#include "tests/full_disk.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

#include <atomic>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <limits>
#include <memory>
#include <optional>
#include <sstream>
#include <thread>

using namespace answers;
using enum Plain;
using practice::Fault;
using practice::Server;

namespace {

// Blanks are dropped inside strings too, so expected texts have to be written without any, as in
// [0,0].
std::string text(const Json::Value& value) {
    std::string line = value.toStyledString();
    std::erase_if(line, [](char c) { return c == '\n' || c == '\t' || c == ' '; });
    return line;
}

} // namespace

TEST(PracticeAccounts, AnswerEachForm) {
    Server server;
    PracticeClient client(server);
    const Json::Value guest = client.account("guestRegister", "username=&password=");
    ASSERT_EQ(guest["result"], 0);
    ASSERT_EQ(guest["guest"], "1");
    const std::string asGuest =
        "username=" + guest["username"].asString() + "&password=" + guest["password"].asString();

    // The order matters: zhao must exist before his name can be refused, and the guest can log in
    // until guestBind has renamed him. A row with the same request twice, such as getSafeQuestion,
    // shows the state before and after.
    const struct {
        const char* service;
        std::string fields;
        int status;
        const char* shown = nullptr;
    } cases[] = {
        {"accountLogin", asGuest + "&user_type=11", 0},
        {"accountLogin", "username=nobody&password=x", 1},
        {"accountRegister", "username=zhao&password=spear1", 0},
        {"accountRegister", "username=zhao&password=other", 1},
        {"accountRegister", "username=zhao2&password=", -1},
        {"guestBind", asGuest + "&username_new=zhao&password_new=p", 1},
        {"guestBind", asGuest + "&username_new=lady.lin@wu&password_new=scroll", 0},
        {"accountLogin", asGuest, 1}, // the guest's name is gone
        {"accountLogin", "username=lady.lin@wu&password=scroll", 0},
        {"resetPassword", "username=zhao&question=&answer=&password=new",
         1}, // and he can still have a question
        {"getSafeQuestion", "username=zhao", 3},
        {"setSafeQuestion", "username=zhao&password=wrong&question=q&answer=a", 1},
        {"setSafeQuestion", "username=zhao&password=spear1&question=Horse%26rider%3F&answer=White%20Dragon",
         0},
        {"getSafeQuestion", "username=zhao", 0, "Horse&rider?"},
        {"resetPassword", "username=zhao&question=Horse%26rider%3F&answer=Red&password=new", 1},
        {"resetPassword", "username=zhao&question=Horse%26rider%3F&answer=White%20Dragon&password=new", 0},
        {"accountLogin", "username=zhao&password=spear1", 1},
        {"accountLogin", "username=zhao&password=new", 0},
    };
    for (const auto& c : cases) {
        const Json::Value reply = client.account(c.service, c.fields);
        ASSERT_TRUE(reply.isObject()) << c.service;
        // Replies come in two shapes: an object with a result, or one with a msg array whose first
        // entry is the status.
        EXPECT_EQ(reply.isMember("result") ? reply["result"].asInt() : reply["msg"][0].asInt(), c.status)
            << c.service << " " << c.fields;
        // Only a row that names a text looks at the third entry of msg, where the question stands
        // with its escapes decoded.
        if (c.shown) {
            EXPECT_EQ(reply["msg"][2], c.shown);
        }
    }

    // This login is kept while the password changes, and used only afterwards, so that its key is
    // older than the reset.
    const Json::Value before = client.account("accountLogin", "username=zhao&password=new");
    client.account("resetPassword",
                   "username=zhao&question=Horse%26rider%3F&answer=White%20Dragon&password=newer");
    EXPECT_EQ(client.enter(before), 1) << "whoever knew the old password is out";

    const Json::Value zhao = client.account("accountLogin", "username=zhao&password=newer");
    // The ban is written straight into the document after zhao has logged in. Both ways have to be
    // closed: a new login on the web, and entering the game with the key he was given before.
    server.edit([](Json::Value& document) { document["accounts"]["zhao"]["banned"] = true; });
    EXPECT_EQ(client.account("accountLogin", "username=zhao&password=newer")["result"], 3);
    EXPECT_EQ(client.enter(zhao), int(LogIn::Banned)) << "nor by the key that he had";
}

TEST(PracticeLogin, LeadsANewPlayerIntoHisKingdom) {
    Server server;
    PracticeClient client(server), other(server);
    const Json::Value account = client.account("guestRegister", "");
    Json::Value forged = account;
    forged["key"] = "";
    EXPECT_EQ(client.enter(forged), 1);
    EXPECT_TRUE(client.isLeft());

    ASSERT_EQ(client.enter(account), 0);
    // One path from no role to a role, in the order of play. The same name is free before
    // createRole and taken after it, so rows cannot be moved across that step.
    const struct {
        RequestId request;
        const char* arguments;
        Heard answer;
    } road[] = {
        {messages.conscript, "[5]", Illegal}, // no castle without a role
        {messages.findRole, "[\"\"]", "[{}]"},
        {messages.checkName, "[\"Liu Bei!\"]", CheckName::NameForbidden},
        {messages.checkName, "[\"System\"]", CheckName::NameForbidden}, // nobody speaks as the game
        {messages.checkName, "[\"gM\"]", CheckName::NameForbidden},
        {messages.checkName, "[\"sys\\u200btem\"]", CheckName::NameForbidden}, // a letter without a picture
        {messages.checkName, "[\"s\\u0443stem\"]", CheckName::NameForbidden},  // a Cyrillic one
        {messages.checkName, "[\"\\u3000\\u3000\"]", CheckName::NameForbidden},
        {messages.checkName, "[\"\\u5218\\u5907\"]", Done},
        {messages.checkName, "[\"Zhurong\"]", CheckName::NameTaken}, // whom he is to fight one day
        {messages.createRole, "[\"\\u5218\\u5907\", 399]", "[\"\",1]"},
        {messages.createRole, "[\"Another\", 399]", "[\"\",0]"}, // one role a server
        {messages.checkName, "[\"\\u5218\\u5907\"]", CheckName::NameTaken},
    };
    for (const auto& step : road)
        EXPECT_EQ(text(client.ask(step.request, step.arguments)), step.answer) << step.request;
    // The web form must agree with the game: the name that was just created is reported as taken
    // here too.
    client.get(server.url("/names/check_username.cgi?username=\u5218\u5907"));
    EXPECT_EQ(client.body, "1");

    const Json::Value role = client.ask(messages.findRole, "[\"\"]")[0];
    // Until he joins a kingdom the role carries -1, and joinKingdom works only from that state.
    // The second call further down, for another kingdom, is refused with -1.
    EXPECT_EQ(role["kid"], -1);
    EXPECT_EQ(text(client.ask(messages.joinKingdom, "[1, 1]")), "[0]");
    EXPECT_EQ(client.pushed[messages.player][0]["kid"], 1); // known before the answer
    EXPECT_EQ(client.pushed[messages.player][0]["sl"], 8000);
    EXPECT_EQ(client.ask(messages.heroes)[0]["agl"][0]["rid"], 2);
    EXPECT_EQ(text(client.ask(messages.joinKingdom, "[2, 2]")), "[-1]");
    // Hero 2 is the one that came with the kingdom, and piece 1 then shows up in the first of his
    // six places, while the other five stay at -1.
    EXPECT_EQ(text(client.ask(messages.putOn, "[2, 1]")), "[0]");
    EXPECT_EQ(text(client.pushed[messages.heroChanged][1]["ee"]), "[1,-1,-1,-1,-1,-1]");

    // An account has one connection at a time: entering again closes the older one, and the
    // newcomer finds the same role.
    ASSERT_EQ(other.enter(account), 0); // the same account elsewhere
    EXPECT_TRUE(client.isLeft());
    EXPECT_EQ(other.ask(messages.findRole, "[\"\"]")[0]["pi"], role["pi"]);
    ASSERT_EQ(other.enter(account, 2), 0);
    EXPECT_EQ(text(other.ask(messages.findRole, "[\"\"]")), "[{}]"); // no role on that server
}

// What the client asks for by itself until the castle stands: each blocks the screen until it is answered.
// Also to a lord who owns all that he can: a message holds 32 KB.
TEST(PracticeLogin, AnswersAllThatTheCastleAsksFor) {
    Server server;
    PracticeClient client(server);
    const struct {
        RequestId request;
        const char* arguments = "[]";
        int status = -1; // its place in the answer
    } asked[] = {
        {messages.player},
        {messages.gear},
        {messages.merchants},
        {messages.campaignMap, "[0]"},
        {messages.heroes},
        {messages.formations},
        {messages.sciences},
        {messages.trainings},
        {messages.world},
        {messages.castle},
        {messages.conscription},
        {messages.foodMarket},
        {messages.taxes},
        {messages.mails},
        {messages.countMails},
        {messages.dailyQuests},
        {messages.legion},
        {messages.legionApplicants, "[0, 1, 50]"},
        {messages.hour},
        {messages.cooldowns},
        {messages.quests},
        {messages.workshop},
        {messages.target},
        {messages.loginDays},
        {messages.arena},
        {messages.throne, "[0]"},
        {messages.court, "[0]"},
        {messages.lottery},
        {messages.effects},
        // and what else is long
        {messages.arenaRanks},
        {messages.legions, "[0, 1, 50]"},
        {messages.legionMembers, "[0, 1, 50]"},
        {messages.castlesOfCity, "[101, 0]"},
        {messages.goods, "[11]"},
    };
    // The first round plays a fresh lord, the second one a lord of level 150 whose answers are as
    // long as they get. Both use the same client and server, so the second lord is added beside
    // the first.
    for (const int level : {0, 150}) {
        // This has to be set before play(), since it is meant for the newcomer that play()
        // creates.
        server.setup([=](Json::Value& setup) { setup["newcomersLevel"] = level; });
        client.play(level ? "Zhang" : "Guan");
        if (level) {
            server.edit([](Json::Value& document) {
                // Member names come sorted, so the last one is the newest player as long as all
                // numbers have equally many digits.
                Json::Value& gear = document["players"][document["players"].getMemberNames().back()]["equip"];
                constexpr int kOthers = 10'000; // numbers that no other piece has
                for (int i = 0; i < equipment::kMostPlaces + equipment::kMostWaiting; ++i) {
                    // append() returns the copy it has put in, so the new id goes to the copy and
                    // the first piece keeps its own.
                    gear["el"].append(gear["el"][0])["id"] = kOthers + i;
                }
            });
        }
        for (const auto& ask : asked) {
            // An answer must be an array with something in it and must not begin with -1, the
            // refusal. An answer too long for a message would not arrive at all and fail here as
            // well.
            const Json::Value msg = client.ask(ask.request, ask.arguments);
            EXPECT_TRUE(msg.isArray() && !msg.empty() && msg[0] != -1) << ask.request << text(msg);
        }
    }
    // The pieces he began with are still there besides the added ones, so the count is above the
    // sum. This proves that the long list really went through one message.
    EXPECT_GT(client.ask(messages.gear)[0]["el"].size(), equipment::kMostPlaces + equipment::kMostWaiting);
    for (const char* path :
         {"/notices/scroll/1.json?t=5", "/notices/game/1.json", "/pay/channel/ad/1",
          "/versions/practice/0000010000.json", "/help/help_1.json", "/backup/settings.json"}) {
        EXPECT_EQ(client.get(server.url(path)), 200) << path;
        EXPECT_FALSE(client.json().isNull()) << path;
    }
}

// Whoever hears only a part of what is so believes the rest for good.
TEST(PracticeLogin, BreaksTheConnectionOverAMessageThatIsTooLong) {
    PracticeLord zhang;
    zhang.server.edit([](Json::Value& document) {
        // The text alone has 32 x 1024 characters, so with anything around it the message is over
        // the limit. The server closes the connection instead of cutting the text.
        only(document)["castle"]["bl"][0]["words"] = std::string(32'768, 'x'); // no rule could write that
    });
    EXPECT_TRUE(zhang.client.isLeft());
}

TEST(PracticeCastle, ChecksWhatIsPaidAndTellsWhatHasChanged) {
    Server server(still());
    PracticeClient client(server);
    client.play("Zhang");
    // Each row sets some values and keeps the rest from the rows above: a building raised in the
    // first row is at level 2 for the second. Some numbers worth knowing: raising building 2 takes
    // 900 - 550 = 350 silver, and the first office brings 2652 silver, three times its salary of
    // 884. A call-up at 8999 soldiers adds 900 and may pass the limit of 9000, but at 9000 it is
    // refused.
    const struct {
        const char* with; // the player before it, merged in
        RequestId request;
        const char* arguments;
        Heard answer;
        ReplyId pushed = {}; // one message that came before the answer
        const char* change = "";
    } cases[] = {
        // Buildings and their builders.
        {"sl=3000", messages.raiseBuilding, "[0]", "[0,0]", messages.buildingChanged,
         "[0,{\"lv\":2,\"rid\":0}]"},
        {"sl=1000", messages.raiseBuilding, "[0]", "[0,0]", messages.player, "[{\"lv\":3,\"sl\":0}]"},
        {"sl=10", messages.raiseBuilding, "[0]", {RaiseBuilding::NoSilver, 0}},
        {"sl=900", messages.raiseBuilding, "[2]", "[0,2]", messages.player, "[{\"sl\":550,\"snm\":9000}]"},
        {"sl=900", messages.raiseBuilding, "[19]", {RaiseBuilding::Illegal, 19}},
        {"gl=0", messages.endCooldown, "[20]", EndCooldown::NoGold},
        {"gl=9", messages.endCooldown, "[20]", Done, messages.player, "[{\"gl\":8}]"},
        {"gl=9", messages.endCooldown, "[20]", EndCooldown::IsOver},
        {"gl=9", messages.endCooldown, "[22]", Illegal}, // no such builders yet
        {"gl=60", messages.addBuilder, "[]", Done, messages.cooldownChanged,
         "[{\"ft\":0,\"id\":22,\"lc\":false}]"},
        {"gl=999", messages.addBuilder, "[]", Illegal},
        // Soldiers. 3 x level 3 x 1000 / 1000 = 9 food.
        {"fd=9", messages.conscript, "[1000]", "[0,1000]", messages.player, "[{\"fd\":0,\"sn\":1300}]"},
        {"fd=8", messages.conscript, "[1000]", Conscript::NoFood},
        {"fd=8000", messages.conscript, "[999999]", Conscript::NoRoom},
        {"sn=9000", messages.conscriptFreely, "[]", ConscriptFreely::NoRoom},
        {"sn=8999", messages.conscriptFreely, "[]", "[0,0]", messages.player,
         "[{\"sn\":9899}]"}, // whoever is called may come
        {"sn=0", messages.conscriptFreely, "[]", ConscriptFreely::Cooling},
        // Offices.
        {"ww=152", messages.riseInOffice, "[]", RiseInOffice::NoPrestige},
        {"ww=153 sl=0", messages.riseInOffice, "[]", Done, messages.player, "[{\"olv\":1,\"sl\":2652}]"},
        {"sl=0", messages.drawSalary, "[]", Done, messages.player, "[{\"ids\":true,\"sl\":884}]"},
        {"sl=0", messages.drawSalary, "[]", DrawSalary::Had},
        {"ww=9999 sl=2147483000", messages.riseInOffice, "[]", Done, messages.player,
         "[{\"olv\":2,\"sl\":2147483647}]"}, // no number goes further
        // Orders for gold, and a request without its argument.
        {"gl=39", messages.buyOrder, "[]", BuyOrder::NoGold},
        {"gl=40", messages.buyOrder, "[]", Done, messages.player, "[{\"gl\":0,\"jl\":51,\"tjbn\":1}]"},
        {"gl=40", messages.raiseBuilding, "[]", Illegal},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(nameOf(c.request) + c.arguments + " " + c.with);
        server.edit([&](Json::Value& document) {
            std::istringstream goods(c.with);
            // Each word is a key of two letters, an equals sign and a number, so the number begins
            // at index 3. For example "ww=153 sl=0" sets ww to 153 and sl to 0. A longer key would
            // be cut and its number misread.
            for (std::string good; goods >> good;) {
                only(document)["playerInfo"][good.substr(0, 2)] = std::atoi(good.c_str() + 3);
            }
        });
        client.ask(messages.hour); // what the edit has changed is told with this one
        EXPECT_EQ(text(client.ask(c.request, c.arguments)), c.answer);
        // A row without a reply id checks the answer only, and whatever was pushed meanwhile is
        // ignored.
        if (c.pushed != ReplyId()) {
            EXPECT_EQ(text(client.pushed[c.pushed]), c.change);
        }
    }
}

// Folk Houses, Counting House and Treasury stand nowhere on the map. They grow by themselves, in old castles,
// too.
TEST(PracticeCastle, HousesWithoutAPlaceGrowWithTheMainHall) {
    constexpr int kHouses[] = {buildings::FolkHouses, buildings::CountingHouse, buildings::Treasury};
    PracticeLord zhang;
    // This world is never played in. It only gives access to the tables from which the costs are
    // worked out.
    practice::World world({});
    for (const int level : {8, 36, 100, 149}) {
        SCOPED_TRACE(level);
        zhang.edit([&](Json::Value& player) {
            // The whole list is replaced by the main hall at the level under test and the three
            // houses at level 2, far behind it. That is how an old castle looks in which they have
            // not grown yet.
            Json::Value& buildings = player["castle"]["bl"] = Json::arrayValue;
            for (const int id : {0, kHouses[0], kHouses[1], kHouses[2]}) {
                Json::Value& building = buildings.append({});
                building["rid"] = id;
                building["lv"] = id ? 2 : level; // nobody could raise them
            }
        });
        const Json::Value state = zhang.state();
        // The hall is in the list as well and meets the condition by itself, so it is the three
        // houses that are tested.
        for (const Json::Value& building : state["castle"]["bl"]) EXPECT_GE(building["lv"], level);
        // The factors are stored from level 1 on, so the one for raising a hall of level 8 is at
        // index 7. The base cost times this factor is what the next level costs.
        const int64_t hall = world.table("build_0")["upgradeCostSilverBase"].asInt64() *
                             world.table("buildPar")["upgrade_silver_par"][level - 1].asInt64();
        // The store has to hold the cost of the next hall and 20 levies more. If it held less than
        // the cost, nobody could ever save enough to go on.
        EXPECT_GE(state["playerInfo"]["slm"].asInt64(), hall + 20 * state["tax"]["sn"].asInt64())
            << "and some levies besides";
    }
}

TEST(PracticeCastle, LeviesAndAnswersIncidents) {
    Server server(still());
    PracticeClient client(server);
    client.play("Cao");
    const int yield = client.ask(messages.taxes)[0]["sn"].asInt();
    ASSERT_GT(yield, 300);
    // The count of levies left goes from 79 down to 75, so the day began with 80. Each levy brings
    // the same yield, and the sixth is refused because of the wait.
    for (int i = 0; i < 5; ++i) { // the fifth fills the ten minutes that the people bear
        const Json::Value msg = client.ask(messages.levy);
        ASSERT_EQ(msg[0], 0);
        EXPECT_EQ(msg[1], yield);
        EXPECT_EQ(client.pushed[messages.taxes][0]["rt"], 79 - i);
    }
    EXPECT_EQ(client.ask(messages.levy)[0], Levy::Cooling);
    // The wait that five levies have piled up ends between 744 and 746 seconds later. The two
    // jumps pin it down from both sides.
    server.jump(744);
    EXPECT_EQ(client.ask(messages.levy)[0], Levy::Cooling);
    server.jump(2);
    EXPECT_TRUE(client.hears(messages.cooldownChanged)); // the levy is open again
    EXPECT_EQ(client.ask(messages.levy)[0], Done);

    // A forced levy works although the ordinary one has just been used. After this the gold is set
    // to 3, which is too little for the next one.
    EXPECT_EQ(client.ask(messages.forceLevy)[0], Done);
    server.edit([](Json::Value& document) {
        only(document)["playerInfo"]["gl"] = 3;
        // An incident is put in by hand, since the test cannot count on one turning up. Settling
        // it with the first choice lifts lo from 50 to 60.
        only(document)["tax"]["ii"] = 1;
        only(document)["tax"]["lo"] = 50;
    });
    EXPECT_EQ(client.ask(messages.forceLevy)[0], ForceLevy::NoGold);
    EXPECT_EQ(text(client.ask(messages.settleIncident, "[0]")), "[0,0,1]");
    EXPECT_EQ(client.pushed[messages.taxes][0]["lo"], 60);
    // The incident was used up by the first answer, so the same request has nothing left to
    // settle.
    EXPECT_EQ(client.ask(messages.settleIncident, "[0]")[0], Illegal);
}

TEST(PracticeCastle, HasOnlySomeLeviesCallUpsAndOrdersADay) {
    // The rows go in pairs after the first: one use that just fits, then one too many. With 19
    // orders bought, the twentieth still goes through and the next is refused, so 20 is the limit
    // for a day.
    PracticeLord().play({
        {R"({"tax": {"rt": 0}})", messages.levy, "[]", Levy::NoneLeft},
        {R"({"conscription": {"ft": 1}})", messages.conscriptFreely, "[]", "[0, 0]"},
        {"", messages.conscriptFreely, "[]", ConscriptFreely::NoneLeft},
        {R"({"playerInfo": {"gl": 80, "tjbn": 19}})", messages.buyOrder, "[]", Done},
        {"", messages.buyOrder, "[]", BuyOrder::NoneLeft},
    });
}

TEST(PracticeCastle, LeviesDrillsAndSmithsNeverRestAllAtOnce) {
    practice::World world(still());
    world.document["players"]["1001"] = practice::newPlayer(world, 1001, "Cao");
    practice::Player cao(world, 1001);
    // Two of the three waits may block at the same time. The third one, Levy with 700, would close
    // them all, so the shortest, Enhance with 650, is let go and HardTrain with 1000 stays.
    cao.wait(cooldowns::Enhance, 650);
    cao.wait(cooldowns::HardTrain, 1000);
    EXPECT_TRUE(cao.isBlocked(cooldowns::Enhance));
    cao.wait(cooldowns::Levy, 700);
    EXPECT_FALSE(cao.isBlocked(cooldowns::Enhance)) << "they would have been back first";
    EXPECT_TRUE(cao.isBlocked(cooldowns::HardTrain));
    EXPECT_TRUE(cao.isBlocked(cooldowns::Levy));
}

TEST(PracticeMarket, TradesMoreAtOnceWhenTheGranaryGrows) {
    practice::World world({.seed = 5});
    world.document["players"]["1001"] = practice::newPlayer(world, 1001, "Sun");
    practice::Player sun(world, 1001);
    // These are references into the player's state, so they show what settle() changes without
    // being read again.
    const Json::Value &market = sun.state["foodmarket"], &left = market["tv"], &most = market["tvm"];
    sun.settle();
    EXPECT_EQ(left, most);
    // The old limit is copied as a number, because most will show the new one after the next
    // settle().
    const int day = most.asInt(), bought = 300;
    // What is kept when the limit grows is the amount already traded, not the amount left: 300 are
    // used up before, and 300 are still used up under the higher limit.
    sun.state["foodmarket"]["tv"] = day - bought;
    Json::Value& granary = sun.state["castle"]["bl"].append({});
    granary["rid"] = int(buildings::Granary);
    granary["lv"] = 10;
    sun.settle();
    EXPECT_GT(most, day);
    EXPECT_EQ(left, most.asInt() - bought);
}

TEST(PracticeMarket, TradesAtThePriceOfTheHalfHour) {
    Server server(still());
    PracticeClient client(server);
    client.play("Sun");
    server.edit([](Json::Value& document) {
        only(document)["playerInfo"]["sl"] = 10000;
        only(document)["playerInfo"]["fd"] = 1000;
        // 700 is the amount that may still be traded today. Buying and selling both draw on it, so
        // the later orders are chosen around it: 800 is too much, 500 leaves 200, then 300 is too
        // much and 200 just fits.
        only(document)["foodmarket"]["tv"] = 700;
        only(document)["castle"]["bl"].append(Json::Value())["rid"] = 19;
        // The new building lands at index 3, so this counts on a newcomer having exactly three
        // buildings.
        only(document)["castle"]["bl"][3]["lv"] = 2;
    });
    const double price = client.ask(messages.foodMarket)[0]["pr"].asDouble();
    // The client sends the price it was shown, and to_string() gives it with six decimals. The
    // server must accept that as its own price, but a difference of 0.1 is refused as Changed.
    const auto order = [&](int food, double at) {
        return "[" + std::to_string(food) + "," + std::to_string(at) + "]";
    };
    EXPECT_EQ(client.ask(messages.buyFood, order(500, price + 0.1))[0], TradeFood::Changed);
    EXPECT_EQ(client.ask(messages.buyFood, order(800, price))[0], TradeFood::NoneLeft);
    EXPECT_EQ(client.ask(messages.buyFood, order(500, price))[0], Done);
    EXPECT_EQ(client.pushed[messages.player][0]["fd"], 1500);
    // The cost is rounded down to whole silver, after the multiplication.
    EXPECT_EQ(client.pushed[messages.player][0]["sl"], 10000 - int(500 * price));
    EXPECT_EQ(client.pushed[messages.foodMarket][0]["tv"], 200);
    EXPECT_EQ(client.ask(messages.buyFoodSecretly, order(300, price))[0],
              0); // the black market knows no limit
    // The black market ignores the day's amount but not the store: a million is refused for want
    // of room.
    EXPECT_EQ(client.ask(messages.buyFoodSecretly, order(1'000'000, price))[0], TradeFood::NoRoom);
    EXPECT_EQ(client.ask(messages.sellFood, order(200, price + 0.1))[0], TradeFood::Changed);
    EXPECT_EQ(client.ask(messages.sellFood, order(300, price))[0], TradeFood::NoneLeft);
    EXPECT_EQ(client.ask(messages.sellFood, order(200, price))[0], Done);

    const int hot = client.ask(messages.workshop)[0]["hid"].asInt();
    int stock = 0;
    Json::Value made;
    // Produces until the workshop refuses, and the bound of 99 only keeps the loop from running
    // forever. The workshop is at level 2, so it stops with 2 x 2 = 4 pieces.
    while (stock < 99 &&
           (made = client.ask(messages.produce, "[1, false, " + std::to_string(hot) + "]"))[0] == 0)
        stock += made[1].asInt();
    EXPECT_EQ(made[0], 11); // two pieces a level
    EXPECT_EQ(stock, 4);
    const auto sell = [&](double at) { // at the price that he was asked about
        return client.ask(messages.sellWares,
                          "[" + std::to_string(hot) + "," + std::to_string(at) + ", false]");
    };
    // Wares are sold like food, only at the level that the player was shown. One that is 0.1 too
    // high is refused with 1, and nothing is sold, so the next call still finds all the pieces.
    const double level = client.ask(messages.workshop)[0]["pl"].asDouble();
    EXPECT_EQ(sell(level + 0.1)[0], 1);
    const Json::Value sold = sell(level);
    EXPECT_GT(sold[1].asInt(), int(3000 * level));
    // The ware in place 0 was never produced, so there is nothing to sell.
    EXPECT_EQ(client.ask(messages.sellWares, "[0, 1.0, false]")[0], SellWares::NothingToSell);
}

TEST(PracticeMarket, PaysForTheFreeProductionsLikeSomeLevies) {
    Server server(still());
    PracticeClient client(server);
    client.play("Sun");
    for (const int level : {35, 70, 110, 150}) {
        server.edit([&](Json::Value& document) {
            Json::Value& lord = only(document);
            lord["castle"]["bl"] = Json::arrayValue;
            // All these buildings get the level under test, so that the yield of a levy and the
            // price of the wares are compared at the same stage of the game.
            for (const int building : {0, 2, 6, 7, 11, 15, 19}) {
                Json::Value& built = lord["castle"]["bl"].append({});
                built["rid"] = building;
                built["lv"] = level;
            }
            // Exactly as many free productions as the loop below uses up, each of which must
            // succeed.
            lord["workShop"]["ft"] = 10;
            lord["playerInfo"]["sl"] = 0;
        });
        const Json::Value shop = client.ask(messages.workshop)[0];
        const std::string hot = shop["hid"].asString();
        for (int i = 0; i < 10; ++i)
            ASSERT_EQ(client.ask(messages.produce, "[" + hot + ", false, " + hot + "]")[0], Done);
        const double silver =
            client.ask(messages.sellWares, "[" + hot + "," + shop["pl"].asString() + ", false]")[1]
                .asDouble();
        // The price level is divided out, so that the result does not hang on the half hour in
        // which the test runs. For example, 12000 silver at a level of 1.2, with levies of 1000,
        // are worth 10 levies.
        const double levies = silver / shop["pl"].asDouble() / client.ask(messages.taxes)[0]["sn"].asDouble();
        EXPECT_GT(levies, 4) << "at level " << level;
        EXPECT_LT(levies, 16) << "at level " << level;
    }
}

TEST(PracticeTime, BringsFoodOrdersAndANewDay) {
    Server server(still());
    PracticeClient client(server);
    const Json::Value account = client.play("Lu");
    // One levy is used up first, so that the number found after the new day is a fresh one and not
    // merely untouched.
    client.ask(messages.levy);
    server.edit([](Json::Value& document) {
        only(document)["playerInfo"]["jl"] = 0;
        only(document)["workShop"]["wl"][2]["rn"] = 2;
    });
    client.leave(); // it passes for those who are away too
    // A copy from before the jump, so that the growth of the food can be worked out from it
    // afterwards.
    Json::Value before = server.document();
    server.jump(86400);
    ASSERT_EQ(client.enter(account), 0);
    const Json::Value role = client.ask(messages.findRole, "[\"\"]")[0];
    EXPECT_EQ(role["jl"], 50);
    // A day has 24 hours with 125 food each, so 3000 are added. They come although he was away the
    // whole time.
    EXPECT_EQ(role["fd"], only(before)["playerInfo"]["fd"].asInt() + 24 * 125);
    EXPECT_EQ(client.ask(messages.taxes)[0]["rt"], 50);
    // The wares were sold while nobody was connected, so a mail tells him of it. In the second
    // part he is connected and hears it at once.
    EXPECT_NE(text(client.ask(messages.mails)).find("wares"), std::string::npos);

    // At five in the morning the workshop's wares are sold.
    server.edit([](Json::Value& document) { only(document)["workShop"]["wl"][2]["rn"] = 2; });
    server.jump(86400);
    ASSERT_TRUE(client.hears(messages.waresSold));
    EXPECT_GT(client.pushed[messages.waresSold][1].asInt(), 1000);
    EXPECT_EQ(client.ask(messages.workshop)[0]["wl"][2]["rn"], 0);
}

// A client goes on by its own clock from what it was told, and that must stay right.
TEST(PracticeTime, IsToldWheneverItRunsApart) {
    Server server(still());
    PracticeClient client(server);
    client.play("Gan");
    // Silence can only be shown by waiting, so the wait is made short here and set back before a
    // message is expected again.
    client.patience = 500;
    EXPECT_FALSE(client.hears(messages.hour)); // both clocks agree
    client.patience = PracticeClient::kPatience;
    server.jump(7200);
    ASSERT_TRUE(client.hears(messages.hour));
    EXPECT_EQ(client.pushed[messages.hour][0]["lst"], Json::Int64(server.now()));

    Server fast;
    PracticeClient hurried(fast);
    hurried.play("Ling");
    // At this speed one second outside is an hour in the game, so the client's own clock is soon
    // far behind and has to be told again and again.
    fast.setSpeed(3600);
    for (int second = 0; second < 2; ++second) {
        ASSERT_TRUE(hurried.hears(messages.hour));
        // The message is a little older than the reading of now(). One second between them makes
        // 3600 here, which is why the check allows that much.
        EXPECT_NEAR(hurried.pushed[messages.hour][0]["lst"].asDouble(), double(fast.now()), 3600);
    }
}

TEST(PracticeTime, BeginsAtNoonEverywhereAndNeverGoesBack) {
    // The zone belongs to the whole process, so it is remembered and put back for the tests that
    // follow.
    const std::string zone = std::getenv("TZ") ? std::getenv("TZ") : "";
    const PracticeFile file;
    // In this notation the sign is turned round: +11 lies eleven hours behind UTC and -5:45 lies
    // ahead of it. The last one has summer time as well.
    for (const char* place : {"XXX+11", "UTC", "XXX-5:45", "Europe/Paris"}) {
        // The zone must be set before the server is made, since the start of its time is what is
        // being tested.
        setenv("TZ", place, 1);
        Server server(still());
        PracticeClient client(server);
        client.play("Yue");
        EXPECT_EQ(client.ask(messages.hour)[0]["sst"], Json::Int64(practice::kNoon)) << place;
    }
    // An empty value and no value at all are treated alike, and both end with the variable
    // removed.
    zone.empty() ? unsetenv("TZ") : setenv("TZ", zone.c_str(), 1);

    practice::Options kept = still();
    kept.save = file.path;
    int64_t before = 0;
    {
        Server server(kept);
        PracticeClient client(server);
        client.play("Yue");
        server.jump(100'000);
        EXPECT_TRUE(client.hears(messages.hour));
        before = server.now();
    }
    EXPECT_GE(Server(kept).now(), before);
}

// Somebody sets the machine's clock back while he plays. Nobody waits longer for it, and no day comes twice.
TEST(PracticeTime, GoesOnWhenTheMachinesIsSetBack) {
    // Atomic, because the server may read it from its own thread while the test changes it. It is
    // declared before the server, which uses it by reference until its end.
    std::atomic<int64_t> outside = 1'800'000'000;
    Server server(practice::Options{.clock = [&] { return outside.load(); }, .seed = 3});
    PracticeClient client(server);
    client.play("Yue");
    const int64_t before = server.now();
    const Json::Value chest = client.ask(messages.onlineChest);
    outside -= 9 * 3600; // and over five in the morning
    // The request makes the server look at the clock again. It sees an earlier time and stands
    // still instead of following it.
    client.ask(messages.countMails);
    EXPECT_EQ(server.now(), before);
    outside += 60;
    client.ask(messages.countMails);
    // From the new, earlier reading it counts on as usual: 60 seconds outside are 60 in the game,
    // without first making up the nine hours.
    EXPECT_EQ(server.now(), before + 60);
    EXPECT_EQ(client.ask(messages.onlineChest), chest);
    EXPECT_FALSE(client.pushed.contains(messages.hour)) << "clients' clocks are right";
}

TEST(PracticeFaults, BreakOneServiceAtATime) {
    Server server;
    PracticeClient client(server);
    const Json::Value account = client.account("guestRegister", "");
    // Where nothing is expected to come, the client gives up after a short wait. Where something
    // must come, it gets its full patience.
    const auto expectSilence = [&](bool isSilent) {
        client.patience = isSilent ? 200 : PracticeClient::kPatience;
    };
    // A status of 0 means that no answer came. Only None gives a document that can be read, though
    // Nonsense also comes with a 200.
    const struct {
        Fault fault;
        int status; // of the settings document
        bool isReadable;
    } cases[] = {{Fault::Stopped, 0, false},
                 {Fault::Hanging, 0, false},
                 {Fault::Nonsense, 200, false},
                 {Fault::Failing, 500, false},
                 {Fault::None, 200, true}};
    for (const auto& c : cases) {
        SCOPED_TRACE(int(c.fault));
        server.fail("settings", c.fault);
        expectSilence(c.fault == Fault::Hanging);
        EXPECT_EQ(client.get(server.url()), c.status);
        EXPECT_EQ(client.json().isObject(), c.isReadable);
        expectSilence(false);
        // The same settings from another path still arrive while the first address is broken, so
        // the fault stays with the one service it was set for.
        EXPECT_EQ(client.get(server.url("/backup/settings.json")), 200);
        server.fail("settings", Fault::None);

        ASSERT_EQ(client.enter(account), 0);
        server.fail(messages.findRole, c.fault);
        expectSilence(c.fault == Fault::Hanging);
        const Json::Value msg = client.ask(messages.findRole, "[\"\"]");
        EXPECT_EQ(msg.isArray() && msg[0].isObject(), c.isReadable);
        // Only Stopped closes the connection, and that needs the full wait to be noticed. With the
        // other faults the client should find itself still connected, which a short wait is enough
        // to show.
        expectSilence(c.fault != Fault::Stopped);
        EXPECT_EQ(client.isLeft(), c.fault == Fault::Stopped);
        server.fail(messages.findRole, Fault::None);

        client.leave();
        server.fail("game", c.fault);
        expectSilence(c.fault == Fault::Hanging || c.fault == Fault::Nonsense);
        // Failing breaks web answers and single requests but does not keep anybody from entering
        // the game, so it counts as a success here.
        EXPECT_EQ(client.enter(account) == 0, c.isReadable || c.fault == Fault::Failing);
        server.fail("game", Fault::None);
        expectSilence(false);
    }

    Json::Value refusal;
    refusal.append(2);
    // A prepared answer replaces what the server would say to this request until it is taken back
    // with a null value, as is done two lines on.
    server.answer(messages.logIn, refusal);
    EXPECT_EQ(client.enter(account), 2);
    server.answer(messages.logIn, {});
    EXPECT_EQ(client.enter(account), 0);

    server.answer(messages.findRole, std::string(40'000, 'x')); // more than a message can hold
    EXPECT_TRUE(client.ask(messages.findRole, "[\"\"]").isNull());
    EXPECT_TRUE(client.isLeft());
}

TEST(PracticeSave, KeepsPlayersAndNoPassword) {
    const PracticeFile file;
    std::string login;
    {
        Server server(practice::Options{.save = file.path});
        PracticeClient client(server);
        client.play("Ma");
        client.account("accountRegister", "username=ma&password=galloping");
        client.account("setSafeQuestion", "username=ma&password=galloping&question=Where&answer=Xiliang");
        server.edit([](Json::Value& document) { // as if he had come before there were cards
            document["players"]["1001"].removeMember("card");
            document["players"]["1001"]["world"].removeMember("bln");
        });
    }
    std::ostringstream saved;
    saved << std::ifstream(file.path).rdbuf();
    // Neither the password nor the answer to the question may stand in the file as typed. That the
    // login below still works shows that they can be checked all the same.
    EXPECT_EQ(saved.str().find("galloping"), std::string::npos);
    EXPECT_EQ(saved.str().find("Xiliang"), std::string::npos);

    Server server(practice::Options{.save = file.path});
    PracticeClient client(server);
    EXPECT_EQ(client.account("accountLogin", "username=ma&password=galloping")["result"], 0);
    const Json::Value player = server.document()["players"]["1001"];
    EXPECT_EQ(player["playerInfo"]["nn"], "Ma");
    // The parts that were taken out before saving have to be filled in when the save is loaded.
    EXPECT_TRUE(player["card"].isMember("days"));
    EXPECT_FALSE(player["world"]["bln"].empty());
}

// It costs him that value, and nobody the game.
TEST(PracticeSave, MendsWhatSomebodyHasSpoiltByHand) {
    const PracticeFile file;
    {
        Server server(practice::Options{.save = file.path});
        PracticeClient ma(server);
        ma.play("Ma");
        // Values of the wrong kind in several places: text where numbers belong, a number in place
        // of a whole player, and a bare number in the ladder. A reader that trusted their types
        // would fail on them.
        server.edit([](Json::Value& document) {
            Json::Value &spoilt = document["players"]["1001"], &realm = document["realm"];
            spoilt["playerInfo"]["legionId"] = spoilt["application"]["to"] = "x";
            spoilt["formation"]["fl"][0][1] = spoilt["general"]["agl"][0]["aa"][0] = "1";
            document["players"]["900"] = 7;
            realm["legions"]["records"]["1"]["ki"] = "Wei";
            realm["ladder"]["players"].append(1001);
        });
    }
    Server server(practice::Options{.save = file.path});
    PracticeClient li(server);
    // Li comes into the mended world as a new player, and his ordinary requests must work beside
    // what was spoilt.
    li.play("Li");
    EXPECT_EQ(li.status(messages.levy), Done);
    // Ma himself is still there and can be found, so only the bad values were dropped and not the
    // player.
    EXPECT_EQ(li.ask(messages.lookUpPlayer, "[\"Ma\"]")[0], Find::Done);
    server.edit([](Json::Value& document) { document["players"]["1002"]["castle"]["bl"][0]["lv"] = 40; });
    li.ask(messages.hour);
    // Four days let the ladder run through its prizes with the bad entry that was put into it.
    server.jump(4.0 * practice::kDay); // lords come for Ma's rank
    EXPECT_EQ(li.status(messages.claimArenaPrize), Done);
}

// Killed right after an answer: what it has said is so, in the game and on the web.
TEST(PracticeSave, ForgetsNothingThatItHasTold) {
    const PracticeFile file;
    // This server is still running when the second one starts, so nothing that it would only write
    // at its end can be in the save.
    Server killed(practice::Options{.save = file.path});
    sellToAll(killed);
    PracticeClient client(killed);
    const Json::Value guest = client.play("Ma");
    const std::string buyer = "&player=1001&server=1";
    client.get(killed.url("/store/purchase"), "product=gold_1" + buyer);
    const std::string receipt = client.json()["receipt"].asString();
    client.get(killed.url("/store/verify"), "receipt=" + receipt + buyer);
    EXPECT_EQ(client.json()["result"], 0);
    // The guest turns into the account ma. The save must show the new name alone, or the old one
    // would still open the game.
    client.account("guestBind", "username=" + guest["username"].asString() + "&password=" +
                                    guest["password"].asString() + "&username_new=ma&password_new=galloping");
    EXPECT_EQ(client.status(messages.levy), Done); // a levy
    // Taken after the last answer: whatever stands here has been told to the client and must be
    // found again below.
    Json::Value told = killed.document();

    Server server(practice::Options{.save = file.leave()});
    PracticeClient again(server);
    Json::Value kept = server.document();
    for (const char* const good : {"nn", "gl", "rg", "sl"})
        EXPECT_EQ(only(kept)["playerInfo"][good], only(told)["playerInfo"][good]) << good;
    EXPECT_EQ(only(kept)["tax"], only(told)["tax"]);
    // The purchase was verified, so its order is settled and may not come back to be paid out once
    // more.
    EXPECT_EQ(kept["orders"], Json::objectValue);
    EXPECT_EQ(kept["accounts"].getMemberNames(), std::vector<std::string>{"ma"});
    EXPECT_EQ(again.account("accountLogin", "username=ma&password=galloping")["result"], 0);
}

// A torn file costs what was in its torn end, not the world; a whole one that is torn or gone costs nothing.
TEST(PracticeSave, BeginsNoNewWorldWithATornFile) {
    const PracticeFile file;
    // Gives 0 if the world has no players, which is what a newly begun one looks like. That tells
    // a lost world from one that has merely fallen back a little.
    const auto silver = [](const std::string& path) {
        Json::Value document = Server(practice::Options{.save = path}).document();
        return document["players"].empty() ? 0 : only(document)["playerInfo"]["sl"].asInt();
    };
    const auto tear = [](const std::string& path) {
        // Five bytes are enough to spoil the last entry and leave those before it whole.
        std::filesystem::resize_file(path, std::filesystem::file_size(path) - 5);
        return path;
    };
    const auto earn = [&](int amount) {
        practice::World world({.save = file.path});
        // Only the first call adds the player. The second finds him in the save of the first, so
        // earn(20) also tests a file that already has a history.
        if (world.document["players"].empty()) world.addPlayer(1001, {});
        world.save();
        // For an amount of 10 the silver goes 8, 9, 10. The 8 is written out in full, the others
        // as changes after it. With the end of the changes torn off the last one is lost and 9 is
        // left, while the untouched file gives 10.
        for (const int part : {amount - 2, amount - 1, amount}) {
            world.player(1001)["playerInfo"]["sl"] = part;
            // Both sides of the conditional must be void, hence the cast on save(), whose result
            // is not needed here.
            part == amount - 2 ? world.saveAll() : (void)world.save();
        }
        std::string left = file.leave();
        tear(left + ".changes");
        EXPECT_EQ(silver(left), amount - 1);
        EXPECT_EQ(silver(file.leave()), amount);
    };
    earn(10);
    earn(20);
    // Here the main file is torn and not its changes. The world must be recovered without any
    // loss.
    EXPECT_EQ(silver(tear(file.leave())), 20);
    // The file can be parsed, but one of its main parts has the wrong type. That has to count as
    // spoilt as well, and the whole state is still recovered.
    for (const char* const part : {"players", "accounts", "opened", "nextPlayer", "nextReport"}) {
        const std::string spoilt = file.leave(); // by hand
        Json::Value document = practice::readJson(spoilt);
        document[part] = "mine";
        std::ofstream(spoilt) << practice::writeJson(document);
        EXPECT_EQ(silver(spoilt), 20) << part;
    }
    const std::string left = file.leave();
    std::filesystem::remove(left);
    EXPECT_EQ(silver(left), 20);
}

// It may be somebody else's, or mended one day.
TEST(PracticeSave, PutsAsideWhatItCannotRead) {
    const PracticeFile file;
    // The server would make the folder itself, but the link has to be put there before it starts.
    std::filesystem::create_directories(std::filesystem::path(file.path).parent_path());
    for (const char* const aside : {".broken", ".broken2"}) {
        std::filesystem::remove(file.path);
        // In the second round the game of the first has left its own files. Both must go, or the
        // server would find a save it can read.
        std::filesystem::remove(file.path + ".last");
        // A link that points to itself can be neither opened nor followed, yet it can be renamed.
        // So it shows whether the server moves the thing away without reading it.
        std::filesystem::create_symlink(file.path, file.path); // not even root can follow it
        Server server(practice::Options{.save = file.path});
        // The second time .broken is already taken, and the new one gets a number instead of
        // replacing it.
        EXPECT_TRUE(std::filesystem::is_symlink(file.path + aside));
        EXPECT_TRUE(server.document()["players"].empty());
        PracticeClient client(server);
        // The new world must be playable, and by being saved it also leaves the files that the
        // next round clears away.
        client.play("Ma");
    }
}

// Two games at different ports with the same file.
TEST(PracticeSave, HasOneServerAtATime) {
    const PracticeFile file; // in a folder that nobody has made yet
    auto first = std::make_unique<Server>(practice::Options{.save = file.path});
    EXPECT_TRUE(practice::Hold::isTaken(file.path));
    // No port is given, so it is the file alone that keeps the second server from running.
    EXPECT_FALSE(Server(practice::Options{.save = file.path}).isRunning());
    first.reset();
    EXPECT_FALSE(practice::Hold::isTaken(file.path));
    EXPECT_TRUE(Server(practice::Options{.save = file.path}).isRunning());
}

// Whoever can't be sure hears nothing, and all of it once there is room again.
TEST(PracticeSave, TellsNothingWhileItCannotWrite) {
    const PracticeFile file;
    Server server(practice::Options{.save = file.path});
    sellToAll(server);
    PracticeClient client(server);
    client.play("Ma");
    const std::string buyer = "&player=1001&server=1";
    client.get(server.url("/store/purchase"), "product=gold_1" + buyer);
    // The purchase is made while there is still room, so that only the verification meets the full
    // disk.
    const std::string receipt = client.json()["receipt"].asString();

    std::optional<FullDisk> disk(std::in_place);
    // The results are gathered while the disk is full and checked once it has room again.
    const int status = client.get(server.url("/store/verify"), "receipt=" + receipt + buyer);
    client.patience = 300;
    const Json::Value levy = client.ask(messages.levy);
    const bool isTold = client.pushed.contains(messages.paid);
    disk.reset();
    // The shop gets an error and not a success, so it knows that the receipt has not been
    // accepted.
    EXPECT_EQ(status, 500);
    EXPECT_TRUE(levy.isNull());
    EXPECT_FALSE(isTold);
    client.patience = PracticeClient::kPatience;
    // The payment comes without being asked for again: the server has held the message back until
    // the save was written.
    EXPECT_TRUE(client.hears(messages.paid));
    EXPECT_EQ(client.status(messages.levy), Done);
}

TEST(PracticeSave, WritesWhateverItCanRead) {
    // In a raw string the escapes reach the parser as they stand, among them a zero character. The
    // numbers include the largest signed and the largest unsigned value of 64 bits, which a double
    // could not hold exactly.
    Json::Value value = json::parse(R"({
        "names": ["Zhuge \"Dragon\" Liang", "刘备", "C:\\Wei\n\t\u0001\u0000.", "", {"a \"b\"": {}}, []],
        "numbers": [0, -7, 9223372036854775807, 18446744073709551615, 0.1, 2.0, -1.5e300, 1e-9],
        "others": [null, true, false]})");
    ASSERT_EQ(value["numbers"].size(), 8u);
    const std::string text = practice::writeJson(value);
    // The line break inside a name has to be written as an escape, so that a document stays on one
    // line.
    EXPECT_EQ(text.find('\n'), std::string::npos);
    EXPECT_EQ(json::parse(text), value);
    // 2.0 must not turn into the integer 2 on the way, which a comparison of the values alone
    // might not make plain.
    EXPECT_TRUE(json::parse(text)["numbers"][5].isDouble());
    // JSON has no way to write infinity, so it becomes null and the rest of the document stays
    // readable.
    value["numbers"][0] = std::numeric_limits<double>::infinity(); // nobody could read the save any more
    EXPECT_TRUE(json::parse(practice::writeJson(value))["numbers"][0].isNull());
    // The array had 8 entries, so setting index 10 leaves gaps at 8 and 9. They must be written
    // too, or the 3 would move to another place.
    value["numbers"][10] = 3; // 8 and 9 have never been set
    EXPECT_EQ(json::parse(practice::writeJson(value))["numbers"][10], 3);
}

// Two games one after the other: the second one's server waits until the first one's has saved all.
TEST(PracticeSave, GoesOverToTheNextServerAtTheSamePort) {
    const PracticeFile file;
    auto first = std::make_unique<Server>(practice::Options{.save = file.path});
    const std::string url = first->url();
    // The search begins at index 5 to pass over the colon of the scheme, and finds the one before
    // the port.
    const int port = std::atoi(url.c_str() + url.find(':', 5) + 1);
    PracticeClient client(*first);
    client.play("Ma");
    EXPECT_TRUE(practice::isServing(port));

    std::optional<Server> second;
    // Both the port and the file are still held by the first server, so the attempt fails. It must
    // do so without harming the save.
    EXPECT_FALSE(second.emplace(practice::Options{.port = port, .save = file.path}).isRunning());
    first->edit([](Json::Value& document) { only(document)["playerInfo"]["gl"] = 777; });
    // The first server ends in a thread of its own, so that the attempts below overlap with its
    // last save.
    std::thread end([&] { first.reset(); });
    // emplace() destroys the failed attempt before it makes the next one, so no two of them are in
    // each other's way.
    while (!second.emplace(practice::Options{.port = port, .save = file.path}).isRunning())
        std::this_thread::yield();
    end.join();
    EXPECT_TRUE(practice::isServing(port));
    Json::Value document = second->document();
    // The 777 was set just before the end. Finding it shows that the second server did not read
    // the file before the first had finished writing.
    EXPECT_EQ(only(document)["playerInfo"]["gl"], 777);
    second.reset();
    EXPECT_FALSE(practice::isServing(port));
}
