// The city's management: taxes, offices, the workshop and the food market, played by taps.
#include "Classes/city/CDLayer.h"
#include "Classes/city/ConscriptionView.h"
#include "Classes/city/OfficialView.h"
#include "Classes/city/WareCell.h"
#include "Classes/city/mcSubsystem.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/Worthwhile.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/Reward.h"
#include "engine/input/touches.h"
#include "rules/CityRules.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "rules/TradeRules.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// A player of some level, in the game.
class Mayor : public Player {
public:
    // Logs in, raises the hall on the server and waits until the client has heard of it, since
    // what a screen offers depends on the level. Then he leaves the castle for an empty scene, to
    // which the tests add the screens they need.
    explicit Mayor(int level, Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
        server.edit([=](Json::Value& document) { // the hall's level is his
            Json::Value& buildings = (*document["players"].begin())["castle"]["bl"];
            buildings[0]["lv"] = level;
            buildings.append(json::parse(R"({"rid": 19, "lv": 40})")); // the workshop
        });
        EXPECT_TRUE(patiently([=] { return gameWorld()->getModelPlayerInfo()->getLevel() == level; }));
        SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true); // nothing lies below
        gameWorld()->getModelCD()->requestModelData();
        rest();
    }

    // Adds a house of level 1 on the server and waits for the client to know it. The cooldowns are
    // requested only after that, because the list of rests depends on which houses exist. It
    // doesn't look for an earlier house of the same kind, so a second call would append another
    // entry.
    void build(int house) {
        server.edit([=](Json::Value& document) {
            Json::Value building;
            building["rid"] = house;
            building["lv"] = 1;
            (*document["players"].begin())["castle"]["bl"].append(building);
        });
        EXPECT_TRUE(patiently([=] { return gameWorld()->getModelMainCastle()->isBuildingExist(house); }));
        gameWorld()->getModelCD()->requestModelData();
        rest();
    }

    // Turns a point given within the window into one on the screen, so that the same numbers fit
    // all shapes.
    static Point place(Point window) { return window + adapterGetLeftBottomOffset(); }
    void open(mcSubsystem::Tab tab) {
        mcSubsystem::open(tab);
        rest();
    }
    // Tiring sets the lock and leaves the finishing time alone, so a rest that is already running
    // now hinders him. Refreshing clears both, so no wait remains. Cooldowns with an id other than
    // 0 stay as they are.
    void tire(bool areTired) { // the people: they refuse, or are as fresh as in the morning
        server.edit([=](Json::Value& document) {
            for (Json::Value& cooldown : (*document["players"].begin())["cd"]["cl"]) {
                if (cooldown["id"] != 0) continue;
                cooldown["lc"] = areTired;
                if (!areTired) cooldown["ft"] = 0;
            }
        });
        rest();
    }
};

} // namespace

TEST(CityManagement, levy) {
    for (const Size shape : kShapes) {
        Mayor player(12, shape);
        player.open(mcSubsystem::Levy);
        player.look("city_tax");
        EXPECT_TRUE(player.host.stage.sees("80"));
        EXPECT_FALSE(player.host.stage.sees("/50")) << "a first day has more levies";
        // Noted before the tap, so that the wait below ends when the levy's silver has reached the
        // server's record and not merely the screen.
        const int silver = player.has("playerInfo", "sl").asInt();
        player.press("TaxView_Levy");
        EXPECT_TRUE(player.patiently([&] { return player.has("playerInfo", "sl").asInt() > silver; }));
        player.save("city_tax_levied");
        const int left = player.has("tax", "rt").asInt();
        // The first levy has started a rest. Without refreshing the people here, the three quick
        // taps that follow might be refused for that reason.
        player.tire(false);
        player.hammer(player.host.stage.find(text("TaxView_Levy"))->getWorldBox().centre());
        player.rest();
        EXPECT_EQ(player.has("tax", "rt").asInt(), left - 3) << "each tap is a levy";

        EXPECT_FALSE(player.host.stage.sees("00:0")) << "he can levy again";

        // The hourglass beside the clock ends the wait, when it is one.
        player.tire(true);
        // The hourglass has no words to find it by, so it is reached from the clock: 30 points to
        // the right of its edge, at the same height.
        const Rect clock = player.host.stage.find("00:0")->getWorldBox();
        player.host.stage.tap(Point{clock.right() + 30, clock.centre().y});
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.patiently([&] { return !player.host.stage.sees("00:0"); }));
        EXPECT_TRUE(player.reads(text("TaxView_CurrentCanLevied")));

        player.own("tax", "ii", 1);
        EXPECT_TRUE(player.reads("A Lost Purse"));
        player.pass(3);
        player.look("city_tax_incident");
        player.tap("Take it back with thanks.");
        player.press("TaxView_Levy"); // it can wait
        player.rest();
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.reads(text("TaxView_SilverPlus") + "600")); // 50 for each of his levels
        EXPECT_TRUE(player.sees("TaxView_RegionalProsperity"));

        // An impatient finger: while the server is asked it finds nothing to tap, and afterwards nothing that
        // has been seen.
        player.fill("gl", 100);
        player.rest();
        const int levies = player.has("tax", "fi").asInt();
        // The place is taken once, beforehand, so that the taps land there whatever the screen has
        // put over the button in the meantime.
        const Point force = player.host.stage.find(text("TaxView_ForcedLevy"))->getWorldBox().centre();
        for (int i = 0; i < 3; ++i) { // before any answer can come
            // Three whole taps are queued before a frame runs, so the single frame below meets all
            // six touches together. One levy may come of them: fi rises by 1, not by 3.
            touches().put(0, TouchPhase::Began, force);
            touches().put(0, TouchPhase::Ended, force);
        }
        player.host.stage.frame();
        player.rest();
        EXPECT_EQ(player.has("tax", "fi").asInt(), levies + 1);
        // Quick taps with frames in between must also come to one more forced levy, which makes 2
        // in all. The 100 gold given above keeps a lack of gold from being what stops the others.
        player.hammer(force);
        player.rest();
        EXPECT_EQ(player.has("tax", "fi").asInt(), levies + 2);

        player.fill("gl", 0);
        player.press("TaxView_ForcedLevy");
        EXPECT_TRUE(player.sees("Common_GoldNotEnough"));
    }
}

