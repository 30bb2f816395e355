// What would have helped the player in a battle that he has lost, or would help him in one that he had better
// not begin. It is tried, not guessed: the battle is fought again, a few times a frame, with each thing that
// he can change at once (FightIdeas.h), and then with the best of them and each other thing besides. Of what
// is enough he hears the cheapest. Before he pays for anything, all his heroes and formations are tried
// together (BestOrder.h); and only where nothing is enough does he hear of what is worth doing meanwhile.
//
//     advice_ = FightAdvice::create(report); // when it begins, so that nobody waits for it at the end
//     if (advice_) advice_->update();        // each frame
#pragma once

#include "Classes/advice/BestOrder.h"
#include "Classes/advice/FightIdeas.h"
#include "Classes/advice/FreeOrder.h"
#include "Classes/ui/AdviceSeeker.h"
#include "Classes/ui/Scout.h"
#include "rules/battle/FightTrials.h"

#include <memory>
#include <optional>
#include <string>

class FightAdvice {
public:
    static std::unique_ptr<FightAdvice> create(const FightDuel& report); // nothing unless he has lost
    // For the battle that he would fight then.
    enum Occasion {
        Defeat,
        SecondThought, // he has followed some of it
        Beforehand     // nobody has beaten him there
    };
    FightAdvice(const FightDuel& next, size_t side, Occasion occasion = Defeat);

    void update();
    AdviceSeeker::Progress getProgress() const;
    bool isReady() const { return isReady_; }
    const Counsel& getCounsel() const { return counsel_; } // what helps
    std::string getWords() const { return counsel_.inWords(); }
    // What went wrong, without what helps.
    const std::string& getCause() const { return cause_; }

    // The steps that were found, in their order, without what they bring, and his army then. They may not be
    // enough. None also when he had bad luck.
    const std::vector<Advice>& getSteps() const { return steps_; }
    std::vector<Advice> getPlan() const; // the same, as he reads them
    const FightArmy& getBetterArmy() const { return own_; }
    int getBetterFormation() const { return formation_; } // in which it stands; -1: the one in use
    const std::string& getFoe() const { return battle_.armies[1 - side_].name; }
    AdviceFor getPurpose() const;
    // Where each hero belongs is his own riddle: he hears that they could stand better, and not how.
    bool isHisRiddle() const;

private:
    struct Thought;

    static constexpr double kEnough = kChanceWorthAnOrder; // then he needs no further step
    static constexpr double kClose = 0.4;                  // no hopeless case, though nobody is sent into it
    static constexpr int kMuch = 2; // battles of ten: who could win so many more has not only had bad luck
    static bool has(const std::vector<Advice>& steps, Remedy remedy);

    void judgeLast(const FightTrials::Record& record);

    // It goes round: the ideas are found, tried, and the best one becomes a step.
    void seek();
    void tryAnew(); // with his army as it is now
    void fillRanks();
    void findIdeas();
    void tryAlone(size_t army);
    bool wearFirst();
    bool isEnough(double chance) const;
    size_t findCheaper() const;
    size_t findBestMove() const;
    bool couldStandBetter() const;
    void conclude();
    void giveUp();
    double takeStep(); // his chance then
    void findCause(const FightTrials::Record& record);
    void findWhy(const FightArmy& army, const FightTrials::Record& record);

    // All his heroes in another order: FightAdviceOrders.cpp.
    void recallOrder();
    using Next = void (FightAdvice::*)();
    void seekOrder(Thought& thought, const std::vector<ModelHero>& recruits, Next next);
    bool isWorth(const Thought& thought, double chance) const;
    void takeOrder(const Thought& thought);
    void askFormation(Next next);
    bool canStandBetter() const { return !isHisRiddle() || canStandBetter_.value_or(true); }
    void thinkHarder();

    bool mayChoose() const;
    void seekChoice();

    void tryBeaten();
    void judgeBeaten();

    // What he reads: FightAdviceWords.cpp.
    void sayPlan(double chance);
    void tellPlan();
    bool isOrderBest() const;
    void sayBadLuck();
    void sayWhoLagsBehind();
    void sayWhatIsMissing();
    void sayWhatSavesMen();
    void sayWhatSilverBuys();
    void sayWhatElse();
    std::vector<Advice> findGrowth();
    void levyFirst(std::vector<Advice>& steps) const;

    FightDuel battle_;                        // the next one
    bool isThinner_ = false;                  // the foe in it, than in the last one
    int64_t missing_ = 0;                     // foes, without whom he wins where he had to lose
    std::optional<FightTrials::Record> lost_; // how that went most of the time
    std::optional<FightTrials> last_;         // that battle, where nobody has foretold it
    int64_t fewer_ = 0;                       // foes in the next one
    Occasion occasion_;
    size_t side_;
    FightArmy came_; // his army, as it stood there
    FightArmy own_;  // and then with what has been found
    int64_t levy_;   // silver that he can have at once
    Means means_;    // that the steps so far have left; the levy is one of them

    size_t way_ = 0;                    // of finding ideas: the next one
    std::vector<FightIdea> ideas_;      // for the armies of the trials from the second one on
    size_t tried_ = 0;                  // before them
    std::optional<FightTrials> trials_; // from it on
    struct Thought {                    // all his heroes in the best order, after these steps
        std::unique_ptr<BestOrder> order;
        std::vector<Advice> steps;
    } free_, dear_;              // before he pays for any step, and after all of them
    Thought* thought_ = nullptr; // one of them, while it is sought
    Next next_ = nullptr;        // unless it is enough
    int formation_ = -1;
    std::optional<FreeOrder> hint_;      // at which Formation would hint, as he stands now
    std::optional<bool> canStandBetter_; // once it is known whether it would
    double planned_ = 0;                 // his chance with all steps
    std::vector<Advice> steps_;
    size_t moves_ = 0, firstMove_ = 0; // changes of places; the number of the first one's step
    FightArmy stood_;                  // before it
    FightTrials::Record stoodSo_;
    std::string why_;            // they help
    std::vector<Beaten> beaten_; // easier foes, still to be tried
    Advice easyFoe_;
    bool isAsHeIs_;                              // tried first, with the men who are left
    bool mayRecall_ = true, isRecalled_ = false; // an order that is known already
    bool mayOpenFormation_ = true;               // by itself it may be enough
    double before_ = 0;                          // his chance as he stood there
    bool isChoosing_ = false;                    // the plan stands, and it is sought what else would do
    bool isReady_ = false;
    Counsel counsel_;
    std::string cause_;
};

void advisePlaces(const FightAdvice& advice); // so that they wait under Formation
void tellAdvice(const FightAdvice& advice);   // whoever shows it when the battle has been left
