/*
 * Builds a tabbed window that holds a single tab, and fails when the window beneath it cannot
 * start.
 */
#include "Classes/kingdomwar/LargeActivityPage.h"

#include "Classes/kingdomwar/LargeActivitiesView.h"
#include "Classes/runtime/Screens.h"

REGISTER_SCREEN(LargeActivityPage);

bool LargeActivityPage::init() {
    if (!TabWindow::init()) return false;
    getTabs()->addTab("LargeActivitiesView_Titile", LargeActivitiesView::create());
    return true;
}
