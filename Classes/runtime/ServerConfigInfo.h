// Which server the player chose and what the account service said at the last login. Both outlive the
// clear-up.
#pragma once

#include "Classes/models/ModelDataBase.h"

// One game server, an entry of the settings document's list.
class ServerData : public Row<ServerData> {
public:
    ID(_id, "id"); // get_id()
    FIELD(std::string, Name, "name");
    FIELD(std::string, Address, "address");
    FIELD(int, Port, "port");
    FIELD(int, State, "state");
    FIELD(Json::Value, LimitVer, "limitVer"); // the client versions that see it; none: all
    FIELD(int, RqVer, "rqVer");               // the lowest client version that may connect
    FIELD(std::string, BrUrlStr, "brUrl");
    FIELD(std::string, TimeZone, "timeZone");

    enum { Closed = 0, Busy = 3 }; // the states in which it takes nobody
    bool isOpen() const { return getState() != Closed && getState() != Busy; }
    static std::string stateStr(int state); // as players read it
    bool isLimitVer() const;                // this client may see it
};

// The account service's reply. Holds the login key and the password: never logged.
class LoginInfo : public Row<LoginInfo> {
public:
    FIELD(int, Result, "result");
    FIELD(std::string, OpenId, "openid");
    FIELD(std::string, UserName, "username");
    FIELD(std::string, Password, "password");
    FIELD(std::string, Guest, "guest"); // the kind of account, see rules/AccountRules.h
    FIELD(std::string, Timestamp, "timestamp");
    FIELD(std::string, Key, "key");
    FIELD(Json::Value, Exist, "exist");
};

// A package of gold that the shop sells for money.
class PayChannel : public Row<PayChannel> {
public:
    FIELD(int, Id, "id");
    FIELD(std::string, Image, "image");
    FIELD(int, Type, "type");
    FIELD(int, Exchange, "exchange");             // the gold in it
    FIELD(int, ExchangeSpecil, "exchangeSpecil"); // ... in a player's first three days
    FIELD(std::string, Name, "name");
    FIELD(std::string, About, "about");   // what it is, "_" and the price
    FIELD(std::string, Linkid, "linkid"); // the product in the store
    FIELD(std::string, Code, "code");
    FIELD(std::string, tips, "tips");
};

// What a sales channel with accounts of its own has said. It says so once.
struct ChannelLogin {
    std::string account;
    int type = -1; // none yet
};

class ServerConfigInfo {
public:
    inline static ServerData serverData;
    inline static LoginInfo loginInfo;
    inline static ChannelLogin channelLogin;
    inline static std::vector<PayChannel> channelData; // fetched by the castle
};

// The start screen could not get the settings document.
inline bool connectError = false;
