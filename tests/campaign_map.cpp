// The campaign's map, played by taps: its armies, the way from map to map, and what the server says to a
// challenge.
#include "Classes/campaign/BattleReward.h"
#include "Classes/campaign/MapLand.h"
#include "Classes/campaign/MapPeople.h"
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/Named.h"
#include "engine/input/touches.h"
#include "engine/system/settings.h"
#include "rules/CampaignRules.h"
#include "rules/Messages.h"
#include "tests/answering.h"
#include "tests/buttons.h"
#include "tests/players/conqueror.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// stage.find() takes these as tags. kLast has no number of its own and becomes 302 by counting on
// from kNext, so a name put between the two would move it.
enum Tags { kClear = 30, kNext = 301, kLast, kHistory = 305 };
constexpr Point kAttack{802, 116}; // in an army's window

// Where everybody is who travels there.
std::vector<Point> travellers(const Node* page) {
    // Children are read in their order, and wonLandsTurnToPeace compares entry i of two such
    // lists. That holds as long as nobody joins, leaves or changes places between the two calls.
    std::vector<Point> found;
    for (const Ref<Node>& part : page->getChildren()) {
        if (!dynamic_cast<const MapPeople*>(part.get())) continue;
        for (const Ref<Node>& one : part->getChildren()) {
            if (one->getZOrder() == 0) found.push_back(one->getPosition()); // cranes fly above them
        }
    }
    return found;
}

} // namespace

TEST(CampaignMap, opensFromTheCastleAndLeadsBack) {
    for (const Size shape : kShapes) {
        Player player(shape);
        player.start();
        player.play("Zhao");
        player.rest();
        // The tap is reckoned from the visible origin and width, 130 left of the right edge and 40
        // up, so it follows the edge in each shape of kShapes instead of lying at a fixed place.
        const Point corner = adapterGetdScnVisibleOrigin() + Point{adapterGetVisibleSize().width, 0};
        player.host.stage.tap(corner + Point{-130, 40});
        EXPECT_TRUE(player.reads("Yellow Turbans"));
        player.save("campaign_first");
        player.host.stage.back();
        player.rest();
        EXPECT_FALSE(player.host.stage.sees("Yellow Turbans"));
        EXPECT_TRUE(SFGameSimulator::shared()->getSceneMgr()->isSceneNodeExist("castleScene"));
    }
}

TEST(CampaignMap, liesOnItsClothWhereAScreenIsUpright) {
    Conqueror player(1, 3, {540, 1170});
    // The cloth is found by its place as the page's first child. Whatever is put in front of it
    // would be measured in its stead.
    const Node* const cloth = player.page(1)->getChildren().front();
    EXPECT_LE(cloth->getWorldBox().bottom(), adapterGetdScnVisibleOrigin().y) << "down to the screen's end";
    player.save("campaign_upright");
}

TEST(CampaignMap, showsTheBeatenArmiesTheNextOneAndAShadow) {
    Conqueror player(1, 14);
    // 14 beaten armies, the next one and its shadow make 16. The last entry is the shadow, as the
    // list keeps the order of the road.
    EXPECT_EQ(player.armies(1).size(), 16u);
    EXPECT_EQ(player.armies(1).back(), 2025);
    EXPECT_TRUE(player.host.stage.sees("2-15")) << "the next army is in sight";
    EXPECT_EQ(player.armies(0).size(), 13u);
    player.save("campaign_second");

    // What no map has is no army, and all that are beaten leave none.
    const struct {
        const char* beaten;
        std::vector<int> seen;
    } kCases[] = {{R"([{"id": 1001, "sl": 2}, {"id": 1005, "sl": 1}, {"id": 1002, "sl": 5}])",
                   {1001, 1002, 1003, 1004}},
                  {"[]", {1001, 1002}}};
    // With 1001 and 1002 beaten and 1005 passed over, 1003 is the next army and 1004 its shadow.
    // With nobody beaten, the same rule gives 1001 and 1002.
    for (const auto& [beaten, seen] : kCases) {
        player.server.push(messages.campaignMap,
                           json::parse(formatString(R"([0, {"mid": 0, "dai": %s}])", beaten)));
        // The pushed list takes a while to reach the map, hence the wait. Comparing whole vectors
        // checks the order of the armies too, not just which ones are there.
        EXPECT_TRUE(player.patiently([&] { return player.armies(0) == seen; })) << beaten;
    }
}

