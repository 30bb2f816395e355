#include "practice/save.h"

#include "engine/base/aside.h"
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

// What has changed since this whole was written, if the file belongs to it. The last line leads to the next
// whole, and so to the next file. False when there may be more to come that nobody can read.
bool addChanges(const std::string& file, Json::Value& document) {
    std::ifstream changes(file);
    std::string line;
    if (!std::getline(changes, line) || line != document["whole"].asString()) return false;
    while (std::getline(changes, line)) {
        const Json::Value change = changes.eof() ? Json::Value() : json::parse(line);
        if (!change.isObject()) return false; // the server died over it
        apply(change, document);
    }
    return true;
}

// Else somebody has spoilt by hand what no world can do without.
bool isWorld(const Json::Value& document) {
    const auto is = [&document](const char* part, bool (Json::Value::*kind)() const) {
        return document[part].isNull() || (document[part].*kind)();
    };
    return document.isObject() && is("players", &Json::Value::isObject) &&
           is("accounts", &Json::Value::isObject) && is("opened", &Json::Value::isInt64) &&
           is("nextPlayer", &Json::Value::isInt) && is("nextReport", &Json::Value::isInt);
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

fs::path makeFolderFor(const std::string& save) {
    std::error_code error; // whoever opens a file there finds out
    const fs::path folder = fs::absolute(save, error).parent_path();
    fs::create_directories(folder, error);
    return folder;
}

// The file beside a save by which its server holds it, from before the first save on.
int openHold(const std::string& save) {
    makeFolderFor(save);
    return open((save + ".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
}

struct flock wholeFile() {
    struct flock all {};
    all.l_type = F_WRLCK;
    return all;
}

} // namespace

Hold::Hold(const std::string& save) : file_(save.empty() ? -1 : openHold(save)) {
    struct flock all = wholeFile();
    isGranted_ = file_ < 0 || fcntl(file_, F_OFD_SETLK, &all) == 0 || (errno != EAGAIN && errno != EACCES);
}
Hold::~Hold() {
    if (file_ >= 0) close(file_);
}

bool Hold::isTaken(const std::string& save) {
    struct flock all = wholeFile();
    const int file = openHold(save);
    const bool isKnown = file >= 0 && fcntl(file, F_OFD_GETLK, &all) == 0;
    if (file >= 0) close(file);
    return !isKnown || all.l_type != F_UNLCK;
}

Json::Value Save::read() {
    if (file_.empty()) return {};
    Json::Value document = readWhole(file_);
    if (!document.isObject()) document = readWhole(file_ + ".last");
    if (!document.isObject()) { // nobody knows any more to what they belonged
        for (const char* const changes : {".changes", ".last.changes"}) engine::putAside(file_ + changes);
        return {};
    }
    addChanges(file_ + ".last.changes", document);
    if (addChanges(file_ + ".changes", document) && !isBlocked_) {
        changes_ = open((file_ + ".changes").c_str(), O_WRONLY | O_APPEND | O_CLOEXEC);
        hasChanges_ = true;
    }
    document.removeMember("whole");
    return kept_ = document;
}

// Null when there is none. Somebody may still save what is in a broken one.
Json::Value Save::readWhole(const std::string& file) {
    if (!engine::isThere(file)) return {};
    Json::Value document = readJson(file);
    if (isWorld(document)) return document;
    const std::string aside = engine::putAside(file);
    if (aside.empty()) isBlocked_ = true;
    log("%s can't be read, %s%s", file.c_str(), aside.empty() ? "so nothing is saved" : "and is kept as ",
        aside.c_str());
    return {};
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
    Json::Value changes = update(kept_, document, kAbove);
    if (changes.isNull() && !hasChanges_ && changes_ >= 0) return true;
    const auto now = std::chrono::steady_clock::now();
    if (failed_ && now - *failed_ < kPatience) return false;
    if (write(document, std::move(changes))) {
        failed_ = {};
        return true;
    }
    if (!failed_) log("players cannot be saved in %s", file_.c_str());
    failed_ = now;
    return false;
}

// The old file stays whole until the new one is. A number tells which changes belong to it.
bool Save::write(const Json::Value& document, Json::Value changes) {
    constexpr int kLines = 4; // levels whose entries have lines of their own, down to the parts of a player
    if (isBlocked_) return false;
    const unsigned whole = std::random_device()();
    const std::string fresh = file_ + ".new", number = std::to_string(whole);
    std::string text = writeJson(document, kLines) + '\n';
    text.insert(1, "\n \"whole\":" + number + ',');

    changes["whole"] = whole;
    if (changes_ >= 0) writeThrough(changes_, writeJson(changes) + '\n');
    endChanges();
    std::error_code error;
    const fs::path folder = makeFolderFor(file_);
    const int file = openNew(fresh);
    const bool isWritten = file >= 0 && writeThrough(file, text);
    if (file >= 0) close(file);
    if (!isWritten) {
        fs::remove(fresh, error);
        return false;
    }
    fs::rename(file_, file_ + ".last", error); // there is none at first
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
