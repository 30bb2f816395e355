// The contest for the throne, played by taps: a prince who becomes king and chooses his court, and somebody
// who bets on him.
#include "Classes/campaign/KingFightView.h"
#include "Classes/campaign/KingResult.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelKingCompetition.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/SFTableView.h"
#include "practice/world.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/traveller.h"

using namespace engine;

namespace {

// A Traveller moved twelve days on, who opens the throne page himself. The three tests that use
// him go by the server's clock, so each of them waits for an hour of the day before it looks or
// taps.
class Candidate : public Traveller {
public:
    // At the default level of 60, with his sciences raised, he wins the duels of the first test.
    // The second test passes 30, and there he loses.
    explicit Candidate(Size shape = kShapes[0], int level = 60) : Traveller(shape, level) {
        server.jump(12 * 86400); // the server is old enough, and it is spring
        rest();
    }
    // The page stands as the second tab behind an empty layer, as tabs count from 0 and
    // setSelect(1) picks it. Each call builds a new window, so a test that opens the page twice
    // has to close the first one with back().
    void open() {
        SFTableView* const tabs = SFTableView::tableView(kWindowWidth, kWindowHeight);
        tabs->addTab("QunYingHuiView_Majestic", Layer::create());
        tabs->addTab("KingFightView_Throne", screens::create("KingMainView"));
        tabs->setSelect(1);
        SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->addChild(tabs, 120);
        tabs->becomeWindow();
        rest();
    }
    // Reads the model and not the screen, so a test can wait until the names have arrived. An
    // empty string means that no name is known for this office.
    std::string court(size_t office) const { // who holds it
        return gameWorld()
            ->getModelKingCompetition()
            ->getModelKingOffcialRankList()
            .getOffcialRankListItem(office)
            .getName();
    }
};

} // namespace

TEST(CampaignThrone, isWonByAPrinceWhoChoosesHisCourt) {
    Candidate player;
    // Each level in the player's "scl" becomes 900 in the server's own document. The test needs
    // him to win both the seat and the duel for the crown.
    player.server.edit([](Json::Value& document) { // the kingdom's best contend, and he is better
        for (Json::Value& level : (*document["players"].begin())["science"]["scl"]) level = 900;
    });
    // The seats are contested from 14:00, the hour that the page names for the next contest in the
    // evening test.
    player.wait(14, 5);
    player.open();
    // Lets one kind of request hang while the order is carried out, and waits until the page
    // complains that no data came. The fault has to be set before the order and lifted before
    // anything is tried again. The pause at the end keeps the old complaint from being taken for a
    // new one.
    const auto unanswered = [&](RequestId request, const std::function<void()>& order) {
        player.server.fail(request, practice::Fault::Hanging);
        order();
        EXPECT_TRUE(player.patiently([&] { return player.complaint() == "LoadingMgr_ObtainDataFail"; }))
            << request;
        player.server.fail(request, practice::Fault::None);
        player.pass(5); // these words are gone
    };
    unanswered(messages.challengePrince, [&] { player.press("KingFightView_ClickRivalryLeftCrownPrince"); });
    // The same tap again, now with an answer. It shows that the lost request has neither locked
    // the button nor taken the seat.
    player.press("KingFightView_ClickRivalryLeftCrownPrince");
    EXPECT_TRUE(player.reads(text("KingFightView_AutoUpper", text("KingFightView_LeftCrownPrince"))));
    EXPECT_TRUE(player.reads("Zhao"));
    // He holds the left seat now, so the right one is refused to him.
    player.press("KingFightView_ClickRivalryRightCrownPrince");
    EXPECT_TRUE(player.sees("KingFightView_NoFurtherWar"));

    player.wait(21, 1); // the page hears of it by itself
    EXPECT_TRUE(player.sees("KingFightView_CrownedKingAvailAward"));
    // From 21:00 the two princes are settled, but the crown is not. The button is there already
    // and only tells him to wait.
    player.press("KingFightView_ReceiveAwards");
    EXPECT_TRUE(player.sees("KingFightView_WaitDecideKing"));
    // The order here is no tap: the clock reaching 21:30 makes the page ask for the duel. While
    // the answer is missing it says that it is fetching the report.
    unanswered(messages.throneDuel, [&] {
        player.wait(21, 30);
        EXPECT_TRUE(player.sees("KingFightView_GettingBattlefieldReport"));
        player.save("throne_duel");
    });
    // Nothing was tapped since the fault was lifted, so the page has asked again by itself.
    EXPECT_TRUE(player.sees("KingFightView_AfterFightingBegan")) << "he sees how it stands";
    EXPECT_TRUE(player.reads("1  :  0"));
    player.wait(21, 35);
    player.leaveBattle();
    EXPECT_TRUE(player.reads(text("KingFightView_SuccessfulCoronationAsKing", 80000)));
    player.save("throne_king");
    // Read before the prize is taken, so that the difference at the end is the prize alone.
    const int silver = player.number("sl");
    player.rest();
    // The button's place is worked out once, before the first tap, so it stays the same even if
    // the button goes away meanwhile. However often it is hit, his silver may grow by 80,000 only
    // once.
    player.hammer(player.host.stage.find(text("KingFightView_ReceiveAwards"))->getWorldBox().centre());
    EXPECT_TRUE(player.sees("KingOffcialView_King_Wei"));
    EXPECT_TRUE(player.reads("Zhao"));
    EXPECT_EQ(player.number("sl"), silver + 80000);

    EXPECT_TRUE(player.sees("KingOffcialView_Vacant"));
    std::string subject, stranger;
    practice::World world({});
    // One lord of his own kingdom, which is 0, and one of another. The conditional picks the
    // string that is written to, and each lord overwrites the one before, so the last of either
    // sort remains.
    for (const practice::Lord& lord : world.realm.lords()) (lord.kingdom ? stranger : subject) = lord.name;
    // Confirms three times: with an empty field, which is refused, then with the name, and once
    // more for the question that follows. It does not check the outcome, since that depends on
    // whose name was given.
    const auto appoint = [&](const std::string& name) {
        const std::string office = text("KingOffcialView_OffcialName3");
        player.pass(5); // earlier words are gone
        player.tap(office);
        EXPECT_TRUE(player.reads(text("KingOffcialView_PleaseInputXXXName", office)));
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.sees("KingOffcialView_PleaseInputPlayerName"));
        player.write({480, 300}, name);
        player.press("Common_Comfirm");
        player.save("throne_appoint");
        player.press("Common_Comfirm");
    };
    // The stranger comes first, for the same office. That the subject gets it afterwards shows
    // that the refusal has left it free.
    appoint(stranger);
    EXPECT_TRUE(player.sees("ModelKingCompetition_PlayerNotTheir"));
    appoint(subject);
    EXPECT_TRUE(player.sees("ModelKingCompetition_SetSuccess"));
    EXPECT_TRUE(player.reads(subject));
    player.pass(5);
    // Another office than before, as the third is filled now. The list and its first row are
    // tapped by their places, because the test does not know which name stands there.
    player.tap(text("KingOffcialView_OffcialName4")); // nobody knows all names by heart
    player.rest();
    player.tapAt({480, 360});
    player.pass(0.5f);
    player.save("throne_lords");
    player.tapAt({480, 280}); // the first of them
    player.press("Common_Comfirm");
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("ModelKingCompetition_SetSuccess"));
    player.pass(5);
    player.save("throne_court");
}

