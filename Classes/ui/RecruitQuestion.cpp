/*
 * A dialogue with two ways on: the caller's own function starts the fight, while conscript opens
 * the other view and takes the question away.
 */
#include "Classes/ui/RecruitQuestion.h"

#include "Classes/runtime/ActiveOption.h"

bool RecruitQuestion::init(const engine::Callback& fight) {
    if (!DialogueView::init(Size{kWindowWidth / 2, kWindowHeight / 2})) return false;
    addMessage("WarpathArmyView_SureEnterBattle");
    addButtonClose();
    addButtonCancel({this, &RecruitQuestion::conscript}, "WarpathArmyView_Conscription");
    addButtonConfirm(fight, "WarpathArmyView_Play");
    return true;
}

void RecruitQuestion::conscript() {
    ActiveOption::openOver("MarchingMenView");
    // This comes last, as it may end the question's life.
    removeFromParent();
}
