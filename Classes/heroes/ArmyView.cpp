/*
 * Builds the army window from a table of tabs, adding those that the campaign's step has reached.
 * Three hooks lead into open(), which creates the window, selects the wanted tab and only then
 * lays it over the scene. While it stands, a local message can still change the tab.
 */
#include "Classes/heroes/ArmyView.h"

#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "rules/OpeningRules.h"

using namespace engine;

namespace {

struct TabInfo {
    const char *caption, *view;
    int fromGameStep;
};
// The tavern and the sciences open together. Until then the formation stands alone, whatever is asked for.
static_assert(opening::kTavern == opening::kSciences);
// In the order of ArmyView::Tab, whose numbers are passed to setSelect() and isTabSelect() as they
// are: a row moved here needs the same move there.
constexpr TabInfo kTabs[] = {
    {"ArmyView_Recruit", "RecuitViewList", opening::kTavern},
    {"ArmyView_Lineup", "ArmyFormationView", 0},
    {"ArmyView_ScienceTechnology", "ArmySctienceList", opening::kSciences},
};

const auto recruits =
    hooks::ArmyView::switchTableViewRecruit.answer([] { ArmyView::open(ArmyView::Recruit); });
const auto forms =
    hooks::ArmyView::switchTableViewFormation.answer([] { ArmyView::open(ArmyView::Formation); });
const auto studies =
    hooks::ArmyView::switchTableViewScience.answer([] { ArmyView::open(ArmyView::Science); });

} // namespace

bool ArmyView::init() {
    if (!Layer::init()) return false;
    tabs_ = SFTableView::tableView(kWindowWidth, kWindowHeight);
    tabs_->setCloseCallBack({this, &ArmyView::closeCCWinForm});
    addChild(tabs_);
    const int step = gameWorld()->getModelPlayerInfo()->getGameStep();
    isFormationAlone_ = step < opening::kTavern;
    for (const auto& [caption, view, fromGameStep] : kTabs) {
        if (step >= fromGameStep) tabs_->addTab(caption, screens::create(view));
    }
    notify_.addObserver(LocalMessage::SelectArmyTab, this, &ArmyView::switchToTableRecruit);
    return true;
}

void ArmyView::closeCCWinForm() {
    // A lone formation is the first tab added although Formation is 1, so that number doesn't fit
    // it and the flag has to answer.
    if (isFormationAlone_ || tabs_->isTabSelect(Formation))
        hooks::GuideMgr::triggerGuideEvent(lesson::FormationLeft);
    // Last, since the parent may hold the only reference to the window.
    removeFromParent();
}

void ArmyView::open(Tab tab) {
    ArmyView* window = create();
    window->tabs_->setSelect(tab);
    ActiveOption::openOver(window);
}

void ArmyView::switchToTableRecruit(SFActionEvent* event) {
    tabs_->setSelect(json::integer(event->getArgument(0)));
}
