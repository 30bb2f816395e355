// The window of the gear: its tabs, its warnings, and what a chat line tells of somebody's piece.
#include "Classes/models/ModelEquipment.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/HeroColumn.h"
#include "Classes/ui/Named.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"
#include "tests/models.h"
#include "tests/players/gear_owner.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {
// The keys of the tabs' titles. The first test compares these as pointers and not as words, so its
// table has to name these very constants. The same key written out again as a literal could have
// another address and fail.
constexpr char kStore[] = "storeHouseView_titleName", kSmiths[] = "strengthenView_strengthen",
               kSlots[] = "ArmyView_Equipment", kRefining[] = "washView_washTitle",
               kMerchants[] = "appointView_appoint";
}

TEST(EquipmentWindow, hasTheTabsThatThePlayerHasReached) {
    // Level 20 adds the merchants, and step 4000 adds the refiners, who stand before them. The
    // first case asks for the merchants at level 19, where they have no tab, and expects the store
    // to be open instead.
    const struct {
        int level, step;
        const hooks::Hook<void()>& way;
        std::vector<const char*> tabs;
        const char* seen; // of the one that is open
    } kCases[] = {
        {19,
         3999,
         hooks::EnhanceView::switchViewAppoint,
         {kStore, kSmiths, kSlots},
         "storeHouseView_buyLocation"},
        {20,
         3999,
         hooks::EnhanceView::switchViewAppoint,
         {kStore, kSmiths, kSlots, kMerchants},
         "EmployView_Quikly_Employ"},
        {20,
         4000,
         hooks::EnhanceView::switchWashView,
         {kStore, kSmiths, kSlots, kRefining, kMerchants},
         "ArmyEquipmentView_Tips"},
    };
    Player player;
    player.start();
    player.play("Zhao");
    for (const auto& [level, step, way, tabs, seen] : kCases) {
        // The sums are 4018, 4019 and 4020, so the trace tells the cases apart.
        SCOPED_TRACE(level + step);
        receiveArguments(messages.player, formatString(R"([{"lv": %d, "gs": %d}])", level, step));
        way();
        player.rest();
        std::vector<const char*> shown;
        // Gathered in one fixed order, whatever the order on the screen. The lists in the table
        // must keep it too, or equal sets would compare as different.
        for (const char* tab : {kStore, kSmiths, kSlots, kRefining, kMerchants}) {
            if (player.host.stage.sees(text(tab))) shown.push_back(tab);
        }
        EXPECT_EQ(shown, tabs);
        EXPECT_TRUE(player.sees(seen));
        player.save("equipment_tabs_" + std::to_string(tabs.size()));
        player.host.stage.back();
        player.rest();
        // The smiths have a tab in each of the cases, so their title proves that the window has
        // really gone before the next one opens it.
        EXPECT_FALSE(player.host.stage.sees(text(kSmiths)));
    }
}

// From the town's mark to the hero whom it means, and to the piece. He wears nothing yet: the smiths and the
// refiners begin with another one.
TEST(EquipmentWindow, opensWhereSomebodyCanDressBetter) {
    constexpr int kSword = 1, kCoat = 2;
    GearOwner player({{kSword}, {kCoat}}, {{kCoat}});
    player.own("playerInfo", "gs", opening::kWashing);
    player.own("formation", "fl", json::parse("[[-1, 14, -1, -1, -1, -1, -1, -1, -1]]"));
    ActiveOption::openCastleView();
    player.rest();
    // The window would come back to the store by itself. Whatever else the mark opens is therefore
    // the mark's own doing.
    hooks::EnhanceView::seletIndex(hooks::EnhanceView::Store); // there he was last
    player.tapNamed("gear");
    player.rest();
    player.save("equipment_from_mark");
    // Looks the column up anew at each call, since changing tabs may replace it. If there is none,
    // or the name belongs to another kind of node, the cast gives null and the answer is 0, so
    // that the check fails instead of crashing.
    const auto getHero = [] {
        const auto* const column = dynamic_cast<HeroColumn*>(ui::named("heroes to dress"));
        return column ? column->getHero() : 0;
    };
    EXPECT_EQ(getHero(), 26);
    EXPECT_TRUE(player.host.stage.sees("Leather Coat")) << "what it would change stands there";
    player.press("ArmyEquipmentView_BtnEnhance");
    EXPECT_TRUE(player.sees("strengthenView_strengthenUpgrade"));
    player.press(kRefining);
    player.rest();
    player.save("equipment_from_mark_refiners");
    player.press(kSlots);
    player.rest();
    player.save("equipment_from_mark_again");
    // The visit to the smiths and the refiners must not lose the hero whom the mark meant.
    EXPECT_EQ(getHero(), 26);
    player.tapNamed("wear the best");
    player.press("ArmyEquipmentView_BtnEnhance"); // his own, now
    player.rest();
    player.save("equipment_from_mark_smiths");
    player.host.stage.back();
    player.rest();

    player.tapNamed("gear"); // nobody is meant any more: he finds it as he left it
    EXPECT_TRUE(player.sees("strengthenView_strengthenUpgrade"));
}

