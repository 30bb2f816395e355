// The tab on which silver is levied: a few times a day, by force for gold, and with an incident now and then
// that waits for the player's word.
#pragma once

#include "Classes/models/ModelConscription.h"
#include "Classes/runtime/Answer.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/Reward.h"
#include "Classes/ui/Routine.h"
#include "Classes/ui/SFRadioButton.h"
#include "rules/Messages.h"

class SFActionEvent;

class TaxView : public engine::Layer {
public:
    static TaxView* create() { return engine::make<TaxView>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    static void tellOfLevy(SFActionEvent* event); // what it has brought, or why there is none

private:
    void initTopLayer();
    void initBottomLayer();         // what raises the yield
    void initIncidentLayer(int id); // in its place
    void announceIncident(engine::Node* heading);

    void updateTaxLayer();
    void updateBottomLayer();
    int countLevies() const; // that one tap can bring
    void offerAll();
    void showCD(); // when the next levy is possible

    void clearCD();
    void cdConCallBack();
    void impose();
    void imposeAll();
    void forceImpose() { forced_.ask({}, messages.forceLevy); } // a hasty finger doesn't pay the next price
    void chooseIncident() {
        SFGameSimulator::shared()->sendActionRequest(messages.settleIncident, choice_->getSelectedIndex());
    }

    void tax_impose_resq(SFActionEvent* event);
    void tax_forceImpose_resq(SFActionEvent* event);
    void tax_incidentChoice(SFActionEvent* event);

    engine::Ref<engine::Label> left_, ofADay_, state_, silver_, price_, advice_;
    engine::Ref<CountDownNode> clock_;
    engine::Ref<SFMenuItemImage> clear_, levy_, levyAll_;
    engine::Ref<Routine> routine_;
    std::vector<Reward> yield_; // of the levies that one tap has brought
    engine::Ref<engine::Node> bottom_;
    std::vector<engine::Ref<engine::Label>> statistics_; // none while an incident is shown
    engine::Ref<SFRadioButtonGroup> choice_;             // on the incident, while one is shown
    int incident_ = 0;
    engine::Weak<DialogueView> question_;
    Answer levied_{messages.levy}, forced_{messages.forceLevy};
    ViewNotify notify_;
};