TEST(CityManagement, aFingerThatStaysGoesOnLevying) {
    Mayor player(12);
    player.own("tax", "ii", 1); // no other incident comes meanwhile
    player.open(mcSubsystem::Levy);
    Stage& stage = player.host.stage;
    const Point levy = stage.find(text("TaxView_Levy"))->getWorldBox().centre();
    const auto left = [&] { return player.has("tax", "rt").asInt(); };
    // Refreshes the clerks, waits until the client knows that levies are possible, and puts the
    // finger down until the condition holds. It returns with the finger still on the button, so
    // expectEnd must follow to lift it.
    const auto holdUntil = [&](const std::function<bool()>& isSo) {
        player.own("cd", "cl", json::parse(R"([{"id": 0, "ft": 0, "lc": false}])")); // the clerks are fresh
        EXPECT_TRUE(player.patiently([] { return CDInfoUtil::countUntilRest(ModelCD::Levy) > 0; }));
        player.pass(2);
        stage.press(levy);
        EXPECT_TRUE(player.patiently(isSo));
    };
    // Answers that are still on their way are let in before the count is taken. From then on
    // neither two more seconds under the finger nor the second after lifting it may change the
    // number.
    const auto expectEnd = [&] {
        player.rest(); // what is on its way arrives
        const int levies = left();
        player.pass(2);
        stage.release(levy);
        player.pass(1);
        EXPECT_EQ(left(), levies);
    };
    int before = left();
    player.hammer(levy);
    EXPECT_TRUE(player.sees("Repeat_Hint"));
    EXPECT_EQ(left(), before - 3) << "each tap is a levy";

    // Fresh clerks bear five levies before they rest. From 20 left, a finger that stays must come
    // to exactly 15 and stop there by itself, without running into the message about the rest.
    constexpr int kUntilRest = 5;
    before = left();
    holdUntil([&] { return left() == before - kUntilRest; });
    expectEnd();
    EXPECT_FALSE(player.sees("TaxView_CDUncooled")) << "it ends in time";

    before = left();
    holdUntil([&] { return left() < before; });
    // The first levy has been answered while the finger is still down. If the touch still counted
    // as a tap here, the answer would have been held back until it was lifted.
    EXPECT_FALSE(touches().isTapping()) << "the answer needn't wait for the finger";
    stage.move(levy + Point{0, 100}); // off the button
    expectEnd();

    before = left();
    holdUntil([&] { return left() < before; });
    // Incident 1 has been set since the beginning of the test, so a different number is needed to
    // bring a new one.
    player.own("tax", "ii", 2); // an incident wants his word
    expectEnd();
    // The incident has to break the series off early: more than before - 5 must be left, so four
    // levies at most were made.
    EXPECT_GT(left(), before - kUntilRest);
}

