// The battle of the silver mines, as a lord of Wei plays it.
#include "Classes/battle/FightCurtain.h"
#include "Classes/kingdomwar/MineFightLayer.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelMineFightRewardRank.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/ui/EventEntry.h"
#include "Classes/ui/Named.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/traveller.h"

using namespace engine;

namespace {

// Lets the tests act as one lord on the map of the mines. His constructor brings him to the hour
// of the fight, enter() takes him in, and tapSpot() and leaveCamp() move him about. Most of these
// helpers wait by patiently(), since answers and duels take a varying time. An EXPECT that fails
// inside them doesn't stop the test.
class Miner : public Traveller {
public:
    explicit Miner(Size shape = kShapes[0]) : Traveller(shape, 80) {
        fill("gl", 100);
        fill("jg", 5000);
        server.jump(3 * calendar::kYear); // old enough for the mines
        wait(calendar::Autumn, 21, 2);
    }
    // Goes to the gate from whatever scene is current and doesn't wait for the outcome, so that a
    // test can also knock where it expects to be turned away.
    void knock() { gate_.enter(SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()); }
    void enter() { // as a tap on the world map does
        ActiveOption::openWorldView();
        rest();
        knock();
        EXPECT_TRUE(patiently([&] { return isAt("mineFightView"); }));
        rest();
    }
    void answer(RequestId request, const std::string& with) { server.answer(request, json::parse(with)); }
    // Reaches the layer through its child with tag 20. It may be called while the map is on the
    // stage and not before, as the node is used without a check for null.
    MineFightLayer* map() const { return static_cast<MineFightLayer*>(host.stage.find(kSpots)->getParent()); }
    // Every tap costs 61 seconds of the server's clock, which gives canMove() and canMine() time
    // to come true. Spot 4 is the node with tag 24. Tests that count on the hour must reckon with
    // these jumps.
    void tapSpot(int id) { // as soon as he may
        server.jump(61);
        EXPECT_TRUE(patiently([&] { return map()->canMove() && map()->canMine(); }));
        rest();
        host.stage.tap(host.stage.find(kSpots + id));
    }
    // Tries three spots twice over, as a tap may be refused or a duel lost. A mine id above 0
    // means that he has left the camp. A duel has to be ended before the next look, because the
    // map holds back his new place while one is shown.
    void leaveCamp() { // whoever holds those mines
        for (const int spot : {1, 2, 4, 1, 2, 4}) {
            if (map()->getPlayerAtMineId() > 0) return;
            tapSpot(spot);
            pass(3);
            if (isInDuel()) endBattle();
        }
        ADD_FAILURE() << "he is still in the camp";
    }
    // The results of a duel may cover what is awaited, so each round that doesn't find the words
    // taps such a result away and looks again.
    bool comesTo(const char* words) { // after all duels that are shown before
        return patiently([&] {
            if (host.stage.sees(text(words))) return true;
            if (host.stage.sees(text("FightView_Result"))) host.stage.tap(text("FightView_Result"));
            return false;
        });
    }
    bool isInDuel() const {
        return SFGameSimulator::shared()->getSceneMgr()->isSceneNodeExist("mineFightBattle");
    }
    static constexpr int kSpots = 20; // tags on the map
    bool isHome() {
        return patiently([&] { return isAt("castleScene"); });
    }

private:
    MineFightEntry gate_;
};

// Counts the notices and doesn't look at what the answer says, so a refusal such as [-1] counts as
// well. It must exist before he leaves, or the farewell is missed.
struct Farewells : Object { // that the server has answered
    Farewells() { notify.addObserver(messages.leaveMineFight, this, &Farewells::hear); }
    void hear() { ++count; }

    int count = 0;
    ViewNotify notify;
};

} // namespace

