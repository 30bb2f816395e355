// The live screen of the kingdom war: who may do what, what the server's answers bring, and a whole evening.
#include "Classes/kingdomwar/KindomFightPanelView.h"
#include "Classes/kingdomwar/KindomTeamInfoModelData.h"
#include "Classes/models/GameHour.h"
#include "Classes/models/KingDetailModelData.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LoadingMgr.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/traveller.h"

#include "rules/WarRules.h"

using namespace engine;

namespace {

// Checks the war screen in two ways. Lord hands made-up replies straight to the client, so a test
// chooses each answer and then looks at the words on the stage and the requests sent in return.
// Warrior plays against a simulated server whose clock runs through the evening, from the boosts
// and the duel to both battles and the cheer. Both end up at the same scene and the same
// KindomTeamInfoModelData, which keeps what a reply leaves out, so a Lord test sends just the
// fields that it changes.
constexpr char kScene[] = "kindomFightView";
constexpr int kAttacker = 25, kDefender = 26; // the champions' places

// Wei attacks Shu, and the player lives in one of them, or in Wu.
class Lord : public Host {
public:
    // The player, his formation and the war list arrive before the scene opens, the teams after
    // it, so the screen has to fill itself from a reply that comes while it is open.
    explicit Lord(int kingdom, bool isListed = true, Size shape = kShapes[0]) : Host(shape) {
        receiveHour(calendar::Summer, 21, 5, 5);
        gameWorld()->getModelPlayerInfo();
        gameWorld()->getModelFormation();
        gameWorld()->getKingDetailModelData();
        receiveArguments(messages.player,
                         formatString(R"([{"kid": %d, "pi": 1, "nn": "Zhao", "lv": 30, "hi": 5}])", kingdom));
        receiveArguments(messages.formations, R"([{"df": 0, "fl": [[-1, 5]]}])");
        receiveArguments(messages.warKing, formatString(R"([0, {"il": %d}])", int(isListed)));
        scenes()->openOver(kScene, "KindomFightView", 125);
        stage.frame();
        // Wei (0) attacks Shu (1) with two names against one, shown as 2/50 and 1/50. Later calls
        // build on these values: a test that sends only "dsb" still has both champions.
        hear(
            R"("aki": 0, "dki": 1, "aaf": 2400, "daf": 7501, "aef": 950, "def": 1000, "aa": 3, "da": 0,)"
            R"("wa": 7, "as": 1, "ds": 2, "aph": 3, "apn": "Zhang Liao", "dph": 4, "dpn": "Guan Ping",)"
            R"("hc": 0, "sbn": 3, "dsb": 0, "an": ["Zhao", "Yu Jin"], "ab": [0, 0], "dn": ["Ma Dai"], "db": [0])");
    }
    // The half second lets the screen take up the reply before the test looks at it.
    void answer(ReplyId id, const std::string& arguments) {
        receiveArguments(id, arguments);
        LoadingMgr::shared()->reset(); // no server answers here
        stage.step(0.5f);
    }
    void hear(const std::string& fields) { // the duel begins in 90 seconds, the battle in ten minutes
        // Day 1000 at 21:00, in seconds. Adding 390 gives 21:06:30 for the duel, and 900 gives
        // 21:15 for the battle.
        constexpr int kHour = 1000 * 86400 + 21 * 3600;
        // The fields are pasted in front of sbt, so they need at least one pair and no comma at
        // the end.
        answer(messages.warTeams,
               formatString(R"([0, {%s, "sbt": %d, "mbt": %d}])", fields, kHour + 390, kHour + 900));
    }
    bool sees(const char* key) { return stage.sees(text(key)); }
    void tap(int tag) { // when earlier words have gone
        // Without this pause, words left from an earlier tap or reply could pass for the answer to
        // this one.
        stage.step(5);
        stage.tap(stage.find(tag));
        LoadingMgr::shared()->reset();
        stage.step(0.5f);
    }
    bool isOpen() { return scenes()->isSceneNodeExist(kScene); }
};

} // namespace

