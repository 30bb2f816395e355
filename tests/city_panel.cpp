// The panels of the castle's buildings, played by taps: raising them, and what can be done in them.
#include "Classes/city/CityPanelView.h"
#include "Classes/city/Growth.h"
#include "Classes/models/ModelCD.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/GuideMgr.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/GameStepDefine.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/Pointing.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/Named.h"
#include "engine/input/touches.h"
#include "rules/OpeningRules.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

using namespace engine;

namespace {

using enum buildings::Building;
// The hall has to stay first: setLevel writes the buildings in this order, and tests read the
// hall's level from entry 0 of the server's list.
constexpr int kAllBuildings[] = {Hall,    Barracks,      Armoury,  FolkHouses, Academy,
                                 Granary, CountingHouse, Treasury, Workshop};

// A player whose buildings all have one level.
class Builder : public Player {
public:
    explicit Builder(int level, Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
        setLevel(level);
        // Without a map or another scene beneath, a text that a test finds comes from the windows
        // it has opened.
        SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true); // nothing lies below
        gameWorld()->getModelCD()->requestModelData();
        rest();
    }

    // Replaces the server's whole list of buildings and waits until the client has the new level.
    // The wait looks at the player's level alone: if that is right already it ends at once, so a
    // test that changes a single building afterwards has to wait for that one itself.
    void setLevel(int level) {
        Json::Value buildings;
        for (const int id : kAllBuildings) {
            Json::Value building;
            building["rid"] = id;
            building["lv"] = level;
            buildings.append(building);
        }
        own("castle", "bl", buildings);
        EXPECT_TRUE(host.stage.until([=] { return gameWorld()->getModelPlayerInfo()->getLevel() == level; }));
    }
    // Puts the panel straight on the scene, as no map is there to be tapped. The pointer is good
    // for as long as the panel is open.
    CityPanelView* open(int building) {
        CityPanelView* panel = CityPanelView::CityFormWithWorldCityId(building);
        host.scene()->addChild(panel, 135);
        rest();
        return panel;
    }
    // False, too, when another window lies over the panel.
    bool isOpen() { return dynamic_cast<CityPanelView*>(CCWinForm::uppermost()); }
};

// Taken from the rules, so that the tests move along when the first wait does.
constexpr int kFirstWait = opening::kHallWaits[0].level; // of the hall, for the campaign
// These are points of the window; where the stage is touched directly they first go through
// toWorld. What kFirst and kSecond hit depends on the building: in the hall the levy and the
// promotion, in the barracks recruiting and the call to arms.
constexpr Point kUpgrade{698, 241}, kFirst{267, 148}, kSecond{431, 148}, kClose{762, 520};

} // namespace

TEST(CityPanel, everyBuilding) {
    for (const Size shape : kShapes) {
        // Level 22 is the first at which the hall also has its promotion button, so the picture
        // shows it too.
        Builder player(22, shape);
        for (const int building : kAllBuildings) {
            player.open(building);
            player.look(("city_panel_" + convertToString(building)).c_str());
            player.tapAt(kClose);
            EXPECT_FALSE(player.isOpen()) << building;
        }
    }
}

// Whoever may not build higher yet hears whom to beat first.
TEST(CityPanel, tellsWhatTheHallWaitsFor) {
    Builder player(1);
    for (const int level : {70, 140}) {
        player.setLevel(level);
        player.open(Hall);
        const std::string wait =
            text("BuildUpgradeTopTip", GameStepDefine::getCompletedMapName(opening::getStepAbove(level)));
        // The reason is already there on opening; the tap below must give the same one as an
        // answer.
        EXPECT_TRUE(player.host.stage.sees(wait)) << "before he taps";
        player.tapAt(kUpgrade);
        EXPECT_TRUE(player.reads(wait));
        player.save("city_panel_hall_waits");
        player.tapAt(kClose);
    }
    // A server may have reasons of its own.
    player.setLevel(kFirstWait + 1);
    player.open(Hall);
    // The server's answer is delivered by hand, without a tap. For this refusal the window has
    // just its general words.
    receiveArguments(messages.raiseBuilding, "[5, 0]");
    EXPECT_TRUE(player.sees("CityPanelView_NotYet"));
    player.tapAt(kClose);
    // So does whoever wants another building to rise above such a hall, and is led to that battle.
    player.setLevel(kFirstWait);
    player.open(Barracks);
    const std::string wait = text("BuildUpgradeTopTip", text("GameStepDefine_Force1"));
    EXPECT_TRUE(player.host.stage.sees(wait));
    player.tapAt(kUpgrade);
    EXPECT_TRUE(player.sees("mainTaskView_Tofinish_Btn"));
    EXPECT_FALSE(player.host.stage.sees(text("CityPanelView_LevelTip")));
    player.save("city_panel_campaign_first");
    player.press("mainTaskView_Tofinish_Btn");
    player.rest();
    EXPECT_FALSE(player.isOpen());
    // The button closes the panel and changes the scene, so he arrives at the battle itself.
    EXPECT_EQ(SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->getContext(), "battleScene");
}

