// The sciences, which the player raises with military merit: for battle, for the realm, and the formations.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/SFGrideTableView.h"
#include "Classes/ui/TouchableCellBase.h"

class SFActionEvent;

class ArmySctienceCell : public TouchableCellBase {
public:
    static ArmySctienceCell* armySctienceCell(int index, int science, const engine::Callback& upgrade) {
        return engine::make<ArmySctienceCell>(index, science, upgrade);
    }
    bool init(int index, int science, const engine::Callback& upgrade);
    void update(); // a level that has changed while it is shown blinks

private:
    int science_ = 0;
    engine::Ref<engine::Label> name_, merit_, academy_;
    engine::Ref<engine::Label> opening_; // of a formation's next place
    engine::Ref<Node> needs_, complete_;
    engine::Ref<SFMenuItemImage> upgrade_;
};

class ArmySctienceList : public engine::Layer {
public:
    static ArmySctienceList* create() { return engine::make<ArmySctienceList>(); }
    bool init() override;
    void onEnter() override;

private:
    static constexpr int kTabs = 3; // the type of their sciences

    void selectIcon(int tab, int wanted = 0); // a science that is to be seen
    void menuItemCallBack(int tab);
    void updateCells();
    void raise(int science);
    void visitAcademy();
    void upgradeRespone(SFActionEvent* event);
    void cmd_handder(SFActionEvent* event);

    int tab_ = 0;
    engine::Ref<SFMenuItemImage> icons_[kTabs];
    engine::Ref<engine::Sprite> arrow_;
    engine::Ref<engine::Label> merit_, ahead_; // a formation that comes by itself
    engine::Ref<engine::Node> nothing_;
    engine::Ref<SFGrideTableView> sciences_;
    ViewNotify notify_;
};
