// The great evenings with two players on one server: Zhao at his screen, and Liu, whose game nobody sees.
// What one does, the other finds, and a lost connection costs neither of them anything.
#include "Classes/kingdomwar/KindomFightPanelView.h"
#include "Classes/kingdomwar/MineFightLayer.h"
#include "Classes/ui/EventEntry.h"
#include "Classes/ui/Listing.h"
#include "rules/Messages.h"
#include "tests/players/traveller.h"
#include "tests/practice_evenings.h"

using namespace engine;

namespace {

class Zhao : public Traveller {
public:
    Zhao() : Traveller(kShapes[0], 40) { own("playerInfo", "gl", 1000); }
    void loseConnection() {
        server.fail("game", practice::Fault::Stopped);
        EXPECT_TRUE(patiently([&] { return !complaint().empty(); }));
        server.fail("game", practice::Fault::None);
    }
};

} // namespace

TEST(KingdomwarTwoPlayers, meetInTheWar) {
    Zhao zhao;
    Warrior liu(zhao.server, "Liuyan", Shu);
    zhao.wait(calendar::Summer, 0, 1);
    crownWu(zhao.server);
    zhao.wait(20, 30);
    SFGameSimulator::shared()->sendActionRequest(messages.signUpForWar, int(Wei));
    EXPECT_EQ(liu.status(messages.signUpForWar, "[1]"), 0);
    zhao.wait(21, 0);
    liu.edit([](Json::Value& player) { player["playerInfo"]["gl"] = 50; });
    EXPECT_EQ(liu.status(messages.joinWar), 0);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(liu.status(messages.boostWar, "[0]"), 0);
    EXPECT_EQ(liu.status(messages.volunteer), 0);

    scenes()->getCurrentScene()->addChild(KindomFightPanelView::create(), 120);
    EXPECT_TRUE(zhao.patiently([&] { return zhao.host.stage.find(KindomFightPanelView::Join); }));
    zhao.rest();
    zhao.host.stage.tap(zhao.host.stage.find(KindomFightPanelView::Join));
    EXPECT_TRUE(zhao.sees("kindomFight_ThreeKindom"));
    EXPECT_TRUE(zhao.reads("Liuyan"));
    EXPECT_EQ(liu.told(messages.warTeams)["an"][0], "Zhao");
    liu.ask(messages.speak, R"([5, null, "To arms!"])");
    EXPECT_TRUE(zhao.reads("To arms!"));
    zhao.save("two_players_war");
    zhao.wait(21, 2);
    EXPECT_TRUE(zhao.sees("FightView_Result"));
    EXPECT_TRUE(zhao.reads("Liuyan")) << "his duel";
    zhao.save("two_players_duel");

    // In the last second, however long it lasts here, both are gone.
    zhao.server.setSpeed(0);
    zhao.wait(21, 14);
    zhao.server.jump(59);
    zhao.loseConnection();
    const int merit = zhao.purse("jg"), silver = zhao.purse("sl");
    zhao.server.jump(6);
    liu.comeBack();
    zhao.comeBack();
    EXPECT_GT(zhao.purse("jg"), merit);
    constexpr Point kLetters{346, 562};
    zhao.tapAt(kLetters);
    zhao.tap("Kingdom War");
    zhao.save("two_players_war_mail");
    EXPECT_TRUE(zhao.reads(convertToString(zhao.purse("jg") - merit) + " merit"));
    EXPECT_TRUE(zhao.reads(ui::grouped(zhao.purse("sl") - silver) + " silver")) << "once";
}

// The clock stands still at nine, so that no lord has left his camp yet.
TEST(KingdomwarTwoPlayers, meetInTheMines) {
    Zhao zhao;
    zhao.server.jump(2 * calendar::kYear); // old enough for the mines
    Warrior liu(zhao.server, "Liuyan", Shu);
    const auto map = [&] { return static_cast<MineFightLayer*>(zhao.host.stage.find(20)->getParent()); };
    const auto tapSpot = [&](int id) { zhao.host.stage.tap(zhao.host.stage.find(20 + id)); };
    zhao.wait(calendar::Autumn, 20, 30);
    zhao.server.setSpeed(0);
    zhao.wait(21, 0);
    MineFightEntry gate;
    gate.enter(scenes()->getCurrentScene());
    EXPECT_TRUE(zhao.patiently([] { return scenes()->isSceneNodeExist("mineFightView"); }));
    zhao.rest();
    EXPECT_EQ(liu.status(messages.enterMineFight), 0);
    liu.makeReady();

    // He is faster than Zhao's map.
    EXPECT_EQ(liu.status(messages.moveToMine, "[4, true]"), 0);
    tapSpot(4);
    EXPECT_TRUE(zhao.reads("Please pick another mine."));
    EXPECT_EQ(map()->getPlayerAtMineId(), 0);
    SFGameSimulator::shared()->sendActionRequest(messages.mineFight);
    zhao.save("two_players_mines");
    tapSpot(4);
    EXPECT_TRUE(zhao.sees("FightView_Result"));
    EXPECT_TRUE(zhao.reads("Liuyan"));

    // While he watches it he is driven back by the same man.
    zhao.own("formation", "fl", json::parse("[[-1, 1, -1, -1, -1, -1, -1, -1, -1]]"));
    liu.makeReady();
    EXPECT_EQ(liu.ask(messages.attackMine, "[4, true]")[5], 1);
    zhao.pass(3);
    zhao.press("FightView_Result");
    zhao.pass(1);
    zhao.save("two_players_driven_back");
    EXPECT_TRUE(zhao.reads("has driven you back"));
    EXPECT_EQ(map()->getPlayerAtMineId(), 0);

    // Liu digs, and is gone before the end. The ranking knows him.
    const int dug = liu.ask(messages.dig)[2].asInt();
    EXPECT_GT(dug, 0);
    liu.edit([](Json::Value& player) { player["mines"]["silver"] = 7654321; });
    liu.leave();
    zhao.server.jump(1800);
    EXPECT_TRUE(zhao.sees("MineFightRewardView_KingResult"));
    EXPECT_TRUE(zhao.reads("Liuyan"));
    EXPECT_TRUE(zhao.reads("7,654,321"));
    zhao.save("two_players_ranking_of_mines");
}
