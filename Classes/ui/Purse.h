// The player's silver and gold, where things are paid with them.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/Layout.h"

class Purse : public engine::Node {
public:
    static Purse* create() { return engine::make<Purse>(); }
    bool init() override;

private:
    void update();

    engine::Ref<engine::Label> silver_, gold_;
    ViewNotify notify_;
};
