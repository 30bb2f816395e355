// The base of every data model: what the server says of the player, the elements of its lists, and the rows
// of the game's tables. A model publishes each field that a message brings, whether it is another value or
// not, under its key path (".playerInfo.gl"), where screens pay attention.
//
// A model reads like a table, one line a field, in the order in which they are loaded:
//
//     class ModelGeneral : public Model<ModelGeneral> {
//     public:
//         FIELD(Count, MaxNum, "gm");          // getMaxNum(), setMaxNum(source)
//         FIELD(Id, Favourite, "fv", -1);      // with a value to start with
//         VALUES(Id, RecruitedRawList, "rgl"); // and getRecruitedRawListItem(i)
//         LIST(ModelHero, ActiveList, "agl");  // models: see ModelList.h
//         PART(ModelHero, Leader, "ld");       // a model, its key path ".generalld"
//     };
//     class ModelHero : public Model<ModelHero> {
//     public:
//         ID(Rid, "rid"); // a field by which lists find him
//     };
//
// A field that a source lacks, or holds as null, stays as it was and is not published.
#pragma once

#include "Classes/runtime/net/msg_json.h"
#include "engine/base/json.h"
#include "rules/MessageNumber.h"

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

    // What a number from outside means, and with that how far it goes. Screens get plain numbers of which
    // they may add two, double one, or make a tag, whatever the server has sent. Longer sums and products
    // take 64 bits. The game's own tables hold what they say: plain int and double.
    using Count = json::Within<0, 1'000'000'000>;                // how many, how much, how dear
    using Balance = json::Within<-1'000'000'000, 1'000'000'000>; // the same where it can be below 0
    using Level = json::Within<0, 10'000>;      // may also be multiplied with what a level costs or brings
    using Id = json::Within<-1, 2'000'000'000>; // which one: a player, a row, a kind, a place; -1 for none
    using Rate = json::Within<0.0, 1e6>;        // a factor, a price with a fraction
    using Time = json::Within<-1'000'000'000'000, 1'000'000'000'000>; // seconds since 1970

    // And a text that other players write, where there is room for one line: a name, a declaration.
    using Line = json::Line;

    virtual void init() {} // the values to start with, before the registry knows the model
    virtual void load(const Json::Value&) {}
    virtual void processActionEvent(SFActionEvent*) {} // every message passes every model of the registry

    // When somebody first wants to know: asks the server, or reads a table. An answer may be lost, or tell
    // nothing: then it is called again, until the model is modified.
    virtual void fetch() {}
    void fetchQuietly(); // without the busy overlay

    // The key path. The registry's models have "." and their name, given once; all elements of a list share
    // one. Whoever has none, like a row of a table, publishes nothing.
    const std::string& keyAll() const { return path_; }
    void setKeySelf(std::string_view name);
    void setKeyIn(const ModelDataBase& owner, std::string_view list);

    bool isModify() const { return modified_; } // has held the server's data
    bool isNew() const { return !modified_; }
    void setModifty() { modified_ = true; }
    void setNew() { modified_ = false; }
    void learn(const Json::Value& all); // from the server, which sends no object when it can't tell

    void initWithFile(std::string_view file);                        // the values to start with
    void post(std::string_view key, const Json::Value& value) const; // tells who pays attention to the field

    // Fields by their key, for where data names them: one, and all.
    Json::Value getReference(std::string_view) const { return {}; }
    Json::Value getModelData() const { return {}; }

protected:
    // Out of line, as below: each field of each model that a file includes has a call of it.
    template <class T>
    [[gnu::noinline]] void setField(json::Read<T>& field, const char* key, const Json::Value& source) {
        const Json::Value& value = json::member(source, key);
        if (value.isNull()) return;
        field = json::as<T>(value);
        if (!path_.empty()) post(key, json::make(field));
    }
    void loadPart(const char* key, ModelDataBase& part, const Json::Value& source);

    // Asks the server, with the busy overlay until the reply is there.
    template <class... Arguments>
    static void request(RequestId id, const Arguments&... arguments) {
        send(make_protocol_msg::makePorotocolMsg(int(id), arguments...));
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

protected:
    using This = Self;
    using Setter = void (Self::*)(const Json::Value& source);

    void loadFields(const Json::Value& source) {
        Base::load(source);
        for (const Field& field : fields()) (static_cast<Self*>(this)->*field.set)(source);
    }

    template <auto Member>
    static bool addField(const char* key, Setter set) {
        return add(key, set, [](const Self& self) { return json::make(self.*Member); });
    }
    static bool addField(Setter set) { return add("", set, nullptr); } // of models

private:
    using Getter = Json::Value (*)(const Self& self);
    struct Field {
        const char* key;
        Setter set;
        Getter get;
    };
    [[gnu::noinline]] static bool add(const char* key, Setter set, Getter get) {
        fields().push_back({key, set, get});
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

// What a look-up gives that finds nothing: a row with nothing in it.
template <class T>
const T& emptyRow() {
    static const T row{};
    return row;
}

// Numbers are read by value, all else by reference.
template <class T>
using FieldValue =
    std::conditional_t<std::is_arithmetic_v<json::Read<T>>, json::Read<T>, const json::Read<T>&>;

#define FIELD(Type, Name, Key, ...)                                                                          \
private:                                                                                                     \
    json::Read<Type> Name##_{__VA_ARGS__};                                                                   \
                                                                                                             \
public:                                                                                                      \
    FieldValue<Type> get##Name() const {                                                                     \
        return Name##_;                                                                                      \
    }                                                                                                        \
    void set##Name(const Json::Value& source) {                                                              \
        setField<Type>(Name##_, Key, source);                                                                \
    }                                                                                                        \
    inline static const bool field##Name = addField<&This::Name##_>(Key, &This::set##Name)

#define ID(Name, Key, ...)                                                                                   \
    int identity() const {                                                                                   \
        return Name##_;                                                                                      \
    }                                                                                                        \
    void identify(int id) {                                                                                  \
        Name##_ = id;                                                                                        \
    }                                                                                                        \
    FIELD(Id, Name, Key __VA_OPT__(, ) __VA_ARGS__)

#define VALUES(Type, Name, Key)                                                                              \
    json::Read<Type> get##Name##Item(size_t index) const { /* beyond the end 0, or an empty text */          \
        return index < get##Name().size() ? get##Name()[index] : json::Read<Type>();                         \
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
