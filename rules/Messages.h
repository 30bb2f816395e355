// Every message between the game and its server, a line each: its name, its request's number and its reply's.
// One name stands for both:
//
//     SFGameSimulator::shared()->sendActionRequest(messages.conscript, soldiers); // the game asks
//     m.on(messages.conscript, conscript);                                        // the server answers
//     notify_.addObserver(messages.conscript, this, &ConscriptionView::receive);  // the game hears it
//
// News are what the server only tells unasked. A new message takes numbers that are free here: two lines with
// the same one don't compile. Until the reply has come the busy overlay covers the screen, but for what is
// asked Quietly.
#pragma once

#include <array>
#include <bit>
#include <cstddef>
#include <utility>

#include "rules/MessageNumber.h"

struct MessageList {
    using enum Message::Manner;
    struct News : MessageNumbers {
        constexpr News(short reply) : MessageNumbers{{}, ReplyId(reply), false, false} {}
    };

    // --- the way in, and talk
    Message logIn{12, 112};
    News paid{115}; // a purchase has ended
    Message createRole{201, 10201};
    Message findRole{202, 10202};
    Message checkName{204, 10204};
    Message choosePortrait{205, 10205};
    Message speak{300, 10300};
    News operatorsNews{10301};
    News broadcastChanged{10302};

    // --- the player
    Message player{400, 10400};
    Message stillHere{401, 0, Quietly}; // nobody answers
    Message buyOrder{403, 10401};
    Message earnLessonGift{404, 10404, Quietly}; // the tutorial's, which he can open from then on
    Message openLessonGift{405, 10402};
    Message lookUpPlayer{407, 10403};
    Message finishLesson{408, 10408, Quietly};
    News mapsChanged{10450};

    // --- gear, its merchants and its shop
    Message gear{500, 10500};
    Message strengthen{501, 10501};
    Message weaken{502, 10502};
    Message sellGear{503, 10503};
    Message buyStorePlace{505, 10505};
    Message collectGear{506, 10506};
    Message merchants{507, 10509};
    Message employMerchant{508, 10510};
    Message employFiveTimes{509, 10511, Quietly};
    Message gearShop{510, 10512};
    Message buyGear{511, 10513};
    Message sellPlainGear{513, 10515};
    Message callMerchant{514, 10516};
    Message refine{515, 10517};
    Message decideRefining{516, 10518};
    Message openAttribute{517, 10519};
    News gearChanged{10507};
    News gearGone{10508};
    News moreGear{10514};

    // --- the campaign
    Message campaignMap{600, 10600};
    Message attackArmy{601, 10601};
    Message armyRecords{603, 10605};
    News mapEntered{10603};
    News armyBeaten{10604};
    News campaignChanged{10700};
    News battleReport{10701};

    // --- heroes
    Message heroes{800, 10800};
    Message formations{801, 10801};
    Message sciences{802, 10802};
    Message trainings{803, 10803};
    Message putOn{804, 10804};
    Message takeOff{805, 10805};
    Message recruitHero{807, 10811};
    Message dismissHero{808, 10812};
    Message lineUp{810, 10814};
    Message chooseFormation{811, 10815};
    Message educate{812, 10817};
    Message takeEducation{813, 10818};
    Message refuseEducation{814, 10819};
    Message raiseScience{815, 10820};
    Message train{816, 10821};
    Message changeTraining{817, 10824};
    Message endTraining{818, 10825};
    Message drill{819, 10826};
    Message buyTrainingPlace{820, 10827};
    Message rebirth{821, 10828};
    Message training{823, 10823, Quietly}; // of one hero; also told when it has ended
    Message inherit{824, 10830, Quietly};
    News dismissedHeroChanged{10806};
    News heroChanged{10807};
    News heroMoved{10808}; // joined or left
    News heroRecruited{10809};
    News heroOffered{10810};
    News heroPlaceBought{10813};
    News formationChanged{10816};
    News trainingChanged{10822};
    News trainingsChanged{10829};

    // --- the world and its castles
    Message world{900, 10900};
    Message moveCastle{901, 10902};
    Message invest{902, 10903};
    Message joinKingdom{903, 10904};
    News cityChanged{10901};
    Message castle{1000, 11000};
    Message raiseBuilding{1001, 11003};
    News buildingChanged{11001};
    Message castlesOfCity{1100, 11100};
    Message changeBanner{1101, 11101};
    Message changeGreeting{1102, 11102};
    Message attackCastle{1103, 11103};

