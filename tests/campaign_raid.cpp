// A team raid, played by taps: founded, joined by lords, and lost or won; or joined, and left again.
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelTeam.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFRadio.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"
#include "rules/RaidRules.h"
#include "tests/models.h"
#include "tests/players/player.h"
#include "tests/players/raid.h"

#include <algorithm>
#include <gtest/gtest.h>

using namespace engine;

namespace {

// Has won the first map but for its host, which he is looking at.
class Raider : public Player {
public:
    // The order matters. The server's document has no player to edit before play(), and open()
    // needs the scene that openBattleView() has brought up.
    explicit Raider(Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
        server.edit([](Json::Value& document) { bringToHost(*document["players"].begin()); });
        ActiveOption::openBattleView();
        rest();
        open();
    }
    // The level goes into the server's setup before start(), so that the lord is a newcomer of
    // that level when he joins. The age is given in days: 25 of them move the clock by 25 * 86400
    // = 2,160,000 seconds.
    Raider(int level, int days, int host) { // a grown lord, on a server of that age
        server.setup([level](Json::Value& setup) { setup["newcomersLevel"] = level; });
        server.jump(days * 86400);
        start();
        play("Zhao");
        ActiveOption::openBattleView();
        rest();
        open(host);
    }
    // The window takes no arguments. It learns its host from the model, so both ids are set before
    // it is created. The -1 clears the team of an earlier round, which matters to tests that open
    // it twice.
    void open(int host = kFirstHost) {
        gameWorld()->getModelTeam()->setCropId(host);
        gameWorld()->getModelTeam()->setTeamId(-1);
        window = screens::create("TeamNpcView");
        SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->addChild(window, 10); // over the map
        rest();
    }
    // This counts what the client has heard, not what the server knows. A lord who has just joined
    // shows up after a message, so tests poll it with patiently().
    size_t members() const { return gameWorld()->getModelTeam()->getMemberList().size(); }
    void wait(int seconds) { // of the server's, until the window has looked again
        server.jump(seconds);
        pass(11);
        rest();
    }

    // Holding a reference keeps the node alive after it has left the scene. The tests ask it for
    // its parent afterwards: null means that the window has closed.
    Ref<Node> window;
};

} // namespace

// The whole way of a founder who loses: a refused attack on his own, a greeting, a full team of
// five, a new order of march, the battle, and the advice after it. Each screen shape gets a new
// Raider, so nothing carries over from one round to the next.
TEST(CampaignRaid, ATeamGathersAndHearsWhyItHasLost) {
    for (const Size shape : kShapes) {
        Raider player(shape);
        EXPECT_TRUE(player.reads("Host of Guangzong"));
        player.save("raid_open");
        player.press("TeamNpcView_Create");
        EXPECT_TRUE(player.sees("TipMgr_team_found_resp00"));
        ASSERT_TRUE(player.sees("TeamNpcView_Attack"));
        // One lord alone is refused. The window stays open and tells what is missing, which the
        // next lines read.
        player.press("TeamNpcView_Attack");
        EXPECT_TRUE(player.sees("TipMgr_team_attack_resp10"));
        EXPECT_TRUE(player.reads("Lords missing: "));
        EXPECT_TRUE(player.reads("A full team ")) << "how often one lord alone would win nobody has reckoned";
        player.server.jump(2);
        // There are twelve greetings, and which one a lord picks is left open. The test takes
        // whichever of Says1 to Says12 is on the stage.
        const auto isGreeted = [&] {
            for (int i = 1; i <= 12; ++i) {
                if (player.host.stage.sees(text("TeamNpcView_Says" + std::to_string(i)))) return true;
            }
            return false;
        };
        EXPECT_TRUE(player.patiently(isGreeted));
        player.save("raid_greeting");
        player.wait(20);
        EXPECT_TRUE(player.patiently([&] { return player.members() == 5; }));
        EXPECT_TRUE(player.patiently([&] {
            return player.reads(" would fall first") || player.reads(" should march ahead");
        })) << "he is the weakest, and the first";
        player.save("raid_gathered");
        // It returns a new vector of player ids in marching order. The snapshot taken before the
        // tap therefore stays as it was while the model's own list changes.
        const auto order = [] {
            std::vector<int> lords;
            for (const ModelTeamMember& member : gameWorld()->getModelTeam()->getMemberList())
                lords.push_back(member.getPlayerId());
            return lords;
        };
        const std::vector<int> before = order();
        player.tapNamed("forward");
        EXPECT_TRUE(player.patiently([&] { return order() != before; })) << "one place further ahead";
        player.press("ArmyView_Lineup");
        EXPECT_TRUE(player.sees("FightOutlook_Duel"));
        player.save("raid_formation");
        player.host.stage.back();
        player.save("raid_ordered");
        player.press("TeamNpcView_Attack");
        // The scene is looked up by exactly this spelling of its name.
        EXPECT_TRUE(player.patiently(
            [&] { return SFGameSimulator::shared()->getSceneMgr()->isSceneNodeExist("multfFightView"); }));
        // The window goes a moment after the battle has appeared, so a little time passes before
        // its parent is checked.
        player.pass(0.1f);
        EXPECT_FALSE(player.window->getParent());
        player.save("raid_battle");
        const auto isAdvised = [&] { return ui::named("follow advice") != nullptr; };
        player.skipUntil("MultiFightView_Result", isAdvised);
        player.save("raid_defeat");
        player.tapNamed("follow advice");
        // The old advice has to be gone first. Otherwise the check for an uppermost window could
        // be met by the window he is just leaving.
        EXPECT_TRUE(player.patiently([] { return !ui::named("follow advice"); }));
        player.pass(3);
        player.save("raid_followed");
        EXPECT_NE(touches().getUppermostWindow(), nullptr) << "where he can do it";
    }
}

