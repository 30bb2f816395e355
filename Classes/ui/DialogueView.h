// The message box: a question or a notice above everything else.
//
//     DialogueView* question = DialogueView::create();
//     question->addMessage(text("WarpathView_SureConsumeClearCD", price));
//     question->addButtonCancel();
//     question->addButtonConfirm({this, &WarpathView::clearCD});
//     addChild(question);
//
// A question keeps what it is about. Its answer gets just that, whoever is chosen by then and whatever it
// costs:
//
//     DialogueView::ask(this, text("ArmyTrainningView_SureBuyPosition", price),
//                       &ArmyTrainningView::requestBuyPosition, price);
#pragma once

#include "Classes/ui/SFForm.h"
#include "engine/scene/editbox.h"

#include <functional>

class DialogueView : public CCWinForm {
public:
    static DialogueView* create() { return engine::make<DialogueView>(); }
    bool init() override { return init(Size{kWindowWidth / 2, kWindowHeight / 2}); }
    bool init(Size size);

    engine::Label* addMessage(const ui::Text& message, ui::Style style = {.size = "size2"});
    // A question, and below it what it costs.
    void addThreeMessage(const ui::Text& question, const ui::Text& price, const ui::Text& rest);

    // Confirming closes the dialog and then calls; cancelling only calls, or closes when there is nobody to
    // call.
    void addButtonConfirm(const engine::Callback& callback = {}, const ui::Text& caption = "Common_Comfirm");
    void addButtonCancel(const engine::Callback& callback = {}, const ui::Text& caption = "Common_Cancle");
    void addButtonClose();
    void addButtons(const engine::Callback& confirmed = {}); // all three
    // Called after confirming, with what the question is about.
    void setAnswer(std::function<void()> answer) { answer_ = std::move(answer); }
    template <class T, class... About>
    void setAnswer(T* asker, void (T::*confirmed)(About...), const std::type_identity_t<About>&... about) {
        answer_ = [=, asker = engine::Weak<T>(asker)] {
            const engine::Guard stays(asker);
            if (asker) (asker->*confirmed)(about...);
        };
    }
    template <class T, class... About>
    static DialogueView* ask(T* asker, const ui::Text& question, void (T::*confirmed)(About...),
                             const std::type_identity_t<About>&... about) {
        constexpr int kOverScreen = 10;
        DialogueView* const dialog = create();
        dialog->addMessage(question);
        dialog->setAnswer(asker, confirmed, about...);
        dialog->addButtons();
        asker->addChild(dialog, kOverScreen);
        return dialog;
    }

    // The only way on is to confirm: that is what the back key does then.
    void setMustConfirm() { mustConfirm_ = true; }
    void closeCCWinForm() override;

    SFForm* getForm() const { return form_; }

    // A notice over whatever is on the screen. Confirming one removes all of them.
    static DialogueView* showDialog(const ui::Text& message, const engine::Callback& confirmed = {});
    static DialogueView* getOrderDialog(const ui::Text& message);

    // Asks for a text. The caller reads it when it is called, and closes the dialog.
    static DialogueView* getDialogueWithTextInput(const ui::Text& message, const engine::Callback& confirmed);
    static DialogueView* getChatDialogWitheTextInput(const ui::Text& message,
                                                     const engine::Callback& confirmed);
    std::string getTextFieldString() const { return input_ ? input_->getString() : ""; }

private:
    static DialogueView* askForText(const ui::Text& message, engine::EditBox* field, const ui::Text& prompt,
                                    const engine::Callback& confirmed);
    void placeButtons();
    void confirmAndCloseBack();
    void closeAndBackWithShow();

    engine::Ref<SFForm> form_;
    engine::Ref<engine::EditBox> input_;
    engine::Ref<SFMenuItemImage> confirm_, cancel_;
    engine::Callback confirmed_;
    std::function<void()> answer_;
    bool mustConfirm_ = false;
};
