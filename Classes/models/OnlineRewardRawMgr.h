// What the chests for time online hold.
#pragma once

#include "Classes/models/ModelGiftBag.h"
#include "Classes/models/RawCache.h"
#include "Classes/runtime/Singleton.h"
#include "Classes/ui/FlyWordView.h"

class OnlineRewardRawMgr : public Singleton<OnlineRewardRawMgr> {
public:
    const ModelOnlineRewardRawData& getOnlineRewardData(int chest) { return rows_.at(size_t(chest)); }

    Reward getReward(int chest); // at the player's present level, with the name of its kind

private:
    RawTable<ModelOnlineRewardRawData> rows_{"onlineReward.json"};
};
