// The world map and what lies on it, played by taps: cities, castles, fields and mines.
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelResource.h"
#include "Classes/quests/ComonTag.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/NextSteps.h"
#include "Classes/ui/Scout.h"
#include "Classes/ui/Words.h"
#include "Classes/world/CastleRide.h"
#include "Classes/world/ResourceView.h"
#include "Classes/world/Roads.h"
#include "practice/world.h"
#include "rules/Messages.h"
#include "rules/RealmRules.h"
#include "tests/models.h"
#include "tests/players/traveller.h"

#include <set>

using namespace engine;

// One long story, played anew on each screen shape, since many taps go to fixed points that have
// to hit in every layout. Later steps build on earlier ones: he can only be refused a second move
// because he has just made the first.
TEST(WorldMap, citiesAreEnteredEnrichedAndMovedTo) {
    for (const Size shape : kShapes) {
        Traveller player(shape);
        player.save("world_map");
        player.tapCity(player.kHome);
        EXPECT_TRUE(player.sees("WorldCityForm_HaveupInCity"));
        player.save("world_city");
        player.tapAt(player.kInvest);
        constexpr Point kTenTimes{234, 327};
        player.tapAt(kTenTimes);
        player.save("world_invest");
        const int prestige = player.number("ww");
        player.press("Common_Comfirm");
        player.rest();
        EXPECT_GT(player.number("ww"), prestige);
        EXPECT_FALSE(player.host.stage.sees(text("Common_Comfirm"))) << "the city has his silver";

        player.tapCity(player.kHome);
        player.tapAt(player.kInvest);
        // One step back closes the investing form only, and the city's form beneath it is left.
        player.host.stage.back();
        EXPECT_TRUE(player.sees("WorldCityForm_HaveupInCity")) << "back at the city";
        player.host.stage.back();
        // Five short of a day's limit. The client counts 25 then, so the limit is 30; the wait is
        // needed, or the form could open with the old count.
        player.server.edit([](Json::Value& document) {
            (*document["players"].begin())["invested"] = realm::kInvestedADay - 5;
        });
        EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelWorld()->getInvestedToday() == 25; }));
        player.tapCity(player.kHome);
        player.tapAt(player.kInvest);
        player.tapAt(kTenTimes);
        player.press("Common_Comfirm");
        // Ten asked for, five left: the words name the five.
        EXPECT_TRUE(player.reads(text("WorldInvestCityForm_Left", 5)));
        player.save("world_invested");
        player.host.stage.back();
        player.host.stage.back(); // from the city, too

        player.tapCity(104);
        player.tapAt(player.kMigrate);
        player.save("world_move");
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.sees("WorldMapLayer_MigrationSuccessful"));
        EXPECT_EQ(player.number("cid"), 104);
        EXPECT_TRUE(player.reads(text("WorldView_Rivals", 60))) << "the rings have changed";

        player.tapCity(player.kHome);
        player.tapAt(player.kMigrate);
        EXPECT_TRUE(player.sees("WorldCityForm_MigrationLeft")); // it needs a day's rest
        player.host.stage.back();
        player.rest();

        player.tapCity(104);
        player.tapAt(player.kEnter);
        // He lives in 104 since the move, so his own name stands among its lords.
        EXPECT_TRUE(player.reads("Zhao"));
        player.save("world_local");
        player.host.stage.back();

        constexpr int kClosed = 103;
        player.own("playerInfo", "gs", 2000); // as if he had not come so far yet
        // City 103 stays open on the client until it has heard of the change; a tap before that
        // could bring up the usual form.
        EXPECT_TRUE(player.patiently([] {
            return gameWorld()->getModelWorld()->getVisibleCityList().get(kClosed).getoperable() == 1;
        }));
        player.tapCity(kClosed);
        EXPECT_TRUE(player.reads("Beat Jia Xu in the campaign"));
        player.save("world_closed");
    }
}

// A ride starts when the server reports a new city while the map is shown. Left alone it ends by
// itself; a tap, the back key or leaving the map ends it at once. Each case begins with a new
// player.
TEST(WorldMap, aCastleThatMovesRidesThereAndATapOrTheBackKeyEndsIt) {
    constexpr int kThere = 104;
    enum End { Waits, Taps, GoesBack, LeavesTheMap };
    for (const End end : {Waits, Taps, GoesBack, LeavesTheMap}) {
        Traveller player;
        Stage& stage = player.host.stage;
        // The ride counts as running while it is the uppermost form; with another form on top, or
        // none, the cast gives null.
        const auto isRiding = [] { return dynamic_cast<CastleRide*>(CCWinForm::uppermost()) != nullptr; };
        player.tapCity(kThere);
        player.own("playerInfo", "cid", kThere);
        ASSERT_TRUE(stage.until(isRiding));
        EXPECT_FALSE(stage.sees(text("WorldCityForm_frText"))) << "the city's form waits";
        // Far enough into the ride that an early end can be told from a natural one: in the case
        // Waits it must still be running below.
        stage.step(1);
        if (end == Taps) stage.tap(adapterGetScreenCenter());
        if (end == GoesBack) director().keyBack(), stage.step(0.1f);
        // The map is left and opened again, and the ride must not go on there.
        if (end == LeavesTheMap) {
            ActiveOption::openCastleView();
            player.rest();
            ActiveOption::openWorldView();
            player.rest();
        }
        EXPECT_EQ(isRiding(), end == Waits);
        if (end == Waits) player.save("world_ride");
        EXPECT_TRUE(stage.until([&] { return !isRiding(); }));
        // The form that the ride held back comes now and knows the new home. Whoever left the map
        // has lost that form, so nothing is asked of it.
        EXPECT_TRUE(end == LeavesTheMap || player.sees("WorldCityForm_HaveupInCity")) << end;
    }
}

