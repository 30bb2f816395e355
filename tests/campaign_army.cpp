// What opens on the campaign's map, played by taps: an army, who has beaten it, advice after a defeat, and
// the reward for a finished map.
#include "Classes/advice/AdviceSearch.h"
#include "Classes/battle/FightGame.h"
#include "Classes/campaign/BattleReward.h"
#include "Classes/campaign/WarpathArmyView.h"
#include "Classes/campaign/WarpathStrongView.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/HeroColumn.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/NextSteps.h"
#include "Classes/ui/ShowAllsTipsView.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"
#include "tests/answering.h"
#include "tests/battlefield.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// The buttons of an army's window.
constexpr Point kAttack{802, 116}, kRecords{310, 116};

// Stands before the campaign's map and has beaten the first armies of it.
class Captain : public Player {
public:
    // The map also sets how far he has come: Captain(16) stands at game step 16000. The number of
    // armies counts from the start of that map's road, so Captain(0, 3) has the first three of map
    // 0 behind him and nothing on record elsewhere.
    explicit Captain(int map = 0, int armies = 0, Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
        server.edit([=](Json::Value& document) {
            Json::Value& player = *document["players"].begin();
            player["playerInfo"]["gs"] = 1000 * map;
            // The old campaign is thrown away first, so that the one entry written here is the
            // whole record and nothing that he brought along adds to the beaten armies.
            player["campaign"] = Json::arrayValue;
            player["campaign"][0]["mid"] = map;
            player["campaign"][0]["dai"] = Json::arrayValue;
            const auto& road = gameWorld()->getModelWarpath()->getWarpathRaw(map).getArmyRawList();
            for (int i = 0; i < armies; ++i) {
                Json::Value& beaten = player["campaign"][0]["dai"][i];
                // Armies are taken by their place on the road and written down by id. The two
                // differ: at(0) is the first army, while get(1021), used further down, asks for an
                // id.
                beaten["id"] = road.at(size_t(i)).getId();
                beaten["sl"] = 3;
            }
        });
        // An edit on the server reaches the client's models only after a while. The map is opened
        // after that, so that it isn't built from the step he had before.
        EXPECT_TRUE(
            patiently([=] { return gameWorld()->getModelPlayerInfo()->getGameStep() == 1000 * map; }));
        ActiveOption::openBattleView();
        EXPECT_TRUE(patiently([=] { return gameWorld()->getModelWarpath()->isMapExist(map); }));
        rest();
    }
    // Looked up anew at each call, as the map may have been replaced or left since. It is null
    // while no map stands on the stage, which some tests use as their question whether he is still
    // there.
    Node* campaign() const { return host.stage.find(WindowTag::Campaign); }
    // Puts the window on the map directly, without a tap on the army. It joins the stage before it
    // gets its army, and setInfo may take it away again: for an id that doesn't exist no such
    // window is left after the rest, so don't use the returned pointer then.
    WarpathArmyView* open(int map, int army) {
        WarpathArmyView* const dialog = WarpathArmyView::create();
        campaign()->addChild(dialog, 10, WindowTag::Army);
        dialog->setInfo(map, army);
        rest();
        return dialog;
    }
    // A lord of that level, so far on the road, with so many heroes in his formation.
    void become(int level, int step, int heroes, bool hasGear) {
        server.edit([=](Json::Value& document) {
            Json::Value& player = *document["players"].begin();
            player["playerInfo"]["gs"] = step;
            player["castle"]["bl"][0]["lv"] = level;
            Json::Value& all = player["general"]["agl"];
            // Cut down to the first hero, whom the others are copied from. With three heroes the
            // copies get the ids 2 and 3 and stand at the places 3 and 4 of the first formation,
            // and the place of the first one stays as it was.
            all.resize(1);
            for (int i = 1; i < heroes; ++i) {
                all.append(all[0])["rid"] = 1 + i;
                player["formation"]["fl"][0][2 + i] = 1 + i;
            }
            // A slot holds the id of the piece worn in it, and -1 where it is empty. This comes
            // after the copying, so it changes the first hero's first slot alone, and the others
            // keep what the first one wore before.
            all[0]["ee"][0] = hasGear ? 1 : -1;
        });
        // Waits for each part of the edit by itself, since a test that goes on with half of it
        // would get advice for another lord. The last condition reads: somebody is without gear
        // exactly when hasGear is false.
        EXPECT_TRUE(patiently([=] {
            const ModelPlayerInfo* const known = gameWorld()->getModelPlayerInfo();
            const ModelFormation* const army = gameWorld()->getModelFormation();
            return known->getLevel() == level && known->getGameStep() == step &&
                   army->getHeroNum() == heroes && army->haveNakeHero() != hasGear;
        }));
        rest();
    }
};

} // namespace

// The three beaten armies decide what the others say: 1001 may be attacked again, and 1004, the
// Preachers, is next. So 1007 and 1020 both name the Preachers as the first in the way, however
// far behind them they stand themselves.
TEST(CampaignArmy, tellsWhoItIsAndWhatAVictoryBrings) {
    for (const Size shape : kShapes) {
        Captain player(0, 3, shape);
        constexpr struct {
            int army;
            const char* seen[3];
        } kArmies[] = {
            {1001, {"Rabble of Zhuo (Army)", "+5", "You can attack them."}},
            {1004, {"Preachers of Zhuo (Elite)", "with luck", "known after one battle"}},
            {1007, {"hide behind a friend", "+1 for each star", "First in your way: Preachers of Zhuo."}},
            {1020, {"Zhang Jiao (Commander)", "often", "First in your way: Preachers of Zhuo."}},
            {1021, {"(Host)", "with luck", "13:00-14:00"}},
        };
        for (const auto& [army, seen] : kArmies) {
            WarpathArmyView* const dialog = player.open(0, army);
            for (const char* words : seen) { // some only once the battle has been tried
                EXPECT_TRUE(player.patiently([&] { return player.host.stage.sees(words); })) << army << words;
            }
            player.save(formatString("army_%d", army));
            // Closed before the next army opens, because the search for words goes over the stage:
            // "with luck" is expected of 1004 and of 1021, and a window left open could answer for
            // another.
            dialog->closeCCWinForm();
        }
        player.open(0, 1005);
        EXPECT_FALSE(player.host.stage.find(WindowTag::Army)) << "there is no such army";
    }
}

