// The legions, as their members see them.
#include "practice/messages.h"

namespace practice {

// Which legion he is in stands in his record, and his office in the legion's part; all else follows.
void showLegion(Player& p) {
    constexpr int kLeader = 0, kPrivate = 6;
    Json::Value& shown = p.state["legion"];
    const Legion* const legion = p.world.realm.findLegion(p["legionId"]);
    p.info["ln"] = legion ? legion->name : "";
    if (!legion) {
        shown["ji"] = shown["si"] = Json::nullValue;
        return;
    }
    Json::Value& member = shown["si"];
    if (!member.isMember("lo")) member["lo"] = kPrivate;
    member["pi"] = p["pi"];
    member["na"] = p.info["nn"];
    member["lw"] = p.info["lw"];
    member["lv"] = p.level();
    member["co"] = member.get("co", 0);
    member["rk"] = 0;
    member["ol"] = true;

    int members = int(legion->members.size());
    for (const Json::Value& player : p.world.document["players"])
        members += player["playerInfo"]["legionId"] == legion->id;
    const Lord* const leader = legion->members.empty() ? nullptr : p.world.realm.find(legion->members[0]);
    const std::string name = member["lo"] == kLeader || !leader ? p.info["nn"].asString() : leader->name;
    Json::Value& own = shown["ji"];
    own["id"] = legion->id;
    own["na"] = legion->name;
    own["lv"] = own["ll"] = legion->level;
    own["mn"] = members;
    own["ki"] = legion->kingdom;
    own["ln"] = own["fn"] = name;
    own["dc"] = "";
    own["ft"] = p.world.document["opened"];
}

} // namespace practice
