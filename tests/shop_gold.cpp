// Gold for money, played by taps: the gold shop and the monthly card, with a store that confirms, refuses,
// says nothing, or comes late and twice.
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/PlatFormBase.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/shop/Purchase.h"
#include "engine/system/files.h"
#include "rules/Messages.h"
#include "rules/StoreRules.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;
using practice::Fault;

namespace {

constexpr int kAtOnce = 100;                        // gold that the card brings
constexpr Point kUpper{480, 406}, kLower{480, 306}; // the fields of the account window

// Somebody in his castle who has no gold left.
class Buyer : public Player {
public:
    explicit Buyer(Size shape = kShapes[0], bool isGuest = false) : Player(shape) {
        start();
        play("Zhao");
        own("activities", "thanked", true); // the gift for the first recharge would come besides
        fill("gl", 0);
        if (!isGuest) haveAccount();
    }
    void haveAccount() { ServerConfigInfo::loginInfo.load(json::parse(R"({"guest": "0"})")); }
    void setStore(const char* answer, double lateSeconds = 0) {
        server.setup([=](Json::Value& setup) {
            setup["store"]["answer"] = answer;
            setup["store"]["lateSeconds"] = lateSeconds;
        });
    }
    void openShop(const char* price = "99.99") {
        SFGameSimulator::sendLocal(LocalMessage::OpenGoldShop);
        EXPECT_TRUE(reads(price));
        pass(1); // and looks at the prices
    }
    void settle() { // until what the game has asked for unseen is answered, too: answers come in their order
        SFGameSimulator::shared()->sendActionRequest(messages.player);
        rest();
    }
    void waitForOrder(int number) { // until the store has had a say
        EXPECT_TRUE(patiently([=, this] { return server.document()["nextOrder"] == number; }));
    }
    bool gets(int gold) {
        return patiently([=] { return gameWorld()->getModelPlayerInfo()->getGold() == gold; });
    }
};

} // namespace

TEST(GoldShop, bringsBackToWhereTheGoldWasLacking) {
    Buyer player(kShapes[1], true);
    ActiveOption::openTaxView();
    player.press("TaxView_ForcedLevy");
    EXPECT_TRUE(player.sees("RechargeView_NeedBindAccound"));
    player.save("shop_gold_guest");
    player.press("RechargeView_BindingNow");
    player.save("shop_gold_account");
    player.press("AccountViewMgr_BindAccount");
    player.write(kUpper, "zhao.yun");
    player.write(kLower, "spear1");
    player.press("AccountViewMgr_Btn_Bind");
    player.save("shop_gold_bound");
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.reads("0.99")) << "which he has come for";
    player.pass(1);
    player.save("shop_gold");
    player.host.stage.tap(player.heapOf("0.99"));
    EXPECT_TRUE(player.reads("you receive 75 gold"));
    player.save("shop_gold_paid");
    player.press("Common_Comfirm");
    EXPECT_FALSE(player.host.stage.sees("0.99"));
    EXPECT_TRUE(player.gets(75));
    const int silver = player.purse("sl");
    player.press("TaxView_ForcedLevy");
    EXPECT_TRUE(player.patiently([&] { return player.purse("sl") > silver; }));
    player.save("shop_gold_goes_on");
}

// The VIP window's button lies where the largest heaps will be.
TEST(GoldShop, sellsNothingToAFingerThatHasSeenNoPrice) {
    Buyer player;
    player.fill("rg", 100);
    ActiveOption::openOver("Vip_Bag_NewView");
    player.rest();
    const Point recharge = adapterGetScreenCenter() + Point{300, -200};
    for (int i = 0; i < 2; ++i) {
        player.host.stage.tap(recharge);
        player.pass(0.5f);
    }
    EXPECT_TRUE(player.reads("99.99"));
    player.pass(1);
    EXPECT_TRUE(player.server.document()["nextOrder"].isNull());
    player.host.stage.tap(recharge);
    player.waitForOrder(1);
}

