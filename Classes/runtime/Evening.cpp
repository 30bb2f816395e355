/*
 * Words the player's prospects for the rest of the day from the calendar's hours and from what the
 * models know of him. Arena and siege data have to be asked for first: askAboutEvening() sends the
 * requests, isEveningKnown() tells when the answers are in, and then tellEvening() or tellSiege()
 * can be complete. Both get their siege lines from the same helper.
 */
#include "Classes/runtime/Evening.h"

#include "Classes/models/GameHour.h"
#include "Classes/models/ModelArena.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/ModelSeigeCity.h"
#include "Classes/models/ModelWarpath.h"
#include "Classes/runtime/LangBundleMgr.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/SFGameWorld.h"
#include "rules/EventRules.h"
#include "rules/Messages.h"
#include "rules/OpeningRules.h"

#include <algorithm>
#include <vector>

using namespace calendar;

namespace {

bool isAhead(const Hours& hours) { // today, or just on. A season may begin in between
    // Seconds until the last minute of these hours begins, as it is that moment which has to be
    // held, not the present one. With an end of 1200 (20:00) at 19:00 that is 60 * 1199 - 68400 =
    // 3540, so 19:59 is tested. Once that minute has begun, the present moment is tested instead.
    const int64_t left = 60 * (hours.end - 1) - getGameHour().getSecondOfDay();
    return hours.hold(getGameHour(std::max<int64_t>(0, left)));
}

bool mayBesiege() {
    return player()->getLegionId() > 0 && isAhead(siege::kInvitations[1]);
}

// Whom his legion fights in one of the evening's battles, and for what; "" for nobody.
std::string wordsOfSiege(int battle) {
    const Hours& hours = siege::kInvitations[battle];
    const ModelSeigeCity* const city = gameWorld()->getModelSeigeCity();
    const std::string& legion = player()->getLegionName();
    if (!mayBesiege() || !isAhead(hours) || !city->isFoughtBy(legion, battle)) return "";
    const ModelSeigeCityRaw& row = ModelSeigeCityRawMgr::shared()->getModelSeigeCityRawById(city->getRawId());
    const std::string hour = clockAt(hours.begin), &holder = city->getOccuppyingLegionName();
    // A defender reads who attacks him. An attacker reads who holds the city, or the name from the
    // city's row when no legion does.
    return city->isHeldBy(legion)
               ? text("Evening_Defence", hour, row.getName(), city->getAttacker(battle))
               : text("Evening_Siege", hour, row.getName(), holder.empty() ? row.getNpcCropsName() : holder);
}

} // namespace

void askAboutEvening() {
    constexpr int kOwnCity = -1;
    if (player()->getLevel() >= opening::kArena)
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.arena);
    // The conditions here and in isEveningKnown() have to stay the same, or that one waits for an
    // answer that nobody asked for.
    if (mayBesiege()) SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.siege, kOwnCity);
}

bool isEveningKnown() {
    return (player()->getLevel() < opening::kArena || !gameWorld()->getModelArena()->isNew()) &&
           (!mayBesiege() || !gameWorld()->getModelSeigeCity()->isNew());
}

std::string tellEvening() {
    const events::Lord lord = getLord();
    if (lord.level < opening::kArena) return "";  // his own village is enough for him
    std::vector<std::pair<int, std::string>> all; // by the minute
    // The minute only sorts the line and may differ from the hours that decide whether it is told.
    const auto add = [&](const Hours& hours, int minute, const std::string& words) {
        if (isAhead(hours)) all.emplace_back(minute, words);
    };

    const Hours& hosts = kEliteHours[1];
    if (ModelWarpath::getFurthestMap() > 0)
        add(hosts, hosts.begin, text("Evening_Hosts", clockAt(hosts.begin), clockAt(hosts.end)));
    for (const int battle : {0, 1}) {
        const Hours& hours = siege::kInvitations[battle];
        if (const std::string words = wordsOfSiege(battle); !words.empty()) add(hours, hours.begin, words);
    }
    // Sorted by the end of the challenges, since that is the hour the words name.
    if (events::kThrone.admits(lord))
        add(throne::kChallenges, throne::kChallenges.end,
            text("Evening_Throne", clockAt(throne::kChallenges.end)));
    if (lord.level >= opening::kWarEvents && lord.kingdom >= 0) {
        const int battle = war::kGatherings[0].begin;
        // Told only while the sign-up is still ahead or on, but sorted by the battle's beginning.
        add(war::kPhases[war::SignUp - 1], battle,
            text("Evening_War", clockAt(battle), clockAt(war::kPhases[war::SignUp - 1].end)));
    }
    if (events::kMines.admits(lord))
        add(mines::kFight, mines::kFight.begin, text("Evening_Mines", clockAt(mines::kFight.begin)));
    if (const int rank = gameWorld()->getModelArena()->getCurrentRanking(); rank > 0)
        add(arena::kLastDay, arena::kLastDay.end, text("Evening_Arena", clockAt(arena::kLastDay.end), rank));

    // Stable, so lines of the same minute keep the order in which they were added.
    std::ranges::stable_sort(all, {}, [](const auto& one) { return one.first; });
    std::string line;
    for (const auto& [minute, words] : all) line += (line.empty() ? text("Evening_Tonight") : " ") + words;
    return line;
}

std::string tellSiege() {
    std::string line;
    // No sorting here: the lines come in the order of the battles.
    for (const int battle : {0, 1}) {
        const std::string words = wordsOfSiege(battle);
        if (!words.empty()) line += (line.empty() ? text("Evening_Tonight") : " ") + words;
    }
    return line;
}
