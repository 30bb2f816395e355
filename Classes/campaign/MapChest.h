// The chest of a campaign map: how many of its armies still lie before it. A tap tells who keeps it, and what
// is in it. It opens by itself after his defeat (BattleReward.h).
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/node.h"

class MapChest : public engine::Node {
public:
    static MapChest* create() { return engine::make<MapChest>(); }
    bool init() override;
    void show(int map);

private:
    void refresh();
    void tell();

    int map_ = 0;
    ViewNotify notify_;
};