    // --- fields and mines outside the castle
    Message farms{1200, 11200};
    Message takeFarm{1201, 11201};
    Message rushFarm{1202, 11202};
    Message leaveFarm{1203, 11203};
    Message mines{1204, farms};
    Message takeMine{1205, 11204};
    Message rushMine{1206, 11205};
    Message leaveMine{1207, 11206};

    // --- soldiers, food and taxes
    Message conscription{1300, 11300};
    Message conscript{1301, 11301};
    Message conscriptFreely{1302, 11302};
    Message foodMarket{1303, 11303};
    Message buyFood{1304, 11304};
    Message sellFood{1305, 11305};
    Message buyFoodSecretly{1306, 11306};
    Message taxes{1308, 11308};
    Message levy{1309, 11309};
    Message forceLevy{1310, 11310};
    Message settleIncident{1311, 11311};

    // --- mails
    Message mails{1400, 11400};
    Message writeMail{1404, 11404};
    Message countMails{1406, 11407, Quietly};
    News newMail{11406};

    // --- the day's quests, offices
    Message dailyQuests{1500, 11500};
    Message acceptDailyQuest{1501, 11501};
    Message giveUpDailyQuest{1502, 11502};
    Message claimDailyQuest{1503, 11503};
    Message changeDailyQuests{1504, 11504};
    Message finishDailyQuest{1505, 11505};
    Message riseInOffice{1600, 11600};
    Message drawSalary{1601, 11601};

    // --- legions
    Message legion{1700, 11700}; // the player's own
    Message legions{1701, 11701};
    Message legionMembers{1702, 11702};
    Message legionApplicants{1703, 11703};
    Message legionArts{1704, 11704};
    Message foundLegion{1705, 11705};
    Message applyToLegion{1706, 11706};
    Message withdrawApplication{1707, 11707};
    Message leaveLegion{1708, 11708};
    Message raiseEmblem{1709, 11709};
    Message leaveWord{1710, 11710};
    Message riseInLegion{1711, 11711};
    Message donate{1712, 11712};
    Message acceptApplicant{1714, 11714};
    Message refuseApplicant{1715, 11715};
    Message expelMember{1716, 11716};
    Message handOverLegion{1717, 11717};
    Message declareLegion{1718, 11718};
    Message writeToLegion{1720, 11720};
    Message renameLegion{1721, 11722, Quietly};
    News donationChosen{11713};
    News expelled{11721};

    // --- time
    Message hour{1800, 11800};
    Message cooldowns{1900, 11900};
    Message endCooldown{1901, 11902};
    Message addBuilder{1902, 11903};
    News cooldownChanged{11901};

    // --- raids
    Message raidTeams{2000, 12000};
    Message raidTeam{2001, 12001}; // the player's own; also told when it changes
    Message foundTeam{2002, 12002};
    Message disbandTeam{2003, 12003};
    Message joinTeam{2004, 12004};
    Message leaveTeam{2005, 12005};
    Message expelFromTeam{2006, 12006};
    Message attackAsTeam{2008, 12008};
    Message placeInTeam{2007, 12007}; // in its order of march

    // --- quests, the workshop, gifts
    Message quests{2100, 12100};
    Message claimQuest{2101, 12101};
    Message workshop{2200, 12200};
    Message produce{2201, 12201};
    Message sellWares{2202, 12202};
    News waresSold{12203}; // by themselves
    Message onlineChest{2300, 12300};
    Message openOnlineChest{2301, 12301};
    Message redeemCode{2400, 12400};
    Message target{2500, 12500};
    Message claimTarget{2501, 12501};
    Message loginDays{2502, 12502, Quietly};
    Message claimLoginDay{2503, 12503, Quietly};
    Message claimRecharge{2504, 12504, Quietly};
    Message recharges{2505, 12505, Quietly};
    Message claimMap{2506, 12506, Quietly}; // for a map of the campaign
    Message card{2507, 12507, Quietly};
    Message claimCard{2508, 12508, Quietly};

