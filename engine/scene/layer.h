// A layer: a node as large as the window that can take touches and the back key. Its anchor is only the pivot
// of scale and rotation until setAnchorPlaces(true).
#pragma once

#include "engine/scene/node.h"

namespace engine {

inline constexpr int kWidgetPriority = -128; // at which buttons and all that is like them take touches

class Layer : public Node {
public:
    static Layer* create() { return make<Layer>(); }
    bool init() override;

    // Switched on before it is shown, the layer registers when it enters; on the stage the switch acts at
    // once.
    virtual void setTouchEnabled(bool enabled);
    void setKeypadEnabled(bool enabled);

    // Registers with touches(); by default for all fingers together.
    virtual void registerWithTouchDispatcher();
    virtual int getTouchPriority() { return touchPriority_; }
    virtual void setTouchPriority(int priority); // at once, also while registered

    // Makes it a window: it takes all fingers that nothing in it takes, and nothing behind it gets any, nor
    // the back key.
    void setModal(int priority);
    bool ccTouchBegan(Touch*) override { return modal_; }

    void onEnter() override;
    void onExit() override;

private:
    int touchPriority_ = 0;
    bool touchEnabled_ = false, keypadEnabled_ = false, modal_ = false;
};

// A layer filled with one colour; starts transparent black.
class ColourLayer : public Layer {
public:
    static ColourLayer* create(Colour colour = {0, 0, 0}, uint8_t opacity = 0);
    static ColourLayer* create(Colour colour, uint8_t opacity, Size size);
    bool init() override;
    void draw() override;
};

} // namespace engine
