// The overview of the heroes, played by taps.
#include "Classes/heroes/HeroNewView.h"
#include "Classes/heroes/RecuitViewList.h"
#include "Classes/models/HeroCard.h"
#include "Classes/models/ModelConscription.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelFormation.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelMainCastle.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/HeroFigure.h"
#include "Classes/ui/Listing.h"
#include "Classes/ui/Named.h"
#include "rules/Messages.h"
#include "tests/answering.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// A tap here leads to where the chosen hero can be dismissed.
constexpr Point kBody{480, 380};
// The index starts at 0 and the portraits are 92 apart, so portrait(1) lies at x = 342 + 92 = 434.
Point portrait(int index) { // of four
    return {342 + 92 * float(index), 138};
}

} // namespace

TEST(HeroesOverview, comparesHeroes) {
    for (const Size shape : kShapes) {
        Player player(shape);
        player.start();
        player.play("Zhao");
        // Three heroes are added to the one he starts with. Each is a copy of the first, so that
        // no field is wanting, and his level equals his id: the text "Lv. 14" then proves that the
        // right hero is shown, not just the right name.
        player.server.edit([](Json::Value& document) {
            Json::Value& lord = *document["players"].begin();
            Json::Value& heroes = lord["general"]["agl"];
            for (const int id : {14, 60, 22}) {
                Json::Value hero = heroes[0];
                hero["rid"] = id;
                hero["glv"] = id;
                heroes.append(hero);
            }
            lord["equip"]["el"] = json::parse(R"([{"id": 5, "rid": 1, "lv": 9, "pn": 1, "rf": []}])");
            // heroes[1] is the first who was added, hero 14. The 5 is the id of the piece in the
            // line above, so the two have to agree.
            heroes[1]["ee"][0] = 5;
        });
        // The edit is made at the server, and the game hears of it later. Opened before that, the
        // screen would show fewer than four heroes.
        EXPECT_TRUE(player.host.stage.until(
            [] { return gameWorld()->getModelGeneral()->getActiveList().size() == 4; }));
        constexpr int kHeroes = 12;
        player.rest();
        player.host.stage.tap(player.host.stage.find(kHeroes));
        player.rest();
        player.save("heroes_overview");
        EXPECT_TRUE(player.reads("Yue Jin Lv. 1"));

        player.tapAt(portrait(1));
        player.tapAt(portrait(1)); // he stays the chosen one
        player.save("heroes_overview_compared");
        EXPECT_TRUE(player.reads("Gongsun Zan Lv. 14"));

        player.tapAt({341, 480}); // his spear: as strong as it has become
        EXPECT_TRUE(player.reads(text("ArmyEquipmentView_MainAttr") + text("TarroShare_CommonAttack") + " +" +
                                 convertToString(heroCard(14)["NA"].asString())));
        player.host.stage.back();

        // Without his spear he is compared with himself, in all values.
        Json::Value heroes = player.has("general", "agl");
        // -1 empties the first place of his gear. The list is a copy, so it has to be handed back
        // through own() before anything changes.
        heroes[1]["ee"][0] = -1;
        player.own("general", "agl", heroes);
        player.rest();
        // A change is a sign with a number and nothing else: "+12" counts, while a line with a
        // space, such as one that names the value too, doesn't. An empty text is harmless, as
        // words[0] is then the closing null character.
        const auto isChange = [](const std::string& words) { // of a value
            return (words[0] == '+' || words[0] == '-') && words.find(' ') == words.npos;
        };
        // Exactly one, since only what the spear gave can differ when he is compared with himself.
        // The game needs a while to hear of it, so the count is repeated until it fits.
        EXPECT_TRUE(player.patiently(
            [&] { return std::ranges::count_if(player.host.stage.texts(), isChange) == 1; }));
        player.save("heroes_overview_unarmed");

        // The dismissal goes through his card and a question. The choice then has to move to a
        // neighbour, as the one who was chosen is gone.
        player.tapAt(kBody);
        player.press("ArmyRecruitView_Dismissal");
        player.press("Common_Comfirm");
        EXPECT_TRUE(player.sees("RecuitViewList_ChongYong"));
        player.pass(3);
        player.host.stage.back();
        EXPECT_TRUE(player.reads("Lu Bu Lv. 60")) << "who stood beside him";

        for (const char* screen : {"ArmyView_Training", "ArmyView_Equipment"}) { // he stays the chosen one
            player.press(screen);
            player.save("heroes_overview_opened");
            // Twice on each screen. A screen that opened with some other hero chosen would name Lu
            // Bu less often.
            EXPECT_EQ(std::ranges::count(player.host.stage.texts(), "Lu Bu"), 2) << screen;
            player.host.stage.back();
        }
        player.press("ArmyView_Culture");
        player.save("heroes_overview_education");
        player.host.stage.back();
        EXPECT_TRUE(player.reads("Lu Bu Lv. 60"));
    }
}

