// The gifts of the tutorial: their boxes, opened, left and found again.
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/quests/GuideMgr.h"
#include "Classes/quests/GuideReward.h"
#include "Classes/quests/GuideView.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameWorld.h"
#include "tests/answering.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

#include <set>

using namespace engine;

namespace {

// Searches the guide's steps from the start for the first that gives this gift. The reference
// points into the guide's data; without a match it is an empty row, whose step and id belong to
// nothing.
const ModelGuideItem& stepOf(int gift) {
    for (const ModelGuideItem& step : gameWorld()->getModelGuide()->getGuideData()) {
        if (step.getNovice() == gift) return step;
    }
    return emptyRow<ModelGuideItem>();
}

// A player in the tutorial, who also writes down which events the guide is told of. Those events
// are the sign that a gift has been received and the lesson goes on.
class Newcomer : public Player {
public:
    explicit Newcomer(Size shape = kShapes[0]) : Player(shape) {
        beTaught();
        start();
        play("Zhao");
    }
    // Goes to the battle map and back, because a gift that is still waiting shows its box when the
    // castle is entered.
    void lookIntoCastle() {
        ActiveOption::openBattleView();
        rest();
        ActiveOption::openCastleView();
        rest();
    }
    // Brings the game to the step, marks that step as finished and then asks for its reward. The
    // result tells whether a box came: true the first time, false for a gift he already has.
    bool closesStep(int gift) {
        const ModelGuideItem& step = stepOf(gift);
        fill("gs", step.getGameStep());
        GuideProgressMgr::shared()->setFinish(convertToString(step.getid_()), GuideProgressMgr::Step);
        return guide::openReward(step);
    }
    bool seesBox() const { return host.stage.find(kBox) != nullptr; }
    void tapBox() { tapAt({480, 320}); }

    // A set, so it tells whether an event came, not how often.
    std::set<int> events;

private:
    static constexpr int kBox = 810;
    // Stands after events on purpose: members are built in the order of declaration and destroyed
    // in reverse, so the set exists as long as something can be written into it.
    const Answering<void(int)> tutor_{hooks::GuideMgr::triggerGuideEvent,
                                      [this](int event) { events.insert(event); }};
};

} // namespace

TEST(QuestsGifts, openWithATap) {
    for (const Size shape : kShapes) {
        Newcomer player(shape);
        // One player takes these gifts one after the other. np holds the number of the last one,
        // which is why it is compared after each.
        for (const int gift : {27, 64, 102, 104, 210}) {
            ASSERT_TRUE(player.closesStep(gift));
            player.pass(0.3f);
            player.save(formatString("gift_%d", gift));
            player.tapBox();
            EXPECT_TRUE(player.reads("You receive:"));
            player.pass(0.5f);
            player.host.stage.save(formatString("gift_%d_open_%d", gift, int(shape.width)));
            // There is no second tap: the opened box has to go away by itself in this time.
            player.pass(1.8f);
            EXPECT_FALSE(player.seesBox());
            EXPECT_FALSE(player.host.stage.sees("+5,000")) << "he has read it";
            player.pass(1);
            EXPECT_EQ(player.has("playerInfo", "np"), gift);
            EXPECT_FALSE(player.closesStep(gift));
        }
        // None of the five gifts changes the gold.
        EXPECT_EQ(player.purse("gl"), 100);
        for (const int event : {78000, 78100, 78200, 78300, 78400})
            EXPECT_TRUE(player.events.contains(event));
    }
}

