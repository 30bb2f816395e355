// Education: each lesson proposes new bonuses for a hero's three base attributes. They stand beside the
// present ones until the player takes them or keeps the old.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/GearTrial.h"
#include "Classes/ui/HeroColumn.h"
#include "Classes/ui/HeroFigure.h"
#include "Classes/ui/HeroScreen.h"
#include "Classes/ui/SFCheckBox.h"

#include <array>

class ModelHero;
class SFActionEvent;

class EducateHeroView : public engine::Layer, public HeroScreen {
public:
    static EducateHeroView* create() { return engine::make<EducateHeroView>(); }
    bool init() override;
    void onEnter() override;
    void beginWith(int hero, int) override { heroes_->beginWith(hero); }

private:
    void initLineView();
    void selectHero();
    void updateEducate();
    void tellOutlook();
    void updateModel(SFActionEvent* event);
    void cmd_handder(SFActionEvent* event); // the tutorial presses the button
    engine::Node* armyAddAttribute(bool isNew, const ModelHero& hero) const;
    void armyAddButton(const char* caption, void (EducateHeroView::*pressed)(), engine::Point at);
    void setSfCheckBoxArrayIsSelect(int type);

    void requestWash();
    void requestSwitch();
    void requestKeep();

    engine::Ref<HeroColumn> heroes_;
    engine::Ref<HeroFigure> figure_;
    engine::Ref<engine::Node> info_, choice_; // all about the hero, and of that what a lesson changes
    std::array<engine::Ref<SFCheckBox>, 4> types_;
    engine::Ref<engine::Label> reborn_, kind_, skill_, purse_, uses_, outlook_, least_;
    engine::Ref<GearTrial> trial_; // of his new bonuses
    int type_ = 0;                 // what kind of lesson comes next
    ViewNotify notify_;
};
