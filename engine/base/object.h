// The reference-counted base of everything that the engine hands around, with its two handles:
// Ref<T> owns an object, Weak<T> only remembers it and empties itself when the object goes.
//
// A new object counts one owner. Factories return auto-released objects: whoever wants to keep one puts it
// into a Ref (or into the node tree) before the frame ends. Main thread only.
#pragma once

#include <cstdint>
#include <type_traits>
#include <utility>

namespace engine {

class Object {
public:
    Object() { ++alive_; }
    Object(const Object&) : Object() {} // a copy is an object of its own: one owner, in no pool
    Object& operator=(const Object&) { return *this; }
    virtual ~Object();

    void retain() { ++owners_; }
    void release();
    void autorelease(); // gives up one ownership when the frame ends, never earlier

    int getOwners() const { return owners_; }

    static int countAlive() { return alive_; }
    static void releaseFrame(); // what was auto-released up to now; the director calls it

private:
    friend class Guard;
    template <class T>
    friend class Weak;

    // Outlives the object for as long as a weak handle or a guard needs to ask for it.
    struct Anchor {
        Object* object;
        int handles;
    };
    Anchor* anchor();
    static void drop(Anchor* anchor);

    Anchor* anchor_ = nullptr;
    int32_t owners_ = 1;
    int16_t guards_ = 0;
    bool dying_ = false;

    static int alive_;
};

// Keeps an object's memory valid while one of its functions runs, without counting as an owner.
class Guard {
public:
    explicit Guard(Object* object);
    ~Guard();
    Guard(const Guard&) = delete;
    Guard& operator=(const Guard&) = delete;

private:
    Object::Anchor* anchor_ = nullptr;
};

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object_(object) { hold(); }
    Ref(const Ref& other) : object_(other.object_) { hold(); }
    Ref(Ref&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : object_(other.get()) {
        hold();
    }
    ~Ref() { give(object_); }

    Ref& operator=(Ref other) noexcept {
        std::swap(object_, other.object_);
        return *this;
    }

    T* get() const { return object_; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }
    operator T*() const { return object_; }

private:
    void hold() {
        if (object_) object_->retain();
    }
    static void give(T* object) {
        if (object) object->release();
    }

    T* object_ = nullptr;
};

template <class T>
class Weak {
public:
    Weak() = default;
    Weak(std::nullptr_t) {}
    Weak(T* object) : object_(object), anchor_(object ? object->anchor() : nullptr) { hold(); }
    Weak(const Weak& other) : object_(other.object_), anchor_(other.anchor_) { hold(); }
    Weak(Weak&& other) noexcept
        : object_(std::exchange(other.object_, nullptr)), anchor_(std::exchange(other.anchor_, nullptr)) {}
    ~Weak() { Object::drop(anchor_); }

    Weak& operator=(Weak other) noexcept {
        std::swap(object_, other.object_);
        std::swap(anchor_, other.anchor_);
        return *this;
    }

    // Nothing once the last owner has let go, also while the object still finishes a call.
    T* get() const { return anchor_ && anchor_->object && anchor_->object->owners_ > 0 ? object_ : nullptr; }
    T* operator->() const { return get(); }
    operator T*() const { return get(); }

private:
    void hold() {
        if (anchor_) ++anchor_->handles;
    }

    T* object_ = nullptr;
    Object::Anchor* anchor_ = nullptr;
};

// Makes an object, runs its init and returns it auto-released; nothing when init says false.
template <class T, class... Args>
T* make(Args&&... args) {
    T* object = new T;
    const bool ready = object->init(std::forward<Args>(args)...);
    ready ? object->autorelease() : object->release();
    return ready ? object : nullptr;
}

} // namespace engine