TEST(CampaignArmy, tellsWhatItLacksSinceTheLastBattle) {
    Captain player(0, 3);
    // No battle is fought here. The server's record gets a gap of 30 for army 1001 and a local
    // message tells of the defeat, both before the window opens, so that it can tell the
    // difference at once.
    player.server.edit([](Json::Value& document) { (*document["players"].begin())["gaps"]["1001"] = 30; });
    SFGameSimulator::sendLocal(LocalMessage::BattleLost, 0);
    player.rest();
    player.open(0, 1001);
    EXPECT_TRUE(player.reads(" fewer men now."));
    player.save("army_thinner");
    player.tap("Swordsmen");
    EXPECT_TRUE(player.reads(" troops. Steady foot")) << "what they do";
}

// Where nobody foretells the battle, and a new hero would go out as he came. A tap dresses him, and the line
// is gone.
TEST(CampaignArmy, namesWhoWearsTooLittle) {
    // Game step 2500 and one hero with an empty first slot: become() waits until the formation
    // reports somebody without gear, which the warning depends on.
    Captain player(0, 3);
    player.become(12, 2500, 1, false);
    // Two pieces for two different slots, of a level below his own 12. They replace the whole
    // store, so the ids checked at the end can't belong to gear that he had before.
    player.own("equip", "el", json::parse(R"([
        {"id": 7, "rid": 1, "lv": 9, "pn": 0, "ddl": 0, "egn": "", "rf": []},
        {"id": 8, "rid": 3, "lv": 9, "pn": 0, "ddl": 0, "egn": "", "rf": []}])"));
    EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelEquipment()->getEquipmentList().has(8); }));
    const ModelHero& hero = gameWorld()->getModelGeneral()->getActiveListItem(0);
    const std::string words = text("GearDresser_Needs", hero.getHeroRaw().getName());
    player.open(0, 1004);
    EXPECT_TRUE(player.reads(words));
    player.save("army_ill_dressed");
    // The button that calls up men dresses him as well, and the warning goes while the window
    // stays open. The server's record then shows the pieces in their slots: row 1 in slot 0 and
    // row 3 in slot 2.
    player.tapNamed("call men");
    EXPECT_TRUE(player.patiently([&] { return !player.host.stage.sees(words); }));
    EXPECT_EQ(player.has("general", "agl")[0]["ee"][0], 7);
    EXPECT_EQ(player.has("general", "agl")[0]["ee"][2], 8);
}

// Whatever the scout has to say fits his bubble.
TEST(CampaignArmy, isDescribedInThreeLines) {
    Captain player;
    const ui::Style style{.size = "size3", .colour = "color4", .box = {600, 0}};
    // The limit is measured and not written down: three times the height of a label with a single
    // line, in the same style and the same box, 600 wide. A change of the font moves both sides of
    // the comparison together.
    const float most = 3 * ui::label(std::string("1"), style)->getContentSize().height;
    for (int map = 0; map < 17; ++map) {
        for (const ModelWarpathArmyRaw& army :
             gameWorld()->getModelWarpath()->getWarpathRaw(map).getArmyRawList())
            EXPECT_LE(ui::label(army.getWords(), style)->getContentSize().height, most) << army.getWords();
    }
}

TEST(CampaignArmy, bringsMeritByLevel) {
    // For an army of level 25 with a reward of 10 the merit is 50 up to 12 levels above it. From
    // 13 above, the cases fit 100 less 5 for each level: 35 at 38, 25 at 40, 10 at 43, and it
    // falls no lower. Below the army's level 2.5 are added for each level and the fraction is
    // dropped: level 20 gives 62.5, so 62, and from 5 downwards it stays at 100.
    ModelWarpathArmyRaw army;
    army.load(json::parse(R"({"id": 2001, "lev": 25, "rewardJunGong": 10})"));
    constexpr struct {
        int level, merit;
    } kCases[] = {{50, 10}, {44, 10}, {43, 10}, {40, 25}, {38, 35}, {37, 50},
                  {30, 50}, {25, 50}, {20, 62}, {6, 97},  {5, 100}, {1, 100}};
    for (const auto& [level, merit] : kCases)
        EXPECT_EQ(WarpathArmyView::meritFor(level, 0, army), merit) << level;
    // The science counts in percent: 10 of them on the 50 for level 25 make 55.
    EXPECT_EQ(WarpathArmyView::meritFor(25, 10, army), 55) << "a science adds to it";
    // Loaded over the same army, which keeps its reward of 10 since this record doesn't name it.
    // As a host it brings those 10 plainly, with neither the level nor the science counted.
    army.load(json::parse(R"({"type": 3})"));
    EXPECT_EQ(WarpathArmyView::meritFor(25, 10, army), 10) << "a host's is the same for everybody";
}

TEST(CampaignArmy, isAttackedAndAsksBeforeAnOldOneOfTheFirstMap) {
    // Declared before the hook and the hook before the player, so they are destroyed in the
    // opposite order: whatever the player still sets off while he goes finds both of them alive.
    std::vector<int> stories;
    const Answering story(hooks::StoryMgr::defeated, [&](int army, const std::string& scene) {
        // The hook is called for other scenes too. Counting those of the fight alone gives one
        // entry for each battle that really began.
        if (scene == "fightView") stories.push_back(army);
    });
    Captain player(0, 3);
    const auto attack = [&](int army) {
        player.open(0, army);
        player.tapAt(kAttack);
        player.rest();
    };
    const auto orders = [&] { return player.purse("jl"); };
    const int before = orders();
    // A refusal costs nothing and teaches him nothing for good: after the first one he is asked
    // again. Back closes the army's window each time, so the next attack starts from the map.
    for (int time = 0; time < 2; ++time) {
        attack(1001);
        EXPECT_TRUE(player.sees("WarpathArmyView_ConsumeOrderSureAttack")) << time;
        player.save("army_again");
        player.press("Common_Cancle");
        player.host.stage.back();
        player.rest();
        EXPECT_FALSE(player.host.stage.find(WindowTag::Army));
    }
    EXPECT_EQ(orders(), before);
    // The third attempt meets no question and one order is spent. The single story for 1001 shows
    // that neither of the two refusals had started a battle behind the question.
    attack(1001); // now he knows
    EXPECT_EQ(orders(), before - 1);
    EXPECT_EQ(stories, std::vector{1001});
}