// Nobody is beaten by an army that looked harmless.
TEST(CampaignMap, foretellsTheNextBattleInTheNumberOfItsWindow) {
    for (const int beaten : {0, 14}) {
        Conqueror player(1, beaten);
        int chance = 0;
        const auto isTold = [&] {
            // The counter lives outside the lambda, so the loop leaves it at the number that was
            // found and the check of the window can use it. If nothing is found it ends at 11, and
            // the ASSERT below stops the test before that is used.
            for (chance = 0; chance <= 10; ++chance) {
                if (player.host.stage.sees(text("ArmyChance_YouWin", chance))) return true;
            }
            return false;
        };
        ASSERT_TRUE(player.patiently(isTold));
        player.save(formatString("campaign_chance_%d", beaten));
        player.host.stage.tap(player.host.stage.find(formatString("2-%d", beaten + 1)));
        // count() compares whole strings, so the window must hold a text of its own with the very
        // number the map has told. For 0 beaten armies the window is that of 2-1, for 14 that of
        // 2-15.
        EXPECT_TRUE(player.patiently([&] {
            return std::ranges::count(player.host.stage.texts(), text("FightOutlook_OfTen", chance)) > 0;
        })) << chance;
    }
}

// The map stays below the window where he has learned something.
TEST(CampaignMap, foretellsAnewWhatSciencesHaveChanged) {
    Conqueror player(1, 0);
    ASSERT_TRUE(player.reads(text("ArmyChance_YouWin", 0)));
    hooks::ArmyView::switchTableViewScience();
    player.rest();
    player.own("science", "scl", json::parse("[90, 90, 0, 90]"));
    player.pass(1);
    // The sciences are already changed here, but the map under the open window still tells the old
    // 0. The new number is awaited after the window has closed.
    EXPECT_TRUE(player.host.stage.sees(text("ArmyChance_YouWin", 0)));
    player.host.stage.back();
    EXPECT_TRUE(player.patiently([&] {
        // The search starts at 1, because 0 is the old number and finding it would prove nothing.
        for (int chance = 1; chance <= 10; ++chance) {
            if (player.host.stage.sees(text("ArmyChance_YouWin", chance))) return true;
        }
        return false;
    }));
}

TEST(CampaignMap, fingersAndArrowsLeadFromMapToMap) {
    Conqueror player(2, 3);
    Stage& stage = player.host.stage;
    // Each drag starts on the map where the one before has ended. From 2, the furthest map, 300 to
    // the left leads nowhere; 150 to the right is too short, 190 is enough for map 1. A mostly
    // upright drag of 80 by 300 changes nothing, and at map 0 a second 400 finds no further map.
    const struct {
        Point way;
        int map;
    } kDrags[] = {{{-300, 20}, 2}, {{150, 0}, 2}, {{190, -80}, 1}, {{80, 300}, 1},
                  {{400, 0}, 0},   {{400, 0}, 0}, {{-300, 0}, 1}};
    for (const auto& [way, map] : kDrags) {
        player.drag(way);
        EXPECT_TRUE(player.patiently([&] { return player.map() == map; })) << way.x << ", " << way.y;
        // A drag that leads nowhere must bring its page back as well, so the left edge is compared
        // with the screen's whether or not the map has changed.
        EXPECT_FLOAT_EQ(player.page(map)->getWorldBox().left(), adapterGetdScnVisibleOrigin().x);
    }

    for (int i = 0; i < 3; ++i) stage.tap(stage.find(kLast)); // faster than the maps slide
    // Map 1 was open, so one step back is all there is. The further taps must not lead below 0,
    // where the way back is gone.
    player.pass(1);
    EXPECT_EQ(player.map(), 0);
    EXPECT_FALSE(stage.find(kLast));
    stage.tap(stage.find(kNext));
    player.pass(1);
    EXPECT_EQ(player.map(), 1);

    // A call comes in while a finger drags.
    const Point middle = adapterGetScreenCenter();
    // A move of 250 would be enough to turn the map if the finger were lifted, as 190 was above.
    // Cancelled, it must leave map 1 in place and nothing behind that disturbs the next drag.
    stage.press(middle);
    stage.move(middle + Point{-250, 0});
    touches().cancelAll();
    player.pass(1);
    EXPECT_EQ(player.map(), 1);
    player.drag({-300, 0});
    EXPECT_EQ(player.map(), 2);
}

