// The lottery, played by its lever: draws, wins, bought draws, and answers that come late or never.
#include "Classes/models/ModelCJ.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/shop/ChoujiangAction.h"
#include "Classes/ui/Named.h"
#include "engine/input/touches.h"
#include "rules/LotteryRules.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/player.h"
#include "tests/steps.h"
#include "tests/strip.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Taken from the rules, so the waits below follow when the spin is made longer or shorter. Tests
// add a second or two to it where something has to happen after the reels have come to rest.
constexpr float kSpin = lottery::kLongestSpin;
constexpr int kButton = 29, kSlider = 15; // in the castle, and in the question

// Looks the lever up anew at each pull, so no pointer outlives a window that was closed. The
// assertion leaves this helper alone: if there is no lever, the failure is noted and the calling
// test goes on. The global function needs its "::" because this one hides it.
void pull(Stage& stage) {
    const Node* const lever = ui::named("lever");
    ASSERT_TRUE(lever);
    ::pull(stage, lever);
}

// Drags from just inside the left edge to the given part of the width. With ten on offer, part 0
// buys one draw, 0.12 two and 1 all ten. The question must be open already, since the slider is
// used without a check.
void chooseHowMany(Stage& stage, float part) { // of what the slider offers
    const Rect slider = stage.find(kSlider)->getWorldBox();
    stage.drag({slider.left() + 4, slider.centre().y},
               {slider.left() + part * slider.size.width, slider.centre().y});
}

// The lever stands for the whole window: the lookup gives null once it is gone.
bool isOpen() {
    return ui::named("lever") != nullptr;
}

// A player of level 21 at the machine.
class Gambler : public Player {
public:
    // The castle's level is set in the server's record and reaches the client some time later, so
    // the button is waited for before it is tapped. Waiting for one draw then ensures that the
    // window has its answer; each test starts from that single free draw and adds what it needs.
    explicit Gambler(int gold, Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
        own("castle", "bl", json::parse(R"([{"rid": 0, "lv": 21}, {"rid": 2, "lv": 1}])"));
        fill("gl", gold);
        EXPECT_TRUE(patiently([this] { return host.stage.find(kButton); })); // he has reached the level
        host.stage.tap(host.stage.find(kButton));
        EXPECT_TRUE(has(1));
    }

    // Asks the client's model, and keeps asking until the number is there. The parameter is
    // captured by value for the repeated calls.
    bool has(int draws) {
        return patiently([=] { return gameWorld()->getModelCJ()->getcj_time() == draws; });
    }
    // Compares what the client believes with what the server has recorded, one good after the
    // other. Call it when no answer is under way, or the two may differ for a moment.
    void expectTheServersPurse() {
        const Json::Value known = gameWorld()->getModelPlayerInfo()->getModelData();
        for (const char* const good : {"gl", "sl", "jg", "ww", "jl"})
            EXPECT_EQ(known[good], purse(good)) << good;
    }
};

// The window alone: the test is the server.
struct Machine {
    explicit Machine(int draws = 5, int forSale = 10, Size shape = kShapes[0]) : host(shape) {
        for (const ReplyId known : {messages.hour, messages.gear})
            receiveArguments(known, "[{}]"); // else they are asked for again
        // Called for their effect, not their result. The two models are what gold() and draws()
        // read later, so they are fetched before the first answer that concerns them is handed in.
        gameWorld()->getModelPlayerInfo();
        gameWorld()->getModelCJ();
        receiveArguments(messages.player, R"([{"pi": 7, "lv": 21, "gl": 100, "sl": 1000, "jl": 5}])");
        ActiveOption::openOver("ChouJiangView");
        host.stage.step();
        // First the draws that are left, then how many can still be bought today. The window has
        // been opened and given a frame by now, so the numbers reach it as an answer would.
        receiveArguments(messages.lottery, formatString("[%d, %d]", draws, forSale));
        // Made after the opening, so that what the window asks for by itself is not on the list
        // and the first entry a test reads is of its own doing.
        requests = std::make_unique<Requests>(host);
        LoadingMgr::shared()->reset(); // nobody answers the login
    }
    int gold() const { return gameWorld()->getModelPlayerInfo()->getGold(); }
    int draws() const { return gameWorld()->getModelCJ()->getcj_time(); }
    // Goes in tenths of a second, so that animations and timers run through their stages instead
    // of leaping to the end. The 10.2 seconds some tests pass are just more than the client waits
    // for an answer.
    void pass(float seconds) {
        for (float time = 0; time < seconds; time += 0.1f) host.stage.frame(0.1f);
    }
    // The extra frame lets the window act on the answer before the test looks at it.
    void say(ReplyId id, const std::string& arguments) {
        receiveArguments(id, arguments);
        host.stage.step();
    }

