// The lottery, a slot machine with three reels. The player pulls its lever down, the server draws, and the
// reels stop on what was won. Draws can be bought. A second page tells what two and three equal pictures pay.
//
// Until the reels and the win are through, the window stays open and the lever up. What was drawn the server
// has paid by then, whatever becomes of the window.
#pragma once

#include "Classes/models/ModelCJ.h"
#include "Classes/runtime/Answer.h"
#include "Classes/ui/CCWinForm.h"
#include "Classes/ui/SFMenuItemImage.h"
#include "rules/Messages.h"

#include <deque>

class ChoujiangAction;
class DialogueView;
class SFActionEvent;
class SFScollArea;
class SFSlider;
class SFSlider_V;

class ChouJiangView : public CCWinForm {
public:
    static ChouJiangView* create() { return engine::make<ChouJiangView>(); }
    bool init() override;
    ~ChouJiangView() override;

    void onEnter() override;
    void closeCCWinForm() override; // back to the main page first
    void ccTouchEnded(engine::Touch*) override { removeHint(); }

private:
    static constexpr int kReels = 3;

    engine::Node* page();
    void initMainView();
    engine::Node* createBestPrizes();
    void initMachine();
    void initIntroduceView();
    void addRule(engine::Node* list, const ModelCJRuleItem& rule, engine::Point place);
    void showIntorduce();
    void showMainView();
    void closeWin();
    void showHint(); // how the lever is pulled, once for each player
    void showHowToPull();
    void removeHint();

    // A draw.
    bool isBusy() const { return draw_.isAwaited() || !drawn_.empty(); }
    void enableControlMgr(); // what can't be used meanwhile
    void createAction();     // the lever has been let go
    void startChoujiang(SFActionEvent* event);
    void spin();
    void moveOver(int reel);
    bool checkPlayAction() const;
    void playAction();
    void playActionEnd();
    void showVerdict(const std::string& words);
    void finish();

    // How many are left.
    void askState();
    void updateState();
    void lottery_update_response(SFActionEvent* event);
    void showDraws(int draws);

    // To buy more.
    void addLotery();
    void showForSale();
    void sliderChangeListeren(SFSlider* slider);
    void confirmBuy();
    void buyLoteryResponse(SFActionEvent* event);

    Answer draw_{messages.drawLottery},
        purchase_{messages.buyDraws, {this, &ChouJiangView::buyLoteryResponse}};
    std::deque<ModelCJItem> drawn_; // the one that the reels show first; late answers bring more
    int stopped_ = 0;               // reels

    engine::Ref<engine::Node> main_, rules_;
    engine::Ref<SFMenuItemImage> close_, more_;
    engine::Ref<SFSlider_V> lever_;
    engine::Ref<ChoujiangAction> reels_[kReels];
    engine::Ref<engine::Node> lamps_[kReels];
    engine::Ref<engine::Sprite> win_;
    engine::Ref<engine::Animation> winning_;
    engine::Ref<engine::Label> draws_, verdict_; // the latter when he has won nothing
    engine::Weak<engine::Node> hint_;

    engine::Weak<engine::Label> price_, mostForSale_; // of the open question
    engine::Weak<SFSlider> slider_;
    int wanted_ = 1; // draws

    std::string music_; // that played before
    ViewNotify notify_;
};
