/*
 * Keeps a list of observers for each key path and calls those under exactly the posted name.
 */
#include "Classes/runtime/Duzor.h"

void Duzor::attention(std::string_view name, const engine::Callback& callback, uint64_t holder) {
    if (!callback) return;
    engine::WalkList<Observer>& observers = observers_[std::string(name)];
    const auto isKnown = [&](const Observer& o) { return o.holder == holder && o.callback == callback; };
    // The same callback under another holder is an entry of its own, so ignore() for one holder
    // leaves the other's.
    if (!observers.find(isKnown)) observers.add({holder, callback});
}

void Duzor::ignore(std::string_view name, const engine::Object* target, uint64_t holder) {
    const auto found = observers_.find(name);
    if (found != observers_.end())
        found->second.remove([=](const Observer& o) { return o.isOf(target, holder); });
}

void Duzor::post(std::string_view name, const Json::Value& value) {
    const auto found = observers_.find(name);
    if (found == observers_.end()) return;
    // It only refers to the value, so an observer must not keep it.
    DuzorChange change(value);
    found->second.walk([&change](const Observer& observer) { observer.callback(&change); });
}
