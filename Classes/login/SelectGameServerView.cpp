#include "Classes/login/SelectGameServerView.h"

#include "Classes/login/EnterGame.h"
#include "Classes/login/QuovaLogin.h"
#include "Classes/login/ServerListView.h"
#include "Classes/models/ModelPlayerInfo.h"
#include "Classes/models/Notice.h"
#include "Classes/runtime/AudioManager.h"
#include "Classes/runtime/AutoUpdate.h"
#include "Classes/runtime/DataConfig.h"
#include "Classes/runtime/Hooks.h"
#include "Classes/runtime/LoadingMgr.h"
#include "Classes/runtime/LocalMessages.h"
#include "Classes/runtime/PlatFormBase.h"
#include "Classes/runtime/SFActionEvent.h"
#include "Classes/runtime/SFGameSimulator.h"
#include "Classes/runtime/Screens.h"
#include "Classes/runtime/TarroShare.h"
#include "Classes/runtime/net/HttpAsynchronousMgr.h"
#include "Classes/runtime/net/TcpConnector.h"
#include "Classes/ui/ClickEffect.h"
#include "Classes/ui/DialogueView.h"
#include "Classes/ui/FlyWordView.h"
#include "engine/input/touches.h"
#include "engine/system/java.h"
#include "engine/system/settings.h"
#include "rules/Messages.h"

using namespace engine;
using namespace ui;

REGISTER_SCREEN(SelectGameServerView);

namespace {

constexpr Style kCorner{.size = "size2", .colour = "color7", .outline = "form_title_stroke"};

// Who logs the player in: the game's own accounts, or the sales channel, which reports by itself.
enum PlatForm { NotLoggedIn = -1, OwnAccounts = 1 };
int getPlatFormStatus() {
    int status = 0;
    java().callInt("getPlatFormStatus", status);
    return status;
}

// Until the player has moved the sliders himself.
void setFirstVolumes() {
    if (!settings().getBool("firstCome", true)) return;
    AudioManager::shared()->setMusicVolumn(0.66f);
    AudioManager::shared()->setEffectVolumn(0.66f);
    settings().setFloat("voiceVol", 66);
    settings().setFloat("musicVol", 66);
    settings().setBool("firstCome", false);
}

// Nothing for a new player, or when the server is no more.
const ServerData* getLastServer() {
    const TarroShare::Texts last = TarroShare::getServerId();
    return last.empty() ? nullptr : Setting::shared()->getServerDataByServerId(parseInt(last[0]));
}

const ServerData* getChosenServer() {
    const ServerData* const last = getLastServer();
    return last ? last : Setting::shared()->getFirstServer();
}

} // namespace

bool SelectGameServerView::init() {
    if (!Layer::init()) return false;
    setisMainScrene(true);
    opensAccountView_ = GameFramework::shared()->isAccountChanged();
    QuovaLogin::shared()->setCallback({this, &SelectGameServerView::quovaLoginRespond});
    notify_.addObserver(messages.logIn, this, &SelectGameServerView::receiveLogin,       //
                        messages.findRole, this, &SelectGameServerView::receiveRoleInfo, //
                        LocalMessage::ChannelLogin, this, &SelectGameServerView::loginForPlatform);

    addChild(loginGround());
    frame_ = add(this, Node::create(), {adapterGetdScnVisibleOrigin()});
    frame_->setContentSize(adapterGetVisibleSize());
    MenuItem* everywhere = MenuItem::create({this, &SelectGameServerView::startOnce});
    everywhere->setContentSize(frame_->getContentSize());
    add(frame_, everywhere, {.from = Centre, .anchor = Centre});
    add(frame_, label(DataConfig::shared()->getVersion(), kCorner), {.at = {12, 4}, .anchor = DownLeft});
    addLinks();
    tellOfLoss(GameFramework::shared()->takeLoss());

    secrets().isOpen(); // they begin to open, which may take as long as the settings
    scheduleOnce({this, &SelectGameServerView::checkPlatForm}, 1);
    return true;
}

// He has been in before, so nobody asks with which account he plays, or shows him the notice of the day.
void SelectGameServerView::tellOfLoss(GameFramework::Loss loss) {
    using enum GameFramework::Loss;
    if (loss == None) return;
    const bool comesBack = loss == Once;
    if (comesBack) {
        constexpr float kPause = 3; // seconds
        TcpConnector::shared()->setTryingAgain(true);
        schedule({this, &SelectGameServerView::comeBack}, kPause);
    }
    opensAccountView_ = false;
    announced_ = true;
    showLoss(comesBack);
}

