// Where the tutorial points: at buttons that stand still, by its table, and at what moves, by asking.
#include "Classes/heroes/ArmyView.h"
#include "Classes/models/GuideProgressMgr.h"
#include "Classes/models/ModelCD.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelGuide.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelScience.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/quests/ArrowGuideView.h"
#include "Classes/quests/GuideMgr.h"
#include "Classes/quests/GuideView.h"
#include "Classes/quests/StoryView.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/Pointing.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/BarButton.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFMenuItemImage.h"
#include "engine/actions/action.h"
#include "engine/input/touches.h"
#include "engine/system/clock.h"
#include "rules/Messages.h"
#include "tests/buttons.h"
#include "tests/models.h"
#include "tests/players/gear_owner.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Tutorial, pointsAtButtonsWhereTheyStand) {
    constexpr float kRounding = 1.5f; // half pixels
    constexpr char kRemedy[] = "; measure anew with bench/tutorial_places, then run tools/tables/make";
    // Copies, since they are needed after the host that lent them has gone.
    std::vector<ModelGuideItem> steps;
    {
        const Host host;
        for (const ModelGuideItem& step : gameWorld()->getModelGuide()->getGuideData()) steps.push_back(step);
    }
    for (const Size shape : kShapes) {
        // Two maps of the same buttons: one stays whole for looking up, the other loses each
        // button that a step names. What is left in it at the end is pointed at by nobody.
        std::map<std::string, Places> unknown = findButtons(shape);
        const std::map<std::string, Places> buttons = unknown;
        for (const ModelGuideItem& step : steps) {
            const std::string& name = step.getTitle();
            // Steps without a name or with a special way of pointing have no fixed place to
            // compare. They leave before the erase, so a button that only such steps name is still
            // reported below.
            if (name.empty() || step.getSpecial() != -1) continue; // those move
            unknown.erase(name);
            ASSERT_TRUE(buttons.contains(name)) << name;
            for (const int kingdom : {0, 1, 2}) {
                // The place in the table is given for each kingdom and measured from the edge or
                // corner that the step's alignment picks. One pixel off in both directions makes a
                // length of about 1.41 and passes, two pixels in one direction fail.
                const Point way = step.getArrow(kingdom) - buttons.at(name)[size_t(step.getAlignment())];
                EXPECT_LE(way.length(), kRounding)
                    << shape.width << ": the button \"" << name << "\" of step " << step.getid_()
                    << " has moved" << kRemedy;
            }
        }
        for (const auto& [name, places] : unknown)
            ADD_FAILURE() << "no step knows \"" << name << "\"" << kRemedy;
    }
}

TEST(Tutorial, isToldWhereThingsAre) {
    for (const Size shape : kShapes) {
        Player player(shape);
        player.start();
        player.play("Zhao");
        // Only buildings listed here stand in his castle. The wait on the next line is needed
        // because the news has to travel from the server to the model before anybody can be asked
        // about them.
        player.own("castle", "bl", json::parse(R"([{"rid": 0, "lv": 21}, {"rid": 8, "lv": 5}])"));
        EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelMainCastle()->isBuildingExist(8); }));
        // Sends an order to whatever screen is listening and returns the places that were
        // answered. The pointer is set up before the order goes out, or it would miss the answer;
        // an empty list means that nobody knew the thing.
        const auto ask = [&](int order, int target) {
            const Pointer pointer;
            SFGameSimulator::sendLocal(LocalMessage::Tutor, order, target);
            player.pass(0.5f);
            return pointer.places;
        };
        using enum buildings::Building;
        for (const int building : {Hall, Academy}) {
            // Drags the castle 600 across and 400 up or down, the other way for the second
            // building. The answer must therefore tell where the house is now and not where it
            // stands in a castle at rest.
            const Point middle = adapterGetScreenCenter(), away{300, building == Hall ? 200.0f : -200.0f};
            player.host.stage.drag(middle - away, middle + away);
            const std::vector<Point> places = ask(TutorOrder::WhereIs, building);
            ASSERT_EQ(places.size(), 1u);
            // Proves the place by using it: a tap there has to open the window with the button
            // "shengji".
            player.host.stage.tap(places[0]);
            player.rest();
            EXPECT_TRUE(ui::named("shengji")) << building;
            player.host.stage.back();
            player.rest();
        }
        EXPECT_EQ(ask(TutorOrder::WhereIs, SilverMine).size(), 1u);
        EXPECT_TRUE(ask(TutorOrder::WhereIs, Workshop).empty()) << "it is not built";
        EXPECT_EQ(ask(TutorOrder::WhereIsButton, BarButton::Heroes).size(), 1u);

        // The castle lives on behind the campaign, and is silent.
        ActiveOption::openBattleView();
        player.rest();
        EXPECT_TRUE(ask(TutorOrder::WhereIsButton, BarButton::Heroes).empty());
        // The same order means something else on each screen: with target 0 the campaign answers
        // with an army, and the world further down with a capital. Both are again proved by a tap.
        const std::vector<Point> armies = ask(TutorOrder::WhereIs, 0);
        ASSERT_EQ(armies.size(), 1u);
        player.host.stage.tap(armies[0]);
        player.rest();
        EXPECT_TRUE(ui::named("attack"));

        ActiveOption::openWorldView();
        player.rest();
        const std::vector<Point> capitals = ask(TutorOrder::WhereIs, 0);
        ASSERT_EQ(capitals.size(), 1u);
        player.host.stage.tap(capitals[0]);
        player.rest();
        EXPECT_TRUE(ui::named("move"));
    }
}

namespace {

// A screen of the game on which the tutorial speaks, without a server: lessons are told by their ids.
class School : public Host {
public:
    // Calls up the models first, then changes to the screen, and tells of the player last, so that
    // his record meets a screen that is ready. Without gear the heroes own nothing, which the
    // lesson about the smiths depends on.
    explicit School(const char* screen = "castleScene", bool hasGear = true) {
        gameWorld()->getModelPlayerInfo();
        gameWorld()->getModelGeneral(); // what lessons ask for
        gameWorld()->getModelEquipment();
        gameWorld()->getModelMainTarget();
        gameWorld()->getModelMainCastle();
        gameWorld()->getModelScience();
        gameWorld()->getModelFormation();
        gameWorld()->getModelTrain();
        gameWorld()->getModelCD();
        if (hasGear) receiveArguments(messages.gear, R"([{"el": [{"id": 6, "rid": 1001}]}])"); // the elders'
        SFGameSimulator::shared()->getSceneMgr()->switchWith(screen, true);
        knows("[]");
    }
    // Takes the known steps as the text of a JSON list. The other numbers default to a beginner of
    // level 1 at game step 0, and the silver is the same for everybody.
    void knows(const std::string& steps, int gameStep = 0, int level = 1) {
        receiveArguments(
            messages.player,
            formatString(R"([{"kid": 0, "lv": %d, "gs": %d, "sl": 9000, "guide_data": {"guide": %s}}])",
                         level, gameStep, steps));
    }
    // 0 can stand for nothing because no test expects a step of that number.
    static int shown() { // nothing: 0
        const GuideView* const view = GuideMgr::getView();
        return view ? view->getStep().getid_() : 0;
    }
    // Raises an event as the game would and returns the step that is shown a second later. Waiting
    // for the server is cleared first, since it would never end here and could keep a lesson away.
    int raise(int event) {
        LoadingMgr::shared()->reset(); // no server answers here
        hooks::GuideMgr::triggerGuideEvent(event);
        stage.step(1);
        return shown();
    }
    // Like back() and leave() it gives the new step a second to appear before it tells its number.
    int tap() {
        stage.tap(adapterGetScreenCenter());
        stage.step(1);
        return shown();
    }
    int back() {
        stage.back();
        stage.step(1);
        return shown();
    }
    // Does nothing but wait when no lesson is shown, so loops may call it after an event that
    // brought none.
    int leave() { // as two taps elsewhere do
        if (const GuideView* const view = GuideMgr::getView()) GuideMgr::shared()->putAside(view->getStep());
        stage.step(1);
        return shown();
    }
};
constexpr int kCastle = 4, kCampaign = 1, kStoryRead = 40, kLevel6 = 31;

} // namespace

