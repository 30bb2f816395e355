// The monthly card: gold for every day. One button buys it, collects today's gold or renews it in time, as
// the server says.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/DialogueBaseView.h"
#include "rules/Messages.h"

class SFActionEvent;

class CardView : public DialogueBaseView {
public:
    static CardView* create() { return engine::make<CardView>(); }
    bool init() override;

private:
    void addOffer();
    void ask();
    void updateCardViewResp(SFActionEvent* event);
    void getCardGOLD();
    void updategetRewardResp(SFActionEvent* event);
    void paychannel();
    void secureAccount();

    int status_ = -1;
    engine::Ref<SFMenuItemImage> button_;
    std::string tips_;                     // the word of the store
    engine::Weak<engine::Node> price_;     // with it
    engine::Weak<engine::Label> word_;     // ... or what a guest should do first
    engine::Weak<engine::Node> sum_;       // what it costs
    engine::Weak<engine::Node> lock_;      // while he is too young for it
    engine::Weak<engine::Label> daysLeft_; // in its place while he has a card
    Answer reward_{messages.claimCard};
    ViewNotify notify_;
};
