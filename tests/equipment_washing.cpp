// Refining, played by taps: what heroes wear, new values for it, and further attributes.
#include "Classes/equipment/Show_Wash_View.h"
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelGeneral.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/RefineConstant.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/runtime/Worthwhile.h"
#include "Classes/ui/Named.h"
#include "Classes/ui/SFTableView.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "tests/answering.h"
#include "tests/models.h"
#include "tests/players/player.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// A purple weapon, red armour, a yellow horse, a plain cloak, a red book and a purple tally.
constexpr char kGear[] = R"([
    {"id": 101, "rid": 1019, "rf": [[0, 300, -1, -1], [8, 125, -1, -1], [5, 300, -1, -1]]},
    {"id": 102, "rid": 1014, "rf": [[0, 60, -1, -1]]},
    {"id": 103, "rid": 1007, "rf": [[10, 20, -1, -1], [1, 40, -1, -1]]},
    {"id": 104, "rid": 4, "rf": []},
    {"id": 105, "rid": 1017, "rf": []},
    {"id": 106, "rid": 1024, "rf": [[4, 250, -1, -1]]}])";
// The order is that of the list above and of the places in a hero's "ee", so a slot also gives the
// number of its item: 101 + Horse is 103. The three have to be changed together.
enum Slot { Weapon, Armour, Horse, Cloak, Book, Tally };

// The attributes count from 0, so the second one is called "attribute 1".
constexpr char kWash[] = "refine", kSecond[] = "attribute 1", kThird[] = "attribute 2"; // buttons

// A player whose first hero wears all that, and whose second one has nothing.
class Refiner : public Player {
public:
    // Plays the opening, then replaces gear and heroes on the server and waits until the client
    // has both. Tests can rely on the same items and on a scene without anything else in it.
    explicit Refiner(Size shape = kShapes[0]) : Player(shape) {
        start();
        play("Zhao");
        server.edit([](Json::Value& document) {
            Json::Value& player = *document["players"].begin();
            Json::Value& gear = player["equip"]["el"] = json::parse(kGear);
            // What is the same for all items is filled in here, so that the list above shows only
            // what differs.
            for (Json::Value& item : gear) {
                item["lv"] = 1;
                item["pn"] = item["ddl"] = 0;
                item["egn"] = "";
            }
            // The places follow Slot, and -1 means that nothing is worn there.
            Json::Value& heroes = player["general"]["agl"] = json::parse(R"([
                {"rid": 14, "ee": [101, 102, 103, 104, 105, 106]}, {"rid": 26, "ee": [-1, -1, -1, -1, -1, -1]}])");
            for (Json::Value& hero : heroes) {
                hero["glv"] = hero["slv"] = 1;
                hero["scn"] = 100;
                hero["exp"] = hero["rnl"] = 0;
                hero["ihi"] = hero["ihia"] = false;
                hero["aa"] = json::parse("[0, 0, 0, -1, -1, -1]");
            }
        });
        // Waits for the last item and the second hero. Opening a dialog before that would look for
        // items that the client doesn't know yet.
        EXPECT_TRUE(patiently([] {
            return gameWorld()->getModelEquipment()->isEquipmentExist(106) &&
                   gameWorld()->getModelGeneral()->isActiveHeroExist(26);
        }));
        // A button or text of the town underneath could otherwise be found in place of the one
        // meant.
        SFGameSimulator::shared()->getSceneMgr()->switchWith("emptyScene", true); // nothing lies below
        rest();
    }

    // Opens the dialog directly for an item of hero 14, without a way through the tab. The scene
    // holds it, while dialog_ only watches it.
    void open(Slot slot) {
        Show_Wash_View* dialog = Show_Wash_View::getHeroInfoView();
        dialog->load(101 + slot, 14, slot);
        host.scene()->addChild(dialog);
        dialog_ = dialog;
        rest();
    }
    // Nothing here resets dialog_: it becomes empty by itself when the dialog is gone, which is
    // how the tests notice that it has closed.
    bool isOpen() const { return dialog_; }

    // One row for each open attribute: kind and value, then kind and value of what a wash has
    // found, with -1 as long as there is nothing to decide. An item that the player doesn't have
    // gives no rows, so index the result only where the item is known to exist.
    std::vector<std::vector<int>> refined(Slot slot) const {
        for (const Json::Value& item : has("equip", "el")) {
            if (item["id"] == 101 + slot) return json::as<std::vector<std::vector<int>>>(item["rf"]);
        }
        return {};
    }