    // Stands before the requests on purpose: members are destroyed from the last to the first, so
    // the requests go while the host they were given still exists.
    Host host;
    std::unique_ptr<Requests> requests;
};

} // namespace

TEST(Lottery, isPlayedUntilNoDrawIsLeft) {
    Gambler player(25, kShapes[2]);
    pull(player.host.stage);
    EXPECT_TRUE(player.has(0));
    pull(player.host.stage); // has to wait
    // Going back must do nothing while the reels turn. The check that the window is open follows
    // after the spin.
    player.host.stage.back();
    player.save("shop_lottery_spin");
    player.pass(kSpin);
    player.save("shop_lottery_stopped");
    EXPECT_TRUE(isOpen());
    player.expectTheServersPurse();
    pull(player.host.stage);
    EXPECT_TRUE(player.sees("ChouJiangView_Tips_Notime"));

    // Two more for his gold, and no third.
    const int gold = player.purse("gl");
    player.tapNamed("more draws");
    chooseHowMany(player.host.stage, 0.12f);
    player.save("shop_lottery_question");
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.has(2));
    EXPECT_EQ(player.purse("gl"), gold - 20);
    // One less than a draw costs: the two above took 20, which makes 10 each. The purchase has to
    // be refused and the two draws have to stay.
    player.fill("gl", 9);
    player.tapNamed("more draws");
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("ChouJiangView_Tips_Nogold"));
    EXPECT_TRUE(player.has(2));
    EXPECT_TRUE(player.sees("RechargeView_BindingLater")); // gold is sold to registered players only
    player.save("shop_lottery_no_gold");
}

// Three quick pulls are one, and the connection may break before the reels have stopped.
TEST(Lottery, bearsImpatience) {
    Gambler player(30);
    // Two paid draws on top of the free one make three.
    player.own("lottery", "paid", 2);
    EXPECT_TRUE(player.has(3));
    for (int i = 0; i < 3; ++i) pull(player.host.stage);
    EXPECT_TRUE(player.has(2)); // the reels turn from now on
    player.pass(kSpin + 2);
    // Looked at again after the spin: a pull that had merely been put off would have brought the
    // number down to 1 by now.
    EXPECT_TRUE(player.has(2));
    player.expectTheServersPurse();

    pull(player.host.stage);
    EXPECT_TRUE(player.has(1));
    // The draw is already counted when the connection breaks, so its outcome is settled on the
    // server though the reels still turn. After the new login the purse must agree with it.
    player.server.fail("game", practice::Fault::Stopped);
    EXPECT_TRUE(player.patiently([&] { return !player.complaint().empty(); }));
    player.save("shop_lottery_cut_off");
    // Has to come before the restart, or the login would meet a server that is still stopped.
    player.server.fail("game", practice::Fault::None);
    player.start();
    player.logsIn();
    player.tapAt(kAnywhere);
    player.arrive();
    player.expectTheServersPurse();
}

// Back to the castle, with its music.
TEST(Lottery, leavesNothingBehind) {
    Gambler player(0);
    // Makes sure that the window has changed the music; otherwise the last check would prove
    // nothing.
    EXPECT_EQ(AudioManager::shared()->getMusic(), sound::kLotteryMusic);
    player.tapNamed("close");
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(AudioManager::shared()->getMusic(), sound::kCity);
}

// A quarter of a second for a picture, and the bounce. Pictures that it doesn't have count as the first.
TEST(Lottery, stopsItsReelsInTime) {
    // From 7 to 8 is one picture more, 4.6 + 0.25 = 4.85, and the first comes after the eighth, at
    // 5.1. A further round is eight pictures or 2 seconds: ending on the first takes 5.1 with two
    // rounds and 7.1 with three.
    constexpr struct {
        int end, rounds, shown;
        float seconds;
    } kCases[] = {{7, 2, 7, 4.6f}, {8, 2, 8, 4.85f}, {6, 4, 6, 8.35f},
                  {0, 2, 1, 5.1f}, {9, 2, 1, 5.1f},  {-5, 3, 1, 7.1f}};
    for (const auto& [end, rounds, shown, seconds] : kCases) {
        Host host;
        int stopped = 0;
        struct Owner : Object {
            int& count;
            explicit Owner(int& count) : count(count) {}
            void stop() { ++count; }
        } owner(stopped);
        ChoujiangAction* const reel = host.add(ChoujiangAction::create(1, {&owner, &Owner::stop}));
        reel->startMove(end, rounds);
        // Finer frames than the window's tenths, because the margins below are themselves only
        // about a tenth wide.
        const auto pass = [&](float time) {
            for (; time > 0; time -= 0.05f) host.stage.frame(0.05f);
        };
        // Closes in on the moment from both sides. A reel due at 4.6 must still turn at 4.5 and
        // have stopped by 4.75, and must have told its owner exactly once.
        pass(seconds - 0.1f);
        EXPECT_EQ(stopped, 0) << end;
        pass(0.25f);
        EXPECT_EQ(stopped, 1) << end;
        EXPECT_EQ(reel->getstartIndex(), shown);
    }
}

