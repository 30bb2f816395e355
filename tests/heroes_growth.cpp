// What makes a hero grow: training, education and inheritance, played by taps.
#include "Classes/heroes/ArmyTrainningView.h"
#include "Classes/heroes/InheritView.h"
#include "Classes/models/CDInfoUtil.h"
#include "Classes/models/ModelCD.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelTrain.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/HeroColumn.h"
#include "Classes/ui/Named.h"
#include "rules/LearningRules.h"
#include "tests/answering.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// A screen and its title go to ActiveOption::openInForm as a pair. The strings are looked up as
// they stand, so their odd spellings have to be kept.
constexpr struct Window {
    const char *screen, *title;
} kTraining{"ArmyTrainningView", "ArmyView_Training"}, kEducation{"EducateHeroView", "ArmyView_Culture"},
    kInheritance{"InheritView", "InheritView_Inherit"};

// Tapping one of these places brings up the choice of heroes for that side, whose entries read
// like "Han Dang Lv. 60".
constexpr Point kGiver{230, 540}, kReceiver{730, 540}; // of the inheritance

// The values are the heroes' "rid" in the documents, and "gi" of a running training holds the same
// number.
enum Hero { HanDang = 3, GongsunZan = 14, HuaTuo = 26 };

// A player of level 30 with an academy and three heroes.
class Master : public Player {
public:
    // The order counts: the player has to exist before the document can be edited, and the scene
    // is switched only once the client's own models show the edit. Otherwise a test could open a
    // window on the old state.
    explicit Master(Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
        server.edit([](Json::Value& document) {
            Json::Value& player = *document["players"].begin();
            // The first building is the hall, and its level is the player's level: the wait below
            // looks for the same 30.
            player["castle"]["bl"][0]["lv"] = 30;
            player["castle"]["bl"].append(json::parse(R"({"rid": 8, "lv": 12})"));
            Json::Value& heroes = player["general"]["agl"] = Json::arrayValue;
            // The first element names the pair type for the bare braces after it. Tests change
            // heroes by their place in this list, so the order must stay: 0 is Gongsun Zan, 1 Hua
            // Tuo and 2 Han Dang.
            for (const auto& [id, level] : {std::pair{GongsunZan, 12}, {HuaTuo, 5}, {HanDang, 60}}) {
                Json::Value hero =
                    json::parse(R"({"slv": 1, "scn": 100, "exp": 0, "rnl": 0, "ihi": 0, "ihia": 0,
                    "aa": [4, 9, 2, -1, -1, -1], "ee": [-1, -1, -1, -1, -1, -1]})");
                hero["rid"] = int(id);
                hero["glv"] = level;
                // Han Dang has 20 where the others have 4, so that a half passed on, 10, shows as
                // a gain in the inheritance test.
                if (id == HanDang) hero["aa"][0] = 20;
                heroes.append(hero);
            }
        });
        // The edit is made on the server, and the client learns of it later. The level and the
        // last hero of the list together tell that both parts of it have arrived.
        EXPECT_TRUE(patiently([] {
            return gameWorld()->getModelPlayerInfo()->getLevel() == 30 &&
                   gameWorld()->getModelGeneral()->isActiveHeroExist(HanDang);
        }));
        SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true); // nothing lies below
        gameWorld()->getModelCD()->requestModelData();
        rest();
    }

    // With hero 0 the window makes its own choice; an id makes it begin with that hero, as the
    // inheritance window does with Han Dang as the giver.
    void open(const Window& window, int hero = 0) {
        ActiveOption::openInForm(window.screen, window.title, nullptr, hero);
        rest();
    }
    void confirm() { press("Common_Comfirm"); }
    // The 1.5 seconds leave half a second to spare, so the offer is up when its button is pressed.
    void declineGold() { // which is offered a second after it was missed
        pass(1.5f);
        press("RechargeView_BindingLater");
    }

    // Returns a copy, or a null value if no entry has this id. A field read from that null is null
    // again and counts as false, so callers need no check of their own.
    static Json::Value find(const Json::Value& list, const char* key, int id) {
        for (const Json::Value& one : list) {
            if (one[key] == id) return one;
        }
        return {};
    }
    Json::Value hero(Hero id) const { return find(has("general", "agl"), "rid", id); }
    // Without a cooldown record of this id the player counts as rested, since "lc" of a null value
    // reads as false.
    bool isTired() const { return find(has("cd", "cl"), "id", 10)["lc"].asBool(); }
    // Leaves Gongsun Zan, the first hero, in training with the drill buttons shown. The training
    // begun here costs no merit, so tests can reckon from the full 5000.
    void beginDrills() {
        fill("jg", 5000);
        open(kTraining);
        press("ArmyTrainningView_StartTraining");
        rest();
        pass(1);
    }
    // Each press is followed by a rest, so that its answer is in before the cooldown is read
    // again. The bound of eight ends the loop even if he never tires, and the check after it then
    // fails.
    void drillUntilTired() {
        for (int i = 0; i < 8 && !isTired(); ++i) {
            press("ArmyTrainningView_LeapsBounds");
            rest();
        }
        EXPECT_TRUE(isTired());
    }
};

} // namespace

