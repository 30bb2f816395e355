// An encrypted file for what no keyring has taken yet. Its key lies apart from it, with the Java side or
// among the user's configuration, so that a copy of the game's folder tells nothing. What one key has closed
// waits for its return: another one has a file of its own beside it.
#pragma once

#include "engine/system/settings.h"

namespace engine {

class Drawer {
public:
    explicit Drawer(const std::string& path); // empty: there is none, and nothing is kept

    Settings::Values read() const;                                  // nothing when it cannot be opened
    bool put(const std::string& name, const std::string& value);    // false when it can't be written
    void remove(const std::string& name, const std::string& value); // unless another has come in since

private:
    bool open(const std::string& path, const std::string& key, Settings::Values& values) const;
    Settings::Values openAll(const std::string& key) const;
    bool write(const Settings::Values& values, const std::string& key) const;
    std::string ownPath(const std::string& key) const; // for who finds the usual one closed

    std::string path_;
};

} // namespace engine
