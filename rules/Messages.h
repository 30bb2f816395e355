// Every message between the game and its server, a line each: its name, its request's number and its reply's.
// One name stands for both:
//
//     SFGameSimulator::shared()->sendActionRequest(messages.conscript, soldiers); // the game asks
//     m.on(messages.conscript, conscript);                                        // the server answers
//     notify_.addObserver(messages.conscript, this, &ConscriptionView::receive);  // the game hears it
//
// News are what the server only tells unasked. Where a reply says what has come of it, the message stands
// with its answers. A new message takes numbers that are free here: two lines with the same one don't
// compile. LoadingMgr waits for the reply, and covers the screen with an overlay meanwhile, but for what is
// marked otherwise (see Manner).
#pragma once

#include <array>
#include <bit>
#include <cstddef>
#include <utility>

#include "rules/Answers.h"
#include "rules/MessageNumber.h"

struct MessageList {
    using enum MessageNumbers::Manner;
    struct News : MessageNumbers {
        constexpr News(short reply) : MessageNumbers{{}, ReplyId(reply), Quietly, false} {}
    };

    // --- the way in, and talk
    MessageWith<answers::LogIn> logIn{12, 112, Unseen};
    News paid{115}; // a purchase has ended
    Message createRole{201, 10201};
    Message findRole{202, 10202};
    MessageWith<answers::CheckName> checkName{204, 10204};
    Message choosePortrait{205, 10205};
    Message speak{300, 10300};
    News operatorsNews{10301};
    News broadcastChanged{10302};

    // --- the player
    Message player{400, 10400};
    Message stillHere{401, 0, Quietly}; // nobody answers
    MessageWith<answers::BuyOrder> buyOrder{403, 10401};
    MessageWith<answers::LessonGift> earnLessonGift{
        404, 10404, Quietly}; // the tutorial's, which he can open from then on
    MessageWith<answers::LessonGift> openLessonGift{405, 10402};
    MessageWith<answers::Find> lookUpPlayer{407, 10403};
    Message finishLesson{408, 10408, Quietly};
    News mapsChanged{10450};

    // --- gear, its merchants and its shop
    Message gear{500, 10500};
    MessageWith<answers::Strengthen> strengthen{501, 10501};
    MessageWith<answers::Weaken> weaken{502, 10502};
    MessageWith<answers::SellGear> sellGear{503, 10503};
    MessageWith<answers::Pay> buyStorePlace{505, 10505};
    MessageWith<answers::Stow> collectGear{506, 10506};
    Message merchants{507, 10509};
    MessageWith<answers::Employ> employMerchant{508, 10510};
    MessageWith<answers::Employ> employFiveTimes{509, 10511, Quietly};
    Message gearShop{510, 10512};
    MessageWith<answers::BuyGear> buyGear{511, 10513};
    MessageWith<answers::SellGear> sellPlainGear{513, 10515};
    MessageWith<answers::Pay> callMerchant{514, 10516};
    MessageWith<answers::Refine> refine{515, 10517};
    Message decideRefining{516, 10518};
    MessageWith<answers::OpenAttribute> openAttribute{517, 10519};
    News gearChanged{10507};
    News gearGone{10508};
    News moreGear{10514};

    // --- the campaign
    Message campaignMap{600, 10600};
    MessageWith<answers::AttackArmy> attackArmy{601, 10601};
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
    MessageWith<answers::PutOn> putOn{804, 10804};
    MessageWith<answers::Stow> takeOff{805, 10805};
    MessageWith<answers::RecruitHero> recruitHero{807, 10811};
    MessageWith<answers::DismissHero> dismissHero{808, 10812};
    Message lineUp{810, 10814};
    MessageWith<answers::ChooseFormation> chooseFormation{811, 10815};
    MessageWith<answers::Educate> educate{812, 10817};
    Message takeEducation{813, 10818};
    Message refuseEducation{814, 10819};
    MessageWith<answers::RaiseScience> raiseScience{815, 10820};
    MessageWith<answers::Train> train{816, 10821};
    MessageWith<answers::ChangeTraining> changeTraining{817, 10824};
    Message endTraining{818, 10825};
    MessageWith<answers::Drill> drill{819, 10826};
    MessageWith<answers::Pay> buyTrainingPlace{820, 10827};
    MessageWith<answers::Rebirth> rebirth{821, 10828};
    Message training{823, 10823, Quietly}; // of one hero; also told when it has ended
    MessageWith<answers::Inherit> inherit{824, 10830, Quietly};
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
    MessageWith<answers::MoveCastle> moveCastle{901, 10902};
    MessageWith<answers::Invest> invest{902, 10903};
    MessageWith<answers::JoinKingdom> joinKingdom{903, 10904};
    News cityChanged{10901};
    Message castle{1000, 11000};
    MessageWith<answers::RaiseBuilding> raiseBuilding{1001, 11003};
    News buildingChanged{11001};
    Message castlesOfCity{1100, 11100};
    Message changeBanner{1101, 11101};
    Message changeGreeting{1102, 11102};
    MessageWith<answers::AttackCastle> attackCastle{1103, 11103};

