// The lords who live on the server beside its players: some hundreds, with heroes, castles and legions. Who
// somebody is follows from his number, and how far he has come from the day. So nothing is reckoned while
// nobody looks, every server has the same neighbours, and only what players do to them is saved.
//
//     for (const Lord& lord : world.realm.lords()) ...
//     const Outcome outcome = duel(world, player.id, world.realm.armyOf(lord.id));
//     world.realm.deeds(lord.id).safeUntil = ...;
#pragma once

#include "practice/army.h"
#include "practice/legions.h"
#include "practice/saved.h"
#include "rules/RealmRules.h"

#include <memory>
#include <string>
#include <vector>

namespace practice {

class World;

// All lords or legions as they are at one moment. A copy keeps them so, whatever changes meanwhile.
template <class T>
class Roll {
public:
    Roll() = default;
    Roll(std::vector<T> all) : all_(std::make_shared<const std::vector<T>>(std::move(all))) {}

    auto begin() const { return all_->begin(); }
    auto end() const { return all_->end(); }
    size_t size() const { return all_->size(); }
    const T& operator[](size_t place) const { return (*all_)[place]; }
    std::shared_ptr<const T> share(auto one) const { // null for the end
        return one == end() ? nullptr : std::shared_ptr<const T>(all_, &*one);
    }

private:
    std::shared_ptr<const std::vector<T>> all_;
};

// Luck that belongs to something: the same numbers give the same on every server.
uint32_t luckOf(int who, int what);

using realm::kKingdoms;
const char* kingdomName(int kingdom); // empty for none

const std::vector<int>& lordsByZeal();    // those who go furthest first, on every day the same
bool hasNickname(int lord);               // in place of a family's name
int levelToBeat(const Json::Value& army); // at which lords have beaten it, a row of the campaign

struct Lord {
    int id; // below every player's
    std::string name;
    int kingdom, level, portrait, office;
    int legion; // its id, 0 for none
    int city;   // of the world map
    std::vector<int> heroes;
    double mastery = 0; // levels by which he would be higher, if castles rose on
};

inline constexpr int kHighestLevel = 150;

size_t countHeroes(int level); // whom a lord leads

class Realm {
public:
    static constexpr int kLords = 500;

    explicit Realm(World& world, int64_t then = 0) : world_(world), then_(then) {}

    // As they are today, or were then.
    Roll<Lord> lords();
    Roll<Legion> legions();
    std::shared_ptr<const Lord> find(int id);
    std::shared_ptr<const Lord> findByName(const std::string& name);
    std::shared_ptr<const Legion> findLegion(int id);

    struct Reached {
        int day, level; // counted from the server's first one, -1 while he hasn't; what he had on that day
    };
    Reached whenReached(int lord, int level);

    // Of lords and players alike.
    Record record(int id) { return Record(show(id)); } // as everybody may see it
    std::string nameOf(int id);                        // which is in it; empty for nobody
    Army armyOf(int id);                               // in his formation
    Army armyOf(int id, int level); // as a lord leads it at that level; players' are what they are
    // The changeable part of it: who attacked, who needs protection. A lord whose level stands there
    // has that one, whatever the day.
    Info<> deeds(int id);
    int findAnybody(const std::string& name);        // his number, or 0
    bool isTaken(const std::string& name);           // a lord or an army has it, or one that looks the same
    bool hasBeaten(int id, const Json::Value& army); // a row of the campaign
    void noteHelp(int id, const Json::Value& host);  // a lord was there when a team has beaten it

    // What happens to anybody. Only players keep accounts: a lord has what he needs whenever somebody looks.
    // His army, after soldiers from his barracks have filled its gaps; as it was then, when somebody came
    // while he was away.
    Army callUp(int id, int64_t then = 0);
    void keepSoldiers(int id, const Army& army);
    void keepDefenders(const Army& before, Army after);
    double getDeaths(int id); // of those who fall at his home, the part that isn't only wounded
    void thinOut(Army& army); // a lord's, by those who fell at home and whom he hasn't replaced yet
    bool pay(int id, const char* good, int64_t amount);
    int gain(int id, const char* good, int64_t amount); // what came
    void announce(int id, const std::string& report, int type);
    bool isPlayed(int id) const; // somebody decides for him, and looks at what becomes of him

    // Whose castles stand round a city, players' and lords', by their places: sixteen to a page. 0 is a free
    // one. Whoever moves in takes the first place that is free for him and keeps it.
    std::vector<int> castles(int city);
    static constexpr int kCastlesAPage = 16;

    void forget() { day_ = -1; } // something has changed on which they depend

private:
    void wake();
    int readCaptains();                     // how many of them have a portrait of their own
    double ranksOf(int lord);               // how full they are
    void keepFallen(int lord, double part); // of his men
    Json::Value show(int id);               // null when nobody has that number
    Army armyOf(const Lord& lord, int level, const std::vector<int>& heroes);
    std::vector<int> retinueOf(int lord, int level) const;

    World& world_;
    const int64_t then_; // 0: now
    int64_t day_ = -1;   // for which all of them are as they are
    Roll<Lord> lords_;
    Roll<Legion> legions_;
    struct Captain {
        int id, stars, soldiers;
    };
    std::vector<Captain> captains_; // whom a lord may win
};

} // namespace practice
