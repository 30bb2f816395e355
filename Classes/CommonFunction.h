// What every file of the game uses: texts and numbers, resource files, and the sizes of the screen.
#pragma once

#include "Classes/runtime/Adapter.h"
#include "Classes/runtime/FileHelper.h"
#include "engine/base/json.h"
#include "engine/engine.h"

// "%d", "%s" and their kin with checked arguments. Texts of the text table are formats too, texts from
// outside never.
template <class... Args>
std::string formatString(std::string_view format, const Args&... args) {
    return engine::format(format, args...);
}

// A number as a stream writes it: whole ones in full, others with six digits.
template <class Number>
std::string convertToString(Number number) {
    return formatString(std::is_integral_v<Number> ? "%d" : "%g", number);
}
int parseInt(std::string_view text); // the decimal number that the text begins with, else 0

bool parseJson(std::string_view file, Json::Value& value); // false when missing or broken
