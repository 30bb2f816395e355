// Fingers, and who gets them.
//
// A node registers for single fingers with a priority (lower numbers are asked first; among equals the one
// that registered last) and says whether it swallows: a finger that it claims is then hidden from all later
// nodes. Nodes that want all fingers together come after all of those and never see a swallowed one.
#pragma once

#include "engine/base/geometry.h"
#include "engine/scene/node.h"

#include <memory>

namespace engine {

enum class TouchPhase { Began, Moved, Ended, Cancelled };

// One press of one finger, from down to up. Its id is never used again.
class Touch : public Object {
public:
    bool init(uint64_t id, int finger, Point location) {
        id_ = id;
        finger_ = finger;
        start_ = before_ = now_ = location;
        return true;
    }

    uint64_t getId() const { return id_; }
    int getFinger() const { return finger_; }
    // In the scene's space (y up).
    Point getLocation() const { return now_; }
    Point getPreviousLocation() const { return before_; }
    Point getStartLocation() const { return start_; }
    // In the view (y down).
    Point getLocationInView() const;
    Point getPreviousLocationInView() const;
    Point getStartLocationInView() const;

private:
    friend class TouchDispatcher;
    uint64_t id_ = 0;
    int finger_ = 0;
    Point start_, before_, now_;
};

class TouchDispatcher {
public:
    // For single fingers; registering again replaces the registration.
    void add(Node* node, int priority, bool swallows);
    // For all fingers together.
    void addForAll(Node* node, int priority);
    void remove(const Node* node);
    void removeAll();

    bool has(const Node* node) const;
    void setPriority(const Node* node, int priority); // at once; the order among equals stays
    bool getSwallows(const Node* node) const;
    void setSwallows(const Node* node, bool swallows); // read again after each phase
    uint64_t getOrder(const Node* node) const;         // grows with every registration, 0 = not registered

    // For nodes that share their touches with those below them, from inside a touch function.
    void claim(const Node* node, const Touch* touch);
    void sendAgain(Touch* touch, TouchPhase phase); // Began or Cancelled, to every single-finger node

    // The door for fingers: a press, a move or a release at a point of the scene. Sent out by deliver().
    void put(int finger, TouchPhase phase, Point location);
    void deliver();
    void cancelAll();

    TouchDispatcher();
    ~TouchDispatcher();

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

} // namespace engine