TEST(CityPanel, raisesBuildings) {
    Builder player(kFirstWait);
    player.fill("sl", 1000000);
    player.open(Hall);
    player.tapAt(kUpgrade);
    EXPECT_TRUE(player.reads(text("BuildUpgradeTopTip", text("GameStepDefine_Force1"))));
    // The panel stays open meanwhile, so the next tap must go by the new progress and not by what
    // held when it was opened.
    player.own("playerInfo", "gs", 1000); // he has come further
    player.tapAt(kUpgrade);
    player.save("city_panel_builders");
    EXPECT_TRUE(player.reads(text("CityView_XXLevel", kFirstWait + 1)));
    player.pass(2);
    player.look("city_panel_raised");
    player.tapAt(kClose);

    // The hall is now one level above the armoury. The first tap uses that up, and the second is
    // refused because no building may pass the hall.
    player.open(Armoury);
    player.tapAt(kUpgrade);
    EXPECT_TRUE(player.reads(text("CityView_XXLevel", kFirstWait + 1)));
    player.tapAt(kUpgrade);
    EXPECT_TRUE(player.sees("CityPanelView_LevelTip"));
    player.press("mainTaskView_Tofinish_Btn");
    EXPECT_TRUE(player.reads("Main Hall")) << "he is led there";
    player.tapAt(kClose);

    player.setLevel(10); // far below the end of peace
    // One builder with no work behind him, so that a rest can't stop the quick taps that follow.
    player.own("cd", "cl", json::parse(R"([{"id": 20, "ft": 0, "lc": false}])"));
    player.open(Hall);
    player.rest();
    player.hammer(kUpgrade);
    player.rest();
    // Entry 0 is the hall. Three levels in one burst, 10 to 13: taps that come before an answer
    // aren't lost here.
    EXPECT_EQ(player.has("castle", "bl")[0]["lv"], 13) << "each tap counts";
    player.tapAt(kClose);

    player.open(Barracks);
    // The silver goes while the panel is open, and the tap must notice it.
    player.fill("sl", 0);
    player.tapAt(kUpgrade);
    EXPECT_TRUE(player.sees("CityPanelView_CoinShortage"));
}

// What the window promises is what the server gives.
TEST(CityPanel, tellsWhatTheNextLevelBrings) {
    // For each building the words of the promise, and the part and field of the server's document
    // where the gain turns up.
    const struct {
        int building;
        const char *words, *part, *field;
    } kCases[] = {{Hall, "Growth_Silver", "playerInfo", "slm"},
                  {Granary, "Growth_Granary", "playerInfo", "fdm"},
                  {Workshop, "Growth_Workshop", "workShop", "wlv"}};
    Builder player(37);
    player.fill("sl", 1000000);
    player.own("playerInfo", "gs", 4000);
    for (const auto& [building, words, part, field] : kCases) {
        player.open(building);
        // Read before the tap, because afterwards the window speaks of the level after next.
        const std::vector<std::string> shown = player.host.stage.texts();
        const int before = player.has(part, field).asInt();
        player.tapAt(kUpgrade);
        EXPECT_TRUE(player.patiently([&] { return player.has(part, field) != before; })) << words;
        // The workshop's promise counts double what wlv gains: a step of 1 is announced as 2.
        const int more = (player.has(part, field).asInt() - before) * (building == Workshop ? 2 : 1);
        const std::string promise = text(words, more);
        EXPECT_TRUE(std::ranges::any_of(shown, [&](const std::string& line) {
            return line.find(promise) != line.npos;
        })) << promise;
        player.pass(4);
        player.tapAt(kClose);
    }
}

