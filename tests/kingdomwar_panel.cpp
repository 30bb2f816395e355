// The kingdom war's panel and its windows: what they offer at each hour, and what becomes of it.
#include "Classes/kingdomwar/KindomFightApplyListView.h"
#include "Classes/kingdomwar/KindomFightPanelView.h"
#include "Classes/models/KingDetailModelData.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/Screens.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/traveller.h"

using namespace engine;
using namespace calendar;

namespace {

using Panel = KindomFightPanelView;

// A lord of Wei before the panel, and a server that says what the test wants.
class Lord : public Host {
public:
    // The two getters are called for their effect alone, ahead of the messages meant for those
    // models. The formation holds one hero, 5, so that he isn't taken for a lord without an army.
    explicit Lord(Size shape = kShapes[0]) : Host(shape) {
        gameWorld()->getModelPlayerInfo();
        gameWorld()->getModelFormation();
        receiveArguments(messages.player, R"([{"kid": 0, "pi": 1, "nn": "Zhao"}])");
        receiveArguments(messages.formations, R"([{"df": 0, "fl": [[-1, 5]]}])");
    }
    // Clears the scene first, so a second call replaces the earlier screen and nothing of it can
    // be found by mistake.
    void open(const char* screen = "KindomFightPanelView") {
        scene()->removeAllChildren();
        scene()->addChild(screens::create(screen));
        rest();
    }
    // A screen may have asked for something on opening. The waiting for it is reset by hand, then
    // half a second goes by for the screen to settle.
    void rest() { // no server answers here
        LoadingMgr::shared()->reset();
        stage.step(0.5f);
    }
    void hear(ReplyId id, const std::string& arguments) {
        receiveArguments(id, arguments);
        rest();
    }
    // Takes the bare fields and adds the braces and the leading 0 of a good answer: "ik": 1 is
    // sent as [0, {"ik": 1}].
    void tellKing(const std::string& fields) { hear(messages.warKing, "[0, {" + fields + "}]"); }
    // Names the buttons in the order of kNames, not of their places on the screen, with single
    // spaces between them. Reward and History give "reward history"; with no button the result is
    // empty.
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
};

// He plays against the server on the day of the war, while Shu has the crown.
class Warrior : public Traveller {
public:
    // The crown is set one minute past midnight, long before the lists open at nine, so that the
    // server's day runs with Shu as the defender.
    explicit Warrior(Size shape = kShapes[0]) : Traveller(shape, 40) {
        wait(Summer, 0, 1);
        setWar([](Json::Value& war) {
            war["kings"][0] = json::parse(R"({"id": 0, "na": "Liu Bei", "hi": 5, "ki": 1, "ti": "Zhangwu"})");
        });
    }
    // Changes the server's record of the war, then asks for the king anew, because the edit by
    // itself doesn't reach the game.
    void setWar(const std::function<void(Json::Value& war)>& change) {
        server.edit([&](Json::Value& document) { change(document["realm"]["war"]); });
        SFGameSimulator::shared()->sendActionRequest(messages.warKing); // he hears of it
        rest();
    }
    void open() {                      // by the palace on the map
        constexpr Point kAbove{0, 70}; // the king's title
        const std::string title = gameWorld()->getKingDetailModelData()->getKingTitle();
        // Finds the king's title and taps 70 below its centre, where the palace is. The place is
        // handed over as a function, so that it can be worked out at the moment of the tap.
        tapOnMap([&] { return host.stage.find(title)->getWorldBox().centre() - kAbove; });
        EXPECT_TRUE(sees("KindomFight_City"));
    }
    // The button is looked up a second time after the rest, since the panel changes its buttons
    // with the hour and the first node may be gone.
    void push(int tag) {
        EXPECT_TRUE(patiently([&] { return host.stage.find(tag) != nullptr; })) << tag;
        rest();
        host.stage.tap(host.stage.find(tag));
        rest();
    }
};

// Bare fields for tellKing(). Kingdoms are numbered 0 for Wei, 1 for Shu and 2 for Wu: Shu has the
// crown, and Wei meets Wu first. With -1 in "wki" and "fki" that battle is undecided; 2 and 0
// there read "Wu has beaten Wei."
constexpr char kKing[] =
    R"("kh": 5, "kn": "Liu Bei", "kt": "Han", "ki": 1, "ot": 2, "il": 1, "ik": 0, "htg": 0,)"
    R"("aki": 0, "dki": 2, "wki": -1, "fki": -1)";

} // namespace

