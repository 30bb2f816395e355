// The army over the whole window: the tavern, the formations and, once the campaign has come far enough, the
// sciences. The rest of the game opens it through the hooks of its name.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/SFTableView.h"

class SFActionEvent;

class ArmyView : public CCWinForm {
public:
    enum Tab { Recruit, Formation, Science };

    static ArmyView* create() { return engine::make<ArmyView>(); }
    bool init() override;
    void closeCCWinForm() override;

    static void open(Tab tab); // over the present scene

private:
    void switchToTableRecruit(SFActionEvent* event); // the tutorial chooses a tab

    engine::Ref<SFTableView> tabs_;
    bool isFormationAlone_ = false; // there is no other tab yet
    ViewNotify notify_;
};
