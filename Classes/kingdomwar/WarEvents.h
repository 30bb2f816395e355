// The great war events: which of them are on, what each offers the player now, and in what order he reads of
// them.
//
//     for (const WarCard& card : getWarCards({.now = getGameHour(), .lord = getLord()})) ...
//
// An event is a row of the table in WarEvents.cpp. Its texts are called after its name, and its picture after
// its number. Only of the sieges LargeActivitiesView knows more: they concern a whole legion.
#pragma once

#include "Classes/ui/EventEntry.h"
#include "rules/Calendar.h"

#include <vector>

struct WarSituation {
    calendar::Hour now;
    events::Lord lord;
    bool leadsLegion = false;        // and may sign it up
    bool fights[2] = {false, false}; // in the evening's sieges, with his legion
    bool canLevy = false;            // the city that it holds
};

struct WarEvent {
    enum Offer { Nothing, Enter, SignUp, Levy };
    struct Ways { // of the screen that shows the events
        engine::Node* screen;
        SiegeEntry siege;
        MineFightEntry mines;
    };

    const char* name;
    int help;              // its topic
    calendar::Hours hours; // from the first thing that a player can do for it to the last
    events::Entry entry;   // for whom it takes place
    Offer (*getOffer)(const WarSituation&);
    bool (*isOn)(const WarSituation&);
    void (*take)(Offer, Ways&);
};

struct WarCard {
    static constexpr int kSieges = 1001, kKingdomWar = 1003; // in the table's order

    int id;
    WarEvent::Offer offer;
    bool isOn;

    bool operator==(const WarCard&) const = default;
};

const WarEvent& getWarEvent(int id);
int getDaysUntil(const WarEvent& event); // the next one; 0: today, and it isn't over
std::vector<WarCard> getWarCards(const WarSituation& at);
