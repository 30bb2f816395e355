// The market, played by taps: goods are bought, used and run out, and nothing is paid twice.
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "rules/Messages.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Each number is both the tag of the button in the good's row and its key in the server's record.
// Some tests write the key out, as in "5101", and have to change along with these.
enum Goods { kBanner = 5001, kWine = 5003, kPlough = 5101, kChest = 5201 };
// Places in the column of shelves, counted from the top. The banner and the wine lie on shelf 0,
// which is open at first and therefore has no name here.
constexpr int kFields = 1, kChests = 2, kGear = 3;

// A player with gold, in his castle.
class Buyer : public Player {
public:
    explicit Buyer(int gold, Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
        fill("gl", gold);
    }

    // Until all that he has done is answered, and what that has led to. Answers come in their order.
    void settle() {
        // The request for the player is a marker: once it is answered, so is whatever was sent
        // before it. An answer may cause a further request, which stands behind the first marker
        // but ahead of the second, hence two rounds.
        for (int i = 0; i < 2; ++i) {
            SFGameSimulator::shared()->sendActionRequest(messages.player);
            EXPECT_TRUE(host.stage.until([this] { return !isBusy(); }));
        }
    }
    // Hides the player's own press, so that a test finds the answers in place as soon as the call
    // returns.
    void press(const char* key) {
        Player::press(key);
        settle();
    }
    // Shelves lie 134 apart, from the top down: shelf 0 is tapped at 490, kFields at 356, kChests
    // at 222 and kGear at 88.
    void choose(int kind) {
        tapAt({120, 490 - 134 * float(kind)});
        settle();
    }
    void openMarket() {
        tapNamed("shop");
        settle();
    }
    void openEffects() {
        constexpr int kEffects = 23; // the button of the castle's upper bar
        rest();
        host.stage.tap(host.stage.find(kEffects));
        settle();
    }

    // Null if the shelf in view has no such row; tests use this to see that a good has gone. Look
    // it up again after a purchase, as the list may have changed.
    Node* order(int item) { return host.stage.find(item); } // the button in its row
    // Opens the question and leaves it open, for tests that want to read it or turn it down. If
    // the row is not there, the assertion ends this helper but not its caller.
    void ask(int item) {
        rest();
        ASSERT_TRUE(order(item)) << item;
        host.stage.tap(order(item));
        rest();
    }
    void confirm() { press("Common_Comfirm"); }
    // Buys on the market's own page and uses on the page of his goods, since the rows there carry
    // the same tags.
    void orderIt(int item) {
        ask(item);
        confirm();
    }
    // Read from the client's table, so the sums below hold when a price is changed.
    int priceOf(int item) const {
        return gameWorld()->getModelEquipment()->getEquipmentRaw(item).getBuyPrice();
    }
    // A good that isn't in the record gives a null value, which counts as 0. Used up and never
    // owned look the same.
    int owns(int item) const { return has("goods", std::to_string(item).c_str()).asInt(); }
};

} // namespace

TEST(ShopMarket, showsAllThatIsForSale) {
    for (const Size shape : kShapes) {
        Buyer player(5000, shape);
        // Gives the page of owned goods something to show on the shelf of the fields, while the
        // gear shelf before it is pictured empty.
        player.own("goods", "5101", 3);
        SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true); // nothing lies below
        ActiveOption::openOver("SuperMaketPage");
        player.look("market");
        player.choose(kChests);
        player.look("market_chests");
        player.choose(kGear);
        player.look("market_gear");
        player.press("Myproduct_Tab");
        player.look("market_none_owned");
        player.choose(kFields);
        player.look("market_owned");
        player.press("storeHouseView_titleName");
        player.look("market_store_house");
        // One step back from the store house leaves the market altogether, not just this page.
        player.host.stage.back();
        player.rest();
        EXPECT_FALSE(player.host.stage.sees(text("SuperMarket_Tab")));
    }
}