TEST(KingdomwarMines, tellsWhatHappens) {
    Miner player;
    // Taken once, so that the times in all the scripted messages below agree with each other.
    const int64_t now = gameWorld()->getModelGameInfo()->getCurrentServerTime();
    const std::string rested = formatString(R"({"mvc": %d, "mic": %d})", now, now);
    player.answer(messages.knockAtMineFight, "[0]");
    player.answer(messages.enterMineFight,
                  formatString(R"([0, {"mvc": %d, "mic": %d, "isc": %d, "cis": true}])", now, now, now));
    player.answer(messages.mineBoosts, R"([0, {"aa": 3, "da": 4, "wa": 7}, [1, 1, 1, 1], 2])");
    player.answer(
        messages.mineFight,
        R"([0, [0, 0, 1, 0, 1, -1, 2, 2, 1, 0, 1, 2, 0, 1, 2, 0, 1, 2, 0, 1, 2, 0, 1, 2, 0, 1, 2, 1, 1,
        2, 2, 1, 2, 0, 1, 1, 2], [0, 0, 0], [1, -1, -1], 8, 0])");
    player.enter();
    // The boosts are shown as sent or scaled: "aa" 3 gives +3%, "da" 4 gives +4%, and "wa" counts
    // in steps of 0.2, so 7 gives +1.4. One more of the last, in the table below, makes it 8 and
    // +1.6.
    for (const char* const words : {"2/11", "+3%", "+4%", "+1.4", "+30%"})
        EXPECT_TRUE(player.reads(words)) << words;
    player.save("mines_told");

    // A tap too many on "Skip" is refused on the map. He reads both that and how the duel has ended.
    receiveArguments(messages.attackMine, "[0, " + rested + R"(, 0, [], "Lu", 2, 0])");
    EXPECT_TRUE(player.reads(text("MineFight_FailedInAttack", "Lu")));
    receiveArguments(messages.moveToMine, "[-12]");
    EXPECT_TRUE(player.host.stage.sees("Please pick another mine."));
    EXPECT_TRUE(player.host.stage.sees(text("MineFight_FailedInAttack", "Lu")));

    // The second of two notices must not take the place of the first.
    const struct {
        ReplyId message;
        std::string arguments;
        // With no words the message is sent and the next row follows at once. The lost attack on
        // Lu is sent like this, so that its notice is still due when Ma's victory comes, and the
        // row after it looks for both.
        std::vector<std::string> words;
    } kCases[] = {
        {messages.boostMiners, formatString("[0, 0, %d, true]", now), {text("MineFight_AttackTimes"), "+4%"}},
        {messages.boostMiners, formatString("[0, 2, %d, true]", now), {text("MineFight_WinTimes"), "+1.6"}},
        {messages.boostMiners,
         formatString("[0, -1, %d, true]", now),
         {text("SeigeTeamView_EncouragedFailure")}},
        {messages.moveToMine, "[-12]", {"Please pick another mine."}},
        {messages.attackMine, "[-12]", {"your target has gone"}},
        {messages.attackMine, "[-1]", {text("MineFight_TroopShort")}}, // his barracks are empty
        {messages.moveToMine, "[0, " + rested + ", [], 7, 1]", {"7/28" + text("MineFight_Normal")}},
        {messages.mineFight, "[0, [], [], [5], 0, 25]", {"25/28" + text("MineFight_HugeCrowd")}},
        {messages.mineFight, "[0, [], [], [2], 0, 0]", {"25/28", "+50%", text("MineFight_BurnOnesBoats")}},
        {messages.disturbMine, R"([0, [0, 1, 1, 1], "Lu"])", {text("MineFight_DisturbSucceeded", "Lu")}},
        {messages.disturbedAtMine,
         formatString(R"([0, "Lu", %d])", now + 600),
         {text("MineFight_DisturbYouAndCooldown", "Lu")}},
        {messages.dig, "[0, " + rested + ", 340]", {"+340"}},
        {messages.attackedAtMine,
         R"([2, false, 3, "Lu", [1, 1, 1, 1]])",
         {"Lu" + text("MineFight_AttackYouAndFailed"), "3/11"}},
        {messages.attackMine,
         "[0, " + rested + R"(, 2, [], "Lu", 1, 3])",
         {text("MineFight_ExpelBackToCamp", "Lu"), "3/28"}},
        {messages.attackMine, "[0, " + rested + R"(, 2, [], "Lu", 2, 3])", {}},
        {messages.attackedAtMine,
         R"([1, true, 3, "Ma", [1, 1, 1, 1]])",
         {text("MineFight_FailedInAttack", "Lu"), text("MineFight_LoseAndBackToCamp", "Ma")}},
        {messages.attackedAtMine,
         R"([2, true, 11, "Ma", [1, 1, 1, 1]])",
         {text("MineFight_FullDefence"), "11/11"}},
    };
    // Has to come before the loop: the row that answers an attack with [-1] expects the words
    // about too few troops.
    receiveArguments(messages.player, R"([{"sn": 0}])");
    // The rows share one player and build on each other, so their order matters. In attackMine's
    // answer the third value is the mine, the sixth tells victory (1) or defeat (2), and the last
    // is the crowd: 3 is shown as 3/28.
    for (const auto& [message, arguments, words] : kCases) {
        receiveArguments(message, arguments);
        for (const std::string& word : words)
            EXPECT_TRUE(player.patiently([&] { return player.host.stage.sees(word); }))
                << message << " " << arguments << ": " << word;
        // Without this pause a notice left over from one row could satisfy a later one that
        // expects the same words.
        if (!words.empty()) player.pass(4); // nobody reads them any more
    }
    EXPECT_FALSE(player.host.stage.sees(text("MineFight_TotalPeople"))) << "he is back in the camp";

    // A token is chosen in place of the one before it, and given back by a second tap.
    const auto choose = [&](const char* token, const char* words) {
        // Gives back the mode after the tap, so that the caller can check both the words shown and
        // what the map will do with the next tap.
        player.tapNamed(token);
        EXPECT_TRUE(player.sees(words)) << token;
        return player.map()->getMode();
    };
    EXPECT_EQ(choose("raid", "MineFight_AttackMine"), mines::Raid);
    EXPECT_EQ(choose("march", "MineFight_MoveMine"), mines::Move);
    EXPECT_EQ(choose("disturb", "MineFight_DisturbMine"), mines::Disturb);
    // All five spots now belong to his own side. A raid can still be chosen, as it isn't bound to
    // neighbours, but disturbing finds no enemy, and the refused tap also drops the raid chosen
    // just before.
    receiveArguments(messages.mineFight, "[0, [0, 0, 0, 0, 0]]");
    EXPECT_EQ(choose("raid", "MineFight_AttackMine"), mines::Raid);
    EXPECT_EQ(choose("disturb", "MineFight_NoEnemyAround"), mines::Nothing);
    choose("march", "MineFight_MoveMine");
    player.tapNamed("march");
    EXPECT_EQ(player.map()->getMode(), mines::Nothing);

    choose("raid", "MineFight_AttackMine");
    // The second number in [1, 0, 1, 1] is the raid token's. At 0 its button goes, and the mode
    // must fall back to Nothing, or the next tap would still be taken for a raid.
    receiveArguments(messages.attackMine, "[0, " + rested + R"(, 2, [1, 0, 1, 1], "Lu", 1, 3])");
    EXPECT_EQ(player.map()->getMode(), mines::Nothing);
    EXPECT_FALSE(ui::named("raid")) << "it is spent";

    // A server that talks nonsense.
    spoil({.model = "mines",
           .watched = {},
           .state = [] { return ""; },
           .steps = {{messages.mineFight, "[0, [0, 1], [1, 1, 0], [2], 5, 7]", "", ""},
                     {messages.moveToMine, "[0, " + rested + ", [1, 1], 7, 1]", "", ""},
                     {messages.mineBoosts, R"([0, {"aa": 3, "wa": 7}, [1, 1], 2])", "", ""},
                     {messages.boostMiners, formatString("[0, 0, %d, true]", now), "", ""},
                     {messages.attackMine, "[0, " + rested + R"(, 2, [1, 1], "Lu", 1, 3])", "", ""},
                     {messages.attackedAtMine, R"([1, true, 3, "Ma", [1, 1]])", "", ""}}});
}

