// The battle of the silver mines, half an hour in which everybody fights for them: the map with the player's
// token, what he can do on it, and what the server tells. Opened by whoever has been let in: MineFightEntry.
//
// A duel is shown by itself; what has come of it the player learns afterwards.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/CountDownNode.h"
#include "rules/Messages.h"

class DialogueView;
class MineFightLayer;
class MineFightPanel;
class SFActionEvent;

class MineFightView : public CCWinForm {
public:
    static MineFightView* create() { return engine::make<MineFightView>(); }
    bool init() override;
    void onExit() override;
    void closeCCWinForm() override; // asks

private:
    void initTokens(engine::Node* frame);
    void initBar(engine::Node* frame);

    // The way in and out.
    void receiver_mineFight_enter_resp(SFActionEvent* event);
    void giveUpEntry();
    void sendLeaveRequest();
    void returnCity();
    void fightTimeUp();
    void missResults();
    void timeToExit(); // the results are there
    void showResults();

    // The map.
    void receiver_mineFight_mapUpdate_resp(SFActionEvent* event);
    bool goToCamp(); // false when his kingdom has none
    void lookAtToken();
    void updateMinePeopleNum(const Json::Value& count);
    void updateWeakBuff(const Json::Value& kingdoms);
    void updateCD(const Json::Value& ends);
    void updateMineCD(int64_t end);
    void mineTimeUp();

    // Tokens.
    void updateToken(const Json::Value& flags);
    void conscript();
    void clickToken(int token);
    bool endMode(int mode); // false when it was off
    void receiver_mineFight_inspireUpdate_resp(SFActionEvent* event);
    void receiver_mineFight_conscription_resp(SFActionEvent* event);

    // Moves, attacks, and what is told after a duel.
    void receiver_mineFight_move_resp(SFActionEvent* event);
    void receiver_mineFight_attack_resp(SFActionEvent* event);
    void receiver_mineFight_beAttack_resp(SFActionEvent* event);
    void tellAfterDuel(const std::string& words);
    void awaitDuel();
    void tellIfNoneComes();
    void duelPlayEnd();
    void showNotice();

    // Silver and scouts.
    void mine();
    void receiver_mineFight_mine_resp(SFActionEvent* event);
    void receiver_mineFight_disturb_resp(SFActionEvent* event);
    void receiver_mineFight_beDisturb_resp(SFActionEvent* event);
    void detect();
    void sendDetectRequest(int spot);
    void receiver_mineFight_detect_resp(SFActionEvent* event);

    MineFightLayer* map_ = nullptr; // these are children
    MineFightPanel* panel_ = nullptr;
    Node* buff_ = nullptr;
    engine::Label* people_ = nullptr;
    CountDownNode *fightClock_ = nullptr, *mineClock_ = nullptr;
    SFMenuItemImage* tokens_[4] = {};

    bool hasEntered_ = false; // and the next map tells where his camp is
    bool isThere_ = false;    // until the server is told that he leaves
    struct Outcome {
        std::string words;
        Json::Value spot, people; // where he stands then
        bool isDrivenBack = false;
        bool hasResults = false; // those of the whole battle are there
    } outcome_; // of his duels, for when he has seen them: nothing on the map gives it away before
    engine::Weak<DialogueView> question_;
    engine::Weak<Node> results_;
    Answer entry_{messages.enterMineFight}, leave_{messages.leaveMineFight}, mine_{messages.dig},
        conscription_{messages.callMiners}, detection_{messages.scoutMines};
    ViewNotify notify_;
};
