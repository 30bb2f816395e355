/*
 * Shows one view at a time under a row of tab buttons. Adding, deleting and selecting change tabs_
 * or selected_ and then call showTable, which places the buttons and swaps the view in the
 * container if another one is due. Views that are not shown have no parent; the references in
 * tabs_ keep them alive, and cleanup is left to delTab and the destructor. A check in each frame
 * lifts the shown view while a window stands inside it.
 */
#include "Classes/ui/SFTableView.h"

#include "Classes/runtime/GlobalData.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/SFFontManager.h"
#include "engine/input/touches.h"

using namespace engine;
using namespace ui;

SFTableView::SFTableView() {
    // Paired with the call in the destructor, so a form counts from its making to its end, whether
    // or not it is on the stage.
    GlobalData::shared()->tabFormOpened();
}

SFTableView::~SFTableView() {
    GlobalData::shared()->tabFormClosed();
    for (const Tab& tab : tabs_) tab.view->cleanup(); // those that are not shown stand in no tree
}

bool SFTableView::keyBackClicked() {
    return (shown_ && shown_->keyBackClicked()) || SFForm::keyBackClicked();
}

void SFTableView::onEnter() {
    scheduleUpdate();
    SFForm::onEnter();
}

// A question that the view has opened dims the tabs and the close button, too.
void SFTableView::update(float) {
    constexpr int kUsual = 0, kOverTabs = 100;
    if (!shown_) return;
    // Climbs from the uppermost window towards the root. It ends at the shown view if that holds
    // the window or is the window, and at null otherwise, which puts the view back to its usual
    // height.
    const Node* window = touches().getUppermostWindow();
    while (window && window != shown_) window = window->getParent();
    const int z = window ? kOverTabs : kUsual;
    if (shown_->getZOrder() != z) shown_->setZOrder(z);
}

void SFTableView::addTab(const Text& title, Node* view) {
    const Style style{.font = "font3", .size = TarroShare::getStrLength(title.shown) > 3 ? "size0" : "size1"};
    Tab tab{view, button({"tab_1_u.png", "tab_1_s.png"}, title, {}, style)};
    add(getContainer(), tab.button);
    tabs_.push_back(std::move(tab));
    showTable();
}

bool SFTableView::delTab(int index) {
    if (index < 0 || index >= countOfTab()) return false;
    // A copy, whose references keep button and view alive after the erasure, until both have been
    // taken out and the view is cleaned up.
    const Tab tab = tabs_[size_t(index)];
    tabs_.erase(tabs_.begin() + index);
    tab.button->removeFromParent();
    tab.view->removeFromParent(false);
    tab.view->cleanup();
    selected_ = std::min(selected_, countOfTab() - 1);
    showTable();
    return true;
}

void SFTableView::setSelect(int index) {
    if (index != selected_) FlyWordView::turnPage();
    selected_ = index;
    showTable();
}

void SFTableView::setBadge(int index, bool isSeen) {
    if (index < 0 || index >= countOfTab()) return;
    Node* const button = tabs_[size_t(index)].button;
    // Removed first in either case, so repeated calls never pile up badges.
    button->removeChildByTag(kBadge);
    if (!isSeen) return;
    add(button, picture("mai_num_bg1.png"), {.at = {-11, -8}, .from = UpRight, .tag = kBadge, .z = 1})
        ->setScale(0.85f);
}

Rect SFTableView::getTabsBox() const {
    if (tabs_.empty()) return {};
    const Rect first = tabs_.front().button->getWorldBox(), last = tabs_.back().button->getWorldBox();
    return {first.origin, {last.right() - first.left(), first.size.height}};
}

void SFTableView::showTable() {
    constexpr float kFirst = 90, kWidth = 132, kBelowTop = 26;
    // Also catches the -1 that delTab leaves when the last tab has gone, and whatever setSelect
    // was given out of range.
    if (selected_ < 0 || selected_ >= countOfTab()) selected_ = 0;

    const SFFontManager* styles = SFFontManager::shared();
    for (int i = 0; i < countOfTab(); ++i) {
        SFMenuItemImage* button = tabs_[size_t(i)].button;
        const bool isSelected = i == selected_;
        button->setCallback({this, &SFTableView::setSelect, i});
        button->setPosition(kFirst + kWidth * float(i), getContainer()->getContentSize().height - kBelowTop);
        if (isSelected)
            button->selected();
        else
            button->unselected();
        button->getCaption()->setColor(styles->getFontColor(isSelected ? "selFormLabColor" : "formLabColor"));
        button->getCaption()->setOutline(
            styles->getFontColor(isSelected ? "selFormLabStroke" : "formLabStroke"), 1.5f);
    }

    Node* view = tabs_.empty() ? nullptr : tabs_[size_t(selected_)].view.get();
    // A tab added beside the selected one ends here: the buttons are placed anew, but the shown
    // view doesn't leave the stage and enter it again.
    if (view == shown_) return;
    if (shown_) shown_->removeFromParent(false); // its clocks go on when it is shown again
    shown_ = view;
    if (view) getContainer()->addChild(view);
}
