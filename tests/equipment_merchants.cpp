// The merchants, played by taps: who is there, what he takes, and what becomes of what he brings.
#include "Classes/models/ModelAppoint.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/SFTableView.h"
#include "engine/input/touches.h"
#include "rules/EquipmentRules.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// The last row of needRoomForWhatTheyBring marks the border: with kVip4 - 1, that is 1999, the
// button for five deals answers with a dialog, and with 2000 it sends the request.
constexpr int kVip2 = 500, kVip4 = 2000; // gold bought
// Centres of the places in the row of merchants: index 0 is at x = 110, 1 at 288 and 2 at 466. The
// index counts places on the screen within the kind that is shown; it is not the number of a
// merchant in the server's list.
constexpr Point merchantAt(int index) {
    return {110 + 178 * float(index), 440};
}
constexpr Point kFirstAnswer{380, 220}, kOnlyAnswer{480, 188}; // to questions

// A player with silver, at the merchants'.
class Customer : public Player {
public:
    // The list in merchants must be JSON, for it becomes "mil" on the server as it stands. Data is
    // set before the tab is created, so the screen is built for a player who already has his
    // merchants and his silver. The tab is put into a table view by hand, without a walk through
    // the town.
    explicit Customer(int boughtGold, const char* merchants, Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
        own("playerInfo", "rg", boughtGold);
        own("appoint", "mil", json::parse(merchants));
        fill("sl", 60000);
        SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true); // nothing lies below
        SFTableView* tabs = SFTableView::tableView(960, 640);
        tabs->addTab("appointView_appoint", screens::create("AppointView"));
        host.scene()->addChild(tabs);
        rest();
    }

    // Counts what the server has, not what the models of the client believe, so a deal shows here
    // only once it was really made.
    int items() const { return int(has("equip", "el").size()); }
};

// The tab alone, and what it asks for.
class Tab {
public:
    // Replies are handed straight to the models here, and no server takes part. All of them must
    // be in before the screen is created, for it draws and decides by what the models hold at that
    // time.
    Tab(int boughtGold, const std::string& merchants, int waiting = 0) {
        gameWorld()->getModelPlayerInfo();
        gameWorld()->getModelEquipment();
        gameWorld()->getModelAppoint();
        for (const ReplyId known : {messages.hour, messages.sciences, messages.heroes})
            receiveArguments(known, "[{}]"); // else they are asked for again
        receiveArguments(messages.player, formatString(R"([{"rg": %d}])", boughtGold));
        receiveArguments(messages.merchants, formatString(R"([{"mil": %s}])", merchants));
        // Builds the list by hand: for waiting = 2 it is two objects with the ids 1 and 2 and one
        // comma between them. With 0 the string stays empty and the reply holds an empty list,
        // which is still valid JSON.
        std::string items;
        for (int id = 1; id <= waiting; ++id)
            items += formatString(R"(%s{"id": %d, "rid": 3, "ddl": 9e9})", id > 1 ? "," : "", id);
        receiveArguments(messages.gear, "[{\"el\": [" + items + "]}]");
        host.add(screens::create("AppointView"));
        host.stage.step();
        // Has to come after the screen's first step. Made earlier, it would also hold what the
        // screen asked for when it opened, and employ() could return that instead of the deal.
        requests = std::make_unique<Requests>(host); // what the models have asked is forgotten
        LoadingMgr::shared()->reset();               // nobody answers
    }

    // What it sends, or the key of what it says instead.
    std::string employ(const char* button) {
        // Without a button the message of the tutorial makes the deal. No merchant is named then,
        // so the one who is selected gets it; areSelected relies on this.
        if (button) {
            host.stage.tap(text(button));
        } else {
            SFGameSimulator::sendLocal(LocalMessage::Tutor, 20); // as the tutorial does
            host.stage.step();
        }
        // Words on the screen go first: only if none of these texts is seen does the request count
        // as the answer. The price is passed along with each key, so that one loop serves them
        // all.
        for (const char* key : {"EnhanceView_StorageIsFullTips", "EnhanceView_StorageToBeFullTips",
                                "AppointView_dialog_tips1", "AppointView_ComfirmCallShoper"}) {
            if (host.stage.sees(text(key, equipment::kCallPrice))) return key;
        }
        return requests->get(1);
    }

    Host host;
    // A pointer, because it can be made only at the end of the constructor. It is declared after
    // the host it was built from, and so is destroyed before it.
    std::unique_ptr<Requests> requests;
};

} // namespace

