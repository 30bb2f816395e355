/*
 * Shows one form at a time, either the page with its buttons or a dialog built from a row of
 * kDialogs, and replaces it whenever the player moves on. A dialog's confirm button checks the
 * fields here and then hands them to QuovaLogin. Where an answer decides what comes next, a
 * respond method reads it with readMsg() and opens the next dialog. form_, kind_ and fields_
 * describe what is on show, while resetAccount_ and question_ carry the password change from its
 * first step to its second.
 */
#include "Classes/login/AccountViewMgr.h"

#include "Classes/login/QuovaLogin.h"
#include "Classes/runtime/PlatFormBase.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "Classes/ui/GuestQuestion.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(AccountViewMgr);

namespace {

constexpr Size kSize{576, 448};
constexpr Style kCaption{.font = "font2", .size = "size2", .colour = "white_1"};
constexpr Style kAccount{.font = "font2", .size = "size2", .colour = "color7"};
constexpr Style kGuest{.font = "font2", .size = "size2", .colour = "red_1"};

QuovaLogin* service() {
    return QuovaLogin::shared();
}

// From 6 to 20 bytes, and made of what checkLegal() lets through. Both registration and the
// password change rely on it.
bool isPassword(const std::string& password) {
    return password.size() >= 6 && password.size() <= 20 && TarroShare::checkLegal(password);
}

bool isSentence(const std::string& words) { // a question or its answer
    const int length = TarroShare::getStrLength(words);
    return length >= 1 && length <= 39;
}

// What is wrong with a new account; nothing when it will do.
const char* checkWord(const std::string& name, const std::string& password) {
    // The name's length is what getChineseLength() counts, not its bytes: 4 to 16 will do, 3 and
    // 17 won't. The password's length below is counted in bytes.
    const int length = TarroShare::getChineseLength(name);
    if (name.empty()) return "AccountViewMgr_SAIsNull";
    if (password.empty()) return "AccountViewMgr_PwdIsNull";
    if (length <= 3) return "AccountViewMgr_SaCanntLess6";
    if (length > 16) return "AccountViewMgr_SaCanntGreater20";
    if (!TarroShare::checkLegal(name)) return "AccountViewMgr_SaNotUseIllegalChar";
    // The name isn't empty here, so it has a first character. The cast is needed because
    // std::isalpha is undefined for negative values, which a char of a multi-byte letter can have.
    if (!std::isalpha(uint8_t(name[0]))) return "AccountViewMgr_FirstMustBeLetter";
    if (password.size() < 6) return "AccountViewMgr_PwdCanntLess6";
    if (password.size() > 20) return "AccountViewMgr_PwdCanntGreater20";
    // The length has passed already, so here this can fail only because of an illegal character.
    if (!isPassword(password)) return "AccountViewMgr_PwdNotUseIllegalChar ";
    return nullptr;
}

} // namespace

// initDialog() takes Kind as the index, so the rows must stand in the order of that enum: Bind,
// Login, Register, Question, NewPassword, WhosePassword. A row without a link gets no text to tap,
// and one without its own cancel text gets the common one.
const AccountViewMgr::Dialog AccountViewMgr::kDialogs[] = {
    {.title = "AccountViewMgr_BindAccount",
     .fields = {{"AccountViewMgr_EnterAccount"}, {"AccountViewMgr_EnterPwd", true}},
     .link = "AccountViewMgr_ChangeLoginAccount",
     .follow = &AccountViewMgr::changeAccount,
     .confirm = "AccountViewMgr_Btn_Bind",
     .confirmed = &AccountViewMgr::bind},
    {.title = "AccountViewMgr_SA",
     .fields = {{"AccountViewMgr_EnterAccount"}, {"AccountViewMgr_EnterPwd", true}},
     .link = "AccountViewMgr_RegisterNewAccount",
     .follow = &AccountViewMgr::openRegister,
     .confirm = "AccountViewMgr_Login",
     .confirmed = &AccountViewMgr::login},
    {.title = "AccountViewMgr_RegisterAccount",
     .fields = {{"AccountViewMgr_EnterAccount"}, {"AccountViewMgr_EnterPwd", true}},
     .confirm = "AccountViewMgr_Register",
     .confirmed = &AccountViewMgr::registerAccount,
     .cancel = "AccountViewMgr_Back"},
    {.title = "AccountViewMgr_SetSecret",
     .fields = {{"AccountViewMgr_EnterSecretQuestion"}, {"AccountViewMgr_EnterSecretAnswer"}},
     .confirm = "AccountViewMgr_OK",
     .confirmed = &AccountViewMgr::setSecurity},
    {.title = "AccountViewMgr_ModPwd", // the question takes the place of the first caption
     .fields = {{"AccountViewMgr_EnterSecretAnswer"}, {"AccountViewMgr_EnterNewPwd", true}},
     .confirm = "AccountViewMgr_OK",
     .confirmed = &AccountViewMgr::modifyPasswordSecondStep},
    {.title = "AccountViewMgr_ModPwd",
     .fields = {{"AccountViewMgr_PleaseInputAccount"}},
     .confirm = "AccountViewMgr_OK",
     .confirmed = &AccountViewMgr::modifyPasswordFirstStep},
};

