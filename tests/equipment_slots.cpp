// Gear goes onto a hero and off him again: by drags, by double taps, and not by mistake.
#include "Classes/equipment/Fitting.h"
#include "Classes/models/BetterGear.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/GearDresser.h"
#include "Classes/ui/GearTrial.h"
#include "Classes/ui/Named.h"
#include "engine/input/touches.h"
#include "rules/Messages.h"
#include "tests/answering.h"
#include "tests/models.h"
#include "tests/players/gear_owner.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Both points need place() before a finger can use them, since the window doesn't begin at the
// corner of the screen in every shape. The extra pieces are numbered from kMore upwards, clear of
// the four named ones.
constexpr Point kHero{460, 220}, kStore{810, 60};                                         // in the window
constexpr int kSword = 5001, kBlade = 5002, kHalberd = 5003, kHorse = 5004, kMore = 6000; // items

// Somebody with two heroes and a few pieces, at the screen of the slots.
class Squire : public Player {
public:
    // Hero 14 is of level 42 and wears the sword; hero 26 is of level 5 and wears nothing. In "ee"
    // each of the six slots holds the id of a piece, or -1 if it is empty. With more, the store
    // gets that many extra pieces.
    explicit Squire(Size shape = kShapes[0], int more = 0) : Player(shape) {
        start();
        play("Zhao");
        Json::Value heroes = json::parse(R"([
            {"rid": 14, "glv": 42, "slv": 3, "scn": 200, "rnl": 0, "exp": 0, "aa": [4, 0, 2],
             "ee": [5001, -1, -1, -1, -1, -1]},
            {"rid": 26, "glv": 5, "slv": 1, "scn": 100, "rnl": 0, "exp": 0, "aa": [],
             "ee": [-1, -1, -1, -1, -1, -1]}])");
        Json::Value items(Json::arrayValue);
        // This hides the member of the same name for the rest of the constructor, which is why the
        // calls below are written Player::own.
        const auto own = [&](int id, int row) {
            Json::Value item =
                json::parse(R"({"lv": 5, "pn": 0, "ddl": 0, "egn": "", "rf": [[7, 50, -1, -1]]})");
            item["id"] = id;
            item["rid"] = row;
            items.append(item);
        };
        own(kSword, 7);
        own(kBlade, 13);
        own(kHalberd, 31); // for level 90
        own(kHorse, 15);
        // The rows go round from 1 to 12: kMore is of row 1, kMore + 6 of row 7 like the sword,
        // and kMore + 12 of row 1 again. Tests count on this when they pick an extra piece.
        for (int i = 0; i < more; ++i) own(kMore + i, 1 + i % 12);
        // Pieces go before heroes, because the heroes' slots name them by id.
        Player::own("equip", "el", items);
        Player::own("general", "agl", heroes);
        // The screen may open only when the client knows both the second hero and all the pieces;
        // otherwise the tests would look for nodes that aren't there yet.
        EXPECT_TRUE(patiently([&] {
            return gameWorld()->getModelGeneral()->isActiveHeroExist(26) &&
                   gameWorld()->getModelEquipment()->getEquipListOwned().size() == items.size();
        }));
        SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true);
        ActiveOption::openInForm("ArmyEquipmentView", "ArmyView_Equipment");
        rest();
    }

    // Gives the six slots as one string, such as "5001 -1 -1 -1 -1 -1", so a single comparison
    // also shows that no other slot has changed. For a hero the server doesn't list it is empty.
    std::string wears(int hero = 14) const { // by what the server knows
        std::string items;
        for (const Json::Value& other : has("general", "agl")) {
            if (other["rid"] != hero) continue;
            for (const Json::Value& item : other["ee"]) items += (items.empty() ? "" : " ") + item.asString();
        }
        return items;
    }

    static Point place(Point window) { return window + adapterGetLeftBottomOffset(); }
    // Pieces are found by their id as the node's tag, and the piece has to be on the screen. The
    // point is where it lies now; after it was put on, taken off or scrolled, ask again.
    Point at(int item) const { return host.stage.find(item)->getWorldBox().centre(); }
};

} // namespace

