/*
 * Reckons what happened between two times instead of storing it. Visits to castles, the holders of
 * fields and mines and the lords' changes of legion are worked out again whenever they are asked
 * for; the document keeps noted events and the numbers of spared visits. tell() goes through its
 * span a day at a time, adds the notes and sorts. Whoever changes a constant or a Luck key here
 * changes the past as well, and the spared numbers then mean other visits.
 */
#include "practice/chronicle.h"

#include "practice/gifts.h"
#include "practice/ladder.h"
#include "practice/lists.h"
#include "practice/lord_legions.h"
#include "practice/messages.h"
#include "rules/Messages.h"
#include "rules/ResourceUtil.h"

#include <algorithm>
#include <utility>

namespace practice {

namespace {

// Enmity and protection look back this far; the counts of attacks go back to the opening.
constexpr int64_t kMemory = 30 * kDay;
constexpr int kFarmers = 8;  // the level from which lords work them
constexpr int kVisitors = 4; // who come to the same castle, one after the other
constexpr size_t kMostNotes = 300;

enum Luck { Temper = 600, Pause, Day, Outcome = 620, Fate = 640 };

// Lords of equal strength and different kingdoms have their feuds. The quarrelsome ones have most of them.
struct Feuds {
    std::vector<std::array<int, kVisitors>> visitors;      // by lord
    std::vector<std::vector<std::pair<int, int>>> visited; // by visitor: whom, and as which of his visitors

