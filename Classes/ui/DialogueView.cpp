/*
 * Builds a box around one SFForm, fills it with words, buttons or an edit field, and carries out
 * what the buttons do. Confirm and cancel are kept as members so that placeButtons can set both
 * again whenever one is added. Confirming normally runs through confirmAndCloseBack, which uses
 * confirmed_ and answer_; notices and text questions put another callback on the same button, so
 * they must call addButtonConfirm first. Of the static makers defined here, only showDialog also
 * puts its box on a scene.
 */
#include "Classes/ui/DialogueView.h"

#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/SFFontManager.h"

using namespace engine;
using namespace ui;

namespace {

constexpr int kMessageTag = 103;
constexpr Size kLarge{640, 426};
constexpr char kNotices[] = "dialog_"; // the scene node

} // namespace

bool DialogueView::init(Size size) {
    if (!Layer::init()) return false;
    form_ = SFForm::formWithWidthAndHeightAndWithOutCloseButton(size.width, size.height,
                                                                {.priority = TouchPriority::Dialogs});
    form_->showMarkLayer(true);
    addChild(form_, 1);
    return true;
}

// --- what it says

Label* DialogueView::addMessage(const Text& message, Style style) {
    const SFFontManager* styles = SFFontManager::shared();
    const float room = form_->getContainer()->getContentSize().width - 50;
    const float width =
        textWidth(message.shown, styles->getFontName(style.font), styles->getFontSize(style.size));
    style.box = {room, 0};
    // Words that fit on one line are centred, longer ones start at the left edge of the box. In a
    // container 480 wide the room is 430: a text 430 wide is centred, one of 431 isn't.
    style.align = width <= room ? Align::Centre : Align::Left;
    Label* const words =
        fitHeight(label(message, style), form_->getContainer()->getContentSize().height - 160);
    return add(form_->getContainer(), words, {.at = {0, 20}, .from = Centre, .tag = kMessageTag});
}

void DialogueView::addThreeMessage(const Text& question, const Text& price, const Text& rest) {
    addMessage(question);
    add(form_->getContainer(), line({label(price, {.colour = "red_1"}), label(rest)}, 20),
        {.at = {0, -20}, .from = Centre, .anchor = Centre});
}

// --- buttons

void DialogueView::addButtonConfirm(const Callback& callback, const Text& caption) {
    // The button doesn't get the callback itself: confirmAndCloseBack takes it from here once it
    // has removed the dialog.
    confirmed_ = callback;
    confirm_ = button(kRedButton, caption, {this, &DialogueView::confirmAndCloseBack});
    add(form_->getContainer(), confirm_, {.z = 1});
    placeButtons();
}

void DialogueView::addButtonCancel(const Callback& callback, const Text& caption) {
    // closeCCWinForm is virtual, so a cancel button without a callback of its own follows
    // mustConfirm_ like the close button does: after setMustConfirm it confirms.
    const Callback close(this, &CCWinForm::closeCCWinForm);
    cancel_ = button(kBlueButton, caption, callback ? callback : close);
    add(form_->getContainer(), cancel_, {.z = 1});
    placeButtons();
}

void DialogueView::addButtonClose() {
    add(form_->getContainer(), button(kCloseButton, {this, &CCWinForm::closeCCWinForm}),
        {.at = {-14, -14}, .from = UpRight, .anchor = UpRight, .z = 1});
}

void DialogueView::addButtons(const Callback& confirmed) {
    addButtonClose();
    addButtonCancel();
    addButtonConfirm(confirmed);
}

// Runs after either button is added, so their order doesn't matter and the first one moves aside
// when the second comes. In a container 480 wide a single button stands at 240; with both, confirm
// stands at 140 and cancel at 340.
void DialogueView::placeButtons() {
    const float middle = form_->getContainer()->getContentSize().width / 2,
                aside = confirm_ && cancel_ ? 100 : 0;
    if (confirm_) confirm_->setPosition(middle - aside, 60);
    if (cancel_) cancel_->setPosition(middle + aside, 60);
}

void DialogueView::confirmAndCloseBack() {
    // The members are copied because removeFromParent may destroy the dialog with them. Nothing
    // after that call may touch a member.
    const Callback confirmed = confirmed_;
    const std::function<void()> answer = answer_;
    const Ref<SFMenuItemImage> sender = confirm_; // this may be gone then
    removeFromParent();
    confirmed(sender);
    // Unlike confirmed_, an answer is often not set, and calling an empty std::function throws.
    if (answer) answer();
}

void DialogueView::closeCCWinForm() {
    if (mustConfirm_)
        confirmAndCloseBack();
    else
        removeFromParent();
}

// --- notices

DialogueView* DialogueView::showDialog(const Text& message, const Callback& confirmed) {
    DialogueView* notice = create();
    notice->addMessage(message);
    notice->addButtonConfirm(confirmed);
    // Replaces confirmAndCloseBack, which would remove this notice alone, by the way that takes
    // the whole scene of notices down. The close button keeps removing just its own notice.
    notice->confirm_->setCallback({notice, &DialogueView::closeAndBackWithShow});
    notice->addButtonClose();

    SFGameScene* scene = scenes()->getScene(kNotices);
    scene->addChild(notice);
    // The first notice brings the scene up; later ones join it while it runs, so it isn't put over
    // the screen twice.
    if (!scene->isRunning()) scenes()->coverWith(kNotices, SceneOrder::Notices);
    return notice;
}

void DialogueView::closeAndBackWithShow() {
    const Callback confirmed = confirmed_;
    scenes()->removeWith(kNotices, true);
    confirmed(this);
}

// The box has no parent yet: the caller must add it to a node. Its confirm button only closes it
// unless setAnswer is called.
DialogueView* DialogueView::getOrderDialog(const Text& message) {
    DialogueView* dialog = make<DialogueView>(kLarge);
    dialog->addMessage(message);
    dialog->addButtonConfirm();
    dialog->addButtonClose();
    return dialog;
}

// --- dialogs with a field

DialogueView* DialogueView::getDialogueWithTextInput(const Text& message, const Callback& confirmed) {
    return askForText(message, field({290, 60}, {.maxLength = 8}), "DialogueView_PleaseInput", confirmed);
}

DialogueView* DialogueView::getChatDialogWitheTextInput(const Text& message, const Callback& confirmed) {
    return askForText(message, field({400, 60}), "", confirmed);
}

DialogueView* DialogueView::askForText(const Text& message, EditBox* field, const Text& prompt,
                                       const Callback& confirmed) {
    constexpr Style kQuestion{
        .size = "size2", .box = {520, 140}, .align = Align::Centre, .vertical = VerticalAlign::Middle};
    DialogueView* dialog = make<DialogueView>(kLarge);
    // getTextFieldString reads the field through this member.
    dialog->input_ = field;
    Node* box = dialog->form_->getContainer();
    add(box, label(message, kQuestion), {.at = {0, 90}, .from = Centre});
    add(box, line({label(prompt, {.size = "size2"}), field}, 8),
        {.at = {0, -20}, .from = Centre, .anchor = Centre});
    dialog->addButtonConfirm();
    dialog->confirm_->setCallback(confirmed); // it stays open: the text may not do
    dialog->addButtonCancel();
    dialog->addButtonClose();
    return dialog;
}
