// Below the next army on the campaign's map: how often he would win there now, in the same number as in its
// window, where anybody can tell.
//
//     chance_ = add(marker, ArmyChance::create(army), {.from = DownCentre});
#pragma once

#include "Classes/advice/Riddle.h"
#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/node.h"
#include "rules/battle/FightTrials.h"

#include <optional>

class SFActionEvent;

class ArmyChance : public engine::Node {
public:
    static ArmyChance* create(int army) { return engine::make<ArmyChance>(army); }
    bool init(int army);
    int getArmy() const { return army_; }
    void update(float seconds) override;

private:
    void ask();
    void hear(SFActionEvent* event);
    void stop();
    void seekVictory();
    void foretell();
    void work();
    void tell(const FightTrials::Record& record);
    bool isCovered() const; // by a window
    void seekSteps();
    void veil(); // nobody tells him
    void addLine(const std::string& words, int chance);

    int army_ = 0;
    bool isAsked_ = false;    // the server, who waits there
    bool wasCovered_ = false; // he may have learned, built or strengthened something there
    FightDuel duel_;
    std::optional<Riddle> riddle_;
    std::optional<FightTrials> trials_;
    ViewNotify notify_;
};
