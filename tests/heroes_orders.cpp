// What the player knows of his own orders against a foe, and of a better one that he hasn't found yet.
#include "Classes/heroes/FormationChange.h"
#include "Classes/heroes/OrderRiddle.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "tests/host.h"

#include <gtest/gtest.h>

namespace {

using Places = ModelFormation::Places;
// The same two men, 1 and 2, stand in three different ways, with -1 for a place where nobody
// stands. kOther swaps the two of kNow; what the tests need is that no two of the three are equal.
const Places kNow{1, 2, -1}, kOther{2, 1, -1}, kThird{-1, 1, 2};

// A board that shows these numbers.
class Board : public Outlook {
public:
    static Board* create(const Prospect& prospect) { return engine::make<Board>(prospect); }
    bool init(const Prospect& prospect) {
        prospect_ = prospect;
        return true;
    }
    // Neither call touches prospect_, so settle and tell read just the numbers that the board was
    // created with, whatever order they ask it to show.
    void show(const ModelFormation::Battle&, const Places&, const Places&) override {}
    void tryBesides(const ModelFormation::Battle&, const Places&) override {}
    bool isExact() const override { return true; }
    bool isKnown() const override { return true; }
    Fate getFate(Side, int) const override { return {1}; }
    std::string getStory(Side, int) const override { return {}; }
    std::vector<int> getOpponents(Side, int) const override { return {}; }
    const Reason& getReason() const override { return reason_; }
    Prospect getProspect() const override { return prospect_; }
    double getStanding() const override { return 0; }
    std::optional<Prospect> recall(const ModelFormation::Battle&, const Places&) const override { return {}; }
    int64_t countMissing() const override { return 0; }

private:
    Prospect prospect_;
    Reason reason_;
};

} // namespace

// Of all that differs he reads what counts most.
TEST(Orders, areComparedByWhatHeSees) {
    // Comes before kCases, whose rows already call text() while they are built.
    const Host host;
    // The numbers are read from left to right, and the first that differs decides. In the first
    // row 7 becomes 9, so he reads "better by 2" although the second number falls as well. In the
    // next, 3 becomes 2 and he reads of one star fewer, though the third number rises from 12 to
    // 14. The fourth number decides only where the first three are equal.
    const struct {
        Prospect before, now;
        std::string words;
    } kCases[] = {
        {{7, 3, 12}, {9, 2, 12}, text("ArmyFormationView_Better", 2)},
        {{7, 3, 12}, {7, 2, 14}, text("ArmyFormationView_FewerStars", 1)},
        {{7, 3, 12}, {7, 3, 14}, text("ArmyFormationView_FewerFall")},
        {{0, 0, 0, 40}, {0, 0, 0, 30}, text("ArmyFormationView_Farther", 10)},
        {{7, 3, 12}, {7, 3, 12}, text("ArmyFormationView_NotBetter")},
    };
    for (const auto& [before, now, words] : kCases) {
        FormationChange change;
        Places places(ModelFormation::PLACES, -1);
        // The first board gives the numbers that tell later compares with. The order settled here
        // is empty, as are the foes.
        change.settle(places, *Board::create(before), *FormationGrid::create(), *FormationFoes::create({}));
        // One man in the first place makes the order differ from the settled one, so two different
        // orders are compared.
        places.front() = 1;
        EXPECT_EQ(change.tell(places, *Board::create(now)).words, words);
    }
}

