// The battle of the silver mines, as a lord of Wei plays it.
#include "Classes/kingdomwar/MineFightLayer.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/ModelGameInfo.h"
#include "tests/models.h"
#include "tests/traveller.h"

#include <ctime>

using namespace engine;

namespace {

constexpr int64_t kDay = 86400;

class Miner : public Traveller {
public:
    explicit Miner(Size shape = kShapes[0]) : Traveller(shape, 40) {
        fill("gl", 100);
        fill("jg", 5000);
        const std::time_t now = server.now();
        std::tm shown{};
        localtime_r(&now, &shown);
        server.jump(double(14 * kDay + ((21 - shown.tm_hour) * 60 + 2 - shown.tm_min) * 60)); // in autumn
        EXPECT_TRUE(patiently([] { return calendar::mines::kFight.hold(getGameHour()); }));
        rest();
    }
    bool isThere(const char* scene) const {
        return SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->getContext() == scene;
    }
    void enter() { // as a tap on the world map does
        ActiveOption::openWorldView();
        rest();
        SFGameSimulator::shared()->sendActionRequest(3111);
        EXPECT_TRUE(patiently([&] { return isThere("mineFightView"); }));
        rest();
    }
    void answer(const char* request, const std::string& with) { server.answer(request, json::parse(with)); }
    MineFightLayer* map() const { return static_cast<MineFightLayer*>(host.stage.find(kSpots)->getParent()); }
    void tapSpot(int id) { // as soon as he may
        server.jump(61);
        EXPECT_TRUE(patiently([&] { return map()->canMove() && map()->canMine(); }));
        rest();
        host.stage.tap(host.stage.find(kSpots + id));
    }
    bool isInDuel() const {
        return SFGameSimulator::shared()->getSceneMgr()->isSceneNodeExist("mineFightBattle");
    }
    static constexpr int kSpots = 20; // tags on the map
    bool isHome() {
        return patiently([&] { return isThere("castleScene"); });
    }
};

constexpr int kRaid = 1, kMove = 2, kDisturb = 3; // tokens, by their tags

} // namespace

TEST(KingdomwarMines, tellsWhatHappens) {
    Miner player;
    const int64_t now = gameWorld()->getModelGameInfo()->getCurrentServerTime();
    const std::string rested = formatString(R"({"mvc": %d, "mic": %d})", now, now);
    player.answer("3111", "[0]");
    player.answer("3101",
                  formatString(R"([0, {"mvc": %d, "mic": %d, "isc": %d, "cis": true}])", now, now, now));
    player.answer("3107", R"([0, {"aa": 3, "da": 4, "wa": 7}, [1, 1, 1, 1], 2])");
    player.answer(
        "3100",
        R"([0, [0, 0, 1, 0, 1, -1, 2, 2, 1, 0, 1, 2, 0, 1, 2, 0, 1, 2, 0, 1, 2, 0, 1, 2, 0, 1, 2, 1, 1,
        2, 2, 1, 2, 0, 1, 1, 2], [0, 0, 0], [1, -1, -1], 8, 0])");
    player.enter();
    for (const char* const words : {"2/11", "+3%", "+4%", "+30%"}) EXPECT_TRUE(player.reads(words)) << words;

    // The second of two notices must not take the place of the first.
    const struct {
        int message;
        std::string arguments;
        std::vector<std::string> words;
    } kCases[] = {
        {13108, formatString("[0, 0, %d, true]", now), {text("MineFight_AttackTimes"), "+4%"}},
        {13108, formatString("[0, 2, %d, true]", now), {text("MineFight_WinTimes"), "+1.6"}},
        {13108, formatString("[0, -1, %d, true]", now), {text("SeigeTeamView_EncouragedFailure")}},
        {13103, "[-12]", {"Please pick another mine."}},
        {13110, "[-12]", {"your target has gone"}},
        {13103, "[0, " + rested + ", [], 7, 1]", {"7/28" + text("MineFight_Normal")}},
        {13100, "[0, [], [], [5], 0, 25]", {"25/28" + text("MineFight_HugeCrowd")}},
        {13100, "[0, [], [], [2], 0, 0]", {"25/28", "+50%", text("MineFight_BurnOnesBoats")}},
        {13106, R"([0, [0, 1, 1, 1], "Lu"])", {text("MineFight_DisturbSucceeded", "Lu")}},
        {13112, formatString(R"([0, "Lu", %d])", now + 600), {text("MineFight_DisturbYouAndCooldown", "Lu")}},
        {13104, "[0, " + rested + ", 340]", {"+340"}},
        {13111,
         R"([2, false, 3, "Lu", [1, 1, 1, 1]])",
         {"Lu" + text("MineFight_AttackYouAndFailed"), "3/11"}},
        {13110,
         "[0, " + rested + R"(, 2, [], "Lu", 1, 3])",
         {text("MineFight_ExpelBackToCamp", "Lu"), "3/28"}},
        {13110, "[0, " + rested + R"(, 2, [], "Lu", 2, 3])", {}},
        {13111,
         R"([1, true, 3, "Ma", [1, 1, 1, 1]])",
         {text("MineFight_FailedInAttack", "Lu"), text("MineFight_LoseAndBackToCamp", "Ma")}},
        {13111, R"([2, true, 11, "Ma", [1, 1, 1, 1]])", {text("MineFight_FullDefence"), "11/11"}},
    };
    for (const auto& [message, arguments, words] : kCases) {
        receiveArguments(message, arguments);
        for (const std::string& word : words)
            EXPECT_TRUE(player.reads(word)) << message << " " << arguments << ": " << word;
        if (!words.empty()) player.pass(4); // nobody reads them any more
    }
    EXPECT_FALSE(player.host.stage.sees(text("MineFight_TotalPeople"))) << "he is back in the camp";
    for (const int token : {kRaid, kMove, kDisturb}) player.host.stage.tap(player.host.stage.find(token));
}

