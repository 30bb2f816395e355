#include "Classes/ui/WayQuestion.h"

#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Pointing.h"
#include "Classes/ui/DialogueView.h"

namespace {

DialogueView* ask(engine::Node* asker, const ui::Text& why, const engine::Callback& go) {
    constexpr int kOverScreen = 10;
    DialogueView* const question = DialogueView::create();
    question->addMessage(why);
    question->addButtonClose();
    question->addButtonCancel();
    question->addButtonConfirm(go, "mainTaskView_Tofinish_Btn");
    CCWinForm::around(asker)->addChild(question, kOverScreen);
    return question;
}

} // namespace

void offerWay(engine::Node* asker, const ui::Text& why, const engine::Callback& go) {
    ask(asker, why, go);
}

void offerBuilding(engine::Node* asker, const ui::Text& why, const char* panel) {
    ask(asker, why, {})->setAnswer([panel] {
        constexpr int kPanel = 500;
        ActiveOption::openOver(panel, SceneOrder::OverWindows, kPanel);
        pointing::pointAt("shengji");
    });
}