TEST(Merchants, bringBetterWaresForMoreSilver) {
    Host host;
    ModelEquipmentModelData* const gear = gameWorld()->getModelEquipment();
    for (const int kind : {0, 10}) {
        double before = 0;
        // Merchants 0 to 3 are one kind and 10 to 13 the other, each ordered from the cheapest
        // ware to the best.
        for (int id = kind; id < kind + 4; ++id) {
            const ModelAppointMerchantRaw& row = ModelAppointMerchantRawMgr::shared()->getMerchantRawData(id);
            double quality = 0;
            // Rates and ids are parallel lists, so the sum is the colour to be expected from one
            // deal: rates of 0.8 and 0.2 for the colours 1 and 2 give 1.2.
            for (size_t i = 0; i < row.getCanGetEquipmentRates().size(); ++i)
                quality += row.getCanGetEquipmentRates()[i] *
                           gear->getEquipmentRaw(row.getCanGetEquipmentRawIds()[i]).getColor();
            // The first of a kind has only to be above zero, and each later one must gain more
            // than 0.5 on the one before: after 1.2 the next needs more than 1.7.
            EXPECT_GT(quality, before + (id % 10 ? 0.5 : 0)) << row.getName();
            before = quality;
        }
    }
}

TEST(Merchants, bringTheirWares) {
    for (const Size shape : kShapes) {
        Customer player(0, "[0, 1, 10]", shape);
        player.look("equipment_merchants");
        const int items = player.items();
        player.tapAt(merchantAt(0)); // not the one who is selected
        player.look("equipment_merchants_brought");
        // The silver falls to 57600, and only one piece is added.
        EXPECT_EQ(player.purse("sl"), 60000 - 2400);
        EXPECT_EQ(player.items(), items + 1);
        player.tapAt(merchantAt(2)); // he isn't there
        EXPECT_EQ(player.items(), items + 1);

        player.press("EmployView_Quikly_Cloak");
        player.look("equipment_merchants_cloaks");
        // Less than a deal costs, so the tap must end in words and not in a purchase.
        player.fill("sl", 100);
        player.tapAt(merchantAt(0));
        EXPECT_TRUE(player.sees("Common_SilverNotEnough"));

        player.host.stage.tap(Point{74, 352} + adapterGetLeftBottomOffset()); // a cloak on his counter
        player.save("equipment_merchants_ware");
        player.host.stage.back();

        // The tab stays open while the server's number changes, so it has to take up the new rank
        // by itself.
        player.own("playerInfo", "rg", kVip4); // bought in the shop, which has opened over them
        EXPECT_TRUE(player.reads("Five deals"));
    }
}

TEST(Merchants, dealFiveTimesAndBuyBack) {
    for (const Size shape : kShapes) {
        Customer player(kVip4, "[0, 10]", shape);
        player.fill("sl", 1000000); // for the dearer ones who may come
        const int items = player.items();
        const Point all = player.host.stage.find(text("EmployView_Quikly_Employ"))->getWorldBox().centre();
        // The touches are queued with no step between them. If each tap counted there would be 15
        // new pieces; the check for exactly 5 shows that the later ones are dropped while the
        // first is under way.
        for (int i = 0; i < 3; ++i) { // before any answer can come
            touches().put(0, TouchPhase::Began, all);
            touches().put(0, TouchPhase::Ended, all);
        }
        EXPECT_TRUE(player.patiently(
            [=] { return int(gameWorld()->getModelEquipment()->getEquipmentList().size()) == items + 5; }));
        player.look("equipment_merchants_all");
        EXPECT_EQ(player.items(), items + 5);

        // Starting from zero also makes the later check simple: whatever is in the purse then came
        // from the sale.
        player.fill("sl", 0); // his treasury has room again
        player.press("EmployView_Quikly_Sell");
        player.save("equipment_merchants_sale");
        // The tick must be set before the answer closes the question; the second sale below
        // depends on it.
        player.press("InheritView_CheckNever");
        player.tapAt(kOnlyAnswer);
        player.rest();
        const int left = player.items();
        EXPECT_LT(left, items + 5);
        EXPECT_GT(player.purse("sl"), 0);

        // The next time nobody asks.
        player.fill("sl", 60000);
        // One piece is bought and sold again, with no tap on an answer in between. If the question
        // came up once more, the count would stay at left + 1.
        player.tapAt(merchantAt(0));
        player.rest();
        EXPECT_EQ(player.items(), left + 1);
        player.press("EmployView_Quikly_Sell");
        player.rest();
        EXPECT_EQ(player.items(), left);
    }
}

TEST(Merchants, dealFiveTimesForAnImpatientFinger) {
    Customer player(kVip4, "[0, 10]");
    // Far more than five deals cost, so that it is not the lack of silver which stops the finger
    // at five.
    player.fill("sl", 10000000);
    const int items = player.items();
    player.hammer(player.host.stage.find(text("EmployView_Quikly_Employ"))->getWorldBox().centre());
    player.rest();
    EXPECT_EQ(player.items(), items + 5);
}

