// The formations, played by fingers: who is carried where, and what the server is asked for.
#include "Classes/heroes/ArmyView.h"
#include "Classes/heroes/FormationNews.h"
#include "Classes/models/FormationPlaces.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/Named.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"
#include "tests/models.h"
#include "tests/strip.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Numbers run down each column, and the columns go from right to left. Number 1 gives {612, 220},
// 4 the middle {479, 220}, and 5 the place below it, {479, 87}. Both divisions are meant to be
// whole ones.
Point place(int number) { // of the grid, in the window
    return Point{479, 220} + Point{float(1 - number / 3), float(1 - number % 3)} * 133;
}
// Two in a row, 118 apart, and each row 126 lower. Number 2 begins the second row at {83, 373}.
Point head(int number) { // in the list, before it is scrolled
    return {83 + 118 * float(number % 2), 499 - 126 * float(number / 2)};
}

// A player with a Diamond of level 5: places 1, 3, 4 and 7 are open, 5 is not yet. Heroes 14 and 26 stand in
// the first two.
class Camp {
public:
    // The window is opened first and then gets its heroes, castle, sciences and formations, as
    // from a server. So each test also relies on an open window taking in news. The last step
    // throws away what opening it has asked for, so that a test hears only of its own doings.
    explicit Camp(int heroes = 3, Size shape = kShapes[0]) : host(shape), requests_(host) {
        gameWorld()->getModelPlayerInfo();
        receiveArguments(messages.player, R"([{"gs": 400}])"); // the tavern is open
        ArmyView::open(ArmyView::Formation);
        host.stage.step(0.3f);
        Json::Value roster;
        for (int i = 0; i < heroes; ++i) {
            Json::Value hero;
            // The first three are 14, 26 and 3. From the fourth on they count up from 30, which
            // keeps them apart from those. The levels rise by one from 5, so the last is the
            // strongest.
            hero["rid"] = i == 0 ? 14 : i == 1 ? 26 : i == 2 ? 3 : 27 + i;
            hero["glv"] = 5 + i;
            roster["agl"].append(hero);
        }
        receiveArguments(messages.heroes, "[" + json::write(roster) + "]");
        receiveArguments(messages.castle, R"([{"bl": [{"rid": 0, "lv": 80}]}])");
        // Entry 1 is the Diamond with its 5, and entry 3 the Goose Line with 1. Some tests send
        // this list again with a higher entry 3.
        receiveArguments(messages.sciences,
                         R"([{"scl": [0, 5, 0, 1, 0, 1, 0, 0, 10, 0, 1, 0, 1, 0, 1, 1]}])");
        receiveArguments(messages.formations, R"([{"df": 0, "fl": [[-1, 14, -1, 26, -1, -1, -1, -1, -1]]}])");
        LoadingMgr::shared()->reset();
        host.stage.step(0.3f);
        asked();
    }

    // Sends a request of its own as a mark and reads until that has come through. What was asked
    // before it must then have arrived, so an empty answer really means that nothing was asked.
    // The mark's five characters are cut off. Each call uses up what it returns.
    std::string asked() { // since the last time
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(RequestId(99));
        std::string all;
        while (!all.ends_with("99 []")) all += requests_.get(1);
        return all.substr(0, all.size() - 5);
    }
    Stage& stage() { return host.stage; }
    Point at(Point window) const { return window + adapterGetLeftBottomOffset(); }
    // Goes through at(), so it suits each shape. The tests that press or tap bare points of the
    // grid or the list do so with the first shape.
    void drag(Point from, Point to) { host.stage.drag(at(from), at(to)); }

    // Must be declared before requests_, which is built from it.
    Host host;

private:
    Requests requests_;
};

} // namespace

TEST(Formation, looks) {
    for (const Size shape : kShapes) {
        Camp camp(3, shape);
        camp.host.look("heroes_formation");
    }
    Camp camp;
    Strip strip(camp.stage(), {0, 0, 960, 640}, 4);
    camp.stage().press(head(2));
    // Eight pictures on the way to place 3, the last one exactly there, and then four more of the
    // landing.
    for (int i = 1; i <= 8; ++i) {
        camp.stage().move(head(2) + (place(3) - head(2)) * (float(i) / 8));
        strip.add(0.03f);
    }
    camp.stage().release(place(3));
    for (int i = 0; i < 4; ++i) strip.add(0.03f);
    strip.save("heroes_formation_drag");
}

