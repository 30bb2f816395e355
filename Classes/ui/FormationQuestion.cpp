/*
 * Checks that the formation holds at least one hero, and otherwise lays a question over the asker
 * whose confirm button is labelled for the line-up.
 */
#include "Classes/ui/FormationQuestion.h"

#include "Classes/models/ModelFormation.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/DialogueView.h"

bool isFormationReady(engine::Node* asker, const ui::Text& question) {
    if (gameWorld()->getModelFormation()->getHeroNum() > 0) return true;
    askForFormation(asker, question);
    return false;
}

void askForFormation(engine::Node* asker, const ui::Text& question) {
    constexpr int kOverScreen = 380;
    DialogueView* const dialog = DialogueView::create();
    dialog->addMessage(question);
    dialog->addButtonClose();
    dialog->addButtonCancel();
    dialog->addButtonConfirm({}, "SeigeCityForm_Lineup");
    // It captures nothing, so it depends on neither the asker nor the dialogue being alive.
    dialog->setAnswer([] { hooks::ArmyView::switchTableViewFormation(); });
    asker->addChild(dialog, kOverScreen);
}