TEST(HeroGrowth, training) {
    for (const Size shape : kShapes) {
        Master player(shape);
        player.open(kTraining);
        int praised = 0;
        // Counts only lesson::Trained among the guide's events. It must still be 0 after the
        // refusal for want of merit and 1 after the real start, so a mere press earns no praise.
        const Answering tutor(hooks::GuideMgr::triggerGuideEvent,
                              [&](int event) { praised += event == lesson::Trained; });
        player.look("heroes_training_start");
        player.tap("8 hours");
        player.press("ArmyTrainningView_StartTraining");
        EXPECT_TRUE(player.sees("TipMgr_hero_train_train_resp21")); // no merit
        EXPECT_EQ(praised, 0);
        player.pass(3);
        player.fill("jg", 1000);
        player.press("ArmyTrainningView_StartTraining"); // still for eight hours
        EXPECT_TRUE(player.sees("ArmyTrainningView_EndTraining"));
        // 180 is the price for level 30, the lord's own, as in the table of trainingPrices.
        // Gongsun Zan's level of 12 doesn't enter into it.
        EXPECT_EQ(player.purse("jg"), 1000 - 180);
        EXPECT_EQ(praised, 1);
        player.look("heroes_training");

        player.press("ArmyTrainningView_ChangeMode");
        player.save("heroes_training_modes");
        // While the mode he already has is the chosen one, there is nothing to buy and so no
        // button to agree with.
        EXPECT_FALSE(player.host.stage.sees(text("SFGameSimulator_OK"))); // nothing better is chosen
        player.tap(text("ArmyTrainningModeChoice_EnhancedMode2", training::kModes[1].gold));
        player.press("SFGameSimulator_OK");
        EXPECT_TRUE(player.sees("ArmyTrainningView_EnhancedMode"));

        // A better mode that brings more than he can take says so.
        Json::Value near = player.has("general", "agl");
        // Level 61 needs 68,100 experience, so with 60,100 he can take just 8,000 more. That is
        // the number the message has to name.
        near[0]["glv"] = 60;
        near[0]["exp"] = 60100;
        player.own("general", "agl", near);
        player.press("ArmyTrainningView_ChangeMode");
        EXPECT_TRUE(player.reads(text("ArmyTrainningModeChoice_AllLessons", 8000)));
        player.save("heroes_training_enough");
        player.host.stage.back();

        // Whoever stands at his lord's level is told what he can still take, and sold no more.
        constexpr int kNeeded = 68100; // for level 61
        Json::Value heroes = player.has("general", "agl");
        // Five short of the next level: the promise shrinks to what he can still take, whatever
        // the training would have brought.
        heroes[2]["exp"] = kNeeded - 5;
        player.own("general", "agl", heroes);
        player.tap("Han Dang");
        EXPECT_TRUE(player.reads("+5 experience"));
        // The reason is itself a text, put into the sentence around it, so both keys have to fit
        // for the whole to be found.
        const std::string why = text("ArmyTrainningView_NoMore", text("ArmyTrainningView_Ripe"));
        EXPECT_TRUE(player.reads(why));
        player.save("heroes_training_limit");
        heroes[2]["exp"] = kNeeded;
        player.own("general", "agl", heroes);
        // Now he can take nothing at all, and the same reason must stand on the screen exactly
        // three times. The panel follows the news with a delay, hence the patience.
        EXPECT_TRUE(
            player.patiently([&] { return std::ranges::count(player.host.stage.texts(), why) == 3; }));
        player.save("heroes_training_no_gain");
        player.press("ArmyTrainningView_StartTraining");
        EXPECT_TRUE(player.sees("ArmyTrainningView_RebirthFirst"));
        player.pass(3);
        // The training begun above is Gongsun Zan's, so he must be chosen again before it can be
        // ended.
        player.tap("Gongsun Zan");

        player.press("ArmyTrainningView_EndTraining");
        player.save("heroes_training_end");
        player.confirm();
        EXPECT_TRUE(player.sees("ArmyTrainningView_StartTraining"));

        // Half the price: the refusal comes only after the question has been agreed to. The offer
        // to buy gold has to be declined before the panel can be used again.
        player.fill("gl", 50);
        player.press("ArmyTrainningView_PurchaseLocation");
        player.confirm();
        EXPECT_TRUE(player.sees("TipMgr_hero_train_buy_train_position_resp11")); // the third takes 100
        player.declineGold();
        player.fill("gl", 100);
        player.press("ArmyTrainningView_PurchaseLocation");
        player.confirm();
        // Nobody trains since the end above, and the purchase has made two places three.
        EXPECT_TRUE(player.reads("0/3"));
        // A player without a VIP level is offered no fourth place, which is the row {3, 0, false,
        // 200} in trainingPrices.
        EXPECT_FALSE(player.host.stage.sees(text("ArmyTrainningView_PurchaseLocation"))); // the last one

        player.tap("Han Dang");
        player.press("ArmyTrainningView_Transfer");
        // Two questions follow each other here, and he is reborn only after the second is
        // confirmed.
        EXPECT_TRUE(player.sees("ArmyTrainningView_Less8TransferTip"));
        player.confirm();
        EXPECT_TRUE(player.sees("ArmyTrainningView_TransferTip"));
        player.save("heroes_rebirth");
        player.confirm();
        EXPECT_TRUE(player.sees("TipMgr_hero_train_reborn_resp01"));
        // He stood at 60, so a level below 51 shows that the rebirth has really changed him, not
        // just been announced.
        EXPECT_LT(player.hero(HanDang)["glv"].asInt(), 51);
    }
}