// The news is shown without the army's window, and its long text is found by its words. The lower
// edge of the label has to stay above the first row's plumes.
TEST(Formation, longWordsStayAboveTheField) {
    constexpr float kPlumes = 440; // of the first row
    Camp camp;
    camp.stage().back(); // the words alone
    camp.stage().step(0.3f);
    auto* const news = FormationNews::create();
    ui::add(camp.host.window(), news, {{274, 21}});
    const std::string words =
        "It ends much the same. Usually no hero falls. Hua Tuo loses men to their horse archers.";
    news->showHero(26, words);
    camp.stage().step(0.3f);
    camp.host.look("heroes_formation_words");
    const Node* const label = camp.stage().find(words);
    // The next line reads from the label, so the test must stop here if there is none.
    ASSERT_TRUE(label);
    EXPECT_GE(label->getWorldBox().origin.y, kPlumes);
}

// Each case begins with 14 on place 1 and 26 on place 3. The expected text is the formation's
// number and its nine places, and an empty one means that the server is not asked at all.
TEST(Formation, aFingerCarriesHeroes) {
    const Point nowhere{800, 60};
    const struct {
        const char* what;
        Point from, to;
        const char* asked;
    } kCases[] = {
        {"from the list into a place", head(2), place(4), "[0,[-1,14,-1,26,3,-1,-1,-1,-1]]"},
        {"from the list, in another's stead", head(2), place(1), "[0,[-1,3,-1,26,-1,-1,-1,-1,-1]]"},
        {"from the list, though he stands already", head(0), place(4), "[0,[-1,-1,-1,26,14,-1,-1,-1,-1]]"},
        {"from the list to another's place", head(0), place(3), "[0,[-1,26,-1,14,-1,-1,-1,-1,-1]]"},
        {"from the list to where he stands", head(0), place(1), ""},
        {"from the list to nowhere", head(0), nowhere, ""},
        {"to a free place", place(1), place(7), "[0,[-1,-1,-1,26,-1,-1,-1,14,-1]]"},
        {"to another's place", place(1), place(3), "[0,[-1,26,-1,14,-1,-1,-1,-1,-1]]"},
        {"between two places, nearer to one", place(1), place(4) + Point{60, 0},
         "[0,[-1,-1,-1,26,14,-1,-1,-1,-1]]"},
        {"to his own place", place(1), place(1) + Point{40, 0}, ""},
        {"to a place that is not open yet", place(1), place(5), ""},
        {"out of the formation", place(1), nowhere, "[0,[-1,-1,-1,26,-1,-1,-1,-1,-1]]"},
        {"to where no place will ever be", place(1), place(0), "[0,[-1,-1,-1,26,-1,-1,-1,-1,-1]]"},
    };
    for (const Size shape : kShapes) {
        Camp camp(3, shape);
        for (const auto& [what, from, to, asked] : kCases) {
            camp.drag(from, to);
            // The name of the request is put in front only where one is expected, or "nothing"
            // could never match.
            EXPECT_EQ(camp.asked(), *asked ? std::string("lineUp ") + asked : "") << what;
            // The refusal puts the heroes back, and without it the next case would begin with the
            // changed formation. It is sent even where nothing was asked.
            receiveArguments(messages.lineUp, "[-1]"); // refused: all is as before
            camp.stage().step(0.3f);
        }
    }
}

// The first tap chooses, either on the grid or in the list, and the second names the free place.
// He who stood on place 3 leaves it empty.
TEST(Formation, whomHeHasChosenGoesToTheFreePlaceThatHeTaps) {
    for (const auto& [from, asked] : {std::pair(place(3), "lineUp [0,[-1,14,-1,-1,-1,-1,-1,26,-1]]"),
                                      {head(2), "lineUp [0,[-1,14,-1,26,-1,-1,-1,3,-1]]"}}) {
        Camp camp;
        camp.stage().tap(from);
        // A second's pause keeps the two taps from counting as a double one.
        camp.stage().step(1);
        camp.stage().tap(place(7));
        EXPECT_EQ(camp.asked(), asked);
    }
}

// Two taps a second apart are no double tap. Of three quick ones the first two take him out, and
// the third meets an empty place and must not ask again.
TEST(Formation, aDoubleTapTakesAHeroOut) {
    Camp camp;
    camp.stage().tap(place(1));
    camp.stage().step(1);
    camp.stage().tap(place(1));
    EXPECT_EQ(camp.asked(), "");
    camp.stage().step(1);
    for (int taps = 0; taps < 3; ++taps) camp.stage().tap(place(1)); // one too many
    EXPECT_EQ(camp.asked(), "lineUp [0,[-1,-1,-1,26,-1,-1,-1,-1,-1]]");
}

