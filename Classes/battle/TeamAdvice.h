// What would have helped the player in a battle of many that his side has lost: a better army of his own, as
// after any battle, or more comrades. Raids are fought again for it.
#pragma once

#include "Classes/advice/FightAdvice.h"
#include "Classes/battle/MultiFightData.h"
#include "rules/battle/TeamTrials.h"

class TeamAdvice {
public:
    static std::unique_ptr<TeamAdvice> create(const MultiFightData& battle); // nothing unless he has lost

    void update(); // each frame
    bool isReady() const { return isReady_; }
    const Counsel& getCounsel() const { return counsel_; } // after a raid it also leads to the next one
    std::string getWords() const { return counsel_.inWords(); }
    std::string getHeadline() const;
    // Under Formation he will find who has beaten him, and how he had better stand.
    void prepareFormation() const;

private:
    void gather(const MultiFightData& battle);
    void add(const std::string& words, const TeamTrials::Team& attackers);
    void addOrders();
    void addOthers();
    void conclude();
    bool hasOnlyHadBadLuck() const;
    void sayPlan();
    void sayWhatElse();

    std::unique_ptr<FightAdvice> own_;      // about the duel in which he fell
    std::shared_ptr<const FightDuel> duel_; // that one, where he attacked
    FightArmy army_;                        // his, as it came
    TeamTrials::Team attackers_;
    std::optional<TeamTrials> trials_; // none where it is no raid
    std::vector<std::string> teams_;   // in them: what each has that the first one lacked
    size_t betterArmy_ = 0;            // that of them in which he has a better one; 0 for none
    bool hasOthers_ = false;           // besides the first
    bool isLeader_ = false;            // and decides who marches ahead
    int room_ = 0;                     // for more lords
    Advice again_;                     // that leads to the same host
    bool isReady_ = false;
    const char* inVain_ = ""; // what he reads when no better army of his own is known
    Counsel counsel_;
};