// One tap for all levies until the people rest; it wastes nothing, and an incident waits until then.
TEST(CityManagement, leviesAllByOneTap) {
    constexpr int kUntilRest = 5;
    Mayor player(12);
    player.own("tax", "ii", 1); // no other incident comes meanwhile
    player.open(mcSubsystem::Levy);
    const auto left = [&] { return player.has("tax", "rt").asInt(); };
    // Fills the treasury so that exactly room levies still fit. With a limit of 10000, a yield of
    // 80 and a room of 3, he gets 10000 - 240 = 9760 silver. Then it waits until the client counts
    // a full five levies before the next rest.
    const auto begin = [&](int room) { // in the treasury, for so many levies
        player.own("cd", "cl", json::parse(R"([{"id": 0, "ft": 0, "lc": false}])"));
        player.fill("sl", player.purse("slm") - room * gameWorld()->getModelTax()->getsilverNum());
        EXPECT_TRUE(player.patiently([] { return CDInfoUtil::countUntilRest(ModelCD::Levy) == kUntilRest; }));
        player.pass(2);
    };
    // With room for 10 the people's rest ends the series, and with room for 3 the full treasury
    // does.
    for (const int room : {10, 3}) {
        begin(room);
        const int before = left(), yield = gameWorld()->getModelTax()->getsilverNum();
        player.hammer(ui::named("levy all")->getWorldBox().centre());
        // left() is read anew at each attempt, so the sum looked for grows with the levies until
        // the screen shows the same one. Three levies of 80 would have to appear as +240, not as
        // three times +80.
        EXPECT_TRUE(player.host.stage.until([&] {
            return player.host.stage.sees(formatString("+%'d", (before - left()) * yield));
        })) << "in one sum";
        // For a room of 10 the two bounds allow four or five levies, because min(10, 4) is 4 and
        // min(10, 5) is 5. For a room of 3 both give 3, so the treasury must be filled exactly.
        EXPECT_LE(left(), before - std::min(room, kUntilRest - 1));
        EXPECT_GE(left(), before - std::min(room, kUntilRest));
        EXPECT_FALSE(player.host.stage.sees(text("TaxView_CDUncooled"))) << "it ends in time";
    }
    // With room for a single levy the button would do no more than the ordinary one, so it isn't
    // offered and ui::named finds nothing.
    begin(1);
    EXPECT_FALSE(ui::named("levy all"));

    begin(10);
    const int before = left();
    player.tapNamed("levy all");
    EXPECT_TRUE(player.patiently([&] { return left() < before; }));
    // Unlike under a resting finger, this incident must not break the series off: at least four
    // levies are still expected after it has come.
    player.own("tax", "ii", 2);
    EXPECT_TRUE(player.patiently([&] { return left() <= before - kUntilRest + 1; }));
}

TEST(CityManagement, saysWhetherToLevyOnceItIsKnown) {
    // The order matters, as the checks below pick a state by a comparison: index 0 is for levies
    // left, index 1 for none. With 3 left, left == 0 gives 0 and left > 0 gives 1, and with 0 left
    // it is the other way round.
    constexpr const char* kStates[] = {"TaxView_CurrentCanLevied", "TaxView_TodayLeviedRunOut"};
    Host host;
    host.add(screens::create("TaxView"));
    LoadingMgr::shared()->reset(); // no server answers here
    host.stage.step();
    // Before the first answer the number of levies is unknown, so the screen may claim neither
    // state.
    for (const char* state : kStates) EXPECT_FALSE(host.stage.sees(text(state))) << state;
    for (const int left : {3, 0}) { // of a player without folk houses
        receiveArguments(messages.taxes, formatString(R"([{"rt": %d, "fl": 0}])", left));
        host.stage.step();
        EXPECT_TRUE(host.stage.sees(text(kStates[left == 0]))) << left;
        EXPECT_FALSE(host.stage.sees(text(kStates[left > 0]))) << left;
    }
}

TEST(CityManagement, leviesFromTheListOfCooldowns) {
    Mayor player(12);
    player.own("tax", "ii", 0); // no incident wants his word
    player.host.scene()->addChild(CDLayer::create());
    // The tax screen is never opened in this test, so the taxes are asked for here to give the
    // count that the levy is measured against.
    SFGameSimulator::shared()->sendActionRequest(messages.taxes);
    player.rest();
    const int levies = player.has("tax", "rt").asInt();
    player.tapNamed("cooldowns");
    player.tapNamed("levy at once");
    EXPECT_TRUE(player.patiently([&] { return player.has("tax", "rt") == levies - 1; }));
}

