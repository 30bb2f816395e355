/*
 * Keeps settings as texts in memory, loaded from a file on first use, and writes changes back in
 * the background. A setter updates values_ and notes the key in changed_; when the delay is over,
 * writeWhenDue moves those keys to underWay_ and starts store on copies, while flush waits for
 * that write and stores the rest itself. The changed keys are laid over what the file holds by
 * then, so other games' changes survive. Nothing here locks the members, so the calls have to come
 * from one thread.
 */
#include "engine/system/settings.h"

#include "engine/base/numbers.h"
#include "engine/system/clock.h"
#include "engine/system/files.h"
#include "engine/system/log.h"

#include <charconv>
#include <utility>

namespace engine {

namespace {

// A line of the file is "key=value"; backslashes, line breaks and the key's own "=" carry a backslash.
void append(std::string& out, std::string_view text, bool isKey) {
    // The key "a=b" is written as a\=b; in a value the "=" stays bare, because the first bare one
    // has already ended the key.
    for (const char c : text) {
        if (c == '\\' || c == '\n' || (isKey && c == '=')) out += '\\';
        out += c == '\n' ? 'n' : c;
    }
}

// Takes the text up to the end mark off the front of a line.
bool take(std::string_view& line, std::string& text, char end) {
    // Undoes the escapes on the way. Without an end mark the result is false, but the text still
    // holds all that was read; parse relies on this for the value, which runs to the end of the
    // line.
    for (size_t i = 0; i < line.size(); ++i) {
        if (line[i] == end) {
            line.remove_prefix(i + 1);
            return true;
        }
        if (line[i] == '\\' && i + 1 < line.size())
            text += line[++i] == 'n' ? '\n' : line[i];
        else
            text += line[i];
    }
    return false;
}

// Another game of the same player may have written meanwhile, so each change begins with the file.
bool store(const std::string& path, const Settings::Values& values, const std::set<std::string>& changed) {
    // Held until the file is replaced, so that nobody writes between the reading and the
    // replacing.
    const FolderTurn turn(path);
    Settings::Values stored = Settings::parse(readFile(path));
    // With the file missing or empty, all known values are written, not just the changed ones.
    if (stored.empty()) stored = values;
    for (const std::string& key : changed) {
        const auto place = values.find(key);
        if (place == values.end())
            stored.erase(key);
        else
            stored.insert_or_assign(key, place->second);
    }
    return replaceFile(path, Settings::print(stored));
}

template <class T>
std::string textOf(T number) {
    char digits[40];
    return {digits, std::to_chars(digits, digits + sizeof digits, number).ptr};
}

} // namespace

Settings::Values& Settings::values() const {
    if (loaded_) return values_;
    loaded_ = true;
    const std::string& folder = files().getPrivateFolder();
    path_ = folder.empty() ? "" : folder + "settings.txt";
    return values_ = parse(readFile(path_));
}

Settings::Values Settings::parse(std::string_view text) {
    Values values;
    int broken = 0;
    while (!text.empty()) {
        std::string_view line = text.substr(0, text.find('\n'));
        // The last line may lack its break, and then size plus one would reach past the end.
        text.remove_prefix(std::min(text.size(), line.size() + 1));
        std::string key, value;
        if (take(line, key, '=')) {
            take(line, value, '\n');
            values.insert_or_assign(std::move(key), std::move(value));
        } else {
            ++broken;
        }
    }
    if (broken) log("settings: %d lines without a value", broken);
    return values;
}

std::string Settings::print(const Values& values) {
    std::string text;
    for (const auto& [key, value] : values) {
        append(text, key, true);
        text += '=';
        append(text, value, false);
        text += '\n';
    }
    return text;
}

std::string Settings::getString(std::string_view key, std::string_view otherwise) const {
    const auto found = values().find(key);
    return found != values_.end() ? found->second : std::string(otherwise);
}

bool Settings::getBool(std::string_view key, bool otherwise) const {
    const std::string text = getString(key);
    // A missing key reads as an empty text and gives the default. So does any other word: "yes" is
    // true only if the default is.
    return text == "true" || (otherwise && text != "false");
}

int Settings::getInt(std::string_view key, int otherwise) const {
    const std::string text = getString(key);
    int number = otherwise;
    // Leaves the number alone when the text does not start with one or it does not fit an int, so
    // the default stands.
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}
float Settings::getFloat(std::string_view key, float otherwise) const {
    const std::string text = getString(key);
    std::string_view rest = text;
    float number = otherwise;
    takeFraction(rest, number);
    return number;
}

void Settings::setString(std::string_view key, std::string_view value) {
    // values() comes first, as it loads the file; only then may values_ be used directly.
    const auto place = values().find(key);
    if (place != values_.end() && place->second == value) return;
    values_.insert_or_assign(std::string(key), std::string(value));
    note(key);
}

void Settings::setBool(std::string_view key, bool value) {
    setString(key, value ? "true" : "false");
}
void Settings::setInt(std::string_view key, int value) {
    setString(key, textOf(value));
}
void Settings::setFloat(std::string_view key, float value) {
    setString(key, textOf(value));
}

void Settings::remove(std::string_view key) {
    const auto place = values().find(key);
    if (place == values_.end()) return;
    values_.erase(place);
    note(key);
}

void Settings::note(std::string_view key) {
    constexpr double kDelay = 2; // seconds: changes seldom come alone
    // Only the first change sets the time, so steady changes cannot put off the write: those at
    // 10.0 and 11.5 are both due at 12.0.
    if (changed_.empty()) due_ = clock::monotonic() + kDelay;
    changed_.emplace(key);
}

void Settings::flush() {
    // Comes before the check, since a failed write puts its keys back into changed_.
    finishWriting();
    if (changed_.empty() || path_.empty()) return;
    if (store(path_, values_, changed_)) changed_.clear();
}

void Settings::writeWhenDue() {
    if (changed_.empty() || path_.empty() || clock::monotonic() < due_) return;
    finishWriting();
    underWay_ = std::exchange(changed_, {});
    // The task gets copies, so setters may go on changing values_ meanwhile.
    writing_ = std::async(store, path_, values_, underWay_);
}

// What could not be written waits for the next change.
void Settings::finishWriting() {
    // get() waits for the write and leaves the future invalid, so each result counts once. Only
    // keys are put back; the next write takes their latest values.
    if (writing_.valid() && !writing_.get()) changed_.merge(underWay_);
}

void Settings::clear() {
    flush();
    // This also holds without a private folder, where flush never stores anything.
    if (!changed_.empty()) return; // what could not be stored lives on in memory
    values_.clear();
    loaded_ = false;
}

Settings& settings() {
    static Settings settings;
    return settings;
}

} // namespace engine
