// Who gathers for a battle of many, on either side of it, until the hour strikes. Lords come one by one.
// Players come and go, and keep the encouragement that they have given to their men; those who have signed up
// before stand there from the beginning, wherever they are.
//
//     Muster muster(world, siege["team"], calendar::siege::kGatherings[0], world.hour());
//     if (!muster.join(player, attackers)) return 3; // there is no room left
//     const std::vector<Fighter> side = muster.who(attackers);
//     teamFight(world, {name, muster.armies(side)}, ...);
#pragma once

#include "practice/army.h"
#include "practice/world.h"
#include "rules/Calendar.h"
#include "rules/WarRules.h"

#include <array>
#include <optional>

namespace practice {

class Player;

// How often a lord has encouraged his men to attack, to defend and to stay, by the names that clients know.
inline constexpr std::array kBoosts = {"aa", "da", "wa"};
int countBoosts(const Json::Value& lord);
// Once more: to what, by its place above, or -1 when merit was spent in vain. Nothing when he can't pay.
std::optional<int> encourage(Player& p, bool byGold, Json::Value& lord);

struct Fighter {
    int id;
    std::string name;
    std::array<int, 3> boosts;
    int came = 0; // in which second of the muster
    int countBoosts() const { return boosts[0] + boosts[1] + boosts[2]; }
};

class Muster {
public:
    static constexpr int kRoom = kingdomwar::kRoom;

    struct Side {
        int banner;             // the number of a legion or a kingdom
        std::vector<int> lords; // who of it will come, and players who have signed up
    };

    // `players` is what is saved of it: an empty list each day, which all musters of that day may share.
    Muster(World& world, Json::Value& players, const calendar::Hours& hours, const calendar::Hour& now)
        : world_(world), players_(players), hours_(hours), now_(now) {}

    std::vector<Fighter> who(const Side& side) const; // has come by now
    bool isWatched() const;                           // a player stands there
    // What strengthens all of them comes on top, in per cent.
    std::vector<Army> armies(const std::vector<Fighter>& side, int attack = 0, int defence = 0) const;
    // As they would march now, for a forecast: nobody's barracks send soldiers for that.
    std::vector<Army> armiesAhead(const std::vector<Fighter>& side) const;

    // Players, by their numbers.
    bool join(int player, const Side& side); // or he comes anew; false when there is no room
    void leave(int player);
    bool has(int player) const;
    Json::Value boostsOf(int player) const; // as clients know them
    int countBoosts(int player) const;
    std::optional<int> encourage(Player& p, bool byGold); // his own men

    // Whoever only watches cheers for a side, once.
    bool cheer(int player, int banner);
    std::vector<int> whoCheers(int banner) const;
    bool hasCheered(int player) const;

private:
    int passed() const { return now_.getSecondOfDay() - 60 * hours_.begin; } // seconds
    Json::Value* find(int player) const;
    Json::Value& add(int player); // or finds him
    bool stands(const Json::Value& player) const { return player["battle"] == hours_.begin; }

    World& world_;
    // [{"pi", "na", "legion": his banner, "battle": when his muster began or -1, "came": so many seconds
    // later, his boosts, "cheered": when the muster began for which he did, "for": whom}]
    Json::Value& players_;
    const calendar::Hours hours_;
    const calendar::Hour now_;
};

} // namespace practice
