// An army that the player could attack, as it will stand there: a small portrait in each place, whom he leads
// and how many they are. Its front is on the left, opposite the player's own. A tap on somebody says what he
// does, or chooses him: then whoever has asked for it shows his words.
//
//     foes_ = add(box, FoeLine::create({85, 133}, {this, &ArmyFormationView::chooseFoe}), {692, 21});
//     foes_->show(gameWorld()->getModelFormation()->getFoes());
#pragma once

#include "Classes/models/ModelFormation.h"
#include "Classes/ui/FateMark.h"

#include <functional>
#include <map>

class FoeLine : public engine::Node {
public:
    // The cell of one of them: words stand beside the portrait in a wide one, below it in a high one, and in
    // a square one there are none.
    static FoeLine* create(Size cell, const engine::Callback& chosen = {}) {
        return engine::make<FoeLine>(cell, chosen);
    }
    bool init(Size cell, const engine::Callback& chosen);

    void show(const ModelFormation::Line& foes);
    // What becomes of each of them, by his place; nothing when nobody knows.
    void showFates(const std::function<Fate(int place)>& fateOf);
    void forget();
    int getChosen() const { return chosenPlace_; } // his place; below 0: nobody
    std::string getWords(int place) const;         // who stands there, and what he does

private:
    void choose(int place);
    void mark();

    Size cell_;
    ModelFormation::Line foes_;
    int chosenPlace_ = -1;
    std::map<int, engine::Ref<FateMark>> marks_; // by place
    engine::Ref<engine::Sprite> marker_;
    engine::Callback chosen_;
};