// Lords of all kingdoms come within twenty seconds, and after some tries at the most the host is beaten.
TEST(CampaignRaid, TheHostOfTheTenthMapIsBeatenToo) {
    // Maps count from zero in the document, so the tenth one is campaign[9].
    constexpr int kHost = 10030, kMap = 9;
    Raider player(125, 25, kHost);
    // The victory is read from the server's document, not from the screen. The host counts as
    // beaten once his id is in the list of that map.
    const auto hasWon = [&] {
        const Json::Value document = player.server.document(), lord = *document["players"].begin();
        for (const Json::Value& army : lord["campaign"][kMap]["dai"]) {
            if (army["id"] == kHost) return true;
        }
        return false;
    };
    // A battle may be lost even by a full team, so he has up to six tries. hasWon() is asked
    // before each one and ends the loop after a victory.
    for (int tries = 0; tries < 6 && !hasWon(); ++tries) {
        // The constructor has opened the window for the first try. After a battle it is gone and
        // must be opened again.
        if (tries) player.open(kHost);
        player.press("TeamNpcView_Create");
        player.wait(20);
        ASSERT_TRUE(player.patiently([&] { return player.members() == 9; }));
        player.save("raid_tenth_gathered");
        player.press("TeamNpcView_Attack");
        ASSERT_TRUE(player.patiently(
            [&] { return SFGameSimulator::shared()->getSceneMgr()->isSceneNodeExist("multfFightView"); }));
        ASSERT_TRUE(player.sees("MultiFightView_Result"));
        player.save("raid_tenth_battle");
        // The letter is stamped with the present server time plus the number of the try: now + 0
        // in the first, now + 1 in the second.
        const int now = int(gameWorld()->getModelGameInfo()->getCurShowServerTime());
        const char* const visit =
            R"([{"ml": [{"id": 999, "tp": 1, "tm": 6, "ba": "p1", "ct": "A visitor", "st": %d}]}])";
        // The letter is handed straight to the client while the battle is still on the screen. It
        // must not get lost there: he reads of it once he has gone back.
        receiveArguments(messages.mails, formatString(visit, now + tries));
        player.skipUntil("MultiFightView_Result",
                         [&] { return player.host.stage.sees(text("FightView_Btn_Back")); });
        player.save("raid_tenth_result");
        player.press("FightView_Btn_Back");
        EXPECT_TRUE(player.reads("A visitor")) << "who came meanwhile";
        player.pass(2);
    }
    EXPECT_TRUE(hasWon());
}

