// The people of the three towns: who is there, and how they go their ways.
#include "Classes/CommonFunction.h"
#include "Classes/city/CityAction.h"
#include "Classes/city/CityPeople.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "engine/input/touches.h"
#include "engine/scene/particles.h"
#include "engine/system/settings.h"
#include "rules/Messages.h"
#include "tests/host.h"
#include "tests/models.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace engine;

namespace {

// Stands in for the castle's map below the people. It claims each touch that reaches it and counts
// it, so a test can tell whether somebody standing on it has kept a tap to himself.
class Map : public Node {
public:
    static Map* create() { return make<Map>(); }
    bool ccTouchBegan(Touch*) override { return ++taps > 0; }
    int taps = 0;
};

// A map with the people of a player's town.
Map* town(Host& host, int kingdom, int level, int gameStep) {
    gameWorld()->getModelPlayerInfo();
    receiveArguments(messages.player,
                     formatString(R"([{"kid": %d, "lv": %d, "gs": %d}])", kingdom, level, gameStep));
    LoadingMgr::shared()->reset(); // no server answers here
    Map* map = host.add(Map::create());
    touches().add(map, -125, true);
    // Only kingdoms 0 to 2 have a town. For 3 the map stays bare, and nobody may come.
    if (kingdom < 3) {
        Sprite* const ground = Sprite::create(formatString("city_background_%d.jpg", kingdom));
        // With its lower left corner at the map's origin, places on the ground and places on the
        // map are the same.
        ground->setAnchor(0, 0);
        map->addChild(ground);
    }
    map->setPosition(-160, -80);
    // The sheets have to be loaded before the people are made, who take their pictures from them.
    for (const char* sheet : {"cityAction.plist", "now.plist"}) frames().loadSheet(sheet);
    // This node goes to the host, but the people themselves become children of the map, where the
    // tests look for them.
    host.add(CityPeople::create(map));
    return map;
}

// Compares places exactly, so it finds walkers only before they have set out. The ground has order
// 0 and is passed over. Whoever uses the result must reckon with nullptr.
Node* at(Node* map, Point place) {
    for (const Ref<Node>& child : map->getChildren()) {
        if (child->getPosition() == place && child->getZOrder() > 0) return child;
    }
    return nullptr;
}

} // namespace

TEST(CityFigures, aTownFillsWithItsPlayer) {
    struct Case {
        int kingdom, level, gameStep, people;
        Point newcomer; // the last who has come
        bool isThere;
    };
    // Mostly pairs on both sides of a threshold: in kingdom 0 step 400 brings one more, 9 and then
    // 10, and in kingdom 1 level 21 brings two, 7 and then 9.
    const Case kCases[] = {
        {0, 5, 399, 9, {995, 497}, false},  {0, 5, 400, 10, {995, 497}, true},
        {0, 11, 400, 11, {393, 190}, true}, {1, 20, 0, 7, {229, 399}, false},
        {1, 21, 0, 9, {229, 399}, true},    {1, 34, 400, 12, {479, 481}, true},
        {2, 10, 0, 6, {689, 160}, false},   {2, 34, 0, 9, {276, 182}, true},
        {3, 34, 400, 0, {229, 399}, false},
    };
    for (const Case& c : kCases) {
        SCOPED_TRACE(formatString("kingdom %d, level %d, step %d", c.kingdom, c.level, c.gameStep));
        Host host;
        Node* map = town(host, c.kingdom, c.level, c.gameStep);
        const int others =
            c.kingdom < 3 ? 7 : 0; // the ground, the cranes above it, and smoke over five roofs
        // Counted and searched before the clock moves, while everybody still stands where he was
        // put. For the second case that makes 10 + 7 = 17 children.
        EXPECT_EQ(int(map->getChildren().size()), c.people + others);
        EXPECT_EQ(at(map, c.newcomer) != nullptr, c.isThere);
        for (const Ref<Node>& person : map->getChildren()) EXPECT_GT(person->getContentSize().width, 0);
        host.stage.step(3);
        host.look(formatString("town_%d_%d", c.kingdom, c.level));
    }
}

TEST(CityFigures, whoeverTapsThemTapsTheMap) {
    Host host;
    Map* map = town(host, 1, 21, 0);
    for (Point place : {Point{681, 385}, Point{288, 269}}) EXPECT_TRUE(host.stage.tap(at(map, place)));
    EXPECT_EQ(map->taps, 2);
}

TEST(CityFigures, stayAwayWhileThePlayerWantsNobody) {
    Host host;
    Node* fire = at(town(host, 1, 21, 0), {229, 399});
    for (const bool isAlive : {false, true}) {
        // The setting is written before the notice goes out, and hiding comes first, so that both
        // turns change something.
        settings().setBool(gameWorld()->getModelPlayerInfo()->settingKey("tarroquin_isPlayAction"), isAlive);
        SFGameSimulator::sendLocal(isAlive ? -970 : -969); // as the settings page does
        host.stage.step();
        EXPECT_EQ(fire->isVisible(), isAlive);
    }
}

TEST(CityFigures, letLanternsFlyFromDuskToMidnight) {
    Host host;
    Node* const map = town(host, 1, 21, 0);
    gameWorld()->getModelPlayerInfo()->load(json::parse(R"({"gs": 10})")); // he has won a battle
    const auto countLanterns = [&](int hour) {
        constexpr float kTheyLook = 62; // once a minute
        // Sets the clock in seconds: hour 25 is one in the morning of the following day.
        receiveArguments(messages.hour,
                         formatString(R"([{"lst": %d, "sst": %d, "ost": 0}])", hour * 3600, hour * 3600));
        host.stage.step(kTheyLook);
        // The zero at noon shows that the smoke over the roofs is not counted among these.
        return std::ranges::count_if(map->getChildren(), [](const Ref<Node>& child) {
            return dynamic_cast<const Particles*>(child.get()) != nullptr;
        });
    };
    EXPECT_EQ(countLanterns(12), 0);
    EXPECT_EQ(countLanterns(20), 1);
    // An hour later there is still one, so the looks of each minute do not pile up lanterns.
    EXPECT_EQ(countLanterns(21), 1);
    EXPECT_EQ(countLanterns(25), 0); // the next night
}

TEST(CityFigures, theCartComesAndGoesForEver) {
    Host host;
    Node* cart = at(town(host, 1, 21, 0), {229, 399});
    ASSERT_TRUE(cart);
    // The seconds add up from call to call. A round is 0.5 + 0.7 + 6.8 + 7 + 0.7 + 0.42 = 16.12
    // seconds, and the next is measured from its end, so a change to one step shifts all that
    // follow.
    const auto after = [&](float seconds) {
        host.stage.step(seconds);
        return int(cart->getOpacity());
    };
    EXPECT_LT(after(0), 20); // not seen before it fades in
    for (int trip = 0; trip < 3; ++trip) {
        SCOPED_TRACE(trip);
        EXPECT_NEAR(after(0.5f), 128, 20);
        EXPECT_EQ(after(0.7f), 255);
        EXPECT_EQ(after(6.8f), 255); // on its second leg
        EXPECT_GT(cart->getPosition().y, 360);
        EXPECT_EQ(after(7), 255);
        EXPECT_NEAR(after(0.7f), 128, 64);
        EXPECT_LT(after(0.42f), 20);
        // It set out from x = 229, so it is back and can fade in there again.
        EXPECT_LT(cart->getPosition().x, 250); // out of sight, back at the start
    }
}
