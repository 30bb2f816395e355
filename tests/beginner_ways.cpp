/*
 * Knows by which taps a player reaches an order of the game, and who may go that way at what time.
 * The table pairs an order's number with a path of names and, where needed, with conditions. A
 * caller finds the row with findWay(), checks it with isFor() and cuts the path into single taps
 * with getSteps(). Orders that the game sends by itself stand in a list of their own and need no
 * taps. Both tables are constants, so the spans and pointers handed out stay valid while the
 * program runs.
 */
#include "tests/beginner_ways.h"

#include "rules/DailyQuestRules.h"
#include "rules/EventRules.h"
#include "rules/LotteryRules.h"
#include "rules/OpeningRules.h"

#include <algorithm>

using namespace opening;

namespace {

constexpr int kFirstMap = 1000; // once it is won, the game itself moves him to the second village
// Apart from the sieges, each is a span of one entry, so that isFor() can treat a single stretch
// of hours and a list of them alike. The phases of the war are indexed from 0 but numbered from 1,
// hence the SignUp - 1. The spans point into the calendar's tables and copy nothing.
constexpr std::span<const calendar::Hours> kSieges = calendar::siege::kGatherings,
                                           kSignUp{&calendar::war::kPhases[calendar::war::SignUp - 1], 1},
                                           kBattles{&calendar::war::kField, 1},
                                           kDigging{&calendar::mines::kFight, 1},
                                           kChallenges{&calendar::throne::kChallenges, 1};

// What he has, what is free today, and whether there is news.
constexpr int kAsked[] = {400,  500,  507,  510,  600,  800,  801,  802,  803,  900,  1000,
                          1300, 1303, 1308, 1406, 1500, 1700, 1800, 1900, 2100, 2200, 2300,
                          2500, 2502, 2506, 2600, 2700, 2800, 3232, 3244, 3311};

// A row holds the order, the taps and the opening; a condition that isn't written keeps its
// default. The taps must be parted by exactly " > ", since getSteps() looks for that text, and a
// name may contain spaces itself, as "hero in the line" does. Several orders may share one path:
// 2807 and 2802 both lead to event 1001, but the second has to wait for the siege hours. An order
// should stand here once, because findWay() takes the first row that fits.
constexpr Way kWays[] = {
    // The castle.
    {1001, "house 2 > shengji"},
    {1301, "house 2 > zhengbing > ConscriptionView_Recruit"},
    {1302, "house 2 > yibing"},
    {1309, "house 0 > zhengshou > TaxView_Levy"},
    {1310, "house 0 > zhengshou > TaxView_ForcedLevy"},
    {1311, "house 0 > zhengshou > Common_Comfirm"},
    {1304, "house 10 > liangshi > FoodMarketView_BuyForage", {.level = kFoodMarket}},
    {1305, "house 10 > liangshi > FoodMarketView_SellForage", {.level = kFoodMarket}},
    {1306, "house 10 > liangshi > FoodMarketView_BlackMarket", {.level = kFoodMarket}},
    {1600, "house 0 > zhengshou > mcSubsystem_Promotion > OfficialView_Promotion", {.level = kOffices}},
    {1601, "house 0 > zhengshou > mcSubsystem_Promotion > OfficialView_ReceiveSalary", {.level = kOffices}},
    {1901, "house 0 > zhengshou > hurry > Common_Comfirm"},
    {1902, "cooldowns > more builders > Common_Comfirm"},
    {2201, "house 19 > shengchan > ware", {.level = kWorkshop}},
    {2202, "house 19 > shengchan > WorkShopView_SellingGoods > Common_Comfirm", {.level = kWorkshop}},
    {403, "more orders > Common_Comfirm"},

    // Heroes and what they wear.
    {807, "tavern > ArmyRecruitView_Recruitment > Common_Comfirm", {.step = kTavern}},
    {808, "tavern > ArmyRecruitView_Dismissal > Common_Comfirm", {.step = kTavern}},
    {810, "campaign > army > formation > hero in the line"},
    {812, "heroes > ArmyView_Culture > ArmyEducateView_WashProperties"},
    {813, "heroes > ArmyView_Culture > ArmyEducateView_Replacement"},
    {814, "heroes > ArmyView_Culture > ArmyEducateView_Maintain"},
    {815, "tavern > ArmyView_ScienceTechnology > science 0", {.step = kSciences}},
    {816, "heroes > ArmyView_Training > train"},
    {819, "heroes > ArmyView_Training > ArmyTrainningView_LeapsBounds"},
    {820, "heroes > ArmyView_Training > ArmyTrainningView_PurchaseLocation > Common_Comfirm"},
    {821, "heroes > ArmyView_Training > ArmyTrainningView_Transfer > Common_Comfirm"},
    {824,
     "heroes > InheritView_Inherit > InheritView_begin_Inherit > Common_Comfirm",
     {.level = kInheritance}},
    {501, "gear > strengthenView_strengthen > strengthen"},
    {502, "gear > strengthenView_strengthen > Common_degrade"},
    {503, "gear > storeHouseView_titleName > Common_sell > Common_Comfirm"},
    {508, "gear > appointView_appoint > merchant 0", {.level = kMerchants}},
    {804, "gear > ArmyView_Equipment > piece"},
    {805, "gear > ArmyView_Equipment > worn piece"},

    // The campaign.
    {601, "campaign > army > attack"},
    {2002, "campaign > last map > host > attack > TeamNpcView_Create"},
    {300, "campaign > last map > host > attack > TeamNpcView_Create > TeamNpcView_Invite"},
    {2003, "campaign > last map > host > attack > TeamNpcView_Create > TeamNpcView_Disband > Common_Comfirm"},
    {2008, "campaign > last map > host > attack > TeamNpcView_Create > TeamNpcView_Attack"},

    // The world, and the land.
    {901, "world > city 104 > move > Common_Comfirm", {.step = kFirstMap}},
    {902, "world > city 103 > give > invest", {.step = kWorld}},
    {1100, "world > city 201 > enter", {.step = kWorld}},
    {1103, "world > city 201 > enter > foe > attack", {.step = kWorld}},
    {1200, "house 20", {.level = kFields}},
    {1201, "house 20 > field 0 > attack", {.level = kFields}},
    {1204, "house 21", {.level = kMines}},
    {1205, "house 21 > field 0 > attack", {.level = kMines}},

    // Targets, quests and gifts.
    {404, "gift box"},
    {405, "gift box"},
    {1501, "quests > MissionView_DailyTasks > accept task", {.level = daily::kFirstLevel}},
    {1503, "quests > MissionView_DailyTasks > draw task", {.level = daily::kFirstLevel}},
    {2101, "quests > MissionView_MainlineQuest > DailyTaskView_ReceiveAwards"},
    {2501, "quests > MissionView_MainlineTarget > claim"},
    {2701, "quests > MissionView_ActiveDaily > chest 0"},
    {2301, "chest > open chest"},
    {2400, "BrightActiveView > Gift Code > PrizeView_Recieve"},
    {2503, "EveryDayRewardList > collect 1"},
    {3220, "gifts > gift"},
    {3230, "ChouJiangView > lever", {.level = lottery::kLevel}},

    // The shop.
    {3240, "shop"},
    {3242, "shop > Myproduct_Tab"},
    {3241, "shop > good > Common_Comfirm"},
    {3243, "shop > Myproduct_Tab > shelf 2 > good > Common_Comfirm"},
    {511, "shop > shelf 3 > good > Common_Comfirm"},

    // Other lords.
    {2604, "arena > ArenaView_BTN_GetReward", {.level = kArena}},
    {2605, "arena > rival", {.level = kArena}},
    {1701, "legion", {.level = kLegions}},
    {1704, "legion > legion_legionTechnology", {.level = kLegions}},
    {1706, "legion > legion of kingdom 0 > legion_legionApplyIn > Common_Comfirm", {.level = kLegions}},
    {1712,
     "legion > legion_legionTechnology > LegionTechnologyListCell_DonateSilverCoins > Common_Comfirm",
     {.level = kLegions}},

    // Great evenings.
    {2900, "arena > KingFightView_Throne", {.event = events::kThrone}},
    {2901,
     "arena > KingFightView_Throne > KingFightView_ClickRivalryLeftCrownPrince",
     {.event = events::kThrone, .hours = kChallenges}},
    {2903, "arena > KingFightView_Throne > KingFightView_ReceiveAwards", {.event = events::kThrone}},
    {3310, "events > event 1003 > reward > Common_Award", {.event = events::kWar}},
    {3300,
     "events > event 1003 > KindomFightApplyListView_BaoMing",
     {.event = events::kWar, .hours = kSignUp}},
    {3303, "events > event 1003 > watch", {.event = events::kWar, .hours = kBattles}},
    {3309,
     "events > event 1003 > watch > KindomFight_Cheer > Common_Comfirm",
     {.event = events::kWar, .hours = kBattles}},
    {3313, "events > event 1003 > watch > FightView_Btn_InspireReward", {.event = events::kWar}},
    {3316, "events > event 1003 > watch", {.event = events::kWar, .hours = kBattles}},
    {3302, "events > event 1003 > join", {.event = events::kWar, .hours = kBattles}},
    {3305, "events > event 1003 > join > champion 0", {.event = events::kWar, .hours = kBattles}},
    {3308,
     "events > event 1003 > join > SeigeTeamView_MilitaryMedalsEncouraged",
     {.event = events::kWar, .hours = kBattles}},
    {2807, "events > event 1001", {.step = kWorld}},
    {2802, "events > event 1001", {.step = kWorld, .hours = kSieges}},
    {2805,
     "events > event 1001 > SeigeTeamView_MilitaryMedalsEncouraged",
     {.step = kWorld, .hours = kSieges}},
    {3111, "events > event 1004", {.event = events::kMines, .hours = kDigging}},
    {3101, "events > event 1004", {.event = events::kMines, .hours = kDigging}},
    {3100, "events > event 1004", {.event = events::kMines, .hours = kDigging}},
    {3103, "events > event 1004 > spot 1", {.event = events::kMines, .hours = kDigging}},
    {3104, "events > event 1004 > spot 1 > mine", {.event = events::kMines, .hours = kDigging}},
    {3110, "events > event 1004 > spot 1", {.event = events::kMines, .hours = kDigging}},
};

} // namespace