// The second drag takes hero 3 from place 4, where the server has not put him yet. The answer to
// the first request then arrives late and speaks of place 4, but must not pull him back from 7.
// The last drag proves it, for it finds him there.
TEST(Formation, whatIsAskedIsShownUntilTheServerHasDecided) {
    Camp camp;
    camp.drag(head(2), place(4));
    camp.drag(place(4), place(7)); // before any answer
    EXPECT_EQ(camp.asked(), "lineUp [0,[-1,14,-1,26,3,-1,-1,-1,-1]]lineUp [0,[-1,14,-1,26,-1,-1,-1,3,-1]]");
    receiveArguments(messages.formationChanged, "[0,[-1,14,-1,26,3,-1,-1,-1,-1]]");
    receiveArguments(messages.lineUp, "[0]");
    camp.stage().step(0.3f);
    camp.drag(place(7), place(4)); // he still stands where he was put last
    EXPECT_EQ(camp.asked(), "lineUp [0,[-1,14,-1,26,3,-1,-1,-1,-1]]");
}

// The Diamond has level 5, and place 5 says that it opens at 10. A tap on it leaves the formations
// for the sciences.
TEST(Formation, aClosedPlaceLeadsToWhatOpensIt) {
    Camp camp;
    EXPECT_TRUE(camp.stage().sees(text("ArmyFormationView_Opens", 10)));
    camp.stage().tap(place(5));
    camp.stage().step(0.5f);
    EXPECT_FALSE(camp.stage().sees(text("ArmyFormationView_InUse")));
    EXPECT_TRUE(camp.stage().sees("Diamond")) << "under Science";
}

// So he sees what they are worth in it. Nothing is ordered before he says so.
TEST(Formation, anotherFormationTakesOverWhoStandsNow) {
    constexpr Point kGooseLine{820, 231};
    Camp camp;
    receiveArguments(messages.sciences, R"([{"scl": [0, 5, 0, 5, 0, 1, 0, 0, 10, 0, 1, 0, 1, 0, 1, 1]}])");
    // Sends both formations at once: the Diamond with three heroes, and the Goose Line as the case
    // wants it.
    const auto stand = [](const char* others) {
        receiveArguments(messages.formations,
                         std::string(R"([{"df": 0, "fl": [[-1, 14, -1, 26, 3, -1, -1, -1, -1], )") + others +
                             "]}]");
    };
    stand("[3, -1, -1, -1, -1, -1, -1, -1, -1]"); // an old line-up
    camp.stage().tap(kGooseLine);
    camp.stage().step(0.3f);
    camp.host.look("heroes_formation_taken_over");
    EXPECT_EQ(std::ranges::count(camp.stage().texts(), "4"), 1) << "the free place, at the lower rear";
    EXPECT_EQ(camp.asked(), "");
    camp.stage().tap(text("ArmyFormationView_UseThisFormation"));
    // The line-up goes first, so that the formation is already filled when it is chosen.
    EXPECT_EQ(camp.asked(), "lineUp [1,[14,-1,-1,26,3,-1,-1,-1,-1]]chooseFormation [1]");
    receiveArguments(messages.lineUp, "[-1]");
    receiveArguments(messages.chooseFormation, "[-1]");
    LoadingMgr::shared()->reset();
    // Three heroes stand here, as many as in the one in use. It is left as he made it, and only
    // the choice is asked for.
    stand("[3, -1, -1, 14, 26, -1, -1, -1, -1]"); // as full: his own
    camp.stage().step(0.3f);
    camp.stage().tap(text("ArmyFormationView_UseThisFormation"));
    EXPECT_EQ(camp.asked(), "chooseFormation [1]");
}

