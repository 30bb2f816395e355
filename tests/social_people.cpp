// Who the others are: their profiles from wherever they are named, the ranking, and what the server says of
// the player's own account.
#include "Classes/models/ModelArena.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelKingCompetition.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/ProfileLink.h"
#include "engine/input/touches.h"
#include "practice/world.h"
#include "rules/Messages.h"
#include "tests/answering.h"
#include "tests/models.h"
#include "tests/players/traveller.h"

#include <algorithm>

using namespace engine;
using practice::Fault;

namespace {

// A lord who looks around, at home at first.
class Visitor : public Traveller {
public:
    explicit Visitor(Size shape = kShapes[0], int level = 30) : Traveller(shape, level) {
        ActiveOption::openCastleView();
        rest();
    }
    bool isAt(const char* scene) { return host.scene() == scenes()->getScene(scene); }
    // Each open profile has one such button, so the number of its captions is the number of
    // profiles: 0 for none, 2 for one lying over another.
    int profiles() {
        return int(std::ranges::count(host.stage.texts(), text("PlayerDetailInfoView_Whisper")));
    }
    void openRanking() {
        ActiveOption::openArenaView();
        rest();
        tapName(text("ArenaView_ViewArmory"));
    }
    void tapName(const std::string& name) { // as nobody should
        rest();
        // The place is looked up once, before the first tap. The later taps hit the same spot even
        // when a profile has opened over the name, which is how a second one could come about.
        hammer(host.stage.find(name)->getWorldBox().centre());
        rest();
    }
    static SFSceneMgr* scenes() { return SFGameSimulator::shared()->getSceneMgr(); }

    ProfileLink link{ProfileLink::Chat};
    const std::string lord = practice::World({}).realm.find(7)->name;
};

} // namespace

// --- profiles

// However fast somebody taps, there is one, and the way back leads to where he was.
TEST(SocialPeople, haveOneProfileOnEveryScreen) {
    for (const Size shape : kShapes) {
        Visitor player(shape);
        Stage& stage = player.host.stage;
        // The first back() may close only the profile, so the name must be in sight again; the
        // second leaves the screen. Whoever calls this again has to open the next screen first,
        // except for the arena, which appears when the ranking over it is closed.
        const auto looksUp = [&](const char* screen, const std::string& name) {
            player.tapName(name);
            EXPECT_EQ(player.profiles(), 1) << screen;
            player.save(std::string("profile_") + screen);
            stage.back();
            player.rest();
            EXPECT_EQ(player.profiles(), 0) << screen;
            EXPECT_TRUE(stage.sees(name)) << screen;
            stage.back();
            player.rest();
        };
        player.openRanking();
        EXPECT_TRUE(player.reads("170" + text("Common_Prestige"))) << "the player's, as in the arena";
        player.save("ranking");
        looksUp("ranking", gameWorld()->getModelRankingList()->getPlayers().at(2).getPlayerName());
        looksUp("arena", gameWorld()->getModelArena()->getEnemies().at(1).getEnemyName());
        if (shape != kShapes[0]) continue;

        constexpr int kDays = 17; // two kings have been crowned
        player.server.jump(kDays * 86400);
        EXPECT_TRUE(
            player.patiently([] { return gameWorld()->getModelGameInfo()->getOpenServerDates() >= kDays; }));
        const ModelKingCompetition* const thrones = gameWorld()->getModelKingCompetition();
        const auto openThrone = [&](std::initializer_list<const char*> way) {
            hooks::QunYingHuiView::switchTOKingFightView();
            for (const char* link : way) player.press(link);
        };
        openThrone({"KingFightView_ViewOfficial"});
        const auto king = [&] {
            return thrones->getModelKingOffcialRankList().getOffcialRankListItem(0).getName();
        };
        EXPECT_TRUE(player.patiently([&] { return !king().empty(); }));
        looksUp("court", king());
        openThrone({});
        looksUp("throne", king());
        openThrone({"KingFightView_ViewOfficial", "KingOffcialView_ViewPreviousKing"});
        EXPECT_TRUE(player.reads("1 / 1"));
        looksUp("history", thrones->getModelKingHistory().getKingListItem(0).getKingName());

        ActiveOption::openWorldView();
        player.tapCity(player.kHome);
        player.tapAt(player.kEnter);
        player.tapFoe();
        looksUp("map", player.foe);
    }
}

