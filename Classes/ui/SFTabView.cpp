#include "Classes/ui/SFTabView.h"

using namespace engine;

SFTabView* SFTabView::tabViewWithArea(const Rect& area) {
    SFTabView* view = make<SFTabView>();
    view->setPosition(area.origin);
    view->setContentSize(area.size);
    return view;
}

void SFTabView::addTab(const ui::Text& caption, Node* page) {
    constexpr float kFirst = 20, kStep = 140;
    const int index = int(tabs_.size());
    MenuItem* button = ui::button({"tab_1_u.png", "tab_1_s.png"}, caption, {this, &SFTabView::tabSelected},
                                  {.size = "size2", .colour = "color_tab"});
    tabs_.push_back({button, page});
    ui::add(
        this,
        {
            {page},
            {button,
             {.at = {kFirst + kStep * float(index), -10}, .from = UpLeft, .anchor = UpLeft, .tag = index}},
        });
    setSelectedTab(selected_);
}

void SFTabView::setSelectedTab(int index) {
    selected_ = index;
    for (const auto& [button, page] : tabs_) {
        const bool isSelected = button->getTag() == index;
        isSelected ? button->selected() : button->unselected();
        page->setVisible(isSelected);
    }
}
