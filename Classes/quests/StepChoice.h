// Below the castle's card, while the next army on the road would probably beat him: how often he would win,
// and two different steps, each with his chances after it. Which one he takes is up to him; a tap leads
// there.
#pragma once

#include "Classes/ui/NextSteps.h"

class StepChoice : public engine::Node {
public:
    static constexpr float kWidth = 262;
    static StepChoice* create(const engine::Callback& told) { return engine::make<StepChoice>(told); }
    bool init(const engine::Callback& told); // whenever it appears or goes
    void onEnter() override;
    void look();
    bool hasChoice() const { return steps_ && !steps_->getSteps().empty(); }

private:
    void show();
    void visit(int army);
    void follow(int step);

    engine::Ref<NextSteps> steps_;
    engine::Ref<engine::Node> board_;
    engine::Callback told_;
};