TEST(CampaignArmy, isAttackedOnceTheNoteOnItsPrizeIsClosed) {
    Captain player(0, 3);
    constexpr Point kPrize{610, 192};
    player.open(0, 1004);
    player.tapAt(kPrize);
    EXPECT_TRUE(dynamic_cast<ShowAllsTipsView*>(CCWinForm::uppermost()));
    // The same tap is made twice on purpose. The first one falls on the button while the note lies
    // above it, and may close the note but not reach the button, or a battle would begin by
    // accident. The second one attacks.
    player.tapAt(kAttack);
    EXPECT_FALSE(dynamic_cast<ShowAllsTipsView*>(CCWinForm::uppermost()));
    EXPECT_TRUE(player.host.stage.find(WindowTag::Army));
    player.tapAt(kAttack);
    EXPECT_TRUE(player.sees("FightView_Result"));
}

TEST(CampaignArmy, asksBeforeTroopsWithGapsMarchOut) {
    Captain player;
    // The question is called up directly on the window, not by the attack button, so the test
    // doesn't hang on the other questions that may come before it.
    const auto ask = [&] {
        player.open(0, 1001)->showChanllageConfirmView();
        EXPECT_TRUE(player.sees("WarpathArmyView_SureEnterBattle"));
    };
    ask();
    player.save("army_gaps");
    player.press("WarpathArmyView_Conscription");
    EXPECT_TRUE(player.sees("ConscriptionView_Recruit"));
    EXPECT_FALSE(player.host.stage.sees(text("WarpathArmyView_SureEnterBattle")));
    // The first back leaves the conscription and the second one the army's window beneath it, so
    // that the next question is asked from the map again.
    player.host.stage.back();
    player.host.stage.back();
    // Read only now, after the visit to the conscription, so that the difference below is the one
    // order that the march itself costs.
    const int orders = player.purse("jl");
    ask();
    player.press("WarpathArmyView_Play");
    EXPECT_TRUE(player.patiently([&] { return player.purse("jl") == orders - 1; }));
}

TEST(CampaignArmy, ofTeamsTakesTheFieldAtItsHours) {
    // Eleven beaten armies leave him before the commander 1020, as in the test of the last
    // battle's reward. The twelfth takes that one in as well, and the host 1021 can be met.
    Captain player(0, 12);
    player.open(0, 1021);
    // The plain reward from the army's data serves as the measure. A host's merit doesn't depend
    // on the player's level, so outside its hours exactly this number is shown and within them a
    // multiple of it.
    const int merit =
        gameWorld()->getModelWarpath()->getWarpathRaw(0).getArmyRawList().get(1021).getRewardJunGong();
    constexpr struct {
        int seconds;
        const char* hours;
        int times; // the merit
    } kCases[] = {{0, "13:00-14:00", 1},
                  {5400, "13:00-14:00", 2},
                  {3600, "20:00-23:00", 1},
                  {9 * 3600, "20:00-23:00", 1},
                  {3 * 3600, "13:00-14:00", 1}};
    for (const auto& [seconds, hours, times] : kCases) {
        player.server.jump(seconds);
        // The window is opened once, before the loop. Each new text must therefore come from the
        // window itself as the clock moves on, and not from opening it again.
        EXPECT_TRUE(player.reads(hours)) << seconds;
        EXPECT_TRUE(player.reads("+" + ui::grouped(merit * times))) << seconds;
        player.save(formatString("army_host_%d", seconds));
    }
    player.tapAt(kAttack); // the window of its teams stays open for longer
    EXPECT_TRUE(player.sees("TeamNpcView_MilitaryMedals"));
    EXPECT_TRUE(player.reads(ui::grouped(merit)));
    // Eleven hours after 2:30 it is 13:30 on the next day, within the first of the two spans, and
    // the window of the teams has to double its number without being opened anew.
    player.server.jump(11 * 3600);
    EXPECT_TRUE(player.reads(ui::grouped(2 * merit)));
    player.save("army_raid_doubled");
}

TEST(CampaignArmy, ofTeamsIsRaided) {
    Captain player(0, 12);
    player.open(0, 1021);
    player.tapAt(kAttack);
    EXPECT_TRUE(player.sees("TeamNpcView_Create"));
    // The window of the teams takes the place of the army's window, so a single back leads to the
    // map and not to an army that he has already dealt with.
    EXPECT_FALSE(player.host.stage.find(WindowTag::Army));
    player.save("army_raid");
}

TEST(CampaignArmy, hasBeenBeatenByOthers) {
    for (const Size shape : kShapes) {
        Captain player(0, 3, shape);
        player.open(0, 1001);
        player.tapAt(kRecords);
        EXPECT_TRUE(player.sees("WarpathRaidersView_RecentSlew"));
        player.save("army_records");
        // Watching a report leaves the campaign for the battle and returns to the records, not to
        // the bare map. From there one back must show the army's window again, which has stayed
        // below all the time.
        player.press("WarpathRaidersView_ViewReport");
        player.endBattle();
        player.save("army_record_watched");
        player.press("FightView_Btn_Back");
        player.pass(2);
        EXPECT_TRUE(player.sees("WarpathRaidersView_RecentSlew"));
        player.host.stage.back();
        EXPECT_FALSE(player.host.stage.sees(text("WarpathRaidersView_RecentSlew")));
        EXPECT_TRUE(player.host.stage.find(WindowTag::Army));
    }
    // Ids of armies start at 1000 times the map's number plus one: 1001 on map 0, 2001 on map 1,
    // and so 17001 on map 16. Nobody has beaten this one yet, and the window says that the place
    // is free.
    Captain player(16);
    player.open(16, 17001);
    player.tapAt(kRecords);
    EXPECT_TRUE(player.sees("WarpathRaidersView_LeaveASeatVacantForSB"));
    player.save("army_records_free");
}

// Nothing there calls him to a battle that he can't fight.
TEST(CampaignArmy, saysWhenTheNextOrderComes) {
    Captain player(0, 3);
    player.open(0, 1004);
    // Taken from him while the window is already open, so it has to follow the change of his
    // orders and not just show what was true when it opened.
    player.own("playerInfo", "jl", 0);
    EXPECT_TRUE(player.reads("0, next in "));
    EXPECT_TRUE(player.sees("FightView_Lack_Orders"));
    player.save("army_without_orders");
    // The button still answers without an order, but with an offer to buy one in place of a
    // battle.
    player.tapAt(kAttack);
    EXPECT_TRUE(player.reads("Buy one military order"));
}

