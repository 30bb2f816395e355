/*
 * Builds a window with two tabs and decides which is in front. The arena is there for everybody;
 * the throne is added if the lord has come far enough and its screen can be made. The ways in by
 * screen name and by hook both build the same window through create() and then choose their tab
 * over the one that init() has chosen.
 */
#include "Classes/campaign/QunYingHuiView.h"

#include "Classes/campaign/ArenaView.h"
#include "Classes/models/GameHour.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/Screens.h"

using namespace engine;

REGISTER_SCREEN(QunYingHuiView);

namespace {

constexpr int kArena = 0, kThrone = 1; // tabs

// Both are set as the program starts; they exist for the sake of the calls that make the window
// known.
const bool registered = screens::add("ArenaView", [] { return QunYingHuiView::createForDuels(); });
const auto answered =
    hooks::QunYingHuiView::switchTOKingFightView.answer(QunYingHuiView::switchTOKingFightView);

bool isThroneOpen() { // also for those who have no kingdom yet
    const events::Obstacle obstacle = events::kThrone.getObstacle(getLord());
    return obstacle == events::Nothing || obstacle == events::NoKingdom;
}

} // namespace

bool QunYingHuiView::init() {
    if (!Layer::init()) return false;
    tabs_ = SFTableView::tableView(kWindowWidth, kWindowHeight);
    tabs_->setCloseCallBack({static_cast<CCWinForm*>(this), &CCWinForm::closeCCWinForm});
    addChild(tabs_);
    tabs_->addTab("QunYingHuiView_Majestic", ArenaView::create());
    Node* const throne = isThroneOpen() ? screens::create("KingMainView") : nullptr;
    if (!throne) return true;
    tabs_->addTab("KingFightView_Throne", throne);
    // To have the tab isn't enough: the event must admit him and the contest must be on at this
    // hour, else the arena is in front.
    const bool isOn = events::kThrone.admits(getLord()) && calendar::throne::kContest.hold(getGameHour());
    tabs_->setSelect(isOn ? kThrone : kArena);
    return true;
}

QunYingHuiView* QunYingHuiView::createForDuels() {
    QunYingHuiView* const window = create();
    window->tabs_->setSelect(kArena);
    return window;
}

void QunYingHuiView::closeCCWinForm() {
    hooks::GuideMgr::triggerGuideEvent(lesson::ArenaLeft);
    removeFromParent();
}

void QunYingHuiView::switchTOKingFightView() {
    QunYingHuiView* const window = create();
    window->tabs_->setSelect(kThrone); // the arena stays in front while there is no throne
    ActiveOption::openOver(window);
}
