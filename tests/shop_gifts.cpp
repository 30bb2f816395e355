// What the game gives to whoever is there, played by taps: the chests for time online and the strip of
// presents. And what it says to whoever lacks gold.
#include "Classes/models/ModelGameInfo.h"
#include "Classes/models/ModelGiftBag.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/OnlineRewardRawMgr.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/Named.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr int kMinute = 60, kHour = 3600;

// Gives 0 for a chest beyond the last one, which comeBackTheNextDay uses to find the end of the
// table.
int minutesOf(int chest) {
    return OnlineRewardRawMgr::shared()->getOnlineRewardData(chest).getTime();
}

class Guest : public Player {
public:
    explicit Guest(Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
        EXPECT_TRUE(patiently([&] { return ui::named("chest"); }));
    }
    // The clock of the server leaps, and the game's own follows later. The goal is fixed before
    // the leap and compared with >=, as time runs on while he waits. Without the wait a check
    // could still meet the old countdown.
    void passOnServer(int seconds) { // and he sits there all the time
        const int64_t then = server.now() + seconds;
        server.jump(seconds);
        EXPECT_TRUE(patiently([=] { return gameTime() >= then; }));
        rest();
    }
    // The level of the player is that of the building with rid 0. It is changed outside the game,
    // so the call waits until the game has the new level too.
    void raiseHall(int level) {
        own("castle", "bl", json::parse(formatString(R"([{"rid": 0, "lv": %d}])", level)));
        EXPECT_TRUE(patiently([=] { return gameWorld()->getModelPlayerInfo()->getLevel() == level; }));
    }
    static int64_t gameTime() { return gameWorld()->getModelGameInfo()->getCurrentServerTime(); }
    static int wait() { return gameWorld()->getModelOnlineRewardData()->getSecondsLeft(); }
    bool hasChest() { return ui::named("chest"); }
    int silver() const { return purse("sl"); }
};

} // namespace

TEST(ShopChests, openAfterTimeInTheGame) {
    for (const Size shape : kShapes) {
        Guest player(shape);
        player.raiseHall(24); // the bar has all its buttons
        SFGameSimulator::sendLocal(LocalMessage::ShowLottery);
        player.save("chest_closed");
        player.tapNamed("chest");
        const int prize = OnlineRewardRawMgr::shared()->getReward(0).amount;
        EXPECT_TRUE(player.reads(text("OnlineRewardDialogView_AfterTimeReceiveAward", minutesOf(0))));
        EXPECT_TRUE(player.reads(formatString("%'d", prize)));
        player.look("chest_waits");
        player.tapNamed("open chest");
        EXPECT_TRUE(player.sees("OnlineRewardIcon_NotTimeReceiveAward"));
        if (shape != kShapes[0]) continue; // it goes on alike in all of them

        player.passOnServer(minutesOf(0) * kMinute);
        EXPECT_TRUE(player.patiently(
            [&] { return !player.host.stage.sees(text("OnlineRewardDialogView_OnlineCountdown")); }));
        player.look("chest_ready");
        const int silver = player.silver();
        player.hammer(ui::named("open chest")->getWorldBox().centre());
        EXPECT_TRUE(player.reads(formatString("%+'d", prize)));
        player.host.stage.save("chest_opened");
        EXPECT_EQ(player.silver(), silver + prize);
        EXPECT_FALSE(ui::named("open chest"));
        // The wait for the second chest starts when the first is opened. Five seconds are allowed
        // for the time that the checks have taken since.
        EXPECT_NEAR(player.wait(), minutesOf(1) * kMinute, 5);
    }
}

TEST(ShopChests, waitWhileTheGameIsClosed) {
    Guest player;
    player.passOnServer(2 * kMinute);
    player.server.fail("game", practice::Fault::Stopped); // it knows at once that he has gone
    EXPECT_TRUE(player.patiently([&] { return !player.complaint().empty(); }));
    player.server.fail("game", practice::Fault::None);
    // The hour passes after the connection is lost and before he starts again, so it mustn't
    // shorten the wait. The two minutes of play are what counts, give or take 30 seconds. With him
    // still connected, the hour would be time online, as in passOnServer.
    player.server.jump(kHour);
    player.start();
    EXPECT_TRUE(player.logsIn());
    player.tapAt(kAnywhere);
    player.arrive();
    EXPECT_TRUE(player.patiently([&] { return player.hasChest(); }));
    EXPECT_NEAR(player.wait(), (minutesOf(0) - 2) * kMinute, kMinute / 2); // he also had to log in
}