TEST(KingdomwarLive, showsBothSidesToFightersAndWatchers) {
    for (const Size shape : kShapes) {
        for (const bool isFighter : {true, false}) {
            // Kingdom 2 takes no part while 0 and 1 fight, so its lord is a watcher although he is
            // listed.
            Lord lord(isFighter ? 0 : 2, true, shape);
            for (const char* words :
                 {"Wei (2/50)", "Shu (1/50)", "2,400 (+7%)", "7,501 (+20%)", "950 (+64%, +32%)",
                  "1,000 (+80%, +40%)", "1 : 2", "Duel 4 begins in", "01:", "09:"})
                EXPECT_TRUE(lord.stage.sees(words)) << words;
            const ModelSeigeTeamInfo& armies = *gameWorld()->getKindomTeamInfoModelData();
            EXPECT_EQ(armies.getKingdoms(), (std::array{0, 1})) << "in whose colours they stand there";
            // A lord of Wei may read his own champion's name. Guan Ping is Shu's, and neither of
            // the two lords gets to see him.
            EXPECT_EQ(lord.stage.sees("Zhang Liao"), isFighter) << "a secret of Wei's";
            EXPECT_FALSE(lord.stage.sees("Guan Ping"));
            EXPECT_EQ(lord.sees("SeigeTeamView_GoldEncouraged"), isFighter);
            EXPECT_EQ(lord.sees("KindomFight_Cheer"), !isFighter);
            EXPECT_EQ(lord.sees("kindomfight_saveData"), isFighter);
            if (isFighter) {
                for (const char* words : {"190 Merit", "Attack +3%", "Endurance +1.4"})
                    EXPECT_TRUE(lord.stage.sees(words)) << words;
            }
            lord.look(isFighter ? "war_fighter" : "war_watcher");
            std::string all;
            // Gives "Lord 0","Lord 1" and so on, with a comma before each but the first, until
            // both lists are full.
            for (int i = 0; i < kingdomwar::kRoom; ++i) all += formatString("%s\"Lord %d\"", i ? "," : "", i);
            lord.hear(formatString(R"("an": [%s], "dn": [%s])", all, all));
            lord.stage.save(formatString("war_full_%d_%d", int(isFighter), int(shape.width)));
        }
    }
}

TEST(KingdomwarLive, saysWhoCanFightADuel) {
    // The last two cases show which rule goes first: both have dsb at 1, but if the champion bears
    // the player's own name, Zhao, he gets the words for that and not those for a finished duel.
    const struct {
        const char* what;
        int kingdom;
        bool isListed;
        int place;
        const char *more, *says;
    } cases[] = {
        {"of the third kingdom", 2, true, kAttacker, R"("dsb": 0)", "KindomFightView_singleBattleTips3"},
        {"not on the list", 0, false, kAttacker, R"("dsb": 0)", "KindomFightView_singleBattleTips3"},
        {"the other side's", 0, true, kDefender, R"("dsb": 0)", "KindomFightView_singleBattleTips4"},
        {"the other side's, from there", 1, true, kAttacker, R"("dsb": 0)",
         "KindomFightView_singleBattleTips4"},
        {"it is his already", 0, true, kAttacker, R"("apn": "Zhao", "dsb": 1)",
         "KindomFightView_baomingSuccessTips"},
        {"he has had his", 0, true, kAttacker, R"("dsb": 1)", "KindomFightView_doneSingleBattleTips"},
    };
    for (const auto& [what, kingdom, isListed, place, more, says] : cases) {
        SCOPED_TRACE(what);
        Lord lord(kingdom, isListed);
        lord.hear(more);
        // Compared as a string_view, since == on two const char* compares addresses. In these
        // cases he is a listed fighter with dsb at 0, so his own side still invites him while the
        // other side's place turns him away.
        const bool isOthers = std::string_view(says) == "KindomFightView_singleBattleTips4";
        EXPECT_EQ(lord.sees("KindomFight_Volunteer"), isOthers) << "beside his own side's champion";
        lord.tap(place);
        EXPECT_TRUE(lord.sees(says));
    }
    Lord lord(1);
    receiveArguments(messages.formations, R"([{"df": 0, "fl": [[-1, -1]]}])");
    lord.tap(kDefender);
    EXPECT_TRUE(lord.sees("MineFight_FightNoHero"));
    lord.stage.back();
    // No tap comes before these replies: their number alone chooses the words. The keys have a
    // small b, unlike the singleBattleTips that a tap brings.
    lord.answer(messages.volunteer, "[2]"); // some servers have more reasons
    EXPECT_TRUE(lord.sees("KindomFightView_singlebattleTips2"));
    lord.answer(messages.volunteer, "[-1]"); // nobody was faster
    EXPECT_TRUE(lord.sees("Common_IllegalOperate"));
    lord.answer(messages.volunteer, "[0]");
    EXPECT_TRUE(lord.sees("KindomFightView_singlebattleTips1"));
    EXPECT_TRUE(lord.stage.find("Zhao")) << "at once";
}

