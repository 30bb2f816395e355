// A closed box that shows the chosen one of several texts. A tap opens the list of all, a second one, there
// or beside the list, closes it.
//
//     level_ = SFDropDownBox::getSFDropDownBox({160, 40});
//     for (int level = 0; level <= 100; level += 10) level_->boxAddItem(convertToString(level));
//     level_->setDropTarget({this, &TeamView::changeLevel});
//
// The list opens where there is room and lies over what stands around the box; a long one can be dragged.
#pragma once

#include "Classes/ui/Layout.h"
#include "Classes/ui/SFRoll.h"

class SFDropDownBox : public engine::Node {
public:
    static SFDropDownBox* getSFDropDownBox(engine::Size size) { return engine::make<SFDropDownBox>(size); }
    static SFDropDownBox* create(); // for short texts
    bool init(engine::Size size);

    void boxAddItem(const std::string& text);                        // the first one shows at once
    void setItems(const std::vector<std::string>& texts, int index); // all anew, and the chosen one
    // After a choice, with the box.
    void setDropTarget(const engine::Callback& callback) { callback_ = callback; }
    int getIndex() const { return index_; }
    const std::string& getString() const { return shown_->getString(); }
    void setString(const std::string& text) { shown_->setString(text); }
    // Of the list. With a touch area it has as many as fit into that, and is not higher either.
    void setCol(int columns) { columns_ = columns; }
    void setTouchArea(const engine::Rect& area) { touchArea_ = area; }

    bool getIsOpen() const { return open_; }
    void openBox(); // or closes it
    void closeBox();
    bool keyBackClicked() override; // closes the list first

private:
    engine::MenuItem* makeCell(int index);
    void selectCallBack(int index);

    std::vector<std::string> texts_;
    engine::Ref<engine::MenuItem> box_;
    engine::Ref<engine::Label> shown_;
    engine::Ref<engine::Node> open_; // the list, and all around it what closes it
    engine::Callback callback_;
    engine::Rect touchArea_;
    int columns_ = 2, index_ = 0, closedZ_ = 0;
};
