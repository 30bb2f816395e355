// What a field or a mine yields, who holds it and for how long, and what the player can do about it. The map
// behind it hears the replies.
#pragma once

#include "Classes/ui/BattlePage.h"
#include "Classes/ui/SFForm.h"
#include "Classes/world/ResourceView.h"

class ResourceInfoView : public SFForm {
public:
    static ResourceInfoView* resourceInfoWithGrid(enResType type, int grid) {
        return engine::make<ResourceInfoView>(type, grid);
    }
    bool init(enResType type, int grid);

private:
    void initLabels();
    void initButtons();
    std::string tellWorth(int64_t yield) const;
    std::string tellChoice() const; // before he takes one
    std::string harvestTip() const; // of his own field
    void showMen();                 // who would have to be driven out
    void openFormation() { ahead_->openFormation(this); }

    void requestOccupy();
    void ask(const ui::Text& question, const char* deed, const engine::Callback& confirmed);
    void buttonGiveupClicked();
    void buttonRushHarvestClicked();
    void requestGiveUp();
    void requestRushHarvest();

    enResType type_ = Farmland;
    int grid_ = 0, page_ = 0;
    engine::Ref<BattlePage> place_;
    engine::Ref<BattleAhead> ahead_;
    engine::Ref<engine::Label> army_, men_;
    bool isCareful_ = true; // the first time the player wants to be asked about gaps in his ranks
};
