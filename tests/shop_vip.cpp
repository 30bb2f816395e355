// The VIP window, played by taps: its pages, the bags of the levels reached, gold that comes meanwhile, and
// help.
#include "Classes/models/ModelHelpSystem.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/shop/VipBagProgressCell.h"
#include "Classes/shop/VipSliderView.h"
#include "Classes/ui/CCWinForm.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// By the game's table these sums reach levels 1 and 2, so a Guest with kVip2 finds the window open
// on page 2.
constexpr int kVip1 = 100, kVip2 = 500; // gold bought

// Adds to Player what the VIP tests need. The constructor starts the game as Zhao, credits the
// gold already bought and waits for quiet. touchFrom() and touch() place a finger after a rest;
// page(), hasMark() and bagsHad() tell what has come of it. With 0 gold the account stays as
// play() left it.
class Guest : public Player {
public:
    explicit Guest(int boughtGold, Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
        if (boughtGold) fill("rg", boughtGold);
        pass(3); // until nothing is said any more
        rest();
    }
    // Places are counted from a corner of the screen,
    void touchFrom(Point corner, Point way) {
        // corner is a share of the screen from 0 to 1 and way an offset in points, y upwards: {1,
        // 1} with {-44, -40} lies 44 left of and 40 below the top right corner, whatever the
        // shape.
        const Size screen = adapterGetVisibleSize();
        rest();
        host.stage.tap(adapterGetdScnVisibleOrigin() +
                       Point{corner.x * screen.width, corner.y * screen.height} + way);
    }
    void openVip() {
        touchFrom({1, 1}, {-44, -40});
        rest();
    }
    void touchHelp() { touchFrom({0, 1}, {54, -54}); }
    bool hasMark() { // on the castle's VIP button
        constexpr int kVipBag = 34;
        return host.stage.find(kVipBag);
    }
    // or from its middle.
    void touch(Point place) {
        rest();
        host.stage.tap(adapterGetScreenCenter() + place);
    }
    // A negative way draws the finger to the left and brings the next page. Unlike touch(), this
    // doesn't rest first, so two calls in a row can fall into one turn of the page.
    void swipe(float way) {
        const Point start = adapterGetScreenCenter() + Point{0, -60};
        host.stage.drag(start, start + Point{way, 0}, 0.1f);
    }
    int page() { // the VIP level on show
        rest();
        // The window must be open. The label VIP10 hangs in a progress cell and that cell in the
        // window, so two steps up lead to the node that has the slider among its children.
        const Node* const window = host.stage.find("VIP10")->getParent()->getParent();
        for (const Ref<Node>& child : window->getChildren()) {
            if (const auto* pages = dynamic_cast<VipSliderView*>(child.get())) return pages->getcurrStep();
        }
        return -1;
    }
    // Hides Player::reads() in this class, which is why the tests write player.Player::reads()
    // where they look for plain words instead of a key.
    bool reads(const char* key, int number) { return Player::reads(text(key, number)); }
    int bagsHad() const { return int(has("vipBags", "had").size()); }
    int gear() const { return int(has("equip", "el").size()); }
};

constexpr Point kPrevious{-424, -60}, kNext{424, -60}, kReceive{0, -200}, kAnnounce{-120, -200};
constexpr char kCollect[] = "DailyTaskView_ReceiveAwards", kYours[] = "VipBagView_Congratulation";

} // namespace

