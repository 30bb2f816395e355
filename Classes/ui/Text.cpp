/*
 * Makes a label from a Text and a Style: SFFontManager turns the style's names into font, size and
 * colours, and an outline is set only when one is named.
 */
#include "Classes/ui/Text.h"

#include "Classes/ui/SFFontManager.h"

engine::Label* ui::label(const Text& text, const Style& style) {
    const SFFontManager* styles = SFFontManager::shared();
    engine::Label* label =
        engine::Label::create(text.shown, styles->getFontName(style.font), styles->getFontSize(style.size),
                              style.box, style.align, style.vertical);
    label->setColor(styles->getFontColor(style.colour));
    if (style.outline) label->setOutline(styles->getFontColor(style.outline), style.outlineWidth);
    return label;
}