// Whatever the store does, he gets what he has paid for, and once.
TEST(GoldShop, losesAndDoublesNothing) {
    Buyer player;
    Stage& stage = player.host.stage;
    player.setStore("refuses");
    player.openShop();
    stage.tap(player.heapOf("0.99"));
    EXPECT_TRUE(player.reads("The store has refused it."));
    player.save("shop_gold_refused");
    player.press("NoticeReceiveview_CopyOrder");
    stage.tap(player.heapOf("0.99")); // he can try again, or ask why
    player.press("NoticeReceiveview_ContactCustomerService");
    EXPECT_TRUE(player.reads(text("NoticeReceiveview__RechargeFailTip3", "P-2")));
    stage.back();
    EXPECT_FALSE(stage.sees("0.99"));
    player.openShop();

    player.setStore("silent");
    stage.tap(player.heapOf("0.99"));
    player.waitForOrder(3);
    player.pass(1);
    EXPECT_TRUE(stage.sees(text("VipShopView_Wait")));
    stage.save("shop_gold_asked");
    for (int i = 0; i < 3; ++i) stage.tap(player.heapOf("4.99")); // one after the other
    player.pass(30);
    EXPECT_TRUE(player.sees("VipShopView_NoAnswer"));
    player.save("shop_gold_silent");
    player.setStore("confirms");
    EXPECT_EQ(player.server.document()["nextOrder"], 3);
    EXPECT_EQ(player.purse("gl"), 0);

    // A finger that taps three times buys once, and not before he knows that he may pay twice. The connection
    // is lost in between, and the game begins anew.
    player.comeBack();
    player.haveAccount();
    player.openShop();
    player.hammer(player.heapOf("0.99"));
    player.save("shop_gold_again");
    player.rest();
    EXPECT_EQ(player.server.document()["nextOrder"], 3);
    EXPECT_TRUE(stage.sees(text("VipShopView_OrderAgain")));
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.gets(75));
    player.rest();
    EXPECT_EQ(player.purse("gl"), 75);
    player.press("Common_Comfirm");

    player.setStore("late", 0.2); // and twice
    player.openShop();
    stage.tap(player.heapOf("4.99"));
    EXPECT_TRUE(player.gets(465));
    player.press("Common_Comfirm");
    player.pass(1);
    EXPECT_EQ(player.purse("gl"), 465);
    EXPECT_EQ(player.purse("rg"), 465);

    // The server can't be reached with the receipt until the game has started again, and then it is somebody
    // else who plays on this device. The order is still the buyer's, who hears of it when he is back.
    player.setStore("confirms");
    player.server.fail("verify", Fault::Failing);
    player.openShop();
    stage.tap(player.heapOf("9.99"));
    EXPECT_TRUE(player.patiently([&] { return !player.server.document()["orders"].empty(); }));
    player.pass(1);
    EXPECT_EQ(player.purse("gl"), 465);
    player.start();
    player.server.fail("verify", Fault::None);
    PlatFormBase::callVoidMethod("setPlayerId", "(Ljava/lang/String;)V", "1002");
    PlatFormBase::callVoidMethod("checkProductList", "()V", "");
    EXPECT_TRUE(player.patiently([&] { return player.purse("gl") == 1275; }));
    EXPECT_TRUE(player.logsIn());
    player.tapAt(kAnywhere);
    player.arrive();
    EXPECT_TRUE(player.reads("you receive 810 gold"));
    player.save("shop_gold_late");
    EXPECT_TRUE(player.gets(1275));
}

// The store hears of an order that the player doesn't live to see confirmed.
TEST(GoldShop, bringsWhatWasPaidWhenTheGameHadGone) {
    Buyer player;
    player.server.fail("purchase", Fault::Hanging);
    player.openShop();
    player.host.stage.tap(player.heapOf("0.99"));
    player.pass(1);
    player.start();
    player.server.fail("purchase", Fault::None);
    player.waitForOrder(1);
    EXPECT_TRUE(player.logsIn());
    player.tapAt(kAnywhere);
    player.arrive();
    EXPECT_TRUE(player.reads("you receive 75 gold"));
    player.comeBack();
    player.rest();
    EXPECT_EQ(player.purse("gl"), 75);
}

// A torn list may still tell somebody what has been paid for.
TEST(GoldShop, keepsOrdersThatItCannotRead) {
    const std::string torn = R"([{"receipt": "5e8c)";
    Buyer player;
    const std::string file = files().getPrivateFolder() + "orders.json";
    ASSERT_TRUE(replaceFile(file, torn));
    player.openShop();
    player.host.stage.tap(player.heapOf("0.99"));
    EXPECT_TRUE(player.gets(75));
    EXPECT_EQ(readFile(file + ".broken"), torn);
}

TEST(GoldShop, sellsWhatHeSees) {
    Buyer player;
    player.openShop();
    ServerConfigInfo::channelData.resize(1); // others are on offer from now on
    const int64_t then = player.server.now() + store::kNewcomerSeconds + 60;
    player.server.jump(double(store::kNewcomerSeconds + 60));
    EXPECT_TRUE(
        player.patiently([=] { return gameWorld()->getModelGameInfo()->getCurrentServerTime() >= then; }));
    player.host.stage.tap(player.heapOf("4.99"));
    EXPECT_TRUE(player.sees("Common_PriceChanged"));
    EXPECT_TRUE(player.reads("260"));
    player.host.stage.tap(player.heapOf("4.99"));
    EXPECT_TRUE(player.gets(260));
}

// Only what brings a newcomer more is praised for it.
TEST(GoldShop, praisesOnlyWhatBringsMore) {
    Buyer player;
    std::vector<PayChannel>& offers = ServerConfigInfo::channelData;
    player.openShop();
    player.save("shop_gold_newcomer");
    EXPECT_TRUE(player.host.stage.sees(text("VipShopView_Newcomer")));
    EXPECT_TRUE(player.host.stage.sees(text("VipShopView_Bonus", 50)));
    player.host.stage.back();
    for (const char* offer : {R"({"exchangeSpecil": 0})", R"({"exchangeSpecil": 50})"}) {
        offers.resize(1);
        offers[0].load(json::parse(offer));
        player.openShop("0.99");
        EXPECT_FALSE(player.host.stage.sees(text("VipShopView_Newcomer"))) << offer;
        player.host.stage.back();
    }
}