TEST(HeroGrowth, callsForMissingMenBesideAllOtherButtons) {
    Master player;
    // Han Dang is put into the formation and the stock in "sn" emptied before the window opens. He
    // is the hero with the most buttons, so the line about his men has to find its room beside all
    // of them.
    player.edit([](Json::Value& state) { state["formation"]["fl"][0][1] = int(HanDang); });
    player.fill("sn", 0);
    player.open(kTraining);
    player.tap("Han Dang"); // he can be reborn, and there is room for another place
    EXPECT_TRUE(player.reads("Men missing: "));
    player.look("heroes_training_gaps");
}

TEST(HeroGrowth, whoTrainsForNothingMakesRoom) {
    Master player;
    player.open(kTraining);
    // The third start finds both places taken, yet it succeeds because the trainings are free: one
    // of them ends to make room. The count therefore stays at 2/2.
    for (const char* hero : {"Gongsun Zan", "Hua Tuo", "Han Dang"}) { // there are two places
        player.tap(hero);
        player.save("heroes_training_room");
        player.press("ArmyTrainningView_StartTraining");
        EXPECT_TRUE(player.sees("ArmyTrainningView_EndTraining")) << hero;
        player.pass(1);
    }
    EXPECT_TRUE(player.reads("2/2"));
    player.press("ArmyTrainningView_EndTraining");
    player.confirm();
    EXPECT_TRUE(player.reads("1/2"));

    // Enough for two paid trainings of 180 each. Gongsun Zan must have been the one who made room
    // before, as his start button is there to be pressed. He takes the empty place and Han Dang
    // that of Hua Tuo, who trained for nothing.
    player.fill("jg", 1000);
    for (const char* hero : {"Gongsun Zan", "Han Dang"}) {
        player.tap(hero);
        player.tap("8 hours");
        player.press("ArmyTrainningView_StartTraining");
        player.pass(1);
    }
    // Now both places are paid for, so even a free training is refused instead of pushing somebody
    // out.
    player.tap("Hua Tuo");
    player.press("ArmyTrainningView_StartTraining");
    EXPECT_TRUE(player.sees("TipMgr_hero_train_train_resp30")); // nobody loses what was paid for him
}

TEST(HeroGrowth, theLegionsDrillMastersCountInWhatTrainingPromises) {
    Master player;
    // The founding time is taken from the server's clock, not the machine's, as the two need not
    // agree.
    const Json::Int64 now = player.server.now();
    player.server.edit([=](Json::Value& document) {
        // The legion's key here and the player's legionId below must be the same 7, or he belongs
        // to no legion and the promise stays single.
        Json::Value& legion = document["realm"]["legions"]["records"]["7"];
        legion = json::parse(R"({"na": "Geese", "ki": 0, "ll": 1, "dc": "We honk.", "fn": "Zhao",
                                 "lv": [9, 0, 0, 0, 0, 100, 0, 0, 0, 0], "cv": [0, 0, 0, 0, 0, 0, 0, 0, 0, 0]})");
        legion["ft"] = now;
        (*document["players"].begin())["playerInfo"]["legionId"] = 7;
    });
    // What the training brings without a legion is asked from the model, so the test follows the
    // rules when they change. With 100 in the sixth place of "lv" the promise must be exactly
    // twice that.
    const int alone = 12 * ModelTrain::getAddExp();
    player.open(kTraining);
    EXPECT_TRUE(player.reads(formatString("+%'d experience", 2 * alone)));
}

TEST(HeroGrowth, promisesAnAcademy) {
    Master player;
    // Replaces the whole list of buildings, so the hall has to be named again beside the academy,
    // which now has level 0.
    player.own("castle", "bl", json::parse(R"([{"rid": 0, "lv": 30}, {"rid": 8, "lv": 0}])"));
    player.open(kTraining);
    player.press("ArmyTrainningView_StartTraining");
    EXPECT_TRUE(player.sees("ArmyTrainningView_AcademyComes"));
    player.look("heroes_training_no_academy");
}

