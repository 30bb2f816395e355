/*
 * Reads and writes JSON so that callers need few checks: a text that can't be parsed becomes a
 * null value, a missing member or element becomes kNull, and the conversions turn both into 0,
 * false or an empty text. Because kNull is itself a value, lookups can be chained without a test
 * in between. member and element return references into the value they are given, so that value
 * must outlive them.
 */
#include "engine/base/json.h"

#include <json/reader.h>
#include <json/writer.h>

#include <cmath>
#include <limits>
#include <memory>

namespace json {

const Json::Value kNull;

Json::Value parse(std::string_view text) {
    static const auto& builder = *new Json::CharReaderBuilder([] { // threads may read until the very end
        Json::CharReaderBuilder b;
        b["collectComments"] = false;
        b["allowComments"] = true;
        b["stackLimit"] = 200; // the reader throws beyond it
        return b;
    }());
    // The reader throws for texts nested too deeply and for nothing else.
    try {
        const std::unique_ptr<Json::CharReader> reader(builder.newCharReader());
        Json::Value value;
        if (reader->parse(text.data(), text.data() + text.size(), &value, nullptr)) return value;
    } catch (const Json::Exception&) {
    }
    return {};
}

std::string write(const Json::Value& value) {
    return Json::StyledWriter().write(value);
}

const Json::Value& member(const Json::Value& object, std::string_view key) {
    if (!object.isObject()) return kNull;
    const Json::Value* found = object.find(key.data(), key.data() + key.size());
    return found ? *found : kNull;
}

const Json::Value& element(const Json::Value& array, size_t index) {
    return array.isArray() && index < array.size() ? array[Json::ArrayIndex(index)] : kNull;
}

double real(const Json::Value& value) {
    return value.isNumeric() || value.isBool() ? value.asDouble() : 0;
}

int64_t integer64(const Json::Value& value) {
    if (value.isInt64()) return value.asInt64();
    const double number = std::trunc(real(value));
    // This is 2 to the 63rd, one more than the greatest int64_t, hence >= above and < below:
    // converting a double out of range would be undefined.
    constexpr double kEnd = 9223372036854775808.0;
    if (number >= kEnd) return std::numeric_limits<int64_t>::max();
    if (number < -kEnd) return std::numeric_limits<int64_t>::min();
    return int64_t(number); // never a NaN: JSON has none
}

int integer(const Json::Value& value) {
    const int64_t number = integer64(value);
    constexpr int64_t kLow = std::numeric_limits<int>::min(), kHigh = std::numeric_limits<int>::max();
    return int(std::min(std::max(number, kLow), kHigh));
}

bool boolean(const Json::Value& value) {
    // A text counts as false, even "true", since real gives 0 for it.
    return value.isBool() ? value.asBool() : real(value) != 0;
}

std::string text(const Json::Value& value) {
    return value.isString() || value.isNumeric() || value.isBool() ? value.asString() : std::string();
}

std::string line(const Json::Value& value) {
    std::string words = text(value);
    // The cast keeps the bytes of UTF-8 letters: as signed char they would be negative and count
    // as below a space.
    std::ranges::replace_if(
        words, [](char c) { return uint8_t(c) < ' '; }, ' ');
    return words;
}

} // namespace json