// A cloak and an armour of purple rank, and then a horse: each is seen on him or behind him.
TEST(HeroesOverview, showsWhatAHeroWears) {
    Host host;
    // Sends hero 1 anew with six places of gear, given as ids of pieces or -1 for an empty place.
    // The ids must be among those in the message of gear below.
    const auto wear = [](const char* pieces) {
        receiveArguments(messages.heroes, formatString(R"([{"agl": [{"rid": 1, "ee": %s}]}])", pieces));
    };
    // The id is what a hero wears, the rid says what kind of piece it is. The pieces 5 and 7 are
    // worn together as armour and cloak, 6 is the horse of purple rank and 8 the plain one.
    receiveArguments(messages.gear, R"([{"el": [{"id": 5, "rid": 32, "lv": 1}, {"id": 6, "rid": 33, "lv": 1},
                                                {"id": 7, "rid": 34, "lv": 1}, {"id": 8, "rid": 3, "lv": 1}]}])");
    wear("[-1, -1, -1, -1, -1, -1]");
    auto* const figure = HeroFigure::create();
    // The boxes kSkirt and kBehind are measured for a figure at this place. Whoever moves it has
    // to move them, too.
    figure->setPosition(345, 120);
    host.add(figure);
    // Averages red, green and blue over a box, so that single pixels don't matter. The box has to
    // lie wholly within the picture.
    const auto mean = [&](Rect box) { // colour of what is seen there
        const Image seen = host.stage.picture();
        std::array<float, 3> sum{};
        for (int y = int(box.bottom()); y < int(box.top()); ++y) {
            for (int x = int(box.left()); x < int(box.right()); ++x) {
                // Rows of the picture are counted from the top, but y from the bottom: in a
                // picture 640 high, y = 260 is row 379.
                for (size_t c = 0; c < 3; ++c) sum[c] += seen.at(x, seen.height - 1 - y)[c];
            }
        }
        // Width times height is the number of pixels read only because the boxes have whole
        // numbers, as 40 * 30 = 1200 for kSkirt.
        for (float& value : sum) value /= box.size.width * box.size.height;
        return sum;
    };
    // Shows hero 1 afresh after his gear has changed, and gives the figure two seconds before its
    // picture is taken.
    const auto show = [&](const std::string& picture) {
        figure->show(1);
        LoadingMgr::shared()->reset(); // no server answers here
        host.stage.step(2);
        host.stage.save(picture);
    };
    const Rect kSkirt{{450, 260}, {40, 30}}, kBehind{{365, 380}, {30, 40}};
    show("hero_bare");
    // Both means of the bare hero are the measure for all that follows, so this has to come before
    // he wears anything.
    const auto own = mean(kSkirt), nothing = mean(kBehind);
    EXPECT_GT(own[1], own[0]) << "blue";

    wear("[-1, 5, -1, 7, -1, -1]");
    show("hero_armoured");
    EXPECT_GT(mean(kSkirt)[0], 1.5f * mean(kSkirt)[1]) << "purple";
    // Compared exactly, without tolerance: armour and cloak must leave the place of the horse
    // untouched to the last pixel.
    EXPECT_EQ(mean(kBehind), nothing);

    wear("[-1, -1, 6, -1, -1, -1]");
    show("hero_with_horse");
    // The armour is taken off in the same message that brings the horse. Red may differ by 1 from
    // what it was at first.
    EXPECT_NEAR(mean(kSkirt)[0], own[0], 1) << "his own armour again";
    const auto red = mean(kBehind);
    EXPECT_NE(red, nothing);

    wear("[-1, -1, 8, -1, -1, -1]"); // a plain horse, in the coat that is his
    show("hero_with_plain_horse");
    EXPECT_NE(mean(kBehind), nothing);
    // Two comparisons are needed: the first only shows that there is a horse at all, this one that
    // it doesn't look like the horse of purple rank.
    EXPECT_NE(mean(kBehind), red);
}