// The lord rises with his hall: several levels are one moment, and it holds no finger up.
TEST(CityPanel, celebratesTheLordsLevel) {
    Builder player(10);
    player.own("playerInfo", "gs", 1000);
    player.fill("sl", 1000000);
    player.open(Hall);
    // Tapped one after the other, so that the three levels fall into one celebration.
    for (const int level : {11, 12, 13}) {
        player.tapAt(kUpgrade);
        EXPECT_TRUE(player.reads(text("Growth_Level", level)));
    }
    // The sum runs over the three levels from 10 to 13 and names together what they brought; the
    // line after it looks ahead to level 20.
    EXPECT_TRUE(player.reads(text("Growth_Sum", 3,
                                  "farms, the food market, the arena, four places in each "
                                  "formation and the formation Plum Blossom")));
    EXPECT_TRUE(player.reads(text("Growth_Later", 20, "merchants and the formation Hammer")));
    player.save("city_panel_celebrated");
    player.pass(2);
    player.tapAt(kUpgrade);
    // After the pause just the step from 13 to 14 is told, not the sum again.
    EXPECT_TRUE(player.reads(text("Growth_Now", growth::tell(Hall, 13, 14)))) << "he has read all else";
    // Back is tried over and over, since a single try could fall into the time when the answer is
    // still out.
    EXPECT_TRUE(player.host.stage.until([&] { // while an answer is missing nothing closes
        player.host.stage.back();
        return !player.isOpen();
    }));
    // Time for a late celebration to appear, if there were one.
    player.pass(0.5f);
    EXPECT_FALSE(player.host.stage.sees(text("Growth_Level", 14))) << "it would cover what comes next";
}

TEST(CityPanel, raisesWhileTheFingerStays) {
    // One level below the campaign's first wait: the finger may raise the hall once and must then
    // stop.
    Builder player(kFirstWait - 1);
    player.fill("sl", 1000000);
    player.open(Hall);
    player.pass(1);
    const Point upgrade = player.host.window()->toWorld(kUpgrade);
    player.host.stage.press(upgrade);
    EXPECT_TRUE(player.reads(text("BuildUpgradeTopTip", text("GameStepDefine_Force1")))) << "it waits";
    // The finger stays down for two more seconds after the refusal, and the level must not move.
    player.pass(2);
    player.host.stage.release(upgrade);
    player.rest();
    EXPECT_EQ(player.has("castle", "bl")[0]["lv"], kFirstWait);
}

