// What there is to read about the kingdom war: the past kings, the rules and the last wars.
#pragma once

#include "Classes/ui/TabWindow.h"

class KindomFightKingView : public TabWindow {
public:
    static KindomFightKingView* create() { return engine::make<KindomFightKingView>(); }
    bool init() override;
    void closeCCWinForm() override;

    // Over the present screen.
    static void switchTableViewHistoryView() { open(History); }
    static void switchTableViewBattleReportView() { open(Help); }

private:
    enum Tab { History, Help };
    static void open(Tab tab);
};
