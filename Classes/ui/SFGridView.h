// Cells of one size in columns, row after row from the top, for the content of a scroll area.
//
//     SFGridView* mails = SFGridView::gridViewWithGrids({.cell = {780, 100}}, cells);
//     area->addControl(mails, {0, area->getContentSize().height});
#pragma once

#include "Classes/ui/SFGridBase.h"

struct GridViewMargin {
    engine::Size cell;
    int columns = 1;
    float top = 0, left = 0, right = 0, bottom = 0; // free around all cells
};

class SFGridView : public SFGridBase {
public:
    static SFGridView* gridViewWithGrids(const GridViewMargin& margin, const Grids& grids = {});

    const GridViewMargin& getMargin() const { return margin_; }
    void setMargin(const GridViewMargin& margin);

private:
    int getRowNum() const;
    engine::Rect getSlot(size_t index) const override;
    engine::Size getExtent() const override;

    GridViewMargin margin_;
};
