// The window of the gear, over the whole screen: the store house, strengthening, the heroes' slots, refining
// and the merchants, each a tab. Warns when too many pieces wait for a place in the store house.
//
//     EnhanceView::open(EnhanceView::Strengthen);
#pragma once

#include "Classes/runtime/Hooks.h"
#include "Classes/ui/TabWindow.h"

class DialogueView;

class EnhanceView : public TabWindow {
public:
    using Tab = hooks::EnhanceView::Tab;
    using enum hooks::EnhanceView::Tab;

    static EnhanceView* create(int hero = 0, int piece = 0) { return engine::make<EnhanceView>(hero, piece); }
    bool init(int hero, int piece);
    void onEnter() override;

    static void open(Tab tab, int hero = 0, int piece = 0);
    // What he reads when so many pieces wait for a place; nothing while there is room.
    static const char* getWarning(int waiting);
    static void setSeletIndex(Tab tab) { seletIndex_ = tab; } // for whoever creates it

private:
    void countSoon();
    void receiveActionResponse();
    void showWarnDialog();

    static inline Tab seletIndex_ = Strengthen;
    int waiting_ = 0; // pieces, when they were counted last
    bool isFirst_ = false;
    engine::Weak<DialogueView> warning_;
};
