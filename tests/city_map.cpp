// The town: its buildings grow, it is dragged about, and a tap opens what stands there.
#include "Classes/city/CityPanelView.h"
#include "Classes/city/CityView.h"
#include "Classes/city/TownYard.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "engine/system/settings.h"
#include "rules/Messages.h"
#include "rules/RealmRules.h"
#include "tests/host.h"
#include "tests/models.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// A host whose models are filled by hand-written messages, with a map of the town on its scene.
// Tests raise buildings by delivering buildingChanged themselves and then step the stage, since
// the map shows its changes over time.
class Town : public Host {
public:
    Town(int kingdom, int level, Size shape = kShapes[0]) : Host(shape) {
        // The results are dropped: these calls are made for their effect, and before the first
        // message is delivered.
        gameWorld()->getModelPlayerInfo();
        gameWorld()->getModelMainCastle();
        gameWorld()->getModelScience();
        receiveArguments(messages.player,
                         formatString(R"([{"kid": %d, "lv": %d, "gs": 1000, "pi": 1}])", kingdom, level));
        Json::Value buildings(Json::arrayValue);
        // Building 0, the hall, takes the level asked for; the other eight stand at 3. Town(0, 12)
        // therefore has a hall of 12 and an academy (8) of 3.
        for (int id : {0, 2, 6, 7, 8, 10, 11, 15, 19}) {
            buildings.append(json::parse(formatString(R"({"rid": %d, "lv": %d})", id, id ? 3 : level)));
        }
        receiveArguments(messages.castle, R"([{"bl": )" + json::write(buildings) + "}]");
        LoadingMgr::shared()->reset(); // no server answers here
        // This has to come after the player's message, because the key is asked of his model, and
        // before the map is made. A map made later in the same test finds the setting as the first
        // one left it.
        settings().remove(gameWorld()->getModelPlayerInfo()->settingKey("TOWN_SEEN_")); // he is new here
        map = CityView::create();
        scene()->addChild(map);
        stage.step(1);
    }
    // Null unless the uppermost window is a building's panel; a panel beneath another window isn't
    // found.
    Node* panel() { return dynamic_cast<CityPanelView*>(CCWinForm::uppermost()); }
    // Steps the stage a little after sending, so that the test looks at the outcome and not at the
    // moment before.
    void send(int id, int building) {
        SFGameSimulator::sendLocal(id, building);
        stage.step(0.1f);
    }
    // Whoever takes the map off the scene has to put its successor here, because the tests reach
    // the map through this pointer.
    CityView* map;
};

} // namespace

TEST(CityMap, aTownOfEachKingdom) {
    for (int kingdom : {0, 1, 2}) {
        for (const Size shape : kShapes) {
            Town town(kingdom, 40, shape);
            // The name holds just the width, so two shapes of equal width would share one picture.
            town.stage.save(formatString("town_%d_%d", kingdom, int(shape.width))); // looked at
        }
    }
}

TEST(CityMap, lightsItsLampsInTheEvening) {
    Town town(0, 40);
    // A house has the tag 300 plus its number: 300 is the hall, 302 the barracks, 308 the academy.
    // Within the house, child 1 is what lights up.
    const Node* const hall = town.map->getChildByTag(300);
    const auto isLit = [&] { return hall->getChildByTag(1)->isVisible(); };
    EXPECT_FALSE(isLit()); // nobody has told the hour
    // The hours leave open when exactly the lamps change: 8:30 and 12:30 are dark, 18:30, 23:30
    // and 0:30 are lit.
    constexpr struct {
        int season, hour;
        bool lit;
    } kHours[] = {{0, 12, false}, {0, 18, true}, {2, 23, true}, {2, 8, false}, {3, 0, true}};
    for (const auto& [season, hour, lit] : kHours) {
        SCOPED_TRACE(formatString("season %d, %d:30", season, hour));
        receiveHour(season, hour, 30);
        town.stage.step(1);
        EXPECT_EQ(isLit(), lit);
        // Just the first case expects the untouched colour. At 8:30 in season 2 the lamps are out,
        // and yet the hall is tinted.
        EXPECT_EQ(hall->getColor() == Colour(), !lit && season != 2);   // autumn is never white
        town.stage.save(formatString("town_hour_%d_%d", season, hour)); // looked at
    }
}