TEST(HeroGrowth, drills) {
    Master player;
    player.own("playerInfo", "rg", 1000000); // a VIP
    player.own("playerInfo", "gs", 1000);    // the academy is open
    player.fill("jg", 5000);
    player.fill("gl", 500);
    player.open(kTraining);
    player.press("ArmyTrainningView_StartTraining");
    EXPECT_TRUE(player.sees("ArmyTrainningView_GoldByLeaps"));

    player.tap(text("ArmyTrainningView_AcademyFirst", 2)); // the hall is far above it
    // Tapping the hint has to lead to the window with the node of this name, which is then closed
    // to return to the drills.
    EXPECT_TRUE(ui::named("shengji"));
    player.host.stage.back();

    // The whole record is kept and compared, so a gain in experience counts as well as a new
    // level.
    const Json::Value before = player.hero(GongsunZan);
    for (int i = 0; i < 3; ++i) player.press("ArmyTrainningView_LeapsBounds");
    EXPECT_TRUE(player.sees("Repeat_Hint"));
    player.drillUntilTired();
    player.pass(4);
    player.look("heroes_drill_tired");
    EXPECT_NE(player.hero(GongsunZan), before);
    // This sum has to last until the cooldown is cleared by hand: neither the refused presses nor
    // the cancelled question may cost merit.
    int merit = player.purse("jg");
    player.press("ArmyTrainningView_LeapsBounds");
    EXPECT_TRUE(player.sees("ArmyTrainningView_LeapsCDCooling"));
    player.pass(3);

    // Only who agrees to the price has the cooldown cleared for him.
    player.press("ArmyTrainningView_AutoClearCDTime");
    player.save("heroes_drill_always");
    // Cancelling must leave the switch off. The next press proves it, as it is still turned away
    // by the cooldown.
    player.press("Common_Cancle");
    player.press("ArmyTrainningView_LeapsBounds");
    EXPECT_TRUE(player.sees("ArmyTrainningView_LeapsCDCooling"));
    player.pass(3);
    player.press("ArmyTrainningView_AutoClearCDTime");
    player.confirm();

    // Cleared by hand: nobody asked for a drill.
    player.tapAt({762, 232}); // the hourglass
    player.save("heroes_drill_clear");
    player.confirm();
    EXPECT_TRUE(player.patiently([&] { return !player.isTired(); }));
    // Gives a drill that nobody asked for the time to happen, so that the check of the merit would
    // notice it.
    player.rest();
    EXPECT_EQ(player.purse("jg"), merit);

    player.drillUntilTired();
    merit = player.purse("jg");
    const int gold = player.purse("gl");
    player.press("ArmyTrainningView_GoldByLeaps");
    player.confirm();
    // Here more than 20 and at most 34 gold are spent: 20, and from 1 to 14 on top of them, with
    // the cooldown gone as well. The purse is read until both changes have arrived.
    EXPECT_TRUE(player.patiently([&] { return !player.isTired() && player.purse("gl") < gold - 20; }));
    EXPECT_EQ(player.purse("jg"), merit); // gold pays for the drill, too
    EXPECT_GE(player.purse("gl"), gold - 20 - 14);

    player.drillUntilTired();
    merit = player.purse("jg");
    // The automatic clearing is still agreed to, but there is no gold for it. The drill must then
    // fail as a whole and leave the merit alone.
    player.fill("gl", 0);
    player.press("ArmyTrainningView_LeapsBounds");
    EXPECT_TRUE(player.sees("TipMgr_cd_clear_resp11"));
    player.declineGold();
    EXPECT_EQ(player.purse("jg"), merit);

    // High levels make the prices long. The label with the merit must still end within the panel,
    // whose right edge is at 932.
    player.own("castle", "bl", json::parse(R"([{"rid": 0, "lv": 120}, {"rid": 8, "lv": 120}])"));
    player.pass(3);
    player.tap("Hua Tuo");
    player.tap("Gongsun Zan");
    player.look("heroes_drill_dear");
    constexpr float kPanelEnd = 932;
    EXPECT_LE(player.host.stage.find(" merit for ")->getWorldBox().right(), kPanelEnd);
}

// The same merit brings much more once his academy is as high as his hall. Whoever wants to drills all the
// same.
TEST(HeroGrowth, warnsOnceOfADrillThatIsWorthLittle) {
    Master player;
    player.own("playerInfo", "gs", 1000);
    // An academy of level 2 under a hall of level 30 is far enough behind for the warning.
    player.own("castle", "bl", json::parse(R"([{"rid": 0, "lv": 30}, {"rid": 8, "lv": 2}])"));
    player.fill("jg", 5000);
    player.open(kTraining);
    player.press("ArmyTrainningView_StartTraining");
    const int merit = player.purse("jg");
    player.press("ArmyTrainningView_LeapsBounds");
    player.look("heroes_drill_too_early");
    // Turning the warning away costs nothing, but it counts as having been warned: the next press
    // drills at once.
    player.press("Common_Cancle");
    EXPECT_EQ(player.purse("jg"), merit);
    player.press("ArmyTrainningView_LeapsBounds");
    EXPECT_LT(player.purse("jg"), merit);
}

// Each answer makes the button anew.
TEST(HeroGrowth, drillsWhileTheFingerStays) {
    Master player;
    player.fill("jg", 5000);
    player.fill("gl", 500);
    player.open(kTraining);
    player.press("ArmyTrainningView_StartTraining");
    player.rest();
    player.pass(1);
    // The place is noted before the press because the button found here will be replaced while the
    // finger is down. The release has to happen at the same spot.
    const Point drill = player.host.stage.find(text("ArmyTrainningView_LeapsBounds"))->getWorldBox().centre();
    player.host.stage.press(drill);
    EXPECT_TRUE(player.patiently([&] { return player.isTired(); }));
    player.rest();
    // From here on he is tired with the finger still down. Two more seconds of holding, and the
    // release itself, may spend neither merit nor gold nor bring up the complaint about the
    // cooldown.
    const int merit = player.purse("jg");
    player.pass(2);
    player.host.stage.release(drill);
    player.pass(2);
    EXPECT_EQ(player.purse("jg"), merit);
    EXPECT_EQ(player.purse("gl"), 500) << "nobody has agreed to pay for the rest";
    EXPECT_FALSE(player.host.stage.sees(text("ArmyTrainningView_LeapsCDCooling")));
}

TEST(HeroGrowth, drillsUntilTheRestByOneTap) {
    Master player;
    player.beginDrills();
    // Both numbers are asked before the tap, while the cooldown is still untouched; afterwards
    // fewer drills would be left to count.
    const int times = CDInfoUtil::countUntilRest(ModelCD::HardTrain), price = ModelTrain::getCost();
    // An assertion, since without this label there is no button to tap and the rest would only
    // wait in vain.
    ASSERT_TRUE(player.host.stage.sees(text("ArmyTrainningView_Drills", times, price)));
    player.tapNamed("drill all");
    // One tap must pay for exactly as many drills as the label promised, each at the same price.
    EXPECT_TRUE(player.patiently([&] { return player.purse("jg") == 5000 - times * price; }));
    EXPECT_TRUE(player.reads("Gongsun Zan: Lv."));
    player.save("heroes_drilled_often");
}

