// The arena, played by taps: from the last rank upwards, its records, what gold can do there, and the reward
// at the end of the year.
#include "Classes/models/ArenaRewardRawDataMgr.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/ModelArena.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelLegion.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// A lord of some strength who has never been there.
class Challenger : public Player {
public:
    // Prepares the server's document before the arena is opened: two buildings and the first hero
    // are raised to the same level. The wait for a rank above 0 makes sure that the arena's data
    // has come, since the tests read ranks and rivals at once.
    explicit Challenger(Size shape = kShapes[0], int level = 30) : Player(shape) {
        start();
        play("Zhao");
        server.edit([=](Json::Value& document) {
            Json::Value& player = *document["players"].begin();
            // The barracks too: so his soldiers leave nothing to luck.
            for (int building : {0, 1}) player["castle"]["bl"][building]["lv"] = level;
            Json::Value& hero = player["general"]["agl"][0];
            hero["glv"] = hero["slv"] = level;
        });
        EXPECT_TRUE(patiently([] { return arena().getCurrentRanking() > 0; }));
        SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true); // nothing lies below
        ActiveOption::openArenaView();
        rest();
    }
    static const ModelArena& arena() { return *gameWorld()->getModelArena(); }
    // Takes the place in the row of rivals, from 1 to 5 in these tests, whose cells are tagged
    // from 1001 on. The question is confirmed just when no waiting time is left; otherwise the tap
    // shows the rival's chances without a duel, and the caller goes on from there.
    void challenge(int offered) {
        rest();
        const Node* const cell = host.stage.find(1000 + offered);
        host.stage.tap(cell->getWorldBox().centre() + Point{0, 40}); // his head
        if (arena().getNextChallengeData() == 0) confirm();
    }
    void confirm() { // it begins by no slip
        EXPECT_TRUE(reads("A duel with "));
        press("ArenaView_Duel");
    }
    // Does nothing but wait when he has won, so a test can call it without knowing how the duel
    // ended.
    void closeLesson() { // after a defeat
        pass(1);
        if (host.stage.sees(text("WarpathStrongView_CampaignFailure"))) host.stage.back();
        rest();
    }
};

} // namespace

TEST(CampaignArena, leadsFromTheLastRankUpwards) {
    for (const Size shape : kShapes) {
        Challenger player(shape);
        EXPECT_TRUE(player.reads(text("ArenaView_RankDes", 501)));
        player.look("arena_first");
        player.challenge(5); // the one next above him
        player.leaveBattle();
        // Read from the model, because the test needs a better rank than 501 and not a certain
        // one.
        const int rank = player.arena().getCurrentRanking();
        EXPECT_LT(rank, 501);
        EXPECT_TRUE(player.reads(text("ArenaView_RankDes", rank)));
        player.look("arena_won");

        player.press("RecordCell_WarReport");
        player.leaveBattle();

        // The first duel has started the waiting time, so challenge() doesn't confirm anything
        // here.
        player.challenge(1);
        EXPECT_TRUE(player.reads("Your chances:")) << "while his heroes rest he looks and plans";
        EXPECT_FALSE(player.host.stage.sees(text("ArenaView_Duel")));
        player.save("arena_rest");
        player.host.stage.back();
        // The purse is set so that the prices below can be followed: 10 less 2 for the waiting
        // time leaves 8, the first extra challenge costs 5 and leaves 3, and the second at 6 is
        // too dear.
        player.fill("gl", 10);
        player.rest();
        // The countdown is found by its beginning, which fits while between one and two minutes
        // are left. The button has no caption to look for, so the tap goes 80 to the right of the
        // text.
        player.host.stage.tap(player.host.stage.find("00:01:")->getWorldBox().centre() + Point{80, 0});
        EXPECT_TRUE(player.reads(text("ArenaView_ClearCDWithGold", 2)));
        player.save("arena_clear");
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.sees("ArenaView_ClearCD"));
        EXPECT_EQ(player.purse("gl"), 8);
        EXPECT_FALSE(player.host.stage.sees(text("ArenaView_NextChallenge")));

        player.own("arena", "cn", 0);
        EXPECT_TRUE(player.sees("ArenaView_NoChallenge"));
        player.save("arena_tired");
        // Taps the button just right of the caption and checks the price in the question before
        // agreeing to it. The price rises from one purchase to the next, so it is handed in.
        const auto buy = [&](int price) {
            player.rest();
            const Rect caption = player.host.stage.find(text("ArenaView_ChallengesViews"))->getWorldBox();
            player.host.stage.tap(Point{caption.right() + 25, caption.centre().y});
            EXPECT_TRUE(player.reads(text("ArenaView_BuyChallengeWithGold", price)));
            player.press("Common_Comfirm");
        };
        buy(5);
        EXPECT_TRUE(player.sees("Common_BuySuccess"));
        EXPECT_EQ(player.has("arena", "cn"), 1);
        // Uses up the bought challenge without a duel, so that the second purchase can be offered.
        player.own("arena", "cn", 0);
        EXPECT_TRUE(player.sees("ArenaView_NoChallenge"));
        buy(6);
        EXPECT_TRUE(player.sees("Common_GoldNotEnough"));
        // The refusal puts a window about gold in front, which has to go before back() can close
        // the arena itself.
        player.press("RechargeView_BindingLater");

        player.host.stage.back();
        player.rest();
        EXPECT_FALSE(player.host.stage.sees(text("ArenaView_MyWarReport")));
    }
}