// On all maps, and not far away: the next victory is to be seen as well.
TEST(CampaignMap, peaceBeginsRoundEveryArmyThatIsBeaten) {
    Player player;
    player.start();
    for (int map = 0; map <= 16; ++map) {
        const auto& armies = Conqueror::rowOf(map).getArmyRawList();
        // The flags stand for the armies of the map, one for each. An empty vector means that
        // nobody is beaten, the other one that all are, so the two pictures differ by what the
        // victories change.
        const Image war = paintLand(map, {}), peace = paintLand(map, std::vector<bool>(armies.size(), true));
        ASSERT_GT(war.width, 0) << map;
        for (const auto& army : armies) {
            if (army.getType() == campaign::kLegion) continue; // waits for many lords
            // Compares the first colour channel in a square from 120 before the army to 200 after
            // it, cut off at the picture's edges. With steps of 2 these are at most 160 times 160,
            // or 25600, samples, of which more than 100 must differ by over 24.
            int changed = 0;
            for (int y = std::max(0, army.getPosY() - 120); y < std::min(war.height, army.getPosY() + 200);
                 y += 2) {
                for (int x = std::max(0, army.getPosX() - 120); x < std::min(war.width, army.getPosX() + 200);
                     x += 2)
                    changed += std::abs(war.at(x, y)[0] - peace.at(x, y)[0]) > 24;
            }
            EXPECT_GT(changed, 100) << army.getId();
        }
    }
}

// While he looks at it, and when he comes back from a battle. A tap still finds the next army.
TEST(CampaignMap, showsWhatAVictoryBrings) {
    Conqueror player(1, 3);
    player.pass(1);
    const auto land = [&] { return static_cast<Sprite*>(player.page(1))->getTexture(); };
    // The Ref keeps the old texture alive. Without it a new one might be given the same address,
    // and the comparison at the end of the fade would take it for the old.
    const Ref<Texture> before = land();
    // The list replaces the former three by four beaten armies. With the next one and the shadow
    // that makes the 6 awaited below, and the next army is 2-5.
    player.server.push(messages.campaignMap, json::parse(R"([1, {"mid": 1, "dai": [
        {"id": 2001, "sl": 3}, {"id": 2002, "sl": 3}, {"id": 2004, "sl": 3}, {"id": 2005, "sl": 3}]}])"));
    ASSERT_TRUE(player.patiently([&] { return player.armies(1).size() == 6; }));
    EXPECT_EQ(land(), before) << "it fades";
    // Tapped in the middle of the fade, which must not hide the army from the finger. The texture
    // changes during the two seconds after the window has closed.
    player.host.stage.tap(player.host.stage.find("2-5"));
    EXPECT_TRUE(player.host.stage.find(WindowTag::Army));
    player.host.stage.back();
    player.pass(2);
    EXPECT_NE(land(), before);
    player.save("campaign_half");

    // Whoever wins the last battle there comes back to a land at peace: somebody will speak of it at once.
    SFSceneMgr* const scenes = SFGameSimulator::shared()->getSceneMgr();
    // The victory is told while another scene is up. No time passes after the switch back, so the
    // peaceful land must be there already and can't still be fading in.
    scenes->switchWith("emptyScene", false);
    player.win(2, 0);
    player.rest();
    scenes->switchWith("battleScene", false);
    EXPECT_NE(land()->getName().find("map_won_1"), std::string::npos);
}

