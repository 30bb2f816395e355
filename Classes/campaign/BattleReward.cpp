/*
 * Fills a treasure chest with what a finished map has brought, and tells the guide when the player
 * leaves it. The list is built apart from the chest, by a static method that needs no chest to be
 * open.
 */
#include "Classes/campaign/BattleReward.h"

#include "Classes/models/ModelEquipment.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/SFGameWorld.h"

std::vector<Reward> BattleReward::contentsOf(int gold, int silver, int prestige, int merit, int food,
                                             int orders, int equipId) {
    std::vector<Reward> rewards = {{Reward::Gold, gold},   {Reward::Silver, silver},
                                   {Reward::Food, food},   {Reward::Prestige, prestige},
                                   {Reward::Merit, merit}, {Reward::Orders, orders}};
    // An id of zero or less means that no equipment was won. The six amounts above are listed even
    // when they are zero.
    if (equipId > 0)
        rewards.push_back({.kind = Reward::Item,
                           .item = equipId,
                           .name = gameWorld()->getModelEquipment()->getEquipmentRaw(equipId).getName()});
    return rewards;
}

bool BattleReward::init(int gold, int silver, int prestige, int merit, int food, int orders, int equipId) {
    return Treasure::init("guide_open_box.png",
                          contentsOf(gold, silver, prestige, merit, food, orders, equipId),
                          "BattleReward_Open");
}

void BattleReward::leave() {
    // The chest is left first, so the guide's next lesson starts after that.
    Treasure::leave();
    hooks::GuideMgr::triggerGuideEvent(lesson::MapRewarded);
}