TEST(CampaignArena, rewardsTheYear) {
    constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;
    for (const Size shape : kShapes) {
        Challenger player(shape);
        EXPECT_TRUE(player.reads(text("ArenaView_DateLater", 3)));
        player.host.stage.back();
        // From noon, 9 hours and 50 minutes lead to 21:50 on the third day after. The jump of 10
        // minutes further down reaches 22:00, when the reward can be fetched.
        player.server.jump(3 * kDay + 9 * kHour + 50 * kMinute); // it was noon
        // The arena is opened again when the game has taken in the new time, so that it is built
        // for winter.
        EXPECT_TRUE(player.patiently([] { return getGameHour().season == calendar::Winter; }));
        ActiveOption::openArenaView();
        EXPECT_TRUE(player.sees("ArenaView_DownCount"));
        player.look("arena_last_minutes");

        player.server.jump(10 * kMinute);
        EXPECT_TRUE(
            player.patiently([&] { return player.host.stage.sees(text("ArenaView_BTN_GetReward")); }));
        player.look("arena_reward");
        EXPECT_TRUE(player.reads(text("ArenaView_ReceiveRankingReward", "500 A.D. ")));
        EXPECT_TRUE(player.reads("170")) << "what he is about to get, not what comes next year";
        // Remembered just before the reward is fetched, so that the checks below measure the
        // reward alone, whatever he owned before.
        const int gold = player.purse("gl"), prestige = player.purse("ww");
        player.press("ArenaView_BTN_GetReward");
        EXPECT_TRUE(player.sees("ArenaView_DownOver"));
        player.host.stage.save("arena_rewarded");
        EXPECT_EQ(player.purse("gl"), gold + 4);
        EXPECT_EQ(player.purse("ww"), prestige + 170);
        EXPECT_FALSE(player.host.stage.sees(text("ArenaView_BTN_GetReward")));
    }
}

TEST(CampaignArena, nobodysRankAndNobodysKingdomHaveTheirAnswers) {
    Host host;
    // The table counts from 0 while ranks count from 1, so rank 1 is entry 0 and entry 299 belongs
    // to rank 300. Numbers beyond the end get the last entry's silver, and negative ones get
    // nothing.
    ArenaRewardRawDataMgr* const rewards = ArenaRewardRawDataMgr::shared();
    EXPECT_GT(rewards->getRewardRawData(0).getGold(), rewards->getRewardRawData(299).getGold());
    EXPECT_EQ(rewards->getRewardRawData(5000).getSilver(), rewards->getRewardRawData(299).getSilver());
    EXPECT_GT(rewards->getRewardRawData(299).getSilver(), 0);
    for (const int nobody : {-1, -2}) EXPECT_EQ(rewards->getRewardRawData(nobody).getSilver(), 0);
    // Nobody stands above the first, and 0 says so.
    EXPECT_EQ(rewards->findBetterPlace(1), 0);
    for (int rank = 2; rank <= 400; ++rank) { // the first step up that he would feel
        const int better = rewards->findBetterPlace(rank);
        // An assertion that ends the test, because the lines below use the result as an index.
        ASSERT_TRUE(better > 0 && better < rank) << rank;
        // The place found must pay over 5% more silver than his own, and the rank just below it
        // must still pay what he gets now. For rank 2 the answer can only be 1: entry 0 is
        // compared with entry 1, and then entry 1 with itself.
        EXPECT_GT(rewards->getRewardRawData(better - 1).getSilver(),
                  1.05 * rewards->getRewardRawData(rank - 1).getSilver());
        EXPECT_EQ(rewards->getRewardRawData(better).getSilver(),
                  rewards->getRewardRawData(rank - 1).getSilver());
    }

    EXPECT_EQ(LegionInfo::getColorByKindomId(1), (Colour{97, 168, 60}));
    for (const int kingdom : {-1, 3})
        EXPECT_EQ(LegionInfo::getColorByKindomId(kingdom), (Colour{255, 255, 255}));
}

