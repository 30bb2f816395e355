/*
 * Keeps buttons and pages as pairs in one vector, with the selected index beside it. Adding,
 * removing and selecting end in showTabs, which brings the nodes into line with both. Pages stay
 * children of the view and are merely hidden while another is selected.
 */
#include "Classes/ui/SFTabView.h"

using namespace engine;

SFTabView* SFTabView::tabViewWithArea(const Rect& area) {
    SFTabView* view = make<SFTabView>();
    view->setPosition(area.origin);
    view->setContentSize(area.size);
    return view;
}

void SFTabView::insertTab(const ui::Text& caption, Node* page, int index) {
    MenuItem* button =
        ui::button({"tab_1_u.png", "tab_1_s.png"}, caption, {}, {.size = "size2", .colour = "color_tab"});
    index = std::clamp(index, 0, countOfTab());
    // With tab 1 selected, an insertion at 0 or 1 moves it to 2. The first tab of all leaves the
    // index at 0 and so is selected itself.
    if (!tabs_.empty() && index <= selected_) ++selected_; // the same page stays
    tabs_.insert(tabs_.begin() + index, {button, page});
    ui::add(this, {{page}, {button, {.anchor = UpLeft}}});
    showTabs();
}

void SFTabView::removeTab(int index) {
    if (!getTab(index)) return;
    tabs_[size_t(index)].button->removeFromParent();
    tabs_[size_t(index)].page->removeFromParent();
    tabs_.erase(tabs_.begin() + index);
    // Counted after the erasure: of three tabs with 2 selected, removing 0 or 2 gives 1.
    if (index < selected_ || selected_ == countOfTab()) selected_ = std::max(0, selected_ - 1);
    showTabs();
}

Node* SFTabView::getTab(int index) const {
    return index >= 0 && index < countOfTab() ? tabs_[size_t(index)].page.get() : nullptr;
}

void SFTabView::setSelectedTab(int index) {
    if (!getTab(index)) return;
    selected_ = index;
    showTabs();
}

void SFTabView::showTabs() {
    constexpr float kFirst = 20, kStep = 140, kBelowTop = 10;
    for (int i = 0; i < countOfTab(); ++i) {
        const auto& [button, page] = tabs_[size_t(i)];
        // Bound anew each time, since insertions and removals shift the indices.
        button->setCallback({this, &SFTabView::setSelectedTab, i});
        button->setPosition(kFirst + kStep * float(i), getContentSize().height - kBelowTop);
        if (i == selected_)
            button->selected();
        else
            button->unselected();
        page->setVisible(i == selected_);
    }
}
