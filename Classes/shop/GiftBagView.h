// The strip of presents below the button in the castle's bar: a tap opens one, and the others close up.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/CCSpriteEx.h"
#include "Classes/ui/CCWinForm.h"
#include "rules/Messages.h"

class SFActionEvent;

class GiftIcon : public CCSpriteEx { // its tag is the present's id
public:
    static GiftIcon* create() { return engine::make<GiftIcon>(); }
    bool init() override;
    void onEnter() override;

private:
    engine::Ref<engine::Sprite> bag_;
};

class GiftBagView : public CCWinForm {
public:
    static GiftBagView* create() { return engine::make<GiftBagView>(); }
    bool init() override;
    void onEnter() override;

private:
    void updateIcon();
    void onClick(int present);
    void receveGift(SFActionEvent* event);
    void moveAction(int id);
    void askAgain();
    void makeRoom();

    engine::Ref<engine::Node> ground_, strip_, hint_;
    Answer opened_{messages.openGift};
    ViewNotify notify_;
};