TEST(CampaignArmy, bearsABattleThatIsNone) {
    Captain player(0, 3);
    player.open(0, 1004);
    // Three answers of the wrong shape: a number where a report belongs, an object where the list
    // of the defender's troops belongs, and lists that hold numbers or empty entries. They are
    // handed straight to the listener, and the window must still stand there with its usual line.
    for (const char* const battle :
         {"7", R"({"about": 1004, "dad": {"trd": {"scn": 5}}})",
          R"({"about": 1004, "aad": {"trd": [7]}, "dad": {"trd": [[], 5]}, "rs": [0]})"})
        receiveArguments(messages.campaignMap, formatString(R"([0, {"battle": %s}])", battle));
    player.rest();
    EXPECT_TRUE(player.sees("WarpathArmyView_MayAttack"));
}

namespace {

// For the tests that need one piece of advice and no order of steps.
Counsel say(const Advice& advice) {
    Counsel counsel;
    counsel.say(advice);
    return counsel;
}

} // namespace

// The tag of the button that explains how to grow stronger. Two tests find it by this, the first
// one to show that it appears only for higher levels.
constexpr int kStrengthHelp = 1019;

TEST(CampaignAdvice, fitsThePlayer) {
    for (const Size shape : kShapes) {
        Captain player(0, 3, shape);
        constexpr struct {
            int level, step, heroes;
            bool hasGear;
            // The key of the text that is expected. An empty one means that none of the texts of
            // the other cases may be seen, as for a lord of level 5 or one at step 300 who wears
            // gear.
            const char* advice;
        } kCases[] = {{5, 120, 1, false, ""},
                      {8, 1500, 1, false, "WarpathStrongView_11UpgradeTechnology"},
                      {12, 300, 1, false, "WarpathStrongView_EquipmentEnhance"},
                      {12, 300, 1, true, ""},
                      {12, 2500, 1, false, "WarpathStrongView_ImproveEffectiveness"},
                      {12, 2500, 2, false, "WarpathStrongView_UpgradeMatrix"},
                      {12, 2500, 3, false, "WarpathStrongView_EnhanceLevel "}};
        for (const auto& [level, step, heroes, hasGear, advice] : kCases) {
            player.become(level, step, heroes, hasGear);
            Node* const window = WarpathStrongView::initWarpathStrongView();
            player.campaign()->addChild(window, 10);
            player.rest();
            // Goes through the texts of all cases, so that a window with the right advice and a
            // wrong one beside it fails too. The comparison is made through std::string, as two
            // char pointers would be compared by their address.
            for (const auto& other : kCases) {
                const bool isSeen = *other.advice && player.host.stage.sees(text(other.advice));
                EXPECT_EQ(isSeen, *other.advice && other.advice == std::string(advice))
                    << level << " " << step << other.advice;
            }
            // With the levels used here, 5 and 8 are without the button and 12 has it, whichever
            // advice stands above.
            EXPECT_EQ(player.host.stage.find(kStrengthHelp) != nullptr, level > 10);
            player.save(formatString("army_advice_%d_%d_%d", level, step, heroes));
            // Taken away before the next case, whose search would otherwise find the texts of this
            // window as well.
            window->removeFromParent();
        }
    }
}

// The way that the advice speaks of is the first one, and ends on the map again.
TEST(CampaignAdvice, leadsToWhatHelps) {
    const struct {
        // The number within an advice depends on its remedy: for Army it is the army's id, for
        // Smiths that of a piece of gear, and for Shop and Gear the hero's.
        std::vector<Advice> advice;
        int step;
        bool hasGear;
        const char* seen;
    } kWays[] = {
        {{{Remedy::Levels}}, 300, false, "ArmyTrainningView_TrainingBits"},
        {{{Remedy::Gear}}, 300, false, "storeHouseView_titleName"}, // he has nothing to put on
        {{{Remedy::Soldiers}}, 300, true, "ConscriptionView_Recruit"},
        {{{Remedy::Places}}, 2500, true, "ArmyFormationView_InUse"},
        {{{Remedy::Barracks}}, 2500, true, "CityPanelView_RemainTimes"},
        {{{Remedy::Smiths, "The smiths can strengthen the Recruit's Spear of Gongsun Zan up to level 11.", 2},
          {Remedy::Levels,
           "Train them all, and drill them: Gongsun Zan up to level 12, Hua Tuo up to level 11, Xiahou Dun "
           "up "
           "to level 11.",
           2},
          {Remedy::Academy,
           "Raise your Academy to level 12. Study the formation Crane Wing up to level 5: then it has a "
           "place for Huangfu Song, who waits in the tavern."},
          {Remedy::Soldiers, "Call up soldiers at the Barracks before you try again: 1370 are missing."}},
         2500,
         true,
         "strengthenView_strengthenUpgrade"},
        {{{Remedy::Army, "", 1001}}, 2500, true, "WarpathArmyView_WinAward"},
        {{{Remedy::BuyOrder}}, 2500, true, "Common_Cancle"},
        {{{Remedy::Food}}, 2500, true, "FoodMarketView_FoodPrices"},
        {{}, 2500, false, "ArmyRecruitView_GeneralsNum"}};
    for (const auto& [advice, step, hasGear, seen] : kWays) {
        Captain player;
        player.become(12, step, 1, hasGear);
        // Here the hero lacks gear and the store is emptied too, so there is nothing to dress him
        // with and the way has to lead to where gear can be bought. The empty store must have
        // reached the client before the window opens, or it would find him something to wear.
        const bool isGear = !advice.empty() && advice[0].remedy == Remedy::Gear;
        Counsel counsel;
        // An empty list, as in the last case, leaves the window without counsel. It then falls
        // back on what fits the player, and one hero at step 2500 is sent to recruit more.
        counsel.sayInOrder(advice);
        if (isGear) {
            player.own("equip", "el", Json::arrayValue);
            EXPECT_TRUE(player.patiently(
                [] { return gameWorld()->getModelEquipment()->getEquipmentList().empty(); }));
        }
        player.campaign()->addChild(WarpathStrongView::initWarpathStrongView(counsel), 10);
        player.rest();
        player.save(formatString("advice_%d_%s", step, seen));
        player.tapNamed("next step");
        player.rest();
        EXPECT_TRUE(player.sees(seen)) << seen;
        EXPECT_TRUE(!isGear || player.reads("(Lv. ")) << "swords, as promised, not banners";
        player.save(formatString("advice_%d_%s_way", step, seen));
        player.host.stage.back();
        player.rest();
        // A single step has been followed to its end, and back leads straight to the map. Among
        // several the list has to wait below the opened window, so one more back is needed.
        if (advice.size() > 1) { // there are other steps to take
            EXPECT_TRUE(player.sees("WarpathStrongView_EnhanceStrength"));
            player.host.stage.back();
            player.rest();
        }
        EXPECT_TRUE(player.campaign() && player.campaign()->isShown()) << seen;
        // A closed window that still took the touches would leave the map visible but dead to the
        // finger, which isShown() alone doesn't tell.
        EXPECT_FALSE(touches().getUppermostWindow()) << seen;
    }
}

