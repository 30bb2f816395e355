// Advice after a lost battle, and the ways to what would help most. They open over the map, where the player
// stands again when he closes them.
#pragma once

#include "Classes/ui/DialogueBaseView.h"

class WarpathStrongView : public DialogueBaseView {
public:
    // With the advice that the battle's result has given: its kinds, with a blank between two, and its words.
    // Without one his progress tells.
    static WarpathStrongView* initWarpathStrongView(const std::string& advice = "",
                                                    const std::string& words = "") {
        return engine::make<WarpathStrongView>(advice, words);
    }
    bool init(const std::string& known, const std::string& words);

    void await(); // while it is still sought: no buttons yet
    void show(const std::string& known, const std::string& words);
    // On his ways. When he comes back, this screen seeks anew what is left to do.
    void followHim(const char* search = "AdviceAnew") { search_ = search; }

private:
    struct Step { // what a button is for
        int way, about;
    };
    Node* turnPage(const std::string& words, float lift = 0);
    void go(int button);
    void awaitReturn();
    void showAgain();

    std::string known_, words_; // the advice that was shown last
    std::vector<Step> steps_;   // by button
    size_t advised_ = 0;        // of them, the first ones
    const char* search_ = nullptr;
    bool isAway_ = false;
    engine::Ref<Node> page_;
    std::vector<engine::Ref<SFMenuItemImage>> buttons_;
};
