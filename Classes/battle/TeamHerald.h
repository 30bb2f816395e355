// Tells of a battle of many while it is fought: how many armies each side still has, who has just beaten
// whom, and when the player's own army fights.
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
    void count(int side);
    void cry(const std::string& words, const char* colour);

    std::array<engine::Ref<engine::Label>, 2> counts_;
    std::array<int, 2> left_ = {}, all_ = {};
    int ownSide_ = 0;
    std::vector<engine::Weak<engine::Node>> news_; // the latest one first
    engine::Weak<engine::Node> cry_;
};
