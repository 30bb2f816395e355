// Asked when an army would march out with gaps in its troops: fight all the same, or conscript first?
#pragma once

#include "Classes/ui/DialogueView.h"

class RecruitQuestion : public DialogueView {
public:
    static RecruitQuestion* create(const engine::Callback& fight) {
        return engine::make<RecruitQuestion>(fight);
    }
    bool init(const engine::Callback& fight);

private:
    void conscript();
};