    // --- fields and mines outside the castle
    Message farms{1200, 11200};
    MessageWith<answers::TakeField> takeFarm{1201, 11201};
    MessageWith<answers::RushField> rushFarm{1202, 11202};
    MessageWith<answers::LeaveField> leaveFarm{1203, 11203};
    Message mines{1204, farms};
    MessageWith<answers::TakeField> takeMine{1205, 11204};
    MessageWith<answers::RushField> rushMine{1206, 11205};
    MessageWith<answers::LeaveField> leaveMine{1207, 11206};

    // --- soldiers, food and taxes
    Message conscription{1300, 11300};
    MessageWith<answers::Conscript> conscript{1301, 11301};
    MessageWith<answers::ConscriptFreely> conscriptFreely{1302, 11302};
    Message foodMarket{1303, 11303};
    MessageWith<answers::TradeFood> buyFood{1304, 11304};
    MessageWith<answers::TradeFood> sellFood{1305, 11305};
    MessageWith<answers::TradeFood> buyFoodSecretly{1306, 11306};
    Message taxes{1308, 11308};
    MessageWith<answers::Levy> levy{1309, 11309};
    MessageWith<answers::ForceLevy> forceLevy{1310, 11310};
    Message settleIncident{1311, 11311};

    // --- mails
    Message mails{1400, 11400};
    MessageWith<answers::Find> writeMail{1404, 11404};
    Message countMails{1406, 11407, Quietly};
    News newMail{11406};

    // --- the day's quests, offices
    Message dailyQuests{1500, 11500};
    MessageWith<answers::AcceptDailyQuest> acceptDailyQuest{1501, 11501};
    Message giveUpDailyQuest{1502, 11502};
    MessageWith<answers::Claim> claimDailyQuest{1503, 11503};
    MessageWith<answers::Pay> changeDailyQuests{1504, 11504};
    MessageWith<answers::Pay> finishDailyQuest{1505, 11505};
    MessageWith<answers::RiseInOffice> riseInOffice{1600, 11600};
    MessageWith<answers::DrawSalary> drawSalary{1601, 11601};

    // --- legions
    Message legion{1700, 11700}; // the player's own
    Message legions{1701, 11701};
    Message legionMembers{1702, 11702};
    Message legionApplicants{1703, 11703};
    Message legionArts{1704, 11704};
    MessageWith<answers::FoundLegion> foundLegion{1705, 11705};
    MessageWith<answers::ApplyToLegion> applyToLegion{1706, 11706};
    MessageWith<answers::ManageLegion> withdrawApplication{1707, 11707};
    MessageWith<answers::LeaveLegion> leaveLegion{1708, 11708};
    MessageWith<answers::Pay> raiseEmblem{1709, 11709};
    Message leaveWord{1710, 11710};
    MessageWith<answers::RiseInLegion> riseInLegion{1711, 11711};
    MessageWith<answers::Donate> donate{1712, 11712};
    MessageWith<answers::AcceptApplicant> acceptApplicant{1714, 11714};
    MessageWith<answers::ManageLegion> refuseApplicant{1715, 11715};
    MessageWith<answers::ManageLegion> expelMember{1716, 11716};
    MessageWith<answers::ManageLegion> handOverLegion{1717, 11717};
    MessageWith<answers::DeclareLegion> declareLegion{1718, 11718};
    Message writeToLegion{1720, 11720};
    MessageWith<answers::RenameLegion> renameLegion{1721, 11722, Quietly};
    News donationChosen{11713};
    News expelled{11721};

    // --- time
    Message hour{1800, 11800};
    Message cooldowns{1900, 11900};
    MessageWith<answers::EndCooldown> endCooldown{1901, 11902};
    MessageWith<answers::Pay> addBuilder{1902, 11903};
    News cooldownChanged{11901};

    // --- raids
    Message raidTeams{2000, 12000};
    MessageWith<answers::InTeam> raidTeam{2001, 12001}; // the player's own; also told when it changes
    MessageWith<answers::FoundTeam> foundTeam{2002, 12002};
    MessageWith<answers::LeadTeam> disbandTeam{2003, 12003};
    MessageWith<answers::JoinTeam> joinTeam{2004, 12004};
    MessageWith<answers::InTeam> leaveTeam{2005, 12005};
    MessageWith<answers::LeadTeam> expelFromTeam{2006, 12006};
    MessageWith<answers::AttackAsTeam> attackAsTeam{2008, 12008};
    MessageWith<answers::LeadTeam> placeInTeam{2007, 12007}; // in its order of march

    // --- quests, the workshop, gifts
    Message quests{2100, 12100};
    MessageWith<answers::Claim> claimQuest{2101, 12101};
    Message workshop{2200, 12200};
    MessageWith<answers::Produce> produce{2201, 12201};
    MessageWith<answers::SellWares> sellWares{2202, 12202};
    News waresSold{12203}; // by themselves
    MessageWith<answers::OnlineChest> onlineChest{2300, 12300};
    MessageWith<answers::Claim> openOnlineChest{2301, 12301};
    MessageWith<answers::RedeemCode> redeemCode{2400, 12400};
    Message target{2500, 12500};
    MessageWith<answers::Claim> claimTarget{2501, 12501};
    Message loginDays{2502, 12502, Quietly};
    MessageWith<answers::ClaimLoginDay> claimLoginDay{2503, 12503, Quietly};
    MessageWith<answers::ClaimRecharge> claimRecharge{2504, 12504, Quietly};
    Message recharges{2505, 12505, Quietly};
    Message claimMap{2506, 12506, Quietly}; // for a map of the campaign
    Message card{2507, 12507, Quietly};
    MessageWith<answers::Once> claimCard{2508, 12508, Quietly};