TEST(Tutorial, speaksStepByStep) {
    School school;
    // The tap makes 200001 a step he has heard, while 200002 is only put aside. The next event
    // therefore begins with 200002.
    EXPECT_EQ(school.raise(kCastle), 200001);
    EXPECT_EQ(school.tap(), 200002);
    EXPECT_EQ(school.leave(), 0) << "put aside";
    EXPECT_EQ(school.raise(kCastle), 200002) << "it comes again, without what he has heard";
    // Other events don't push an open lesson away. The news of the level isn't lost, though: it is
    // kept and comes as 200201 after two quiet minutes.
    EXPECT_EQ(school.raise(kLevel6), 200002);
    EXPECT_EQ(school.raise(kCampaign), 200002);
    EXPECT_EQ(school.tap(), 200003);
    EXPECT_EQ(school.tap(), 0) << "the gate's button isn't there, and this is not the campaign";
    school.stage.step(120);
    EXPECT_EQ(School::shown(), 200201) << "what a level has opened is told once he has had some peace";
    EXPECT_EQ(school.tap(), 0);

    school.knows("[]", 100);
    EXPECT_EQ(school.raise(kCastle), 0) << "the rebels are beaten already";
}

// A server may let a newcomer in before it tells of him, and needn't say that he knows nothing.
TEST(Tutorial, waitsForHisRecord) {
    // Neither record has a list of known steps. The first has no game step either and counts as a
    // beginner's, the second has got to 100 and needs no introduction.
    for (const auto& [record, shown] : {std::pair(R"([{"nn": "Zhao", "kid": 0, "lv": 1}])", 200001),
                                        {R"([{"nn": "Zhao", "kid": 0, "lv": 1, "gs": 100}])", 0}}) {
        School school;
        GuideProgressMgr::shared()->destory();
        // Without a record the event shows nothing but is remembered: once the record is there,
        // the lesson comes without being raised again.
        EXPECT_EQ(school.raise(kCastle), 0);
        receiveArguments(messages.player, record);
        school.stage.step(1);
        EXPECT_EQ(School::shown(), shown);
    }
}

// Not every server tells with a victory how far he has come. The next player begins anew.
TEST(Tutorial, goesOnWithEachVictory) {
    // The same army with another last number, and another army with the same number, both bring
    // nothing. Only the first row moves him on.
    for (const auto& [victory, shown] :
         {std::pair{"[0, 1002, {}, 0]", 200030}, {"[0, 1002, {}, 1]", 0}, {"[0, 1005, {}, 0]", 0}}) {
        // His record says game step 0 and isn't sent again, so 200030 can come only from the
        // victory itself. Since each row has its own school, the later ones also show that nothing
        // is carried over.
        School school("battleScene");
        hooks::SFGameWorld::getGuideListener();
        receiveArguments(messages.armyBeaten, victory);
        EXPECT_EQ(school.raise(kCampaign), shown) << victory;
    }
}

TEST(Tutorial, leavesAloneWhoKnowsBetter) {
    School school;
    // Put aside once, the lesson comes back; put aside a second time, it stays away.
    for (const int shown : {200001, 200001, 0}) {
        EXPECT_EQ(school.raise(kCastle), shown);
        school.leave();
    }
}

// Where the button of a lesson would do nothing, or he has used it already, the lesson doesn't come.
TEST(Tutorial, pointsAtNothingInVain) {
    const std::string smiths = "[200060, 200061, 200064, 200065, 200067, 200068, 200069, 200062, 200063]",
                      scholars = "[200043, 200052, 200070, 200071, 200072, 200073, 200074, 200900]";
    // Each row names a lesson that comes, and one piece of news that makes it useless. The known
    // steps and the game step are chosen so that no other lesson takes its place once it has
    // dropped out.
    const struct {
        const char* screen;
        int event;
        std::string known;
        int gameStep, shown;
        ReplyId message;
        const char* news; // after which nothing is left to show
    } kCases[] = {
        {"battleScene", kCampaign, smiths, 550, 200085, messages.trainings,
         R"([{"pn": 2, "tl": [{"gi": 1, "tt": 0}]}])"},
        {"castleScene", kCastle, "[200900]", 200, 200040, messages.castle,
         R"([{"bl": [{"rid": 0, "lv": 2}]}])"}, // whoever has left her at any point
        {"castleScene", kCastle, scholars, 400, 200080, messages.sciences, R"([{"scl": [90]}])"},
        {"castleScene", kCastle, scholars, 400, 200080, messages.sciences, R"([{"scl": [0, 1, 0, 0, 1]}])"},
        {"battleScene", kCampaign, "[]", 250, 200060, messages.cooldowns,
         R"([{"cl": [{"id": 30, "ft": 2000000000, "lc": true}]}])"},
        {"battleScene", kCampaign, "[]", 250, 200060, messages.gear,
         R"([{"el": [{"id": 7, "rid": 1, "lv": 2, "egn": "Zhao"}]}])"},
        {"castleScene", kCastle, "[200043, 200052, 200070, 200071, 200084, 200900]", 400, 200072,
         messages.formations, R"([{"df": 0, "fl": [[-1, 14, -1, -1, -1, -1, -1, -1, -1]]}])"},
    };
    for (const auto& [screen, event, known, gameStep, shown, message, news] : kCases) {
        // Runs the row twice from the same beginning, without the news and with it. The first run
        // keeps the second honest: nothing would also be shown if the row were set up wrongly.
        for (const bool isGrey : {false, true}) {
            School school(screen);
            // The common ground of all rows: hall and academy at level 1, one hero, an empty
            // formation and one piece of gear at level 1. The news changes just one of these, as
            // when hero 14 takes a place or the gear rises to level 2.
            receiveArguments(messages.castle, R"([{"bl": [{"rid": 0, "lv": 1}, {"rid": 8, "lv": 1}]}])");
            receiveArguments(messages.heroes, R"([{"agl": [{"rid": 14}]}])");
            receiveArguments(messages.formations,
                             R"([{"df": 0, "fl": [[-1, -1, -1, -1, -1, -1, -1, -1, -1]]}])");
            receiveArguments(messages.sciences, R"([{"scl": [0, 1]}])");
            receiveArguments(messages.gear, R"([{"el": [{"id": 7, "rid": 1, "lv": 1, "egn": "Zhao"}]}])");
            school.knows(known, gameStep);
            // Sent by itself because knows() doesn't tell of it. It adds to the record and leaves
            // the steps just told as they are.
            receiveArguments(messages.player, R"([{"jg": 500}])");
            if (isGrey) receiveArguments(message, news);
            EXPECT_EQ(school.raise(event), isGrey ? 0 : shown) << shown;
        }
    }
}