private:
    Weak<Show_Wash_View> dialog_;
};

} // namespace

TEST(Refining, showsWhatTheHeroWears) {
    for (const Size shape : kShapes) {
        Refiner player(shape);
        SFTableView* tabs = SFTableView::tableView(960, 640);
        tabs->addTab("washView_washTitle", screens::create("WashView"));
        player.host.scene()->addChild(tabs);
        player.look("equipment_refining");
        // Rates are kept in hundredths of a percent: the 125 in the weapon's second row reads as
        // 1.25%.
        EXPECT_TRUE(player.reads("Dodge +1.25%"));
        player.press("WashView_BTN_ShowEquipm");
        player.save("equipment_refining_shown");

        // A wash in the dialog shows on the tab as soon as the player is back.
        player.fill("sl", 100000);
        // This point lies on the weapon in the tab, whose values are compared below.
        player.tapAt({320, 419});
        player.tapNamed(kWash);
        player.save("equipment_refining_washed");
        player.press("washView_replace");
        player.rest();
        player.host.stage.back();
        player.rest();
        // Read only after the replacement, when the values found have moved into the first two
        // places of the row.
        const std::vector<int> taken = player.refined(Weapon)[0];
        // The tab writes the short form of a line, while the dialog uses the full one.
        EXPECT_TRUE(player.reads(RefineConstant::getLine(5, taken[0], taken[1], RefineConstant::Short).text));

        player.tap("Hua Tuo");
        player.look("equipment_refining_nothing");
        // Without gear there is nothing to show to others, so the button is missing as well.
        EXPECT_FALSE(player.host.stage.sees(text("WashView_BTN_ShowEquipm")));
    }
}

TEST(Refining, findsNewValuesToKeepOrTake) {
    for (const Size shape : kShapes) {
        Refiner player(shape);
        player.open(Weapon);
        player.look("equipment_refine");
        const int price = RefineConstant::getRefineSilverFormEquipmentId(101);
        // Exactly the price is still too little: at least one coin has to remain after paying.
        player.fill("sl", price); // the last coins stay with the player
        player.tapNamed(kWash);
        EXPECT_TRUE(player.sees("Common_SilverNotEnough"));

        player.fill("sl", 3 * price);
        const auto before = player.refined(Weapon);
        player.tapNamed(kWash);
        player.look("equipment_refine_found");
        // Not decided yet, so the new kind and value stand in the third and fourth places, next to
        // the old ones.
        const std::vector<int> found = player.refined(Weapon)[0];
        EXPECT_TRUE(player.reads(RefineConstant::getLine(5, found[2], found[3]).text + " ("));
        EXPECT_EQ(player.purse("sl"), 2 * price);
        player.press("washView_keep");
        player.rest();
        // The whole rows are compared: the old values are back, and what was found has been
        // cleared to -1 again.
        EXPECT_EQ(player.refined(Weapon), before);

        // Who taps on in the same place doesn't decide about values that he hasn't seen.
        player.fill("sl", 3 * price);
        // The place is that of the wash button, where other buttons may stand once values are
        // found. Only one wash may be paid, and its result must still be waiting for a decision.
        player.hammer(ui::named(kWash)->getWorldBox().centre());
        player.rest();
        EXPECT_EQ(player.purse("sl"), 2 * price);
        // A found kind of 0 or more means undecided; keeping or replacing would have left -1 here.
        EXPECT_GE(player.refined(Weapon)[0][2], 0);
        // Decides about the result, so that the next wash starts without one waiting.
        player.press("washView_keep");

        // For gold, two of three attributes can stay as they are.
        player.fill("gl", 100);
        player.tap(text("washView_directWash", RefineConstant::getRefineGlodFormEquipmentId(101)));
        // The first two taps hold their attributes, and the third is refused because at least one
        // has to change. So attributes 0 and 1 are fixed and only the last one is washed.
        for (const char* const attribute : {"attribute 0", kSecond, kThird}) player.tapNamed(attribute);
        EXPECT_TRUE(player.sees("Show_wash_View_Lock2"));
        player.pass(3);
        player.tapNamed(kWash);
        player.look("equipment_refine_locked");
        const auto locked = player.refined(Weapon);
        // A held attribute also gets an entry among the found values, but with its old value: 125
        // as before.
        EXPECT_EQ(locked[1][3], 125);
        EXPECT_EQ(player.purse("gl"), 80);
        player.press("washView_replace");
        player.rest();
        // Replacing moves the found value from the fourth place into the second.
        EXPECT_EQ(player.refined(Weapon)[2][1], locked[2][3]);
        EXPECT_TRUE(player.reads(RefineConstant::getLine(5, locked[2][2], locked[2][3]).text));
    }
}

