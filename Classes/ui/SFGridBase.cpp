/*
 * Keeps an ordered list of cells and a count of how many of them show. A layout puts that many
 * from the front into the holder, at the slots a subclass works out, and takes the rest out of it.
 * Each layout and each frame's update then compare the slots with the enclosing scroll area.
 */
#include "Classes/ui/SFGridBase.h"

#include "Classes/ui/InSight.h"
#include "Classes/ui/SFScollArea.h"

#include <cstddef>

using namespace engine;

bool SFGridBase::init() {
    if (!SFControl::init()) return false;
    setAnchorPlaces(true);
    setAnchor(0, 1);
    return true;
}

void SFGridBase::onEnter() {
    scheduleUpdate(); // here: a clean-up ends it
    SFControl::onEnter();
}

void SFGridBase::addGrids(const Grids& grids) {
    if (grids.empty()) return;
    grids_.insert(grids_.end(), grids.begin(), grids.end());
    // All cells show afterwards, even those setVisibleIndex had held back.
    shown_ = grids_.size();
    needLayout();
}

void SFGridBase::addGrid(Node* grid, bool layOut) {
    insertGrid(grid, grids_.size(), layOut);
}

void SFGridBase::insertGrid(Node* grid, size_t index, bool layOut) {
    index = std::min(index, grids_.size());
    grids_.insert(grids_.begin() + ptrdiff_t(index), grid);
    if (!layOut) return;
    // The new cell must fall inside the count: with 3 of 5 showing, an insert at 4 gives max(3, 4)
    // + 1 = 5.
    shown_ = std::max(shown_, index) + 1;
    needLayout();
}

void SFGridBase::removeGrids(const Grids& grids) {
    for (Node* grid : grids) {
        // Keeps the cell alive when the list drops its reference, as it is still needed for
        // removeFromParent. A node that is not in the list keeps its parent.
        const Ref<Node> kept(grid);
        if (std::erase(grids_, kept) > 0) grid->removeFromParent();
    }
    // The count is only capped, so a held-back cell may move up into the gap.
    shown_ = std::min(shown_, grids_.size());
    needLayout();
    if (SFScollArea* area = scrollArea()) area->contentShrank();
}

void SFGridBase::removeAll() {
    // The braces build a separate list, so erasing from grids_ does not disturb the loop.
    removeGrids({grids_.rbegin(), grids_.rend()});
}

void SFGridBase::setVisibleIndex(size_t index) {
    shown_ = std::min(index + 1, grids_.size());
    needLayout();
}

void SFGridBase::needLayout() {
    Node* holder = getHolder();
    holder->setContentSize(getExtent());
    for (size_t i = 0; i < grids_.size(); ++i) {
        Node* grid = grids_[i];
        if (i >= shown_) {
            grid->removeFromParent();
            continue;
        }
        if (grid->getParent() != holder) holder->addChild(grid, 1);
        // Slots give the lower left corner. A cell of 780 by 100 anchored in its middle is
        // therefore moved by a further (390, 50).
        grid->setPosition(getSlot(i).origin + (grid->getAnchorPlaces() ? grid->anchorInPoints() : Point()));
    }
    updateCellVisible();
}

SFScollArea* SFGridBase::scrollArea() {
    // Starts at the holder, not at this list, because the scroll area may lie between the two.
    Node* node = getHolder();
    while (node && !dynamic_cast<SFScollArea*>(node)) node = node->getParent();
    return static_cast<SFScollArea*>(node);
}

Rect SFGridBase::getSight(const SFScollArea& area) {
    return getHolder()->getWorldTransform().inverse().boundsOf(area.getWorldBox());
}

bool SFGridBase::isInSight(size_t index) {
    const SFScollArea* area = scrollArea();
    return !area || getSight(*area).contains(getSlot(index).centre());
}

void SFGridBase::updateCellVisible() {
    if (const SFScollArea* area = scrollArea())
        showInSight(grids_, shown_, getSight(*area), [this](size_t i) { return getSlot(i); });
}