// The result of a battle then offers no next army.
TEST(Tutorial, leadsToTheTavernBeforeTheNextArmy) {
    constexpr int kRider = 1009, kOthers = 1010;
    // Both armies meet the same record, so only the army decides. 1009 is the rider, and after him
    // the tavern comes first.
    for (const auto& [army, isFirst] : {std::pair{kOthers, false}, {kRider, true}}) {
        School school("battleScene");
        school.knows("[200060, 200061, 200064, 200065, 200067, 200068, 200069, 200062, 200063]", 400);
        hooks::StoryMgr::defeated(army, "Warpath");
        // The question is asked by reference. Whoever has a lesson sets the flag, and it stays
        // false when nobody answers.
        bool hasLesson = false;
        attention::hasLesson(hasLesson);
        EXPECT_EQ(hasLesson, isFirst) << army;
    }
}

// Whoever hasn't dressed a hero yet has nothing that smiths could strengthen.
TEST(Tutorial, leavesTheSmithsToThoseWhoWearSomething) {
    // -1 is an empty slot and 1 a piece he wears. The elders' gear is left out by the second
    // argument, so that nothing but the slot can decide.
    for (const auto& [piece, shown] : {std::pair{-1, 0}, {1, 200060}}) {
        School school("battleScene", false);
        receiveArguments(messages.heroes, formatString(R"([{"agl": [{"rid": 14, "ee": [%d]}]}])", piece));
        school.knows("[]", 250);
        EXPECT_EQ(school.raise(kCampaign), shown);
    }
}

// Soldiers are called up once somebody lacks them, and not before.
TEST(Tutorial, callsNobodyUpWhileTheBarracksAreFull) {
    // The hero has a single soldier in both rows. With 3000 in the barracks he can be filled up
    // from there and nobody is called; with none the lesson comes.
    for (const auto& [waiting, shown] : {std::pair{3000, 0}, {0, 200065}}) {
        School school("battleScene");
        receiveArguments(messages.heroes, R"([{"agl": [{"rid": 14, "glv": 1, "scn": 1}]}])");
        receiveArguments(messages.formations, R"([{"df": 0, "fl": [[-1, 14, -1, -1, -1, -1, -1, -1, -1]]}])");
        school.knows("[200060, 200064]", 260);
        receiveArguments(messages.player, formatString(R"([{"sn": %d, "fd": 100}])", waiting));
        EXPECT_EQ(school.raise(kCampaign), shown);
    }
}

// Nobody rises above the main hall: who lives in a hut is led home before he sends heroes to their teachers.
TEST(Tutorial, raisesTheHallBeforeTheHeroes) {
    const std::string smiths = "[200060, 200061, 200064, 200065, 200067, 200068, 200069, 200062, 200063]";
    // The hero is at level 1 in both rows. Under a hall of level 1 he can rise no further, so the
    // way leads home with 200088; under level 2 there is room, and 200085 sends him to his
    // teachers.
    for (const auto& [hall, shown] : {std::pair{1, 200088}, {2, 200085}}) {
        School school("battleScene");
        receiveArguments(messages.castle, formatString(R"([{"bl": [{"rid": 0, "lv": %d}]}])", hall));
        receiveArguments(messages.heroes, R"([{"agl": [{"rid": 14, "glv": 1}]}])");
        school.knows(smiths, 550);
        EXPECT_EQ(school.raise(kCampaign), shown);
    }
}

// Whoever has raised the academy by himself isn't told to.
TEST(Tutorial, raisesTheAcademyOnce) {
    // The hall stands at 9 each time, so it hinders neither row. Only the level of the academy
    // differs, and at 7 the lesson has nothing left to ask for.
    for (const auto& [academy, shown] : {std::pair{1, 200098}, {7, 0}}) {
        School school;
        receiveArguments(messages.castle,
                         formatString(R"([{"bl": [{"rid": 0, "lv": 9}, {"rid": 8, "lv": %d}]}])", academy));
        school.knows(
            "[200043, 200052, 200070, 200071, 200072, 200073, 200074, 200082, 200083, 200084, 200900]", 550);
        EXPECT_EQ(school.raise(kCastle), shown);
    }
}

// The finger points at the spear. Whoever drags it as he has been told goes on, and whoever drops it sees
// again where it lies.
TEST(Tutorial, letsHimDragWhereItPoints) {
    constexpr int kMounted = 77000, kSpearLies = 200056, kDressed = 200055, kYueJin = 1, kArmour = 6;
    constexpr Point kSlots{460, 222}, kNowhere{820, 120};
    Player player;
    player.start();
    player.play("Zhao");
    receiveArguments(messages.player,
                     R"([{"gs": 200, "guide_data": {"guide": [200043, 200050, 200051, 200052]}}])");
    ActiveOption::openInForm("ArmyEquipmentView", "ArmyView_Equipment");
    player.rest();
    // The armour goes on first, without a lesson, so that the spear is what remains to be dragged.
    SFGameSimulator::shared()->sendActionRequest(messages.putOn, kYueJin, kArmour);
    player.rest();
    hooks::GuideMgr::triggerGuideEvent(kMounted);
    // Stricter than the id alone: a lesson that exists but isn't built or shown yet wouldn't be
    // ready for the tap or the drag that follows.
    const auto isShown = [](int step) {
        const GuideView* const view = GuideMgr::getView();
        return view && view->isShown() && view->isBuilt() && view->getStep().getid_() == step;
    };
    ASSERT_TRUE(player.patiently([&] { return isShown(200053); }));
    player.pass(1);
    player.host.stage.tap(adapterGetScreenCenter());
    // The spear is dropped beside the slots first and into them second. Each round waits for the
    // same step anew, so the second begins only if the failed attempt has brought the lesson back.
    for (const Point target : {kNowhere, kSlots}) {
        ASSERT_TRUE(player.patiently([&] { return isShown(kSpearLies); }));
        player.pass(1);
        // The piece is looked up in every round, since it may have been built anew. The target is
        // given in the coordinates of the window and has to be turned into those of the world.
        player.host.stage.drag(ui::named("piece")->getWorldBox().centre(),
                               player.host.window()->toWorld(target));
    }
    EXPECT_TRUE(player.patiently([&] { return isShown(kDressed); }));
    EXPECT_TRUE(ui::named("worn piece"));
    player.save("tutor_dragged");
}

