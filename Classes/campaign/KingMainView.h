// The throne, a tab beside the arena: the contest, the court or the past kings, one of them at a time.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/SFMenuItemImage.h"
#include "engine/scene/layer.h"

class KingMainView : public engine::Layer {
public:
    static KingMainView* create() { return engine::make<KingMainView>(); }
    bool init() override;
    bool keyBackClicked() override; // one page back, as the page's own button

    void turnToFightView();
    void turnToHistoryView();
    void turnToOffcialRankView();

private:
    void turnTo(engine::Node* page, int tag, bool hasHelp);
    bool isShown(int tag) const { return page_ && page_->getTag() == tag; }

    engine::Ref<engine::Node> page_;
    bool isFirst_ = true; // nothing lies behind it
    engine::Ref<SFMenuItemImage> help_;
    ViewNotify notify_;
};

// A panel for links: a finger beside them goes no further.
class kingBgLayer : public engine::Layer {
public:
    static kingBgLayer* initLayer() { return engine::make<kingBgLayer>(); }
    bool init() override;
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(engine::Touch* touch) override { return holds(touch); }
};
