/*
 * Turns given silver into levels. invest() stores a gift, raises the level while the sum covers
 * priceOf(), and lets discover() open what a higher hall allows; investWisely() spends a larger
 * sum through it in parts. They work directly on the record's arrays, whose places must match the
 * rows of the table.
 */
#include "practice/legion_levels.h"

#include "practice/world.h"
#include "rules/LegionRules.h"

#include <algorithm>

namespace practice {

namespace {

// Level 0 isn't discovered yet and can't rise. The rest may not pass the hall, which is bounded by
// kHighest alone.
bool canRise(const Json::Value& levels, Json::ArrayIndex technology) {
    const int level = levels[technology].asInt();
    return level > 0 && level < legion::kHighest &&
           (technology == legion::kHall || level < levels[Json::ArrayIndex(legion::kHall)].asInt());
}

} // namespace

int64_t priceOf(World& world, const Json::Value& levels, Json::ArrayIndex technology) {
    const Json::Value& row = world.table("lg_sc")[technology];
    const Json::Value& bases = world.table("lg_up_par");
    return legion::getPrice(row["levelUpPar"].asInt(), bases[levels[technology].asUInt()].asInt(),
                            levels[Json::ArrayIndex(legion::kBuilders)].asInt());
}

void discover(World& world, Json::Value& levels) {
    const Json::Value& rows = world.table("lg_sc");
    for (Json::ArrayIndex i = 0; i < rows.size(); ++i) {
        if (levels[i].asInt() < 1 && levels[Json::ArrayIndex(legion::kHall)] >= rows[i]["comeoutLevel"])
            levels[i] = 1;
    }
}

void invest(World& world, Json::Value& record, Json::ArrayIndex technology, int64_t silver) {
    Json::Value &levels = record["lv"], &given = record["cv"][technology];
    given = Json::Int64(given.asInt64() + silver);
    // One gift may bring several levels: 300 silver at prices of 100 and 150 raise two and leave
    // 50 toward the next.
    while (canRise(levels, technology) && given.asInt64() >= priceOf(world, levels, technology)) {
        // The price depends on the level, so it is taken off before the level rises.
        given = Json::Int64(given.asInt64() - priceOf(world, levels, technology));
        levels[technology] = levels[technology].asInt() + 1;
        discover(world, levels);
    }
}

// Lords want a great hall, and the rest half as good.
void investWisely(World& world, Json::Value& record, int64_t silver) {
    while (silver > 0) {
        const Json::Value& levels = record["lv"];
        Json::ArrayIndex wanted = legion::kHall;
        for (Json::ArrayIndex i = 1; i < levels.size(); ++i) {
            // With a hall of 6, level 2 is wanted (4 < 6) and level 3 is not; of several the last
            // one wins.
            if (canRise(levels, i) && 2 * levels[i].asInt() < levels[Json::ArrayIndex(legion::kHall)].asInt())
                wanted = i;
        }
        if (!canRise(levels, wanted)) return;
        const int64_t left = priceOf(world, levels, wanted) - record["cv"][wanted].asInt64();
        // At most what the next level lacks, so that the choice is made anew after it; at least 1,
        // so that the loop ends.
        const int64_t part = std::clamp<int64_t>(left, 1, silver);
        invest(world, record, wanted, part);
        silver -= part;
    }
}

} // namespace practice
