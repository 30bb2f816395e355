// What a battle looks like, and what the player can do with it.
#include "Classes/battle/FightMgr.h"
#include "Classes/battle/FightView.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "practice/battles.h"
#include "tests/host.h"
#include "tests/strip.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// A battle of two armies of these heroes, as the server would report it.
Json::Value reportOf(const std::vector<int>& attackers, const std::vector<int>& defenders, int level = 20) {
    practice::World world({.seed = 7});
    Json::Value report = practice::fight(world, practice::armyOf(world, "Zhang Liao", level, attackers),
                                         practice::armyOf(world, "Gan Ning", level, defenders))
                             .report;
    report["tp"] = 0;
    return report;
}

const std::vector<int> kOurs = {1, 10, 13, 36, 23, 27, 20, 33, 39},
                       kTheirs = {24, 11, 2, 30, 8, 15, 5, 17, 22};

} // namespace

struct Battlefield : Host {
    Battlefield(Size shape = kShapes[0]) : Host(shape) {
        gameWorld()->getModelGeneral();
        gameWorld()->getModelWarpath();
        LoadingMgr::shared()->reset(); // nobody answers them
    }
    FightView* show(const Json::Value& report) {
        FightMgr::shared()->fightReportWithContent(json::write(report));
        stage.step(2.9f);
        SFGameScene* node = SFGameSimulator::shared()->getSceneMgr()->getScene("fightView");
        return node->getChildren().empty() ? nullptr : dynamic_cast<FightView*>(node->getChildren()[0].get());
    }
};

TEST(BattleView, Result) {
    for (Size shape : kShapes) {
        Battlefield host(shape);
        Json::Value report = reportOf(kOurs, {2, 30, 8});
        report["jg"] = 45;
        report["di"] = 12;
        host.show(report);
        host.stage.step(1);
        host.stage.save("battle_start_" + std::to_string(int(shape.width)));
        host.stage.tap("Skip");
        Strip strip(host.stage, {0, 0, shape.width, shape.height}, 3);
        for (int i = 0; i < 9; ++i) strip.add(0.15f + 0.08f * i);
        strip.save("battle_result_" + std::to_string(int(shape.width)));
        host.stage.save("battle_result_end_" + std::to_string(int(shape.width)));
        host.stage.tap("Replay");
        host.stage.step(1.5f);
        host.stage.save("battle_replay_" + std::to_string(int(shape.width)));
    }
}

TEST(BattleView, Gallery) {
    Battlefield host;
    host.show(reportOf(kOurs, kTheirs));
    host.stage.save("battle_still");
    for (int k = 0; k < 4; ++k) {
        Strip more(host.stage, {0, 0, 960, 640});
        for (int i = 0; i < 16; ++i) more.add(0.15f);
        more.save("battle_later_" + std::to_string(k));
        host.stage.step(8);
    }
}

TEST(BattleView, Skills) {
    Battlefield host;
    screens::addHook("StoryMgr::sceneFightView",
                     [](const Json::Value&) { notices().post("FIGHTHOLDNOTIFY"); });
    IFightView* view = host.show(reportOf(kOurs, kTheirs));
    ASSERT_TRUE(view);
    host.stage.step(1);
    screens::addHook("StoryMgr::sceneFightView", [](const Json::Value&) {});
    for (int skill : {31}) {
        Strip strip(host.stage, {0, 130, 960, 480}, 5);
        view->playTroopActionWithJump(0, 0, 1, 0, 0, 1, skill, {});
        view->playSkillName(skill, 0, 0, 0);
        for (int i = 0; i < 5; ++i) strip.add(0.25f);
        view->playSkill(skill, 0, 0, 0, {});
        for (int i = 0; i < 10; ++i) strip.add(0.07f);
        view->playSkillActionJumpBack(0, 0);
        host.stage.step(1);
        strip.save("skill_" + std::to_string(skill));
    }
}
