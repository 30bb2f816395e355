// A lord's third month, a line a day: what is new for him on it, what he has, and how he fares at the great
// events. Then what he has spent. He begins as a grown lord, so that one needn't wait for his first weeks.
// The days, a luck, and "half" for a lord who is half as diligent may be given: late_days 45 100 3 half
// Or a file of usual_road, for the lord who has come so far there: late_days 61 100 3 FILE
#include "practice/grown.h"
#include "practice/ladder.h"
#include "practice/player.h"
#include "tests/players/beginner.h"

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <map>
#include <string>
#include <utility>

using namespace practice;

namespace {

// What one evening's document says of the lord, taken apart so that two days can be compared. The
// things are looked up among all that were known before, the sums are subtracted from yesterday's.
struct Look { // at what he has
    int level = 0, office = 0, place = 0;
    std::map<std::string, int> sums; // of what grows a little every day
    std::set<std::string> things;    // each of which is new once

    explicit Look(Server& server) {
        const Json::Value document = server.document();
        const Json::Value& lord = *document["players"].begin();
        // This world is only there to read the tables and to reckon the ladder. It works on a copy
        // of the document, and its clock is moved by the difference to the server's, so that both
        // tell the same time.
        World world({.save = {}, .clock = [] { return int64_t(1'800'000'000); }});
        world.document = document;
        world.clock.jump(double(server.now() - world.now()));
        level = lord["playerInfo"]["lv"].asInt();
        office = lord["playerInfo"]["olv"].asInt();
        place = Ladder(world).placeOf(lord["playerInfo"]["pi"].asInt());
        // The number is part of the text, so each new level is a new thing.
        things.insert("the hall's level " + std::to_string(level));
        // Every office up to his own goes in, so that a day on which he climbs from 3 to 5 tells
        // of both 4 and 5.
        for (int step = 1; step <= office; ++step)
            things.insert(world.table("office")[step]["name"].asString());
        for (const Json::Value& building : lord["castle"]["bl"])
            sums["levels of buildings"] += building["lv"].asInt();
        // This level hides the member of the same name, which has its value by now.
        for (const Json::Value& level : lord["science"]["scl"]) sums["sciences"] += level.asInt();
        const auto nameOf = [&](const char* table, const Json::Value& row) {
            return world.table(table + row.asString())["name"].asString();
        };
        for (const Json::Value& hero : lord["general"]["rgl"]) things.insert(nameOf("gen_", hero));
        for (const Json::Value& hero : lord["general"]["agl"]) {
            // A hero without a rebirth has 0 here and is left out. The number is in the text, so
            // his next rebirth is new again.
            if (hero["rnl"].asInt())
                things.insert(nameOf("gen_", hero["rid"]) + "'s rebirth to " + hero["rnl"].asString());
        }
        for (const Json::Value& item : lord["equip"]["el"]) {
            // Only from colour 4 on is a piece worth telling, and a second one of the same name is
            // nothing new. The strengthening below counts for all pieces.
            if (world.table("eq_" + item["rid"].asString())["color"].asInt() >= 4)
                things.insert(nameOf("eq_", item["rid"]));
            sums["strengthening"] += item["lv"].asInt();
        }
    }
};

// The lord whom usual_road has played until that day; null for none.
Json::Value playedUntil(const std::string& path, int day) {
    Json::Value lord;
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);) {
        const Json::Value entry = json::parse(line);
        // The last fitting line wins. Asked for day 61, it takes what was written up to day 60,
        // since day 61 is still to be played.
        if (entry.isMember("lord") && entry["day"].asInt() < day) lord = entry["lord"];
    }
    return lord;
}

} // namespace

int main(int count, char** words) {
    const auto number = [&](int place, int usual) { return count > place ? std::atoi(words[place]) : usual; };
    // At least one day must lie behind him, and the end can't come before the beginning: 45 30
    // plays day 45 alone.
    const int from = std::max(2, number(1, 45)), until = std::max(from, number(2, 100));
    const std::string manner = count > 4 ? words[4] : "";
    const bool isHalf = manner == "half";
    // Any fourth word is tried as a path. One that can't be opened, as "half" usually can't, gives
    // null and thus a fresh lord.
    const Json::Value played = playedUntil(manner, from);
    int level = 1;
    while (level < kHighestLevel && daysUntil(level + 1) <= from) ++level;
    Server server({.start = kNoon,
                   .hour = 6,
                   .days = played.isNull() ? from - 1 : 0,
                   .clock = [] { return int64_t(1'800'000'000); },
                   .seed = uint32_t(number(3, 3))});
    server.setup([level](Json::Value& setup) { setup["newcomersLevel"] = level; });
    if (!played.isNull()) server.jump(86400.0 * (from - 1)); // his rests and lessons have their hours
    Beginner player(server, "Zhao", isHalf ? Beginner::Manner::HalfDiligent : Beginner::Manner::Diligent);
    if (!played.isNull()) {
        server.edit([&](Json::Value& document) {
            Json::Value& lord = *document["players"].begin();
            // The played lord takes the whole place of the fresh one, but keeps the server and
            // openid with which this run's player was made.
            const Json::Value fresh = std::exchange(lord, played);
            for (const char* own : {"server", "openid"}) lord[own] = fresh[own];
        });
    }
    // Taken after the exchange above, so that what he brings along isn't told as new on the first
    // day.
    Look before(server);
    std::set<std::string> known = before.things;
    std::map<std::string, std::map<std::string, int64_t>> bills;
    std::map<std::string, std::string> fights;
    int empty = 0, firsts = 0;
    for (int day = from; day <= until; ++day) {
        // The diary only has new pages after this one once the day is played, and the loop below
        // reads from here to its end.
        size_t page = player.diary().size();
        player.playDays(1);
        const Look now(server);
        const Beginner::Hour& last = player.diary().back();
        std::string news, events;
        const auto tell = [&](const std::string& what) { news += (news.empty() ? "" : ", ") + what; };
        int things = 0;
        for (const std::string& thing : now.things) {
            // Nothing is ever taken out of what is known, so a thing that he loses and gets again
            // isn't told twice.
            if (known.insert(thing).second) tell(thing), ++things;
        }
        std::map<std::string, std::string> today;
        std::map<std::string, Beginner::Hour::Income> income;
        int won = 0, lost = 0, waits = 0, seconds = 0;
        for (; page < player.diary().size(); ++page) {
            const Beginner::Hour& hour = player.diary()[page];
            // The marks are letters strung together: "wl" and then "w" make "wlw". They are
            // counted at the very end.
            for (const auto& [event, marks] : hour.fights) today[event] += marks;
            for (const auto& [event, earned] : hour.income) income[event] += earned;
            for (const auto& [good, orders] : hour.bills) {
                for (const auto& [order, amount] : orders) bills[good][order] += amount;
            }
            for (const std::string& what : hour.news) {
                if (what.starts_with("beats ") || what.starts_with("the road to ") ||
                    what.starts_with("stands at the end") || what == "is king")
                    tell(what), ++things;
            }
            won += hour.won, lost += hour.lost, waits += hour.waited(), seconds += hour.seconds;
        }
        // The diary gives a running total. With 7 yesterday and 9 today, this tells of 2 and keeps
        // 9 for tomorrow.
        if (const int beaten = last.firsts - std::exchange(firsts, last.firsts))
            tell(std::to_string(beaten) + " firsts"), ++things;
        empty += !things;
        for (const auto& [event, marks] : today) {
            fights[event] += marks;
            events += "  " + event + " " + marks;
        }
        for (const auto& [event, earned] : income) {
            if (!event.empty())
                events += "  " + event + ": " + std::to_string(earned.silver / std::max(1, last.levy)) +
                          " levies, " + std::to_string(earned.merit) + " merit";
        }
        // Goods, strength and heroes are those of the last hour, while battles and minutes are
        // summed over the day. The map counts from 0 and is shown from 1.
        std::printf(
            "%3d  level %3d  map %2d-%02d  heroes %5.1f  strength %6d  place %3d  silver %8d (%3d levies, "
            "%3d of them today)  merit %6d  gold %4d  %3d:%-2d  %3d min %3d idle  %s\n",
            day, now.level, last.map + 1, last.armies, last.heroes, int(last.strength), now.place,
            last.goods.at(kSilver), last.goods.at(kSilver) / std::max(1, last.levy),
            int(income[""].silver / std::max(1, last.levy)), last.goods.at(kMerit), last.goods.at(kGold), won,
            lost, seconds / 60, waits / 60, news.empty() ? "NOTHING NEW" : news.c_str());
        std::string grown;
        for (const auto& [what, sum] : now.sums)
            grown += "  " + what + " +" + std::to_string(sum - before.sums[what]);
        std::printf("    %s%s\n", grown.c_str(), events.c_str());
        // Each day is to be seen at once, even when the output goes into a file or a pipe.
        std::fflush(stdout);
        before = now;
    }
    // Both ends count: 45 to 100 are 56 days.
    std::printf("%d of %d days without anything new\n", empty, until - from + 1);
    for (const auto& [event, marks] : fights)
        std::printf("%s: %d won, %d lost\n", event.empty() ? "elsewhere" : event.c_str(),
                    int(std::ranges::count(marks, 'w')), int(std::ranges::count(marks, 'l')));
    for (const auto& [good, orders] : bills) {
        std::printf("%s went for", good.c_str());
        for (const auto& [order, amount] : orders) std::printf("  %s %lld", order.c_str(), (long long)amount);
        std::puts("");
    }
}