TEST(CampaignThrone, isFoughtForAndBetOn) {
    Candidate player(kShapes[0], 30);
    player.fill("gl", 15);
    player.wait(20, 40);
    player.open();
    player.press("KingFightView_ClickRivalryRightCrownPrince");
    EXPECT_TRUE(player.reads("A duel with ")) << "nobody meets such a lord by mistake";
    player.pass(3);
    player.save("throne_rival");
    // The seats change places on the server while the page still shows the lord who sat on the
    // right. The duel must then be refused, or he would fight somebody whose army he has not seen.
    player.server.edit([](Json::Value& document) {
        Json::Value& seats = document["realm"]["thrones"]["0"]["seats"];
        seats[0].swap(seats[1]);
    });
    player.press("ArenaView_Duel");
    EXPECT_TRUE(player.sees("KingFightView_SeatTaken")) << "he has seen another one's army";
    // Asking again shows the lord who sits there now, so this duel is accepted.
    player.press("KingFightView_ClickRivalryRightCrownPrince");
    player.press("ArenaView_Duel");
    player.leaveBattle();
    player.host.stage.back(); // what would help him next time
    EXPECT_TRUE(player.sees("KingFightView_AwayFromNextElection"));
    player.save("throne_beaten");
    // After a defeat he may still look at the other prince. Only the duel itself is refused while
    // his rest lasts.
    player.press("KingFightView_ClickRivalryLeftCrownPrince");
    player.press("ArenaView_Duel");
    EXPECT_TRUE(player.sees("KingFightView_CoolingTimeNotOver"));

    player.wait(21, 1);
    EXPECT_TRUE(player.sees("KingFightView_ThroneQuiz"));
    // Betting is open from 21:00 until the duel at 21:30. This picks the stake, and the silver is
    // taken only once he is sure.
    player.tap("40,000 silver");
    player.pass(5);
    player.save("throne_bets");
    const int silver = player.number("sl");
    player.server.fail(messages.betOnPrince, practice::Fault::Hanging);
    player.press("KingFightView_Sure");
    EXPECT_TRUE(player.patiently([&] { return player.complaint() == "LoadingMgr_ObtainDataFail"; }));
    player.server.fail(messages.betOnPrince, practice::Fault::None);
    player.pass(5);
    // Three taps without a pause between them. The checks below want one stake gone, not three,
    // and no complaint, and the request that hung before must not have cost anything either.
    for (int i = 0; i < 3; ++i) player.host.stage.tap(text("KingFightView_Sure")); // in a hurry
    EXPECT_TRUE(player.sees("KingFightView_AwardMustBeElectedKing"));
    EXPECT_EQ(player.complaint(), "");
    EXPECT_EQ(player.number("sl"), silver - 40000);

    // With the second seat empty there is nobody to fight the prince he has bet on, so his guess
    // is sure to be right.
    player.server.edit([](Json::Value& document) { // his rival has gone home
        document["realm"]["thrones"]["0"]["seats"][1] = Json::nullValue;
    });
    player.wait(21, 30);
    EXPECT_TRUE(player.reads(text("KingFightView_GuessCorrect", 160000)));
    player.save("throne_right");
    player.press("KingFightView_ReceiveAwards");
    EXPECT_TRUE(player.sees("KingOffcialView_King_Wei"));
    // Counted from before the bet: 40,000 went as the stake and 160,000 came back, which leaves
    // 120,000 more.
    EXPECT_EQ(player.number("sl"), silver + 120000);
}

