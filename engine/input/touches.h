// Fingers, and which nodes hear of them.
//
// A node registers for single fingers with a priority (lower numbers are asked first; among equals the one
// that registered last) and says whether it swallows: a finger that it claims is then hidden from all later
// nodes. Nodes that want all fingers together come after all of those and never see a swallowed one.
// Each layer is such a node that takes touches and registers for nothing else; the game's maps take single
// fingers, as all other screens do.
//
// No node tests whether a finger can reach it, the dispatcher does: the node is shown, the finger lies within
// all that clips it, and no window lies over it. Priorities alone don't tell: lists are asked before the
// windows over them, and so are nodes that were made behind an open one. A node that the finger can't reach
// any more when it is lifted hears a cancel instead.
//
// A player who taps twice means what he saw the first time. So a node that has just come under his finger, by
// an answer or by the tap itself, doesn't hear of taps at the same place before he can have seen it (isSeen).
// A tap elsewhere counts at once, and so does a finger that drags. When a button stays where it is and yet
// acts on something else from now on, its screen says so (surprise): no finger on its way there counts then.
#pragma once

#include "engine/base/geometry.h"
#include "engine/scene/node.h"

#include <memory>

namespace engine {

enum class TouchPhase { Began, Moved, Ended, Cancelled };

// One press of one finger, from down to up. Its id is never used again.
class Touch : public Object {
public:
    bool init(uint64_t id, Point location, double time) {
        id_ = id;
        startTime_ = time;
        start_ = before_ = now_ = location;
        return true;
    }

    uint64_t getId() const { return id_; }
    // In the scene's space (y up).
    Point getLocation() const { return now_; }
    Point getPreviousLocation() const { return before_; }
    Point getStartLocation() const { return start_; }
    // When it went down, by the dispatcher's time: it may have waited since then.
    double getStartTime() const { return startTime_; }
    bool isDragged() const { return isDragged_; } // it has left where it began: no tap, even if it comes back

private:
    friend class TouchDispatcher;
    uint64_t id_ = 0;
    Point start_, before_, now_;
    double startTime_ = 0;
    bool isDragged_ = false;
};

inline constexpr float kTapReach = 10; // a finger that stays within it taps, one that leaves it drags

class TouchDispatcher {
public:
    // For single fingers; registering again replaces the registration.
    void add(Node* node, int priority, bool swallows);
    // A list is asked by so much ahead of its priority, which is the latest for all that stands in it.
    void addList(Node* node, int priority, int ahead, bool swallows);
    // A window keeps fingers from all that was drawn before it, and is itself asked after all that stands in
    // it: its priority is the latest for them too.
    void addWindow(Node* node, int priority);
    // A curtain takes all fingers, also from what lies over it.
    void addCurtain(Node* node, int priority);
    // A listener hears of fingers wherever they are, and takes none away.
    void addListener(Node* node, int priority);
    // For all fingers together.
    void addForAll(Node* node, int priority);
    void remove(const Node* node);
    void removeAll();

    bool has(const Node* node) const;
    void setPriority(const Node* node, int priority);  // at once; the order among equals stays
    int getPriority(const Node* node) const;           // at which it is asked, 0 = not registered
    void setSwallows(const Node* node, bool swallows); // read again after each phase
    bool isTouched() const;                            // by any finger

    // For nodes that share their touches with the nodes in them, from inside a touch function.
    void sendAgain(Touch* touch, TouchPhase phase);   // Began or Cancelled, to every single-finger node
    void takeBack(Touch* touch, const Node* content); // it drags or holds that: no tap on anything in there

    // The door for fingers: a press, a move or a release at a point of the scene. Sent out by deliver(), with
    // the seconds since the last one.
    void put(int finger, TouchPhase phase, Point location);
    void deliver(float dt = 0);
    void cancelAll();
    double getTime() const; // seconds, at the latest delivery

    bool isSeen(Point place) const; // a tap there counts
    void surprise();                // what is under the fingers means something else from now on
    void surprise(double hasty);    // and who taps on for so many seconds hasn't looked
    void surprise(Node* part);      // this one does, and all that stands in it
    void surprise(Node* part, double hasty);
    bool isTapping() const; // a finger is down, and may be about to tap
    Node* getUppermostWindow() const;
    bool isCurtainDown() const;

    TouchDispatcher();
    ~TouchDispatcher();

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

TouchDispatcher& touches();

} // namespace engine
