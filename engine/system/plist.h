// Property lists, the XML that artists' tools write: dictionaries, arrays, texts and numbers, read into JSON
// values.
#pragma once

#include "engine/base/geometry.h"

#include <json/value.h>

#include <string_view>
#include <vector>

namespace engine {

Json::Value loadPropertyList(std::string_view file); // null when missing or broken

// The numbers in a text such as "{{2,2},{96,128}}".
std::vector<float> numbersIn(std::string_view text);

} // namespace engine
