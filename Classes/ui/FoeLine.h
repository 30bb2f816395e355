// An army that the player could attack, as it will stand there: a small portrait in each place. Its front is
// on the left, opposite the player's own. A tap on somebody says what he does.
//
//     foes_ = add(box, FoeLine::create(50), {320, 240});
//     foes_->show(gameWorld()->getModelFormation()->getFoes());
#pragma once

#include "Classes/models/ModelFormation.h"
#include "Classes/ui/Layout.h"

class FoeLine : public engine::Node {
public:
    static FoeLine* create(float cell) { return engine::make<FoeLine>(cell); } // the side of each place
    bool init(float cell);

    void show(const ModelFormation::Line& foes);

private:
    void tell(int place);

    float cell_ = 0;
    ModelFormation::Line foes_;
};