// While he was away; one level more is nothing special.
TEST(HeroGrowth, praisesWhoHasLearnedALot) {
    Master player;
    // Closes the window, changes the level on the server, waits until the client knows it and
    // opens the window again. It tells whether praise is shown then.
    const auto comesBackTo = [&](int level) { // of Hua Tuo, who had 5
        player.host.stage.back();
        player.server.edit([=](Json::Value& document) {
            (*document["players"].begin())["general"]["agl"][1]["glv"] = level;
        });
        EXPECT_TRUE(player.patiently(
            [=] { return gameWorld()->getModelGeneral()->getActiveHero(HuaTuo).getHeroLv() == level; }));
        player.open(kTraining);
        player.pass(0.5f);
        return player.host.stage.sees(text("ArmyTrainningView_WellDone"));
    };
    // A window has to be open before the first call, which begins by closing one. This visit is
    // also the one at which Hua Tuo is seen with level 5.
    player.open(kTraining);
    EXPECT_FALSE(comesBackTo(6));
    EXPECT_TRUE(comesBackTo(10));
    // Each visit sets the new mark: the praise counts from the 6 seen last time, not from the 5 he
    // began with.
    EXPECT_TRUE(player.host.stage.sees("Hua Tuo: Lv. 6 > 10"));
    player.save("heroes_praised");
}

TEST(HeroGrowth, drillsNobodyUnseen) {
    Master player;
    player.beginDrills();
    player.tapNamed("drill all");
    // Closed right after the tap, so the first drill is on its way and the others are not. That
    // one is paid for and reported; the three seconds below show that no other follows.
    player.host.stage.back();
    EXPECT_TRUE(player.reads("Gongsun Zan: Lv.")) << "also outside";
    const int merit = player.purse("jg");
    EXPECT_EQ(merit, 5000 - ModelTrain::getCost());
    player.pass(3);
    EXPECT_EQ(player.purse("jg"), merit);
}

// And it goes on with the next pupil when one has caught up with his lord.
TEST(HeroGrowth, drillsOneAfterTheOther) {
    Master player;
    // A lord of level 13 is soon caught up with: Gongsun Zan lacks one level, Hua Tuo eight.
    player.own("castle", "bl", json::parse(R"([{"rid": 0, "lv": 13}, {"rid": 8, "lv": 13}])"));
    player.fill("jg", 5000);
    player.open(kTraining);
    // The order matters: Gongsun Zan is tapped last and so is the one shown when the drills begin,
    // while Hua Tuo already trains and can be next.
    for (const char* const name : {"Hua Tuo", "Gongsun Zan"}) {
        player.tap(name);
        player.press("ArmyTrainningView_StartTraining");
        player.rest();
    }
    player.pass(1);
    const Json::Value before = player.hero(HuaTuo);
    const Point drill = player.host.stage.find(text("ArmyTrainningView_LeapsBounds"))->getWorldBox().centre();
    player.host.stage.press(drill);
    // Hua Tuo changes only if the drills have moved on to him under the same unmoved finger.
    // Gongsun Zan must then stand at exactly 13.
    EXPECT_TRUE(player.patiently([&] { return player.hero(HuaTuo) != before; }));
    player.host.stage.release(drill);
    EXPECT_EQ(player.hero(GongsunZan)["glv"], 13);
    player.rest();
    player.save("heroes_drill_next");
    player.tap("Gongsun Zan");
    EXPECT_TRUE(player.sees("ArmyTrainningView_Complete"));
    // Fresh news of the trainings makes the panel anew. Without a finger on the button it must
    // stay with the finished hero and not move on as it did before.
    SFGameSimulator::shared()->sendActionRequest(messages.trainings);
    player.rest();
    EXPECT_TRUE(player.host.stage.sees(text("ArmyTrainningView_Complete")))
        << "no finger lies there any more";
}

TEST(HeroGrowth, trainingPrices) {
    // The first number is an index into kDurations. The paid rows fit the square of the level
    // times 0.2 for index 1 and 0.3 for index 2, rounded down: level 30 gives 180, and level 1
    // only 0.3 and so nothing. Indices 0 and 3 are free even at level 150.
    constexpr struct {
        int duration, level, merit;
    } kHours[] = {{1, 10, 20},    {2, 10, 30}, {1, 30, 180}, {2, 1, 0},
                  {2, 150, 6750}, {0, 150, 0}, {3, 150, 0}};
    for (const auto& [duration, level, merit] : kHours)
        EXPECT_EQ(training::getMerit(training::kDurations[duration], level), merit)
            << duration << " " << level;

    // The price depends on the places he has, not on his VIP level, which only decides whether
    // another is offered. With eight places level 8 is too low and 9 is enough; with nine there is
    // nothing more to buy, so the price is 0.
    constexpr struct {
        int positions, vipLevel;
        bool isOffered;
        int gold;
    } kPositions[] = {{3, 0, false, 200},   {3, 1, true, 200}, {8, 9, true, 10000},
                      {8, 8, false, 10000}, {9, 10, false, 0}, {8, 12, true, 10000}};
    for (const auto& [positions, vipLevel, isOffered, gold] : kPositions) {
        EXPECT_EQ(training::checkShowBuyPosition(positions, vipLevel), isOffered)
            << positions << " " << vipLevel;
        EXPECT_EQ(training::getBuyPositionCost(positions), gold) << positions;
    }
}

