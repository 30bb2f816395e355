/*
 * Puts the cells together from pictures and labels at fixed offsets, and keeps hold of the parts
 * that change, so that a screen can fill or mark a cell again without making a new one. Cells of a
 * list take their measures from the margin of their grid. A place of the store house picks its
 * image by its state, and makes its marks only when they are first needed.
 */
#include "Classes/equipment/EquipmentCells.h"

#include "Classes/runtime/TarroShare.h"
#include "Classes/ui/LabelExtensions.h"
#include "Classes/ui/Listing.h"

using namespace engine;
using namespace ui;

bool UpdateEquipHeroCell::init(const SFGrideTableView* grid, int index) {
    return EnahceHeroCell::init(grid, index, "select_hero_n.png", "color_yellow1");
}

bool EquipNewCell::init(const SFGrideTableView* grid, int index) {
    if (!TouchableCellBase::init()) return false;
    const GridTableViewMargin& margin = grid->getMargin();
    const float middle = margin.cell.height / 2, left = margin.gap.width / 2;
    setContentSize(margin.cell);
    setAnchor(0.5f, 0.5f);
    setIndex(index);

    picture_ = add(this, picture("equip_2999.png"), startingAt(left + 20, middle));
    picture_->setScale(0.6f);
    mark_ = add(this, picture("select_greens.png"), {.at = {left + 20 + 0.3f * 95, middle}});
    mark_->setScale(0.6f);
    mark_->setVisible(false);
    const float right = left + 92;
    name_ = add(this, label(""), startingAt(right, middle + 16));
    level_ = label("", {.colour = "color4"});
    add(this, line({label("Common_Level3", {.font = "font2", .colour = "color4"}), level_}, 4),
        {right, middle - 16});
    add(this, rowGround({margin.cell.width - margin.gap.width, margin.cell.height - 6}, index),
        {.from = Centre, .z = -1});
    return true;
}

void EquipNewCell::setName(const std::string& name) {
    const float room = getContentSize().width - name_->getPosition().x - 16;
    // The text comes before fitWidth, which has to measure the new name. The room runs from where
    // the label stands to 16 short of the cell's edge.
    name_->setString(name);
    fitWidth(name_, room);
}

bool EquipmentCell::init(int equipmentId, State state) {
    // Kept before anything else, since setStatusIsVisible below asks for it. For an Empty place
    // equipmentId is no piece but kOpen or kLocked.
    state_ = state;
    const std::string file = state != Empty         ? TarroShare::getEquipmentImageFile(equipmentId)
                             : equipmentId == kOpen ? "equip_none_bg1.png"
                                                    : "equip_none_bg.png";
    if (!MenuItemImage::init(file, {}, {}, {})) return false;
    setStatusIsVisible(state == Awaiting);
    if (state == Empty && equipmentId == kLocked) setOpacity(110);
    return true;
}

void EquipmentCell::setSelectIsVisible(bool isVisible) {
    constexpr int kBelowPicture = -2;
    if (state_ == Empty) return;
    // Made at the first selection, so clearing a cell that was never chosen adds nothing.
    if (isVisible && !selection_)
        selection_ = add(this, picture("select_greens.png"), {.from = Centre, .z = kBelowPicture});
    if (selection_) selection_->setVisible(isVisible);
}

void EquipmentCell::setStatusIsVisible(bool isVisible) {
    if (state_ != Awaiting) return;
    if (!hourglass_)
        hourglass_ =
            add(this, picture("warehouse_hourglass.png"), {.at = {0, -20}, .from = MiddleRight, .z = 1});
    hourglass_->setVisible(isVisible);
}
