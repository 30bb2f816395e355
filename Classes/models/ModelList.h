// A list of models inside a model: the heroes, the owned items, the members of a legion. Its elements live in
// it by value, share one key path (".general" + "agl") and are found by their ID.
//
//     LIST(ModelHero, ActiveList, "agl");
//     getActiveList().upsert(*this, value, rid);
//
// attention() hears only of a list that comes anew, not that it has grown. Who shows one observes all news of
// its model:
//
//     notify_.addObserver(ModelGeneral::kNews, this, &InheritView::updateModel);
//
// A reference to an element ends with the next change of the list: whoever wants the same one later keeps its
// id.
#pragma once

#include "Classes/models/ModelDataBase.h"

template <class T>
class ModelList {
public:
    explicit ModelList(const char* key) : key_(key) {}

    // The whole list anew from a source object, published once; a source without it changes nothing.
    void load(const ModelDataBase& owner, const Json::Value& source) {
        loadRows(owner, json::member(source, key_));
    }
    void loadRows(const ModelDataBase& owner, const Json::Value& rows) {
        const bool isEmptyObject = rows.isObject() && rows.empty(); // as some languages write an empty list
        if (!rows.isArray() && !isEmptyObject) return;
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
        const auto found = std::ranges::find(items_, id, &T::identity);
        return found == items_.end() ? nullptr : &*found;
    }
    const T* find(int id) const { return const_cast<ModelList*>(this)->find(id); }
    bool has(int id) const { return find(id) != nullptr; }
    static int idOf(const Json::Value& row) {
        T item;
        item.load(row);
        return item.identity();
    }

    // For callers that only read: an empty element beyond the end and for an unknown id.
    const T& at(size_t index) const { return index < items_.size() ? items_[index] : emptyRow<T>(); }
    const T& get(int id) const {
        const T* const item = find(id);
        return item ? *item : emptyRow<T>();
    }

    // Changes are not published for the list, those of a known element are.
    void add(const ModelDataBase& owner, const Json::Value& value, T item = {}) {
        item.load(value);
        item.setKeyIn(owner, key_);
        items_.push_back(std::move(item));
    }
    // Loads the value into the element of that id, or into a new one at the end. True for a new one.
    bool upsert(const ModelDataBase& owner, const Json::Value& value, int id) {
        if (!value.isObject()) return false;
        if (T* const known = find(id)) {
            known->setKeyIn(owner, key_); // the owner may have been without a path when it was loaded
            known->load(value);
            return false;
        }
        T item;
        item.identify(id); // the value may leave it out
        add(owner, value, std::move(item));
        return true;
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
    const char* key_;
    std::vector<T> items_;
};

#define LIST(Type, Name, Key)                                                                                \
private:                                                                                                     \
    ModelList<Type> Name##_{Key};                                                                            \
                                                                                                             \
public:                                                                                                      \
    const ModelList<Type>& get##Name() const {                                                               \
        return Name##_;                                                                                      \
    }                                                                                                        \
    ModelList<Type>& get##Name() {                                                                           \
        return Name##_;                                                                                      \
    }                                                                                                        \
    const Type& get##Name##Item(size_t index) const {                                                        \
        return Name##_.at(index);                                                                            \
    }                                                                                                        \
    void set##Name(const Json::Value& source) {                                                              \
        Name##_.load(*this, source);                                                                         \
    }                                                                                                        \
    inline static const bool field##Name = addField(&This::set##Name)