TEST(QuestsGifts, waitUntilTheyAreOpened) {
    for (const int gift : {27, 64}) {
        // The first gift is claimed by a message of its own, so a fault has to be set on the right
        // one.
        const RequestId claim = gift == 27 ? messages.earnLessonGift : messages.openLessonGift;
        Newcomer player;
        const int silver = player.purse("sl");
        ASSERT_TRUE(player.closesStep(gift));
        player.rest(); // the server hears of it
        player.comeBack();
        for (const practice::Fault fault :
             {practice::Fault::Failing, practice::Fault::Hanging, practice::Fault::Nonsense}) {
            // A refusal and a senseless answer put the box off until the next start. Silence
            // doesn't: then it is back as soon as he enters the castle again.
            const bool isRefused = fault != practice::Fault::Hanging;
            ASSERT_TRUE(player.seesBox()) << gift;
            player.server.fail(claim, fault);
            player.tapBox();
            EXPECT_TRUE(player.patiently([&] { return !player.seesBox(); }));
            player.server.fail(claim, practice::Fault::None);
            player.save("gift_left");
            if (!isRefused) player.host.stage.back();
            player.lookIntoCastle();
            EXPECT_EQ(player.seesBox(), !isRefused) << "else it comes with the next start";
            // Brings the box back for the next fault. After silence it is already there.
            if (isRefused) player.comeBack();
        }
        player.server.fail(claim, practice::Fault::Stopped);
        player.tapBox();
        EXPECT_TRUE(player.sees("Reconnector_ConnError"));
        player.server.fail(claim, practice::Fault::None);
        player.comeBack();
        ASSERT_TRUE(player.seesBox()) << gift;
        // After four failed claims the guide still hasn't been told, or the lesson would go on
        // without the gift.
        EXPECT_FALSE(player.events.contains(gift == 27 ? 78000 : 78100));

        player.hammer(adapterGetScreenCenter() + Point{0, -150}); // "Tap to open"
        EXPECT_TRUE(player.reads("You receive:"));
        player.pass(3);
        EXPECT_TRUE(player.events.contains(gift == 27 ? 78000 : 78100));
        player.lookIntoCastle();
        EXPECT_FALSE(player.seesBox());
        // Measured from before the first claim, so a gift paid by one of the failed attempts would
        // show. Gift 27 brings no silver, gift 64 brings 5000.
        EXPECT_EQ(player.purse("sl") - silver, gift == 27 ? 0 : 5000);
    }
}

// The game may end before it hears that he has had one.
TEST(QuestsGifts, areGivenOnce) {
    Newcomer player;
    const int silver = player.purse("sl");
    for (const int gift : {27, 64}) {
        const RequestId claim = gift == 27 ? messages.earnLessonGift : messages.openLessonGift;
        ASSERT_TRUE(player.closesStep(gift));
        player.rest();
        // The claim is carried out but its answer is lost. After the next start there must be no
        // box, while np already names the gift.
        player.server.fail(claim, practice::Fault::Unheard);
        player.tapBox();
        EXPECT_TRUE(player.sees("Reconnector_ConnError"));
        player.server.fail(claim, practice::Fault::None);
        player.comeBack();
        EXPECT_FALSE(player.seesBox()) << gift;
        EXPECT_EQ(player.has("playerInfo", "np"), gift);
    }
    // The 5000 belong to gift 64 and have come once, though the client saw an error.
    EXPECT_EQ(player.purse("sl"), silver + 5000);
}

// Somebody who has played before there was a tutorial.
TEST(QuestsGifts, comeWithoutWordsToWhoKnowsTheGame) {
    constexpr int kFourthMap = 3010;
    Newcomer player;
    player.fill("gs", kFourthMap);
    player.lookIntoCastle();
    // closesStep is not called here: the game step alone makes the boxes come, and opening one
    // brings the next without a look at the map.
    for (const int gift : {27, 64, 102, 104}) {
        ASSERT_TRUE(player.seesBox()) << gift;
        player.tapBox();
        player.pass(3);
        EXPECT_EQ(player.has("playerInfo", "np"), gift);
    }
    EXPECT_FALSE(player.seesBox()) << "the last one has its words still to come";
}

// From the box to the hero who wears what was in it, by taps alone.
TEST(QuestsGifts, leadOnInTheTutorial) {
    Player player;
    player.beTaught();
    player.start();
    player.play("Zhao");
    // The ids of the steps up to and including the one that gives gift 27, in the order of the
    // data. Written as the guide's progress, they make the next start begin right after that step,
    // with the box still to be opened.
    Json::Value known;
    for (const ModelGuideItem& step : gameWorld()->getModelGuide()->getGuideData()) {
        known.append(convertToString(step.getid_()));
        if (step.getNovice() == 27) break;
    }
    player.own("guide", "guide", known);
    player.own("playerInfo", "gs", 200);
    player.comeBack();

    // The second piece worn by his first hero; 6 is the one from the box.
    const auto armour = [&] { return player.has("general", "agl")[0]["ee"][1]; };
    // Ends as soon as the piece is worn. Twelve taps are the limit, so a guide that is stuck fails
    // the test instead of running on.
    for (int i = 0; i < 12 && armour() != 6; ++i) {
        player.save(formatString("gift_road_%02d", i));
        const GuideView* const view = GuideMgr::getView();
        // Taps where the guide points, or the middle of the screen when it shows no circle. No
        // button is named, so the road depends on the guide alone.
        player.host.stage.tap(view && view->getRadius() > 0 ? view->getCentre() : adapterGetScreenCenter());
        player.pass(4);
    }
    EXPECT_EQ(armour(), 6);
}