TEST(EquipmentSlots, goOntoTheHeroAndOffAgain) {
    for (const Size shape : kShapes) {
        Squire squire(shape);
        squire.look("slots");
        Stage& stage = squire.host.stage;
        // A piece that is better than what the hero wears carries a child with the tag 7. The
        // halberd has none, although he can look at it, because he can't wear it yet.
        const auto isMarked = [&](int item) { return stage.find(item)->getChildByTag(7) != nullptr; };
        EXPECT_TRUE(isMarked(kBlade)) << "it is better than his sword";
        EXPECT_FALSE(isMarked(kHalberd));
        stage.tap(squire.at(kHalberd)); // he is too young for it, and learns what it is worth all the same
        stage.step(1);
        EXPECT_TRUE(stage.sees("Hero Lv. 90 needed"));
        EXPECT_TRUE(stage.sees("Attack\u00a0+"));
        squire.save("slots_too_young");

        // A drag. The piece tells before what it changes, and the toast after it.
        stage.press(squire.at(kBlade));
        // The finger is still down and hasn't moved, so the words seen now can come only from
        // holding the piece.
        stage.step(0.1f);
        // The same string is looked for before the drag and after it: what was foretold and what
        // is reported must agree to the letter. The space in it is one that doesn't break, and an
        // ordinary one would not match.
        const std::string change = "Attack\u00a0+75";
        EXPECT_TRUE(stage.sees(change));
        stage.move(squire.place(kHero));
        stage.step(0.3f);
        squire.save("slots_drag");
        stage.release(squire.place(kHero));
        EXPECT_TRUE(squire.reads(change));
        squire.save("slots_worn");
        EXPECT_EQ(squire.wears(), "5002 -1 -1 -1 -1 -1");

        // Two taps, and a third for luck.
        const Point horse = squire.at(kHorse);
        for (int i = 0; i < 3; ++i) stage.tap(horse);
        squire.rest();
        EXPECT_EQ(squire.wears(), "5002 -1 5004 -1 -1 -1");
        const Point worn = squire.at(kHorse);
        for (int i = 0; i < 2; ++i) stage.tap(worn);
        squire.rest();
        EXPECT_EQ(squire.wears(), "5002 -1 -1 -1 -1 -1");
        // Three slow taps with what he wears after each: the first only shows the piece, the
        // second puts it on, and the third, now on the worn horse, leaves it there. Taking it off
        // needs two quick taps or a drag.
        for (const char* const wears :
             {"5002 -1 -1 -1 -1 -1", "5002 -1 5004 -1 -1 -1", "5002 -1 5004 -1 -1 -1"}) {
            stage.tap(squire.at(kHorse)); // he reads, and then puts it on; off it never comes so easily
            squire.pass(3);
            EXPECT_EQ(squire.wears(), wears);
        }
        // To and fro twice, with a rest after each drag, so that the next one starts from where
        // the server's answer has put the piece.
        stage.drag(squire.at(kHorse), squire.place(kStore));
        squire.rest();
        stage.drag(squire.at(kHorse), squire.place(kHero));
        squire.rest();
        EXPECT_EQ(squire.wears(), "5002 -1 5004 -1 -1 -1");
        stage.drag(squire.at(kHorse), squire.place(kStore));
        squire.rest();
        EXPECT_EQ(squire.wears(), "5002 -1 -1 -1 -1 -1");
    }
}

