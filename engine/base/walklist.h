// A list that stands any change while it is walked: what is added waits for the next walk, what has gone is
// skipped.
#pragma once

#include <cstddef>
#include <utility>
#include <vector>

namespace engine {

template <class Item> // tests false once it has gone
class WalkList {
public:
    void add(Item item) {
        tidy();
        items_.push_back(std::move(item));
    }

    template <class Test>
    Item* find(Test test) {
        for (Item& item : items_) {
            if (item && test(item)) return &item;
        }
        return nullptr;
    }

    template <class Test>
    void remove(Test test) {
        if (walks_ == 0) {
            std::erase_if(items_, [&](Item& item) { return !item || test(item); });
            return;
        }
        for (Item& item : items_) {
            if (item && test(item)) item = Item();
        }
    }
    void clear() {
        remove([](const Item&) { return true; });
    }

    // In order of adding. A visit that changes the list must not touch its item afterwards.
    template <class Visit>
    void walk(Visit visit) {
        ++walks_;
        for (size_t i = 0, count = items_.size(); i < count; ++i) {
            if (items_[i]) visit(items_[i]);
        }
        --walks_;
        tidy();
    }

private:
    void tidy() {
        if (walks_ == 0) std::erase_if(items_, [](const Item& item) { return !item; });
    }

    std::vector<Item> items_;
    int walks_ = 0;
};

} // namespace engine
