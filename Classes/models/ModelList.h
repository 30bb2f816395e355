// A list of models inside a model: the heroes, the owned items, the members of a legion. Its elements live in it by
// value and share one key path (".general" + "agl").
#pragma once

#include "Classes/models/ModelDataBase.h"

template <class T>
class ModelList {
public:
    explicit ModelList(const char* key) : key_(key) {}

    // The whole list anew from a source object, published once; a source without it changes nothing.
    void load(ModelDataBase& owner, const Json::Value& source) {
        const Json::Value& rows = json::member(source, key_);
        if (rows.isNull()) return;
        items_.clear();
        for (const Json::Value& row : rows) items_.emplace_back().load(row);
        adopt(owner);
        owner.post(key_, rows);
    }

    size_t size() const { return items_.size(); }
    bool empty() const { return items_.empty(); }
    auto begin() { return items_.begin(); }
    auto end() { return items_.end(); }
    auto begin() const { return items_.begin(); }
    auto end() const { return items_.end(); }
    void clear() { items_.clear(); }

    // Beyond the end, or when nothing is found by a caller that wants the first: a kept empty element.
    T& at(size_t index) { return index < items_.size() ? items_[index] : nothing(); }

    T* find(const Json::Value& match) {
        for (T& item : items_) {
            if (item.fits(match)) return &item;
        }
        return nullptr;
    }

    // Loads the value into the first element that fits, or into a new one at the end. True for a new one.
    bool upsert(ModelDataBase& owner, const Json::Value& value, const Json::Value& match) {
        if (T* item = find(match)) {
            item->load(value);
            return false;
        }
        items_.emplace_back().load(value);
        adopt(owner);
        return true;
    }

    // The last element takes the place of the removed one.
    void remove(const Json::Value& match) {
        T* item = find(match);
        if (!item) return;
        if (item != &items_.back()) *item = std::move(items_.back());
        items_.pop_back();
    }

private:
    static T& nothing() {
        static T item;
        item = T();
        return item;
    }
    void adopt(ModelDataBase& owner) {
        for (T& item : items_) {
            item.setKeySelf(key_);
            item.setParent(&owner);
        }
    }

    const char* key_;
    std::vector<T> items_;
};