// Each way stands on a card of its own, with its button below. He may look at one and come back to both.
TEST(CampaignAdvice, leavesTheChoiceToHim) {
    // The y counts from the bottom edge: 465 from the top of a stage 640 high is 175 from below.
    // It is the button of the last card.
    constexpr Point kLast{692, 640 - 465};
    Captain player;
    player.become(12, 2500, 1, true);
    Counsel counsel;
    counsel.say({Remedy::Soldiers, "Call up soldiers\n10 of 101 Food", 0, {}, 2}, Counsel::First);
    counsel.say({Remedy::Places, "The best line-up\ncosts nothing", 0, {}, 8}, Counsel::Choice);
    counsel.say({Remedy::Barracks, "Barracks Lv.14\n5,200 of 9,000 Silver", 0, {}, 9}, Counsel::Choice);
    // The counsel goes through its JSON form and back, which is also how a message carries it.
    // Texts, numbers and the kind of each step must survive that for the cards to be right.
    player.campaign()->addChild(WarpathStrongView::initWarpathStrongView(Counsel::read(counsel.toJson())),
                                10);
    player.rest();
    player.save("advice_choice");
    // The explanation opens over the choice, and closing it must leave the cards in place for the
    // tap that follows.
    player.host.stage.tap(player.host.stage.find(kStrengthHelp)); // beside any advice
    EXPECT_TRUE(player.reads("How to grow stronger"));
    player.host.stage.back();
    player.rest();
    player.tapAt(kLast);
    EXPECT_TRUE(player.sees("CityPanelView_RemainTimes"));
    player.host.stage.back();
    player.rest();
    EXPECT_TRUE(player.sees("NextSteps_Or"));
    EXPECT_TRUE(player.host.stage.sees("Barracks Lv.14"));
}

// He agrees to the price and wears it, without a way to the market and another one to his heroes. One free
// place in the store house is enough.
TEST(CampaignAdvice, buysAndWearsWhatItNames) {
    constexpr int kCoat = 2, kTally = 6, kGold = 1000;
    Captain player;
    player.become(12, 2500, 1, false);
    player.fill("gl", kGold);
    // Room for exactly one piece more than he has, while two are to be bought.
    player.edit([](Json::Value& lord) { lord["equip"]["stc"] = lord["equip"]["el"].size() + 1; });
    const int hero = gameWorld()->getModelGeneral()->getActiveListItem(0).getRid();
    int price = 0;
    for (const int row : {kCoat, kTally})
        price += gameWorld()->getModelEquipment()->getEquipmentRaw(row).getBuyPrice();
    player.campaign()->addChild(
        WarpathStrongView::initWarpathStrongView(say({Remedy::Shop, "An outfit", hero, {kCoat, kTally}})),
        10);
    player.rest();
    player.tapNamed("next step");
    player.save("advice_buys");
    // The tap only asks: no gold has gone before he agrees. After that both prices are taken
    // together.
    EXPECT_EQ(player.purse("gl"), kGold);
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("Followed_Shop"));
    EXPECT_EQ(player.purse("gl"), kGold - price);
    // The slot is the row less one: the coat, row 2, goes to slot 1 and the tally, row 6, to slot
    // 5. An empty slot holds -1, so 0 or more means that something is worn there.
    for (const int row : {kCoat, kTally})
        EXPECT_GE(player.has("general", "agl")[0]["ee"][row - 1].asInt(), 0);
    player.rest();
    player.save("advice_bought");
}

TEST(CampaignAdvice, attacksAtOnceWhereItSaysSo) {
    Captain player(0, 3);
    // The advice carries no army of its own, so the one to attack comes from the rival remembered
    // here. A look at 1001 must not replace him, or the wrong army would be attacked at once and
    // an order lost on it.
    gameWorld()->getModelWarpath()->setRival(1004); // has beaten him
    player.open(0, 1001);                           // at whom he only looks meanwhile
    player.host.stage.back();
    player.campaign()->addChild(WarpathStrongView::initWarpathStrongView(say({Remedy::TryAgain, "Again!"})),
                                10);
    player.rest();
    const int orders = player.purse("jl");
    player.tapNamed("next step");
    EXPECT_TRUE(player.reads("Preachers of Zhuo"));
    // One order fewer proves that the battle has begun and that its window doesn't merely stand
    // open.
    EXPECT_TRUE(player.patiently([&] { return player.purse("jl") == orders - 1; }));
}

// Gear that he is to put on lies marked before the one whom it is for. Where nothing in the store would help
// anybody, the shop does.
TEST(CampaignAdvice, leadsToTheGearThatHelps) {
    constexpr int kSword = 1, kHalberd = 31; // for level 90
    // The same id with two different rows: a lord of level 12 can wear the sword but not the
    // halberd. In the second round the store isn't empty, and yet it holds nothing of use.
    for (const int row : {kSword, kHalberd}) {
        Captain player;
        player.become(12, 2500, 2, false);
        Json::Value items = json::parse(R"([{"id": 7, "lv": 1, "pn": 0, "ddl": 0, "egn": "", "rf": []}])");
        items[0]["rid"] = row;
        player.own("equip", "el", items);
        EXPECT_TRUE(player.patiently(
            [=] { return gameWorld()->getModelEquipment()->getEquipment(7).getRid() == row; }));
        // The second hero, not the first, so that a column which simply starts at the top is
        // noticed by the comparison below.
        const int hero = gameWorld()->getModelGeneral()->getActiveListItem(1).getRid();
        // Follows the advice directly, without the window that would give it, so the test depends
        // on the hero's id alone.
        hooks::WarpathStrongView::follow(Remedy::Gear, hero);
        player.rest();
        player.save("advice_gear_" + std::to_string(row));
        const auto* const column = dynamic_cast<HeroColumn*>(ui::named("heroes to dress"));
        EXPECT_EQ(column != nullptr, row == kSword);
        // For the halberd the missing column is the expected result, and there is nothing more to
        // look at.
        if (!column) continue;
        EXPECT_EQ(column->getHero(), hero);
        EXPECT_TRUE(player.host.stage.sees("Iron Sword")) << "what it would change stands there";
    }
}