TEST(SocialPeople, areWrittenToAndVisited) {
    // Names are added at the end rather than replaced, so a window opened twice by the hammered
    // taps would show as the name twice over and fail the comparison.
    std::string whispered, written; // to whom, one after the other
    const Answering chat(hooks::ChatRoomView::initLayer, [&](const std::string& name) { whispered += name; });
    const Answering mail(hooks::MailViewTab::initMailLayer,
                         [&](const std::string& name) { written += name; });
    Visitor player;
    player.openRanking();
    const std::string best = gameWorld()->getModelRankingList()->getPlayers().at(0).getPlayerName();
    player.tapName(best);
    player.tapName(text("PlayerDetailInfoView_Whisper"));
    EXPECT_EQ(whispered, best);
    EXPECT_FALSE(touches().getUppermostWindow()) << "it makes way with all below it";

    // From the battle view the mail has to lead home; started in the castle, the check for
    // castleScene would hold without any move.
    ActiveOption::openBattleView();
    player.rest();
    player.link.open(player.lord);
    player.press("PlayerDetailInfoView_Mail");
    player.rest();
    EXPECT_EQ(written, player.lord);
    EXPECT_TRUE(player.isAt("castleScene"));

    player.link.open(player.lord);
    player.tap("district");
    EXPECT_TRUE(player.isAt("worldScene"));
    EXPECT_TRUE(player.reads(player.lord)) << "on the page where his castle stands";
    player.save("profile_visit");
    player.link.open(player.lord);
    player.rest();
    player.tap("district"); // is no link here
    EXPECT_EQ(player.profiles(), 1);
    player.tapAt({20, 20});
    EXPECT_EQ(player.profiles(), 0);

    // Zhao is the player's own name, so the whisper is refused, and unlike a whisper to somebody
    // else this leaves the profile open.
    player.link.open("Zhao");
    player.press("PlayerDetailInfoView_Whisper");
    EXPECT_TRUE(player.sees("PlayerDetailInfoView_CanNotWhisperSelf"));
    EXPECT_EQ(player.profiles(), 1);
}

TEST(SocialPeople, comeInTimeOrNotAtAll) {
    Visitor player;
    const auto asksInVain = [&] {
        player.server.fail(messages.lookUpPlayer, Fault::Hanging);
        player.link.open(player.lord);
    };
    const auto isGivenUp = [&] {
        return player.patiently([&] { return player.complaint() == "LoadingMgr_ObtainDataFail"; });
    };
    const auto answerComes = [&] {
        // The reply goes straight to the client, past the server, which is left hanging. One step
        // gives the profile its chance to open, and the number of profiles tells whether the late
        // reply was still taken.
        receiveArguments(messages.lookUpPlayer, R"([0, {"nn": "Late"}])");
        player.host.stage.step();
        return player.profiles();
    };
    asksInVain();
    EXPECT_TRUE(isGivenUp());
    EXPECT_EQ(answerComes(), 0) << "nobody waits for it any more";
    player.pass(5); // those words are gone

    asksInVain();
    // The payment's window arrives while the lookup is still waiting. From then on the reply opens
    // no profile, and the wait still ends in the complaint that the data could not be had.
    player.server.push(messages.paid, json::parse(R"([1, "A-1"])"));
    EXPECT_TRUE(player.reads("A-1"));
    EXPECT_EQ(answerComes(), 0) << "over what has come in between";
    EXPECT_TRUE(isGivenUp());
    player.press("NoticeReceiveview_CopyOrder");

    player.server.fail(messages.lookUpPlayer, Fault::None);
    player.link.open("Nobody at all");
    EXPECT_TRUE(player.sees("Common_CanNotFoundPlayer"));
    player.link.open(player.lord);
    player.rest();
    EXPECT_EQ(player.profiles(), 1);
}

namespace {

// A hundred days, so that a moment 90 days back still lies after zero: 8,640,000 - 7,776,000 =
// 864,000.
constexpr int kNow = 100 * 86400;

// The hour has to be known before the profile opens, as how long ago somebody was seen depends on
// it. The default viewer is at level 9, one short of what writing a mail asks for.
void meet(const std::string& record, const char* viewer = R"({"nn": "Zhao", "lv": 9, "cid": 102})") {
    gameWorld()->getModelPlayerInfo();
    gameWorld()->getModelGameInfo();
    receiveArguments(messages.player, std::string("[") + viewer + "]");
    receiveArguments(messages.hour, formatString(R"([{"ost": 0, "lst": %d, "sst": %d}])", kNow, kNow));
    hooks::PlayerDetailInfoView::open(json::parse(record), ProfileLink::Chat);
    LoadingMgr::shared()->reset(); // no server answers here
}

} // namespace