TEST(Lottery, tellsWhatItPays) {
    for (const Size shape : kShapes) {
        Machine machine(5, 10, shape);
        machine.host.look("shop_lottery");
        EXPECT_EQ(std::ranges::count(machine.host.stage.texts(), "5"), 1) << "draws left";
        machine.host.stage.tap(text("ChouJiangView_rule"));
        machine.host.look("shop_lottery_rules");
        EXPECT_TRUE(machine.host.stage.sees("100 Gold"));
        // The list is longer than its window: the last prize comes into sight only after the drag.
        EXPECT_FALSE(machine.host.stage.sees("1,000 Prestige"));
        machine.host.stage.drag({480, 200}, {480, 500});
        machine.pass(2); // it springs back to its end
        machine.host.look("shop_lottery_rules_end");
        EXPECT_TRUE(machine.host.stage.sees("1,000 Prestige"));
        // The first step back closes the rules and leaves the machine open, the second closes the
        // machine.
        machine.host.stage.back();
        EXPECT_TRUE(machine.host.stage.sees(text("ChouJiangView_Times")));
        machine.host.stage.back();
        EXPECT_FALSE(isOpen());
    }
}

TEST(Lottery, turnsItsReels) {
    Machine machine;
    pull(machine.host.stage);
    EXPECT_EQ(machine.requests->get(1), "drawLottery []");
    machine.say(messages.drawLottery, "[0, 24]"); // two medals
    Strip strip(machine.host.stage, {340, 140, 460, 260}, 6);
    // 54 steps of 0.2 seconds follow the reels for 10.8 seconds; the 0.8 after them lead to the
    // picture of the win.
    for (int i = 0; i < 54; ++i) strip.add(0.2f);
    strip.save("shop_lottery_strip");
    EXPECT_TRUE(strip.isMoving());
    machine.pass(0.8f);
    machine.host.stage.save("shop_lottery_win");
    EXPECT_EQ(AudioManager::shared()->getMusic(), sound::kLotteryMusic);
}

// Whether the server tells of the gold by itself or only when it is asked. Outcome 1 pays 100.
TEST(Lottery, countsAWinOnce) {
    // The record holds the new total, not the gain: 100 at the start and 100 won. A client that
    // added the win to a total which already contains it would show 300.
    constexpr char kRecord[] = R"([{"gl": 200}])";
    for (const bool isTold : {true, false}) {
        Machine machine;
        pull(machine.host.stage);
        if (isTold) machine.say(messages.player, kRecord);
        machine.say(messages.drawLottery, "[0, 1]");
        // After the outcome the client asks for the record in either case, even if it has just
        // been told.
        EXPECT_EQ(machine.requests->get(2), "drawLottery [] player []");
        machine.say(messages.player, kRecord);
        machine.pass(kSpin + 2);
        EXPECT_EQ(machine.gold(), 200);
        EXPECT_EQ(machine.draws(), 4);
    }
}

// An answer that nobody waits for any more has its turn, too.
TEST(Lottery, showsOneDrawAfterTheOther) {
    Machine machine;
    pull(machine.host.stage);
    // Long enough for the first pull to be given up. Its answer comes after the second pull,
    // together with that pull's own.
    machine.pass(10.2f);
    passOver();
    pull(machine.host.stage);
    machine.say(messages.drawLottery, "[0, 1]");
    machine.say(messages.drawLottery, "[0, 5]");
    // The first spin is over and the second under way, so going back has no effect yet. Once that
    // one has ended too, the window closes.
    machine.pass(kSpin + 1);
    machine.host.stage.back();
    EXPECT_TRUE(isOpen());
    machine.pass(kSpin + 2);
    machine.host.stage.back();
    EXPECT_FALSE(isOpen());
}