// Why he isn't in his castle any more. It stays there until he is back.
void SelectGameServerView::showLoss(bool comesBack) {
    if (loss_) loss_->removeFromParent();
    std::vector<Node*> lines = {label("Reconnector_ConnError")};
    if (comesBack) lines.push_back(label("SelectGameServerView_ComesBack", {.size = "size16px"}));
    Node* const words = column(lines, 2);
    const Size size{words->getContentSize().width + 40, words->getContentSize().height + 20};
    loss_ = add(frame_, panel("toast.png", size), {.at = {0, -110}, .from = Centre, .anchor = Centre});
    add(loss_.get(), words, {.from = Centre, .anchor = Centre});
}

// Pages of the web, as far as this edition has them.
void SelectGameServerView::addLinks() {
    std::vector<Node*> links;
    if (!DataConfig::shared()->getPravicy().empty())
        links.push_back(
            textButton("SelectGameServerView_Privacy", {this, &SelectGameServerView::openPrivacy}, kCorner));
    if (!DataConfig::shared()->getMore_game().empty())
        links.push_back(textButton("SelectGameServerView_MoreGames",
                                   {this, &SelectGameServerView::openMoreGames}, kCorner));
    add(frame_, column(links, 16), {.at = {12, -10}, .from = UpLeft, .anchor = UpLeft});
}

void SelectGameServerView::openPrivacy() {
    PlatFormBase::gotoUrl(DataConfig::shared()->getPravicy());
}

void SelectGameServerView::openMoreGames() {
    PlatFormBase::gotoUrl(DataConfig::shared()->getMore_game());
}

// --- the settings document

void SelectGameServerView::checkPlatForm() {
    unschedule({this, &SelectGameServerView::checkPlatForm});
    // A phone may turn right after its first surface has come. There is nothing to lose yet.
    if (!adapterFits()) return GameFramework::shared()->gameRestart();
    const bool isReported = ServerConfigInfo::channelLogin.type >= 0;
    if (isReported || getPlatFormStatus() == OwnAccounts)
        Setting::shared()->fetch({this, &SelectGameServerView::receiveSetting});
}

void SelectGameServerView::receiveSetting() {
    if (!Setting::shared()->isFetched()) return showNoNetwork();
    connectError = false;
    goesOn_ = goesOn_ || TcpConnector::shared()->triesAgain();
    setFirstVolumes();
    begin();
}

// The account is among the secrets. A desktop may ask the player to unlock them, while the game moves on.
void SelectGameServerView::begin() {
    constexpr float kMoment = 0.1f;
    if (!secrets().isOpen()) {
        LoadingMgr::shared()->waitKeyring();
        return scheduleOnce({this, &SelectGameServerView::begin}, kMoment);
    }
    LoadingMgr::shared()->recvKeyring();
    showControls();
    login();
}

void SelectGameServerView::showControls() {
    if (exit_) exit_->removeFromParent();
    if (server_) return;
    server_ = add(
        frame_,
        button(kRedButton, "SelectGameServerView_ServerList", {this, &SelectGameServerView::showServerList}),
        {.at = {12, 34}, .anchor = DownLeft});
    add(frame_,
        button(kRedButton, "AccountViewMgr_ChangeAccount", {this, &SelectGameServerView::changeAccount}),
        {.at = {-12, 82}, .from = DownRight, .anchor = DownRight});
    addInCorner(
        button(kRedButton, "SelectGameServerView_CounterMgr", {this, &SelectGameServerView::accoutMgr}));
    account_ = add(frame_, label("", kCorner), {.at = {-12, -10}, .from = UpRight, .anchor = UpRight});
    setCurrentCountName(Account::stored().name);
    showServerName();
}

void SelectGameServerView::tellNoAnswer() {
    if (!TcpConnector::shared()->triesAgain()) FlyWordView::showFlyWord("RegisterView_ConnError");
}

// Whoever comes back after a lost connection needn't try again himself, whatever it fails at. It ends when
// there is something to ask him, and when he looks for another way.
void SelectGameServerView::comeBack() {
    if (CCWinForm::uppermost() != this) stopTrying();
    if (TcpConnector::shared()->triesAgain()) startOnce();
}

void SelectGameServerView::stopTrying() {
    if (!TcpConnector::shared()->triesAgain()) return;
    unschedule({this, &SelectGameServerView::comeBack});
    TcpConnector::shared()->setTryingAgain(false);
    showLoss(false); // now he has to tap
}

void SelectGameServerView::showNoNetwork() {
    connectError = true;
    tellNoAnswer();
    if (!exit_) exit_ = button(kRedButton, "SettingView_ExistGame", {this, &SelectGameServerView::leave});
    if (!exit_->getParent()) addInCorner(exit_.get());
    showPrompt(); // a tap tries again
}