// Others fight in the one in use by now, but he has arranged this one himself.
TEST(Formation, whatHeHasArrangedByHandIsStillThereAgainstAnotherFoe) {
    constexpr int kGooseLine = 1;
    Camp camp(4);
    ModelFormation::Line foes;
    foes[4] = {26, 300};
    // Sets the foe in the model and sends the sciences anew, which raises the Goose Line to 2,
    // then opens that formation by its name. It is done again after the window was reopened.
    const auto face = [&] {
        gameWorld()->getModelFormation()->face(foes, nullptr);
        receiveArguments(messages.sciences,
                         R"([{"scl": [0, 5, 0, 2, 0, 1, 0, 0, 10, 0, 1, 0, 1, 0, 1, 1]}])");
        camp.stage().step(0.3f);
        camp.stage().tap(ui::named(formatString("formation %d", kGooseLine))->getWorldBox().centre());
        camp.stage().step(0.3f);
    };
    face();
    // Hero numbers in the list and points of the Goose Line, whose columns stand closer together:
    // 112 apart, not 133. They are its places 0, 4 and 8.
    const std::pair<int, Point> moves[] = {{2, {554, 353}}, {3, {442, 220}}, {1, {330, 87}}};
    for (const auto& [hero, to] : moves) camp.drag(head(hero), to);
    const std::string asked = camp.asked();
    receiveArguments(messages.lineUp, "[0]");
    // Only the end is compared, as each of the drags asks for a line-up of its own and the last
    // one holds all three.
    EXPECT_TRUE(asked.ends_with("lineUp [1,[3,-1,-1,-1,30,-1,-1,-1,26]]")) << asked;
    camp.stage().back();
    receiveArguments(messages.formations, R"([{"df": 0, "fl": [[-1, 14, -1, 26, -1, -1, -1, -1, -1],
                                                               [3, -1, -1, -1, 30, -1, -1, -1, 26]]}])");
    ArmyView::open(ArmyView::Formation);
    camp.stage().step(0.3f);
    camp.asked();
    face();
    // The Diamond now holds 14 and 26. If its heroes were taken over here, a line-up would be
    // asked for before the choice.
    camp.stage().tap(text("ArmyFormationView_UseThisFormation"));
    EXPECT_EQ(camp.asked(), "chooseFormation [1]");
}

// Places 0 to 2 are the front and 6 to 8 the rear. Hero 3 keeps place 1, the only one in front
// that the Diamond has open. Hero 14, also from the front, goes to the middle row on 3, and 26,
// who stood there, makes room and goes to 7. The Camp is needed for the levels that open the
// places.
TEST(Formation, whoStandsInFrontIsNobodysRearguardInAnotherOne) {
    Camp camp(4);
    const ModelFormation::Places snake = {-1, 3, 14, 26, -1, 30, -1, -1, -1}, // the Diamond has one in front
        diamond = {-1, 3, -1, 14, 30, -1, -1, 26, -1};
    EXPECT_EQ(formations::takeOver(snake, 0), diamond);
}

// Four heroes stand in the Diamond, and the Goose Line of level 2 has room for three. Hero 14 is
// the one with the lowest level, 5 against 6, 7 and 8, and is named as staying behind.
TEST(Formation, theBestStandWhereThereIsNoPlaceForAll) {
    constexpr Point kGooseLine{820, 231};
    Camp camp(4); // each a level higher than the one before
    receiveArguments(messages.sciences, R"([{"scl": [0, 5, 0, 2, 0, 1, 0, 0, 10, 0, 1, 0, 1, 0, 1, 1]}])");
    receiveArguments(messages.formations, R"([{"df": 0, "fl": [[-1, 26, -1, 14, 3, -1, -1, 30, -1]]}])");
    camp.stage().tap(kGooseLine);
    camp.stage().step(0.3f);
    EXPECT_TRUE(camp.stage().sees("Stays at home: Gongsun Zan."));
    camp.host.look("heroes_formation_at_home");
}

// The words need both a free place and a hero at home. Once Han Dang stands on 4, place 7 is still
// free but the words go.
TEST(Formation, namesWhoCouldFillAFreePlace) {
    Camp camp;
    const std::string words = text("ArmyFormationView_FreePlace", "Han Dang");
    EXPECT_TRUE(camp.stage().sees(words));
    camp.drag(head(2), place(4));
    EXPECT_FALSE(camp.stage().sees(words)) << "one is still free, but nobody is left";

    constexpr int kHuaXiong = 48;
    receiveArguments(messages.heroes, R"([{"agl": [{"rid": 2, "glv": 9}, {"rid": 48, "glv": 9}]}])");
    // Both have level 9, so this fixes who is chosen when two are equal.
    EXPECT_EQ(formations::findBestAtHome({})->getRid(), kHuaXiong) << "both lead as many men";
}

// No answer ever comes to this drag. For 10.5 seconds the hero is shown where he was put; then the
// failure is told, and the old line-up returns.
TEST(Formation, showsNoPlaceThatTheServerNeverGave) {
    Camp camp;
    const Image before = camp.stage().picture();
    camp.drag(head(0), place(4));
    camp.stage().step(9);
    EXPECT_NE(camp.stage().picture().pixels, before.pixels);
    camp.stage().step(1.5f);
    EXPECT_NE(camp.stage().picture().pixels, before.pixels);
    passOver();
    camp.stage().step(0.5f);
    EXPECT_TRUE(camp.stage().sees(text("LoadingMgr_ObtainDataFail")));
    // The message must have gone too before the pictures are compared, for they have to agree in
    // each pixel.
    camp.stage().step(5);
    EXPECT_EQ(camp.stage().picture().pixels, before.pixels);
}

