/*
 * Sends the account requests over HTTP and turns their answers into messages, stored accounts and
 * further requests. Every form goes out through post(), and the function named there later reads
 * the reply and the request's user data from the shared HttpAsynchronousMgr. Logins by name keep
 * their candidates in entering_, through which loginRespond and doubtRespond go while the service
 * refuses. Results reach the start screen by answered_ and whoever asked for a change by then_.
 * Since entering_, then_ and before_ exist only once, a newer request replaces what an older one
 * has left there.
 */
#include "Classes/login/QuovaLogin.h"

#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Setting.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/runtime/net/GetHttp.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/GuestQuestion.h"
#include "engine/scene/scheduler.h"
#include "engine/system/java.h"
#include "engine/system/settings.h"

#include <optional>

using namespace engine;

namespace {

// The new account travels with its request, so that it is still known when the answer comes.
std::string pack(const Account& account) {
    Json::Value packed;
    packed["username"] = account.name;
    packed["password"] = account.password;
    packed["asker"] = account.asker;
    return json::write(packed);
}

// Works only while the answer to the request is the current one in HttpAsynchronousMgr. pack()
// leaves the type out, as the accounts that travel this way are registered ones.
Account unpack() {
    const Json::Value packed = json::parse(HttpAsynchronousMgr::shared()->getUserData());
    return {json::text(packed, "username"), json::text(packed, "password"), accounts::kRegistered,
            json::text(packed, "asker")};
}

// What the service says to a login; nothing when no answer has come.
std::optional<int> loginResult() {
    const HttpAsynchronousMgr* const http = HttpAsynchronousMgr::shared();
    const Json::Value reply = json::parse(http->getResult());
    const Json::Value& result = json::member(reply, "result");
    // A reply with code 200 but without a whole number as its "result" counts as no answer, so it
    // isn't mistaken for a refusal.
    return http->getHttpCode() == 200 && result.isInt() ? std::optional(result.asInt()) : std::nullopt;
}

// Neither silence nor a ban is a refusal: both say nothing against the name and password, so no
// other candidate is tried after them.
bool isRefused() {
    const std::optional<int> result = loginResult();
    return result && result != accounts::LoggedIn && result != accounts::Banned;
}

} // namespace

void QuovaLogin::initInstance() {
    // The Java side calls on a thread of its own.
    onJavaCall("loginForPlatForm", [](const std::string& account, int type) {
        // Nothing here touches the members of this class; the work is left to whoever observes the
        // message. For ChannelLogin that is the start screen, which fetches the settings before it
        // logs in.
        SFGameSimulator::sendLocal(LocalMessage::ChannelLogin, account, type);
    });
    onJavaCall("updateShare",
               [](const std::string&, int) { SFGameSimulator::sendLocal(LocalMessage::Shared); });
    onJavaCall("pageNotOpened", [](const std::string& address, int) {
        SFGameSimulator::sendLocal(LocalMessage::PageNotOpened, address);
    });
    notify_.addObserver(LocalMessage::Shared, this, &QuovaLogin::thankForSharing, LocalMessage::PageNotOpened,
                        this, &QuovaLogin::readPage);
}

void QuovaLogin::thankForSharing() {
    FlyWordView::showFlyWord("分享成功");
}

void QuovaLogin::readPage(SFActionEvent* event) {
    const std::string address = json::text(event->getArgument(0));
    // Only the ending counts: an address with anything behind ".html" is shown and not fetched.
    // The address is also the user data, because showPage() may have to name it.
    if (address.ends_with(".html"))
        HttpAsynchronousMgr::shared()->getDataAnyway(address, {this, &QuovaLogin::showPage}, address);
    else // it may be a whole new game
        DialogueView::showDialog(text("PlatFormBase_NoBrowser", address));
}

// A few words need no browser; for all else he gets the address.
void QuovaLogin::showPage() {
    constexpr size_t kLongest = 300;
    const HttpAsynchronousMgr* const http = HttpAsynchronousMgr::shared();
    const std::string& page = http->getResult();
    // The size is in bytes. In UTF-8 a Chinese character mostly takes three, so 300 allow about
    // 100 of them. A single '<' is enough to take the page for markup.
    const bool isPlain =
        http->getHttpCode() == 200 && !page.empty() && page.size() <= kLongest && page.find('<') == page.npos;
    DialogueView::showDialog(isPlain ? page : text("PlatFormBase_NoBrowser", http->getUserData()));
}

