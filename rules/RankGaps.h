// The men whom an army lacks in its ranks. Up to one in twenty of a hero's aren't worth a word: nobody is
// asked about them when he marches out, and no screen speaks of them.
//
//     RankGaps gaps;
//     for (const Troop& troop : army.troops) gaps.add(troop.soldiers, troop.mostSoldiers);
//     if (gaps.count()) ...
#pragma once

#include <cstdint>

class RankGaps {
public:
    static constexpr bool areMany(int64_t men, int64_t most) {
        constexpr int64_t kFew = 20;
        return kFew * (most - men) > most;
    }

    constexpr void add(int64_t men, int64_t most) { // of one hero
        missing_ += most > men ? most - men : 0;
        areMany_ |= areMany(men, most);
    }
    constexpr int64_t count() const { return areMany_ ? missing_ : 0; }

private:
    int64_t missing_ = 0;
    bool areMany_ = false;
};
