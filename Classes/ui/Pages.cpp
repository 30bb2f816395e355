/*
 * Turns taps into requests for ranges of entries and shows what came back. The range asked for and
 * the range shown are kept apart: buttons start from the latter, so a second tap before the answer
 * asks for the same page again.
 */
#include "Classes/ui/Pages.h"

#include "Classes/ui/FlyWordView.h"
#include "engine/scene/label.h"

using namespace engine;
using namespace ui;

bool Pages::init(int size, const Callback& request, const PagesWords& words) {
    constexpr float kWay = 130; // from the number to a button
    size_ = size;
    request_ = request;
    words_ = words;
    number_ = add(this, label("", {.size = "size3"}), {.anchor = Centre, .tag = Number});
    back_ = add(this, button(kRedButton, words.previous, {this, &Pages::turnBack}),
                {.at = {-kWay, 0}, .tag = Previous});
    on_ = add(this, button(kRedButton, words.next, {this, &Pages::turnOn}), {.at = {kWay, 0}, .tag = Next});
    for (const auto& turn : {back_, on_}) turn->setPressedFast(true); // who leafs looks for one page
    return true;
}

void Pages::open(int entry) {
    // With pages of 8, entry 17 asks for 16 to 24.
    const int first = std::max(0, entry) / size_ * size_;
    request(first, first + size_);
}

void Pages::request(int first, int end) {
    // Stored before the call, since the list reads them through getFirst() and getEnd().
    first_ = first;
    end_ = end;
    request_(this);
}

void Pages::show(int first, int end, int count) {
    count = std::max(0, count);
    shown_ = {std::clamp(first, 0, count), std::clamp(end, 0, count), count};
    const auto pages = [this](int entries) { return (int64_t(entries) + size_ - 1) / size_; };
    number_->setString(formatString(words_.number, pages(std::max(1, shown_.end)), pages(count)));
    setLook(back_, kRedButton, shown_.first > 0);
    setLook(on_, kRedButton, shown_.end < count);
    // If 16 was asked for and 16 entries remain, this asks for 8 to 16.
    if (count > 0 && first_ >= count) open(count - 1); // others have left the list meanwhile
}

void Pages::turnBack() {
    if (shown_.first <= 0) return FlyWordView::showFlyWord(words_.isFirst);
    open(shown_.first - 1);
}

void Pages::turnOn() {
    const auto [first, end, count] = shown_;
    if (end >= count) return FlyWordView::showFlyWord(words_.isLast);
    // Of 20 entries in eights the last page begins at 16; from 8 this asks for 16 to 20.
    const int last = (count - 1) / size_ * size_; // where the last page begins
    request(int(std::min<int64_t>(int64_t(first) + size_, last)),
            int(std::min<int64_t>(int64_t(first) + 2 * size_, count)));
}
