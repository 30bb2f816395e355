/*
 * Waits for one duel of the princes, asks for its report until the server has it, plays it, and
 * then asks for the contest anew. The awaited round is the whole state: once it is forgotten, a
 * timer still running or a late answer does nothing.
 */
#include "Classes/campaign/KingDuel.h"

#include "Classes/models/ModelKingCompetition.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/SFGameWorld.h"

namespace {

constexpr float kFight = 4, kSoon = 1; // seconds

ModelKingCompetition* contest() {
    return gameWorld()->getModelKingCompetition();
}

} // namespace

bool KingDuel::init(const engine::Callback& unanswered) {
    unanswered_ = unanswered;
    return true;
}

void KingDuel::await(int round) {
    round_ = round;
    scheduleOnce({this, &KingDuel::delayTimeToFight}, kFight);
}

void KingDuel::delayTimeToFight() {
    if (isAwaited()) report_.ask({this, &KingDuel::giveUp}, [&] { contest()->requestModelFinght(round_); });
}

void KingDuel::receivceFightMsg(SFActionEvent* event) {
    if (!isRunning() || !isAwaited()) return;
    // Any other status means that there is no report yet, so the same round is asked for again
    // after a second.
    if (event->getStatus() != 0) return scheduleOnce({this, &KingDuel::delayTimeToFight}, kSoon);
    forget();
    if (const std::string report = json::text(event->getArgument(1)); !report.empty())
        hooks::FightMgr::play(report);
    scheduleOnce({this, &KingDuel::requestContest}, kSoon);
}

void KingDuel::requestContest() {
    contest()->requestModelCompetitionInfo();
}

void KingDuel::giveUp() {
    // Forgotten before the callback, since the view refuses to refresh while a duel is awaited.
    forget();
    unanswered_();
}
