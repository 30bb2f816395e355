// The file that keeps the world. What somebody is told is on the disk before, so that it stays true when the
// server dies a moment later: what has changed is added beside the file until the whole is written anew.
//
//     players.json                the whole, as it was some seconds ago
//     players.json.changes        what has changed since, a line each time
//     players.json.last           the whole before,
//     players.json.last.changes   and what had changed until the present one: they lead to the latest when
//                                 that can't be read
//     players.json.lock           held by the server that writes them
#pragma once

#include <json/value.h>

#include <chrono>
#include <optional>
#include <set>
#include <string>

namespace practice {

// One server at a time writes a save.
class Hold {
public:
    explicit Hold(const std::string& save); // empty: there is nothing to hold
    ~Hold();
    Hold(const Hold&) = delete;

    bool isGranted() const { return isGranted_; } // else another server has it
    static bool isTaken(const std::string& save);

private:
    const int file_;
    bool isGranted_;
};

class Save {
public:
    explicit Save(const std::string& file) : file_(file) {} // empty: nothing is kept, and all is well
    ~Save() { endChanges(); }
    Save(const Save&) = delete;

    Json::Value read(); // null when there is nothing yet

    // False when it can't be written. Then nobody may hear of it yet.
    bool add(const Json::Value& document, const std::set<int>& players); // what has changed, also of these
    bool renew(const Json::Value& document);                             // the whole, if anything has

private:
    Json::Value readWhole(const std::string& file);
    bool write(const Json::Value& document, Json::Value changes);
    void endChanges();

    const std::string file_;
    Json::Value kept_; // the document as it was written
    int changes_ = -1; // the file that takes them, once the whole has been written
    bool hasChanges_ = false;
    bool isBlocked_ = false; // by something that can neither be read nor put aside
    std::optional<std::chrono::steady_clock::time_point> failed_; // when it was last tried in vain
};

} // namespace practice