TEST(GoldShop, showsWhatThereIs) {
    for (const Size shape : {kShapes[0], kShapes[1], kShapes[2], Size{640, 960}}) {
        Host host(shape);
        std::vector<PayChannel>& offers = ServerConfigInfo::channelData;
        const auto show = [&](const char* picture, std::initializer_list<const char*> offered) {
            offers.clear();
            for (const char* offer : offered) offers.emplace_back().load(json::parse(offer));
            ActiveOption::openOver("VipShopView");
            LoadingMgr::shared()->reset(); // nobody answers
            host.look(picture);
        };
        show("shop_gold_none", {});
        EXPECT_TRUE(host.stage.sees(text("VipView_GetChannelFailure")));
        host.stage.back();

        const char *card = R"({"about": "month_1.99", "linkid": "month"})", // has a window of its own
            *chest = R"({"about": "A_chest_of_gold", "exchange": 60})", *nameless = R"({"about": "0.99"})",
                   *large = R"({"about": "Treasury_199.99", "exchange": 250000})";
        show("shop_gold_two", {card, chest, nameless});
        EXPECT_FALSE(host.stage.sees(text("VipView_GetChannelFailure")));
        for (const char* seen : {"chest_of_gold", "60", "0.99"}) EXPECT_TRUE(host.stage.sees(seen)) << seen;
        EXPECT_EQ(std::ranges::count(host.stage.texts(), "0"), 1) << "of the nameless one";
        EXPECT_FALSE(host.stage.sees("1.99"));
        host.stage.tap(host.stage.find("60")->getWorldBox().centre() - Point{0, 70}); // nothing is sold
        host.stage.back();

        show("shop_gold_full", {large, large, large, large, large, large, nameless});
        EXPECT_FALSE(host.stage.sees("0.99"));
        offers.clear();
    }
}

TEST(MonthlyCard, bringsGoldEachDay) {
    Buyer player(kShapes[2]);
    const auto open = [&] {
        ActiveOption::openOver("CardView");
        player.rest();
    };
    open();
    EXPECT_TRUE(player.sees("CardView_Month_Title"));
    player.save("shop_card");
    player.hammer(player.host.stage.find(text("CardView_Month_Title"))->getWorldBox().centre());
    EXPECT_TRUE(player.gets(kAtOnce));
    EXPECT_TRUE(player.sees("CardView_Month_Reward"));
    EXPECT_EQ(player.has("card", "days"), store::kCardDays);
    for (int day = 1; day <= 3; ++day) {
        player.save("shop_card_gold");
        player.press("CardView_Month_Reward");
        EXPECT_TRUE(player.sees("CardView_Month_GetSuccessTips"));
        EXPECT_TRUE(player.gets(kAtOnce + day * store::kCardGold));
        open();
        EXPECT_TRUE(player.sees("CardView_Month_Rewarded"));
        player.save("shop_card_collected");
        receiveArguments(messages.card, "[3]");
        player.pass(0.1f);
        EXPECT_FALSE(player.host.stage.sees(text("CardView_Month_DaysLeft", 0)))
            << "a server needn't count them";
        player.host.stage.back();
        player.server.jump(86400);
        player.rest();
        open();
    }
    player.own("card", "days", 0);
    player.host.stage.back();
    open();
    EXPECT_TRUE(player.sees("CardView_Month_Title"));
}

TEST(MonthlyCard, waitsForAGuestWhoSecuresHisAccount) {
    Buyer player(kShapes[0], true);
    ActiveOption::openOver("CardView");
    EXPECT_TRUE(player.sees("AccountViewMgr_GuestCanntSetPleaseBind"));
    player.save("shop_card_guest");
    player.hammer(player.host.stage.find(text("RechargeView_BindingNow"))->getWorldBox().centre());
    player.press("AccountViewMgr_BindAccount");
    player.write(kUpper, "zhao.yun");
    player.write(kLower, "spear1");
    player.press("AccountViewMgr_Btn_Bind");
    player.press("Common_Comfirm");
    player.pass(1);
    EXPECT_FALSE(player.host.stage.sees("99.99")) << "he wants no other gold";
    player.press("CardView_Month_Title");
    EXPECT_TRUE(player.gets(kAtOnce));
}

TEST(MonthlyCard, staysLockedWhileItIsBoughtAndNoLonger) {
    Buyer player;
    player.setStore("silent");
    ActiveOption::openOver("CardView");
    player.press("CardView_Month_Title");
    player.waitForOrder(1);
    player.setStore("confirms");
    player.pass(30);
    EXPECT_TRUE(player.sees("VipShopView_NoAnswer"));
    EXPECT_EQ(player.has("card", "days"), 0);
    EXPECT_TRUE(player.patiently([&] { // once the server has said that he has none
        player.host.stage.tap(text("CardView_Month_Title"));
        return player.host.stage.sees(text("VipShopView_OrderAgain"));
    }));
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.gets(kAtOnce));
    EXPECT_TRUE(player.sees("CardView_Month_Reward"));
}
