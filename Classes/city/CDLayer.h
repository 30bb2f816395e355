// The cooldowns at the castle's left edge: a tab pulls out a list of what runs, what is free, and the offer
// of another building queue.
#pragma once

#include "Classes/models/CDInfoUtil.h"
#include "Classes/runtime/Answer.h"
#include "Classes/runtime/SFGameWorld.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/SFGridView.h"
#include "Classes/ui/SFScollArea.h"
#include "rules/Messages.h"

class SFActionEvent;

class CDItemCell : public engine::Node {
public:
    static CDItemCell* cdItemCell(const CDinfo* cooldown, const engine::Callback& clear) {
        return engine::make<CDItemCell>(cooldown, clear);
    }
    bool init(const CDinfo* cooldown, const engine::Callback& clear);

    void updatItemCell(const CDinfo* cooldown); // one of another id changes nothing

private:
    void open(); // where it is done
    void CountDownDone();
    void updateTrain();
    void showLevy();
    void levy();
    void tellOfLevy(SFActionEvent* event);

    int id_ = 0;
    engine::Ref<engine::Label> tip_;
    engine::Ref<CountDownNode> clock_; // in place of the tip while it runs
    engine::Ref<SFMenuItemImage> button_;
    engine::Ref<engine::MenuItemSprite> levy_; // where nothing has to be chosen
    Answer levied_{messages.levy, {this, &CDItemCell::tellOfLevy}};
    ViewNotify notify_;
};

// When the next military order comes.
class OrdersRow : public engine::Node {
public:
    static OrdersRow* create() { return engine::make<OrdersRow>(); }
    bool init() override;

private:
    void show();

    engine::Ref<engine::Label> tip_;
    engine::Ref<CountDownNode> clock_;
    ViewNotify notify_;
};

class CDLayer : public engine::Layer {
public:
    static CDLayer* create() { return engine::make<CDLayer>(); }
    bool init() override;
    void onEnter() override;

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(engine::Touch*) override { return isOpen_; } // nothing behind it is touched
    void ccTouchEnded(engine::Touch* touch) override;
    bool keyBackClicked() override; // closes it

private:
    void pull(); // opens or closes it
    void arrive();

    void clearButtonClicked(int cooldown);
    void clear(int cooldown) { gameWorld()->getModelCD()->requestClearCD(cooldown); }
    void buyQueue() { gameWorld()->getModelCD()->requestAddBuildQueue(); }

    void responseCdInfo();
    void responseCdInofUpdate(SFActionEvent* event);
    void responseClearCD(SFActionEvent* event);
    void responseAddBuildQueue(SFActionEvent* event);

    engine::Ref<SFScollArea> list_;
    engine::Ref<SFGridView> rows_;
    engine::Ref<SFMenuItemImage> tab_;
    engine::Ref<engine::MenuItem> doorstep_; // where the closed tab stands: a finger still there closes it
    bool isOpen_ = false;
    ViewNotify notify_;
};
