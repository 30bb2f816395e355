// The base of every data model: what the server says of the player, the elements of its lists, and the rows of the
// game's tables. A model keeps its fields as JSON under their short keys, knows its place in the tree of models and
// publishes each field it changes under its key path (".playerInfo.gl"), where screens pay attention.
//
// A model reads like a table, one line a field:
//
//     class ModelConscription : public Model<ModelConscription> {
//     public:
//         FIELD(int, SoldierNum, "sn"); // getSoldierNum(), setSoldierNum(source), and its place in load()
//         FIELD(bool, CdLock, "cl");
//     };
//
// A field that a source lacks, or holds as null, stays as it was and is not published.
#pragma once

#include "Classes/runtime/Json.h"

#include <string>
#include <string_view>
#include <vector>

class SFActionEvent;

class ModelDataBase {
public:
    virtual ~ModelDataBase() = default;
    virtual bool init() { return true; } // once, when the registry has made it
    virtual void load(const Json::Value&) {}
    virtual bool processActionEvent(SFActionEvent*) { return false; }

    // The place in the tree: the parent's path, then the own key, which is given only once.
    std::string keyAll() const;
    const std::string& keySelf() const { return key_; }
    void setKeySelf(std::string_view key);
    void setParent(ModelDataBase* parent) { parent_ = parent; }

    const Json::Value& getModelData() const { return data_; }
    const Json::Value& getReference(std::string_view key) const { return json::member(data_, key); }
    bool isModify() const { return modified_; } // has held the server's data
    bool isNew() const { return !modified_; }
    void setModifty() { modified_ = true; }
    void setNew() { modified_ = false; }
    void reset() { data_ = Json::Value(); }

    void initWithFile(std::string_view file); // the values to start with
    void post(std::string_view key, const Json::Value& value) const; // tells who pays attention to the field
    bool fits(const Json::Value& match) const; // holds every member of the match

protected:
    void setField(const char* key, const Json::Value& source, bool publishes); // from a source object
    void setValue(const char* key, const Json::Value& value, bool publishes);

private:
    Json::Value data_;
    ModelDataBase* parent_ = nullptr;
    std::string key_;
    bool modified_ = false;
};

// Gives a class its list of fields, in the order in which they are written down.
template <class Self, bool kPublishesFields>
class ModelWithFields : public ModelDataBase {
public:
    void load(const Json::Value& source) override { loadFields(source); }

protected:
    static constexpr bool kPublishes = kPublishesFields;

    void loadFields(const Json::Value& source) {
        for (const char* key : fields()) setField(key, source, kPublishes);
    }
    static bool addField(const char* key) {
        fields().push_back(key);
        return true;
    }

private:
    static std::vector<const char*>& fields() {
        static std::vector<const char*> keys;
        return keys;
    }
};

template <class Self>
using Model = ModelWithFields<Self, true>; // what the server tells: changes are published
template <class Self>
using Row = ModelWithFields<Self, false>; // a row of a table: never published

#define FIELD(Type, Name, Key)                                                                               \
    decltype(auto) get##Name() const { return json::as<Type>(getReference(Key)); }                           \
    void set##Name(const Json::Value& source) { setField(Key, source, kPublishes); }                         \
    inline static const bool field##Name = addField(Key)
