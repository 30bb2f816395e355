// The gifts of the tutorial: each one once, when its time has come, whatever came before it.
#include "tests/practice_cases.h"

#include <gtest/gtest.h>

using namespace practice;

TEST(PracticeTutorial, HandsOutEachGiftOnce) {
    constexpr char kAt200[] = R"({"playerInfo": {"gs": 200}})", kLater[] = R"({"playerInfo": {"gs": 4000}})";
    PracticeLord zhang;
    const auto pieces = [&] { return zhang.state()["equip"]["el"].size(); };
    EXPECT_EQ(pieces(), 1u);
    zhang.play({
        {"", 404, "[27]", "[-1]"},
        {"", 405, "[64]", "[-1]"},
        {"", 404, "[28]", "[-1]"},
        {kAt200, 404, "[27]", "[0]", "10400", R"([{"np": 27}])"},
        {"", 804, "[1, 6]", "[0]"}, // the armour, as the tutorial puts it on
        {"", 404, "[27]", "[1]"},
        {"", 405, "[64]", "[-1]"},
        {kLater, 404, "[102]", "[0]"}, // its box is still closed
        {R"({"playerInfo": {"gl": 10}})", 405, "[102]", "[0]", "10400", R"([{"gl": 60}])"},
        {"", 405, "[102]", "[1]"},
        {R"({"playerInfo": {"sl": 10}})", 405, "[64]", "[0]", "10400", R"([{"sl": 5010, "np": 102}])"},
        {R"({"playerInfo": {"ww": 0}})", 405, "[104]", "[0]", "10400", R"([{"ww": 200, "np": 104}])"},
        {"", 405, "[210]", "[0]", "10400", R"([{"np": 210}])"},
    });
    EXPECT_EQ(pieces(), 3u);
}