bool AccountViewMgr::init(int mode) {
    if (!Layer::init()) return false;
    // Remembered for later: closeDialog() goes back to the page if there is one and otherwise
    // removes the window.
    hasPage_ = mode == 0;
    if (hasPage_)
        showPage();
    else
        openLogin();
    return true;
}

// --- the page

void AccountViewMgr::showPage() {
    struct Button {
        const char* caption;
        void (AccountViewMgr::*pressed)();
    };
    const Button bindOne{"AccountViewMgr_BindAccount", &AccountViewMgr::openBind},
        change{"AccountViewMgr_ChangeAccount", &AccountViewMgr::changeAccount},
        question{"AccountViewMgr_SetSecret", &AccountViewMgr::initSecurity},
        password{"AccountViewMgr_ModPwd", &AccountViewMgr::openModifyPassword};

    // Inside the game the account can't be changed, only be made safe. One of a social network is neither.
    const bool isPlaying = TcpConnector::shared()->isConnected();
    const bool isRegistered = ServerConfigInfo::loginInfo.getGuest() == accounts::kRegistered;
    // Outside the game there are three buttons, the first depending on whether a guest is logged
    // in. In the game a registered account keeps the last two. Others get a single one with the
    // binding caption; for a guest it opens the dialog, for the rest it leads to changeAccount(),
    // which refuses while connected.
    std::vector<Button> buttons = {isGuest() ? bindOne : change, question, password};
    if (isPlaying && isRegistered) buttons = {question, password};
    if (isPlaying && !isRegistered) buttons = {{bindOne.caption, buttons[0].pressed}};

    kind_ = None;
    if (form_) form_->removeFromParent();
    form_ = SFForm::formWithWidthAndHeight(kSize.width, kSize.height);
    form_->setTitle("SelectGameServerView_CounterMgr");
    form_->setCloseCallBack({this, &AccountViewMgr::closeDailog});
    addChild(form_, 1);

    constexpr float kRow = 84;
    constexpr size_t kMost = 3;
    // Three buttons stand at 270, 186 and 102. Two move down by 42, to 228 and 144, and a single
    // one by 84, to 186, so the group stays centred on 186. The line with the name moves down by
    // as much.
    const float down = kRow / 2 * float(kMost - buttons.size()); // fewer stand in the middle, too
    Node* box = form_->getContainer();
    const std::string& name = isGuest() ? ServerConfigInfo::loginInfo.getUserName() : Account::stored().name;
    add(box, line({label("AccountViewMgr_CurSA", kAccount), label(name, isGuest() ? kGuest : kAccount)}),
        {.at = {0, -100 - down}, .from = UpCentre, .anchor = Centre});
    float y = 270 - down;
    for (const Button& row : buttons) {
        add(box, button(kWideButton, row.caption, {this, row.pressed}), {.at = {0, y}, .from = DownCentre});
        y -= kRow;
    }
}

void AccountViewMgr::changeAccount() {
    // Both the page's button and the link in the binding dialog lead here, so this check covers
    // the two of them.
    if (TcpConnector::shared()->isConnected()) {
        return FlyWordView::showFlyWord("AccountViewMgr_LogoutAndChangeAccount");
    }
    openLogin();
}

// A guest with a castle hears first that he can make it safe.
void AccountViewMgr::openLogin() {
    initDialog(Login);
    const bool hasPlayed = !TarroShare::getServerId().empty();
    // The exchange comes last so that the flag is set only when the question is really asked.
    // After that the login dialog opens without it for as long as this window lives.
    if (!isGuest() || !hasPlayed || std::exchange(isWarned_, true)) return;
    DialogueView* const question = DialogueView::create();
    question->addMessage(text("AccountViewMgr_LeavesGuest", ServerConfigInfo::loginInfo.getUserName()));
    question->addButtonConfirm({this, &AccountViewMgr::openBind}, "RechargeView_BindingNow");
    question->addButtonCancel({}, "RechargeView_BindingLater");
    // It lies above the login dialog, which is already built; whoever agrees gets the binding
    // dialog in its place.
    addChild(question, 10);
}