TEST(CampaignMap, nobodyWalksUnderANameOrStars) {
    const Rect words{160, 90, 80, 40};
    MapRoad road{{}, {words}};
    // The road runs from x 0 to 460 at height 100, and the words cover x 160 to 240 and y 90 to
    // 130. Whoever walks it has to pass below them.
    for (int i = 0; i < 24; ++i) road.steps.push_back({20 * float(i), 100});
    Host host;
    const MapPeople* const people = host.add(MapPeople::create(road));
    int below = 0, seen = 0;
    for (int i = 0; i < 40; ++i) {
        // Forty steps of half a second give the people 20 seconds, looked at often enough to catch
        // some of them below the words.
        host.stage.step(0.5f);
        for (const Ref<Node>& one : people->getChildren()) {
            if (one->getZOrder() != 0) continue; // cranes
            const bool isBelow = words.contains(one->getPosition());
            EXPECT_TRUE(!isBelow || one->getOpacity() == 0);
            below += isBelow;
            seen += one->getOpacity() == 255;
        }
    }
    // The check in the loop also holds if nobody ever gets below the words, or if all stay
    // invisible. These two counts rule out such an empty success.
    EXPECT_GT(below, 0);
    EXPECT_GT(seen, 0);
}

// He sees it once, where he has fought. Elsewhere it has long been so.
TEST(CampaignMap, wonLandsTurnToPeace) {
    Conqueror player(1, 3);
    Stage& stage = player.host.stage;
    // The name of the page's texture tells which land is shown: a part "map_won_" stands for the
    // peaceful one.
    const auto isAtPeace = [&](int map) {
        const std::string name = static_cast<Sprite*>(player.page(map))->getTexture()->getName();
        return name.find("map_won_") != std::string::npos;
    };
    const std::string words = text("MapPage_PeopleReturn");
    // Time passes before the victory too, so that a land which turned to peace by waiting alone
    // would be noticed.
    player.pass(4);
    EXPECT_FALSE(isAtPeace(1)) << "it isn't won";
    player.win(2, 0);
    player.pass(2);
    EXPECT_TRUE(stage.sees(words));
    stage.save("campaign_dawn");
    player.pass(4);
    EXPECT_TRUE(isAtPeace(1));
    stage.save("campaign_peace");

    const std::vector<Point> before = travellers(player.page(1));
    // An ASSERT, because an empty list would let the loop below succeed without having looked at
    // anybody.
    ASSERT_GT(before.size(), 4u);
    player.pass(4);
    const std::vector<Point> after = travellers(player.page(1));
    const std::vector<int>& road = player.rowOf(1).getRoad();
    const float height = player.page(1)->getContentSize().height;
    for (size_t i = 0; i < before.size(); ++i) {
        EXPECT_GT((after[i] - before[i]).length(), 10) << i << " stands still";
        // The road is a flat list of x, y, x, y, with y counted from the top, while nodes count
        // from the bottom. On a page 600 high, a road point at y 100 thus lies at 500. The
        // distance is that to the nearest listed point, not to the line between two, and 1000 is
        // merely a start above the limit of 30.
        float way = 1000;
        for (size_t k = 0; k + 1 < road.size(); k += 2)
            way = std::min(way, (Point{float(road[k]), height - float(road[k + 1])} - after[i]).length());
        EXPECT_LT(way, 30) << i << " has left the road";
    }

    player.pass(4);
    // He leaves and comes back: the land stays at peace, but the words must not return. Map 0, won
    // before he came, is peaceful without having said them.
    ActiveOption::openCastleView();
    player.rest();
    player.open();
    EXPECT_TRUE(isAtPeace(1));
    player.pass(2);
    EXPECT_FALSE(stage.sees(words));
    stage.tap(stage.find(kLast));
    player.pass(2);
    EXPECT_TRUE(isAtPeace(0));
    EXPECT_FALSE(stage.sees(words));
}

// Also when he has chosen the next map in the result of his last battle.
TEST(CampaignMap, showsThePeaceBeforeItLeadsOn) {
    Conqueror player(1, 3);
    player.pass(1);
    player.win(2, 0);
    // The turn is asked for straight after the victory and has to wait. Two seconds later map 1
    // still shows its words; after six more they are gone and map 2 is open.
    SFGameSimulator::sendLocal(LocalMessage::TurnToMap, 2, true);
    player.pass(2);
    EXPECT_TRUE(player.host.stage.sees(text("MapPage_PeopleReturn")));
    EXPECT_EQ(player.map(), 1);
    player.pass(6);
    EXPECT_FALSE(player.host.stage.sees(text("MapPage_PeopleReturn")));
    EXPECT_EQ(player.map(), 2);
}

