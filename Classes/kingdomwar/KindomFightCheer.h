// Who only watches a battle of the kingdom war can cheer for a side, once; for his own kingdom, if it fights.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/SFRadioButton.h"
#include "rules/Messages.h"

class SFActionEvent;

class KindomFightCheer : public engine::Node {
public:
    static KindomFightCheer* create() { return engine::make<KindomFightCheer>(); }
    bool init() override;
    void show(); // what the server has said

private:
    void askWhetherToCheer();
    void cheer(int kingdom);
    void receiveCheer(SFActionEvent* event);

    int kingdoms_[2] = {-1, -1}; // to choose from
    int cheered_ = -1;           // a kingdom, until the answer
    engine::Ref<SFRadioButtonGroup> choice_;
    engine::Ref<SFMenuItemImage> button_;
    Answer answer_{messages.cheer};
    ViewNotify notify_;
};
