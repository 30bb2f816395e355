// Pictures that take a tap themselves: CCSpriteEx calls somebody, CCSpriteTips tells what the item or the
// resource is that it shows.
#pragma once

#include "engine/scene/layer.h"
#include "engine/scene/sprite.h"

class CCSpriteEx : public engine::Sprite {
public:
    static CCSpriteEx* getCCSpriteEx(std::string_view picture); // a frame or a file

    void setSelectorWithTarget(const engine::Callback& callback) { callback_ = callback; }
    void setTouchPriority(int priority); // at once

    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;

protected:
    virtual void tapped() { callback_(this); }

private:
    engine::Callback callback_;
    int priority_ = engine::kWidgetPriority;
};

class CCSpriteTips : public CCSpriteEx {
public:
    enum Kind { NoTip, Item, Resource, Piece };

    static CCSpriteTips* getCCSpriteTips(std::string_view picture);

    // An item's row, a resource as in ShowAllsTipsView, or a piece of the player's gear. Without a tip a tap
    // calls, as above.
    void setType(Kind kind, int value) {
        kind_ = kind;
        value_ = value;
    }

protected:
    void tapped() override;

private:
    Kind kind_ = NoTip;
    int value_ = 0;
};
