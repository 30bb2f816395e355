// Heroes on the practice server: what each step costs, what clients hear of it, and what it is worth in
// battle.
#include "practice/messages.h"
#include "tests/practice_client.h"

#include <gtest/gtest.h>

using namespace practice;

namespace {

// Time stands still but for jumps, and luck is the same each time.
Options still() {
    return {.clock = [] { return int64_t(1'800'000'000); }, .seed = 3};
}

Json::Value& only(Json::Value& document) {
    return *document["players"].begin();
}

struct Case {
    const char* with; // the player before it, merged in
    int request;
    const char *arguments, *answer;
    const char *pushed = "", *change = ""; // one message that came before the answer
};

void play(const std::vector<Case>& cases) {
    Server server(still());
    PracticeClient client(server);
    client.play("Zhang");
    for (const Case& c : cases) {
        SCOPED_TRACE(std::to_string(c.request) + c.arguments + " " + c.with);
        if (*c.with) server.edit([&](Json::Value& document) { merge(only(document), parseJson(c.with)); });
        client.ask(1800); // what the edit has changed is told with this one
        EXPECT_EQ(writeJson(client.ask(c.request, c.arguments, replyTo(c.request))), c.answer);
        if (*c.pushed) {
            EXPECT_EQ(writeJson(client.pushed[c.pushed]), c.change);
        }
    }
}

} // namespace

TEST(PracticeHeroes, ComeGoAndTakeTheirPlaces) {
    play({
        {R"({"playerInfo": {"sl": 1000}})", 807, "[14]", "[1]"},
        {"", 807, "[1]", "[-1]"},  // he serves already
        {"", 807, "[60]", "[-1]"}, // nobody offers him
        {R"({"playerInfo": {"sl": 2000}})", 807, "[14]", "[0]", "10400", R"([{"sl":610}])"},
        {"", 810, "[0, [-1, 1, -1, 14, -1, -1, -1, -1, -1]]", "[0]", "10816",
         "[0,[-1,1,-1,14,-1,-1,-1,-1,-1]]"},
        {"", 810, "[0, [-1, 1, -1, 1, -1, -1, -1, -1, -1]]", "[-1]"},   // twice
        {"", 810, "[0, [14, 1, -1, -1, -1, -1, -1, -1, -1]]", "[-1]"},  // never open
        {"", 810, "[0, [-1, 1, -1, -1, 14, -1, -1, -1, -1]]", "[-1]"},  // not yet open
        {"", 810, "[0, [-1, 60, -1, -1, -1, -1, -1, -1, -1]]", "[-1]"}, // not his
        {"", 810, "[8, [-1, 1, -1, -1, -1, -1, -1, -1, -1]]", "[-1]"},
        {"", 810, "[0, [-1, 1]]", "[-1]"},
        {"", 811, "[1]", "[1,1]"},
        {"", 811, "[-9]", "[-1,-9]"},
        {R"({"castle": {"bl": [{"rid": 0, "lv": 10}]}})", 811, "[1]", "[1,1]"},
        {"", 808, "[14]", "[0]", "10816", "[0,[-1,1,-1,-1,-1,-1,-1,-1,-1]]"},
        {"", 808, "[1]", "[3]"}, // somebody must stay
        {R"({"general": {"gm": 1}, "playerInfo": {"sl": 5000}})", 807, "[14]", "[2]"},
        {R"({"general": {"gm": 2}, "playerInfo": {"sl": 1390}})", 807, "[14]", "[0]"},
        {R"({"playerInfo": {"gl": 50}})", 205, "[77]", "[-1]"},
        {"", 205, "[14]", "[0]", "10400", R"([{"gl":0,"hi":14}])"},
    });
}

TEST(PracticeHeroes, LearnForMeritTimeAndGold) {
    play({
        // Sciences: kind, base price and level decide, and the academy.
        {R"({"playerInfo": {"jg": 60}})", 815, "[0]", "[2]"}, // there is no academy yet
        {R"({"castle": {"bl": [{"rid": 0, "lv": 10}, {"rid": 8, "lv": 2}]}})", 815, "[0]", "[0]", "10400",
         R"([{"jg":50}])"},
        {"", 815, "[1]", "[0]", "10400", R"([{"jg":10}])"},
        {"", 815, "[0]", "[1]"},
        {"", 815, "[2]", "[0]", "10807",
         R"([1,{"aa":[0,0,0,-1,-1,-1],"ee":[-1,-1,-1,-1,-1,-1],"exp":0,"glv":1,"ihi":0,"ihia":0,"rid":1,)"
         R"("rnl":0,"scn":320,"slv":1,"strength":340}])"},
        {"", 815, "[31]", "[-1]"},
        {"", 815, "[-1]", "[-1]"},
        // Training: 8 hours at castle level 10 cost 20 merit.
        {"", 819, "[1, false]", "[4]"},
        {R"({"playerInfo": {"jg": 19, "gl": 99}})", 816, "[1, 1]", "[2]"},
        {"", 816, "[1, 3]", "[-1]"}, // not before VIP 3
        {R"({"playerInfo": {"jg": 20}})", 816, "[1, 1]", "[0]", "10400", R"([{"jg":0}])"},
        {"", 816, "[1, 0]", "[-1]"},
        {"", 816, "[14, 0]", "[-1]"},
        {"", 817, "[1, 2]", "[-1]"}, // not before VIP 2
        {"", 817, "[1, 1]", "[0]", "10400", R"([{"gl":94}])"},
        {"", 817, "[1, 0]", "[-1]"}, // never a worse one
        {"", 819, "[1, false]", "[1]"},
        {"", 819, "[1, true]", "[-1]"}, // not before VIP 5
        {R"({"playerInfo": {"jg": 25}})", 819, "[1, false]", "[0]", "10400", R"([{"jg":0}])"},
        {"", 818, "[1]", "[0]", "10823", "[1]"},
        {"", 818, "[1]", "[-1]"},
        {"", 823, "[1]", "[1,null]"},
        {R"({"playerInfo": {"gl": 100}})", 820, "[]", "[0]", "10803",
         R"([{"cd":0,"cl":false,"pn":3,"tf":0}])"},
        {"", 820, "[]", "[-1]"}, // no more before VIP 1
        // Education: the old values hold until he decides.
        {R"({"playerInfo": {"jg": 39, "gl": 20}})", 812, "[1, 0]", "[2]"},
        {"", 812, "[1, 3]", "[0]", "10400", R"([{"gl":0}])"},
        {"", 812, "[1, 1]", "[1]"},
        {"", 812, "[1, 4]", "[-1]"},
    });
}
