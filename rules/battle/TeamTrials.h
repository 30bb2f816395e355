// Fights a battle of many again with other luck, and with other teams in the attackers' place: which of them
// would have won?
//
//     TeamTrials trials(tables, host, 3);
//     const size_t team = trials.add(attackers);
//     while (trials.fight()) {}                 // or a few duels a frame
//     if (trials.getChance(team) > 0.5) ...
#pragma once

#include "rules/battle/FightDuel.h"
#include "rules/battle/TeamLines.h"

#include <optional>

class TeamTrials {
public:
    struct Team {
        std::vector<FightArmy> armies = {}; // as they stand in the beginning
        TeamLines::Roster roster = {};      // with a row for each
        void add(const FightArmy& army, int mostWins);
    };

    TeamTrials(FightTables& tables, Team defenders, int lines);
    size_t add(Team attackers); // its number, from 0
    bool fight();               // the next duel; false when all battles have been fought
    double getChance(size_t team) const { return double(trials_[team].won) / kBattles; }

private:
    static constexpr int kBattles = 50; // of each team
    struct Trial {
        Team team;
        int fights = 0, won = 0;
    };
    void begin();

    FightTables& tables_;
    Team defenders_;
    int lines_;
    std::vector<Trial> trials_;
    size_t next_ = 0;                           // of them
    std::optional<TeamLines> duels_;            // of the present battle
    std::array<std::vector<FightArmy>, 2> now_; // as they stand in it
    uint32_t luck_ = 0;
};