TEST(ShopVip, opensABagForEachLevelReached) {
    Guest player(0, kShapes[1]);
    EXPECT_FALSE(player.hasMark());
    player.openVip();
    player.save("vip_0");
    EXPECT_FALSE(player.host.stage.sees(text(kCollect)));
    EXPECT_FALSE(player.host.stage.sees(text("VipBagView_GongGao")));
    // At level 0 there is no bag to collect, and the same place leads to the shop instead, told by
    // its price of 99.99.
    player.touch({0, -200});
    EXPECT_TRUE(player.Player::reads("99.99"));
    player.pass(1);
    player.host.stage.tap(player.heapOf("0.99"));
    EXPECT_TRUE(player.sees("RechargeView_NeedBindAccound")) << "the account is a guest's";
    player.press("RechargeView_BindingLater");
    player.host.stage.back();
    player.touch(kNext);
    player.touchHelp();
    EXPECT_TRUE(player.Player::reads("Bought gold raises your VIP level"));
    player.save("vip_help");
    player.host.stage.back();

    player.fill("rg", kVip2); // while he looks
    player.rest();
    EXPECT_EQ(player.page(), 2);
    player.save("vip_2");
    const int gold = player.purse("gl"), gear = player.gear();
    player.press(kCollect);
    EXPECT_TRUE(player.reads(kYours, 2));
    player.save("vip_2_bag");
    player.press("Common_Comfirm");
    EXPECT_EQ(player.purse("gl"), gold + 100);
    EXPECT_EQ(player.gear(), gear + 1);
    player.touch(kReceive); // it is empty
    EXPECT_EQ(player.bagsHad(), 1);

    player.host.stage.back();
    player.save("vip_castle");
    // 500 gold reaches level 1 as well as 2, and the bag of level 1 is still unopened, so the mark
    // stays until both are collected.
    EXPECT_TRUE(player.hasMark());
    player.openVip();
    player.touch(kPrevious);
    // Touched before the bag is collected. The news awaited at the end names level 1, so it is
    // about this bag.
    player.touch(kAnnounce);
    player.save("vip_1");
    player.press(kCollect);
    EXPECT_TRUE(player.reads(kYours, 1));
    player.press("Common_Comfirm");
    EXPECT_EQ(player.bagsHad(), 2);
    player.host.stage.back();
    player.rest();
    EXPECT_FALSE(player.hasMark());
    player.server.jump(30); // there is other news, too
    player.touchFrom({0, 0}, {100, 24});
    EXPECT_TRUE(player.Player::reads(text("ChatDef_ReceveVipGift", "Zhao", 1))) << "everybody reads it";
    player.save("vip_news");
}

TEST(ShopVip, turnsItsPages) {
    Guest player(kVip2, kShapes[2]);
    player.openVip();
    EXPECT_EQ(player.page(), 2);
    // Each row goes on from the page where the one before has ended. Ways of 20 and 40 are too
    // short to turn a page, 200 turns one. The last swipe back stays on page 2, though the arrow
    // further down does lead on to page 1.
    const struct {
        float way;
        int page;
    } kSwipes[] = {{-20, 2}, {-40, 2}, {-200, 3}, {-200, 4}, {200, 3}, {200, 2}, {200, 2}};
    for (const auto& [way, page] : kSwipes) {
        player.swipe(way);
        EXPECT_EQ(player.page(), page) << way;
    }
    // The second swipe starts without a rest and is lost, so 2 becomes 3 and not 4.
    player.swipe(-200);
    player.swipe(-200); // while the page is coming
    EXPECT_EQ(player.page(), 3);
    player.touch(kPrevious);
    player.touch(kPrevious);
    EXPECT_EQ(player.page(), 1);
    player.touch(kPrevious); // there is no arrow any more
    EXPECT_EQ(player.page(), 1);
    player.swipe(200);
    EXPECT_EQ(player.page(), 1);
    for (int page = 2; page <= 10; ++page) {
        player.touch(kNext);
        EXPECT_EQ(player.page(), page);
        player.save(formatString("vip_page_%d", page));
    }
    player.touch(kNext);
    player.swipe(-200);
    EXPECT_EQ(player.page(), 10);

    // What lies in the bag tells of itself, but not to a finger that turns the page.
    const Point horse = player.host.stage.find("Red Hare")->getWorldBox().centre() + Point{0, 60};
    // A way of 30 is shorter than the 40 that turned no page above, so page 10 stays and the tap
    // that follows hits the same horse.
    player.host.stage.drag(horse, horse + Point{30, 0}, 0.1f);
    player.rest();
    EXPECT_FALSE(player.host.stage.sees("Main: "));
    player.host.stage.tap(horse);
    EXPECT_TRUE(player.Player::reads("Main: "));
    player.save("vip_tip");
}

