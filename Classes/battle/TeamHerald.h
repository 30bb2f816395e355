// Tells of a battle of many while it is fought, in one line: how many armies can still fight on each side,
// and who is ahead. Below the field stands for a moment who has just beaten whom. When the player's own army
// fights it cries out, and its victories and its end are told on a ribbon across the field.
//
//     herald_ = TeamHerald::create(battle);
//     herald_->announce(duel);               // when it begins,
//     herald_->tellOfVictory(duel, winner);  // and when it has been won
#pragma once

#include "Classes/battle/MultiFightData.h"
#include "engine/scene/label.h"

class TeamHerald : public engine::Node {
public:
    static TeamHerald* create(const MultiFightData& battle) { return engine::make<TeamHerald>(battle); }
    bool init(const MultiFightData& battle);

    void announce(const FightDuel& duel);
    void tellOfVictory(const FightDuel& duel, int winner);

private:
    bool isRelieved(int side, const std::string& name) const;
    void count();
    void cry(const std::string& words);
    void showMoment(const FightDuel& duel, size_t own, bool hasWon);

    const MultiFightData* battle_ = nullptr; // lives as long as the battle's screen
    std::array<engine::Ref<engine::Label>, 2> counts_;
    std::array<int, 2> left_ = {}, all_ = {};
    int ownSide_ = 0;
    engine::Ref<engine::Node> balance_;
    engine::Weak<engine::Node> news_, cry_, moment_;
};