// A listed lord of the crown's kingdom watches the first battle and fights in the second one.
TEST(KingdomwarLive, rolesFollowTheBattle) {
    Lord lord(2);
    Requests requests(lord);
    LoadingMgr::shared()->reset(); // of the connection
    EXPECT_TRUE(lord.sees("KindomFight_Cheer"));
    // The choice has to outlive the update that follows, or the question would not name Shu.
    lord.stage.tap("Shu");
    lord.hear(R"("as": 2)"); // while he chooses
    lord.stage.tap(text("KindomFight_Cheer"));
    EXPECT_TRUE(lord.stage.sees("Cheer for Shu?"));
    // The sides change places under the open question. Shu is still kingdom 1 but attacks now; a
    // choice remembered as "the defender" would have turned into Wei.
    lord.hear(R"("aki": 1, "dki": 0)"); // and while he reads
    lord.stage.tap(text("Common_Comfirm"));
    EXPECT_EQ(requests.get(1), "cheer [1,5000]") << "what the question named";
    lord.answer(messages.cheer, "[0]");
    EXPECT_TRUE(lord.stage.sees("You cheer for Shu!"));
    EXPECT_EQ(requests.get(1), "warTeams []");
    // hc comes with the teams, which is why a cheer that went well is followed by a request for
    // them. At 1 it bars a second cheer.
    lord.hear(R"("hc": 1)");
    lord.stage.tap(text("KindomFight_Cheer"));
    EXPECT_TRUE(lord.sees("KindomFight_HasCheer"));

    // Wu, his own kingdom, now defends, so the watcher becomes a fighter: the cheer goes and the
    // boosts come.
    lord.hear(R"("aki": 1, "dki": 2, "hc": 0)");
    EXPECT_FALSE(lord.sees("KindomFight_Cheer"));
    // The price serves to find the place; what is to be pressed lies 50 units from its centre,
    // along y.
    lord.stage.tap(lord.stage.find("10 Gold")->getWorldBox().centre() - Point{0, 50});
    EXPECT_EQ(requests.get(1), "boostWar [0]");
    lord.answer(messages.boostWar, "[0]");
    EXPECT_EQ(requests.get(1), "warTeams []") << "so that he sees what he has paid for";
    lord.answer(messages.boostWar, "[4]");
    EXPECT_TRUE(lord.sees("KindomFightView_BoostTips4"));
    lord.hear(R"("aki": 1, "dki": 0)");
    EXPECT_TRUE(lord.sees("KindomFight_Cheer"));
    EXPECT_FALSE(lord.sees("SeigeTeamView_GoldEncouraged"));
}

TEST(KingdomwarLive, keepsWhatItIsNotToldAndStandsNonsense) {
    Stage::missing = "general_2000000000.webp";
    Lord lord(0);
    // Each step holds a reply, what it must announce and what the function must read afterwards.
    // Only sbn is listed for announcing, so the first step names it alone although aki changes
    // too. The defender stays 1, as that reply leaves out dki. The sbn in withdrawFromWar is not
    // meant for this model and changes nothing.
    const Script script{
        "KindomTeamInfoModelData",
        {".KindomTeamInfoModelData.sbn"},
        [] {
            const KindomTeamInfoModelData* const war = gameWorld()->getKindomTeamInfoModelData();
            return formatString("%d against %d, duel %d", war->getAtkKindomId(), war->getDefKindomId(),
                                war->getSingleBattleNum());
        },
        {{messages.warTeams, R"([0, {"aki": 2, "sbn": 4}])", ".KindomTeamInfoModelData.sbn=4",
          "2 against 1, duel 4"},
         {messages.withdrawFromWar, R"([0, {"sbn": 5}])", "", "2 against 1, duel 4"},
         {messages.warTeams,
          R"([0, {"aki": 0, "dki": 2, "an": ["Zhao"], "ab": [1], "dn": ["Li"], "db": [2], "aph": 3, "apn": "Zhao",)"
          R"("aaf": 5, "aef": 6, "aa": 1, "wa": 2, "as": 1, "hc": 1, "sbt": 5, "mbt": 6, "dsb": 0, "nid": -1}])",
          "", "0 against 2, duel 4"},
         {messages.warTeams, R"([0, {"sbn": -1}])", ".KindomTeamInfoModelData.sbn=-1",
          "0 against 2, duel -1"},
         {messages.warBattle, R"([0, ""])", "", "0 against 2, duel -1"}}};
    play(script);
    EXPECT_TRUE(lord.sees("KindomFight_DuelEnd"));
    EXPECT_TRUE(lord.sees("KindomFightView_battleTips1")) << "a battle without a report";
    // After the script Wei fights Wu, so kingdom 0 makes him a fighter and 1 a watcher. Nothing is
    // checked after spoil(): the screen has to get through it.
    for (const int kingdom : {0, 1}) {
        receiveArguments(messages.player, formatString(R"([{"kid": %d}])", kingdom));
        spoil(script);
        lord.stage.step(0.5f);
    }
}

