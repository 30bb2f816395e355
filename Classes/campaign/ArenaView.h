// The arena: lords whom the player may challenge for their rank, his last duels, how often and when he may
// fight again, and what his rank brings at the end of the year. What a duel has changed is shown when it has
// been watched.
#pragma once

#include "Classes/campaign/EnemyCell.h"
#include "Classes/campaign/RecordCell.h"
#include "Classes/runtime/AlarmClock.h"
#include "Classes/runtime/Answer.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/ProfileLink.h"
#include "Classes/ui/SFGrideTableView.h"
#include "rules/Messages.h"

class RivalForm;

class ArenaView : public engine::Layer {
public:
    static ArenaView* create() { return engine::make<ArenaView>(); }
    bool init() override;
    void onEnter() override;
    static bool offerDuel(int rival); // false while no arena is open

private:
    EnemyCell* enemyCell(size_t index); // made when missing
    RecordCell* recordCell(size_t index);
    void initRecords();
    void initChallengeLine();
    void initRewards();

    void refreshArenaView();
    void updateEnemyListInfo();
    void updateRecordListInfo();
    void showRing(size_t rows);
    void updateChallengeCdInfo();
    void updateMyRankInfo();
    void showBetterPlace(int rank);
    void updateSettlement();

    void askSoon();       // his army has grown
    void askForChances(); // anew, with other places in his formation
    void showFormation(); // in which he fights here
    void clickEnemyHeadButton(size_t enemy);
    void challenge(const ModelEnemy& enemy);
    void showRival(const ModelEnemy& enemy);
    void acceptRival(RivalForm* form);
    void requestDuel(int enemy, int rank);
    void challengeAgain(bool isAtOnce);
    void clickEnemyNameButton(size_t enemy);
    void clickRecordButton(size_t record);
    void clickRevengeButton();
    void clickClearCdButton();
    void clickBuyChallengeTimesButton();
    void ask(const ui::Text& question, const engine::Callback& confirmed);
    void clearCd();
    void buyChallenge();
    void clickDrawRewardButton();
    void clickLookRankListButton();
    void cliclShowFormationView();

    void receiveArenaUpdateResponse(SFActionEvent* event);
    void receiveArenaAttackEnemyResponse(SFActionEvent* event);
    void receiveBattlePlayEndResponse();
    void receiveAreanClearCdResponse(SFActionEvent* event);
    void receiveArenaBuyChallengeNumResponse(SFActionEvent* event);
    void receiveArenaDrawRewardResponse(SFActionEvent* event);

    std::vector<ModelEnemy> enemies_;  // as they are shown
    std::vector<ModelRecord> records_; // the latest first
    std::vector<engine::Ref<EnemyCell>> enemyCells_;
    std::vector<engine::Ref<RecordCell>> recordCells_;
    engine::Ref<SFGrideTableView> recordList_;

    engine::Ref<engine::Sprite> ring_;   // behind his duels
    engine::Ref<engine::Node> restLine_; // until he may fight again
    engine::Ref<CountDownNode> rest_, settlementClock_;
    engine::Ref<engine::Label> noRecords_, noneLeft_, tries_, formation_, rank_, reward_, gold_, silver_,
        prestige_,
        better_, // what the next better place brings
        settlement_, year_;
    engine::Ref<engine::Node> drawLine_; // his last reward, while it waits
    engine::Ref<SFMenuItemImage> buy_;
    bool areChancesTold_ = false; // by this server
    bool isFighting_ = false;     // he has not yet watched the duel that he asked for
    Answer duel_{messages.fightInArena};
    ProfileLink profile_{ProfileLink::Arena};
    AlarmClock alarms_;
    ViewNotify notify_;
};
