// The great evenings on a practice server: the war of the kingdoms and the battle of the mines, and lords who
// live through them.
//
//     EventDay day(20);
//     Warrior zhang(day.server, "Zhang", Wei);
//     day.at(21, 14, 59);
//     day.restart();                   // the server goes on from its save
//     zhang.comeBack();
#pragma once

#include "practice/messages.h"
#include "rules/Messages.h"
#include "rules/WarRules.h"
#include "tests/practice_cases.h"

#include <memory>

enum Kingdom { Wei, Shu, Wu };

inline constexpr int kDayOfMines = events::kMines.days; // the first one, in autumn

inline void crownWu(practice::Server& server) { // so that Wei meets Shu first
    server.edit([](Json::Value& document) {
        document["realm"]["war"]["kings"][0] =
            json::parse(R"({"id": 1, "na": "Sun", "hi": 5, "ki": 2, "ti": "Huangwu", "sy": 1})");
    });
}

// A server on the day of an event.
struct EventDay {
    const PracticeFile file;
    practice::Server server{options()};
    int day;

    explicit EventDay(int hour = 8, int day = calendar::Summer) : day(day) {
        at(0, 1);
        crownWu(server);
        at(hour);
    }
    void at(int hour, int minute = 0, int second = 0) {
        server.jump(double(opened_ + day * practice::kDay + hour * practice::kHour + minute * 60 + second -
                           server.now()));
    }
    void restart() {
        const int64_t now = server.now();
        std::destroy_at(&server);
        std::construct_at(&server, options());
        server.jump(double(now - server.now()));
    }

private:
    const int64_t opened_ = server.document()["opened"].asInt64();

    practice::Options options() const {
        practice::Options options = still();
        options.save = file.path;
        return options;
    }
};

// Somebody of one of the kingdoms, at the level that the events ask for.
class Warrior : public PracticeClient {
public:
    Warrior(practice::Server& server, const std::string& name, Kingdom kingdom)
        : PracticeClient(server), name(name), kingdom(kingdom), server_(server), account_(play(name)) {
        const Json::Value players = server_.document()["players"];
        for (const std::string& id : players.getMemberNames()) {
            if (players[id]["playerInfo"]["nn"] == name) id_ = id;
        }
        edit([&](Json::Value& player) {
            practice::merge(player, json::parse(kReady));
            player["playerInfo"]["kid"] = kingdom;
            player["castle"]["bl"][0]["lv"] = events::kWar.level;
        });
    }
    int id() const { return std::stoi(id_); }
    void edit(const std::function<void(Json::Value&)>& change) {
        server_.edit([&](Json::Value& document) { change(document["players"][id_]); });
        ask(messages.hour);
    }
    void makeReady() { // for another deed in the mines
        edit([](Json::Value& player) {
            player["mines"]["tokens"] = json::parse("[1, 1, 1, 1]");
            player["mines"]["mvc"] = 0;
        });
    }
    Json::Value told(RequestId request, const std::string& arguments = "[]") {
        return ask(request, arguments)[1];
    }
    Json::Value state() const { return server_.document()["players"][id_]; }
    int has(const char* good) const { return state()["playerInfo"][good].asInt(); }
    Json::Value mails() const { return state()["mails"]["in"]; }
    void comeBack() { // also to a server that has begun anew
        const std::string guest =
            "username=" + account_["username"].asString() + "&password=" + account_["password"].asString();
        enter(account("accountLogin", guest));
        ask(messages.findRole, "[\"\"]");
    }

    const std::string name;
    const Kingdom kingdom;

private:
    practice::Server& server_;
    const Json::Value account_;
    std::string id_;
};

// What a battle brings somebody, as the result window works it out from the report.
int victorIn(const Json::Value& report); // the side
kingdomwar::Reward rewardIn(const Json::Value& report, const std::string& name);
