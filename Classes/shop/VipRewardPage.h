// A page of the VIP window: what the gift bag of a VIP level holds.
#pragma once

#include "engine/scene/director.h"

#include <string>
#include <vector>

struct VipGift {
    std::string picture, caption; // below it
    std::string words;            // "50 Gold"
    int item = 0;                 // the row of a piece of equipment
};
std::vector<VipGift> getVipBag(int level); // empty where there is none

class VipRewardPage : public engine::Node {
public:
    static constexpr engine::Size kSize{760, 248};

    static VipRewardPage* create(int level) { return engine::make<VipRewardPage>(level); }
    bool init(int level);
};
