/*
 * Keeps a table of four events, each with its hours, its terms of entry and functions that tell
 * what it offers, whether it is on and how to get there. getWarCards puts a given situation to
 * every row and sorts the answers, and getWarEvent leads from a card back to its row. Both count
 * ids from WarCard::kSieges in the order of the table, so rows and ids have to be changed
 * together. getDaysUntil searches the calendar for the next day on which an event can be held.
 */
#include "Classes/kingdomwar/WarEvents.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelGameInfo.h"
#include "Classes/runtime/ActiveOption.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"

#include <algorithm>

namespace {

using namespace calendar;
using enum WarEvent::Offer;

// --- the sieges of the legions

WarEvent::Offer getSiegeOffer(const WarSituation& at) {
    const bool hasKingdom = at.lord.kingdom >= 0;
    // While legions sign up nothing else is offered: a lord of a kingdom who leads none gets
    // nothing, even if he could levy one.
    if (hasKingdom && siege::kSignUp.hold(at.now)) return at.leadsLegion ? SignUp : Nothing;
    const int battle = find(siege::kInvitations, at.now);
    // The index is negative outside the battles, so it is tested before it is used.
    return hasKingdom && battle >= 0 && at.fights[battle] ? Enter : at.canLevy ? Levy : Nothing;
}

bool isSiegeOn(const WarSituation& at) {
    const WarEvent::Offer offer = getSiegeOffer(at);
    // A levy is an offer, but it doesn't make the siege count as on.
    return offer == Enter || offer == SignUp;
}

void goToSiege(WarEvent::Offer offer, WarEvent::Ways& ways) {
    if (offer == Enter) ways.siege.enter(ways.screen);
    if (offer == Levy) ways.siege.levy();
    if (offer == SignUp && isLetIn(events::kSiege)) ActiveOption::openWorldView();
}

// --- the contest for the throne

bool isThroneContested(const WarSituation& at) {
    return throne::kContest.hold(at.now) && events::kThrone.admits(at.lord);
}

void goToThrone(WarEvent::Offer, WarEvent::Ways&) {
    if (!isLetIn(events::kThrone)) return;
    hooks::QunYingHuiView::switchTOKingFightView();
    SFGameSimulator::sendLocal(throne::kCourt.hold(getGameHour()) ? LocalMessage::ShowCourt
                                                                  : LocalMessage::ShowThrone);
}

// --- the war of the kingdoms

WarEvent::Offer getWarOffer(const WarSituation& at) {
    // Outside the sign-up this is Enter even when no battle is fought. isWarOn tells the
    // difference.
    return war::getPhase(at.now) == war::SignUp ? SignUp : Enter;
}

bool isWarOn(const WarSituation& at) {
    const war::Phase phase = war::getPhase(at.now);
    return phase == war::SignUp || phase == war::FirstBattle || phase == war::SecondBattle;
}

void goToWar(WarEvent::Offer offer, WarEvent::Ways&) {
    constexpr events::Entry kAnyLord{0, 0}; // can send his men
    if (!isLetIn(offer == SignUp ? kAnyLord : events::kWar)) return;
    if (offer == SignUp)
        ActiveOption::openOver("KindomFightApplyListView");
    else if (ActiveOption::openOver("KindomFightPanelView"))
        SFGameSimulator::sendLocal(LocalMessage::HideWayBack, 1);
}

// --- the silver mines

WarEvent::Offer getMinesOffer(const WarSituation& at) {
    return at.lord.kingdom >= 0 && mines::kFight.hold(at.now) ? Enter : Nothing;
}

bool areMinesOpen(const WarSituation& at) {
    // A lord who isn't admitted can still have the offer, and his card then ranks below those that
    // are on.
    return getMinesOffer(at) == Enter && events::kMines.admits(at.lord);
}

void goToMines(WarEvent::Offer, WarEvent::Ways& ways) {
    ways.mines.enter();
}

// One span from the first beginning to the last end, with the breaks in between, is what
// getDaysUntil reckons with.
constexpr Hours kSieges{NotInWinter, siege::kSignUp.begin, siege::kInvitations[1].end},
    kWar{InSummer, war::kPhases[0].begin, war::kPhases[war::SecondBattle - 1].end};

constexpr WarEvent kWarEvents[] = {
    {"JunTuanZhan", 1017, kSieges, events::kSiege, getSiegeOffer, isSiegeOn, goToSiege},
    {"GuoWangZhan", 1016, throne::kContest, events::kThrone, [](const WarSituation&) { return Enter; },
     isThroneContested, goToThrone},
    {"SanGuoZhan", 1015, kWar, events::kWar, getWarOffer, isWarOn, goToWar},
    {"YinKuang", 1014, mines::kFight, events::kMines, getMinesOffer, areMinesOpen, goToMines},
};

} // namespace

const WarEvent& getWarEvent(int id) {
    // Expects an id from kSieges to kSieges + 3.
    return kWarEvents[id - WarCard::kSieges];
}

int getDaysUntil(const WarEvent& event) {
    constexpr int kSeasons = 4;
    const ModelGameInfo* const game = gameWorld()->getModelGameInfo();
    const int64_t sinceOpening = game->getCurrentServerTime() - game->getOpenServerTime(),
                  now = getGameHour().getSecondOfDay();
    const auto takesPlace = [&](int day) { // its season may begin at any hour of it
        // Aims at the last minute of the event, as its end no longer belongs to it. With an end at
        // minute 1230 and 64800 seconds gone today, day 0 gives 60 * 1229 - 64800 = 8940.
        const int64_t until = day * kDay + 60 * (event.hours.end - 1) - now;
        return sinceOpening + until >= event.entry.days * kDay && event.hours.hold(getGameHour(until));
    };
    int days = now < 60 * event.hours.end ? 0 : 1;
    // The search is bounded. With 7 days required and today still possible, days 0 to 10 are
    // tried, and 11 is returned if none fits.
    for (const int latest = days + event.entry.days + kSeasons; days < latest && !takesPlace(days);) ++days;
    return days;
}

// Those that are on come first, then those that offer something.
std::vector<WarCard> getWarCards(const WarSituation& at) {
    std::vector<WarCard> cards;
    for (const WarEvent& event : kWarEvents)
        cards.push_back({WarCard::kSieges + int(cards.size()), event.getOffer(at), event.isOn(at)});
    // The sort is stable, so cards of equal rank stay in the order of the table.
    std::ranges::stable_sort(cards, {}, [](const WarCard& card) {
        return card.isOn ? 0 : card.offer != Nothing ? 1 : 2;
    });
    return cards;
}