TEST(HeroesOverview, isTitledWithThePlayersStanding) {
    // The name "Tigers" is sent in all three cases, but is shown only where the legion's id isn't
    // 0. A rank of 0 likewise leaves out the words about the arena.
    constexpr struct {
        int legion, rank;
        const char* title;
    } kCases[] = {{0, 0, "Zhao"}, {0, 7, "Zhao  Arena rank 7"}, {3, 7, "Zhao【 Tigers 】  Arena rank 7"}};
    for (const auto& [legion, rank, title] : kCases) {
        Host host;
        gameWorld()->getModelPlayerInfo()->load(
            json::parse(formatString(R"({"nn": "Zhao", "ln": "Tigers", "legionId": %d})", legion)));
        host.add(HeroNewView::create());
        LoadingMgr::shared()->reset();
        host.stage.step(); // there are no heroes to show: nothing but empty places
        // The rank comes when the window is already open, so the title has to be renewed and not
        // just written once at the start.
        receiveArguments(messages.arena, formatString(R"([0, {"cr": %d}])", rank));
        host.stage.step();
        // The whole text has to match, so a title with a part too many isn't found either.
        EXPECT_EQ(std::ranges::count(host.stage.texts(), title), 1) << title;
    }
}

// One number on each screen: with those who join from the barracks, as long as there are any.
TEST(HeroesOverview, tellsWhoJoinsFromTheBarracks) {
    constexpr int kStanding = 100;
    // With 5000 in the barracks nobody is missing, with 50 there are too few: one case for each
    // side of areEnough.
    for (const int waiting : {5000, 50}) {
        Host host;
        // Nothing is done with the results: the models have to be there before the messages that
        // fill them arrive.
        gameWorld()->getModelPlayerInfo();
        gameWorld()->getModelFormation();
        receiveArguments(messages.player, formatString(R"([{"sn": %d, "snm": 9000, "fd": 100}])", waiting));
        receiveArguments(messages.heroes,
                         formatString(R"([{"agl": [{"rid": 14, "glv": 5, "scn": %d}]}])", kStanding));
        receiveArguments(messages.formations, R"([{"df": 0, "fl": [[-1, 14]]}])");
        // Asked of the model and not written down, as it follows from the hero's level and the
        // tables.
        const int most = gameWorld()->getModelGeneral()->getActiveHero(14).getSoldierNumMaxByCaclulateAtts();
        const bool areEnough = waiting > most;
        // Those in the barracks count as if they stood in the ranks: with a most of 500 and 50
        // waiting, 500 - 100 - 50 = 350 are missing. With 5000 waiting this falls below zero, and
        // the test only asks that no such words appear.
        const int missing = most - kStanding - waiting;
        host.add(HeroNewView::create());
        LoadingMgr::shared()->reset();
        host.stage.step(0.5f);
        host.stage.save(formatString("heroes_ranks_%d", waiting));
        // Not equal means one or the other: the words are seen just when there are too few.
        EXPECT_NE(host.stage.sees(text("HeroNewView_Gaps", missing)), areEnough);
        // Lies over the overview in the same host, and has to name the same number, in words of
        // its own.
        host.add(screens::create("ConscriptionView"));
        host.stage.step(0.5f);
        host.stage.save(formatString("heroes_call_up_%d", waiting));
        EXPECT_NE(host.stage.sees(text("ConscriptionView_TooFew", missing)), areEnough);
    }
}