// The throne is a tab beside it for lords and servers that have come far enough, and in front while it is
// fought for. Whoever wants a duel finds the arena at any hour.
TEST(CampaignArena, hasTheThroneBesideIt) {
    using calendar::at;
    constexpr int kContest = at(15);
    // The cases stand in pairs on both sides of a limit. Level 29 and day 11 are just too early
    // for the tab, level 30 and day 12 are enough. The contest includes 14:00 and ends before
    // 21:50. A lord without a kingdom sees the tab, but nothing is fought for in his eyes.
    struct {
        int level, days, kingdom, minute;
        bool hasThrone, isFoughtFor;
    } constexpr kCases[] = {
        {29, 12, 0, kContest, false, false},  {30, 11, 0, kContest, false, false},
        {30, 12, 0, kContest, true, true},    {30, 12, -1, kContest, true, false},
        {30, 12, 0, at(13, 59), true, false}, {30, 12, 0, at(14), true, true},
        {30, 12, 0, at(21, 49), true, true},  {30, 12, 0, at(21, 50), true, false},
        {30, 13, 0, kContest, true, false}, // summer
    };
    Host host;
    const auto isArenaShown = [&] { return host.stage.sees(text("ArenaView_MyWarReport")); };
    for (const auto& [level, days, kingdom, minute, hasThrone, isFoughtFor] : kCases) {
        SCOPED_TRACE(formatString("level %d, day %d, kingdom %d, minute %d", level, days, kingdom, minute));
        // The opening falls on a full day, so days and minutes can be added simply: day 12 at
        // 15:00 is 12 * 86400 + 900 * 60 = 1090800 seconds after it.
        const int opened = 1000 * 86400, now = opened + 86400 * days + 60 * minute;
        // Fetched for their own sake, so that the models exist before the two answers are
        // delivered to them.
        gameWorld()->getModelPlayerInfo();
        gameWorld()->getModelGameInfo();
        receiveArguments(messages.player,
                         formatString(R"([{"lv": %d, "kid": %d, "pi": 1}])", level, kingdom));
        receiveArguments(messages.hour,
                         formatString(R"([{"lst": %d, "sst": %d, "ost": %d}])", now + 5, now + 5, opened));
        // What must be in front depends on the way in. Asking for the arena always shows it; the
        // common entrance shows it unless the throne is being fought for; asking for the throne
        // falls back to it when there is no such tab.
        const struct {
            void (*open)();
            bool isArenaInFront;
        } kWays[] = {{ActiveOption::openArenaView, true},
                     {[] { ActiveOption::openOver("QunYingHuiView"); }, !isFoughtFor},
                     {[] { hooks::QunYingHuiView::switchTOKingFightView(); }, !hasThrone}};
        for (const auto& [open, isArenaInFront] : kWays) {
            open();
            LoadingMgr::shared()->reset(); // no server answers here
            host.stage.step(0.1f);
            EXPECT_EQ(host.stage.sees(text("KingFightView_Throne")), hasThrone);
            EXPECT_EQ(isArenaShown(), isArenaInFront);
            constexpr Point kClose{928, 612};
            host.stage.tap(kClose);
            host.stage.step();
            EXPECT_FALSE(isArenaShown());
        }
    }
}

// A server that doesn't answer, and one that has news while a finger is down.
TEST(CampaignArena, losesNoDuel) {
    Challenger player;
    // The server keeps silent on the duel, so the game has to give up by itself and complain.
    // After that the same request must work again.
    player.server.fail(messages.fightInArena, practice::Fault::Hanging);
    player.challenge(1);
    EXPECT_TRUE(player.patiently([&] { return player.complaint() == "LoadingMgr_ObtainDataFail"; }));
    player.server.fail(messages.fightInArena, practice::Fault::None);
    player.rest();

    const Point head = player.host.stage.find(1001)->getWorldBox().centre() + Point{0, 40};
    player.host.stage.press(head);
    // The number of challenges changes between press and release, which makes the screen take in
    // news under his finger. The tap must count all the same, and the duel brings 7 down to 6.
    player.own("arena", "cn", 7);
    player.pass(0.3f);
    player.host.stage.release(head);
    player.confirm();
    player.leaveBattle();
    EXPECT_EQ(player.has("arena", "cn"), 6);
}

