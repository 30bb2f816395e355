/*
 * Turns presses into taps on items and shows the look that fits the state. A press is followed by
 * the id of its touch: it begins inside the item, switches the selected state as the finger
 * crosses the edge, and ends in activate or in letGo, which restores the state from before. Sprite
 * items hook into the same state changes to choose which of up to three child nodes is visible;
 * images and labels supply those nodes.
 */
#include "engine/scene/menu.h"

#include "engine/input/touches.h"
#include "engine/scene/director.h"

namespace engine {

MenuItem* MenuItem::create(const Callback& callback) {
    return make<MenuItem>(callback);
}

bool MenuItem::init(const Callback& callback) {
    callback_ = callback;
    setAnchor(0.5f, 0.5f);
    setCascadeOpacity(true);
    setTouchPriority(kWidgetPriority);
    setTouchEnabled(true);
    return true;
}

void MenuItem::activate() {
    if (enabled_) callback_(this);
}

void MenuItem::setColor(Colour colour) {
    Node::setColor(colour);
    for (const Ref<Node>& child : getChildren()) child->setColor(colour);
}

// --- touches

void MenuItem::registerWithTouchDispatcher() {
    touches().add(this, getTouchPriority(), true);
}

void MenuItem::onExit() {
    letGo();
    Layer::onExit();
}

// The press is over without a tap: the item looks as it did before.
void MenuItem::letGo() {
    // An id of 0 means no press, so a second call changes nothing.
    if (std::exchange(touch_, 0)) {
        if (wasSelected_)
            selected();
        else
            unselected();
    }
}

bool MenuItem::ccTouchBegan(Touch* touch) {
    if (!isUnder(touch)) return false;
    letGo(); // a second finger takes over
    touch_ = touch->getId();
    // Read after letGo, or the pressed look of the first finger would be saved as the state to
    // return to.
    wasSelected_ = selected_;
    selected();
    return true;
}

void MenuItem::ccTouchMoved(Touch* touch) {
    // Acts only when the finger crosses the edge; disabling the item counts as leaving, since
    // isUnder is then false.
    if (touch->getId() != touch_ || isUnder(touch) == selected_) return;
    if (selected_)
        unselected();
    else
        selected();
}

void MenuItem::ccTouchEnded(Touch* touch) {
    if (touch->getId() != touch_) return;
    // Where the finger leaves counts: below a list no moves come before that.
    if (!isUnder(touch)) return letGo();
    // Cleared before the callback, so that letGo in onExit does nothing if the callback takes the
    // item off the stage.
    touch_ = 0;
    unselected(); // first: the function may select it again
    activate();
}

void MenuItem::ccTouchCancelled(Touch* touch) {
    if (touch->getId() == touch_) letGo();
}

// --- looks

MenuItemSprite* MenuItemSprite::create(Node* normal, Node* selected, const Callback& callback) {
    return create(normal, selected, nullptr, callback);
}

MenuItemSprite* MenuItemSprite::create(Node* normal, Node* selected, Node* disabled,
                                       const Callback& callback) {
    return make<MenuItemSprite>(normal, selected, disabled, callback);
}

bool MenuItemSprite::init(Node* normal, Node* selected, Node* disabled, const Callback& callback) {
    if (!MenuItem::init(callback)) return false;
    setNormal(normal);
    setSelected(selected);
    setDisabled(disabled);
    return true;
}

void MenuItemSprite::setNormal(Node* node) {
    // Compared with the old picture before it is replaced: over a 40 by 20 picture, an item set to
    // 60 by 60 keeps that size.
    const bool sizedByHand = normal_ && getContentSize() != normal_->getContentSize();
    replace(normal_, node);
    if (node && !sizedByHand) setContentSize(node->getContentSize());
}

void MenuItemSprite::setSelected(Node* node) {
    replace(selected_, node);
}

void MenuItemSprite::setDisabled(Node* node) {
    replace(disabled_, node);
}

void MenuItemSprite::replace(Ref<Node>& slot, Node* node) {
    constexpr int kBelowAllElse = -1; // also when it comes after a caption
    const Ref<Node> old = std::exchange(slot, node);
    // The slot already holds the new node, so a node shared by two slots stays a child until the
    // last of them lets it go.
    if (old && old != normal_ && old != selected_ && old != disabled_) removeChild(old);
    if (node) {
        // Puts the picture's lower left corner on the item's: 40 by 20 with a centred anchor goes
        // to (20, 10).
        node->setPosition(node->getAnchorPlaces() ? node->anchorInPoints() : Point());
        addChild(node, kBelowAllElse);
    }
    showState();
}

void MenuItemSprite::showState() {
    Node* shown = !isEnabled() ? disabled_ : isSelected() ? selected_ : normal_;
    if (!shown) shown = normal_;
    for (const Ref<Node>& node : {normal_, selected_, disabled_}) {
        // Compares nodes, not slots, so one node used for two states shows in both.
        if (node) node->setVisible(node == shown);
    }
}

void MenuItemSprite::selected() {
    MenuItem::selected();
    showState();
}

void MenuItemSprite::unselected() {
    MenuItem::unselected();
    showState();
}

void MenuItemSprite::setEnabled(bool enabled) {
    MenuItem::setEnabled(enabled);
    showState();
}

MenuItemImage* MenuItemImage::create(std::string_view normal, std::string_view selected,
                                     const Callback& callback) {
    return create(normal, selected, {}, callback);
}

MenuItemImage* MenuItemImage::create(std::string_view normal, std::string_view selected,
                                     std::string_view disabled, const Callback& callback) {
    return make<MenuItemImage>(normal, selected, disabled, callback);
}

bool MenuItemImage::init(std::string_view normal, std::string_view selected, std::string_view disabled,
                         const Callback& callback) {
    const auto picture = [](std::string_view name) {
        // An empty name or no frame gives no node, and showState falls back on the normal one.
        Frame* const frame = name.empty() ? nullptr : frames().get(name);
        return frame ? Sprite::createWithFrame(frame) : nullptr;
    };
    return MenuItemSprite::init(picture(normal), picture(selected), picture(disabled), callback);
}

MenuItemLabel* MenuItemLabel::create(Node* label, const Callback& callback) {
    return make<MenuItemLabel>(label, nullptr, nullptr, callback);
}

void MenuItemLabel::setString(const std::string& text) {
    auto* label = dynamic_cast<TextNode*>(getNormal());
    if (!label) return;
    const bool sizedByHand = getContentSize() != getNormal()->getContentSize();
    label->setString(text);
    // The anchor point moved with the new size: centred, a width growing from 40 to 100 needs x at
    // 50 instead of 20.
    if (getNormal()->getAnchorPlaces()) getNormal()->setPosition(getNormal()->anchorInPoints());
    if (!sizedByHand) setContentSize(getNormal()->getContentSize());
}

} // namespace engine