// What he reads before is what he gets.
TEST(EquipmentSlots, tellWhatABetterPieceTakesOver) {
    Squire squire;
    Json::Value items = squire.has("equip", "el");
    // Only the sword has levels worth taking over: it gets 40 and everything else 1.
    for (Json::Value& item : items) item["lv"] = item["id"] == kSword ? 40 : 1;
    squire.own("equip", "el", items);
    const auto levelOf = [](int item) {
        return gameWorld()->getModelEquipment()->getEquipment(item).getLevel();
    };
    // Waits for the client, not the server: the texts below are worked out from the models, which
    // learn of the new levels only with the next answer.
    ASSERT_TRUE(squire.patiently([&] { return levelOf(kSword) == 40; }));
    squire.rest();
    squire.host.stage.tap(squire.at(kHalberd));
    squire.host.stage.step(1);
    squire.save("slots_would_take_over");
    const Point blade = squire.at(kBlade);
    squire.host.stage.tap(blade);
    squire.host.stage.step(1);
    // Of the sword's 40 levels the blade is to reach 33. The number is checked three times: in the
    // words before, in the toast after, and in the model itself.
    const std::string promise = text("ArmyEquipmentView_TakesOver", 33, "");
    EXPECT_TRUE(squire.host.stage.sees(promise));
    squire.save("slots_taken_over");
    for (int i = 0; i < 2; ++i) squire.host.stage.tap(blade);
    EXPECT_TRUE(squire.reads(promise));
    squire.save("slots_has_taken_over");
    squire.rest();
    // The levels are moved and not copied: the blade rises from 1 to 33, and the sword falls from
    // 40 to 1.
    EXPECT_EQ(levelOf(kBlade), 33);
    EXPECT_EQ(levelOf(kSword), 1);
    // The sword lies in the store now with a single level. Nothing would be gained from the
    // blade's 33 by changing back, so another text is expected here.
    squire.host.stage.tap(squire.at(kSword));
    squire.host.stage.step(1);
    EXPECT_TRUE(squire.host.stage.sees(text("ArmyEquipmentView_Change", "")));
}

TEST(EquipmentSlots, tellThatAnotherOfTheSameKindIsAsGood) {
    // Squire gives the extra piece i the row 1 + i % 12, so number 6 is of row 7, the sword's own.
    // That needs at least seven extra pieces, hence the 7 below.
    constexpr int kTwin = kMore + 6; // of his sword
    Squire squire(kShapes[0], 7);
    Json::Value items = squire.has("equip", "el");
    for (Json::Value& item : items) item["lv"] = item["id"] == kSword ? 9 : 1;
    squire.own("equip", "el", items);
    // The return type is spelled out because a lambda without it would return a copy of the piece.
    const auto get = [](int item) -> const ModelEquipmentData& {
        return gameWorld()->getModelEquipment()->getEquipment(item);
    };
    ASSERT_TRUE(squire.patiently([&] { return get(kSword).getLevel() == 9; }));
    // Between two of one kind nothing is lost: all 9 levels go over, unlike the 33 out of 40 for
    // the blade above.
    EXPECT_EQ(fitting::tellChange(gameWorld()->getModelGeneral()->getActiveHero(14), get(kTwin)),
              text("ArmyEquipmentView_TakesOverAll", 9));
}

TEST(EquipmentSlots, tellAScholarThatASwordIsInVain) {
    Squire squire(kShapes[0], 1);
    const ModelHero& scholar = gameWorld()->getModelGeneral()->getActiveHero(26);
    const ModelEquipmentData& sword = gameWorld()->getModelEquipment()->getEquipment(kMore);
    // An empty slot alone doesn't make a piece better: its attack has to be of use to this hero,
    // and it isn't to Hua Tuo.
    EXPECT_FALSE(isBetterFor(scholar, sword)) << "though he has none";
    EXPECT_EQ(fitting::tellChange(scholar, sword), text("ArmyEquipmentView_InVain", "Hua Tuo", "Attack"));
    // Here the whole piece is named, while the text above names the value that is wasted on him.
    EXPECT_EQ(fitting::tellWhyNone(scholar, {kMore}),
              text("ArmyEquipmentView_InVain", "Hua Tuo", sword.getEquipmentRawData().getName()));

    Json::Value items = squire.has("equip", "el"), heroes = squire.has("general", "agl");
    // Appends a copy of the last piece, which is kMore, and gives the copy an id of its own. The
    // two are alike in everything else, so the new one is no worse than the one he is offered.
    items.append(items[items.size() - 1])["id"] = kMore + 1;
    // Index 1 is hero 26, the second in the constructor's list, and slot 0 is the one for weapons.
    heroes[1]["ee"][0] = kMore + 1; // better than nothing
    squire.own("equip", "el", items);
    squire.own("general", "agl", heroes);
    ASSERT_TRUE(squire.patiently([&] { return scholar.getWorn(0); }));
    // The same question gets another reason now: he has one already, and this goes before the
    // sword being in vain.
    EXPECT_EQ(fitting::tellWhyNone(scholar, {kMore}),
              text("ArmyEquipmentView_HasOne", "Hua Tuo", sword.getEquipmentRawData().getName()));
}

