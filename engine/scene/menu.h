// Buttons: items with a look for every state and a function that a tap calls.
//
//     addChild(MenuItemImage::create("btn_close_n.png", "btn_close_t.png", {this, &Form::close}));
#pragma once

#include "engine/scene/label.h"
#include "engine/scene/layer.h"
#include "engine/scene/sprite.h"

namespace engine {

// The content size is the tap area. Opacity and colour go on to all that stands on the item. One that is not
// enabled lets touches pass.
class MenuItem : public Layer {
public:
    static MenuItem* create(const Callback& callback); // draws nothing
    bool init(const Callback& callback);

    void setCallback(const Callback& callback) { callback_ = callback; }
    virtual void activate(); // calls the function with the item, when enabled
    virtual void selected() { selected_ = true; }
    virtual void unselected() { selected_ = false; }
    bool isSelected() const { return selected_; }
    virtual void setEnabled(bool enabled) { enabled_ = enabled; }
    bool isEnabled() const { return enabled_; }
    void setPressedFast(bool isFast) { isPressedFast_ = isFast; }
    bool isPressedFast() const override { return isPressedFast_; }
    void setColor(Colour colour) override;

    void registerWithTouchDispatcher() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;

private:
    bool isUnder(const Touch* touch) const { return enabled_ && holds(touch); }
    void letGo();

    Callback callback_;
    bool selected_ = false, enabled_ = true, isPressedFast_ = false;
    uint64_t touch_ = 0;       // the press that holds it
    bool wasSelected_ = false; // before that
};

// An item with one node for each state; the normal one also shows for those that have none.
class MenuItemSprite : public MenuItem {
public:
    static MenuItemSprite* create(Node* normal, Node* selected, const Callback& callback);
    static MenuItemSprite* create(Node* normal, Node* selected, Node* disabled, const Callback& callback);
    bool init(Node* normal, Node* selected, Node* disabled, const Callback& callback);

    void setNormal(Node* node); // gives the item its size, unless that was set by hand
    void setSelected(Node* node);
    void setDisabled(Node* node);
    Node* getNormal() const { return normal_; }

    void selected() override;
    void unselected() override;
    void setEnabled(bool enabled) override;

private:
    void replace(Ref<Node>& slot, Node* node);
    void showState();

    Ref<Node> normal_, selected_, disabled_;
};

class MenuItemImage : public MenuItemSprite {
public:
    static MenuItemImage* create(std::string_view normal, std::string_view selected,
                                 const Callback& callback);
    static MenuItemImage* create(std::string_view normal, std::string_view selected,
                                 std::string_view disabled, const Callback& callback);
    bool init(std::string_view normal, std::string_view selected, std::string_view disabled,
              const Callback& callback);
};

class MenuItemLabel : public MenuItemSprite {
public:
    static MenuItemLabel* create(Node* label, const Callback& callback);
    void setString(const std::string& text);
};

} // namespace engine
