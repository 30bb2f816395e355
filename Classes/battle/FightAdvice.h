// What would have helped the player in a battle that he has lost. It is tried, not guessed: the battle is
// fought again, a few times a frame, with each thing that he can change at once.
//
//     advice_ = FightAdvice::create(report); // when it begins, so that nobody waits for it at the end
//     if (advice_) advice_->update();        // each frame
#pragma once

#include "engine/system/clock.h"
#include "rules/battle/FightTrials.h"

#include <memory>
#include <optional>
#include <string>

class ModelHero;

class FightAdvice {
public:
    static std::unique_ptr<FightAdvice> create(const FightDuel& report); // nothing unless he has lost
    FightAdvice(const FightDuel& next, size_t side); // for the battle that he would fight then

    void update();
    bool isReady() const { return isReady_; }
    const std::string& getKeys() const { return keys_; } // of what helps, with a blank between two
    const std::string& getWords() const { return words_; }

    // What he should change, without what it brings, and his army then. Nothing also when he had bad luck.
    struct Change {
        std::string key, words;
    };
    const std::vector<Change>& getChanges() const { return changes_; }
    const FightArmy& getBetterArmy() const { return own_; }

    // Battles for a part of a frame, until one says no.
    template <class Fight>
    static bool fightForAMoment(const Fight& fight) {
        const double end = engine::clock::monotonic() + kMoment;
        for (int i = 0; i < kBattlesAFrame; ++i) {
            if (!fight()) return false;
            if (engine::clock::monotonic() > end) break;
        }
        return true;
    }

private:
    static constexpr int kBattlesAFrame = 100; // a quick machine needs no more
    static constexpr double kMoment = 0.002;   // seconds; the last battle may take longer

    struct Idea {
        std::string key, words;
        int front = -1;              // who stood there and steps back
        std::string frontWords = {}; // when he was the first to fall
    };
    void add(const FightArmy& army, Idea idea);
    void seek();
    void conclude();
    void say(const std::string& words);
    void sayWhatIsMissing();

    void tryOtherPlaces();
    void tryOtherHeroes();
    void trySoldiers();
    void tryGear();
    void trySmiths();
    void trySciences();
    void tryTraining();
    void tryBarracks();

    std::vector<void (FightAdvice::*)()> tries_; // still to be made
    size_t science_ = 0;                         // the next one of them
    FightDuel battle_;                           // the next one
    bool isThinner_ = false;                     // the foe in it
    size_t side_;
    FightArmy own_;                     // as it stood there, and then with what has been found
    std::optional<FightTrials> trials_; // from it on
    std::vector<Idea> ideas_;           // for the armies of the trials from the second one on
    std::vector<Change> changes_;
    double before_ = 0; // his chance as he stood there
    bool isReady_ = false;
    std::string keys_, words_;
};
