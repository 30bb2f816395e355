// The ways into the war events, for all screens that show one: whoever may not go there reads why. Only the
// screen where the player has asked hears the answer.
//
//     if (isLetIn(events::kWar)) ...
//
//     MineFightEntry mines_;                       // of the screen
//     mines_.enter(this);
#pragma once

#include "Classes/runtime/Answer.h"
#include "rules/EventRules.h"
#include "rules/Messages.h"

class ModelSeigeCity;
class SFActionEvent;

std::string findObstacle(const events::Entry& event); // why the player may not go there; "" when he may
bool isLetIn(const events::Entry& event);             // else it says why not

// The battle of the silver mines.
class MineFightEntry : public engine::Object {
public:
    // Who has no heroes in his formation is asked over the asker, or led there at once.
    void enter(engine::Node* asker = nullptr);

private:
    void receive(SFActionEvent* event);

    engine::Weak<engine::Node> asker_;
    Answer entered_{messages.knockAtMineFight, {this, &MineFightEntry::receive}};
};

// A city that legions besiege: the player stands with his own before the walls or on them, or levies what it
// holds.
class SiegeEntry : public engine::Object {
public:
    // The city has changed and must be asked for again; the player has gone to his legion's armies.
    SiegeEntry(const ModelSeigeCity& city, const engine::Callback& changed, const engine::Callback& entered)
        : city_(city), changed_(changed), left_(entered) {}

    void enter(engine::Node* asker);
    void levy();

private:
    void tellTime(); // when no armies gather
    void receiveEntered(SFActionEvent* event);
    void receiveLevied(SFActionEvent* event);

    const ModelSeigeCity& city_; // as the screen shows it
    const engine::Callback changed_, left_;
    int joined_ = -1; // where he is about to stand
    Answer entered_{messages.joinSiege, {this, &SiegeEntry::receiveEntered}};
    Answer levied_{messages.levyCity, {this, &SiegeEntry::receiveLevied}};
};
