/*
 * Puts a tab form into a window and closes that window on the form's close button or on the
 * CloseTabs message.
 */
#include "Classes/ui/TabWindow.h"

#include "Classes/runtime/LocalMessages.h"

bool TabWindow::init() {
    if (!CCWinForm::init()) return false;
    tabs_ = SFTableView::tableView(kWindowWidth, kWindowHeight);
    tabs_->setCloseCallBack({this, &TabWindow::closeCCWinForm});
    addChild(tabs_);
    notify_.addObserver(LocalMessage::CloseTabs, this, &TabWindow::closeCCWinForm);
    return true;
}