// A call comes while he holds the lever, or he thinks better of it.
TEST(Lottery, spendsNoDrawOnHalfAPull) {
    Machine machine;
    const Rect lever = ui::named("lever")->getWorldBox();
    machine.host.stage.press({lever.centre().x, lever.top() - 10});
    machine.host.stage.move({lever.centre().x, lever.bottom() - 10});
    // Ends the touch without a release, although the lever is all the way down. The drag after it
    // is released, but too early.
    touches().cancelAll();
    machine.host.stage.drag({lever.centre().x, lever.top() - 10}, lever.centre() - Point{0, 30});
    // The purchase serves as a marker: it is the first request on the list, so neither half pull
    // has sent one.
    machine.host.stage.tap(ui::named("more draws"));
    machine.host.stage.tap(text("Common_Comfirm"));
    EXPECT_EQ(machine.requests->get(1), "buyDraws [1]");
    pull(machine.host.stage);
    EXPECT_EQ(machine.requests->get(1), "drawLottery []") << "it has sprung back";
}

// Whatever the answer is, the lever can be pulled again and the window be closed.
TEST(Lottery, staysFree) {
    // No words means that the draw counts: 5 become 4, even if the outcome is unknown or absent. A
    // refusal, an answer that is no list, and silence leave the 5 and say something.
    constexpr struct {
        const char *answer, *words;
        int draws;
    } kCases[] = {
        {"[0, 999]", nullptr, 4}, // an outcome that nobody knows
        {"[0]", nullptr, 4},
        {"[1000]", "The lottery opens at level 21.", 5},
        {"[1001]", "You have no draws left.", 5},
        {"\"?\"", "You have no draws left.", 5},
        {nullptr, "No answer from the server.", 5},
    };
    for (const auto& [answer, words, draws] : kCases) {
        SCOPED_TRACE(answer ? answer : "none");
        Machine machine;
        pull(machine.host.stage);
        // Takes the pull's own request off the list. Requests are read in their order, so one left
        // there would be mistaken for the next.
        machine.requests->get(1);
        machine.host.stage.back();
        EXPECT_TRUE(isOpen());
        if (answer) {
            machine.say(messages.drawLottery, answer);
        } else {
            machine.pass(10.2f);
            EXPECT_EQ(machine.requests->get(1), "countMails []");
            passOver();
        }
        EXPECT_TRUE(!words || machine.host.stage.sees(words));
        EXPECT_EQ(machine.draws(), draws);
        if (!words) {
            EXPECT_EQ(machine.requests->get(1), "player []"); // whatever it has brought
        }
        if (!answer) {
            // After silence only the server can tell whether the draw was spent, so the client
            // asks for the numbers again.
            EXPECT_EQ(machine.requests->get(1), "lottery []");
        }
        pull(machine.host.stage);
        EXPECT_EQ(machine.requests->get(1), "drawLottery []");
        // A refusal starts no spin, so the window can be closed at once.
        machine.say(messages.drawLottery, "[1001]");
        machine.host.stage.back();
        EXPECT_FALSE(isOpen());
    }
}

TEST(Lottery, sellsDrawsOnceHoweverSlowTheServerIs) {
    Machine machine(0, 10);
    const auto buy = [&](float part) {
        machine.host.stage.tap(ui::named("more draws"));
        chooseHowMany(machine.host.stage, part);
        machine.host.stage.tap(text("Common_Comfirm"));
    };
    buy(1);
    machine.host.stage.tap(ui::named("more draws"));
    EXPECT_FALSE(machine.host.stage.sees(text("Common_Comfirm"))) << "nobody knows yet whether he has them";
    // Refused, and the second number says how many he could still have.
    machine.say(messages.buyDraws, "[1004, 3]");
    EXPECT_TRUE(machine.host.stage.sees("You can buy only 3 more today."));
    buy(0);
    machine.say(messages.buyDraws, "[1000]");
    EXPECT_TRUE(machine.host.stage.sees(text("ChouJiangView_level_Tips", lottery::kLevel)));
    buy(0);
    // Three purchases for three confirmed questions. The tap made while the first was unanswered
    // has added none.
    EXPECT_EQ(machine.requests->get(3), "buyDraws [10] buyDraws [1] buyDraws [1]");
    machine.say(messages.buyDraws, "[0]");
    EXPECT_EQ(machine.draws(), 1);

    // The day is over while he asks himself how many.
    machine.host.stage.tap(ui::named("more draws"));
    machine.say(messages.drawsLeft, "[2]");
    EXPECT_EQ(machine.requests->get(1), "lottery []");
    // The new numbers replace the old: 2 draws, not 1 + 2. As none is for sale any more, the open
    // question gives way to a notice.
    machine.say(messages.lottery, "[2, 0]");
    EXPECT_TRUE(machine.host.stage.sees(text("ChouJiangView_CanNotBuy")));
    EXPECT_EQ(machine.draws(), 2);
}