TEST(CampaignThrone, showsTheCourtInTheEveningAndItsHistory) {
    for (const Size shape : kShapes) {
        Candidate player(shape);
        // The last minute in which the page opens on the result. From 21:50 on it opens on the
        // court, as the second half of this loop shows.
        player.wait(21, 49);
        player.open();
        EXPECT_TRUE(player.sees("KingFightView_ViewOfficial"));
        EXPECT_TRUE(player.reads(text("KingFightView_NextInDays", 4, "14:00")));
        player.save("throne_over");
        player.host.stage.back();
        player.wait(21, 50);
        player.open();
        EXPECT_TRUE(player.sees("KingOffcialView_King_Wei"));
        // The title can be on the page before the names are. This waits for the king's name in the
        // model, so that the picture shows a filled court.
        EXPECT_TRUE(player.patiently([&] { return !player.court(0).empty(); }));
        player.save("throne_lords_court");
        player.press("KingOffcialView_King_Wei");
        EXPECT_TRUE(player.sees("KingOffcialView_OnlyKingAppoint"));
        EXPECT_TRUE(player.sees("PlayerDetailInfoView_Whisper")) << "his profile";
        player.host.stage.back();

        player.press("KingOffcialView_ViewPreviousKing");
        // The realm has had one king, so there is a single page and the next one is refused.
        EXPECT_TRUE(player.reads("1 / 1"));
        player.press("KingHistoryView_NextPage");
        EXPECT_TRUE(player.sees("KingHistoryView_LastPage"));
        player.pass(5);
        player.save("throne_history");
        player.press("KingHistoryView_BtnBack");
        // Leaving the history leads to the result and not to the court, even though the court was
        // on view before.
        EXPECT_TRUE(player.sees("KingFightView_ViewOfficial"));
        SFGameSimulator::sendLocal(LocalMessage::ShowCourt);
        EXPECT_TRUE(player.sees("KingOffcialView_King_Wei"));
        player.host.stage.back();
        EXPECT_TRUE(player.sees("KingFightView_ViewOfficial")) << "one page back";
        player.rest();
        player.host.stage.back();
        EXPECT_FALSE(player.host.stage.sees(text("KingFightView_ViewOfficial")));
    }
}