// On the map the way back lies where the castle has its button for the world. Taps in haste
// mustn't lead back at once, but a tap after the map has settled must.
TEST(WorldMap, whoTapsItsButtonInHasteStaysThere) {
    Traveller player;
    ActiveOption::openCastleView();
    player.rest();
    player.pass(3);
    // Looked up once, before the first tap: afterwards the castle's button is no longer what lies
    // at this point.
    const Point place = ui::named("world")->getWorldBox().centre();
    const auto isThere = [] { return scenes()->getCurrentScene() == scenes()->getScene("worldScene"); };
    const auto tap = [&] {
        player.host.stage.press(place);
        player.host.stage.release(place);
    };
    for (int i = 0; i < 3; ++i) {
        // The first tap opens the map, the second and third fall on it 0.7 and 1.4 seconds later.
        tap();
        player.pass(0.7f);
        EXPECT_TRUE(isThere()) << i;
    }
    player.rest(); // the map has come
    player.pass(2);
    // The same point as before; only the time that has passed makes it count now.
    tap();
    player.pass(0.2f);
    EXPECT_FALSE(isThere()) << "the way back lies there";
}

TEST(WorldMap, noNameCoversHisBanner) {
    for (const Size shape : kShapes) {
        Traveller player(shape);
        for (const int city : {102, 110}) { // close below others
            // Away from the map first, so that it is opened again for the new city.
            ActiveOption::openCastleView();
            player.own("playerInfo", "cid", city);
            player.patiently([=] { return gameWorld()->getModelPlayerInfo()->getCityId() == city; });
            ActiveOption::openWorldView();
            player.rest();
            const Node *const town = player.host.stage.find(player.kCity + city), *const banner =
                                                                                      ui::named("banner");
            // Makes sure that the banner stands at this town, or the next check could succeed with
            // a banner far from any name.
            EXPECT_TRUE(banner->getWorldBox().meets(town->getWorldBox()));
            EXPECT_EQ(ui::hiddenBy(banner->getWorldBox(), ui::wordsIn(town->getParent(), banner)), 0) << city;
            player.save(formatString("world_banner_%d", city).c_str());
        }
    }
}

// Tries the road from each city to its capital. That is enough for all pairs, as two such roads
// meet there. Kingdom 0 runs up to city 112, kingdom 1 to 212, kingdom 2 to 312.
TEST(WorldMap, roadsLeadFromEachCityToAllOthersOfItsKingdom) {
    Traveller player;
    const auto placeOf = [](int city) {
        const ModelCityRaw& row = gameWorld()->getModelWorld()->getCityRaw(city);
        // The stored positions are doubled to the scale in which findRoad() gives its points, or
        // front() and back() couldn't equal them.
        return Point{2.0f * float(row.getPosX()), 2.0f * float(row.getPosY())};
    };
    for (int kingdom = 0; kingdom < 3; ++kingdom) {
        const Point capital = placeOf(realm::capitalOf(kingdom));
        for (int city = realm::capitalOf(kingdom) + 1; city <= 100 * (kingdom + 1) + 12; ++city) {
            const std::vector<Point> road = findRoad(placeOf(city), capital);
            // More than the two ends: at least one point must lie between.
            EXPECT_GT(road.size(), 2u) << city;
            EXPECT_EQ(road.front(), placeOf(city));
            EXPECT_EQ(road.back(), capital);
        }
    }
}

TEST(WorldMap, aFingerThatDragsOpensNothingAndTwoFingersZoom) {
    Traveller player;
    Stage& stage = player.host.stage;
    const Node* const home = stage.find(300 + player.kHome);
    const Point before = home->getWorldBox().centre();
    // The first drag begins on the city itself, where a tap would open its form. Together they
    // come to -20 across and +20 upright, so the map doesn't end where it began.
    for (const Point way : {Point{-120, -60}, Point{100, 80}}) stage.drag(before, before + way);
    EXPECT_FALSE(stage.sees(text("WorldCityForm_frText")));
    EXPECT_NE(home->getWorldBox().centre().x, before.x);

    const float width = home->getWorldBox().size.width,
                words = stage.find("Chenliu")->getWorldBox().size.height;
    // The fingers part from 50 to 300, six times as wide, but the map stops at 1.25.
    stage.pinch(50, 300);
    EXPECT_NEAR(home->getWorldBox().size.width, 1.25f * width, 0.5f) << "as near as it goes";
    // Five times from 300 to 50 reaches the far limit. The town shrinks, while its name keeps at
    // least 0.69 of its height.
    for (int i = 0; i < 5; ++i) stage.pinch(300, 50);
    player.save("world_far");
    EXPECT_GE(stage.find("Chenliu")->getWorldBox().size.height, 0.69f * words) << "it can be read";
    EXPECT_LT(home->getWorldBox().size.width, width);
    EXPECT_FALSE(stage.sees(text("WorldCityForm_frText")));
}