// Whoever looks at another hero when Lady Lin dresses one sees it happen to him.
TEST(Tutorial, dressesTheHeroWhomHeSees) {
    GearOwner player({{2}}, {});
    Json::Value items(Json::arrayValue);
    // The id tells one piece from another, the rid its kind. Both start from the same text as kind
    // 1, and the armour is then changed to kind 1001.
    for (const int id : {1, 6}) { // the spear, and the armour
        items.append(json::parse(R"({"rid": 1, "lv": 1, "pn": 0, "ddl": 0, "egn": "", "rf": []})"));
        items[items.size() - 1]["id"] = id;
        if (id == 6) items[items.size() - 1]["rid"] = 1001;
    }
    player.own("equip", "el", items);
    EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelEquipment()->isEquipmentExist(6); }));
    // Opens the window on hero 26, who isn't the one it would choose by itself. The lessons below
    // have to dress him.
    ActiveOption::openInForm("ArmyEquipmentView", "ArmyView_Equipment", nullptr, 26);
    player.rest();
    hooks::GuideMgr::doEventById(lesson::PutOnArmour);
    // The armour needs these seconds to be shown before the spear follows.
    player.pass(4);
    hooks::GuideMgr::doEventById(lesson::TakeSpear);
    player.rest();
    player.save("tutor_dresses_him");
    // The second hero of the server's list now has the spear, piece 1, in his first slot and the
    // armour, piece 6, in the second.
    EXPECT_EQ(player.has("general", "agl")[1]["ee"][0], 1);
    EXPECT_EQ(player.has("general", "agl")[1]["ee"][1], 6);
}

// A new hero is led to his place, or where there is none to those who have one. Nobody pays merit for what
// the main hall soon brings.
TEST(Tutorial, leadsAHeroOnlyToAFreePlace) {
    constexpr int kRecruited = 6;
    // Two of three heroes have places already. With the science at level 1 the third finds none
    // and 200094 comes; at level 2 there is room and 200092 leads him to it.
    for (const auto& [diamond, shown] : {std::pair{1, 200094}, {2, 200092}}) {
        School school;
        receiveArguments(messages.heroes, R"([{"agl": [{"rid": 1}, {"rid": 14}, {"rid": 26}]}])");
        receiveArguments(messages.formations, R"([{"df": 0, "fl": [[-1, 14, -1, 1, -1, -1, -1, -1, -1]]}])");
        receiveArguments(messages.sciences, formatString(R"([{"scl": [0, %d]}])", diamond));
        school.knows("[200091]", 1000);
        // The lesson belongs to the window in which heroes are recruited, so that has to be open
        // when the event is raised.
        ArmyView::open(ArmyView::Recruit);
        school.stage.step(0.5f);
        EXPECT_EQ(school.raise(kRecruited), shown);
        // What follows concerns only the hero without a place: after the tap he must not be led to
        // the science that would make room.
        if (diamond > 1) continue;
        EXPECT_EQ(school.tap(), 0);
        school.stage.save("tutor_no_place");
        EXPECT_FALSE(ui::named("science 1")) << "the Diamond";
    }
}

// Of the rider who fights alone he hears before all that can wait, and again when he has left it,
// until he has come to his help. Whoever has had a target's silver needs no lesson about targets.
TEST(Tutorial, tellsAStoryInItsTime) {
    constexpr int kTargets = 200067, kRider = 200062, kFirst = 101;
    const auto reach = [](int target) {
        receiveArguments(messages.target, formatString(R"([0, {"id": %d, "ts": 1}])", target));
    };
    {
        School school("battleScene");
        school.knows("[]", 300); // he never wanted to hear of the smiths
        reach(kFirst);
        // The rider comes first, and again after having been put aside. Put aside twice, he lets
        // the lesson about targets have its turn.
        for (const int shown : {kRider, kRider, kTargets}) {
            EXPECT_EQ(school.raise(kCampaign), shown);
            school.leave();
        }
    }
    // Being at 102 means that 101 is done with and its silver paid, so no lesson is needed. At 101
    // it still is.
    for (const int target : {kFirst, kFirst + 1}) {
        School school("battleScene");
        school.knows("[]", 400);
        reach(target);
        EXPECT_EQ(school.raise(kCampaign), target == kFirst ? kTargets : 0) << "he is rescued";
    }
}

TEST(Tutorial, isNotLeftByTheBackKey) {
    School school("battleScene");
    school.knows("[]", 260);
    EXPECT_EQ(school.raise(kCampaign), 200064);
    // The key is swallowed: the same step is still there afterwards, neither closed nor passed.
    EXPECT_EQ(school.back(), 200064);
    EXPECT_EQ(school.tap(), 0);
    const Node* const gift = ui::named("gift box");
    ASSERT_TRUE(gift);
    school.back();
    // Compares the nodes themselves, so a box that was closed and opened again wouldn't pass for
    // the old one.
    EXPECT_EQ(ui::named("gift box"), gift);
    EXPECT_TRUE(gift->isShown());
    EXPECT_FALSE(LoadingMgr::shared()->isShown()) << "nobody has asked for it";
}

// Who went home without the finger needs none.
TEST(Tutorial, leadsNobodyBackHomeWhoHasBeenThere) {
    // Having heard 200030 isn't enough to end it. 200042 can only be known to somebody who got
    // home, so that step settles it.
    for (const auto& [known, shown] : {std::pair{"[200030]", 200030}, {"[200030, 200042]", 0}}) {
        School school("battleScene");
        school.knows(known, 200);
        EXPECT_EQ(school.raise(kCampaign), shown) << known;
    }
}

// What has opened is told until he has heard it or has been there.
TEST(Tutorial, tellsOfNoPlaceWhereHeHasBeen) {
    constexpr int kFarms = 8;
    // Any of three things is looked at: he knows nothing, he has heard the news, or he has a step
    // that belongs to the place itself. The last keeps the news away although it isn't in his
    // list.
    for (const auto& [known, shown] : {std::pair{"[]", 200203}, {"[200203, 200213]", 0}, {"[200308]", 0}}) {
        // The news can be asked for at the event that opens the place and at the castle's own. A
        // fresh school for each keeps the first from using up the second.
        for (const int event : {kFarms, kCastle}) {
            School school;
            school.knows(known, 5000, 11);
            EXPECT_EQ(school.raise(event), shown) << known;
        }
    }
}

// He has played before there was a tutorial: only the horse is new to him.
TEST(Tutorial, teachesNobodyWhatHeHasLongDone) {
    constexpr int kGameStep = 3010;
    // His list is empty, but his game step is far beyond the early lessons, and that alone must
    // keep them away. The horse at the castle is the one lesson left.
    for (const auto& [screen, event, shown] :
         {std::tuple{"castleScene", kCastle, 200130}, {"battleScene", kCampaign, 0}}) {
        School school(screen);
        school.knows("[]", kGameStep);
        EXPECT_EQ(school.raise(event), shown);
    }
}

// Whoever leaves before the armour has been dragged three times sees it again.
TEST(Tutorial, countsADemonstrationWhenItHasEnded) {
    constexpr int kArmour = 200052;
    School school;
    const auto isLearned = [] {
        return GuideProgressMgr::shared()->getIsFinish(convertToString(kArmour), GuideProgressMgr::Step);
    };
    // Closing the step starts the demonstration. After 2.5 seconds it is still going on and may
    // not count yet; a second later, at 3.5, the test expects it to be over.
    const auto show = [&] {
        GuideMgr::shared()->closeGuide(*gameWorld()->getModelGuide()->getGuideData().find(kArmour));
        school.stage.step(2.5f);
        EXPECT_FALSE(isLearned());
    };
    show();
    school.stage.step(1);
    EXPECT_TRUE(isLearned());

    // Forgets what the first run has taught, so that the second can show the other way out: the
    // back key ends the demonstration early, and it counts all the same.
    school.knows("[]");
    LoadingMgr::shared()->reset(); // no server answers here
    show();
    school.stage.back(); // he has seen enough
    school.stage.step(0.1f);
    EXPECT_TRUE(isLearned());
    EXPECT_FALSE(touches().getUppermostWindow()) << "nobody asks whether he leaves the game";
}

