// An army that the player could attack, as it will stand there: a small portrait in each place, whom he leads
// and how many they are. Its front is on the left, opposite the player's own. A tap on somebody says what he
// does.
//
//     foes_ = add(box, FoeLine::create({130, 50}), {320, 240});
//     foes_->show(gameWorld()->getModelFormation()->getFoes());
#pragma once

#include "Classes/models/ModelFormation.h"
#include "Classes/ui/Layout.h"

class FoeLine : public engine::Node {
public:
    // The cell of one of them: words stand beside the portrait in a wide one, and in a square one are none.
    static FoeLine* create(Size cell) { return engine::make<FoeLine>(cell); }
    bool init(Size cell);

    void show(const ModelFormation::Line& foes);
    static std::string describe(const ModelFormation::Foe& foe); // who he is, and what he does

private:
    void tell(int place);

    Size cell_;
    ModelFormation::Line foes_;
};
