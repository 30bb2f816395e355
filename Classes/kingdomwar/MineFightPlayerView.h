// The player's token on the map of the silver mines: a rider, and below him how long he has to rest.
#pragma once

#include "Classes/ui/CountDownNode.h"

class MineFightPlayerView : public engine::Node {
public:
    static MineFightPlayerView* node(const engine::Callback& rested) {
        return engine::make<MineFightPlayerView>(rested);
    }
    bool init(const engine::Callback& rested);

    void updateMoveCD(int seconds);
    bool isResting() const { return clock_->getSecond() > 0; }

private:
    CountDownNode* clock_ = nullptr;
};