// All conditions must hold together. An event whose level is 0 means that none is asked for, and
// empty hours mean any time; otherwise one of the stretches has to contain the present moment. The
// event judges the lord alone and isn't given the time, so a row that depends on the hour must say
// so: 3303 names the battle hours, while 3313 names just the event and passes at any hour for a
// lord whom it admits.
bool Way::Opening::isFor(const Passer& passer) const {
    return passer.lord.level >= level && passer.step >= step && (!event.level || event.admits(passer.lord)) &&
           (hours.empty() ||
            std::ranges::any_of(hours, [&](const calendar::Hours& open) { return open.hold(passer.now); }));
}

// Cuts the path at each separator and keeps the order of the taps. Empty taps give an empty list,
// which is what the way for the game's own orders yields.
std::vector<std::string> Way::getSteps() const {
    constexpr std::string_view kThen = " > ";
    std::vector<std::string> steps;
    for (std::string_view left = taps; !left.empty();) {
        // Without a further separator find() returns npos, and the minimum turns that into the end
        // of the text, so the last name is taken whole.
        const size_t end = std::min(left.find(kThen), left.size());
        steps.emplace_back(left.substr(0, end));
        // The last name has no separator behind it, and removing more than is left would be
        // undefined. With "shop > Myproduct_Tab" the first round takes 4 characters and removes 7;
        // the second takes 13 and would remove 16, but is held to the 13 that remain, which ends
        // the loop.
        left.remove_prefix(std::min(end + kThen.size(), left.size()));
    }
    return steps;
}

std::span<const Way> ways() {
    return kWays;
}

std::span<const int> askedByTheGame() {
    return kAsked;
}

// There are three answers: a way without taps for what the game asks by itself, a row of the
// table, or null for an order that neither list knows. Callers have to tell null from a way with
// no steps. The game's own list is looked at first, so it would win if an order stood in both.
const Way* findWay(int order) {
    // Static, because its address is returned. It serves all orders of that list, so its own order
    // field is the default and not the number that was asked for.
    static constexpr Way kNoTaps;
    if (std::ranges::count(kAsked, order)) return &kNoTaps;
    const auto found = std::ranges::find(ways(), order, &Way::order);
    // The span's iterator is turned into a plain pointer to the row in the table.
    return found == ways().end() ? nullptr : &*found;
}