    explicit Feuds(const Roll<Lord>& lords) : visitors(lords.size() + 1), visited(lords.size() + 1) {
        constexpr int kEquals = 12; // who come before and behind him
        const std::vector<int>& ranks = lordsByZeal();
        const auto kingdomOf = [&](int id) { return lords[size_t(id) - 1].kingdom; };
        for (int rank = 0; rank < int(ranks.size()); ++rank) {
            const int lord = ranks[size_t(rank)];
            std::vector<int> rivals;
            const int last = std::min(int(ranks.size()) - 1, rank + kEquals);
            for (int i = std::max(0, rank - kEquals); i <= last; ++i) {
                if (kingdomOf(ranks[size_t(i)]) != kingdomOf(lord)) rivals.push_back(ranks[size_t(i)]);
            }
            // A lord's temper is the same in everybody's list, so the same few lead the lists of
            // many neighbours.
            std::ranges::sort(rivals, std::greater(), [](int id) { return luckOf(id, Temper); });
            for (int place = 0; place < kVisitors; ++place) {
                // With fewer than four rivals they take turns: of two, the first gets places 0 and
                // 2. There must be at least one.
                const int rival = rivals[size_t(place) % rivals.size()];
                visitors[size_t(lord)][size_t(place)] = rival;
                visited[size_t(rival)].emplace_back(lord, place);
            }
        }
    }
};

const Feuds& feuds(World& world) { // on every server the same
    static const Feuds all(world.realm.lords());
    return all;
}

// How long it is from one visit to the next, as a rule. There is always time to recover from a defeat.
int64_t pauseOf(int lord) {
    // From one day to a second less than five. It has to stay longer than kProtection, which
    // visitTo() takes off before it divides.
    return kDay + luckOf(lord, Pause) % (4 * kDay);
}

// read() finds each part by its place, and notesOf() takes 2 and 3 for who and whom, so these
// places must not move.
Json::Value write(const Event& event) {
    Json::Value line;
    line.append(int(event.kind));
    line.append(Json::Int64(event.time));
    line.append(event.who);
    line.append(event.whom);
    line.append(event.isWon);
    for (const int part : event.at) line.append(part);
    line.append(event.report);
    return line;
}

Event read(const Json::Value& line) {
    return {.kind = Event::Kind(line[0].asInt()),
            .time = line[1].asInt64(),
            .who = line[2].asInt(),
            .whom = line[3].asInt(),
            .isWon = line[4].asBool(),
            .at = {line[5].asInt(), line[6].asInt(), line[7].asInt()},
            .report = line[8].asString()};
}

} // namespace

Chronicle::Chronicle(World& world) : world_(world) {}
Chronicle::~Chronicle() = default;

Realm& Chronicle::realmAt(int64_t time) {
    constexpr size_t kKept = 4;
    const int64_t day = world_.clock.day(time);
    if (day == world_.clock.day(world_.now())) return world_.realm;
    std::unique_ptr<Realm>& realm = days_[day];
    if (!realm) realm = std::make_unique<Realm>(world_, time);
    // Beyond four days the oldest goes, unless it is the one just asked for: with 3 to 6 kept, day
    // 7 drives out 3, but day 2 drives out 6.
    if (days_.size() > kKept)
        days_.erase(days_.begin()->first == day ? std::prev(days_.end()) : days_.begin());
    return *days_[day];
}

// --- castles

Chronicle::Visit Chronicle::visitTo(int lord, int64_t number) const {
    // Visit n falls into the n-th stretch of pause seconds, but not into its last eight hours:
    // with a pause of 24 hours it comes in the first 16. So his protection has run out before the
    // next visit. Attackers take turns by n % 4, on which fameOf() relies.
    const int64_t pause = pauseOf(lord), first = luckOf(lord, Day) % pause;
    const uint32_t luck = luckOf(lord, Fate + 1000 * int(number));
    return {world_.document["opened"].asInt64() + first + number * pause + luck % (pause - kProtection),
            feuds(world_).visitors[size_t(lord)][size_t(number % kVisitors)],
            luckOf(int(luck), Outcome) % 100 < 60};
}

// Also the number of the next visit, since they count from 0. Each keeps to its own stretch: after
// 2.5 pauses visits 0 and 1 are over, and just number 2 needs a look at its time.
int64_t Chronicle::countVisits(int lord, int64_t until) const {
    const int64_t pause = pauseOf(lord), first = luckOf(lord, Day) % pause;
    const int64_t passed = until - world_.document["opened"].asInt64() - first;
    if (passed < 0) return 0;
    return passed / pause + (visitTo(lord, passed / pause).time <= until);
}

const Json::Value& Chronicle::sparedOf(int lord) const {
    // Read as const, for JsonCpp would otherwise add an empty entry for a lord who has none.
    return std::as_const(world_.document)["realm"]["spared"][std::to_string(lord)];
}

void Chronicle::protect(int lord, int64_t until) {
    const int64_t last = countVisits(lord, until);
    for (int64_t number = countVisits(lord, world_.now()); number < last; ++number)
        world_.document["realm"]["spared"][std::to_string(lord)].append(Json::Int64(number));
}

Chronicle::Fame Chronicle::fameOf(int lord) {
    constexpr int kWorst = -30, kBest = 100;
    const int64_t now = world_.now();
    int64_t lastAttack = 0;
    Fame fame{0, 0, 0, 0, 0};

    // Those to a castle in which he has a part: the first of every so many, or all of them.
    const auto forEachVisit = [&](int to, int first, int step, int& all, auto use) {
        const Json::Value& spared = sparedOf(to);
        const int64_t count = countVisits(to, now);
        // How many of the numbers first, first + step and so on lie below count: for 10, 2 and 4
        // it is (10 - 2 + 3) / 4 = 2, namely 2 and 6. The loop below starts at 6 and goes back
        // until a visit is too old.
        all += int((count - first + step - 1) / step);
        for (const Json::Value& number : spared)
            all -= number.asInt64() < count && number.asInt64() % step == first;
        for (int64_t number = first + (count - first + step - 1) / step * step - step; number >= first;
             number -= step) {
            const Visit visit = visitTo(to, number);
            if (visit.time + kMemory <= now) return;
            if (!has(spared, Json::Int64(number))) use(visit);
        }
    };
    // His own attacks come first, because the look at his defeats needs the final lastAttack.
    for (const auto& [victim, place] : feuds(world_).visited[size_t(lord)]) {
        forEachVisit(victim, place, kVisitors, fame.attacks, [&](const Visit& visit) {
            lastAttack = std::max(lastAttack, visit.time);
            fame.enmity += visit.isWon ? 2 : 0;
        });
    }
    forEachVisit(lord, 0, 1, fame.attacked, [&](const Visit& visit) {
        if (!visit.isWon) return;
        --fame.enmity;
        if (visit.time > lastAttack) // whoever attacks gives up his own protection
            fame.safeUntil = std::max(fame.safeUntil, visit.time + kProtection);
    });
    const int64_t zone = world_.clock.zone();
    // Counted by the local clock; in about one hour of five he is there. At 14:30, if 12 was his
    // last such hour, he was seen until 13:00; if it is 14, the result is 15:00.
    int64_t hour = (now + zone) / kHour; // lords come for an hour
    while (luckOf(lord, int(hour)) % 5) --hour;
    fame.seen = std::max((hour + 1) * kHour - zone, lastAttack);
    fame.enmity = std::clamp(fame.enmity, kWorst, kBest);
    return fame;
}

// --- fields and mines

// Each has its own day, which begins at another hour than its neighbour's. Who comes then lives in the city.
Chronicle::Holding Chronicle::holderOf(int city, int page, int grid, int64_t time) {
    const uint32_t luck = luckOf(city * 1000 + grid, page + 10);
    const int64_t shift = luck % kDay + world_.clock.zone(), day = (time + shift) / kDay,
                  begin = day * kDay - shift;
    // Drawn once for the field's day, from the realm at its beginning, so that the holder stays
    // until the next one. About one day in four nobody comes; dividing by 4 keeps that draw out of
    // the choice among the living.
    const uint32_t today = luckOf(int(luck), int(day));
    if (today % 4 == 0) return {0, begin};
    std::vector<int> living;
    for (const Lord& lord : realmAt(std::max(begin, world_.document["opened"].asInt64())).lords()) {
        if (lord.city == city && lord.level >= kFarmers) living.push_back(lord.id);
    }
    return {living.empty() ? 0 : living[today / 4 % living.size()], begin};
}

// --- all of it

Event Chronicle::lastFight(int one, int other) const {
    const Json::Value& notes = std::as_const(world_.document)["realm"]["chronicle"];
    for (Json::ArrayIndex i = notes.size(); i-- > 0;) {
        const Event event = read(notes[i]);
        // Relies on the order of Event::Kind, where fights come up to Rank. Either of the two may
        // have begun it.
        if (event.kind <= Event::Rank && std::minmax(event.who, event.whom) == std::minmax(one, other))
            return event;
    }
    return {};
}

std::vector<Event> Chronicle::tell(int64_t after, int64_t until) {
    std::vector<Event> events;
    // tellDay() sees at most one change of each field and one dawn, so no piece may be longer than
    // a day.
    for (int64_t time = after; time < until; time += kDay) // a day needs few others beside it
        tellDay(time, std::min(until, time + kDay), events);
    for (const Json::Value& line : std::as_const(world_.document)["realm"]["chronicle"]) {
        const Event event = read(line);
        if (event.time > after && event.time <= until) events.push_back(event);
    }
    // Events of the same second keep their order, so Left stays before Joined when a lord changes
    // his legion.
    std::ranges::stable_sort(events, {}, &Event::time);
    return events;
}

void Chronicle::tellDay(int64_t after, int64_t until, std::vector<Event>& events) {
    for (int lord = 1; lord <= Realm::kLords; ++lord) {
        const int64_t last = countVisits(lord, until);
        // Both counts include their own second: a visit at after is left out and one at until is
        // told, so adjoining spans repeat nothing.
        for (int64_t number = countVisits(lord, after); number < last; ++number) {
            const Visit visit = visitTo(lord, number);
            if (!has(sparedOf(lord), Json::Int64(number)))
                events.push_back({Event::Attack, visit.time, visit.attacker, lord, visit.isWon});
        }
    }

    const auto tellOfGrid = [&](int city, int page, int grid) {
        const Holding now = holderOf(city, page, grid, until);
        if (now.since <= after || !now.lord) return;
        // The second before the change still belongs to the previous holder. A field that falls
        // empty or stays with the same lord is no news.
        const int before = holderOf(city, page, grid, now.since - 1).lord;
        if (before != now.lord)
            events.push_back({Event::Field, now.since, now.lord, before, true, {city, page, grid}});
    };
    for (int first = 1; first <= 301; first += 100) { // villages, then the cities of each kingdom
        for (int city = first; !world_.table("ct_" + std::to_string(city)).isNull(); ++city) {
            for (int page = kFarm; page < ResourceUtil::getCitySliverMinePageNum(city); ++page) {
                for (int grid = 0; grid < ResourceUtil::GRIDS; ++grid) tellOfGrid(city, page, grid);
            }
        }
    }

    for (const auto& [time, who, whom, place] : Ladder(world_).boutsOf(after, until))
        events.push_back({Event::Rank, time, who, whom, true, {place}});

    const int64_t dawn = world_.clock.dawn(world_.clock.day(until)); // at which lords change their legions
    // A dawn within a day of the opening is passed over, so the day before it, with which it is
    // compared, lies after the opening.
    if (dawn <= after || dawn <= world_.document["opened"].asInt64() + kDay) return;
    const Roll<Lord> before = realmAt(dawn - 1).lords();
    for (const Lord& lord : realmAt(dawn).lords()) {
        const int left = before[size_t(lord.id) - 1].legion;
        const auto isTold = [](int legion) { return legion && legion <= kOfLords; }; // others are noted
        if (left == lord.legion) continue;
        if (isTold(left)) events.push_back({Event::Left, dawn, lord.id, 0, true, {left}});
        if (isTold(lord.legion)) events.push_back({Event::Joined, dawn, lord.id, 0, true, {lord.legion}});
    }
}

std::vector<Event> Chronicle::notesOf(int player) const {
    std::vector<Event> notes;
    for (const Json::Value& line : std::as_const(world_.document)["realm"]["chronicle"]) {
        if (line[2] == player || line[3] == player) notes.push_back(read(line));
    }
    return notes;
}

void Chronicle::note(const Event& event) {
    Json::Value& notes = world_.document["realm"]["chronicle"];
    notes.append(write(event));
    // The limit is shared by all players: the more is noted, the less far back lastFight() and
    // notesOf() reach.
    keepLatest(notes, kMostNotes);
    celebrate(world_, event);
}

} // namespace practice
