/*
 * Builds a form with a grid of buttons that each set off one situation by hand, a talk of the
 * story or a broken connection; init creates the form before the buttons, because addButton puts
 * them into its container.
 */
#include "Classes/settings/TestView.h"

#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/net/TcpConnector.h"

REGISTER_SCREEN(TestView);

bool TestView::init() {
    if (!Layer::init()) return false;
    const Size size = SFForm::getMaxFormSize();
    form_ = SFForm::formWithWidthAndHeight(size.width, size.height);
    form_->setCloseCallBack({this, &TestView::backMainCity});
    addChild(form_);

    addButton("test input", {this, &TestView::testInput});
    addButton("reconnect", {this, &TestView::testReconnect});
    return true;
}

// In rows, from the upper left.
void TestView::addButton(const std::string& caption, const engine::Callback& callback) {
    SFMenuItemImage* button = ui::button(ui::kRedButton, caption, callback);
    const float width = button->getContentSize().width + 10, height = button->getContentSize().height + 10;
    // buttons_ is the count so far and so also the new button's place: with five columns the
    // seventh button finds 6 there and lands in row 1, column 1, both counted from 0.
    const int columns = int((kWindowWidth - 40) / width), row = buttons_ / columns,
              column = buttons_ % columns;
    ++buttons_;
    const Point place = {24 + float(column) * width, -78 - float(row) * height}; // below the title bar
    ui::add(form_->getContainer(), button, {.at = place, .from = UpLeft, .anchor = UpLeft, .z = 1});
}

void TestView::backMainCity() {
    scenes()->removeWith("testView", true);
}

void TestView::testInput() {
    // The ids run 1001, 1002, 1003, 1004 and then start over.
    hooks::StoryMgr::defeated(1001 + talks_++ % 4, "");
}

void TestView::testReconnect() {
    TcpConnector::shared()->breakConnect();
}