// The finger waits for the button to which somebody has sent him, and goes with the tap, or without it.
TEST(Tutorial, pointsAtWhereHeWasSent) {
    School school;
    school.knows("[]", 5000, 9);
    // The finger is found by its tag in the scene, whoever has put it there.
    const auto isPointing = [&] { return school.scene()->getChildByTag(GuideMgr::kArrow) != nullptr; };
    // Asked for before there is a button of that name. The request has to be kept until one
    // appears, as when the window is still opening.
    pointing::pointAt("shengji");
    school.stage.step(0.5f);
    SFMenuItemImage* const button = ui::button(ui::kRedButton, "Common_Comfirm", {});
    button->setPosition(adapterGetScreenCenter());
    ui::giveName(button, "shengji");
    school.scene()->addChild(button);
    school.stage.step(5);
    EXPECT_TRUE(isPointing());
    LoadingMgr::shared()->reset(); // no server answers here
    school.stage.tap(adapterGetScreenCenter());
    school.stage.step(0.1f);
    EXPECT_FALSE(isPointing());

    // A name that nobody bears: the request waits and no finger is drawn for it.
    pointing::pointAt("nowhere");
    school.stage.step(3);
    EXPECT_FALSE(isPointing());

    // The same button, now grey. It has its name still, so only its look can keep the finger away.
    ui::setLook(button, ui::kRedButton, false);
    pointing::pointAt("shengji");
    school.stage.step(3);
    EXPECT_FALSE(isPointing()) << "it would only say why not";
}

// She isn't to be seen twice, nor behind the lord when he answers her.
TEST(Tutorial, speaksWithoutHerCard) {
    School school;
    Node* const card = screens::create("MainTargetIcon");
    school.scene()->addChild(card);
    // News of a target is what the card waits for. It comes while she speaks, so the card has to
    // remember it and show itself only after she has gone.
    const auto hear = [&] {
        receiveArguments(messages.target, R"([0, {"id": 102, "ts": 0}])");
        LoadingMgr::shared()->reset(); // no server answers here
        school.stage.step(0.1f);
    };
    EXPECT_EQ(school.raise(kCastle), 200001);
    hear();
    EXPECT_FALSE(card->isVisible());
    EXPECT_EQ(school.leave(), 0);
    EXPECT_TRUE(card->isVisible());
}

// Whoever closes the window by the back key leaves no finger behind: it would keep other news waiting.
TEST(Tutorial, pointsAtNothingThatHasGone) {
    constexpr int kCloseIt = 200093;
    School school;
    GuideMgr::shared(); // tells what has his attention
    SFMenuItemImage* const button = ui::button(ui::kRedButton, "Common_Comfirm", {});
    ui::giveName(button, "close");
    school.scene()->addChild(button);
    ArrowGuideView* const finger = ArrowGuideView::create();
    school.scene()->addChild(finger, 0, GuideMgr::kArrow);
    // The finger is set up by hand, with the tag under which the game looks for it. So its end can
    // be watched without the lessons that lead there.
    finger->show(*gameWorld()->getModelGuide()->getGuideData().find(kCloseIt));
    school.stage.step(5);
    EXPECT_TRUE(school.scene()->getChildByTag(GuideMgr::kArrow));
    EXPECT_TRUE(attention::isOnFinger) << "nobody speaks, and new houses needn't wait";
    // Nobody taps: the button simply goes, as with a window that closes. The finger has to notice
    // that by itself, within a tenth of a second.
    button->removeFromParent();
    school.stage.step(0.1f);
    EXPECT_FALSE(school.scene()->getChildByTag(GuideMgr::kArrow));
}

TEST(Tutorial, isReadBeforeItCloses) {
    School school;
    school.raise(kCastle);
    // Five taps, 0.15 seconds apart. The first turns 200001 into 200002; the other four come
    // within 0.6 seconds of it, too soon for anybody to have read the new words, and are ignored.
    for (int i = 0; i < 5; ++i) {
        school.stage.press(adapterGetScreenCenter());
        school.stage.release(adapterGetScreenCenter());
        school.stage.step(0.15f);
    }
    EXPECT_EQ(School::shown(), 200002);
}

// Whoever taps beside the ring sees it close round the place.
TEST(Tutorial, showsTheWayToWhoeverTapsElsewhere) {
    constexpr int kToTheCampaign = 200004;
    School school;
    SFMenuItemImage* const button = ui::button(ui::kRedButton, "Common_Comfirm", {});
    button->setPosition(adapterGetScreenCenter());
    school.scene()->addChild(button);
    const ModelGuideItem& step = *gameWorld()->getModelGuide()->getGuideData().find(kToTheCampaign);
    // The view finds its target by the title of the step, so the button has to bear that name
    // before show() is called.
    ui::giveName(button, step.getTitle());
    GuideView* const view = GuideView::create();
    school.scene()->addChild(view);
    view->show(step);
    LoadingMgr::shared()->reset(); // no server answers here
    school.stage.step(1);
    // Without a radius there is no ring, and the widths compared below would mean nothing.
    ASSERT_GT(view->getRadius(), 0);
    // Measures the ring as it appears on the screen. The stretching is done by the parent, so the
    // size of the ring itself wouldn't change; its box in the world does.
    const auto widest = [&] {
        float width = 0;
        for (const Ref<Node>& child : view->getChildren()) {
            for (const Ref<Node>& ring : child->getChildren()) // its parent stretches it
                width = std::max(width, ring->getWorldBox().size.width);
        }
        return width;
    };
    const float before = widest();
    // Far outside the ring. It must not close the view but widen the ring to more than double,
    // which then draws in again: a second later it is less than a fifth wider than before.
    school.stage.tap(view->getCentre() + Point{-400, 200});
    school.stage.step(0.1f);
    EXPECT_GT(widest(), 2 * before);
    school.stage.save("tutor_way");
    const Node* const words = school.stage.find(text("GuideView_Beside"));
    ASSERT_TRUE(words);
    // The hint stands above or below the ring and not across the place that it explains.
    EXPECT_GT(std::abs(words->getWorldBox().centre().y - view->getCentre().y), view->getRadius());
    school.stage.step(1);
    EXPECT_LT(widest(), 1.2f * before);
    EXPECT_TRUE(view->isRunning()) << "it is no answer";
}

