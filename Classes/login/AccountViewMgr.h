// The account window: who is logged in and, each in a dialog of its own, what can be done about it: another
// account, a new one, a name for a guest, the secret question, and a new password for who knows its answer.
// The settings, the castle and the shop open it too.
#pragma once

#include "Classes/ui/SFForm.h"
#include "engine/scene/editbox.h"

class AccountViewMgr : public CCWinForm {
public:
    static AccountViewMgr* create() { return _node(0); }
    static AccountViewMgr* _node(int mode) { return engine::make<AccountViewMgr>(mode); }
    bool init(int mode); // 0: the account's page; else only the login dialog

    void closeDailog() { removeFromParent(); } // the dialog has done its work, and the window with it
    void closeCCWinForm() override;            // one step back

private:
    enum Kind { None = -1, Bind, Login, Register, Question, NewPassword, WhosePassword };
    struct Field {
        const char* caption = nullptr;
        bool secret = false;
    };
    struct Dialog {
        const char* title;
        Field fields[2] = {};
        const char* link = nullptr; // a text to tap
        void (AccountViewMgr::*follow)() = nullptr;
        const char* confirm;
        void (AccountViewMgr::*confirmed)();
        const char* cancel = "AccountViewMgr_Cancel";
    };
    static const Dialog kDialogs[];

    void showPage();
    void initDialog(Kind kind);
    void closeDialog(); // back to the page, if there is one
    std::string getField(int i) const { return fields_[i]->getString(); }
    bool readAccount(std::string& name, std::string& password) const; // false when they won't do

    void changeAccount();
    void openLogin();
    void loginGuest(); // who has played on this device before
    void openRegister();
    void openBind() { initDialog(Bind); }
    void openModifyPassword();
    void refuseGuest();

    void bind();
    void login();
    void registerAccount();
    void initSecurity();
    void securityRespond();
    void setSecurity();
    void modifyPasswordFirstStep();
    void modifyPasswordFirstStepRespond();
    void modifyPasswordSecondStep();

    bool hasPage_ = false, isWarned_ = false;
    Kind kind_ = None;
    engine::Ref<SFForm> form_; // the page or the dialog
    engine::Ref<engine::EditBox> fields_[2];
    std::string resetAccount_, question_;
};
