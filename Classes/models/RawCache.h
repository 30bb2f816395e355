// The game's tables, read when they are first asked for and kept.
#pragma once

#include "Classes/models/ModelDataBase.h"
#include "Classes/runtime/FileHelper.h"
#include "engine/system/log.h"

#include <map>
#include <vector>

// A table that has one file an id ("gen_%d.json"). An id without a file gives an empty row, and its file is
// not tried again.
template <class T>
class RawCache {
public:
    explicit RawCache(const char* pattern) : pattern_(pattern) {}

    const T& get(int id) {
        const auto [row, isNew] = rows_.try_emplace(id);
        if (isNew) row->second.load(FileHelper::loadJson(engine::format(pattern_, id)));
        return row->second;
    }

private:
    const char* pattern_;
    std::map<int, T> rows_;
};

// A table that has all its rows, or plain values, in one file ("office.json"). A missing one is tried again.
template <class T>
class RawTable {
public:
    explicit RawTable(const char* file) : file_(file) {}

    const std::vector<T>& getRows() {
        if (rows_.empty()) {
            const Json::Value file = FileHelper::loadJson(file_);
            for (const Json::Value& row : file) add(row);
        }
        return rows_;
    }
    const T& at(size_t index) { // beyond the end an empty row
        return index < getRows().size() ? rows_[index] : emptyRow<T>();
    }
    const T& find(int id) { // the first row of that ID, or an empty one
        const std::vector<T>& rows = getRows();
        return at(size_t(std::ranges::find(rows, id, &T::identity) - rows.begin()));
    }

private:
    void add(const Json::Value& row) {
        if constexpr (std::is_base_of_v<ModelDataBase, T>)
            rows_.emplace_back().load(row);
        else
            rows_.push_back(json::as<T>(row));
    }

    const char* file_;
    std::vector<T> rows_;
};
