// The message box: a question or a notice above everything else.
//
//     DialogueView* question = DialogueView::create();
//     question->addMessage(text("CDInfoView_SureSpend", price));
//     question->addButtonCancel();
//     question->addButtonConfirm({this, &CDInfoView::clear});
//     addChild(question);
#pragma once

#include "Classes/ui/SFForm.h"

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
    void addButtons(const engine::Callback& confirmed); // all three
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
    bool mustConfirm_ = false;
};
