// The smith, played by taps: what strengthens a piece of gear, what it costs, and what may go wrong.
#include "Classes/city/CityPanelView.h"
#include "Classes/city/mcSubsystem.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Worthwhile.h"
#include "Classes/ui/Reward.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/players/gear_owner.h"

using namespace engine;

namespace {

// The numbers follow the list of worn pieces, so the first one is the sword and the coat is kSword
// + 1.
constexpr int kSword = GearOwner::kFirstId;

// The sword starts at level 1 and the coat at level 3, which is also the limit here as long as no
// test adds buildings. Nothing lies in the store.
class Smithy : public GearOwner {
public:
    explicit Smithy(Size shape = kShapes[0]) : GearOwner({{1}, {2, 3}, {21, 30}}, {}, shape) {
        // Nine places, of which -1 marks an empty one. Hero 14 wears the gear and hero 26 has
        // none.
        own("formation", "fl", json::parse("[[-1, 14, 26, -1, -1, -1, -1, -1, -1]]"));
        open(hooks::EnhanceView::switchViewStrengthen);
    }
    // Each press is one attempt that may fail but is paid for all the same, so the caller needs
    // the number to work out the silver. The limit of 40 keeps a broken smith from blocking the
    // test: at a chance of one half, that many failures in a row are practically impossible.
    int strengthen() { // until it succeeds; how often he tried
        const int before = level(kSword);
        int tries = 0;
        while (level(kSword) == before && tries < 40) { // half of them do at least
            press("strengthenView_strengthenUpgrade");
            rest();
            ++tries;
        }
        return tries;
    }
};

} // namespace

TEST(EquipmentStrengthening, costsSilverAndGivesMostOfItBack) {
    for (const Size shape : kShapes) {
        Smithy player(shape);
        // Enough for all 40 attempts at 80, which would cost 3200.
        player.fill("sl", 10000);
        player.look("smith");
        const int tries = player.strengthen();
        EXPECT_TRUE(player.reads("Strengthened! Attack +10."));
        player.save("smith_strengthened");
        // Failures cost as much as the success: three tries leave 10000 - 240 = 9760.
        EXPECT_EQ(player.has("playerInfo", "sl"), 10000 - 80 * tries);
        EXPECT_TRUE(player.reads("Attack 42"));

        // Enough for another first level, but short of the 160 that the second one costs.
        player.fill("sl", 100);
        player.press("strengthenView_strengthenUpgrade"); // the second level costs 160
        EXPECT_TRUE(player.sees("StrengthenView_SilverNotEnough"));
        EXPECT_TRUE(player.reads("+64 Silver"));
        player.press("Common_degrade");
        EXPECT_TRUE(player.sees("TarroShare_DowngradeSuccess"));
        // Four fifths of the 80 for the level come back, 64, and the failed attempts are not
        // repaid: 100 + 64 = 164.
        EXPECT_EQ(player.has("playerInfo", "sl"), 164);
        EXPECT_TRUE(player.reads("Attack 32"));
        // The sword is back at level 1, and there is nothing further to take off.
        player.press("Common_degrade");
        EXPECT_TRUE(player.sees("TarroShare_Reduced"));

        player.tap("Leather Coat"); // as strong as the armoury allows
        // The purse is filled again so that only the armoury can be the reason for the refusal.
        player.fill("sl", 10000);
        player.press("strengthenView_strengthenUpgrade");
        EXPECT_TRUE(player.sees("UpgradeStrengthenView_HallBeforeShops"));
        EXPECT_TRUE(player.host.stage.sees("Armoury of level")); // and it could be read before
        player.save("smith_armoury");
        player.press("mainTaskView_Tofinish_Btn"); // he can go there at once
        // Checks the window on top, not just that one was opened: a panel underneath the smith
        // would be of no use to the player.
        EXPECT_TRUE(dynamic_cast<CityPanelView*>(CCWinForm::uppermost())) << "the smith doesn't hide it";
        player.tapNamed("zhengshou"); // nor what he finds there
        EXPECT_TRUE(dynamic_cast<mcSubsystem*>(CCWinForm::uppermost()));
        player.save("smith_levy");
        player.host.stage.back();
        player.tap("Hua Tuo");
        player.pass(3);
        player.look("smith_without_gear");
        EXPECT_TRUE(player.sees("EuipUpdateList_NoneEquipment_Tips"));
    }
}

