// The practice server's store: orders, receipts, what they bring, and the monthly card.
#include "practice/world.h"
#include "rules/Messages.h"
#include "rules/StoreRules.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

using namespace practice;

namespace {

// A customer with the device on which he buys.
struct Customer {
    // The order of the members matters: the client needs the server, and gold can be read only
    // after play() has created player 1001.
    Server server{still()};
    PracticeClient client{server};
    const Json::Value account = client.play("Zhang");
    const int gold = state()["playerInfo"]["gl"].asInt();

    Customer() { // the gift for the first recharge would come besides
        sellToAll(server);
        server.edit([](Json::Value& document) { only(document)["activities"]["thanked"] = true; });
    }
    Json::Value state() const { return server.document()["players"]["1001"]; }
    Json::Value post(const char* service, const std::string& fields) {
        client.get(server.url(std::string("/store/") + service), fields);
        return client.json();
    }
    // A refused order has no receipt in its answer, and null reads as an empty string. So "" means
    // that nothing was sold.
    std::string buy(const std::string& product, const std::string& buyer = "player=1001&server=1") {
        return post("purchase", "product=" + product + "&" + buyer)["receipt"].asString();
    }
    // 0 means that the gold was paid out, 1 that it wasn't. An answer without a result would read
    // as 0 as well, so check gained() besides.
    int bring(const std::string& receipt, const std::string& buyer = "player=1001&server=1") {
        return post("verify", "receipt=" + receipt + "&" + buyer)["result"].asInt();
    }
    // Measured from the gold he had on arrival, so the numbers in the tests are sums over all his
    // purchases so far.
    int gained() { return state()["playerInfo"]["gl"].asInt() - gold; }
    std::string ask(RequestId request) { return writeJson(client.ask(request)); }
};

} // namespace

TEST(PracticeStore, PaysAReceiptOnceAndToItsBuyer) {
    Customer zhang;
    // Neither unknown names nor such as would lead elsewhere as a path or end early as a string
    // may yield a receipt.
    for (const char* product : {"", "gold_99", "month%00", "../players"})
        EXPECT_EQ(zhang.buy(product), "") << product;
    // Wrong server, wrong player, no player, and nothing at all: each must be refused at the
    // order, before there is a receipt.
    for (const char* buyer : {"player=1001&server=2", "player=1002&server=1", "server=1", ""})
        EXPECT_EQ(zhang.buy("gold_1", buyer), "") << buyer;

    // Both are ordered while he is new. The second is kept back, to be brought after that time is
    // over.
    const std::string receipt = zhang.buy("gold_1"), other = zhang.buy("gold_1");
    EXPECT_EQ(receipt.size(), 32u);
    EXPECT_NE(receipt, other);
    EXPECT_EQ(zhang.bring("", ""), 1);
    EXPECT_EQ(zhang.bring(std::string(32, '0')), 1);
    // A receipt brought by somebody else or for another server is refused without being used up:
    // its buyer still gets his gold for it below.
    EXPECT_EQ(zhang.bring(receipt, "player=1002&server=1"), 1);
    EXPECT_EQ(zhang.bring(receipt, "player=1001&server=2"), 1);
    EXPECT_EQ(zhang.gained(), 0) << "an order alone brings nothing";

    EXPECT_EQ(zhang.bring(receipt), 0);
    // gold_1 brings 50, and a newcomer gets 25 on top. "rg" counts all 75, while "goldGiven" keeps
    // the 25 that he didn't buy.
    EXPECT_EQ(zhang.gained(), 75) << "he is new here";
    EXPECT_EQ(zhang.state()["playerInfo"]["rg"], 75);
    EXPECT_EQ(zhang.state()["goldGiven"], 25);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(zhang.bring(receipt), 1);
    EXPECT_EQ(zhang.gained(), 75);

    // Who bought as a newcomer gets what he saw, however late it comes.
    zhang.server.jump(double(store::kNewcomerSeconds + 60));
    // The order fixes the amount, not the day on which the receipt comes: this one still brings
    // 75, which makes 150. The next is ordered too late for the extra gold and brings 50, which
    // makes 200.
    EXPECT_EQ(zhang.bring(other), 0);
    EXPECT_EQ(zhang.gained(), 150);
    EXPECT_EQ(zhang.bring(zhang.buy("gold_1")), 0);
    EXPECT_EQ(zhang.gained(), 200);
}