TEST(WorldMap, lordsOfOtherKingdomsAreAttacked) {
    for (const Size shape : kShapes) {
        Traveller player(shape);
        player.tapCity(201);
        player.tapAt(player.kEnter);
        // The lords come by message after the map has opened; tapFoe() has nobody to tap until
        // they are there.
        ASSERT_TRUE(
            player.host.stage.until([] { return !gameWorld()->getModelLocal()->getPlayerVector().empty(); }));
        player.save("world_foreign");
        player.tapFoe();
        player.save("world_castle");
        EXPECT_TRUE(player.host.stage.sees(text("LocalMapVIew_YouWin")));
        EXPECT_TRUE(player.patiently([&] {
            return player.reads(" fall"); // how many men it costs
        })) << "as before any other battle";
        player.save("world_castle_foes");
        player.tapNamed("formation");
        EXPECT_TRUE(player.sees("ArmyFormationView_InUse"));
        // The formation is opened out of the attack, so it must know the foes he is about to meet.
        EXPECT_TRUE(gameWorld()->getModelFormation()->hasFoes());
        player.pass(1);
        player.save("world_castle_formation");
        player.host.stage.back();
        player.rest();
        // Read just before the attack, so that a rise means loot.
        const int silver = player.number("sl");
        player.tapNamed("attack");
        EXPECT_TRUE(player.patiently([&] { return player.number("sl") > silver; })) << player.foe;
        player.pass(4);
        player.save("world_attack");
    }
}

TEST(WorldMap, whoeverLacksMenReadsItBeforeARaidAndCallsThemUpThere) {
    Traveller player;
    player.tapCity(201);
    player.tapAt(player.kEnter);
    player.tapFoe();
    EXPECT_TRUE(player.sees("LocalMapCityForm_Chances"));
    // With all his men he isn't offered this, so the button that comes later is due to the loss.
    EXPECT_EQ(ui::named("call men"), nullptr);
    player.server.edit([](Json::Value& document) {
        Json::Value& lord = *document["players"].begin();
        lord["playerInfo"]["sn"] = 0;
        lord["general"]["agl"][0]["scn"] = 0;
    });
    // The form stays open: the button has to appear in it as soon as the news is in.
    ASSERT_TRUE(player.patiently([] { return ui::named("call men") != nullptr; }));
    player.save("world_castle_gaps");
    player.tapNamed("call men");
    EXPECT_TRUE(player.sees("ConscriptionView_Recruit"));
}

TEST(WorldMap, whoeverShallAttackALordIsLedToOneWhomHeCanBeat) {
    for (const int level : {21, 30}) {
        Traveller player(kShapes[0], level);
        ComonTag::shared()->doEventById(ComonTag::Raid, 0);
        EXPECT_TRUE(player.sees("LocalMapVIew_YouWin"));
        player.rest();
        player.save(formatString("world_raid_%d", level));
        const ModelLocal* const local = gameWorld()->getModelLocal();
        EXPECT_NE(realm::kingdomOf(local->getCityId()), gameWorld()->getModelPlayerInfo()->getKindomId());
        // Finds the same lord by the plain rule, to compare with the one that the map marks: he
        // can be attacked, is likely to be beaten and has the most loot. Of two with equal loot
        // the first stays, since only more replaces him.
        const LocalPlayerInfo* richest = nullptr;
        for (const LocalPlayerInfo& lord : local->getPlayerVector()) {
            const bool isPrey = lord.canBeAttacked() && isLikely(lord.getVictories());
            if (isPrey && (!richest || lord.getLoot() > richest->getLoot())) richest = &lord;
        }
        ASSERT_TRUE(richest && ui::named("prey"));
        const Node* const name = player.host.stage.find(richest->getNickName());
        ASSERT_TRUE(name);
        // The mark belongs to the name if their middles lie within 5 of each other across the
        // screen.
        EXPECT_NEAR(ui::named("prey")->getWorldBox().centre().x, name->getWorldBox().centre().x, 5);
    }
    Traveller player;
    player.server.edit([](Json::Value& document) {
        // -1 empties a place. With no hero in the formation no victory is likely, so there is
        // nobody to lead him to.
        for (Json::Value& hero : (*document["players"].begin())["formation"]["fl"][0]) hero = -1;
    });
    ComonTag::shared()->doEventById(ComonTag::Raid, 0);
    EXPECT_TRUE(player.sees("WorldView_NoFoe"));

    ActiveOption::openCastleView(); // where nobody tells him who lives there he can look for himself
    player.rest();
    // The request for the lords never gets an answer. The lead must then give up waiting and open
    // the map all the same.
    player.server.fail(messages.castlesOfCity, practice::Fault::Hanging);
    ComonTag::shared()->doEventById(ComonTag::Raid, 0);
    EXPECT_TRUE(player.patiently([] { return scenes()->isAt("worldScene"); }));
}