TEST(Refining, isAdvisedToWhoeverCanPay) {
    Refiner player;
    player.edit([](Json::Value& state) {
        // The hero has to stand in the formation to be advised about.
        state["formation"]["fl"][0][0] = 14;
        // One attribute is left of the horse's two, which makes it the piece most in need.
        state["equip"]["el"][Horse]["rf"].resize(1); // the poor one
    });
    // Brings the player far enough for refining to be open to him; without that there would be no
    // advice about it.
    player.grow(20, opening::kWashing);
    const std::string advice =
        text("Worthwhile_Refine", gameWorld()->getModelGeneral()->getHeroRaw(14).getName());
    const int price = RefineConstant::getRefineSilverFormEquipmentId(101 + Horse);
    // With exactly the price he can't pay, since a coin has to remain, so the advice appears 0
    // times. With one more it appears once, which is just what silver - price gives.
    for (const int silver : {price, price + 1}) {
        player.fill("sl", silver);
        const std::vector<Worthwhile> ideas = findWorthwhile();
        EXPECT_EQ(std::ranges::count(ideas, advice, &Worthwhile::title), silver - price);
    }
}

TEST(Refining, opensAttributes) {
    // Amounts for "rg" that bring the player to the ranks needed for the second and the third
    // attribute.
    constexpr int kVip2 = 500, kVip7 = 20000;
    Refiner player;
    player.open(Armour);
    player.tapNamed(kSecond);
    EXPECT_TRUE(player.sees("Show_wash_View_OpenVip2"));
    player.fill("rg", kVip2);
    // One short of the 100 that the second attribute costs, so the rank is sufficient and only the
    // gold is missing.
    player.fill("gl", 99);
    player.pass(3);
    player.tapNamed(kSecond);
    player.save("equipment_refine_question");
    player.press("WashView_Opening");
    EXPECT_TRUE(player.sees("Common_GoldNotEnough"));
    // The lack of gold leads to a further question, which has to be dismissed before the dialog
    // can be tapped again.
    player.press("RechargeView_BindingLater"); // gold is sold to registered players only
    player.fill("gl", 100);
    player.tapNamed(kSecond);
    player.press("WashView_Opening");
    player.rest();
    EXPECT_EQ(player.refined(Armour).size(), 2u);
    // The price was the whole 100.
    EXPECT_EQ(player.purse("gl"), 0);

    // What a wash has found comes first.
    player.fill("rg", kVip7);
    player.fill("gl", 1000);
    player.fill("sl", 100000);
    player.tapNamed(kWash);
    player.rest();
    // Kept before the decision, to show afterwards that the values found were really taken over.
    const auto found = player.refined(Armour);
    player.tapNamed(kThird);
    // The wash is still undecided, so this doesn't open anything but leads to the question whether
    // to replace.
    player.press("WashView_Opening");
    player.save("equipment_refine_decide");
    player.press("WashView_Replace");
    player.rest();
    // Deciding is all that happened. The third attribute is not opened along with it and has to be
    // asked for again below.
    EXPECT_EQ(player.refined(Armour).size(), 2u);
    EXPECT_EQ(player.refined(Armour)[0][1], found[0][3]);
    player.tapNamed(kThird);
    player.press("WashView_Opening");
    player.rest();
    player.look("equipment_refine_three");
    EXPECT_EQ(player.refined(Armour).size(), 3u);
}

TEST(Refining, showsWhatCannotBeDone) {
    for (const Size shape : kShapes) {
        Refiner player(shape);
        for (const Slot slot : {Cloak, Book}) { // too plain; nothing open yet
            player.open(slot);
            player.look(slot == Cloak ? "equipment_refine_plain" : "equipment_refine_closed");
            player.tapNamed(kWash);
            // Nothing was sent: the tap has to be turned down by the client itself, without
            // waiting for an answer.
            EXPECT_FALSE(player.isBusy());
            // Closed before the next one is opened, since dialog_ can watch only one at a time.
            player.host.stage.back();
        }
        EXPECT_FALSE(player.isOpen());
    }
}

