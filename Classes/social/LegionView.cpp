/*
 * Keeps the tabs of the legions' window in step with the player's membership. The list is there
 * from init() on; the other tabs are made and removed by updateTabs() when the id of his legion
 * changes. A wish to see the arts first waits in isForArts_ until their tab exists.
 */
#include "Classes/social/LegionView.h"

#include "Classes/runtime/Screens.h"
#include "Classes/social/LegionApplicantListNode.h"
#include "Classes/social/LegionDetailInfoNode.h"
#include "Classes/social/LegionListNode.h"
#include "Classes/social/LegionMemberListNode.h"
#include "Classes/social/LegionTechnologyListNode.h"
#include "rules/Messages.h"

using namespace engine;

REGISTER_SCREEN(LegionView);
static const bool registeredArts =
    screens::add("LegionArtsView", [] { return static_cast<Node*>(LegionView::createForArts()); });

namespace {

template <class Page>
Node* page() {
    return Page::node();
}

// These become tabs 1 to 4 in this order; kArts in showArts() counts on it.
constexpr struct {
    const char* title;
    Node* (*make)();
} kOfMembers[] = {
    {"legion_legionInfo", page<LegionDetailInfoNode>},
    {"legion_legionMember", page<LegionMemberListNode>},
    {"legion_legionTechnology", page<LegionTechnologyListNode>},
    {"legion_legionApplyInfo", page<LegionApplicantListNode>},
};

} // namespace

LegionView* LegionView::createForArts() {
    LegionView* const view = create();
    view->isForArts_ = true;
    // create() has already run init(), when the flag was still unset, so the arts are asked for
    // again here.
    view->showArts();
    return view;
}

bool LegionView::init() {
    if (!Layer::init()) return false;
    tabs_ = SFTableView::tableView(kWindowWidth, kWindowHeight);
    tabs_->setCloseCallBack({static_cast<CCWinForm*>(this), &CCWinForm::closeCCWinForm});
    tabs_->addTab("legion_legionList", LegionListNode::node());
    addChild(tabs_);
    updateTabs();
    notify_.addObserver(messages.legion, this, &LegionView::updateTabs);
    return true;
}

void LegionView::onEnter() {
    CCWinForm::onEnter();
    legions()->requesetModelData();
}

void LegionView::updateTabs() {
    const LegionInfo* const own = legions()->getMyLegionInfo();
    const int legion = own ? own->getId() : kNone;
    // The same legion again leaves the tabs and his choice alone. A change from 7 to kNone, or to
    // 9, removes all but the list; tab 0 is selected first, so that no open tab is deleted.
    if (legion == std::exchange(legion_, legion)) return;
    tabs_->setSelect(0);
    while (tabs_->countOfTab() > 1) tabs_->delTab(1);
    if (!own) return;
    for (const auto& [title, make] : kOfMembers) tabs_->addTab(title, make());
    showArts();
}

void LegionView::showArts() {
    constexpr int kArts = 3; // behind the list, his own legion and its members
    // The flag is cleared only once the tab is there, and then works a single time.
    if (tabs_->countOfTab() > kArts && std::exchange(isForArts_, false)) tabs_->setSelect(kArts);
}
