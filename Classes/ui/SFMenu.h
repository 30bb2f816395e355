// The game's menu: takes the touch priority of its form, and no touch where its buttons are scrolled out of
// sight, nor outside its touch area when it has one. Screens make their buttons with ui::button (see
// Layout.h), which puts each into a menu of its own.
#pragma once

#include "Classes/ui/SFTouchProtocol.h"
#include "Classes/ui/Text.h"
#include "engine/scene/menu.h"

class SFMenu : public WithTouchProtocol<engine::Menu> {
public:
    template <class... Items>
    static SFMenu* menuWithItems(Items*... items) {
        SFMenu* menu = engine::make<SFMenu>();
        (menu->addChild(items), ...);
        return menu;
    }

    bool ccTouchBegan(engine::Touch* touch) override;
};

// A button with pictures, a caption in its middle and, where the player should look, a shine around it.
class SFMenuItemImage : public engine::MenuItemImage {
public:
    static SFMenuItemImage* itemFromNormalImage(std::string_view normal, std::string_view pressed,
                                                const engine::Callback& callback) {
        return engine::make<SFMenuItemImage>(normal, pressed, std::string_view(), callback);
    }
    static SFMenuItemImage* itemFromNormalImage(std::string_view normal, std::string_view pressed,
                                                std::string_view disabled, const engine::Callback& callback) {
        return engine::make<SFMenuItemImage>(normal, pressed, disabled, callback);
    }

    void setItemString(const ui::Text& text);   // in the last caption's style
    void setItemString(engine::Label* caption); // made smaller when it is too wide
    engine::Label* getCaption() const { return caption_; }

    enum Shine { Light = 1, Plot = 2, Strengthen = 3 };
    void showBtnEffect(int shine);
    void removeBtnEffect();

private:
    void fitCaption();

    engine::Ref<engine::Label> caption_;
    engine::Ref<engine::Sprite> shine_;
};
