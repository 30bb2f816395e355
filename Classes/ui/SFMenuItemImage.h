// A button with pictures, a caption in its middle and, where the player should look, a shine around it.
// Screens make theirs with ui::button (see Layout.h).
#pragma once

#include "Classes/ui/Text.h"
#include "engine/scene/menu.h"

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

    // One that only says why not: it looks so (setLook), and no lesson points at it.
    void setPossible(bool isPossible) { isPossible_ = isPossible; }
    bool isPossible() const { return isPossible_; }

    enum Shine { Light = 1, Plot = 2, Strengthen = 3 };
    void showBtnEffect(int shine);
    void removeBtnEffect();

private:
    void fitCaption();

    engine::Ref<engine::Label> caption_;
    engine::Ref<engine::Sprite> shine_;
    bool isPossible_ = true;
};
