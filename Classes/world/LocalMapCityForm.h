// A castle of the local map and its lord: to enter, to attack or to write to, as he is the player himself, a
// foe or a friend. The map hears the replies.
#pragma once

#include "Classes/models/ModelLocal.h"
#include "Classes/ui/BattlePage.h"
#include "Classes/ui/ProfileLink.h"
#include "Classes/ui/SFForm.h"
#include "engine/scene/editbox.h"

class LocalMapCityForm : public SFForm {
public:
    static LocalMapCityForm* localCityForm(const LocalPlayerInfo& lord) {
        return engine::make<LocalMapCityForm>(lord);
    }
    bool init(const LocalPlayerInfo& lord);
    void ccTouchEnded(engine::Touch* touch) override; // beside it: closes it

private:
    void showLord(); // again when his protection ends
    engine::Node* createName();
    void initSelfKindomInfo();
    void showWars();
    void initEnemyKindomInfo();
    void initButtons();

    void entercastle();
    void openFormation() { ahead_->openFormation(this); }
    void showMen();
    void onAttackClicked();
    void requestSendMail();
    void requestPlayerInfo();

    enum Change { Flag, LeaveWord };
    void showChangeForm(Change change);
    void changeFlag() { showChangeForm(Flag); }
    void changeLeaveWord() { showChangeForm(LeaveWord); }
    void requestChangeFlag();
    void requestChangeLeaveWord();

    LocalPlayerInfo lord_;
    engine::Ref<BattlePage> page_;
    engine::Ref<BattleAhead> ahead_; // where he would find somebody to fight
    engine::Ref<engine::Label> army_, men_;
    ProfileLink profile_{ProfileLink::Map};
    engine::Weak<SFForm> change_;
    engine::Weak<engine::EditBox> field_;
};