    // --- the arena, the day's deeds
    Message arena{2600, 12600};
    MessageWith<answers::Pay> restForArena{2601, 12601};
    MessageWith<answers::Pay> buyArenaFight{2602, 12602};
    Message arenaRanks{2603, 12603};
    MessageWith<answers::Claim> claimArenaPrize{2604, 12604};
    MessageWith<answers::FightInArena> fightInArena{2605, 12605};
    Message activeness{2700, 12700};
    MessageWith<answers::OpenDayChest> openDayChest{2701, 12701};

    // --- sieges
    Message siege{2800, 12800};
    MessageWith<answers::SignUpForSiege> signUpForSiege{2801, 12801};
    MessageWith<answers::JoinSiege> joinSiege{2802, 12802};
    Message leaveSiege{2803, 12803};
    Message siegeBoosts{2804, 12804};
    Message boostSiege{2805, 12805};
    Message siegeTeams{2806, 12806};
    MessageWith<answers::LevyCity> levyCity{2807, 12807, Quietly};

    // --- the throne
    Message throne{2900, 12900, Quietly};
    MessageWith<answers::ChallengePrince> challengePrince{2901, 12902, Quietly};
    MessageWith<answers::BetOnPrince> betOnPrince{2902, 12903, Quietly};
    MessageWith<answers::Once> claimBet{2903, 12904, Quietly};
    Message court{2904, 12905, Quietly};
    Message pastKings{2905, 12906, Quietly};
    MessageWith<answers::Pay> restForThrone{2906, 12907, Quietly};
    MessageWith<answers::Appoint> appoint{2907, 12908, Quietly};
    MessageWith<answers::Claim> throneDuel{2908, 12909, Quietly};
    News throneChanged{12901};

    // --- the battle of the silver mines
    Message mineFight{3100, 13100};
    MessageWith<answers::EnterMines> enterMineFight{3101, 13101};
    Message leaveMineFight{3102, 13102};
    MessageWith<answers::MarchToMine> moveToMine{3103, 13103};
    Message dig{3104, 13104};
    Message callMiners{3105, 13105};
    Message disturbMine{3106, 13106};
    Message mineBoosts{3107, 13107};
    Message boostMiners{3108, 13108};
    Message scoutMines{3109, 13109};
    MessageWith<answers::MarchToMine> attackMine{3110, 13110};
    MessageWith<answers::EnterMines> knockAtMineFight{3111, 13113, Quietly}; // may he enter?
    News attackedAtMine{13111};
    News disturbedAtMine{13112};
    News mineResults{13114};

    // --- the shop
    Message vipBags{3200, 13200, Quietly};
    MessageWith<answers::Stow> claimVipBag{3201, 13201, Quietly};
    News vipBagWaits{13202};
    Message openGift{3220, 13220, Quietly};
    News gifts{13221};
    MessageWith<answers::DrawLottery> drawLottery{3230, 13230, Quietly};
    MessageWith<answers::BuyDraws> buyDraws{3231, 13231, Quietly};
    Message lottery{3232, 13232, Quietly};
    News drawsLeft{13233};
    Message goods{3240, 13240, Quietly};
    MessageWith<answers::Pay> buyGood{3241, 13241, Quietly};
    Message ownedGoods{3242, 13242, Quietly};
    MessageWith<answers::UseGood> useGood{3243, 13243, Quietly};
    Message effects{3244, 13244, Quietly}; // of goods, for as long as they last

    // --- the war of the kingdoms, for which a lord prepares beside other things
    MessageWith<answers::SignUpForWar> signUpForWar{3300, 13300, Unseen};
    Message warList{3301, 13301, Unseen};
    Message joinWar{3302, 13302, Unseen};
    Message watchWar{3303, 13303, Unseen};
    Message leaveWar{3304, 13304, Unseen};
    MessageWith<answers::Volunteer> volunteer{3305, 13305, Unseen};
    Message warKings{3306, 13306, Unseen};
    MessageWith<answers::NameReign> nameReign{3307, 13307, Unseen};
    MessageWith<answers::BoostWar> boostWar{3308, 13308, Unseen};
    MessageWith<answers::Once> cheer{3309, 13309, Unseen};
    MessageWith<answers::ClaimWarReward> claimWarReward{3310, 13310, Unseen};
    Message warKing{3311, 13311, Quietly};
    Message pastWars{3312, 13312, Unseen};
    MessageWith<answers::Once> claimCheer{3313, 13313, Unseen};
    Message guards{3314, 13314, Quietly};
    Message withdrawFromWar{3315, 13316, Unseen};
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
