// A list of models inside a model: the heroes, the owned items, the members of a legion. Its elements live in
// it by value, share one key path (".general" + "agl") and are found by an id of their own ("rid").
//
//     LIST(ModelHero, ActiveList, "agl", "rid");
//     getActiveList().upsert(*this, value, rid);
//
// References to elements end with the next change of the list.
#pragma once

#include "Classes/models/ModelDataBase.h"

template <class T>
class ModelList {
public:
    explicit ModelList(const char* key, const char* id = "id") : key_(key), id_(id) {}

    // The whole list anew from a source object, published once; a source without it changes nothing.
    void load(const ModelDataBase& owner, const Json::Value& source) {
        loadRows(owner, json::member(source, key_));
    }
    void loadRows(const ModelDataBase& owner, const Json::Value& rows) {
        if (!rows.isArray()) return;
        items_.clear();
        items_.reserve(rows.size());
        for (const Json::Value& row : rows) {
            if (row.isNull()) break; // it ends the list
            add(owner, row);
        }
        owner.post(key_, rows);
    }

    size_t size() const { return items_.size(); }
    bool empty() const { return items_.empty(); }
    auto begin() { return items_.begin(); }
    auto end() { return items_.end(); }
    auto begin() const { return items_.begin(); }
    auto end() const { return items_.end(); }
    void clear() { items_.clear(); }

    T* find(int id) {
        int T::*const number = T::numberOf(id_);
        for (T& item : items_) {
            if (number && item.*number == id) return &item;
        }
        return nullptr;
    }
    const T* find(int id) const { return const_cast<ModelList*>(this)->find(id); }
    bool has(int id) const { return find(id) != nullptr; }

    // For callers that want some element in any case: a kept empty one beyond the end, the first one for an
    // unknown id.
    T& at(size_t index) { return index < items_.size() ? items_[index] : nothing(); }
    const T& at(size_t index) const { return index < items_.size() ? items_[index] : nothing(); }
    T& get(int id) {
        T* const item = find(id);
        return item ? *item : at(0);
    }
    const T& get(int id) const { return const_cast<ModelList*>(this)->get(id); }

    // Changes are not published for the list, those of a known element are.
    T& add(const ModelDataBase& owner, const Json::Value& value) {
        T& item = items_.emplace_back();
        item.load(value);
        item.setKeyIn(owner, key_);
        return item;
    }
    // Loads the value into the element of that id, or into a new one at the end. True for a new one.
    bool upsert(const ModelDataBase& owner, const Json::Value& value, int id) {
        if (!value.isObject()) return false;
        T* const item = find(id);
        if (!item) return add(owner, value), true;
        item->setKeyIn(owner, key_); // the owner may have been without a path when it was loaded
        item->load(value);
        return false;
    }
    // The last element takes the place of the removed one.
    void remove(int id) {
        T* const item = find(id);
        if (!item) return;
        if (item != &items_.back()) *item = std::move(items_.back());
        items_.pop_back();
    }
    void removeInOrder(int id) {
        if (T* const item = find(id)) items_.erase(items_.begin() + (item - items_.data()));
    }

private:
    static T& nothing() {
        static T item;
        item = T();
        return item;
    }

    const char* key_;
    const char* id_;
    std::vector<T> items_;
};

// After the type and the name: the list's key, and the key of its elements' id where it is not "id".
#define LIST(Type, Name, ...)                                                                                \
private:                                                                                                     \
    ModelList<Type> Name##_{__VA_ARGS__};                                                                    \
                                                                                                             \
public:                                                                                                      \
    const ModelList<Type>& get##Name() const {                                                               \
        return Name##_;                                                                                      \
    }                                                                                                        \
    ModelList<Type>& get##Name() {                                                                           \
        return Name##_;                                                                                      \
    }                                                                                                        \
    Type& get##Name##Item(size_t index) {                                                                    \
        return Name##_.at(index);                                                                            \
    }                                                                                                        \
    void set##Name(const Json::Value& source) {                                                              \
        Name##_.load(*this, source);                                                                         \
    }                                                                                                        \
    inline static const bool field##Name = addField(&This::set##Name)
