// The way into the war of the three kingdoms: who is king, what the day brings, and what the player can do
// now: sign up, fight, watch, collect his reward, or give his reign a title.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/SFForm.h"
#include "rules/Calendar.h"
#include "rules/Messages.h"

class SFActionEvent;

class KindomFightPanelView : public SFForm {
public:
    // Whoever opens it hides the map's way back before; closing brings it again.
    static KindomFightPanelView* create() { return engine::make<KindomFightPanelView>(); }
    bool init() override;
    void closeCCWinForm() override;

    enum Tag { List = 11, Watch, Join, Reward, History, Title }; // of the buttons

private:
    void initHead();
    void initDescription();
    void initButtons();

    void requestKing();
    void showKing();
    void refresh();
    void showPhase(const calendar::Hour& now);
    void showButtons();

    void clickList();
    void clickWatch();
    void clickJoin();
    void clickReward();
    void clickHistory();
    void clickTitle();
    void enterBattle();
    void receiveJoin(SFActionEvent* event);
    void receiveWatch(SFActionEvent* event);

    calendar::war::Phase phase_ = calendar::war::Peace;
    Answer king_{messages.warKing}, join_{messages.joinWar}, watch_{messages.watchWar};
    struct {
        engine::Ref<engine::Label> name, title, kindom, reign;
    } crown_;
    engine::Ref<engine::Sprite> portrait_, flag_; // the king's
    engine::Ref<engine::Node> buttons_, foot_, next_;
    engine::Ref<engine::Label> nextWords_; // when the next war is
    struct Told {
        engine::Ref<engine::Label> caption, words;
    } told_[2];
    ViewNotify notify_;
};
