/*
 * Shows the chosen text on a menu item and builds the list anew at each opening. The node open_
 * holds the scrolling list and an item as large as the screen that closes it, and it also serves
 * as the sign that the box is open: openBox sets it, closeBox removes and clears it. A tap on a
 * cell goes to selectCallBack, which stores the choice, closes the list and then tells the owner.
 */
#include "Classes/ui/SFDropDownBox.h"
#include "engine/input/touches.h"

using namespace engine;

namespace {
constexpr ui::Style kText{.font = "font4"};
constexpr float kInset = 12;
} // namespace

SFDropDownBox* SFDropDownBox::create() {
    constexpr float kHeight = 40; // enough for a finger
    const Size text = ui::label(std::string("abcdefgh"), kText)->getContentSize();
    return getSFDropDownBox({text.width * 1.1f, kHeight});
}

bool SFDropDownBox::init(Size size) {
    setContentSize(size);
    shown_ = ui::label("", kText);
    SFScale9Sprite* ground = ui::panel("iap_cell_bg2.png", size);
    box_ = MenuItemSprite::create(ground, nullptr, {this, &SFDropDownBox::openBox});
    ui::add(this, {
                      {box_, {.anchor = DownLeft}},
                      {shown_, {.at = {kInset, 0}, .from = MiddleLeft, .anchor = MiddleLeft}},
                  });
    return true;
}

void SFDropDownBox::boxAddItem(const std::string& text) {
    if (texts_.empty()) setString(text);
    texts_.push_back(text);
}

void SFDropDownBox::setItems(const std::vector<std::string>& texts, int index) {
    if (texts == texts_ && index == index_) return; // an open list stays open
    closeBox();
    texts_ = texts;
    // The inner maximum keeps the upper bound from becoming -1 when there are no texts. Of three
    // texts, index 5 chooses the last, 2.
    index_ = std::clamp(index, 0, std::max(0, int(texts.size()) - 1));
    setString(texts.empty() ? "" : texts[size_t(index_)]);
}

MenuItem* SFDropDownBox::makeCell(int index) {
    const Size size = getContentSize();
    Node* ground = ui::panel("bg1.png", size);
    ui::add(ground, ui::label(texts_[size_t(index)], kText),
            {.at = {kInset, 0}, .from = MiddleLeft, .anchor = MiddleLeft});
    return MenuItemSprite::create(ground, nullptr, {this, &SFDropDownBox::selectCallBack, index});
}

void SFDropDownBox::openBox() {
    constexpr int kOverAll = 1000;
    constexpr int kAhead = 3; // touch priorities: before the lists that may lie under this one
    if (getIsOpen()) return closeBox();

    const Size cell = getContentSize(), area = touchArea_.size;
    // An area 500 wide holds three cells of 160; one narrower than a cell still gets one column,
    // which also keeps the division below from failing.
    const int columns = area.width > 0 ? std::max(1, int(area.width / cell.width)) : columns_;
    // Rounds up, so 11 texts in two columns take 6 rows.
    const int rows = (int(texts_.size()) + columns - 1) / columns;
    const Rect box = getWorldBox(), screen(adapterGetdScnVisibleOrigin(), adapterGetVisibleSize());
    const float below = box.bottom() - screen.bottom(), above = screen.top() - box.top();
    Size size{float(columns) * cell.width, float(rows) * cell.height};
    if (area.height > 0) size.height = std::min(size.height, area.height);
    // Upward only if the list doesn't fit below and there is more room above. A list of 400 with
    // 150 below and 300 above opens upward and is cut to 300; the rest is reached by dragging.
    const bool opensUpward = size.height > below && above > below;
    size.height = std::min(size.height, opensUpward ? above : below);

    const int priority = touches().getPriority(box_) - kAhead;
    SFRoll* const list = SFRoll::rollWithViewSize(size);
    list->setCellSize(cell);
    list->setTouchPriority(priority);
    list->setKeypadEnabled(true);
    for (int i = 0; i < int(texts_.size()); ++i) list->addNode(makeCell(i), 0, i);
    MenuItem* const beside = MenuItem::create({this, &SFDropDownBox::closeBox});
    beside->setContentSize(screen.size);
    beside->setTouchPriority(priority);
    // Zero if the list fits to the right of the box's left edge, else the shift to the left: a box
    // at 700 and a list 320 wide on a screen ending at 960 give -60.
    const float left = std::min(0.0f, screen.right() - box.left() - size.width);
    open_ = ui::add(this, Node::create());
    ui::add(open_, {{beside, {.at = toLocal(screen.origin), .anchor = DownLeft}},
                    {list, {.at = {left, opensUpward ? cell.height : -size.height}}}});
    // Noted before the box is raised, since closeBox puts this value back.
    closedZ_ = getZOrder();
    setZOrder(kOverAll);
}

void SFDropDownBox::closeBox() {
    if (!getIsOpen()) return;
    open_->removeFromParent();
    open_ = nullptr;
    setZOrder(closedZ_);
}

bool SFDropDownBox::keyBackClicked() {
    if (!getIsOpen()) return false;
    closeBox();
    return true;
}

void SFDropDownBox::selectCallBack(int index) {
    index_ = index;
    setString(texts_[size_t(index)]);
    // Closed before the callback, so the owner finds the box at rest and may give it new items.
    closeBox();
    callback_(this);
}
