// The framed panel of the game: dims the screen, keeps all touches from what lies behind it and shows its
// container, where the content goes, in the middle of the screen.
//
//     SFForm* form = SFForm::formWithWidthAndHeight(400, 240);
//     form->setTitle("ArmyView_Training");
//     ui::add(form->getContainer(), ui::label("SettingView_ComfirmQuit"), {200, 100});
//     addChild(form, 3);
//     form->becomeWindow(); // of its own: the back key closes it
#pragma once

#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/Layout.h"
#include "Classes/ui/TouchPriority.h"

struct FormLook {
    enum Type {
        Window = 0, // with a title bar and a close button
        Tip = 1,    // a plain frame that dims nothing
        TipWithClose = 3,
        BackButton = 5, // with a title bar and a way back
    };
    Type type = Window;
    int priority = TouchPriority::Buttons;
    bool anim = true, force = false; // it pops in when it is the only form; forced: always
    bool framed = true;              // else a bare card
};

class SFForm : public CCWinForm {
public:
    static SFForm* formWithWidthAndHeight(float width, float height, const FormLook& look = {});
    static SFForm* formWithWidthAndHeightAndWithOutCloseButton(float width, float height,
                                                               FormLook look = {}); // a tip
    bool init(Size size, const FormLook& look);
    SFForm();
    ~SFForm() override;

    Node* getContainer() const { return container_; }
    void setTitle(const ui::Text& title);                    // in the title bar
    void setCloseCallBack(const engine::Callback& callback); // without one the button closes the form
    void showMarkLayer(bool shows) { mask_->setVisible(shows); }
    bool keyBackClicked() override; // does what the close button does

    void onEnter() override;

    static Size getMaxFormSize() { return adapterGetWindowSize(); }

private:
    void addWindowGround(Size size, bool framed);
    void addTipGround(Size size, bool framed);
    void addCloseButton(const ui::ButtonLook& look, Point fromUpRight);

    engine::Ref<Node> container_;
    engine::Ref<engine::ColourLayer> mask_;
    engine::Ref<engine::Label> title_;
    engine::Weak<engine::Sprite> titleBar_;
    engine::Weak<SFMenuItemImage> closeItem_;
};

// A form over the whole window with a title and a way back, or a cross where no window lies behind it.
class SFSubForm : public SFForm {
public:
    static SFSubForm* initLayer(const ui::Text& title, FormLook::Type type = FormLook::BackButton);
    bool init(FormLook::Type type);
};