// A finger that stays, and taps in a row, end where one would think again.
TEST(CityPanel, raisesNoFurtherThanOneWouldWant) {
    constexpr const char* kAtAim = "NextAim_Hall";
    constexpr const char* kDear = "Repeat_Dear";
    Builder player(20);
    // The level as the client knows it, not the server's.
    const auto level = [&] { return gameWorld()->getModelMainCastle()->getBuilding(Academy).getLv(); };
    // Sets the same start for each part: hall 20, academy 15, an idle builder, and the silver
    // given. The academy is lowered after setLevel, which would overwrite it.
    const auto begin = [&](int silver) {
        player.setLevel(20);
        player.server.edit([](Json::Value& document) {
            for (Json::Value& building : (*document["players"].begin())["castle"]["bl"])
                if (building["rid"] == int(Academy)) building["lv"] = 15;
        });
        player.own("cd", "cl", json::parse(R"([{"id": 20, "ft": 0, "lc": false}])"));
        // setLevel doesn't wait for this change: the hall, and with it the player's level, is 20
        // either way.
        EXPECT_TRUE(player.patiently([&] { return level() == 15; }));
        player.fill("sl", silver);
        player.open(Academy);
        player.pass(3);
    };
    const Point upgrade = player.host.window()->toWorld(kUpgrade);
    begin(1000000);
    // The price of the step from 15 to 16; the amounts of silver below are multiples of it.
    const int price = gameWorld()->getModelMainCastle()->getBuilding(Academy).getCostSilver();
    player.host.stage.press(upgrade);
    EXPECT_TRUE(player.sees(kAtAim));
    player.save("city_panel_series");
    player.host.stage.release(upgrade);
    // The hall has level 20, so the series ends there although the silver would go further.
    EXPECT_EQ(level(), 20);
    player.tapAt(kClose);

    begin(6 * price);
    player.host.stage.press(upgrade);
    EXPECT_TRUE(player.sees(kDear));
    player.pass(2);
    player.host.stage.release(upgrade);
    // With 9360 as the price he has 56160. The first step takes a sixth, the second some 10000 of
    // 46800, still below a quarter. Of the 36000 or so left a quarter is about 9000, and the third
    // step costs more.
    EXPECT_EQ(level(), 17) << "a quarter of his silver";
    player.tapAt(kClose);

    // 14040 for a price of 9360. The first step is taken though it costs two thirds of his silver,
    // so the quarter doesn't bind it. The 4680 left don't pay for another, and he is told that and
    // not that it is dear.
    begin(price * 3 / 2);
    player.host.stage.press(upgrade);
    EXPECT_TRUE(player.reads("than you have")) << "another press would be in vain";
    player.save("city_panel_missing");
    player.host.stage.release(upgrade);
    EXPECT_EQ(level(), 16);
    player.tapAt(kClose);

    begin(6 * price);
    // Quick taps end at the same level as the finger that stays, even when he begins a second
    // burst.
    for (int i = 0; i < 2; ++i) player.hammer(upgrade);
    EXPECT_TRUE(player.sees(kDear));
    EXPECT_EQ(level(), 17);
    player.tapAt(kClose);

    // Nobody pays a price that he hasn't seen: the second tap comes before the answer to the first, or when
    // the new house has just been drawn, slowly.
    begin(1000000);
    // First the second tap comes before the answer, from level 15; then it comes just after the
    // new house, from level 16. In both rounds a single level may be added.
    for (const bool isLate : {false, true}) {
        const int before = level();
        const auto tap = [&] {
            // Put straight into the touches, with no frame in between, so that two taps can wait
            // for the same frame.
            for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
                touches().put(0, phase, upgrade);
        };
        tap();
        if (!isLate) tap();
        for (int i = 0; i < 60'000 && level() == before; ++i) { // the answer comes at once, for him
            // No game time passes in these frames, only real time for the answer to arrive. So the
            // 0.15 seconds below are counted from the moment the new level is there.
            player.host.stage.frame(0);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        player.host.stage.frame(0.15f);
        if (isLate) tap();
        player.host.stage.frame(0.15f);
        EXPECT_TRUE(player.reads("It costs more now"));
        player.pass(5);
        player.rest();
        EXPECT_EQ(level(), before + 1);
    }
}

// One tap for several levels: it tells where it ends, pays just what it says, and counts once.
TEST(CityPanel, raisesFarByOneTap) {
    // The aim is the level where the one tap should end, written out by hand, so that a change of
    // the limits shows here.
    const struct {
        int building, level, hall, step, silver, aim; // 0: nothing is offered
    } kCases[] = {
        {Academy, 15, 20, 2000, 1000000, 20}, // as the hall
        {Academy, 19, 20, 2000, 1000000, 0},  // one level is for the other button
        {Academy, 15, 20, 2000, 39000, 17},   // 9360 and 10000 something: half of his silver
        {Academy, 15, 20, 2000, 20000, 0},
        {Hall, 5, 5, 0, 1000000, kFirstWait}, // the campaign comes first
        {Hall, 10, 10, 1000, 1000000, 15},    // peace ends there
        {Hall, 15, 15, 1000, 1000000, 0},
    };
    Builder player(20);
    for (const auto& [building, level, hall, step, silver, aim] : kCases) {
        const auto getLevel = [id = building] {
            return gameWorld()->getModelMainCastle()->getBuilding(id).getLv();
        };
        player.setLevel(hall);
        // Changes just the building under test. For the hall the level is the same as before,
        // since setLevel has already given it.
        player.server.edit([&](Json::Value& document) {
            for (Json::Value& one : (*document["players"].begin())["castle"]["bl"])
                if (one["rid"] == building) one["lv"] = level;
        });
        player.own("cd", "cl", json::parse(R"([{"id": 20, "ft": 0, "lc": false}])"));
        player.own("playerInfo", "gs", step);
        player.fill("sl", silver);
        EXPECT_TRUE(player.patiently([&] { return getLevel() == level; }));
        player.open(building);
        player.pass(1);
        const Node* const far = ui::named("raise far");
        // Offered when two levels or more can be had. With 20000 silver half is 10000, which pays
        // the first step of 9360 but no second, so the button is missing.
        EXPECT_EQ(far != nullptr, aim > 0) << building << " " << level << " " << silver;
        // Also asks for the button itself, so that a failed expectation above doesn't end in a
        // crash.
        if (aim > 0 && far) {
            int price = 0;
            // The price is counted from the level one leaves: from 15 to 17 it adds the costs at
            // 15 and at 16.
            for (int i = level; i < aim; ++i)
                price += gameWorld()->getModelMainCastle()->getBuilding(building).getCostSilver(i);
            EXPECT_TRUE(player.reads(text("CityPanelView_RiseTo", aim, price)));
            player.hammer(far->getWorldBox().centre());
            EXPECT_TRUE(player.patiently([&] { return getLevel() == aim; })) << getLevel();
            EXPECT_TRUE(player.reads(text("Growth_Level", aim)));
            player.pass(5);
            EXPECT_EQ(getLevel(), aim) << "the other taps meant the same";
            // Paid once, to the coin: had a second tap been taken, more silver would be gone.
            EXPECT_EQ(player.has("playerInfo", "sl"), silver - price);
        }
        player.tapAt(kClose);
    }
}

// Whoever has been sent to raise it is offered all of it, too.
TEST(CityPanel, raisesFarAlsoWhereAFingerPoints) {
    Builder player(19);
    // Replaces the list that the constructor wrote: there are now just a hall of 19 and an academy
    // of 10, far enough apart for several levels.
    player.own("castle", "bl", json::parse(R"([{"rid": 0, "lv": 19}, {"rid": 8, "lv": 10}])"));
    player.fill("sl", 1000000);
    EXPECT_TRUE(player.patiently(
        [] { return gameWorld()->getModelMainCastle()->getBuilding(Academy).getLv() == 10; }));
    ActiveOption::openAcademyView();
    // The finger points at the ordinary upgrade button, while the test will use the other one.
    pointing::pointAt("shengji");
    player.rest();
    player.pass(1);
    EXPECT_TRUE(ui::named("raise far"));
    player.look("city_panel_pointed_at");
    const auto isPointing = [&] { return player.host.scene()->getChildByTag(GuideMgr::kArrow) != nullptr; };
    EXPECT_TRUE(isPointing());
    player.tapNamed("raise far");
    player.rest();
    // Raising by the far button has to satisfy the finger just as well, or it would go on pointing
    // at something already done.
    EXPECT_FALSE(isPointing()) << "he has raised it";
}

TEST(CityPanel, showsWhatComesWhileTheHallRises) {
    Builder player(21);
    player.fill("sl", 1000000);
    player.own("playerInfo", "gs", 2000);
    player.open(Hall);
    // Null until the hall has level 22; at 21 the button isn't even made.
    const auto hasOffices = [] { return ui::named("shengguan") != nullptr; };
    EXPECT_FALSE(hasOffices());
    // Three for each level of the hall: 63 at level 21 and 66 at 22. Once it has risen, 66 is the
    // present value and 69 the next.
    EXPECT_TRUE(player.reads(text("Growth_Upkeep", 1000, 66, 63))) << "what becomes dearer";
    player.tapAt(kUpgrade);
    EXPECT_TRUE(player.patiently(hasOffices));
    EXPECT_TRUE(player.reads(text("Growth_Upkeep", 1000, 69, 66)));
    // More taps on the same spot must neither remove the new button nor be caught by it.
    player.hammer(kUpgrade); // again, with the new button there
    EXPECT_TRUE(hasOffices());
}

// A target's way into the hall leads to its upgrade; what the hall can do comes with it.
TEST(CityPanel, showsTheLevyOnceTheHallHasRisen) {
    Player player;
    player.start();
    player.play("Zhao");
    player.fill("sl", 1000000);
    SFGameSimulator::sendLocal(LocalMessage::OpenLevyHall, int(Hall));
    player.rest();
    // A button that is missing and one that is hidden both count as no levy.
    const auto levies = [] { return ui::named("zhengshou") && ui::named("zhengshou")->isShown(); };
    EXPECT_FALSE(levies());
    // One tap has to be enough, so the player's first hall must stand just one level below the
    // levy's. The button appears in the window that is already open.
    player.tapAt(kUpgrade);
    EXPECT_TRUE(player.patiently(levies));
}

TEST(CityPanel, speaksOfARestOnlyWhenOneComes) {
    // In seconds: 9000 are the 150 minutes of the last case.
    constexpr int kNearlyEnough = 7190, kTooMuch = 9000;
    const struct {
        int first, second; // seconds of work behind the builders
        const char* words;
    } kCases[] = {{0, 0, ""},
                  {kNearlyEnough, kNearlyEnough, ""},
                  {0, kTooMuch, ""},
                  {kNearlyEnough, kTooMuch, "min of rest"},
                  {kTooMuch, kTooMuch, "The builders rest for 150 min more."}};
    Builder player(8);
    for (const auto& [first, second, words] : kCases) {
        Json::Value queues;
        for (const int work : {first, second}) {
            Json::Value queue;
            queue["id"] = 20 + int(queues.size());
            queue["ft"] = Json::Int64(player.server.now() + work);
            // Only a queue with too much work is marked; one just short of it still takes more.
            queue["lc"] = work == kTooMuch;
            queues.append(queue);
        }
        player.own("cd", "cl", queues);
        // Asked for explicitly, so that the panel is opened with the new queues known.
        gameWorld()->getModelCD()->requestModelData();
        player.rest();
        player.open(Hall);
        // The words must also be absent in the silent cases, not merely present in the others.
        EXPECT_EQ(player.host.stage.sees(" rest"), *words != 0) << first << " " << second;
        EXPECT_TRUE(player.host.stage.sees(words)) << words;
        if (*words) player.look("city_panel_rest_ahead");
        player.tapAt(kClose);
    }
}

TEST(CityPanel, buildersWithTooMuchToDo) {
    Builder player(8);
    const int64_t now = player.server.now();
    player.server.edit([&](Json::Value& document) {
        for (Json::Value& cooldown : (*document["players"].begin())["cd"]["cl"]) {
            const int id = cooldown["id"].asInt();
            if (id != 20 && id != 21) continue;
            // Both builders are over their limit, the second by less; the window goes by the one
            // who is free first.
            cooldown["ft"] = Json::Int64(now + (id == 20 ? 9000 : 8000));
            cooldown["lc"] = true;
        }
    });
    player.fill("gl", 100);
    player.open(Hall);
    player.tapAt(kUpgrade);
    // 8000 seconds are 2:13:20. The seconds are left out because the clock runs on.
    EXPECT_TRUE(player.reads("02:13:"));
    player.save("city_panel_clear");
    player.press("Common_Comfirm");
    player.rest();
    // 8000 seconds at 120 for each gold make 66.7, rounded up to 67, and 100 - 67 = 33.
    EXPECT_EQ(player.has("playerInfo", "gl"), 33); // two minutes for each gold, of the shorter work
    player.tapAt(kUpgrade);
    EXPECT_TRUE(player.reads(text("CityView_XXLevel", 9)));
}

TEST(CityPanel, warnsOfTheEndOfPeace) {
    Builder player(15);
    player.fill("sl", 1000000);
    player.open(Hall);
    player.tapAt(kUpgrade);
    player.save("city_panel_peace");
    // After a refusal the next tap has to ask again, and only the confirmation raises the hall to
    // 16.
    player.press("Common_Cancle");
    player.tapAt(kUpgrade);
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.reads(text("CityView_XXLevel", 16)));
}