TEST(CityManagement, cooldowns) {
    for (const Size shape : kShapes) {
        Mayor player(12, shape);
        // The Mayor has left the castle for an empty scene, so the list is added there by hand.
        player.host.scene()->addChild(CDLayer::create());
        SFGameSimulator::shared()->sendActionRequest(messages.levy); // levies
        player.rest();
        // The list hangs at the left edge of the visible screen, which lies elsewhere in other
        // shapes, so its tab and buttons are reckoned from that edge.
        const float left = adapterGetdScnVisibleOrigin().x;
        player.host.stage.tap(Point{left + 18, adapterGetScreenSize().height / 2});
        EXPECT_TRUE(player.sees("CDInfoUtil_MayLevy")) << "a rest that hinders nobody is no wait";
        EXPECT_TRUE(player.sees("CDInfoUtil_MayDrillHeroes"));
        EXPECT_TRUE(player.sees("CDItemCell_NextOrder"));
        EXPECT_FALSE(player.host.stage.sees(text("CDInfoUtil_MayHardTrain")));
        player.save("city_cooldowns_no_academy");
        player.build(buildings::Academy);
        EXPECT_TRUE(player.sees("CDInfoUtil_MayHardTrain"));
        // The finishing time lies so far ahead that the training can't end during the test.
        player.own("train", "tl", json::parse(R"([{"gi": 1, "ft": 9e9, "tt": 0}])"));
        EXPECT_TRUE(player.reads(text("CDInfoUtil_TrainState", 1, 2))) << "as soon as he trains";
        player.tire(true);
        player.look("city_cooldowns");

        // Just enough for the first rest that is bought off: the purse must be at 0 afterwards, so
        // that the next purchase fails for want of gold.
        player.fill("gl", 3);
        // Finds a row by its words and taps its button at the same height, 336 points from the
        // edge. The rest comes first because rows come, go and change as the cooldowns do. The row
        // has to be in sight, since what find returns is used at once.
        const auto tapButtonOf = [&](const char* row) {
            player.rest();
            const Node* words = player.host.stage.find(text(row));
            player.host.stage.tap(Point{left + 336, words->getWorldBox().centre().y});
        };
        tapButtonOf("CDInfoUtil_Levy");
        player.save("city_cooldown_question");
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.sees("CDInfoUtil_MayLevy"));
        EXPECT_EQ(player.has("playerInfo", "gl").asInt(), 0);

        tapButtonOf("CDInfoUtil_IncreaseBuilding");
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.sees("CDLayer_GoldNotEnough"));
        player.press("RechargeView_BindingLater"); // gold is sold to registered players only
        player.fill("gl", 50);
        tapButtonOf("CDInfoUtil_IncreaseBuilding");
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.sees("CDLayer_BuySuccess"));
        EXPECT_FALSE(player.host.stage.sees(text("CDInfoUtil_IncreaseBuilding"))); // that was the last one
        player.own("playerInfo", "rg", 100000);
        EXPECT_TRUE(player.sees("CDInfoUtil_IncreaseBuilding")) << "a VIP may have more";

        player.tapAt({700, 500}); // beside it: it closes
        player.pass(0.5f);
        EXPECT_FALSE(player.host.stage.sees(text("CDInfoUtil_MayLevy")));

        const Point tab{left + 18, adapterGetScreenSize().height / 2};
        // The same point opens the list, closes it and opens it again, which leaves it open for
        // the back key below.
        for (const bool isOpen : {true, false, true}) { // a finger that stays there reaches no row
            player.host.stage.tap(tab);
            player.pass(1);
            EXPECT_EQ(player.host.stage.sees(text("CDInfoUtil_MayLevy")), isOpen);
        }
        for (int i = 0; i < 2; ++i) { // the second one in a hurry
            // The first press closes the list. The second follows 0.1 seconds later, while it is
            // still on its way out, and must neither reopen it nor fall through to the question
            // about leaving the game.
            player.host.stage.back();
            player.host.stage.step(0.1f);
        }
        player.pass(0.5f);
        EXPECT_FALSE(player.host.stage.sees(text("CDInfoUtil_MayLevy")));
        EXPECT_FALSE(player.host.stage.sees(text("SettingView_ComfirmQuit")));
    }
}

TEST(CityManagement, conscription) {
    for (const Size shape : kShapes) {
        Mayor player(12, shape);
        const int food = player.has("playerInfo", "fd").asInt();
        // Only the client's model is emptied; the server still has the food. The value noted above
        // is put back the same way before the second view is made, so both agree again when he
        // recruits.
        gameWorld()->getModelPlayerInfo()->setFood(json::parse(R"({"fd": 0})"));
        player.host.scene()->addChild(ConscriptionView::create());
        player.look("city_conscription_without_food");
        player.press("ConscriptionView_Cancel");

        Json::Value fed;
        fed["fd"] = food;
        gameWorld()->getModelPlayerInfo()->setFood(fed);
        player.host.scene()->addChild(ConscriptionView::create());
        player.look("city_conscription");
        const int soldiers = player.has("playerInfo", "sn").asInt();
        player.press("ConscriptionView_Recruit");
        EXPECT_TRUE(player.sees("ConscriptionResult_ConscriptTroops"));
        // The number of recruits is taken from the server's record and then looked for on the
        // screen, so the test doesn't depend on how many join.
        const int joined = player.has("playerInfo", "sn").asInt() - soldiers;
        EXPECT_GT(joined, 0);
        EXPECT_TRUE(player.reads(formatString("+%'d", joined)));
        player.look("city_conscripted");
        player.tapAt({480, 100});
        EXPECT_FALSE(player.host.stage.sees(text("ConscriptionResult_ConscriptTroops")));
    }
}

// It changes each half hour. A finger on its way means the one that he has read.
TEST(CityManagement, takesNoPriceOfFoodThatNobodyHasSeen) {
    constexpr int kSilver = 5000;
    Mayor player(12);
    player.fill("sl", kSilver);
    player.open(mcSubsystem::Food);
    const auto price = [] { return gameWorld()->getModelFoodMarket()->getcurrentPrice(); };
    const double before = price();
    const Point buy = player.host.stage.find(text("FoodMarketView_BuyForage"))->getWorldBox().centre();
    player.server.jump(1800);
    // The wait ends as soon as the client has the new price, and the tap follows at once, at the
    // place of a button he saw with the old one. If the price never changed, the rest would prove
    // nothing, so the test stops here.
    ASSERT_TRUE(player.host.stage.until([&] { return price() != before; }));
    player.host.stage.press(buy);
    player.host.stage.release(buy);
    player.rest();
    // The silver is as it was, so the tap bought nothing at the new price.
    EXPECT_EQ(player.has("playerInfo", "sl"), kSilver);
}

