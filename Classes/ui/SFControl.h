// The base of the touchable widgets: flags, a colour and an opacity that go on to the children, and events
// that others register for.
//
//     cell->addTargetWithActionForControlEvents({this, &MailView::selectMail}, SFControl::UpInside);
#pragma once

#include "engine/scene/layer.h"

struct SFInvocation {
    engine::Callback action;
    unsigned events; // that it is called for
};

class SFControl : public engine::Layer {
public:
    enum Event : unsigned {
        TouchDown = 1,
        DragInside = 2,
        DragOutside = 4,
        DragEnter = 8,
        DragExit = 16,
        UpInside = 32,
        UpOutside = 64,
        Cancel = 128,
        ValueChanged = 256,
    };

    bool init() override;

    bool getIsEnabled() const { return isEnabled_; }
    virtual void setIsEnabled(bool enabled) { isEnabled_ = enabled; } // a disabled one lets touches pass
    bool getIsSelected() const { return isSelected_; }
    virtual void setIsSelected(bool selected) { isSelected_ = selected; }
    bool getIsHighlighted() const { return isHighlighted_; }
    virtual void setIsHighlighted(bool highlighted) { isHighlighted_ = highlighted; }
    void setColor(engine::Colour colour) override;

    // The function takes nothing or the control. One for several events is called for each of them.
    void addTargetWithActionForControlEvents(const engine::Callback& action, unsigned events);
    // For these events no longer: one function, all of a target, or, with neither, everybody's.
    void removeTargetWithActionForControlEvents(const engine::Callback& action, unsigned events);
    void removeTargetWithActionForControlEvents(const engine::Object* target, unsigned events);
    void sendActionsForControlEvents(unsigned events);

    bool isTouchInside(const engine::Touch* touch) const { return holds(touch); }
    void registerWithTouchDispatcher() override; // at its touch priority; swallows what it claims

private:
    std::vector<SFInvocation> invocations_;
    bool isEnabled_ = true, isSelected_ = false, isHighlighted_ = false;
};

struct SFControlUtils {
    // The smallest that holds both.
    static engine::Rect CCRectUnion(const engine::Rect& a, const engine::Rect& b) { return a.unite(b); }
};
