// A city that legions besiege: who holds it, who storms it tonight, and what the player's legion can do. What
// is possible goes by the clock:
//
//     12:00 to 19:59   legions sign up, but not in winter
//     20:00 to 20:14   the first battle gathers
//     20:20 to 20:34   the second one does
//     otherwise        the holders levy the city's silver
#pragma once

#include "Classes/models/ModelSeigeCity.h"
#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/CountDownNode.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/EventEntry.h"

class SFActionEvent;

class SeigeCityForm : public CCWinForm {
public:
    static SeigeCityForm* seigeCityFormWithId(int city) { return engine::make<SeigeCityForm>(city); }
    bool init(int city);
    void closeCCWinForm() override;

private:
    void sendRequest(); // looks at the city again
    // Does so when a day, a season, another battle's turn, or the time to sign up or to levy begins.
    void watchClock();
    struct Turn {
        int64_t day = 0;
        int season = 0, battle = -1;
        bool isForSigningUp = false, isWithoutLevies = false;
        bool operator==(const Turn&) const = default;
    };
    static Turn getTurn();
    void initCity();
    void initBattles();
    void receiveCity(); // this one, or what another screen has asked for
    void updateSeigeCityForm();
    void updateSeigeCityState();
    void updateSeigeCityFormLBNode(); // the attackers
    void updateSeigeCityBtn();

    std::string getAdvice() const;
    void openLegions();
    std::string findLackOfSignUp() const; // why his legion can't storm it tonight; "" when it can
    void attackOrEnter();
    void attackBtnClick();
    void sendAttackRequestWithFalse();
    void sendAttackRequestWithTrue();

    void receiver_attackRespon(SFActionEvent* event);

    int id_ = 0;
    Turn now_;
    ModelSeigeCityRaw row_;
    ModelSeigeCity city_; // as the server has told it last
    engine::Ref<SFForm> form_;
    engine::Ref<engine::Node> join_;
    engine::Ref<engine::Label> holder_, output_, opens_, state_, until_, attackers_[2], advice_;
    engine::Ref<CountDownNode> clock_;
    engine::Ref<SFMenuItemImage> levy_, attack_;
    bool isEntering_ = false; // the attack button lets the player's legion in
    SiegeEntry siege_{city_, {this, &SeigeCityForm::sendRequest}, {this, &SeigeCityForm::closeCCWinForm}};
    ViewNotify notify_;
};