// It lies in the middle, with an arrow over it, until he lives there.
TEST(WorldMap, whoeverShallMoveToTheCapitalSeesWhereItIs) {
    constexpr int kVillage = 2;
    Traveller player(kShapes[0], 20);
    // He has to live elsewhere before the map opens, else nothing would point to the capital.
    player.own("playerInfo", "cid", kVillage);
    ActiveOption::openCastleView();
    player.rest();
    ComonTag::shared()->doEventById(ComonTag::World, 0);
    player.rest();
    const Node* const capital = player.host.stage.find(300 + realm::capitalOf(player.number("kid")));
    ASSERT_TRUE(capital);
    constexpr float kAside = 200;
    const Size screen = adapterGetScreenSize();
    // On a screen of 960 by 640 this is x from 200 to 760 and y from 100 to 540: in the middle,
    // clear of the edges.
    EXPECT_TRUE(Rect({kAside, 100}, {screen.width - 2 * kAside, screen.height - 200})
                    .contains(capital->getWorldBox().centre()));
    player.save("world_capital");
    player.host.stage.tap(capital);
    player.tapNamed("move");
    EXPECT_TRUE(player.reads("All your neighbours will serve"));
    player.save("world_capital_move");
    // One step leaves the question about the move, the other the capital's form.
    player.host.stage.back();
    player.host.stage.back();

    player.tapCity(kVillage);
    player.tapNamed("give");
    EXPECT_TRUE(player.sees("WorldCityForm_Village_NoSilver"));
    player.save("world_village_invest");
}

TEST(WorldMap, formsFollowWhatChangesWhileTheyAreOpen) {
    Traveller player;
    player.tapCity(104);
    EXPECT_FALSE(player.host.stage.sees(text("WorldCityForm_HaveupInCity")));
    // Changed on the server while the form is open; the line must appear without a new tap.
    player.own("playerInfo", "cid", 104);
    EXPECT_TRUE(player.sees("WorldCityForm_HaveupInCity"));
    player.host.stage.back();

    hooks::LocalMapView::open(201, 0);
    player.rest();
    // Hands the client a message as if the server had sent it, so the test decides which lord
    // stands there. Ma is protected until 20 seconds from now.
    receiveArguments(messages.castlesOfCity, // one who is protected for a while
                     formatString(R"([201, 1, {"lpl": [{"pi": 9999, "nn": "Ma", "kid": 1, "lv": 30, "vi": 9,
                                                        "pc": %d}]}])",
                                  int(player.server.now()) + 20));
    // The castle is tapped 45 units away from the middle of its name.
    player.host.stage.tap(player.host.stage.find("Ma")->getWorldBox().centre() + Point{0, 45});
    EXPECT_TRUE(player.sees("LocalMapCityForm_Protect"));
    const std::string price = "An attack costs";
    EXPECT_FALSE(player.host.stage.sees(price));
    // 25 seconds outlast the 20 of protection, and the form that is still open has to change by
    // itself.
    player.pass(25);
    EXPECT_TRUE(player.host.stage.sees(price));
    player.save("world_castle_unprotected");
    player.host.stage.back();

    receiveArguments(messages.castlesOfCity,
                     R"([201, 1, {"lpl": [{"pi": 9999, "nn": "Ma", "kid": -1, "lv": 30}]}])");
    player.host.stage.tap(player.host.stage.find("Ma")->getWorldBox().centre() + Point{0, 45});
    EXPECT_TRUE(player.sees("LocalMapCityForm_NoKingdom"));
    EXPECT_FALSE(player.host.stage.sees(price));
    player.save("world_castle_free");
}

TEST(WorldMap, aBannerBearsALetterOrADigit) {
    Traveller player;
    player.tapCity(player.kHome);
    player.tapAt(player.kEnter);
    player.host.stage.tap(player.host.stage.find("Zhao")->getWorldBox().centre() + Point{0, 45});
    constexpr Point kBanner{158, 116}, kField{480, 332};
    player.tapAt(kBanner);
    player.write(kField, "!");
    // Refused, and the form stays: the next sign goes into the same field.
    player.press("LocalMapCityForm_Btn_OK");
    EXPECT_TRUE(player.sees("LocalMapCityForm_BannerNull"));
    player.save("world_banner_sign");
    player.write(kField, "7");
    player.press("LocalMapCityForm_Btn_OK");
    EXPECT_TRUE(player.patiently([&] { return player.has("playerInfo", "fl") == "7"; }));
}