// One tap dresses a hero, however often he is tapped; what he is too young for stays.
TEST(EquipmentSlots, takeTheBestThereIs) {
    Squire squire;
    EXPECT_TRUE(squire.reads(text("CityView_XXLevel", 90))) << "the halberd waits until then";
    squire.save("slots_better");
    // Looked up once, so that the later taps hit the same spot even if the screen changes under
    // the finger.
    const Point button = ui::named("wear the best")->getWorldBox().centre();
    // The taps are 0.1 apart, quicker than the dressing is done. They must add up to one change of
    // clothes: blade and horse on, and nothing taken off again.
    for (int i = 0; i < 3; ++i) {
        squire.host.stage.tap(button);
        squire.host.stage.step(0.1f);
    }
    EXPECT_TRUE(squire.patiently([&] {
        return squire.wears() == formatString("%d -1 %d -1 -1 -1", kBlade, kHorse);
    })) << squire.wears();
    squire.rest();
    squire.save("slots_best");
    // Nothing better is left that he could wear, so the button tells what stands in the way: the
    // halberd and its level.
    squire.host.stage.tap(button);
    EXPECT_TRUE(squire.reads(text("ArmyEquipmentView_TooYoung", "Green Dragon Halberd", 90)));
}

// One tap deals out what lies in the store house, and another one takes nothing from anybody. What is worn by
// somebody at home goes to those who fight only where the player is asked for it, in one go with what he gets
// instead: also when the window closes at that moment.
TEST(EquipmentSlots, dressAllHeroesAndFirstThoseWhoFight) {
    constexpr int kIronSword = 1, kLeather = 2, kLamellar = 8, kFirst = GearOwner::kFirstId;
    for (const bool leaves : {false, true}) {
        // The ids follow the order of the lists: the sword is kFirst and the lamellar kFirst + 1,
        // both worn by hero 14, and the leather is kFirst + 2 and lies in the store.
        GearOwner player({{kIronSword}, {kLamellar}}, {{kLeather}});
        // Hero 26 stands in the second of nine places and so is one who fights. Hero 14 is in
        // none, which makes him the one at home whose armour may be asked for.
        player.own("formation", "fl", json::parse("[[-1, 26, -1, -1, -1, -1, -1, -1, -1]]"));
        player.rest();
        // An empty slot gives -1 and a hero who isn't found gives 0, so neither can be taken for a
        // piece, whose ids start at kFirst.
        const auto wears = [&](int hero, int slot) {
            for (const Json::Value& other : player.has("general", "agl")) {
                if (other["rid"] == hero) return other["ee"][slot].asInt();
            }
            return 0;
        };
        player.open(hooks::EnhanceView::switchWashView);
        player.save("slots_all_heroes");
        // Kept for the hammering below: when nothing is left to deal out the button is gone and
        // couldn't be looked up any more.
        const Point button = ui::named("dress all")->getWorldBox().centre();
        player.tapNamed("dress all");
        EXPECT_TRUE(player.reads("Hua Tuo: "));
        player.rest();
        EXPECT_EQ(wears(26, 1), kFirst + 2);
        EXPECT_EQ(wears(14, 1), kFirst + 1) << "nobody has asked him";

        // Further taps on that spot must not start the exchange: taking the lamellar from hero 14
        // needs the player's consent.
        player.hammer(button);
        player.rest();
        EXPECT_EQ(wears(14, 1), kFirst + 1) << "he is as well dressed as before";
        EXPECT_FALSE(ui::named("dress all")) << "nothing is left for anybody";

        GearDresser* const dresser = GearDresser::create();
        CCWinForm::uppermost()->addChild(dresser);
        // True means that there is something to exchange and the question is up; without it the
        // press on the answer below would find nothing.
        EXPECT_TRUE(dresser->offerExchange());
        player.save("slots_all_asked");
        player.press("Common_Comfirm");
        // Closed right after the consent, before the results are told. The exchange has to be
        // finished and reported all the same, so the checks below are the same for both rounds.
        if (leaves) player.host.stage.back();
        EXPECT_TRUE(player.reads("Hua Tuo: Lamellar Vest"));
        EXPECT_TRUE(player.reads("Gongsun Zan: " + text("GearDresser_GivenOne")));
        player.save(leaves ? "slots_all_dressed_outside" : "slots_all_dressed");
        player.rest();
        // The two have changed armour: the lamellar goes to hero 26, and hero 14 gets the leather
        // for it, so nobody is left with an empty slot.
        EXPECT_EQ(wears(26, 1), kFirst + 1);
        EXPECT_EQ(wears(14, 1), kFirst + 2);
        EXPECT_EQ(wears(14, 0), kFirst) << "a sword is of no use to a physician";
    }
}

