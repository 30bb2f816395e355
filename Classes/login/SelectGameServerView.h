// The first screen: fetches the settings document, logs the account in, shows the server and, on a tap,
// connects and takes the player to his castle, or to the choice of a name or kingdom.
#pragma once

#include "Classes/login/AccountViewMgr.h"
#include "Classes/runtime/GameFramework.h"
#include "Classes/runtime/ViewNotify.h"

class DialogueView;
class SFActionEvent;
class ServerData;

class SelectGameServerView : public CCWinForm {
public:
    static SelectGameServerView* create() { return engine::make<SelectGameServerView>(); }
    bool init() override;

private:
    void tellOfLoss(GameFramework::Loss loss);
    void showLoss(bool comesBack);
    void addLinks();
    void openPrivacy();
    void openMoreGames();

    // The settings document.
    void checkPlatForm();
    void receiveSetting();
    void begin();
    void showControls();
    void tellNoAnswer();
    void comeBack();
    void stopTrying();
    void showNoNetwork();
    void addInCorner(engine::Node* button);
    void leave();
    void showPrompt();

    // The account.
    void login();
    void loginForPlatform(SFActionEvent* event); // the sales channel has its own accounts
    void quovaLoginRespond();
    void receiveAccount(const Json::Value& reply, bool isByHand);
    void askHowToGoOn(const char* why);
    void registerGuest();
    void accoutMgr() { openAccountView(loggedIn_ ? 0 : 1); }
    void changeAccount() { openAccountView(1); }
    void openAccountView(int mode);
    void setCurrentCountName(const std::string& name);

    // The game server.
    void showServerList();
    void openServerList();
    void withServers(const engine::Callback& goOn);
    void receiveServers();
    void showServerName();
    void chooseServer(); // from the list
    void startOnce();
    void start();
    void enterServer();
    void connect(const ServerData& server);
    void receiveLogin(SFActionEvent* event);
    void receiveRoleInfo(SFActionEvent* event);
    void showStory();

    engine::Ref<engine::Node> frame_; // what can be seen of the screen: the controls keep to its edges
    engine::Ref<SFMenuItemImage> server_;
    engine::Ref<engine::Label> account_;
    engine::Ref<engine::Node> prompt_, exit_;
    engine::Callback afterServers_;
    engine::Weak<AccountViewMgr> accountView_;
    engine::Weak<DialogueView> question_;
    engine::Weak<engine::Node> loss_; // the words about it
    bool loggedIn_ = false, announced_ = false;
    bool goesOn_ = false;           // to his server, once he is logged in
    bool opensAccountView_ = false; // the player wants another account
    ViewNotify notify_;
};
