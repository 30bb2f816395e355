// The legions of the realm: who serves in them, what they have learned, and the rules by which that changes.
// Twelve belong to lords. Who serves there and how far they have come follows from the day, as with the lords
// themselves. Players join those or found others, and lords apply there, give, and leave again: only what
// players have a part in is saved.
//
//     Legions legions(world);
//     return legions.apply(player, legion, "I bring my own spear");
//     for (const Member& member : legions.membersOf(legion)) ...
#pragma once

#include "rules/Answers.h"
#include "rules/LegionRules.h"

#include <json/value.h>

#include <string>
#include <vector>

namespace practice {

class Player;
class Realm;
class World;
struct Army;
struct Event;
struct Lord;

struct Legion {
    int id;
    std::string name;
    int kingdom, level;
    int emblem;
    std::string declaration, founder;
    int64_t founded;
    std::vector<int> members = {}; // lords, the strongest first; players' own records say where they serve
    int64_t force = 0; // all who can stand before a city, players too: the squares of their levels
};

struct Member {
    int id, office; // see rules/LegionRules.h
    int64_t joined;
    int given, place; // points for silver, and his place among the others by them; 0 for none
};

struct Applicant {
    int id;
    int64_t time;
    std::string words;
};

struct Technology {
    int level;      // 0: the legion is too young for it
    int64_t silver; // that has been given toward the next one
};

class Legions {
public:
    explicit Legions(World& world) : world_(world) {}

    std::vector<Member> membersOf(int legion); // lords and players, who has given most first
    std::string wordsOf(int member);           // to the others
    int countMembers(int legion);
    int leaderOf(int legion); // 0 where nobody is left
    std::vector<Technology> technologiesOf(int legion);
    std::vector<Applicant> applicantsOf(int legion); // the first one first
    bool isNameFree(const std::string& name);

    int legionOf(int who);            // a lord or a player; 0 for none
    int artOf(int who, legion::Art);  // the level of his legion's technology
    void arm(Army& army, int legion); // with what it has learned for a battle of its own

    // What players do, and what they are answered.
    answers::FoundLegion found(Player&, const std::string& name, const std::string& declaration);
    answers::ApplyToLegion apply(Player&, int legion, const std::string& words);
    answers::ManageLegion withdraw(Player&);
    answers::LeaveLegion leave(Player&); // the last one ends it
    answers::Donate donate(Player&, int technology, int silver);
    answers::RiseInLegion promote(Player&);
    answers::Pay raiseEmblem(Player&);
    answers::AcceptApplicant accept(Player&, int applicant);
    answers::ManageLegion refuse(Player&, int applicant);
    answers::ManageLegion expel(Player&, int member);
    answers::ManageLegion handOver(Player&, int member);
    answers::DeclareLegion declare(Player&, const std::string& declaration);
    answers::RenameLegion rename(Player&, const std::string& name);
    answers::Plain leaveWord(Player&, const std::string& words);
    answers::Plain writeToAll(Player&, const std::string& words);

    // What lords have done since somebody looked last, hour by hour: applications, answers, gifts, farewells.
    void pass();

private:
    const Json::Value& saved(int legion) const; // null while no player has a part in it
    Json::Value& changed(int legion);
    void tellMembers(int legion); // it is no longer as they know it
    bool mayDecide(const Player&) const;
    void welcome(int applicant, int legion, int64_t time);
    void releaseApplicants(int legion, int64_t time, const std::string& name = "");
    bool hasRoom(int legion);
    int ledBy(int who); // the legion that he leads, or 0
    void join(int who, int legion, int64_t time);
    void leave(int who, int64_t time);
    void release(int who, int64_t time);
    void tell(const Event& change, int led);
    void dissolve(int legion, int64_t time);
    void collect(Realm& then, int legion, int64_t time);
    void passDay(Realm& then, int legion, int64_t time);
    void receive(Realm& then, int legion, int64_t time);
    void answer(int64_t time);

    World& world_;
};

} // namespace practice
