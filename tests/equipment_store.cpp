// The store house, played by taps: what lies there, and what is sold, collected and added.
#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/Screens.h"
#include "rules/Messages.h"
#include "rules/ModelEquipmentDefine.h"
#include "tests/models.h"
#include "tests/players/gear_owner.h"

using namespace engine;

namespace {

// Pieces are numbered upwards from here in the order in which they are listed: with {34}, {20, 3},
// {8, 2}, {1}, the number kFirst + 3 belongs to {1}. Changing the order of a list therefore
// changes which piece a test touches.
constexpr int kFirst = GearOwner::kFirstId;
// Goes into the third place of a Piece and gives it a deadline, so that it waits to be collected
// and can't be sold yet. Once it is collected its "ddl" is 0.
constexpr int kSoon = 7200;

// Nobody wears anything here: the whole list goes to the store, so count() changes only with what
// the store does.
class Keeper : public GearOwner {
public:
    explicit Keeper(const std::vector<Piece>& stored, Size shape = kShapes[0])
        : GearOwner({}, stored, shape) {
        // The purse starts empty, so silver() is the sum of all sales so far and can be compared
        // with a plain number.
        own("playerInfo", "sl", 0);
        open(hooks::EnhanceView::switchViewStore);
    }
    // Rests first, so that an answer still under way can't rebuild the list between finding the
    // piece and tapping it. The frame afterwards lets the choice take effect before a button is
    // pressed.
    void choose(int item) {
        rest();
        EXPECT_TRUE(host.stage.tap(host.stage.find(item))) << item;
        host.stage.frame();
    }
    int silver() const { return has("playerInfo", "sl").asInt(); }
};

} // namespace

// Plain pieces go at once, others after a question, precious ones when he writes that he means it.
TEST(EquipmentStore, asksBeforeItSellsWhatIsWorthSomething) {
    for (const Size shape : kShapes) {
        // Ordered from precious to plain: the first has to be confirmed in writing, the third with
        // a question, the last not at all. The second is left alone and must remain at the end.
        Keeper player({{34}, {20, 3}, {8, 2}, {1}}, shape);
        player.look("store");
        player.choose(kFirst + 3);
        player.press("Common_sell");
        // Nothing was confirmed in between: a plain piece is sold by the first press.
        EXPECT_TRUE(player.reads("+61"));
        player.save("store_sold");
        EXPECT_EQ(player.silver(), 61);

        player.choose(kFirst + 2);
        player.press("Common_sell");
        using Smith = ModelEquipmentDefine;
        // The vest is at level 2, so one step of strengthening has been paid. The question has to
        // name what that step gives back, which is taken from the rules so that the test follows a
        // change of prices.
        const int spent = Smith::getDegradeObtain(Smith::getPrice(1, Smith::ARMOR_TYPE, 1));
        EXPECT_TRUE(player.reads(text("TarroShare_ReducedTo1Sell", "Lamellar Vest", spent)));
        player.save("store_sale");
        player.press("Common_Cancle");
        EXPECT_EQ(player.silver(), 61);
        // The piece is still chosen after the refusal, so it can be sold without another tap on
        // it.
        player.press("Common_sell");
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.reads("+300"));

        player.choose(kFirst);
        // Only the second answer sells. The check at the top of each round shows that the piece
        // was still there, which in the second round means that "n" has sold nothing.
        for (const char* answer : {"n", "Y"}) {
            EXPECT_TRUE(player.item(kFirst)) << answer;
            player.press("Common_sell");
            EXPECT_TRUE(player.reads(text("StoreHouseView_SellTips", "Phoenix Mantle")));
            // The field has to be tapped before anything can be typed into it. The same point must
            // hit it in every shape of the screen.
            player.tapAt({530, 300});
            player.host.stage.type(answer);
            player.save("store_precious");
            player.press("Common_Comfirm");
            player.rest();
        }
        EXPECT_FALSE(player.item(kFirst));
        // Three of four are sold; {20, 3} is the one that stays.
        EXPECT_EQ(player.count(), 1);
    }
}

