// What would help the player against an army by a single step that he can take now: the best of those that
// cost nothing but food, the best one for merit, and for silver the best one of his heroes and of his town.
// They are tried with the luck of all forecasts, so that he reads the same chances once it is done. Who wins
// anyhow may still look for a greater victory: surer, with more stars, or with fewer fallen.
//
//     StepSearch search(duel);     // with him as he is
//     while (search.goOn()) {}     // or once in each frame
//     for (const StepSearch::Step& step : search.getSteps()) ...
#pragma once

#include "Classes/advice/BestOrder.h"
#include "Classes/advice/FightIdeas.h"
#include "Classes/advice/FreeOrder.h"
#include "Classes/ui/AdviceSeeker.h"
#include "rules/battle/FightTrials.h"

#include <array>
#include <optional>

class StepSearch {
public:
    enum Aim { Victory, GreaterVictory };
    explicit StepSearch(const FightDuel& duel, Aim aim = Victory);
    bool goOn(); // for a part of a frame; false when all has been tried

    struct Step {
        FightIdea idea;
        Prospect prospect; // after it
    };
    // The cheapest first; none where he wins anyhow, or none would give him an even chance. Men or gear that
    // he can have for nothing stand alone where they are enough, or come first. All else is a choice, which
    // is his: another order has to be found, and each of the others takes something else. None is dearer than
    // another one for nothing.
    const std::vector<Step>& getSteps() const { return steps_; }
    bool hasFirst() const { return best_[Obvious] && steps_.size() > 1; } // which the others follow
    const Prospect& getProspect() const { return now_; }                  // as he is
    const Step* findFirst() const; // that has helped, while others are still tried; or null
    AdviceSeeker::Progress getProgress() const;

private:
    enum Kind { Obvious, Order, Merit, Heroes, Town, Kinds };
    static Kind kindOf(const FightIdea& idea);

    void spend(int part);
    bool findIdeas();
    void countMen(FightArmy& army) const;
    void tryIdeas();
    bool seekOrder(); // false once all have been tried
    template <class Search>
    void takeOrder(const Search& search);
    void beginWithTheObvious();
    void judge();
    bool isNeeded() const;
    Prospect worthOf(const Prospect& prospect) const;
    bool isEnough(const Prospect& prospect) const;
    bool isEnough(Kind kind) const { return best_[kind] && isEnough(best_[kind]->prospect); }
    size_t countEnough() const;
    bool isOutdone(const Step& step, const Step& other) const;
    void conclude();

    FightDuel duel_; // after the first step
    const Aim aim_;
    std::optional<FightTrials> trials_;
    Prospect now_;
    int part_ = 0;     // of his means, that he would spend
    Means means_;      // so much
    size_t way_ = 0;   // of finding ideas, the next one
    int kind_ = Kinds; // the next one to be tried
    std::array<std::vector<FightIdea>, Kinds> ideas_;
    size_t tried_ = 0; // of all kinds, with less of his means, too
    std::optional<FreeOrder> order_;
    std::optional<BestOrder> orderThen_; // instead of it, after a first step
    bool isOrderKnown_ = false;
    std::array<std::optional<Step>, Kinds> best_;
    std::vector<Step> steps_;
};
