// Above the field: one hero and what there is to say about him, or what a foe does.
//
//     news_->showHero(hero, "Now Zhou Cang stands to the end.");
//     news_->showHero(hero); // nobody stands opposite: his troops, skill and attributes
//     news_->showFoe(foes_->getWords());
#pragma once

#include "Classes/ui/ArmyHeroInfo.h"

class FormationNews : public engine::Node {
public:
    static FormationNews* create() { return engine::make<FormationNews>(); }
    bool init();

    void showHero(int hero, const std::string& words = {}); // below 0: nobody
    void showFoe(const std::string& words);

private:
    void addWords();
    void openHero();

    engine::Ref<ArmyHeroInfo> info_;
    engine::Ref<engine::MenuItem> portrait_;
    engine::Ref<engine::Label> foeWords_;
    std::string words_;
};