// One man of twenty isn't worth a word.
TEST(HeroesOverview, speaksOfMissingMenWhereTheyAreMany) {
    for (const bool areMany : {false, true}) {
        Host host;
        gameWorld()->getModelPlayerInfo();
        gameWorld()->getModelFormation();
        receiveArguments(messages.player, R"([{"sn": 0, "snm": 9000, "fd": 100}])");
        receiveArguments(messages.formations, R"([{"df": 0, "fl": [[-1, 14]]}])");
        // Sent first without soldiers, only to learn how many he can lead. The second message then
        // gives him the number that the case needs.
        receiveArguments(messages.heroes, R"([{"agl": [{"rid": 14, "glv": 5}]}])");
        // Whole division, and areMany adds 1 when true: with a most of 500, 25 missing men pass in
        // silence and 26 are told.
        const int most = gameWorld()->getModelGeneral()->getActiveHero(14).getSoldierNumMaxByCaclulateAtts(),
                  missing = most / 20 + areMany;
        receiveArguments(messages.heroes,
                         formatString(R"([{"agl": [{"rid": 14, "glv": 5, "scn": %d}]}])", most - missing));
        // The limit lies in the model, which answers 0 for a few, so every screen that asks it
        // keeps silent alike.
        EXPECT_EQ(gameWorld()->getModelFormation()->countMissingMen(), areMany ? missing : 0);
        host.add(HeroNewView::create());
        LoadingMgr::shared()->reset();
        host.stage.step(0.5f);
        EXPECT_EQ(host.stage.sees(text("HeroNewView_Gaps", missing)), areMany);
    }
}

// A tip leads to just those whom it names. Who opens the window himself finds all who can come. Both first
// find the call that costs no food.
TEST(HeroesOverview, aTipCallsUpWhomItNames) {
    constexpr int kForATenth = 3333; // of his food: whoever marches has some for the next battle, too
    for (const char* const screen : {"MissingMenView", "MarchingMenView", "ConscriptionView"}) {
        Host host;
        gameWorld()->getModelPlayerInfo();
        gameWorld()->getModelFormation();
        gameWorld()->getModelConscription();
        receiveArguments(messages.player, R"([{"sn": 0, "snm": 9000, "fd": 100}])");
        receiveArguments(messages.heroes, R"([{"agl": [{"rid": 14, "glv": 5, "scn": 40}]}])");
        receiveArguments(messages.formations, R"([{"df": 0, "fl": [[-1, 14]]}])");
        receiveArguments(messages.conscription, R"([{"ft": 3, "cd": 0}])");
        // Asked before the screen opens, as this is the number at which a tip has to set the
        // slider.
        const int missing = gameWorld()->getModelFormation()->countMissingMen();
        host.add(screens::create(screen));
        host.stage.step(0.5f);
        host.stage.save(formatString("heroes_call_up_%s", screen));
        const bool isAll = std::string_view(screen) == "ConscriptionView";
        // Three screens, three numbers: just the missing men, those and 3333 more for the march,
        // or the full 9000 that the player may have.
        const int men =
            isAll ? 9000 : missing + (std::string_view(screen) == "MissingMenView" ? 0 : kForATenth);
        // Where all are called, the chosen number and the most beside the slider are both 9000, so
        // it is read twice. After a tip the two differ, and the chosen number stands there once.
        EXPECT_EQ(std::ranges::count(host.stage.texts(), ui::grouped(men)), isAll ? 2 : 1)
            << screen << ": beside the slider stands the most";
        const Node *const free = host.stage.find(text("ConscriptionView_FreeCall")),
                          *const paid = host.stage.find(text("ConscriptionView_Recruit"));
        ASSERT_TRUE(free && paid);
        // The free call has to be the left one, the first that he comes upon.
        EXPECT_LT(free->getWorldBox().centre().x, paid->getWorldBox().centre().x);
    }
}

// Or a hasty finger would spend all of his food.
TEST(HeroesOverview, aTipCallsUpNobodyWhereNobodyIsMissing) {
    Host host;
    gameWorld()->getModelPlayerInfo();
    gameWorld()->getModelFormation();
    // With 5000 men waiting for one hero, nobody is missing, while there is food for many more.
    // Only the number that the slider starts with protects it.
    receiveArguments(messages.player, R"([{"sn": 5000, "snm": 9000, "fd": 10000}])");
    receiveArguments(messages.heroes, R"([{"agl": [{"rid": 14, "glv": 5, "scn": 40}]}])");
    receiveArguments(messages.formations, R"([{"df": 0, "fl": [[-1, 14]]}])");
    host.add(screens::create("MissingMenView"));
    host.stage.step(0.5f);
    EXPECT_EQ(std::ranges::count(host.stage.texts(), "1"), 1) << "the least that he can call";
}

