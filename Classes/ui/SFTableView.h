// A form with tabs along its top: each shows its own view, which is kept as it was while another one is
// shown.
//
//     SFTableView* tabs = SFTableView::tableView(960, 640);
//     tabs->addTab("ArmyView_Recruit", ArmyRecruitView::create());
#pragma once

#include "Classes/ui/SFForm.h"

class SFTableView : public SFForm {
public:
    static SFTableView* tableView(float width, float height) {
        return engine::make<SFTableView>(Size{width, height});
    }
    bool init(Size size) { return SFForm::init(size, {}); }
    bool keyBackClicked() override; // first what the shown view has opened
    void onEnter() override;
    void update(float) override;
    SFTableView();
    ~SFTableView() override;

    void addTab(const ui::Text& title, Node* view);
    bool delTab(int index); // false when there is none
    void setSelect(int index);
    bool isTabSelect(int index) const { return index == selected_; }
    static constexpr int kBadge = 20;      // a tag
    void setBadge(int index, bool isSeen); // something waits there
    engine::Rect getTabsBox() const;       // on the screen
    int countOfTab() const { return int(tabs_.size()); }

private:
    struct Tab {
        engine::Ref<Node> view;
        engine::Ref<SFMenuItemImage> button;
    };

    void showTable();

    std::vector<Tab> tabs_;
    engine::Ref<Node> shown_; // one of the views
    int selected_ = 0;
};
