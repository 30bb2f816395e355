// The middle of the live screen: both sides of a battle of the kingdom war, the duels that come before it,
// and how long it all still takes. Who fights for a side can volunteer for its next duel here.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/SFCheckBox.h"
#include "rules/Messages.h"

class SFActionEvent;

class KindomFightSides : public engine::Node {
public:
    static KindomFightSides* create() { return engine::make<KindomFightSides>(); }
    bool init() override;

    void show();               // what the server has said
    bool isSavingData() const; // fighters choose; whoever watches sees no single duels of a great battle

private:
    void initDuel();
    void initBattle();
    void showDuellist(int side);
    void clickDuellist(int side);
    void receiveVolunteer(SFActionEvent* event);

    struct Side {
        engine::Ref<SFMenuItemImage> portrait;
        engine::Ref<engine::Label> duellist, kingdom, morale, anger;
        engine::Ref<engine::Node> call;
    };
    Side sides_[2];
    engine::Ref<engine::Label> duel_, score_;
    engine::Ref<CountDownNode> duelClock_, battleClock_;
    engine::Ref<engine::Node> choice_; // for fighters
    engine::Ref<SFCheckBox> saveData_;
    Answer volunteer_{messages.volunteer};
    ViewNotify notify_;
};