TEST(ShopChests, comeBackTheNextDay) {
    Guest player;
    // Walks on until the next chest has no minutes: were there six, minutesOf(6) would be 0 and
    // last would stay at 5.
    int last = 0;
    while (minutesOf(last + 1)) ++last;
    player.own("online", "next", last);
    SFGameSimulator::shared()->sendActionRequest(messages.onlineChest);
    player.passOnServer((minutesOf(last) - 1) * kMinute);
    player.tapNamed("chest");
    player.passOnServer(kMinute);
    player.tapNamed("open chest"); // the day's last one
    EXPECT_TRUE(player.reads(formatString("%+'d", OnlineRewardRawMgr::shared()->getReward(last).amount)));
    EXPECT_TRUE(player.patiently([&] { return !player.hasChest(); }));
    hooks::OnlineRewardIcon::clickIconCallBack(); // as a task does that leads there
    EXPECT_TRUE(player.sees("OnlineRewardIcon_IllegalOperation"));
    player.passOnServer(16 * kHour);
    EXPECT_TRUE(player.patiently([&] { return player.hasChest(); }));
}

TEST(ShopChests, followTheServer) {
    Guest player;
    // Builds the message from status 0, the chest, and the moment at which it opens, in server
    // seconds. It is pushed without a change to the server's own record, which stays at the first
    // chest; the refusal further down depends on that.
    const auto tell = [&](int chest, int seconds) {
        Json::Value told = json::parse(formatString("[0, %d]", chest));
        told.append(Json::Int64(player.server.now() + seconds));
        player.server.push(messages.onlineChest, told);
        EXPECT_TRUE(
            player.patiently([=] { return gameWorld()->getModelOnlineRewardData()->getIndex() == chest; }));
    };
    tell(1, 65 * kMinute);
    player.tapNamed("chest");
    // 65 minutes are 01:05:00, and after the first second the count reads 01:04:59. The seconds
    // are left out of the check, as they run.
    EXPECT_TRUE(player.reads("01:04:")); // in the dialog, too
    player.save("chest_hours");
    player.raiseHall(24);
    EXPECT_TRUE(player.reads(formatString("%'d", OnlineRewardRawMgr::shared()->getReward(1).amount)));

    // A request without an answer must free the button once the game gives up on it, or the second
    // tap would bring nothing.
    player.server.fail(messages.openOnlineChest, practice::Fault::Hanging);
    player.tapNamed("open chest");
    EXPECT_TRUE(player.patiently([&] { return player.host.stage.sees(text("LoadingMgr_ObtainDataFail")); }));
    player.server.fail(messages.openOnlineChest, practice::Fault::None);
    player.tapNamed("open chest");
    EXPECT_TRUE(player.sees("OnlineRewardIcon_IllegalOperation")); // the server is at the first one
    EXPECT_TRUE(player.patiently([&] { return player.wait() <= 5 * kMinute; })); // of which he now reads
    tell(99, 0);                                                                 // this game doesn't know it
    EXPECT_FALSE(ui::named("open chest"));
    player.tapNamed("chest");
    EXPECT_FALSE(ui::named("open chest"));
}

