// What would have helped the player in a battle that he has lost. It is tried, not guessed: the battle is
// fought again, a few times a frame, with each thing that he can change at once.
//
//     advice_ = FightAdvice::create(report); // when it begins, so that nobody waits for it at the end
//     if (advice_) advice_->update();        // each frame
#pragma once

#include "rules/battle/FightTrials.h"

#include <memory>
#include <string>

class ModelHero;

class FightAdvice {
public:
    // Nothing unless he has lost. Whoever isn't fresh has lost soldiers in battles just before this one.
    static std::unique_ptr<FightAdvice> create(const FightDuel& report, bool isFresh = true);
    FightAdvice(const FightDuel& report, size_t side, bool isFresh);

    void update();
    bool isReady() const { return isReady_; }
    const std::string& getKey() const { return key_; } // of its kind; empty when nothing would have helped
    const std::string& getWords() const { return words_; }

private:
    struct Idea {
        std::string key, words;
        int front = -1;              // who stood there and steps back
        std::string frontWords = {}; // when he was the first to fall
    };
    void add(const FightArmy& army, Idea idea);
    void conclude();

    void tryOtherPlaces();
    void tryOtherHeroes();
    void trySoldiers();
    void tryGear();
    void tryTraining();
    void tryBarracks();

    std::vector<void (FightAdvice::*)()> tries_; // still to be made
    FightArmy own_;                              // as it stood there
    FightTrials trials_;
    std::vector<Idea> ideas_; // for the armies of the trials from the second one on
    bool isReady_ = false;
    std::string key_, words_;
};
