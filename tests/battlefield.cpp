#include "tests/battlefield.h"

#include "Classes/battle/FightMgr.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "practice/battles.h"
#include "tests/answering.h"

using namespace engine;

Json::Value reportOf(const Armies& armies) {
    practice::World world({.seed = 7});
    const auto army = [&](const char* name, const std::vector<int>& heroes) {
        return practice::armyOf(world, name, armies.level, heroes);
    };
    Json::Value report =
        practice::fight(world, army("Zhang Liao", armies.attackers), army("Gan Ning", armies.defenders))
            .report;
    report["tp"] = 0;
    return report;
}

Battlefield::Battlefield(Size shape) : Host(shape) {
    gameWorld()->getModelGeneral();
    gameWorld()->getModelWarpath();
    LoadingMgr::shared()->reset(); // nobody answers what they ask
}

void Battlefield::open(const Json::Value& report) {
    stage.step(2.1f); // since the last one
    FightMgr::shared()->fightReportWithContent(json::write(report));
}

void Battlefield::enter(const Json::Value& report, bool isStill) {
    const Answering story(hooks::StoryMgr::sceneFightView, [isStill] {
        if (isStill) engine::notices().post("FIGHTHOLDNOTIFY");
    });
    open(report);
    stage.step(3.3f);
}

FightView* Battlefield::battle() const {
    const auto& screens = SFGameSimulator::shared()->getSceneMgr()->getScene("fightView")->getChildren();
    return screens.empty() ? nullptr : dynamic_cast<FightView*>(screens.back().get());
}