TEST(WorldMap, theGuardsOnAnOpenMapGrowWithTheKingdoms) {
    constexpr int kSeason = 90 * 24 * 3600;
    Traveller player;
    hooks::LocalMapView::open(player.kHome, 0);
    player.rest();
    // Reads the number from the screen, as a player would: words such as "Wei: 12" give 12.
    // Without such words it gives -1, which the check of before catches, as any number would count
    // as growth after it.
    const auto guards = [&] {
        const std::string kingdom = text("KingdomDefine_Wei") + ": ";
        for (const std::string& words : player.host.stage.texts()) {
            if (words.starts_with(kingdom)) return parseInt(words.substr(kingdom.size()));
        }
        return -1;
    };
    const int before = guards();
    EXPECT_GE(before, 0);
    // 90 days are 7776000 seconds. The map stays open, so the new number has to reach it without a
    // reload.
    player.server.jump(kSeason);
    EXPECT_TRUE(player.patiently([&] { return guards() > before; })) << before;
}

TEST(WorldMap, anUprightScreenIsDraggedToTheCastlesBesideIt) {
    Traveller player({640, 960});
    hooks::LocalMapView::open(player.kHome, 0);
    player.rest();
    Stage& stage = player.host.stage;
    const ModelLocal* const local = gameWorld()->getModelLocal();
    ASSERT_TRUE(stage.until([=] { return !local->getPlayerVector().empty(); }));
    player.save("world_upright");
    std::set<std::string> missing;
    for (const LocalPlayerInfo& lord : local->getPlayerVector()) missing.insert(lord.getNickName());
    const Point middle = adapterGetScreenCenter();
    // Names are struck off before each drag, so the looks come at 0, 450, 0, -450 and -900 from
    // the start, as far as the map can be moved.
    for (const float way : {450.0f, -450.0f, -450.0f, -450.0f, -450.0f}) {
        std::erase_if(missing, [&](const std::string& name) { return stage.sees(name); });
        stage.drag(middle, middle + Point{way, 0});
    }
    // The message is built only if the check fails, and then missing has a first name to give.
    EXPECT_TRUE(missing.empty()) << *missing.begin();
}

TEST(WorldMap, fieldsAndMinesAreTakenHarvestedAndLost) {
    for (const Size shape : {kShapes[0]}) {
        Traveller player(shape);
        player.fill("gl", 500);
        ActiveOption::openFarmView();
        player.rest();
        ASSERT_TRUE(player.host.stage.until([&] { return player.host.stage.find(20); }));
        player.save("world_farms");
        EXPECT_TRUE(player.sees("LocalMapVIew_HardToSay")) << "what the levels' colours mean";
        const auto grid = [&](int number) {
            // Grid n carries tag 20 + n; grid 0 is therefore the 20 that was waited for above.
            return player.host.stage.find(20 + number)->getWorldBox().centre();
        };
        const auto holding = [](int number) {
            return gameWorld()->getModelResource()->farmGridInfoById(number);
        };
        int free = 15; // the last ones have the weakest bandits
        while (free > 0 && holding(free)) --free;
        // A grid that nobody holds has no record, so the pointer is checked before the name.
        const auto isOwn = [&] {
            return holding(free) && holding(free)->getHolder().getNickName() == "Zhao";
        };
        player.host.stage.tap(grid(free));
        EXPECT_TRUE(player.reads(" men")) << "who holds it";
        EXPECT_TRUE(player.sees("LocalMapCityForm_Chances"));
        player.pass(1);
        player.save("world_farm");
        player.tapNamed("formation");
        EXPECT_TRUE(player.sees("ArmyFormationView_InUse"));
        EXPECT_TRUE(gameWorld()->getModelFormation()->hasFoes());
        player.host.stage.back();
        player.tapNamed("attack");
        ASSERT_TRUE(player.patiently(isOwn)); // from bandits
        player.leaveBattle();
        EXPECT_TRUE(player.reads("The farm is yours"));
        player.save("world_farm_taken");

        player.host.stage.tap(grid(free));
        player.tapNamed("rush");
        player.save("world_farm_rush");
        EXPECT_TRUE(player.reads("for 20 gold"));
        const int gold = player.number("gl");
        // However often the button is hit, the rush may be paid once: 20 gold, no more.
        player.hammer(
            player.host.stage.find(text("ResourceInfoView_RushInTheHarvest"))->getWorldBox().centre());
        EXPECT_TRUE(player.sees("ResourceCell_ProductionDouble"));
        EXPECT_EQ(player.number("gl"), gold - 20);
        // Rushing has doubled the output and the plough adds half of that: 2 times 1.5 is the x3
        // read below.
        player.own("goods", "5101", 1); // an iron plough: half as much again
        SFGameSimulator::shared()->sendActionRequest(messages.useGood, 5101, 0);
        EXPECT_TRUE(player.reads("Output: x3"));
        EXPECT_FALSE(player.host.stage.sees(text("ResourceInfoView_Possess"))) << "an unseen grid";
        const int food = player.number("fd");
        player.server.jump(25 * 3600);
        EXPECT_TRUE(player.patiently([&] { return player.number("fd") > food + 5000; }));

        player.press("ResourceView_GoSilver");
        player.save("world_mines");
        player.press("ResourceView_NextZone");
        EXPECT_TRUE(
            player.host.stage.until([] { return gameWorld()->getModelResource()->getMinePage() == 1; }));
        player.host.stage.back();
    }
}