// One of each kind: bought, used, seen at work, and over.
TEST(ShopMarket, sellsWhatWorksForAWhile) {
    Buyer player(100, kShapes[2]);
    player.openMarket();
    player.orderIt(kWine);
    player.save("market_bought");
    player.choose(kFields);
    player.orderIt(kPlough);
    player.choose(kChests);
    player.orderIt(kChest);
    // The sum is exact, so a good that was paid twice would show.
    EXPECT_EQ(player.purse("gl"),
              100 - player.priceOf(kWine) - player.priceOf(kPlough) - player.priceOf(kChest));

    // From here on the same calls use what they bought before.
    player.press("Myproduct_Tab");
    player.orderIt(kWine);
    EXPECT_TRUE(player.sees("Myproduct_ApplySuccess"));
    EXPECT_TRUE(player.sees("MyBuffListView_NullTips")) << "it was the only one";
    player.choose(kFields);
    player.orderIt(kPlough);
    player.choose(kChests);
    // Noted just before the chest is opened, so that the gain can come from nothing else he did
    // earlier.
    const int silver = player.purse("sl");
    player.orderIt(kChest);
    player.pass(3);
    player.save("market_chest_opened");
    player.host.stage.back(); // he has seen what was in it
    EXPECT_GT(player.purse("sl"), silver);
    for (const int item : {kWine, kPlough, kChest}) EXPECT_EQ(player.owns(item), 0) << item;

    player.host.stage.back();
    player.save("market_badge");
    player.openEffects();
    player.save("market_effects");
    EXPECT_TRUE(player.reads("Rice Wine"));
    EXPECT_TRUE(player.reads("Iron Plough"));
    // An hour ends the wine but not the plough; the day added after it ends the plough as well.
    // The client learns of the new time a little later, so the wine's end is waited for.
    player.server.jump(3600);
    EXPECT_TRUE(player.patiently([&] { return !player.host.stage.sees("Rice Wine"); }));
    EXPECT_TRUE(player.reads("Iron Plough"));
    player.server.jump(86400);
    EXPECT_TRUE(player.sees("MyBuffListView_NullTips"));
    player.save("market_no_effects");
    player.press("MyBuffListView_Go_Shop");
    EXPECT_TRUE(player.order(kBanner));
    // The market was opened from the list of effects and lies above it, so going back shows the
    // list again.
    player.host.stage.back();
    player.rest();
    EXPECT_TRUE(player.sees("MyBuffListView_NullTips"));
}

// What he has just bought works with one more tap, and a piece that nobody can wear yet says so before.
TEST(ShopMarket, leadsFromAPurchaseToItsUse) {
    constexpr int kTally = 6; // he wears none
    Buyer player(500);
    player.openMarket();
    player.orderIt(kWine);
    player.save("market_use_now");
    player.press("SuperMarket_UseNow");
    EXPECT_TRUE(player.sees("Myproduct_ApplySuccess"));
    EXPECT_EQ(player.owns(kWine), 0);
    player.press("SuperMarket_Tab");
    player.choose(kGear);
    // The first look is the counterpart of the second: as long as he owns no such piece, the
    // question must not warn him.
    player.ask(kTally);
    constexpr char kNotWanted[] = "Your store house holds one as good for ";
    EXPECT_FALSE(player.host.stage.sees(kNotWanted));
    player.confirm();
    player.save("market_wear_now");
    player.ask(kTally);
    EXPECT_TRUE(player.reads(kNotWanted)) << "one lies there for his only hero";
    player.save("market_not_wanted");
    // Drops the second order. The offer to wear the first piece must have outlived that question,
    // as the next press needs it.
    player.host.stage.back();
    player.press("SuperMarket_WearNow");
    EXPECT_TRUE(player.sees("ArmyEquipmentView_BtnEnhance"));
    // A hero's list holds the numbers of single pieces, so each is looked up for its kind before
    // it is compared. Only the first hero is examined; he has no other.
    const auto isWorn = [] {
        const auto& heroes = gameWorld()->getModelGeneral()->getActiveList();
        return std::ranges::any_of(heroes.begin()->getEquip(), [](int piece) {
            return gameWorld()->getModelEquipment()->getEquipment(piece).getRid() == kTally;
        });
    };
    EXPECT_TRUE(player.patiently(isWorn));
}

