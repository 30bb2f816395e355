/*
 * Keeps the state that the whole server shares, and reads and writes it as JSON. The constructor
 * finds the game's files, loads or begins the saved document, and then moves the clock and the
 * opening day to where the options want them. Afterwards tables are read on demand, and player()
 * notes whom it hands out, so that the next save writes him. Reports wait in memory and reach the
 * disk only through keepReport. Days and hours of the game are all reckoned from
 * document["opened"] and the clock's zone.
 */
#include "practice/world.h"

#include "practice/player.h"

#include <json/reader.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdarg>
#include <cstdio>
#include <fstream>

namespace fs = std::filesystem;

namespace practice {

namespace {

void appendText(std::string& to, const char* begin, const char* end) {
    // The two run in parallel: the newline is at place 2 of the first, and place 2 of the second
    // holds its "n".
    constexpr std::string_view kPlain = "\b\f\n\r\t\"\\", kEscaped = "bfnrt\"\\";
    // A char may be signed. Without the cast the bytes of UTF-8 letters would be negative and
    // count as control characters.
    const auto isSpecial = [](char letter) {
        return uint8_t(letter) < 0x20 || letter == '"' || letter == '\\';
    };
    to += '"';
    for (;;) { // battle reports are long texts
        const char* const special = std::find_if(begin, end, isSpecial);
        to.append(begin, special);
        if (special == end) break;
        begin = special + 1;
        if (const size_t place = kPlain.find(*special); place != kPlain.npos) {
            to += '\\';
            to += kEscaped[place];
        } else {
            char code[8];
            std::snprintf(code, sizeof code, "\\u%04x", uint8_t(*special));
            to += code;
        }
    }
    to += '"';
}

template <class T>
void appendNumber(std::string& to, T number) {
    char digits[32];
    // to_chars writes no closing zero, so the text has to end at the pointer that it returns.
    const std::string_view written(digits, std::to_chars(digits, std::end(digits), number).ptr);
    to += written;
    // The double 3 is written as "3" and would come back as an integer, so it becomes "3.0".
    // "1e+20" is left as it is.
    if (std::is_floating_point_v<T> && written.find_first_of(".e") == written.npos) to += ".0";
}

// The outermost levels have a line for each entry. It takes a tenth of the time of the library's own writer:
// whoever plays waits while players are saved.
void appendJson(std::string& to, const Json::Value& value, int levels, int indent = 0) {
    switch (value.type()) {
    case Json::nullValue: to += "null"; return;
    case Json::booleanValue: to += value.asBool() ? "true" : "false"; return;
    case Json::intValue: return appendNumber(to, value.asLargestInt());
    case Json::uintValue: return appendNumber(to, value.asLargestUInt());
    case Json::realValue:
        // JSON has no way to write infinity or NaN.
        if (!std::isfinite(value.asDouble())) return appendJson(to, {}, 0);
        return appendNumber(to, value.asDouble());
    case Json::stringValue: {
        // Taken by both ends, a text keeps zero bytes that it may contain.
        const char *begin, *end;
        value.getString(&begin, &end);
        return appendText(to, begin, end);
    }
    case Json::arrayValue:
    case Json::objectValue: break;
    }
    const auto breakLine = [&](int spaces) {
        // With one level, {"a":[1,2]} gets a line for "a" and one for the closing brace, while the
        // inner list, at level 0, stays in one piece.
        if (levels > 0) to.append(1, '\n').append(size_t(spaces), ' ');
    };
    to += value.isObject() ? '{' : '[';
    Json::ArrayIndex place = 0;
    for (auto entry = value.begin(); entry != value.end(); ++entry) {
        if (entry != value.begin()) to += ',';
        breakLine(indent + 1);
        if (value.isArray()) { // places that nobody has set are passed over
            // The iterator visits only places that exist. With 1 at place 0 and 4 at place 3 this
            // adds two nulls, which gives [1,null,null,4]; without them the 4 would move to place
            // 1.
            for (; place < entry.index(); ++place) to += "null,";
            ++place;
        } else {
            const char* end;
            const char* const name = entry.memberName(&end);
            appendText(to, name, end);
            to += ':';
        }
        appendJson(to, *entry, levels - 1, indent + 1);
    }
    if (!value.empty()) breakLine(indent);
    to += value.isObject() ? '}' : ']';
}

} // namespace

Json::Value readJson(const fs::path& file) {
    std::ifstream in(file);
    if (!in) return {};
    Json::Value value;
    std::string errors;
    // Wrong syntax comes back as false and too deep nesting as an exception. Both are logged and
    // give null, while a file that can't be opened gives null without a word.
    try {
        if (Json::parseFromStream(Json::CharReaderBuilder(), in, &value, &errors)) return value;
    } catch (const Json::Exception& nestedTooDeep) {
        errors = nestedTooDeep.what();
    }
    log("%s: %s", file.c_str(), errors.c_str());
    return {};
}

std::string writeJson(const Json::Value& value, int levels) {
    std::string text;
    appendJson(text, value, levels);
    return text;
}

std::string tidy(std::string_view text) {
    std::string tidied;
    for (const char c : text) {
        // Bytes of UTF-8 letters are negative where char is signed, and must not pass for blanks.
        // A blank is added only after something else, so "  a \t b " becomes "a b".
        const bool isBlank = (c >= 0 && c <= ' ') || c == '\x7f';
        if (!isBlank)
            tidied += c;
        else if (!tidied.empty() && tidied.back() != ' ')
            tidied += ' ';
    }
    if (tidied.ends_with(' ')) tidied.pop_back();
    return tidied;
}

std::set<int> numbersIn(const Json::Value& kept) {
    std::set<int> numbers;
    for (const std::string& name : kept.getMemberNames()) {
        const int number = std::atoi(name.c_str());
        // Only the plain way of writing a number counts: "12" is taken, "012" and "12a" are not.
        if (std::to_string(number) == name) numbers.insert(number);
    }
    return numbers;
}

void merge(Json::Value& into, const Json::Value& from) {
    if (!into.isObject() || !from.isObject()) {
        into = from;
        return;
    }
    // A missing member starts as null and is simply replaced. {"a":{"x":1,"y":2}} merged with
    // {"a":{"y":3},"b":4} gives {"a":{"x":1,"y":3},"b":4}. A null in from replaces as well, and
    // nothing is ever removed.
    for (const std::string& name : from.getMemberNames()) merge(into[name], from[name]);
}

void log(const char* format, ...) {
    char line[1024];
    va_list values;
    va_start(values, format);
    // Longer messages are cut off at 1023 characters.
    std::vsnprintf(line, sizeof line, format, values);
    va_end(values);
    std::fprintf(stderr, "practice server: %s\n", line);
}

// What act has changed before it throws stays changed; nothing is rolled back.
bool attempt(const std::string& what, const std::function<void()>& act) {
    try {
        act();
        return true;
    } catch (const std::exception& error) {
        log("%s: %s", what.c_str(), error.what());
        return false;
    }
}

namespace {

// Without a given folder it climbs from the program's own: for /srv/game/build/server it tries
// /srv/game/build, then /srv/game, and so on up to the root. The current folder is the last
// resort.
fs::path findProject(const std::string& given) {
    if (!given.empty()) return given;
    std::error_code error;
    fs::path folder = fs::read_symlink("/proc/self/exe", error);
    while (folder.has_relative_path()) {
        folder = folder.parent_path();
        if (fs::exists(folder / "practice/setup.json", error)) return folder;
    }
    return ".";
}

} // namespace

// The realm and the other members that get *this are built before this body runs, so their
// constructors can't count on the document or the tables.
World::World(const Options& options)
    : options(options), clock(options), project_(findProject(options.project)), luck_(options.seed) {
    // A seed makes the same luck come again; 0 asks for a different one each time.
    if (!options.seed) luck_.seed(std::random_device()());

    std::error_code error;
    for (const auto& entry : fs::recursive_directory_iterator(project_ / "data/tables", error)) {
        files_[entry.path().stem()] = entry.path();
    }
    // Entered after the tables, these win over a table of the same name.
    for (const char* name : {"new_player", "new_day", "letters", "lords_say"})
        files_[name] = project_ / "practice" / (name + std::string(".json"));
    setup = readJson(project_ / "practice/setup.json");
    if (files_.size() < 3 || !setup.isObject()) log("no game data in %s", project_.c_str());

    document = save_.read();
    if (!document.isObject()) {
        document = Json::objectValue;
        // The zone is added before rounding and taken off again, so that the midnight is a local
        // one. At 100000 with a zone of 7200 this gives 86400 - 7200 = 79200.
        document["opened"] =
            Json::Int64((now() + clock.zone()) / kDay * kDay - clock.zone()); // last midnight
        document["nextPlayer"] = 1001;
        document["accounts"] = document["players"] = Json::objectValue;
    }
    // Needs the document, whose nextReport it compares with the files and may raise.
    forgetReports();
    // It never goes back, also when it was ahead before: all that players wait for would take so much longer.
    Json::Value& players = document["players"];
    // The names are a copy, so players can be removed on the way.
    for (const std::string& id : players.getMemberNames()) {
        if (!players[id].isObject()) { // everybody would stumble over it
            players.removeMember(id);
            continue;
        }
        players[id] = complete(*this, players[id]);
        const Json::Value& seen = players[id]["seen"];
        // Each player can only push the clock forward, so it ends at the latest time that any of
        // them has seen.
        if (seen.isInt64()) clock.jump(double(std::max<int64_t>(0, seen.asInt64() - now())));
    }
    if (options.hour >= 0) {
        const int64_t second = (now() + clock.zone()) % kDay;
        // Goes to the next time it is that hour: at 20:00 with hour 5 it is 18000 - 72000 + 86400
        // = 32400 seconds, nine hours. It must follow the jumps above, which would shift the hour
        // again.
        clock.jump(double((options.hour * kHour - second + kDay) % kDay));
    }
    int64_t due = std::max<int64_t>(age(), options.days);
    if (options.season >= 0) { // and old enough for all that happens then
        // The season is the day's remainder by 4, so the option must be 0 to 3. From day 13,
        // season 3 leads to day 15.
        due = std::max<int64_t>(due, events::kThrone.days);
        while (due % 4 != options.season) ++due;
    }
    // The server ages by having opened earlier, not by a later clock, so the hour set above stays.
    // As due is never below the age, the opening never moves forward.
    document["opened"] = Json::Int64(document["opened"].asInt64() - (due - age()) * kDay);
}

calendar::Hour World::hourAt(int64_t time) const {
    return calendar::getHour(time - document["opened"].asInt64(), time + clock.zone());
}

int64_t World::timeOf(int64_t day, int minute) const {
    // Days count local midnights: day 1, minute 90 in a zone of 7200 is 86400 + 5400 - 7200 =
    // 84600.
    return day * kDay + 60 * minute - clock.zone();
}

int64_t World::firstDay() const { // the nearest midnight: clocks may have been put forward since
    // Half a day is added to round to the nearest: an opening one hour before a midnight counts
    // for the day that begins then.
    return (document["opened"].asInt64() + clock.zone() + kDay / 2) / kDay;
}

int64_t World::levyAt(int level) {
    // Levels below 1 count as 1, and a level beyond the table gives 0.
    return table("buildPar")["levy"].get(Json::ArrayIndex(std::max(1, level) - 1), 0).asInt64();
}

const Json::Value& World::table(const std::string& name) {
    if (const auto known = tables_.find(name); known != tables_.end()) return known->second;
    const auto file = files_.find(name);
    if (file == files_.end()) return Json::Value::nullSingleton();
    // Read once and then kept, so later changes to the file don't show. A broken file is kept as
    // null and logged only once. References stay valid, since a map doesn't move its entries.
    return tables_[name] = readJson(file->second);
}

std::string World::publish(const std::string& kind, const Json::Value& report) {
    Json::Value& next = document["nextReport"];
    // All kinds share one count, which begins at 1 and is saved with the document.
    next = next.asInt() + 1;
    const std::string id = kind + next.asString();
    publishAs(id, report);
    return id;
}

void World::publishAs(const std::string& id, const Json::Value& report) {
    constexpr size_t kMost = 1000;
    reports_.emplace_back(id, writeJson(report));
    if (reports_.size() > kMost) reports_.pop_front();
}

std::string World::findReport(const std::string& id) const {
    // Searched from the latest, so a report published again under the same id hides the older one.
    const auto report = std::find_if(reports_.rbegin(), reports_.rend(),
                                     [&](const auto& report) { return report.first == id; });
    if (report != reports_.rend()) return report->second;
    // An empty path or a missing file can't be opened, and the text is then empty.
    std::ifstream kept(keptReport(id));
    return {std::istreambuf_iterator<char>(kept), {}};
}

// Each has a file, in a folder beside the players'.
fs::path World::keptReport(const std::string& id) const {
    // Ids may come straight from a web address. One with a slash or a dot gets no path, so a file
    // is always directly in the folder.
    const bool isName = std::ranges::all_of(id, [](unsigned char c) { return std::isalnum(c); });
    return options.save.empty() || id.empty() || !isName ? fs::path()
                                                         : fs::path(options.save + ".reports") / id;
}

void World::keepReport(const std::string& id) {
    const fs::path file = keptReport(id);
    // A report that has left memory without being kept is lost, so this has to be called before a
    // thousand others are published.
    const std::string report = findReport(id);
    std::error_code error;
    if (file.empty() || report.empty() || fs::exists(file, error)) return;
    // Once it is there it is whole, and so are its battles.
    const Json::Value battles = json::parse(report)["ri"];
    // The battles go first: once this report has its file, the check above returns early and would
    // never come back for them.
    for (const Json::Value& battle : battles) keepReport(battle["dd"].asString());
    fs::create_directories(file.parent_path(), error);
    // Written under another name and then renamed, so a write that breaks off leaves no half
    // report under the id.
    const fs::path draft = file.string() + ".new";
    std::ofstream out(draft, std::ios::binary);
    out << report;
    out.close();
    // Checked after closing, because buffered text may fail to reach the disk only then.
    if (out)
        fs::rename(draft, file, error);
    else
        fs::remove(draft, error);
}

// The latest five thousand stay. Whatever has become of the players' file, none of their numbers is given to
// another battle.
void World::forgetReports() {
    constexpr int kMost = 5000;
    if (options.save.empty()) return;
    std::error_code error;
    std::vector<std::pair<int, fs::path>> kept;
    int latest = document["nextReport"].asInt();
    for (const auto& entry : fs::directory_iterator(options.save + ".reports", error)) {
        const std::string name = entry.path().filename();
        const size_t letters = std::strcspn(name.c_str(), "0123456789");
        // The number follows the letters of the kind: "x123" gives 123.
        kept.emplace_back(std::atoi(name.c_str() + letters), entry.path());
        latest = std::max(latest, kept.back().first);
    }
    // Only now is the latest number known. If it is 6000, 999 goes and 1000 stays.
    for (const auto& [number, file] : kept) {
        if (number + kMost < latest) fs::remove(file, error);
    }
    if (latest) document["nextReport"] = latest;
}

Fault World::faultOf(const std::string& service) const {
    const auto fault = faults.find(service);
    return fault == faults.end() ? Fault::None : fault->second;
}

// Marks the player even if the caller only reads. The next save clears the mark, so a change made
// after it through an old reference isn't written until he is fetched again.
Json::Value& World::player(int id) {
    Json::Value& players = document["players"];
    const std::string name = std::to_string(id);
    if (!players.isMember(name)) throw std::out_of_range("there is no player " + name);
    touched.insert(id);
    unsaved.insert(id);
    return players[name];
}

Json::Value& World::addPlayer(int id, const Json::Value& state) {
    // Replaces whoever had this id; the call below then marks him for saving.
    document["players"][std::to_string(id)] = state;
    return player(id);
}

// Finding marks nobody as changed: to alter the player, fetch him through player(). The pointer
// leads into the document and ends with his entry.
Json::Value* World::findPlayer(int server, const std::string& openId) {
    for (Json::Value& player : document["players"]) {
        if (player["server"] == server && player["openid"] == openId) return &player;
    }
    return nullptr;
}

Json::Value* World::findPlayerByName(const std::string& name) {
    for (Json::Value& player : document["players"]) {
        if (Info(player["playerInfo"]).name == name) return &player;
    }
    return nullptr;
}

} // namespace practice