// A second finger tries a tab, the list and another hero while the first one carries. Only the
// first one's hero may be asked for. When he has landed the tab answers again, so nothing stays
// locked.
TEST(Formation, otherFingersWaitUntilTheHeroHasLanded) {
    Camp camp;
    Stage& stage = camp.stage();
    const Point tavern = stage.find("Tavern")->getWorldBox().centre();
    stage.press(place(1));
    stage.move(place(4));
    for (const Point other : {tavern, head(2), place(3)}) {
        stage.press(other, 1);
        // Out to a free place and back again, so the second finger would be noticed whether it
        // dragged or tapped.
        stage.move(place(7), 1);
        stage.move(other, 1);
        stage.release(other, 1);
    }
    stage.release(place(4));
    EXPECT_EQ(camp.asked(), "lineUp [0,[-1,-1,-1,26,14,-1,-1,-1,-1]]");
    EXPECT_TRUE(stage.sees("Gongsun Zan")); // and nobody else is told about
    stage.tap("Tavern");
    EXPECT_FALSE(stage.sees(text("ArmyFormationView_InUse")));
}

TEST(Formation, aCancelledTouchChangesNothing) {
    Camp camp;
    const Image before = camp.stage().picture();
    camp.stage().press(place(1));
    camp.stage().move(place(4));
    // Lets one frame pass with the hero in the air, so that the cancelling has something to undo.
    camp.stage().frame();
    touches().cancelAll();
    camp.stage().step(0.3f);
    EXPECT_EQ(camp.asked(), "");
    EXPECT_EQ(camp.stage().picture().pixels, before.pixels);
}

// The tab, and later the whole window, goes while a hero is carried. Lifting the finger afterwards
// must ask for nothing. The drag in between shows that a formation opened again takes heroes as
// before.
TEST(Formation, mayDisappearUnderAFinger) {
    Camp camp;
    Stage& stage = camp.stage();
    stage.press(place(1));
    stage.move(place(4));
    SFGameSimulator::sendLocal(LocalMessage::SelectArmyTab,
                               int(ArmyView::Recruit)); // the tutorial shows the tavern
    stage.step(0.1f);
    stage.release(place(4));
    EXPECT_EQ(camp.asked(), "");
    stage.tap("Formation");
    camp.drag(place(1), place(4));
    EXPECT_EQ(camp.asked(), "lineUp [0,[-1,-1,-1,26,14,-1,-1,-1,-1]]");

    stage.press(head(2));
    stage.move(place(7));
    CCWinForm::uppermost()->closeCCWinForm();
    stage.release(place(7));
    EXPECT_EQ(camp.asked(), "");
}

TEST(Formation, tellsMoreAboutTheChosenHero) {
    Camp camp;
    // One from the grid and one from the list. The tap on the portrait then opens the details of
    // whoever was chosen last.
    for (const auto& [hero, name] : {std::pair{place(3), "Hua Tuo"}, {head(2), "Han Dang"}}) {
        camp.stage().tap(hero);
        camp.stage().tap(Point{352, 504});
        EXPECT_TRUE(camp.stage().sees(name));
        EXPECT_TRUE(camp.stage().sees(text("ArmyRecruitView_Dismissal")));
        // Closed before the next turn, as the details would lie over the list.
        CCWinForm::uppermost()->closeCCWinForm();
    }
}

// Up and down from anywhere in it; any other way takes a hero along, and so does one that leaves the list.
TEST(Formation, aLongListCanBeScrolled) {
    Camp camp(60);
    camp.host.look("heroes_formation_60");
    const Point first = head(0), third = head(4);
    // Two rows of 126 upwards, with a slight drift of 20 to the side that must not turn it into a
    // carrying.
    camp.drag(third, third + Point{20, 252});
    camp.stage().tap(first);
    EXPECT_FALSE(camp.stage().sees("White Riders")); // he was there
    // Back by 258, a little more than the 252 before, so the first hero is in his old place again.
    camp.drag(first + Point{0, -210}, first + Point{0, -468});
    camp.stage().tap(first);
    EXPECT_TRUE(camp.stage().sees("White Riders"));
    EXPECT_EQ(camp.asked(), "");

    // Mostly sideways, 145 against 27, and so it carries the hero.
    camp.drag(head(5), place(7));
    EXPECT_TRUE(camp.asked().starts_with("lineUp "));
    // 279 down and only 145 to the side, which alone would look like scrolling. It ends outside
    // the list, and that makes it a carrying.
    camp.drag(head(1), place(7)); // steeply
    EXPECT_TRUE(camp.asked().starts_with("lineUp "));
}
