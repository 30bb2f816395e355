// What the tutorial tells the server, and its gifts: each one once, when its time has come.
#include "practice/messages.h"
#include "rules/Messages.h"
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

using namespace practice;

// Checks that the tutorial's gifts come when they are due and not twice, and that the server keeps
// just the lessons it knows. The first test sends a table of requests in order, where a row may
// first change the player, and the state carries over from row to row. The second calls the
// handler of one message directly on a World, without a server.
TEST(PracticeTutorial, HandsOutEachGiftOnce) {
    constexpr char kAt200[] = R"({"playerInfo": {"gs": 200}})", kLater[] = R"({"playerInfo": {"gs": 4000}})";
    PracticeLord zhang;
    // Reads the state anew at each call, so it can be compared before and after the table.
    const auto pieces = [&] { return zhang.state()["equip"]["el"].size(); };
    EXPECT_EQ(pieces(), 1u);
    // Gift 27 is refused until gs is 200, and box 64 still is at 200 but opens at 4000. Opening 64
    // after 102 leaves np at 102, so np doesn't fall back to an earlier lesson.
    zhang.play({
        {"", messages.earnLessonGift, "[27]", Illegal},
        {"", messages.openLessonGift, "[64]", Illegal},
        {"", messages.earnLessonGift, "[28]", Illegal},
        {kAt200, messages.earnLessonGift, "[27]", Done, messages.player, R"([{"np": 27}])"},
        {"", messages.putOn, "[1, 6]", Done}, // the armour, as the tutorial puts it on
        {"", messages.earnLessonGift, "[27]", LessonGift::Had},
        {"", messages.openLessonGift, "[64]", Illegal},
        {kLater, messages.earnLessonGift, "[102]", Done}, // its box is still closed
        {R"({"playerInfo": {"gl": 10}})", messages.openLessonGift, "[102]", Done, messages.player,
         R"([{"gl": 60}])"},
        {"", messages.openLessonGift, "[102]", LessonGift::Had},
        {R"({"playerInfo": {"sl": 10}})", messages.openLessonGift, "[64]", Done, messages.player,
         R"([{"sl": 5010, "np": 102}])"},
        {R"({"playerInfo": {"ww": 0}})", messages.openLessonGift, "[104]", Done, messages.player,
         R"([{"ww": 200, "np": 104}])"},
        {"", messages.openLessonGift, "[210]", Done, messages.player, R"([{"np": 210}])"},
    });
    // The gifts add two pieces to the first one; the refused repeats add none.
    EXPECT_EQ(pieces(), 3u);
}

TEST(PracticeTutorial, RemembersOnlyWhatThereIsToLearn) {
    World world{still()};
    world.document["players"]["1001"] = newPlayer(world, 1001, "Zhang");
    Client zhang{.world = world, .player = 1001};
    const Messages messages;
    // All lessons go to the same player in turn, so a repeat meets what was kept before. The
    // second element picks the list: 1, 2 and 3 have their own, and 99 lands in that of 3. A
    // lesson that is a number, or has no second element, leaves no trace.
    for (const char* const lesson :
         {R"(["200001", 1])", R"(["200001", 1])", R"(["guidereward_27", 1])", R"(["0", 2])",
          R"(["defeated 1001", 3])", R"(["defeated 1009", 99])", R"(["200001", 2])", R"(["-1", 1])",
          R"(["", 3])", R"(["17", 2])", R"([200002, 1])", R"(["200002"])", "[]"})
        (*messages.find(408))(zhang, json::parse(lesson));
    // The whole text is compared, so a list or entry too many fails as well. JsonCpp writes the
    // keys in alphabetical order.
    EXPECT_EQ(writeJson(world.document["players"]["1001"]["guide"]),
              R"({"guide":["200001"],"juqing":["0"],"zhaomu":["defeated 1001","defeated 1009"]})");
}
