// Advice after a lost battle, or before one that he would lose, and the ways to what would help most. They
// open over the map, where the player stands again when he closes them.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/AdviceSeeker.h"
#include "Classes/ui/DialogueBaseView.h"
#include "Classes/ui/Scout.h"

class WarpathStrongView : public DialogueBaseView {
public:
    // With the advice that the battle's result has given: its kinds, with a blank between two, and its words.
    // Without one his progress tells.
    static WarpathStrongView* initWarpathStrongView(const std::string& advice = "",
                                                    const std::string& words = "") {
        return engine::make<WarpathStrongView>(advice, words);
    }
    bool init(const std::string& known, const std::string& words);

    void await();                                                  // while it is still sought: no buttons yet
    void hear(const std::string& known, const std::string& words); // it has been found
    // On his ways. When he comes back, this screen seeks anew what is left to do.
    void followHim(const char* search = "AdviceAnew") { search_ = search; }
    void seek(); // with it

protected:
    void hearOf(AdviceFor purpose); // whatever is found for such a battle
    void lookAhead();               // he hasn't fought it yet

private:
    struct Step { // what a button is for
        int way, about;
    };
    void show(std::string known, std::string words);
    void receive(SFActionEvent* event);
    void readSoFar();
    Node* turnPage(const std::string& words, float lift = 0);
    bool leadsTo(int way) const; // one of the steps
    void takeAdvisedSteps(const std::vector<std::string>& advice);
    void addUsualSteps();
    Node* makeButtons();
    void putFirst(size_t button);
    void go(int button);
    void awaitReturn();

    std::string known_, words_; // the advice that was shown last
    std::vector<Step> steps_;   // by button
    size_t advised_ = 0;        // of them, the first ones
    const char* search_ = nullptr;
    bool isAway_ = false, isAwaiting_ = false, isAhead_ = false;
    AdviceFor purpose_ = AdviceFor::Defeat;
    ViewNotify notify_;
    engine::Ref<Node> page_;
    engine::Ref<AdviceSeeker> seeker_;
    std::vector<engine::Ref<SFMenuItemImage>> buttons_;
};
