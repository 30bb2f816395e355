#include "practice/save.h"

#include "practice/world.h"

#include <fcntl.h>
#include <unistd.h>

#include <fstream>

namespace fs = std::filesystem;

namespace practice {

namespace {

constexpr int kAbove = 2; // levels above what is compared and written in one piece: a part of a player

// Brings what is kept up to date, but for one member, and returns what was different: null for what is gone.
Json::Value update(Json::Value& kept, const Json::Value& now, int levels, const char* but = "") {
    Json::Value changes;
    for (const std::string& name : kept.getMemberNames()) {
        if (now.isMember(name)) continue;
        kept.removeMember(name);
        changes[name] = {};
    }
    for (auto member = now.begin(); member != now.end(); ++member) {
        if (member.name() == but) continue;
        Json::Value& before = kept[member.name()];
        if (levels && before.isObject() && member->isObject()) {
            Json::Value inside = update(before, *member, levels - 1);
            if (!inside.isNull()) changes[member.name()] = std::move(inside);
        } else if (before != *member) {
            changes[member.name()] = before = *member;
        }
    }
    return changes;
}

void apply(const Json::Value& changes, Json::Value& document, int levels = kAbove) {
    for (auto member = changes.begin(); member != changes.end(); ++member) {
        Json::Value& before = document[member.name()];
        if (levels && before.isObject() && member->isObject())
            apply(*member, before, levels - 1);
        else if (member->isNull())
            document.removeMember(member.name());
        else
            before = *member;
    }
}

int openNew(const std::string& file) {
    return open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
}

bool writeAll(int file, std::string_view text) {
    while (!text.empty()) {
        const ssize_t written = write(file, text.data(), text.size());
        if (written < 0 && errno != EINTR) return false;
        text.remove_prefix(size_t(std::max<ssize_t>(0, written)));
    }
    return true;
}

bool writeThrough(int file, std::string_view text) {
    return writeAll(file, text) && fdatasync(file) == 0;
}

} // namespace

Json::Value Save::read() {
    std::error_code error;
    if (!fs::exists(file_, error)) return {};
    Json::Value document = readJson(file_);
    if (!document.isObject()) { // somebody may still save what is in it
        note("%s cannot be read and is put aside", file_.c_str());
        fs::remove(file_ + ".broken", error);
        fs::create_hard_link(file_, file_ + ".broken", error);
        for (const char* const part : {"", ".changes"})
            fs::rename(file_ + ".last" + part, file_ + part, error);
        document = readJson(file_);
        if (!document.isObject()) return {};
    }

    std::ifstream changes(file_ + ".changes");
    std::string line;
    const bool areOfThis = std::getline(changes, line) && line == document["whole"].asString();
    document.removeMember("whole");
    while (areOfThis && std::getline(changes, line)) {
        const Json::Value change = parseJson(line);
        if (!change.isObject()) break; // the server died over it
        apply(change, document);
    }
    return document;
}

// Players are many and large. Who hasn't been touched is not looked at before the whole is written again.
bool Save::add(const Json::Value& document, const std::set<int>& players) {
    constexpr char kPlayers[] = "players";
    if (file_.empty()) return true;
    if (changes_ < 0) return renew(document);
    Json::Value changes = update(kept_, document, kAbove, kPlayers);
    for (const int id : players) {
        const std::string name = std::to_string(id);
        Json::Value parts = update(kept_[kPlayers][name], document[kPlayers][name], 0);
        if (!parts.isNull()) changes[kPlayers][name] = std::move(parts);
    }
    if (changes.isNull()) return true;
    hasChanges_ = true;
    if (writeThrough(changes_, writeJson(changes) + '\n')) return true;
    endChanges(); // the last line may be torn
    return renew(document);
}

bool Save::renew(const Json::Value& document) {
    constexpr std::chrono::seconds kPatience(1);
    if (file_.empty()) return true;
    const bool isNew = !update(kept_, document, kAbove).isNull();
    if (!isNew && !hasChanges_ && changes_ >= 0) return true;
    const auto now = std::chrono::steady_clock::now();
    if (failed_ && now - *failed_ < kPatience) return false;
    if (write(document)) {
        failed_ = {};
        return true;
    }
    if (!failed_) note("players cannot be saved in %s", file_.c_str());
    failed_ = now;
    return false;
}

// The old file stays whole until the new one is. A number tells which changes belong to it.
bool Save::write(const Json::Value& document) {
    constexpr int kLines = 4; // levels whose entries have lines of their own, down to the parts of a player
    const std::string fresh = file_ + ".new", number = std::to_string(std::random_device()());
    std::string text = writeJson(document, kLines) + '\n';
    text.insert(1, "\n \"whole\":" + number + ',');

    endChanges();
    std::error_code error;
    const fs::path folder = fs::absolute(file_).parent_path();
    fs::create_directories(folder, error);
    const int file = openNew(fresh);
    const bool isWritten = file >= 0 && writeThrough(file, text);
    if (file >= 0) close(file);
    if (!isWritten) {
        fs::remove(fresh, error);
        return false;
    }
    fs::remove(file_ + ".last", error);
    fs::create_hard_link(file_, file_ + ".last", error); // there is none at first
    fs::rename(fresh, file_, error);
    if (error) return false;

    fs::rename(file_ + ".changes", file_ + ".last.changes", error);
    changes_ = openNew(file_ + ".changes");
    if (!writeAll(changes_, number + '\n')) endChanges();
    if (const int names = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC); names >= 0) {
        fsync(names);
        close(names);
    }
    return true;
}

void Save::endChanges() {
    if (changes_ >= 0) close(changes_);
    changes_ = -1;
    hasChanges_ = false;
}

} // namespace practice