TEST(ShopVip, followsTheGoldThatHeBuys) {
    Guest player(30);
    // Tells the game that this account isn't a guest's; otherwise the purchase would stop at the
    // question of binding, as in the first test.
    ServerConfigInfo::loginInfo.load(json::parse(R"({"guest": "0"})"));
    player.openVip();
    // A Weak doesn't keep its window alive and turns false once that is gone, so it can tell a
    // closed window from one that is merely covered.
    const Weak<CCWinForm> window(CCWinForm::uppermost());
    for (const Point button : {Point{0, -200}, {0, -260}}) {
        player.touch(button);
        player.rest();
        const Weak<CCWinForm> shop(CCWinForm::uppermost());
        EXPECT_NE(shop, window);
        player.host.stage.back(); // from the shop alone
        EXPECT_FALSE(shop);
        EXPECT_EQ(CCWinForm::uppermost(), window);
    }
    player.touch({0, -200});
    EXPECT_TRUE(player.Player::reads("0.99"));
    player.pass(1);
    player.host.stage.tap(player.heapOf("0.99"));
    // 30 bought before and 75 now make 105, which passes the 100 of kVip1.
    EXPECT_TRUE(player.Player::reads("you receive 75 gold"));
    player.press("Common_Comfirm");
    EXPECT_EQ(player.page(), 1);
    player.save("vip_bought");
    player.touchFrom({1, 1}, {-30, -30});
    EXPECT_FALSE(window);
}

// No line is wrapped, so each must fit.
TEST(ShopVip, explainsEachLevelOnItsPage) {
    constexpr float kPageEnd = 730; // of the book
    Guest player(kVip1);
    player.openVip();
    // The gold of kVip1 opens page 1, and one arrow per round keeps page and level in step; after
    // level 10 the arrow does nothing.
    for (int level = 1; level <= 10; ++level) {
        player.touchHelp();
        const std::string title = formatString("VIP %d", level);
        EXPECT_TRUE(player.Player::reads(title));
        const Node* const book = player.host.stage.find(title)->getParent();
        for (const ModelHelp& topic : ModelHelpSystem::shared()->getTopics()) {
            if (topic.getTitle() != title) continue;
            for (const std::string& line : topic.getContextList()) {
                // An ASSERT, because the next statement follows the pointer that find() returns.
                ASSERT_TRUE(player.host.stage.sees(line)) << line;
                const Rect box = player.host.stage.find(line)->getWorldBox();
                // The right edge is turned into the book's own coordinates, so the limit of 730
                // holds whatever scale the screen gives the book.
                EXPECT_LT(book->toLocal(Point{box.right(), box.bottom()}).x, kPageEnd) << line;
            }
        }
        player.save(formatString("vip_help_%d", level));
        player.host.stage.back();
        player.touch(kNext);
    }
}

TEST(ShopVip, givesABagOnceWhateverTheFinger) {
    Guest player(kVip2);
    player.openVip();
    player.hammer(adapterGetScreenCenter() + kReceive);
    player.rest();
    EXPECT_EQ(player.bagsHad(), 1);
    player.press("Common_Comfirm");

    player.touch(kPrevious);
    // From here on the claim gets no answer. Touching again, turning the page and coming back must
    // not bring the congratulation, and at last the game complains that the data failed to come.
    player.server.fail(messages.claimVipBag, practice::Fault::Hanging);
    player.press(kCollect);
    player.touch(kReceive);
    player.touch(kNext);
    player.touch(kPrevious);
    EXPECT_FALSE(player.host.stage.sees(text("VipBagView_Congratulation", 1)));
    EXPECT_TRUE(player.patiently([&] { return player.complaint() == "LoadingMgr_ObtainDataFail"; }));
    // With answers restored the same bag can still be collected, so the failed attempt has used
    // nothing up.
    player.server.fail(messages.claimVipBag, practice::Fault::None);
    player.press(kCollect);
    EXPECT_TRUE(player.reads(kYours, 1));
    EXPECT_EQ(player.bagsHad(), 2);
}