// Also before it, while he still reads of the peace.
TEST(CampaignMap, whoTapsAnArmyWhileHeIsLedOnStaysWithIt) {
    for (const bool isEarly : {true, false}) {
        Conqueror player(1, 3);
        Stage& stage = player.host.stage;
        player.pass(1);
        player.win(2, 0);
        SFGameSimulator::sendLocal(LocalMessage::TurnToMap, 2, true);
        player.pass(1);
        constexpr int kArmy = 2004;
        // The place is taken while the page stands still. Later the map may already be sliding,
        // and the finger goes to where the army was seen.
        const Point place = stage.find(kArmy)->getWorldBox().centre();
        const Node* const maps = player.page(1)->getParent();
        ASSERT_TRUE(player.patiently(
            [&] { return isEarly ? stage.sees(text("MapPage_PeopleReturn")) : maps->getPosition().x < 0; }));
        stage.step(0.2f); // so long his finger is on its way
        stage.press(place);
        // A frame between press and release lets the press be handled by itself, as with a real
        // finger.
        stage.frame();
        stage.release(place);
        // For the early tap the wait is as long as the whole way to map 2 takes in the test above,
        // 2 and 6 seconds. Still being on map 1 then shows that the turn was given up and not just
        // late.
        player.pass(isEarly ? 8 : 1);
        EXPECT_EQ(player.map(), 1);
        EXPECT_TRUE(player.reads(player.rowOf(1).getArmyRawList().get(kArmy).getName()));
        EXPECT_TRUE(stage.find(WindowTag::Army));
    }
}

TEST(CampaignMap, itsChestTellsWhoKeepsIt) {
    Conqueror player(1, 3);
    const ModelWarpathMapRaw& map = player.rowOf(1);
    // Three of the map's 19 are beaten, so its chest is still kept, and the window must name the
    // army that getCompleteKeyArmyId() points to. Map 0 lies behind him, and its chest says that
    // it has been opened.
    EXPECT_TRUE(player.reads("3/19"));
    player.tapNamed("chest");
    EXPECT_TRUE(
        player.reads(text("MapChest_Kept", map.getArmyRawList().get(map.getCompleteKeyArmyId()).getName())));
    player.save("campaign_chest");
    player.press("Common_Comfirm");
    player.tapNamed("last map");
    player.pass(1);
    player.tapNamed("chest");
    EXPECT_TRUE(player.sees("MapChest_Opened"));
}

TEST(CampaignMap, beginsWhereThePlayerWasLast) {
    Conqueror player;
    // A stored map wins unless it lies beyond the furthest: 2 stays 2, but 9 becomes 4 and 20
    // becomes 16. A stored -1 stands for no setting at all and leads to the furthest. A game step
    // of 17000, one past the last map, must not disturb a stored 5.
    constexpr struct {
        int stored, furthest, map;
    } kCases[] = {{-1, 4, 4}, {9, 4, 4}, {2, 4, 2}, {20, 16, 16}, {5, 17, 5}};
    for (const auto& [stored, furthest, map] : kCases) {
        ActiveOption::openCastleView();
        player.rest();
        const std::string key = gameWorld()->getModelPlayerInfo()->settingKey("WARPATH_MAP_ID");
        stored < 0 ? settings().remove(key) : settings().setInt(key, stored);
        player.own("playerInfo", "gs", 1000 * furthest);
        // The changed game step must have reached the model before the map opens, as the model's
        // value is what the choice goes by.
        player.patiently([=] { return gameWorld()->getModelPlayerInfo()->getGameStep() == 1000 * furthest; });
        player.open();
        EXPECT_EQ(player.map(), map);
    }
    ActiveOption::openCastleView();
    player.rest();
    // The last case has left 5 in the settings. Being sent to map 3 must not overwrite it, or the
    // next opening would begin at 3.
    ActiveOption::openMap(3);
    player.rest();
    EXPECT_EQ(player.map(), 3) << "somebody has sent him there";
    ActiveOption::openCastleView();
    player.rest();
    player.open();
    EXPECT_EQ(player.map(), 5) << "he finds his own again";
}

