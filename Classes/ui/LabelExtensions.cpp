/*
 * Lets labels blink, shrink to fit and carry an underline. SFBlink notes colour and opacity when
 * it starts, overwrites both at each update and puts them back when it stops. The underline is a
 * child found by its tag, which reads its parent's width and colour whenever it draws.
 */
#include "Classes/ui/LabelExtensions.h"

#include "engine/draw/canvas.h"

using namespace engine;

// --- blinking

SFBlink* SFBlink::actionWithDuration(float duration, int times) {
    return make<SFBlink>(duration, times);
}

bool SFBlink::init(float duration, int times) {
    // update() divides by this, so it is at least 1.
    times_ = std::max(times, 1);
    return initWithDuration(duration);
}

void SFBlink::start() {
    IntervalAction::start();
    shown_ = 0;
    colour_ = getTarget()->getColor();
    opacity_ = getTarget()->getOpacity();
}

void SFBlink::update(float t) {
    constexpr uint8_t kDim = 120; // it can be read all the time
    // With 15 times in one second, each slice has about 33 ms bright and 33 ms dim. Once more than
    // a slice has passed since shown_, the text is bright even in a dark half.
    const float slice = 1 / float(times_);
    // A slow machine may draw only in the dark halves.
    const bool isDark = std::fmod(t, slice) > slice / 2 && t - shown_ <= slice;
    if (!isDark) shown_ = t;
    getTarget()->setColor({255, 0, 0});
    getTarget()->setOpacity(isDark ? kDim : 255);
}

void SFBlink::stop() {
    if (!getTarget()) return;
    getTarget()->setColor(colour_);
    getTarget()->setOpacity(opacity_);
}

void setStringAndBlink(Label* label, const std::string& text, float seconds) {
    constexpr int kBlink = 0x424C;
    if (text == label->getString()) return;
    // Has to be asked before the new text replaces the old one.
    const bool isChange = label->isRunning() && !label->getString().empty();
    label->setString(text);
    // A second blink would note the red of the first as the colour to put back.
    if (!isChange || label->getAction(kBlink)) return;
    Action* blink = SFBlink::actionWithDuration(seconds, 15);
    blink->setTag(kBlink);
    label->runAction(blink);
}

// --- underlines

namespace {

class Underline : public Node {
public:
    static constexpr int kTag = 0x554C;

    static Underline* create() { return make<Underline>(); }
    void draw() override {
        const Node* text = getParent();
        canvas().fill({0, 1, text->getContentSize().width, 2}, text->getColor(), text->getOpacity());
    }
};

} // namespace

Node* fitWidth(Node* text, float widest, float largestScale) {
    // The 1 keeps an empty text from dividing by zero. A width of 125 with 100 allowed gives 0.8.
    text->setScale(std::min(largestScale, widest / std::max(1.0f, text->getContentSize().width)));
    return text;
}

// A smaller text has room for more in each line.
Label* fitHeight(Label* label, float highest) {
    constexpr float kSmallest = 0.5f, kStep = 0.05f;
    // Taken once, since setBox() changes it. At scale 0.8 a width of 200 becomes a box of 250,
    // which still covers 200. Near half size the loop gives up, even if the text is still too
    // high.
    const float width = label->getContentSize().width;
    for (float scale = 1; scale > kSmallest && scale * label->getContentSize().height > highest;) {
        scale -= kStep;
        label->setBox({width / scale, 0});
        label->setScale(scale);
    }
    return label;
}

void setWords(Label* label, const std::string& words, Size room) {
    // An earlier call may have left a smaller scale and a wider box, and fitHeight() starts from
    // the present width.
    label->setScale(1);
    label->setBox({room.width, 0});
    label->setString(words);
    fitHeight(label, room.height);
}

void setUnderline(Label* label) {
    delUnderline(label);
    label->addChild(Underline::create(), -1, Underline::kTag);
}

void delUnderline(Label* label) {
    label->removeChildByTag(Underline::kTag);
}