// What the generals promise of a sword comes true: for whoever can use it, and for nobody else.
TEST(EquipmentSlots, tellWhomAPieceWouldHelp) {
    constexpr int kGrown = 24, kSeveral = 3;
    Player lord;
    // The level has to be set before start(), since it applies to players who are made afterwards.
    lord.server.setup([](Json::Value& setup) { setup["newcomersLevel"] = kGrown; });
    lord.start();
    lord.play("Zhao");
    const ModelEquipmentModelData& gear = *gameWorld()->getModelEquipment();
    ASSERT_TRUE(lord.patiently([&] { return !gear.getEquipmentList().empty(); }));
    int sword = 0;
    // Takes the first weapon among the pieces that can be used, and keeps it, as sword is no
    // longer 0 after that.
    for (const ModelEquipmentData& item : gear.getEquipListCanUse()) {
        if (!sword && item.getEquipmentRawData().getType() == ModelEquipmentDefine::WEAPOND_TYPE)
            sword = item.getId();
    }
    const Ref<GearTrial> trial = GearTrial::create();
    SFGameSimulator::shared()->getSceneMgr()->getCurrentScene()->addChild(trial);
    // A chance below zero means that no result has come yet. The test goes on when the chance with
    // everything as it is and those of at least three heroes with the piece are known. The count
    // starts from 0 at every look, as patiently() may call it many times.
    const auto hearOfAll = [&](int item) {
        trial->tryOn(item);
        int tried = 0;
        return lord.patiently([&] {
            tried = 0;
            for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList())
                tried += trial->getChance(hero.getRid()) >= 0;
            return trial->getChance() >= 0 && tried >= kSeveral;
        });
    };
    ASSERT_TRUE(hearOfAll(sword));
    EXPECT_EQ(trial->tellNow(), "") << "nobody foretells a first battle";
    lord.rest();
    constexpr int kLuck = 5;
    // getChance() without a hero is the chance as things are now, and with one it is the chance if
    // he had the sword. Both maxima start from the first, so a hero counts only if he improves on
    // it.
    int wearer = 0, best = trial->getChance(), scholars = best;
    for (const ModelHero& hero : gameWorld()->getModelGeneral()->getActiveList()) {
        const int chance = trial->getChance(hero.getRid());
        if (!isOfUse(hero, ModelEquipmentDefine::REFINE_ATT_NORMAL_DAM))
            scholars = std::max(scholars, chance);
        if (chance > best) best = chance, wearer = hero.getRid();
    }
    // If things stand at 40 and a scholar reaches 43, the best must be above 48. This also proves
    // that a wearer was found, and that he is one to whom the sword is of use.
    ASSERT_GT(best, scholars + kLuck);
    // Sent directly, without any screen: only the forecast is tested here.
    SFGameSimulator::shared()->sendActionRequest(messages.putOn, wearer, sword);
    lord.rest();
    ASSERT_TRUE(hearOfAll(sword));
    // With the sword on him, the chance as things are now must be exactly the one that was
    // promised for him.
    EXPECT_EQ(trial->getChance(), best);
}