void AccountViewMgr::loginGuest() {
    // The link to this is shown only when otherGuest() has found a name, and the record is read
    // again here for its password.
    const Account guest = Account::otherGuest();
    service()->login(guest.name, guest.password, QuovaLogin::Hand);
}

void AccountViewMgr::openRegister() {
    // Counts the opening of the dialog, not a finished registration.
    AdMgr::flurryLogEvent("FUNNEL_01_REGISTRATION");
    initDialog(Register);
}

void AccountViewMgr::openModifyPassword() {
    if (isGuest()) return refuseGuest();
    initDialog(WhosePassword);
    // The field exists only once initDialog() has built it. The player may put in another name,
    // and the question is then asked for that one.
    fields_[0]->setString(ServerConfigInfo::loginInfo.getUserName());
}

void AccountViewMgr::refuseGuest() {
    FlyWordView::showFlyWord("AccountViewMgr_GuestCanntSetPleaseBind");
}

// --- the dialogs

void AccountViewMgr::initDialog(Kind kind) {
    const Dialog& dialog = kDialogs[kind];
    kind_ = kind;
    if (form_) form_->removeFromParent();
    form_ = SFForm::formWithWidthAndHeight(kSize.width, kSize.height);
    form_->setTitle(dialog.title);
    form_->setCloseCallBack({this, &AccountViewMgr::closeDailog});
    addChild(form_, 1);

    Node* box = form_->getContainer();
    float y = 356;
    for (int i : {0, 1}) {
        const auto& [caption, secret] = dialog.fields[i];
        // A missing caption leaves fields_[i] as the dialog before had it, or empty. So after
        // WhosePassword, which has one field, getField(1) must not be read.
        if (!caption) continue;
        // question_ has to be set before this dialog is opened, as its text is built into the
        // caption here.
        const std::string words = kind == NewPassword && i == 0
                                      ? text("AccountViewMgr_EnterSecretQuestion") + question_
                                      : text(caption);
        fields_[i] = field({440, 56}, {.size = "size3", .secret = secret});
        add(box, label(words, kCaption), {.at = {68, y}, .anchor = MiddleLeft});
        add(box, fields_[i].get(), {.at = {0, y - 46}, .from = DownCentre});
        y -= 100;
    }
    if (kind == Login) {
        // The name is filled in when the device knows who it was but has no password for him, so
        // that he need only type that.
        if (Account::stored().password.empty()) fields_[0]->setString(Account::stored().name);
        const std::string guest = Account::otherGuest().name; // nobody knows his password
        if (!guest.empty())
            add(box,
                textButton(text("AccountViewMgr_BackToGuest", guest), {this, &AccountViewMgr::loginGuest},
                           kAccount),
                {.at = {68, 138}, .anchor = MiddleLeft});
    }
    if (dialog.link) {
        MenuItemLabel* link = textButton(dialog.link, {this, dialog.follow}, kAccount);
        add(box, link, {.at = {-68, 138}, .from = DownRight, .anchor = MiddleRight});
    }
    add(box, button(kRedButton, dialog.confirm, {this, dialog.confirmed}),
        {.at = {-100, 70}, .from = DownCentre});
    // Cancel goes one step back through closeCCWinForm(), while the form's own close button
    // removes the whole window.
    add(box, button(kBlueButton, dialog.cancel, {this, &AccountViewMgr::closeCCWinForm}),
        {.at = {100, 70}, .from = DownCentre});
}

void AccountViewMgr::closeDialog() {
    // The page is built anew rather than uncovered, so it shows the account as it is by then.
    if (hasPage_)
        showPage();
    else
        closeDailog();
}

void AccountViewMgr::closeCCWinForm() {
    // Registration is reached from the login dialog and returns to it. It does so without
    // openLogin(), so the guest's question isn't considered again. On the page itself kind_ is
    // None, and a step back closes the window.
    if (kind_ == Register) return initDialog(Login);
    if (kind_ == None)
        closeDailog();
    else
        closeDialog();
}