// Its sign is a part of the house, however high it hangs.
TEST(Tutorial, takesTheSignForTheHouse) {
    constexpr int kToTheHall = 200041;
    School school;
    // A bare node of known size takes the part of the hall. That way the place above it can be
    // worked out exactly.
    Node* const hall = ui::add(school.scene(), Node::create(), {.at = adapterGetScreenCenter()});
    hall->setContentSize({180, 140});
    ui::giveName(hall, "house 0");
    GuideView* const view = GuideView::create();
    school.scene()->addChild(view, 0, GuideMgr::kView);
    view->show(*gameWorld()->getModelGuide()->getGuideData().find(kToTheHall));
    // Comes after show(): the view has asked for the house and learns here where it is. Its centre
    // is then that of the box.
    ui::tellPlace(hall);
    LoadingMgr::shared()->reset(); // no server answers here
    school.stage.step(1);
    const Rect box = hall->getWorldBox();
    ASSERT_EQ(view->getCentre(), box.centre());
    // Twenty above the upper edge, so outside the box. A tap there has to lead on as one on the
    // house does, and no hint may appear.
    school.stage.tap(Point{box.centre().x, box.top() + 20});
    school.stage.step(0.1f);
    EXPECT_FALSE(school.stage.find(text("GuideView_Beside")));
    EXPECT_FALSE(school.scene()->getChildByTag(GuideMgr::kView)) << "it has led him there";
}

// Where words stand on all sides its bubble leaves room for the price below a button.
TEST(Tutorial, hidesNoPrice) {
    constexpr int kRecruit = 200071;
    School school;
    const ModelGuideItem& step = *gameWorld()->getModelGuide()->getGuideData().find(kRecruit);
    const Point centre = adapterGetScreenCenter();
    Node* const button =
        ui::add(school.scene(), ui::button(ui::kGreenButton, "Common_Comfirm", {}), {centre});
    ui::giveName(button, step.getTitle());
    const auto write = [&](const std::string& words, Point at) {
        return ui::add(school.scene(), ui::label(words, {.size = "size8"}),
                       {.at = centre + at, .anchor = Centre});
    };
    // The price stands close below the button. With the words on the left, on the right and above,
    // no side is free, and the bubble has to choose what it covers.
    const Node* const price = write("1,390 Silver", {0, -42});
    for (const Point at : {Point{-200, 0}, {200, 0}, {0, 100}}) write("What he reads there", at);
    GuideView* const view = GuideView::create();
    school.scene()->addChild(view, 0, GuideMgr::kView);
    view->show(step);
    LoadingMgr::shared()->reset(); // no server answers here
    school.stage.step(1);
    school.stage.save("tutor_price");
    const Node* const words = school.stage.find(step.getContent());
    ASSERT_TRUE(words);
    // The parent of the words is the bubble. Its whole box counts, since its edge would hide the
    // price as well as its text would.
    EXPECT_FALSE(words->getParent()->getWorldBox().meets(price->getWorldBox()));
}

// The ring is round, and few buttons are.
TEST(Tutorial, takesAButtonToItsEnds) {
    constexpr int kAttack = 200012;
    School school;
    const ModelGuideItem& step = *gameWorld()->getModelGuide()->getGuideData().find(kAttack);
    Node* const button =
        ui::add(school.scene(), ui::button(ui::kRedButton, "Common_Comfirm", {}), {adapterGetScreenCenter()});
    ui::giveName(button, step.getTitle());
    GuideView* const view = GuideView::create();
    school.scene()->addChild(view, 0, GuideMgr::kView);
    view->show(step);
    LoadingMgr::shared()->reset(); // no server answers here
    school.stage.step(1);
    const Rect box = button->getWorldBox();
    // One pixel inside the right end of the button.
    const Point end{box.right() - 1, box.centre().y};
    // Makes sure that this point lies beyond the ring. If the ring reached so far, the test would
    // prove nothing about the ends.
    ASSERT_GT((end - view->getCentre()).length(), view->getRadius());
    school.stage.tap(end);
    school.stage.step(0.1f);
    EXPECT_FALSE(school.stage.find(text("GuideView_Beside")));
    EXPECT_FALSE(school.scene()->getChildByTag(GuideMgr::kView)) << "it has pressed it";
}

// What has opened holds nobody up: a tap elsewhere does what it would do without the news.
TEST(Tutorial, letsHimGoWhoHasHeardTheNews) {
    constexpr int kLevel13 = 21, kArena = 200205, kWaits = 77;
    School school;
    school.knows("[]", 5000, 13);
    const ModelGuideItem& news = *gameWorld()->getModelGuide()->getGuideData().find(kArena);
    // Makes a button that shows whether it was pressed. It carries an action of 1000 seconds, and
    // its callback stops all its actions: if the action has gone, the button has had its tap.
    const auto addButton = [&](Point at) { // it ends what it does
        SFMenuItemImage* const button = ui::button(ui::kRedButton, "Common_Comfirm", {});
        static_cast<MenuItem*>(button)->setCallback({button, &Node::stopAllActions});
        Action* const waits = act::wait(1000);
        waits->setTag(kWaits);
        button->runAction(waits);
        button->setPosition(at);
        school.scene()->addChild(button);
        return button;
    };
    ui::giveName(addButton(adapterGetScreenCenter()), news.getTitle());
    // Far enough from the first button to be a place elsewhere. The news points at the one in the
    // middle.
    Node* const other = addButton(adapterGetScreenCenter() + Point{0, 200});
    ASSERT_EQ(school.raise(kLevel13), kArena);
    school.stage.tap(other->getWorldBox().centre());
    school.stage.step(0.5f);
    // Both must hold: the news has closed, and the same tap has also reached the button below it.
    // For an ordinary lesson the tap beside the ring would have been held back.
    EXPECT_EQ(School::shown(), 0);
    EXPECT_FALSE(other->getAction(kWaits)) << "it has heard the tap";
}

TEST(Tutorial, saysNoMoreThanFits) {
    for (const Size shape : kShapes) {
        Host host(shape);
        gameWorld()->getModelPlayerInfo();
        LoadingMgr::shared()->reset(); // nobody answers what they ask
        // The pictures share one name for each kind of step and shape, so a later one replaces an
        // earlier one.
        std::map<int, size_t> longest; // by the kind of step
        for (const ModelGuideItem& step : gameWorld()->getModelGuide()->getGuideData()) {
            const std::string& words = step.getContent();
            if (words.empty()) continue;
            GuideView* const view = GuideView::create();
            host.scene()->addChild(view);
            view->show(step);
            host.stage.step(0.5f);
            auto* const label = dynamic_cast<Label*>(host.stage.find(words));
            ASSERT_TRUE(label) << words;
            // The exchange stores the greater length and returns the old one, so this is true only
            // for a new record. Lengths of 40, 60 and 50 give pictures at 40 and 60, and the one
            // of 60 stays.
            if (words.size() >
                std::exchange(longest[step.getType()], std::max(longest[step.getType()], words.size())))
                host.stage.save(formatString("tutor_%d_%d", step.getType(), int(shape.width)));
            const Size box = label->getContentSize();
            // Keeps the width and frees the height, so the label grows to what its words need.
            // That may not exceed the height the box had given it, or something would have been
            // cut off.
            label->setBox({box.width, 0});
            EXPECT_LE(label->getContentSize().height, box.height) << shape.width << ": " << words;
            view->removeFromParent();
        }
    }
}

