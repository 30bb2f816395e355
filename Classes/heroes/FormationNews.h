// Above the field, beside how the battle would go: why, one hero and what there is to say about him, or what
// a foe does.
//
//     news_->showBattle(change_.tell(places, *outlook_), "Now Zhou Cang stands to the end.", 0);
//     news_->showHero(hero, troops::tell(hero, 360));
//     news_->showHero(hero); // nobody stands opposite: his troops, skill and attributes
//     news_->showFoe(foes_->getWords());
#pragma once

#include "Classes/heroes/FormationChange.h"
#include "Classes/ui/ArmyHeroInfo.h"

class FormationNews : public engine::Node {
public:
    static FormationNews* create() { return engine::make<FormationNews>(); }
    bool init();

    void showBattle(const FormationChange::News& change, const std::string& words,
                    int64_t missing);                       // men in his ranks
    void showHero(int hero, const std::string& words = {}); // below 0: nobody
    void showFoe(const std::string& words);

private:
    void write(const std::string& words, float top);
    void openHero();
    void callMen();
    void clear();

    engine::Ref<ArmyHeroInfo> info_;
    engine::Ref<engine::MenuItem> portrait_;
    engine::Ref<Node> page_; // beside the forecast
};