bool AccountViewMgr::readAccount(std::string& name, std::string& password) const {
    // Both are filled in even when they won't do, so callers must go by the result.
    name = getField(0);
    password = getField(1);
    const char* const wrong = checkWord(name, password);
    if (wrong) FlyWordView::showFlyWord(wrong);
    return !wrong;
}

void AccountViewMgr::login() {
    std::string name, password;
    if (readAccount(name, password)) service()->login(name, password, QuovaLogin::Hand);
}

void AccountViewMgr::registerAccount() {
    std::string name, password;
    if (readAccount(name, password)) service()->registerAccount(name, password);
}

void AccountViewMgr::bind() {
    // Asked when the button is pressed and not just when the dialog opens, because by then the
    // account may no longer be a guest.
    if (!isGuest()) {
        DialogueView::showDialog("AccountViewMgr_YourAccountAlreadyBind");
        return;
    }
    std::string name, password;
    if (readAccount(name, password))
        service()->bindGuest(name, password, {this, &AccountViewMgr::closeDailog});
}

// --- the secret question

void AccountViewMgr::initSecurity() {
    if (isGuest()) return refuseGuest();
    // The dialog isn't opened yet: first the service is asked whether the account has a question
    // already, and securityRespond() decides.
    service()->getQuestion(ServerConfigInfo::loginInfo.getUserName(),
                           {this, &AccountViewMgr::securityRespond});
}

void AccountViewMgr::securityRespond() {
    constexpr int kIsSet = 0, kNotSet = 3;
    const Json::Value msg = QuovaLogin::readMsg();
    if (msg.isNull()) return;
    // Element 0 is the result. For results other than the two known ones element 2 is a message to
    // show; in modifyPasswordFirstStepRespond() it is also the question itself.
    switch (json::integer(msg, 0)) {
    case kIsSet: DialogueView::showDialog("AccountViewMgr_SetSecretTip"); break;
    case kNotSet:
        initDialog(Question);
        // This is the field's real text and not a hint behind it, so setSecurity() reads it as the
        // question if the player leaves it.
        fields_[0]->setString(text("AccountViewMgr_MyPhoneMumber")); // an example
        break;
    default: FlyWordView::showFlyWord(json::text(msg, 2));
    }
}

void AccountViewMgr::setSecurity() {
    const std::string question = getField(0), answer = getField(1);
    if (!isSentence(question)) {
        return FlyWordView::showFlyWord("AccountViewMgr_PleaseEnterCorrectSecretQuestion");
    }
    if (!isSentence(answer)) {
        return FlyWordView::showFlyWord("AccountViewMgr_PleaseEnterCorrectSecretAnswer");
    }
    service()->setQuestion(question, answer, {this, &AccountViewMgr::closeDialog});
}

// --- a new password

void AccountViewMgr::modifyPasswordFirstStep() {
    // Kept in a member because the second step's dialog replaces this field, and resetPassword()
    // still needs the name.
    resetAccount_ = getField(0);
    if (resetAccount_.empty()) return FlyWordView::showFlyWord("AccountViewMgr_InputCanntEmpty");
    service()->getQuestion(resetAccount_, {this, &AccountViewMgr::modifyPasswordFirstStepRespond});
}

void AccountViewMgr::modifyPasswordFirstStepRespond() {
    constexpr int kIsSet = 0, kNotSet = 3;
    const Json::Value msg = QuovaLogin::readMsg();
    if (msg.isNull()) return;
    switch (json::integer(msg, 0)) {
    case kIsSet:
        // Must come before initDialog(), which shows it. It is also sent along with the answer in
        // the second step.
        question_ = json::text(msg, 2);
        initDialog(NewPassword);
        break;
    case kNotSet:
        DialogueView::showDialog("AccountViewMgr_PleaseBind");
        closeDialog();
        break;
    default: FlyWordView::showFlyWord(json::text(msg, 2));
    }
}

void AccountViewMgr::modifyPasswordSecondStep() {
    const std::string answer = getField(0), password = getField(1);
    if (answer.empty()) return FlyWordView::showFlyWord("AccountViewMgr_SecretAnswerCanntEmpty");
    if (password.empty()) return FlyWordView::showFlyWord("AccountViewMgr_NewPwdCanntEmpty");
    // Unlike checkWord(), this gives a single message for a wrong length and for illegal
    // characters.
    if (!isPassword(password)) return FlyWordView::showFlyWord("AccountViewMgr_PwdLimit");
    service()->resetPassword(resetAccount_, question_, answer, password,
                             {this, &AccountViewMgr::closeDialog});
}