    // --- the arena, the day's deeds
    Message arena{2600, 12600};
    Message restForArena{2601, 12601};
    Message buyArenaFight{2602, 12602};
    Message arenaRanks{2603, 12603};
    Message claimArenaPrize{2604, 12604};
    Message fightInArena{2605, 12605};
    Message activeness{2700, 12700};
    Message openDayChest{2701, 12701};

    // --- sieges
    Message siege{2800, 12800};
    Message signUpForSiege{2801, 12801};
    Message joinSiege{2802, 12802};
    Message leaveSiege{2803, 12803};
    Message siegeBoosts{2804, 12804};
    Message boostSiege{2805, 12805};
    Message siegeTeams{2806, 12806};
    Message levyCity{2807, 12807, Quietly};

    // --- the throne
    Message throne{2900, 12900, Quietly};
    Message challengePrince{2901, 12902, Quietly};
    Message betOnPrince{2902, 12903, Quietly};
    Message claimBet{2903, 12904, Quietly};
    Message court{2904, 12905, Quietly};
    Message pastKings{2905, 12906, Quietly};
    Message restForThrone{2906, 12907, Quietly};
    Message appoint{2907, 12908, Quietly};
    Message throneDuel{2908, 12909, Quietly};
    News throneChanged{12901};

    // --- the battle of the silver mines
    Message mineFight{3100, 13100};
    Message enterMineFight{3101, 13101};
    Message leaveMineFight{3102, 13102};
    Message moveToMine{3103, 13103};
    Message dig{3104, 13104};
    Message callMiners{3105, 13105};
    Message disturbMine{3106, 13106};
    Message mineBoosts{3107, 13107};
    Message boostMiners{3108, 13108};
    Message scoutMines{3109, 13109};
    Message attackMine{3110, 13110};
    Message knockAtMineFight{3111, 13113, Quietly}; // may he enter?
    News attackedAtMine{13111};
    News disturbedAtMine{13112};
    News mineResults{13114};

    // --- the shop
    Message vipBags{3200, 13200, Quietly};
    Message claimVipBag{3201, 13201, Quietly};
    News vipBagWaits{13202};
    Message openGift{3220, 13220, Quietly};
    News gifts{13221};
    Message drawLottery{3230, 13230, Quietly};
    Message buyDraws{3231, 13231, Quietly};
    Message lottery{3232, 13232, Quietly};
    News drawsLeft{13233};
    Message goods{3240, 13240, Quietly};
    Message buyGood{3241, 13241, Quietly};
    Message ownedGoods{3242, 13242, Quietly};
    Message useGood{3243, 13243, Quietly};
    Message effects{3244, 13244, Quietly}; // of goods, for as long as they last

    // --- the war of the kingdoms
    Message signUpForWar{3300, 13300};
    Message warList{3301, 13301};
    Message joinWar{3302, 13302};
    Message watchWar{3303, 13303};
    Message leaveWar{3304, 13304};
    Message volunteer{3305, 13305};
    Message warKings{3306, 13306};
    Message nameReign{3307, 13307};
    Message boostWar{3308, 13308};
    Message cheer{3309, 13309};
    Message claimWarReward{3310, 13310};
    Message warKing{3311, 13311, Quietly};
    Message pastWars{3312, 13312};
    Message claimCheer{3313, 13313};
    Message guards{3314, 13314, Quietly};
    Message withdrawFromWar{3315, 13316};
    Message warTeams{3316, 13317, Quietly};
    News guardsChanged{13315};
    News warBattle{13318};
};
inline constexpr MessageList messages;

// For whoever knows only a number.
inline constexpr auto kMessages =
    std::bit_cast<std::array<MessageNumbers, sizeof(MessageList) / sizeof(MessageNumbers)>>(messages);

constexpr const MessageNumbers* findMessage(RequestId request) {
    for (const MessageNumbers& message : kMessages) {
        if (message.request == request && request != RequestId()) return &message;
    }
    return nullptr;
}

consteval bool hasTwins() {
    std::array<bool, 0x8000> taken{};
    for (const MessageNumbers& message : kMessages) {
        const auto request = std::size_t(message.request), reply = std::size_t(message.reply);
        if (request && std::exchange(taken[request], true)) return true;
        if (reply && !message.isShared && std::exchange(taken[reply], true)) return true;
    }
    return false;
}
static_assert(!hasTwins(), "two messages have the same number");
