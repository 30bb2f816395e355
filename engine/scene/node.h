// A node of the scene tree: a place, a turn, a scale, children in drawing order, and what can happen to it.
// Everything on the screen is one.
//
// Children are kept by z-order, then by order of adding; drawing and look-up by tag both follow that order.
// onEnter and onExit run each time the subtree joins or leaves the running scene; actions and timers stand
// still while it is off the stage, and end when it is removed with clean-up.
#pragma once

#include "engine/base/callback.h"
#include "engine/base/geometry.h"

#include <vector>

namespace engine {

class Action;
class Touch;

class Node : public Object {
public:
    static constexpr int kNoTag = -1;

    static Node* create() { return make<Node>(); }
    virtual bool init() { return true; }
    ~Node() override;

    // Place and look. Rotation in degrees, clockwise.
    Point getPosition() const { return position_; }
    virtual void setPosition(Point position);
    void setPosition(float x, float y) { setPosition(Point{x, y}); }
    float getScaleX() const { return scaleX_; }
    float getScaleY() const { return scaleY_; }
    float getScale() const { return scaleX_; }
    virtual void setScale(float x, float y);
    void setScale(float scale) { setScale(scale, scale); }
    void setScaleX(float x) { setScale(x, scaleY_); }
    float getRotation() const { return rotation_; }
    void setRotation(float degrees);
    float getTurn() const { return turn_; }
    void setTurn(float degrees);  // about the vertical axis: squeezed, and mirrored beyond 90 degrees
    void setAnchor(Point anchor); // in parts of the size: the pivot, and what stands at the position
    void setAnchor(float x, float y) { setAnchor(Point{x, y}); }
    void
    setAnchorPlaces(bool places); // false: the lower left corner stands at the position, as in a new layer
    bool getAnchorPlaces() const { return anchorPlaces_; }
    virtual Size getContentSize() const { return size_; }
    virtual void setContentSize(Size size);
    bool isVisible() const { return visible_; }
    virtual void setVisible(bool visible) { visible_ = visible; }
    bool isShown() const; // on the stage, and hidden nowhere up to the scene
    // By a list, which hides what is out of its sight: neither drawn nor touched, also when it is visible.
    void setScrolledAway(bool away) { scrolledAway_ = away; }
    bool isHidden() const { return !visible_ || scrolledAway_; }
    // Shows, and lets fingers through to, only what lies within its box.
    void setClipping(bool clips) { clips_ = clips; }
    bool isClipping() const { return clips_; }
    // For a window without a gap: what was drawn before it isn't drawn at all within its box.
    void setCovering(bool covers) { covers_ = covers; }

    // Colour and opacity of what the node itself draws. With cascading on, its opacity fades all below it
    // too.
    virtual uint8_t getOpacity() const { return opacity_; }
    virtual void setOpacity(uint8_t opacity) { opacity_ = opacity; }
    virtual Colour getColor() const { return colour_; }
    virtual void setColor(Colour colour) { colour_ = colour; }
    void setCascadeOpacity(bool cascade) { cascade_ = cascade; }

    // The tree. Adding a node that has a parent moves it; removing what is not there does nothing.
    void addChild(Node* child) { addChild(child, child ? child->z_ : 0); }
    void addChild(Node* child, int z) { addChild(child, z, child ? child->tag_ : kNoTag); }
    virtual void addChild(Node* child, int z, int tag);
    virtual void removeChild(Node* child, bool cleanup = true);
    void removeChildByTag(int tag, bool cleanup = true) { removeChild(getChildByTag(tag), cleanup); }
    virtual void removeAllChildren(bool cleanup = true);
    void removeFromParent(bool cleanup = true);
    Node* getChildByTag(int tag) const;
    template <class T>
    T* getChildByTag(int tag) const {
        return dynamic_cast<T*>(getChildByTag(tag));
    }
    const std::vector<Ref<Node>>& getChildren() const { return children_; }
    Node* getParent() const { return parent_; }
    bool isBehind(const Node* other) const; // drawn before it, or holds it
    virtual void setParent(Node* parent) { parent_ = parent; }
    int getTag() const { return tag_; }
    virtual void setTag(int tag) { tag_ = tag; }
    int getZOrder() const { return z_; }
    void setZOrder(int z);

    // From this node's space to the scene's and back, through the whole chain.
    Transform getTransform() const; // to the parent's space
    Transform getWorldTransform() const;
    Point toWorld(Point local) const { return getWorldTransform() * local; }
    Point toLocal(Point world) const { return getWorldTransform().inverse() * world; }
    Point toLocal(const Touch* touch) const;
    Point anchorInPoints() const;
    Rect getBoundingBox() const; // in the parent's space
    Rect getWorldBox() const;
    bool holds(const Touch* touch) const; // the touch lies in the content size

    // What can happen.
    bool isRunning() const { return running_; }
    virtual void onEnter();
    virtual void onExit();
    virtual void update(float) {}
    virtual void visit();  // draws the node and all below it; override to draw something around it
    virtual void draw() {} // the node's own picture

    // Touches, for nodes that are registered with touches(). ccTouchBegan says whether the node wants the
    // rest; it is only asked where a finger can reach the node.
    virtual bool ccTouchBegan(Touch*) { return false; }
    virtual void ccTouchMoved(Touch*) {}
    virtual void ccTouchEnded(Touch*) {}
    virtual void ccTouchCancelled(Touch*) {}
    using Touches = std::vector<Ref<Touch>>;
    virtual void ccTouchesBegan(const Touches&) {}
    virtual void ccTouchesMoved(const Touches&) {}
    virtual void ccTouchesEnded(const Touches&) {}
    virtual void ccTouchesCancelled(const Touches&) {}
    virtual bool isPressedFast() const { return false; } // tap after tap counts, whatever the answers are
    // The back key. Who doesn't answer it leaves it to the node around him.
    virtual bool keyBackClicked() { return false; }

    // Actions and timers of this node. They run while it is on the stage and never keep it alive.
    Action* runAction(Action* action);
    void stopAction(int tag);
    void stopAllActions();
    Action* getAction(int tag) const;
    void scheduleUpdate(); // update(dt) every frame
    void schedule(const Callback& callback,
                  float interval = 0); // again: replaces the interval and counts anew
    void scheduleOnce(const Callback& callback, float delay);
    void unschedule(const Callback& callback);
    void unscheduleAll();
    virtual void cleanup(); // ends the actions and timers of the whole subtree

protected:
    void changed() { transformDirty_ = true; }

private:
    void insert(const Ref<Node>& child);
    void activate();
    void cleanupSelf();

    Node* parent_ = nullptr;
    std::vector<Ref<Node>> children_;
    Point position_, anchor_;
    Size size_;
    float scaleX_ = 1, scaleY_ = 1, rotation_ = 0, turn_ = 0;
    int z_ = 0, tag_ = kNoTag;
    uint8_t opacity_ = 255;
    Colour colour_;
    bool visible_ = true, scrolledAway_ = false, clips_ = false, covers_ = false;
    bool running_ = false, anchorPlaces_ = true, cascade_ = false;
    bool active_ = false; // has, or had, actions or timers

    // Where the node was drawn last, kept until it or something above it moves.
    bool transformDirty_ = true;
    uint64_t drawnUnder_ = 0, drawnAs_ = 0;
    Transform drawn_;
};

} // namespace engine
