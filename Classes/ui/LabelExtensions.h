// What texts do besides standing there: changed numbers blink red, links are underlined.
#pragma once

#include "engine/actions/action.h"
#include "engine/scene/label.h"

// Red and gone by turns; afterwards the node looks as before.
class SFBlink : public engine::IntervalAction {
public:
    static SFBlink* actionWithDuration(float duration, int times);
    bool init(float duration, int times);

    void update(float t) override;
    void start() override;
    void stop() override;
    engine::Action* copy() const override { return copyOf(*this); }

private:
    engine::Colour colour_;
    uint8_t opacity_ = 255;
    int times_ = 1;
    float shown_ = 0; // when it was last to be seen
};

// Shows the new text at once and, if the player has seen another one there, blinks.
void setStringAndBlink(engine::Label* label, const std::string& text, float seconds = 1);

// Makes it smaller when it is wider.
engine::Node* fitWidth(engine::Node* text, float widest, float largestScale = 1);
inline engine::Label* fitWidth(engine::Label* label, float widest, float largestScale = 1) {
    fitWidth(static_cast<engine::Node*>(label), widest, largestScale);
    return label;
}

engine::Label* fitHeight(engine::Label* label, float highest);                    // as well when it is higher
void setWords(engine::Label* label, const std::string& words, engine::Size room); // as large as they fit

void setUnderline(engine::Label* label); // as long as the text, whatever it becomes
void delUnderline(engine::Label* label);