// The answer to a purchase can get lost with the device that has bought.
TEST(PracticeStore, KnowsAnOrderByTheNameThatTheDeviceGaveIt) {
    Customer zhang;
    // As long as the receipts that the store makes up itself. A device that chose the name before
    // it ordered can bring it even if the answer never came.
    const std::string name(32, 'a');
    EXPECT_EQ(zhang.bring(name), 1) << "the store hasn't heard of it";
    EXPECT_EQ(zhang.buy("gold_1", "player=1001&server=1&order=" + name), name);
    EXPECT_EQ(zhang.bring(name), 0);
    // A name chosen by the device is paid once, like any other receipt.
    EXPECT_EQ(zhang.bring(name), 1);
    EXPECT_EQ(zhang.gained(), 75);
}

TEST(PracticeStore, TellsTheBuyerBeforeHisGoldGrows) {
    Customer zhang;
    zhang.server.setup([](Json::Value& setup) { setup["channels"][1]["about"] = "Bag of gold_4.99"; });
    std::vector<ReplyId> order;
    // Player messages are sent for other reasons, too. Those that carry "rg" tell of the gold he
    // has bought, and they alone are noted beside the payment.
    zhang.client.listener = [&](ReplyId message, const Json::Value& msg) {
        if (message == messages.paid || (message == messages.player && msg[0].isMember("rg")))
            order.push_back(message);
    };
    zhang.bring(zhang.buy("gold_2"));
    ASSERT_TRUE(zhang.client.hears(messages.player));
    // Comparing the whole list also rules out that either message comes twice.
    EXPECT_EQ(order, (std::vector<ReplyId>{messages.paid, messages.player}));
    const Json::Value told = zhang.client.pushed[messages.paid];
    EXPECT_EQ(told[0], 0);
    EXPECT_EQ(told[2], 390);
    EXPECT_EQ(told[4], 4.99);
}

TEST(PracticeStore, TellsWhoWasAwayWhenHeIsBackInHisCastle) {
    Customer zhang;
    const std::string receipt = zhang.buy("gold_1");
    zhang.client.leave();
    PracticeClient(zhang.server).play("Guan"); // until the server knows that he has gone
    // The gold is his at once, though he is away; what has to wait is the message about it.
    EXPECT_EQ(zhang.bring(receipt), 0);
    EXPECT_EQ(zhang.gained(), 75);

    int heard = 0;
    zhang.client.listener = [&](ReplyId message, const Json::Value&) { heard += message == messages.paid; };
    ASSERT_EQ(zhang.client.enter(zhang.client.account(
                  "accountLogin", "username=" + zhang.account["username"].asString() +
                                      "&password=" + zhang.account["password"].asString())),
              0);
    zhang.client.ask(messages.findRole);
    zhang.client.ask(messages.player);
    EXPECT_EQ(heard, 0) << "nobody could read it yet";
    // Asking for his target is what shows that he is back in his castle. The second request must
    // not bring the message again, so the count stays at 1.
    for (int i = 0; i < 2; ++i) zhang.client.ask(messages.target);
    zhang.client.ask(messages.hour);
    EXPECT_EQ(heard, 1);
}

TEST(PracticeStore, RefusesOrSaysNothingAndTakesNothing) {
    Customer zhang;
    for (const char* answer : {"refuses", "silent"}) {
        zhang.server.setup([=](Json::Value& setup) { setup["store"]["answer"] = answer; });
        EXPECT_EQ(zhang.buy("gold_1"), "");
        zhang.client.ask(messages.hour);
        // A refusal is told with status 1. Silence leaves nothing under this message, not even the
        // refusal from the round before, and an element of null is null again.
        EXPECT_EQ(zhang.client.pushed[messages.paid][0], answer == std::string("silent") ? Json::Value() : 1);
    }
    EXPECT_EQ(zhang.gained(), 0);
}

