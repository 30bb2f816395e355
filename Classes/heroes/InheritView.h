// Inheritance: one hero gives his level, his rebirths and, if wanted, his education to another. Each can give
// once and receive once. What the other one would be stands beside what he is.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/HeroScreen.h"
#include "Classes/ui/SFDropDownBox.h"
#include "rules/Answers.h"
#include "rules/InheritanceRules.h"
#include "rules/Messages.h"

class ModelHero;
class SFActionEvent;
class SFCheckBox;

class InheritView : public engine::Layer, public HeroScreen {
public:
    static InheritView* create() { return engine::make<InheritView>(); }
    bool init() override;
    void beginWith(int hero, int) override;

private:
    struct Side {
        engine::Ref<SFDropDownBox> heroes;
        engine::Ref<engine::Node> details;
        int hero = 0; // the chosen one
    };

    void initSide(Side& side, engine::Point corner);
    void initBottom();
    void updateModel();            // the roster has changed
    int findHeir(int giver) const; // places in the roster; -1: there is nobody else
    void choose();
    void updateHeroes();
    static void showHero(const Side& side, const ModelHero& hero, const inheritance::Growth& after,
                         const char* mark);
    static const ModelHero* getHero(const Side& side); // or nothing
    inheritance::Growth getHeir(const ModelHero& giver, const ModelHero& receiver) const;
    static int getSilver(const ModelHero& giver);
    answers::Inherit getObstacle(const ModelHero& giver, const ModelHero& receiver) const;

    void setType(inheritance::Kind kind);
    void onCheckClick(SFCheckBox* box);
    void dealBeginOnClick();
    void beginInherit(int giver, int receiver, inheritance::Kind kind, bool withEducation);
    void inheritResponse(SFActionEvent* event);

    Side giver_, receiver_;
    std::vector<int> ids_; // the roster's
    engine::Ref<engine::Label> silver_;
    engine::Ref<SFMenuItemImage> begin_;
    engine::Ref<engine::Label> obstacle_; // why they cannot begin
    inheritance::Kind kind_ = inheritance::Normal;
    bool withEducation_ = false;
    Answer inherited_{messages.inherit};
    ViewNotify notify_;
};