// He hears what would have helped, as on the campaign, and finds back to them.
TEST(WorldMap, whoeverLosesAFieldIsHelped) {
    constexpr int kBest = 0;
    Traveller player;
    player.server.edit([](Json::Value& document) {
        Json::Value& weak = *document["players"].begin();
        weak["playerInfo"]["sn"] = 0;
        for (Json::Value& hero : weak["general"]["agl"]) hero["scn"] = 5;
        // The number after the point is the grid: 0, which is kBest.
        Json::Value& field = document["realm"]["fields"][std::to_string(Traveller::kHome)]["-1.0"];
        field = json::parse(R"({"pi": 1, "since": 0, "ir": false, "farm": true})");
        // Added last, as the line before replaces the whole record.
        field["ft"] = Json::Int64(document["opened"].asInt64() + 1000000000);
    });
    ActiveOption::openFarmView();
    player.rest();
    player.host.stage.tap(player.host.stage.find(20 + kBest));
    EXPECT_TRUE(player.reads(text("FightOutlook_OfTen", 0)));
    // The form and the map must tell the same odds: none of ten.
    EXPECT_EQ(gameWorld()->getModelResource()->getFarmVictories().at(kBest), 0) << "as on the map";
    player.tapNamed("attack");
    // With so weak an army he is asked first, and answers by going on.
    player.press("WarpathArmyView_Play");
    player.leaveBattle();
    EXPECT_TRUE(player.sees("WarpathStrongView_CampaignFailure"));
    EXPECT_TRUE(player.sees("WarpathStrongView_EnhanceStrength"));
    player.save("world_farm_lost");
    player.host.stage.back();
    player.rest();
    // Leads back from the defeat to the form of the same field, where he can try again.
    hooks::ModelFormation::attackAgain();
    player.rest();
    EXPECT_TRUE(player.sees("ResourceInfoView_Possess"));
}

// He has seen there how it would go: no window asks him once more.
TEST(WorldMap, whoeverHasLostAttacksAgainFromFormation) {
    for (const bool isRaid : {true, false}) {
        SCOPED_TRACE(isRaid ? "a castle" : "a farm");
        Traveller player;
        // Run twice: a fight changes what men he has, and the second one must be lost like the
        // first.
        const auto weaken = [&] {
            player.edit([](Json::Value& weak) {
                weak["playerInfo"]["sn"] = 0;
                for (Json::Value& hero : weak["general"]["agl"]) hero["scn"] = 5;
            });
        };
        weaken();
        if (isRaid) {
            player.tapCity(201);
            player.tapAt(player.kEnter);
            player.tapFoe();
        } else {
            ActiveOption::openFarmView();
            player.rest();
            player.host.stage.tap(player.host.stage.find(20));
        }
        // Plays one whole defeat from a given button and checks that it costs one order. The same
        // steps serve for the first attack and the one out of the formation.
        const auto fight = [&](const char* button) {
            const int orders = player.number("jl");
            player.tapNamed(button);
            player.press("WarpathArmyView_Play"); // with so few men
            player.leaveBattle();
            EXPECT_EQ(player.number("jl"), orders - 1);
            EXPECT_TRUE(player.sees("WarpathStrongView_CampaignFailure"));
            player.host.stage.back();
            player.rest();
        };
        fight("attack");
        weaken(); // nobody has come home
        hooks::WarpathStrongView::follow(Remedy::Places, 0);
        player.rest();
        fight("attack from here");
    }
}

TEST(WorldMap, attacksNeedOrdersWhichCanBeBought) {
    Traveller player;
    player.own("playerInfo", "jl", 0);
    // Used for a castle and for a farm: the same offer has to come in both. The step back closes
    // it.
    const auto isOffered = [&] {
        player.tapNamed("attack");
        EXPECT_TRUE(player.sees("TipMgr_resource_farmland_attack_resp_10011"));
        EXPECT_TRUE(player.reads("Buy one military order"));
        player.host.stage.back();
    };
    player.tapCity(201);
    player.tapAt(player.kEnter);
    player.tapFoe();
    isOffered();

    ActiveOption::openFarmView();
    player.rest();
    player.host.stage.tap(player.host.stage.find(20 + 15));
    isOffered();
}