// Somebody has taken his rank while he was elsewhere: his duels say who, and lead to him.
TEST(CampaignArena, leadsToWhoeverTookHisRank) {
    Challenger player;
    // Copied as a string, since the list of rivals may change once the server's document is
    // edited.
    const std::string victor = player.arena().getEnemies().at(5).getEnemyName();
    EXPECT_FALSE(player.host.stage.sees(text("RecordCell_Revenge")));
    player.server.edit([&](Json::Value& document) {
        Json::Value& records = (*document["players"].begin())["arena"]["rs"];
        // The record tells of a duel that the other began and that he lost, with his rank going
        // from 451 to 501. The name is filled in afterwards because it is known only while the
        // test runs.
        Json::Value& record = records.append(
            json::parse(R"({"br": 451, "cr": 501, "ek": 0, "el": 9, "brs": 0, "bt": 1, "bri": 1})"));
        record["en"] = victor;
        record["ia"] = record["iw"] = false;
    });
    EXPECT_TRUE(player.reads(victor + " challenged you: you lost"));
    player.look("arena_taken");
    player.press("RecordCell_Revenge");
    EXPECT_TRUE(player.reads("A duel with " + victor));
}

// He can arrange his heroes against somebody before he risks a duel.
TEST(CampaignArena, tellsWhomHeWouldMeet) {
    Challenger player;
    // Tapped directly and not through challenge(), which would confirm at once and leave no time
    // to look.
    player.host.stage.tap(player.host.stage.find(1001)->getWorldBox().centre() + Point{0, 40});
    EXPECT_TRUE(player.patiently([&] { return player.reads("Your chances:"); }));
    EXPECT_TRUE(player.reads("+" + Reward{Reward::Prestige, 100}.inWords()));
    player.save("arena_rival");
    player.press("ArmyView_Lineup");
    EXPECT_TRUE(player.patiently([&] { return player.reads(text("ArmyFormationView_InUse")); }));
    player.host.stage.back();
    player.press("ArenaView_Duel");
    player.leaveBattle();
    // Looking at the rival and at the formation is free; the one duel takes the 10 challenges to
    // 9.
    EXPECT_EQ(player.has("arena", "cn"), 9);
}

// Once he has heard what helps, "Attack" is no question any more.
TEST(CampaignArena, fightsWhomHeHasAskedAbout) {
    Challenger player;
    player.server.edit([](Json::Value& document) { // who has learned nothing loses there
        // Takes back the strength that Challenger gave his first hero, so that the help is offered
        // before the duel.
        Json::Value& hero = (*document["players"].begin())["general"]["agl"][0];
        hero["glv"] = hero["slv"] = 1;
    });
    player.host.stage.tap(player.host.stage.find(1001)->getWorldBox().centre() + Point{0, 40});
    EXPECT_TRUE(player.patiently([&] { return player.host.stage.sees(text("WarpathArmyView_Help")); }));
    player.tapNamed("help");
    player.host.stage.back();
    hooks::ModelFormation::attackAgain(); // as the advice does when it is ready
    player.leaveBattle();
    EXPECT_EQ(player.has("arena", "cn"), 9);
    // The duel was fought, as the count shows, and yet no question stands on the screen.
    EXPECT_FALSE(player.host.stage.sees("A duel with "));
}

// Others stand there by the time that his finger comes down.
TEST(CampaignArena, fightsNobodyWhomHeHasNotSeen) {
    Challenger player;
    const auto first = [&] { return player.arena().getEnemies().at(1).getPlayerId(); };
    const int meant = first();
    const Point head = player.host.stage.find(1001)->getWorldBox().centre() + Point{0, 40};
    // Moves him to place 300 and puts another lord on 501, so the rivals offered to him change
    // while the old cells may still be on the screen.
    player.server.edit([](Json::Value& document) {
        Json::Value& places = document["realm"]["ladder"]["places"];
        places["300"] = (*document["players"].begin())["playerInfo"]["pi"];
        places["501"] = 1; // a lord
    });
    // Ends as soon as the model names another first rival, and the tap follows without a rest, at
    // the spot where the earlier one stood.
    EXPECT_TRUE(player.host.stage.until([&] { return first() != meant; }));
    player.host.stage.press(head);
    player.host.stage.release(head);
    player.rest();
    // The tap cost no challenge. After a rest he has seen the new rivals, and the same tap counts
    // again.
    EXPECT_EQ(player.has("arena", "cn"), 10);
    player.challenge(1);
    player.leaveBattle();
    EXPECT_EQ(player.has("arena", "cn"), 9);
}