// Whatever happens to the item meanwhile, the dialog never turns to another one.
TEST(Refining, closesWhenTheItemIsGone) {
    // Three ways to lose the weapon: it is taken off, it no longer exists, or its wearer is gone.
    // All of them work on index 0, which is the weapon in the gear as well as the hero who wears
    // it.
    const struct {
        const char* what;
        std::function<void(Json::Value& player)> change;
    } cases[] = {
        {"laid off", [](Json::Value& player) { player["general"]["agl"][0]["ee"][0] = -1; }},
        {"sold",
         [](Json::Value& player) {
             // Only receives what is removed; nobody reads it.
             Json::Value item;
             player["equip"]["el"].removeIndex(0, &item);
         }},
        {"the hero has left",
         [](Json::Value& player) {
             Json::Value hero;
             player["general"]["agl"].removeIndex(0, &hero);
         }},
    };
    for (const auto& [what, change] : cases) {
        Refiner player;
        player.open(Weapon);
        player.server.edit([&](Json::Value& document) { change(*document["players"].begin()); });
        // The other items are still there, so a dialog that looked for a replacement would stay
        // open, and the wait would fail.
        EXPECT_TRUE(player.patiently([&] { return !player.isOpen(); })) << what;
    }
}

TEST(Refining, showsAnItemInTheChat) {
    Host host;
    gameWorld()->getModelPlayerInfo();
    gameWorld()->getModelGeneral();
    gameWorld()->getModelEquipment();
    receiveArguments(messages.player, R"([{"nn": "Zhao"}])");
    // Item 7 lies in the second place, that of the armour, and the first one is empty.
    receiveArguments(messages.heroes, R"([{"agl": [{"rid": 14, "ee": [-1, 7]}]}])");
    receiveArguments(messages.gear,
                     R"([{"el": [{"id": 7, "rid": 1014, "lv": 3, "egn": "Gongsun Zan", "rf": [[0, 60]]}]}])");
    host.add(screens::create("WashView"));
    host.stage.step();
    Requests requests(host);
    // The channel that is open in the chat, then the one that the message must go to: 2 becomes 32
    // and 5 becomes 35. The view of all channels has no channel of its own and uses 35 too.
    for (const auto& [open, channel] : {std::pair(5, 35), {2, 32}, {-1, 35}}) { // -1: all of them
        // Stands in for the chat and answers which channel is open, for as long as this round
        // lasts.
        const Answering chat(hooks::ChatRoomView::getCrtChannel, [open = open](int& shown) { shown = open; });
        LoadingMgr::shared()->reset(); // nobody answers here
        host.stage.tap(text("WashView_BTN_ShowEquipm"));
        const std::string sent = requests.get(1);
        EXPECT_TRUE(sent.starts_with(formatString("speak [%d,\"Zhao\",", channel))) << sent;
        EXPECT_NE(sent.find("1014"), sent.npos);
        // The wearer's name follows in brackets, taken from the item's "egn".
        const std::string success = text("WashView_ShowEquipSuccess", "Black Tortoise Mail(Gongsun Zan)");
        // The same channel but another speaker: only a line under the player's own name may count
        // as success.
        receiveArguments(messages.speak,
                         formatString(R"([%d, "", "Cao Cao", "{}"])", channel)); // somebody else's
        host.stage.step();
        EXPECT_FALSE(host.stage.sees(success));
        receiveArguments(messages.speak, formatString(R"([%d, "", "Zhao", "{}"])", channel));
        host.stage.step(0.2f);
        EXPECT_TRUE(host.stage.sees(success));
        // The message has to be gone before the next round, which begins by expecting not to see
        // it.
        host.stage.step(5);
    }
    LoadingMgr::shared()->reset();
    host.stage.tap(text("WashView_BTN_ShowEquipm"));
    // An answer of this form refuses the message, so the failure has to be reported and not a
    // success.
    receiveArguments(messages.speak, "[10000, -1, 2]"); // he has no legion
    host.stage.step(0.2f);
    EXPECT_TRUE(host.stage.sees(text("WashView_ShowEquipFailure")));
}

