/*
 * Ends an object once it has neither owners nor guards, and keeps the releases that autorelease
 * puts off in one pool until releaseFrame.
 */
#include "engine/base/object.h"

#include <vector>

namespace engine {

namespace {
std::vector<Object*>& pool() {
    static std::vector<Object*> objects;
    return objects;
}
} // namespace

int Object::alive_ = 0;

Object::~Object() {
    --alive_;
    if (anchor_) {
        anchor_->object = nullptr;
        drop(anchor_);
    }
}

void Object::release() {
    // While guards are left, the last Guard deletes the object instead. dying_ prevents a second
    // delete when the destructor retains and releases it again.
    if (--owners_ > 0 || guards_ > 0 || dying_) return;
    dying_ = true;
    delete this;
}

void Object::autorelease() {
    pool().push_back(this);
}

void Object::releaseFrame() {
    // What the releases themselves put into the pool belongs to the next frame.
    std::vector<Object*> objects;
    objects.swap(pool());
    for (Object* object : objects) object->release();
    if (pool().empty()) {
        objects.clear();
        objects.swap(pool()); // keeps the memory
    }
}

Object::Anchor* Object::anchor() {
    // The first handle is the object's own, which its destructor drops.
    if (!anchor_) anchor_ = new Anchor{this, 1};
    return anchor_;
}

void Object::drop(Anchor* anchor) {
    if (anchor && --anchor->handles == 0) delete anchor;
}

Guard::Guard(Object* object) {
    if (!object || object->dying_) return;
    anchor_ = object->anchor();
    // Keeps the anchor, so that ~Guard can ask whether the object still exists.
    ++anchor_->handles;
    ++object->guards_;
}

Guard::~Guard() {
    if (!anchor_) return;
    if (Object* object = anchor_->object) {
        if (--object->guards_ == 0 && object->owners_ <= 0 && !object->dying_) {
            object->dying_ = true;
            delete object;
        }
    }
    Object::drop(anchor_);
}

} // namespace engine