// Nobody pays for it. What a lord buys in all goes with his level, as the shop says, and nothing is taken or
// promised before.
TEST(PracticeStore, SellsALordWhatSuitsHisCastle) {
    PracticeLord zhang;
    // Gives the player a level and a sum already bought, tries to buy, and returns the words of
    // the refusal, or "" if it was sold. A receipt and a refusal must exclude each other.
    const auto answerTo = [&](const std::string& product, int level, int bought) {
        zhang.edit([&](Json::Value& player) {
            player["castle"]["bl"][0]["lv"] = level;
            player["playerInfo"]["rg"] = bought;
        });
        // Otherwise the refusal of an earlier call could be taken for the answer to this one.
        zhang.client.pushed = {};
        zhang.client.get(zhang.server.url("/store/purchase"), "product=" + product + "&player=1001&server=1");
        const bool isSold = !zhang.client.json()["receipt"].isNull();
        zhang.client.ask(messages.hour);
        const std::string words = zhang.client.pushed[messages.paid][5].asString();
        EXPECT_EQ(isSold, words.empty()) << product << level;
        return words;
    };
    const auto from = [](int level) { return "from level " + std::to_string(level) + " on"; };
    zhang.client.get(zhang.server.url("/pay/channel/ad/1"));
    const Json::Value offers = zhang.client.json();
    ASSERT_EQ(offers.size(), 7u);
    for (const Json::Value& offer : offers) {
        const std::string product = offer["linkid"].asString(), tips = offer["tips"].asString();
        // Finds the level in the shop's own text by trying 1, 2, 3 and so on. The closing " on" in
        // the pattern keeps "from level 2 on" from matching "from level 21 on". Without any such
        // words the search ends at 100.
        int level = 1;
        while (level < 100 && tips.find(from(level)) == std::string::npos) ++level;
        EXPECT_EQ(answerTo(product, level, 0), "") << product << tips;
        const std::string refusal =
            "Your level decides how much gold you can take in all: this " + from(level) + ".";
        // One level lower must be refused with the same number that the shop shows, so text and
        // rule can't drift apart.
        EXPECT_EQ(answerTo(product, level - 1, 0), refusal);
    }
    EXPECT_EQ(answerTo(store::kCard, 20, 1),
              "Your level decides how much gold you can take in all: this from level 21 on.");
    // He has 1 in "rg" as before, but now all of it was given: 1 - 1 leaves 0 bought, and level 20
    // is enough again.
    zhang.edit([](Json::Value& player) { player["goldGiven"] = 1; });
    EXPECT_EQ(answerTo(store::kCard, 20, 1), "") << "what he was given doesn't count";
}

TEST(PracticeStore, CardBringsGoldOnThirtyDaysAndNoneIsLost) {
    Customer zhang;
    EXPECT_EQ(zhang.ask(messages.card), "[1,0]");
    EXPECT_EQ(zhang.ask(messages.claimCard), "[1]");
    zhang.bring(zhang.buy(store::kCard));
    const int atOnce = zhang.gained();
    EXPECT_GT(atOnce, 0);

    // left and collected mirror what the server should count. left goes down with each claim, not
    // with each day that passes.
    int left = store::kCardDays, collected = 0;
    bool isRenewed = false;
    while (left) {
        ASSERT_EQ(zhang.ask(messages.card), "[0," + std::to_string(left) + "]");
        EXPECT_EQ(zhang.ask(messages.claimCard), "[0]");
        EXPECT_EQ(zhang.ask(messages.claimCard), "[1]") << "once a day";
        // The card's first payment counts twice once it is renewed. On the third claim before that
        // he has atOnce + 3 * kCardGold. collected grows within this expression, so it must stand
        // here just once.
        EXPECT_EQ(zhang.gained(), atOnce * (1 + isRenewed) + ++collected * store::kCardGold);
        --left;
        // No days left comes first, because 0 would also pass as few.
        const int status = !left ? store::Buy : left <= store::kFewCardDays ? store::Renew : store::Claimed;
        EXPECT_EQ(zhang.ask(messages.card), "[" + std::to_string(status) + "," + std::to_string(left) + "]");
        if (status == store::Renew && !isRenewed) { // today's gold isn't paid again, and no day is lost
            isRenewed = true;
            zhang.bring(zhang.buy(store::kCard));
            // The new days are added to those that remain; replacing them would cost him the rest
            // of the old card.
            left += store::kCardDays;
            EXPECT_EQ(zhang.ask(messages.card), "[3," + std::to_string(left) + "]");
        }
        zhang.server.jump(15 * kHour); // from noon to an hour that belongs to the same day, summer or winter
        EXPECT_EQ(zhang.ask(messages.claimCard), "[1]");
        // 15 and 9 hours make a whole day, back to noon. After the second claim three more days go
        // by without one, and left must still be the same.
        zhang.server.jump(9 * kHour + (collected == 2 ? 3 * kDay : 0)); // once he stays away for a while
        // hears() comes after the test of left, as an empty card has nothing to announce.
        ASSERT_TRUE(!left || zhang.client.hears(messages.card)) << "his castle marks what waits";
    }
    // Both cards are collected to the last day, in spite of the renewal and the days he stayed
    // away.
    EXPECT_EQ(collected, 2 * store::kCardDays);
}