// The town advises a swordsman to strengthen what he fights with, however poor his book is.
TEST(EquipmentStrengthening, beginsWithWhatHelpsItsWearerMost) {
    // The third piece in the list below. All but the fifth are at level 5, so an advice that
    // simply took the lowest level would choose that one.
    constexpr int kLevel = 5, kHorse = GearOwner::kFirstId + 2;
    GearOwner player({{1, kLevel}, {2, kLevel}, {3, kLevel}, {4, kLevel}, {5, 1}, {6, kLevel}}, {});
    // Only hero 14 stands in the formation, so the advice has to be about him.
    player.own("formation", "fl", json::parse("[[-1, 14, -1, -1, -1, -1, -1, -1, -1]]"));
    // Without higher buildings level 3 would be the limit, and pieces at level 5 could not be
    // improved.
    player.own("castle", "bl", json::parse(R"([{"rid": 0, "lv": 12}, {"rid": 6, "lv": 12}])"));
    player.fill("sl", 100'000);
    player.rest();
    const std::vector<Worthwhile> ideas = findWorthwhile();
    const auto gear = std::ranges::find(ideas, text("Worthwhile_Gear", "Gongsun Zan"), &Worthwhile::title);
    // Must end the test when it fails, since the next line uses what was found.
    ASSERT_NE(gear, ideas.end());
    gear->open();
    player.rest();
    // No piece is tapped: the advice itself has to open the smith with the right one chosen. If it
    // chose another, the level of this one would never rise and the loop would run out.
    for (int i = 0; i < 10 && player.level(kHorse) == kLevel; ++i) {
        player.press("strengthenView_strengthenUpgrade");
        player.rest();
    }
    EXPECT_EQ(player.level(kHorse), kLevel + 1);
}

TEST(EquipmentStrengthening, triesWhileTheFingerStays) {
    Smithy player;
    player.fill("sl", 1000);
    player.pass(1);
    const Point smith =
        player.host.stage.find(text("strengthenView_strengthenUpgrade"))->getWorldBox().centre();
    // Pressed but not released, so every further attempt comes from the finger that stays.
    player.host.stage.press(smith);
    EXPECT_TRUE(player.patiently([&] { return player.level(kSword) == 3; })) << "through all bad luck";
    // The finger remains after level 3, the limit, has been reached. It has to stop quietly there
    // instead of running into the refusal.
    player.pass(2);
    player.host.stage.release(smith);
    EXPECT_FALSE(player.sees("UpgradeStrengthenView_Shops")) << "the armoury can do no more, and he reads so";
}

// One question, and the smiths work on until their Armoury allows no more or half of his silver is gone.
TEST(EquipmentStrengthening, takesAllThatHeWearsInTurn) {
    // Only the sword can still rise, since the coat is at its limit. From level 1 to 3 it needs at
    // least 80 + 160 = 240 silver. With 400 the smiths may spend no more than 200, so it can't get
    // there.
    const struct {
        int silver;
        bool isEnough;
    } kCases[] = {{100'000, true}, {400, false}};
    for (const auto& [silver, isEnough] : kCases) {
        Smithy player;
        player.fill("sl", silver);
        player.pass(1);
        player.tapNamed("strengthen all");
        player.save(formatString("smith_in_turn_%d", silver));
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.reads(" Silver"));
        player.rest();
        player.save(formatString("smith_in_turn_%d_done", silver));
        EXPECT_EQ(player.level(kSword) == 3, isEnough);
        // Together with the next line: something was spent, but at least half of the purse is
        // left.
        EXPECT_LT(player.purse("sl"), silver);
        EXPECT_GE(player.purse("sl"), silver / 2);
    }
}

// One hero after the other, and each of them gets what helps him more, not what is cheap: the smiths soon
// rest.
TEST(EquipmentStrengthening, takesTheWholeArmyInTurn) {
    // The numbers run on from the worn pieces into the store, so the stored book comes after sword
    // and coat.
    constexpr int kCoat = kSword + 1, kOther = kSword + 2;
    GearOwner player({{1, 5}, {2, 1}}, {{5, 5}}); // a sword and a coat, and a book for the physician
    // This is a copy. The book goes into the first place of the second hero, and only writing the
    // list back below makes it count.
    Json::Value heroes = player.has("general", "agl");
    heroes[1]["ee"][0] = kOther;
    player.own("general", "agl", heroes);
    player.own("formation", "fl", json::parse("[[-1, 14, 26, -1, -1, -1, -1, -1, -1]]"));
    // High enough that the armoury doesn't end the round before the smiths have to rest.
    player.own("castle", "bl", json::parse(R"([{"rid": 0, "lv": 50}, {"rid": 6, "lv": 50}])"));
    player.fill("sl", 1'000'000);
    player.open(hooks::EnhanceView::switchViewStrengthen);
    player.tapNamed("strengthen all");
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.reads("Levels: Gongsun Zan +"));
    player.save("smith_army_in_turn");
    // More than 6 means at least two levels gained from 5, for both heroes, so the round really
    // came back to each of them.
    EXPECT_GT(player.level(kSword), 6);
    EXPECT_GT(player.level(kOther), 6);
    // The coat at level 1 would be the cheapest step, and it must be left alone for the pieces
    // that help more.
    EXPECT_EQ(player.level(kCoat), 1);
}

// The order that is under way is the last one, and he reads outside what it has cost.
TEST(EquipmentStrengthening, endsWithItsWindow) {
    Smithy player;
    player.fill("sl", 100'000);
    player.pass(1);
    player.tapNamed("strengthen all");
    player.press("Common_Comfirm");
    // Closes the window right after the confirmation, while the first order is still waiting for
    // its answer.
    player.host.stage.back();
    EXPECT_TRUE(player.reads(" Silver"));
    const int left = player.purse("sl");
    EXPECT_LT(left, 100'000);
    // The amount is negative because it is a cost: a single attempt at 80 gives -80.
    EXPECT_TRUE(player.reads(Reward{Reward::Silver, left - 100'000}.inWords()));
    player.pass(3);
    // Time passes and the purse stays the same, so no order followed after the window was closed.
    EXPECT_EQ(player.purse("sl"), left);
}

TEST(EquipmentStrengthening, succeedsForCertainWithGold) {
    Smithy player(kShapes[1]);
    player.press("Common_upgrade");
    EXPECT_TRUE(player.sees("EuipUpdateList_updateByGold_Vip3"));
    // This raises his rank, without which gold is refused at the smith.
    player.own("playerInfo", "rg", 100000);
    player.fill("gl", 1000);
    player.pass(3);
    player.look("smith_vip");
    // Gold pays for what the chance lacks: at 70 percent it would cost 30. The value is kept here
    // because it changes with time.
    const int price = 100 - gameWorld()->getModelEquipment()->getMagicValue();
    player.press("Common_upgrade");
    player.save("smith_gold");
    player.press("Common_Comfirm");
    // One press has to be enough, unlike with silver, where strengthen() repeats it.
    EXPECT_TRUE(player.reads("Strengthened! Attack +10."));
    player.save("smith_gold_strengthened");
    EXPECT_EQ(player.level(kSword), 2);
    EXPECT_EQ(player.has("playerInfo", "gl"), 1000 - price);

    // The price changes while he thinks about it: he is not charged another one.
    player.press("Common_upgrade");
    player.server.jump(3600);
    // The jump alone isn't enough. The client must have heard of the new chance while the question
    // with the old price is still open.
    EXPECT_TRUE(
        player.patiently([&] { return 100 - gameWorld()->getModelEquipment()->getMagicValue() != price; }));
    player.press("Common_Comfirm");
    EXPECT_TRUE(player.sees("StrengthenView_SuccessRrateChanges"));
    // Nothing was bought, neither at the old price nor at the new one.
    EXPECT_EQ(player.level(kSword), 2);
    player.rest();
    EXPECT_TRUE(
        player.reads(formatString("Chance: %d%%", gameWorld()->getModelEquipment()->getMagicValue())));
}

TEST(EquipmentStrengthening, showsHowLongTheSmithsRest) {
    Smithy player;
    // Hands the client a rest that ends the given number of seconds from the server's present
    // time, without any strengthening before it.
    const auto restFor = [&](int seconds, bool isLocked = true) {
        receiveArguments(messages.cooldowns,
                         formatString(R"([{"cl": [{"id": 30, "ft": %d, "lc": %s}]}])",
                                      int(player.server.now()) + seconds, isLocked ? "true" : "false"));
        player.rest();
    };
    // From 520 the next piece leads to 570 and the one after it to 620, which is past the limit:
    // two pieces until they rest.
    restFor(520, false); // they stop at 600, and each piece takes 50
    EXPECT_TRUE(player.reads(text("EuipUpdateList_UntilRest", 2)));
    restFor(500);
    // 500 seconds are 8 minutes and 20 seconds. The seconds are left out because the clock goes on
    // running.
    EXPECT_TRUE(player.reads("00:08:"));
    player.look("smith_resting");
    // Still marked as locked, but the time is over, so no countdown may remain.
    restFor(0);
    EXPECT_FALSE(player.host.stage.sees("00:0"));
}

TEST(EquipmentStrengthening, aFingerThatStaysEndsWhereThePriceHasDoubled) {
    constexpr int kSilver = 20'000;
    Smithy player;
    // Raises the limit, so that the price and not the armoury ends the series.
    player.own("castle", "bl", json::parse(R"([{"rid": 0, "lv": 12}, {"rid": 6, "lv": 12}])"));
    player.fill("sl", kSilver);
    player.rest();
    const Point button =
        player.host.stage.find(text("strengthenView_strengthenUpgrade"))->getWorldBox().centre();
    player.host.stage.press(button);
    EXPECT_TRUE(player.sees("Repeat_Doubled"));
    player.save("smith_doubled");
    const int level = player.level(kSword);
    // The series has to stop early: more than 15000 of the 20000 must be left.
    EXPECT_GT(player.purse("sl"), kSilver * 3 / 4);
    // The finger still lies there for two seconds and is then lifted. Neither may start another
    // attempt.
    player.pass(2);
    player.host.stage.release(button);
    EXPECT_EQ(player.level(kSword), level);
}

// The next level is dearer, and whoever taps before the answer hasn't seen that.
TEST(EquipmentStrengthening, takesNoPriceThatNobodyHasSeen) {
    Smithy player;
    player.fill("sl", 10000);
    player.rest();
    const Node* button = player.host.stage.find(text("strengthenView_strengthenUpgrade"));
    // Worked out before the taps, so that all three hit the same spot whatever the screen does
    // afterwards.
    const Point place = button->getWorldBox().centre();
    // All three taps are queued before a single frame runs, so no answer can come between them.
    for (int i = 0; i < 3; ++i) {
        touches().put(0, TouchPhase::Began, place);
        touches().put(0, TouchPhase::Ended, place);
    }
    player.host.stage.frame();
    player.rest();
    // One attempt at 80 was paid, whether it succeeded or not. A second one would show here as a
    // lower sum.
    EXPECT_EQ(player.has("playerInfo", "sl"), 10000 - 80);
}