TEST(EquipmentStore, sellsNothingElseThanItNamed) {
    Keeper player({Piece{20}, Piece{21}});
    player.choose(kFirst);
    player.press("Common_sell");
    // The piece vanishes while the question about it is open, and the second one moves up to the
    // front of the list.
    player.server.edit([](Json::Value& document) { // somebody was faster
        Json::Value gone;
        (*document["players"].begin())["equip"]["el"].removeIndex(0, &gone);
    });
    // The answer may only come once the client knows about the loss. Otherwise this would test an
    // outdated list instead of a question whose piece is gone.
    EXPECT_TRUE(
        player.patiently([&] { return !gameWorld()->getModelEquipment()->isEquipmentExist(kFirst); }));
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("TipMgr_equipment_sell_resp21"));
    // The second piece is still there: the confirmation wasn't passed on to whatever now stands
    // first.
    EXPECT_EQ(player.count(), 1);
}

TEST(EquipmentStore, sellsAllThatIsPlain) {
    // Only the first three are plain. {8, 2} has been strengthened, and the last two are worth a
    // question, so three of six must remain.
    Keeper player({{1}, {2}, {8}, {8, 2}, {20}, {5001}}, kShapes[1]);
    player.choose(kFirst);
    EXPECT_FALSE(player.host.stage.sees(text("storeHouseView_batchSell"))); // for experienced players
    // With these buildings the button for selling everything plain appears, which was missing a
    // moment ago.
    player.own("castle", "bl",
               json::parse(R"([{"rid": 0, "lv": 20}, {"rid": 2, "lv": 1}, {"rid": 6, "lv": 1}])"));
    player.rest();
    player.choose(kFirst + 5);
    player.look("store_banner");
    player.press("Common_sell");
    // The banner has a question of its own, without an amount, although it was never strengthened.
    // It is refused here, so the banner still counts at the end.
    EXPECT_TRUE(player.reads(text("TarroShare_ConfirmSell", "War Banner")));
    player.press("Common_Cancle");
    player.choose(kFirst);
    player.look("store_plain");
    player.press("storeHouseView_batchSell");
    // The question names the number of pieces and the sum: {1}, {2} and {8} for 422 together. The
    // message after the sale has to name the same sum.
    EXPECT_TRUE(player.reads(text("storeHouseView_batchSellInfo", 3, 422)));
    player.save("store_plain_sale");
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.reads(text("TarroShare_SellGet", 422)));
    EXPECT_EQ(player.count(), 3);
}

TEST(EquipmentStore, collectsWhatWaitsWhenThereIsRoom) {
    Keeper player({{1}, {2}, {8, 1, kSoon}}, kShapes[2]);
    // Two places, both taken by {1} and {2}. The third piece waits outside them, so it can be seen
    // but not collected.
    player.own("equip", "stc", 2);
    // Exactly the price of one place. The purchase below uses it up, and the next one has to fail
    // for want of gold.
    player.fill("gl", 5);
    player.choose(kFirst + 2);
    player.look("store_waiting");
    player.press("Common_draw");
    EXPECT_TRUE(player.sees("StoreHouseView_WareHouseIsFull"));

    player.press("storeHouseView_buyLocation");
    EXPECT_TRUE(player.reads(text("TarroShare_ExtendedPosition", 5)));
    player.save("store_place");
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("StoreHouseView_BuyPositionSuccess"));
    player.press("Common_draw");
    EXPECT_TRUE(player.sees("StoreHouseView_ReceiveSuccess"));
    // Without a deadline the piece belongs to the store for good.
    EXPECT_EQ(player.item(kFirst + 2)["ddl"], 0);
    player.pass(3);
    player.look("store_collected");

    player.press("storeHouseView_buyLocation");
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("Common_GoldNotEnough"));
}

// Tap after tap with the answers in between: what moves up under the finger stays.
TEST(EquipmentStore, anImpatientFingerSellsAndCollectsOnePiece) {
    Keeper player({{1}, {2}, {3}, {8, 1, kSoon}, {9, 1, kSoon}});
    player.choose(kFirst);
    // The point is worked out once, before the first sale. The taps go on hitting the same spot
    // while the list below changes, and as the pieces are plain, each tap that got through would
    // sell another one.
    player.hammer(player.host.stage.find(text("Common_sell"))->getWorldBox().centre());
    player.rest();
    EXPECT_EQ(player.count(), 4);

    player.choose(kFirst + 3);
    // The parent is taken because the text alone is narrower than its button; the tap goes 4 units
    // inside the left edge.
    const Rect collect = player.host.stage.find(text("Common_draw"))->getParent()->getWorldBox();
    player.hammer({collect.left() + 4, collect.centre().y}); // where "Sell" will stand
    player.rest();
    // Still four: collecting removes nothing, so a smaller number would mean that one of the taps
    // had sold something.
    EXPECT_EQ(player.count(), 4);
    EXPECT_EQ(player.item(kFirst + 3)["ddl"], 0);
}

