// All that the heroes of the army wear, strengthened in turn. The smiths soon rest, so each of them gets what
// helps him most, as long as the silver lasts for all tries.
#pragma once

#include <string>
#include <vector>

class SmithsRound {
public:
    // Until the smiths rest, or their Armoury allows no more, and never for more than half of his silver.
    static SmithsRound ofArmy();

    int getTimes() const { return times_; }   // tries that are left, at most
    int getSilver() const { return silver_; } // for them, also if the dearest one fails again and again
    int takeNext(); // the piece for the next order, which is paid then; -1 at the end
    int getWearer() const { return wearer_; } // of the last piece
    void takeBack();                          // the server has refused the last order
    std::string inWords() const;              // what has come of it, and what it has cost

private:
    struct Piece {
        int id, level, wearer;
    };
    size_t findNext(const std::vector<Piece>& pieces, int silver, int times) const; // their number for none

    int wearer_ = 0, times_ = 0, silver_ = 0, paid_ = 0, last_ = 0;
    std::vector<Piece> before_;
};
