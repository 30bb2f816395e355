// Advice after a lost battle, or before one that he would lose, and the ways to what would help most. They
// open over the map, where the player stands again when he closes them.
#pragma once

#include "Classes/advice/Advice.h"
#include "Classes/campaign/Followed.h"
#include "Classes/runtime/Answer.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/AdviceSeeker.h"
#include "Classes/ui/BattleScreen.h"
#include "Classes/ui/DialogueBaseView.h"
#include "Classes/ui/GearDresser.h"
#include "Classes/ui/Scout.h"
#include "rules/Messages.h"

class WarpathStrongView : public DialogueBaseView, public BattleScreen {
public:
    // Without advice from the battle his progress tells what he lacks.
    static WarpathStrongView* initWarpathStrongView(const Counsel& counsel = {}) {
        return engine::make<WarpathStrongView>(counsel);
    }
    bool init(const Counsel& counsel);

    void await();                      // while it is still sought: no buttons yet
    void hear(const Counsel& counsel); // it has been found
    // On his ways. When he comes back, this screen seeks anew what is left to do.
    void followHim(const char* search = "AdviceAnew") { search_ = search; }
    void seek(); // with it
    // From Formation, too. Unless somebody says how, he meets whoever has beaten him.
    void offerAttack(const engine::Callback& attack) override { attack_ = attack; }

protected:
    void hearOf(AdviceFor purpose); // whatever is found for such a battle
    void lookAhead();               // he hasn't fought it yet

private:
    struct Step { // what a button is for
        Way way;
        int about;
        Remedy remedy = Remedy::None; // when it was advised
        std::vector<int> goods = {};  // that he would buy
    };
    void show(const Counsel& counsel);
    void receive(SFActionEvent* event);
    void readSoFar();
    void showFinding(size_t box, const char* title, const std::optional<AdviceSeeker::Finding>& finding);
    std::string tellOfProgress();
    Node* turnPage(const std::string& words, bool hasBoxes = false);
    Node* addBox(size_t number, size_t all, float width, float gap);
    static Step stepFor(const Advice& advice);
    bool leadsTo(Way way) const; // one of the steps
    void takeAdvisedSteps(const Counsel& counsel);
    void addUsualSteps();
    void keepPlaces();
    size_t findAdvised(size_t from) const; // the next one, all around; behind the last one if there is none
    void offer(const std::vector<Counsel::Part>& boxes);
    static void writeCard(Node* card, const Advice& advice);
    SFMenuItemImage* makeButton(size_t number);
    Node* makeButtons();
    void putFirst(size_t button);
    void go(int button);
    void attack();
    bool doAtOnce(const Step& step);
    void buy(int hero, std::vector<int> goods); // and he wears them
    void callFreely();
    void hearOfCall(SFActionEvent* event);
    void seeWhatItHasBrought();
    bool isRestKnown();
    void awaitReturn();
    void comeBack(); // from what he has done

    Counsel counsel_;         // that was shown last
    std::vector<Step> steps_; // by button
    std::vector<Step> seen_;  // when he left
    Remedy taken_ = {};       // on whose way he is
    Followed followed_;
    std::string done_; // what he has done last, in a line of its own
    const char* search_ = nullptr;
    bool isAway_ = false, isAwaiting_ = false, isAhead_ = false;
    AdviceFor purpose_ = AdviceFor::Defeat;
    ViewNotify notify_;
    engine::Ref<Node> page_;
    engine::Ref<AdviceSeeker> seeker_;
    int beat_ = 0; // of its sign of life
    std::vector<engine::Ref<SFMenuItemImage>> buttons_;
    engine::Callback attack_;
    engine::Ref<GearDresser> dresser_;
    Answer called_{messages.conscriptFreely, {this, &WarpathStrongView::hearOfCall}};
};