// While he takes off the sword, the answer comes that his new horse has come.
TEST(EquipmentSlots, tellNoChangeBeforeItIsSo) {
    Squire squire;
    Stage& stage = squire.host.stage;
    // The words a toast would use for the sword, worked out while it is still worn. They must not
    // appear as long as taking it off hasn't been answered.
    const std::string change = fitting::tellChange(gameWorld()->getModelGeneral()->getActiveHero(14),
                                                   gameWorld()->getModelEquipment()->getEquipment(kSword));
    const Point sword = squire.at(kSword), best = ui::named("wear the best")->getWorldBox().centre();
    const auto tap = [&](Point place) { // without a look at what it does
        stage.press(place);
        stage.release(place);
        stage.step(0.15f);
    };
    // Both faults are set before the first tap. Later only the one for "game" is lifted, so the
    // horse's answer arrives while the one for the sword is still held back.
    squire.server.fail(messages.takeOff, practice::Fault::Hanging);
    squire.server.fail("game", practice::Fault::Hanging);
    tap(best);
    stage.step(0.5f);
    // Two taps 0.15 apart count as a double tap and ask for the sword to be taken off.
    tap(sword);
    tap(sword);
    squire.server.fail("game", practice::Fault::None);
    EXPECT_TRUE(stage.until([&] { return squire.wears() == "5001 -1 5004 -1 -1 -1"; }));
    // Here the wait itself is the test: the words must not turn up in all that time. If any answer
    // were taken for the awaited one, the horse's would set them off.
    EXPECT_FALSE(stage.until([&] { return stage.sees(change); }, 1000)) << change;
}

TEST(EquipmentSlots, tellAllAboutAPieceWhileAFingerStaysOnIt) {
    Squire squire;
    Stage& stage = squire.host.stage;
    const Point blade = squire.at(kBlade), sword = squire.at(kSword);
    // First a piece from the store, which is compared with the worn one, and then the worn one
    // itself.
    for (const Point piece : {blade, sword}) {
        stage.press(piece);
        stage.step(1);
        EXPECT_TRUE(squire.sees("ArmyEquipmentView_CurEquipment"));
        squire.save(piece == blade ? "slots_compared" : "slots_told");
        stage.release(piece);
        // One step after the finger is lifted the window must be gone; it lasts only as long as
        // the touch.
        stage.step();
        EXPECT_FALSE(stage.sees(text("ArmyEquipmentView_CurEquipment")));
    }
}

// Each of these ends with everything where it was.
TEST(EquipmentSlots, stayAsTheyAreWhenNothingWasMeant) {
    // The 30 extra pieces make the store longer than its window, or there would be nothing to
    // scroll at the end.
    Squire squire(kShapes[0], 30);
    Stage& stage = squire.host.stage;
    const Point hero = squire.place(kHero), blade = squire.at(kBlade), horse = squire.at(kHorse);
    // Leaves the finger down at its goal. How the touch ends, by a release, a cancel or something
    // in between, is what the cases differ in.
    const auto carry = [&](Point piece, Point to) {
        stage.press(piece);
        stage.step(0.05f);
        stage.move(to);
        stage.step(0.2f);
    };
    const struct {
        const char* what;
        std::function<void()> act;
    } kCases[] = {
        {"dropped beside him",
         [&] {
             carry(blade, {500, 540}), stage.release({500, 540});
         }},
        {"cancelled", [&] { carry(blade, hero), touches().cancelAll(); }},
        {"a window comes",
         [&] {
             // The window opens in the middle of the drag, so the release over the hero comes too
             // late to count. back() then closes it for the next case.
             carry(blade, hero);
             ActiveOption::openInForm("EducateHeroView", "ArmyView_Culture");
             stage.step();
             stage.release(hero);
             stage.back();
         }},
        {"another hero is chosen meanwhile",
         [&] {
             // Finger 0 holds the blade while finger 1 chooses Hua Tuo. The blade must go neither
             // to him nor to the one it was meant for. The last tap chooses Gongsun Zan again, as
             // the cases after this one share the screen.
             carry(blade, hero);
             stage.press(squire.place({140, 410}), 1);
             stage.release(squire.place({140, 410}), 1);
             stage.release(hero);
             stage.tap("Gongsun Zan");
         }},
        {"two quick taps on two pieces", [&] { stage.tap(blade), stage.tap(horse); }},
        {"for a hero who is too young", [&] { carry(squire.at(kHalberd), hero), stage.release(hero); }},
    };
    // All cases run on one squire, one after the other, so each has to leave the screen as it
    // found it. The trace names the case when a check fails.
    for (const auto& [what, act] : kCases) {
        SCOPED_TRACE(what);
        act();
        squire.rest();
        EXPECT_EQ(squire.wears(), "5001 -1 -1 -1 -1 -1");
        EXPECT_EQ(squire.wears(26), "-1 -1 -1 -1 -1 -1");
        // Not only the server is asked: the blade must also lie exactly where it was picked up.
        EXPECT_EQ(squire.at(kBlade), blade);
    }

    // Up and down the store is scrolled, also with a finger on a piece.
    stage.drag(horse, horse + Point{5, 80});
    squire.rest();
    // Everything has moved with the scrolling, so the horse's place is looked up again.
    const Point now = squire.at(kHorse), other = squire.place({810, 100});
    // Of the 80 dragged upwards more than 60 must arrive, which leaves room for the bit of the way
    // it takes to tell a scroll from a tap.
    EXPECT_GT(now.y, horse.y + 60);
    EXPECT_EQ(squire.wears(), "5001 -1 -1 -1 -1 -1");
    // A second finger changes nothing about the piece that is carried.
    carry(now, hero);
    // Finger 1 moves over the store while finger 0 holds the horse over the hero. The store's
    // touch must not take the horse over or drop it, and the release of finger 0 still puts it on.
    stage.press(other, 1);
    stage.move(other + Point{0, 60}, 1);
    stage.release(other, 1);
    stage.release(hero);
    squire.rest();
    EXPECT_EQ(squire.wears(), "5001 -1 5004 -1 -1 -1");
}

