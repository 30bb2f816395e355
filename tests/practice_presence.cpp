// Chests for time online and gift bags, as the practice server hands them out.
#include "practice/messages.h"
#include "rules/Messages.h"
#include "rules/PresenceRules.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

using namespace practice;

namespace {

// Checks when chests and gift bags are handed out, what they hold and that none pays twice. Most
// tests act as a client: they move the server's clock with jump(), leave and come back, and read
// either the answer to a request or what the server has pushed meanwhile. The expected waits come
// from the onlineReward table itself, by way of waitFor(). Two tests do without a server: one
// calls the rule for amounts directly, the other notes events in a World's chronicle and counts
// the gifts that result.
constexpr int64_t kMinute = 60;

// The table gives minutes, the server's clock runs in seconds. The World made here serves for
// reading the table and is not the one under test.
int64_t waitFor(int chest) {
    return World(still()).table("onlineReward")[chest]["time"].asInt64() * kMinute;
}

// A failing ASSERT leaves this helper but not the test that called it, which goes on with a client
// that has not entered.
void comeBack(PracticeClient& client, const Json::Value& account) {
    ASSERT_EQ(client.enter(account), 0);
    client.ask(messages.findRole, "[\"\"]");
}

// The answer to the first request comes before the gifts, so a second one is asked to make sure
// that they have been read too.
Json::Value giftsOf(PracticeClient& client) {
    client.ask(messages.target); // they come after its answer
    client.ask(messages.hour);
    return client.pushed[messages.gifts][0]["items"];
}

// The server answers with the moment at which the chest is due, not with the time left.
int64_t secondsToChest(const Server& server, PracticeClient& client) {
    return client.ask(messages.onlineChest)[2].asInt64() - server.now();
}

} // namespace

TEST(PracticePresence, OnlyTimeInTheGameOpensChests) {
    const PracticeFile file;
    Options kept = still();
    kept.save = file.path;
    // Lives outside the block because the second server needs the name and password that the first
    // one gave him.
    Json::Value account;
    {
        Server server(kept);
        PracticeClient client(server);
        account = client.play("Zhang");
        EXPECT_EQ(secondsToChest(server, client), waitFor(0));
        server.jump(2 * kMinute);
        ASSERT_TRUE(client.hears(messages.hour));
        EXPECT_EQ(client.ask(messages.openOnlineChest, "[0]")[0], Claim::NotYet); // too early

        client.leave();
        server.jump(kHour);
        comeBack(client, account);
        // The hour away must not count, but the two minutes played before it must.
        EXPECT_EQ(secondsToChest(server, client), waitFor(0) - 2 * kMinute);
        server.jump(kMinute);
        ASSERT_TRUE(client.hears(messages.hour));
    }
    Server server(kept); // the server, too, has been away
    server.jump(kHour);
    PracticeClient client(server);
    account = client.account("accountLogin", "username=" + account["username"].asString() +
                                                 "&password=" + account["password"].asString());
    comeBack(client, account);
    // Two minutes before he left and one after he came back make three, kept in the saved file
    // while neither server nor player was there.
    EXPECT_EQ(secondsToChest(server, client), waitFor(0) - 3 * kMinute);
    server.jump(double(waitFor(0) - 3 * kMinute));
    ASSERT_TRUE(client.hears(messages.hour));
    const int silver = server.document()["players"]["1001"]["playerInfo"]["sl"].asInt();
    EXPECT_EQ(client.ask(messages.openOnlineChest, "[1]")[0], Illegal); // not its turn
    EXPECT_EQ(client.ask(messages.openOnlineChest, "[0]"), json::parse("[0, 0]"));
    EXPECT_GT(client.pushed[messages.player][0]["sl"].asInt(), silver);
    ASSERT_TRUE(client.hears(messages.onlineChest)); // the next one, unasked
    EXPECT_EQ(client.pushed[messages.onlineChest][1], 1);
    // The wait for the next chest begins when this one is opened, not when it was due.
    EXPECT_EQ(client.pushed[messages.onlineChest][2], Json::Int64(server.now() + waitFor(1)));
    EXPECT_EQ(client.ask(messages.openOnlineChest, "[0]")[0], Illegal); // once
}

TEST(PracticePresence, ChestsBeginAnewEachDay) {
    PracticeLord lord;
    // He starts at the last chest with a long wait behind him, so that one request brings him to
    // the end of the row.
    const std::string last = std::to_string(World(still()).table("onlineReward").size() - 1);
    lord.play({{R"({"online": {"waited": 9999, "next": )" + last + "}}", messages.openOnlineChest,
                "[" + last + "]", "[0, " + last + "]"}});
    ASSERT_TRUE(lord.client.hears(messages.onlineChest));
    EXPECT_EQ(lord.client.pushed[messages.onlineChest], json::parse("[1]")); // there are no more
    lord.server.jump(17 * kHour + kMinute); // he has stayed up until a minute past five
    ASSERT_TRUE(lord.client.hears(messages.onlineChest));
    EXPECT_EQ(lord.client.pushed[messages.onlineChest][1], 0);
    // The new day's count began at five, so the minute since then is already taken off.
    EXPECT_EQ(lord.client.pushed[messages.onlineChest][2],
              Json::Int64(lord.server.now() + waitFor(0) - kMinute));
    // He had opened the last chest before the day ended, so there is nothing to send after him.
    EXPECT_EQ(lord.countMails("You had earned"), 0);
    lord.server.jump(double(kHour)); // one is ready, and he lets it lie until the next day
    lord.client.ask(messages.onlineChest);
    lord.server.jump(double(kDay));
    lord.client.ask(messages.onlineChest);
    EXPECT_EQ(lord.countMails("You had earned"), 1);
}

