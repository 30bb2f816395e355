// The help book, opened from the castle and from an office, and what it does without its texts.
#include "Classes/city/mcSubsystem.h"
#include "Classes/models/ModelHelpSystem.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameWorld.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr char kOfCastle[] = "How to grow stronger";

// The three seconds let the words of the start pass, so that the first tap reaches the castle and
// not something lying over it.
class Reader : public Player {
public:
    explicit Reader(Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
        pass(3); // until nothing is said any more
        rest();
    }
    // Measured from the left and upper edges of what is visible, since the button keeps its
    // distance from them in every shape. With the left edge at 0 and the upper at 640 the tap
    // lands at 466, 562.
    void tapHelpOfCastle() {
        const Rect screen(adapterGetdScnVisibleOrigin(), adapterGetVisibleSize());
        host.stage.tap(Point{screen.left() + 466, screen.top() - 78});
    }
};

constexpr Point kBack{930, 610};

} // namespace

TEST(QuestsHelp, explainsTheCastleAndItsOffices) {
    for (const Size shape : kShapes) {
        Reader player(shape);
        player.tapHelpOfCastle();
        EXPECT_TRUE(player.reads(kOfCastle));
        player.save("help_castle");
        player.host.stage.drag({480, 200}, {480, 600});
        player.pass(1);
        player.save("help_castle_end");
        player.tapAt(kBack);
        EXPECT_FALSE(player.host.stage.sees(kOfCastle));

        // Changes the level of the first building on the server. The lord's level follows from it,
        // and the client has to know of 22 before the offices are opened.
        player.server.edit(
            [](Json::Value& document) { (*document["players"].begin())["castle"]["bl"][0]["lv"] = 22; });
        EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelPlayerInfo()->getLevel() == 22; }));
        mcSubsystem::open(mcSubsystem::Promotion);
        player.tapAt({886, 528});
        EXPECT_TRUE(player.reads("Draw your salary every day."));
        player.save("help_offices");
        // One step back closes the book alone: the office below is still there.
        player.host.stage.back();
        EXPECT_TRUE(player.sees("OfficialView_CurrentPrestige"));
        EXPECT_FALSE(player.host.stage.sees("Draw your salary every day."));
    }
}

TEST(QuestsHelp, comesOnceARun) {
    Reader player;
    for (const practice::Fault fault :
         {practice::Fault::Failing, practice::Fault::Nonsense, practice::Fault::Stopped}) {
        player.server.fail("help", fault);
        player.tapHelpOfCastle();
        EXPECT_TRUE(player.sees("RegisterView_ConnError"));
        player.rest();
        // After a failure no empty book may stay behind, or the next tap wouldn't reach the
        // button.
        EXPECT_FALSE(player.host.stage.find(10009));
        // Missing help is no lost connection, so the player must not be told that he has to
        // connect again.
        EXPECT_NE(player.complaint(), std::string("Reconnector_ConnError"));
    }
    player.server.fail("help", practice::Fault::None);
    player.tapHelpOfCastle();
    EXPECT_TRUE(player.reads(kOfCastle));
    player.tapAt(kBack);
    // The texts have come once by now. That the book still opens with the server failing shows
    // that they are kept and not asked for again.
    player.server.fail("help", practice::Fault::Failing);
    player.tapHelpOfCastle();
    EXPECT_TRUE(player.reads(kOfCastle));
}

// Buttons 1001 to 1014 have the topic of their place, and the other numbers tried here, down to
// negative ones and up to the largest int, fall back to the last of the fifteen. Whether the
// paragraphs are numbered depends on the button too: 1018 and 1019 share a topic and differ in
// that.
TEST(QuestsHelp, findsTheTopicOfAButton) {
    const struct {
        int button;
        const char* title;
        bool isNumbered;
    } kCases[] = {
        {1001, "Topic 1", true},         {1013, "Topic 13", true},  {1014, "Topic 14", false},
        {1018, "Topic 15", true},        {1019, "Topic 15", false}, {1030, "Topic 15", true},
        {-1, "Topic 15", true},          {0, "Topic 15", true},     {2147483647, "Topic 15", false},
        {-2147483647, "Topic 15", true},
    };
    Host host;
    Json::Value document;
    for (int i = 1; i <= 15; ++i) {
        Json::Value& topic = document["helpDates"].append({});
        topic["theme"] = formatString("Topic %d", i);
        // The "a" in the middle is not expected on the page: it parts two paragraphs and isn't
        // text to be shown.
        for (const char* paragraph : {"First", "a", "Second"}) topic["context"].append(paragraph);
    }
    ModelHelpSystem::shared()->load(document);
    for (const auto& [button, title, isNumbered] : kCases) {
        hooks::HelpList::open(button);
        host.stage.frame();
        std::vector<std::string> shown = {title, "First", "Second"};
        if (isNumbered) shown = {title, "First", "1", "Second", "2"};
        EXPECT_EQ(host.stage.texts(), shown) << button;
        // Closes the book, because the next case compares everything that is written on the stage.
        host.stage.tap(kBack);
    }
}