// Goes through the ways out of the mines: refused at the gate, no answer, leaving by himself,
// being sent home during a duel, and an end without results. Each must bring him back to the
// castle.
TEST(KingdomwarMines, keepNobody) {
    Miner player;
    player.answer(messages.knockAtMineFight, "[0]");
    const struct {
        const char *answer, *words;
    } kEntries[] = {{"[1]", "MineFight_NoGeneral"}, {"[2]", ""}, {"[-1]", ""}};
    for (const auto& [answer, words] : kEntries) {
        player.answer(messages.enterMineFight, answer);
        player.knock();
        EXPECT_TRUE(player.isHome()) << answer;
        // Empty words mean that the row checks his return alone.
        EXPECT_TRUE(!*words || player.sees(words)) << words;
        ActiveOption::openWorldView();
        player.rest();
    }
    // With the request left hanging, the game itself has to give up waiting. The fault is lifted
    // afterwards, since the entries below need an answer.
    player.server.fail(messages.enterMineFight, practice::Fault::Hanging);
    player.knock();
    EXPECT_TRUE(player.isHome());
    EXPECT_TRUE(player.sees("LoadingMgr_ObtainDataFail"));
    player.server.fail(messages.enterMineFight, practice::Fault::None);

    player.answer(messages.enterMineFight, "[0, {}]");
    // Even a refused farewell must not hold him on the map.
    player.answer(messages.leaveMineFight, "[-1]");
    const Farewells farewells;
    player.enter();
    player.host.stage.back();
    EXPECT_TRUE(player.sees("MineFight_ExitFightConfirm"));
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.isHome()) << "the server didn't know that he was there";
    player.rest();
    EXPECT_EQ(farewells.count, 1);
    player.enter();
    ActiveOption::openWorldView(); // as a tap on a lord's district does
    player.rest();
    EXPECT_EQ(farewells.count, 2) << "his men would fight on";

    // What comes while he watches a duel waits for its end, and a duel that he leaves doesn't wait for him.
    SFSceneMgr* const scenes = SFGameSimulator::shared()->getSceneMgr();
    // Stages a duel by hand: an empty scene under the name that isInDuel() looks for. No fight
    // runs in it, so the test decides when it ends.
    const auto beginDuel = [&] {
        player.enter();
        scenes->coverWith("mineFightBattle", 135);
        scenes->getScene("mineFightBattle")->addChild(Node::create());
    };
    beginDuel();
    receiveArguments(messages.attackMine, R"([0, {}, 7, [], "Lu", 1, 3])");
    receiveArguments(messages.mineResults, "[{}]");
    player.pass(5);
    EXPECT_FALSE(player.host.stage.sees(text("MineFightRewardView_KingResult")));
    EXPECT_NE(player.map()->getPlayerAtMineId(), 7) << "the map gives away how the duel will end";
    // The scene goes first and the hook is called after it. Then the map catches up with what it
    // held back: his place becomes mine 7 at once, and the results open.
    scenes->removeWith("mineFightBattle", true);
    hooks::FightView::duelEnded();
    EXPECT_EQ(player.map()->getPlayerAtMineId(), 7);
    EXPECT_TRUE(player.sees("MineFightRewardView_KingResult"));
    player.rest();
    player.host.stage.back();
    EXPECT_TRUE(player.isHome());
    beginDuel();
    receiveArguments(messages.leaveMineFight, "[0]");
    EXPECT_TRUE(player.isHome());
    // The duel's scene may outlast the change to the castle for a moment, so its going is waited
    // for.
    EXPECT_TRUE(player.patiently([&] { return !player.isInDuel(); }));

    player.enter();
    // The closed curtain holds the notice back just as a duel does. Five seconds later it must
    // still be unseen, and removing the curtain lets it out.
    FightCurtain::close({}); // the report takes its time
    receiveArguments(messages.attackMine, R"([0, {}, 0, [], "Lu", 2, 0])");
    player.pass(5);
    EXPECT_FALSE(player.host.stage.sees(text("MineFight_FailedInAttack", "Lu")));
    FightCurtain::remove();
    EXPECT_TRUE(player.reads(text("MineFight_FailedInAttack", "Lu")));
    player.server.jump(1800); // and no results
    EXPECT_TRUE(
        player.patiently([&] { return player.host.stage.sees(text("MineFight_ExitFightAndReturn")); }));
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.isHome());
}