namespace {

constexpr int kGifts = 31; // the button's tag

// A guest who has gifts 1 to n and has tapped the button of the strip. left counts what the server
// still holds, shown tells what the strip displays, and the two differ when more than four wait.
class Heir : public Guest {
public:
    explicit Heir(int gifts, Size shape = kShapes[0]) : Guest(shape) {
        present(1, gifts);
        open();
    }
    // The ids run from first to last and join the gifts he already has, 100 silver each. Returning
    // before the game knows the last one would let a tap meet the old list.
    void present(int first, int last) { // and his game hears of it
        Json::Value items = has("gifts", "items");
        for (int id = first; id <= last; ++id)
            items.append(json::parse(formatString(
                R"({"id": %d, "type": 0, "txt": "Present \"%d\" from 曹操", "gift": {"sl": 100}})", id, id)));
        own("gifts", "items", items);
        SFGameSimulator::sendLocal(LocalMessage::AskForQuests);
        EXPECT_TRUE(patiently([=] { return gameWorld()->getModelGiftBag()->getitems().has(last); }));
        rest();
    }
    // The button is a switch: called while the strip is open, this closes it. The tests below use
    // it both ways.
    void open() {
        EXPECT_TRUE(patiently([&] { return host.stage.find(kGifts); }));
        host.stage.tap(host.stage.find(kGifts));
        pass(0.2f);
    }
    Node* strip() const { return host.stage.find(28); }
    // Gives the ids joined by blanks, such as 1 2 3 4, or nothing when the strip is closed. The
    // icons are sorted by their left edge, since the order of the children needn't be that on the
    // screen.
    std::string shown() const { // from the left
        std::vector<std::pair<float, int>> icons;
        if (strip())
            for (const Ref<Node>& icon : strip()->getChildren().back()->getChildren())
                if (icon->isShown()) icons.emplace_back(icon->getWorldBox().left(), icon->getTag());
        std::ranges::sort(icons);
        return join(icons, [](const auto& icon) { return convertToString(icon.second); });
    }
    Point placeOf(int gift) const {
        return strip()->getChildren().back()->getChildByTag(gift)->getWorldBox().centre();
    }
    int left() const { return int(has("gifts", "items").size()); }
};

} // namespace

TEST(ShopGifts, areOpenedOneByOne) {
    Heir player(5, kShapes[1]);
    const int silver = player.silver();
    // Four fit into the strip, so the fifth waits. When 2 has gone, the rest close up and 5 comes
    // in at the right: 1 3 4 5.
    EXPECT_EQ(player.shown(), "1 2 3 4");
    player.look("gifts");
    player.host.stage.tap(player.placeOf(2));
    EXPECT_TRUE(player.reads("Present \"2\" from 曹操"));
    player.host.stage.step(0.2f);
    player.host.stage.save("gifts_slide");
    player.pass(1);
    EXPECT_EQ(player.shown(), "1 3 4 5");
    EXPECT_EQ(player.left(), 4);
    for (const int gift : {5, 1, 3, 4}) {
        player.host.stage.tap(player.placeOf(gift));
        player.pass(0.2f);
        EXPECT_TRUE(player.patiently([&] { return !gameWorld()->getModelGiftBag()->getitems().has(gift); }));
        player.pass(1);
        if (player.left() == 2) player.look("gifts_few");
    }
    EXPECT_FALSE(player.strip());
    EXPECT_FALSE(player.host.stage.find(kGifts));
    EXPECT_EQ(player.silver(), silver + 500);
}

TEST(ShopGifts, bearAnImpatientGuest) {
    Heir player(6);
    player.hammer(player.placeOf(1));
    player.pass(1);
    // How many of the taps hit a gift isn't certain, so the check is a relation: the strip shows
    // as many as are left, but no more than four. Four ids of one digit with three blanks are 7
    // characters, and 7 / 2 + 1 = 4.
    EXPECT_EQ(player.left() + int(player.shown().size() / 2 + 1), player.left() + std::min(4, player.left()));

    // New ones come while the others still close up.
    player.host.stage.tap(player.placeOf(6 - player.left() + 1));
    player.present(7, 7);
    player.pass(1);
    EXPECT_EQ(player.shown().size(), 7u); // four of them
    player.host.stage.back();
    player.pass(0.5f);
    EXPECT_FALSE(player.strip());
    player.open();
    EXPECT_TRUE(player.strip());
    player.open(); // the button closes it, too
    EXPECT_FALSE(player.strip());
    player.pass(1);
    const Point button = player.host.stage.find(kGifts)->getWorldBox().centre();
    // The second tap comes 0.2 seconds after the first and mustn't close what that one has opened.
    for (int tap = 0; tap < 2; ++tap) { // he wants them, not both
        player.host.stage.press(button);
        player.host.stage.release(button);
        player.host.stage.step(0.2f);
    }
    EXPECT_TRUE(player.strip());
    player.open();

    // A refusal, and an answer that never comes.
    player.open();
    const int left = player.left();
    for (const practice::Fault fault :
         {practice::Fault::Failing, practice::Fault::Hanging, practice::Fault::None}) {
        player.server.fail(messages.openGift, fault);
        // The first gift is looked up anew in each round. After a refusal or a lost answer it is
        // still there and is tapped again; the last round alone takes it away, hence one fewer at
        // the end.
        player.host.stage.tap(player.placeOf(player.has("gifts", "items")[0]["id"].asInt()));
        EXPECT_TRUE(player.patiently([&] {
            return fault != practice::Fault::Hanging ||
                   player.host.stage.sees(text("LoadingMgr_ObtainDataFail"));
        }));
        player.rest();
    }
    EXPECT_TRUE(player.patiently([&] { return player.left() == left - 1; }));

    player.server.push(messages.gifts, json::parse(R"([{"items": []}])")); // somebody has taken them back
    EXPECT_TRUE(player.patiently([&] { return !player.strip(); }));
    EXPECT_FALSE(player.host.stage.find(kGifts));
}

// --- gold

namespace {

// Counts the offers of gold that are sent as local messages. It listens from init on, so it has to
// exist before the answer comes in.
class Offers : public Node {
public:
    static Offers* create() { return make<Offers>(); }
    bool init() override {
        notify_.addObserver(LocalMessage::OfferGold, this, &Offers::hear);
        return true;
    }
    int count = 0;

private:
    void hear() { ++count; }
    ViewNotify notify_;
};

} // namespace

TEST(ShopGold, isOfferedByWhoeverAsksForIt) {
    // A screen, an answer it can get, and the status in that answer that means too little gold.
    // The number depends on the answer: 6 for strengthen, 4 for attackArmy, 2 for drill, 1 for the
    // rest.
    constexpr struct {
        const char* screen;
        ReplyId reply;
        int status;
    } kCases[] = {
        {"TaxView", messages.forceLevy, 1},
        {"CDLayer", messages.endCooldown, 1},
        {"CDLayer", messages.addBuilder, 1},
        {"AppointView", messages.callMerchant, 1},
        {"AppointView", messages.endCooldown, 1},
        {"EuipUpdateList", messages.strengthen, 6},
        {"StoreHouseView", messages.buyStorePlace, 1},
        {"ArmyTrainningView", messages.train, 1},
        {"ArmyTrainningView", messages.changeTraining, 1},
        {"ArmyTrainningView", messages.drill, 2},
        {"ArmyTrainningView", messages.buyTrainingPlace, 1},
        {"ArmyTrainningView", messages.endCooldown, 1},
        {"EducateHeroView", messages.educate, 1},
        {"WarpathView", messages.attackArmy, 4},
        {"WarpathView", messages.endCooldown, 1},
        {"QunYingHuiView", messages.restForArena, 1},
        {"QunYingHuiView", messages.buyArenaFight, 1},
        {"FarmView", messages.rushFarm, 1},
        {"SilverView", messages.rushMine, 1},
    };
    for (const auto& [screen, reply, status] : kCases) {
        SCOPED_TRACE(screen + (" " + nameOf(reply)));
        // Each case gets a stage of its own with a single screen. Several screens know
        // endCooldown, and one left over from before could raise the count above 1.
        Host host;
        const Ref<Offers> offers = Offers::create();
        Node* const shown = screens::create(screen);
        ASSERT_TRUE(shown);
        host.add(shown);
        host.stage.step(0.2f);
        receiveArguments(reply, formatString("[%d]", status));
        host.stage.step(0.4f);
        EXPECT_TRUE(host.stage.sees(text("Common_GoldNotEnough")));
        EXPECT_EQ(offers->count, 1);
    }
}

// The shop comes over the screen that the word was read on; to guests, the question that stands before it.
TEST(ShopGold, comesToWhoeverStillWaitsForIt) {
    Player player;
    player.start();
    player.play("Zhao");
    const std::string shop = text("RechargeView_NeedBindAccound");
    // The shop comes between half a second and two seconds after the answer. If another window has
    // been opened meanwhile, it stays away, even when that window is gone. If he has stayed, it
    // comes, and after one step back there is no second one from the doubled answer.
    const auto lack = [&](bool goesOn) {
        receiveArguments(messages.buyOrder, "[2]");
        receiveArguments(messages.buyOrder, "[2]"); // twice, and still one shop
        player.host.stage.step(0.5f);
        EXPECT_FALSE(player.host.stage.sees(shop));
        Node* const other = goesOn ? ActiveOption::openOver("MailViewTab") : nullptr;
        player.pass(1.5f);
        EXPECT_EQ(player.host.stage.sees(shop), !goesOn);
        if (other) other->removeFromParent();
        if (!goesOn) player.host.stage.back();
        player.pass(0.5f);
        EXPECT_FALSE(player.host.stage.sees(shop));
    };
    for (void (*const go)() : {ActiveOption::openCastleView, ActiveOption::openBattleView,
                               ActiveOption::openFarmView, ActiveOption::openArenaView}) {
        go();
        player.rest();
        // The dropped offer comes first, so the second call also shows that it doesn't stand in
        // the way of the next one.
        lack(true);
        lack(false);
    }
}
