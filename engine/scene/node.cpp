/*
 * Keeps the scene tree, carries entering and leaving the stage down it, and draws it. Callbacks
 * may alter the tree in the middle of a change, so the entering and leaving walks use copies of
 * the child list and look at the parent again. Drawing passes transform, opacity and clip through
 * the shared canvas, which visit restores on its way out. Actions and timers live in outside
 * managers and are addressed by node; active_ tells whether there may be any to pause, resume or
 * stop.
 */
#include "engine/scene/node.h"

#include "engine/actions/action.h"
#include "engine/draw/canvas.h"
#include "engine/input/touches.h"
#include "engine/scene/scheduler.h"
#include "engine/system/log.h"

#include <numbers>

namespace engine {

namespace {
float radians(float degrees) {
    return degrees * std::numbers::pi_v<float> / 180;
}
} // namespace

Node::~Node() {
    // A child that something else still holds lives on, and must not point to a dead parent.
    for (const Ref<Node>& child : children_) child->setParent(nullptr);
    if (active_) cleanupSelf();
}

void Node::setPosition(Point position) {
    if (position == position_) return;
    position_ = position;
    changed();
}

void Node::setScale(float x, float y) {
    if (x == scaleX_ && y == scaleY_) return;
    scaleX_ = x;
    scaleY_ = y;
    changed();
}

void Node::setRotation(float degrees) {
    if (degrees == rotation_) return;
    rotation_ = degrees;
    changed();
}

void Node::setTurn(float degrees) {
    turn_ = degrees;
    changed();
}

void Node::setAnchor(Point anchor) {
    if (anchor == anchor_) return;
    anchor_ = anchor;
    changed();
}

void Node::setAnchorPlaces(bool places) {
    anchorPlaces_ = places;
    changed();
}

void Node::setContentSize(Size size) {
    if (size == size_) return;
    size_ = size;
    changed();
}

bool Node::isShown() const {
    if (!running_) return false;
    for (const Node* node = this; node; node = node->parent_) {
        if (node->isHidden()) return false;
    }
    return true;
}

bool Node::isBehind(const Node* other) const {
    const auto depthOf = [](const Node* node) {
        int depth = 0;
        while ((node = node->parent_)) ++depth;
        return depth;
    };
    const int depth = depthOf(this), otherDepth = depthOf(other);
    const Node *a = this, *b = other;
    // Lifts the deeper node to the level of the other: at depths 2 and 4, b climbs two steps.
    for (int i = otherDepth; i < depth; ++i) a = a->parent_;
    for (int i = depth; i < otherDepth; ++i) b = b->parent_;
    // One chain ran into the other, so one node holds the other and the holder is behind; for the
    // same node this is false.
    if (a == b) return depth < otherDepth;
    while (a->parent_ != b->parent_) {
        a = a->parent_;
        b = b->parent_;
    }
    // Roots of separate trees have no drawing order between them.
    if (!a->parent_) return false;
    if (a->z_ != b->z_) return a->z_ < b->z_;
    for (const Ref<Node>& child : a->parent_->children_) {
        if (child == a || child == b) return child == a;
    }
    return false;
}

// --- the tree

void Node::addChild(Node* child, int z, int tag) {
    if (!ENGINE_EXPECT(child && child != this, "a node to add")) return;
    const Ref<Node> kept(child); // its old parent may have been the only owner
    // Without clean-up, so that actions and timers survive the move.
    if (Node* old = child->parent_) old->removeChild(child, false);
    child->z_ = z;
    child->setTag(tag);
    insert(child);
    child->setParent(this);
    child->changed();
    if (running_) child->onEnter();
}

void Node::insert(const Ref<Node>& child) {
    // Past all equals: a new child with z 0 among 0, 0, 1 goes to index 2, which keeps the order
    // of adding.
    const auto place = std::upper_bound(children_.begin(), children_.end(), child->z_,
                                        [](int z, const Ref<Node>& other) { return z < other->z_; });
    children_.insert(place, child);
}

void Node::removeChild(Node* child, bool cleanup) {
    if (!child || child->parent_ != this) return;
    const Ref<Node> kept(child);
    if (child->running_) child->onExit();
    if (cleanup) child->cleanup();
    // Looked up only now, as onExit and cleanup may have changed the list.
    const auto place = std::find(children_.begin(), children_.end(), kept);
    if (place == children_.end()) return; // its own leave callback took it out
    children_.erase(place);
    if (child->parent_ == this) child->setParent(nullptr);
}

void Node::removeAllChildren(bool cleanup) {
    std::vector<Ref<Node>> leaving;
    // The list is emptied first, so children that a leave callback adds here are kept.
    leaving.swap(children_);
    for (const Ref<Node>& child : leaving) {
        if (child->parent_ != this) continue; // moved by the leave callback of another one
        if (child->running_) child->onExit();
        if (cleanup) child->cleanup();
        // If its onExit moved it to another node, that new parent stays.
        if (child->parent_ == this) child->setParent(nullptr);
    }
}

void Node::removeFromParent(bool cleanup) {
    if (parent_) parent_->removeChild(this, cleanup);
}

Node* Node::getChildByTag(int tag) const {
    for (const Ref<Node>& child : children_) {
        if (child->getTag() == tag) return child;
    }
    return nullptr;
}

void Node::setZOrder(int z) {
    if (z == z_) return;
    z_ = z;
    if (!parent_) return;
    std::vector<Ref<Node>>& siblings = parent_->children_;
    const Ref<Node> kept(this);
    // Out before insert: its binary search needs the rest in order, and puts the node last among
    // its new equals.
    siblings.erase(std::find(siblings.begin(), siblings.end(), kept));
    parent_->insert(kept);
}

// --- spaces

Transform Node::getTransform() const {
    Transform t;
    float sx = scaleX_;
    // The cosine squeezes the width: 60 degrees halves it, 120 gives -0.5, which is the mirrored
    // side.
    if (turn_ != 0) sx *= std::cos(radians(turn_));
    if (rotation_ == 0) {
        t.a = sx;
        t.d = scaleY_;
    } else {
        const float sine = std::sin(radians(rotation_)), cosine = std::cos(radians(rotation_));
        // With y upwards this turns clockwise: at 90 degrees (1, 0) goes to (0, -1).
        t = {cosine * sx, -sine * sx, sine * scaleY_, cosine * scaleY_, 0, 0};
    }
    const Point pivot = anchorInPoints();
    // Moves the scaled pivot onto the position: pivot x 20, scale 2 and position x 100 give tx 60,
    // and 60 + 2 * 20 is 100 again.
    t.tx = position_.x - t.a * pivot.x - t.c * pivot.y;
    t.ty = position_.y - t.b * pivot.x - t.d * pivot.y;
    // Adding the pivot back makes the position that of the unscaled corner: in that example tx is
    // 80, and at scale 1 it is 100.
    if (!anchorPlaces_) {
        t.tx += pivot.x;
        t.ty += pivot.y;
    }
    return t;
}

Transform Node::getWorldTransform() const {
    Transform t = getTransform();
    for (const Node* node = parent_; node; node = node->parent_) t = node->getTransform() * t;
    return t;
}

Point Node::anchorInPoints() const {
    return {anchor_.x * size_.width, anchor_.y * size_.height};
}

Point Node::toLocal(const Touch* touch) const {
    return toLocal(touch->getLocation());
}

Rect Node::getBoundingBox() const {
    return getTransform().boundsOf({{}, size_});
}

Rect Node::getWorldBox() const {
    return getWorldTransform().boundsOf({{}, size_});
}

bool Node::holds(const Touch* touch) const {
    const Transform world = getWorldTransform();
    // A zero determinant, as with a scale of 0, has no inverse; such a node holds no touch.
    const bool isFlat = world.a * world.d == world.b * world.c;
    return !isFlat && Rect({}, size_).contains(world.inverse() * touch->getLocation());
}

// --- the stage

void Node::onEnter() {
    // Set first, so that a child added by a callback enters through addChild; the loop skips those
    // that already run.
    running_ = true;
    if (active_) {
        actions().resume(this);
        scheduler().resume(this);
    }
    const std::vector<Ref<Node>> children = children_;
    for (const Ref<Node>& child : children) {
        if (child->parent_ == this && !child->running_) child->onEnter();
    }
}

void Node::onExit() {
    running_ = false;
    if (active_) {
        actions().pause(this);
        scheduler().pause(this);
    }
    const std::vector<Ref<Node>> children = children_;
    for (const Ref<Node>& child : children) {
        if (child->parent_ == this && child->running_) child->onExit();
    }
}

void Node::cleanup() {
    cleanupSelf();
    const std::vector<Ref<Node>> children = children_;
    for (const Ref<Node>& child : children) child->cleanup();
}

void Node::cleanupSelf() {
    active_ = false;
    actions().stopAll(this);
    scheduler().stopAll(this);
}

void Node::visit() {
    if (isHidden()) return;
    Canvas& canvas = engine::canvas();
    const Transform outer = canvas.transform_;
    const uint64_t outerSpace = canvas.space_;
    const float outerOpacity = canvas.opacity_;
    // A redone transform gets a new space number, so the children see that drawnUnder_ no longer
    // matches and redo theirs; changed() need not walk the subtree.
    if (transformDirty_ || drawnUnder_ != outerSpace) {
        drawn_ = outer * getTransform();
        drawnUnder_ = outerSpace;
        drawnAs_ = canvas.newSpace();
        transformDirty_ = false;
    }
    canvas.transform_ = drawn_;
    canvas.space_ = drawnAs_;
    // Factors multiply downwards: two cascading nodes at 128 leave about a quarter.
    if (cascade_) canvas.opacity_ *= float(getOpacity()) / 255;
    // Kept in a local, so that push and pop pair up even if drawing switches clipping.
    const bool clips = clips_;
    if (clips) canvas.pushClip(drawn_.boundsOf({{}, size_}));
    if (covers_) canvas.cover({{}, size_});

    size_t i = 0;
    for (; i < children_.size() && children_[i]->z_ < 0; ++i) children_[i]->visit();
    draw();
    for (; i < children_.size(); ++i) children_[i]->visit();

    if (clips) canvas.popClip();
    canvas.transform_ = outer;
    canvas.space_ = outerSpace;
    canvas.opacity_ = outerOpacity;
}

// --- actions and timers

Action* Node::runAction(Action* action) {
    if (!ENGINE_EXPECT(action, "an action to run")) return nullptr;
    Action* const running = actions().run(this, action);
    // After run, because off the stage this pauses what is registered, the new action included.
    activate();
    return running;
}

void Node::stopAction(int tag) {
    if (active_) actions().stop(this, tag);
}

void Node::stopAllActions() {
    if (active_) actions().stopAll(this);
}

Action* Node::getAction(int tag) const {
    return active_ ? actions().get(this, tag) : nullptr;
}

void Node::scheduleUpdate() {
    scheduler().everyFrame({this, &Node::update});
    activate();
}

void Node::schedule(const Callback& callback, float interval) {
    ENGINE_EXPECT(callback.isOf(this), "a timer of its own, which ends with it");
    scheduler().every(interval, callback);
    activate();
}

void Node::scheduleOnce(const Callback& callback, float delay) {
    ENGINE_EXPECT(callback.isOf(this), "a timer of its own, which ends with it");
    scheduler().once(delay, callback);
    activate();
}

void Node::activate() {
    active_ = true;
    if (running_) return; // else the time counts from the moment the node is shown
    actions().pause(this);
    scheduler().pause(this);
}

void Node::unschedule(const Callback& callback) {
    if (active_) scheduler().stop(callback);
}

void Node::unscheduleAll() {
    if (active_) scheduler().stopAll(this);
}

} // namespace engine