TEST(CityMap, growsWithItsHall) {
    // Both sides of each threshold: the farm (600) comes with hall 11, the mine (601) with hall
    // 21.
    constexpr int kLevels[][3] = {{10, 0, 0}, {11, 1, 0}, {20, 1, 0}, {21, 1, 1}};
    for (const auto& [level, farms, mines] : kLevels) {
        SCOPED_TRACE(level);
        Town town(0, level);
        EXPECT_EQ(town.map->getChildByTag(600) != nullptr, farms == 1);
        EXPECT_EQ(town.map->getChildByTag(601) != nullptr, mines == 1);
        EXPECT_TRUE(town.stage.sees(text("CityView_XXLevel", level)));
        // The message has the building's number first, then its new state. Level 22 is past both
        // thresholds, so a town that began at 10 must gain its mine on the map that already
        // stands.
        receiveArguments(messages.buildingChanged, R"([0, {"rid": 0, "lv": 22}])");
        EXPECT_TRUE(town.stage.sees(text("CityView_XXLevel", 22)));
        EXPECT_TRUE(town.map->getChildByTag(601));
    }
}

TEST(CityMap, showsHowFarItsHousesHaveCome) {
    constexpr float kTour = 6;
    constexpr int kLevels[] = {1, 5, 10, 20, 40};
    for (int kingdom : {0, 1, 2}) {
        Town town(kingdom, 1);
        Node* const academy = town.map->getChildByTag(300 + 8);
        // Taken while the academy still has level 3 from the constructor; the loop starts by
        // setting it to 1. Only the lower edge is compared with this box.
        const Rect before = academy->getBoundingBox();
        float top = 0;
        for (int level : kLevels) {
            SCOPED_TRACE(formatString("kingdom %d, level %d", kingdom, level));
            for (int id : {0, 2, 6, 8, 10, 19}) {
                receiveArguments(messages.buildingChanged,
                                 formatString(R"([%d, {"rid": %d, "lv": %d}])", id, id, level));
            }
            town.stage.step(1);
            town.stage.save(formatString("town_%d_level_%d", kingdom, level)); // looked at
            EXPECT_EQ(academy->getBoundingBox().origin.y, before.origin.y);
            // The house grows upwards from a fixed foot, and its top must rise strictly from one
            // entry of kLevels to the next. At level 1 it is merely compared with 0.
            EXPECT_GT(academy->getBoundingBox().top(), top);
            top = academy->getBoundingBox().top();
            // The other kingdoms are done once their heights are compared; the taps are played in
            // kingdom 0 alone.
            if (kingdom) continue;
            town.stage.step(kTour); // to what is new, and back
            // Eight points below the top, in the map's coordinates. It moves up with the house, so
            // a touch area that stayed at the size of a low house would miss it.
            town.stage.tap(town.map->toWorld({academy->getPosition().x, top - 8})); // the roof belongs to it
            ASSERT_TRUE(town.panel());
            EXPECT_TRUE(town.stage.sees("Academy"));
            // Left open, the panel would lie over the map in the next round.
            town.panel()->removeFromParent();
        }
    }
}

TEST(CityMap, liesElsewhereOnceHeHasMovedToACity) {
    for (const int kingdom : {0, 1, 2}) {
        SCOPED_TRACE(kingdom);
        Town town(kingdom, 20);
        // Holding the last texture keeps its address taken. Otherwise a new texture could be given
        // the same address, and the comparison would call two different grounds equal.
        Ref<Texture> ground; // the last
        const auto look = [&](const char* place) {
            town.stage.step(1);
            Texture* const now = town.map->getChildByTag<Sprite>(100)->getTexture();
            EXPECT_NE(now, ground.get()) << place;
            ground = now;
            town.stage.save(formatString("town_%d_%s", kingdom, place)); // looked at
        };
        look("village");
        gameWorld()->getModelPlayerInfo()->load(
            json::parse(formatString(R"({"cid": %d})", realm::capitalOf(kingdom))));
        look("capital");
        receiveArguments(messages.buildingChanged, R"([0, {"rid": 0, "lv": 40}])");
        look("capital_grown");
    }
}

TEST(CityMap, eachLevelOfAHouseBringsOneThingToItsYard) {
    for (const int id : {0, 2, 6, 8, 10, 19}) {
        for (int level = 1; level <= 61; ++level) {
            int things = 0;
            // A grade of -1 means that the thing isn't there yet, so grade + 1 counts the steps it
            // has taken. At level 1 the sum is 0, at level 5 it is 4.
            for (int i = 0; i < townyard::kThings; ++i) things += townyard::getGrade(id, i, level) + 1;
            ASSERT_EQ(things, level - 1) << "building " << id;
        }
    }

    Town town(0, 3);
    const Node* const barracks = town.map->getChildByTag(302);
    const auto count = [&] { return std::ranges::count_if(barracks->getChildren(), &Node::isVisible); };
    const auto before = count();
    // The panel of another building covers the map while the barracks rise.
    town.send(LocalMessage::OpenBuilding, 6);
    receiveArguments(messages.buildingChanged, R"([2, {"rid": 2, "lv": 5}])");
    town.stage.step(1);
    EXPECT_EQ(count(), before); // it waits for him
    town.panel()->removeFromParent();
    town.stage.step(0.5f);
    town.stage.save("town_yard_new"); // looked at
    town.stage.step(3);
    // From level 3 to 5 are two levels, hence two more visible children.
    EXPECT_EQ(count(), before + 2);
}

