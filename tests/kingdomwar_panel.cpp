// The kingdom war's panel and its windows: what they offer at each hour, and what becomes of it.
#include "Classes/kingdomwar/KindomFightPanelView.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/Screens.h"
#include "tests/answering.h"
#include "tests/models.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

enum Season { Spring, Summer, Autumn, Winter };
using Panel = KindomFightPanelView;

// A lord of Wei before the panel, and a server that says what the test wants.
class Lord : public Host {
public:
    explicit Lord(Size shape = kShapes[0]) : Host(shape) {
        gameWorld()->getModelPlayerInfo();
        gameWorld()->getModelFormation();
        receiveArguments(10400, R"([{"kid": 0, "pi": 1, "nn": "Zhao"}])");
        receiveArguments(10801, R"([{"df": 0, "fl": [[-1, 5]]}])");
    }
    void open() {
        scene()->removeAllChildren();
        scene()->addChild(Panel::create());
        rest();
    }
    void rest() { // no server answers here
        LoadingMgr::shared()->reset();
        stage.step(0.5f);
    }
    void hear(int id, const std::string& arguments) {
        receiveArguments(id, arguments);
        rest();
    }
    void tellKing(const std::string& fields) { hear(13311, "[0, {" + fields + "}]"); }
    std::string buttons() const { // that can be seen
        constexpr std::pair<int, const char*> kNames[] = {
            {Panel::List, "list"},     {Panel::Watch, "watch"},     {Panel::Join, "join"},
            {Panel::Reward, "reward"}, {Panel::History, "history"}, {Panel::Title, "title"}};
        std::string seen;
        for (const auto& [tag, name] : kNames) {
            if (stage.find(tag)) seen += (seen.empty() ? "" : " ") + std::string(name);
        }
        return seen;
    }
    void press(int tag) { stage.tap(stage.find(tag)); }
};

constexpr char kKing[] =
    R"("kh": 5, "kn": "Liu Bei", "kt": "Han", "ki": 1, "ot": 2, "il": 1, "ik": 0, "htg": 0,)"
    R"("aki": 0, "dki": 2, "wki": -1, "fki": -1)";

} // namespace

TEST(KingdomwarPanel, leadsThroughTheDay) {
    const struct {
        int season, hour, minute, second;
        const char *king, *buttons, *first, *second_;
    } kDay[] = {
        {Summer, 8, 59, 59, "", "reward history", "in summer, 09:00 to 20:49", "at 21:00 and 21:20"},
        {Summer, 9, 0, 0, "", "list history", "in summer, 09:00 to 20:49", "at 21:00 and 21:20"},
        {Summer, 20, 49, 59, "", "list history", "in summer, 09:00 to 20:49", "at 21:00 and 21:20"},
        {Summer, 20, 50, 0, "", "history", "Wei attacks Wu at 21:00.", "The second battle begins at 21:20."},
        {Summer, 21, 0, 0, "", "join history", "Wei fights Wu. Time left: 00:15:00",
         "The second battle begins at 21:20."},
        {Summer, 21, 14, 57, "", "join history", "Wei fights Wu. Time left: 00:00:03",
         "The second battle begins at 21:20."},
        {Summer, 21, 15, 0, R"("aki": 2, "dki": 1, "wki": 2, "fki": 0)", "watch history",
         "Wu has beaten Wei.", "The second battle begins at 21:20."},
        {Summer, 21, 20, 1, "", "watch history", "Wu has beaten Wei.", "Wu fights Shu. Time left: 00:14:59"},
        {Summer, 21, 35, 0, R"("ik": 1)", "reward history title", "in summer, 09:00 to 20:49",
         "at 21:00 and 21:20"},
        {Autumn, 21, 5, 0, R"("htg": 1)", "reward history", "in summer, 09:00 to 20:49",
         "at 21:00 and 21:20"},
        {Winter, 12, 0, 0, R"("kh": 0, "kn": "")", "history", "in summer, 09:00 to 20:49",
         "at 21:00 and 21:20"},
    };
    Lord lord;
    receiveHour(Summer, 8, 0);
    lord.open();
    EXPECT_EQ(lord.buttons(), "history") << "nobody knows yet";
    lord.tellKing(kKing);
    EXPECT_TRUE(lord.stage.sees("Liu Bei"));
    EXPECT_TRUE(lord.stage.sees("year 2"));
    for (const auto& [season, hour, minute, second, king, buttons, first, other] : kDay) {
        SCOPED_TRACE(formatString("season %d, %02d:%02d:%02d", season, hour, minute, second));
        receiveHour(season, hour, minute, second);
        lord.stage.frame();
        if (*king) receiveArguments(13311, formatString("[0, {%s}]", king));
        lord.stage.frame();
        lord.stage.frame();
        EXPECT_EQ(lord.buttons(), buttons);
        EXPECT_TRUE(lord.stage.sees(first));
        EXPECT_TRUE(lord.stage.sees(other));
    }
    EXPECT_FALSE(lord.stage.sees("Liu Bei"));
}

TEST(KingdomwarPanel, standsInEveryShape) {
    for (const Size shape : kShapes) {
        Lord lord(shape);
        receiveHour(Summer, 21, 25);
        lord.open();
        lord.tellKing(std::string(kKing) +
                      R"(, "kn": "Zhuge Liang the Second", "kt": "WWWWWWWWWW", "wki": 1, "fki": 2)");
        lord.look("war_panel_battle");
        receiveHour(Autumn, 12, 0);
        lord.tellKing(R"("ik": 1)");
        lord.look("war_panel_king");

        lord.press(Panel::Reward);
        lord.rest();
        lord.look("war_reward");
        lord.stage.back();
        lord.rest();
        lord.press(Panel::Title);
        lord.rest();
        lord.look("war_title");
        lord.stage.back();
        lord.rest();

        receiveHour(Summer, 12, 0);
        lord.rest();
        lord.press(Panel::List);
        std::string lords;
        for (int i = 0; i < 8; ++i)
            lords += formatString(R"(%s{"hi": %d, "na": "Zhuge Liang the %dth", "rn": %d, "rk": %d})",
                                  i ? "," : "", 30 + i, i, i ? 3 * i - 4 : 0, 100000 * i - 1);
        lord.hear(13301, R"([0, {"lsi": 17, "si": 0, "ei": 8, "al": [)" + lords + "]}]");
        lord.look("war_list");
    }
}