TEST(EquipmentWindow, warnsWhenThePiecesThatWaitBecomeTooMany) {
    Player player;
    player.start();
    player.play("Zhao");
    // Gives the player count waiting pieces with the ids 1 to count, alike in all else. It returns
    // only once the model counts exactly as many, so that the window is never judged by the list
    // before. The deadline of 4000000000 is more than a signed 32-bit number can hold.
    const auto await = [&](int count) {
        Json::Value items(Json::arrayValue);
        for (int i = 1; i <= count; ++i) {
            items.append(
                json::parse(R"({"rid": 1, "lv": 1, "pn": 0, "ddl": 4000000000, "egn": "", "rf": []})"));
            items[i - 1]["id"] = i;
        }
        player.own("equip", "el", items);
        EXPECT_TRUE(player.patiently(
            [=] { return gameWorld()->getModelEquipment()->getEquipListDeadSize() == count; }));
        player.rest();
    };
    // These are there before the window opens, so that the 76 of the first step arrive as a
    // change.
    await(74);
    hooks::EnhanceView::switchWashView();
    player.rest();
    // The steps form one story, and their order matters, for the window stays open throughout. The
    // 60 still expect the warning that came with 79, and the 61 after them expect none.
    constexpr struct {
        int count;
        const char* warning;
    } kSteps[] = {
        {76, ""}, // the first news after it has opened
        {77, "EnhanceView_StorageToBeFullTips"},
        {79, "EnhanceView_StorageIsFullTips"},
        {60, "EnhanceView_StorageIsFullTips"},
        {61, ""},
    };
    for (const auto& [count, warning] : kSteps) {
        await(count);
        // Both keys are joined if both warnings stand there, so one too many fails as well as a
        // wrong one.
        std::string seen;
        for (const char* key : {"EnhanceView_StorageToBeFullTips", "EnhanceView_StorageIsFullTips"}) {
            if (player.host.stage.sees(text(key))) seen += key;
        }
        EXPECT_EQ(seen, warning) << count;
        if (count == 79) player.save("equipment_warning");
    }
}

// A piece comes as a whole record or as a bare number. Records with a wrong type or an unknown
// number must open nothing, and in no case may a window be left over.
TEST(EquipmentWindow, tellsOfSomebodysPieceAsFarAsItMakesSense) {
    Host host;
    // The four gaps take raw JSON, not words. That is how a case can put a quoted "25", a list or
    // a 7 where another type belongs.
    const std::string kPiece = R"({"id": 8, "rid": %s, "lv": %s, "ddl": 0, "pn": 0, "egn": %s, "rf": %s})";
    const struct {
        std::string record;
        // Each text on the stage, followed by a bar. Of the seven extras in the first record two
        // are told: [0, 30] as Attack +30 and [7, 50, -1, -1] as Critical +0.50%. The others are
        // passed over without spoiling the piece. The line break within the name is shown as a
        // space.
        std::string seen; // "" when nothing opens
    } kCases[] = {
        {formatString(kPiece, "25", "30", R"("Zhao\nYun")",
                      "[[0, 30], [7, 50, -1, -1], [11, 5], [-1, 5], [2], 3, [\"a\", 1]]"),
         "Twin Dragon Swords|Wear:|Hero Lv. 70 needed|Lv. |30|Main:|Attack "
         "1,104|Extra:|Attack +30|Critical +0.50%|Zhao Yun|"},
        {"25", "Twin Dragon Swords|Wear:|Hero Lv. 70 needed|Lv. |1|Main:|Attack 408|"},
        {formatString(kPiece, "999999", "30", R"("")", "[]"), ""},
        {formatString(kPiece, "\"25\"", "30", R"("")", "[]"), ""},
        {formatString(kPiece, "25", "[]", R"("")", "[]"), ""},
        {formatString(kPiece, "25", "30", "7", "[]"), ""},
        {"999999", ""},
        {"[25]", ""},
        {"null", ""},
    };
    // What lies uppermost without a piece. After the tap it must be so again, whether a window had
    // opened or not.
    const CCWinForm* const before = CCWinForm::uppermost();
    for (const auto& [record, seen] : kCases) {
        hooks::showEquipmentView::open(json::parse(record));
        LoadingMgr::shared()->reset();
        host.stage.step(0.3f);
        std::string told;
        // Takes in every text on the stage, so an expected "" also forbids any message about a bad
        // record.
        for (const std::string& text : host.stage.texts()) told += text + "|";
        if (!seen.empty()) host.stage.save("somebodys_piece_" + std::to_string(seen.size()));
        EXPECT_EQ(told, seen) << record;
        host.stage.tap(Point{100, 100});
        host.stage.step();
        EXPECT_EQ(CCWinForm::uppermost(), before) << record;
    }
}
