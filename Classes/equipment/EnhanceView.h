// The window of the gear, over the whole screen: the store house, strengthening, the heroes' slots, refining
// and the merchants, each a tab. Warns when too many pieces wait for a place in the store house.
//
//     EnhanceView::open(EnhanceView::Strengthen);
#pragma once

#include "Classes/ui/TabWindow.h"

class DialogueView;

class EnhanceView : public TabWindow {
public:
    enum Tab { Store, Strengthen, Slots, Wash, Appoint };

    static EnhanceView* create() { return engine::make<EnhanceView>(); }
    bool init() override;
    void onEnter() override;

    static void open(Tab tab);
    static void setSeletIndex(int tab) { seletIndex_ = tab; } // for the next window, and those after it

private:
    void countSoon();
    void receiveActionResponse();
    void showWarnDialog();

    static inline int seletIndex_ = Strengthen;
    int waiting_ = 0; // pieces, when they were counted last
    bool isFirst_ = false;
    engine::Weak<DialogueView> warning_;
};
