// The contest for the throne of the player's kingdom: lords fight for the two princes' seats, all others bet
// on one of the princes, the princes fight, and whoever wins is king. The page shows the stage that is on,
// and beside it all victories, to be watched.
#pragma once

#include "Classes/campaign/KingDuel.h"
#include "Classes/campaign/RivalForm.h"
#include "Classes/runtime/Answer.h"
#include "Classes/ui/ProfileLink.h"
#include "Classes/ui/SFGrideTableView.h"
#include "Classes/ui/SFRadioButton.h"
#include "rules/Messages.h"

class SFActionEvent;
struct KingResult;

class KingFightView : public engine::Layer {
public:
    static KingFightView* create() { return engine::make<KingFightView>(); }
    bool init() override;
    void onEnter() override;

    // The links to the court and to the past kings.
    void setClickOffcialCallBack(const engine::Callback& callback) { offcial_ = callback; }
    void setClickHistoryCallBack(const engine::Callback& callback) { history_ = callback; }

    static int getRequiredGoldForClearChallengeFinishTime();
    static std::string getScoreRate(); // of the duel: "1  :  0"

private:
    void initReportRoll();
    void addTimetable();
    void refreshFightView();
    void showStage();
    void initFightView();         // the fight for the seats
    void initFightStaseTwoView(); // the princes, and what comes of them
    void updatebetNode(const KingResult& result);
    void initBetNode();
    void addPrince(int side, float y);
    void addKing();                 // on his throne
    void waitForStage(Point place); // the next one is due
    void updatePersonalCD();
    void updateReportInfo();

    void clickChallengeBtn(int side);
    void challenge(int side);
    void acceptRival(RivalForm* form);
    void clickClearCD();
    void clearCD();
    void clickBet(engine::MenuItem* button);
    void clickRewardBtn(engine::MenuItem* button);
    void clickLastReport(int side);
    void clickReport(size_t report);
    void clickPrince(int side);
    void clickKing();
    void clickAttacker(size_t report);
    void clickDefender(size_t report);
    void clickOffcial() { offcial_(this); }
    void clickHistory() { history_(this); }

    void requestStage();
    void showAgain();     // as an order has not been answered
    void requestFinght(); // the princes fight

    void receiveContest();
    void receiveStageMsg();
    void receiveChallengeMsg(SFActionEvent* event);
    void receivceBetMsg(SFActionEvent* event);
    void receivceRewardMsg(SFActionEvent* event);
    void receivceClearCDMsg(SFActionEvent* event);

    int stage_ = 0;             // that is shown
    bool hasFoundSeat_ = false; // a free one, and will hear which
    Answer challenge_{messages.challengePrince}, bet_{messages.betOnPrince}, reward_{messages.claimBet},
        rest_{messages.restForThrone};
    KingDuel* duel_ = nullptr; // a child; while it is awaited the page stays as it is
    engine::Ref<engine::Node> page_, nothing_, timetable_;
    engine::Weak<RivalForm> rival_; // of whom he thinks now
    engine::Ref<SFRadioButtonGroup> sides_, amounts_;
    engine::Ref<SFGrideTableView> reports_;
    engine::Callback offcial_, history_;
    ProfileLink profile_{ProfileLink::Chat};
    ViewNotify notify_;
};
