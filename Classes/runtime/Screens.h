// The registry of screens: who wants a screen of another folder asks for it by its class name, and gets
// nothing while no such screen exists. So every folder can be built and changed by itself.
//
//     REGISTER_SCREEN(LegionView);                       // in the screen's .cpp
//     if (Node* legion = screens::create("LegionView")) ...
//
// Single functions that folders have for one another stand in Hooks.h.
#pragma once

#include "engine/base/json.h"
#include "engine/scene/node.h"

#include <functional>
#include <string_view>

namespace screens {

using Maker = std::function<engine::Node*()>;
bool add(std::string_view name, Maker maker);
engine::Node* create(std::string_view name); // auto-released, or nothing
bool has(std::string_view name);

} // namespace screens

#define REGISTER_SCREEN(Class)                                                                               \
    static const bool registered##Class =                                                                    \
        screens::add(#Class, [] { return static_cast<engine::Node*>(Class::create()); })