// A rider fights alone, and the newcomer hears why he should help. Whoever skips the battle hears it, too.
TEST(Tutorial, goesOnAfterTheBattleThatItShows) {
    constexpr int kLook = 4, kWhole = 25; // seconds
    constexpr Point kSkip{480, 35};
    for (const bool isPatient : {true, false}) {
        School school("battleScene");
        school.knows("[200060, 200061, 200064, 200065, 200067, 200068, 200069]", 300);
        EXPECT_EQ(school.raise(kCampaign), 200062);
        school.tap();
        // Goes second by second because the waiting for the server can come up again at any time
        // and has to be cleared each time.
        const auto pass = [&](int seconds) {
            for (int i = 0; i < seconds; ++i) {
                LoadingMgr::shared()->reset(); // no server answers here
                school.stage.step(1);
            }
        };
        // Three seconds of hasty taps, as of somebody who still wants to turn her pages. They land
        // near the control that skips a battle and must not set it off.
        for (int i = 0; i < 10; ++i) { // where her words have been
            school.stage.press(kSkip);
            school.stage.release(kSkip);
            school.stage.step(0.3f);
        }
        pass(kLook);
        EXPECT_EQ(School::shown(), 0) << "he still watches it";
        // The patient one never taps, because the condition stops before it. For the other the
        // result tells whether the button was there, and the next line insists on it.
        const bool isSkipped = !isPatient && school.stage.tap(text("FightView_Result"));
        EXPECT_NE(isSkipped, isPatient);
        // The patient one waits 25 - 4 = 21 seconds more, until the battle has run its course.
        // After skipping, three are enough. The same step follows in both cases.
        pass(isPatient ? kWhole - kLook : 3);
        EXPECT_EQ(School::shown(), 200063) << isPatient;
        EXPECT_EQ(school.tap(), 0);
    }
}

TEST(Tutorial, waitsInVainForNobody) {
    constexpr float kPatience = 4;
    School school("battleScene");
    school.raise(kStoryRead);
    // A tap and not a new event leads on, so 200011 is reached as a player would reach it.
    school.stage.tap(adapterGetScreenCenter());
    school.stage.step(0.5f);
    EXPECT_EQ(school.tap(), 200011) << "it asks for the first army, and no map is there";
    // The step looks for an army that never comes. It must give up after a while, or it would hold
    // the screen for ever.
    school.stage.step(kPatience);
    EXPECT_EQ(School::shown(), 0);
}

TEST(Tutorial, leadsOnTheNextDay) {
    const std::string intro = "200001, 200002, 200003, 200004";
    // Each row is somebody who left off at some point and comes back: what he knows, how far he
    // is, and where his lessons resume. Where the deed itself wasn't done, as with the first
    // battle at game step 0, the steps begin again although he has heard them.
    const struct {
        const char* screen;
        int event;
        std::string known;
        int gameStep, shown;
    } kDays[] = {
        {"castleScene", kCastle, intro, 0, 200900},
        {"battleScene", kCampaign, intro, 0, 200010},
        {"battleScene", kCampaign, intro + ", 200010, 200011, 200012", 0, 200010},
        {"castleScene", kCastle, intro + ", 200040, 200041", 200, 200040}, // the hall still burns
        {"castleScene", kCastle, intro + ", 200040, 200041, 200042, 200043", 200, 200050},
        {"castleScene", kCastle, intro + ", 200040, 200041, 200042, 200043, 200050, 200051, 200052", 250,
         200900},
        {"castleScene", kCastle,
         intro + ", 200040, 200041, 200042, 200043, 200050, 200051, 200052, 200070, 200071", 400,
         200070}, // the rider still waits in the tavern
        {"castleScene", kCastle, intro + ", 200043, 200052, 200072, 200073, 200082, 200083, 200084", 400,
         200900}, // he has found the academy himself
        {"worldScene", 30001, "200110, 200111, 200112, 200113, 200114", 2000, 200120}, // and has moved
    };
    for (const auto& day : kDays) {
        School school(day.screen);
        school.knows("[" + day.known + "]", day.gameStep);
        // Only the last row needs a city of his own, for the lesson that follows a move.
        if (day.shown == 200120) receiveArguments(messages.player, R"([{"cid": 101}])");
        EXPECT_EQ(school.raise(day.event), day.shown) << day.known;
        school.leave();
        // Put aside, the lesson where the day began doesn't come a second time. Another one may,
        // so only the number is ruled out.
        EXPECT_NE(school.raise(day.event), day.shown) << "once in a run";
    }
}

namespace {

// Walks the table of steps from the first to the last. Where playing would take hours the server's document
// says that he has played.
class Pupil : public Player {
public:
    Pupil(Size shape, int kingdom) : Player(shape) {
        start();
        play("Zhao"); // all is learned and heard; the steps are forgotten again
        // Changes the server's document behind the game's back. The game still holds the old state
        // until comeBack() makes it read everything again.
        server.edit([&](Json::Value& document) {
            Json::Value& lord = *document["players"].begin();
            lord["guide"]["guide"] = Json::arrayValue;
            lord["playerInfo"]["kid"] = kingdom;
            lord["general"]["crl"].append(26); // the physician comes when the rebels are beaten
            lord["playerInfo"]["np"] = 0;
            lord["playerInfo"]["lv"] = 28; // nothing is new at it
            lord["playerInfo"]["sl"] = 900'000;
            lord["playerInfo"]["jg"] = lord["playerInfo"]["ww"] = 90'000;
            lord["playerInfo"]["sn"] = 9'000;
            // The hall is a hut here, and the academy is at its first level, since the early steps
            // ask him to raise them. Later ones find the hall changed in walk().
            lord["castle"]["bl"] = json::parse(
                R"([{"rid": 0, "lv": 1}, {"rid": 2, "lv": 1}, {"rid": 6, "lv": 5}, {"rid": 7, "lv": 5},
                                {"rid": 8, "lv": 1}, {"rid": 10, "lv": 5}, {"rid": 19, "lv": 5}])");
        });
        comeBack();
    }

    void walk() {
        // The order of the table is the order of playing, and each step relies on what the ones
        // before have left. The changes below come just before the step that needs them.
        for (const ModelGuideItem& step : gameWorld()->getModelGuide()->getGuideData()) {
            if (step.getType() == ModelGuideItem::Arrow || step.getTriggerEventId() == 0) continue;
            constexpr int kDressed = 200050, kPhysician = 200090;
            // These come to who has only a hut for a main hall, or no free place.
            constexpr int kOtherwise[] = {200088, 200089, 200094};
            if (std::ranges::count(kOtherwise, step.getid_())) continue;
            if (step.getid_() == kDressed) { // the hall is no ruin any more
                // The first house is the hall, as in the list written at the beginning. Level 28
                // is the player's own, so it holds back no later lesson.
                Json::Value houses = has("castle", "bl");
                houses[0]["lv"] = 28;
                own("castle", "bl", houses);
            }
            constexpr int kBeforeTheCall = 200064;
            if (step.getid_() == kBeforeTheCall) { // his ranks are thin
                // One soldier for each hero and none in the barracks: the state in which the call
                // for soldiers makes sense, as callsNobodyUpWhileTheBarracksAreFull shows.
                Json::Value heroes = has("general", "agl");
                for (Json::Value& hero : heroes) hero["scn"] = 1;
                own("general", "agl", heroes);
                own("playerInfo", "sn", 0);
            }
            if (step.getid_() == kPhysician) {
                Json::Value sciences = has("science", "scl");
                sciences[1] = 5; // the Diamond has a fourth place
                own("science", "scl", sciences);
            }
            // Tries first whether the step comes by itself. Only if it doesn't is its screen
            // opened for it.
            listen(step);
            constexpr int kFirstAside = 200201; // until then each window opens by the step before
            // The early steps in windows have to follow from the step before, so nothing is done
            // for them here. If the chain is broken, the failure below tells of it instead of
            // hiding it.
            const bool isLedThere = step.getScreen() == "window" && step.getid_() < kFirstAside;
            if (!isShown(step) && !isLedThere) bring(step);
            constexpr double kPeace = 121; // seconds, until he hears what a level has opened
            if (!isShown(step) && step.getLevel()) {
                // One second more than the two minutes of peace that such news needs.
                clock::advance(kPeace);
                patiently([&] { return isShown(step); });
            }
            if (!isShown(step)) {
                // One missing step doesn't end the walk: whatever is shown in its place is put
                // aside, and the next step gets its chance.
                ADD_FAILURE() << step.getid_() << " doesn't come, but "
                              << (view() ? view()->getStep().getid_() : 0);
                if (view()) GuideMgr::shared()->putAside(view()->getStep());
                continue;
            }
            take(step);
        }
    }

private:
    static const GuideView* view() { return GuideMgr::getView(); }
    // Asks for a built view too, since its centre and radius are used at once by look() and
    // take().
    static bool isShown(const ModelGuideItem& step) {
        return view() && view()->isBuilt() && view()->getStep().getid_() == step.getid_();
    }
    void bring(const ModelGuideItem& step);
    void listen(const ModelGuideItem& step); // to the talks before it
    void take(const ModelGuideItem& step);
    void look(const ModelGuideItem& step);
};

