// The hub of the game: the player's town with its cooldowns, below the two bars that stay while he is logged
// in. He arrives here after the login and from every other screen.
#pragma once

#include "Classes/runtime/ViewNotify.h"
#include "Classes/ui/CCWinForm.h"

class SFActionEvent;

class CastleView : public CCWinForm {
public:
    static CastleView* create() { return engine::make<CastleView>(); }
    CastleView();
    bool init() override;
    void closeCCWinForm() override {} // the back key never closes it

private:
    void showBars();
    void askServer();
    void showChat(); // and what another screen has sent the player home for
    void playMusic();
    void greet(); // with what is on tonight, once a login

    // The services' news, one request after the other.
    void askForPackages();
    void payChannelRespon();
    void receiveShowScrollNoticeHttpResponse();
    void receiveShowGameNoticeHttpResponse();
    void showBrocastView();

    void VipGiftNotify();
    void gotoUrl(SFActionEvent* event);
    void gotoOfficialWeb(SFActionEvent* event);

    int looks_ = 0; // for what the server says about tonight
    bool knowsOfClosedStore_ = false;
    ViewNotify notify_;
};
