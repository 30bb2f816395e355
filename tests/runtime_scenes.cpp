// Scene nodes, the busy overlay, and what the player reads when the connection fails.
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/DialogueView.h"
#include "engine/actions/action.h"
#include "rules/Messages.h"
#include "tests/host.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

class RuntimeScenes : public testing::Test {
protected:
    // The scene holds the only lasting reference to the node, so a Weak to it turns empty once the
    // scene has let its children go.
    Node* put(const std::string& name) {
        Node* node = Node::create();
        scenes->getScene(name)->addChild(node);
        return node;
    }
    bool isBusy() const { return scenes->getScene("LoadingView")->isShown(); }

    Host host;
    SFSceneMgr* scenes = SFGameSimulator::shared()->getSceneMgr();
};

} // namespace

TEST_F(RuntimeScenes, switchAndCover) {
    const Weak<Node> castle = put("castleScene"), world = put("worldScene"), window = put("window"),
                     bar = put("playerInfoView");
    scenes->switchWith("castleScene", true);
    scenes->coverWith("window", 120);
    scenes->combineWith("playerInfoView", 111);
    host.stage.step();
    EXPECT_TRUE(castle->isShown() && window->isShown() && bar->isShown());

    // The bar goes along when it is combined again; the window stays with its screen and is kept.
    scenes->switchWith("worldScene", true);
    scenes->combineWith("playerInfoView", 111);
    host.stage.step();
    // The true given to switchWith lets go of the scene that is left, and castle with it; further
    // down, false keeps world.
    EXPECT_FALSE(castle);
    EXPECT_TRUE(world->isShown() && bar->isShown());
    ASSERT_TRUE(window);
    EXPECT_FALSE(window->isShown());

    // Removed and wanted again in the same frame: the same one. Removed for good: gone with the next tick.
    scenes->removeWith("playerInfoView", true);
    // Takes back the removal asked for just above, which is only carried out at the tick.
    scenes->coverWith("playerInfoView", 111);
    scenes->removeWith("window", true);
    EXPECT_TRUE(window);
    host.stage.step();
    EXPECT_TRUE(bar->isShown());
    EXPECT_FALSE(window);

    scenes->switchWith("castleScene", false);
    host.stage.step();
    EXPECT_TRUE(world) << "not released";
}

TEST_F(RuntimeScenes, fadeOut) {
    struct Next : public Node {
        void open() { ++opened; }
        int opened = 0;
    };
    put("castleScene")->addChild(Sprite::create("waiting.png"));
    scenes->switchWith("castleScene", true);
    for (int i = 1; i <= 2; ++i) {
        const Ref<Next> next = new Next;
        // The object comes with one reference and the Ref adds another; giving up the first leaves
        // it to the Ref, so it can go at the end of the round.
        next->release();
        scenes->hideOut({next.get(), &Next::open});
        // The fade ends between 0.2 and 0.4 seconds and calls open once. The second round shows
        // that it can be asked for again without a switch in between.
        host.stage.step(0.2f);
        EXPECT_EQ(next->opened, 0);
        host.stage.step(0.2f);
        EXPECT_EQ(next->opened, 1);
    }
    scenes->switchWith("worldScene", true);
    host.stage.step();
    EXPECT_FALSE(scenes->isSceneNodeExist("SwitchScene"));
}

TEST_F(RuntimeScenes, openScreensByTheirClass) {
    Stage::missing = "NoSuchScreen";
    EXPECT_FALSE(scenes->open("nowhere", "NoSuchScreen"));
    EXPECT_EQ(scenes->getCurrentScene()->getContext(), "host");
    screens::add("TestScreen", [] { return Node::create(); });
    ASSERT_TRUE(scenes->open("somewhere", "TestScreen", 7));
    Node* const screen = scenes->getCurrentScene()->getChildByTag(7);
    ASSERT_TRUE(screen);
    // A move of 0.1 seconds, to be over within the 0.2 that follows; opening anew must keep this
    // very node with its action, or x would not be 5.
    screen->runAction(act::moveTo(0.1f, {5, 5}));
    EXPECT_TRUE(scenes->open("somewhere", "TestScreen", 7));
    host.stage.step(0.2f);
    EXPECT_EQ(screen->getPosition().x, 5) << "goes on moving when it is opened once more";
    // Opened twice with the same tag, but there is one child: the second call makes do with the
    // screen of the first.
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(scenes->openOver("window", "TestScreen", 120, 7));
    EXPECT_EQ(scenes->getScene("window")->getChildren().size(), 1u);
    EXPECT_TRUE(scenes->getScene("window")->isShown());

    LoadingMgr::shared()->waitRespond(messages.createRole); // also while the overlay comes along
    ASSERT_TRUE(scenes->open("elsewhere", "TestScreen", 7));
    EXPECT_TRUE(scenes->getCurrentScene()->getChildByTag(7));
}

