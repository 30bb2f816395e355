// A server that talks nonsense: the player gets into his castle all the same, and whatever he opens there
// holds.
#include "Classes/city/CDLayer.h"
#include "Classes/city/CityPanelView.h"
#include "Classes/city/ConscriptionView.h"
#include "Classes/city/mcSubsystem.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWorkShop.h"
#include "Classes/runtime/ActiveOption.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Each # is a number that makes no sense.
struct Nonsense {
    ReplyId message;
    // Becomes JSON only when with() has put a number in place of each #.
    std::string arguments;
};
// Some ids are left as they are, such as the rid 0, 2 and 8 of the castle, so that the absurd
// levels land on definite entries. The last entry of such a list has an absurd id as well. The
// settled incident has no # and is the same in every round.
const Nonsense kNonsense[] = {
    {messages.player,
     R"([{"pi": #, "lv": #, "olv": #, "gs": #, "gl": #, "rg": #, "sl": #, "slm": #, "fd": #, "fdm": #,
                 "sn": #, "snm": #, "jg": #, "ww": #, "jl": #, "hi": #, "cid": #}])"},
    {messages.sciences, R"([{"scl": [#, #, #, #, #, #, #, #, #, #, #, #, #, #, #, #, #, #, #, #, #, #]}])"},
    {messages.castle,
     R"([{"tn": #, "bl": [{"rid": 0, "lv": #}, {"rid": 2, "lv": #}, {"rid": 8, "lv": #}, {"rid": #}]}])"},
    {messages.buildingChanged, R"([#, {"rid": #, "lv": #}])"},
    {messages.conscription, R"([{"ft": #, "cd": #}])"},
    {messages.foodMarket, R"([{"pr": #, "tv": #, "tvm": #}])"},
    {messages.taxes,
     R"([{"rt": #, "cd": #, "fi": #, "fl": #, "pv": #, "ll": #, "ch": #, "lo": #, "sn": #}])"},
    {messages.settleIncident, R"([0, 1, 1])"},
    {messages.hour, R"([{"lst": #, "ost": #, "sst": #, "osot": #}])"},
    {messages.cooldowns,
     R"([{"cl": [{"id": 0, "ft": #}, {"id": 20, "ft": #}, {"id": 60, "ft": #}, {"id": #, "ft": #}]}])"},
    {messages.workshop,
     R"([{"wlv": #, "hid": #, "ft": #, "ug": #, "pl": #, "alv": #, "wl": [{"id": 0, "wq": #, "rn": #, "ce": #},
                 {"id": 1, "wq": #, "rn": #}, {"id": 2, "wq": #, "rn": #}, {"id": 3, "wq": #, "rn": #}, {"id": #}]}])"},
};
// These go out in this order to screens that stay open, so each message meets what the earlier
// ones have left. Some messages come twice, because one pattern can't hold both shapes: the second
// warTeams has the plain 0 and 1 for aki and dki where the first has absurd ones. Numbers also
// stand where a name would, and beside one, as in [#, "Yu"].
const Nonsense kOfWars[] = {
    // the mines' and the kingdoms'
    {messages.enterMineFight, R"([0, {"mvc": #, "mic": #, "isc": #, "cis": #}])"},
    {messages.mineFight, "[0, [#, #, 0, 1, #, 2], [#, 1, 1], [#, #, #], #, #]"},
    {messages.moveToMine, R"([0, {"mvc": #, "mic": #}, [#, #, #, #], #, #])"},
    {messages.dig, R"([0, {"mvc": #, "mic": #}, #])"},
    {messages.callMiners, "[0, [#, #, #, #]]"},
    {messages.disturbMine, "[0, [#, #, #, #], #]"},
    {messages.mineBoosts, R"([0, {"aa": #, "da": #, "wa": #}, [#, #, #, #], #])"},
    {messages.boostMiners, "[0, #, #, #]"},
    {messages.scoutMines, "[0, [#, #, #, #, #, #]]"},
    {messages.attackMine, R"([0, {"mvc": #, "mic": #}, #, [#, #, #, #], #, #, #])"},
    {messages.attackedAtMine, "[#, #, #, #, [#, #, #, #]]"},
    {messages.attackedAtMine, "[1, true, #, #, [#, #, #, #]]"},
    {messages.disturbedAtMine, "[0, #, #]"},
    {messages.knockAtMineFight, "[#]"},
    {messages.signUpForWar, "[#]"},
    {messages.warList,
     R"([0, {"lsi": #, "si": #, "ei": #, "al": [{"hi": #, "na": #, "rn": #, "rk": #}, #]}])"},
    {messages.volunteer, "[#]"},
    {messages.warKings,
     R"([0, {"ksi": #, "si": #, "ei": #, "kl": [{"hi": #, "na": #, "ti": #, "ki": #, "sy": #, "ey": #, "htg": #}]}])"},
    {messages.nameReign, "[#]"},
    {messages.boostWar, "[#]"},
    {messages.cheer, "[#]"},
    {messages.claimWarReward, "[0, #]"},
    {messages.warKing,
     R"([0, {"kh": #, "kn": #, "kt": #, "ki": #, "ot": #, "il": #, "ik": #, "htg": #, "re": #, "aki": #,
                    "dki": #, "wki": #, "fki": #}])"},
    {messages.pastWars,
     R"([0, {"bh": [{"by": #, "fwi": #, "ffi": #, "fb": #, "swi": #, "sfi": #, "sb": #, "wki": #}, #]}])"},
    {messages.claimCheer, "[#]"},
    {messages.withdrawFromWar, "[#]"},
    {messages.warTeams,
     R"([0, {"an": [#, "Yu"], "ab": [#], "dn": [#], "db": [#, #], "aki": #, "dki": #, "aaf": #, "daf": #, "aef": #,
             "def": #, "aa": #, "da": #, "wa": #, "as": #, "ds": #, "aph": #, "dph": #, "apn": #, "dpn": #, "hc": #,
             "sbt": #, "mbt": #, "sbn": #, "dsb": #}])"},
    {messages.warTeams,
     R"([0, {"an": ["Yu"], "ab": [#], "aki": 0, "dki": 1, "sbn": #, "sbt": #, "mbt": #}])"},
    {messages.warBattle, "[0, #]"},
    {messages.warBattle, R"([0, {"ad": #}])"},
    {messages.mineResults,
     R"([{"krl": [{"ek": #, "et": #}, #], "hrl": [{"pid": #, "er": #, "en": #, "ek": #, "sil": #}],
                 "mr": {"pid": #, "er": #, "en": #, "ek": #, "sil": #}}])"},
};
// A pattern for fnmatch with FNM_EXTMATCH: one of the three words, an underscore, then anything.
// So general_-1 and build_2147483647 may be missing, but a missing picture of another kind still
// fails the test.
constexpr char kHoles[] = "@(general|build|city_iv_build0)_*"; // in place of what such numbers would name
// Texts, as they are pasted into JSON. They are both ends of int, the -1 just below the valid
// indices, and two that no integer type can hold and that reach the game as floating point
// numbers.
const std::string kNumbers[] = {"-2147483648", "-1", "2147483647", "-1e300", "1e300"};

// Puts the same number in every place: "-1" turns [#, {"rid": #}] into [-1, {"rid": -1}]. It
// searches from the start each time until no # is left, so the number itself must not contain one.
// The pattern is taken by value, which leaves the tables unchanged for the next number.
std::string with(const std::string& number, std::string arguments) {
    for (size_t at; (at = arguments.find('#')) != std::string::npos;) arguments.replace(at, 1, number);
    return arguments;
}

void talkNonsense(const std::string& number) {
    for (const Nonsense& nonsense : kNonsense)
        receiveArguments(nonsense.message, with(number, nonsense.arguments));
    // Has to come last, since the first message of the table has just set lv to the absurd number.
    receiveArguments(messages.player, R"([{"lv": 60}])"); // with which he has all tabs
}

} // namespace

TEST(ModelsAbsurd, everybodyGetsIntoHisCastle) {
    // Each number gets a player of its own, because the login itself is what is spoilt and must
    // happen anew.
    for (const std::string& number : kNumbers) {
        Player player;
        // Only the pi and the kid make sense here; the rest of his role is the number.
        const Json::Value role =
            json::parse(with(number, R"([{"pi": 1, "kid": 0, "gs": #, "lv": #, "gl": #, "sl": #}])"));
        // Both requests get the same role. All answers have to be laid out before start(), or the
        // login could meet the server's usual ones.
        for (const char* request : {"202", "400"}) player.server.answer(request, role);
        player.server.answer(messages.court, json::parse(R"([0, {"ol": []}])")); // he is a stranger there
        player.server.answer(messages.onlineChest, json::parse("[1]"));
        player.start();
        EXPECT_TRUE(player.logsIn());
        player.tapAt(kAnywhere);
        player.arrive();
        receiveArguments(messages.target,
                         R"([0, {"id": 1, "ts": 1}])"); // there is something new behind a button
        player.pass(1);
        EXPECT_EQ(player.complaint(), "") << number;
        // Three of the five numbers are negative, and the role had them as its lv. The model must
        // not pass such a level on.
        EXPECT_GE(gameWorld()->getModelPlayerInfo()->getLevel(), 0);
    }
}

TEST(ModelsAbsurd, hisManagementReckonsOn) {
    // Set in each test that needs it, as the listener in main.cpp clears it whenever a test
    // starts.
    Stage::missing = kHoles;
    Player player;
    player.start();
    player.play("Zhao");
    player.server.edit([](Json::Value& document) {
        // A reference into the server's own document, so the changes below are made there and not
        // in a copy.
        Json::Value& buildings = (*document["players"].begin())["castle"]["bl"];
        buildings[0]["lv"] = 60; // all tabs
        buildings.append(json::parse(R"({"rid": 19, "lv": 40})"));
    });
    // The edit is made at the server, and the game hears of it only some frames later. The tabs
    // can't be opened before that.
    EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelPlayerInfo()->getLevel() == 60; }));

    // For each tab, a button that is pressed once the nonsense has come in.
    constexpr struct {
        mcSubsystem::Tab tab;
        const char* button;
    } kTabs[] = {{mcSubsystem::Levy, "TaxView_ForcedLevy"},
                 {mcSubsystem::Promotion, "OfficialView_Promotion"},
                 {mcSubsystem::Produce, "WorkShopView_SellingGoods"},
                 {mcSubsystem::Food, "FoodMarketView_SellForage"}};
    for (const auto& [tab, button] : kTabs) {
        mcSubsystem::open(tab);
        player.rest();
        for (const std::string& number : kNumbers) {
            // The tab is already open, so it has to take in the new numbers while it is shown, and
            // the button then works with them.
            talkNonsense(number);
            player.press(button);
            player.pass(0.5f);
            // One picture for each tab is enough, and the largest int makes the longest whole
            // number without a sign.
            if (number == "2147483647") player.save("absurd_" + std::string(button));
            player.rest();
            player.host.stage.back(); // the question, or the window
            // Whichever of the two was closed, the next number finds the tab open again.
            mcSubsystem::open(tab);
            player.rest();
        }
        // Closes the tab that the last round has opened once more, before the next kind has its
        // turn.
        player.host.stage.back();
    }
}

TEST(ModelsAbsurd, hisBuildingsStand) {
    Stage::missing = kHoles;
    Player player;
    player.start();
    player.play("Zhao");
    for (const std::string& number : kNumbers) {
        // Here the nonsense comes first and the windows are made from it, while the test above
        // sends it to a window that is already open.
        talkNonsense(number);
        for (const int building : {buildings::Hall, buildings::Barracks, buildings::Academy}) {
            player.host.scene()->addChild(CityPanelView::CityFormWithWorldCityId(building));
            player.pass(0.2f);
            player.host.stage.back();
        }
        player.host.scene()->addChild(ConscriptionView::create());
        player.host.scene()->addChild(CDLayer::create());
        player.pass(0.5f);
        player.host.stage.back();
    }
    // Asked once, after all numbers, so a complaint here doesn't tell which of them caused it.
    EXPECT_EQ(player.complaint(), "");
}

// All screens of the great evenings hear whatever their server could say.
TEST(ModelsAbsurd, hisWarsGoOn) {
    Stage::missing = kHoles;
    Player player;
    player.start();
    player.play("Zhao");
    // Laid out before the screens open, so that one which asks for the mine fight gets an empty
    // but well formed answer. The numbers come only from the loop below.
    player.server.answer(messages.enterMineFight, json::parse("[0, {}]"));
    for (const std::string& number : kNumbers) {
        // The checks below don't name the number, so this adds it to each failure.
        SCOPED_TRACE(number);
        // Weak, because a message may make a screen close itself. Such an entry is then empty and
        // is passed over below, where a plain pointer would dangle.
        std::vector<Weak<Node>> screens;
        for (const char* const screen :
             {"LargeActivityPage", "KindomFightPanelView", "KindomFightApplyListView", "KindomFightKingView",
              "KindomFightTitleView", "KindomFightRewardView", "KindomFightView", "MineFightView"})
            screens.emplace_back(ActiveOption::openOver(screen));
        player.pass(0.3f);
        // All eight screens are open at once, so each message comes while every one still there
        // can hear it. The short pass gives them frames to show it before the next one arrives.
        for (const auto& [message, arguments] : kOfWars) {
            receiveArguments(message, with(number, arguments));
            player.pass(0.1f);
        }
        for (const Weak<Node>& screen : screens) {
            if (!screen) continue;
            // The reference points into the vector, so its distance from the start is the screen's
            // index: the first is saved as absurd_evening_0, the last as absurd_evening_7. Number
            // 1 is saved after screen 0 has been removed, so each picture is of the screens that
            // remain.
            if (number == "2147483647")
                player.host.stage.save("absurd_evening_" + convertToString(int(&screen - screens.data())));
            screen->removeFromParent();
        }
    }
}