TEST(EquipmentSlots, aPieceIsLeftWhenNobodyIsThereToWearIt) {
    Squire squire;
    Stage& stage = squire.host.stage;
    stage.press(squire.at(kBlade));
    stage.move(squire.place(kHero));
    stage.frame();
    // Told to the client alone, in the middle of the drag: its list of heroes is empty from now
    // on, while the server still has both. That is why wears() can still be asked at the end.
    receiveArguments(messages.heroes, R"([{"agl": []}])");
    stage.frame();
    // The finger goes on moving and lets go with nobody there, and then a whole new drag follows.
    // Neither may fail or send anything, so the sword stays in its slot on the server.
    stage.move(squire.place(kHero) + Point{9, 9});
    stage.frame();
    stage.release(squire.place(kHero));
    stage.drag(squire.at(kBlade), squire.place(kHero));
    squire.rest();
    EXPECT_EQ(squire.wears(), "5001 -1 -1 -1 -1 -1");
}

// From the window of its own and from the tab: one window in place of the other, with somebody who wears what
// can be strengthened.
TEST(EquipmentSlots, leadToTheSmiths) {
    Squire squire;
    // Hua Tuo has nothing to strengthen, so the smiths must open with the other hero.
    squire.tap("Hua Tuo");
    // The first round starts in the window that the constructor has opened, the second in the tab.
    for (const bool isTab : {false, true}) {
        if (isTab) hooks::EnhanceView::switchWashView();
        squire.press("ArmyEquipmentView_BtnEnhance");
        EXPECT_TRUE(squire.sees("storeHouseView_titleName"));
        EXPECT_TRUE(squire.sees("strengthenView_strengthenUpgrade")) << "Hua Tuo wears nothing";
        EXPECT_FALSE(squire.host.stage.sees(text("ArmyEquipmentView_Tips")));
        squire.host.stage.back();
        squire.rest();
        // One back() has to be enough: had the smiths opened on top of the old window, that one
        // would still be here.
        EXPECT_FALSE(CCWinForm::uppermost()) << isTab;
    }
}

TEST(EquipmentSlots, tellTheTutorial) {
    std::string events;
    // Set up before the squire, so that it also hears what happens while his screen opens; and as
    // it is declared first, it outlives him.
    const Answering guide(hooks::GuideMgr::triggerGuideEvent,
                          [&](int event) { events += convertToString(event) + " "; });
    Squire squire;
    for (const int piece : {kHalberd, kBlade}) { // the first one is refused
        squire.host.stage.drag(squire.at(piece), squire.place(kHero));
        squire.rest();
    }
    // Only the end is compared, because opening the screen may have told other events before. The
    // drag that counts is the last one, with the blade.
    EXPECT_TRUE(events.ends_with("20004 77000 ")) << events;
}
