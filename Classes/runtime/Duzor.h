// The hub of model changes: each field that a message brings is posted under its key path (".playerInfo.gl")
// with its value, be it new or the same. Screens pay attention through their ViewNotify.
#pragma once

#include "Classes/runtime/Singleton.h"
#include "engine/base/callback.h"
#include "engine/base/json.h"
#include "engine/base/names.h"
#include "engine/base/walklist.h"

// One change, valid during the call.
class DuzorChange : public engine::Object {
public:
    explicit DuzorChange(const Json::Value& value) : value_(value) {}
    const Json::Value& getValue() const { return value_; }

private:
    const Json::Value& value_;
};

class Duzor : public Singleton<Duzor> {
public:
    // A holder's function is called once for each change, however often it was given.
    void attention(std::string_view name, const engine::Callback& callback, uint64_t holder = 0);
    void ignore(std::string_view name, const engine::Object* target, uint64_t holder = 0);
    void post(std::string_view name, const Json::Value& value);

private:
    struct Observer {
        uint64_t holder = 0;
        engine::Callback callback;

        explicit operator bool() const { return bool(callback); }
        bool isOf(const engine::Object* target, uint64_t other) const {
            return holder == other && callback.isOf(target);
        }
    };
    engine::NameMap<engine::WalkList<Observer>> observers_;
};