TEST(CityPanel, callsToArms) {
    constexpr int kRest = 1200;
    for (const Size shape : kShapes) {
        Builder player(15, shape);
        // Two calls are left today: one for now, one for after the rest.
        player.own("conscription", "ft", 2);
        ActiveOption::openBrrackView();
        EXPECT_TRUE(player.reads(text("CityPanelView_MayRecurtNum", 2850)));
        const int soldiers = player.has("playerInfo", "sn").asInt();
        player.tapAt(kSecond);
        EXPECT_TRUE(player.sees("ConscriptionResult_ConscriptTroops"));
        EXPECT_TRUE(player.reads("+2,850"));
        player.save("city_panel_called");
        // The soldiers are counted on the server, not just announced in the result.
        EXPECT_EQ(player.has("playerInfo", "sn"), soldiers + 2850);
        player.tapAt(kClose); // the result
        player.pass(3);
        player.look("city_panel_waits");
        EXPECT_TRUE(player.reads("00:19:"));

        player.tapAt(kSecond); // too early
        // Still one call left: a tap during the rest must not use it up.
        EXPECT_EQ(player.has("conscription", "ft"), 1);
        // The server's clock jumps by the rest, and the stage gets a frame of the same length, so
        // that both sides have waited.
        player.server.jump(kRest);
        player.host.stage.frame(kRest);
        EXPECT_TRUE(player.reads(text("CityPanelView_MayRecurtNum", 2850)));
        player.tapAt(kSecond);
        player.tapAt(kClose);
        EXPECT_TRUE(player.sees("CityPanelView_TimesExhausted "));
        // With the last call spent, a countdown to the next would promise something that doesn't
        // come.
        EXPECT_FALSE(player.host.stage.sees(text("CityPanelView_NextRecurit"))) << "there is none today";
    }
}

