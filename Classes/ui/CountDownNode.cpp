/*
 * Keeps the moment at which the time is up, and works out what is left anew at each update, so
 * late or missing frames add no error. setSecond sets that moment and starts the updates; update
 * shows the rest, and once kStrikesLate has passed after the end it stops and calls the owner. All
 * count-downs read the same now().
 */
#include "Classes/ui/CountDownNode.h"

#include "Classes/models/ModelDataBase.h"
#include "Classes/runtime/AlarmClock.h"
#include "Classes/ui/SFFontManager.h"
#include "engine/system/clock.h"

#include <cmath>

using namespace engine;

namespace {

// Shared by all count-downs: raising it by 10 takes 10 seconds from each that is running.
double skipped = 0;

double now() {
    return clock::monotonic() + skipped;
}

} // namespace

CountDownNode* CountDownNode::countDownNode(int seconds, const ui::Style& look, const Callback& timeUp,
                                            Style style) {
    const SFFontManager* styles = SFFontManager::shared();
    CountDownNode* node =
        make<CountDownNode>("", styles->getFontName("font4"), styles->getFontSize(look.size), Size(),
                            Align::Left, VerticalAlign::Top);
    node->setColor(styles->getFontColor(look.colour));
    if (look.outline) node->setOutline(styles->getFontColor(look.outline), look.outlineWidth);
    node->style_ = style;
    node->setTimeUpCallBack(timeUp);
    node->setSecond(seconds);
    return node;
}

void CountDownNode::setSecond(int seconds) {
    // For zero or less the end lies kStrikesLate back, so the next update calls the owner; he
    // isn't called from within setSecond.
    end_ = now() + (seconds > 0 ? seconds : -kStrikesLate); // what is already over is told at once
    isCounting_ = true;
    scheduleUpdate();
    show();
}

void CountDownNode::setStyle(Style style) {
    style_ = style;
    show();
}

void CountDownNode::setZeroShowText(const ui::Text& text, Colour colour) {
    // While the clock still runs, the next update writes the time over this text.
    setString(text.shown);
    setColor(colour);
}

void CountDownNode::skip(int64_t seconds) {
    skipped += double(seconds);
}

int CountDownNode::getSecond() const {
    constexpr double kRounding = 1e-4;
    // Rounds up, so 4.2 seconds show as 5 and zero appears when the time is really up. The small
    // allowance keeps 5.00001 from showing as 6.
    return std::max(0, toInt(std::ceil(end_ - now() - kRounding)));
}

void CountDownNode::show() {
    const int left = getSecond(), hours = left / 3600, minutes = left / 60 % 60, seconds = left % 60;
    // Shortest shows 3725 seconds as 01:02:05 and 125 as 02:05. Minutes leaves the hours out, so
    // there 3725 is 02:05 as well.
    switch (style_ != Shortest ? style_ : hours > 0 ? Hours : Minutes) {
    case Shortest:
    case Hours: setString(format("%02d:%02d:%02d", hours, minutes, seconds)); break;
    case Minutes: setString(format("%02d:%02d", minutes, seconds)); break;
    case Seconds: setString(format("%02d", seconds)); break;
    }
}

void CountDownNode::onEnter() {
    if (isCounting_) scheduleUpdate(); // also after a clean-up
    Label::onEnter();
}

void CountDownNode::update(float) {
    show();
    if (now() < end_ + kStrikesLate) return;
    // The clock stops before the owner is called: he may set new seconds in his callback, and
    // stopping afterwards would undo that.
    isCounting_ = false;
    unscheduleAll();
    timeUp_(this);
}