// The smith has that very piece before him, and not the first one.
TEST(CampaignAdvice, leadsToThePieceThatItNames) {
    constexpr int kHorse = 9, kHorseRow = 1007;
    Captain player;
    player.become(12, 2500, 1, true);
    player.server.edit([](Json::Value& document) {
        Json::Value& player = *document["players"].begin();
        player["equip"]["el"].append(json::parse(R"({"lv": 1, "pn": 0, "ddl": 0, "egn": "", "rf": []})"));
        // A reference to the piece just appended, so the id and the row are written into the list
        // itself and not into a copy.
        Json::Value& horse = player["equip"]["el"][player["equip"]["el"].size() - 1];
        horse["id"] = kHorse;
        horse["rid"] = kHorseRow;
        // The horse is worn in the third slot and was added at the end of the list, so neither the
        // first piece nor the first slot would lead to it by chance.
        player["general"]["agl"][0]["ee"][2] = kHorse;
    });
    EXPECT_TRUE(
        player.patiently([] { return gameWorld()->getModelEquipment()->getEquipmentList().has(kHorse); }));
    player.campaign()->addChild(
        WarpathStrongView::initWarpathStrongView(say({Remedy::Smiths, "A horse", kHorse})), 10);
    player.rest();
    player.tapNamed("next step");
    EXPECT_TRUE(player.sees("strengthenView_strengthenUpgrade"));
    const std::vector<std::string> seen = player.host.stage.texts();
    const std::string& name = gameWorld()->getModelEquipment()->getEquipmentRaw(kHorseRow).getName();
    // With another piece chosen the name would stand there once, in the list. The second time
    // shows that the horse is the one before the smith.
    EXPECT_EQ(std::ranges::count(seen, name), 2) << "in the list, and as the chosen one";
}

// He has left the battle before it was found.
TEST(CampaignAdvice, comesAfterHim) {
    // A value of this test's own that is never sent as a message. It picks the other way in,
    // through the duel's window, and the other type of battle.
    constexpr int kDuel = 0; // of which the campaign's map says nothing
    for (const int end : {int(LocalMessage::BattleLost), int(LocalMessage::BattleDrawn), kDuel}) {
        Captain player;
        if (end == kDuel) {
            ActiveOption::openOver("DuelLessonView");
        } else {
            // First the outcome, then the request for advice, as the window takes from the first
            // message whether the battle was lost or drawn.
            SFGameSimulator::sendLocal(LocalMessage::Id(end), 1);
            SFGameSimulator::sendLocal(LocalMessage::AdviseAfterBattle, 1);
        }
        // Until the search has ended the window only says that it is thinking. Its title must not
        // be there yet, or the wait for it below would prove nothing.
        EXPECT_TRUE(player.sees("FightView_Tip_Thinking"));
        EXPECT_FALSE(player.host.stage.sees(text("WarpathStrongView_EnhanceStrength")));
        Json::Value report = reportOf({.attackers = {1, 10}});
        // The attacker gets the player's own name, so that the report counts as his battle and the
        // advice is sought for his side.
        report["aad"]["nam"] = gameWorld()->getModelPlayerInfo()->getNickName();
        FightDuel duel;
        ASSERT_TRUE(duel.init(report, fightTables()));
        if (end == kDuel) duel.type = FightDuel::Lords;
        AdviceSearch::goOn(FightAdvice::create(duel));
        EXPECT_TRUE(player.sees("WarpathStrongView_EnhanceStrength"));
        EXPECT_FALSE(player.host.stage.sees(text("FightView_Tip_Thinking")));
        // The line about a draw depends on how the battle ended and not on the advice, which is
        // the same in all three rounds.
        EXPECT_EQ(player.host.stage.sees(text("WarpathStrongView_Drawn")), end == LocalMessage::BattleDrawn);
    }
}

// The battle's result leads to the window that says what helps, and that one to the first step.
TEST(CampaignAdvice, isFollowedFromTheBattle) {
    Captain player(1);
    // The army's node on the map carries its id as its tag, so this is a real tap on the map,
    // unlike open().
    player.host.stage.tap(player.host.stage.find(2001));
    player.rest();
    EXPECT_TRUE(player.sees("WarpathArmyView_NotYet"));
    player.tapAt(kAttack);
    // The lord of this test has beaten nothing on the second map and is asked before he marches;
    // only his consent starts the battle that he is to lose.
    player.press("WarpathArmyView_Attack");
    player.endBattle();
    EXPECT_TRUE(player.patiently([] { return ui::named("follow advice") != nullptr; }));
    player.save("battle_advice");
    player.tapNamed("follow advice");
    player.rest();
    player.save("battle_advice_followed");
    EXPECT_TRUE(player.sees("WarpathStrongView_EnhanceStrength")) << "he reads it before anything opens";
    player.tapNamed("next step");
    EXPECT_TRUE(player.sees("Followed_Soldiers")) << "his soldiers have fallen, and a free call is one tap";
}

// He takes a step, comes back, and reads what is left to do.
TEST(CampaignAdvice, forgetsWhatHasBeenDone) {
    Captain player(0, 2);
    // The third army, next after the two that he has beaten. It is set before the messages, since
    // the window that they open is about this rival.
    gameWorld()->getModelWarpath()->setRival(1003); // has beaten him
    SFGameSimulator::sendLocal(LocalMessage::BattleLost, 1);
    SFGameSimulator::sendLocal(LocalMessage::AdviseAfterBattle, 1);
    player.rest();
    Counsel counsel;
    counsel.sayInOrder({{Remedy::Smiths, "Strengthen.", 2}, {Remedy::Levels, "Train.", 2}});
    SFGameSimulator::sendLocal(LocalMessage::AdviceFound, counsel.toJson());
    EXPECT_TRUE(player.reads("1. Strengthen"));
    // The second argument says whom the counsel is for. Without it the campaign is meant, so this
    // one has to pass the open window by.
    SFGameSimulator::sendLocal(LocalMessage::AdviceFound, say({Remedy::TryAgain, "Again."}).toJson(),
                               int(AdviceFor::Duel));
    player.rest();
    EXPECT_TRUE(player.host.stage.sees("1. Strengthen")) << "that was for a duel";
    // This one is for the campaign, but the window already shows a counsel. Replacing it would
    // move the buttons under his finger.
    SFGameSimulator::sendLocal(LocalMessage::AdviceFound, say({Remedy::Science, "Late"}).toJson());
    player.rest();
    EXPECT_TRUE(player.host.stage.sees("1. Strengthen")) << "his finger is on its way to a button";
    player.tapNamed("next step");
    EXPECT_TRUE(player.sees("ArmyEquipmentView_BtnEnhance")) << "he wears nothing yet";
    player.host.stage.back();
    EXPECT_TRUE(player.patiently([&] { return !player.host.stage.sees("1. Strengthen"); }));
    EXPECT_TRUE(player.sees("WarpathStrongView_NextStep"));
    player.save("advice_anew");
}

