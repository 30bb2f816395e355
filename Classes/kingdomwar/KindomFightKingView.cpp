/*
 * Gathers three separately built pages as tabs of one window, which is either opened by its
 * registered name or put over the present scene by open with a tab already selected. Closing it
 * tells the guide first and then leaves the rest to TabWindow.
 */
#include "Classes/kingdomwar/KindomFightKingView.h"

#include "Classes/kingdomwar/KindomFightBattleHistoryView.h"
#include "Classes/kingdomwar/KindomFightHelpView.h"
#include "Classes/kingdomwar/KindomFightKingHistoryView.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/Lessons.h"
#include "Classes/runtime/OpenWindows.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"

REGISTER_SCREEN(KindomFightKingView);

bool KindomFightKingView::init() {
    if (!TabWindow::init()) return false;
    // open hands a Tab to setSelect, so the first two pages have to be added in the order of that
    // enum: History is 0, Help is 1.
    getTabs()->addTab("KindomFightKingView_ChaoDaiJi", KindomFightKingHistoryView::create());
    getTabs()->addTab("KindomFightKingView_Help", KindomFightHelpView::create());
    Node* const wars = KindomFightBattleHistoryView::getKindomFightBattleHistoryView();
    wars->setPosition((kWindowWidth - wars->getContentSize().width) / 2, 0);
    getTabs()->addTab("KindomFightKingView_Wars", wars);
    return true;
}

void KindomFightKingView::closeCCWinForm() {
    hooks::GuideMgr::triggerGuideEvent(lesson::ArenaLeft);
    TabWindow::closeCCWinForm();
}

void KindomFightKingView::open(Tab tab) {
    KindomFightKingView* const window = create();
    window->getTabs()->setSelect(tab);
    scenes()->getCurrentScene()->addChild(window, windows::getHeight(SceneOrder::Windows));
}