TEST(SocialPeople, areDescribedAsTheServerKnowsThem) {
    Stage::missing = "general_-1.webp";
    // "lt" is a moment, not a span: half an hour ago is kNow - 1800, and a negative number puts it
    // into the future.
    const auto seen = [](int ago) { return formatString(R"({"lt": %d})", kNow - ago); };
    constexpr int kHour = 3600, kDay = 24 * kHour;
    const std::string longAgo = text("PlayerDetailInfoView_Days90ago"),
                      justNow = text("PlayerDetailInfoView_WithinOneHour"), none = text("Common_Null");
    // Half an hour ahead still counts as just now, but two hours ahead falls to the longest span.
    // Days are rounded down, so 25 hours give 1 day, and exactly 90 days belong to the longest
    // span already. An "lt" of -1 is no moment but means that he is online.
    const struct {
        std::string record, line;
    } kCases[] = {
        {R"({"lt": -1})", text("PlayerDetailInfoView_NowOnline")},
        {seen(kHour / 2), justNow},
        {seen(-kHour / 2), justNow},
        {seen(-2 * kHour), longAgo},
        {seen(23 * kHour), text("RecordCell_HourAgo", 23)},
        {seen(25 * kHour), text("RecordCell_DaysAgo", 1)},
        {seen(90 * kDay), longAgo},
        {R"({"rk": 17, "ln": "Cranes"})", "17"},
        {R"({"rk": -1, "ln": "Cranes"})", none},
        {R"({"rk": 17, "ln": ""})", none},
        {R"({"olv": 51, "rk": 17, "kid": 5, "cid": 999, "hi": -1, "gs": -5})", "17"}, // of nowhere
    };
    Host host;
    for (const auto& [record, line] : kCases) {
        meet(record);
        host.stage.step();
        EXPECT_TRUE(host.stage.sees(line)) << record;
    }
    host.stage.tap(text("PlayerDetailInfoView_Mail"));
    host.stage.step();
    EXPECT_TRUE(host.stage.sees(text("PlayerDetailInfoView_SendEmailLimit10")));
}

// What strangers call themselves stays where it belongs.
TEST(SocialPeople, stayInsideTheirFrames) {
    std::string wide, marks = "a";
    // 60 letters W make a name that is very wide; 120 combining marks on a single "a" make one
    // with hardly any width but many code points. The others turn the direction of writing, break
    // the line, or look like printf formats and have to come out as they are.
    for (int i = 0; i < 60; ++i) wide += "W", marks += "\u0301\u0489";
    const std::string names[] = {wide, marks, "\u202e\u0645\u0644\u0643 \u0627\u0644\u0634\u0645\u0627\u0644",
                                 "Two\nlines", "%s%n"};
    for (const Size shape : kShapes) {
        Host host(shape);
        Json::Value ranking;
        for (const std::string& name : names) {
            Json::Value lord = json::parse(R"({"lv": 150, "kid": 0, "cid": 102, "lt": -1})");
            lord["nn"] = name;
            // The "!" keeps the second name apart from the first, so each label can be found by
            // its own text and measured.
            lord["ln"] = name + "!";
            meet(json::write(lord));
            host.look("profile_guest");
            const Rect card =
                host.stage.find(text("PlayerDetailInfoView_KhaoName"))->getParent()->getWorldBox();
            for (const char* end : {"", "!"}) {
                const Rect box = host.stage.find(json::line(name + end))->getWorldBox();
                EXPECT_TRUE(box.left() > card.left() && box.right() < card.right()) << name;
            }

            // append() stores a copy and returns a reference to it, so the extra fields go into
            // the ranking and "lord" stays as it was. The size is taken after the append, which
            // numbers the rows 1 to 5.
            Json::Value& row = ranking["hrl"].append(lord);
            row["en"] = name;
            row["er"] = row["pid"] = ranking["hrl"].size();
            row["el"] = 150;
        }
        host.stage.back();
        host.scene()->addChild(screens::create("RankListView"));
        LoadingMgr::shared()->reset();
        host.stage.step();
        Json::Value reply;
        reply.append(ranking);
        receiveArguments(messages.arenaRanks, json::write(reply));
        host.look("ranking_guests");
    }
}