// The other steps have been tried with full ranks: whoever has filled them doesn't wait for them.
TEST(CampaignAdvice, goesOnAtOnceWhenTheRanksAreFull) {
    Captain player(0, 2);
    // Neither the heroes nor the lord's own stock have a single man left, so the ranks are sure to
    // have gaps. The wait below makes certain that the client counts them before the advice is
    // given.
    player.edit([](Json::Value& lord) {
        lord["playerInfo"]["sn"] = 0;
        for (Json::Value& hero : lord["general"]["agl"]) hero["scn"] = 0;
    });
    EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelFormation()->countMissingMen() > 0; }));
    gameWorld()->getModelWarpath()->setRival(1003); // has beaten him
    SFGameSimulator::sendLocal(LocalMessage::BattleLost, 1);
    SFGameSimulator::sendLocal(LocalMessage::AdviseAfterBattle, 1);
    Counsel counsel;
    counsel.sayInOrder({{Remedy::Soldiers, "Call them up."}, {Remedy::Places, "Then move."}});
    // The window has to stand there before the counsel arrives, because the message is heard by
    // what is open and opens nothing itself.
    player.rest();
    SFGameSimulator::sendLocal(LocalMessage::AdviceFound, counsel.toJson());
    EXPECT_TRUE(player.reads("1. Call them up"));
    player.tapNamed("next step");
    player.press("ConscriptionView_Recruit");
    EXPECT_TRUE(player.sees("ConscriptionResult_ConscriptTroops"));
    player.tapAt({480, 320});
    // The step about soldiers is gone without a new search, since it can be seen to be done. The
    // remaining one loses its number: a list of one needs no order.
    EXPECT_TRUE(player.host.stage.sees("Then move."));
    EXPECT_FALSE(player.host.stage.sees("1. Then move.")) << "nothing follows it";
    player.save("advice_rest");
    player.tapNamed("next step");
    EXPECT_TRUE(player.sees("ArmyFormationView_InUse"));
}

// Only what he has done; whoever has just looked finds the list as it was.
TEST(CampaignAdvice, ticksOffWhatHasBeenDone) {
    Captain player;
    player.become(12, 2500, 1, true);
    Counsel counsel;
    counsel.sayInOrder({{Remedy::Smiths, "Strengthen his spear."}, {Remedy::Levels, "Train him."}});
    player.campaign()->addChild(WarpathStrongView::initWarpathStrongView(counsel), 10);
    // The same walk twice: in the first round he looks at the smith's window and leaves, in the
    // second the gear grows to level 5 while he is there. The tick must come from the gear's level
    // and not from the visit.
    for (const bool isStronger : {false, true}) {
        player.rest();
        player.tapNamed("next step");
        EXPECT_TRUE(player.sees("strengthenView_strengthenUpgrade"));
        if (isStronger)
            player.server.edit([](Json::Value& document) {
                for (Json::Value& piece : (*document["players"].begin())["equip"]["el"]) piece["lv"] = 5;
            });
        player.rest();
        player.host.stage.back();
        player.rest();
        EXPECT_EQ(player.host.stage.sees(text("Followed_Smiths")), isStronger);
        // The number goes along with the first step. While both are open the second reads "2.
        // Train him.", and once it stands alone it has none.
        EXPECT_EQ(player.host.stage.sees("2. Train him."), !isStronger);
    }
    player.save("advice_done");
}

// Also where a better piece takes the place of one that he has worn.
TEST(CampaignAdvice, ticksOffBetterGear) {
    constexpr int kSpear = 7, kSpearRow = 1006;
    Captain player;
    player.become(12, 2500, 1, true);
    player.server.edit([](Json::Value& document) {
        Json::Value& gear = (*document["players"].begin())["equip"]["el"];
        // A copy, so the worn piece stays as it is. The new one has the same level and differs by
        // id and row alone, which means that its kind is what makes it better.
        Json::Value spear = gear[0];
        spear["id"] = kSpear;
        spear["rid"] = kSpearRow;
        gear.append(spear);
    });
    EXPECT_TRUE(
        player.patiently([] { return gameWorld()->getModelEquipment()->getEquipmentList().has(kSpear); }));
    Counsel counsel;
    counsel.sayInOrder({{Remedy::Gear, "Dress him."}, {Remedy::Levels, "Train him."}});
    player.campaign()->addChild(WarpathStrongView::initWarpathStrongView(counsel), 10);
    player.rest();
    // No window to choose in: the tap puts the spear on at once, though the slot was taken before,
    // and the step counts as done.
    player.tapNamed("next step");
    EXPECT_TRUE(player.sees("Followed_Gear"));
    EXPECT_FALSE(player.host.stage.sees("Dress him."));
    player.save("advice_dressed");
}

