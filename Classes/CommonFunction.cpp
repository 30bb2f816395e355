/*
 * Reads numbers and JSON files, and turns failures into plain values: 0, or false with a null
 * value.
 */
#include "Classes/CommonFunction.h"

#include <charconv>

int parseInt(std::string_view text) {
    int number = 0;
    // from_chars leaves number untouched when no digits lead or the value overflows, so both give
    // 0. "12ab" gives 12, but " 12" and "+12" give 0.
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

bool parseJson(std::string_view file, Json::Value& value) {
    value = FileHelper::loadJson(file);
    return !value.isNull();
}