// On all maps, when every army is beaten.
TEST(CampaignMap, namesOfArmiesDontTouch) {
    // Each round looks at the map before and the one after as well, so steps of three try all
    // indices from 0 to 16: 1 takes 0 to 2, 4 takes 3 to 5, and 16 takes 15 and 16.
    for (int last = 1; last <= 16; last += 3) {
        Conqueror player(last, 40);
        for (int map = std::max(0, last - 1); map <= std::min(16, last + 1); ++map) {
            std::vector<Label*> names;
            if (player.armies(map).empty()) continue;
            for (const Ref<Node>& army : player.onRoad(map)) {
                for (const Ref<Node>& part : army->getChildren()) {
                    if (auto* const name = dynamic_cast<Label*>(part.get())) names.push_back(name);
                }
            }
            const Rect page = player.page(map)->getWorldBox();
            for (size_t i = 0; i < names.size(); ++i) {
                const Rect box = names[i]->getWorldBox();
                EXPECT_TRUE(page.left() <= box.left() && box.right() <= page.right())
                    << names[i]->getString();
                // With k below i, each pair is compared once. Names count as touching when their
                // overlap has both width and height, so two boxes that merely share an edge pass.
                for (size_t k = 0; k < i; ++k) {
                    const Size both = box.intersect(names[k]->getWorldBox()).size;
                    EXPECT_FALSE(both.width > 0 && both.height > 0)
                        << names[i]->getString() << " and " << names[k]->getString();
                }
            }
        }
    }
}

TEST(CampaignMap, saysWhyAChallengeComesToNothing) {
    Conqueror player;
    constexpr struct {
        int status;
        const char* words;
    } kCases[] = {{-1, "TipMgr_IllegalOpt"},
                  {1, "WarpathView_NotBeatArmy"},
                  {2, "WarpathArmyView_CDCooling"},
                  {3, "WarpathArmyView_NotEnough"},
                  {4, "WarpathArmyView_GoldNotEnough"},
                  {6, "WarpathView_PleaseAddSo"},
                  {5, "WarpathView_PleaseGoDivision"}};
    // Status 6 opens the conscription, which has to be closed before the next answer comes. Status
    // 5 must stay the last case, since the button pressed after the loop belongs to what it leaves
    // open.
    for (const auto& [status, words] : kCases) {
        player.server.push(messages.attackArmy, json::parse(formatString("[%d]", status)));
        EXPECT_TRUE(player.sees(words)) << status;
        if (status != 6) continue;
        EXPECT_TRUE(player.sees("ConscriptionView_Recruit")) << "there he calls them up";
        player.host.stage.back();
        player.rest();
    }
    player.save("campaign_no_heroes");
    player.press("WarpathView_Embattle");
    player.rest();
    EXPECT_TRUE(player.host.stage.sees(text("ArmyView_Lineup")));
}

TEST(CampaignMap, aTiredArmyIsRousedForGold) {
    for (const Size shape : kShapes) {
        Conqueror player(0, 0, shape);
        player.fill("gl", 10);
        const char* const caption = "WarpathView_bugles_CdLable";
        const auto tire = [&](int seconds, bool isLocked) {
            const int64_t end = player.server.now() + seconds;
            player.server.edit([=](Json::Value& document) {
                // The rest of the army is found by its place in the list, and the check of id 50
                // tells at once if that entry has moved. Its end is reckoned from the server's
                // clock, which the tests can push ahead of the real one.
                Json::Value& rest = (*document["players"].begin())["cd"]["cl"][6];
                EXPECT_EQ(rest["id"], 50);
                rest["ft"] = Json::Int64(end);
                rest["lc"] = isLocked;
            });
            player.rest();
        };
        EXPECT_FALSE(player.host.stage.sees(text(caption)));
        tire(570, false);
        EXPECT_TRUE(player.host.stage.sees(text(caption)));
        EXPECT_TRUE(player.reads(text("WarpathView_UntilRest", 11)));
        // The caption alone doesn't mean that he is kept from fighting. The button that clears the
        // rest appears when the entry is locked too, as in the second call.
        EXPECT_FALSE(player.host.stage.find(kClear)) << "he may fight";
        tire(1500, true);
        EXPECT_TRUE(player.patiently([&] { return player.host.stage.find(kClear); }));
        player.save("campaign_tired");
        player.host.stage.tap(player.host.stage.find(kClear));
        EXPECT_TRUE(player.reads(text("WarpathView_SureConsumeClearCD", 50)));
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.sees("WarpathView_NotEnoughGold"));
        EXPECT_TRUE(player.sees("RechargeView_NeedBindAccound"));
        player.host.stage.back();
        // Clearing costs 50 gold. With 10 in the purse he is told that it isn't enough; with 60 it
        // succeeds and leaves the 10 checked at the end.
        player.fill("gl", 60);
        player.host.stage.tap(player.host.stage.find(kClear));
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.sees("WarpathView_ClearSuccess"));
        EXPECT_FALSE(player.host.stage.sees(text(caption)));
        EXPECT_EQ(player.purse("gl"), 10);
    }
}

