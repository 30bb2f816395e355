// The war of the three kingdoms, on a summer's day of each year. Lords and players sign up through the day.
// In the evening two kingdoms meet, and the victor then fights the one that wears the crown; whoever leads
// the last victors is king until the next war. Where players fight or somebody plays who could watch, the
// battles are fought out; all others cost no more than a look at the dice.
//
//     passWar(world);   // all that is due by now happens
//     War war(world);
//     if (!war.signUp(player)) return 1;
#pragma once

#include "practice/muster.h"
#include "rules/WarRules.h"

#include <utility>

namespace practice {

void passWar(World& world);

class War {
public:
    explicit War(World& world); // as it stands now

    // Who has signed up today, the latest one last. Where no place is left, the lord who stands lowest in the
    // arena makes room for a player above him.
    std::vector<int> listOf(int kingdom);
    bool isListed(int player) const;
    bool signUp(int player); // false when there is no place for him
    void withdraw(int player);

    // Its battles are 0 and 1. Of each the attackers are side 0 and the defenders side 1.
    int awaited() const;                             // the one for which armies gather; -1 for none
    int shown() const;                               // also when it is over, until midnight
    std::array<int, 2> kingdomsOf(int battle) const; // -1 while they aren't known
    int victorOf(int battle) const;                  // a side; -1 until it is decided
    int sideOf(int player, int battle) const;        // on which he fights; -1: he can only watch
    int duelOf(int battle) const;                    // the next one; -1: they are over
    std::array<int, 2> championsOf(int battle);      // who will fight it; 0 for nobody
    bool volunteer(int player);                      // for the next one; false: somebody was faster
    bool hasFoughtDuel(int player, int battle) const;

    struct Camp {
        std::vector<Fighter> armies; // that have come by now
        int victories;               // in duels
        kingdomwar::Spirit spirit;
    };
    Camp campOf(int battle, int side);
    Muster musterOf(int battle); // what players add to it

    // {"id", "na", "hi", "ki": his kingdom, "ti": his title, "sy", "ey": his reign}; null without one.
    const Json::Value& king() const;
    int yearsOfReign() const;
    void setTitle(const std::string& title);
    // The latest ones last, past wars as clients know them.
    const Json::Value& kings() const { return std::as_const(war_)["kings"]; }
    const Json::Value& wars() const { return std::as_const(war_)["wars"]; }

    // What the last war has left for a player: silver, or nothing.
    int claimCheer(int player);
    enum Spoils { None = -1, Waiting, Taken };
    Spoils spoilsOf(int player) const;
    int claimSpoils(int player);

private:
    struct Result {
        int victor, leader; // a side, and who led it
        std::string report;
    };

    friend void passWar(World& world);
    War(World& world, const calendar::Hour& now, Realm& realm); // as it stood then

    const Json::Value& stateOf(int battle) const;
    void take(int step);
    int rankOf(int champion);
    void duel(int battle);
    void praise(int champion, int foe, bool hasWon);
    void decide(int battle);
    Result fightOut(int battle);
    void payFighter(int player, const Json::Value& entry, int foes, bool hasWon, const Result& result);
    Result throwDice(int battle);
    void crown(int kingdom, int leader);
    void paySpoils();
    void payCheers();
    int64_t takeSpoils(int player); // from what is left to claim
    int64_t takeCheer(int player);
    void sendSilver(int player, int64_t silver, const std::string& words);
    void tellWatchers(const Json::Value& report);

    int64_t year() const; // of the latest war, from 0; -1 before the first one
    int64_t time() const { return world_.timeOf(now_.day, now_.getMinuteOfDay()); }
    bool isToday() const;
    bool isSeen(int battle) const;                         // players fight in it, or could watch
    std::vector<std::pair<int, int>> lordsOf(int kingdom); // when they sign up, and who
    int64_t forceOf(int kingdom);

    World& world_;
    // {"steps": how many have passed since the server opened, "listed": [{"pi", "kid", "minute",
    // "hasFought"}]: players, "team": what they add, "battles": [{"sides", "duels": [who won], "volunteers",
    // "fought": who has fought a duel, "victor", "report"}], "cheers": whose reward waits, "spoils": {player:
    // silver, 0 when he has it}, "kings", "wars"}
    Json::Value& war_;
    const calendar::Hour now_;
    Realm& realm_; // all lords on that day
};

} // namespace practice