// --- the account

namespace {

class Ear : public Object {
public:
    Ear() { notify_.addObserver(LocalMessage::PaymentCredited, this, &Ear::hear); }
    int heard = 0;

private:
    void hear() { ++heard; }
    ViewNotify notify_;
};

} // namespace

TEST(SocialPeople, hearHowTheirPaymentsEnd) {
    Visitor player;
    Stage& stage = player.host.stage;
    const auto pays = [&](const char* result) { player.server.push(messages.paid, json::parse(result)); };
    Ear shop;
    pays(R"([0, "A-0", 0, 0, 0])");
    // The announcement shows that the message has been dealt with. Checked before that, the
    // absence of a window would prove nothing.
    EXPECT_TRUE(player.patiently([&] { return shop.heard == 1; }));
    EXPECT_FALSE(stage.sees("A-0")) << "nothing was paid";
    pays(R"([0, "A-0", 75, 0, 0])");
    EXPECT_TRUE(player.reads(text("NoticeReceiveview_Free", "75")));
    pays(R"([0, "A-1", 60, 0, 0.99])");
    EXPECT_TRUE(player.reads(text("NoticeReceiveview_RechargeSuccess", "0.99", "60", "", "A-1")));
    player.save("payment_credited");
    // With A-1 these are 50 payments: 50 times 60 is 3,000 and 50 times 0.99 is 49.50. The free 75
    // are left out of the sums, and the order shown is the last one.
    for (int i = 2; i <= 50; ++i) pays(R"([0, "A-50", 60, 0, 0.99])");
    EXPECT_TRUE(player.reads(text("NoticeReceiveview_RechargeSuccesses", 50, "49.50", "3,000", "", "A-50")));
    player.save("payments_credited");
    player.press("Common_Comfirm");
    EXPECT_FALSE(stage.sees(text("Common_Comfirm"))) << "all at once";
    // One for the payment of nothing, one for the free one and 50 for the paid ones; unlike the
    // windows, the announcements are not gathered into one.
    EXPECT_EQ(shop.heard, 52);

    pays(R"([1, "B-1", 0, 0, 0])");
    EXPECT_TRUE(player.reads(text("NoticeReceiveview_RechargeFailTip2", "B-1")));
    pays(R"([1, "B-2", 0, 0, 0, "The bank is closed."])");
    EXPECT_TRUE(player.reads(text("NoticeReceiveview_RechargeFailTip1", "The bank is closed.", "B-2")));
    player.save("payment_failed");
    // Failures are not gathered: each keeps its window, and the later one lies on top, so B-2 is
    // asked about first and B-1 comes to light after it.
    for (const char* order : {"B-2", "B-1"}) { // each asks about its own
        player.press("NoticeReceiveview_ContactCustomerService");
        EXPECT_TRUE(player.reads(text("NoticeReceiveview__RechargeFailTip3", order)));
        if (order == std::string("B-2")) player.save("payment_question");
        stage.back();
        player.rest();
    }
    EXPECT_FALSE(stage.sees(text("NoticeReceiveview_ContactCustomerService")));
}

TEST(SocialPeople, hearWhatBecomesOfTheirAccount) {
    Visitor player;
    const auto hears = [&](const char* notice) {
        player.server.push(messages.operatorsNews, json::parse(notice));
    };
    hears("[2]");
    hears("[0, false]");
    EXPECT_TRUE(player.sees("NoticeReceiveview_Gap"));
    player.press("Common_Comfirm");
    hears("[0, true]");
    EXPECT_TRUE(player.sees("NoticeReceiveview_IsDischargedGag"));
    player.press("Common_Comfirm");

    hears("[1]");
    EXPECT_TRUE(player.sees("NoticeReceiveview_ForceOffline"));
    // The connection may break only after the notice has been seen, for the notice has to come
    // from the server. Five seconds then give a complaint time to show up.
    player.server.fail("game", Fault::Stopped);
    player.pass(5);
    player.save("account_taken");
    EXPECT_EQ(player.complaint(), "") << "a broken connection is no news any more";
}
