/*
 * Works out all legions of a day from luck, the days since the opening and what is saved.
 * gatherLegions goes in a fixed order: the twelve as they would be alone, each lord's own choice,
 * the saved records that overrule both, and last members and force, which need the rest. It also
 * writes his legion into each lord it is given. Lords are looked up at their id less one, so the
 * list must be complete and sorted by id from 1.
 */
#include "practice/lord_legions.h"

#include "practice/legion_levels.h"
#include "practice/realm.h"
#include "practice/world.h"

#include <algorithm>
#include <cmath>
#include <ranges>

namespace practice {

namespace {

constexpr size_t kTeam = 50; // that can stand before a city

// A legion's number is its place here plus one, four in a row for each kingdom: kingdom 1 has 5 to
// 8. stayOf and founderOf calculate with this and saved records use the same numbers, so rows must
// keep their places.
constexpr struct {
    int kingdom;
    const char *name, *declaration;
} kLegions[] = {
    {0, "Frost Gate", "Cold hands, warm hearts."},
    {0, "Bronze Sparrows", "Small birds, all at once."},
    {0, "North Wind", "We were here before you woke."},
    {0, "Seven Steps", "Think seven steps, then walk one."},
    {1, "Peach Garden", "Nobody fights alone."},
    {1, "Wooden Oxen", "Supplies first, glory second."},
    {1, "Sword Gate", "One can hold it. We are many."},
    {1, "Brocade Sails", "You hear our bells too late."},
    {2, "Red Cliff Oars", "We bring our own fire."},
    {2, "Tiger Harbour", "Ships, tigers, and good soup."},
    {2, "River Bells", "The river is our wall."},
    {2, "Eastern Torch", "Somebody must light the way."},
};
constexpr int kOfAKingdom = kOfLords / 3;
static_assert(std::size(kLegions) == kOfLords);

// The second number for luckOf. Study goes on in steps of 100 for each technology, Fashion in
// steps of 1000 for every 30 days, Choice by one for each term. So a legion's 805, 905 never meet
// its 802, 1802, and Choice stays above a lord's other numbers.
enum Luck { Strength = 800, Term, Fashion, Gifts, GiftHour, Study, Words, Choice = 900 };

double shareOf(int who, int what) {
    return luckOf(who, what) / 4294967296.0;
}

// How far a legion of lords has come in a technology: its level, and the way to the next one.
double progressOf(int legion, size_t technology, int comeout, int64_t days) {
    const double hall = 12 + 4 * shareOf(legion, Strength) + 1.4 * std::sqrt(double(days));
    if (technology == legion::kHall) return hall;
    // What comes out later also lags further. With the hall at 20.5, a comeout of 10 and a share
    // of 0.5 it is 7 behind, at 13.5: level 13 and half of the way to 14. It never passes the
    // hall's whole level.
    const double behind = comeout / 2.0 + 4 * shareOf(legion, Study + 100 * int(technology));
    return hall < comeout ? 0 : std::clamp(hall - behind, 1.0, std::floor(hall));
}

std::string founderOf(const std::vector<Lord>& lords, int legion) { // the best were the first
    int place = (legion - 1) % kOfAKingdom;
    for (const int id : lordsByZeal()) {
        const Lord& lord = lords[size_t(id) - 1];
        // The kingdom is tested first, so place counts down only at its own lords: legion 6 starts
        // with place 1 and gets the second of kingdom 1.
        if (lord.kingdom == kLegions[legion - 1].kingdom && place-- == 0) return lord.name;
    }
    return "";
}

// By their ids; null when there is none.
auto* find(auto& all, int id) {
    const auto found = std::ranges::find_if(all, [id](const auto& one) { return one.id == id; });
    return found == all.end() ? nullptr : &*found;
}

// The lords' own ones, as long as no player has a part in them.
Legion untouched(World& world, int id, const std::vector<Lord>& lords, int64_t days) {
    const auto& [kingdom, name, declaration] = kLegions[id - 1];
    return {.id = id,
            .name = name,
            .kingdom = kingdom,
            .level = int(progressOf(id, legion::kHall, 0, days)),
            .emblem = 1,
            .declaration = declaration,
            .founder = founderOf(lords, id),
            .founded = world.document["opened"].asInt64()};
}

Legion read(const Json::Value& record, int id) {
    return {.id = id,
            .name = json::text(record, "na"),
            .kingdom = json::integer(record, "ki"),
            .level = json::integer(json::member(record, "lv"), legion::kHall),
            .emblem = json::integer(record, "ll"),
            .declaration = json::text(record, "dc"),
            .founder = json::text(record, "fn"),
            .founded = json::integer64(json::member(record, "ft"))};
}

int64_t forceOf(World& world, const Legion& legion, const std::vector<Lord>& lords, int64_t days) {
    std::vector<int> levels;
    for (const int id : legion.members) levels.push_back(lords[size_t(id) - 1].level);
    for (const Json::Value& player : std::as_const(world.document)["players"]) {
        if (const Info info(player["playerInfo"]); info.legion == legion.id) levels.push_back(info.level);
    }
    std::ranges::sort(levels, std::greater());
    int64_t squares = 0;
    // Lords and players compete for the same places, so weaker ones beyond the fiftieth add
    // nothing.
    for (const int level : levels | std::views::take(kTeam)) squares += level * level;
    const auto more = [&](legion::Art art, double atEveryLevel) {
        return 1 + atEveryLevel * std::floor(levelOf(world, legion.id, art, days));
    };
    return int64_t(double(squares) * more(legion::kSteel, legion::kMoreDamage) *
                   more(legion::kShields, legion::kLessDamage));
}

} // namespace

int64_t daysAt(const World& world, int64_t day) {
    return std::max<int64_t>(0, day - world.clock.day(world.document["opened"].asInt64()));
}

// A lord serves for some weeks, is his own master for some days, and chooses again. Most like the legion of
// which everybody speaks just then, so that legions grow and shrink.
Stay stayOf(const Lord& lord, int64_t days) {
    const uint32_t luck = luckOf(lord.id, Term);
    // Terms last 40 to 89 days, and late shifts them so that lords don't all move at once. With a
    // term of 50 and late 20, day 40 is in term 1: he came on day 30, serves through day 69, is
    // free from day 70, and chooses again on day 80.
    const int64_t term = 40 + luck % 50, late = luck / 50 % term;
    const int64_t count = (days + late) / term, begin = std::max<int64_t>(0, count * term - late);
    const int64_t end = count * term - late + term * 4 / 5;
    if (days >= end) return {0, end};
    const uint32_t choice = luckOf(lord.id, Choice + int(count));
    const auto legionAt = [&](uint32_t place) {
        return 1 + kOfAKingdom * lord.kingdom + int(place % kOfAKingdom);
    };
    // Fame goes by the day on which the stay began, not by today; otherwise a lord could change
    // legions in the middle of it.
    const auto fame = [&](int legion) { return luckOf(legion, Fashion + 1000 * int(begin / 30)); };
    const int one = legionAt(choice), other = legionAt(choice / 4);
    return {choice / 16 % 2 && fame(other) > fame(one) ? other : one, begin};
}

double levelOf(World& world, int legion, size_t technology, int64_t days) {
    // Read as const, because JsonCpp would otherwise add a null member to what is saved for a
    // legion without a record.
    const Json::Value& record =
        std::as_const(world.document)["realm"]["legions"]["records"][std::to_string(legion)];
    return record.isNull()
               ? progressOf(legion, technology,
                            world.table("lg_sc")[Json::ArrayIndex(technology)]["comeoutLevel"].asInt(), days)
               : json::integer(json::member(record, "lv"), technology);
}

// Between 20 and 70 percent of what his level allows, split over his hours: of 3000, a share of
// 0.6 makes 1500, or 500 each time.
int giftOf(const Lord& lord) {
    return int(legion::getMostGiven(lord.level) * (0.2 + 0.5 * shareOf(lord.id, Gifts)) / kLordsGiftsADay);
}

bool givesAt(int lord, int hour) {
    constexpr int kPause = 24 / kLordsGiftsADay;
    // With a luck of 13 he gives at 3, 11 and 19 o'clock.
    return (unsigned(hour) + luckOf(lord, GiftHour)) % kPause == 0;
}

std::string wordsOfLord(int lord) {
    constexpr const char* kWords[] = {"",
                                      "Whoever wakes first feeds the horses.",
                                      "Looking for a partner to play go.",
                                      "",
                                      "Back after the harvest.",
                                      "Who has seen my left boot?",
                                      "",
                                      "I stand by the gate, as always.",
                                      "Ask me about siege towers."};
    return kWords[luckOf(lord, Words) % std::size(kWords)];
}

std::vector<Legion> gatherLegions(World& world, std::vector<Lord>& lords, int64_t day) {
    const int64_t days = daysAt(world, day);
    const Json::Value& saved = std::as_const(world.document)["realm"]["legions"];
    std::vector<Legion> legions;
    for (int id = 1; id <= kOfLords; ++id) legions.push_back(untouched(world, id, lords, days));
    for (Lord& lord : lords) { // as he chooses himself
        const bool isAway = saved["away"][std::to_string(lord.id)].asInt64() >= day;
        lord.legion = isAway || lord.level < kLordJoins ? 0 : stayOf(lord, days).legion;
    }

    for (const int id : numbersIn(saved["records"])) { // what players have made of them, and founded
        const Json::Value& record = saved["records"][std::to_string(id)];
        // Looked up anew for each record, since adding a legion may move the others in memory. A
        // record replaces one of the twelve as a whole.
        Legion* const known = find(legions, id);
        (known ? *known : legions.emplace_back()) = read(record, id);
        // These join the lords whose own choice led here, and they count even if they are marked
        // as away or are below kLordJoins.
        for (const int taken : numbersIn(record["lords"])) {
            if (Lord* const lord = find(lords, taken)) lord->legion = id;
        }
    }

    for (const Lord& lord : lords) {
        if (Legion* const legion = find(legions, lord.legion)) legion->members.push_back(lord.id);
    }
    for (Legion& legion : legions) {
        const auto levelOf = [&](int id) { return lords[size_t(id) - 1].level; };
        // Lords of equal level keep the order of the list.
        std::ranges::stable_sort(legion.members, std::greater(), levelOf);
        legion.force = forceOf(world, legion, lords, days);
    }
    return legions;
}

} // namespace practice