TEST(CampaignReward, fliesOutOfItsChest) {
    int opened = 0;
    // Other events pass through the same hook, and just the one with the number 64 is counted
    // here.
    const Answering guide(hooks::GuideMgr::triggerGuideEvent, [&](int event) { opened += event == 64; });
    for (const Size shape : kShapes) {
        Captain player(0, 3, shape);
        Stage& stage = player.host.stage;
        // Puts a closed chest over the current scene, without the battle that would normally come
        // before it. It is used twice, once for taps and once for the back key.
        const auto put = [&] {
            SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->addChild(
                BattleReward::BattleRewardNode(20, 12000, 150, 880, 1500, 5, 1010), 161);
            player.rest();
        };
        opened = 0;
        put();
        player.save("chest");
        const Point middle = adapterGetScreenCenter();
        // Beside the chest a tap does nothing while it is closed. Once it is open, a tap beside it
        // is what closes it.
        stage.tap(middle + Point{140, 0});
        player.pass(1);
        EXPECT_FALSE(stage.sees("Seven-Star Blade")) << "beside it";
        // Many quick taps, as of an impatient player: they must open the chest but not send the
        // reward away before he has seen it, and the next six seconds must not do so either.
        player.hammer(middle + Point{-120, 120});
        player.pass(6);
        EXPECT_TRUE(stage.sees("Seven-Star Blade")) << "as long as he likes";
        EXPECT_TRUE(stage.sees("+12,000"));
        EXPECT_EQ(opened, 0) << "the tutorial waits too";
        player.save("chest_open");
        stage.tap(middle + Point{300, 0});
        player.rest();
        EXPECT_FALSE(stage.sees("Seven-Star Blade"));
        EXPECT_EQ(opened, 1);
        put();
        // The back key does the same work in two steps: it opens the chest and then closes it. The
        // count goes from 1 to 2, so the event is raised once for each chest, and the key must not
        // reach the map below.
        for (int i = 0; i < 2; ++i) {
            stage.back();
            player.pass(4);
        }
        EXPECT_EQ(opened, 2);
        EXPECT_TRUE(player.campaign()) << "he doesn't leave by that";
    }
}

// The whole way: the last army of the first map falls, and its chest stands there when the battle is left.
// After it he meets whom he has tapped in the battle's result, or goes on to the next map.
TEST(CampaignReward, waitsBehindTheLastBattle) {
    for (const Size shape : kShapes) {
        // One of the shapes takes the way to the next map and the others the way to the recruit,
        // so both ends are covered without playing each battle twice.
        const bool goesOn = shape.width == kShapes[2].width;
        Captain player(0, 11, shape);
        // Everything that could make him lose is raised far above what the first map asks, so that
        // the commander falls for certain and the test is about what comes after him.
        player.server.edit([](Json::Value& document) {
            Json::Value& player = *document["players"].begin();
            player["castle"]["bl"][0]["lv"] = 100;
            player["general"]["agl"][0]["glv"] = player["general"]["agl"][0]["slv"] = 100;
            for (const int science : {0, 2, 4, 6, 7, 9, 11}) player["science"]["scl"][science] = 100;
            player["playerInfo"]["sn"] = 60000;
        });
        EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelPlayerInfo()->getLevel() == 100; }));
        Stage& stage = player.host.stage;
        const int gold = player.purse("gl");
        stage.tap(stage.find(1020));
        player.rest();
        for (int i = 0; i < 3; ++i) player.tapAt(kAttack);
        player.endBattle();
        player.pass(3);
        player.save("battle_recruits");
        // Both names lie in the battle's result. The wish made here has to be remembered through
        // the commander's last word and the chest.
        player.tapNamed(goesOn ? "next army" : "new recruit 49");
        player.pass(2);
        stage.back(); // the beaten commander's last word
        player.pass(1);
        player.save("chest_behind_battle");
        stage.tap(adapterGetScreenCenter());
        player.pass(4);
        EXPECT_TRUE(stage.sees("Seven-Star Blade"));
        // The reward is already his when it flies out, before he closes the chest.
        EXPECT_EQ(player.purse("gl"), gold + 20);
        // The recruit he has tapped must wait until the chest is closed, or the two would lie over
        // each other.
        EXPECT_FALSE(ui::named("recruit 49"));
        stage.tap(adapterGetScreenCenter() + Point{300, 0});
        EXPECT_TRUE(player.patiently([&] {
            return goesOn ? stage.sees(text("GameStepDefine_Force2")) : ui::named("recruit 49") != nullptr;
        }));
        player.save(goesOn ? "map_after_chest" : "recruit_after_chest");
    }
}

// What no screen answers.
TEST(CampaignReward, isClaimedForEachMapButTheFirst) {
    int heard = 0;
    const Answering story(hooks::StoryMgr::defeated, [&](int, const std::string&) { ++heard; });
    Captain player(1, 29);
    const auto beat = [&](const char* army) {
        // Set back before each push, so the wait below ends with the story of this army and not
        // with an earlier one.
        heard = 0;
        player.server.push(messages.armyBeaten, json::parse(army));
        EXPECT_TRUE(player.patiently([&] { return heard > 0; }));
        gameWorld()->getModelWarpath()->requestStoryMap(1); // answered after the claim, if there is one
        player.rest();
        return player.purse("gl");
    };
    const int gold = player.purse("gl");
    // The army before the last brings no gold, and neither does the last one when its message ends
    // with a 1. Only where that entry is missing does the client claim the 30 gold by itself.
    EXPECT_EQ(beat(R"([1, 2028, {"id": 2028, "sl": 1}, 0])"), gold);
    EXPECT_EQ(beat(R"([1, 2029, {"id": 2029, "sl": 1}, 1])"), gold);
    EXPECT_EQ(beat(R"([1, 2029, {"id": 2029, "sl": 1}])"), gold + 30) << "older servers say no more";
}

TEST(GuideListener, raisesTheEventsOfLevels) {
    // Both hooks write into the same list, so the test sees which events are raised and in what
    // order, but not by which of the two ways.
    std::vector<int> told;
    const Answering event(hooks::GuideMgr::triggerGuideEvent, [&](int id) { told.push_back(id); });
    const Answering step(hooks::GuideMgr::doEventById, [&](int id) { told.push_back(id); });
    Captain player;
    // The records go to the same lord one after another, so his level climbs from 7 to 40. The 24
    // stands there twice: as gold it raises nothing, as a level it raises event 32.
    const struct {
        const char* record;
        std::vector<int> told;
    } kCases[] = {{R"([{"lv": 7}])", {}},
                  {R"([{"gl": 24}])", {}},
                  {R"([{"lv": 8}])", {7}},
                  {R"([{"lv": 24}])", {32}},
                  {R"([{"lv": 40}])", {-2}}};
    for (const auto& [record, expected] : kCases) {
        told.clear();
        player.server.push(messages.player, json::parse(record));
        // A wait makes sense only where something is to come, and its result is left to the
        // comparison below, which prints more. The rest after it gives surplus events the time to
        // show up.
        if (!expected.empty()) player.patiently([&] { return told == expected; });
        player.rest();
        EXPECT_EQ(told, expected) << record;
    }
}
