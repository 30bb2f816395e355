// What the tutorial does in the player's place: each action opens what the button under the hole would have
// opened, once, and the screen says so to the tutorial.
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/GuideActions.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/CCWinForm.h"
#include "tests/answering.h"
#include "tests/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// A lord who has seen everything, and what the tutorial hears of it.
class Pupil : public Player {
public:
    explicit Pupil(int level = 40, int gameStep = 5000) {
        start();
        play("Zhao");
        own("castle", "bl",
            json::parse(R"([{"rid": 0, "lv": 40}, {"rid": 2, "lv": 9}, {"rid": 6, "lv": 9}, {"rid": 7, "lv": 9},
                            {"rid": 8, "lv": 10}, {"rid": 10, "lv": 9}, {"rid": 11, "lv": 9},
                            {"rid": 15, "lv": 9}, {"rid": 19, "lv": 9}])"));
        own("playerInfo", "gs", gameStep);
        own("playerInfo", "lv", level);
        EXPECT_TRUE(patiently([=] { return gameWorld()->getModelPlayerInfo()->getLevel() == level; }));
        rest();
        events.clear();
    }
    void perform(int action) {
        guide::perform(action);
        rest();
    }
    std::vector<int> events;

private:
    const Answering<void(int)> tutorial_{hooks::GuideMgr::triggerGuideEvent,
                                         [this](int event) { events.push_back(event); }};
};

} // namespace

TEST(Explore, all) {
    Pupil player;
    for (int action : {0,1,2,3,4,5,6,7,8,9,10,11,12,13,14,15,16,17,22,23,24,25,26,27,29,30,35,101,102,103,104,100}) {
        player.events.clear();
        player.perform(action);
        printf("== %d events:", action);
        for (int e : player.events) printf(" %d", e);
        player.events.clear();
        player.perform(action);
        printf(" again:");
        for (int e : player.events) printf(" %d", e);
        printf("\n  ");
        int n = 0;
        for (const auto& t : player.host.stage.texts()) if (n++ < 200) printf("%s|", t.c_str());
        printf("\n");
        player.save("action_" + std::to_string(action));
        if (action >= 100) continue;
        player.host.stage.back();
        player.rest();
        CCWinForm* top = CCWinForm::uppermost();
        printf("  after back: %s\n", top && !top->getisMainScrene() ? typeid(*top).name() : "castle");
    }
}
