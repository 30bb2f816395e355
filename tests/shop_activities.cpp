// The windows of the activities and of the login days, behind their icons in the castle.
#include "Classes/models/ModelBrightActiveMgr.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/traveller.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr int kHour = 3600, kDay = 24 * kHour;

// The constructor logs Zhao in, so each test starts with him in the game. Opening and choosing
// wait for the game, while collecting and counting leave the waiting to the test.
class Guest : public Player {
public:
    explicit Guest(Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
    }
    void openActivities() { open(36); }
    void openDays() { open(26); }
    // He rests first, so that the icon is tapped on a settled screen, and the call returns when
    // the loading text has gone. With isQuick false that wait is left out: while a document hangs,
    // the text stays and the check would fail.
    void open(int icon) {
        rest();
        host.stage.tap(host.stage.find(icon));
        pass(0.5f);
        EXPECT_TRUE(!isQuick ||
                    patiently([this] { return !host.stage.sees(text("KingFightView_Loading")); }));
    }
    void choose(const char* activity) {
        tap(activity);
        rest();
    }
    // Rows are found by their tags. Days are numbered from 1 and places in the list of recharges
    // from 0, so collect(1) is the first day but collect(0) the first recharge.
    void collect(int row) { host.stage.tap(host.stage.find(row)); } // a day, or a place in the list
    int count(const char* key) const { return int(std::ranges::count(host.stage.texts(), text(key))); }
    // The claimed days are bits of one number, day 1 the lowest. The shift binds tighter than the
    // mask: with 5, binary 101, day 3 gives 5 >> 2 & 1 = 1 and day 2 gives 0.
    bool hasCollected(int day) const { return has("login", "claimed").asInt() >> (day - 1) & 1; }

    bool isQuick = true; // he gets the documents
};

} // namespace

TEST(ShopActivities, standInEveryShape) {
    for (const Size shape : kShapes) {
        Guest player(shape);
        player.openDays();
        player.save("activities_days");
        player.host.stage.back();
        player.openActivities();
        EXPECT_TRUE(player.reads("Elite hosts take the field")) << "no offer";
        player.save("activities");
        for (const char* activity :
             {"Founder's Offer", "First Recharge", "Recharges", "Gift Code", "Elite Hosts", "Arena"}) {
            player.choose(activity);
            player.save(std::string("activities_") + activity);
        }
    }
}

TEST(ShopActivities, bringSevenDaysOfLogin) {
    Guest player;
    player.openDays();
    player.collect(2); // tomorrow's
    player.rest();
    EXPECT_FALSE(player.hasCollected(2));
    EXPECT_FALSE(player.host.stage.sees(text("KindomFightRewardView_Tips")));

    // Both are read before the taps, since the checks below are differences. Several quick taps on
    // the first day must come to one claim: 10 gold more and one button fewer.
    const int gold = player.purse("gl"), days = player.count("OnlineRewardDialogView_ReceiveAward");
    player.hammer(player.host.stage.find(1)->getWorldBox().centre());
    EXPECT_TRUE(player.sees("KingFightView_ReceiveSuccess"));
    player.rest();
    EXPECT_EQ(player.purse("gl"), gold + 10);
    EXPECT_EQ(player.count("OnlineRewardDialogView_ReceiveAward"), days - 1);

    // A new day begins while he looks. Those on which he isn't there don't count.
    for (int day = 2; day <= 7; ++day) {
        // The count follows the days on which he was there, not the calendar. Before day 4 the
        // clock leaps three days, yet the count goes from 3 to 4. Over the whole loop eight days
        // pass on the server and the count rises by six.
        player.server.jump(day == 4 ? 3 * kDay : kDay);
        // The tap has to wait until the game itself counts the new day, because a day still to
        // come can't be collected, as day 2 has shown above.
        EXPECT_TRUE(
            player.patiently([=] { return gameWorld()->getModelBrightActiveMgr()->getLoginDays() == day; }));
        if (day == 6) { // the last ones are further down
            const Point list = player.host.window()->toWorld({300, 100});
            player.host.stage.drag(list, list + Point{0, 300});
            player.rest();
        }
        player.collect(day);
        EXPECT_TRUE(player.patiently([&] { return player.hasCollected(day); })) << day;
    }
    player.save("activities_days_done");
    EXPECT_EQ(player.purse("gl"), gold + 130);
}

