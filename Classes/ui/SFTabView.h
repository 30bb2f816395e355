// A row of tabs above one page, for a part of a screen. A whole form with tabs is SFTableView.
//
//     SFTabView* help = SFTabView::tabViewWithArea({20, 20, 600, 400});
//     help->addTab("QuestionTab_LookQuest", answers);
#pragma once

#include "Classes/ui/Layout.h"

class SFTabView : public engine::Node {
public:
    static SFTabView* tabViewWithArea(const engine::Rect& area);

    void addTab(const ui::Text& caption, engine::Node* page) { insertTab(caption, page, countOfTab()); }
    void insertTab(const ui::Text& caption, engine::Node* page, int index);
    void removeTab(int index);
    engine::Node* getTab(int index) const; // its page, or nothing
    int countOfTab() const { return int(tabs_.size()); }
    void setSelectedTab(int index);
    int getSelectedTabIndex() const { return selected_; }

private:
    struct Tab {
        engine::Ref<engine::MenuItem> button;
        engine::Ref<engine::Node> page;
    };

    void showTabs();

    std::vector<Tab> tabs_;
    int selected_ = 0;
};