// Whoever has just lost his castle may still mean what stood there.
void SelectGameServerView::addInCorner(Node* button) {
    add(frame_, button, {.at = {-12, 12}, .from = DownRight, .anchor = DownRight});
    touches().surprise(button);
}

void SelectGameServerView::leave() {
    ExitView::ask();
}

void SelectGameServerView::showPrompt() {
    if (prompt_) return;
    prompt_ = add(frame_, picture("union_gamestart.png"), {.at = {0, -50}, .from = Centre});
    prompt_->runAction(
        act::scenery(act::forever(act::sequence(act::scaleTo(0.2f, 1.05f), act::scaleTo(0.2f, 1)))));
}

// --- the account

void SelectGameServerView::login() {
    AudioManager::shared()->playMusic(sound::kLogin, true);
    QuovaLogin* service = QuovaLogin::shared();
    const ChannelLogin& channel = ServerConfigInfo::channelLogin;
    if (channel.type >= 0) return service->loginForPlatform(channel.account, channel.type);
    if (getPlatFormStatus() == OwnAccounts && !service->quovaLogin()) {
        askHowToGoOn(Account::stored().isGuest() ? "SelectGameServerView_GuestLost"
                                                 : "SelectGameServerView_PasswordLost");
    }
}

void SelectGameServerView::loginForPlatform(SFActionEvent* event) {
    ServerConfigInfo::channelLogin = {json::text(event->getArgument(0)),
                                      json::integer(event->getArgument(1))};
    checkPlatForm();
}

void SelectGameServerView::quovaLoginRespond() {
    const HttpAsynchronousMgr* http = HttpAsynchronousMgr::shared();
    const Json::Value reply = json::parse(http->getResult());
    const Json::Value& result = json::member(reply, "result");
    const bool isItself = http->getUserData() == convertToString(int(QuovaLogin::Itself));
    const bool goesOn = std::exchange(goesOn_, false);
    showPrompt();
    if (http->getHttpCode() != 200 || !result.isInt()) {
        tellNoAnswer();
    } else if (result == accounts::Banned) {
        DialogueView::showDialog("SelectGameServerView_ProhibitLandingTip");
    } else if (result != accounts::LoggedIn && isItself && Account::stored().isGuest()) {
        askHowToGoOn("SelectGameServerView_GuestUnknown");
    } else if (result != accounts::LoggedIn) {
        stopTrying();
        FlyWordView::showFlyWord("SelectGameServerView_SAPwdError");
    } else if (json::text(reply, "openid").empty()) {
        tellNoAnswer();
    } else {
        if (goesOn) opensAccountView_ = false; // he has the account with which he wants to play
        receiveAccount(reply, http->getUserData() == "0");
        if (goesOn) start();
    }
}

void SelectGameServerView::receiveAccount(const Json::Value& reply, bool isByHand) {
    LoginInfo& account = ServerConfigInfo::loginInfo;
    account = {};
    account.load(reply);
    if (!std::exchange(loggedIn_, true)) AdMgr::flurryLogEvent("FUNNEL_02_CLICK_START");
    if (!account.getUserName().empty()) {
        Account{account.getUserName(), account.getPassword(), account.getGuest()}.store();
        QuovaLogin::shared()->keep();
        setCurrentCountName(account.getUserName());
    }
    if (isByHand) FlyWordView::showFlyWord(text("SelectGameServerView_ChangeCounter", account.getUserName()));
    if (accountView_) accountView_->closeDailog();
    if (!Setting::shared()->getFirstServer()) FlyWordView::showFlyWord("SelectGameServerView_ServerNotOpen");
    Notice notice;
    notice.load(Setting::shared()->getNotice());
    if (!std::exchange(announced_, true) && notice.isOutNoticeShow())
        hooks::BroadcastView::loadUrl(notice.geturl());
    if (std::exchange(opensAccountView_, false) && !isByHand) changeAccount();
}

// The name of the account is all that is left of it: it is not given up for a new guest unasked.
void SelectGameServerView::askHowToGoOn(const char* why) {
    question_ = DialogueView::create();
    question_->addMessage(text(why, Account::stored().name));
    question_->addButtonConfirm({this, &SelectGameServerView::changeAccount}, "AccountViewMgr_Login");
    question_->addButtonCancel({this, &SelectGameServerView::registerGuest}, "SelectGameServerView_NewGuest");
    addChild(question_, 10);
    showPrompt();
}

void SelectGameServerView::registerGuest() {
    if (question_) question_->removeFromParent();
    QuovaLogin::shared()->registerGuest();
}

void SelectGameServerView::openAccountView(int mode) {
    stopTrying(); // he may want to play as somebody else
    if (accountView_) accountView_->closeDailog();
    accountView_ = AccountViewMgr::_node(mode);
    addChild(accountView_, 10);
}