TEST(CityPanel, countDownsFollowTheServersClock) {
    Builder player(15);
    ActiveOption::openBrrackView();
    player.tapAt(kSecond);
    player.tapAt(kClose);
    EXPECT_TRUE(player.reads("00:19:"));
    // The server's time alone jumps, without a long frame on the stage. 1200 - 600 seconds leave
    // ten minutes, so the clock must show nine and some seconds.
    player.server.jump(600);
    EXPECT_TRUE(player.reads("00:09:"));
    // An hour for each second: the ten minutes left are over in a sixth of a second.
    player.server.setSpeed(3600);
    EXPECT_TRUE(player.reads(text("CityPanelView_MayRecurtNum", 2850)));
}

TEST(CityPanel, opensWhatBelongsToABuilding) {
    // High enough for the buttons listed here; the promotion, for one, needs level 22.
    Builder player(34);
    constexpr struct {
        int building;
        Point button;
        const char* shows;
    } kCases[] = {
        {Hall, kFirst, "TaxView_Levy"},
        {Hall, kSecond, "OfficialView_Promotion"},
        {Barracks, kFirst, "ConscriptionView_Recruit"},
        {Academy, kFirst, "ArmyTrainningView_StartTraining"},
        {Granary, kFirst, "FoodMarketView_BuyForage"},
        {Workshop, kFirst, "WorkShopView_SellingGoods"},
    };
    for (const auto& [building, button, shows] : kCases) {
        player.open(building);
        player.tapAt(button);
        EXPECT_TRUE(player.sees(shows)) << shows;
        // The panel gives way to the window it opens, so that one step back, below, leads out of
        // both.
        EXPECT_FALSE(player.isOpen()) << shows;
        player.rest();
        player.host.stage.back();
        EXPECT_FALSE(player.host.stage.sees(text(shows))) << shows;
    }

    // The tutorial's orders: to the levy, and away.
    player.open(Hall);
    // The order goes to the open panel and has the same effect as a tap on its levy button.
    SFGameSimulator::sendLocal(LocalMessage::Tutor, 6);
    EXPECT_TRUE(player.sees("TaxView_Levy"));
    EXPECT_FALSE(player.isOpen());
    player.open(Hall);
    SFGameSimulator::sendLocal(LocalMessage::ClosePanel);
    EXPECT_TRUE(player.host.stage.until([&] { return !player.isOpen(); }));
}