TEST(CampaignThrone, tellsWhatItMeansForThePlayer) {
    Host host;
    // The case from which the others are made: the day after a contest that Pi has won from the
    // right seat. Zhao was no prince in it and has not bet.
    const KingContest contest{.me = "Zhao",
                              .left = "Cao",
                              .right = "Pi",
                              .king = "Pi",
                              .now = {.season = calendar::Summer, .hour = 12},
                              .days = 13};
    // Changes a copy, so no case sees what another has altered.
    const auto with = [&](auto change) {
        KingContest changed = contest;
        change(changed);
        return changed;
    };
    using C = KingContest&;
    // In betOn, 1 is the left prince and 2 the right one. A case that sets now anew also gives up
    // the summer of the base case. In the last case all names are empty, so the player's equals
    // the king's, and he must still not be taken for the king.
    const struct {
        const char* what;
        KingContest contest;
        std::string first, last; // lines, by their texts
        // Rows that leave these out expect no button at all. One who has bet, or who is a prince,
        // has a button with nothing to claim yet.
        bool hasButton = false, canClaim = false;
    } cases[] = {
        {"only looked on", contest, "", ""},
        {"only looks on", with([](C c) { c.stage = 2; }), "", ""},
        {"too late to bet", with([](C c) { c.stage = 3; }), "KingFightView_TimePassedContinue", ""},
        {"has bet", with([](C c) { c.stage = 2, c.betOn = 1; }), "Cao",
         "KingFightView_AwardMustBeElectedKing", true},
        {"is a prince", with([](C c) { c.stage = 4, c.left = "Zhao"; }),
         "KingFightView_CrownedKingAvailAward", "", true},
        {"was right", with([](C c) { c.betOn = 2, c.odds = 2; }), "Pi", "160,000", true, true},
        {"was right for less", with([](C c) { c.betOn = 2; }), "Pi", "40,000", true, true},
        {"was wrong days ago", with([](C c) { c.betOn = 1; }), "", ""},
        {"was wrong today", with([](C c) { c.betOn = 1, c.now = {.hour = 22}; }), "Cao",
         "KingFightView_GuessError"},
        {"has his prize", with([](C c) { c.betOn = 2, c.isPaid = true; }), "", ""},
        {"has it since today", with([](C c) { c.betOn = 2, c.isPaid = true, c.now = {.hour = 14}; }), "Pi",
         "40,000", true, true},
        {"is king", with([](C c) { c.me = "Pi"; }), "80,000", "", true, true},
        {"is king of an old realm", with([](C c) { c.me = "Pi", c.days = 16; }), "200,000", "", true, true},
        {"lost the duel", with([](C c) { c.me = "Cao"; }), "20,000", "", true, true},
        {"nobody is there yet", with([](C c) { c.me = c.left = c.right = c.king = ""; }), "", ""},
    };
    // Words that begin with "King" are keys and are looked up first, others such as "160,000" are
    // searched for as they stand. Empty words demand an empty line, not just any line.
    const auto holds = [](const std::string& line, const std::string& words) {
        return words.empty() ? line.empty()
                             : line.find(words.starts_with("King") ? text(words) : words) != line.npos;
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const KingResult result = getKingResult(c.contest);
        EXPECT_TRUE(holds(result.lines[0], c.first)) << result.lines[0];
        EXPECT_TRUE(holds(result.lines[2], c.last)) << result.lines[2];
        EXPECT_EQ(result.hasButton, c.hasButton);
        EXPECT_EQ(result.canClaim, c.canClaim);
    }
}

TEST(CampaignThrone, reckonsWhatARestCostsAndWhoLeads) {
    Host host;
    // Ends the rest the given number of seconds from now and asks for the price. The time is read
    // anew for each call, so time that passes between them does not matter.
    const auto price = [](int seconds) {
        receiveArguments(messages.throneChanged,
                         formatString(R"([{"cft": %d}])",
                                      gameWorld()->getModelGameInfo()->getCurrentServerTime() + seconds));
        return KingFightView::getRequiredGoldForClearChallengeFinishTime();
    };
    // Its result is dropped: the call is there to have the model in place before the first message
    // comes.
    gameWorld()->getModelKingCompetition();
    // A begun minute costs one gold, and nothing is cheaper than that: 90 seconds make 2, 630 make
    // 11, and a rest that is already over still makes 1. Of 3630 seconds only the 30 beyond the
    // hour count.
    EXPECT_EQ(price(-5), 1);
    EXPECT_EQ(price(50), 1);
    EXPECT_EQ(price(90), 2);
    EXPECT_EQ(price(630), 11);
    EXPECT_EQ(price(3630), 1) << "whole hours are free";

    receiveArguments(messages.throne,
                     R"([{"p1": {"na": "Cao"}, "p2": {"na": "Pi"}, "dbr": ["p1", "p3", "p4"], "rs": [
        {"bri": "p1", "atkn": "Pi"}, {"bri": "p2", "atkn": "Pi"}, {"bri": "p3", "atkn": "Cao"}, {"bri": "p4", "atkn": "Pi"}]}])");
    EXPECT_EQ(KingFightView::getScoreRate(), "1  :  1") << "of the last three victories";
}

TEST(CampaignThrone, forgetsWhoHasSatThere) {
    Host host;
    // Taken once and read after both messages, so the model has to change this same object and not
    // put a new one in its place.
    const ModelPlayer& prince = gameWorld()->getModelKingCompetition()->getprince1();
    receiveArguments(messages.throne, R"([{"p1": {"na": "Cao", "id": 7, "vi": 3}}])");
    EXPECT_EQ(prince.getVictories(), 3);
    // This message names neither "id" nor "vi". Both must fall back to -1, or Pi would appear with
    // the 7 and the 3 of Cao.
    receiveArguments(messages.throne, R"([{"p1": {"na": "Pi"}}])");
    EXPECT_EQ(prince.getVictories(), -1) << "nobody has reckoned how he would fare against this one";
    EXPECT_EQ(prince.getPlayerId(), -1);
}