// Here the practice server plays by its own rules, without scripted answers, so the checks allow
// for either side winning. A new player for each shape starts with a full purse.
TEST(KingdomwarMines, areFoughtForByTaps) {
    for (const Size shape : {kShapes[1], kShapes[2]}) { // the widest and the highest
        Miner player(shape);
        player.enter();
        player.save("mines_camp");
        player.leaveCamp();
        player.save("mines_mine");

        const int silver = player.number("sl"), gold = player.number("gl");
        player.tapNamed("mine");
        EXPECT_TRUE(player.patiently([&] { return player.number("sl") > silver; }));
        player.save("mines_silver");
        // No time is let pass after the first digging, so that the second tap meets the cool-down.
        player.tapNamed("mine");
        EXPECT_TRUE(player.sees("MineFight_MineCoolingdown"));
        player.tapNamed("scout");
        player.press("Common_Comfirm");
        player.rest();
        EXPECT_EQ(player.number("gl"), gold - 5);
        player.save("mines_scouts");
        // Many quick taps may be paid for once. From 100 gold, scouting leaves 95 and one
        // encouragement 85; a second payment would leave 75.
        player.hammer(ui::named("encourage")->getWorldBox().centre());
        EXPECT_EQ(player.number("gl"), gold - 15) << "his men need a moment before he can pay again";

        // With a token he attacks wherever he likes.
        player.server.edit([](Json::Value& document) {
            (*document["players"].begin())["mines"]["tokens"] = json::parse("[1, 1, 1, 1]");
        });
        // The edit changes the server's record alone. The game has to ask for the boosts again
        // before the token's button can appear.
        SFGameSimulator::shared()->sendActionRequest(messages.mineBoosts);
        player.rest();
        player.server.jump(61);
        EXPECT_TRUE(player.patiently([&] { return player.map()->canMove(); }));
        const auto isTold = [&] {
            return player.host.stage.sees("back to the camp!") || player.host.stage.sees("beaten off your");
        };
        for (const int spot : {31, 33, 24, 26}) { // some may be an ally's, or left just now
            // A second tap on a chosen token gives it back, so it is tapped only if a refused
            // attempt has not left the raid chosen.
            if (player.map()->getMode() != mines::Raid) player.tapNamed("raid");
            if (spot == 31) player.save("mines_raid");
            player.tapSpot(spot);
            player.pass(2);
            // The button's absence shows that the token is spent and the attack accepted, even if
            // the duel's scene isn't up yet.
            if (player.isInDuel() || !ui::named("raid")) break; // or it is about to begin
        }
        EXPECT_TRUE(player.sees("FightView_Result"));
        // The outcome must stay untold until he has left the duel's result.
        EXPECT_FALSE(isTold());
        player.skipUntil("FightView_Result", isTold);
        player.save("mines_after_duel");

        player.tapNamed("aside");
        player.pass(1);
        player.save("mines_aside");

        player.server.jump(1800);
        EXPECT_TRUE(player.comesTo("MineFightRewardView_KingResult"));
        player.save("mines_results");
        // Who leads the ranking depends on the fight, so the name is taken from the model. at(0)
        // throws if the ranking is empty.
        player.tap(gameWorld()->getModelMineFightRewardRank()->getPlayers().at(0).getPlayerName());
        EXPECT_TRUE(player.sees("PlayerDetailInfoView_Whisper"));
        player.save("mines_profile");
        player.host.stage.back();
        player.rest();
        player.tapNamed("close");
        EXPECT_TRUE(player.isHome());
    }
}
