// Where heroes measure themselves: the arena and, for lords who have come far enough, the throne.
#pragma once

#include "Classes/ui/SFTableView.h"

class QunYingHuiView : public CCWinForm {
public:
    static QunYingHuiView* create() { return engine::make<QunYingHuiView>(); }
    bool init() override;
    void closeCCWinForm() override;

    static void switchTOKingFightView(); // over the present screen

private:
    engine::Ref<SFTableView> tabs_;
};