TEST(CityPanel, promotionComesWithTheLevel) {
    constexpr int kPromotionTag = CityPanelView::kLevyTag + 1;
    Builder player(21);
    // Below 22 the node is missing altogether, unlike the levy's button, which can be there and
    // hidden.
    EXPECT_FALSE(player.open(Hall)->getContainer()->getChildByTag(kPromotionTag));
    player.tapAt(kClose);
    player.setLevel(22);
    EXPECT_TRUE(player.open(Hall)->getContainer()->getChildByTag(kPromotionTag));
}

TEST(CityPanel, soldiersOfACall) {
    const Host host;
    // From 1 to 16 a level adds 150: 750 + 14 * 150 = 2850 at 15. Higher up the steps differ, so
    // the table has levels from several stretches, and level 0 for barracks that aren't built.
    constexpr struct {
        int level, soldiers;
    } kCases[] = {{0, 0},      {1, 750},     {15, 2850},   {16, 3000},   {42, 7200},  {62, 11000},
                  {82, 15220}, {101, 20240}, {120, 24800}, {121, 25040}, {150, 32000}};
    for (const auto& [level, soldiers] : kCases) {
        // Loads a castle that has nothing but barracks, so that no other building can have a part
        // in the number.
        gameWorld()->getModelMainCastle()->load(
            json::parse(formatString(R"({"bl": [{"rid": 2, "lv": %d}]})", level)));
        // In spite of its name the function gives a number of soldiers. It takes no argument and
        // reads the castle just loaded.
        EXPECT_EQ(CityPanelView::conscriptionRemainTime(), soldiers) << level;
    }
}