// Whichever way he goes, the screen is gone, and the chat takes touches as before.
TEST(KingdomwarLive, canAlwaysBeLeft) {
    const auto confirm = [](Lord& lord, const char* question) {
        lord.stage.back();
        EXPECT_TRUE(lord.stage.sees(question));
        EXPECT_TRUE(lord.stage.tap(text("Common_Comfirm")));
    };
    const struct {
        const char* what;
        int kingdom;
        std::function<void(Lord&)> leave;
    } ways[] = {
        {"a watcher", 2, [&](Lord& lord) { confirm(lord, "Stop watching?"); }},
        {"a fighter", 0,
         [&](Lord& lord) {
             // The hour in the question is mbt, 21:00 plus 900 seconds. A fighter needs the
             // server's leave: [1] keeps him here and [0] lets him go, whereas the watcher is gone
             // without a reply.
             confirm(lord, "begins at 21:15");
             lord.answer(messages.leaveWar, "[1]");
             EXPECT_TRUE(lord.isOpen());
             lord.answer(messages.leaveWar, "[0]");
         }},
        {"to another scene", 0, [](Lord&) { scenes()->switchWith("elsewhere", true); }},
        {"when all is over", 0,
         [](Lord& lord) {
             // At 21:35 the screen must wait for the second battle; from 21:36 on it closes by
             // itself. The 16 seconds give it time to notice the hour.
             receiveHour(calendar::Summer, 21, 35);
             lord.stage.step(16);
             EXPECT_TRUE(lord.isOpen()) << "the last battle is about to be told";
             receiveHour(calendar::Summer, 21, 36);
             lord.stage.step(16);
         }},
    };
    for (const auto& [what, kingdom, leave] : ways) {
        SCOPED_TRACE(what);
        Lord lord(kingdom);
        leave(lord);
        lord.stage.step(0.5f);
        EXPECT_FALSE(lord.isOpen());
    }
}

namespace {

// He lives through the evening of a war, in Wei, which has to fight first.
class Warrior : public Traveller {
public:
    // Provides what a fighter needs: gold for the boosts, a king written straight into the
    // server's document, and a place on the list. The sign-up is at 9:30, long before the war
    // gathers at 21:00.
    explicit Warrior(Size shape) : Traveller(shape, 40) {
        own("playerInfo", "gl", 1000);
        wait(calendar::Summer, 0, 1);
        server.edit([](Json::Value& document) {
            document["realm"]["war"]["kings"][0] =
                json::parse(R"({"id": 1, "na": "Sun", "hi": 5, "ki": 2, "ti": "Huangwu", "sy": 1})");
        });
        wait(9, 30);
        SFGameSimulator::shared()->sendActionRequest(messages.signUpForWar, 0);
        rest();
    }
    // Goes in through the panel, as a player would; way is the tag of the button to press. The
    // button is waited for, as it may not be there as soon as the panel opens.
    void enter(KindomFightPanelView::Tag way) {
        ActiveOption::openOver("KindomFightPanelView"); // over the advice after a lost duel
        EXPECT_TRUE(patiently([&] { return host.stage.find(way); }));
        rest();
        host.stage.tap(host.stage.find(way));
        EXPECT_TRUE(sees("kindomFight_ThreeKindom"));
        rest();
    }
    bool isThere() { return scenes()->isSceneNodeExist(kScene); }
};

} // namespace

