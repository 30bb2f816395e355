// Before he spends an order on an army of the campaign from which hardly anybody would come home, he is
// asked. Once he has attacked it all the same, he knows.
//
//     Node* const question = askBeforeHopeless(outlook, {this, &FormationAttack::begin});
//     question ? form->addChild(question) : begin();
#pragma once

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/Attention.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/Scout.h"

// Nothing where there is no need to ask. Without help he can only think better of it.
inline engine::Node* askBeforeHopeless(const Outlook* outlook, const engine::Callback& attack,
                                       const engine::Callback& help = {}) {
    constexpr int kHopeless = 1; // victory of ten
    ModelWarpath* const campaign = gameWorld()->getModelWarpath();
    const int army = campaign->getRival();
    const bool isHopeless = outlook && outlook->isExact() && outlook->isKnown() &&
                            outlook->getChance() <= kHopeless && player()->getJunLing() > 0;
    if (!isHopeless || campaign->getWarnedOf() == army || attention::isOnLesson) return nullptr;
    DialogueView* const question = DialogueView::create();
    question->addMessage(text("WarpathArmyView_Hopeless", outlook->getChance()));
    question->addButtonClose();
    question->addButtonCancel(help, help ? "WarpathArmyView_Help" : "Common_Cancle");
    question->addButtonConfirm({}, "WarpathArmyView_Attack");
    question->setAnswer([=] {
        campaign->setWarnedOf(army);
        attack();
    });
    return question;
}
