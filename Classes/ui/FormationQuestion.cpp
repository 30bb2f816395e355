#include "Classes/ui/FormationQuestion.h"

#include "Classes/models/ModelFormation.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/ui/DialogueView.h"

namespace {

class FormationQuestion : public DialogueView {
public:
    bool init(const ui::Text& question) {
        if (!DialogueView::init()) return false;
        addMessage(question);
        addButtonCancel();
        addButtonClose();
        addButtonConfirm({this, &FormationQuestion::openFormation}, "SeigeCityForm_Lineup");
        return true;
    }

private:
    void openFormation() { hooks::ArmyView::switchTableViewFormation(); }
};

} // namespace

bool isFormationReady(engine::Node* asker, const ui::Text& question) {
    if (gameWorld()->getModelFormation()->getHeroNum() > 0) return true;
    askForFormation(asker, question);
    return false;
}

void askForFormation(engine::Node* asker, const ui::Text& question) {
    constexpr int kOverScreen = 380;
    asker->addChild(engine::make<FormationQuestion>(question), kOverScreen);
}
