// A text that is a control: others can colour, fade and disable it as they do with the rest of a panel. It
// stands with its middle at its position, whatever its anchor.
//
//     words_ = SFLabel::labelWithString("", {.box = {560, 76}});
#pragma once

#include "Classes/ui/SFControl.h"
#include "Classes/ui/Text.h"

class SFLabel : public SFControl {
public:
    static SFLabel* labelWithString(const ui::Text& text, const ui::Style& style = {}) {
        return engine::make<SFLabel>(text, style);
    }
    bool init(const ui::Text& text, const ui::Style& style) {
        if (!SFControl::init()) return false;
        setContentSize({});
        words_ = ui::label(text, style);
        words_->setAnchor(0.5f, 0.5f);
        addChild(words_);
        return true;
    }

    void setString(const std::string& text) { words_->setString(text); }
    const std::string& getString() const { return words_->getString(); }

private:
    engine::Ref<engine::Label> words_;
};
