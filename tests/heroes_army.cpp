// The army's window and its sciences, played by taps.
#include "Classes/heroes/ArmyView.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/Pointing.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/NextSteps.h"
#include "Classes/ui/Reward.h"
#include "rules/Messages.h"
#include "tests/answering.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// A player of some game step, with an academy and merit, outside his castle.
class General : public Player {
public:
    // The values are written first and then awaited, because the model learns of them later. A
    // window opened before both the merit and the academy's level have arrived would show the old
    // ones. Whoever adds a value that a test depends on at once should await it here too.
    explicit General(int gameStep, int academy = 1, int merit = 1000, Size shape = kShapes[0])
        : Player(shape) {
        start();
        play("Zhao");
        own("playerInfo", "gs", gameStep);
        own("playerInfo", "jg", merit);
        // Number 8 is the academy, as the wait below shows by reading it back. The list is
        // replaced as a whole, so number 0 has to be given along with it.
        own("castle", "bl",
            json::parse(formatString(R"([{"rid": 0, "lv": 30}, {"rid": 8, "lv": %d}])", academy)));
        EXPECT_TRUE(patiently([=] {
            return gameWorld()->getModelPlayerInfo()->getJunGond() == merit &&
                   gameWorld()->getModelMainCastle()->getBuilding(buildings::Academy).getLv() == academy;
        }));
        SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true); // nothing lies below
    }
    void open(ArmyView::Tab tab) {
        ArmyView::open(tab);
        rest();
    }
    bool shows(const char* key) const { return host.stage.sees(text(key)); }
    // Points are written as places in the window. On a screen of another shape the window begins
    // elsewhere, and without this offset the taps would miss.
    static Point at(Point window) { return window + adapterGetLeftBottomOffset(); }
    // Reads the player's record and not the window, so it tells what was really bought.
    int level(int science) const { return has("science", "scl")[science].asInt(); }
};

} // namespace

// Follows the merit through one purchase, then through the refusals: too little merit, a formation
// that the hall is about to bring, and an academy that is too low. It is played anew on each
// shape, because the taps go to fixed points.
TEST(Army, sciencesAreRaisedWithMerit) {
    for (const Size shape : kShapes) {
        General player(400, 12, 25, shape);
        player.open(ArmyView::Science);
        player.look("heroes_science");
        const Point upgrade = player.at({868, 480});
        // However often this taps, one level is bought. It costs 10, so 25 leaves 15, and the next
        // one at 20 is out of reach.
        player.hammer(upgrade);
        EXPECT_TRUE(player.reads("Sharp Blades (Lv. 1)"));
        EXPECT_EQ(player.level(0), 1);
        EXPECT_EQ(player.has("playerInfo", "jg"), 15);
        player.look("heroes_science_raised");

        player.host.stage.tap(upgrade); // the next level costs 20
        // 20 are needed and 15 are there.
        EXPECT_TRUE(player.reads("5 merit missing."));
        player.fill("jg", 1000);
        // Waits until the window shows the new sum. A tap before that could still be judged by the
        // old one.
        EXPECT_TRUE(player.reads("1,000"));
        player.host.stage.tap(upgrade);
        EXPECT_TRUE(player.reads("Sharp Blades (Lv. 2)"));

        player.tapAt({100, 340});
        player.look("heroes_science_support");
        player.tapAt({100, 200});
        // The list is ordered by the science's number: entry 0 is Sharp Blades, and entry 3 is the
        // Goose Line with its 6.
        player.own("science", "scl", json::parse("[2, 10, 0, 6]"));
        EXPECT_TRUE(player.reads("Goose Line (Lv. 6)"));
        EXPECT_TRUE(player.reads("Fifth place: level 10 (")) << "four levels ahead";
        player.own("science", "scl", json::parse("[2, 10, 0, 4, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 5]"));
        // The hall stands one level below the 12 that the window is to speak of.
        player.own("castle", "bl", json::parse(R"([{"rid": 0, "lv": 11}, {"rid": 8, "lv": 12}])"));
        // Going to the support and back lets the tab be built from the new levels.
        player.tapAt({100, 340});
        player.tapAt({100, 200});
        EXPECT_TRUE(player.reads(" merit) or Main Hall 12")) << "nobody need pay";
        EXPECT_TRUE(player.reads("Main Hall 12 brings Plum Blossom by itself, with 4 places."));
        player.look("heroes_science_formation");
        player.host.stage.tap(upgrade);
        EXPECT_TRUE(player.sees("TipMgr_hero_science_upgrade_resp31"));
        player.own("science", "scl", json::parse("[2, 10, 0, 6, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 6]"));
        player.tapAt({100, 340});
        EXPECT_TRUE(player.reads("Irrigation (Lv. 6)"));
        player.host.stage.tap(upgrade);
        // Irrigation stands at 6, and the academy at 12 is too low for more. This refusal offers a
        // way out, and the button leads to the academy itself.
        EXPECT_TRUE(player.sees("TipMgr_hero_science_upgrade_resp21"));
        player.press("mainTaskView_Tofinish_Btn");
        EXPECT_TRUE(player.reads("Academy"));
        EXPECT_TRUE(ui::named("shengji")) << "its own window, over the castle";
    }
}

