// A lord of level 40 with five famous heroes, some way along the campaign's road.
#pragma once

#include "practice/world.h"

// Turns a player's JSON document, which must already hold a first building and a first hero, into
// a grown lord's, in place.
inline void makeFamous(Json::Value& player) {
    practice::merge(player, json::parse(R"({"playerInfo": {"gs": 8000, "cid": 102, "sl": 200000,
        "sn": 60000, "jg": 3000, "gl": 500, "olv": 10}, "paidMaps": [0],
        "formation": {"fl": [[-1, 1, -1, 43, 37, 42, -1, 36, -1]]},
        "science": {"scl": [40, 10, 40, 0, 40, 0, 40, 40, 0, 40, 0, 40]}})"));
    player["castle"]["bl"][0]["lv"] = 40;
    player["campaign"] = json::parse(R"([{"mid": 0, "dai": [{"id": 1020, "sl": 3}]}])");
    Json::Value hero = player["general"]["agl"][0];
    hero["glv"] = hero["slv"] = 40;
    player["general"]["agl"].clear();
    // The same ids stand in the formation above, so change both together; the other fields come
    // from the copied first hero.
    for (const int id : {1, 43, 37, 42, 36}) {
        hero["rid"] = id;
        player["general"]["agl"].append(hero);
    }
}