TEST(Merchants, dealAgainAfterAnAnswerThatNeverCame) {
    constexpr char kAll[] = "EmployView_Quikly_Employ";
    Tab tab(kVip4, "[0]");
    EXPECT_EQ(tab.employ(kAll), "employFiveTimes [0]");
    // The wait passes with no answer, and the request found after it is the one for mails: the
    // deal isn't sent a second time behind the player's back.
    tab.host.stage.step(11);
    EXPECT_EQ(tab.requests->get(1), "countMails []");
    passOver();
    tab.host.stage.step(0.5f);
    EXPECT_TRUE(tab.host.stage.sees(text("LoadingMgr_ObtainDataFail")));
    // After the failure is told, the same button must send the same request again; a lock left
    // over from the first try would show here.
    EXPECT_EQ(tab.employ(kAll), "employFiveTimes [0]");
}

TEST(Merchants, comeWhenTheyAreCalled) {
    Customer player(kVip2, "[1, 11]");
    player.press("EmployView_Quikly_Cloak");
    player.look("equipment_merchants_call");
    // One less than the call costs: below, 100 gold are enough and leave 0.
    player.fill("gl", 99);
    player.tapAt(merchantAt(2));
    player.save("equipment_merchants_call_question");
    player.tapAt(kFirstAnswer);
    EXPECT_TRUE(player.sees("Common_GoldNotEnough"));
    player.press("RechargeView_BindingLater"); // gold is sold to registered players only

    player.fill("gl", 100);
    player.fill("sl", 1000000);
    player.tapAt(merchantAt(2));
    player.tapAt(kFirstAnswer);
    player.rest();
    EXPECT_EQ(player.purse("gl"), 0);
    const int items = player.items();
    // He is there now, so this tap asks nothing and makes an ordinary deal. The pieces were
    // counted after the call, so the one more comes from this deal alone.
    player.tapAt(merchantAt(2));
    player.rest();
    EXPECT_EQ(player.items(), items + 1);
}

TEST(Merchants, needRoomForWhatTheyBring) {
    constexpr const char *kOne = nullptr, *kAll = "EmployView_Quikly_Employ";
    // What counts is the number of pieces after the deal: up to 70 it goes through, from 71 to 78
    // there is a warning, and above that the store is full. One deal: 69 + 1 = 70 passes, 77 + 1 =
    // 78 warns, 78 + 1 = 79 is refused. Five deals: 65 + 5 = 70 passes, 66 + 5 = 71 warns, 74 + 5
    // = 79 is refused.
    constexpr struct {
        int boughtGold, waiting;
        const char *button, *answer;
    } kCases[] = {
        {0, 69, kOne, "employMerchant [0]"},
        {0, 70, kOne, "EnhanceView_StorageToBeFullTips"},
        {0, 77, kOne, "EnhanceView_StorageToBeFullTips"},
        {0, 78, kOne, "EnhanceView_StorageIsFullTips"},
        {kVip4, 65, kAll, "employFiveTimes [0]"},
        {kVip4, 66, kAll, "EnhanceView_StorageToBeFullTips"},
        {kVip4, 74, kAll, "EnhanceView_StorageIsFullTips"},
        {kVip4 - 1, 0, kAll, "AppointView_dialog_tips1"},
    };
    // Each row gets a Tab of its own, which is gone at the end of the statement, so no dialog or
    // request is left for the next row.
    for (const auto& [boughtGold, waiting, button, answer] : kCases)
        EXPECT_EQ(Tab(boughtGold, "[0]", waiting).employ(button), answer) << waiting;
}

// The last one of a kind in the server's list is selected, until the third one of another kind can be called.
TEST(Merchants, areSelected) {
    // In [0, 2] both are of the first kind and 2 is the last. In [1, 11] the first kind has only
    // 1, and the cloaks have only 11. With kVip2 the place to call from is selected among the
    // cloaks, so the question comes up; with no gold bought it stays with 11.
    constexpr struct {
        int boughtGold;
        const char *present, *kind, *answer;
    } kCases[] = {
        {kVip2, "[0, 2]", nullptr, "employMerchant [2]"},
        {kVip2, "[1, 11]", nullptr, "employMerchant [1]"},
        {kVip2, "[1, 11]", "EmployView_Quikly_Cloak", "AppointView_ComfirmCallShoper"},
        {0, "[1, 11]", "EmployView_Quikly_Cloak", "employMerchant [11]"},
    };
    for (const auto& [boughtGold, present, kind, answer] : kCases) {
        Tab tab(boughtGold, present);
        if (kind) tab.host.stage.tap(text(kind));
        EXPECT_EQ(tab.employ(nullptr), answer) << present;
    }
}