// The finger is not lifted before the words appear, so the buying goes on under it: 10 of the 25
// go for the first level, and the second at 20 lacks 5. Lifting it must not buy anything more.
TEST(Army, aFingerThatStaysOnAScienceReadsWhatIsMissing) {
    General player(400, 12, 25);
    player.open(ArmyView::Science);
    const Point upgrade = ui::named("science 0")->getWorldBox().centre();
    player.host.stage.press(upgrade);
    EXPECT_TRUE(player.reads(text("Repeat_Missing", Reward{Reward::Merit, 5}.inWords())));
    player.save("heroes_science_missing");
    player.host.stage.release(upgrade);
    EXPECT_EQ(player.level(0), 1);
}

// The tutorial asks by the science's number and not by a button. Science 1 rises to level 2 while
// the support is open, which has nothing to show with an academy of level 2.
TEST(Army, theTutorialRaisesSciencesWhateverIsShown) {
    General player(400, 2);
    player.open(ArmyView::Science);
    SFGameSimulator::sendLocal(LocalMessage::Tutor, 25); // the support
    player.rest();
    EXPECT_TRUE(player.sees("ArmyScienceView_Nothing"));
    player.look("heroes_science_nothing");
    SFGameSimulator::sendLocal(LocalMessage::Tutor, 40, 1);
    EXPECT_TRUE(player.patiently([&] { return player.level(1) == 2; }));
}

// The hall has brought it.
TEST(Army, aFormationThatTheAcademyCannotTeachYetSaysFromWhenOn) {
    General player(400, 2);
    player.own("science", "scl", json::parse("[2, 10, 0, 6]"));
    player.open(ArmyView::Science);
    player.tapAt({100, 200});
    EXPECT_TRUE(player.reads("Goose Line (Lv. 6)"));
    player.look("heroes_science_ahead");
    player.tapNamed("science 3");
    EXPECT_TRUE(player.sees("TipMgr_hero_science_upgrade_resp21"));
}

// The same request is followed twice. With no merit the window still opens on the formations, but
// no button is pointed at; with 1000 it is the one of science 1.
TEST(Army, nobodyPointsAtWhatHeCannotPay) {
    for (const int merit : {0, 1000}) {
        General player(400, 12, merit);
        std::string pointed;
        // Takes the place of the pointer as long as it lives. It is made within the loop, after
        // the empty string that it fills, so nothing is carried over from the case before.
        const Answering guide(pointing::pointAt, [&](const std::string& button) { pointed = button; });
        hooks::WarpathStrongView::follow(Remedy::Formation, 1);
        player.rest();
        EXPECT_TRUE(player.host.stage.sees("Diamond"));
        EXPECT_EQ(pointed, merit ? "science 1" : "");
    }
}

TEST(Army, whoeverIsSentToAScienceFindsItAtOnce) {
    constexpr int kClearMinds = 11; // far down
    General player(400, 25);
    // Compared with what he had, so the test does not depend on the level that a new player begins
    // with.
    const int before = player.level(kClearMinds);
    hooks::WarpathStrongView::follow(Remedy::Science, kClearMinds);
    player.rest();
    player.save("heroes_science_wanted");
    // The tap goes by name, as the row's point depends on how far the list was scrolled.
    player.tapNamed(formatString("science %d", kClearMinds));
    EXPECT_TRUE(player.patiently([&] { return player.level(kClearMinds) == before + 1; }));
}

// One step below 400 the science has no tab, and asking for it opens the formation. The guide's
// event shows this: it comes when the formation is left, so at 399 it is told and at 400 it is
// not.
TEST(Army, aTabComesWithTheCampaign) {
    std::string told;
    const Answering guide(hooks::GuideMgr::triggerGuideEvent, [&](int event) {
        if (event == 75000) told += "left the formation ";
    });
    for (const int step : {399, 400}) {
        General player(step);
        hooks::ArmyView::switchTableViewScience();
        player.rest();
        EXPECT_EQ(player.shows("ArmyView_ScienceTechnology"), step == 400);
        EXPECT_EQ(player.host.stage.sees("Sharp Blades"), step == 400);
        player.host.stage.back();
        EXPECT_FALSE(player.shows("ArmyView_Lineup"));
        // The exchange empties the record as it reads it, so each check sees only what happened
        // since the last one.
        EXPECT_EQ(std::exchange(told, ""), step == 400 ? "" : "left the formation ") << "he saw nothing else";

        hooks::ArmyView::switchTableViewRecruit();
        // Coming from the recruits to the formation tells nothing yet. Only going back from there
        // does.
        SFGameSimulator::sendLocal(LocalMessage::SelectArmyTab, int(ArmyView::Formation));
        player.rest();
        EXPECT_TRUE(player.host.stage.sees("Diamond"));
        EXPECT_EQ(std::exchange(told, ""), "");
        player.host.stage.back();
        EXPECT_EQ(std::exchange(told, ""), "left the formation ");
    }
}