// What it speaks of lies within its ring.
void Pupil::look(const ModelGuideItem& step) {
    // A radius of 0 means that she only speaks and points at nothing.
    if (view()->getRadius() == 0) return;
    const Point centre = view()->getCentre();
    constexpr int kHouses = 300;
    // What moves has no name but a number to be found by: armies have their own, houses 300 and
    // their rid. The academy with rid 8 is thus 308.
    const std::map<int, int> things{{200011, 1001}, {200021, 1002}, {200041, kHouses}, {200081, kHouses + 8}};
    const auto thing = things.find(step.getid_());
    const Node* const target =
        thing != things.end() ? host.stage.find(thing->second) : ui::named(step.getTitle());
    if (step.getTitle().empty() && thing == things.end()) return;
    ASSERT_TRUE(target) << step.getid_();
    EXPECT_TRUE(target->getWorldBox().contains(centre)) << step.getid_();
}

void Pupil::take(const ModelGuideItem& step) {
    look(step);
    host.stage.step(0.5f);
    // With a ring the tap goes into its centre and so to the button itself; without one any place
    // will do.
    host.stage.tap(view()->getRadius() > 0 ? view()->getCentre() : adapterGetScreenCenter());
    constexpr int kAttack = 206, kWatch = 105;
    // Steps that start a battle hand over to the player's own way out of it. What follows here is
    // for those that stay on their screen.
    if (std::ranges::count(step.getFunction(), kAttack)) return leaveBattle();
    if (std::ranges::count(step.getFunction(), kWatch)) return endBattle();
    rest();
    if (!view() && host.stage.sees(text("Common_Comfirm"))) {
        press("Common_Comfirm"); // as the button itself would ask
        rest();
    }
    // Only some steps bring a box afterwards. It has to be tapped away, or it would stand before
    // the next lesson.
    if (step.getNovice() == 0) return;
    host.stage.tap(adapterGetScreenCenter()); // its box
    pass(3);
}

void Pupil::bring(const ModelGuideItem& step) {
    constexpr int kChain = 99999, kWorld = 30001;
    const int event = step.getTriggerEventId(), gameStep = step.getGameStep();
    const std::string& screen = step.getScreen();
    // Such a step has no event of its own to raise; it comes from the step before or not at all.
    if (event == kChain) return;
    // The game step is only ever raised. A step of the table with a lower number leaves the player
    // as far as he has got.
    if (gameWorld()->getModelPlayerInfo()->getGameStep() < gameStep) {
        own("playerInfo", "gs", gameStep);
        EXPECT_TRUE(patiently([&] { return gameWorld()->getModelPlayerInfo()->getGameStep() == gameStep; }));
    }
    if (view()) GuideMgr::shared()->putAside(view()->getStep());
    // Closes what is still open, but gives up after three tries, so a window that ignores the back
    // key can't keep it here for ever.
    for (int i = 0; i < 3 && touches().getUppermostWindow(); ++i) host.stage.back();

    const auto openTavern = [] { hooks::ArmyView::switchTableViewRecruit(); };
    // Lessons in windows, by their events. The screens named by a step are tried before this
    // table, and a step in a window without an entry opens nothing.
    const std::map<int, std::function<void()>> windows{
        {6, openTavern},
        {17, ActiveOption::openArenaView},
        {29, [] { hooks::EnhanceView::switchViewAppoint(); }},
        {20000, ActiveOption::openTaxView},
        {20005, ActiveOption::openFoodMarketView},
        {20007, [] { ActiveOption::openInForm("EducateHeroView", "ArmyView_Culture"); }},
        {20015, ActiveOption::openWorkShopView},
        {20016, [] { hooks::EnhanceView::switchViewStrengthen(); }},
        {20017, ActiveOption::openOfficialView},
    };
    if (screen == "battleScene")
        ActiveOption::openBattleView();
    else if (screen == "worldScene")
        ActiveOption::openWorldView();
    else if (screen == "resView")
        ActiveOption::openFarmView();
    else if (windows.contains(event))
        windows.at(event)();
    else if (screen != "window")
        ActiveOption::openCastleView();
    rest();
    // These three are left to the screens just opened. Raised here as well, they would come twice.
    const bool isRaised = event == kCastle || event == kCampaign || event == kWorld;
    if (!isRaised) hooks::GuideMgr::triggerGuideEvent(event);
    listen(step);
}

void Pupil::listen(const ModelGuideItem& step) {
    // At most sixty rounds of a tenth of a second, so six seconds. It ends at once when the step
    // is there and simply returns when it isn't; the caller checks.
    for (int i = 0; i < 60 && !isShown(step); ++i) {
        // Taps only when a story is the uppermost window and no lesson is shown. Any other window
        // may be the very one the step belongs to.
        if (const Node* const window = touches().getUppermostWindow(); window && !view() && window->isShown())
            if (dynamic_cast<const StoryView*>(window)) host.stage.tap(adapterGetScreenCenter());
        pass(0.1f);
        // Every fifth round, that is twice in a second.
        if (i % 5 == 0) hearOut();
    }
}

} // namespace

class Walk : public testing::TestWithParam<std::tuple<int, Size>> {};

TEST_P(Walk, fromTheFirstStepToTheLast) {
    // The two parameters have different types, so each is picked by its type and their order
    // doesn't matter.
    Pupil(std::get<Size>(GetParam()), std::get<int>(GetParam())).walk();
}

// Each of the three kingdoms is walked on each shape of screen as a test of its own, because the
// places of the steps depend on both.
INSTANTIATE_TEST_SUITE_P(Tutorial, Walk,
                         testing::Combine(testing::Values(0, 1, 2), testing::ValuesIn(kShapes)));