TEST(KingdomwarPanel, leadsThroughTheDay) {
    const struct {
        // The hours lie on both sides of each change, such as 20:49:59 and 20:50:00. The countdown
        // runs to 21:15 and then to 21:35: at 21:14:57 it shows 00:00:03, and at 21:20:01 it shows
        // 00:14:59.
        int season, hour, minute, second;
        // An empty king means that no message comes with that hour. The last two are the lines
        // about the first and the second battle.
        const char *king, *buttons, *first, *second_;
    } kDay[] = {
        {Summer, 8, 59, 59, "", "reward history", "in summer, 09:00 to 20:49", "at 21:00 and 21:20"},
        {Summer, 9, 0, 0, "", "list history", "in summer, 09:00 to 20:49", "at 21:00 and 21:20"},
        {Summer, 20, 49, 59, "", "list history", "in summer, 09:00 to 20:49", "at 21:00 and 21:20"},
        {Summer, 20, 50, 0, "", "history", "Wei and Wu gather at 21:00.",
         "The second battle gathers at 21:20."},
        {Summer, 21, 0, 0, "", "join history", "Wei against Wu. The battle begins in 00:15:00",
         "The second battle gathers at 21:20."},
        {Summer, 21, 14, 57, "", "join history", "Wei against Wu. The battle begins in 00:00:03",
         "The second battle gathers at 21:20."},
        {Summer, 21, 15, 0, R"("aki": 2, "dki": 1, "wki": 2, "fki": 0)", "watch history",
         "Wu has beaten Wei.", "The second battle gathers at 21:20."},
        {Summer, 21, 20, 1, "", "watch history", "Wu has beaten Wei.",
         "Wu against Shu. The battle begins in 00:14:59"},
        {Summer, 21, 35, 0, R"("ik": 1)", "reward history title", "in summer, 09:00 to 20:49",
         "at 21:00 and 21:20"},
        {Autumn, 21, 5, 0, R"("htg": 1)", "reward history", "in summer, 09:00 to 20:49",
         "at 21:00 and 21:20"},
        {Winter, 12, 0, 0, R"("kh": 0, "kn": "")", "history", "in summer, 09:00 to 20:49",
         "at 21:00 and 21:20"},
    };
    // One lord and one open panel serve for all rows, so that the changes happen before his eyes.
    // The rows must keep their order: Wu's victory, told at 21:15, is still expected at 21:20:01.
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
        // The panel gets a frame to notice the hour before the king's message comes.
        lord.stage.frame();
        // Sent without tellKing(), whose rest would let half a second go by while the rows check
        // exact seconds.
        if (*king) receiveArguments(messages.warKing, formatString("[0, {%s}]", king));
        lord.stage.frame();
        lord.stage.frame();
        EXPECT_EQ(lord.buttons(), buttons);
        EXPECT_TRUE(lord.stage.sees(first));
        EXPECT_TRUE(lord.stage.sees(other));
    }
    // The last row empties the king's name, so the old one must not linger.
    EXPECT_FALSE(lord.stage.sees("Liu Bei"));
}

// Takes pictures of each window in each shape and checks no words. Long names and large numbers
// show whether the texts still fit.
TEST(KingdomwarPanel, standsInEveryShape) {
    for (const Size shape : kShapes) {
        Lord lord(shape);
        receiveHour(Summer, 21, 25);
        lord.open();
        // Repeats keys that kKing already has, and relies on the later value of a doubled key
        // being kept. At 21:25 the first battle is over and the second gathers, so both lines are
        // filled.
        lord.tellKing(std::string(kKing) +
                      R"(, "kn": "Zhuge Liang the Second", "kt": "WWWWWWWWWW", "wki": 1, "fki": 2)");
        lord.look("war_panel_battle");
        receiveHour(Autumn, 12, 0);
        lord.tellKing(R"("ik": 1)");
        lord.look("war_panel_king");

        lord.open("KindomFightRewardView");
        lord.look("war_reward");
        lord.open("KindomFightTitleView");
        lord.look("war_title");
        lord.open("KindomFightApplyListView");
        std::string lords;
        // The values run from odd to large. The first lord has "rn" 0 and "rk" -1, the second -1
        // and 99999, and the last 17 and 699999. A comma goes before every entry but the first.
        for (int i = 0; i < 8; ++i)
            lords += formatString(R"(%s{"hi": %d, "na": "Zhuge Liang the %dth", "rn": %d, "rk": %d})",
                                  i ? "," : "", 30 + i, i, i ? 3 * i - 4 : 0, 100000 * i - 1);
        lord.hear(messages.warList, R"([0, {"lsi": 17, "si": 0, "ei": 8, "al": [)" + lords + "]}]");
        lord.look("war_list");
    }
}

