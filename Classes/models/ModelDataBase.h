// The base of every data model: what the server says of the player, the elements of its lists, and the rows
// of the game's tables. A model publishes each field that changes under its key path (".playerInfo.gl"),
// where screens pay attention.
//
// A model reads like a table, one line a field, in the order in which they are loaded:
//
//     class ModelGeneral : public Model<ModelGeneral> {
//     public:
//         FIELD(int, MaxNum, "gm");                  // getMaxNum(), setMaxNum(source)
//         FIELD(int, Favourite, "fv", -1);           // with a value to start with
//         VALUES(int, RecruitedRawList, "rgl");      // and getRecruitedRawListItem(i)
//         LIST(ModelHero, ActiveList, "agl", "rid"); // models, found by an id: see ModelList.h
//         PART(ModelHero, Leader, "ld");             // a model, its key path ".generalld"
//     };
//
// A field that a source lacks, or holds as null, stays as it was and is not published.
#pragma once

#include "Classes/runtime/net/msg_json.h"
#include "engine/base/json.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

class SFActionEvent;

// The result of a formula: cut toward zero, and within the range whatever numbers the server sent.
inline int toInt(double number) {
    return int(std::clamp(number, -2147483648.0, 2147483647.0));
}

class ModelDataBase {
public:
    ModelDataBase() = default;
    ModelDataBase(const ModelDataBase&) = default;
    ModelDataBase(ModelDataBase&&) = default;
    ModelDataBase& operator=(const ModelDataBase&) = default;
    ModelDataBase& operator=(ModelDataBase&&) = default;
    virtual ~ModelDataBase() = default;

    virtual bool init() { return true; } // once, before the registry knows the model
    virtual void load(const Json::Value&) {}
    virtual void processActionEvent(SFActionEvent*) {} // every message passes every model of the registry

    // The key path. The registry's models have "." and their name, given once; all elements of a list share
    // one. Whoever has none, like a row of a table, publishes nothing.
    const std::string& keyAll() const { return path_; }
    void setKeySelf(std::string_view name);
    void setKeyIn(const ModelDataBase& owner, std::string_view list);

    bool isModify() const { return modified_; } // has held the server's data
    bool isNew() const { return !modified_; }
    void setModifty() { modified_ = true; }
    void setNew() { modified_ = false; }

    void initWithFile(std::string_view file);                        // the values to start with
    void post(std::string_view key, const Json::Value& value) const; // tells who pays attention to the field

    // Fields by their key, for where data names them: one, all, and the place of a whole number.
    Json::Value getReference(std::string_view) const { return {}; }
    Json::Value getModelData() const { return {}; }
    static int ModelDataBase::*numberOf(std::string_view) { return nullptr; }

protected:
    // Out of line, as below: each field of each model that a file includes has a call of it.
    template <class T>
    [[gnu::noinline]] void setField(T& field, const char* key, const Json::Value& source) {
        const Json::Value& value = json::member(source, key);
        if (value.isNull()) return;
        field = json::as<T>(value);
        post(key, value);
    }
    void loadPart(const char* key, ModelDataBase& part, const Json::Value& source);

    // Asks the server, with the busy overlay until the reply is there.
    template <class... Arguments>
    static void request(int id, const Arguments&... arguments) {
        send(make_protocol_msg::makePorotocolMsg(id, arguments...));
    }

private:
    static void send(na::msg::msg_json message);

    std::string path_;
    bool modified_ = false;
};

// Gives a class its table of fields, after those of the model that it extends, if any.
template <class Self, class Base = ModelDataBase>
class Model : public Base {
public:
    void load(const Json::Value& source) override { loadFields(source); }

    Json::Value getReference(std::string_view key) const {
        const Field* field = find(key);
        return field ? field->get(self()) : Base::getReference(key);
    }
    Json::Value getModelData() const {
        Json::Value data = Base::getModelData();
        for (const Field& field : fields()) {
            if (field.get) data[field.key] = field.get(self());
        }
        return data;
    }
    static int Self::*numberOf(std::string_view key) {
        const Field* field = find(key);
        return field ? field->number : Base::numberOf(key);
    }

protected:
    using This = Self;
    using Setter = void (Self::*)(const Json::Value& source);

    void loadFields(const Json::Value& source) {
        Base::load(source);
        for (const Field& field : fields()) (static_cast<Self*>(this)->*field.set)(source);
    }

    template <auto Member>
    static bool addField(const char* key, Setter set) {
        int Self::*number = nullptr;
        if constexpr (std::is_same_v<decltype(Member), int Self::*>) number = Member;
        return add(
            key, set, [](const Self& self) { return json::make(self.*Member); }, number);
    }
    static bool addField(Setter set) { return add("", set, nullptr, nullptr); } // of models

private:
    using Getter = Json::Value (*)(const Self& self);
    struct Field {
        const char* key;
        Setter set;
        Getter get;
        int Self::*number;
    };
    [[gnu::noinline]] static bool add(const char* key, Setter set, Getter get, int Self::*number) {
        fields().push_back({key, set, get, number});
        return true;
    }
    static std::vector<Field>& fields() {
        static std::vector<Field> fields;
        return fields;
    }
    static const Field* find(std::string_view key) {
        for (const Field& field : fields()) {
            if (field.get && field.key == key) return &field;
        }
        return nullptr;
    }
    const Self& self() const { return static_cast<const Self&>(*this); }
};

template <class Self>
using Row = Model<Self>; // a row of a table

// Numbers are read by value, all else by reference.
template <class T>
using FieldValue = std::conditional_t<std::is_arithmetic_v<T>, T, const T&>;

#define FIELD(Type, Name, Key, ...)                                                                          \
private:                                                                                                     \
    Type Name##_{__VA_ARGS__};                                                                               \
                                                                                                             \
public:                                                                                                      \
    FieldValue<Type> get##Name() const {                                                                     \
        return Name##_;                                                                                      \
    }                                                                                                        \
    void set##Name(const Json::Value& source) {                                                              \
        setField(Name##_, Key, source);                                                                      \
    }                                                                                                        \
    inline static const bool field##Name = addField<&This::Name##_>(Key, &This::set##Name)

#define VALUES(Type, Name, Key)                                                                              \
    Type get##Name##Item(size_t index) const { /* beyond the end 0, or an empty text */                      \
        return index < get##Name().size() ? get##Name()[index] : Type();                                     \
    }                                                                                                        \
    FIELD(std::vector<Type>, Name, Key)

#define PART(Type, Name, Key)                                                                                \
private:                                                                                                     \
    Type Name##_;                                                                                            \
                                                                                                             \
public:                                                                                                      \
    const Type& get##Name() const {                                                                          \
        return Name##_;                                                                                      \
    }                                                                                                        \
    void set##Name(const Json::Value& source) {                                                              \
        loadPart(Key, Name##_, source);                                                                      \
    }                                                                                                        \
    inline static const bool field##Name = addField(&This::set##Name)
