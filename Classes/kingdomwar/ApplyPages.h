// The foot of a list that the server sends page by page: which page is shown, with a button to either side.
// The list asks for what these pages want, and shows them what has come:
//
//     pages_ = add(this, ApplyPages::create(8, {this, &ApplyList::request}), {.at = {480, 56}});
//     pages_->open();
//     ...
//     void ApplyList::request(ApplyPages* pages) { server->sendActionRequest(3301, pages->getFirst(),
//     pages->getEnd()); } void ApplyList::receivePage() { pages_->show(model->getstartIndex(),
//     model->getendIndex(), model->getapplyListSize()); }
//
// A page ends before the entry that is called its end.
#pragma once

#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/Layout.h"

class ApplyPages : public engine::Node {
public:
    struct Words {
        const char* previous = "ResourceView_LastZone";
        const char* next = "ResourceView_NextZone";
        const char* isFirst = "KindomFightApplyListView_FirstPage"; // when there is no other one before it
        const char* isLast = "KindomFightApplyListView_LastPage";
        const char* number = "%d/%d";
    };
    enum Tag { Previous = 1, Next, Number };

    static ApplyPages* create(int size, const engine::Callback& request) {
        return engine::make<ApplyPages>(size, request, Words());
    }
    bool init(int size, const engine::Callback& request, const Words& words);

    void open(int entry = 0); // asks for the page on which it stands
    // What the server has sent, out of so many entries. From a page that is no more it goes back to the last.
    void show(int first, int end, int count);

    int getFirst() const { return first_; } // of the page that is asked for
    int getEnd() const { return end_; }

private:
    void request(int first, int end);
    void turnBack();
    void turnOn();

    int size_ = 1, first_ = 0, end_ = 0;
    struct {
        int first = 0, end = 0, count = 0;
    } shown_;
    Words words_;
    engine::Callback request_;
    engine::Ref<engine::Label> number_;
};

inline bool ApplyPages::init(int size, const engine::Callback& request, const Words& words) {
    constexpr float kWay = 130; // from the number to a button
    size_ = size;
    request_ = request;
    words_ = words;
    number_ = ui::add(this, ui::label("", {.size = "size3"}), {.anchor = Centre, .tag = Number});
    ui::add(this, {{ui::button(ui::kRedButton, words.previous, {this, &ApplyPages::turnBack}),
                    {.at = {-kWay, 0}, .tag = Previous}},
                   {ui::button(ui::kRedButton, words.next, {this, &ApplyPages::turnOn}),
                    {.at = {kWay, 0}, .tag = Next}}});
    return true;
}

inline void ApplyPages::open(int entry) {
    const int first = std::max(0, entry) / size_ * size_;
    request(first, first + size_);
}

inline void ApplyPages::request(int first, int end) {
    first_ = first;
    end_ = end;
    request_(this);
}

inline void ApplyPages::show(int first, int end, int count) {
    count = std::max(0, count);
    shown_ = {std::clamp(first, 0, count), std::clamp(end, 0, count), count};
    const auto pages = [this](int entries) { return (int64_t(entries) + size_ - 1) / size_; };
    number_->setString(formatString(words_.number, pages(shown_.end), pages(count)));
    if (count > 0 && first_ >= count) open(count - 1); // others have left the list meanwhile
}

inline void ApplyPages::turnBack() {
    if (shown_.first <= 0) return FlyWordView::showFlyWord(words_.isFirst);
    open(shown_.first - 1);
}

inline void ApplyPages::turnOn() {
    const auto [first, end, count] = shown_;
    if (end >= count) return FlyWordView::showFlyWord(words_.isLast);
    const int last = (count - 1) / size_ * size_; // where the last page begins
    request(int(std::min<int64_t>(int64_t(first) + size_, last)),
            int(std::min<int64_t>(int64_t(first) + 2 * size_, count)));
}
