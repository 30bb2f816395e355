// A window of tabs over the whole screen. The tutorial closes it when it has shown what is there.
//
//     if (!TabWindow::init()) return false;
//     getTabs()->addTab("MyBuffListView_Tab", BuffListView::create());
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/SFTableView.h"

class TabWindow : public CCWinForm {
public:
    bool init() override;

protected:
    SFTableView* getTabs() const { return tabs_; }
    ViewNotify notify_;

private:
    engine::Ref<SFTableView> tabs_;
};
