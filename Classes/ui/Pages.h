// The foot of a list that the server sends page by page: which page is shown, with a button to either side.
// The list asks for what they want, and tells them what has come:
//
//     pages_ = add(this, Pages::create(8, {this, &ApplyList::request}), {.at = {480, 56}});
//     pages_->open();
//     ...
//     void ApplyList::request(Pages* pages) { // what they want
//         server->sendActionRequest(messages.warList, kingdom, pages->getFirst(), pages->getEnd());
//     }
//     pages_->show(list->getstartIndex(), list->getendIndex(), list->getapplyListSize()); // what has come
//
// A page ends before the entry that is called its end.
#pragma once

#include "Classes/ui/Layout.h"

struct PagesWords {
    const char* previous = "ResourceView_LastZone";
    const char* next = "ResourceView_NextZone";
    const char* isFirst = "KindomFightApplyListView_FirstPage"; // no other one is before it
    const char* isLast = "KindomFightApplyListView_LastPage";
    const char* number = "%d/%d";
};

class Pages : public engine::Node {
public:
    enum Tag { Previous = 1, Next, Number };

    static Pages* create(int size, const engine::Callback& request, const PagesWords& words = {}) {
        return engine::make<Pages>(size, request, words);
    }
    bool init(int size, const engine::Callback& request, const PagesWords& words);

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
    PagesWords words_;
    engine::Callback request_;
    engine::Ref<engine::Label> number_;
    engine::Ref<SFMenuItemImage> back_, on_; // grey where the list ends
};
