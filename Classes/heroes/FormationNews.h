// Above the field: how the battle would go, one hero and what there is to say about him, or what a foe does.
//
//     news_->showBattle(7, 3, "Now Zhou Cang stands to the end."); // 7 of 10, and that is 3 more than before
//     news_->showHero(hero, "Strikes one foe. Falls in round 6.");
//     news_->showHero(hero); // nobody stands opposite: his troops, skill and attributes
//     news_->showFoe(foes_->getWords());
#pragma once

#include "Classes/ui/ArmyHeroInfo.h"

class FormationNews : public engine::Node {
public:
    static FormationNews* create() { return engine::make<FormationNews>(); }
    bool init();

    void showBattle(int won, int gain, const std::string& words); // of ten
    void showHero(int hero, const std::string& words = {});       // below 0: nobody
    void showFoe(const std::string& words);

private:
    void addWords();
    void openHero();
    void clear();

    engine::Ref<ArmyHeroInfo> info_;
    engine::Ref<engine::MenuItem> portrait_;
    engine::Ref<engine::Label> foeWords_;
    engine::Ref<Node> battle_;
    std::string words_;
};
