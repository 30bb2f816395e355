// The cells of the lists in which the player's gear stands. What they show, and what a tap does, says the
// screen that makes them.
#pragma once

#include "Classes/ui/HeroColumn.h"

// A hero beside the list of what he wears.
class UpdateEquipHeroCell : public EnahceHeroCell {
public:
    static UpdateEquipHeroCell* updateEquipHeroCell(const SFGrideTableView* grid, int index) {
        return engine::make<UpdateEquipHeroCell>(grid, index);
    }
    bool init(const SFGrideTableView* grid, int index);
};

// A piece of gear with its name and level, in the list of what a hero wears.
class EquipNewCell : public TouchableCellBase {
public:
    static EquipNewCell* equipNewCell(const SFGrideTableView* grid, int index) {
        return engine::make<EquipNewCell>(grid, index);
    }
    bool init(const SFGrideTableView* grid, int index);

    void setName(const std::string& name);                                     // a long one is made smaller
    void setColor(engine::Colour colour) override { name_->setColor(colour); } // of the name
    void setImageNew(const std::string& file) { picture_->setPicture(file); }
    void setManStr(const std::string& level) { level_->setString(level); }
    void setvisibleSelectSprite(bool isSelected) { mark_->setVisible(isSelected); }

private:
    engine::Ref<engine::Sprite> picture_, mark_;
    engine::Ref<engine::Label> name_, level_;
};

// A place of the store house, which is a button.
//
//     EquipmentCell* cell = EquipmentCell::equipmentNewCell(item.getRid(), EquipmentCell::Held);
//     cell->setCallback({this, &StoreHouseView::menuItemCallBack, item.getId()});
class EquipmentCell : public engine::MenuItemImage {
public:
    enum State { Empty, Held, Awaiting };         // who waits to be claimed carries an hourglass
    static constexpr int kOpen = -1, kLocked = 0; // empty places: the player's own, and those still to buy

    static EquipmentCell* equipmentNewCell(int equipmentId, State state) {
        return engine::make<EquipmentCell>(equipmentId, state);
    }
    bool init(int equipmentId, State state);

    // An empty place has neither of the two marks.
    void setSelectIsVisible(bool isVisible);
    void setStatusIsVisible(bool isVisible); // the hourglass

private:
    State state_ = Empty;
    engine::Ref<engine::Node> selection_, hourglass_;
};
