// The road of a newcomer, by taps: the first map army by army, a defeat and what helps against it, the chest
// of the finished map, a raid on its host with lords of the server, and the first steps on the arena's
// ladder.
#include "Classes/models/ModelArena.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelTeam.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFGameWorld.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr Point kAttack{802, 116}; // in an army's window

class Newcomer : public Player {
public:
    Newcomer() {
        start();
        play("Zhao");
        server.edit([](Json::Value& document) { // conscripted, as another test shows
            (*document["players"].begin())["playerInfo"]["sn"] = 9000;
        });
        rest();
        host.stage.tap(adapterGetdScnVisibleOrigin() + Point{adapterGetVisibleSize().width - 130, 40});
        EXPECT_TRUE(reads("Yellow Turbans"));
    }
    const ModelWarpathMap& map() const { return gameWorld()->getModelWarpath()->getMapById(0); }
    const ModelWarpathArmyRaw& next() const {
        return map().getMapRaw().getArmyRawListItem(map().getNextPlace());
    }

    bool fights() { // whether he has won
        const size_t before = map().getNextPlace();
        host.stage.tap(host.stage.find(next().getId()));
        rest();
        tapAt(kAttack);
        if (host.stage.sees("Attack all the same?")) press("WarpathArmyView_Attack");
        leaveBattle();
        return map().getNextPlace() > before;
    }
    bool raids(int corps) { // with lords of the server
        host.stage.tap(host.stage.find(corps));
        rest();
        tapAt(kAttack);
        press("TeamNpcView_Create");
        EXPECT_TRUE(sees("TeamNpcView_Attack"));
        server.jump(300);
        EXPECT_TRUE(patiently([] { return gameWorld()->getModelTeam()->getMemberList().size() == 5; }));
        press("TeamNpcView_Attack");
        EXPECT_TRUE(sees("MultiFightView_Result"));
        pass(3);
        press("MultiFightView_Result");
        save("first_hour_raid");
        press("FightView_Btn_Back");
        rest();
        return map().isDefeated(corps); // told before the battle
    }
    // What an hour in the castle brings, which has tests of its own.
    void growStronger() {
        server.jump(600);
        server.edit([](Json::Value& document) {
            Json::Value& player = *document["players"].begin();
            Json::Value& hero = player["general"]["agl"][0];
            for (const char* part : {"glv", "slv"}) hero[part] = hero[part].asInt() + 4;
            Json::Value& hall = player["castle"]["bl"][0]["lv"];
            hall = hall.asInt() + 3;
            for (const int science : {0, 2, 4, 6}) player["science"]["scl"][science] = hall;
            player["playerInfo"]["sn"] = player["playerInfo"]["sn"].asInt() + 1000;
        });
        pass(1);
    }
};

} // namespace

TEST(CampaignFirstHour, leadsFromTheFirstArmyToTheArena) {
    Newcomer player;
    Stage& stage = player.host.stage;
    int won = 0, lost = 0;
    while (player.next().getType() != 3 && lost < 12) {
        if (player.fights()) {
            ++won;
            continue;
        }
        EXPECT_TRUE(player.sees("WarpathStrongView_CampaignFailure"));
        if (!lost++) player.save("first_hour_lost");
        stage.back();
        player.growStronger();
    }
    EXPECT_EQ(won, 12);
    EXPECT_GE(lost, 1);

    player.save("first_hour_chest");
    for (int i = 0; i < 2; ++i) { // opens it, and closes it again
        stage.tap(adapterGetScreenCenter());
        player.pass(4);
    }
    EXPECT_TRUE(stage.find(301)) << "the way to the next map";

    bool isWon = player.raids(1021);
    for (int i = 0; i < 20 && !isWon; ++i) { // his comrades are not the strongest, and may be unlucky
        player.growStronger();
        isWon = player.raids(1021);
    }
    EXPECT_TRUE(isWon);

    stage.back();
    player.rest();
    constexpr int kFromLevel = 13;
    for (int i = 0; i < 10 && gameWorld()->getModelPlayerInfo()->getLevel() < kFromLevel; ++i)
        player.growStronger();
    ActiveOption::openArenaView();
    EXPECT_TRUE(player.reads(text("ArenaView_RankDes", 501)));
    stage.tap(stage.find(1004)->getWorldBox().centre() + Point{0, 40});
    player.press("ArenaView_Duel");
    player.leaveBattle();
    EXPECT_LT(gameWorld()->getModelArena()->getCurrentRanking(), 501);
    player.save("first_hour_arena");
}
