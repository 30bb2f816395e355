// A raid: lords team up against a host of the campaign. The founder chooses who may come and who marches
// first, calls others in the chat and gives the order to attack; the others look for a team that takes them.
#pragma once

#include "Classes/campaign/RaidLords.h"
#include "Classes/runtime/AlarmClock.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/BattleAhead.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/SFDropDownBox.h"
#include "Classes/ui/SFRadio.h"

class SFActionEvent;

class TeamNpcView : public CCWinForm {
public:
    static TeamNpcView* create() { return engine::make<TeamNpcView>(true); } // nothing without a known host
    bool init(bool isRising);                                                // or there at once

    static void follow(int corps, int map); // a stranger's invitation
    void closeCCWinForm() override;         // leaves the team, or ends it; asks before others lose theirs

private:
    void showRaid();
    void showMerit(); // of this hour
    void lookAgain();
    void hearOfTeams();
    void showTeams();
    Node* teamRow(const ModelTeamInfo& team);
    void showOwnSide(); // his team, or how to found one
    void showFounding();
    void showWhomHeMayTake(); // by where he belongs himself
    void addOrders();

    void found();
    void join(int team);
    void askToDisband();
    void disband();
    void leave();
    void quit();
    void attack();
    void openFormation();
    void showPlace();
    void countMen();
    void callMen();
    void invite();
    std::string invitation(const ModelTeamInfo& team) const;

    void receiveInvitation(SFActionEvent* event); // that the player has sent, as all hear it
    void receiveReply(SFActionEvent* event);
    void receiveTeam();
    void weigh(); // how the teams would fare now, and whom he would meet
    void makeWay(SFActionEvent* event);

    engine::Ref<engine::Node> box_, ownSide_;
    engine::Ref<BattleAhead> ahead_;
    engine::Ref<engine::Node> formation_, call_, behind_;
    engine::Ref<engine::Label> merit_;
    engine::Ref<SFRoll> teams_;
    engine::Ref<SFDropDownBox> level_;
    engine::Ref<SFRadio> restriction_;
    engine::Ref<RaidLords> lords_;
    std::vector<int> shownTeams_;
    bool hasHeard_ = false; // of the teams that gather
    ViewNotify notify_;
    AlarmClock alarms_;
};
