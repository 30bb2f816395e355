// The one callback of the whole game: an object and one of its member functions.
//
//     Callback(this, &SettingView::close)
//     Callback(this, &SettingView::silence, volume)
//
// The function takes nothing, the sender (an object of the class it names), the time step of a timer, or the
// value that was given with it: an id, a kind, a row of a constant table.
// The target is not held: once it is gone, calling does nothing. During the call target and sender stay
// valid, whatever the function removes.
#pragma once

#include "engine/base/object.h"

#include <cstring>
#include <tuple>

namespace engine {

class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    template <class T, class C, class... Args>
    Callback(T* target, void (C::*method)(Args...)) : target_(target), self_(static_cast<C*>(target)) {
        static_assert(sizeof method <= sizeof method_);
        if (!method) return;
        std::memcpy(method_, &method, sizeof method);
        invoke_ = &invoke<C, Args...>;
    }
    template <class T, class C, class Value>
    Callback(T* target, void (C::*method)(Value), std::type_identity_t<Value> value)
        : target_(target), self_(static_cast<C*>(target)), invoke_(&invokeWith<C, Value>) {
        static_assert(std::is_scalar_v<Value> && sizeof method + sizeof value <= sizeof method_);
        static_assert(!std::is_convertible_v<Value, const Object*>, "it may be gone by the time of the call");
        std::memcpy(method_, &method, sizeof method);
        std::memcpy(method_ + sizeof method, &value, sizeof value);
    }

    void operator()(Object* sender = nullptr, float dt = 0) const {
        Object* target = getTarget();
        if (!target || !invoke_) return;
        const Guard targetStays(target), senderStays(sender);
        // The holder of this callback may go during the call, so nothing of it is read afterwards.
        invoke_(self_, method_, sender, dt);
    }

    explicit operator bool() const { return invoke_ && getTarget(); }
    Object* getTarget() const { return target_.get(); }
    bool isOf(const Object* target) const { return target && getTarget() == target; }

    bool operator==(const Callback& other) const {
        return self_ == other.self_ && invoke_ == other.invoke_ && getTarget() == other.getTarget() &&
               std::memcmp(method_, other.method_, sizeof method_) == 0;
    }

private:
    template <class C, class... Args>
    static void invoke(void* self, const char* bytes, Object* sender, float dt) {
        void (C::*method)(Args...);
        std::memcpy(&method, bytes, sizeof method);
        C* target = static_cast<C*>(self);
        if constexpr (sizeof...(Args) == 0) {
            (target->*method)();
        } else {
            static_assert(sizeof...(Args) == 1, "a callback takes nothing, its sender or a time step");
            (target->*method)(
                argument(static_cast<std::tuple_element_t<0, std::tuple<Args...>>*>(nullptr), sender, dt));
        }
    }
    template <class C, class Value>
    static void invokeWith(void* self, const char* bytes, Object*, float) {
        void (C::*method)(Value);
        Value value;
        std::memcpy(&method, bytes, sizeof method);
        std::memcpy(&value, bytes + sizeof method, sizeof value);
        (static_cast<C*>(self)->*method)(value);
    }
    static float argument(float*, Object*, float dt) { return dt; }
    static Object* argument(Object**, Object* sender, float) { return sender; }
    template <class S>
    static S* argument(S**, Object* sender, float) {
        return dynamic_cast<S*>(sender); // nothing when somebody else calls
    }

    Weak<Object> target_;
    void* self_ = nullptr;
    void (*invoke_)(void*, const char*, Object*, float) = nullptr;
    alignas(void*) char method_[2 * sizeof(void*) + sizeof(int64_t)] = {}; // and the value
};

} // namespace engine
