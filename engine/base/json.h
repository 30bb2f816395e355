// Reading JSON that others wrote: the server, the web services, the tables. What is missing, null or of
// another type reads as 0, false, an empty text or null; nothing here throws.
#pragma once

#include <json/value.h>

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace json {

extern const Json::Value kNull;

Json::Value parse(std::string_view text);    // null for what is no JSON
std::string write(const Json::Value& value); // the styled form that the server reads

const Json::Value& member(const Json::Value& object, std::string_view key);
const Json::Value& element(const Json::Value& array, size_t index);

int integer(const Json::Value& value); // fractions are cut toward zero
int64_t integer64(const Json::Value& value);
double real(const Json::Value& value);
bool boolean(const Json::Value& value);
std::string text(const Json::Value& value); // numbers as their digits
std::string line(const Json::Value& value); // a text in which blanks stand for line breaks and the like

// The member of an object, or the element of an array, read at once: json::integer(reply, "lv").
inline const Json::Value& at(const Json::Value& value, std::string_view key) {
    return member(value, key);
}
inline const Json::Value& at(const Json::Value& value, size_t index) {
    return element(value, index);
}
template <class Place>
int integer(const Json::Value& value, Place place) {
    return integer(at(value, place));
}
template <class Place>
std::string text(const Json::Value& value, Place place) {
    return text(at(value, place));
}
template <class Place>
std::string line(const Json::Value& value, Place place) {
    return line(at(value, place));
}
template <class Place>
bool boolean(const Json::Value& value, Place place) {
    return boolean(at(value, place));
}
template <class Place>
double real(const Json::Value& value, Place place) {
    return real(at(value, place));
}

template <class T>
auto list(const Json::Value& array);
template <class T>
inline constexpr bool isList = false;
template <class T>
inline constexpr bool isList<std::vector<T>> = true;

// The type of a number that is kept within a range: as<Within<0, 100>>(value) is an int from 0 to 100.
template <auto Least, auto Most>
struct Within {
    using Number = decltype(Least);
    static Number limit(Number number) { return std::clamp(number, Least, Most); }
};

// The type of a text that is read as one line.
struct Line {};

// By type, for fields that are written down as a table.
template <class T>
decltype(auto) as(const Json::Value& value) {
    if constexpr (requires { T::limit; })
        return T::limit(as<typename T::Number>(value));
    else if constexpr (std::is_same_v<T, bool>)
        return boolean(value);
    else if constexpr (std::is_same_v<T, int64_t>)
        return integer64(value);
    else if constexpr (std::is_integral_v<T>)
        return T(integer(value));
    else if constexpr (std::is_floating_point_v<T>)
        return T(real(value));
    else if constexpr (std::is_same_v<T, std::string>)
        return text(value);
    else if constexpr (std::is_same_v<T, Line>)
        return line(value);
    else if constexpr (isList<T>)
        return list<typename T::value_type>(value);
    else
        return (value); // as it is stored
}

// What it is read as.
template <class T>
using Read = std::decay_t<decltype(as<T>(kNull))>;

// The elements of an array. Anything else has none.
template <class T>
auto list(const Json::Value& array) {
    std::vector<Read<T>> elements;
    if (!array.isArray()) return elements;
    elements.reserve(array.size());
    for (const Json::Value& element : array) elements.push_back(as<T>(element));
    return elements;
}

// And back.
template <class T>
Json::Value make(const T& value) {
    if constexpr (isList<T>) {
        Json::Value array(Json::arrayValue);
        for (const typename T::value_type& element : value) array.append(make(element)); // also of vector<bool>
        return array;
    } else {
        return value;
    }
}

} // namespace json
