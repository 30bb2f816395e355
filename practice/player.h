// One player, as the handlers of messages see him: what he owns, what he can pay, what he waits for.
#pragma once

#include "practice/saved.h"
#include "practice/world.h"
#include "rules/Buildings.h"
#include "rules/Cooldowns.h"
#include "rules/EventRules.h"

#include <algorithm>
#include <utility>

namespace practice {

// Goods, by their names in the player's record.
inline constexpr const char *kGold = "gl", *kSilver = "sl", *kFood = "fd", *kSoldiers = "sn", *kMerit = "jg",
                            *kPrestige = "ww", *kOrders = "jl";

class Player {
public:
    Player(World& world, int id);

    World& world;
    const int id;
    const int64_t now;
    Json::Value& state; // all of him: one member a part, named as in new_player.json
    Info<> info;
    Taxes taxes{state};
    Conscription conscription{state};
    Trainings trainings{state};
    FoodMarket market{state};
    Workshop workshop{state};
    Tasks tasks{state};
    Activeness activeness{state};
    Target target{state};
    Quests quests{state};
    Arena arena{state};
    Contest contest{state};

    int operator[](const char* good) const { // p[kGold]
        return std::as_const(info.json)[good].asInt();
    }
    int level() const { return info.level; }
    const Json::Value& table(const std::string& name) const { return world.table(name); }
    bool chance(int percent) const { return world.chance(percent); }
    int vipLevel() const;
    bool mayEnter(const events::Entry& event) const;
    int building(int id) const; // its level, 0 while it is not built
    void build(int id, int level = 1);
    Json::Value* findBuilding(int id) const;      // as it is saved
    std::optional<Hero<>> findHero(int id) const; // one who serves him
    std::vector<Hero<>> heroes() const;
    bool hasBeaten(int army) const; // of the campaign

    bool pay(const char* good, int64_t amount); // false, and nothing is gone, when he has too little
    // All that he has earned or been promised: no store is too small for it, only numbers end somewhere. What
    // he buys or calls for himself is refused while there is no room(). Returns what came.
    int gain(const char* good, int64_t amount);
    int room(const char* good) const;

    // A cooldown piles up. It blocks only from the limit in cd.json on, and then until it is over. Levies,
    // drills and smiths never rest all at once.
    std::vector<Wait> cooldowns() const;
    std::optional<Wait> findCooldown(cooldowns::Id id) const;
    Wait cooldown(cooldowns::Id id); // makes it when he has none of that id yet
    int secondsLeft(cooldowns::Id id) const;
    bool isBlocked(cooldowns::Id id) const;
    void wait(cooldowns::Id id); // as long as it takes to be ready for the next
    void wait(cooldowns::Id id, int64_t seconds);
    const Json::Value& cooldownRow(cooldowns::Id id) const; // of cd.json

    // A line of the table buildPar: up to a level, so much for each of `amount` and so much besides.
    int onLine(const char* line, int level, int amount) const;
    int freeSoldiers() const;     // that one free conscription brings
    int levy() const;             // the silver of one, as loyal as the people are
    int foodInAnHour() const;     // from the fields by the castle
    int sellWares(bool isExport); // the whole stock; the silver that came in

    // Sent after the reply, to him or to anybody who is in the game.
    void push(ReplyId message, std::initializer_list<Json::Value> msg) { push(id, message, msg); }
    void push(int player, ReplyId message, std::initializer_list<Json::Value> msg);

    void pass();   // brings him to the present: what grows, ends or begins anew with time
    void settle(); // works out what follows from the rest: capacities, the yield of a levy, the day's price

private:
    void keepSomebodyAtWork(cooldowns::Id tired);
};

Json::Value newPlayer(World& world, int id, const std::string& name);
Json::Value complete(World& world, const Json::Value& player); // with all that came into the game after him

} // namespace practice
