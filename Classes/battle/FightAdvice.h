// What would have helped the player in a battle that he has lost. It is tried, not guessed: the battle is
// fought again, a few times a frame, with each thing that he can change at once, and then with the best of
// them and each other thing besides. He hears of it when that is enough to win; else of what is worth doing
// meanwhile.
//
//     advice_ = FightAdvice::create(report); // when it begins, so that nobody waits for it at the end
//     if (advice_) advice_->update();        // each frame
#pragma once

#include "Classes/battle/NextBattle.h"
#include "engine/system/clock.h"
#include "rules/battle/FightTrials.h"

#include <memory>
#include <optional>
#include <string>

class ModelBuild;
class ModelHero;

class FightAdvice {
public:
    static std::unique_ptr<FightAdvice> create(const FightDuel& report); // nothing unless he has lost
    FightAdvice(const FightDuel& next, size_t side); // for the battle that he would fight then

    void update();
    bool isReady() const { return isReady_; }
    // Of what helps, with a blank between two: each with whom or what it is about, if it is about one of
    // them: "FightView_Tip_Levels:14".
    const std::string& getKeys() const { return keys_; }
    const std::string& getWords() const { return words_; }

    // The steps that were found, in their order, without what they bring, and his army then. They may not be
    // enough. None also when he had bad luck.
    const std::vector<Advice>& getSteps() const { return steps_; }
    const FightArmy& getBetterArmy() const { return own_; }
    const std::string& getFoe() const { return battle_.armies[1 - side_].name; }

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

    struct Means { // that he can spend
        int64_t silver = 0, merit = 0, gold = 0;
        int64_t work = 0; // seconds of it that his builders take on

        bool isEnoughFor(const Means& price) const {
            return price.silver <= silver && price.merit <= merit && price.gold <= gold &&
                   (price.work == 0 || work > 0); // they finish what they have begun
        }
        void operator-=(const Means& price);
    };
    struct Idea {
        Advice advice;
        Means price = {};
        int front = -1;              // who stood there and steps back
        std::string frontWords = {}; // when he was the first to fall
    };
    void add(const FightArmy& army, Idea idea);
    void seek();
    void conclude();
    void tryBeaten();
    void say(const Advice& advice, const char* after = " "); // what was said before
    void sayPlan(double chance);
    void sayWhatIsMissing();
    void sayWhatSavesMen();
    void sayWhatElse();
    void levyFirst();

    void tryOtherPlaces();
    void tryOtherHeroes();
    void trySoldiers();
    void tryGear();
    void tryShop();
    void trySmiths();
    void trySciences();
    void tryTraining();
    void tryBarracks();

    // What it takes to open a place of his formation; nothing when he can't.
    struct Opening {
        int science = 0, academy = 0; // the levels that he needs; 0 for an academy that is high enough
        Means price = {};
    };
    bool isOpen(int place) const;
    std::optional<Opening> findOpening(int place) const;
    static Idea ideaOf(const Opening& way, const char* words, const std::string& hero);
    int raise(const ModelBuild& building, int highest, Means& price) const; // the level that he can reach
    template <class Visit>
    void visitEmptySlots(const Visit& visit) const;

    std::vector<void (FightAdvice::*)()> tries_; // still to be made
    size_t science_ = 0;                         // the next one of them
    FightDuel battle_;                           // the next one
    bool isThinner_ = false;                     // the foe in it, than in the last one
    bool isOldStory_ = false;
    size_t side_;
    const FightArmy came_;              // his army, as it stood there
    FightArmy own_;                     // and then with what has been found
    int64_t levy_;                      // silver that he can have at once
    Means means_;                       // that the steps so far have left; the levy is one of them
    std::optional<FightTrials> trials_; // from it on
    std::vector<Idea> ideas_;           // for the armies of the trials from the second one on
    std::vector<Advice> steps_;
    std::vector<Beaten> beaten_; // easier foes, still to be tried
    Advice easyFoe_;
    double before_ = 0; // his chance as he stood there
    bool isReady_ = false;
    std::string keys_, words_;
};
