// The window of the legions: their list, and for a member his own legion, its members, arts and applicants.
// Whether he is one may change while it is open: others take him in or expel him.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/SFTableView.h"

class LegionView : public CCWinForm {
public:
    static LegionView* create() { return engine::make<LegionView>(); }
    static LegionView* createForArts(); // a member sees them first
    bool init() override;
    void onEnter() override;

private:
    void updateTabs();
    void showArts();

    engine::Ref<SFTableView> tabs_;
    int legion_ = kNone; // whose tabs there are
    static constexpr int kNone = -1;
    bool isForArts_ = false;
    ViewNotify notify_;
};
