/*
 * Keeps the table that says which taps in the game lead to each order, and from when a player can
 * go that way. findWay looks an order up: those the game sends by itself need no taps, the others
 * are searched in the table. The way found is split into single taps by getSteps, and its opening
 * decides with isFor whether a given player can take it at that moment. The tables are constant
 * and live as long as the program, so the spans and pointers handed out stay valid and there is no
 * state to set up first.
 */
#include "tests/players/beginner_ways.h"
#include "rules/Messages.h"

#include "rules/DailyQuestRules.h"
#include "rules/EventRules.h"
#include "rules/LotteryRules.h"
#include "rules/OpeningRules.h"

#include <algorithm>

using namespace opening;

namespace {

// Serves as a lowest step in the table: a player whose step is 999 can't go that way, one at 1000
// can.
constexpr int kFirstMap = 1000; // once it is won, the game itself moves him to the second village
// The openings take a list of hours, so a single one is wrapped as a span of length 1 over the
// calendar's own object. Nothing is copied, and a change in the calendar changes the ways with it.
// The phases are numbered from one but stored from zero, hence the SignUp - 1.
constexpr std::span<const calendar::Hours> kSieges = calendar::siege::kGatherings,
                                           kSignUp{&calendar::war::kPhases[calendar::war::SignUp - 1], 1},
                                           kBattles{&calendar::war::kField, 1},
                                           kDigging{&calendar::mines::kFight, 1},
                                           kChallenges{&calendar::throne::kChallenges, 1};

// What he has, what is free today, and whether there is news.
constexpr RequestId kAsked[] = {
    messages.player,      messages.gear,        messages.merchants,  messages.gearShop,
    messages.campaignMap, messages.heroes,      messages.formations, messages.sciences,
    messages.trainings,   messages.world,       messages.castle,     messages.conscription,
    messages.foodMarket,  messages.taxes,       messages.countMails, messages.dailyQuests,
    messages.legion,      messages.hour,        messages.cooldowns,  messages.quests,
    messages.workshop,    messages.onlineChest, messages.target,     messages.loginDays,
    messages.claimMap,    messages.arena,       messages.activeness, messages.siege,
    messages.lottery,     messages.effects,     messages.warKing};

// Each row holds an order, the taps to it and, where needed, what must be open. The taps are
// parted by exactly " > ", with one blank on either side; blanks within a name, as in "more
// builders", belong to it. Conditions in one row must hold together: signing up for the war needs
// both the event and its hours. A row without hours is open at any time. Keep one row for an
// order, since findWay returns the first and a second would never be reached.
constexpr Way kWays[] = {
    // The castle.
    {messages.raiseBuilding, "house 2 > shengji"},
    {messages.conscript, "house 2 > zhengbing > ConscriptionView_Recruit"},
    {messages.conscriptFreely, "house 2 > yibing"},
    {messages.levy, "house 0 > zhengshou > TaxView_Levy"},
    {messages.forceLevy, "house 0 > zhengshou > TaxView_ForcedLevy"},
    {messages.settleIncident, "house 0 > zhengshou > Common_Comfirm"},
    {messages.buyFood, "house 10 > liangshi > FoodMarketView_BuyForage", {.level = kFoodMarket}},
    {messages.sellFood, "house 10 > liangshi > FoodMarketView_SellForage", {.level = kFoodMarket}},
    {messages.buyFoodSecretly, "house 10 > liangshi > FoodMarketView_BlackMarket", {.level = kFoodMarket}},
    {messages.riseInOffice,
     "house 0 > zhengshou > mcSubsystem_Promotion > OfficialView_Promotion",
     {.level = kOffices}},
    {messages.drawSalary,
     "house 0 > zhengshou > mcSubsystem_Promotion > OfficialView_ReceiveSalary",
     {.level = kOffices}},
    {messages.endCooldown, "house 0 > zhengshou > hurry > Common_Comfirm"},
    {messages.addBuilder, "cooldowns > more builders > Common_Comfirm"},
    {messages.produce, "house 19 > shengchan > ware", {.level = kWorkshop}},
    {messages.sellWares,
     "house 19 > shengchan > WorkShopView_SellingGoods > Common_Comfirm",
     {.level = kWorkshop}},
    {messages.buyOrder, "more orders > Common_Comfirm"},

    // Heroes and what they wear.
    {messages.recruitHero, "tavern > ArmyRecruitView_Recruitment > Common_Comfirm", {.step = kTavern}},
    {messages.dismissHero, "tavern > ArmyRecruitView_Dismissal > Common_Comfirm", {.step = kTavern}},
    {messages.lineUp, "campaign > army > formation > hero in the line"},
    {messages.chooseFormation,
     "campaign > army > formation > formation 1 > ArmyFormationView_UseThisFormation"},
    {messages.educate, "heroes > ArmyView_Culture > ArmyEducateView_WashProperties"},
    {messages.takeEducation, "heroes > ArmyView_Culture > ArmyEducateView_Replacement"},
    {messages.refuseEducation, "heroes > ArmyView_Culture > ArmyEducateView_Maintain"},
    {messages.raiseScience, "tavern > ArmyView_ScienceTechnology > science 0", {.step = kSciences}},
    {messages.train, "heroes > ArmyView_Training > train"},
    {messages.drill, "heroes > ArmyView_Training > ArmyTrainningView_LeapsBounds"},
    {messages.buyTrainingPlace,
     "heroes > ArmyView_Training > ArmyTrainningView_PurchaseLocation > Common_Comfirm"},
    {messages.rebirth, "heroes > ArmyView_Training > ArmyTrainningView_Transfer > Common_Comfirm"},
    {messages.inherit,
     "heroes > InheritView_Inherit > InheritView_begin_Inherit > Common_Comfirm",
     {.level = kInheritance}},
    {messages.strengthen, "gear > strengthenView_strengthen > strengthen"},
    {messages.weaken, "gear > strengthenView_strengthen > Common_degrade"},
    {messages.sellGear, "gear > storeHouseView_titleName > Common_sell > Common_Comfirm"},
    {messages.employMerchant, "gear > appointView_appoint > merchant 0", {.level = kMerchants}},
    {messages.putOn, "gear > ArmyView_Equipment > piece"},
    {messages.takeOff, "gear > ArmyView_Equipment > Yue Jin > worn piece"},

    // The campaign.
    {messages.attackArmy, "campaign > army > attack"},
    {messages.foundTeam, "campaign > last map > host > attack > TeamNpcView_Create"},
    {messages.speak, "campaign > last map > host > attack > TeamNpcView_Create > TeamNpcView_Invite"},
    {messages.disbandTeam,
     "campaign > last map > host > attack > TeamNpcView_Create > TeamNpcView_Disband > Common_Comfirm"},
    {messages.attackAsTeam, "campaign > last map > host > attack > TeamNpcView_Create > TeamNpcView_Attack"},

    // The world, and the land.
    {messages.moveCastle, "world > city 104 > move > Common_Comfirm", {.step = kFirstMap}},
    {messages.invest, "world > city 103 > give > invest", {.step = kWorld}},
    {messages.castlesOfCity, "world > city 201 > enter", {.step = kWorld}},
    {messages.attackCastle, "world > city 201 > enter > foe > attack", {.step = kWorld}},
    {messages.farms, "house 20", {.level = kFields}},
    {messages.takeFarm, "house 20 > field 0 > attack", {.level = kFields}},
    {messages.mines, "house 21", {.level = kMines}},
    {messages.takeMine, "house 21 > field 0 > attack", {.level = kMines}},

    // Targets, quests and gifts.
    {messages.earnLessonGift, "gift box"},
    {messages.openLessonGift, "gift box"},
    {messages.acceptDailyQuest,
     "quests > MissionView_DailyTasks > accept task",
     {.level = daily::kFirstLevel}},
    {messages.claimDailyQuest, "quests > MissionView_DailyTasks > draw task", {.level = daily::kFirstLevel}},
    {messages.claimQuest, "quests > MissionView_MainlineQuest > collect quest"},
    {messages.claimTarget, "quests > MissionView_MainlineTarget > claim"},
    {messages.openDayChest, "quests > MissionView_ActiveDaily > chest 0"},
    {messages.openOnlineChest, "chest > open chest"},
    {messages.redeemCode, "BrightActiveView > Gift Code > PrizeView_Recieve"},
    {messages.claimLoginDay, "EveryDayRewardList > collect 1"},
    {messages.openGift, "gifts > gift"},
    {messages.drawLottery, "ChouJiangView > lever", {.level = lottery::kLevel}},

    // The shop.
    {messages.goods, "shop"},
    {messages.ownedGoods, "shop > Myproduct_Tab"},
    {messages.buyGood, "shop > good > Common_Comfirm"},
    {messages.useGood, "shop > Myproduct_Tab > shelf 2 > good > Common_Comfirm"},
    {messages.buyGear, "shop > shelf 3 > good > Common_Comfirm"},

    // Other lords.
    {messages.claimArenaPrize, "arena > ArenaView_BTN_GetReward", {.level = kArena}},
    {messages.fightInArena, "arena > rival > ArenaView_Duel", {.level = kArena}},
    {messages.legions, "legion", {.level = kLegions}},
    {messages.legionArts, "legion > legion_legionTechnology", {.level = kLegions}},
    {messages.applyToLegion,
     "legion > legion of kingdom 0 > legion_legionApplyIn > Common_Comfirm",
     {.level = kLegions}},
    {messages.donate,
     "legion > legion_legionTechnology > LegionTechnologyListCell_DonateSilverCoins > Common_Comfirm",
     {.level = kLegions}},

    // Great evenings.
    {messages.throne, "arena > KingFightView_Throne", {.event = events::kThrone}},
    {messages.challengePrince,
     "arena > KingFightView_Throne > KingFightView_ClickRivalryLeftCrownPrince",
     {.event = events::kThrone, .hours = kChallenges}},
    {messages.claimBet,
     "arena > KingFightView_Throne > KingFightView_ReceiveAwards",
     {.event = events::kThrone}},
    {messages.claimWarReward, "events > event 1003 > reward > Common_Award", {.event = events::kWar}},
    {messages.signUpForWar,
     "events > event 1003 > KindomFightApplyListView_BaoMing",
     {.event = events::kWar, .hours = kSignUp}},
    {messages.watchWar, "events > event 1003 > watch", {.event = events::kWar, .hours = kBattles}},
    {messages.cheer,
     "events > event 1003 > watch > KindomFight_Cheer > Common_Comfirm",
     {.event = events::kWar, .hours = kBattles}},
    {messages.claimCheer,
     "events > event 1003 > watch > FightView_Btn_InspireReward",
     {.event = events::kWar}},
    {messages.warTeams, "events > event 1003 > watch", {.event = events::kWar, .hours = kBattles}},
    {messages.joinWar, "events > event 1003 > join", {.event = events::kWar, .hours = kBattles}},
    {messages.volunteer,
     "events > event 1003 > join > champion 0",
     {.event = events::kWar, .hours = kBattles}},
    {messages.boostWar,
     "events > event 1003 > join > SeigeTeamView_MilitaryMedalsEncouraged",
     {.event = events::kWar, .hours = kBattles}},
    {messages.levyCity, "events > event 1001", {.step = kWorld}},
    {messages.joinSiege, "events > event 1001", {.step = kWorld, .hours = kSieges}},
    {messages.boostSiege,
     "events > event 1001 > SeigeTeamView_MilitaryMedalsEncouraged",
     {.step = kWorld, .hours = kSieges}},
    {messages.knockAtMineFight, "events > event 1004", {.event = events::kMines, .hours = kDigging}},
    {messages.enterMineFight, "events > event 1004", {.event = events::kMines, .hours = kDigging}},
    {messages.mineFight, "events > event 1004", {.event = events::kMines, .hours = kDigging}},
    {messages.moveToMine, "events > event 1004 > spot 1", {.event = events::kMines, .hours = kDigging}},
    {messages.dig, "events > event 1004 > spot 1 > mine", {.event = events::kMines, .hours = kDigging}},
    {messages.attackMine, "events > event 1004 > spot 1", {.event = events::kMines, .hours = kDigging}},
};

} // namespace

