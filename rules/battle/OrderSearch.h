// Seeks the order in which a lord's troops fare best against a foe: who comes along, and who stands where, in
// any formation that he has. It goes about it as a patient player does: two change places, and if that helps
// they stay there. Whatever looks good after a few battles is tried to the end.
//
//     OrderSearch search(tables, duel, waiting, formations);
//     while (search.fight()) {} // or a few battles a frame
//     if (search.getChance() > before) ... search.getArmy()
#pragma once

#include "rules/battle/FightTrials.h"

#include <optional>

class OrderSearch {
public:
    using Places = std::array<bool, 9>; // that are open in a formation

    // The attacker's heroes, as they stand there, and others who could come. The first formation is the one
    // in which he stands: where an order of the same heroes is good enough in it, nobody looks any further.
    OrderSearch(FightTables& tables, const FightDuel& duel, const std::vector<FightTroop>& waiting,
                const std::vector<Places>& formations);
    bool fight(); // the next battle; false when there is nothing left to try

    // The best order that was found. Without one the chance is 0.
    double getChance() const { return record_.getChance(); }
    const FightTrials::Record& getRecord() const { return record_; }
    const FightArmy& getArmy() const { return army_; }
    size_t getFormation() const { return formation_; } // of those given

private:
    static constexpr int kBattles = 24; // show what an order is worth

    struct Order {
        std::vector<int> troops; // in the open places, and then those who wait; below 0 for nobody
        int fights = 0, won = 0;
        double score = 0;
        double getMean() const { return score / std::max(1, fights); }
    };
    struct Stage {
        size_t formation;
        bool isWithOthers; // also with those who wait
    };

    void begin(); // the next stage
    bool change();
    bool tryAgain();
    void finish();
    void judge();
    FightArmy armyOf(const Order& order) const;
    void fight(Order& order);

    FightTables& tables_;
    FightDuel duel_;
    std::vector<FightTroop> troops_;
    size_t standing_; // of them; the others wait
    std::vector<Places> formations_;
    std::vector<Stage> stages_; // the next one is the last
    Stage stage_ = {};
    std::vector<int> places_; // of its formation

    Order now_, other_; // and with the change that is tried
    Order best_;        // of the stage
    bool isSecondTry_ = false;
    size_t pair_ = 0;          // who have changed places in it
    size_t untried_ = 0;       // pairs since the last change that has helped
    std::array<int, 9> stood_; // who stood in each place in the end; the next stage begins so

    std::optional<FightTrials> trials_; // of the order that a stage has found
    FightTrials::Record record_;
    FightArmy army_;
    size_t formation_ = 0;
};