// While he waits for the battle he can't ask for a second one, and whoever leaves finds all as it is.
TEST(CampaignArena, bearsImpatience) {
    Challenger player;
    // Puts three full taps into the queue before a single frame runs, so the game meets them all
    // at once.
    const auto hammer = [&](Point place) {
        for (int i = 0; i < 3; ++i) {
            touches().put(0, TouchPhase::Began, place);
            touches().put(0, TouchPhase::Ended, place);
        }
        player.host.stage.frame();
    };
    hammer(player.host.stage.find(1001)->getWorldBox().centre() + Point{0, 40});
    player.rest();
    player.save("arena_question");
    hammer(player.host.stage.find(text("ArenaView_Duel"))->getWorldBox().centre());
    player.leaveBattle();
    player.closeLesson();
    // Three taps on the rival and three on the button have made one duel.
    EXPECT_EQ(player.has("arena", "cn"), 9);

    // Ends the waiting time, without which challenge() would only show the chances.
    player.own("arena", "ncd", 0);
    player.challenge(1);
    player.endBattle();
    player.host.stage.back(); // from the battle alone
    player.pass(2);
    player.closeLesson();
    EXPECT_TRUE(player.reads(text("ArenaView_RankDes", player.arena().getCurrentRanking())));

    player.own("arena", "ncd", 0);
    // challenge() reads the waiting time from the model, so the server's change has to arrive
    // there first.
    EXPECT_TRUE(player.patiently([&] { return player.arena().getNextChallengeData() == 0; }));
    player.challenge(1);
    player.host.stage.back(); // waits for the answer, and that is a battle
    player.leaveBattle();
    player.closeLesson();
    EXPECT_TRUE(player.sees("ArenaView_MyWarReport"));
    // One record for each duel: the hammered one, the one he left, and the one he tried to leave
    // before it began.
    EXPECT_TRUE(player.patiently([&] { return player.arena().getRecords().size() == 3; }));

    // Somebody takes his rank while he looks at it.
    if (!player.host.stage.sees(text("ArenaView_MyWarReport"))) ActiveOption::openArenaView();
    player.rest();
    player.server.edit([](Json::Value& document) {
        Json::Value& places = document["realm"]["ladder"]["places"];
        // Looks for the place that holds his number, 1001, and exchanges its lord with the one on
        // 501. The names are a list of their own, so values can be swapped during the loop. If he
        // is on 501 already, the place is swapped with itself and nothing changes.
        for (const std::string& place : places.getMemberNames()) {
            if (places[place] == 1001) std::swap(places[place], places["501"]);
        }
    });
    EXPECT_TRUE(player.reads(text("ArenaView_RankDes", 501)));
}

TEST(CampaignArena, listsAllDuelsWithTheLatestFirst) {
    Challenger player;
    player.server.edit([](Json::Value& document) {
        Json::Value& records = (*document["players"].begin())["arena"]["rs"];
        // Appended with the oldest first, so the screen has to turn the order round. The
        // remainders mix attacks and victories: 10 is even but no multiple of 3, so he attacked
        // and lost; 9 is odd and a multiple of 3, so he was attacked and won.
        for (int i = 1; i <= 10; ++i) {
            Json::Value& record =
                records.append(json::parse(R"({"br": 9, "cr": 9, "ek": 0, "el": 9, "brs": 0})"));
            record["en"] = formatString("Rival %d", i);
            record["bt"] = record["bri"] = i;
            record["ia"] = i % 2 == 0;
            record["iw"] = i % 3 == 0;
        }
    });
    EXPECT_TRUE(player.reads("You challenged Rival 10: you lost"));
    EXPECT_TRUE(player.reads("Rival 9 challenged you: you won"));
    // The oldest record lies outside the visible part of the list until the drag brings it in.
    EXPECT_FALSE(player.host.stage.sees("Rival 1 challenged"));
    player.look("arena_records");
    player.host.stage.drag({200, 60}, {200, 400});
    player.pass(1);
    EXPECT_TRUE(player.reads("Rival 1 challenged"));
    player.press("RecordCell_WarReport");
    // The records were made up and no battle belongs to them, so asking for the report must end in
    // a message.
    EXPECT_TRUE(player.sees("FightMgr_NullTips"));

    player.press("SeigeCityForm_Lineup");
    player.pass(1);
    player.save("arena_formation");
    player.host.stage.back();
    player.rest();
    // The ranks in the made-up records don't touch the ladder, so he is still where he began.
    EXPECT_TRUE(player.reads(text("ArenaView_RankDes", 501)));
}
