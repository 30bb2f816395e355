// Battles for tests: reports as the server writes them, and a game that shows them.
//
//     Battlefield field;
//     field.open(report({.attackers = {1, 10}, .defenders = {24}}));
//     field.stage.tap("Skip");
#pragma once

#include "Classes/battle/FightView.h"
#include "Classes/battle/MultiFightView.h"
#include "tests/host.h"
#include "tests/webserver.h"

#include <json/value.h>

namespace practice {
struct Team;
}

struct Armies { // heroes by id, from the first place on
    std::vector<int> attackers = {1, 10, 13, 36, 23, 27, 20, 33, 39};
    std::vector<int> defenders = {24, 11, 2, 30, 8, 15, 5, 17, 22};
    int level = 20;
};
Json::Value reportOf(const Armies& armies = {});

class Battlefield : public Host {
public:
    explicit Battlefield(engine::Size shape = kShapes[0]);

    void open(const Json::Value& report); // the curtain closes
    void enter(const Json::Value& report,
               bool isStill = false); // until the first blow; a still one never has it
    FightView* battle() const;        // nothing while there is none
    IFightView* view() const { return battle()->getField(); }
};

// Eleven lords against ten, decided by the practice server; the reports lie on a web server of the test's
// own.
class TeamBattlefield : public Host {
public:
    explicit TeamBattlefield(engine::Size shape = kShapes[0]);

    void fight(const practice::Team& attackers, const practice::Team& defenders, int type); // another one
    MultiFightView* show();       // until it is there, or has been refused
    MultiFightView* view() const; // nothing while there is none
    bool sees(const char* key);

    WebServer web;
    std::string id;
    Json::Value report;
};
