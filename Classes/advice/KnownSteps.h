// The single steps that would help him against the next army, as his castle and the campaign's map offer
// them: found once, with the same names, prices and chances. They stay true until his army, his builders or
// his purse have changed.
//
//     KnownSteps* const steps = KnownSteps::shared();
//     steps->seek(duel);                // again whenever something may have changed
//     while (steps->goOn()) {}          // or once in each frame
#pragma once

#include "Classes/advice/KnownBattles.h"
#include "Classes/advice/StepSearch.h"
#include "Classes/ui/NextSteps.h"

class KnownSteps : public Singleton<KnownSteps> {
public:
    void seek(const FightDuel& duel);          // with him as he is now; what is still true stays
    bool isAbout(const FightDuel& duel) const; // with him as he is now
    bool isSeeking() const { return search_.has_value(); }
    bool goOn(); // false once they are known

    const std::vector<NextSteps::Step>& getSteps() const { return steps_; }
    int getChance() const { return chance_; }        // as he is
    std::optional<NextSteps::Step> getFirst() const; // that was found, while others are sought
    AdviceSeeker::Progress getProgress() const {
        return search_ ? search_->getProgress() : greaterSearch_ ? greaterSearch_->getProgress() : progress_;
    }
    bool isOfHelp() const { return !steps_.empty() || (greater_ && !greater_->empty()); }
    Counsel getCounsel() const; // after how it is now

    // Who wins anyhow, and asks all the same: what would make it a greater victory. Nobody else hears of it.
    bool goOnForMore();                              // false once that is known, too
    bool isNothingLeft(const FightDuel& duel) const; // that would, as far as is known

private:
    KnownBattles::Numbers stateOf() const;
    bool isTrue() const;
    NextSteps::Step asShown(const StepSearch::Step& step) const;
    std::vector<Counsel::Part> tellOf(const StepSearch& search) const;

    FightDuel duel_;
    KnownBattles::Numbers state_; // all that they depend on, but for
    Means means_;                 // these, which change all the time
    std::optional<StepSearch> search_;
    std::vector<Means> prices_;
    std::vector<NextSteps::Step> steps_;
    std::vector<Counsel::Part> told_; // about them
    std::optional<StepSearch> greaterSearch_;
    std::optional<std::vector<Counsel::Part>> greater_;
    int chance_ = 0;
    AdviceSeeker::Progress progress_; // of the last search
};
