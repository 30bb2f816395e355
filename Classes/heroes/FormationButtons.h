// What the player can do against the army that he looks at: each button has a place of its own, below the
// words about the battle, and what he can't do now leaves his place free.
//
//     add(this, formationButton(kRedButton, "WarpathArmyView_Attack", attack),
//     {placeOf(FormationButton::Attack)});
#pragma once

#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Layout.h"

enum class FormationButton { Advice, Best, Use, Attack }; // from left to right

inline engine::Point placeOf(FormationButton button) { // in the window
    constexpr engine::Point kFirst{590, 461};
    constexpr float kStep = 97;
    return kFirst + engine::Point{kStep * float(button), 0};
}

// Narrower than others, but as high, and with letters as large.
inline constexpr engine::Size kFormationButton{0.62f, 0.76f};

inline void writeOnFormationButton(SFMenuItemImage* item, const ui::Text& caption) {
    constexpr engine::Size kWords{82, 38};
    constexpr float kLetters = 0.9f;
    item->setItemString(caption);
    engine::Label* const words = item->getCaption();
    const engine::Size size = words->getContentSize();
    const float scale = std::min({kLetters, kWords.width / size.width, kWords.height / size.height});
    words->setScale(scale / kFormationButton.width, scale / kFormationButton.height);
}

inline SFMenuItemImage* formationButton(const ui::ButtonLook& look, const ui::Text& caption,
                                        const engine::Callback& callback) {
    SFMenuItemImage* const item = ui::button(look, caption, callback);
    item->setScale(kFormationButton.width, kFormationButton.height);
    writeOnFormationButton(item, caption);
    return item;
}