TEST(CityManagement, foodMarket) {
    for (const Size shape : kShapes) {
        Mayor player(12, shape);
        player.fill("sl", 5000);
        player.open(mcSubsystem::Food);
        player.look("city_food");
        // Moves the slider for buying to a larger amount first; the purchase must then come to at
        // least 1000.
        player.host.stage.drag(player.place({210, 426}), player.place({390, 426}));
        const int food = player.has("playerInfo", "fd").asInt();
        player.press("FoodMarketView_BuyForage");
        player.save("city_food_bought");
        const int bought = player.has("playerInfo", "fd").asInt() - food;
        EXPECT_GE(bought, 1000);
        EXPECT_TRUE(player.reads(formatString("%+'d", bought)));
        EXPECT_TRUE(player.reads(formatString("%'d", food + bought)));

        // The quick taps add 100 food altogether, so a single purchase gets through while the
        // others are dropped.
        player.hammer(player.host.stage.find(text("FoodMarketView_BuyForage"))->getWorldBox().centre());
        player.rest();
        EXPECT_EQ(player.has("playerInfo", "fd").asInt(), food + bought + 100) << "in a hurry, but once";
        // Puts the stock back to what it was before the hurried purchase, so that the sums below
        // can start from food + bought.
        player.own("playerInfo", "fd", food + bought);

        player.fill("sl", 0);
        player.press("FoodMarketView_BlackMarket");
        EXPECT_TRUE(player.sees("Common_SilverNotEnough"));
        player.press("FoodMarketView_SellForage");
        player.rest();
        EXPECT_EQ(player.has("playerInfo", "fd").asInt(), food + bought - 100);

        // Now the treasury is the obstacle: with this much silver, selling is refused and the
        // message names the limit.
        player.fill("sl", 10000000);
        player.press("FoodMarketView_SellForage");
        EXPECT_TRUE(player.reads(text("FoodMarketView_FoodReachLimitToSell", player.purse("slm"))));
        player.fill("sl", 0);

        player.own("playerInfo", "fd", 10000); // he can sell what the market still takes today, not more
        const int left = player.has("foodmarket", "tv").asInt();
        // The client has to know of the 10000 before the drag, because the slider must offer
        // amounts from the new stock and not from the old one.
        EXPECT_TRUE(
            player.host.stage.until([] { return gameWorld()->getModelPlayerInfo()->getFood() == 10000; }));
        player.host.stage.drag(Mayor::place({210, 298}), Mayor::place({700, 298}));
        player.press("FoodMarketView_SellForage");
        player.rest();
        // He sells in whole units, so what is left over of the market's demand stays with him. If
        // the market took 1250 more and a unit were 100, he would sell 1200 and keep 8800, which
        // is 10000 - 1250 + 50.
        EXPECT_EQ(player.has("playerInfo", "fd"), 10000 - left + left % trade::kFoodUnit);
    }
}

TEST(CityManagement, offices) {
    for (const Size shape : kShapes) {
        Mayor player(21, shape);
        // Enough prestige for the first promotion but not for a second, as the next two presses
        // show.
        player.own("playerInfo", "ww", 160);
        player.open(mcSubsystem::Promotion);
        player.look("city_offices");
        player.press("OfficialView_Promotion");
        EXPECT_TRUE(player.reads("Cai Yan, one more hero in service"));
        player.save("city_offices_promoted");
        player.press("OfficialView_Promotion");
        EXPECT_TRUE(player.sees("OfficialView_PrestigeNotEnough"));
        // An unusual number, so that finding it on the screen proves that the view has followed
        // the change.
        player.own("playerInfo", "ww", 173);
        EXPECT_TRUE(player.host.stage.until([&] { return player.reads("173"); }));
        player.press("OfficialView_ReceiveSalary");
        player.pass(3);
        player.look("city_offices_paid");
        EXPECT_TRUE(player.has("playerInfo", "ids").asBool());
        player.own("playerInfo", "ids", false); // a new day begins while he looks at it
        player.rest();
        player.press("OfficialView_ReceiveSalary");
        EXPECT_TRUE(player.patiently([&] { return player.has("playerInfo", "ids").asBool(); }));

        // He is crowned while he looks at it, and then somebody else is.
        player.own("playerInfo", "ids", false);
        player.rest();
        const int own = gameWorld()->getModelPlayerInfo()->getPlayerId(),
                  salary = OfficialDataManager::shared()->getOfficialData(1).getSalary();
        // First he is king himself, then somebody with another id. The fourfold salary must appear
        // and go away again without the screen being opened anew.
        for (const int king : {own, own + 1}) {
            player.server.push(
                messages.court,
                json::parse(formatString(R"([0, {"ol": [{"player_id": %d, "on": "Zhao"}]}])", king)));
            EXPECT_TRUE(player.patiently([&] { return player.host.stage.sees("(x4)") == (king == own); }));
            // The list of worthwhile things promises the salary too and must name the same sum as
            // the office does: four times as much while he is king, the plain salary afterwards.
            const std::vector<Worthwhile> cards = findWorthwhile();
            const auto pay = std::ranges::find(cards, text("Worthwhile_Salary"), &Worthwhile::title);
            // The card is read right after this, so the test has to stop here if there is none.
            ASSERT_NE(pay, cards.end());
            const Reward due{Reward::Silver, king == own ? 4 * salary : salary};
            EXPECT_EQ(pay->gain, "+" + due.inWords());
        }
        // The server is made to refuse the next payment, and the screen must say so instead of
        // showing a salary.
        player.server.answer(messages.drawSalary, json::parse("[-1]"));
        player.press("OfficialView_ReceiveSalary");
        EXPECT_TRUE(player.sees("Common_IllegalOperate")) << "he hasn't had it today";
    }
}

