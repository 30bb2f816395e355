// The court of the player's kingdom: the king, two chancellors and nine officials. Between the contests the
// king gives the offices to whom he likes.
#pragma once

#include "Classes/runtime/Answer.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/ProfileLink.h"
#include "Classes/ui/SFDropDownBox.h"
#include "rules/Messages.h"
#include "rules/ThroneRules.h"

class SFActionEvent;

class KingOffcialView : public engine::Layer {
public:
    static KingOffcialView* create() { return engine::make<KingOffcialView>(); }
    bool init() override;
    void onEnter() override;

    void setClickHistoryCallBack(const engine::Callback& callback) { history_ = callback; }
    void setClickFightCallBack(const engine::Callback& callback) { fight_ = callback; }

private:
    static constexpr int kOffices = throne::kOffices;

    void initSp();
    void addPlate(int office);
    void updateView();
    void askForCourt();
    void clickItemById(int office);
    void showInputView(int office);
    void offerLords();
    void showComfireView();
    void setOfficeRank(int office, const std::string& name);
    void receiveOffcialSetMsg(SFActionEvent* event);
    void clickHistory() { history_(this); }
    void clickFight() { fight_(this); }

    int office_ = 0; // that is to be given
    Answer appointment_{messages.appoint};
    engine::Weak<DialogueView> input_;
    engine::Weak<SFDropDownBox> lords_; // in it
    engine::Ref<engine::Label> holders_[kOffices];
    engine::Ref<engine::Node> faces_[kOffices]; // empty ones where nobody is
    engine::Callback history_, fight_;
    ProfileLink profile_{ProfileLink::Chat};
    ViewNotify notify_;
};
