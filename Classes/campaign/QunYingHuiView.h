// Where heroes measure themselves: the arena and, for lords who have come far enough, the throne, which is in
// front while they contend for it.
#pragma once

#include "Classes/ui/SFTableView.h"

class QunYingHuiView : public CCWinForm {
public:
    static QunYingHuiView* create() { return engine::make<QunYingHuiView>(); }
    static QunYingHuiView* createForDuels(); // the arena is in front at any hour
    bool init() override;
    void closeCCWinForm() override;

    static void switchTOKingFightView(); // over the present screen

private:
    engine::Ref<SFTableView> tabs_;
};