TEST(ShopMarket, saysWhichWasTheLastOne) {
    constexpr int kSword = 1;
    Buyer player(300);
    player.server.edit([](Json::Value& document) {
        Json::Value& zhao = *document["players"].begin();
        // Three of five are gone, so two remain: the first order must not speak of the last one,
        // the second must. The sword's stock is set to 2 for the same two steps.
        for (int i = 0; i < 3; ++i) zhao["soldToday"].append(kChest); // of five a day
        zhao["shop"]["nl"][0] = 2;
    });
    player.openMarket();
    player.choose(kChests);
    for (const bool isLast : {false, true}) {
        player.orderIt(kChest);
        EXPECT_EQ(player.host.stage.sees(text("SuperMarket_LastOne")), isLast);
        // A chest that is sold out loses its row. The sword below keeps its row, with a button
        // that is disabled.
        EXPECT_EQ(player.order(kChest) == nullptr, isLast);
    }
    player.choose(kGear); // stays on its shelf, and the row says so
    for (const bool isLast : {false, true}) {
        player.orderIt(kSword);
        // Whether a button is enabled is known to the menu item, not to the plain node that the
        // lookup returns. The row has to be there, as the result of the cast is used at once.
        EXPECT_EQ(dynamic_cast<MenuItem*>(player.order(kSword))->isEnabled(), !isLast);
    }
    player.save("market_sold_out");
}

TEST(ShopMarket, asksBeforeOneTakesThePlaceOfAnother) {
    // He needs no gold, for both goods are his already.
    Buyer player(0);
    for (const char* item : {"5001", "5003"}) player.own("goods", item, 1);
    player.openMarket();
    player.press("Myproduct_Tab");
    player.orderIt(kWine);
    player.orderIt(kBanner);
    player.save("market_replace");
    // Ordering the banner has confirmed its use and led to a second question, as the wine is still
    // at work. Going back refuses that one, and the banner must not be used up.
    player.host.stage.back();
    EXPECT_EQ(player.owns(kBanner), 1);
    player.orderIt(kBanner);
    // The second confirmation, after the one in the order itself. Now the banner is spent and the
    // wine's effect gone.
    player.confirm();
    EXPECT_EQ(player.owns(kBanner), 0);
    player.host.stage.back();
    player.openEffects();
    EXPECT_TRUE(player.reads("War Banner"));
    EXPECT_FALSE(player.host.stage.sees("Rice Wine"));
}

TEST(ShopMarket, leadsToGoldOnlyWhoLacksIt) {
    Buyer player(1);
    ServerConfigInfo::loginInfo.load(json::parse(R"({"guest": "0"})")); // gold is for registered players
    player.openMarket();
    player.orderIt(kBanner);
    EXPECT_TRUE(player.sees("Common_GoldNotEnough"));
    EXPECT_TRUE(player.reads("0.99"));
    player.pass(1);
    player.save("market_gold_shop");
    player.host.stage.tap(player.heapOf("0.99"));
    EXPECT_TRUE(player.reads("you receive"));
    player.confirm();
    // The order that failed is not kept while he buys gold; he has to place it again.
    player.orderIt(kBanner);
    EXPECT_EQ(player.owns(kBanner), 1);

    // Puts a refusal into the server's mouth that has nothing to do with gold. It must be told in
    // its own words, and even three seconds later no gold may be on offer.
    player.server.answer(messages.buyGood, json::parse("[3]"));
    player.orderIt(kBanner);
    EXPECT_TRUE(player.sees("Common_IllegalOperate"));
    player.pass(3);
    EXPECT_FALSE(player.host.stage.sees("0.99"));
}

TEST(ShopMarket, sellsGearWhileThereIsRoom) {
    constexpr int kSword = 1, kCoat = 2;
    Buyer player(100);
    const int pieces = int(player.has("equip", "el").size());
    // Room for exactly one more piece: the sword fills it and the coat finds none.
    player.own("equip", "stc", pieces + 1);
    player.openMarket();
    player.choose(kGear);
    player.orderIt(kSword);
    EXPECT_TRUE(player.reads("Your store house now holds Iron Sword"));
    player.server.jump(86400); // the merchant has rested
    player.rest();
    player.orderIt(kCoat);
    EXPECT_TRUE(player.sees("ShopView_WarehouseFull"));
    player.save("market_full");
    // The refused coat has cost nothing and brought nothing: one sword paid, one piece more.
    EXPECT_EQ(player.purse("gl"), 100 - player.priceOf(kSword));
    EXPECT_EQ(int(player.has("equip", "el").size()), pieces + 1);
    player.host.stage.back();
    // The same order with a different refusal set by hand, which must bring a different message.
    player.server.answer(messages.buyGear, json::parse("[5]"));
    player.orderIt(kCoat);
    EXPECT_TRUE(player.sees("TipMgr_Shop_buy_resp51"));
}

