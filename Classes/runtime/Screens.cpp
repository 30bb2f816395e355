/*
 * Maps a class name to the function that makes its screen. Registration fills the map, and
 * create() and has() share one lookup, which logs a miss.
 */
#include "Classes/runtime/Screens.h"

#include "engine/base/names.h"
#include "engine/system/log.h"

namespace screens {

namespace {

// Filled before main() runs, so they are made on their first use.
engine::NameMap<Maker>& makers() {
    static engine::NameMap<Maker> makers;
    return makers;
}

const Maker* find(std::string_view name) {
    const auto found = makers().find(name);
    if (found != makers().end()) return &found->second;
    engine::log("%s: no such screen", name);
    return nullptr;
}

} // namespace

// A name added twice keeps the later maker. The result gives REGISTER_SCREEN a value to initialize
// its constant with.
bool add(std::string_view name, Maker maker) {
    makers()[std::string(name)] = std::move(maker);
    return true;
}

engine::Node* create(std::string_view name) {
    const Maker* const maker = find(name);
    return maker ? (*maker)() : nullptr;
}

bool has(std::string_view name) {
    return find(name);
}

} // namespace screens