void SelectGameServerView::setCurrentCountName(const std::string& name) {
    account_->setString(name.empty() ? "" : text("AccountViewMgr_CurSA") + name);
}

// --- the game server

void SelectGameServerView::showServerList() {
    stopTrying();
    withServers({this, &SelectGameServerView::openServerList});
}

void SelectGameServerView::openServerList() {
    addChild(ServerListView::create({this, &SelectGameServerView::chooseServer}), 10);
}

// The list is read again each time: a server may have opened, or moved, and another one may live now where it
// was.
void SelectGameServerView::withServers(const Callback& goOn) {
    afterServers_ = goOn;
    Setting::shared()->fetch({this, &SelectGameServerView::receiveServers});
}

// Where nobody can be asked, the servers are probably those that were there before.
void SelectGameServerView::receiveServers() {
    const bool isKnown = Setting::shared()->isFetched() || Setting::shared()->getFirstServer();
    if (!isKnown) return tellNoAnswer();
    showServerName();
    afterServers_();
}

void SelectGameServerView::showServerName() {
    const ServerData* server = getLastServer();
    server_->setItemString(server ? server->getName() : text("SelectGameServerView_ServerList"));
}

void SelectGameServerView::chooseServer() {
    showServerName();
    start();
}

// A second tap would only take him out of the queue.
void SelectGameServerView::startOnce() {
    if (!LoadingMgr::shared()->isWaiting()) start();
}

void SelectGameServerView::start() {
    if (getPlatFormStatus() == NotLoggedIn) PlatFormBase::callVoidMethod("sdkLogin", "()V", "");
    if (Setting::shared()->isNew()) {
        goesOn_ = connectError || announced_; // he has tapped to play, not to hear that the network is back
        return checkPlatForm();
    }
    if (!loggedIn_) {
        goesOn_ = announced_; // he has been in before, and only his key has grown old
        return login();
    }
    withServers({this, &SelectGameServerView::enterServer});
}

void SelectGameServerView::enterServer() {
    const ServerData* const server = getChosenServer();
    if (!server) return FlyWordView::showFlyWord("SelectGameServerView_ServerNotOpen");
    if (TarroShare::getServerId().empty()) TarroShare::saveServer(server->get_id());
    connect(*server);
}

void SelectGameServerView::connect(const ServerData& server) {
    TcpConnector::shared()->disConnection(); // one that still stands has not answered
    TcpConnector::shared()->setServerData(server);
    ServerConfigInfo::serverData = server;
    AutoUpdate::shared()->checkout();
}

void SelectGameServerView::receiveLogin(SFActionEvent* event) {
    using enum answers::LogIn;
    if (!isRunning()) return;
    const auto answer = event->getAnswer(messages.logIn);
    if (answer == Done) return SFGameSimulator::shared()->getRoleInfo();

    TcpConnector::shared()->disConnection();
    if (answer == ThrownOut) // anew he would only be sent away again
        return SFGameSimulator::shared()->sayFarewell("SFGameSimulator_DisconnectedReLanding");
    if (answer == Banned) {
        DialogueView::showDialog("SelectGameServerView_ProhibitLandingTip");
        return;
    }
    const std::string reason = json::text(event->getArgument(2));
    const char* const usual =
        answer == WrongAccount ? "SelectGameServerView_SAPwdError" : "SelectGameServerView_Error";
    FlyWordView::showFlyWord(reason.empty() ? text(usual) : reason);
    loggedIn_ = answer != WrongAccount; // the next tap fetches a new key
}

void SelectGameServerView::receiveRoleInfo(SFActionEvent* event) {
    if (!isRunning()) return;
    const Json::Value& role = event->getArgument(0);
    if (!role.isObject()) return FlyWordView::showFlyWord("SelectGameServerView_Error");
    TcpConnector::shared()->setTryingAgain(false); // he is in
    if (json::member(role, "pi").isNull()) {
        constexpr char kNameless[] = "dx0001"; // the server hears of him now, and of his name later
        SFGameSimulator::shared()->sendActionRequestWithoutWaiting(messages.checkName, kNameless);
        return scenes()->hideOut({this, &SelectGameServerView::showStory});
    }
    enterGame(role);
    if (gameWorld()->getModelPlayerInfo()->isFirst("PlayerFirstClick"))
        AdMgr::flurryLogEvent("FUNNEL_30_First_LoginClick");
}

// Who is new here sees how it all began, then says his name. The story opens the name screen at its end.
void SelectGameServerView::showStory() {
    AudioManager::shared()->playMusic(sound::kCity, true);
    if (!scenes()->open("BgStepLayer", "BgStepLayer")) scenes()->open("selectNameView", "SelectNameView");
}
