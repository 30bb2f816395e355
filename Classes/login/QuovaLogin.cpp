#include "Classes/login/QuovaLogin.h"

#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Setting.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/runtime/net/GetHttp.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"

using engine::Callback;

namespace {

// The new account travels with its request, so that it is still known when the answer comes.
std::string pack(const std::string& name, const std::string& password) {
    Json::Value account;
    account["username"] = name;
    account["password"] = password;
    return json::write(account);
}

Account unpack() {
    const Json::Value account = json::parse(HttpAsynchronousMgr::shared()->getUserData());
    return {json::text(account, "username"), json::text(account, "password"), "0"};
}

} // namespace

void QuovaLogin::initInstance() {
    // The Java side calls on a thread of its own.
    engine::onJavaCall("loginForPlatForm", [](const std::string& account, int type) {
        SFGameSimulator::sendLocal(LocalMessage::ChannelLogin, account, type);
    });
    engine::onJavaCall("updateShare",
                       [](const std::string&, int) { SFGameSimulator::sendLocal(LocalMessage::Shared); });
    notify_.addObserver(LocalMessage::Shared, this, &QuovaLogin::thankForSharing);
}

void QuovaLogin::thankForSharing() {
    FlyWordView::showFlyWord("分享成功");
}

void QuovaLogin::post(const std::string& address, const Fields& fields, const Callback& callback,
                      const std::string& userData) {
    std::string form = Setting::shared()->getData();
    for (const auto& [key, value] : fields) {
        form += formatString("&%s=%s", key, ctool::urlEncode(value, ".@"));
    }
    HttpAsynchronousMgr::shared()->postData(address, form, callback, userData);
}

Json::Value QuovaLogin::readMsg() {
    const HttpAsynchronousMgr* http = HttpAsynchronousMgr::shared();
    const Json::Value reply = json::parse(http->getResult());
    const Json::Value& msg = json::member(reply, "msg");
    if (http->getHttpCode() == 200 && json::element(msg, 0).isInt()) return msg;
    FlyWordView::showFlyWord("RegisterView_ConnError");
    return {};
}

// --- logins

bool QuovaLogin::quovaLogin() {
    const Account account = Account::stored();
    const bool isSocial = account.type == "2" || account.type == "3";
    if (account.name.empty() && !isSocial) {
        registerGuest();
        return true;
    }
    if (account.password.empty() && !isSocial) return false;
    post(Setting::shared()->getAccountLogin(),
         {{"username", account.name}, {"password", account.password}, {"user_type", "11"}}, answered_, "1");
    return true;
}

void QuovaLogin::registerGuest() {
    post(Setting::shared()->getGuestRegister(), {{"username", ""}, {"password", ""}}, answered_, "2");
}

void QuovaLogin::login(const std::string& name, const std::string& password, By by) {
    post(Setting::shared()->getAccountLogin(), {{"username", name}, {"password", password}}, answered_,
         by == Hand ? "0" : "1");
}

void QuovaLogin::loginForPlatform(const std::string& account, int type) {
    // Some channels report more than a name: the password and a secret, between commas.
    const size_t parts = type == 6 ? 3 : type == 5 || type == 7 ? 2 : 0;
    TarroShare::Texts known = parts ? TarroShare::splitEx(account, ",")
                                    : TarroShare::Texts{account, DataConfig::shared()->getChannel_Password()};
    if (known.size() < parts) return;
    known.resize(3);
    const std::string kind = convertToString(type);
    post(Setting::shared()->getAccountLogin(),
         {{"username", known[0]}, {"password", known[1]}, {"user_type", kind}, {"screte", known[2]}},
         answered_, kind);
}

// --- new accounts, names for guests, new passwords

// Another name or password for the account that is logged in. The start screen needs a new key for it.
void QuovaLogin::change(const Account& account) {
    account.store();
    Json::Value changed;
    changed["username"] = account.name;
    changed["password"] = account.password;
    changed["guest"] = account.type;
    ServerConfigInfo::loginInfo.load(changed);
    if (answered_) login(account.name, account.password, Itself);
}

void QuovaLogin::registerAccount(const std::string& name, const std::string& password) {
    post(Setting::shared()->getAccountRegister(), {{"username", name}, {"password", password}},
         {this, &QuovaLogin::registerRespond}, pack(name, password));
}

void QuovaLogin::registerRespond() {
    const Json::Value msg = readMsg();
    if (msg.isNull()) return;
    switch (const int status = json::integer(msg, 0)) {
    case 0: {
        const Account account = unpack();
        account.store();
        FlyWordView::showFlyWord(text("AccountViewMgr_RegisterSuccess", account.name));
        return login(account.name, account.password, Itself);
    }
    case 1: return FlyWordView::showFlyWord("AccountViewMgr_SAAlreadyExists");
    case -1: return FlyWordView::showFlyWord("AccountViewMgr_RegistrationInformationIncomplete");
    default: FlyWordView::showFlyWord(text("AccountViewMgr_RegisterFailErrorCode", status));
    }
}

void QuovaLogin::bindGuest(const std::string& name, const std::string& password, const Callback& bound) {
    const LoginInfo& guest = ServerConfigInfo::loginInfo;
    then_ = bound;
    post(Setting::shared()->getGuestBind(),
         {{"username", guest.getUserName()},
          {"password", guest.getPassword()},
          {"username_new", name},
          {"password_new", password}},
         {this, &QuovaLogin::bindeHttpRespond}, pack(name, password));
}

void QuovaLogin::bindeHttpRespond() {
    const Json::Value msg = readMsg();
    if (msg.isNull()) return;
    if (json::integer(msg, 0) != 0) return FlyWordView::showFlyWord("AccountViewMgr_BindFailed");
    const Account account = unpack();
    change(account);
    then_();
    const std::string hidden(account.password.size(), '*');
    DialogueView::showDialog(
        text("AccountViewMgr_RegisterSuccessTip", text("AccountViewMgr_BindSuccess"), account.name, hidden));
}

void QuovaLogin::getQuestion(const std::string& name, const Callback& answered) {
    post(Setting::shared()->getGetSafeQuestion(), {{"username", name}}, answered);
}

void QuovaLogin::setQuestion(const std::string& question, const std::string& answer, const Callback& ended) {
    const Account account = Account::stored();
    then_ = ended;
    post(Setting::shared()->getSetSafeQuestion(),
         {{"username", account.name},
          {"password", account.password},
          {"question", question},
          {"answer", answer}},
         {this, &QuovaLogin::setSecurityRespond});
}

void QuovaLogin::setSecurityRespond() {
    const Json::Value msg = readMsg();
    if (msg.isNull()) return;
    FlyWordView::showFlyWord(json::text(msg, 2));
    then_();
}

void QuovaLogin::resetPassword(const std::string& name, const std::string& question,
                               const std::string& answer, const std::string& password,
                               const Callback& changed) {
    then_ = changed;
    post(Setting::shared()->getResetPassword(),
         {{"username", name}, {"question", question}, {"answer", answer}, {"password", password}},
         {this, &QuovaLogin::modifyPasswordSecondStepRespond}, pack(name, password));
}

void QuovaLogin::modifyPasswordSecondStepRespond() {
    const Json::Value msg = readMsg();
    if (msg.isNull()) return;
    FlyWordView::showFlyWord(json::text(msg, 2));
    if (json::integer(msg, 0) != 0) return;
    const Account reset = unpack();
    Account own = Account::stored();
    if (reset.name == own.name) { // it may have been another account's
        own.password = reset.password;
        change(own);
    }
    then_();
}