TEST(CampaignMap, tellsTheStoryOfAMap) {
    std::vector<int> told;
    // Stands in for the window of the story and notes which map it was opened for. As no real
    // window opens, the test itself has to send HistoryClosed, or the map would go on waiting for
    // the reader.
    const Answering history(hooks::HistortContentView::open, [&](int map) { told.push_back(map); });
    Conqueror player(1, 3);
    Json::Value unread; // all stories
    unread["guide"] = player.has("guide", "guide");
    GuideProgressMgr::shared()->loadData(unread);
    ActiveOption::openCastleView();
    player.rest();
    player.open();
    EXPECT_EQ(told, std::vector{1}) << "at once, as it is new to him";
    SFGameSimulator::sendLocal(LocalMessage::HistoryClosed);
    GuideProgressMgr::shared()->setFinish("0", GuideProgressMgr::Story);
    player.drag({300, 0});
    EXPECT_EQ(told, std::vector{1}) << "he knows this one";
    player.host.stage.tap(player.host.stage.find(kHistory));
    EXPECT_EQ(told, (std::vector{1, 0}));
    // Makes the story of map 1 new again while that of map 0 is still open. It must not be told
    // over the other one, but has to follow once that is closed.
    GuideProgressMgr::shared()->loadData(unread);
    player.drag({-300, 0});
    player.pass(2);
    EXPECT_EQ(told, (std::vector{1, 0})) << "he still reads the other one";
    SFGameSimulator::sendLocal(LocalMessage::HistoryClosed);
    player.rest();
    EXPECT_EQ(told, (std::vector{1, 0, 1}));
}

TEST(CampaignMap, battlesLeadOnAlongTheRoad) {
    for (const Size shape : kShapes) {
        Conqueror player(0, 0, shape);
        player.host.stage.tap(player.host.stage.find(1001));
        player.rest();
        player.tapAt(kAttack);
        player.leaveBattle();
        // The labels count from one: map 0 is "1", and its second army, now the next, is "1-2".
        EXPECT_TRUE(player.host.stage.sees("1-2"));
        player.save("campaign_won");
    }
}

TEST(CampaignMap, aBattleWhoseEndHeMissedIsToldWhenHeIsBack) {
    Conqueror player;
    player.host.stage.tap(player.host.stage.find(1001));
    player.rest();
    player.tapAt(kAttack);
    EXPECT_TRUE(player.patiently([&] { return player.host.stage.sees(text("FightView_Result")); }));
    // The result stays open and he doesn't close it, so the battle's end is still untold when he
    // comes back. The second return must not tell it again.
    player.pass(3);
    player.comeBack();
    EXPECT_TRUE(player.patiently([&] { return player.host.stage.sees("You have beaten Rabble"); }));
    player.comeBack();
    player.pass(3);
    EXPECT_FALSE(player.host.stage.sees("You have beaten")) << "once";
}