TEST(KingdomwarPanel, saysWhyNothingCameOfIt) {
    constexpr const char *kPanel = "KindomFightPanelView", *kList = "KindomFightApplyListView",
                         *kReward = "KindomFightRewardView", *kTitle = "KindomFightTitleView";
    const struct {
        const char* screen;
        ReplyId reply;
        // The words are keys of the game's texts. Different refusals may share one text, as 1 and
        // 2 do for signing up, and a list without entries is told like a refusal.
        const char *arguments, *words;
    } kCases[] = {
        {kPanel, messages.joinWar, "[1]", "TipMgr_IllegalOpt"},
        {kPanel, messages.watchWar, "[1]", "KindomFight_NoWatchTips"},
        {kList, messages.signUpForWar, "[1]", "KindomFightApplyListView_BaoMingFull"},
        {kList, messages.signUpForWar, "[2]", "KindomFightApplyListView_BaoMingFull"},
        {kList, messages.signUpForWar, "[-1]", "KindomFightView_Brocast2"},
        {kList, messages.withdrawFromWar, "[1]", "KindomFightView_Brocast2"},
        {kList, messages.warList, R"([0, {"lsi": 0, "si": 0, "ei": 0}])", "KindomFightApplyListView_Nobody"},
        {kReward, messages.claimWarReward, "[2]", "KindomFightRewardView_Tips2"},
        {kTitle, messages.nameReign, "[1]", "KindomFightTitleView_Tips1"},
        {kTitle, messages.nameReign, "[2]", "KindomFightTitleView_Tips"},
    };
    for (const auto& [screen, reply, arguments, words] : kCases) {
        // A new lord for each row, so that a notice from the row before can't be taken for this
        // one's.
        Lord lord;
        receiveHour(Summer, 20, 50); // too late to sign up
        lord.open(screen);
        // The words must not be there beforehand, or finding them after the reply would prove
        // nothing.
        EXPECT_FALSE(lord.stage.sees(text(words))) << reply << " " << arguments;
        lord.hear(reply, arguments);
        EXPECT_TRUE(lord.stage.sees(text(words))) << reply << " " << arguments;
    }
}

// Follows one lord from the list to the battle: he signs up, withdraws, signs up again, is stopped
// without heroes, is refused once, and joins at last.
TEST(KingdomwarPanel, leadsALordToWar) {
    Warrior player;
    player.wait(18, 0);
    player.open();
    player.push(Panel::List);
    // After signing up, the same place offers to withdraw. Taps that come too fast must not open
    // that question, which is checked two lines on.
    player.hammer(player.host.stage.find(KindomFightApplyListView::SignUp)->getWorldBox().centre());
    EXPECT_TRUE(player.sees("KindomFightApplyListView_BaoMingSuccess"));
    EXPECT_FALSE(player.host.stage.sees(text("KindomFightApplyListView_ConfirmBaoMing"))) << "in a hurry";
    EXPECT_TRUE(player.reads("Zhao")) << "on the last page";
    player.save("war_signed_up");
    player.press("KindomFightApplyListView_Exist");
    EXPECT_TRUE(player.sees("KindomFightApplyListView_ConfirmBaoMing"));
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("KindomFightApplyListView_ExistSuccess"));
    EXPECT_TRUE(player.patiently([&] { return !player.host.stage.sees("Zhao"); }));
    player.press("KindomFightApplyListView_BaoMing");
    EXPECT_TRUE(player.reads("Zhao"));
    player.rest();
    player.host.stage.back();

    player.wait(21, 1);
    // Kept so that the heroes can be given back later. Without them the join further down would
    // end at the line-up again.
    const Json::Value formation = player.has("formation", "fl");
    player.server.edit([](Json::Value& document) {
        for (Json::Value& hero : (*document["players"].begin())["formation"]["fl"][0]) hero = -1;
    });
    // The edit was made on the server, so he may push the button once the game has learned of it,
    // or he would join with the old heroes.
    EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelFormation()->getHeroNum() == 0; }));
    player.push(Panel::Join);
    EXPECT_TRUE(player.sees("MineFight_FightNoHero"));
    player.save("war_line_up");
    player.press("SeigeCityForm_Lineup");
    player.save("war_formation");
    EXPECT_TRUE(player.sees("ArmyView_Lineup"));
    player.rest();
    player.host.stage.back();
    player.own("formation", "fl", formation);
    EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelFormation()->getHeroNum() > 0; }));

    player.server.answer(messages.joinWar, json::parse("[-1]"));
    player.push(Panel::Join);
    EXPECT_TRUE(player.sees("TipMgr_IllegalOpt"));
    // Takes the scripted refusal away, so that the server answers for itself again and the next
    // attempt can succeed.
    player.server.answer(messages.joinWar, {});
    player.rest();
    // Quick taps on the button must still lead into the war once, with the panel gone behind him.
    player.hammer(player.host.stage.find(Panel::Join)->getWorldBox().centre());
    EXPECT_TRUE(player.sees("SeigeTeamView_Quit"));
    EXPECT_FALSE(player.host.stage.sees(text("KindomFight_City")));
    player.save("war_joined");
}

