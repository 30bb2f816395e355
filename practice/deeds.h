// What players do from day to day, and how often: daily quests, the chests of activeness, targets and quests
// ask for it. Whoever lets a player do one of these things says so, once it has succeeded:
//
//     did(p, Deed::Levy);
//     did(p, Deed::Invest, times);
#pragma once

#include "practice/player.h"

#include <string_view>

namespace practice {

enum class Deed { // counts are saved by these numbers: a new one goes to the end
    Levy,
    ForcedLevy,
    CampaignVictory,
    Strengthen,
    Educate,
    TakeFarm,
    TradeFood,
    Conscript,
    Employ,
    ArenaFight,
    Invest,
    TakeMine,
    DrawSalary,
    AttackLord,
    Produce,
    SellWares,
    DailyQuest,
    OnlineGift,
    Donate,
    FightBesideLegion,
    RaiseScience,
    Wash,
    SpendGold, // in one payment, however much
};

const Deed* findDeed(std::string_view word); // as tables ask for it; null when it is no deed

void did(Player& player, Deed deed, int times = 1);
void did(World& world, int who, Deed deed); // lords' deeds are not counted
int timesToday(const Player& player, Deed deed);
int timesEver(const Player& player, Deed deed);

} // namespace practice
