// A player before the host of the first map, who is beaten by teams alone.
#pragma once

#include <json/json.h>

constexpr int kFirstHost = 1021;

inline void bringToHost(Json::Value& player) { // its prophet, the last before him, is beaten
    player["playerInfo"]["gs"] = 1000;
    player["playerInfo"]["sn"] = 5000;
    Json::Value& map = player["campaign"][0];
    map["mid"] = 0;
    map["dai"][0]["id"] = kFirstHost - 1;
    map["dai"][0]["sl"] = 3;
    player["paidMaps"][0] = 0; // long ago
}
