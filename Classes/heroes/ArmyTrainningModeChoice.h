// Asks for a better training mode. The higher the VIP level, the more there are to choose from.
#pragma once

#include "Classes/ui/DialogueBaseView.h"

class ArmyTrainningModeChoice : public DialogueBaseView {
public:
    // For a hero in training. The function is called with the dialog once the player has decided.
    static ArmyTrainningModeChoice* trainningModeChoice(int hero, const engine::Callback& confirmed) {
        return engine::make<ArmyTrainningModeChoice>(hero, confirmed);
    }
    bool init(int hero, const engine::Callback& confirmed);

    int getHero() const { return hero_; }
    int getMode() const { return chosen_; }

private:
    void modeChoice(int mode);
    void confirmCallBack();
    int lessonsIn(int mode) const; // what is left of his time would bring so much experience
    std::string tellLessons(int mode) const;

    int hero_ = 0, present_ = 0, chosen_ = 0;
    engine::Callback confirmed_;
    engine::Ref<SFMenuItemImage> ok_;
};
