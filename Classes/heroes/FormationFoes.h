// The other half of the field: the army against which the player arranges his heroes, opposite them. A tap
// chooses one of them; then whoever has asked for it tells about him.
//
//     foes_ = add(this, FormationFoes::create({this, &ArmyFormationView::updateHeroInfo}));
//     foes_->show(gameWorld()->getModelFormation()->getFoes());
#pragma once

#include "Classes/heroes/FormationTroop.h"

#include <functional>
#include <map>

class FormationFoes : public engine::Node {
public:
    static FormationFoes* create(const engine::Callback& chosen) {
        return engine::make<FormationFoes>(chosen);
    }
    bool init(const engine::Callback& chosen);

    void show(const ModelFormation::Line& foes);
    void showFates(const std::function<Fate(int place)>& fateOf); // nothing when nobody knows
    void glow(int place, bool isGood);

    int getChosen() const { return chosen_; } // his place; below 0: nobody
    void forget();

private:
    void choose(int place);

    ModelFormation::Line foes_;
    std::map<int, engine::Ref<FormationTroop>> troops_; // by place
    int chosen_ = -1;
    engine::Callback onChosen_;
};
