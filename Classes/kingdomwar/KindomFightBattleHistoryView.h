// The last three kingdom wars side by side. A tap on a battle plays it.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/layer.h"

class KindomFightBattleHistoryView : public engine::Layer {
public:
    static KindomFightBattleHistoryView* getKindomFightBattleHistoryView() {
        return engine::make<KindomFightBattleHistoryView>();
    }
    bool init() override;
    void onEnter() override;

private:
    void receiveWars();

    engine::Ref<engine::Node> wars_;
    ViewNotify notify_;
};
