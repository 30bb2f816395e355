// The lords of the player's team in their order of march: whom the first ones meet at once, how often each of
// them wins, who has just come or left, and what the team had better do. The founder sends them away here, or
// lets them march further ahead.
#pragma once

#include "Classes/models/ModelTeam.h"
#include "engine/scene/node.h"

#include <map>
#include <string>
#include <vector>

class RaidLords : public engine::Node {
public:
    static RaidLords* create() { return engine::make<RaidLords>(); }
    static constexpr float kWidth = 586;
    static engine::Size getSize(); // with room for free places, and for a row of buttons below them

    void show();        // as the server tells of them; nothing while he has no team
    void tellWhoLeft(); // but for whom he has sent away himself

private:
    void showTeam();
    void showWhyTheyMayLose();
    engine::Node* createRow(const ModelTeamMember& member, int place);
    engine::Node* foesOf(int place, int won) const; // whom the first ones meet at once
    float greetingOf(int lord);
    std::string prospect() const; // who starts, and when
    engine::Node* createMarch();  // the same with a clock; nothing where the leader has set no time
    std::string warning() const;  // why the player had better not lead them so; empty when he may

    void addOrders(engine::Node* row, int lord, int place); // the founder's
    void moveUp(int member);
    void askToKick(int member);
    void kick(int member);

    std::vector<int> shown_;
    struct Arrival {
        double at;
        std::string name;
    };
    std::map<int, Arrival> arrivals_;
    bool isFirstLook_ = false; // at them
    int kicked_ = 0;           // whom the player has sent away
};