TEST(HeroGrowth, education) {
    for (const Size shape : kShapes) {
        Master player(shape);
        player.open(kEducation);
        player.press("ArmyEducateView_WashProperties");
        EXPECT_TRUE(player.sees("TipMgr_hero_roll_point_resp21")); // no merit
        player.pass(3);
        player.look("heroes_education");

        // Exactly the price of the better lesson, so the purse must be empty afterwards.
        player.fill("gl", 2);
        player.tap(text("ArmyEducateView_StrengthenWash", training::kEducations[1].gold));
        player.press("ArmyEducateView_WashProperties");
        EXPECT_TRUE(player.sees("ArmyEducateView_NewProperty"));
        EXPECT_EQ(player.purse("gl"), 0);

        Json::Value heroes = player.has("general", "agl");
        // The first three are what he has, the last three what is offered. 4 would become 7 and 32
        // only 25, while 2 stays and gets no arrow. The sums are 38 and 34, hence the "-4".
        heroes[0]["aa"] = json::parse("[4, 32, 2, 7, 25, 2]");
        player.own("general", "agl", heroes);
        for (const char* value : {"72+7↑", "74+32 (full)", "74+25↓", "56+2", "-4"})
            EXPECT_TRUE(player.reads(value));
        player.look("heroes_education_new");
        // Taking the offer puts it in the place of the old values, even where it is worse: 32
        // becomes 25, and the offer disappears.
        player.press("ArmyEducateView_Replacement");
        EXPECT_TRUE(player.sees("ArmyEducateView_WashProperties"));
        EXPECT_TRUE(player.reads("74+25"));
        EXPECT_FALSE(player.host.stage.sees(text("ArmyEducateView_NewProperty")));

        // What could only take away from him isn't sold.
        heroes[0]["aa"] = json::parse("[16, 16, 16, -1, -1, -1]");
        player.own("general", "agl", heroes);
        EXPECT_TRUE(player.reads("74+16"));
        // The lesson for gold was chosen last, so the plain one has to be picked before it can be
        // refused.
        player.tap("up to +16"); // the plain lesson
        player.press("ArmyEducateView_WashProperties");
        EXPECT_TRUE(player.sees("TipMgr_hero_roll_point_resp31"));
        player.pass(3);

        // Another hero begins with the plain lesson. What is not taken is gone.
        player.tap("Hua Tuo");
        // Just enough for one plain lesson. Keeping the old values doesn't bring it back: the
        // purse is empty and his values are those he began with.
        player.fill("jg", 120);
        player.press("ArmyEducateView_WashProperties");
        player.press("ArmyEducateView_Maintain");
        EXPECT_TRUE(player.sees("ArmyEducateView_WashProperties"));
        EXPECT_EQ(player.purse("jg"), 0);
        EXPECT_EQ(player.hero(HuaTuo)["aa"], json::parse("[4, 9, 2, -1, -1, -1]"));
    }
}

TEST(HeroGrowth, inheritance) {
    for (const Size shape : kShapes) {
        Master player(shape);
        player.open(kInheritance);
        player.press("InheritView_begin_Inherit");
        EXPECT_TRUE(player.sees("InheritView_sliver_not_enough_tip"));
        // Covers the 66,000 asked for below, so from here on the silver is no longer what stands
        // in the way.
        player.fill("sl", 100000);
        player.tapAt(kReceiver); // another one than gives
        // Gongsun Zan already gives, as the first hero, so choosing him here makes both sides the
        // same man.
        player.tap("Gongsun Zan Lv. 12");
        player.press("InheritView_begin_Inherit");
        EXPECT_TRUE(player.sees("InheritView_Inherit_Same_tip"));
        player.pass(3);

        player.tapAt(kReceiver); // who is further than that already
        player.tap("Han Dang Lv. 60");
        player.press("InheritView_begin_Inherit");
        EXPECT_TRUE(player.sees("InheritView_NoGain"));
        player.pass(3);
        player.tapAt(kReceiver);
        player.tap("Gongsun Zan Lv. 12");

        player.tapAt(kGiver);
        player.save("heroes_inheritance_heroes");
        player.tap("Han Dang Lv. 60");
        player.press("InheritView_checkEducate");
        // Four fifths of level 60 are 48; the special way passes on nine tenths, 54. Both are well
        // above the 12 he has.
        EXPECT_TRUE(player.reads("48"));
        EXPECT_TRUE(player.reads("10")); // half of what he was taught
        EXPECT_TRUE(player.reads("66,000 Silver"));
        player.look("heroes_inheritance");
        player.press("InheritView_special");
        EXPECT_TRUE(player.reads("54"));
        player.fill("gl", 999);
        player.press("InheritView_begin_Inherit");
        EXPECT_TRUE(player.sees("InheritView_gold_not_enough_tip"));
        player.declineGold();

        // Unticks what he was taught, so that the inheritance carried out below is about the level
        // alone and goes back to the normal way.
        player.press("InheritView_checkEducate");
        player.press("InheritView_normal");
        // The request is left without an answer. Once that has been complained about, the same
        // press must work again with the choices still in place and the silver not yet spent.
        player.server.fail(messages.inherit, practice::Fault::Hanging);
        player.press("InheritView_begin_Inherit");
        player.confirm();
        EXPECT_TRUE(player.patiently([&] { return player.complaint() == "LoadingMgr_ObtainDataFail"; }));
        player.server.fail(messages.inherit, practice::Fault::None);
        player.press("InheritView_begin_Inherit");
        player.save("heroes_inheritance_question");
        player.confirm();
        EXPECT_TRUE(player.sees("InheritView_Inherit_success_tip"));
        EXPECT_TRUE(player.reads("Gongsun Zan Lv. 48"));
        EXPECT_EQ(player.hero(GongsunZan)["glv"], 48);
        player.pass(3);
        player.look("heroes_inheritance_done");
        // The two roles are remembered apart. Han Dang has given and can't give again, and Gongsun
        // Zan has received and can't receive again, but Han Dang may still receive from Hua Tuo.
        player.press("InheritView_begin_Inherit");
        EXPECT_TRUE(player.sees("InheritView_has_inherit_tip"));
        player.tapAt(kGiver);
        player.tap("Hua Tuo Lv. 5");
        player.press("InheritView_begin_Inherit");
        EXPECT_TRUE(player.sees("InheritView_has_be_inherit_tip"));
        player.tapAt(kReceiver);
        // The level is left out of the name, as he no longer has the 60 he gave from.
        player.tap("Han Dang Lv. ");
        player.press("InheritView_begin_Inherit");
        EXPECT_TRUE(player.reads(text("InheritView_Inherit_tip", "Hua Tuo")));
    }
}