TEST(CampaignMap, aVictoryLeadsToTheNextArmyAlsoWhenSomebodySpeaksFirst) {
    Conqueror player;
    const auto nameOf = [](int army) { return Conqueror::rowOf(0).getArmyRawList().get(army).getName(); };
    const auto beat = [&](int army) {
        player.host.stage.tap(player.host.stage.find(army));
        player.rest();
        player.tapAt(kAttack);
        player.endBattle();
    };
    beat(1001);
    player.tapNamed("next army");
    player.pass(2);
    EXPECT_FALSE(player.reads(nameOf(1002) + " (")) << "they have a last word";
    // Two pages come before the window of the next army: the last word of the beaten, then the one
    // who joins. Each is closed with back, and the window must then open without another tap.
    // After 1002 nobody speaks, and it opens directly.
    player.host.stage.back();
    player.pass(1);
    player.host.stage.back(); // from the page of him who comes along
    player.pass(1);
    EXPECT_TRUE(player.reads(nameOf(1002) + " ("));
    player.host.stage.back();
    beat(1002);
    player.save("campaign_next");
    player.tapNamed("next army");
    player.pass(1);
    EXPECT_TRUE(player.reads(nameOf(1003) + " ("));
    EXPECT_TRUE(player.sees("WarpathArmyView_MayAttack"));
}

TEST(CampaignMap, opensWhatABattleOrTheTutorialAsksFor) {
    Conqueror player(0, 2);
    constexpr int kLost = -997, kAfterBattle = -998, kBoxes = -948, kGuide = -954, kNextArmy = 34;
    // Both counters let things settle first. This one takes the children of the campaign's screen
    // with a z-order above 0, and the other looks for rewards among the children of the scene
    // itself.
    const auto count = [&] { // of the windows over the map
        player.rest();
        const Node* const screen = player.host.stage.find(WindowTag::Campaign);
        return std::ranges::count_if(screen->getChildren(),
                                     [](const auto& part) { return part->getZOrder() > 0; });
    };
    const auto boxes = [&] {
        player.rest();
        return std::ranges::count_if(player.host.scene()->getChildren(), [](const auto& part) {
            return dynamic_cast<BattleReward*>(part.get());
        });
    };
    SFGameSimulator::sendLocal(kAfterBattle, 1);
    EXPECT_EQ(count(), 0) << "no advice after a victory";
    // The defeat is told first and is what makes the following message bring advice. The same
    // message without it, just above, opens nothing.
    SFGameSimulator::sendLocal(kLost);
    SFGameSimulator::sendLocal(kAfterBattle, 1);
    EXPECT_EQ(count(), 1);
    player.host.stage.back();

    for (int i = 0; i < 3; ++i) player.host.stage.tap(player.host.stage.find(1003)); // an impatient guest
    EXPECT_EQ(count(), 1);
    player.host.stage.back();
    SFGameSimulator::sendLocal(kGuide, kNextArmy);
    EXPECT_EQ(count(), 1);
    player.server.push(messages.attackArmy, json::parse("[0]"));
    EXPECT_TRUE(player.patiently([&] { return count() == 0; })) << "the battle begins";

    player.server.push(messages.claimMap, json::parse("[0, 0]")); // the first map's
    // The request is repeated while waiting, because the reward may not have arrived when it is
    // first sent and there would be nothing to show. One more request afterwards must not add a
    // second box.
    EXPECT_TRUE(player.patiently([&] {
        SFGameSimulator::sendLocal(kBoxes);
        return boxes() > 0;
    }));
    SFGameSimulator::sendLocal(kBoxes);
    EXPECT_EQ(boxes(), 1);
}

TEST(CampaignMap, showsTheTutorialAnArmyOfTheFirstMap) {
    Conqueror player(2, 0);
    const Pointer pointer;
    const auto ask = [&] {
        SFGameSimulator::sendLocal(LocalMessage::Tutor, 38, 0);
        player.pass(0.3f);
        return pointer.places.size();
    };
    EXPECT_FALSE(player.host.stage.find(1001)) << "it is on another map";
    // The first request is made for its effect, which is to lead from map 2 to the first one. The
    // army can be pointed at once it is there, so the second request is the one whose count
    // matters, and it guards the access to places[0].
    ask();
    ASSERT_TRUE(player.patiently([&] { return player.host.stage.find(1001) != nullptr; }));
    ASSERT_GE(ask(), 1u);
    EXPECT_TRUE(player.host.stage.find(1001)->getWorldBox().contains(pointer.places[0]));
}