// What is new comes before his eyes: not behind a window, and not twice.
TEST(CityMap, showsWhatIsNewOnceHeIsBackAtTheMap) {
    constexpr char kNews[] = "Your village has become a town: Farm";
    Town town(0, 9);
    const auto see = [&](int level) {
        receiveArguments(messages.buildingChanged, formatString(R"([0, {"rid": 0, "lv": %d}])", level));
        town.stage.step(3);
    };
    // Looked up anew at each call, because the map is replaced halfway through the test.
    const auto farm = [&] { return town.map->getChildByTag(600); };
    town.send(LocalMessage::OpenBuilding, 0);
    see(11);
    // The farm's node must already exist here, only hidden; a missing one would crash this line.
    EXPECT_FALSE(farm()->isVisible());
    EXPECT_FALSE(town.stage.sees(kNews));

    town.panel()->removeFromParent();
    // Taken before the stage moves on, since the map starts travelling to the farm as soon as the
    // window is gone.
    const Point before = town.map->getPosition();
    town.stage.step(1.1f);
    town.stage.save("town_news");
    EXPECT_TRUE(farm()->isVisible());
    EXPECT_TRUE(town.stage.sees(kNews));
    EXPECT_NE(town.map->getPosition(), before);
    town.stage.step(8);
    // After the tour the map is back at exactly the point where he had left it.
    EXPECT_EQ(town.map->getPosition(), before);
    // A second map for the same player. The constructor's reset of the setting isn't repeated, so
    // the farm stands there at once and the news stays untold.
    town.map->removeFromParent();
    town.map = CityView::create();
    town.scene()->addChild(town.map);
    town.stage.step(2);
    EXPECT_TRUE(farm()->isVisible());
    EXPECT_FALSE(town.stage.sees(kNews));

    see(21); // whoever taps has seen enough
    town.stage.tap(town.map->getChildByTag(300));
    town.stage.step(0.1f);
    // The tap has stopped the tour to the mine. The map must neither travel on nor return in the
    // next five seconds, and the mine must be visible all the same.
    const Point here = town.map->getPosition();
    town.stage.step(5);
    EXPECT_EQ(town.map->getPosition(), here);
    EXPECT_TRUE(town.map->getChildByTag(601)->isVisible());
}

// What can be entered never looks like an empty plot for long.
TEST(CityMap, showsWhatIsNewAlsoWhileAFingerPointsElsewhere) {
    Town town(0, 9);
    const auto farm = [&] { return town.map->getChildByTag(600)->isVisible(); };
    attention::setOnLesson(true);
    receiveArguments(messages.buildingChanged, R"([0, {"rid": 0, "lv": 11}])");
    town.stage.step(3);
    EXPECT_FALSE(farm()) << "somebody speaks";
    // The lesson is still on, but with the second argument set the map may show its news.
    attention::setOnLesson(true, true);
    town.stage.step(3);
    EXPECT_TRUE(farm());
    // The flag doesn't belong to the town, so it is put back by hand.
    attention::setOnLesson(false);
}

TEST(CityMap, bearsBuildingsThatNobodyKnows) {
    // Set before the town is built, so that it holds from the map's first drawing.
    Stage::missing = "@(build|city_iv_build0|city_iv_light0)_*";
    Town town(0, 12);
    // With 300 added, building 300 would get the tag 600, which is the farm's.
    for (int id : {100, 200, 300, 1700}) { // twice each: they have the numbers of other things on the map
        for (int level : {1, 50})
            receiveArguments(messages.buildingChanged,
                             formatString(R"([%d, {"rid": %d, "lv": %d}])", id, id, level));
    }
    town.stage.step(1);
    EXPECT_TRUE(town.stage.sees(text("CityView_XXLevel", 12)));
}

TEST(CityMap, remembersWhatItHasReported) {
    constexpr struct {
        int building, level;
        // The key is the level, then the player, then the server: level 5 of player 1 on server 0
        // gives 51_0, level 120 gives 1201_0.
        const char* key; // of player 1 on server 0
    } kMilestones[] = {
        {0, 5, "CITY_LV_51_0"},     {0, 7, "CITY_LV_71_0"},     {0, 120, "CITY_LV_1201_0"},
        {0, 130, "CITY_LV_1301_0"}, {8, 6, "Research_LV_61_0"}, {8, 10, "Research_LV_101_0"},
    };
    Town town(0, 4);
    std::string reported;
    for (const auto& [building, level, key] : kMilestones) {
        receiveArguments(messages.buildingChanged,
                         formatString(R"([%d, {"rid": %d, "lv": %d}])", building, building, level));
        if (settings().getBool(key)) reported += formatString("%d:%d ", building, level);
    }
    // Hall 130 and academy 10 are left out: not every level is a milestone.
    EXPECT_EQ(reported, "0:5 0:7 0:120 8:6 ");
}

