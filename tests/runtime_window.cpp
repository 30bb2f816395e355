// The window changes its size while the game is played: all of it stays to be seen, and taps land where they
// look.
#include "Classes/city/CityPanelView.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/GameFramework.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/DialogueView.h"
#include "engine/input/touches.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace engine;

namespace {

constexpr int kHouses = 300;

class Viewer : public Player {
public:
    // The surface is as large as the largest window.
    Viewer() : Player({1600, 1000}) {
        resize({960, 640});
        start();
        play("Zhao");
        pass(3);
    }

    void resize(Size size) {
        size_ = size;
        director().setFrameSize(size);
        host.stage.frame();
    }

    // A place of the scene, y up, where the eye finds it: the scene stands in the middle, as large as fits.
    Point pixel(Point place) const {
        const Size seen = adapterGetVisibleSize();
        const Point away = place - adapterGetScreenCenter();
        const float scale = std::min(size_.width / seen.width, size_.height / seen.height);
        return {size_.width / 2 + away.x * scale, size_.height / 2 - away.y * scale};
    }
    void touch(Point pixel) {
        rest();
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            director().touch(0, phase, pixel);
            host.stage.frame();
        }
        rest();
    }
    Node* panel() const { return dynamic_cast<CityPanelView*>(CCWinForm::uppermost()); }

private:
    Size size_;
};

} // namespace

TEST(RuntimeWindow, changesItsSizeAtAnyMoment) {
    Viewer player;
    constexpr Point kClose{762, 520};
    for (const Size size : {Size{1600, 900}, {1000, 1000}, {640, 400}, {1500, 1000}}) {
        SCOPED_TRACE(testing::Message() << size.width << " x " << size.height);
        const Point hall = player.host.stage.find(kHouses + buildings::Hall)->getWorldBox().centre();
        player.touch(player.pixel(hall));
        ASSERT_TRUE(player.panel());

        // What is open stays as it is.
        player.resize(size);
        player.pass(2);
        const std::string name = "window_" + std::to_string(int(size.width));
        const Image before = player.host.stage.picture();
        DialogueView::showDialog("SettingView_ComfirmQuit");
        player.pass(1);
        player.host.stage.save(name);

        // Beside the scene lies a lattice, and nothing of what happens there.
        const Point corner = player.pixel(adapterPoint(0, 0, UpLeft) + Point{0, kWindowHeight});
        const Image image = player.host.stage.picture();
        ASSERT_EQ(Size(float(image.width), float(image.height)), size);
        int different = 0;
        for (int y = 0; y < image.height; ++y) {
            for (int x = 0; x < image.width; ++x) {
                const uint8_t* const c = image.at(x, y);
                const bool isBeside = float(x) < corner.x - 1 || float(y) < corner.y - 1;
                different += isBeside && !std::equal(c, c + 3, before.at(x, y));
            }
        }
        EXPECT_EQ(different, 0);
        const Node* confirm = player.host.stage.find(text("Common_Comfirm"));
        ASSERT_TRUE(confirm);
        player.touch(player.pixel(confirm->getWorldBox().centre()));
        EXPECT_FALSE(player.host.stage.sees(text("SettingView_ComfirmQuit")));
        EXPECT_FALSE(adapterFits());
        player.touch(player.pixel(adapterGetLeftBottomOffset() + kClose));
        EXPECT_FALSE(player.panel());

        // Then the castle fills the new shape.
        EXPECT_TRUE(player.patiently([] { return adapterFits(); }));
        player.pass(1);
        player.host.stage.save(name + "_castle");
        player.pass(1); // he sees what stands there now: a tap no longer means the window that has closed
    }

    // So do the great maps, and any other screen when it is opened.
    ActiveOption::openBattleView();
    player.pass(1);
    player.resize({1600, 800});
    EXPECT_TRUE(player.patiently([] { return adapterFits(); }));
    EXPECT_TRUE(scenes()->isAt("battleScene"));
    player.resize({960, 640});
    ActiveOption::openFarmView();
    EXPECT_TRUE(adapterFits());
}

// The first surface may still be upright, and the next one already as the game wants it.
TEST(RuntimeWindow, isLaidOutAnewWhenAPhoneTurnsAtTheStart) {
    Player player({1000, 1000});
    director().setFrameSize({400, 900});
    GameFramework::shared()->gameRestart();
    player.host.stage.frame();
    EXPECT_LT(adapterGetVisibleSize().width, adapterGetVisibleSize().height);
    director().setFrameSize({900, 400});
    EXPECT_TRUE(
        player.patiently([] { return adapterGetVisibleSize().width > adapterGetVisibleSize().height; }));
    EXPECT_TRUE(player.logsIn());
}
