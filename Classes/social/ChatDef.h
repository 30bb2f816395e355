// What the server tells everybody, in words: it sends only a number for the kind of news, and names.
#pragma once

#include <json/value.h>

#include <string>

class ChatDef {
public:
    // The message is [10000 + channel, kind, ...]. Unknown news have no words.
    static std::string getBroadCastContent(int kind, const Json::Value& msg);
    static std::string getReport(int kind, const Json::Value& msg); // of the battle that it tells of, if any
};
