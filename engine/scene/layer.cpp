/*
 * Ties a node to the touch dispatcher and the back key. The switches record what is wanted and act
 * at once only on a running layer; otherwise onEnter registers, and onExit takes the registrations
 * back. Going modal changes which kind of touch registration is made. The coloured layer adds a
 * fill of its content size to this.
 */
#include "engine/scene/layer.h"

#include "engine/draw/canvas.h"
#include "engine/input/touches.h"
#include "engine/scene/director.h"

namespace engine {

bool Layer::init() {
    setContentSize(director().getSceneSize());
    setAnchor(0.5f, 0.5f);
    // At position (0, 0) the corner meets the parent's origin, while scaling still happens about
    // the middle.
    setAnchorPlaces(false);
    return true;
}

void Layer::setTouchEnabled(bool enabled) {
    if (enabled == touchEnabled_) return;
    touchEnabled_ = enabled;
    if (!isRunning()) return;
    if (enabled)
        registerWithTouchDispatcher();
    else
        touches().remove(this);
}

void Layer::setKeypadEnabled(bool enabled) {
    if (enabled == keypadEnabled_) return;
    keypadEnabled_ = enabled;
    if (!isRunning()) return;
    if (enabled)
        director().addKeyTarget(this);
    else
        director().removeKeyTarget(this);
}

void Layer::registerWithTouchDispatcher() {
    if (modal_)
        touches().addWindow(this, getTouchPriority());
    else
        touches().addForAll(this, getTouchPriority());
}

void Layer::setModal(int priority) {
    // Set before touches are enabled, because on a running layer setTouchEnabled registers at once
    // and registerWithTouchDispatcher reads this flag to choose addWindow.
    modal_ = true;
    setTouchPriority(priority);
    setTouchEnabled(true);
    setKeypadEnabled(true);
}

void Layer::setTouchPriority(int priority) {
    touchPriority_ = priority;
    touches().setPriority(this, priority);
}

void Layer::onEnter() {
    // Before the children: among equals the one that registered last is asked first.
    if (touchEnabled_) registerWithTouchDispatcher();
    if (keypadEnabled_) director().addKeyTarget(this);
    Node::onEnter();
}

void Layer::onExit() {
    touches().remove(this); // also what was registered by hand
    if (keypadEnabled_) director().removeKeyTarget(this);
    Node::onExit();
}

ColourLayer* ColourLayer::create(Colour colour, uint8_t opacity) {
    ColourLayer* layer = make<ColourLayer>();
    layer->setColor(colour);
    layer->setOpacity(opacity);
    return layer;
}

ColourLayer* ColourLayer::create(Colour colour, uint8_t opacity, Size size) {
    ColourLayer* layer = create(colour, opacity);
    // Only now, since init has given the layer the scene's size and would overwrite an earlier
    // one.
    layer->setContentSize(size);
    return layer;
}

bool ColourLayer::init() {
    setColor({0, 0, 0});
    setOpacity(0);
    return Layer::init();
}

void ColourLayer::draw() {
    canvas().fill({{}, getContentSize()}, getColor(), getOpacity());
}

} // namespace engine
