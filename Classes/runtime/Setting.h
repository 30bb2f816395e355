// The settings document that the game fetches at its start: the game servers, and where the web services are.
// Those that end in "Url" are bases, to which each service's own path is added without a slash between them.
#pragma once

#include "Classes/models/ModelList.h"
#include "Classes/runtime/ServerConfigInfo.h"
#include "Classes/runtime/Singleton.h"
#include "engine/base/callback.h"

#include <deque>

class ServerZone : public Row<ServerZone> {
public:
    FIELD(std::string, Zone, "zone");
    LIST(ServerData, List, "list");
};

class Setting : public engine::Object, public Model<Setting>, public Singleton<Setting> {
public:
    FIELD(std::string, PayUrl, "payUrl");
    FIELD(std::string, CustomUrl, "customUrl");     // names and sharing
    FIELD(std::string, QuestionUrl, "questionUrl"); // customers' questions
    FIELD(std::string, NoticeUrl, "noticeUrl");
    LIST(ServerZone, ServerList, "serverList");
    FIELD(std::string, UpgradeUrl, "upgradeUrl"); // newer versions of the game
    FIELD(Json::Value, Notice, "notice");         // shown on the start screen

    // Accounts.
    FIELD(std::string, AccountLogin, "accountLogin");
    FIELD(std::string, AccountRegister, "accountRegister");
    FIELD(std::string, GuestRegister, "guestRegister");
    FIELD(std::string, GuestBind, "guestBind");
    FIELD(std::string, ResetPassword, "resetPassword");
    FIELD(std::string, SetSafeQuestion, "setSafeQuestion");
    FIELD(std::string, GetSafeQuestion, "getSafeQuestion");

    // Sharing and shopping.
    FIELD(std::string, ShareGet, "shareGet");
    FIELD(std::string, ShareList, "shareList");
    FIELD(std::string, FacebookShare, "facebookShare2");
    FIELD(std::string, ShareTwitter, "shareTwitter");
    FIELD(std::string, PayApple, "payApple");
    FIELD(std::string, help, "help"); // help pages and activities
    FIELD(std::string, Tapjoy, "tapjoy");
    FIELD(std::string, AppWall, "app_wall");

    // Reads the document anew, from the second address where the first has none. The function is called in
    // any case; without a document nothing has changed.
    void fetch(const engine::Callback& ended);
    bool isFetched() const { return isFetched_; } // the last time
    void load(const Json::Value& document) override;

    const ServerData* getServerDataByServerId(int id) const;
    const ServerData* getFirstServer() const;
    std::string getData() const; // who asks: every form for an account service begins with it

private:
    void receive();
    void receiveBackup();
    void end(bool isFetched);

    std::deque<engine::Callback> waiting_; // answers come in the order of their questions
    bool isFetched_ = false;
};

// Addresses that are made of a base and something else.
class ServerInfoItem {
public:
    static std::string getChannelUrl() { return Setting::shared()->getPayUrl() + "pay"; }
    static std::string getPayResult() { return Setting::shared()->getPayUrl() + "pay/result/"; }
    static std::string getShareGold() { return Setting::shared()->getPayUrl() + "getgold"; }
    static std::string getPayChannelURL();
    static std::string getQuestList() { return Setting::shared()->getQuestionUrl() + "question/list/"; }
    static std::string getQuestPost() { return Setting::shared()->getQuestionUrl() + "question/post/"; }
    static std::string getNoticeScroll(); // of the chosen server
    static std::string getNoticeGame();
};
