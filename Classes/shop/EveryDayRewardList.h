// The rewards of the first seven days on which a player logs in: a window behind the castle's calendar.
#pragma once

#include "Classes/shop/ActivityWindow.h"

class EveryDayRewardList : public ActivityWindow {
public:
    static EveryDayRewardList* create() { return engine::make<EveryDayRewardList>(); }
    bool init() override;

private:
    void initView() override;
};
