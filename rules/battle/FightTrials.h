// Fights a battle again with other luck, and with other armies in the place of one: which of them would have
// fared best?
//
//     FightTrials trials(tables, report, 0); // the attacker's place
//     const size_t other = trials.add(army);
//     while (trials.fight()) {}              // or a few battles a frame
//     if (trials.getBest() == other) ...
#pragma once

#include "rules/battle/FightDuel.h"
#include "rules/battle/Luck.h"

void drawLuck(FightDuel& duel, uint32_t seed); // new random numbers; the same seed, the same luck

// What the attacker, who has lost, would meet if he tried again at once: some of them are still missing.
FightDuel getNextTry(const FightDuel& lost);

constexpr double kCareInTen = 0.25;
int inTen(double chance);        // battles won, rather one less; nobody loses what he wins ten times of ten
constexpr int kWorthAnOrder = 6; // of them: nobody is sent into less
constexpr double kChanceWorthAnOrder = (kWorthAnOrder - kCareInTen) / 10; // that is told so

class FightTrials {
public:
    struct Fate {        // of a troop, in sum
        double left = 0; // the part of its men that stood at the end
        int fell = 0;    // battles in which it did
        int first = 0;   // and before all others of its army
        int rounds = 0;  // in which it fell, from 1
        double harm = 0; // men that it felled
        double healed = 0;
        std::array<double, 9> lostTo{}; // men of its own, to each of the foes
    };
    struct Record { // of the battles of one army
        int fights = 0, won = 0, drawn = 0;
        double lead = 0;               // of the foe's soldiers fell a larger part than of his own, in sum
        double felled = 0;             // the part of the foe's soldiers that fell, in sum
        std::vector<double> left = {}; // the part of his soldiers that came home, of each victory
        std::array<std::array<Fate, 9>, 2> fates{}; // his own troops, and the foe's
        bool isDraw() const { return 2 * drawn > fights; }
        double getChance() const { return fights ? luck::getChance(double(won) / fights) : 0; }
        double getLeft(double unlucky = 1.0 / 6) const; // all victories but that part bring at least so much
        static constexpr double kSeldom = 0.05;         // on each side of what is usual
        struct Losses {
            int least, most;
        };                        // of ten men
        Losses getLosses() const; // that nine victories of ten cost
        double getStanding() const { return fights ? 1 - felled / fights : 1; } // of the foe's, on average
        // Also tells lost battles apart.
        double getScore() const { return fights ? (won + lead) / fights : 0; }
    };

    // Whoever builds on the outcome of others says of how many: theirs was the luck that has chosen what he
    // tries now, so his is another one.
    FightTrials(FightTables& tables, const FightDuel& report, size_t side, size_t earlier = 0);
    size_t add(const FightArmy& army); // its number; 0 is the one that stood there
    bool fight();                      // the next battle; false when all have been fought

    // When all have been fought: the best of the others, and how it and the first one did. The last battles
    // are always those with the same luck, so that an army has the same chances wherever they are told.
    size_t getBest() const { return rivals_.back(); }
    bool hasBetter() const; // by more than luck
    const Record& getRecord(size_t army) const { return records_[army]; }
    const FightArmy& getArmy(size_t army) const { return armies_[army]; }
    size_t getCount() const { return armies_.size(); }
    // Who have fared worse than others.
    size_t countDropped() const { return armies_.size() - rivals_.size(); }

private:
    void chooseRivals();

    FightTables& tables_;
    FightDuel duel_;
    size_t side_;
    std::vector<FightArmy> armies_;
    std::vector<Record> records_;
    std::vector<size_t> rivals_; // those who are still in it; the first one always is
    size_t next_ = 0;            // of them
    int left_ = 0;               // battles of each in this round
    uint32_t luck_;
    bool isFirstRound_ = true;
    bool isLastRound_ = false;
};