TEST(Orders, knowWhereHeHasStoodBetter) {
    // The first field of an order tells here (0) from elsewhere. Here {5, 1, 4} is already better
    // than {5, 1, 3}; elsewhere it takes a higher first number, as in {6, 1, 3}. A gain in the
    // first number can also be too dear: {9, 4, 13} isn't offered to one who has {8, 4, 14}, but
    // is to one who has {7, 4, 14}.
    const struct {
        const char* what;
        Prospect now;
        std::vector<KnownOrder> tried;
        const Places* better; // nothing: he stands best
        // Stricter than having nothing better to offer: {8, 4, 14} against {9, 4, 13} is no
        // progress, though getBetter gives nothing.
        bool isProgress;
    } kCases[] = {
        {"the first one", {5, 1, 3}, {}, nullptr, true},
        {"a few men here", {5, 1, 3}, {{0, kOther, {5, 1, 4}}}, &kOther, false},
        {"a few men elsewhere", {5, 1, 3}, {{0, kNow, {5, 1, 3}}, {1, kOther, {5, 1, 4}}}, nullptr, false},
        {"a battle elsewhere", {5, 1, 3}, {{0, kNow, {5, 1, 3}}, {1, kOther, {6, 1, 3}}}, &kOther, false},
        {"a battle for more men", {8, 4, 14}, {{0, kOther, {9, 4, 13}}}, nullptr, false},
        {"two battles for more men", {7, 4, 14}, {{0, kOther, {9, 4, 13}}}, &kOther, false},
        {"the best of all", {5, 1, 3}, {{0, kOther, {6, 1, 3}}, {2, kThird, {8, 2, 3}}}, &kThird, false},
        {"more men in the same order", {5, 1, 3}, {{0, kNow, {8, 2, 3}}}, nullptr, false},
        {"more than ever", {9, 2, 5}, {{0, kOther, {6, 1, 3}}}, nullptr, true},
    };
    for (const auto& [what, now, known, better, isProgress] : kCases) {
        TriedOrders tried;
        EXPECT_EQ(tried.judge({0, kNow, now}, known), isProgress) << what;
        // Nothing is compared as an empty order, so a null on one side only fails here instead of
        // being followed.
        EXPECT_EQ(tried.getBetter() ? tried.getBetter()->places : Places(), better ? *better : Places())
            << what;
        // Whatever was offered belongs to the place he leaves, so it has to be gone at once.
        tried.turnElsewhere();
        EXPECT_FALSE(tried.getBetter()) << what;
    }
}

TEST(Orders, areARiddleThatOnlyHisOwnMoveSolves) {
    const struct {
        const char* what;
        // The first decides whether move() is called before judge(), the second is handed to
        // judge() as it is.
        bool isMoved, isHisOwnProgress;
        Prospect reached;
        bool isSolved;
    } kCases[] = {
        {"found", true, true, {8, 2, 5}, true},
        {"nearly", true, true, {7, 2, 5}, false},
        {"more soldiers", false, true, {8, 2, 5}, false},
        {"with help", true, false, {8, 2, 5}, false},
    };
    const OrderRiddle::Stand before{{}, 0, kNow}, after{{}, 0, kOther};
    OrderRiddle::Stand elsewhere = after;
    // The same places as in after, but with a foe more: a riddle holds only against the foes for
    // whom it was posed.
    elsewhere.foes[4] = {14, 300};
    for (const auto& [what, isMoved, isHisOwnProgress, reached, isSolved] : kCases) {
        OrderRiddle riddle;
        // The answer in mind is kThird, yet in the case "found" he stands as kOther. Reaching {8,
        // 2, 5} solves the riddle, not standing in the very order that was known.
        riddle.pose({0, kThird, {8, 2, 5}}, before);
        EXPECT_TRUE(riddle.isOpen(before, {5, 1, 3})) << what;
        // Who already has the numbers of the answer has nothing left to find.
        EXPECT_FALSE(riddle.isOpen(before, {8, 2, 5})) << what;
        EXPECT_FALSE(riddle.isOpen(elsewhere, {5, 1, 3})) << what;
        // Without this step the same numbers came from something other than his move, and the
        // riddle stays unsolved.
        if (isMoved) riddle.move(kOther);
        riddle.judge(after, reached, isHisOwnProgress);
        EXPECT_EQ(riddle.isSolved(after), isSolved) << what;
        EXPECT_FALSE(riddle.isSolved(elsewhere)) << what;
    }
}

// After a move he has read why he loses; the next hint says whom to move.
TEST(Orders, areHintedAtOneThingAfterTheOther) {
    OrderHints hints;
    for (const auto hint : {OrderHints::Why, OrderHints::Whom, OrderHints::Where}) {
        hints.giveNext("Zhang Jiao", kNow);
        EXPECT_EQ(hints.getLast("Zhang Jiao", kNow), hint);
    }
    EXPECT_EQ(hints.getLast("Zhang Jiao", kOther), OrderHints::None);
    // In a new order against the same foe the hints go on at Whom: Why isn't told a second time.
    hints.giveNext("Zhang Jiao", kOther);
    EXPECT_EQ(hints.getLast("Zhang Jiao", kOther), OrderHints::Whom);
    // Hints are counted for each foe apart, so Lu Bu begins at Why, though the order is the one
    // that Zhang Jiao has just been asked about.
    hints.giveNext("Lu Bu", kOther);
    EXPECT_EQ(hints.getLast("Lu Bu", kOther), OrderHints::Why);
    // Where was given for kNow, but hints for another order and another foe have followed, and
    // that help no longer counts.
    EXPECT_FALSE(hints.hasHelped("Zhang Jiao"));
}