TEST(PracticePresence, AmountsFollowTheLevel) {
    // Up to level 20 the first number is paid as it stands. Beyond that the level picks one of the
    // others: the second at 21 to 40, the third from 41, the fourth from 61, the last from 81.
    // Chests 0 to 2 multiply it by the level, chests 3 and 5 don't: at level 21 chest 1 gives 21 *
    // 20 = 420, but chest 3 gives 20.
    constexpr int kNumbers[] = {1000, 20, 30, 40, 50};
    const struct {
        int chest, level;
        int64_t amount;
    } cases[] = {{1, 20, 1000},  {1, 21, 420},  {2, 40, 800}, {0, 41, 1230},
                 {2, 150, 7500}, {3, 20, 1000}, {3, 21, 20},  {5, 60, 30},
                 {5, 61, 40},    {5, 81, 50},   {0, 0, 1000}, {0, 10000, 500000}};
    for (const auto& c : cases)
        EXPECT_EQ(presence::getChestAmount(kNumbers, c.chest, c.level), c.amount)
            << c.chest << ' ' << c.level;
}

TEST(PracticePresence, GiftsWaitForWhoeverComesBack) {
    Server server(still());
    PracticeClient client(server);
    const Json::Value account = client.play("Zhang");
    client.leave();
    server.jump(2 * kDay);
    comeBack(client, account);
    EXPECT_EQ(giftsOf(client).size(), 0u); // nobody has missed him yet
    client.leave();
    // Two days away brought nothing; three bring one bag.
    server.jump(3 * kDay);
    comeBack(client, account);
    const Json::Value gifts = giftsOf(client);
    ASSERT_EQ(gifts.size(), 1u);
    const std::string id = "[" + gifts[0]["id"].asString() + "]", words = gifts[0]["txt"].asString();
    EXPECT_EQ(words, "Welcome back: 1,386 silver and 10 orders.");

    // Taken just before the bag is opened, so that the difference is the bag's silver alone.
    const Json::Value before = server.document()["players"]["1001"]["playerInfo"];
    EXPECT_EQ(client.ask(messages.openGift, id)[2], words);
    EXPECT_EQ(client.pushed[messages.player][0]["sl"], before["sl"].asInt() + 1386);
    EXPECT_EQ(client.ask(messages.openGift, id)[0], Illegal); // once
    EXPECT_EQ(giftsOf(client).size(), 0u);
}

// Whoever lets fate choose his kingdom is given a tenth of its gift a day, and none twice.
TEST(PracticePresence, FatesGiftComesInTenParts) {
    Server server(still());
    PracticeClient client(server);
    const Json::Value account = client.account("guestRegister", "username=&password=");
    client.enter(account);
    client.ask(messages.createRole, "[\"Zhang\", 399]");
    client.ask(messages.findRole, "[\"\"]");
    EXPECT_EQ(client.ask(messages.joinKingdom, "[-1, -1]")[0], JoinKingdom::DoneByFate);
    const auto silver = [&] { return server.document()["players"]["1001"]["playerInfo"]["sl"].asInt(); };
    // The first tenth is paid on joining, on top of the 3000 he has.
    EXPECT_EQ(silver(), 3000 + 10000);
    int bags = 0;
    // Twelve days are more than the nine that still bring a bag, so that a tenth bag would show in
    // the count.
    for (int day = 1; day <= 12; ++day) {
        client.leave();
        server.jump(kDay);
        comeBack(client, account);
        for (const Json::Value& bag : giftsOf(client)) {
            ++bags;
            EXPECT_EQ(client.ask(messages.openGift, "[" + bag["id"].asString() + "]")[0], Done) << day;
        }
    }
    EXPECT_EQ(bags, 9);
    EXPECT_EQ(silver(), 3000 + 10 * 10000);
}

TEST(PracticePresence, FirstVictoriesBringAGift) {
    World world{{.start = kNoon, .clock = [] { return int64_t(1'800'000'000); }, .seed = 3}};
    for (const int id : {1001, 1002}) {
        Json::Value& player = world.document["players"][std::to_string(id)] =
            newPlayer(world, id, "Zhang" + std::to_string(id));
        player["playerInfo"]["legionId"] = 7;
        // The events below happen an hour before now. The first player has been in the legion
        // since time 0, the second joins only now, so what the legion wins at that hour is not
        // his.
        player["legionSince"] = id == 1001 ? 0 : Json::Int64(world.now());
    }
    const auto gifts = [&](int id) {
        return int(world.document["players"][std::to_string(id)]["gifts"]["items"].size());
    };
    const int64_t then = world.now() - kHour;
    const struct {
        Event event;
        // The cases build on each other, and the number is the total so far. A lost attack and
        // another's attack on him bring nothing, the first won attack brings one and the second
        // none. For a city the numbers are legions: 7 losing it to 8 brings nothing, 7 taking it
        // brings one.
        int gifts; // that the first one has afterwards
    } cases[] = {
        {{Event::Attack, then, 1001, 5, false}, 0}, {{Event::Attack, then, 5, 1001, true}, 0},
        {{Event::Attack, then, 1001, 5, true}, 1},  {{Event::Attack, then, 1001, 6, true}, 1},
        {{Event::Field, then, 1001, 0, true}, 2},   {{Event::Rank, then, 1001, 5, true}, 2},
        {{Event::City, then, 8, 7, true}, 2},       {{Event::City, then, 7, 8, true}, 3},
    };
    for (const auto& c : cases) {
        world.chronicle.note(c.event);
        EXPECT_EQ(gifts(1001), c.gifts) << c.event.kind << ' ' << c.event.who;
    }
    EXPECT_EQ(gifts(1002), 0); // he wasn't in the legion yet
}