TEST(WorldMap, leadsToTheRichestFarmThatHeSurelyWins) {
    constexpr int kPoor = 14, kRich = 1, kRisky = 0;
    Traveller player;
    ActiveOption::openFarmView();
    player.rest();
    Json::Value farms;
    // Victories of ten for each grid: 7 for grid 0, 10 for the others. Lower numbers are richer,
    // so grid 1 is the best of the sure ones.
    for (int grid = 0; grid < 16; ++grid) farms["fvi"].append(grid == kRisky ? 7 : 10);
    receiveArguments(messages.farms, "[" + json::write(farms) + "]");
    EXPECT_FALSE(holdingOf(Farmland, findBestPrize(Farmland))) << "bandits, not his own kingdom's lords";
    player.save("world_farms_first");
    player.host.stage.tap(player.host.stage.find(20 + kPoor));
    EXPECT_TRUE(player.reads("You surely win one with "));
    player.save("world_farm_first");
    player.host.stage.back();
    farms["fgl"].append(json::parse(formatString(R"({"id": 3, "pi": {"pi": %d}})", player.number("pi"))));
    receiveArguments(messages.farms, "[" + json::write(farms) + "]");
    EXPECT_EQ(findBestPrize(Farmland), -1) << "he has one";

    // Each call sets both the lords and the odds of grid 1, so no case depends on the one before;
    // the farm of his own is gone with the first.
    const auto bestWith = [&](const char* lords, int won) {
        farms["fgl"] = json::parse(lords);
        farms["fvi"][kRich] = won;
        receiveArguments(messages.farms, "[" + json::write(farms) + "]");
        return findBestPrize(Farmland);
    };
    EXPECT_EQ(bestWith("[]", 10), kRich);
    EXPECT_EQ(bestWith("[]", 9), kRich) << "as good as sure";
    EXPECT_EQ(bestWith("[]", 8), kRich + 1) << "one in five is lost";
    // City 102 lies in his own kingdom, 202 in another: only the foreign lord's farm may be taken.
    EXPECT_EQ(bestWith(R"([{"id": 1, "pi": {"pi": 7, "cid": 102}}])", 10), kRich + 1) << "of his kingdom";
    EXPECT_EQ(bestWith(R"([{"id": 1, "pi": {"pi": 7, "cid": 202}}])", 10), kRich) << "of another one";

    Json::Value mines;
    for (int grid = 0; grid < 16; ++grid) mines["svi"].append(grid == kRisky ? 7 : 10);
    receiveArguments(messages.farms, "[" + json::write(mines) + "]");
    EXPECT_EQ(findBestPrize(SilverMine), kRich);
    mines["sh"] = 1;
    receiveArguments(messages.farms, "[" + json::write(mines) + "]");
    EXPECT_EQ(findBestPrize(SilverMine), -1) << "he has one on another page";
}

TEST(WorldMap, aCommonerReadsWhichOfficeOpensTheMines) {
    Traveller player;
    player.own("playerInfo", "olv", 0);
    EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelPlayerInfo()->getOfficeLevel() == 0; }));
    ActiveOption::openFarmView();
    player.rest();
    player.press("ResourceView_GoSilver");
    const std::string words = text("ResourceView_Office", 0, "Village Constable", 3, 1);
    EXPECT_TRUE(player.reads(words)) << "before he seeks one";
    player.save("world_mines_closed");
    // The words have to go before the mine is tapped, or the next check could read these old ones.
    EXPECT_TRUE(player.patiently([&] { return !player.host.stage.sees(words); }));
    player.host.stage.tap(player.host.stage.find(20 + 15));
    EXPECT_TRUE(player.reads(words));
    player.save("world_mine_closed");
    player.tapNamed("attack");
    EXPECT_TRUE(player.reads(words)) << "the same when he tries";
}

TEST(WorldMap, whoeverHoldsAllThatHeMayReadsItBeforeHeAttacks) {
    Traveller player;
    const int id = player.number("pi");
    const int64_t end = player.server.now() + 12 * 3600;
    player.server.edit([=](Json::Value& document) {
        (*document["players"].begin())["playerInfo"]["olv"] = 0;
        Json::Value& field = document["realm"]["fields"][std::to_string(Traveller::kHome)]["-1.12"];
        field = json::parse(R"({"farm": true, "ir": false, "since": 0})");
        field["pi"] = id;
        field["ft"] = Json::Int64(end);
    });
    // The tap must not come before the client knows his lower office, since the limit of 1 follows
    // from it.
    EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelPlayerInfo()->getOfficeLevel() == 0; }));
    ActiveOption::openFarmView();
    player.rest();
    player.host.stage.tap(player.host.stage.find(20 + 15));
    EXPECT_TRUE(player.reads("Your office lets you hold 1 of these."));
    player.save("world_farm_full");
}

TEST(WorldMap, aFieldThatIsGivenUpTellsWhatItBrought) {
    constexpr int kGrid = 12;
    Traveller player;
    const int id = player.number("pi");
    const int64_t end = player.server.now() + 12 * 3600;
    player.server.edit([=](Json::Value& document) {
        Json::Value& field = document["realm"]["fields"][std::to_string(Traveller::kHome)]["-1.12"];
        field = json::parse(R"({"farm": true, "ir": false, "since": 0})");
        field["pi"] = id;
        field["ft"] = Json::Int64(end);
        for (const int part : {Traveller::kHome, -1, kGrid}) field["at"].append(part);
    });
    ActiveOption::openFarmView();
    player.rest();
    const int before = player.number("fd");
    // 1000 more that the field has nothing to do with. If he had 5000 and ends with 6240, the
    // words must say +240, not +1240.
    player.fill("fd", before + 1000); // from elsewhere
    player.host.stage.tap(player.host.stage.find(20 + kGrid));
    player.tapNamed("give up");
    player.press("ResourceInfoView_Btn_Quit");
    EXPECT_TRUE(player.patiently([&] { return player.number("fd") > before + 1000; }));
    EXPECT_TRUE(player.reads("+" + ui::grouped(player.number("fd") - before - 1000)));
}

