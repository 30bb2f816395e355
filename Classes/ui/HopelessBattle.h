// Before he spends an order on a battle of the campaign from which hardly anybody would come home, he is
// asked:
//
//     question->addMessage(text("WarpathArmyView_Hopeless", outlook->getChance()));
#pragma once

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/Scout.h"

inline bool isHopeless(const Outlook* outlook) {
    constexpr int kHopeless = 1; // victory of ten
    return outlook && outlook->isExact() && outlook->isKnown() && outlook->getChance() <= kHopeless &&
           player()->getJunLing() > 0 && !attention::isOnLesson;
}