TEST(KingdomwarLive, isAWholeEvening) {
    for (const Size shape : {kShapes[0], kShapes[1]}) {
        Warrior player(shape);
        const std::string name = "war_evening";
        player.wait(21, 0);
        player.enter(KindomFightPanelView::Join);

        const int gold = player.purse("gl");
        const Point pay = player.host.stage.find("10 Gold")->getWorldBox().centre() - Point{0, 50};
        player.hammer(pay);
        player.rest();
        EXPECT_EQ(gold - player.purse("gl"), 10) << "hasty taps pay once";
        // A second's pause sets these taps apart from the hasty ones, so each of them pays: 10 + 2
        // * 10 = 30.
        for (int i = 0; i < 2; ++i) {
            player.pass(1);
            player.host.stage.tap(pay);
            player.rest();
        }
        EXPECT_EQ(gold - player.purse("gl"), 30);
        const KindomTeamInfoModelData* const war = gameWorld()->getKindomTeamInfoModelData();
        // Which of the three numbers a boost raises is left open, so their sum is checked: three
        // paid boosts make 3.
        EXPECT_TRUE(player.patiently([&] {
            return war->getAttackAddNum() + war->getDefendAddNum() + war->getLianShengAddNum() == 3;
        }));
        player.host.stage.tap(player.host.stage.find(kAttacker));
        EXPECT_TRUE(player.sees("KindomFightView_singlebattleTips1"));
        player.save(name + "_gathers");

        player.host.stage.back(); // he reads a question when his duel begins
        player.wait(21, 2);
        EXPECT_TRUE(player.patiently([&] { return player.host.stage.sees(text("FightView_Result")); }));
        player.save(name + "_duel");
        player.leaveBattle();
        EXPECT_TRUE(player.isThere());
        // The question is still open after the duel. Cancelling keeps him in the war, where
        // confirming would ask to leave it.
        player.press("Common_Cancle");
        EXPECT_TRUE(player.patiently([&] { return war->getDoneSingleBattle() == 1; }));

        const auto watchBattle = [&player] {
            EXPECT_TRUE(
                player.patiently([&] { return player.host.stage.sees(text("MultiFightView_Result")); }));
            player.pass(4); // the curtain opens
        };
        player.wait(21, 15);
        watchBattle();
        player.save(name + "_battle");
        player.press("MultiFightView_Result");
        player.save(name + "_result");
        // The second battle arrives over the open result and has to be watched and closed as well
        // before Back leads out.
        if (shape == kShapes[1]) { // he still reads it when the second one begins
            player.wait(21, 35);
            watchBattle();
            player.press("MultiFightView_Result");
        }
        player.press("FightView_Btn_Back");
        EXPECT_TRUE(player.patiently([&] { return !player.isThere(); })) << "back from his war";
        if (shape != kShapes[0]) continue;

        player.wait(21, 21); // now he has lost, and looks on, as somebody who hasn't signed up
        // With the list empty he is no fighter any more, and his id among the cheers entitles him
        // to the reward collected further down.
        player.server.edit([id = player.number("pi")](Json::Value& document) {
            Json::Value& war = document["realm"]["war"];
            war["listed"] = Json::arrayValue;
            war["cheers"].append(id); // for the victor of the first battle
        });
        // Asks for the war's state again, so that the client learns who lost. The number is below
        // 0 until then and must not be used as a kingdom.
        SFGameSimulator::shared()->sendActionRequest(messages.warKing);
        const KingDetailModelData* const king = gameWorld()->getKingDetailModelData();
        EXPECT_TRUE(player.patiently([&] { return king->getFailKindomId() >= 0; }));
        // The loser of the first battle has no part in the second, which makes him a watcher.
        player.own("playerInfo", "kid", king->getFailKindomId());
        player.enter(KindomFightPanelView::Watch);
        player.press("KindomFight_Cheer");
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.reads("You cheer for"));
        EXPECT_TRUE(player.patiently([&] { return war->getHasCheer() == 1; }));
        player.save(name + "_cheered");

        // He looks at the first one again, as from the chat. Back from there leads to the second one.
        hooks::FightMgr::play(player.server.document()["realm"]["war"]["battles"][0]["report"].asString());
        watchBattle();
        player.press("MultiFightView_Result");
        // Emptied so that the purse then holds the reward alone, reckoned for the 40 that Warrior
        // passes to Traveller.
        player.fill("sl", 0);
        player.press("FightView_Btn_InspireReward");
        EXPECT_TRUE(player.patiently([&] { return player.purse("sl") == kingdomwar::getCheerReward(40); }));
        player.press("FightView_Btn_Back");
        player.rest();
        EXPECT_TRUE(player.isThere());
        player.wait(21, 35);
        player.press("FightView_Btn_Replay"); // whoever looks on hears the result, and may ask for the rest
        watchBattle();
        player.host.stage.back(); // has seen enough of it, but not of the war
        player.pass(1);
        EXPECT_TRUE(player.isThere());
        player.wait(21, 36);
        player.pass(16);
        EXPECT_FALSE(player.isThere());
    }
}
