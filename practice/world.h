// What the whole practice server knows: accounts and players, the operator's setup, the time, luck, and the
// game's tables.
#pragma once

#include "engine/base/json.h"
#include "practice/chronicle.h"
#include "practice/clock.h"
#include "practice/mines.h"
#include "practice/realm.h"
#include "practice/save.h"
#include "practice/talk.h"
#include "rules/Calendar.h"
#include "rules/MessageNumber.h"
#include "rules/battle/FightTables.h"
#include "rules/battle/Reports.h"

#include <condition_variable>
#include <deque>
#include <filesystem>
#include <functional>
#include <map>
#include <mutex>
#include <random>
#include <set>
#include <utility>
#include <vector>

namespace practice {

Json::Value readJson(const std::filesystem::path& file);         // null when there is none
std::string writeJson(const Json::Value& value, int levels = 0); // on one line, but for so many levels
void merge(Json::Value& into, const Json::Value& from); // objects member by member, all else replaced
std::set<int> numbersIn(const Json::Value& kept);       // its names, but for those that are no numbers
std::string tidy(std::string_view text);                // in one line, with single blanks
void log(const char* format, ...) __attribute__((format(printf, 1, 2)));
// Whether it went well. A player or a table that somebody has changed by hand may hold what no rule expects.
bool attempt(const std::string& what, const std::function<void()>& act);

class World {
public:
    explicit World(const Options& options);

    // Everything below is used under this lock.
    mutable std::mutex mutex;
    std::condition_variable faultsChanged;

    const Options options;
    Json::Value document; // all that is saved: {"accounts": {name: ...}, "players": {id: ...}, "realm", ...}
    Json::Value setup;    // setup.json
    std::map<std::string, Fault> faults;
    std::map<std::string, Json::Value> answers;
    bool ended = false;

    struct Push {
        int player;
        ReplyId message;
        Json::Value msg;
    };
    std::vector<Push> pushes; // on their way

    struct RaidTeam {
        int id, corps;
        std::vector<int> members = {};           // lords and players, the founder first
        std::vector<int> unwanted = {};          // whom he has sent away
        int level = 0, kingdom = -1, legion = 0; // whom he takes; -1 and 0: of any
        int64_t nextLord = 0, march = 0;    // when another lord comes; when lords march by themselves, else 0
        int64_t arranged = 0, patience = 0; // until then they wait for a player's order; and no longer
    };
    std::vector<RaidTeam> raids; // that gather now

    std::map<int, int64_t> occupied; // players, when a battle or a lesson last came to them
    std::map<int, bool> atWar; // players who look at the war of the kingdoms, and whether they fight in it
    std::set<int> present;     // players who are in the game now
    std::set<int> touched;     // players who may have changed since those who play were told
    std::set<int> unsaved;     // and since they were saved
    std::map<size_t, int> foretold; // battles, see foes.h

    // What has changed. False when it can't be written, and then nobody may be told of it.
    bool save() { return save_.add(document, std::exchange(unsaved, {})); }
    void saveAll() { save_.renew(document); }

    Clock clock;
    int64_t now() const { return clock.now(); }

    // The game's calendar: the hour of a time, and the time of a minute of one of its days.
    calendar::Hour hourAt(int64_t time) const;
    calendar::Hour hour() const { return hourAt(now()); }
    int64_t timeOf(int64_t day, int minute) const;
    int64_t firstDay() const; // on which the server opened
    int64_t age() const { return (now() - document["opened"].asInt64()) / calendar::kDay; } // in days

    // The game's own tables, by the names of their files: table("build_0"). Null when there is none.
    const Json::Value& table(const std::string& name);
    int64_t levyAt(int level); // one levy's silver at such a castle: what all prices are made for

    int random(int low, int high) { return std::uniform_int_distribution(low, high)(luck_); }
    bool chance(int percent) { return random(1, 100) <= percent; }

    Realm realm{*this};
    Chronicle chronicle{*this};
    Talk talk{*this};
    Mines mines{*this};

    FightTables fightTables{[this](const std::string& name) { return table(name); }};

    // Battle reports, as the web services hand them out: the latest ones. A kind: reports::kLords...
    std::string publish(const std::string& kind, const Json::Value& report);
    void publishAs(const std::string& id, const Json::Value& report);
    std::string findReport(const std::string& id) const; // empty when there is none
    void keepReport(const std::string& id); // also when the server ends, with all battles that it names

    Fault faultOf(const std::string& service) const;

    Json::Value& player(int id); // to be changed: it will be told and saved; throws when there is none
    Json::Value& addPlayer(int id, const Json::Value& state);
    Json::Value* findPlayer(int server, const std::string& openId);
    Json::Value* findPlayerByName(const std::string& name);

private:
    std::filesystem::path keptReport(const std::string& id) const;
    void forgetReports();

    Save save_{options.save};
    std::filesystem::path project_;
    std::map<std::string, std::filesystem::path> files_;
    std::map<std::string, Json::Value> tables_;
    std::deque<std::pair<std::string, std::string>> reports_;
    std::mt19937 luck_;
};

} // namespace practice
