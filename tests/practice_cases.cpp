/*
 * Plays tables of requests against a practice server and compares the JSON that comes back with
 * what each case expects. For each case, play merges changes into the player's state, asks for the
 * hour so that the client hears of them, then sends the request and checks the answer and, if the
 * case names one, a pushed message. The cases of a table share one server, so each starts from
 * what the last one left. Saved files go to a folder named after the process, so test processes
 * running side by side do not share one.
 */
#include "tests/practice_cases.h"

#include "practice/messages.h"
#include "rules/EquipmentRules.h"
#include "rules/Messages.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <unistd.h>

namespace fs = std::filesystem;
using namespace practice;

Options still() {
    return {.clock = [] { return int64_t(1'800'000'000); }, .seed = 3};
}

void sellToAll(Server& server) {
    server.setup([](Json::Value& setup) { setup["store"]["goldAtLevel100"] = 0; });
}

// At least one player must have joined, since begin() of an empty object refers to nothing.
Json::Value& only(Json::Value& document) {
    return *document["players"].begin();
}

std::string fullStore() {
    Json::Value player;
    player["equip"]["stc"] = 0;
    for (int id = 1; id <= equipment::kMostWaiting; ++id)
        player["equip"]["el"].append(
            json::parse("{\"id\": " + std::to_string(id) + R"(, "rid": 1, "lv": 1, "rf": [], "ddl": 4e9})"));
    return writeJson(player);
}

bool holds(const Json::Value& told, const Json::Value& expected) {
    if (!expected.isObject() && !expected.isArray()) return told == expected;
    if (told.type() != expected.type() || (told.isArray() && told.size() != expected.size())) return false;
    for (auto entry = expected.begin(); entry != expected.end(); ++entry) {
        const bool isMember = told.isObject();
        // [{"sl": 0}] holds for [{"sl": 0, "gl": 5}], but not for a list of two, as lists must be
        // equally long. A missing member reads as null.
        if (!holds(isMember ? told[entry.name()] : told[entry.index()], *entry)) return false;
    }
    return true;
}

PracticeFile::PracticeFile()
    : path(fs::temp_directory_path() / ("practice_" + std::to_string(getpid())) / "players.json") {
    fs::remove_all(fs::path(path).parent_path()); // of one who was killed and had the same number
}

PracticeFile::~PracticeFile() {
    fs::remove_all(fs::path(path).parent_path());
}

std::string PracticeFile::leave() const {
    const fs::path folder = fs::path(path).parent_path(), copy = folder / "left";
    fs::remove_all(copy);
    fs::create_directory(copy);
    for (const auto& entry : fs::directory_iterator(folder)) {
        // The copy lies in the folder it is taken from and is passed over here, being a folder
        // itself. The destructor removes it with the rest.
        if (entry.is_regular_file()) fs::copy(entry.path(), copy / entry.path().filename());
    }
    return copy / "players.json";
}

void PracticeLord::edit(const std::function<void(Json::Value&)>& change) {
    server.edit([&](Json::Value& document) { change(only(document)); });
    client.ask(messages.hour); // what it has changed is told with this one
}

Json::Value PracticeLord::state() const {
    // Must be a local value, because only returns a reference into it.
    Json::Value document = server.document();
    return only(document);
}

int PracticeLord::countMails(const std::string& words) const {
    const Json::Value player = state(), &mails = player["mails"]["in"];
    return int(std::ranges::count_if(mails, [&](const Json::Value& mail) {
        return mail["ct"].asString().find(words) != std::string::npos;
    }));
}

void PracticeLord::play(const std::vector<PracticeCase>& cases) {
    for (const PracticeCase& c : cases) {
        SCOPED_TRACE(nameOf(c.request) + c.arguments + " " + c.with);
        edit([&](Json::Value& player) {
            if (!c.with.empty()) merge(player, json::parse(c.with));
        });
        const Json::Value answer = client.ask(c.request, c.arguments);
        EXPECT_TRUE(holds(answer, json::parse(c.answer))) << writeJson(answer);
        if (c.pushed != ReplyId()) {
            EXPECT_TRUE(holds(client.pushed[c.pushed], json::parse(c.change)))
                << writeJson(client.pushed[c.pushed]);
        }
    }
}