TEST(Refining, bandsAndPrices) {
    const Host host;
    ModelEquipmentModelData* equipment = gameWorld()->getModelEquipment();
    Tables tables;
    Json::Value table;
    // The tables are indexed by the kind of attribute. Only 3 and 8 have limits here, and those in
    // between stay empty.
    table["value"][3]["lower"] = json::parse("[1, 11, 21, 31, 41]"); // defence against skills
    table["value"][3]["upper"] = json::parse("[10, 20, 30, 40, 120]");
    table["value"][8]["lower"] = json::parse("[0.0001, 0.0101, 0.0201, 0.0301, 0.0401]"); // a rate
    table["value"][8]["upper"] = json::parse("[0.01, 0.02, 0.03, 0.04, 0.05]");
    table["gold"] = 7;
    table["silver"] = 900;
    // Prices by the number of attributes already open: with two of them the next costs the entry
    // at index 2, 300.
    table["add"] = json::parse("[20, 100, 300]");
    tables.add("red.json", json::write(table));
    // Colour 4 uses the red table. Colour 2 gets none, which is the case of an item that can't be
    // refined.
    tables.add("eq_1.json", R"({"color": 4})");
    tables.add("eq_2.json", R"({"color": 2})");

    // Both limits belong to a band: 10 is still in band 0, and 11 begins band 1. For the rate, 250
    // means 0.025 and lies between 0.0201 and 0.03, so in band 2. What fits nowhere falls back to
    // 0: 121 above the last limit, 0 below the first, unknown attributes, and a colour without a
    // table.
    constexpr struct {
        int color, attribute, value, band;
    } kBands[] = {{4, 3, 10, 0},  {4, 3, 11, 1},  {4, 3, 120, 4}, {4, 3, 121, 0},
                  {4, 3, 0, 0},   {4, 8, 250, 2}, {4, 8, 200, 1}, {4, 8, 500, 4},
                  {4, 11, 50, 0}, {4, -1, 50, 0}, {2, 3, 50, 0}};
    for (const auto& [color, attribute, value, band] : kBands) {
        EXPECT_EQ(RefineConstant::getRefineIndex(color, attribute, value), band)
            << color << " " << attribute << " " << value;
    }
    EXPECT_EQ(RefineConstant::getRefineMax(4, 3), "120");
    // A rate is written in percent with two decimals, so 0.05 becomes 5.00, while other limits are
    // written as they are.
    EXPECT_EQ(RefineConstant::getRefineMax(4, 8), "5.00");

    // Two attributes open, none at all, and all three.
    receiveArguments(messages.gear,
                     R"([{"el": [{"id": 1, "rid": 1, "rf": [[0, 5], [1, 5]]}, {"id": 2, "rid": 2},
                                        {"id": 3, "rid": 1, "rf": [[0, 5], [1, 5], [2, 5]]}]}])");
    ASSERT_EQ(equipment->getEquipmentList().size(), 3u);
    // Item 1 has two of three open and pays 300 for the last. Item 3 has nothing left to open,
    // item 2 has no table, and item 9 doesn't exist: each of these gives 0 instead of failing.
    constexpr struct {
        int item, gold, silver, opening;
    } kPrices[] = {{1, 7, 900, 300}, {2, 0, 0, 0}, {3, 7, 900, 0}, {9, 0, 0, 0}};
    for (const auto& [item, gold, silver, opening] : kPrices) {
        EXPECT_EQ(RefineConstant::getRefineGlodFormEquipmentId(item), gold) << item;
        EXPECT_EQ(RefineConstant::getRefineSilverFormEquipmentId(item), silver) << item;
        EXPECT_EQ(RefineConstant::getOpenGoldFromEquipmentId(item), opening) << item;
    }
}

// The tab has room for 14 bytes of an attribute's name.
TEST(Refining, shortensNamesBetweenCharacters) {
    // The first name fits exactly. The second has 15 bytes and is cut after 14, just behind the
    // space. In the third each character takes 3 bytes, so 14 would end inside the fifth, and the
    // cut goes back to four characters, 12 bytes.
    constexpr const char* kCases[][2] = {
        {"Fourteen bytes", "Fourteen bytes+5"},
        {"Fifteen bytes !", "Fifteen bytes ...+5"},
        {"部队兵力数量", "部队兵力...+5"},
    };
    for (const auto& [name, line] : kCases) {
        const Host host;
        Tables tables;
        Json::Value texts;
        // This text is the name of attribute 6, which the line below asks for.
        texts["TarroShare_TroopsNumber"] = name;
        tables.add("langBundle.json", json::write(texts));
        // Drops the texts loaded so far. Otherwise the name of an earlier round could still be in
        // use.
        LangBundleMgr::shared()->destory();
        EXPECT_EQ(TarroShare::getRefineAttributeToolsNew(json::parse("[[6, 5]]"))[0], line);
    }
}