TEST(HeroGrowth, whoeverWasChosenGivesAndWhenHeLeavesItIsHisNeighbour) {
    Master player;
    const auto isShown = [&](const char* hero) { // in the column, and beside it
        return player.patiently([&] { return std::ranges::count(player.host.stage.texts(), hero) == 2; });
    };
    player.open(kTraining);
    player.tap("Hua Tuo");
    EXPECT_TRUE(isShown("Hua Tuo"));
    Json::Value heroes = player.has("general", "agl"), gone;
    // removeIndex hands the removed hero over in its second argument, which isn't used further.
    // Han Dang moves up to the place of Hua Tuo and so becomes the chosen one.
    heroes.removeIndex(1, &gone);
    player.own("general", "agl", heroes);
    EXPECT_TRUE(isShown("Han Dang"));
    player.host.stage.back();

    player.open(kInheritance, HanDang);
    EXPECT_TRUE(player.reads("Han Dang Lv. 60"));
    EXPECT_TRUE(player.reads("48")) << "what Gongsun Zan would become";
    player.tapAt(kGiver);
    player.save("heroes_inheritance_begins");
    player.pass(1);
    // The first step back closes only the choice of heroes, and the window beneath must still be
    // there. The second closes the window itself.
    player.host.stage.back();
    player.pass(1);
    EXPECT_TRUE(player.sees("InheritView_begin_Inherit"));
    player.host.stage.back();
    player.pass(1);
    EXPECT_FALSE(player.host.stage.sees(text("InheritView_begin_Inherit")));
}

// Whoever stands in his stead by then, and whatever it costs by then.
TEST(HeroGrowth, aQuestionIsAboutWhomAndWhatItNamed) {
    // Called while a question about Han Dang is open. Gongsun Zan stands at 55 so that a rebirth
    // or an inheritance falling on him by mistake would change his level, which the last check
    // would see.
    const auto leave = [](Master& player) { // and the first of the others has come far
        Json::Value heroes = player.has("general", "agl"), gone;
        heroes.removeIndex(2, &gone);
        heroes[0]["glv"] = 55;
        player.own("general", "agl", heroes);
        EXPECT_TRUE(
            player.patiently([] { return !gameWorld()->getModelGeneral()->isActiveHeroExist(HanDang); }));
        player.confirm();
        EXPECT_TRUE(player.sees("Common_HeroHasLeft"));
        player.rest();
        EXPECT_EQ(player.hero(GongsunZan)["glv"], 55);
    };
    {
        // The block ends the first player before the second begins, as both would use the one game
        // world.
        Master player;
        player.open(kTraining);
        player.fill("gl", 1000);
        player.press("ArmyTrainningView_PurchaseLocation");
        // The question was asked with two places. With one place the next costs something else, so
        // agreeing to the old price must buy nothing, and the client has to know of the change
        // before the answer is given.
        player.own("train", "pn", 1);
        EXPECT_TRUE(player.patiently([] { return gameWorld()->getModelTrain()->getPositonNum() == 1; }));
        player.confirm();
        EXPECT_TRUE(player.sees("Common_PriceChanged"));
        EXPECT_EQ(player.purse("gl"), 1000);

        player.tap("Han Dang");
        player.press("ArmyTrainningView_Transfer");
        // Goes past the first of the two questions, so that he leaves while the one that really
        // leads to the rebirth is open.
        player.confirm();
        EXPECT_TRUE(player.sees("ArmyTrainningView_TransferTip"));
        leave(player);
    }
    Master player;
    player.fill("sl", 100000);
    player.open(kInheritance);
    player.tapAt(kGiver);
    player.tap("Han Dang Lv. 60");
    player.press("InheritView_begin_Inherit");
    leave(player);
}