// In the castle he sees behind which icon something is his for the asking.
TEST(ShopActivities, markTheirIconsWhileSomethingWaits) {
    enum Icons { Events = 36, Card = 25, Days = 26 };
    Guest player;
    const auto isMarked = [&](int icon) {
        // A mark is a node of its own, tagged with 100 plus the tag of its icon: 126 for Days, 136
        // for Events, 125 for Card.
        constexpr int kMarks = 100;
        return player.host.stage.find(kMarks + icon) != nullptr;
    };
    const auto becomesMarked = [&](int icon, bool isSo) {
        return player.patiently([&, icon, isSo] { return isMarked(icon) == isSo; });
    };
    EXPECT_TRUE(becomesMarked(Days, true));
    player.openDays();
    player.collect(1);
    EXPECT_TRUE(player.patiently([&] { return player.hasCollected(1); }));
    player.host.stage.back();
    EXPECT_TRUE(becomesMarked(Days, false));
    player.server.jump(kDay);
    EXPECT_TRUE(becomesMarked(Days, true));

    EXPECT_FALSE(isMarked(Events));
    player.fill("rg", 500);
    SFGameSimulator::sendLocal(LocalMessage::PaymentCredited);
    EXPECT_TRUE(becomesMarked(Events, true));
    player.save("activities_marks");
    player.openActivities();
    const auto isRowMarked = [&](const char* activity) {
        return player.host.stage.find(activity)->getParent()->getChildByTag(1) != nullptr;
    };
    EXPECT_TRUE(player.patiently([&] { return isRowMarked("Recharges"); })) << "what the icon speaks of";
    EXPECT_FALSE(isRowMarked("Gift Code"));
    EXPECT_TRUE(player.reads("Elite hosts take the field")) << "the first one is open all the same";
    player.save("activities_marked_row");
    player.choose("Recharges");
    player.collect(0);
    EXPECT_TRUE(player.sees("KingFightView_ReceiveSuccess"));
    EXPECT_TRUE(player.patiently([&] { return !isRowMarked("Recharges"); }));
    player.host.stage.back();
    EXPECT_TRUE(becomesMarked(Events, false));

    EXPECT_FALSE(isMarked(Card));
    // The card has two days, yet one press of the reward must clear the mark: it stands for what
    // can be taken now, not for a card that still runs.
    player.own("card", "days", 2);
    SFGameSimulator::sendLocal(LocalMessage::PurchaseEnded);
    EXPECT_TRUE(becomesMarked(Card, true));
    player.open(Card);
    player.press("CardView_Month_Reward");
    EXPECT_TRUE(becomesMarked(Card, false));
}

TEST(ShopActivities, rewardRechargedGold) {
    Guest player;
    // 2700 falls short of the third recharge. The 390 gold bought below count as recharged too and
    // make 3090, past the 3000 that the message near the end names, so three places are open by
    // then.
    player.fill("rg", 2700);
    player.openActivities();
    player.choose("First Recharge");
    ServerConfigInfo::loginInfo.load(json::parse(R"({"guest": "0"})"));
    player.press("AppStoreView_GoldRecharge");
    EXPECT_TRUE(player.reads("4.99"));
    // The shop sells nothing to a tap that comes right after it has opened, so he looks at the
    // prices for a second before he buys.
    player.pass(1);
    player.host.stage.tap(player.heapOf("4.99"));
    EXPECT_TRUE(player.reads("you receive 390 gold"));
    player.press("Common_Comfirm");
    player.rest();
    player.save("activities_first_received");
    player.tapAt({589, 312});
    EXPECT_TRUE(player.reads("Hundred-Fold Sabre"));
    player.host.stage.back();
    player.choose("Recharges");
    player.save("activities_recharges_open");

    // Two at once: each answer belongs to its own.
    const int gold = player.purse("gl");
    const Point first = player.host.stage.find(0)->getWorldBox().centre(),
                third = player.host.stage.find(2)->getWorldBox().centre();
    // The touches are put in directly, with no time passing between them, so that requests for two
    // places are under way together. The third place is touched twice, and still the gold must
    // grow by 150 + 30 = 180, one payment for each place.
    for (const Point place : {third, first, third}) {
        touches().put(0, TouchPhase::Began, place);
        touches().put(0, TouchPhase::Ended, place);
    }
    EXPECT_TRUE(player.patiently([&] { return player.purse("gl") == gold + 150 + 30; }));
    player.rest();
    player.save("activities_recharges_collected");
    EXPECT_EQ(player.count("Common_draw"), 1) << "the second";
    // 500 stands in both lists, 3000 in the first alone and 1000 in the second alone. The two draw
    // buttons belong to 500 and 1000: what the second list names can be drawn, even if the first
    // names it too.
    receiveArguments(messages.recharges, "[[500, 3000], [500, 1000]]");
    player.pass(0.1f);
    EXPECT_EQ(player.count("Common_draw"), 2) << "a server may give once more what he has had";
    player.server.push(messages.claimRecharge, json::parse("[4]"));
    EXPECT_TRUE(player.sees("StoreHouseView_WareHouseIsFull"));
}

