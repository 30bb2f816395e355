// The gifts of the tutorial: their boxes, opened, left and found again.
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/GuideReward.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameWorld.h"
#include "tests/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

const ModelGuideItem& stepOf(int gift) {
    for (const ModelGuideItem& step : gameWorld()->getModelGuide()->getGuideData()) {
        if (step.getNovice() == gift) return step;
    }
    return emptyRow<ModelGuideItem>();
}

class Newcomer : public Player {
public:
    explicit Newcomer(Size shape = kShapes[0]) : Player(shape) {
        hooks::GuideMgr::triggerGuideEvent.answer([this](int event) { events.push_back(event); });
        beTaught();
        start();
        play("Zhao");
        fill("gs", 4000);
    }
    bool closesStep(int gift) {
        const ModelGuideItem& step = stepOf(gift);
        GuideProgressMgr::shared()->setFinish(convertToString(step.getid_()), GuideProgressMgr::Step);
        return guide::openReward(step);
    }
    bool seesBox() const { return host.stage.find(kBox) != nullptr; }
    void tapBox() { tapAt({480, 320}); }

    std::vector<int> events;

private:
    static constexpr int kBox = 810;
};

} // namespace

TEST(QuestsGifts, openWithATap) {
    for (const Size shape : kShapes) {
        Newcomer player(shape);
        for (const int gift : {27, 64, 102, 104, 210}) {
            ASSERT_TRUE(player.closesStep(gift));
            player.pass(0.3f);
            player.save(formatString("gift_%d", gift));
            player.tapBox();
            EXPECT_TRUE(player.reads("You receive:"));
            player.pass(0.5f);
            player.host.stage.save(formatString("gift_%d_open_%d", gift, int(shape.width)));
            player.pass(3);
            EXPECT_FALSE(player.seesBox());
            EXPECT_EQ(player.has("playerInfo", "np"), gift);
            EXPECT_FALSE(player.closesStep(gift));
        }
        EXPECT_EQ(player.purse("gl"), 100);
    }
}