// Three ways out of a team: a member quits, the founder sends a member away, and the founder goes
// back, which ends the team for everybody in it and is therefore confirmed first.
TEST(CampaignRaid, WhoeverJoinsMayLeaveAndBackLeavesToo) {
    Raider player;
    player.press("TeamNpcView_Join");
    EXPECT_TRUE(player.sees("TipMgr_team_join_resp00"));
    EXPECT_TRUE(player.patiently([&] { return player.members() >= 2; }));
    // Attacking is up to the leader, so a member gets no button for it.
    EXPECT_FALSE(player.host.stage.sees(text("TeamNpcView_Attack")));
    EXPECT_TRUE(player.reads(" leads. Lords missing: "));
    player.save("raid_joined");
    player.press("TeamNpcView_Quit");
    EXPECT_TRUE(player.sees("TeamNpcView_Create"));

    player.press("TeamNpcView_Create");
    ASSERT_TRUE(player.sees("TeamNpcView_Disband"));
    player.press("TeamNpcView_Invite"); // at once
    EXPECT_TRUE(player.sees("TeamNpcView_Invited"));
    player.wait(60);
    ASSERT_TRUE(player.patiently([&] { return player.members() > 1; }));
    // The founder stands at index 0, so index 1 is the first lord who came to him. The assertion
    // before it makes sure that there is one.
    const int first = gameWorld()->getModelTeam()->getMemberList().at(1).getPlayerId();
    // A member's node is found by his player id, which serves as its tag.
    player.host.stage.tap(player.host.stage.find(first)); // sends him away
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.patiently([&] { // somebody else may have taken his place
        return !std::ranges::count(gameWorld()->getModelTeam()->getMemberList(), first,
                                   &ModelTeamMember::getPlayerId);
    }));
    // The first step back only brings up the question. The window stays in the scene until he has
    // confirmed.
    player.host.stage.back();
    EXPECT_TRUE(player.window->getParent()) << "others would lose their team";
    player.press("Common_Comfirm");
    EXPECT_FALSE(player.window->getParent());
    EXPECT_TRUE(player.host.stage.find(WindowTag::Campaign)) << "he is still on the map";
    player.rest();
    player.open();
    EXPECT_TRUE(player.sees("TeamNpcView_Create")) << "the team has ended with its window";
}

// The open teams come anew every few seconds, and lie above his choices.
TEST(CampaignRaid, TakesWhomHeHasChosenHoweverLongHeThinks) {
    Raider player;
    player.press("TeamNpcView_Ours");
    // Eleven seconds pass on the client here, long enough for the list of teams to come anew over
    // the choice he has made.
    player.wait(1);
    player.press("TeamNpcView_Create");
    // The kind of team is read from the entry of the team he has founded, looked up by its id.
    // That entry comes with a later message, hence the polling.
    EXPECT_TRUE(player.patiently([] {
        const ModelTeam* const raid = gameWorld()->getModelTeam();
        return raid->getTeamList().get(raid->getTeamId()).getLimitType() == raids::OwnKingdom;
    }));
}

// While he looks for a team a legion accepts him, and sends him away again.
TEST(CampaignRaid, MayCallHisLegionAsSoonAsHeHasOne) {
    Raider player;
    // Sets the legion on the server and waits until the client has heard of it. Here 0 stands for
    // no legion.
    const auto belongTo = [&](int legion) {
        player.own("playerInfo", "legionId", legion);
        player.patiently([=] { return gameWorld()->getModelPlayerInfo()->getLegionId() == legion; });
    };
    // The words lie two levels below the radio group that holds the choice. If that nesting
    // changes, the cast yields null and the assertion stops the test.
    const auto* const choice = dynamic_cast<const SFRadio*>(
        player.host.stage.find(text("TeamNpcView_TheLegion"))->getParent()->getParent());
    ASSERT_TRUE(choice);
    player.press("TeamNpcView_TheLegion");
    EXPECT_EQ(choice->getRadioSelectIndex(), raids::ForAll);
    belongTo(1);
    player.press("TeamNpcView_TheLegion");
    EXPECT_EQ(choice->getRadioSelectIndex(), raids::OwnLegion);
    player.save("raid_legion");
    // He taps nothing here. Losing the legion alone must put the choice back to all lords.
    belongTo(0);
    EXPECT_EQ(choice->getRadioSelectIndex(), raids::ForAll);
}