TEST(Army, aNewPlayerPutsHisHeroesIntoTheirPlaces) {
    // The first two are portraits in the list. The others are places of the Diamond: kRight is
    // number 1 and kUpper is number 3 in the record's list.
    constexpr Point kSecond{199, 508}, kThird{83, 400}, kRight{612, 220}, kUpper{479, 353};
    General player(0);
    player.own("general", "crl", json::parse("[14, 26]"));
    for (const int hero : {14, 26}) SFGameSimulator::shared()->sendActionRequest(messages.recruitHero, hero);
    player.open(ArmyView::Formation);
    player.tapAt(kSecond);
    EXPECT_TRUE(player.reads("Gongsun Zan"));
    player.look("heroes_formation_new"); // the hero who came with him stands already
    // Waits until the record of the first formation equals these nine places. A -1 is an empty
    // one.
    const auto stand = [&](const char* places) {
        const Json::Value wanted = json::parse(places);
        return player.patiently([&] { return player.has("formation", "fl")[0] == wanted; });
    };
    player.host.stage.drag(kSecond, kUpper);
    EXPECT_TRUE(stand("[-1, 1, -1, 14, -1, -1, -1, -1, -1]"));
    // This changes hero 1 and hero 14 over, which gives [-1, 14, -1, 1]. The next drag puts 26 in
    // the stead of hero 1, who leaves the formation. Both must arrive in this order, though the
    // second does not wait for an answer to the first.
    player.host.stage.drag(kRight, kUpper);
    player.host.stage.drag(kThird, kUpper); // without a pause
    EXPECT_TRUE(stand("[-1, 14, -1, 26, -1, -1, -1, -1, -1]"));
    EXPECT_EQ(player.complaint(), "");
    player.look("heroes_formation_filled");

    player.tapAt({352, 504}); // the chosen hero's portrait
    player.save("heroes_formation_details");
    // The same drag as above, which would change the two over if it reached the grid through the
    // details.
    player.host.stage.drag(kRight, kUpper); // he lies below that
    player.host.stage.back();
    player.rest();
    // Going back closed the details alone, and the formation is as it was.
    EXPECT_TRUE(player.shows("ArmyView_Lineup"));
    EXPECT_TRUE(stand("[-1, 14, -1, 26, -1, -1, -1, -1, -1]"));
}

// Choosing a formation is two things in one: its line-up is filled from the one in use, and it
// becomes the default. Then the other way round: an empty formation cannot be chosen, and the
// default stays.
TEST(Army, fightsInTheFormationThatThePlayerChooses) {
    General player(0);
    player.own("science", "scl", json::parse("[0, 1, 0, 1]"));
    player.open(ArmyView::Formation);
    EXPECT_TRUE(player.sees("ArmyFormationView_InUse"));
    player.tapAt({820, 231}); // the Goose Line
    EXPECT_TRUE(player.reads("Goose Line"));
    player.look("heroes_formation_other");
    player.press("ArmyFormationView_UseThisFormation"); // who stood in the other one comes along
    EXPECT_TRUE(player.sees("ArmyFormationView_Formation2"));
    EXPECT_TRUE(player.sees("ArmyFormationView_InUse"));
    EXPECT_EQ(player.has("formation", "df"), 1);
    EXPECT_EQ(player.has("formation", "fl")[1], json::parse("[1, -1, -1, -1, -1, -1, -1, -1, -1]"));

    player.tapAt({736, 231}); // the Diamond again
    // From place 1 to place 8, which the Diamond does not have open. That takes its only hero out.
    player.host.stage.drag({612, 220}, {346, 87});
    player.press("ArmyFormationView_UseThisFormation");
    EXPECT_TRUE(player.sees("TipMgr_hero_set_default_formation_resp31")); // nobody stands there
    EXPECT_EQ(player.has("formation", "df"), 1);
}

// Opens and closes each tab on three evenings and counts the living objects after each. Anything
// that a window forgets to release makes the third count higher than the second.
TEST(Army, leavesNothingBehind) {
    General player(400, 12);
    std::vector<int> alive; // after the first evening, which loads pictures and tables
    for (int evening = 0; evening < 3; ++evening) {
        for (const auto tab : {ArmyView::Recruit, ArmyView::Formation, ArmyView::Science}) {
            player.open(tab);
            player.host.stage.back();
        }
        // What is being closed may need a few frames to go, so the count waits for them.
        player.rest();
        alive.push_back(Object::countAlive());
    }
    EXPECT_EQ(alive[1], alive[2]);
}
