// The great war events: which of them are on, what each offers the player now, and in what order he reads of
// them.
//
//     for (const WarEvent& event : getWarEvents({.now = getGameHour(), .lord = getLord()})) ...
#pragma once

#include "rules/Calendar.h"
#include "rules/EventRules.h"

#include <algorithm>
#include <array>

struct WarEvent {
    enum Id { LegionWar = 1001, ThroneContest, KingdomWar, SilverMines };
    enum Offer { Nothing, Enter, SignUp, Levy };

    int id;
    Offer offer;
    bool isOn;

    bool operator==(const WarEvent&) const = default;
};

struct WarSituation {
    calendar::Hour now;
    events::Lord lord;
    bool leadsLegion = false;        // and may sign it up
    bool fights[2] = {false, false}; // in the evening's sieges, with his legion
    bool canLevy = false;            // the city that it holds
};

constexpr WarEvent::Offer getLegionWarOffer(const WarSituation& at) {
    const bool hasKingdom = at.lord.kingdom >= 0;
    if (hasKingdom && calendar::siege::kSignUp.hold(at.now))
        return at.leadsLegion ? WarEvent::SignUp : WarEvent::Nothing;
    const int battle = calendar::find(calendar::siege::kInvitations, at.now);
    return hasKingdom && battle >= 0 && at.fights[battle] ? WarEvent::Enter
           : at.canLevy                                   ? WarEvent::Levy
                                                          : WarEvent::Nothing;
}

// Those that are on come first, then those that offer something.
constexpr std::array<WarEvent, 4> getWarEvents(const WarSituation& at) {
    const calendar::war::Phase war = calendar::war::getPhase(at.now);
    const WarEvent::Offer siege = getLegionWarOffer(at);
    const bool canDig = at.lord.kingdom >= 0 && calendar::mines::kFight.hold(at.now);
    std::array<WarEvent, 4> all{{
        {WarEvent::LegionWar, siege, siege == WarEvent::Enter || siege == WarEvent::SignUp},
        {WarEvent::ThroneContest, WarEvent::Enter,
         calendar::throne::kContest.hold(at.now) && events::kThrone.admits(at.lord)},
        {WarEvent::KingdomWar, war == calendar::war::SignUp ? WarEvent::SignUp : WarEvent::Enter,
         war == calendar::war::SignUp || war == calendar::war::FirstBattle ||
             war == calendar::war::SecondBattle},
        {WarEvent::SilverMines, canDig ? WarEvent::Enter : WarEvent::Nothing,
         canDig && events::kMines.admits(at.lord)},
    }};
    std::ranges::sort(all, {}, [](const WarEvent& event) {
        return std::pair(event.isOn ? 0 : event.offer != WarEvent::Nothing ? 1 : 2, event.id);
    });
    return all;
}
