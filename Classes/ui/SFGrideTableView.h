// The list that most screens use: one row a cell, in a scroll area of its own, with a title for each column
// if wanted, separator lines and a highlight on the chosen row.
//
//     goods_ = SFGrideTableView::gridViewWithGrids({700, 500}, {.cell = {700, 100}});
//     ...
//     goods_->removeAll();
//     goods_->addGrids(cells);
//     goods_->cellDidSelected(cell->getIndex(), "gride_cell_bg_select.png");
#pragma once

#include "Classes/ui/Layout.h"
#include "Classes/ui/SFGridBase.h"
#include "Classes/ui/SFScollArea.h"

struct ColumnTitle {
    ColumnTitle(const auto& words, float share = 1) : words(words), share(share) {}

    ui::Text words;
    float share; // how wide its column is, beside the others
};

struct GridTableViewMargin {
    engine::Size cell;                      // a row
    engine::Size gap = {10, 2};             // the ground of a row and the highlight are smaller by this much
    std::vector<ColumnTitle> titles = {};   // in a band of their own above the rows
    bool horizontal = false;                // side by side, scrolled sideways
    bool topLine = true, bottomLine = true; // where rows are cut off: not while there is room for all
    bool hasGround = true;                  // behind all rows; without it what the window shows there
};

class SFGrideTableView : public SFGridBase {
public:
    static SFGrideTableView* gridViewWithGrids(engine::Size view, const GridTableViewMargin& margin,
                                               const Grids& grids = {});
    bool init(engine::Size view, const GridTableViewMargin& margin);

    const GridTableViewMargin& getMargin() const { return margin_; }
    SFScollArea* getScrollArea() const { return area_; }
    engine::Point getColumnPosByCol(int column) const; // the middle of a column, in a row
    float getColumnWidth(int column) const;

    void cellDidSelected(int index, std::string_view highlight); // the picture of the first time stays

private:
    engine::Node* getHolder() override { return container_; }
    engine::Rect getSlot(size_t index) const override;
    engine::Size getExtent() const override;
    void needLayout() override;
    void addLines();

    GridTableViewMargin margin_;
    engine::Ref<SFScollArea> area_;
    engine::Ref<engine::Node> container_, highlight_;
    engine::Ref<SFScale9Sprite> ground_;
    std::vector<engine::Ref<engine::Node>> lines_;
    engine::Weak<engine::Node> selected_;
};
