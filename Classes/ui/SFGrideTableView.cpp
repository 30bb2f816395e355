/*
 * Builds a scroll area with a container inside it, and the cells stand in that container instead
 * of in the list itself. The base class asks for slots and extent during each layout; the override
 * here then fits the ground, the separator lines and the highlight to the result. Titles and lines
 * are children of the list, outside the scroll area, so they stay put while rows move.
 */
#include "Classes/ui/SFGrideTableView.h"

#include "Classes/ui/Listing.h"

using namespace engine;

SFGrideTableView* SFGrideTableView::gridViewWithGrids(Size view, const GridTableViewMargin& margin,
                                                      const Grids& grids) {
    SFGrideTableView* table = make<SFGrideTableView>(view, margin);
    table->addGrids(grids);
    return table;
}

bool SFGrideTableView::init(Size view, const GridTableViewMargin& margin) {
    if (!SFGridBase::init()) return false;
    // Must come before the titles and lines are made, since both are worked out from margin_.
    margin_ = margin;

    area_ = SFScollArea::scrollAreaWithRect({{}, view});
    area_->setLockHorizontal(!margin.horizontal);
    area_->setLockVertical(margin.horizontal);
    addChild(area_, 1);
    container_ = Node::create();
    container_->setAnchor(0, 1);
    // Hung by its upper left corner from the top of the view, so added rows extend it downwards.
    area_->addControl(container_, {0, view.height});
    ground_ = ui::add(container_, ui::listGround({}), {.anchor = DownLeft, .z = -1});

    constexpr float kTitles = 46;
    setContentSize({view.width, view.height + (margin.titles.empty() ? 0 : kTitles)});
    std::vector<ui::Heading> titles;
    // The size before the push is the index of the column this title belongs to.
    for (const ColumnTitle& title : margin.titles)
        titles.push_back({title.words, getColumnPosByCol(int(titles.size())).x});
    if (!titles.empty())
        ui::add(this, ui::headings(view.width, titles), {.at = {0, view.height + 3}, .anchor = DownLeft});
    addLines();
    return true;
}

// The lines lie just outside the upper and lower edge of the view. They start hidden, and
// needLayout decides when they show.
void SFGrideTableView::addLines() {
    constexpr float kThick = 2;
    const Size view = area_->getContentSize();
    const auto line = [this](const char* picture, Point centre, Size size) {
        SFScale9Sprite* made = ui::panel(picture, size);
        made->setAnchor(0.5f, 0.5f);
        made->setPosition(centre);
        made->setVisible(false);
        addChild(made);
        lines_.emplace_back(made);
    };
    if (margin_.topLine)
        line("hr_line.png", {view.width / 2, view.height + kThick / 2}, {view.width, kThick});
    if (margin_.bottomLine) line("hr_line.png", {view.width / 2, -kThick / 2}, {view.width, kThick});
}

float SFGrideTableView::getColumnWidth(int column) const {
    // The cast turns a negative column into a huge number, so that too gets the full cell width.
    if (size_t(column) >= margin_.titles.size()) return margin_.cell.width; // it has none
    float all = 0;
    for (const ColumnTitle& title : margin_.titles) all += title.share;
    // Shares are relative: 1, 1 and 2 in a cell 700 wide give 175, 175 and 350.
    return margin_.cell.width * margin_.titles[size_t(column)].share / all;
}

Point SFGrideTableView::getColumnPosByCol(int column) const {
    // Half of its own width plus all columns before it: with widths 175, 175 and 350, column 2 has
    // its middle at 175 + 350 = 525.
    float x = getColumnWidth(column) / 2;
    for (int i = 0; i < column; ++i) x += getColumnWidth(i);
    return {x, margin_.cell.height / 2};
}

Rect SFGrideTableView::getSlot(size_t index) const {
    // Rows are placed by how many come after them: of 3 rows 100 high, row 0 starts at y = 200.
    // Sideways, it is the number before that counts.
    const float before = float(index), after = float(getShown() - int(index) - 1);
    return {margin_.horizontal ? Point{margin_.cell.width * before, 0}
                               : Point{0, margin_.cell.height * after},
            margin_.cell};
}

Size SFGrideTableView::getExtent() const {
    const float count = float(getShown());
    return margin_.horizontal ? Size{margin_.cell.width * count, margin_.cell.height}
                              : Size{margin_.cell.width, margin_.cell.height * count};
}

// Uses the area, the container and the ground, so no cells may be added before init has made them.
void SFGrideTableView::needLayout() {
    SFGridBase::needLayout();
    ground_->setVisible(margin_.hasGround && getShown() > 0);
    ground_->setContentSize(getExtent());
    const Size all = getExtent(), view = area_->getContentSize();
    for (const auto& line : lines_) line->setVisible(all.width > view.width || all.height > view.height);
    if (!highlight_) return;
    // The choice is remembered as a cell, not as an index. The highlight thus follows its row when
    // others are inserted before it, and hides once that row has left the list.
    const auto place = std::find(getGrids().begin(), getGrids().end(), selected_.get());
    highlight_->setVisible(place != getGrids().end());
    if (highlight_->isVisible())
        highlight_->setPosition(getSlot(size_t(place - getGrids().begin())).centre());
}

void SFGrideTableView::cellDidSelected(int index, std::string_view highlight) {
    // An index out of range leaves the earlier choice as it is.
    if (index < 0 || index >= int(getGrids().size())) return;
    selected_ = getGrids()[size_t(index)].get();
    if (!highlight_) {
        highlight_ = ui::panel(
            highlight, {margin_.cell.width - margin_.gap.width, margin_.cell.height - margin_.gap.height});
        highlight_->setAnchor(0.5f, 0.5f);
        container_->addChild(highlight_, 2); // over the row, whatever ground that has
    }
    // The layout also moves the highlight to the newly chosen row.
    needLayout();
}