TEST(HeroesOverview, marksTrainingUntilTheHeroHasAPlace) {
    Host host;
    gameWorld()->getModelMainCastle();
    gameWorld()->getModelTrain();
    receiveArguments(messages.castle, R"([{"bl": [{"rid": 0, "lv": 30}]}])");
    receiveArguments(messages.heroes, R"([{"agl": [{"rid": 14, "glv": 5}]}])");
    host.add(HeroNewView::create());
    LoadingMgr::shared()->reset();
    // The window gets its step before the message, so it is built and listening by then. The mark
    // is looked for right after the message, without a further step: it must change at once.
    const auto isMarkedAfter = [&](ReplyId id, const char* arguments) {
        host.stage.step();
        receiveArguments(id, arguments);
        return ui::named("can train") != nullptr;
    };
    // Two places and nobody in them, so his one hero could begin.
    EXPECT_TRUE(isMarkedAfter(messages.trainings, R"([{"pn": 2, "tl": []}])"));
    // One place is still free, but the mark goes out since the only hero has his. The end of his
    // training is so far off that it can't come during the test.
    EXPECT_FALSE(isMarkedAfter(messages.trainingChanged, R"([14, {"gi": 14, "ft": 9e9, "tt": 0}])"));
    // Null in place of a training frees his place, and the mark has to return.
    EXPECT_TRUE(isMarkedAfter(messages.training, "[14, null]"));
}

TEST(HeroesOverview, inheritanceOpensAtLevelThirty) {
    for (const int level : {29, 30}) {
        Host host;
        int told = 0;
        // Counts only the event 33, and others pass unheeded. It lives as long as the turn of the
        // loop, so the count starts at 0 for either level.
        const Answering tutorial(hooks::GuideMgr::triggerGuideEvent, [&](int event) { told += event == 33; });
        gameWorld()->getModelPlayerInfo()->load(json::parse(formatString(R"({"lv": %d})", level)));
        host.add(HeroNewView::create());
        LoadingMgr::shared()->reset();
        host.stage.step(0.3f);
        host.stage.tap(text("InheritView_Inherit"));
        host.stage.step(0.5f);
        EXPECT_EQ(host.stage.sees(text("HeroNewView_OpenInherit_tips")), level < 30);
        // Compared with a bool, so it must be exactly 1 from level 30 on: told twice would fail as
        // well.
        EXPECT_EQ(told, level >= 30);
        // With no window open the pointer is null, and dynamic_cast keeps it so. At level 29 there
        // is just the tip and no window.
        EXPECT_EQ(dynamic_cast<SFSubForm*>(CCWinForm::uppermost()) != nullptr, level >= 30);
    }
}

TEST(HeroesOverview, nothingStaysWhenTheWindowsClose) {
    Host host;
    gameWorld()->getModelGeneral();
    receiveArguments(messages.heroes,
                     R"([{"agl": [{"rid": 14}, {"rid": 60}], "rdl": [{"rid": 20}], "crl": [36]}])");
    const auto openAndClose = [&] {
        // All three are created before the first is added, because the list is built before the
        // loop begins.
        for (Node* window :
             {static_cast<Node*>(HeroNewView::create()), static_cast<Node*>(RecuitViewList::create()),
              static_cast<Node*>(showHeroView::getHeroInfoView(heroCard(14)))})
            host.add(window);
        LoadingMgr::shared()->reset();
        host.stage.step(0.1f);
        host.window()->removeAllChildren();
        // A last step after the windows are gone, so that what is only let go in the next frame
        // doesn't count as alive.
        host.stage.step(0.1f);
    };
    openAndClose();
    openAndClose(); // the tables and pictures stay
    // Counted after two rounds, so what the first opening loads for good is part of the measure.
    const int before = Object::countAlive();
    // Fifty rounds make a small leak plain: one object left behind each time would be 50 more at
    // the end.
    for (int i = 0; i < 50; ++i) openAndClose();
    EXPECT_EQ(Object::countAlive(), before);
}