TEST(HeroGrowth, aFingerMayBeFasterThanTheNews) {
    Master player;
    player.fill("jg", 1000);
    player.open(kTraining);
    // Looks the button up at the moment of the call, as each rebuilding of the panel replaces it.
    const auto place = [&](const char* button) {
        return player.host.stage.find(text(button))->getWorldBox().centre();
    };
    const Point train = place("ArmyTrainningView_StartTraining");
    player.host.stage.press(train);
    // News arriving between press and release would make a new button, and the release would then
    // hit one that was never pressed. The start must count all the same.
    player.own("playerInfo", "jg", 900); // the panel is built anew, but not under the finger
    player.pass(0.3f);
    player.host.stage.release(train);
    EXPECT_TRUE(player.sees("ArmyTrainningView_EndTraining"));

    // Drills are meant to be hammered.
    player.rest();
    const int merit = player.purse("jg");
    player.press("ArmyTrainningView_LeapsBounds");
    player.rest();
    // The price of a drill is measured with one single press. That one and the hammering after it
    // have to make four drills together, with no tap lost.
    const int price = merit - player.purse("jg");
    EXPECT_GT(price, 0);
    player.hammer(place("ArmyTrainningView_LeapsBounds"));
    player.rest();
    EXPECT_EQ(player.purse("jg"), merit - 4 * price);
}

TEST(HeroGrowth, whatPassesOn) {
    using namespace inheritance;
    using Rule = int (*)(Kind kind, int given, int own);
    // The three rules share one signature, so a single table can hold the cases for all of them.
    constexpr Rule kLevel = getAfterInheritLev, kReborn = getAfterInheritZHLev, kBonus = getFosterValueEnd;
    // Nobody loses by it: where the share is less than what he has, his own value stays. Levels
    // pass on at 80 or 90 percent, bonuses at 50 or 80, so a bonus of 9 gives 4 and the own 6
    // remains. The level for the reborn is at least 51, even from 0 and 0.
    const struct {
        Rule rule;
        Kind kind;
        int given, own, then;
    } kCases[] = {
        {kLevel, Normal, 60, 40, 48},  {kLevel, Special, 60, 40, 54}, {kLevel, Normal, 60, 50, 50},
        {kReborn, Special, 61, 0, 60}, {kReborn, Normal, 51, 0, 51},  {kReborn, Normal, 0, 0, 51},
        {kReborn, Normal, 0, 71, 71},  {kBonus, Normal, 20, 5, 10},   {kBonus, Normal, 9, 6, 6},
        {kBonus, Special, 20, 5, 16},  {kBonus, Special, 7, 8, 8},
    };
    for (const auto& [rule, kind, given, own, then] : kCases)
        EXPECT_EQ(rule(kind, given, own), then) << kind << " " << given << " " << own;
    EXPECT_EQ(getCostSivler(40, 60, 51), 74000);
    // 0 costs the same as 51, while 61 adds 20,000 to the price.
    EXPECT_EQ(getCostSivler(40, 60, 0), 74000); // never reborn
    EXPECT_EQ(getCostSivler(40, 60, 61), 94000);
}

TEST(HeroGrowth, obeysTheTutorial) {
    Master player;
    player.fill("jg", 1000);
    player.fill("gl", 200);
    // Sends the tutor's number as a local message and waits for its effect. The rest at the end
    // lets the answer settle before the next order relies on it.
    const auto order = [&](int number, const std::function<bool()>& isDone) {
        SFGameSimulator::sendLocal(LocalMessage::Tutor, number);
        EXPECT_TRUE(player.patiently(isDone)) << number;
        player.rest();
    };
    // Gives back a question to be asked later, so that order can repeat it until it holds. The key
    // is copied, while the player is only referred to.
    const auto sees = [&](const char* key) {
        return [&player, key] { return player.host.stage.sees(text(key)); };
    };
    player.open(kTraining);
    SFGameSimulator::sendLocal(LocalMessage::Tutor, 18); // another mode: there is no training yet
    player.pass(0.5f);
    EXPECT_FALSE(sees("ArmyTrainningModeChoice_CurMode")());
    order(36, [&] { return player.host.stage.sees("Lv. 5"); }); // the second hero
    order(7, sees("ArmyTrainningView_EndTraining"));
    // The training must be that of the hero chosen by the order before, not of the first one in
    // the list.
    EXPECT_EQ(player.has("train", "tl")[0]["gi"], int(HuaTuo));
    order(8, [&] { return player.purse("jg") < 1000; });
    order(18, sees("ArmyTrainningModeChoice_CurMode"));
    player.host.stage.back();
    order(35, sees("ArmyTrainningView_StartTraining"));
    // The 200 gold are enough for the third place, which costs 100.
    order(37, [&] { return player.has("train", "pn") == 3; });
    player.host.stage.back();

    player.open(kEducation);
    order(19, sees("ArmyEducateView_NewProperty"));
}

// Closed in the middle of things: with a question on the screen, and while an answer is awaited.
TEST(HeroGrowth, nothingStays) {
    Master player;
    player.fill("jg", 1000);
    constexpr struct {
        Window window;
        const char* button;
    } kCases[] = {{kTraining, "ArmyTrainningView_StartTraining"},
                  {kTraining, "ArmyTrainningView_EndTraining"},
                  {kEducation, "ArmyEducateView_WashProperties"},
                  {kInheritance, "InheritView_begin_Inherit"}};
    for (const auto& [window, button] : kCases) {
        player.open(window);
        // A weak reference doesn't keep the form alive. It turns empty only when nobody else holds
        // the form, neither an open question nor the request still under way.
        const Weak<Node> form = player.host.scene()->getChildren().back().get();
        player.press(button);
        // Taken away right after the press, without a rest between, so that the answer arrives
        // when the form has already left the scene.
        form->removeFromParent();
        player.rest();
        EXPECT_FALSE(form) << button;
    }
}