void QuovaLogin::post(const std::string& address, const Fields& fields, const Callback& callback,
                      const std::string& userData) {
    std::string form = Setting::shared()->getData();
    for (const auto& [key, value] : fields) {
        // Values are encoded, keys are not, so keys must be plain words. The value "a&b" for
        // username becomes "&username=a%26b"; unencoded it would end at the "&" and begin another
        // field.
        form += formatString("&%s=%s", key, ctool::urlEncode(value, ".@"));
    }
    HttpAsynchronousMgr::shared()->postData(address, form, callback, userData);
}

Json::Value QuovaLogin::readMsg() {
    const HttpAsynchronousMgr* http = HttpAsynchronousMgr::shared();
    const Json::Value reply = json::parse(http->getResult());
    const Json::Value& msg = json::member(reply, "msg");
    // The callers read element 0 as the status without looking again, so it has to be a number
    // here.
    if (http->getHttpCode() == 200 && json::element(msg, 0).isInt()) return msg;
    FlyWordView::showFlyWord("RegisterView_ConnError");
    return {};
}

// --- logins

bool QuovaLogin::quovaLogin() {
    const Account account = Account::stored();
    // A social account may lack both name and password; this test and the next one let it through
    // to the request.
    if (account.name.empty() && !account.isSocial()) {
        registerGuest();
        return true;
    }
    if (account.password.empty() && !account.isSocial()) return false;
    entering_ = AccountByNow(account);
    // The user data says that nobody has typed this account. If it is refused and belongs to a
    // guest, the start screen then asks how to go on and doesn't speak of a wrong password.
    post(Setting::shared()->getAccountLogin(),
         {{"username", account.name}, {"password", account.password}, {"user_type", "11"}},
         {this, &QuovaLogin::loginRespond}, convertToString(int(Itself)));
    return true;
}

void QuovaLogin::registerGuest() {
    // The answer goes past loginRespond(), since there is no candidate to try or confirm. "2" is
    // neither Hand (0) nor Itself (1), so the start screen treats the guest as neither typed nor
    // stored.
    post(Setting::shared()->getGuestRegister(), {{"username", ""}, {"password", ""}}, answered_, "2");
}

void QuovaLogin::login(const std::string& name, const std::string& password, By by) {
    entering_ = AccountByNow({name, password});
    enter({this, &QuovaLogin::loginRespond}, convertToString(int(by)));
}

void QuovaLogin::enter(const Callback& respond, const std::string& by) {
    // The candidate whose turn it is: before a retry, tryNext() has already moved on.
    const Account& account = entering_.get();
    post(Setting::shared()->getAccountLogin(), {{"username", account.name}, {"password", account.password}},
         respond, by);
}

void QuovaLogin::loginRespond() {
    // The start screen hears nothing while candidates are left. The user data is handed on
    // unchanged, so a login by hand still counts as one after several tries.
    if (isRefused() && entering_.tryNext())
        return enter({this, &QuovaLogin::loginRespond}, HttpAsynchronousMgr::shared()->getUserData());
    if (loginResult() == accounts::LoggedIn && entering_.hasChanged()) confirm(entering_.get());
    answered_();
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
    Json::Value changed;
    changed["username"] = account.name;
    changed["password"] = account.password;
    changed["guest"] = account.type;
    ServerConfigInfo::loginInfo.load(changed);
    keep();
    // Without a start screen's function nobody waits for a login, and loginInfo is up to date
    // already. Itself keeps the start screen from announcing a change of account.
    if (answered_) login(account.name, account.password, Itself);
}

// A full disk may get room again. Until then the player knows what he risks.
void QuovaLogin::keep() {
    constexpr float kAgain = 3;
    settings().flush();
    // Only the secrets decide what counts as a failure. The first one just leads to another try
    // after 3 seconds, the second also shows the dialog, and later ones go on quietly. A success
    // sets the count to 0, so a new series can be reported again.
    failures_ = secrets().flush() ? 0 : failures_ + 1;
    if (failures_ == 0) return;
    scheduler().once(kAgain, {this, &QuovaLogin::keep});
    if (failures_ != 2) return; // the keyring may take what the disk doesn't
    DialogueView::showDialog(Account::stored().isGuest() ? "AccountViewMgr_GuestNotKept"
                                                         : "AccountViewMgr_NotKept");
}

void QuovaLogin::registerAccount(const std::string& name, const std::string& password) {
    post(Setting::shared()->getAccountRegister(), {{"username", name}, {"password", password}},
         {this, &QuovaLogin::registerRespond}, pack({name, password}));
}

