// The player's stored settings, by key, and the drawer for secrets.
#pragma once

#include <future>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>

namespace engine {

// Each value is read with the answer for "never stored". Changes are on disk two seconds later, and when the
// application leaves the screen, is reset or ends: only what must outlive even a crash right now needs a
// flush. The file is "settings.txt" in the private folder, a line "key=value" each.
class Settings {
public:
    using Values = std::map<std::string, std::string, std::less<>>;

    bool getBool(std::string_view key, bool otherwise = false) const;
    int getInt(std::string_view key, int otherwise = 0) const;
    float getFloat(std::string_view key, float otherwise = 0) const;
    std::string getString(std::string_view key, std::string_view otherwise = {}) const;
    void setBool(std::string_view key, bool value);
    void setInt(std::string_view key, int value);
    void setFloat(std::string_view key, float value);
    void setString(std::string_view key, std::string_view value);
    void remove(std::string_view key);
    void flush();
    void writeWhenDue(); // beside the game; asked with every frame
    void clear();        // flushes and forgets; read from the disk again on the next use

    static std::string print(const Values& values); // as the file holds them
    static Values parse(std::string_view text);

private:
    Values& values() const; // read on first use
    void note(std::string_view key);
    void finishWriting();

    mutable Values values_;
    mutable std::string path_; // empty: memory only
    mutable bool loaded_ = false;
    std::set<std::string> changed_;  // the keys of what is not in the file yet
    double due_ = 0;                 // when they are to be written
    std::set<std::string> underWay_; // those that are just being written
    std::future<bool> writing_;
};

// Passwords and the like, in the system's keyring. Until it has taken them, or where there is none, they lie
// encrypted in "secrets.bin" in the private folder, and the key among the user's configuration or with the
// Java side. They are on disk when write() returns, unless that is full; never in the clear, and never in the
// log.
class Secrets {
public:
    ~Secrets();
    // The first question opens them. Until they are, reading waits for the keyring, which may wait for the
    // user.
    bool isOpen() const;
    std::string read(std::string_view key) const;
    Settings::Values readAll(std::string_view prefix) const; // whose keys begin so
    void write(std::string_view key, std::string_view value);
    void remove(std::string_view key);
    bool flush(); // tries again what could not be written; false while something is only in memory
    void clear(); // forgets them; read from the disk again on the next use

private:
    class Vault;
    Vault& vault() const; // opened on first use

    mutable std::shared_ptr<Vault> vault_;
};

Settings& settings();
Secrets& secrets();

} // namespace engine