// The emblem above the town leads there, and nobody is promised whom he has.
TEST(CityManagement, officesHaveADoorInTheCastle) {
    // The last level without offices and the first one with them, so a limit that is off by one
    // would show.
    for (const int level : {opening::kOffices - 1, opening::kOffices}) {
        Player player;
        player.start();
        player.play("Zhao");
        player.own("castle", "bl", json::parse(formatString(R"([{"rid": 0, "lv": %d}])", level)));
        // His first general becomes the very one whom office 1 would let him recruit. The office's
        // reward is still told, but the tavern must not promise him somebody he already has.
        Json::Value friends = player.has("general", "agl");
        friends[0]["rid"] =
            OfficialDataManager::shared()->getOfficialData(1).getAddCanRecruitGeneralRawIdItem(0);
        player.own("general", "agl", friends);
        player.rest();
        player.tapNamed("office");
        // Below the level the emblem answers with the level that is needed and opens no screen, so
        // nothing is left to check in this round.
        if (level < opening::kOffices) {
            EXPECT_TRUE(player.reads(text("ActiveOption_OfficesLater", opening::kOffices)));
            continue;
        }
        EXPECT_TRUE(player.sees("OfficialView_Promotion"));
        EXPECT_TRUE(player.reads("one more hero in service"));
        EXPECT_FALSE(player.host.stage.sees("tavern: Cai Yan"));
    }
}

TEST(CityManagement, workshop) {
    for (const Size shape : kShapes) {
        // Level 34 is the first with a tab for the workshop.
        Mayor player(34, shape);
        player.own("playerInfo", "rg", 100000); // a VIP
        player.open(mcSubsystem::Produce);
        player.look("city_workshop");
        player.press("WorkShopView_SellingGoods");
        EXPECT_TRUE(player.sees("WorkShopView_NoGoods"));

        const Point silk = Mayor::place({165, 350});
        player.host.stage.tap(silk);
        player.rest();
        player.host.stage.tap(silk); // nothing can be tapped while it is made
        player.save("city_workshop_produces");
        player.pass(2);
        // ft counts the free times. The two taps on the silk must have used one of them, since the
        // second fell while the first piece was being made.
        EXPECT_EQ(player.has("workShop", "ft"), 9);
        // A finger that stays goes on producing, so several free times go by under one press until
        // 4 or fewer are left.
        player.host.stage.press(silk);
        EXPECT_TRUE(player.patiently([&] { return player.has("workShop", "ft").asInt() <= 4; }));
        player.host.stage.release(silk);
        player.pass(2);
        player.look("city_workshop_produced");

        // A question means the ware and the price that it names.
        const int silver = player.has("playerInfo", "sl").asInt(),
                  hot = player.has("workShop", "hid").asInt();
        player.press("WorkShopView_SellingGoods");
        // The ware in demand changes while the question is open, and with it the price he was
        // asked about. Once the client knows this, his yes must sell nothing: he is told of the
        // change and the silver stays the same.
        player.own("workShop", "hid", hot + 1);
        EXPECT_TRUE(player.patiently([=] { return gameWorld()->getModelWorkShop()->getHotId() != hot; }));
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.sees("FoodMarketView_PricChanged"));
        EXPECT_EQ(player.has("playerInfo", "sl").asInt(), silver);

        player.press("WorkShopView_ExportedToOverseas");
        player.save("city_workshop_question");
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.patiently([&] { return player.has("playerInfo", "sl").asInt() > silver; }));
        player.pass(3);

        player.press("WorkShopView_MakeAll"); // one tap for all that are free
        EXPECT_TRUE(player.patiently([&] { return player.has("workShop", "ft") == 0; }));
        player.look("city_workshop_all");
        player.pass(3);

        // The first time it would cost gold he is told so, and only then it does.
        EXPECT_TRUE(player.sees("WorkShopView_EnforceProduceInvest"));
        player.host.stage.tap(silk);
        EXPECT_TRUE(player.sees("WorkShopView_FreeTimeUseOut"));
        player.press("Common_Comfirm");
        // Confirming the notice buys nothing, so ug is still 0. The next tap on the silk is the
        // one that makes it 1.
        EXPECT_EQ(player.has("workShop", "ug"), 0);
        player.host.stage.tap(silk);
        EXPECT_TRUE(player.host.stage.until([&] { return player.has("workShop", "ug") == 1; }));
    }
}

// A workshop with one ware and two free times, shared by the two tests below. It is handed to the
// client directly, as no server answers there.
constexpr char kTwoFree[] =
    R"([{"ft": 2, "hid": 1, "wlv": 40, "pl": 1, "wl": [{"id": 1, "wq": 1, "rn": 0, "ce": 0}]}])";

