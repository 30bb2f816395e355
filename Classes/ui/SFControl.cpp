/*
 * Holds callbacks with a mask of events each and calls those whose mask shares a bit with what is
 * sent. Removing only clears bits, so an entry stays in the list but matches nothing once its mask
 * is zero.
 */
#include "Classes/ui/SFControl.h"

#include "engine/input/touches.h"
#include "engine/scene/director.h"

using namespace engine;

bool SFControl::init() {
    if (!Layer::init()) return false;
    setTouchPriority(kWidgetPriority);
    setCascadeOpacity(true);
    return true;
}

void SFControl::setColor(Colour colour) {
    Layer::setColor(colour);
    for (const Ref<Node>& child : getChildren()) child->setColor(colour);
}

void SFControl::addTargetWithActionForControlEvents(const Callback& action, unsigned events) {
    invocations_.push_back({action, events});
}

void SFControl::removeTargetWithActionForControlEvents(const Callback& action, unsigned events) {
    for (SFInvocation& invocation : invocations_) {
        if (invocation.action == action) invocation.events &= ~events;
    }
}

void SFControl::removeTargetWithActionForControlEvents(const Object* target, unsigned events) {
    for (SFInvocation& invocation : invocations_) {
        if (!target || invocation.action.isOf(target)) invocation.events &= ~events;
    }
}

void SFControl::sendActionsForControlEvents(unsigned events) {
    const Guard stays(this); // what is called may close the window around it
    // A handler may add or remove targets while the loop runs. The copy keeps the loop valid, and
    // such changes count from the next sending on.
    const std::vector<SFInvocation> invocations = invocations_;
    // Goes through the bits from 1 to 256, so events sent together arrive in that order, and for
    // each event in the order of registration.
    for (unsigned event = TouchDown; event <= ValueChanged; event <<= 1) {
        for (const SFInvocation& invocation : invocations) {
            if (events & invocation.events & event) invocation.action(this);
        }
    }
}

void SFControl::registerWithTouchDispatcher() {
    touches().add(this, getTouchPriority(), true);
}
