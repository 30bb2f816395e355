// Takes heroes into service and lets them go, for all screens that have a button for it. They share one, so
// that the server's answer is told once, whichever of them lies above the others.
//
//     recruiter_ = Recruiter::shared();
//     recruiter_->ask(hero, this); // the player, whether he means it; then the server
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "engine/scene/node.h"

class ModelHeroRaw;
class SFActionEvent;

class Recruiter : public engine::Object {
public:
    enum State { Active, Reserve, New };
    static State isHeroRecruitType(int heroId);
    static const char* getOffer(int heroId); // the key of what the button says

    static engine::Ref<Recruiter> shared(); // there is one as long as somebody keeps it
    bool init();
    void ask(int heroId, engine::Node* over);

private:
    void showOffice(engine::Node* over);
    void openOffices();
    void requestRecruite(int heroId);
    void requestFire(int heroId);
    void receiveEnlistResponse(SFActionEvent* event);
    void handle_Unlist_resp(SFActionEvent* event);

    int newcomer_ = 0; // who has been asked, when he has never served here
    ViewNotify notify_;
};