// Back comes right after the tap, with no rest between them, so the window is left while the
// founding is still under way. In the end he must be in no team.
TEST(CampaignRaid, BackWaitsForTheTeamThatItLeaves) {
    Raider player;
    player.host.stage.tap(text("TeamNpcView_Create"));
    player.host.stage.back();
    player.rest();
    EXPECT_FALSE(player.window->getParent());
    EXPECT_TRUE(player.host.stage.find(WindowTag::Campaign)) << "he is still on the map";
    EXPECT_TRUE(player.patiently([&] { return player.members() == 0; }));
}

// Lords don't stand about: whose team is full marches, and everybody in it has been told.
TEST(CampaignRaid, AFullTeamOfLordsMarchesSoon) {
    Raider player;
    player.press("TeamNpcView_Join");
    ASSERT_TRUE(player.patiently([&] { return player.members() >= 2; }));
    const auto isFull = [&] {
        return player.host.stage.sees(" marches in") || player.host.stage.sees(" is about to march.");
    };
    // The words stand there for a short while, so they are looked for after every rest, up to 600
    // times.
    for (int i = 0; i < 600 && !isFull(); ++i) player.rest(); // it says so for some seconds
    EXPECT_TRUE(isFull());
    EXPECT_TRUE(player.patiently(
        [&] { return SFGameSimulator::shared()->getSceneMgr()->isSceneNodeExist("multfFightView"); }));
}

// The first team has gone, and the next one moves up under the finger.
TEST(CampaignRaid, AFastFingerJoinsNobodyElsesTeam) {
    Host host;
    gameWorld()->getModelTeam()->setCropId(kFirstHost);
    host.add(screens::create("TeamNpcView"));
    host.stage.step(1);
    Requests requests(host);
    host.stage.step(0.1f);
    LoadingMgr::shared()->reset(); // nobody answers
    // Plays the server's part and sends a list of teams. show({7, 8}) yields two rows with the ids
    // 7 and 8, joined by a comma, and an empty list yields "[]".
    const auto show = [&](const std::vector<int>& teams) {
        std::string rows;
        for (const int team : teams)
            rows += formatString(R"(%s{"id": %d, "fn": "Ma", "jn": 1})", rows.empty() ? "" : ",", team);
        receiveArguments(messages.raidTeams, formatString("[0, %d, [%s]]", kFirstHost, rows));
        host.stage.step(0.1f);
    };
    show({7});
    // The point is taken while there is a single row, so it is the button of the first one. Later
    // taps go to this same point, whichever team has moved there.
    const Point join = host.stage.find(text("TeamNpcView_Join"))->getWorldBox().centre();
    show({7, 8, 9});
    // After each tap these teams are left, and so much time passes. The tap on 7 counts. Then 8
    // moves up and is tapped after 0.1 seconds, which must do nothing. 9 has stood there for a
    // second when the third tap joins it.
    const struct {
        std::vector<int> left;
        float wait;
    } kTaps[] = {{{8, 9}, 0.1f}, {{9}, 1}, {{}, 1}};
    // No answer will come, so the waiting for one is cleared after each tap. Otherwise it could
    // swallow the next tap, and the test would pass or fail for the wrong reason.
    const auto tap = [&] {
        host.stage.press(join);
        host.stage.release(join);
        host.stage.frame();
        LoadingMgr::shared()->reset();
    };
    for (const auto& [left, wait] : kTaps) {
        tap();
        show(left);
        host.stage.step(wait);
    }
    show({10, 11});
    host.stage.step(1);
    show({11}); // by itself, with the finger on its way
    tap();
    show({12});
    host.stage.step(1);
    tap();
    // The taps on 8 and 11 are missing, as both had just moved up. 7, 9 and 12 had stood still
    // under the finger.
    EXPECT_EQ(requests.get(3), "joinTeam [7,true] joinTeam [9,true] joinTeam [12,true]");
}

// Numbers below, between and beyond those of the hosts. The window must refuse to be created,
// instead of looking up a host that isn't there.
TEST(CampaignRaid, KnowsNoHostBeyondTheTables) {
    Raider player;
    for (const int corps : {-1, 0, 1020, 99030}) {
        gameWorld()->getModelTeam()->setCropId(corps);
        EXPECT_FALSE(screens::create("TeamNpcView")) << corps;
    }
}
