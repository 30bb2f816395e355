// The past kings of the land, six to a page: who they were, how they won the crown and how long they wore it.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/Pages.h"
#include "engine/scene/label.h"
#include "engine/scene/layer.h"

class KindomFightKingHistoryView : public engine::Layer {
public:
    static KindomFightKingHistoryView* create() { return engine::make<KindomFightKingHistoryView>(); }
    bool init() override;

private:
    void requestPage(Pages* pages);
    void receivePage();

    engine::Ref<engine::Node> kings_, nothing_;
    engine::Ref<Pages> pages_;
    ViewNotify notify_;
};