TEST(ShopActivities, takeGiftCodes) {
    Guest player;
    // peach888 and peach999 lead to the same card, and usedup77 has no uses left. Once one of the
    // pair is redeemed, the other is refused as well, though its own uses are untouched.
    player.server.setup([](Json::Value& setup) {
        setup["giftCodes"] = json::parse(R"({
            "peach888": {"card": 1, "uses": 9, "until": "2099-12-31 23:59:59"},
            "peach999": {"card": 1, "uses": 9, "until": "2099-12-31 23:59:59"},
            "usedup77": {"card": 2, "uses": 0, "until": "2099-12-31 23:59:59"}
        })");
    });
    player.openActivities();
    player.choose("Gift Code");
    const Point field = player.host.stage.find(text("PrizeView_Recieve"))->getWorldBox().centre() +
                        Point{0, 90} - adapterGetLeftBottomOffset();
    // The order counts. Peach888 is the single case without words of refusal; it pays out, and the
    // last two fail because it did. The format errors are too short, hold a blank, or hold a
    // character beyond ASCII, while peech888 is well formed but unknown.
    const struct {
        const char *code, *says;
    } kCases[] = {
        {"", "PrizeView_InputGiftCode"},
        {"peach88", "PrizeView_FormatError"},
        {"peach 88", "PrizeView_FormatError"},
        {"peach88\u4e00", "PrizeView_FormatError"},
        {"peech888", "PrizeView_GiftNotExist"},
        {"usedup77", "PrizeView_HasUsedGift"},
        {"Peach888", nullptr}, // the field makes it small
        {"peach888", "PrizeView_HasReceivedGift"},
        {"peach999", "PrizeView_HasReceivedGift"},
    };
    for (const auto& [code, says] : kCases) {
        player.write(field, code);
        const int gold = player.purse("gl");
        player.press("PrizeView_Recieve");
        if (says) {
            EXPECT_TRUE(player.sees(says)) << code;
            EXPECT_EQ(player.purse("gl"), gold) << code;
        } else {
            EXPECT_TRUE(player.reads("Your gift: 7,000 Silver, 20 Gold, 20 Prestige, 100 Merit, 5 Orders, "
                                     "1\u00a0x\u00a0War Banner, 1\u00a0x\u00a0Tower Shields"));
            EXPECT_EQ(player.purse("gl"), gold + 20);
            player.save("activities_code");
            player.press("Common_Comfirm");
        }
        // Three cases in a row expect the same words. If the earlier ones still stood there, the
        // next check would pass without a new answer.
        player.pass(3); // until the words have gone
    }

    // Whoever has gone on to the other window hears of it there.
    player.host.stage.back();
    player.openDays();
    // The answer is a status, 0 for success, and the place of the gift in the gift table, counted
    // from 0. Here it comes while the window of the days is open.
    player.server.push(messages.redeemCode, json::parse("[0, 1]"));
    EXPECT_TRUE(player.reads("Your gift: 7,000 Silver, "));
    player.press("Common_Comfirm");
    player.server.push(messages.redeemCode, json::parse("[4]"));
    EXPECT_TRUE(player.sees("StoreHouseView_WareHouseIsFull"));
    player.host.stage.back();
    player.openActivities();
    player.server.push(messages.claimLoginDay, json::parse("[0]"));
    EXPECT_TRUE(player.sees("KingFightView_ReceiveSuccess"));
    player.choose("Gift Code");
    player.write(field, "peach999");

    Tables tables;
    // The table now holds a single gift, of gold (gl) and orders (jl), and the answer below names
    // place 0. The text must list these two and no kind that the gift lacks.
    tables.add("gift.json", R"([{"gl": 5, "jl": 2}])");
    player.server.answer(messages.redeemCode, json::parse("[0, 0]"));
    player.press("PrizeView_Recieve");
    EXPECT_TRUE(player.reads("Your gift: 5 Gold, 2 Orders"));
}

TEST(ShopActivities, sayWhenTheyDontCome) {
    using practice::Fault;
    for (const char* document : {"activities", "loginRewards", "rechargeRewards"}) {
        Guest player;
        for (const Fault fault : {Fault::Failing, Fault::Nonsense, Fault::Stopped}) {
            player.server.fail(document, fault);
            player.openActivities();
            EXPECT_TRUE(player.sees("RegisterView_ConnError")) << document;
            player.pass(3);
            if (fault == Fault::Failing) player.save(std::string("activities_without_") + document);
            player.host.stage.back();
            player.rest();
            EXPECT_FALSE(player.host.stage.sees(text("BrightActiveView_FormTitile")));
        }

        // He needn't wait for them, and who asks meanwhile gets the same ones.
        player.server.fail(document, Fault::Hanging);
        player.isQuick = false;
        player.openActivities();
        EXPECT_TRUE(player.sees("KingFightView_Loading"));
        player.host.stage.back();
        player.openDays();
        player.isQuick = true;
        // The fault ends while the second window waits, and the loading that the first one began
        // must fill it.
        player.server.fail(document, Fault::None);
        EXPECT_TRUE(player.sees("OnlineRewardDialogView_ReceiveAward")) << document;
        player.host.stage.back();

        player.server.fail(document, Fault::Failing); // they come once
        player.openActivities();
        EXPECT_TRUE(player.reads("Founder's Offer"));
    }
}

