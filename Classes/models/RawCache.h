// The rows of a table that has one file an id ("gen_%d.json"), each read when it is first asked for. An id without a
// file gives an empty row, and its file is not tried again.
#pragma once

#include "Classes/CommonFunction.h"

#include <map>

template <class T>
class RawCache {
public:
    explicit RawCache(const char* pattern) : pattern_(pattern) {}

    T& get(int id) {
        const auto [row, isNew] = rows_.try_emplace(id);
        if (isNew) row->second.load(FileHelper::loadJson(formatString(pattern_, id)));
        return row->second;
    }

private:
    const char* pattern_;
    std::map<int, T> rows_;
};
