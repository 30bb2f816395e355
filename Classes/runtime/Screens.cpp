#include "Classes/runtime/Screens.h"

#include "engine/base/names.h"

namespace screens {

namespace {

// Filled before main() runs, so they are made on their first use.
engine::NameMap<Maker>& makers() {
    static engine::NameMap<Maker> makers;
    return makers;
}

} // namespace

bool add(std::string_view name, Maker maker) {
    makers()[std::string(name)] = std::move(maker);
    return true;
}

engine::Node* create(std::string_view name) {
    const auto found = makers().find(name);
    return found == makers().end() ? nullptr : found->second();
}

bool has(std::string_view name) {
    return makers().contains(name);
}

} // namespace screens
