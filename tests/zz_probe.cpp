/*
 * Runs two players against one server: the first creates a team and invites, the second joins
 * through the chat, is removed after a confirmation and joins again. Each press relies on the
 * window left by the one before, and the pauses give the other side time to catch up.
 */
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/models/ModelTeam.h"
#include "tests/neighbour.h"
#include "tests/player.h"
#include <gtest/gtest.h>
using namespace engine;

TEST(ZzProbe, Raid) {
    Player zhao;
    zhao.start();
    zhao.play("Zhao");
    Neighbour liu(zhao.server, "Liuyan");
    zhao.server.edit([](Json::Value& document) {
        // Both loops work on references, so the edits land in the server's document, and every
        // player gets the same values.
        for (Json::Value& player : document["players"]) {
            player["playerInfo"]["gs"] = 1000;
            player["playerInfo"]["sn"] = 5000;
            Json::Value& map = player["campaign"][0];
            map["mid"] = 0;
            map["dai"][0]["id"] = 1020;
            map["dai"][0]["sl"] = 3;
        }
    });
    ActiveOption::openBattleView();
    zhao.rest();
    gameWorld()->getModelTeam()->setCropId(1021);
    gameWorld()->getModelTeam()->setTeamId(-1);
    Node* window = screens::create("TeamNpcView");
    SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->addChild(window, 10);
    zhao.rest();
    zhao.press("TeamNpcView_Create");
    // EXPECT rather than ASSERT lets the run go on after a failure, so the later saves are still
    // made.
    EXPECT_TRUE(zhao.sees("TeamNpcView_Invite"));
    zhao.press("TeamNpcView_Invite");
    EXPECT_TRUE(zhao.sees("TeamNpcView_Invited"));
    liu.pass(1);
    liu.save("zz_liu_preview");
    liu.tapAt({60, 20});
    liu.pass(1);
    liu.save("zz_liu_chat");
    liu.tap("A team gathers");
    liu.pass(2);
    liu.save("zz_liu_window");
    liu.press("TeamNpcView_Join");
    liu.pass(1);
    liu.save("zz_liu_joined");
    zhao.pass(11);
    zhao.save("zz_zhao_two");
    zhao.host.stage.tap(zhao.host.stage.find(1));
    zhao.pass(1);
    zhao.save("zz_zhao_kick");
    zhao.press("Common_Comfirm");
    liu.pass(1);
    liu.save("zz_liu_kicked");
    liu.press("TeamNpcView_Join");
    liu.pass(0.5f);
    liu.save("zz_liu_again");
}