TEST(ShopMarket, takesAnImpatientFingerForOne) {
    Buyer player(100);
    player.own("goods", "5101", 5);
    player.openMarket();
    // The place of the second button is looked up after the first has been hammered, so the
    // question must have survived the extra taps. Taps that come after it has closed fall on
    // whatever lies beneath.
    const auto hammer = [&](int item) {
        const Point place = player.order(item)->getWorldBox().centre();
        player.hammer(place);
        player.hammer(player.host.stage.find(text("Common_Comfirm"))->getWorldBox().centre());
        player.settle();
    };
    hammer(kBanner);
    EXPECT_EQ(player.purse("gl"), 100 - player.priceOf(kBanner));
    EXPECT_EQ(player.owns(kBanner), 1);
    player.press("Myproduct_Tab");
    player.choose(kFields);
    hammer(kPlough);
    // Five less one: the taps to use something count as a single order, just like those to buy.
    EXPECT_EQ(player.owns(kPlough), 4);
}

// However long he waits and taps: what he has ordered is still on its way.
TEST(ShopMarket, sellsOnceWhenTheServerIsSlow) {
    Buyer player(200);
    player.openMarket();
    player.choose(kChests);
    player.ask(kChest);
    // Both places are noted while the question is open. Afterwards the row is tapped by its
    // position, so nothing has to be looked up while the server hangs.
    const Point place = player.order(kChest)->getWorldBox().centre();
    const Point confirm = player.host.stage.find(text("Common_Comfirm"))->getWorldBox().centre();
    player.server.fail("game", practice::Fault::Hanging);
    player.host.stage.press(confirm); // a tap would wait for an answer
    player.host.stage.release(confirm);
    bool isTold = false;
    // Taps the row twice a second, 50 times in 25 seconds, and expects neither a new question nor
    // a complaint. The notice of the slow server may come and go, so it is enough to have seen it
    // once.
    const auto insist = [&](float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.5f) {
            player.host.stage.press(place);
            player.host.stage.release(place);
            player.pass(0.5f);
            EXPECT_FALSE(player.host.stage.sees(text("Common_Comfirm")));
            EXPECT_EQ(player.complaint(), "");
            isTold |= player.host.stage.sees(text("LoadingMgr_ServerIsSlow"));
        }
    };
    insist(25);
    EXPECT_TRUE(isTold);
    player.server.fail("game", practice::Fault::None);
    EXPECT_TRUE(player.patiently([&] { return !player.isBusy(); }));
    player.settle();
    EXPECT_EQ(player.complaint(), "");
    // The order that hung is carried out after all, and once: one price paid, one chest received.
    EXPECT_EQ(player.purse("gl"), 200 - player.priceOf(kChest));
    EXPECT_EQ(player.owns(kChest), 1);
}

TEST(ShopMarket, goesOnWithoutAnAnswer) {
    Buyer player(100);
    // For the second round, which uses banners instead of buying them.
    player.own("goods", "5001", 2);
    player.openMarket();
    for (const RequestId request : std::initializer_list<RequestId>{messages.buyGood, messages.useGood}) {
        // Just this kind of request is left unanswered. The markers that settle() sends still come
        // back, so the order returns while its outcome is open.
        player.server.fail(request, practice::Fault::Hanging);
        player.orderIt(kBanner);
        player.pass(1);
        EXPECT_TRUE(player.host.stage.sees(text("SuperMarket_Wait")));
        player.pass(3); // and reads it
        // The notice has gone by now. Another tap must bring it back instead of a new question.
        player.host.stage.tap(player.order(kBanner));
        EXPECT_FALSE(player.host.stage.sees(text("Common_Comfirm"))) << "one is on its way";
        EXPECT_TRUE(player.host.stage.sees(text("SuperMarket_Wait")));
        EXPECT_TRUE(player.patiently([&] { return player.complaint() == "LoadingMgr_ObtainDataFail"; }));
        // The complaint has released the row. With the server answering again, the same order must
        // go through.
        player.server.fail(request, practice::Fault::None);
        player.rest();
        player.orderIt(kBanner);
        // Leads to his own goods, where the next round's order means use.
        player.press("Myproduct_Tab");
    }
    player.host.stage.back();
    player.rest();
    EXPECT_FALSE(player.host.stage.sees(text("Myproduct_Tab")));
}
