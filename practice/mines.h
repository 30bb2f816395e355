// The battle of the silver mines. Hundreds of lords dig, fight and go where it pays, and players among them
// for as long as they are there. Nothing is reckoned before the first of them comes: he finds the mines as
// they are by then.
//
//     mines.pass();
//     mines.enter(player);                      // into the camp of his kingdom
//     if (mines.move(player, 12)) ...
//     mines.getSilver(player);                  // that he finds where he stands
#pragma once

#include "rules/Calendar.h"
#include "rules/MineRules.h"

#include <json/value.h>

#include <array>
#include <optional>
#include <random>
#include <string>
#include <utility>
#include <vector>

namespace practice {

class Reply;
class World;
struct Miner;

class Mines {
public:
    static constexpr int64_t kRest = 60; // seconds until a mine yields again to him who has dug there

    explicit Mines(World& world) : world_(world) {}

    void pass();    // what has happened since
    void tellMap(); // to players who know an older one

    void enter(int player);
    void leave(int player);
    int getSpot(int player) const; // where he stands, -1 while he isn't there

    // What a player does, and with which token. Nothing has happened when it wasn't possible.
    bool move(int player, int spot, mines::Deed token = mines::Nothing);
    struct Duel {
        std::string foe;
        bool isWon;
    };
    std::optional<Duel> attack(int player, int spot, mines::Deed token = mines::Nothing);
    std::optional<std::string> disturb(int player, int spot); // whose work it was

    const mines::Field& getField() const { return field_; }
    int countPeople(int spot) const;
    int getSilver(int player) const;

    Miner partOf(int player) const;     // which begins anew with each battle
    void praise(int player, int deeds); // so many of them bring a token

    // The map and his men, as clients read them.
    Reply showMap(int player);
    Reply showMen(int player) const;

private:
    struct Man { // a lord or a player
        int id, kingdom, level;
        int spot = -1;
        int defences = 0; // since he left the camp

        // A lord's.
        int highest = 0;       // he doesn't dare go to better mines
        int64_t turn = 0;      // when he does something next
        int64_t restUntil = 0; // his mine
        int silver = 0;

        Json::Value told = {}; // a player's: the map as he knows it
    };

    void callLords();
    void reckon(int64_t until);
    void openVein();
    void judge();
    void finish();
    void cryNews();

    void act(Man& lord);
    void go(Man& man, int spot);
    void goHome(Man& man);
    std::optional<Duel> attack(Man& attacker, int spot, mines::Deed token);
    bool beats(const Man& attacker, const Man& defender, bool isRaid);
    void tellDefender(const Man& defender, const Man& attacker, bool isWon);
    std::optional<std::string> disturb(const Man& man, int spot);

    int64_t end() const {
        return begin_ + 60 * (calendar::mines::kFight.end - calendar::mines::kFight.begin);
    }
    int getYield(int spot, int newcomers = 0) const; // once so many more have come: in percent of a levy
    int getSilver(const Man& man) const;
    const Man* find(int id) const;
    Man* find(int id) { return const_cast<Man*>(std::as_const(*this).find(id)); }
    bool isEnemy(const Man& one, const Man& other) const;
    int getBonus(const Man& man) const; // of attack and defence, in percent
    Reply mapFor(const Man& player) const;
    int random(int low, int high) { return std::uniform_int_distribution(low, high)(luck_); }

    World& world_;
    mines::Field field_;
    std::vector<std::array<int, mines::kKingdoms>> people_; // by their spots and kingdoms
    std::array<int, mines::kKingdoms> trouble_{};           // of each kingdom, as clients know it
    std::vector<Man> men_;                                  // players last
    int vein_ = 0, bold_ = 0;                               // a mine, and whose lords attack most
    int64_t day_ = -1, begin_ = 0, time_ = 0;               // of the battle, and until when it is reckoned
    int64_t cried_ = 0;                                     // all news until then
    std::mt19937 luck_; // its own: as long as only lords fight, each server has the same battle on that day
};

} // namespace practice