void QuovaLogin::registerRespond() {
    const Json::Value msg = readMsg();
    if (msg.isNull()) return;
    switch (const int status = json::integer(msg, 0)) {
    case accounts::Registered: {
        const Account account = unpack();
        // The service has the account from now on, so it is stored before the login, which may
        // fail.
        account.store();
        FlyWordView::showFlyWord(text("AccountViewMgr_RegisterSuccess", account.name));
        return login(account.name, account.password, Itself);
    }
    case accounts::NameTaken: return FlyWordView::showFlyWord("AccountViewMgr_SAAlreadyExists");
    case accounts::Incomplete:
        return FlyWordView::showFlyWord("AccountViewMgr_RegistrationInformationIncomplete");
    default: FlyWordView::showFlyWord(text("AccountViewMgr_RegisterFailErrorCode", status));
    }
}

void QuovaLogin::bindGuest(const std::string& name, const std::string& password, const Callback& bound) {
    const LoginInfo& guest = ServerConfigInfo::loginInfo;
    then_ = bound;
    // The guest's present name as asker ties the wish to him; confirm() also sees by it that the
    // name is new.
    const Account account{name, password, accounts::kRegistered, guest.getUserName()};
    account.store(); // first: the answer may never come
    post(Setting::shared()->getGuestBind(),
         {{"username", guest.getUserName()},
          {"password", guest.getPassword()},
          {"username_new", name},
          {"password_new", password}},
         {this, &QuovaLogin::bindeHttpRespond}, pack(account));
}

void QuovaLogin::bindeHttpRespond() {
    const Json::Value msg = readMsg();
    if (msg.isNull()) return;
    const Account account = unpack();
    if (json::integer(msg, 0) != accounts::Registered) { // an earlier request may have been granted unheard
        const LoginInfo& guest = ServerConfigInfo::loginInfo;
        entering_ = AccountByNow({guest.getUserName(), guest.getPassword()});
        return enter({this, &QuovaLogin::doubtRespond}, convertToString(int(Itself)));
    }
    // Before change(), whose keep() then writes out what has been confirmed.
    confirm(account);
    change(account);
    hooks::QuovaLogin::accountSecured();
}

// Who is the guest by now, to whom a name was refused? He may be in his castle, without a start screen.
void QuovaLogin::doubtRespond() {
    if (isRefused() && entering_.tryNext())
        return enter({this, &QuovaLogin::doubtRespond}, convertToString(int(Itself)));
    const bool isIn = loginResult() == accounts::LoggedIn;
    // In the castle no start screen takes over the reply, so the new login data are loaded here.
    if (isIn) ServerConfigInfo::loginInfo.load(json::parse(HttpAsynchronousMgr::shared()->getResult()));
    if (isIn && entering_.hasChanged()) {
        confirm(entering_.get());
        hooks::QuovaLogin::accountSecured();
        return answered_();
    }
    // His old name got in, so none of his wishes was granted. Without a login that stays open, and
    // they are kept.
    if (isIn) entering_.forgetRequests(); // still a guest
    FlyWordView::showFlyWord("AccountViewMgr_BindFailed");
}

void QuovaLogin::confirm(const Account& account) {
    account.confirm();
    then_();
    // A guest "g1" who becomes "hero" has the asker "g1", so the dialog appears. A new password
    // has the account's own name as asker and ends here.
    if (account.asker == account.name) return; // only the password is new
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
    Account own = Account::stored();
    const bool isOwn = name == own.name; // it may be another account's
    // Read before store() adds the new password to the wishes; after a refusal the earlier ones
    // can be put back without it.
    before_ = Account::askedBy(isOwn ? name : "");
    if (isOwn) {
        own.asker = name;
        own.password = password;
        own.store();
    }
    post(Setting::shared()->getResetPassword(),
         {{"username", name}, {"question", question}, {"answer", answer}, {"password", password}},
         {this, &QuovaLogin::modifyPasswordSecondStepRespond}, pack({name, password}));
}

void QuovaLogin::modifyPasswordSecondStepRespond() {
    const Json::Value msg = readMsg();
    // The new password stays stored as a wish, for it may have been granted although no usable
    // answer came.
    if (msg.isNull()) return;
    FlyWordView::showFlyWord(json::text(msg, 2));
    Account own = Account::stored();
    const Account reset = unpack();
    const bool isOwn = reset.name == own.name;
    own.asker = own.name;
    if (json::integer(msg, 0) != 0) {
        if (isOwn) own.forget();
        // The exchange empties before_, so the earlier wishes are put back only once.
        for (const Account& account : std::exchange(before_, {})) account.store();
        return;
    }
    if (isOwn) {
        own.password = reset.password;
        // This is the account's own confirm(). The method of this class would also call then_,
        // which follows below for other accounts too.
        own.confirm();
        change(own);
    }
    then_();
}