// What a server or a table may lack.
TEST(ShopVip, livesWithShortLists) {
    // progress counts ten for each level reached and adds the share of the way to the next,
    // rounded down: 300 lies halfway between 100 and 500, so 10 + 5 = 15, and 499 gives 10 + 9 =
    // 19. With no further threshold, 300 stays at 10. isNews needs a received bag that the list
    // has an entry for: bag 1 of one entry, but not bag 7, nor -1, nor bag 1 of an empty or absent
    // list.
    const struct {
        const char* thresholds;
        int gold, progress;
        const char* bags;
        int received;
        bool isNews;
    } kCases[] = {
        {"[100, 500, 1000]", 300, 15, R"([0, ["true"]])", 1, true},
        {"[100, 500, 1000]", 1000, 30, R"([0, ["true"]])", 7, false},
        {"[100, 100, 1000]", 99, 9, "[0, []]", 1, false},
        {"[100, 500, 500]", 499, 19, "[]", -1, false},
        {"[100]", 300, 10, "[0]", 1, false},
    };
    size_t shape = 0;
    for (const auto& c : kCases) {
        Host host(kShapes[shape++ % std::size(kShapes)]);
        ModelPlayerInfo* const player = gameWorld()->getModelPlayerInfo();
        {
            // tables ends with this block, so the thresholds have to be read again inside it; the
            // result of that call isn't needed.
            Tables tables;
            tables.add("vipconv.json", c.thresholds);
            player->getVIPGoldListData();
        }
        receiveArguments(messages.player, formatString(R"([{"rg": %d}])", c.gold));
        Node* const window = screens::create("Vip_Bag_NewView");
        host.scene()->addChild(window);
        host.stage.step();
        host.look("vip_short");
        host.stage.tap(adapterGetScreenCenter() + kReceive);
        EXPECT_FALSE(host.stage.sees(text("VipBagView_Had"))); // it isn't known yet
        receiveArguments(messages.vipBags, c.bags);
        receiveArguments(messages.claimVipBag, formatString("[0, %d]", c.received));
        const auto* const progress = dynamic_cast<VipBagProgressCell*>(host.stage.find("VIP10")->getParent());
        EXPECT_EQ(progress->getProgress(), c.progress) << c.thresholds;
        host.stage.step(0.5f);
        EXPECT_EQ(host.stage.sees("The gift bag of VIP"), c.isNews) << c.thresholds;
        window->removeFromParent();
    }
}

TEST(ShopVip, hasAnIconThatOperatorsMayShow) {
    Guest guest(0);
    Node* const icon = screens::create("VipIcon");
    SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->addChild(icon, 200);
    icon->setPosition(adapterGetScreenCenter());
    const Node* const marker = icon->getChildren().front();
    EXPECT_FALSE(marker->isVisible());
    Json::Value told;
    told.append(0);
    guest.server.push(messages.vipBagWaits, told); // a bag waits
    EXPECT_TRUE(guest.host.stage.until([&] { return marker->isVisible(); }));
    guest.host.stage.save("shop_vip_icon");
    guest.host.stage.tap(icon->getPosition() + Point{20, 20});
    // The label that page() goes by, too: seeing it means that the VIP window has opened.
    EXPECT_TRUE(guest.host.stage.until([&] { return guest.host.stage.sees("VIP10"); }));
}