// The panel is opened once and must follow the clock by itself. The countdowns are cut short, as
// some seconds pass before they are read, and the victor isn't named, as the server's battle
// decides it.
TEST(KingdomwarPanel, followsTheEveningWhileItIsOpen) {
    Warrior player;
    player.wait(21, 14);
    player.open();
    EXPECT_TRUE(player.reads("Wei against Wu. The battle begins in 00:0"));
    player.wait(21, 15);
    EXPECT_TRUE(player.reads(" has beaten "));
    player.wait(21, 20);
    EXPECT_TRUE(player.reads(" against Shu. The battle begins in 00:1"));
    player.wait(21, 35);
    EXPECT_TRUE(player.sees("KindomFight_tvFirstDescription"));
    EXPECT_TRUE(player.patiently([&] { return player.host.stage.find(Panel::Reward) != nullptr; }));
}

// The hour strikes while he looks: what the panel asks then, it asks when the server's hour has struck, too.
TEST(KingdomwarPanel, hearsTheTruthAtTheStroke) {
    Warrior player;
    player.wait(20, 49);
    player.open();
    EXPECT_FALSE(player.host.stage.sees(" gather at 21:00."));
    // 65 seconds from 20:49 lead past 20:50, when the lists close and the names of the first two
    // kingdoms are due.
    player.pass(65);
    player.rest();
    EXPECT_TRUE(player.host.stage.sees("Wei and Wu gather at 21:00."));
}

TEST(KingdomwarPanel, rewardsFightersAndNamesAReign) {
    Warrior player;
    player.wait(23, 0);
    const int id = player.has("playerInfo", "pi").asInt();
    player.setWar([id](Json::Value& war) {
        Json::Value& kings = war["kings"];
        // The newest king is the last entry. The list can't be empty here, as the constructor has
        // written the first one.
        kings[kings.size() - 1]["id"] = id;
        war["spoils"][std::to_string(id)] = 24000;
    });
    player.open();
    const int silver = player.number("sl");
    player.push(Panel::Reward);
    player.hammer(player.host.stage.find(text("Common_Award"))->getWorldBox().centre());
    // The exact sum matters: if the hammering were paid twice, he would have 48000 more instead of
    // 24000.
    EXPECT_TRUE(player.patiently([&] { return player.number("sl") == silver + 24000; }));
    player.save("war_rewarded");
    player.host.stage.back();
    player.push(Panel::Reward);
    EXPECT_TRUE(player.sees("KindomFightRewardView_Tips1")) << "beside the grey button";
    player.host.stage.back();

    player.push(Panel::Title);
    constexpr Point kField{480, 250};
    // An empty title is refused with words of its own, and the window stays open for another try.
    player.write(kField, "");
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("KindomFightTitleView_Tips3"));
    player.write(kField, "Peace at last");
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("KindomFightTitleView_Tips0"));
    // A title keeps its first ten characters, blanks included, so "Peace at last" becomes "Peace
    // at l". The panel below must show the same.
    EXPECT_TRUE(player.reads(text("KindomFightTitleView_CurKingTitle", "Peace at l")));
    player.save("war_entitled");
    player.host.stage.back();
    EXPECT_TRUE(player.reads("Peace at l"));
    player.rest();
    player.host.stage.back();
    EXPECT_TRUE(player.patiently([&] { return !player.host.stage.sees(text("KindomFight_City")); }));
}