TEST(ShopActivities, tellWhenSomethingBeginsAndLeadThere) {
    Traveller player;
    player.wait(19, 59);
    ActiveOption::openOver("BrightActiveView");
    EXPECT_TRUE(player.reads("Elite hosts take the field"));
    EXPECT_TRUE(player.sees("BrightActiveRightCell_Begins"));
    // From 19:59 these 70 seconds lead past the full hour, so Begins has to give way to Ends while
    // the window stays open.
    player.pass(70);
    EXPECT_TRUE(player.sees("BrightActiveRightCell_Ends"));
    player.tap("Sieges");
    player.rest();
    player.press("ActiveView_InsideQuick");
    EXPECT_TRUE(player.sees("LargeActivitiesView_Titile"));
}

// Whatever the operators have written.
TEST(ShopActivities, standWithOtherDocuments) {
    Stage::missing = "@(day_0|day_99|equip_777).png";
    Guest player;
    // Id 3 is the login: it mustn't appear in this list, yet its titleSub is read in the window of
    // the days at the end. Of the others one lacks an id, one is a plain number and one has words
    // for a reward; the window has to open with them all.
    player.server.answer("activities", json::parse(R"({"activeDatas": [
        {"id": 4, "title": "All that there is to be had by those who recharge", "titleSub": "Everything"},
        {"id": 3, "title": "Login", "titleSub": "Not the third"}, {"title": 7}, 5, {"id": 9, "title": "Words", "reward": ["?"]}]})"));
    player.server.answer("rechargeRewards", json::parse(R"([{"Price": 1e12, "Gem": 99999999, "Gold": 99999999,
        "Food": 7, "Honer": 8, "Bugle": 9, "Meadls": 10, "Equip": 1011}, {"Price": -5, "Equip": 777}, "?"])"));
    player.server.answer("loginRewards", json::parse(R"([{"Id": 2, "Gem": 5}, {"Id": 99}, 6])"));
    player.openActivities();
    player.save("activities_other");
    EXPECT_FALSE(player.host.stage.sees("Login")) << "has a window of its own";
    player.choose("Words");
    EXPECT_FALSE(player.host.stage.sees(text("ActiveView_InsideQuick"))) << "it may take place anywhere";
    player.host.stage.back();
    player.openDays();
    player.save("activities_other_days");
    EXPECT_TRUE(player.reads("Not the third"));
}

TEST(ShopActivities, goOnAfterAnAnswerThatNeverCame) {
    Guest player;
    player.openDays();
    player.server.fail(messages.claimLoginDay, practice::Fault::Hanging);
    player.collect(1);
    // After eleven seconds the game has given up waiting. The failed claim mustn't leave the day
    // locked, so the same tap succeeds once the server answers again.
    player.pass(11);
    EXPECT_TRUE(player.sees("LoadingMgr_ObtainDataFail"));
    player.server.fail(messages.claimLoginDay, practice::Fault::None);
    player.collect(1);
    EXPECT_TRUE(player.sees("KingFightView_ReceiveSuccess"));
}

TEST(ShopActivities, endTheFoundersOfferAfterThreeDays) {
    Guest player;
    player.openActivities();
    player.choose("Founder's Offer");
    player.press("AppStoreView_GoldRecharge");
    EXPECT_TRUE(player.reads("99.99"));
    for (int i = 0; i < 2; ++i) { // the shop, and the activities
        player.rest();
        player.host.stage.back();
    }
    // Three days less one hour ago, so the offer has an hour to run. The leap of two hours further
    // down carries it one hour past its end.
    const int64_t created = player.server.now() - 3 * kDay + kHour;
    player.own("playerInfo", "ct", Json::Int64(created));
    EXPECT_TRUE(
        player.patiently([=] { return gameWorld()->getModelPlayerInfo()->getCreate_Time() == created; }));
    player.openActivities();
    player.choose("Founder's Offer");
    EXPECT_FALSE(player.host.stage.sees(text("BrightActiveRightCell_ActivityOver")));
    player.server.jump(2 * kHour); // while he looks
    EXPECT_TRUE(player.sees("BrightActiveRightCell_ActivityOver"));
    player.host.stage.back();
    player.openActivities();
    player.choose("Founder's Offer");
    player.save("activities_offer_over");
    EXPECT_EQ(player.count("AppStoreView_GoldRecharge"), 0);
}
