/*
 * Places equal cells in columns from the top row down, inside the margins. Heights count up from
 * the bottom row, so every slot depends on how many cells show.
 */
#include "Classes/ui/SFGridView.h"

using namespace engine;

SFGridView* SFGridView::gridViewWithGrids(const GridViewMargin& margin, const Grids& grids) {
    SFGridView* view = make<SFGridView>();
    view->setMargin(margin);
    view->addGrids(grids);
    return view;
}

void SFGridView::setMargin(const GridViewMargin& margin) {
    margin_ = margin;
    needLayout();
}

int SFGridView::getRowNum() const {
    // Rounds up: 7 cells in 3 columns give (7 + 2) / 3 = 3 rows. The column count must not be 0.
    return (getShown() + margin_.columns - 1) / margin_.columns;
}

Rect SFGridView::getSlot(size_t index) const {
    const int column = int(index) % margin_.columns, row = int(index) / margin_.columns;
    // With 3 rows of height 100 and no margin, row 0 starts at y = 200 and row 2 at 0.
    return {{margin_.left + margin_.cell.width * float(column),
             margin_.bottom + margin_.cell.height * float(getRowNum() - row - 1)},
            margin_.cell};
}

Size SFGridView::getExtent() const {
    return {margin_.left + margin_.right + margin_.cell.width * float(margin_.columns),
            margin_.top + margin_.bottom + margin_.cell.height * float(getRowNum())};
}