// All conditions must hold together: the level, the step, the event and the hour. Level and step
// are lower bounds that include the value itself. An event whose level is 0 counts as none, so
// admits isn't asked. An empty list of hours sets no limit, otherwise one matching span of time is
// enough. The player's lord, step and time all come from the passer, so the same way can be tried
// for different players and moments without changing anything.
bool Way::Opening::isFor(const Passer& passer) const {
    return passer.lord.level >= level && passer.step >= step && (!event.level || event.admits(passer.lord)) &&
           (hours.empty() ||
            std::ranges::any_of(hours, [&](const calendar::Hours& open) { return open.hold(passer.now); }));
}

// Cuts the taps at each separator and returns them in the order they are made. Empty taps give an
// empty list, which is what findWay's way without taps relies on.
std::vector<std::string> Way::getSteps() const {
    constexpr std::string_view kThen = " > ";
    std::vector<std::string> steps;
    for (std::string_view left = taps; !left.empty();) {
        // After the last separator find returns npos, which is cut to the length of the rest, so
        // the last name is taken whole. It must be cut before the separator's length is added
        // below, where npos would wrap around to a small number.
        const size_t end = std::min(left.find(kThen), left.size());
        steps.emplace_back(left.substr(0, end));
        // Removing more than is left isn't allowed, so the last step removes just the rest. With
        // "gear > piece" the first round takes "gear" and removes 7 characters; the second takes
        // "piece", where 5 + 3 is cut to 5, and the loop ends.
        left.remove_prefix(std::min(end + kThen.size(), left.size()));
    }
    return steps;
}

std::span<const Way> ways() {
    return kWays;
}

// These are the orders that findWay answers with a way without taps; an order added to the list
// needs no row in the table of ways.
std::span<const RequestId> askedByTheGame() {
    return kAsked;
}

// There are three answers: a null pointer if no way is known, a way without taps if the game asks
// by itself, and otherwise the row of the table. Callers must check for null before they use it,
// and don't own what they get.
const Way* findWay(RequestId order) {
    // Static, because its address is returned and must outlive the call. All orders the game asks
    // by itself share this one object, so its order field doesn't tell which was looked up.
    static constexpr Way kNoTaps;
    // Checked first, so an order that stood in both tables would count as one without taps.
    if (std::ranges::count(kAsked, order)) return &kNoTaps;
    // The search compares the order of each row and stops at the first match. ways() returns a
    // temporary span, but its iterators point into the table itself, so they remain valid and can
    // be compared with the end of another call.
    const auto found = std::ranges::find(ways(), order, &Way::order);
    return found == ways().end() ? nullptr : &*found;
}