// The game may open a screen by itself while one is read.
TEST_F(RuntimeScenes, takeNoticesAlong) {
    screens::add("TestScreen", [] { return Node::create(); });
    DialogueView::showDialog(std::string("Read me."));
    ASSERT_TRUE(scenes->open("somewhere", "TestScreen", 7));
    EXPECT_TRUE(scenes->getCurrentScene()->getChildByTag(7));
    EXPECT_TRUE(host.stage.sees("Read me."));
    // The notice must not only be seen on the new scene, its button must still work there.
    host.stage.tap(text("Common_Comfirm"));
    EXPECT_FALSE(host.stage.sees("Read me."));
}

TEST_F(RuntimeScenes, showThatTheGameIsBusy) {
    LoadingMgr* loading = LoadingMgr::shared();
    for (const RequestId request :
         {RequestId(messages.stillHere), RequestId(messages.earnLessonGift), RequestId(messages.logIn),
          RequestId(messages.boostWar), RequestId(9999)}) {
        loading->waitRespond(request);
        EXPECT_FALSE(isBusy()) << int(request);
    }
    // Some of those requests are still awaited, only unseen, and would be given up later on; the
    // cases below must start with nothing awaited.
    loading->reset();
    // The requests, and the replies until it goes.
    const struct {
        std::vector<RequestId> requests;
        std::vector<ReplyId> replies;
    } kCases[] = {
        {{messages.createRole}, {messages.createRole}},
        {{messages.openLessonGift, messages.lookUpPlayer}, {messages.openLessonGift, messages.lookUpPlayer}},
        {{messages.rebirth}, {messages.findRole, messages.rebirth}},
        {{messages.mines}, {messages.farms}},
        {{messages.mines, messages.farms}, {messages.farms}},
        {{messages.writeToLegion, messages.siegeTeams}, {messages.siegeTeams, messages.writeToLegion}},
    };
    for (const auto& [requests, replies] : kCases) {
        for (const RequestId request : requests) loading->waitRespond(request);
        // The overlay must be there before each reply and gone after the last. For rebirth the
        // reply findRole changes nothing; for mines it is the reply farms that counts, and one
        // such reply settles mines and farms together when both were asked.
        for (const ReplyId reply : replies) {
            EXPECT_TRUE(isBusy()) << int(requests[0]);
            loading->recvRespond(reply);
        }
        EXPECT_FALSE(isBusy()) << int(requests[0]);
    }
}

TEST_F(RuntimeScenes, giveUpAfterHalfAMinute) {
    LoadingMgr* loading = LoadingMgr::shared();
    loading->waitRespond(messages.createRole);
    host.stage.step();
    host.stage.frame(20);
    // Does not start the time again: it runs from the first request, so at about 20 + 9.9 = 29.9
    // seconds the overlay is still there, and 0.2 more pass the 30.
    loading->waitRespond(messages.findRole);
    scenes->switchWith("castleScene", true);
    host.stage.frame(9.9f);
    EXPECT_TRUE(isBusy()) << "also on the next screen";
    host.stage.save("busy");
    host.stage.step(0.2f);
    EXPECT_FALSE(isBusy());
    EXPECT_TRUE(host.stage.sees(text("LoadingMgr_ObtainDataFail")));
    // Only checkName is answered here. Were createRole or findRole still awaited, the overlay
    // would stay.
    loading->waitRespond(messages.checkName);
    loading->recvRespond(messages.checkName);
    EXPECT_FALSE(isBusy()) << "the others have been given up";
}

TEST_F(RuntimeScenes, giveUpAsSoonWhatIsAwaitedUnseen) {
    const auto reads = [this] { return host.stage.sees(text("LoadingMgr_ObtainDataFail")); };
    for (const RequestId request : {RequestId(messages.logIn), RequestId(messages.warList)}) {
        // Otherwise the failure text of the round before could still be on the screen, and the
        // check ahead of the limit would fail.
        host.stage.frame(10); // the last words go
        host.stage.step(1);
        LoadingMgr::shared()->waitRespond(request);
        host.stage.step();
        // 29.8 seconds stay below the limit and 0.5 more pass it. The overlay does not show, yet
        // the player is told of the failure.
        host.stage.frame(29.8f);
        EXPECT_FALSE(isBusy() || reads()) << int(request);
        host.stage.step(0.5f);
        EXPECT_FALSE(isBusy()) << int(request);
        EXPECT_TRUE(reads()) << int(request);
    }
}

TEST(RuntimeHooks, areAnsweredOnce) { // a second answer would take the place of the first
    for (const hooks::AnyHook* hook : hooks::AnyHook::all())
        EXPECT_TRUE(hook->isAnswered()) << hook->getName();
    // With no name in the list the loop does nothing and the test passes. ADD_FAILURE does not
    // stop the test, so each name is reported.
    for (const std::string& name : hooks::AnyHook::answeredTwice()) ADD_FAILURE() << name;
}
