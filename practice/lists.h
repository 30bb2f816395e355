// Lists in what is saved: of numbers, names or records.
#pragma once

#include <json/value.h>

#include <algorithm>

namespace practice {

inline bool has(const Json::Value& list, const Json::Value& one) {
    return std::ranges::find(list, one) != list.end();
}

inline Json::Value takeOut(Json::Value& list, Json::ArrayIndex place) {
    Json::Value taken;
    list.removeIndex(place, &taken);
    return taken;
}

inline void keepLatest(Json::Value& list, Json::ArrayIndex most) { // after one more has come
    if (list.size() > most) takeOut(list, 0);
}

} // namespace practice