TEST(CityMap, aTapOpensWhatStandsThere) {
    Town town(0, 12);
    Node* academy = town.map->getChildByTag(300 + 8);
    town.stage.tap(academy);
    ASSERT_TRUE(town.panel());
    EXPECT_TRUE(town.stage.sees("Academy"));
    town.panel()->removeFromParent();
    town.stage.step(0.1f);
    // This corner lies inside the house's rectangle and still opens nothing, so a hit can't be
    // decided by the box alone.
    town.stage.tap(academy->getWorldBox().origin + Point{4, 4}); // on the grass beside it
    EXPECT_FALSE(town.panel());
}

TEST(CityMap, tellsWhatWillStandOnAnEmptyPlace) {
    Town town(0, 10);
    // The model's places are doubled to get points of the map, then turned into points of the
    // screen.
    town.stage.tap(town.map->toWorld(gameWorld()->getModelMainCastle()->getPosition(20) * 2));
    EXPECT_TRUE(town.stage.sees(text("CityView_BuildingComes", "Farm", 11)));
}

TEST(CityMap, isDraggedAsFarAsItReaches) {
    // The last shape is taller than it is wide.
    for (const Size shape : {kShapes[0], kShapes[1], kShapes[2], Size{700, 900}}) {
        Town town(0, 12, shape);
        const Node* ground = town.map->getChildByTag(100);
        const Rect screen(adapterGetdScnVisibleOrigin(), adapterGetVisibleSize());
        for (const Point way : {Point{2000, 0}, Point{0, 2000}, Point{-2000, 0}, Point{0, -2000}}) {
            town.stage.drag(screen.centre(), screen.centre() + way);
            // Wherever the drag ends, the ground must still cover the whole visible area, with no
            // edge of it inside the screen.
            const Rect map = ground->getWorldBox();
            EXPECT_LE(map.origin.x, screen.origin.x);
            EXPECT_LE(map.origin.y, screen.origin.y);
            EXPECT_GE(map.right(), screen.right());
            EXPECT_GE(map.top(), screen.top());
            // A drag that begins on a house must not count as a tap on it.
            EXPECT_FALSE(town.panel());
        }
    }
}

TEST(CityMap, servesOtherScreens) {
    struct Case {
        int level;
        bool hasLevy;
    };
    for (const auto& [level, hasLevy] : {Case{11, false}, Case{12, true}}) {
        Town town(0, level);
        town.send(-966, 0);
        ASSERT_TRUE(town.panel());
        const auto* panel = static_cast<CityPanelView*>(town.panel());
        // The levy's button is found at either level, merely hidden below hall 12.
        EXPECT_EQ(panel->getContainer()->getChildByTag(CityPanelView::kLevyTag)->isVisible(), hasLevy);
    }

    Town town(0, 12);
    town.send(-929, 0);
    // Sent twice on purpose: a second node under the same tag would still be found after -930 has
    // cleared the first.
    town.send(-929, 0);
    town.send(-929, 7); // has no place on the map
    town.send(-931, 0);
    town.send(-931, 0);
    town.stage.save("town_effects");
    EXPECT_TRUE(town.map->getChildByTag(1100));
    EXPECT_TRUE(town.map->getChildByTag(1006));
    town.send(-930, 0);
    town.stage.step(9); // one flame after the other
    EXPECT_FALSE(town.map->getChildByTag(1006));
    EXPECT_FALSE(town.map->getChildByTag(1100));
}

TEST(CityMap, theRebelsFiresGoOutWhenHeComesHomeFromThem) {
    Town town(0, 1);
    receiveArguments(messages.player, R"([{"kid": 0, "lv": 1, "gs": 200, "pi": 1}])");
    // Removed once the town's own map is up, so that nothing this map did counts for the two made
    // below.
    settings().remove(gameWorld()->getModelPlayerInfo()->settingKey("FIRES_OUT_"));
    for (const bool burns : {true, false}) { // he sees it once
        CityView* const map = CityView::create();
        town.scene()->addChild(map);
        town.stage.step(1);
        EXPECT_EQ(map->getChildByTag(1000) != nullptr, burns);
        map->removeFromParent();
    }
}
