// The mission window with its targets and main quests, the ways to where they are done, and the icon in the
// castle.
#include "Classes/models/ModelMainQuest.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/ComonTag.h"
#include "Classes/quests/MissionView.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/GlobalData.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/Named.h"
#include "tests/models.h"
#include "tests/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

class Lord : public Player {
public:
    explicit Lord(Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
    }
    void grow(int hall, int gameStep) {
        own("castle", "bl", json::parse(formatString(R"([{"rid": 0, "lv": %d}, {"rid": 2, "lv": 1},
            {"rid": 6, "lv": 1}, {"rid": 8, "lv": 1}, {"rid": 10, "lv": 1}])",
                                                     hall)));
        own("playerInfo", "gs", gameStep);
        EXPECT_TRUE(patiently([=] {
            const ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
            return player->getLevel() == hall && player->getGameStep() == gameStep;
        }));
        rest();
    }
    void openTargets() {
        hooks::MissionView::switchToMainTargetView();
        rest();
    }
    void openQuests() {
        hooks::MissionView::switchToMainQuestView();
        rest();
    }
};

} // namespace

TEST(QuestsMission, standsInEveryShape) {
    for (const Size shape : kShapes) {
        Lord player(shape);
        player.own("mainTarget", "id", 111);
        player.own("mainTarget", "ts", 1);
        player.look("mission_castle");
        player.openTargets();
        player.look("mission_targets");
        player.press("MissionView_MainlineQuest");
        player.look("mission_quests");
    }
}