TEST(KingdomwarMines, keepNobody) {
    Miner player;
    player.answer("3111", "[0]");
    const struct {
        const char *request, *answer, *words;
    } kEntries[] = {{"3101", "[1]", "MineFight_NoGeneral"}, {"3101", "[2]", ""}, {"3101", "[-1]", ""}};
    for (const auto& [request, answer, words] : kEntries) {
        player.answer(request, answer);
        SFGameSimulator::shared()->sendActionRequest(3111);
        EXPECT_TRUE(player.isHome()) << answer;
        EXPECT_TRUE(!*words || player.sees(words)) << words;
        ActiveOption::openWorldView();
        player.rest();
    }
    player.server.fail("3101", practice::Fault::Hanging);
    SFGameSimulator::shared()->sendActionRequest(3111);
    EXPECT_TRUE(player.isHome());
    EXPECT_TRUE(player.sees("LoadingMgr_ObtainDataFail"));
    player.server.fail("3101", practice::Fault::None);

    player.answer("3101", "[0, {}]");
    player.answer("3102", "[-1]");
    player.enter();
    player.host.stage.back();
    EXPECT_TRUE(player.sees("MineFight_ExitFightConfirm"));
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.isHome()) << "the server didn't know that he was there";

    player.enter();
    player.server.jump(1800); // and no results
    EXPECT_TRUE(
        player.patiently([&] { return player.host.stage.sees(text("MineFight_ExitFightAndReturn")); }));
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.isHome());
}

TEST(KingdomwarMines, areFoughtForByTaps) {
    for (const Size shape : kShapes) {
        Miner player(shape);
        player.enter();
        player.save("mines_camp");
        for (const int spot : {1, 2, 4, 1, 2, 4}) {
            if (player.map()->getPlayerAtMineId() > 0) break;
            player.tapSpot(spot);
            player.pass(3);
            if (player.isInDuel()) {
                player.save("mines_duel");
                player.endBattle();
            }
        }
        EXPECT_GT(player.map()->getPlayerAtMineId(), 0);
        player.save("mines_mine");

        const int silver = player.number("sl"), gold = player.number("gl");
        player.tapNamed("mine");
        EXPECT_TRUE(player.patiently([&] { return player.number("sl") > silver; }));
        player.save("mines_silver");
        player.tapNamed("mine");
        EXPECT_TRUE(player.sees("MineFight_MineCoolingdown"));
        player.tapNamed("scout");
        player.press("Common_Comfirm");
        player.rest();
        EXPECT_EQ(player.number("gl"), gold - 5);
        player.save("mines_scouts");
        player.rest();
        player.hammer(player.host.stage.find(text("MineFight_Boost"))->getWorldBox().centre());
        EXPECT_EQ(player.number("gl"), gold - 15);

        player.server.jump(1800);
        EXPECT_TRUE(player.sees("MineFightRewardView_KingResult"));
        player.save("mines_results");
        player.tapNamed("close");
        EXPECT_TRUE(player.isHome());
    }
}
