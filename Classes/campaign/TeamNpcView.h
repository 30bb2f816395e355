// A raid: lords team up against a host of the campaign. The founder chooses who may come and who marches
// first, calls others in the chat and gives the order to attack; the others look for a team that takes them.
#pragma once

#include "Classes/models/ModelTeam.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/BattleAhead.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/SFDropDownBox.h"
#include "Classes/ui/SFRadio.h"

#include <map>

class SFActionEvent;

class TeamNpcView : public CCWinForm {
public:
    static TeamNpcView* create() { return engine::make<TeamNpcView>(true); } // nothing without a known host
    bool init(bool isRising);                                                // or there at once

    static void follow(int corps, int map); // a stranger's invitation
    void closeCCWinForm() override;         // leaves the team, or ends it; asks before others lose theirs

private:
    void showRaid();
    void lookAgain();
    void hearOfTeams();
    void showTeams();
    Node* teamRow(const ModelTeamInfo& team);
    void showOwnSide(); // his team, or how to found one
    void showFounding();
    void showMembers();
    void showWhyTheyMayLose();
    Node* memberRow(const ModelTeamMember& member, int place);
    Node* foesOf(int place, int won) const;         // whom the first ones meet at once
    void addOrders(Node* row, int lord, int place); // the founder's
    float greetingOf(int lord);
    void tellWhoLeft();
    std::string prospect() const; // who starts, and when
    Node* createMarch();          // the same with a clock; nothing where the leader has set no time
    std::string warning() const;  // why the player had better not lead them so; empty when he may

    void found();
    void join(int team);
    void moveUp(int member); // in the order of march
    void askToKick(int member);
    void kick(int member);
    void askToDisband();
    void disband();
    void leave();
    void quit();
    void attack();
    void openFormation();
    void invite();
    std::string invitation(const ModelTeamInfo& team) const;

    void receiveInvitation(SFActionEvent* event); // that the player has sent, as all hear it
    void receiveReply(SFActionEvent* event);
    void receiveTeam();
    void weigh(); // how the teams would fare now, and whom he would meet
    void makeWay(SFActionEvent* event);

    engine::Ref<engine::Node> box_, ownSide_;
    engine::Ref<BattleAhead> ahead_;
    engine::Ref<SFRoll> teams_;
    engine::Ref<SFDropDownBox> level_;
    engine::Ref<SFRadio> restriction_;
    std::vector<int> shownTeams_, shownLords_;
    bool hasHeard_ = false; // of the teams that gather
    struct Arrival {
        double at;
        std::string name;
    };
    std::map<int, Arrival> arrivals_; // of the team's lords
    bool isFirstLook_ = false;        // at them
    int kicked_ = 0;                  // whom the player has sent away
    ViewNotify notify_;
};
