// What the two lists of cells share (SFGridView, SFGrideTableView): the cells in their order, their places,
// and that those scrolled out of sight are hidden, so that they cost nothing to draw and take no taps.
#pragma once

#include "Classes/ui/SFControl.h"

class SFScollArea;

class SFGridBase : public SFControl {
public:
    using Grids = std::vector<engine::Node*>;

    void addGrids(const Grids& grids);
    // Without layout it shows with the next change that has it.
    void addGrid(engine::Node* grid, bool layOut = true);
    void insertGrid(engine::Node* grid, size_t index, bool layOut = true);
    void removeGrids(const Grids& grids);
    void removeGrid(engine::Node* grid) { removeGrids({grid}); }
    void removeAll();
    const std::vector<engine::Ref<engine::Node>>& getGrids() const { return grids_; }

    // The last cell that shows.
    size_t getVisibleIndex() const { return shown_ > 0 ? shown_ - 1 : 0; }
    void setVisibleIndex(size_t index);
    bool isInSight(size_t index); // of the list; at least half of the cell

    bool init() override;
    void onEnter() override;
    void update(float) override { updateCellVisible(); }

protected:
    virtual engine::Node* getHolder() { return this; }    // where the cells stand
    virtual engine::Rect getSlot(size_t index) const = 0; // in the holder
    virtual engine::Size getExtent() const = 0;           // of all slots
    int getShown() const { return int(shown_); }          // so many stand in the holder
    virtual void needLayout();

private:
    void updateCellVisible();
    SFScollArea* scrollArea();
    engine::Rect getSight(const SFScollArea& area); // in the holder

    std::vector<engine::Ref<engine::Node>> grids_;
    size_t shown_ = 0;
};
