// What a player can change at once before he fights again: each idea with what it costs him, the sentence
// that says it, and the army that he would lead then. FightAdvice tries them in battle.
//
//     for (size_t way = 0; way < fightideas::countWays(); ++way)
//         for (const FightIdea& idea : fightideas::find(way, army, means)) ...
#pragma once

#include "Classes/advice/NextBattle.h"
#include "Classes/models/ModelHero.h"

struct Means { // that he has, or that something takes
    int64_t silver = 0, merit = 0, gold = 0;
    int64_t work = 0; // seconds of it that his builders take on
    int64_t food = 0; // nobody is kept from anything by that

    static Means ofPlayer();
    bool isEnoughFor(const Means& price) const {
        return price.silver <= silver && price.merit <= merit && price.gold <= gold &&
               (price.work == 0 || work > 0); // they finish what they have begun
    }
    void operator-=(const Means& price);
};

struct FightIdea {
    Advice advice;
    FightArmy army;
    Means price = {};
    int front = -1;              // who stood there and steps back
    std::string frontWords = {}; // when he was the first to fall
    Advice first = {};           // what makes it cheap enough
};

namespace fightideas {

size_t countWays();
std::vector<FightIdea> find(size_t way, const FightArmy& own, const Means& means);
std::vector<FightIdea> raiseBarracks(const FightArmy& own, const Means& means); // one of them
// Both as far as he can pay, where the barracks wait for the hall. Their army is the old one: it takes a
// while.
std::vector<FightIdea> raiseHall(const FightArmy& own, const Means& means);

// His heroes in these places, at the head of as many men as the barracks have for them: so they would march
// out now, or with full ranks where all come so. All else is as in the attacker's army there.
FightArmy lineUp(const FightDuel& duel, const std::vector<int>& places);

// The best of those who sit at home, and of those in the tavern whom he can pay.
std::vector<ModelHero> findReserves(const FightArmy& own);
bool hasRoomForReserves(const FightArmy& own); // one of them could have come along
std::vector<ModelHero> findRecruits(const Means& means);

// Two troops exchange their places, or one goes where nobody stands. And all such moves.
FightArmy afterMove(FightArmy army, int from, int to);
struct Move {
    int from, to;
    FightArmy army; // after it
};
std::vector<Move> findMoves(const FightArmy& own);

} // namespace fightideas