TEST(CityManagement, theServerSaysWhetherLuckIsPaid) {
    Host host;
    Requests requests(host);
    host.scene()->addChild(screens::create("WorkShopView"));
    // Adding the screen sends two requests of its own, for the hour and the workshop. They are
    // taken out here so that the next one read is the one for producing.
    requests.get(2);
    receiveArguments(messages.workshop, kTwoFree);
    LoadingMgr::shared()->reset();
    host.stage.tap(text("WorkShopView_RaiseCritBy2Gold", trade::kLuckPrice));
    host.stage.tap(ui::named("ware"));
    // The choice of luck goes out as true although the player has been given no gold: the client
    // asks all the same, and the -1 that comes back is what tells him that gold is lacking.
    EXPECT_EQ(requests.get(1), "produce [1,true,1]") << "a free one, without any gold";
    receiveArguments(messages.produce, "[-1]");
    EXPECT_TRUE(host.stage.sees(text("WorkShopView_GoldNotGnough")));
}

TEST(CityManagement, makesNoMoreThanWereFree) {
    Host host;
    Requests requests(host);
    // Held by a reference so that the view can be taken out of the scene further down, while a
    // request is under way.
    const Ref<Node> workshop = screens::create("WorkShopView");
    host.scene()->addChild(workshop);
    EXPECT_EQ(requests.get(2), "hour [] workshop []");
    receiveArguments(messages.workshop, kTwoFree);
    LoadingMgr::shared()->reset();
    host.stage.tap(text("WorkShopView_MakeAll"));
    // The next request goes out only after an answer, and the workshop's model still says two free
    // times throughout. The series must therefore count for itself and end after two.
    for (int made = 0; made < 2; ++made) {
        EXPECT_EQ(requests.get(1), "produce [1,false,1]");
        receiveArguments(messages.produce, "[0, 3]"); // the shop hasn't heard yet that a free time is gone
    }
    const std::string ware = WorkShopConstant::getWaresNameByWaresId(1);
    host.stage.step(0.2f);
    // Two answers of 3 pieces each are told as one sum of 6.
    EXPECT_TRUE(host.stage.sees(text("WorkShopView_Made", 6, ware)));

    LoadingMgr::shared()->reset();
    host.stage.tap(text("WorkShopView_MakeAll"));
    EXPECT_EQ(requests.get(1), "produce [1,false,1]");
    // The view is gone before the answer comes. The 4 pieces must still be announced, so the
    // message can't hang on the view that asked for them.
    workshop->removeFromParent();
    receiveArguments(messages.produce, "[0, 4]");
    host.stage.step();
    EXPECT_TRUE(host.stage.sees(text("WorkShopView_Made", 4, ware))) << "wherever he is by then";
}

// --- the rules behind the screens

namespace {

// Writes the level straight into the client's model without a server. A Host must exist by then,
// as in the test below.
void setLevel(int level) {
    Json::Value player;
    player["lv"] = level;
    gameWorld()->getModelPlayerInfo()->load(player);
}

} // namespace

TEST(CityRules, tabsComeWithTheLevel) {
    const Host host;
    // A tab whose level hasn't come yet answers 0. Promotion and Produce push the food market back
    // as they appear, so Food moves from 1 at level 12 to 2 at level 21 and 3 at level 34.
    constexpr struct {
        int level;
        mcSubsystem::Tab tab;
        int position;
    } kCases[] = {
        {11, mcSubsystem::Food, 0},      {12, mcSubsystem::Food, 1}, {20, mcSubsystem::Promotion, 0},
        {21, mcSubsystem::Promotion, 1}, {21, mcSubsystem::Food, 2}, {33, mcSubsystem::Produce, 0},
        {34, mcSubsystem::Produce, 2},   {34, mcSubsystem::Food, 3},
    };
    for (const auto& [level, tab, position] : kCases) {
        setLevel(level);
        EXPECT_EQ(mcSubsystem::getTabPosition(tab), position) << level << " " << tab;
    }
}

TEST(CityRules, cooldowns) {
    const Host host;
    // A begun stretch of time costs a whole gold. For type 0 a gold buys 50 seconds, so 50 cost 1
    // and 51 cost 2, and no time costs nothing. Type 42 has another rate: 5 seconds cost 5.
    constexpr struct {
        int type, seconds, gold;
    } kPrices[] = {{0, 0, 0}, {0, 1, 1}, {0, 50, 1}, {0, 51, 2}, {2, 121, 2}, {42, 5, 5}};
    for (const auto& [type, seconds, gold] : kPrices) {
        EXPECT_EQ(CDInfoUtil::getClearCDPrice(type, seconds), gold) << type << " " << seconds;
    }

    const ModelGameInfo* const clock = gameWorld()->getModelGameInfo();
    // 3000000000 lies above 2147483647, the largest signed number of 32 bits, so times have to be
    // kept in a wider type to compare rightly.
    receiveArguments(messages.hour, R"([{"lst": 3000000000}])"); // no longer a number of 32 bits
    CDinfo cooldown;
    // Ends ten seconds after the server's hour. While time is left, the lock decides between
    // Locked and Running; once the finishing time has passed, the cooldown is free even if it is
    // still locked.
    cooldown.loadData(json::parse(R"({"id": 20, "ft": 3000000010})"));
    EXPECT_EQ(CDInfoUtil::getCDStateByCDInfo(&cooldown), enCDState::Locked);
    cooldown.setIsCDLocked(false);
    EXPECT_EQ(CDInfoUtil::getCDStateByCDInfo(&cooldown), enCDState::Running);
    cooldown.setIsCDLocked(true);
    cooldown.setFinishTime(clock->getCurrentServerTime() - 1);
    EXPECT_EQ(CDInfoUtil::getCDStateByCDInfo(&cooldown), enCDState::Free);
    // A cooldown that the server has never mentioned must count as free, not as an error.
    const CDinfo* const unheardOf = gameWorld()->getModelCD()->getCDInfo(ModelCD::Campaign, 0);
    EXPECT_EQ(CDInfoUtil::getCDStateByCDInfo(unheardOf), enCDState::Free);
}

