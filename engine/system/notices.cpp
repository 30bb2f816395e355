/*
 * Calls the functions registered for a name when that name is posted. Each name has its own list
 * of observers, and an observer pairs one callback with the holders that want it; it leaves the
 * list when the last of them lets go, or when ignoreAll drops its target.
 */
#include "engine/system/notices.h"

#include "engine/base/names.h"
#include "engine/base/walklist.h"

#include <algorithm>

namespace engine {

namespace {
struct Observer {
    Callback callback;
    std::vector<uint64_t> holders;

    explicit operator bool() const { return bool(callback); }
};
} // namespace

struct Notices::Impl {
    NameMap<WalkList<Observer>> names;

    WalkList<Observer>* find(std::string_view name) {
        const auto found = names.find(name);
        return found == names.end() ? nullptr : &found->second;
    }
};

Notices::Notices() : impl_(std::make_unique<Impl>()) {}
Notices::~Notices() = default;

void Notices::observe(std::string_view name, const Callback& callback, uint64_t holder) {
    if (!callback) return;
    WalkList<Observer>* observers = impl_->find(name);
    if (!observers) observers = &impl_->names[std::string(name)];
    Observer* known = observers->find([&](const Observer& o) { return o.callback == callback; });
    if (!known) {
        observers->add({callback, {holder}});
    } else if (std::find(known->holders.begin(), known->holders.end(), holder) == known->holders.end()) {
        known->holders.push_back(holder);
    }
}

void Notices::ignore(std::string_view name, const Object* target, uint64_t holder) {
    if (WalkList<Observer>* observers = impl_->find(name)) {
        // With holders 1 and 2, ignoring 1 leaves the observer with 2, and ignoring 2 then removes
        // it. A holder that never registered changes nothing.
        observers->remove([&](Observer& o) {
            return o.callback.isOf(target) && std::erase(o.holders, holder) > 0 && o.holders.empty();
        });
    }
}

void Notices::ignoreAll(const Object* target) {
    for (auto& [name, observers] : impl_->names) {
        observers.remove([&](const Observer& o) { return o.callback.isOf(target); });
    }
}

void Notices::post(std::string_view name, Object* object) {
    WalkList<Observer>* observers = impl_->find(name);
    if (!observers) return;
    const Guard objectStays(object);
    observers->walk([object](const Observer& observer) { observer.callback(object); });
}

// Counts callbacks, not holders: one function with three holders counts as one.
int Notices::count(std::string_view name) const {
    int count = 0;
    if (WalkList<Observer>* observers = impl_->find(name)) observers->walk([&](const Observer&) { ++count; });
    return count;
}

void Notices::clear() {
    // Only the lists are emptied. Erasing the names would destroy a list that a post further up
    // the stack may still be walking.
    for (auto& [name, observers] : impl_->names) observers.clear();
}

Notices& notices() {
    static Notices& notices = *new Notices; // lives as long as the process
    return notices;
}

} // namespace engine