TEST(WorldMap, openFieldsTellWhatNeighboursDo) {
    constexpr int kGrid = 12, kLord = 7;
    Traveller player;
    ActiveOption::openFarmView();
    player.rest();
    // The name comes from a fresh practice world, whose lord 7 is the same as on the running
    // server.
    const std::string neighbour = practice::World({}).realm.find(kLord)->name;
    // Gives the same field to whichever lord is named: first to the player, later to his
    // neighbour.
    const auto take = [&](int lord) {
        player.server.edit([=](Json::Value& document) {
            Json::Value& field = document["realm"]["fields"][std::to_string(Traveller::kHome)]["-1.12"];
            field["pi"] = lord;
            field["since"] = 0;
            field["ft"] = Json::Int64(document["opened"].asInt64() + 1000000000);
        });
    };
    take(player.number("pi"));
    EXPECT_TRUE(player.patiently([&] {
        const ResGridInfo* const field = gameWorld()->getModelResource()->farmGridInfoById(kGrid);
        return field && field->getHolder().getNickName() == "Zhao";
    }));
    player.host.stage.tap(player.host.stage.find(20 + kGrid));
    player.tapNamed("give up");
    EXPECT_TRUE(player.sees("ResourceInfoView_SureQuitFarmland"));
    player.pass(20); // other news leave the question alone
    EXPECT_TRUE(player.sees("ResourceInfoView_SureQuitFarmland"));
    // The field is lost while he is being asked, so the question has lost its sense and must
    // close.
    take(kLord);
    EXPECT_TRUE(
        player.patiently([&] { return player.host.stage.sees(text("ResourceView_Taken", neighbour)); }));
    EXPECT_FALSE(player.host.stage.sees(text("ResourceInfoView_SureQuitFarmland")));
}

TEST(WorldMap, backLeadsOneStepAtATime) {
    Traveller player;
    Stage& stage = player.host.stage;
    const auto isThere = [](const char* scene) {
        return SFGameSimulator::shared()->getSceneMgr()->getScene(scene)->isShown();
    };
    player.tapCity(104);
    player.tapAt(player.kInvest);
    stage.back();
    EXPECT_FALSE(
        stage.sees(text("WorldInvestCityForm_ThrTimePay", realm::kInvestedADay, realm::kInvestedADay)));
    EXPECT_TRUE(isThere("worldScene"));

    player.tapCity(player.kHome);
    player.tapAt(player.kEnter);
    player.tapFoe();
    stage.back();
    EXPECT_FALSE(stage.sees(text("LocalMapCityForm_Hostile")));
    EXPECT_TRUE(stage.sees(text("ResourceView_NextZone"))) << "the local map";
    stage.back();
    EXPECT_FALSE(stage.sees(text("ResourceView_NextZone")));
    // Only 0.2 seconds pass, so the next key comes while the change before it is still under way.
    const auto backInAHurry = [&] { director().keyBack(), stage.step(0.2f); };
    backInAHurry(); // one too many
    EXPECT_TRUE(isThere("worldScene"));

    player.rest();
    // The first key leads to the castle. The second comes too soon and must not count as a wish to
    // quit.
    backInAHurry();
    backInAHurry();
    player.rest();
    EXPECT_TRUE(isThere("castleScene"));
    EXPECT_FALSE(stage.sees(text("SettingView_ComfirmQuit"))) << "twice in a hurry";
}

TEST(WorldMap, beginnersMoveOnAndFindNeighbours) {
    constexpr int kSecondVillage = 2;
    Player player;
    player.start();
    player.play("Zhao");
    player.own("playerInfo", "gs", 1000); // he has won the first map
    EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelPlayerInfo()->getGameStep() == 1000; }));
    ActiveOption::openBattleView();
    player.rest();
    ActiveOption::openCastleView();
    // The test has changed gs only. The move to the second village has to come from the game.
    EXPECT_TRUE(player.patiently([&] { return player.has("playerInfo", "cid") == kSecondVillage; }));
    ActiveOption::openWorldView();
    player.rest();
    player.host.stage.tap(player.host.stage.find(300 + kSecondVillage));
    player.save("world_village");
    player.tapAt(Traveller::kEnter);
    EXPECT_TRUE(player.reads("Zhao"));
    player.save("world_neighbours");
    EXPECT_GT(gameWorld()->getModelLocal()->getPlayerVector().size(), 8u);
    player.press("ResourceView_NextZone");
    // His own name was in the first zone, so its absence shows that another zone has come.
    EXPECT_TRUE(player.host.stage.until([&] { return !player.host.stage.sees("Zhao"); }));
}
