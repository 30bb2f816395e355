// Who may take a touch, beyond the box it falls into: what forms hand down to the touchable things inside
// them, and what keeps a finger away from things that are scrolled out of sight or lie behind an open form.
#pragma once

#include "engine/input/touches.h"

// Menus, sliders, lists and all else that takes the touch priority of the form it stands in.
class SFTouchProtocol {
public:
    // In the scene; most only keep it.
    const engine::Rect& getTouchArea() const { return touchArea_; }
    void setTouchArea(const engine::Rect& area) { touchArea_ = area; }

    virtual int getTouchPriority() = 0;
    virtual void setTouchPriority(int priority) = 0;

protected:
    ~SFTouchProtocol() = default;

private:
    engine::Rect touchArea_;
};

// The priority of the form around the node; the highest number there is outside of one.
int formPriority(engine::Node* node);

// A layer or control that keeps to it: class SFSlider : public WithTouchProtocol<SFControl>
template <class Base>
class WithTouchProtocol : public Base, public SFTouchProtocol {
public:
    using Base::Base;
    int getTouchPriority() override { return Base::getTouchPriority(); }
    void setTouchPriority(int priority) override { Base::setTouchPriority(priority); }

    void onEnter() override {
        // However deep it stands in a form: asked after the form's blocker, it would never hear of a touch.
        const int limit = formPriority(this);
        if (getTouchPriority() > limit) setTouchPriority(limit);
        Base::onEnter();
    }
};

// A node that shows only a part of what is in it: scroll areas and roll lists.
class Viewport {
public:
    virtual engine::Rect getViewport() const = 0; // in the scene

protected:
    ~Viewport() = default;
};

// False where one of the viewports around the node cuts it off.
bool isInViewports(const engine::Node* node, engine::Point scene);

// True while a form is on the screen that is drawn over the node and does not hold it. Priorities alone don't tell:
// lists are asked before forms are, and so is what was made anew behind an open form.
bool isBehindForm(const engine::Node* node);
