#include "Classes/runtime/Screens.h"

#include "engine/base/names.h"

namespace screens {

namespace {

// Filled before main() runs, so they are made on their first use.
engine::NameMap<Maker>& makers() {
    static engine::NameMap<Maker> makers;
    return makers;
}
engine::NameMap<Hook>& hooks() {
    static engine::NameMap<Hook> hooks;
    return hooks;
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

bool addHook(std::string_view name, Hook hook) {
    hooks()[std::string(name)] = std::move(hook);
    return true;
}

void call(std::string_view name, const Json::Value& arguments) {
    const auto found = hooks().find(name);
    if (found != hooks().end()) found->second(arguments);
}

} // namespace screens
