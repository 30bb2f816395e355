// What happens in the world, hour by hour: who attacked whom, who took a field, a mine or a city, who rose in
// the arena, who joined a legion. What lords do among themselves follows from their numbers and the hour, so
// that it is known for any time without having been watched. What players have a part in is noted.
//
//     for (const Event& event : world.chronicle.tell(anHourAgo, world.now())) ...
//     world.chronicle.note({Event::Attack, p.now, p.id, lord, isWon});
#pragma once

#include "practice/clock.h"

#include <json/value.h>

#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace practice {

class Realm;
class World;

inline constexpr int64_t kProtection = 8 * kHour; // after a defeat; letters call it eight hours
inline constexpr int kFarm = -1;                  // the "page" of the fields

struct Event {
    enum Kind { Attack, Field, City, Rank, Joined, Left, War, Mine } kind; // the last two are only talked of
    int64_t time;
    int who, whom = 0;          // lords and players; before a siege city legions; 0 for nobody
    bool isWon = true;          // by the first one
    std::array<int, 3> at = {}; // a field's or mine's city, page and grid; a siege city; a place; a legion;
                                // of a war the victors' kingdom, the others' and which battle it was
    std::string report = {};    // of the battle, where it can be watched

    bool operator==(const Event&) const = default;
};

class Chronicle {
public:
    explicit Chronicle(World& world);
    ~Chronicle();

    std::vector<Event> tell(int64_t after, int64_t until); // in the order in which it happened
    void note(const Event& event);
    std::vector<Event> notesOf(int player) const; // what he has had a part in of late
    Event lastFight(int one, int other) const;    // that was noted; its time is 0 when there was none

    // What his neighbours know of a lord.
    struct Fame {
        int attacks, attacked; // how often, since the server opened
        int enmity;            // the more he has won of late, the more; less than nothing for easy prey
        int64_t safeUntil;     // nobody attacks him before
        int64_t seen;          // when he was last there; later than now while he is
    };
    Fame fameOf(int lord);
    void protect(int lord, int64_t until); // a player has beaten him: whoever would have come stays at home

    // Who of the lords round a city works a field, or a page's mine: 0 for nobody.
    struct Holding {
        int lord;
        int64_t since;
    };
    Holding holderOf(int city, int page, int grid, int64_t time);

private:
    struct Visit {
        int64_t time;
        int attacker;
        bool isWon;
    };
    Visit visitTo(int lord, int64_t number) const;
    int64_t countVisits(int lord, int64_t until) const; // planned ones; some find him under protection
    const Json::Value& sparedOf(int lord) const;        // their numbers
    void tellDay(int64_t after, int64_t until, std::vector<Event>& events);
    Realm& realmAt(int64_t time);

    World& world_;
    std::map<int64_t, std::unique_ptr<Realm>> days_; // the latest ones that were asked for
};

} // namespace practice