TEST(EquipmentStore, saysWhyNothingIsSold) {
    Keeper player({Piece{1}, Piece{2}});
    player.own("castle", "bl",
               json::parse(R"([{"rid": 0, "lv": 20}, {"rid": 2, "lv": 1}, {"rid": 6, "lv": 1}])"));
    // The purse is as full as it may be, so even the price of one plain piece is too much.
    player.fill("sl", 100000000);
    player.choose(kFirst);
    player.press("Common_sell");
    EXPECT_TRUE(player.sees("TarroShare_UpperLimitNotEnough"));
    player.pass(3);
    player.choose(kFirst + 1);
    player.press("storeHouseView_batchSell");
    // A single piece is refused at the first press, but the sale of all plain ones only after its
    // question has been confirmed.
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("TarroShare_UpperLimitNotEnough"));
    player.pass(3);

    player.press("storeHouseView_batchSell"); // and another piece comes before he answers
    player.server.edit([](Json::Value& document) {
        Json::Value& items = (*document["players"].begin())["equip"]["el"];
        // A copy of a plain piece under the next free number. It would join the sale and raise the
        // sum above the one he was asked about.
        Json::Value another = items[0];
        another["id"] = kFirst + 2;
        items.append(another);
    });
    EXPECT_TRUE(
        player.patiently([] { return gameWorld()->getModelEquipment()->isEquipmentExist(kFirst + 2); }));
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("Common_PriceChanged"));
}

TEST(EquipmentStore, growsToFiftyPlaces) {
    Keeper player({Piece{1}});
    // Sixteen places fill four rows of four, so the seventeenth begins the fifth row, and the view
    // has to scroll to show it.
    player.own("equip", "stc", 16);
    player.fill("gl", 100);
    EXPECT_TRUE(player.reads("16"));
    player.press("storeHouseView_buyLocation");
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("StoreHouseView_BuyPositionSuccess"));
    player.rest();
    EXPECT_FALSE(player.host.stage.find(kFirst)); // the new place is in sight instead, in the fifth row

    player.own("equip", "stc", 50);
    EXPECT_TRUE(player.reads("50"));
    player.press("storeHouseView_buyLocation");
    // At fifty the refusal comes at once, without a question about gold.
    EXPECT_TRUE(player.sees("StoreHouseView_WareHouseMaxNum"));
}

// The server's clock is behind: it still lists what should be gone.
TEST(EquipmentStore, asksOnceWhatBecameOfAnOverduePiece) {
    constexpr char kList[] = R"([{"stc": 5, "el": [{"id": 1, "rid": 2, "lv": 1, "ddl": %d}]}])";
    // No server answers here. The messages are handed in one by one, and the requests are only
    // recorded.
    Host host;
    Requests requests(host);
    gameWorld()->getModelGameInfo();
    host.add(screens::create("StoreHouseView"));
    EXPECT_EQ(requests.get(2), "hour [] gear []");
    // The clock stands at 100, so the deadlines 1 and 2 below are both long over and the countdown
    // shows zero.
    receiveArguments(messages.hour, R"([{"lst": 100}])");
    // Four lists but two different deadlines: the repeated 1 must not cause another request, while
    // 2 is new and asks once more.
    for (const int deadline : {1, 1, 1, 2}) {
        receiveArguments(messages.gear, formatString(kList, deadline));
        host.stage.step(0.1f);
        EXPECT_TRUE(host.stage.sees("00:00:00"));
    }
    // Marks the end. If the view had asked too often, this request would not be the third one.
    SFGameSimulator::shared()->sendActionRequest(RequestId(1234));
    EXPECT_EQ(requests.get(3), "gear [] gear [] 1234 []"); // once for each deadline
}
