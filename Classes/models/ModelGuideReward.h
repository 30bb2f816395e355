// What the tutorial's gifts hold, by the progress that a step grants.
#pragma once

#include "Classes/models/ModelList.h"
#include "Classes/models/RawCache.h"
#include "Classes/runtime/Singleton.h"

class RewardDataCnverstation : public Row<RewardDataCnverstation> {
public:
    enum Kind { Gear, Silver, Food, Prestige, Gold };
    FIELD(int, RewardType, "rewardType");
    VALUES(int, Arg, "arg"); // ids of gear, else an amount
};

class RewardConversation : public Row<RewardConversation> {
public:
    ID(Progress, "Progress");
    LIST(RewardDataCnverstation, GuideRewardData, "GuideRewardData");
};

class ModelGuideReward : public Singleton<ModelGuideReward> {
public:
    const RewardConversation& getRewardConversation(int progress) { return gifts_.find(progress); }

private:
    RawTable<RewardConversation> gifts_{"guide_reward.json"};
};
