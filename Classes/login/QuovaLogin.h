// The account services: the login at every start, logins by hand, new accounts, and what belongs to them.
// What a service has confirmed is stored here, whatever has become of the window that asked for it.
#pragma once

#include "Classes/login/Account.h"
#include "Classes/runtime/Singleton.h"
#include "Classes/runtime/ViewNotify.h"
#include "engine/base/json.h"

#include <utility>
#include <vector>

class SFActionEvent;

class QuovaLogin : public engine::Object, public Singleton<QuovaLogin> {
public:
    // The start screen's function: called after every login, it finds the reply in HttpAsynchronousMgr. Once
    // that screen has gone nobody logs in any more.
    void setCallback(const engine::Callback& answered) { answered_ = answered; }

    // With the stored account or, where there has never been one, as a new guest. False when the password is
    // no longer on this device: the player has to say how to go on.
    bool quovaLogin();
    void registerGuest();
    enum By { Hand, Itself }; // the player reads who he is when he has logged in by hand
    void login(const std::string& name, const std::string& password, By by);
    void loginForPlatform(const std::string& account, int type); // as the sales channel has reported it

    // Tries again what of the account could not be stored; the player reads when that lasts.
    void keep();

    // The functions given are called when the service has agreed; the one for a question finds it by
    // readMsg().
    void registerAccount(const std::string& name, const std::string& password);
    void bindGuest(const std::string& name, const std::string& password, const engine::Callback& bound);
    void getQuestion(const std::string& name, const engine::Callback& answered);
    void setQuestion(const std::string& question, const std::string& answer, const engine::Callback& ended);
    void resetPassword(const std::string& name, const std::string& question, const std::string& answer,
                       const std::string& password, const engine::Callback& changed);

    // The "msg" array of the answer that has just come, which begins with a status. Null when there is no
    // such answer; the player has been told.
    static Json::Value readMsg();

    void initInstance() override;

private:
    using Fields = std::vector<std::pair<const char*, std::string>>;
    static void post(const std::string& address, const Fields& fields, const engine::Callback& callback,
                     const std::string& userData = {});
    void enter(const engine::Callback& respond, const std::string& by);
    void loginRespond();
    void doubtRespond();
    void confirm(const Account& account);
    void registerRespond();
    void bindeHttpRespond();
    void setSecurityRespond();
    void modifyPasswordSecondStepRespond();
    void change(const Account& account);
    void thankForSharing();
    void readPage(SFActionEvent* event); // that no browser has opened
    void showPage();

    engine::Callback answered_, then_;
    AccountByNow entering_;
    std::vector<Account> before_; // what his account had asked to become, before its new password
    int failures_ = 0;            // to store the account, one after another
    ViewNotify notify_;
};
