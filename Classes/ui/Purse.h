// The player's silver and gold, where things are paid with them.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/Layout.h"

class Purse : public engine::Node {
public:
    enum Way { Below, Beside };                         // where the gold is: in title bars beside the silver
    static constexpr ui::Place kInTitleBar{{620, 614}}; // of a window over the whole screen, behind four tabs
    static Purse* create(Way way = Below) { return engine::make<Purse>(way); }
    bool init(Way way);

private:
    void update();

    engine::Ref<engine::Label> silver_, gold_;
    ViewNotify notify_;
};
