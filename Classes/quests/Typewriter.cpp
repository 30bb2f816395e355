/*
 * Writes a line into a box at a steady pace and shows an arrow once it is complete. write() fixes
 * line breaks and position beforehand, then type() runs each frame and moves shown_ through the
 * bytes of line_. Both the normal end and an early finish() pass through show(), which stops the
 * typing, schedules the arrow and calls back. Nothing is written until the box is nearly opaque.
 */
#include "Classes/quests/Typewriter.h"

#include "Classes/ui/Layout.h"

using namespace engine;
using namespace ui;

namespace {

constexpr Style kWords{.font = "font1", .colour = "color1"};
constexpr float kToSee = 0.6f; // that a line is whole: a tap until then was meant to write the rest of it

// Breaks a line where it will break once all of it is there, so that no word jumps while it is written.
std::string inLines(std::string line, float width) {
    Style style = kWords;
    style.box = {width, 0};
    const Ref<Label> whole = label(line, style);
    const std::string text = line;
    for (size_t i = 0; i + 1 < text.size(); ++i) {
        // If the letter after a space lies lower than the space, the label has wrapped there. One
        // byte replaces another, so the length stays the same.
        if (text[i] == ' ' && whole->placeOf(i + 1).y < whole->placeOf(i).y) line[i] = '\n';
    }
    return line;
}

} // namespace

Typewriter* Typewriter::atFoot(Node* parent, const Look& look, int z) {
    return add(parent, create({adapterGetVisibleSize().width, kHeight}, look),
               {.at = adapterGetdScnVisibleOrigin(), .anchor = DownLeft, .z = z});
}

bool Typewriter::init(Size size, const Look& look) {
    constexpr float kArrow = 45; // from the right edge
    setContentSize(size);
    // A box of 960 with 60 and 120 beside the text leaves 780.
    width_ = size.width - look.left - look.right;
    ground_ = add(this, panel(look.ground, size), {.from = Centre, .anchor = Centre});
    text_ = add(this, label("", kWords), {.at = {look.left, 0}, .from = MiddleLeft, .anchor = UpLeft});
    arrow_ =
        add(this, picture("talk0001.png"), {.at = {-kArrow, -size.height / 2 + 40}, .from = MiddleRight});
    arrow_->setOpacity(140);
    arrow_->runAction(act::scenery(
        act::forever(act::sequence(act::fadeTo(1, 255), act::fadeTo(1, 140),
                                   act::animate(Animation::create("talk000%d.png", 1, 11, 0.15f))))));
    arrow_->setVisible(false);
    return true;
}

void Typewriter::write(const std::string& line, const Callback& written) {
    clear();
    line_ = inLines(line, width_);
    text_->setString(line_);
    const float height = text_->getContentSize().height;
    // The whole text is measured first and its upper edge fixed, so it grows downwards without
    // moving: 60 high in a box of 160, it starts at 110.
    text_->setPosition(text_->getPosition().x, (getContentSize().height + height) / 2);
    text_->setString("");
    written_ = written;
    sinceLast_ = 0;
    schedule({this, &Typewriter::type});
}

// As fast in slow frames as in quick ones.
void Typewriter::type(float seconds) {
    constexpr float kLetter = 0.05f;
    if (!isThere()) return;
    sinceLast_ += seconds;
    const size_t before = shown_;
    // A frame of 0.12 seconds brings two letters and keeps 0.02 for the next frame.
    for (; sinceLast_ >= kLetter && shown_ < line_.size(); sinceLast_ -= kLetter)
        nextCharacter(line_, shown_);
    // An empty line never moves shown_, so it has to be completed here.
    if (shown_ != before || line_.empty()) show();
}

void Typewriter::show() {
    text_->setString(line_.substr(0, shown_));
    if (shown_ < line_.size()) return;
    unschedule({this, &Typewriter::type});
    scheduleOnce({this, &Typewriter::showArrow}, kToSee);
    // Emptied before the call and called last: whoever is told may write the next line at once,
    // with a new callback.
    std::exchange(written_, {})();
}

void Typewriter::showArrow() {
    arrow_->setVisible(true);
}

bool Typewriter::finish() {
    if (!isThere()) return true; // nobody has read anything yet
    // Complete, but until the arrow shows the tap still counts as used up; after that the answer
    // is no and the caller goes on.
    if (shown_ == line_.size()) return !arrow_->isVisible();
    shown_ = line_.size();
    show();
    return true;
}

void Typewriter::clear() {
    unschedule({this, &Typewriter::type});
    // An arrow still on its way would otherwise appear in the middle of the next line.
    unschedule({this, &Typewriter::showArrow});
    line_.clear();
    shown_ = 0;
    text_->setString("");
    arrow_->setVisible(false);
}

void Typewriter::fadeIn(float seconds) {
    ground_->stopAllActions();
    ground_->setOpacity(0);
    // 229 is where isThere() begins to say yes, so writing starts while the last half second of
    // fading still runs.
    ground_->runAction(act::sequence(act::fadeTo(seconds, 229), act::fadeTo(0.5f, 255)));
}

void Typewriter::fadeOut(float seconds, const Callback& gone) {
    clear();
    ground_->stopAllActions();
    ground_->runAction(act::sequence(act::fadeTo(seconds, 0), act::call(gone)));
}