TEST(CityRules, recruitsEatWhatTheScreenSays) {
    // The last number is the food expected: 50 soldiers of level 10 without dry rations eat 2,
    // while a single one with 5 dry rations eats nothing.
    constexpr struct {
        int soldiers, level, dryRations, food;
    } kMeals[] = {{50, 10, 0, 2}, {1, 10, 5, 0}, {34, 5, 1, 0}, {200, 3, 10, 2}, {1000, 20, 50, 30}};
    for (const auto& [soldiers, level, dryRations, food] : kMeals)
        EXPECT_EQ(city::getFoodFor(soldiers, level, dryRations), food) << soldiers << " " << level;
    // The question turned round: how many soldiers of level 10 can be fed with 3 food and no dry
    // rations.
    EXPECT_EQ(city::getSoldiersFor(3, 10, 0), 100);
}

TEST(CityRules, foodIsPaidInWholeSilver) {
    // Cost and yield may differ at the same price. 300 food at 1.15 cost 345, but the double
    // nearest to 1.15 lies slightly below it, so cutting its hundredfold down gives 114, and 3 x
    // 114 is the 342 he gets. At 1.26 both are 378.
    constexpr struct {
        double price;
        int cost, yield; // of 300 food
    } kPrices[] = {{1.26, 378, 378}, {1.15, 345, 342}};
    for (const auto& [price, cost, yield] : kPrices) {
        EXPECT_EQ(trade::getFoodCost(300, price, false), cost) << price;
        // The flag doubles the cost, so 300 food at 1.26 come to 756.
        EXPECT_EQ(trade::getFoodCost(300, price, true), 2 * cost) << price;
        EXPECT_EQ(trade::getFoodYield(300, price), yield) << price;
    }
}

TEST(CityRules, waresAndOffices) {
    const Host host;
    gameWorld()->getModelWorkShop()->load(json::parse(R"({"hid": 1, "alv": 0})"));
    ModelWare ware;
    ware.load(json::parse(R"({"id": 0, "wq": 2, "rn": 10})"));
    // The expected prices share a base of 17000, times 1.2 here and times 2 in the next check.
    EXPECT_EQ(WareCell::getPrice(ware, 1.2), 20400);
    EXPECT_EQ(WareCell::getPrice(ware, 2), 34000);
    gameWorld()->getModelWorkShop()->load(json::parse(R"({"alv": 40000})")); // at the highest levels
    // At this level the price is 81 times the one before, 34000 x 81 = 2754000.
    EXPECT_EQ(WareCell::getPrice(ware, 2), 2754000);
    gameWorld()->getModelWorkShop()->load(json::parse(R"({"alv": 0})"));
    // Loading just an id leaves the quality and the other numbers as they were, and the shop still
    // has hid 1 from the first load. Ware 1 is therefore the one in demand and brings 1.3 times as
    // much: 20400 x 1.3 = 26520.
    ware.load(json::parse(R"({"id": 1})")); // the one in demand
    EXPECT_EQ(WareCell::getPrice(ware, 1.2), 26520);

    // Builds an office from a description and three names, and asks for the reward with index 1,
    // so the placeholder becomes B, the second name.
    const auto rewards = [](const char* description) {
        ModelOfficialRaw office;
        Json::Value row = json::parse(R"({"addCanRecruitGeneralName": ["A", "B", "C"]})");
        row["description"] = description;
        office.load(row);
        return OfficialCell::getRewardInfo(1, office);
    };
    using Lines = std::vector<std::string>;
    // The word "no." stands for no reward and gives no line at all.
    EXPECT_EQ(rewards("no."), Lines());
    // A comma alone doesn't divide a description. It does so only after the placeholder, where the
    // next line keeps its leading space; a comma before the placeholder, as in the last case,
    // stays within the line.
    EXPECT_EQ(rewards("a farm, a mine"), Lines{"a farm, a mine"});
    EXPECT_EQ(rewards("meet addCanRecruitGeneralName"), Lines{"meet B"});
    EXPECT_EQ(rewards("meet addCanRecruitGeneralName, a farm"), (Lines{"meet B", " a farm"}));
    EXPECT_EQ(rewards("in June, meet addCanRecruitGeneralName, a farm"),
              (Lines{"in June, meet B", " a farm"}));
}
